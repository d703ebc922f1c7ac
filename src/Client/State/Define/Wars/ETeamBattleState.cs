/*
 * Stages of a team battle; END is 4, so it differs from the default NONE (0).
 */
namespace Tiv;

internal enum ETeamBattleState
{
    E_TEAM_BATTLE_NONE,
    E_TEAM_BATTLE_WAIT,
    E_TEAM_BATTLE_PLAY,
    E_TEAM_BATTLE_DELAY,
    E_TEAM_BATTLE_END,
}
