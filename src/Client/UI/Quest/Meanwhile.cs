using static Tiv.EQuestMissionType;

namespace Tiv;

/// <summary>What to do while the story waits for a level: the creatures that are worth fighting by now, and the way to them.</summary>
internal static class Meanwhile
{
    /// <summary>Some creatures are fought a little early.</summary>
    private const int Ahead = 2;

    /// <summary>Empty where nothing fits.</summary>
    public static string Creature => Hunt() is { } hunt ? Of(hunt).Name : "";

    /// <summary>Fights there, and walks the last steps; from elsewhere it offers the journey first.</summary>
    public static void Go()
    {
        if (Hunt() is not { } hunt || CGameTable.WarpData.GetValue(hunt.Mission_Warp_Id) is not { } way || !CActorMyPlayer.HasInstance || !CMapManager.HasInstance)
        {
            return;
        }
        if (Herds.Where(placed => placed.m_monsterProperties.m_nDBIndex == hunt.Mission_Clear_Id).MinBy(Away) is { } herd && IsNext(herd, hunt.Mission_Clear_Id))
        {
            CActorMyPlayer.s_Instance.Hunt();
            if (Away(herd) > CGameUtility.c_fSearchNearness) // automatic fighting would look around for a while first
            {
                CActorMyPlayer.s_Instance.MoveAttackPos.SetPos(herd.GetQuestPosition());
            }
        }
        else
        {
            QuestTravel.Ask(way);
        }
    }

    /// <summary>Automatic fighting runs to those whom a quest or the guild asks for. Else it takes whoever is nearest: with others in between it would never come to them.</summary>
    private static bool IsNext(CEditorMonster herd, uint creature) => IsOfQuest(creature) || IsOfGuild(creature)
        ? Away(herd) < CGameUtility.c_fSearchLongdistance
        : herd == Herds.MinBy(Away);

    private static IEnumerable<CEditorMonster> Herds => CMapManager.s_Instance.DetailContainer.m_dicMonster.Values.Where(static placed => placed != null);

    private static float Away(CEditorMonster placed) => Vector3.Distance(CActorMyPlayer.s_Instance.Node.Position, placed.GetQuestPosition());

    /// <summary>A quest that leads to the strongest of them, or to those that automatic fighting would run to from there.</summary>
    private static CGameTable.SQuestData? Hunt()
    {
        int level = CNetData.s_Instance.m_MyPlayer.m_bLevel + Ahead;
        return CGameTable.QuestData.GetKeyList().Select(CGameTable.QuestData.GetValue)
            .Where(row => row is { Mission_Type: QMT_KILL or QMT_QUEST_ITEM_GET, Mission_Batch_Id: not 0, Mission_Warp_Id: not 0 } && Of(row) is { Grade: not EMonsterType.MT_BOSS } creature
                && (IsOfQuest(row.Mission_Clear_Id) || (creature.Grade == EMonsterType.MT_NONE && creature.Level <= level)))
            .Cast<CGameTable.SQuestData?>().MaxBy(row => Worth(row!.Value.Mission_Clear_Id));
    }

    private static (bool OfQuest, bool OfGuild, int Level) Worth(uint creature) => (IsOfQuest(creature), IsOfGuild(creature), CGameTable.MonsterData.GetValue(creature).Level);

    /// <summary>Whoever only searches nearby is led to nobody from elsewhere.</summary>
    private static bool SearchesFar => !COption.AutoHuntingSearchInViewport;

    private static bool IsOfQuest(uint creature) => SearchesFar && COption.QuestFirsetSearch && CQuestManager.Present?.GetQustMonsterIndexOfObject(creature) is > 0;

    private static bool IsOfGuild(uint creature) => SearchesFar && COption.MissionFirsetSearch && CNetData.s_Instance.m_listGuildMissionData.ContainsKey(creature);

    private static CGameTable.SMonsterData Of(in CGameTable.SQuestData row) => CGameTable.MonsterData.GetValue(row.Mission_Clear_Id);
}
