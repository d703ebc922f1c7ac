/*
 * Says what issues a quest, with related sources close in number; area, 21, is declared after
 * interaction, 22.
 */
namespace Tiv;

internal enum EQuestIssuerType
{
    QIT__NONE,
    QIT_ACTOR_PLAYER,
    QIT_ACTOR_MONSTER,
    QIT_ACTOR_NPC_NORMAL,
    QIT_ACTOR_NPC_ACTION,
    QIT_PATH = 12,
    QIT_ZONE,
    QIT_PORTAL,
    QIT_INTERACTION = 22,
    QIT_AREA = 21,
    QIT_DESTROY = 23,
    QIT_ITEM = 31,
    QIT_REGION = 41,
    QIT_LEVEL = 51,
}
