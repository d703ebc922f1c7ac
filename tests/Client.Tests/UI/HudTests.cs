/*
 * Checks three rules of the display on hand-made records: the mana that automatic skills use, the
 * turn of repeated notices and the choice of a party's target. Times are passed in and no tables
 * are loaded, so the results do not depend on the clock or the game's data.
 */
namespace Tiv;

/// <summary>Rules of the game's display that can be tested without it.</summary>
public sealed class HudTests
{
    /// <summary>Price, cooldown and cooldown group of skills, and the mana that they use in ten seconds.</summary>
    [Theory]
    [InlineData(50, new[] { 20f, 4, 0 })]
    [InlineData(50, new[] { 20f, 4, 7 }, new[] { 90f, 3, 7 })] // both share a cooldown, so only the first counts
    [InlineData(80, new[] { 20f, 4, 7 }, new[] { 90f, 30, 8 })]
    [InlineData(0, new[] { 20f, 0, 0 })] // without a cooldown, there is no rate
    public void AutomaticSkillsCostMana(double expected, params float[][] skills) =>
        Assert.Equal(expected, CUIQuickSlotManager.ManaPer10Second(skills.Select(static (skill, place) => new CGameTable.SSkillData
        {
            m_Index = (uint)place + 1,
            m_Use_MP = (int)skill[0],
            m_Cool_Time = skill[1],
            m_Cool_Time_Group = (uint)skill[2],
        })));

    [Fact]
    public void NewsGoOnWithTheNextGroup()
    {
        // A fixed time decides which groups run: 3 for one more hour, 7 for a day. Group 9 runs
        // too, but has no messages and must be skipped.
        DateTime now = new(2026, 1, 2);
        var ends = new CGameTable.SGameNoticeSet
        {
            GroupID = 3, Start_Time = now.AddDays(-1), End_Time = now.AddHours(1), Color = "aa0000",
        };
        var stays = new CGameTable.SGameNoticeSet
        {
            GroupID = 7, Start_Time = now.AddDays(-1), End_Time = now.AddDays(1), Color = "00aa00",
        };
        var silent = new CGameTable.SGameNoticeSet { GroupID = 9, Start_Time = now.AddDays(-1), End_Time = now.AddDays(1) };
        var news = new RepeatMessageHelper([ends, stays, silent], new Dictionary<uint, List<string>> { [3] = ["3a", "3b"], [7] = ["7a"] });
        // The helper remembers its place between calls, and after the last group it starts again
        // with the first.
        Assert.Equal(["3a", "3b", "7a", "3a"], Enumerable.Range(0, 4).Select(_ => news.Next(now)!.Value.Message));
        // The message after 3a would be 3b, but its group has ended by now, so the next group
        // speaks, in its own colour.
        Assert.Equal(("00aa00", "7a"), news.Next(now.AddHours(2)));
        // All groups are over, which gives null.
        Assert.Null(news.Next(now.AddDays(3)));
    }

    [Fact]
    public void APartyHasOneTargetOrOneForEach()
    {
        var party = new CNetData.CPartyData();
        party.Members.Set(11, new CNetData.CPartyMember { m_nPlayerUID = 11, m_SlotIndex = 2 });
        party.Targets.Set(2, new CNetData.CPartyTarget { m_SlotIndex = 2, m_nTargetUID = 500 });
        // The player's number leads to slot 2, and the slot leads to the target.
        Assert.Equal(500u, party.TargetOf(11)?.m_nTargetUID);
        // Player 12 is not a member, so there is no slot to look up.
        Assert.Null(party.TargetOf(12));
        // A target in slot 0 is for the whole party: it goes before the one in slot 2 and is given
        // even for player 12.
        party.Targets.Set(0, new CNetData.CPartyTarget { m_nTargetUID = 900 });
        Assert.Equal([900u, 900u], new uint[] { 11, 12 }.Select(player => party.TargetOf(player)!.m_nTargetUID));
    }
}
