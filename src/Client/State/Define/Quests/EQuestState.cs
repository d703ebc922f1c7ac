/*
 * Tracks a quest; its extra QS_NEW puts complete at 3, against EGuildMissionState's 2.
 */
namespace Tiv;

internal enum EQuestState
{
    QS_NONE,
    QS_NEW,
    QS_ING,
    QS_COMPLETE,
    QS_DONE,
}
