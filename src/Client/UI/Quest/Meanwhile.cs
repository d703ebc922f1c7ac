using static Tiv.EQuestMissionType;

namespace Tiv;

/// <summary>What to do while the story waits for a level: the creatures that are worth fighting by now, and the way to them.</summary>
internal static class Meanwhile
{
    /// <summary>Some creatures are fought a little early.</summary>
    private const int Ahead = 3;

    /// <summary>Empty where nothing fits.</summary>
    public static string Creature => Hunt() is { } hunt ? Of(hunt).Name : "";

    /// <summary>Goes to them and fights there; from another map it offers the journey first, and says what it is good for.</summary>
    public static void Go()
    {
        if (Hunt() is not { } hunt || CGameTable.WarpData.GetValue(hunt.Mission_Warp_Id) is not { } way || !CActorMyPlayer.HasInstance || !CMapManager.HasInstance)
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

    /// <summary>A quest that leads to those whom automatic fighting prefers, else to the strongest of them where nobody pays to come in.</summary>
    private static CGameTable.SQuestData? Hunt()
    {
        int level = CNetData.s_Instance.m_MyPlayer.m_bLevel + Ahead;
        return CGameTable.QuestData.GetKeyList().Select(CGameTable.QuestData.GetValue)
            .Where(row => row is { Mission_Type: QMT_KILL or QMT_QUEST_ITEM_GET, Mission_Batch_Id: not 0, Mission_Warp_Id: not 0 } && Of(row) is { Grade: not EMonsterType.MT_BOSS } creature
                && ((creature.Grade == EMonsterType.MT_NONE && creature.Level <= level) || CQuestManager.Present?.GetQustMonsterIndexOfObject(row.Mission_Clear_Id) is > 0))
            .Cast<CGameTable.SQuestData?>().MaxBy(row => (CGameUtility.Preference(row!.Value.Mission_Clear_Id), IsOpen(row.Value), Of(row.Value).Level));
    }

    /// <summary>One may walk there, or is there already.</summary>
    private static bool IsOpen(in CGameTable.SQuestData row) => CGameTable.WarpData.GetValue(row.Mission_Warp_Id) is not { WorldMapType: EWorldMapType.WT_DUNGEON } way
        || (CMapManager.HasInstance && CMapManager.s_Instance.MapID == way.MapID);

    private static CGameTable.SMonsterData Of(in CGameTable.SQuestData row) => CGameTable.MonsterData.GetValue(row.Mission_Clear_Id);
}
