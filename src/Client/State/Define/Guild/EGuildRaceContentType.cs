/*
 * Numbers the contents that belong to the guild race, from 1 to 7.
 */
namespace Tiv;

internal enum EGuildRaceContentType
{
    GuildRaid = 1,
    WorldBoss,
    TowerOfChallenge,
    Collosseum,
    GuildSharedMission,
    PetAdventure,
    BossDungeon,
}
