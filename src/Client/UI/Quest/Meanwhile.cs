using static Tiv.EQuestMissionType;

namespace Tiv;

/// <summary>What the player can do while the main quest waits for a level: fight suitable creatures. Finds them and the way there.</summary>
internal static class Meanwhile
{
    /// <summary>Creatures may be this many levels above the player.</summary>
    private const int Ahead = 3;

    /// <summary>Name of the suggested creature; empty if there is none.</summary>
    public static string Creature => Hunt() is { } hunt ? Of(hunt).Name : "";

    /// <summary>Lets the character hunt these creatures. If they live on another map, a journey there is offered first.</summary>
    public static void Go()
    {
        if (Hunt() is not { } hunt
            || CGameTable.WarpData.GetValue(hunt.Mission_Warp_Id) is not { } way
            || !CActorMyPlayer.HasInstance
            || !CMapManager.HasInstance)
        {
            return;
        }
        if (CMapManager.s_Instance.NearestHerd(hunt.Mission_Clear_Id) != null)
        {
            CActorMyPlayer.s_Instance.Hunt(hunt.Mission_Clear_Id);
        }
        else
        {
            QuestTravel.Ask(way, hunt.Mission_Clear_Id, CQuestManager.NextChapter);
        }
    }

    /// <summary>Finds the creatures through a quest that needs them: those that automatic fighting prefers, or else the strongest ones on a map without an entrance fee.</summary>
    private static CGameTable.SQuestData? Hunt()
    {
        int level = CNetData.s_Instance.m_MyPlayer.m_bLevel + Ahead;
        return CGameTable.QuestData.GetKeyList()
            .Select(CGameTable.QuestData.GetValue)
            .Where(row =>
                row is { Mission_Type: QMT_KILL or QMT_QUEST_ITEM_GET, Mission_Batch_Id: not 0, Mission_Warp_Id: not 0 }
                && Of(row) is { Grade: not EMonsterType.MT_BOSS } creature
                && ((creature.Grade == EMonsterType.MT_NONE && creature.Level <= level)
                    || CQuestManager.Present?.GetQustMonsterIndexOfObject(row.Mission_Clear_Id) is > 0))
            .Cast<CGameTable.SQuestData?>()
            .MaxBy(row => (CGameUtility.Preference(row!.Value.Mission_Clear_Id), IsOpen(row.Value), Of(row.Value).Level));
    }

    /// <summary>The creatures' map can be reached on foot, or the player is already there.</summary>
    private static bool IsOpen(in CGameTable.SQuestData row) =>
        CGameTable.WarpData.GetValue(row.Mission_Warp_Id) is not { WorldMapType: EWorldMapType.WT_DUNGEON } way
        || (CMapManager.HasInstance && CMapManager.s_Instance.MapID == way.MapID);

    private static CGameTable.SMonsterData Of(in CGameTable.SQuestData row) => CGameTable.MonsterData.GetValue(row.Mission_Clear_Id);
}
