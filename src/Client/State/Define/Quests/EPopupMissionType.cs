/*
 * Tells a popup which sort of mission, quest or achievement it shows.
 */
namespace Tiv;

internal enum EPopupMissionType
{
    PMT_Mission,
    PMT_GuildMission,
    PMT_Achievement,
    PMT_SubQuest,
    PMT_SeasonPassAchieve,
    PMT_SeasonPassMission,
    PMT_DiceMission,
}
