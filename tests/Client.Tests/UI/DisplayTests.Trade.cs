/*
 * Tests the windows in which players buy, sell, exchange, store and send things, by pressing
 * buttons and reading what is shown. A test calls Begin, sets the player's data, opens a window
 * and compares; the one that only calculates a quantity loads the tables instead. Answers come
 * from the test itself, through SilentServer.Answer or by raising an event of CNetHandler. Windows
 * follow the data only when they are drawn, so the helpers that read the store or a counter draw
 * first. Counter opens a shop, Tap fills its basket, and Price and Amounts read it.
 */
namespace Tiv;

/// <summary>The store, shops and the storage.</summary>
public sealed partial class DisplayTests
{
    /// <summary>
    /// The stores given to Counter. The tests buy for gold at Quince, sell and buy back at Turnip,
    /// and use guild coins at Guild.
    /// </summary>
    private const uint Quince = 1, Turnip = 161, Guild = 4;

    [Fact]
    public void TheStoreShowsWhatIsLeftFirstAndOneStepOfAChain()
    {
        Begin();
        CUIStoreWindow store = CUIManager.s_Instance.GetCreateWindow<CUIStoreWindow>()!;
        store.Open(EStoreCategory.Package);
        Assert.Equal([16101u, 16102], Goods(store));
        // One purchase uses up 16101, so it falls behind 16102. One of 16901 completes the first
        // step, so StepUp goes on to 16902. No event is raised: the drawing in Goods must be
        // enough to pick up the new counts.
        Bought(16101, 1);
        Bought(16901, 1);
        Assert.Equal([16102u, 16101], Goods(store));
        store.Open(EStoreCategory.StepUp);
        Assert.Equal([16902u], Goods(store));

        Node.Named("Goods 16902")!.GetBelow<UIButton>()!.Clicked.Raise();
        CUIStoreStepupPopup steps = CUIManager.s_Instance.GetWindow<CUIStoreStepupPopup>()!;
        WorldFixture.Draw();
        // Each entry holds the index, whether the step is locked and whether it is sold out. 16903
        // is locked while 16902 hasn't been bought, and 16901 comes last although it is the first
        // step.
        Assert.Equal([(16902u, false, false), (16903u, true, false), (16901u, false, true)],
            steps.Node.ActiveBelow<CUIStoreStepupItemSlot>().Select(static slot => (slot.StepUpItem.Index, slot.IsLocked, slot.IsSoldOut)));
    }

    [Fact]
    public void TheStoreGrowsWithThePlayerAndOpensEarlyWhereSomethingLeads()
    {
        Begin();
        _data.m_MyPlayer.m_bLevel = 10;
        CUIStoreWindow store = CUIManager.s_Instance.GetCreateWindow<CUIStoreWindow>()!;
        store.Open(EStoreCategory.Package);
        Assert.Equal(["Tab 1", "Tab 2", "Tab 4", "Tab 5", "Tab 10"], Tabs());
        // This category is opened directly, and its goods have to be there at level 10 already.
        // The order counts too: 8002 comes before 8001.
        store.Open(EStoreCategory.ClassChange);
        Assert.Equal([8002u, 8001, 7001], Goods(store));
        _data.m_PropertyData.Mileage = 20; // enough for the cheapest item
        store.Open(EStoreCategory.Package);
        Assert.Equal(["Tab 1", "Tab 2", "Tab 4", "Tab 5", "Tab 10", "Tab 6", "Tab 14"], Tabs());
        _data.m_MyPlayer.m_bLevel = 30;
        // The store stays open, so the event and one drawing must add Tab 9 without another call
        // of Open. The level is set first, so that a listener who reads it finds 30.
        CNetHandler.s_Instance.LevelUp.Raise(30);
        WorldFixture.Draw();
        Assert.Contains("Tab 9", Tabs());

        IEnumerable<string> Tabs() =>
            store.Node.ActiveBelow<UIToggle>()
                .Select(static tab => tab.Node.Name)
                .Where(static name => name.StartsWith("Tab ", StringComparison.Ordinal));
    }

    /// <summary>Each time the store was drawn, the goods changed their rows, so a press ended on another button than it began.</summary>
    [Fact]
    public void GoodsStayInTheirRowsWhenTheStoreIsDrawnAnew()
    {
        // Package fills two rows, so StepUp, which needs one, has a choice between them. The next
        // drawing must keep the same row object, not just show the same goods.
        Begin();
        CUIStoreWindow store = CUIManager.s_Instance.GetCreateWindow<CUIStoreWindow>()!;
        store.Open(EStoreCategory.Package);
        Assert.Equal(2, Goods(store).Count());
        store.Open(EStoreCategory.StepUp);
        WorldFixture.Draw();
        CUIStoreSlot row = Row();
        WorldFixture.Draw();
        Assert.Same(row, Row());

        CUIStoreSlot Row() => store.Node.ActiveBelow<CUIListView>().SelectMany(static list => list.List).Single().Get<CUIStoreSlot>()!;
    }

    /// <summary>
    /// Four taps on the same point: one refused for lack of diamonds, one accepted, one ignored
    /// because it follows the answer too closely, and one accepted for the next step.
    /// </summary>
    [Fact]
    public void ADoubleTapBuysOneStep()
    {
        Begin();
        // Requests get no answer until the test calls Answer, so the loading circle stays visible
        // until then.
        using var server = new SilentServer();
        CGameTable.SStoreBase first = CGameTable.StoreData.GetValue(16901)!;
        CUIStoreStepupPopup steps = CUIManager.s_Instance.GetCreateWindow<CUIStoreStepupPopup>()!;
        steps.SetStoreItemData(first);
        WorldFixture.Run(0.1f);
        // The taps go to a point on the screen instead of raising Clicked. That way the time
        // between them and whatever lies under the pointer matter as they do for a player.
        Vector2 buy = steps.Node.ActiveBelow<UIButton>()
            .First(static button => button.Node.Name == "m_BtnBuy").Node.Get<UIBox>()!.ScreenMiddle;
        Drag(buy, buy);
        Assert.Equal([CLocalization.GetValue("ERR_NO_CASH")], Said()); // the reason why the button is off
        _data.m_PropertyData.Dia = 1000;
        WorldFixture.Run(1);
        Drag(buy, buy);
        Assert.True(CLoading.Circle);
        Assert.Empty(Said()); // an old refusal beside a purchase made players pay twice
        // The count is stored before the answer is given, so that the popup finds the first step
        // bought when it reacts and can move on.
        Bought(first.Index, 1);
        SilentServer.Answer(Protocol.SC_STORE_BUY_ACK, 0, 1);
        Drag(buy, buy); // the next step is now under the pointer
        Assert.False(CLoading.Circle);
        WorldFixture.Run(2.5f); // until the card of the purchase has disappeared
        Drag(buy, buy);
        Assert.True(CLoading.Circle);
    }

    /// <summary>Players weren't told that a request had been granted, for example for a returned parcel or more storage.</summary>
    [Fact]
    public void WhatWasGrantedIsToldToWhoeverAsked()
    {
        Begin();
        using var server = new SilentServer();
        // An answer to something that nobody asked for must stay silent. The loop sends a request
        // before each answer, and there both the refusal and the success (0) must be told.
        SilentServer.Answer(Protocol.SC_PARCEL_WITHDRAW_ACK, 0);
        Assert.Empty(Said());
        foreach (var (result, said) in (ReadOnlySpan<(Protocol.ErrorCode, string)>)
        [
            (Protocol.ErrorCode.ERR_PARCEL_COOL, "ERR_PARCEL_COOL"), (0, "Done_ParcelBack"),
        ])
        {
            // Without this, the refusal of the first round could still be on display in the
            // second, and Said would return two lines.
            CNotice.ClearAnswers();
            CNetHandler.s_Instance.cs_parcel_withdraw_req(1);
            SilentServer.Answer(Protocol.SC_PARCEL_WITHDRAW_ACK, (int)result);
            Assert.Equal([CLocalization.GetValue(said)], Said());
        }
    }

    /// <summary>
    /// Returns the texts of the lines that are active when the result is enumerated. Unlike Goods
    /// and Places, it doesn't draw first, and a line that has disappeared no longer counts.
    /// </summary>
    private static IEnumerable<string> Said() =>
        CUIResources.s_Instance.Notice.Node.ActiveBelow<LogLine>().Select(static line => line.Text);

    /// <summary>
    /// A bid is 10 per cent above the last one: 100 leads to 110, and 110 to 121. The second press
    /// comes right after the first and must leave 110 unchanged.
    /// </summary>
    [Fact]
    public void ADoubleTapDoesntOutbidOneself()
    {
        Begin();
        _data.m_PropertyData.Dia = 1000;
        CNetData.CCrossWorldBossData sale = _data.CrossWorldBossData;
        var thing = new CNetData.CCrossWorldBossAuctionData
        {
            nItemIndex = (int)Known.RiverClay, nItemCount = 1, nBidMinStartPrice = 10,
            nBidCost = 100, nBidState = CNetData.CCrossWorldBossAuctionData.EBidState.Runs,
        };
        sale.m_AuctionList.Add(thing);
        CUIWindow window = CUIManager.s_Instance.OpenWindow(UI_UID.CrossWorldAuctionPopup)!;
        Press(window, "m_BtnRightOffBid");
        // The player's bid is reported back as the current one. Otherwise the second press would
        // start from 100 and give 110 again, and the test couldn't tell a repeated bid from an
        // ignored one.
        thing.nBidCost = sale.m_CurentAuctionBidCost;
        Net.CrossWorldBossTold.Raise(CNetHandler.ECrossWorldBossNews.Sale);
        Press(window, "m_BtnRightOffBid");
        Assert.Equal(110, sale.m_CurentAuctionBidCost);
        WorldFixture.Run(2);
        Press(window, "m_BtnRightOffBid");
        Assert.Equal(121, sale.m_CurentAuctionBidCost);
    }

    /// <summary>Players who had closed the window didn't hear that they had won a place, and missed the time for entering.</summary>
    [Theory]
    [InlineData(1, "Text_CWBoss_Bid_Success")]
    [InlineData(0, "Text_CWBoss_Bid_Fail")]
    public void BiddersHearWhetherTheyHaveAPlace(int won, string told)
    {
        // No auction window is opened in this test, so the notice has to tell the result on its
        // own.
        Begin();
        using var server = new SilentServer();
        SilentServer.Answer(Protocol.SC_CROSS_WORLD_BOSS_BID_RESULT_NOTI, won);
        WorldFixture.Run(0.5f);
        Assert.Contains(CLocalization.GetValue(told), Shown(CUIResources.s_Instance.Notice));
    }

    /// <summary>The list has to show the item for which players are bidding, because nothing else names it.</summary>
    [Fact]
    public void WhatIsOnSaleComesIntoView()
    {
        Begin();
        List<CNetData.CCrossWorldBossAuctionData> things = _data.CrossWorldBossData.m_AuctionList;
        things.AddRange(Enumerable.Range(0, 8)
            .Select(static index =>
                new CNetData.CCrossWorldBossAuctionData { nAuctionIndex = index, nItemIndex = (int)Known.RiverClay, nItemCount = 1 }));
        CUIWindow window = CUIManager.s_Instance.OpenWindow(UI_UID.CrossWorldAuctionPopup)!;
        WorldFixture.Run(0.5f);
        // The last of the eight is chosen because it is farthest from the beginning of the list.
        // The window is already open, so the event has to make the list move.
        things[^1].nBidState = CNetData.CCrossWorldBossAuctionData.EBidState.Runs;
        Net.CrossWorldBossTold.Raise(CNetHandler.ECrossWorldBossNews.Sale);
        WorldFixture.Run(0.5f);
        // A slot can be active and still lie outside the visible part. Therefore its middle is
        // compared with the box of the list on the screen.
        Vector2 last = window.Node.ActiveBelow<CUICrossWorldBossAuctionItemSlot>().Last().Node.Get<UIBox>()!.ScreenMiddle;
        Assert.True(window.Node.GetBelow<CUIListView>()!.Node.Get<UIBox>()!.Covers(last));
    }

    [Fact]
    public void AnEmoticonWhoseAnswerWasLostIsntSoldAgain()
    {
        const int Otter = 102;
        Begin();
        // After this the window has already been shown without the emoticon. What it knew then
        // mustn't survive until it is opened again.
        CUIManager.s_Instance.OpenWindow<CUIEmoticonChat>()!.Close();
        _data.AddChatEmoticon(Otter); // the complete list is sent again
        CUIEmoticonChat emoticons = CUIManager.s_Instance.OpenWindow<CUIEmoticonChat>()!;
        WorldFixture.Draw();
        emoticons.Node.ActiveBelow<EmoteSlot>()[0].Node.GetBelow<UIButton>()!.Clicked.Raise();
        Assert.False(emoticons.IsVisible); // the emote is shown over the head, without a question about its price
    }

    /// <summary>
    /// The button must be off while an answer is awaited, so that nothing is sold twice, and on
    /// again after 11 seconds at the latest, so that a lost answer doesn't block the counter.
    /// </summary>
    [Fact]
    public void ACounterThatGetsNoAnswerWorksAgain()
    {
        Begin();
        using var server = new SilentServer();
        _data.AddInventoryItem(Thing(70, Known.RiverClay, 3));
        CUINpcShop shop = Counter(Turnip, gold: 0);
        shop.OnEventBaseSlotClick(CUIInven.Present!.GetSlot(70)!, false, CUISlotBase.EventType.EvT_Inventory);
        UIButton sell = Button(shop, "m_btnBuyOrSell");
        Assert.True(sell.Interactable);
        sell.Clicked.Raise();
        WorldFixture.Draw();
        Assert.False(sell.Interactable);
        WorldFixture.Run(11);
        Assert.True(sell.Interactable);
    }

    /// <summary>Before buying equipment, players couldn't see what it does.</summary>
    [Fact]
    public void GearTellsItsGainWhereItIsPaidFor()
    {
        const uint Cuirass = Known.TideCuirass;
        Begin();
        // The player wears nothing in this place yet, so the expected gain is the whole power of
        // the cuirass.
        string gain = CLocalization.Format("Text_ItemInfo_BattlePower",
            CUIItemInfo.Difference(1, StringHelper.GroupSeparator(CGameUtility.GetItemPower(Cuirass, 0, 0))));
        CUINpcShop shop = Counter(Turnip, gold: 8000);
        CNetHandler.s_Instance.SoldItemsListed.Raise([Thing(71, Cuirass)]);
        CUIItemMakePopup.OpenRecipe(Cuirass, 0, null);
        CUIWindow[] places = [shop, CUIManager.s_Instance.GetWindow<CUIItemMakePopup>()!];
        Assert.All(places, place => Assert.Contains(gain, Shown(place), StringComparison.Ordinal));
        _data.AddInventoryItem(Thing(70, Cuirass));
        // The item is looked up by its uid in the inventory, so it has to be added before. With an
        // equal cuirass worn, the gain is nothing, and both open windows must drop the text.
        _data.m_MyPlayer.ItemEquip(70, (int)EItemEquipSlot.IES_UPPER, _data.m_dicInvenItem);
        Assert.All(places, place => Assert.DoesNotContain(gain, Shown(place), StringComparison.Ordinal));
    }

    [Fact]
    public void WhatIsBeingMadeGlowsUntilThePlayerStops()
    {
        Begin();
        _data.m_MyPlayer.m_byInvenMax = 40;
        CUIItemMakePopup.OpenRecipe(Known.RedDraught, 0, null);
        CUIItemMakePopup popup = CUIManager.s_Instance.GetWindow<CUIItemMakePopup>()!;
        Assert.False(Glows());
        Press("m_btnMake");
        Assert.True(Glows());
        Press("m_btnCancel");
        Assert.False(Glows());

        bool Glows() => popup.Node.ActiveBelow<Effect>().Exists(static effect => effect.Node.Name == "m_normalSlotFx");
        // Hides the helper of the same name within this test. It fails if the button isn't active,
        // so each press also proves that the button is on display at that moment.
        void Press(string button)
        {
            popup.Node.ActiveBelow<Button>().Find(found => found.Node.Name == button)!.Clicked.Raise();
            WorldFixture.Run(0.2f);
        }
    }

    /// <summary>Players were asked whether to send a parcel, and only then told what was missing.</summary>
    [Fact]
    public void NobodyIsAskedAboutAParcelThatCantBeSent()
    {
        Begin();
        CUIParcelSendWindow window = Scenes.Assets!.Get<Template>("UI/PostWindow/SendWindow")!
            .Create(_display.Node).Get<CUIParcelSendWindow>()!;
        WorldFixture.Run(0.1f);
        // The player has been given no stamps. The press must lead straight to the message about
        // them, and the question about sending mustn't appear in the window.
        window.Node.ActiveBelow<UIButton>().Single(static button => button.Node.Name == "m_btnSend").Clicked.Raise();
        Assert.True(CMessageBox.IsAsked(CLocalization.GetValue("msg_parcel_send_err_not_enough_stamp")));
        Assert.DoesNotContain(CLocalization.GetValue("Text_ParcelSendAsk"), Shown(window));
    }

    /// <summary>
    /// The turn is read from W of the arrow's quaternion, which is the cosine of half the angle: 1
    /// means not turned, and 0.99 means about 16 degrees. The sign is dropped, because a quaternion
    /// and its negative describe the same rotation.
    /// </summary>
    [Fact]
    public void WhoeverAsksHowManyHaveComeSeesTheArrowTurn()
    {
        Begin();
        _data.SColosseumData.m_eState = ESColosseumState.SCOLOSSEO_ENTER;
        CUISColosseumEnterPopup popup = CUIManager.s_Instance.OpenWindow<CUICrossWorldDungeon>()!.Node
            .AllBelow<CUISColosseumEnterPopup>().Single();
        popup.Open(0, "");
        popup.ACTIVE = true;
        WorldFixture.Run(2);
        Button ask = popup.Node.ActiveBelow<Button>().Find(static button => button.Node.Name == "m_btnRefreshMember")!;
        Node arrow = ask.Node.Find("Icon")!;
        Assert.Equal(1, MathF.Abs(arrow.LocalRotation.W), 0.001f);
        ask.Clicked.Raise();
        WorldFixture.Run(0.2f);
        Assert.InRange(MathF.Abs(arrow.LocalRotation.W), 0, 0.99f);
        WorldFixture.Run(2);
        Assert.Equal(1, MathF.Abs(arrow.LocalRotation.W), 0.001f);
    }

    /// <summary>
    /// Putting an item in brings up the offers, and choosing one switches the button on. The
    /// answer, here a refusal, clears both, so the player has to put the item in again.
    /// </summary>
    [Fact]
    public void TheExchangeOffersWhatFitsAndForgetsItsChoiceWithEveryAnswer()
    {
        const uint Bracelet = Known.KnotBracelet, Ring = Known.EmberRing, Tear = Known.TearOfJade;
        Begin();
        (_data.m_PropertyData.Dia, _data.m_MyPlayer.m_byInvenMax) = (30, 40);
        CNetData.CItemData bracelet = Thing(70, Bracelet);
        bracelet.m_cPower = 1;
        _data.AddInventoryItem(bracelet);
        CUIItemChange window = CUIManager.s_Instance.OpenWindow<CUIItemChange>()!;
        WorldFixture.Run(0.2f);
        Button change = window.Node.ActiveBelow<Button>().Find(static button => button.Node.Name == "m_btnChange")!;
        window.OnEventBaseSlotClick(CUIInven.Present!.GetSlot(70)!, false, CUISlotBase.EventType.EvT_Inventory);
        Assert.Equal([(Tear, 100), (Ring, 100)], Offers());
        Assert.False(change.Interactable);
        window.OnShopSlotClick(window.Node.ActiveBelow<CUIShopSlot>()[1]);
        WorldFixture.Draw();
        Assert.True(change.Interactable);
        CNetHandler.s_Instance.ItemsExchanged.Raise(Protocol.ErrorCode.ERR_NO_CASH);
        // A tuple is evaluated from left to right, so Offers draws the window before the button is
        // read.
        Assert.Equal((0, false), (Offers().Length, change.Interactable));
        // Exchanges are counted for each equipment slot. With three used up, the same bracelet
        // that brought two offers before brings none.
        CNetHandler.s_Instance.ExchangeCountsTold.Raise([new CNetData.CItemChangeCountInfo
        {
            nEquipSlot = (int)EItemTableEquipSlot.ITES_BRACELET_L, nChaneCount = 3,
        }]);
        window.OnEventBaseSlotClick(CUIInven.Present!.GetSlot(70)!, false, CUISlotBase.EventType.EvT_Inventory);
        Assert.Empty(Offers()); // no exchanges are left

        (uint, int)[] Offers()
        {
            WorldFixture.Draw();
            return [.. window.Node.ActiveBelow<CUIShopSlot>()
                .Select(static slot => (slot.Exchange!.Value.ItemIndex, slot.Exchange.Value.MoneyValue))];
        }
    }

    /// <summary>One tap exchanged a legendary ring for an epic necklace.</summary>
    [Theory]
    [InlineData(10032, true)]
    [InlineData(10034, false)]
    public void WhoGivesSomethingBetterInExchangeIsAsked(uint given, bool asks)
    {
        // Diamonds and bag are large enough in both cases, and the first offer is chosen each
        // time. So the item given alone decides whether the message box appears.
        Begin();
        (_data.m_PropertyData.Dia, _data.m_MyPlayer.m_byInvenMax) = (1000, 40);
        _data.AddInventoryItem(Thing(70, given));
        CUIItemChange window = CUIManager.s_Instance.OpenWindow<CUIItemChange>()!;
        WorldFixture.Run(0.2f);
        window.OnEventBaseSlotClick(CUIInven.Present!.GetSlot(70)!, false, CUISlotBase.EventType.EvT_Inventory);
        WorldFixture.Draw();
        window.OnShopSlotClick(window.Node.ActiveBelow<CUIShopSlot>()[0]);
        WorldFixture.Draw();
        Press(window, "m_btnChange");
        Assert.Equal(asks, CMessageBox.isVisible);
    }

    /// <summary>
    /// The result is the smallest of what is wanted, what the limit leaves and, with
    /// StorePurchases.Most, what the diamonds pay for. 45 diamonds at 10 each give 4. 1000 would
    /// pay for 100, but after 2 purchases the limit leaves 3.
    /// </summary>
    [Theory]
    [InlineData(16201, 12, 1000, 0, 1)] // one per day
    [InlineData(16401, StorePurchases.Most, 45, 0, 4)] // 10 diamonds each
    [InlineData(16401, StorePurchases.Most, 1000, 2, 3)]
    [InlineData(110000, 3, 0, 0, 3)] // a number that the player has chosen isn't limited by the price
    [InlineData(16103, 7, 0, 0, 1)] // for real money, one at a time
    public void NobodyBuysMoreThanThereIs(uint goods, int wanted, long diamonds, int bought, int count)
    {
        // The quantity depends on the tables and the player's data alone, so no display is needed.
        // Bought also writes an entry for 0, which has to count like no purchase.
        TestWorld.LoadTables();
        CNetData.s_Instance.m_PropertyData.Dia = diamonds;
        Bought(goods, bought);
        Assert.Equal(count, StorePurchases.Quantity(CGameTable.StoreData.GetValue(goods)!, wanted));
    }

    [Fact]
    public void ABasketHoldsWhatFitsAndWhatCanBePaid()
    {
        Begin();
        _data.m_MyPlayer.m_bLevel = 6;
        CUINpcShop shop = Counter(Quince, gold: 1000);
        Assert.False(Button(shop, "m_btnAdd10").Interactable); // nothing is selected yet
        Tap(shop, 4);
        // Product 4 costs 1000, which is all the gold there is, so product 1 gets no place in the
        // basket.
        Tap(shop, 1);
        Assert.Equal([1], Amounts(shop)); // the scroll used up all the gold

        _data.m_PropertyData.Gold = 1_000_000;
        // The tap turns 1 into 2, and the button adds 10, which makes 12. At 1000 each, the price
        // is 12,000.
        Tap(shop, 4);
        Press(shop, "m_btnAdd10");
        Assert.Equal([12], Amounts(shop));
        Assert.Equal("12,000", Price(shop));
        CNetHandler.s_Instance.ShopBought.Raise((false, 0)); // refused
        Assert.Equal([12], Amounts(shop));
        // A tap on a place in the basket removes all 12 pieces, not one.
        shop.OnEventBaseSlotClick(Places(shop)[0], false, CUISlotBase.EventType.Evt_NpcShop_Reserve);
        Assert.Empty(Amounts(shop));

        Tap(shop, 4);
        // After a refusal the basket stays, because nothing was bought. After a lost answer it
        // must be emptied, or another press could buy the same goods again.
        CNetHandler.s_Instance.ChoiceLost.Raise(); // the purchase may have been carried out
        Assert.Empty(Amounts(shop));
    }

    /// <summary>The first tap changed the button's text, so the next taps were taken for accidental ones and ignored.</summary>
    [Fact]
    public void QuickTapsOnGoodsAllCount()
    {
        Begin();
        _data.m_MyPlayer.m_bLevel = 6;
        _data.AddInventoryItem(Thing(70, Known.RiverClay, 9));
        CUINpcShop shop = Counter(Quince, gold: 1_000_000);
        TapThere(4, shop.Node.ActiveBelow<CUIShopSlot>().First(static slot => slot.Goods.Store_Item_ID == 4).Node);
        Assert.Equal([4], Amounts(shop));

        shop = Counter(Turnip, gold: 0);
        // Tapping also has to work in the bag, where the slot belongs to another window than the
        // basket. The 9 pieces are more than the three taps need.
        TapThere(3, CUIInven.Present!.GetSlot(70)!.Node);
        Assert.Equal([3], Amounts(shop));

        static void TapThere(int times, Node thing)
        {
            // The point is taken once, before the first tap. If a tap moved the slot away, the
            // others would miss it and the amount would be too small.
            Vector2 at = thing.Get<UIBox>()!.ScreenMiddle;
            for (int tap = 0; tap < times; tap++)
            {
                Drag(at, at);
            }
        }
    }

    [Fact]
    public void LimitedGoodsEndAndGuildsHaveTheirLevels()
    {
        Begin();
        _data.m_PropertyData.GuildCoin = 10_000;
        _data.m_cShopBuyLog.AddShoplogBuyDay(401, 5, 6, 1, ENpcShopResetType.NSRT_DAILY);
        CUINpcShop shop = Counter(Guild, gold: 0);
        Tap(shop, 401);
        // The tap puts in 1 and the button asks for 10 more, but the purchase in the log counts
        // against the daily limit, so the basket ends at 2.
        Press(shop, "m_btnAdd10");
        Assert.Equal([2], Amounts(shop)); // one of the three has been removed
        // 404 is closed to the player's guild at its level, so the tap adds no second place.
        Tap(shop, 404);
        Assert.Single(Amounts(shop));
    }

    /// <summary>Shops showed that the player had no runes, because runes aren't in the ordinary bag.</summary>
    [Fact]
    public void CountersKnowHowManyRunesOneHas()
    {
        Begin();
        // Runes go in by a method of their own, not by AddInventoryItem, and the counter has to
        // look there to show 5 as held.
        _data.AddRuneInInventory(new CNetData.RuneItem { index = Known.RuneOfTheStillPool, amount = 5 });
        CUINpcShop shop = Counter(Guild, gold: 0);
        Assert.Contains(CLocalization.Format("Text_Npcshop_Held", "5"), Shown(shop));
    }

    /// <summary>If the board of an event was open at the beginning of a day, the daily board didn't get its stamp.</summary>
    [Fact]
    public void TheNewDayIsStampedAlsoUnderAnotherBoard()
    {
        const int Daily = (int)EAttendanceType.DAILY, DailyGroup = 1, Event = (int)EAttendanceType.EVENT, EventGroup = 4;
        Begin();
        using var server = new SilentServer();
        Tell(daily: 0, theirs: 1);
        CUIAttendance boards = CUIManager.s_Instance.OpenWindow<CUIAttendance>()!;
        SilentServer.Answer(Protocol.SC_PLAYER_ATTENDANCE_CHECK_ACK, 0, Event, EventGroup, 1, 1, 0, 0, 0);
        WorldFixture.Run(3);
        // Between the two calls of Tell, only the last value of the daily board changes, from 0 to
        // 1. That makes its stamp due while the event's board is in front.
        Tell(daily: 1, theirs: 1);
        // Recording starts this late so that earlier requests aren't in the list. Closing the
        // event's board must then send exactly one request.
        List<int> sent = [];
        CConnector.Sent.Add(sent.Add);
        boards.Escape();
        // This is a new delegate, but delegates with the same target and method are equal, so
        // Remove finds the one that was added. If it stayed, it would go on recording in later
        // tests.
        CConnector.Sent.Remove(sent.Add);
        Assert.Equal([Protocol.CS_PLAYER_ATTENDANCE_CHECK_REQ], sent);

        // The message begins with the number of boards, 2. Seven values follow for each: the type,
        // the group and five more, of which the last is set by the caller.
        static void Tell(int daily, int theirs) =>
            SilentServer.Answer(Protocol.SC_PLAYER_ATTENDANCE_DATA_NOTI, 2, Daily, DailyGroup,
                1, 1, 0, 0, daily, Event, EventGroup, 1, 1, 0, 0, theirs);
    }

    [Fact]
    public void AnOpenCounterHasItsGoodsAgainInTheMorning()
    {
        Begin();
        using var server = new SilentServer();
        _data.m_PropertyData.GuildCoin = 10_000;
        // All three pieces of the day have been bought, so the first tap puts nothing into the
        // basket.
        _data.m_cShopBuyLog.AddShoplogBuyDay(401, 5, 6, 3, ENpcShopResetType.NSRT_DAILY);
        CUINpcShop shop = Counter(Guild, gold: 0);
        Tap(shop, 401);
        Assert.Empty(Amounts(shop));
        // The new log contains no purchase of 401. The shop is still open and has to go by it
        // without being set up again.
        SilentServer.Answer(Protocol.SC_PLAYER_SHOP_LOG_DAY_ACK, 0, 6, 0);
        Tap(shop, 401);
        Assert.Equal([1], Amounts(shop));
    }

    /// <summary>A shop still asked for diamonds, although the free purchases had been reset in the morning.</summary>
    [Fact]
    public void AListThatOnlyItsWindowKeepsIsAskedForAnewInTheMorning()
    {
        Begin();
        using var server = new SilentServer();
        CUIManager.s_Instance.OpenWindow<CUIRecoverPopup>();
        // The first request is answered before recording starts, so one that is found at the end
        // must come from the change of the day.
        SilentServer.Answer(Protocol.SC_PLAYER_RESTORE_EXPITEM_LIST_REMOTE_ACK, 0);
        List<int> sent = [];
        CConnector.Sent.Add(sent.Add);
        SilentServer.Answer(Protocol.SC_SVR_DAY_CHANGE_ACK, 0, 0, 0);
        WorldFixture.Run(10);
        CConnector.Sent.Remove(sent.Add);
        Assert.Contains(Protocol.CS_PLAYER_RESTORE_EXPITEM_LIST_REMOTE_REQ, sent);
    }

    [Fact]
    public void WhatWasSoldComesBackForAFee()
    {
        Begin();
        // A price of 50 gives whole numbers for the percentages used below. First throws if the
        // tables have no such item.
        uint sword = CGameTable.ItemData.GetKeyList()
            .First(static key => CGameTable.ItemData.GetValue(key) is { m_Sell_Check: true, m_Sell_Price: 50 });
        _data.m_MyPlayer.m_byInvenMax = 20;
        _data.AddInventoryItem(new CNetData.CItemData { m_item_uid = 71, m_item_index = sword, m_cCnt = 1 });
        CUINpcShop shop = Counter(Turnip, gold: 500, commission: 2000, tax: 4);
        var slot = new CNetData.CItemData { m_item_uid = 72, m_item_index = sword, m_cCnt = 1 };
        CNetHandler.s_Instance.SoldItemsListed.Raise([slot]);
        CUIItemSlot mine = CUIInven.Present!.GetSlot(71)!;
        shop.OnEventBaseSlotClick(mine, false, CUISlotBase.EventType.EvT_Inventory);
        // There is one piece, so the second tap neither adds another nor takes the first back out.
        shop.OnEventBaseSlotClick(mine, false, CUISlotBase.EventType.EvT_Inventory);
        // The commission of 2000 amounts to 2 per cent and the tax of 4 to 4 per cent, so 3 of the
        // 50 are deducted.
        Assert.Equal(("47", true), (Price(shop), mine.IsSelect())); // 6 per cent less
        // Selling and buying back don't share a basket, so this choice drops the player's own
        // sword. Only the 2 per cent of commission is added to the 50, not the tax, which gives
        // 51.
        Node.Named($"Sold {sword}")!.GetBelow<UIButton>()!.Clicked.Raise();
        Assert.Equal(("51", false), (Price(shop), mine.IsSelect())); // this list only contains items that the player is buying back
        shop.Close();
    }

    [Fact]
    public void TheStorekeeperTakesAndGivesButNotBothAtOnce()
    {
        Begin();
        using var server = new SilentServer();
        uint potion = CGameTable.GameConfig.HP_POTION_AUTO_INDEX[0];
        _data.m_MyPlayer.m_byInvenMax = 20;
        _data.StorageMaxCount = 50;
        _data.m_PropertyData.Gold = 5;
        _data.AddInventoryItem(new CNetData.CItemData { m_item_uid = 73, m_item_index = potion, m_cCnt = 20 });
        _data.AddorUpdateStorage(new CNetData.CItemData
        {
            m_item_uid = 74,
            m_item_index = CGameTable.ItemData.GetKeyList().First(static key => CGameTable.ItemData.GetValue(key) is { Stack_Count: 1 }),
            m_cCnt = 1,
        });
        CUIStorage keeper = (CUIStorage)CUIManager.s_Instance.CreateWindow(UI_UID.Storage, visible: false)!;
        keeper.SetStorage(424, default);
        WorldFixture.Run(0.1f);
        Assert.Contains("1 / 50", Shown(keeper));
        // A stack first asks how many pieces are meant and suggests all 20. The single item chosen
        // later goes into the reserve without a question.
        keeper.OnEventBaseSlotClick(CUIInven.Present!.GetSlot(73)!, false, CUISlotBase.EventType.EvT_Inventory);
        CUINumberPadPopup pad = CUIManager.s_Instance.GetWindow<CUINumberPadPopup>()!;
        Assert.Equal(20, pad.Number);
        pad.Node.ActiveBelow<Button>().First(static key => key.Node.Name == "m_btnConfirm").Clicked.Raise();
        WorldFixture.Draw();
        Assert.Contains(keeper.Node.ActiveBelow<CUIItemSlot>(),
            static slot => slot is { SlotEventType: CUISlotBase.EventType.Evt_Storage_Reserve, ItemData.m_item_uid: 73 });
        // The item is remembered here, because the sorting may empty the storage before the item
        // is added again.
        CNetData.CItemData kept = _data.m_dicStorageItem[74];
        CUIItemSlot chosen = keeper.Node.ActiveBelow<CUIItemSlot>().First(static slot => slot.ItemData?.m_item_uid == 74);
        keeper.OnEventBaseSlotClick(chosen, false, CUISlotBase.EventType.Evt_Storage_Item);
        SilentServer.Answer(Protocol.SC_WAREHOUSE_SORTING_ACK, 0);
        _data.AddorUpdateStorage(kept); // the sorted storage is sent again, but the chosen items stay chosen
        WorldFixture.Draw();
        IEnumerable<CUIItemSlot> reserved = keeper.Node.ActiveBelow<CUIItemSlot>()
            .Where(static slot => slot is { SlotEventType: CUISlotBase.EventType.Evt_Storage_Reserve, ItemData: not null });
        // Potion 73 is no longer in the reserve, so choosing something to take out has replaced
        // what was to be put in. The query runs only now, after the drawing.
        Assert.Equal([74ul], reserved.Select(static slot => slot.ItemData!.m_item_uid));
    }

    /// <summary>The question before buying may stay open for hours, and the platform's store takes the money without asking again.</summary>
    [Theory]
    [InlineData(-1, true)]
    [InlineData(1, false)]
    public void NothingIsPaidAfterTheLastDayOfASale(int days, bool pays)
    {
        const int Day = 86400;
        Begin();
        using var server = new SilentServer();
        _data.m_PropertyData.Dia = 1000;
        CGameTable.SStoreBase pass = CGameTable.StoreData.GetValue(15103)!, socks = CGameTable.StoreData.GetValue(15111)!;
        // The clock is set to a day before the end of the sale (-1) or a day after it (1). The
        // window, the purchase and the offer each have to respect that.
        GameTimer.SetServerTime(GameTimer.DateTimeToUnixTime(pass.Closing_Time) + days * Day);
        CUIStorePopupBuyInfo question = CUIManager.s_Instance.GetCreateWindow<CUIStorePopupBuyInfo>()!;
        question.OpenPopup(pass);
        WorldFixture.Run(0.1f);
        Assert.Equal(pays, Button(question, "m_btnConfirm").Interactable);
        // Buy is called without the window, as if the button had still been on. It has to refuse
        // by itself, so that no request is awaited after the end.
        StorePurchases.Buy(pass, 1);
        Assert.Equal(pays, CNetHandler.s_Instance.IsAwaiting);
        // For -1, the time lies 86400 - 43200 seconds back, which is half a day; for 1, it is
        // 86400 + 43200, a day and a half. The offer must still run after the first and be over
        // after the second.
        _data.StoreOffers.Add(new CNetData.CAchieveCompleteData
        {
            index = 151, tCompleteTime = GameTimer.GetServerTime() - Day - days * Day / 2,
        });
        Assert.Equal(pays, !CUIConditionalShopPopup.IsOver(socks));
    }

    [Fact]
    public void ADrawIsPaidOnceAlthoughItsResultIsStillToCome()
    {
        Begin();
        _data.m_PropertyData.Dia = 1000;
        CUIStorePopupBuyInfo question = CUIManager.s_Instance.GetCreateWindow<CUIStorePopupBuyInfo>()!;
        question.OpenPopup(CGameTable.StoreData.GetValue(15101)!);
        Assert.True(Button(question, "m_btnConfirm").Interactable);
        // The purchase is reported while the question is still open. The button must go off at
        // once, because another press would pay a second time.
        CNetHandler.s_Instance.StoreBought.Raise(new CNetHandler.StorePurchase(0, 1, null, 1));
        Assert.False(Button(question, "m_btnConfirm").Interactable);
    }

    /// <summary>For ten seconds, nothing could be pressed, and then a message said that no answer had come.</summary>
    [Fact]
    public void NobodyWaitsForAWindowThatWasClosedMeanwhile()
    {
        Begin();
        using var server = new SilentServer();
        (_data.m_PropertyData.Dia, _data.m_MyPlayer.m_byInvenMax) = (1000, 20);
        CUIStoreWindow store = CUIManager.s_Instance.GetCreateWindow<CUIStoreWindow>()!;
        store.Open(EStoreCategory.Package);
        store.Close();
        // The store is closed and can't remove a loading circle any more, so this answer mustn't
        // leave one behind.
        CNetHandler.s_Instance.SafeBoxTaken.Raise(0); // the last one of those that were requested together
        Assert.False(CLoading.Circle);

        CUILuckyWheelPopup wheel = CUIManager.s_Instance.GetCreateWindow<CUILuckyWheelPopup>()!;
        wheel.SetData([CGameTable.StoreData.GetValue(16011)!]);
        Press(wheel, "m_btnSpins");
        // The wheel is closed before its question is answered. The request still goes out, and the
        // circle has to end with the answer although the wheel is gone.
        wheel.Close();
        CUIResources.s_Instance.MessageBox.Node.ActiveBelow<UIButton>()
            .First(static button => button.Node.Name == "m_YesButton").Clicked.Raise();
        Assert.True(CLoading.Circle);
        var turns = (CGameTable.SStoreDataInMoney)CGameTable.StoreData.GetValue(16011)!;
        CNetHandler.s_Instance.RouletteTurned.Raise(((int)turns.Roulette_ID, []));
        Assert.False(CLoading.Circle);
    }

    /// <summary>
    /// The letter has 90 seconds left at first. Then its time is changed without an event, so the
    /// open window must check the time by itself, within 1.2 seconds.
    /// </summary>
    [Fact]
    public void ALetterEndsWhileItIsLookedAt()
    {
        Begin();
        var post = (CUIPostWindow)CUIManager.s_Instance.OpenGroupWindow(UI_UID.Post, (int)CUIPostWindow.ETab.Post)!;
        var letter = new CNetData.CPostBoxData { m_lPostID = 5, m_lExpirationTime = GameTimer.GetServerTime() + 90 };
        CNetHandler.s_Instance.PostArrived.Raise(letter);
        UIButton take = Button(post, "m_btnTake");
        WorldFixture.Run(1.2f);
        Assert.True(take.Interactable);
        letter.m_lExpirationTime = GameTimer.GetServerTime();
        WorldFixture.Run(1.2f);
        WorldFixture.Draw();
        Assert.False(take.Interactable);
        Assert.Contains(CLocalization.GetValue("Text_Expired"), Shown(post));
    }

    /// <summary>
    /// Pressing the button only asks for the content. PostTaken decides: false keeps the letter for
    /// another try, and true removes it.
    /// </summary>
    [Fact]
    public void ALetterStaysUntilItsContentHasCome()
    {
        Begin();
        using var server = new SilentServer();
        CUIWindow post = CUIManager.s_Instance.OpenGroupWindow(UI_UID.Post, (int)CUIPostWindow.ETab.Post)!;
        CNetHandler.s_Instance.PostsListed.Raise(
            [new CNetData.CPostBoxData { m_lPostID = 5, m_lExpirationTime = GameTimer.GetServerTime() + 90 }]);
        foreach (bool taken in (bool[])[false, true]) // the bag was full at first
        {
            Press(post, "m_btnTake");
            CNetHandler.s_Instance.PostTaken.Raise(taken);
            WorldFixture.Draw();
            Assert.Equal(!taken, post.Node.ActiveBelow<CUIPostSlot>().Any());
        }
    }

    /// <summary>
    /// The second list replaces the first, so the empty letter may be drawn where the full one was.
    /// The item index must return to 0 there.
    /// </summary>
    [Fact]
    public void AnEmptyLetterIsNotNamedAfterTheOneBeforeIt()
    {
        Begin();
        var post = (CUIPostWindow)CUIManager.s_Instance.OpenGroupWindow(UI_UID.Post, (int)CUIPostWindow.ETab.Post)!;
        var full = new CNetData.CPostBoxData
        {
            m_stAttachedData = { m_byType = CNetData.EPostAttachType.PAT_ITEM, m_nValue = Known.RedDraught, m_nNum = 1 },
        };
        CNetHandler.s_Instance.PostsListed.Raise([full]);
        Assert.Equal(Known.RedDraught, Place());
        CNetHandler.s_Instance.PostsListed.Raise([new CNetData.CPostBoxData()]);
        Assert.Equal(0u, Place());

        uint Place()
        {
            WorldFixture.Draw();
            return Assert.Single(post.Node.ActiveBelow<CUIPostSlot>()).Node.GetBelow<CUISlotBase>()!.ItemIndex;
        }
    }

    /// <summary>
    /// Replaces the count instead of adding to it, so the number is the total bought so far.
    /// </summary>
    private static void Bought(uint goods, int count) =>
        CNetData.s_Instance.m_dicStoreItemCountInfo[goods] = new CNetData.CStoreItemCountInfo { nStoreIndex = goods, nCount = count };

    /// <summary>
    /// Draws at once, but the rows are read only when the result is enumerated. Compare it before
    /// the store changes again.
    /// </summary>
    private static IEnumerable<uint> Goods(CUIStoreWindow store)
    {
        WorldFixture.Draw();
        return store.Node.ActiveBelow<CUIListView>()
            .SelectMany(static list => list.List)
            .Select(static row => row.Get<CUIStoreSlot>()!.SlotData!.Index);
    }

    /// <summary>
    /// Opens a shop for a test. It overwrites the gold and sets the bag to 20 places, so other
    /// values have to be set after the call. Commission and tax arrive by an event once the shop is
    /// set up; without them, prices stay as they are in the tables.
    /// </summary>
    private CUINpcShop Counter(uint store, long gold, int commission = 0, int tax = 0)
    {
        _data.m_PropertyData.Gold = gold;
        _data.m_MyPlayer.m_byInvenMax = 20;
        var shop = (CUINpcShop)CUIManager.s_Instance.CreateWindow(UI_UID.Shop_Npc, visible: false)!;
        shop.SetNpcShop(422, store, default);
        CNetHandler.s_Instance.ShopTaxTold.Raise(new ShopTax { Commission = commission, Local = tax });
        WorldFixture.Run(0.1f);
        return shop;
    }

    /// <summary>
    /// Throws if the shop doesn't show the product. A product that is shown but can't be bought is
    /// pressed all the same, and the shop has to refuse it.
    /// </summary>
    private static void Tap(CUINpcShop shop, uint product)
    {
        WorldFixture.Draw();
        shop.Node.ActiveBelow<CUIShopSlot>().First(slot => slot.Goods.Store_Item_ID == product).Node.GetBelow<UIButton>()!.Clicked.Raise();
    }

    /// <summary>
    /// The goods have price labels of the same name. Those inside a CUIShopSlot are left out, so
    /// the total of the basket remains, as text with its separators.
    /// </summary>
    private static string Price(CUINpcShop shop)
    {
        WorldFixture.Draw();
        return shop.Node.ActiveBelow<Label>()
            .First(static label => label.Node.Name == "m_txtPrice" && label.Node.GetAbove<CUIShopSlot>() == null).Text;
    }

    /// <summary>
    /// Returns the places of the basket, including empty ones, so index 0 is the first place even
    /// if nothing is in it.
    /// </summary>
    private static CUIItemSlot[] Places(CUINpcShop shop)
    {
        WorldFixture.Draw();
        return [.. shop.Node.ActiveBelow<CUIItemSlot>()
            .Where(static slot => slot.SlotEventType == CUISlotBase.EventType.Evt_NpcShop_Reserve)];
    }

    /// <summary>
    /// Gives one number for each filled place, in the order of the basket. An empty place has the
    /// item index 0 and is skipped, so no numbers means an empty basket.
    /// </summary>
    private static int[] Amounts(CUINpcShop shop) =>
        [.. Places(shop).Where(static slot => slot.ItemIndex != 0).Select(static slot => slot.ItemCount)];
}
