/*
 * Pins the rules of tournament wars as tables of inputs and expected results: how many matches a
 * round has, who may enter and when, which buttons a phase shows, how teams are ranked and which
 * portals a side gets. The tests share no state of their own; each hands plain values or freshly
 * built records to a rule and compares what comes back. The last two cover small display helpers
 * of the reward and result windows.
 */
using static Tiv.EWorldSiegeWarState;

namespace Tiv;

/// <summary>Rules of wars that are fought in rounds.</summary>
public sealed class LeagueTests
{
    /// <summary>
    /// With no last round, the guilds are divided among the sides of a match; otherwise the winners
    /// of the last matches are, and the number of guilds no longer matters. Both divisions round
    /// up: 3 guilds in pairs need 2 matches, and 4 winners in threes need 2.
    /// </summary>
    [Theory]
    [InlineData(0, 8, 2, 4)]
    [InlineData(0, 3, 2, 2)]
    [InlineData(0, 0, 2, 0)]
    [InlineData(4, 8, 2, 2)]
    [InlineData(2, 8, 2, 1)]
    [InlineData(0, 8, 3, 3)]
    [InlineData(3, 8, 3, 1)]
    [InlineData(4, 12, 3, 2)]
    public void WinnersOfTheLastRoundMeetInTheNextOne(int lastMatches, int guilds, int sides, int next) =>
        Assert.Equal(next, LeagueRules.NextMatches(lastMatches, guilds, sides));

    /// <summary>
    /// While gathering, lives don't matter and the limit is 25, which is itself too late: 24 is
    /// open, 25 is closed. Once the round runs, a fighter needs lives left and has until 30. A null
    /// for gathers keeps the doors shut whatever the rest says.
    /// </summary>
    [Theory]
    [InlineData(true, true, false, 24, true)]
    [InlineData(true, true, true, 25, false)]
    [InlineData(true, false, true, 0, false)]
    [InlineData(false, true, true, 29, true)]
    [InlineData(false, true, false, 0, false)]
    [InlineData(false, true, true, 30, false)]
    [InlineData(null, true, true, 0, false)]
    public void TheDoorsAreOpenBeforeARoundAndALittleLonger(bool? gathers, bool fights, bool hasLives, double since, bool open) =>
        Assert.Equal(open, LeagueRules.MayCome(gathers, fights, hasLives, since, gathering: 25, comesBack: 30));

    /// <summary>
    /// A null means that the phase has no such button, while false means that it is there but can't
    /// be used. Bidding needs the master and the BID phase; in READY the button stays, but is off
    /// even for the master.
    /// </summary>
    [Theory]
    [InlineData(BID, false, true, true, true, null)]
    [InlineData(BID, false, true, false, false, null)]
    [InlineData(READY, false, true, true, false, null)]
    [InlineData(ENTER, true, true, true, null, true)]
    [InlineData(ENTER, false, false, true, null, false)]
    [InlineData(STARTED, true, true, true, null, true)]
    [InlineData(STARTED, false, true, true, null, false)] // the button was green and had no text
    [InlineData(RESULT, false, true, true, null, false)]
    [InlineData(END, false, true, true, null, false)]
    public void TheBridgesTakeBidsThenOpen(object state, bool mayCome, bool fights, bool master, bool? bid, bool? join)
    {
        LeagueRules.Buttons buttons = LeagueRules.BridgeButtons((EWorldSiegeWarState)state, mayCome, fights, master);
        // The caption has to be filled exactly when there is a join button, whether it can be used
        // or not.
        Assert.Equal((bid, join, join != null), (buttons.Bid, buttons.Join, buttons.Caption.Length > 0));
        Assert.Equal(state is RESULT, buttons.Caption == "Monarch_HUD_Wait"); // players who arrive too late would wait for nothing
    }

    /// <summary>The war on the bridges begins with bids, so its phases have other numbers.</summary>
    [Theory]
    [InlineData(2, "waits", "waits")]
    [InlineData(3, "fought", "waits")]
    [InlineData(4, "decided", "fought")]
    [InlineData(5, "decided", "decided")]
    [InlineData(0, "decided", "decided")]
    public void AMatchCountsItsPhasesAsItsWarDoes(int state, string oar, string bridges)
    {
        Assert.Equal((oar, bridges),
            (Phase(new CNetData.stMonarchWarDataInfo { m_nState = state }),
                Phase(new CNetData.CWorldSiegeWarDataInfo { m_nState = state })));

        // Both kinds of match are read through their common base, so the same number may mean
        // another phase: 3 is fought for one and still waits for the other. If no property were
        // true, the empty string would match no row.
        static string Phase(CNetData.LeagueMatch match) =>
            match.IsWaiting ? "waits" : match.IsFought ? "fought" : match.IsDecided ? "decided" : "";
    }

    [Fact]
    public void TheWinnerStandsFirstThenWhoHoldsMostTowers()
    {
        // Guild 7 leads as the winner despite its 3 towers. Guilds 8 and 9 hold 5 each, so their
        // points decide, 60 before 40.
        CNetData.CWorldSiegeWarTeamInfo[] teams = [Team(7, 3, 0), Team(8, 5, 40), Team(9, 5, 60)];
        Assert.Equal([7, 9, 8], LeagueRules.SortTeamListByRound(7, teams).Select(static team => team.m_nGuildID));

        static CNetData.CWorldSiegeWarTeamInfo Team(int guild, int towers, int points) =>
            new() { m_nGuildID = guild, m_nOccupyCount = towers, m_nOccupyPoint = points };
    }

    /// <summary>
    /// A portal of 0 means that the way is closed to this side. Names are split at single spaces
    /// into three entries, so "C1 C2 " ends with an empty label. The label doesn't depend on the
    /// third side: RED_B keeps the name C2 even where its portal is 0.
    /// </summary>
    [Theory]
    [InlineData(EWorldSiegeWarTeam.BLUE_A, false, "A1 A2 C1", 11, 12, 31)]
    [InlineData(EWorldSiegeWarTeam.RED_B, false, "B1 B2 C2", 21, 22, 32)]
    [InlineData(EWorldSiegeWarTeam.RED_B, true, "B1 B2 C2", 21, 22, 0)]
    [InlineData(EWorldSiegeWarTeam.PINK_C, true, "C1 C2 ", 31, 32, 0)]
    [InlineData(EWorldSiegeWarTeam.NONE, true, "  ", 0, 0, 0)]
    public void WaysOfASideThatNobodyPlaysBelongToTheOthers(object team, bool thirdPlays, string names, params int[] portals)
    {
        // The tens of an id tell the side and the ones tell the way, so 21 is B1.
        var plan = new CGameTable.SWorldSiegeMain
        {
            A_Attack_Potal_ID01 = 11, A_Attack_Potal_ID02 = 12, B_Attack_Potal_ID01 = 21,
            B_Attack_Potal_ID02 = 22, C_Attack_Potal_ID01 = 31, C_Attack_Potal_ID02 = 32,
        };
        Assert.Equal(portals, LeagueRules.Portals((EWorldSiegeWarTeam)team, thirdPlays, plan));
        Assert.Equal(names.Split(' ').Select(static name => name.Length == 0 ? "" : $"WorldSiege_WarpButton_{name}"),
            Enumerable.Range(0, 3).Select(way => CUIBoardHUD.GetPortalButtonLabel((EWorldSiegeWarTeam)team, way)));
    }

    /// <summary>
    /// Month and day lose their leading zeros. A number with seven digits is no date and gives the
    /// dash, just as 0 does.
    /// </summary>
    [Theory]
    [InlineData(20240307, "2024sys_year 3sys_month 7sys_day")]
    [InlineData(0, "-")]
    [InlineData(2024030, "-")]
    public void ADayWithoutRewardsIsADash(int date, string text) => Assert.Equal(text, CUILeagueRewardView.DateOf(date));

    /// <summary>
    /// The bar is measured against the larger side: 8 of 12 fills two thirds, and 12 against 8 is
    /// full. Nothing on both sides gives 0 instead of a division by zero.
    /// </summary>
    [Theory]
    [InlineData(12, 8, 1)]
    [InlineData(8, 12, 2f / 3)]
    [InlineData(5, 5, 1)]
    [InlineData(0, 0, 0)]
    public void TheBetterSidesBarIsFull(long own, long other, float share) =>
        Assert.Equal(share, CUIMonarchWarBattleResultTeamInfo.Share(own, other), 3);
}
