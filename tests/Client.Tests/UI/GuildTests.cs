/*
 * Checks the guild windows in two ways. The first four tests call static rules with made-up
 * records, some of them after loading the tables. The others start a TestWorld as a certain
 * player, enter it through Visit, and give orders to the local world with Answers.Run. What an
 * order causes reaches the client later, so every step is followed by Visit.Until, which waits for
 * the client's data, signals, labels or windows to change. An order given before the former step
 * has arrived could test the wrong state.
 */
using System.Globalization;
using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>Rules of the guild windows.</summary>
public sealed class GuildTests
{
    /// <summary>
    /// The turn is strictly later than the given time: at five o'clock on Monday itself, the next
    /// one is a week away.
    /// </summary>
    [Theory]
    [InlineData("2026-12-21T04:59", "2026-12-21T05:00")] // a Monday
    [InlineData("2026-12-21T05:00", "2026-12-28T05:00")]
    [InlineData("2026-12-23T12:00", "2026-12-28T05:00")]
    public void TheRelayTurnsAtFiveInTheMorning(string now, string turn) =>
        Assert.Equal(Time(turn), CUIGuildRaceHelper.Next(DayOfWeek.Monday, Time(now)));

    /// <summary>
    /// The first bid is the starting price, 50. After that, each of the four members adds one
    /// diamond, so 50 becomes 54. A next bid of 0 in a row stands for the table's highest price,
    /// where the amount stops.
    /// </summary>
    [Theory]
    [InlineData(0, 50)] // nobody has bid yet
    [InlineData(50, 54)] // one more diamond for each member who took part
    [InlineData(1_000_000_000, 0)]
    public void TheNextBidIsAsSmallAsItMayBe(int top, int next)
    {
        TestWorld.LoadTables();
        var lot = new CNetData.GuildAuctionInfo { m_nStartBidCash = 50, m_nBidMAX_Cash = top, m_nRaidMemberCnt = 4 };
        Assert.Equal(next == 0 ? CGameTable.GuildData.Auction_Max_Bidding_Price : next, CUIGuildAuctionView.NextBid(lot));
    }

    /// <summary>
    /// The first row meets all conditions, and each other row changes a single value of it, so that
    /// every refusal has one cause.
    /// </summary>
    [Theory]
    [InlineData(10, 0, 0, false, 0, true)]
    [InlineData(9, 0, 0, false, 0, false)] // less than the lowest amount
    [InlineData(10, 20, 0, false, 0, false)]
    [InlineData(10, 0, 1, false, 0, false)]
    [InlineData(10, 0, 0, true, 0, false)]
    [InlineData(10, 0, 0, false, 3, false)] // the limit is three gifts a week
    public void PresentsHaveConditions(int contributed, int week, int contents, bool fights, uint received, bool may)
    {
        TestWorld.LoadTables();
        var member = new CNetData.CGuildMember { m_nContributePointThisweek = contributed, m_nRecvPresentCnt = received };
        Assert.Equal(may, CUIGuildRewardPurchasePopup.GiftConditionCheck(member, week, contents, fights));
    }

    [Fact]
    public void OpenMissionsComeFirstAndTheBestOfThemOnTop()
    {
        // At guild level 3, missions 2 and 3 are open, and 3 leads with its reward of 20 against
        // 10. The closed ones follow by the level that opens them, 4 before 5, although mission 1
        // has the largest reward.
        CGameTable.SGuildShareMission[] missions = [Mission(1, 5, 90), Mission(2, 1, 10), Mission(3, 3, 20), Mission(4, 4, 10)];
        Assert.Equal([3u, 2u, 4u, 1u], CUIGuildMissionPopup.Sorted(missions, 3).Select(static mission => mission.MissionId));
    }

    /// <summary>These windows stayed open, and could be used, after a player had been removed from the guild.</summary>
    [Theory]
    [InlineData((int)UI_UID.GuildMission)]
    [InlineData((int)UI_UID.SiegeWarNonBattleMapPopup)]
    public void WhatOnlyMembersSeeClosesWithTheMembership(int uid)
    {
        var window = (UI_UID)uid;
        using var world = new TestWorld("captain");
        Visit.EnterWritten(world);
        world.Answers.Run("castle take");
        // The order only changes the local world. The window is opened once the client's own guild
        // record shows the castle.
        Visit.Until(world, static () => CNetData.s_Instance.m_GuildMyData.m_byHaveCastle != 0, "the castle");
        CUIManager.s_Instance.OpenWindow(window);
        // The window's requests have to be answered first, so that it is seen to stay open for a
        // member before the membership ends.
        Visit.Until(world, static () => !CNetHandler.s_Instance.IsAwaiting, "what it shows");
        Assert.True(CUIManager.s_Instance.IsVisible(window));
        world.Answers.Run("guild banish");
        Visit.Until(world, () => !CUIManager.s_Instance.IsVisible(window), "its end");
    }

    /// <summary>The window said that the gate was closed, and offered to open it.</summary>
    [Fact]
    public void ACastlesKeeperSeesAtOnceThatTheGateHasFallen()
    {
        const int Yard = 10198;
        using var world = new TestWorld("captain");
        Visit.EnterWritten(world);
        world.Answers.Run("castle take");
        Visit.Until(world, static () => CNetData.s_Instance.m_GuildMyData.m_byHaveCastle != 0, "the castle");
        world.Answers.Run($"move {Yard}");
        // The map's number alone is not enough: the map must also have started and its scene must
        // be loaded before the window is opened.
        Visit.Until(world, static () => CNetHandler.s_Instance.MapID == Yard && CMapManager.IsMapStart && !CSceneLoadManager.s_blLoading,
            "the yard");
        CUIWindow window = CUIManager.s_Instance.OpenWindow(UI_UID.SiegeWarNonBattleMapPopup)!;
        Visit.Until(world, () => Says("Text_SiegeNormal_CastleGate_Close"), "the gate");
        world.Answers.Run("yard fell");
        // The window is not opened again, so the new text can only come from an update of the one
        // already shown.
        Visit.Until(world, () => Says("Text_SiegeNormal_CastleGate_Broken"), "its fall");

        // Compares the whole label with the sentence built from the same localized texts, so the
        // test does not depend on their wording.
        bool Says(string state) => window.Node.ActiveBelow<Label>().Any(label => label.Text
            == CLocalization.Format("Text_SiegeNormal_CastleGate_State", CLocalization.GetValue(state)));
    }

    /// <summary>Four wars called all players, but refused those without a guild.</summary>
    [Fact]
    public void BattlesForGuildsCallOnlyMembers()
    {
        const uint TakesEverybody = 701;
        const UISignal.ESignalType Everybodys = UISignal.ESignalType.Btn_OccupyWar, Guilds = UISignal.ESignalType.Btn_MonarchWar;
        // Both preferences are cleared before the world starts, so that a value kept from before
        // cannot hold back a signal.
        Preferences.Current.Set(nameof(UISignal.ESignalType.Btn_OccupyWar), 0); // an earlier test may have changed this
        Preferences.Current.Set(nameof(UISignal.ESignalType.Btn_MonarchWar), 0);
        using var world = new TestWorld("walker");
        Visit.EnterWritten(world);
        // Waiting for the open battle's signal first gives the next check its meaning: signals
        // have arrived by then, and the one for guilds is still missing.
        Visit.Until(world, static () => UISignal.IsSignal(Everybodys), "the call for everybody");
        Assert.False(UISignal.IsSignal(Guilds));
        // This guild admits the player at once, without a master's consent, which is why the
        // members' signal can follow.
        CNetHandler.s_Instance.cs_guild_subscribe_add_req(TakesEverybody, "");
        Visit.Until(world, static () => UISignal.IsSignal(Guilds), "the call for members");
        world.Answers.Run("guild banish");
        Visit.Until(world, static () => !UISignal.IsSignal(Guilds), "its end");
        // Losing the guild must take away only the members' call.
        Assert.True(UISignal.IsSignal(Everybodys));
    }

    /// <summary>After a change of guild, the window still showed the former guild's race.</summary>
    [Fact]
    public void TheRelayShowsTheGuildOneIsInNow()
    {
        using var world = new TestWorld("captain");
        Visit.EnterWritten(world);
        // The race has to be running before the guild applies, and the wait below asks for both
        // the application and the progress in one record.
        world.Answers.Run("race start");
        CNetHandler.s_Instance.cs_guild_race_apply_req();
        CNetHandler.s_Instance.cs_guild_race_info_req();
        Visit.Until(world,
            static () => CNetData.s_Instance.m_GuildRaceInfo is { bMyGuildRaceApply: true, nState: EGuildRaceStatusType.Progress },
            "the relay");
        CUIManager.s_Instance.OpenWindow(UI_UID.GuildRaceWindow);
        // The list must be filled first, otherwise its emptiness after the banishment would prove
        // nothing.
        Visit.Until(world, static () => CNetData.s_Instance.CurGuildRaceMemberRankList.Count > 0, "the runners");
        world.Answers.Run("guild banish");
        Visit.Until(world,
            static () => CNetData.s_Instance is { m_GuildRaceInfo.bMyGuildRaceApply: false, CurGuildRaceMemberRankList.Count: 0 },
            "their end");
    }

    /// <summary>Requests disappeared from the list, and marks from names, without any message.</summary>
    [Fact]
    public void MembersHearOfNewAlliesAndOfThoseThatAreNoMore()
    {
        const uint Ally = 701, Asks = 703;
        using var world = new TestWorld("captain");
        Visit.EnterWritten(world);
        Visit.Until(world, static () => CNetData.s_Instance.m_GuildMyData.GuildAlliance.Count > 0, "the guild's record");
        // The guild already has this ally on entering. Loading the record is not news, so no
        // message may announce it.
        Assert.DoesNotContain(Line("msg_alliance_begun", Ally), Said());
        CNetHandler.s_Instance.cs_guild_alliance_ask_ans_req((int)Asks, accept: true);
        Hears("msg_alliance_begun", Asks);
        Guild guild = world.World.Guilds.Of(CNetData.s_Instance.MyPlayerID)!;
        // The alliance is kept in both guilds' sets, so it is removed from both. This is done in
        // the world's data and not by a request of the client, which has to notice the loss by
        // itself.
        world.World.Guilds.Find(Ally)!.Allies.Remove(guild.Uid);
        guild.Allies.Remove(Ally);
        Hears("msg_alliance_over", Ally);

        // Evaluated anew at each look, so lines that arrive during the wait are found.
        static IEnumerable<string> Said() => CNetData.s_Instance.m_Chat_Default.Select(static line => line.m_strFilterMsg);
        string Line(string text, uint other) => CLocalization.Format(text, world.World.Guilds.Find(other)!.Name);
        void Hears(string text, uint other) => Visit.Until(world, () => Said().Contains(Line(text, other)), text);
    }

    /// <summary>If the answer to the bid was lost, its master never read that it had won.</summary>
    [Fact]
    public void WhoHasBidForABridgeHearsWhetherItWasEnough()
    {
        using var world = new TestWorld("smith");
        Visit.EnterWritten(world);
        world.Answers.Run("bridges start");
        Visit.Until(world, static () => CNetData.s_Instance.WorldSiegeWar.m_eState.Value == EWorldSiegeWarState.BID, "the time for bids");
        // The line is cut after the bid has been received, so the bid counts although the client
        // gets no answer.
        world.Answers.Run($"loseafter {Protocol.CS_WORLD_SIEGE_WAR_BID_REQ}");
        CNetHandler.s_Instance.cs_world_siege_war_bid_req(60_000);
        // The loss is awaited before the recovery, because the conditions of the next wait could
        // still hold from before the cut.
        Visit.Until(world, static () => CNetHandler.s_Instance.Disconnected.Value, "the lost line");
        Visit.Until(world, static () => CNetHandler.s_Instance is { IsConnected: true, IsAwaiting: false, IsUnsettled: false }, "everything else");
        // The bidding ends only after the client is connected and settled again, so the result has
        // to reach it without the lost answer.
        world.Answers.Run("bridges next");
        Visit.Until(world, static () => CNetData.s_Instance.WorldSiegeWar.HasPlace, "the news");
    }

    /// <summary>Other members may pay into the guild's fund while a player is thinking about a bid.</summary>
    [Fact]
    public void ThePadForBidsFollowsTheChest()
    {
        using var world = new TestWorld("captain");
        Visit.EnterWritten(world);
        // The upkeep is paid before the fund is set to 70,000, so the payment cannot alter the sum
        // that the pad must show.
        CNetHandler.s_Instance.cs_guild_upkeepgold_pay_req();
        Visit.Until(world, static () => CNetData.s_Instance.m_GuildMyData.m_bIsPaidUpkeepGold, "the receipt");
        world.Answers.Run("guild fund 70000");
        world.Answers.Run("bridges start");
        CUIWindow window = CUIManager.s_Instance.OpenWindow(UI_UID.WorldSiegeWarWindow)!;
        Visit.Until(world,
            () => CNetData.s_Instance.WorldSiegeWar.m_eState.Value == EWorldSiegeWarState.BID && Button() is { Interactable: true },
            "the time for bids");
        Button()!.Clicked.Raise();
        Visit.Until(world, () => Shows("70,000"), "the pad");
        world.Answers.Run("guild fund 70500");
        // Counts the looks to limit the wait. At the 101st look the condition gives up and returns
        // true, and the range check below then fails. Without this limit, a regular request could
        // bring the sum and hide that no notice came.
        int looks = 0;
        Visit.Until(world, () => Shows("70,500") || ++looks > 100, "the new sum");
        Assert.InRange(looks, 0, 100); // the sum is also requested regularly
        CNetHandler.s_Instance.cs_world_siege_war_bid_req(60_000);
        Visit.Until(world,
            () => window.Node.ActiveBelow<Label>()
                .Exists(static label => label.Node.Name == "m_txtMyBidGuildMoney" && label.Text == "60,000"),
            "the bid");
        // The maximum is 70,500: the 60,000 already bid and the 10,500 beyond it.
        Pad("m_btnMax").Clicked.Raise();
        // the highest amount includes what was already bid
        Assert.Equal("70,500", window.Node.ActiveBelow<Label>().Find(static label => label.Node.Name == "m_txtBidGold")!.Text);
        Assert.True(Pad("m_btnBid").Interactable);

        // Searches only inside the pad, because the window behind it has a button named m_btnBid
        // as well. The pad must be open, or the index fails.
        UIButton Pad(string name) =>
            window.Node.ActiveBelow<CUIWorldSiegeWarBidCalculatePopup>()[0].Node.ActiveBelow<UIButton>()
                .Find(button => button.Node.Name == name)!;
        // Gives null while no such button is active, which the wait above treats as not yet ready.
        UIButton? Button() => window.Node.ActiveBelow<UIButton>().Find(static button => button.Node.Name == "m_btnBid");
        bool Shows(string sum) =>
            window.Node.ActiveBelow<Label>().Exists(label => label.Node.Name == "m_txtGuildFunding" && label.Text == sum);
    }

    /// <summary>
    /// The invariant culture keeps the dates of the rows readable on any machine.
    /// </summary>
    private static DateTime Time(string text) => DateTime.Parse(text, CultureInfo.InvariantCulture);

    /// <summary>
    /// Sets just the three values that the sorting test varies, with the reward as the count of a
    /// single item.
    /// </summary>
    private static CGameTable.SGuildShareMission Mission(uint id, int level, int reward) =>
        new() { MissionId = id, OpenLevel = level, RewardItem = [new() { ItemCount = reward }] };
}
