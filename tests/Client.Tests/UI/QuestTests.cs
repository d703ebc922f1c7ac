/*
 * Checks how CQuestManager follows quests: marks on creatures, counted progress, a conversation
 * after a lost connection, and the chapters and pages of the quest window. Each test first fills
 * CGameTable.QuestData with lines built by Row, because the manager looks up type, chapter and
 * target there. Follow then hands over a running quest as if the server had sent it, and finished
 * ones are entered with AddCompleteQuestData. The expected values are read back from the manager
 * or from the creature itself.
 */
namespace Tiv;

public class QuestTests
{
    private static CQuestManager Quests => CQuestManager.s_Instance;

    [Fact]
    public void CreaturesAreMarkedWhileAQuestNeedsThem()
    {
        CGameTable.QuestData.With(Row(1), Row(2, target: 1003), Row(3, type: 2));
        CGameTable.MonsterData.With("1001|2|Dumpling|Monster/Dumpling|1|1");
        WorldFixture.OpenMap();
        WorldFixture.Models();
        // The quest is followed before the creature enters, so a newcomer has to be marked as
        // well. The later checks run no further frame: adding or removing a quest must change the
        // mark at once.
        Follow(1);
        CResManager.s_Instance.EnterObject(WorldFixture.Monster(7, new Vector3(14, 0, 12)));
        WorldFixture.Run(0.1f);
        CActorMonster dumpling = CResManager.s_Instance.FindMonster(7)!;
        Assert.Equal(1u, dumpling.m_nQuestIndex);
        // Quest 2 wants creature 1003, so the mark goes back to 0.
        Follow(2); // replaces the first quest
        Assert.Equal(0u, dumpling.m_nQuestIndex);
        Follow(1);
        // Quest 3 has type 2 and stands beside quest 1 instead of replacing it. The mark shows the
        // newer one and falls back to 1 when 3 is removed.
        Follow(3); // this quest needs the same creature
        Assert.Equal(3u, dumpling.m_nQuestIndex);
        Quests.RemoveList(CQuestManager.EQuestType.SubQuest, 3);
        Assert.Equal(1u, dumpling.m_nQuestIndex);
        Quests.RemoveList(CQuestManager.EQuestType.MainQuest, 1);
        Assert.Equal(0u, dumpling.m_nQuestIndex);
    }

    [Theory]
    [InlineData(2, 2)]
    [InlineData(9, 3)]
    public void NobodyHasDoneMoreThanWasAsked(uint told, uint shown)
    {
        CGameTable.QuestData.With(Row(1));
        Follow(1);
        Quests.QuestCountChange(1, told);
        Assert.Equal(shown, Quests.FindQuestData(1)!.m_NetQuestData.m_nCnt);
    }

    /// <summary>
    /// If the connection was lost during a conversation, it has to be repeated. Otherwise the character stands in front of the
    /// other one without anything happening.
    /// </summary>
    [Fact]
    public void WhatWasSaidIntoALostLineIsSaidAgain()
    {
        CGameTable.QuestData.With(Row(1));
        CActorMyPlayer player = new Node("Player").Add<CActorMyPlayer>();
        Follow(1);
        player.Pursue(new Pursuit.Quest(Quests.FindQuestData(1)!));
        player.GoOn(new QuestWay.Walked(Whom: null));
        // A new quest list arrives, as after connecting again. The quest stays the target, but its
        // way starts over at Unknown.
        CNetHandler.s_Instance.QuestsListed.Raise([Quests.FindQuestData(1)!.m_NetQuestData]);
        Assert.Equal((1u, new QuestWay.Unknown()), (CQuestManager.QuestTargetQuestIndex, CQuestManager.Pursued!.Way));
    }

    [Fact]
    public void ChaptersBeginWithTheirNewestPart()
    {
        CGameTable.QuestData.With(Row(1, part: 1), Row(2, part: 3), Row(3, part: 2),
            Row(4, chapter: 0), Row(5, type: 3), Row(6, type: 3, playerClass: 3));
        // Parts 3, 2 and 1 belong to quests 2, 3 and 1. Quest 4 has chapter 0 and must not appear,
        // or Assert.Single would find a second chapter.
        Assert.Equal([2u, 3u, 1u], Assert.Single(Quests.GetSortQuestData(1)!).Value.Select(static row => row.Index));
        // the other quest is for archers
        Assert.Equal([5u], Assert.Single(Quests.GetSortQuestData(6)!).Value.Select(static row => row.Index));
    }

    [Fact]
    public void APageShowsTheLastQuestWhenNoneIsFollowed()
    {
        CGameTable.QuestData.With(Row(1), Row(2));
        // With nothing followed and nothing finished, the page has no quest to show.
        Assert.Null(Quests.GetQuestTypeData(1));
        CNetData.s_Instance.AddCompleteQuestData(1, 1);
        Assert.Equal((1u, EQuestState.QS_DONE), (Quests.GetQuestTypeData(1)!.m_nQuestIndex, Quests.GetQuestTypeData(1)!.m_eQuestState));
        Follow(2);
        Assert.Equal(2u, Quests.GetQuestTypeData(1)!.m_nQuestIndex);
    }

    [Fact]
    public void TheStoryGoesOnUntilItsLastPart()
    {
        CGameTable.QuestData.With(Row(1, next: 2), Row(2));
        CNetData.s_Instance.AddCompleteQuestData(1, 1);
        Assert.Equal(2u, CQuestManager.NextChapter?.Index);
        // The second number is the quest. Quest 2 names no next one, so the story ends there.
        CNetData.s_Instance.AddCompleteQuestData(1, 2);
        Assert.Null(CQuestManager.NextChapter);
    }

    /// <summary>
    /// Despite its name, AddMainQuest also takes quests of type 2, which are later removed as
    /// SubQuest.
    /// </summary>
    private static void Follow(uint quest) =>
        Quests.AddMainQuest(new CNetData.CQuestData { m_nQuestIdx = quest, m_nState = (uint)EQuestState.QS_ING }, isNew: false);

    /// <summary>A quest for beating creatures.</summary>
    private static string Row(uint index, int type = 1, int playerClass = 1,
        int chapter = 1, int part = 1, uint target = Known.MudDumpling, uint next = 0)
    {
        // The cells are found by position, and 35 are needed because the target stands in the last
        // one, 34.
        string[] cells = [.. Enumerable.Repeat("", 35)];
        cells[0] = $"{index}";
        cells[1] = $"{type}";
        cells[2] = $"{playerClass}";
        cells[10] = $"{chapter}";
        cells[12] = $"{part}";
        cells[6] = next == 0 ? "" : $"{next}";
        cells[29] = "1";
        // This is the amount asked for: a told count of 9 is shown as 3.
        cells[30] = "3";
        cells[34] = $"{target}";
        return string.Join('|', cells);
    }
}
