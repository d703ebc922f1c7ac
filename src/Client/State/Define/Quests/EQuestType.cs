/*
 * Sorts quests into main, sub, event and season; 0 is none.
 */
namespace Tiv;

internal enum EQuestType
{
    QT_NONE,
    QT_MAIN,
    QT_SUB,
    QT_EVENT,
    QT_SEASON,
}
