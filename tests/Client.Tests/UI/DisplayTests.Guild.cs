/*
 * Checks the guild pages: relations, missions, the list of guilds, the auction, applications and
 * the choice of an emblem. Each test calls Begin first, then usually fills _data and opens a page
 * made from its template under _display.Node. Server news is played in by raising an event of
 * CNetHandler or by handing a whole message to Receive. The result is read back with Shown or from
 * the active nodes, often after WorldFixture.Run has let time pass. OpenAuction prepares the lot
 * that two of the auction tests share.
 */
using static Tiv.CNetData;

namespace Tiv;

/// <summary>Guilds, their auction and their relations.</summary>
public sealed partial class DisplayTests
{
    [Fact]
    public void TheShortListOffersTheOneThingToDo()
    {
        Begin();
        CGuildMyData mine = _data.m_GuildMyData;
        mine.GuildAlliance[0] = new CGuildAllianceData { m_nGuildUID = 7, m_GuildName = "SlowBoat" };
        // Both places share one blank record whose UID stays 0, so only the guild in place 0 is
        // counted and the caption below ends in "3/1".
        mine.GuildAlliance[1] = mine.GuildAlliance[2] = new CGuildAllianceData();
        mine.GuildEnemy[0] = new CGuildAllianceData { m_nGuildUID = 8, m_GuildName = "LastPlank" };
        CUIGuildRelationView window = Scenes.Assets!.Get<Template>("UI/GuildWindow/RelationList")!
            .Create(_display.Node).Get<CUIGuildRelationView>()!;
        // Opened without naming a tab, the window starts with the enemies, which is why LastPlank
        // is expected before OpenView is called.
        window.Open();
        Assert.Contains("LastPlank", Shown(window));
        window.OpenView((int)CUIGuildRelationView.ETap.AllianceList);
        Assert.Contains($"{CLocalization.GetValue("Text_Guild_Taps_Alliance")}\n3/1", Shown(window));
        Assert.DoesNotContain("LastPlank", Shown(window));
        CUIGuildRelationSlot row = window.Node.ActiveBelow<CUIGuildRelationSlot>()[0];
        Assert.Empty(row.Node.ActiveBelow<UIButton>()); // the buttons only appear when the row is selected
        row.Node.GetBelow<UIToggle>()!.On = true;
        Assert.Single(row.Node.ActiveBelow<UIButton>());
    }

    /// <summary>The sound may only be heard once, not with every second for which the window is open.</summary>
    [Fact]
    public void TheStampOnAMissionThatIsDoneCanBeHeard()
    {
        Begin();
        // The slot and the mission are the first keys of their tables, so the test isn't tied to
        // particular numbers.
        int slot = CGameTable.GuildShareData.GetKeyList().First(), mission = (int)CGameTable.GuildShareMission.GetKeyList().First();
        CUIManager.s_Instance.OpenWindow(UI_UID.GuildMission);
        // The list has to come before the news of completion, because the page must already show
        // this mission as running in an open slot.
        CNetHandler.s_Instance.GuildMissionsListed.Raise([new CGuildShareMission
        {
            m_nSlot = slot, m_nSlotOpen = 1, m_nShareMissionIdx = mission,
        }]);
        WorldFixture.Run(0.5f);
        CNetHandler.s_Instance.GuildMissionChanged.Raise((CNetHandler.EGuildSlotNews.Completed, slot, mission));
        // Three seconds are long enough for a sound that repeats every second to be heard more
        // than once.
        WorldFixture.Run(3);
        // Only the entries equal to "UI_Stamp" are counted, so other sounds may be heard without
        // failing the test.
        Assert.Single(((WithWindows)Scenes.Assets!).Heard, "UI_Stamp");
    }

    /// <summary>A new list came in another order, although the arrow still showed the old one.</summary>
    [Fact]
    public void AListOfGuildsStaysSortedAsItsArrowSays()
    {
        Begin();
        CUIGuildListView_New page = Scenes.Assets!.Get<Template>("UI/GuildWindow/List")!.Create(_display.Node).Get<CUIGuildListView_New>()!;
        page.Open();
        // The levels 3, 9, 6 are in neither rising nor falling order. Each level also serves as
        // UID and as part of the name, so "Boat9" can be traced back to level 9.
        List<CGuildData> guilds = [.. new[] { 3, 9, 6 }
            .Select(static level => new CGuildData
            {
                m_nGuildUID = (uint)level, m_GuildName = $"Boat{level}",
                m_nGuildLevel = (byte)level, m_byJoinType = (byte)EGuildJoinType.AUTO_JOIN,
            })];
        CNetHandler.s_Instance.GuildsListed.Raise((false, guilds));
        // One press turns the arrow to falling order. The same list then arrives again and must be
        // sorted by that arrow without another press.
        Press(page, "_btnFilter");
        CNetHandler.s_Instance.GuildsListed.Raise((false, guilds));
        string shown = Shown(page);
        // The levels are ordered by the position of their names in the shown text, so 9, 6, 3
        // means that Boat9 is read first and Boat3 last.
        Assert.Equal([9, 6, 3],
            guilds.Select(static guild => (int)guild.m_nGuildLevel)
                .OrderBy(level => shown.IndexOf($"Boat{level}", StringComparison.Ordinal)));
    }

    /// <summary>After a search, players couldn't get back to the list of all guilds, because an empty name was refused.</summary>
    [Fact]
    public void ASearchWithoutANameShowsAllGuildsAgain()
    {
        Begin();
        CUIGuildListView_New page = Scenes.Assets!.Get<Template>("UI/GuildWindow/List")!.Create(_display.Node).Get<CUIGuildListView_New>()!;
        page.Open();
        using var server = new SilentServer();
        List<int> sent = [];
        // The recorder is added after the page was opened, so a request made by opening isn't in
        // the list that is compared at the end.
        CConnector.Sent.Add(sent.Add);
        foreach (string name in (string[])["Tide", ""])
        {
            page.Node.GetBelow<TextInput>()!.Value = name;
            Press(page, "m_SearchButton");
            CNetHandler.s_Instance.GuildsListed.Raise((false, [])); // the tab also requests the list when it is opened
            // The first value says whether the list answers a search. It is true for "Tide" and
            // false for the empty name, and the closed guild may be visible only in the first
            // case.
            CNetHandler.s_Instance.GuildsListed.Raise((name.Length > 0,
                [new CGuildData { m_nGuildUID = 1, m_GuildName = "Tidewater", m_byJoinType = (byte)EGuildJoinType.NO_JOIN }]));
            // closed guilds are only shown by a search
            Assert.Equal(name.Length > 0, Shown(page).Contains("Tidewater", StringComparison.Ordinal));
        }
        // A second delegate made from sent.Add equals the first one, as both have the same target
        // and method, so Remove finds it. Sent is static and would otherwise keep recording after
        // this test.
        CConnector.Sent.Remove(sent.Add);
        // The order matters: the name "Tide" sends a search, and the empty name sends a request
        // for the whole list.
        Assert.Equal([Protocol.CS_GUILD_SEARCH_REQ, Protocol.CS_GUILD_LIST_REQ], sent);
    }

    /// <summary>Opens the page with a running auction, in which nobody has bid yet.</summary>
    private CUIGuildAuctionView OpenAuction()
    {
        // The lot starts at 50 and its highest bid stays at 0, which stands for an auction without
        // bids.
        _data.m_listGuildAuctionInfo.Add(new GuildAuctionInfo
        {
            m_lAuctionUID = 1, m_nItemIdx = 10001, m_nItemCnt = 1, m_nStartBidCash = 50,
            m_tRegistTime = GameTimer.GetServerTime(), m_byState = (byte)E_GuildAuctionState.e_GuildAuctionState_Start,
        });
        CUIGuildAuctionView page = Scenes.Assets!.Get<Template>("UI/GuildWindow/Auction")!
            .Create(_display.Node).Get<CUIGuildAuctionView>()!;
        page.Open();
        return page;
    }

    /// <summary>Players who had just bought diamonds couldn't bid until somebody else did.</summary>
    [Fact]
    public void WhoeverGetsDiamondsCanBidAtOnce()
    {
        Begin();
        CUIGuildAuctionView page = OpenAuction();
        Assert.False(MayBid());
        // Exactly the starting bid of 50 is enough. The page isn't opened again, so the button has
        // to follow the change by itself.
        _data.m_PropertyData.Dia = 50;
        Assert.True(MayBid());

        bool MayBid()
        {
            // The text is dropped here; the call is made for its effect on the page before the
            // button is read.
            Shown(page);
            return page.Node.ActiveBelow<UIButton>().Single(static button => button.Node.Name == "m_btnExecuteBid").Interactable;
        }
    }

    /// <summary>Players who were outbid still saw their old bid, and weren't told.</summary>
    [Fact]
    public void WhoeverIsOutbidHearsIt()
    {
        Begin();
        CUIGuildAuctionView page = OpenAuction();
        // The first bid carries the player's own ID and the second one the ID 7, so the same
        // message must first read as the player's own bid and then as being outbid.
        Bid((int)_data.MyPlayerID, "Iseul", 50);
        Assert.Contains(CLocalization.Format("Text_MsgBidedMe", 50), Shown(page));
        Bid(7, "Ada", 54);
        Assert.Contains(CLocalization.Format("Text_GuildAuctionOutbid", "Ada", 54), Shown(page));
        WorldFixture.Run(0.5f);
        Assert.Contains("Ada", Shown(CUIResources.s_Instance.Notice));

        // Builds the message field by field, in the order in which it is read: three integers, a
        // name of fixed width, the bid, and a long that equals the UID of the lot in OpenAuction.
        static void Bid(int player, string name, int bid) => Receive(Protocol.SC_GUILDAUCTION_BID_ACK, msg =>
        {
            Array.ForEach([0, player, 2], msg.Add);
            msg.Add(name, MAX_PLAYER_NAME_SIZE);
            msg.Add(bid);
            msg.Add(1L);
        });
    }

    /// <summary>Players weren't told whether their application had been accepted or refused.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhatIsDecidedAboutSomebodyIsToldToThem(bool isMember)
    {
        Begin();
        _data.m_MyPlayer.m_nGuildUID = isMember ? 9u : 0;
        _data.m_GuildMyData.m_byGuildUserPosition = (byte)(isMember ? EGuildUserPosition.GUP_MEMBER : EGuildUserPosition.GUP_NONE);
        if (isMember)
        {
            // The member's position was set to GUP_MEMBER above, so GUP_SUBMASTER is a change, and
            // the notice must name the new rank.
            Receive(Protocol.SC_GUILD_MYINFO_ACK, static msg =>
            {
                msg.Add(0);
                new CGuildMyInfo { m_nGuildUID = 9, m_byGuildUserPosition = (byte)EGuildUserPosition.GUP_SUBMASTER }.Add(msg);
            });
        }
        else
        {
            // Outside of a guild, with UID 0, this answer has to be told as a refusal.
            Receive(Protocol.SC_GUILD_SUBSCRIBE_BY_PLAYER_ACK, static msg => msg.Add(0));
        }
        WorldFixture.Run(0.5f);
        Assert.Contains(isMember ? CLocalization.GetValue("Text_Guild_SubGuildMaster") : CLocalization.GetValue("msg_guild_declined"),
            Shown(CUIResources.s_Instance.Notice));
    }

    /// <summary>Another member's bid only changed two lines of text.</summary>
    [Fact]
    public void ANewBidCatchesTheEyeAndSoDoesItsEnd()
    {
        Begin();
        // The lot is kept in a variable because the test changes its state later, while the page
        // is showing it.
        var lot = new GuildAuctionInfo
        {
            m_lAuctionUID = 1, m_nItemIdx = 10001, m_nItemCnt = 1, m_nStartBidCash = 50, m_nBidMAX_Cash = 50,
            m_tRegistTime = GameTimer.GetServerTime(), m_byState = (byte)E_GuildAuctionState.e_GuildAuctionState_Start,
        };
        _data.m_listGuildAuctionInfo.Add(lot);
        CUIGuildAuctionView page = Scenes.Assets!.Get<Template>("UI/GuildWindow/Auction")!
            .Create(_display.Node).Get<CUIGuildAuctionView>()!;
        page.Open();
        // The opening has to settle first, so that the scale of 1 is the price at rest.
        WorldFixture.Run(1);
        Node price = page.Node.ActiveBelow<Label>().Single(static label => label.Node.Name == "m_txtBidUserBidMoney").Node;
        Assert.Equal(1, price.LocalScale.X);
        CNetHandler.s_Instance.GuildTold.Raise(CNetHandler.EGuildNews.Auction);
        // After such a short time the price is still swollen. A longer wait could miss the
        // movement.
        WorldFixture.Run(0.05f);
        Assert.True(price.LocalScale.X > 1);
        Assert.Empty(page.Node.ActiveBelow<Effect>());
        // No event is raised for the end. The page has to notice the changed state itself within
        // the 1.1 seconds that follow.
        lot.m_byState = (byte)E_GuildAuctionState.e_GuildAuctionState_End;
        WorldFixture.Run(1.1f);
        Assert.Single(page.Node.ActiveBelow<Effect>());
    }

    /// <summary>After a tap on a locked emblem, another one remained selected, but the button was off.</summary>
    [Fact]
    public void TheFramedMarkIsWhatTheButtonGoesBy()
    {
        Begin();
        CUIGuildCreateView_New page = Scenes.Assets!.Get<Template>("UI/GuildWindow/Create")!
            .Create(_display.Node).Get<CUIGuildCreateView_New>()!;
        page.Open();
        // Emblem 3 is locked and emblem 2 is free. In both cases the frame must stand at the
        // emblem that was pressed, and the button must agree with it.
        Assert.Equal((3, false), Choose(3));
        Assert.Equal((2, true), Choose(2));

        (int Framed, bool MayCreate) Choose(int mark)
        {
            CUIGuildMarkSlot chosen = page.Node.ActiveBelow<CUIGuildMarkSlot>().Single(slot => slot.GuildMarkIndex == mark);
            chosen.Node.GetBelow<UIButton>()!.Clicked.Raise();
            Shown(page);
            Picture frame = page.Node.ActiveBelow<Picture>().Single(static picture => picture.Node.Name == "m_SelectFX");
            UIButton create = page.Node.ActiveBelow<UIButton>().Single(static button => button.Node.Name == "m_CreateButton");
            // The number is taken from the slot that holds the frame, not from the one that was
            // pressed. Single also fails if two frames are active at once.
            return (frame.Node.GetAbove<CUIGuildMarkSlot>()!.GuildMarkIndex, create.Interactable);
        }
    }
}
