/*
 * Checks the panels that describe an item and the windows that act on it: the hints, the notice
 * board, the market and the boxes with a choice. Most tests put an item with a fixed UID into the
 * inventory, open the window for it and look for buttons by node name. The item is then changed or
 * removed, or an answer is published, and the window has to follow. WorldFixture.Draw or Run comes
 * before a reading where the window only catches up with the next frame.
 */
using static Tiv.CUIItemInfo.WhereToUseState;

namespace Tiv;

/// <summary>The panels that describe items.</summary>
public sealed partial class DisplayTests
{
    private const uint Staff = Known.LadleStaff;
    private const uint BlueOrb = Known.BilberryOrb;

    [Fact]
    public void WhatCanBeDoneToAnItemIsForgottenWithIt()
    {
        // The same window is used for four things in turn: an owned item, a mere table entry, a
        // rune and the owned item again. Nothing of one may remain for the next.
        Begin();
        CUIItemInfoWindow window = CUIItemInfoWindow.GetWindow()!;
        var mine = new CNetData.CItemData { m_item_uid = 70, m_item_index = Cuirass, m_cCnt = 1, m_cPower = 4 };
        _data.AddInventoryItem(mine);
        window.OpenItemInfo(mine, 1);
        Assert.Equal((true, 70ul), (Can("m_btnDelete"), window.GetViewItemInfoUID()));
        Assert.True(Can("m_btnSetItem"));
        mine.m_blLock = true;
        // Setting the field tells nobody, so the change is announced by hand. The open window must
        // then switch the button off.
        _data.ItemChanged.Raise(mine);
        Assert.False(Can("m_btnDelete"));

        window.OpenItemInfoCenter(CGameTable.ItemData.GetValue(Staff)!, isUseCoverBack: false);
        Assert.Equal((false, 0ul), (Shows("m_btnDelete"), window.GetViewItemInfoUID())); // the player only looks at the item
        window.OpenRuneItemInfo(Known.RuneOfTheStillPool);
        // For a rune the button is there but can't be pressed. That is why both helpers are
        // needed: Can alone gives false for a hidden button too.
        Assert.Equal((true, false), (Shows("m_btnDelete"), Can("m_btnDelete")));

        window.OpenItemInfo(mine, 1);
        // The item that the window describes is gone, so the whole window has to close, not only
        // lose its buttons.
        _data.RemoveInventoryItem(70);
        Assert.False(CUIManager.s_Instance.IsVisible(UI_UID.ItemInfo));

        bool Shows(string button) => window.m_itemInfoCenter.Node.ActiveBelow<Button>().Exists(found => found.Node.Name == button);
        // If no button has this name, Find gives null, the pattern doesn't match and the result is
        // false.
        bool Can(string button) =>
            window.m_itemInfoCenter.Node.ActiveBelow<Button>().Find(found => found.Node.Name == button) is { Interactable: true };
    }

    [Fact]
    public void WhatStandsBesideAnItemGoesWithItEveryTime()
    {
        Begin();
        var mine = new CNetData.CItemData { m_item_uid = 70, m_item_index = Cuirass, m_cCnt = 1 };
        _data.AddInventoryItem(mine);
        // The second round shows that closing left nothing behind that would keep the window open
        // the next time.
        for (int times = 0; times < 2; times++)
        {
            CUIItemInfoWindow window = CUIItemInfoWindow.GetWindow()!;
            window.OpenItemInfo(mine, 0);
            window.OpenItemInfo(mine, 1);
            // Only the panel in the centre is closed here. What was opened beside it has to go as
            // well, or the window would still count as visible.
            window.m_itemInfoCenter.OnCloseItemInfo();
            Assert.False(CUIManager.s_Instance.IsVisible(UI_UID.ItemInfo));
        }
    }

    [Fact]
    public void SignsSayMoreUnderThePointer()
    {
        Begin();
        CUIItemNameTooltip hint = CUIResources.s_Instance.Hints.Words;
        // this control has a button inside, which is the one that is pressed
        Assert.Equal(CLocalization.GetValue("Hint_Auto"), Told(_display.Node.GetBelow<CUIBattleControl_Auto>()!.Node));
        var mine = new CNetData.CItemData { m_item_uid = 70, m_item_index = Cuirass, m_cCnt = 1 };
        _data.AddInventoryItem(mine);
        CUIItemInfoWindow.GetWindow()!.OpenItemInfo(mine, 1);
        WorldFixture.Run(0.5f);
        // Only buttons that carry a hint are asked. They are collected after half a second, when
        // the window has been laid out.
        Button[] signs = [.. CUIItemInfoWindow.GetWindow()!.Node.ActiveBelow<Button>().Where(static sign => sign.Hint != null)];
        string[] told = [.. signs.Select(sign => Told(sign.Node))];
        // At least seven signs must answer, each with its own text. Told gives "" where no hint
        // appeared, so a silent sign fails here, and the message lists what was read.
        Assert.True(told.Length >= 7 && told.Distinct().Count() == told.Length && !told.Contains(""), string.Join('|', told));
        // The pointer goes to the corner of the screen, at (0, 0), away from the signs, and the
        // hint must be gone 0.2 seconds later.
        Input.Post(new InputEvent(InputKind.TouchMove) { Position = default });
        WorldFixture.Run(0.2f);
        Assert.False(hint.ACTIVE);

        // Moves the pointer to the middle of a sign, waits for the hint and returns its text. On
        // the way it checks that the hint doesn't lie over the middle of any label that has a
        // text.
        string Told(Node sign)
        {
            Vector2 place = sign.Get<UIBox>()!.ScreenMiddle;
            Input.Post(new InputEvent(InputKind.TouchMove) { Position = place });
            WorldFixture.Run(0.5f);
            // the hint covered the description
            Assert.DoesNotContain(CUIManager.s_Instance.Node.ActiveBelow<Label>(),
                text => hint.ACTIVE && text.Text.Length > 0 && hint.Node.Get<UIBox>()!.Covers(text.Box.ScreenMiddle));
            return hint.ACTIVE ? Shown(hint) : "";
        }
    }

    [Fact]
    public void ABoardShowsWhatWasAskedForLastAndLosesNoPage()
    {
        Begin();
        CUIItemNoticeBoard board = CUIManager.s_Instance.GetCreateWindow<CUIItemNoticeBoard>()!;
        board.SetItemBoardInfo(Staff);
        board.Open();
        Come(CNetData.ECommentSortType.CST_RECENT, 1, "newest");
        // The most liked comments were asked for last, so they replace the newest ones instead of
        // being added to them.
        Come(CNetData.ECommentSortType.CST_LIKE, 2, "most liked");
        Assert.DoesNotContain("newest", Shown(board));
        Assert.Contains("most liked", Shown(board));
        UIButton more = board.Node.AllBelow<UIButton>().Find(static button => button.Node.Name == "m_btnLoadList")!;
        more.Clicked.Raise();
        more.Clicked.Raise(); // a second press on a slow connection
        // After the double press, page 1 arrives once. It must still be accepted, so the second
        // press may not have moved the board on to a later page.
        Come(CNetData.ECommentSortType.CST_LIKE, 3, "second page", page: 1);
        Assert.Contains("second page", Shown(board));

        // Plays in one comment as the answer for a page, which is identified by the item, the
        // order and the page number.
        void Come(CNetData.ECommentSortType order, uint id, string text, int page = 0) =>
            CNetHandler.s_Instance.CommentsListed.Raise((new CNetHandler.BoardPage(Staff, order, page), 3,
                [new CNetData.CBoardCommentCLI { m_nCommentID = id, m_chOwnerName = "Bram", m_chComment = text }]));
    }

    [Fact]
    public void ThingsKnowWhereTheyAreUsed()
    {
        Begin();
        CUIItemInfo panel = CUIItemInfoWindow.GetWindow()!.m_itemInfoCenter;
        (uint Item, CUIItemInfo.WhereToUseState Way)[] ways =
        [
            (Staff, Enchant_Equip), (20001, None), (20021, Enchant_Material), (30001, Making), (40001, MonsterRegister),
            (20031, SoulStone), (BlueOrb, PetOrb), (Known.RuneOfTheStillPool, CUIItemInfo.WhereToUseState.Rune),
        ];
        Assert.Equal(ways.Select(static way => way.Way),
            ways.Select(way => panel.ShowWhereToUseByItemData(CGameTable.ItemData.GetValue(way.Item)!).State));
        // The staff could be enchanted in the rows above. With a power of 20 on the panel's item,
        // a reason must be given why it can't.
        panel.ItemData = new CNetData.CItemData { m_cPower = 20 };
        Assert.NotNull(panel.ShowWhereToUseByItemData(CGameTable.ItemData.GetValue(Staff)!).WhyOff);
    }

    /// <summary>The effect has to be visible when the orb is shown as a reward or an offer.</summary>
    [Fact]
    public void AnOrbShowsItsEffectBeforeAnybodyHasIt()
    {
        Begin();
        CUIItemInfoWindow window = CUIItemInfoWindow.GetWindow()!;
        // The window gets the entry of the table, not an item with a UID, so the effect can't come
        // from anything that the player owns.
        window.OpenItemInfoCenter(CGameTable.ItemData.GetValue(BlueOrb)!, isUseCoverBack: true);
        Assert.Contains("+40", Shown(window));
    }

    [Fact]
    public void AnOrbGoesIntoTheSetThatThePetUses()
    {
        Begin();
        CNetData.CPetEquipInfo worn = new() { m_nPetIndex = 1 };
        // Both orbs are placed with 1 as the second argument, the same number that
        // ChangePetAubeSlot gets below. So the orb can be equipped at first, and no longer after
        // the change.
        worn.Slot(0, 1)!.m_ItemIdx = worn.Slot(1, 1)!.m_ItemIdx = BlueOrb;
        _data.AddEquipInfo(worn);
        var orb = new CNetData.CItemData { m_item_uid = 71, m_item_index = BlueOrb, m_cCnt = 1 };
        _data.AddInventoryItem(orb);
        CUIItemInfoWindow window = CUIItemInfoWindow.GetWindow()!;
        window.OpenPetItemInfo(orb, 1, 40);
        Button equip = window.m_itemInfoCenter.Node.ActiveBelow<Button>().First(static button => button.Node.Name == "m_btnEquip");
        Assert.True(equip.Interactable);
        window.m_itemInfoLeft.ChangePetAubeSlot(1);
        Assert.False(equip.Interactable);
        // At level 40 there is a place for a blue orb but not for a dark one, and at level 60
        // there is still none for an awakened one.
        Assert.Equal((true, false, false), (PetRules.HasOrbPlace(EPetEquipSlotType.IES_PET_BLUEORB, 40, false),
            PetRules.HasOrbPlace(EPetEquipSlotType.IES_PET_DARKORB, 40, false),
            PetRules.HasOrbPlace(EPetEquipSlotType.IES_PET_AWAKEORB, 60, false)));
    }

    [Fact]
    public void AnOfferTellsItsPriceAndWhatOthersPaid()
    {
        Begin();
        var offer = new CNetData.CAuctionData { lAuctionUID = 5, nItemIndex = Staff, wCount = 3, nPrice = 10 };
        CUIItemInfoWindow window = CUIItemInfoWindow.GetWindow()!;
        window.OpenItemInfo(offer, _blCompare: false);
        // Three pieces cost 10 together, so one costs 10 / 3, which is shown as 3.33.
        Assert.Contains("3.33", Shown(window.m_itemInfoCenter));
        // Whole prices are shown with separators and without decimals, broken ones with two: 1200
        // becomes "1,200" and 99.5 becomes "99.50".
        window.m_itemInfoCenter.ResItemPriceInfo([0, 1200, 99.5f, 80, 2000]);
        Assert.Contains("1,200", Shown(window.m_itemInfoCenter));
        Assert.Contains("99.50", Shown(window.m_itemInfoCenter));
        window.CloseItemInfoAll(false, true);

        _data.m_nAuctionLevel = 0;
        int first = CGameTable.AuctionLevel.GetData(0)!.BuyMaxCount;
        // At level 0, as many purchases were made as the table allows, so exactly 0 are left. That
        // differs from null, which stands for no limit.
        _data.m_nAuctionBuyCount = first;
        Assert.Equal(0, CUIItemInfo.PurchasesLeft());
        _data.m_nAuctionLevel = int.MaxValue;
        Assert.Null(CUIItemInfo.PurchasesLeft()); // at the highest level, there is no limit
    }

    /// <summary>Items may be used up or salvaged while the player is thinking about the price.</summary>
    [Fact]
    public void WhatIsOnTheCounterGoesWithItsLastCopy()
    {
        Begin();
        // The highest level that fits in the field is set, so that no minimum level keeps the
        // player out of the market.
        _data.m_MyPlayer.m_bLevel = byte.MaxValue;
        _data.AddInventoryItem(new CNetData.CItemData { m_item_uid = 71, m_item_index = Staff, m_cCnt = 1 });
        CUIAuctionWindow market = CUIManager.s_Instance.OpenWindow<CUIAuctionWindow>()!;
        CUIAuctionViewSell counter = market.Node.AllBelow<CUIAuctionViewSell>()[0];
        counter.ACTIVE = true;
        counter.OfferLater(71);
        // OfferLater only notes the UID. The item is on the counter after the next drawing, so the
        // button is looked for after it.
        WorldFixture.Draw();
        Assert.Contains(counter.Node.ActiveBelow<Button>(), static button => button.Node.Name == "m_btnRegist");
        // This was the only copy, so the button to offer it must disappear with the next drawing.
        _data.RemoveInventoryItem(71);
        WorldFixture.Draw();
        Assert.DoesNotContain(counter.Node.ActiveBelow<Button>(), static button => button.Node.Name == "m_btnRegist");
    }

    [Fact]
    public void ABoxOpensWhereItWasUsed()
    {
        Begin();
        CUIManager windows = CUIManager.s_Instance;
        var box = new CNetData.CItemData { m_item_uid = 72, m_item_index = 20013, m_cCnt = 3 };
        _data.AddInventoryItem(box);
        // From a quick slot the box opens the small popup, otherwise the big one. Opening one of
        // them must also close the other.
        windows.UseWithCheck(box, false, blQuickSlot: true);
        Assert.Equal((true, false), (windows.IsVisible(UI_UID.ItemChoicePopup), windows.IsVisible(UI_UID.ItemChoiceBigPopup)));
        windows.UseWithCheck(box, false, blQuickSlot: false);
        Assert.Equal((false, true), (windows.IsVisible(UI_UID.ItemChoicePopup), windows.IsVisible(UI_UID.ItemChoiceBigPopup)));

        // the text names the difference, so that it isn't shown by colour alone
        Assert.Contains($"{CLocalization.GetValue(EEffectOptionType.EOT_MaxHP)} +80",
            Shown(windows.GetWindow(UI_UID.ItemChoiceBigPopup)!), StringComparison.Ordinal);
        List<Button> buttons = windows.GetWindow(UI_UID.ItemChoiceBigPopup)!.Node.ActiveBelow<Button>();
        // Draws before looking, so that a button is found in the state that follows from the last
        // press.
        Button Named(string name)
        {
            WorldFixture.Draw();
            return buttons.First(button => button.Node.Name == name);
        }
        // Nothing can be received until something is chosen. The press on "button" makes the
        // choice.
        Assert.False(Named("receiveButton").Interactable);
        Named("button").Clicked.Raise();
        Assert.True(Named("receiveButton").Interactable);
        // The number starts at its lowest value, and going below it wraps round to the 3 boxes
        // that the player has.
        Named("minusButton").Clicked.Raise();
        WorldFixture.Draw();
        // the number is now the highest possible one
        Assert.Contains(windows.GetWindow(UI_UID.ItemChoiceBigPopup)!.Node.ActiveBelow<Label>(), static label => label.Text == "3");
        // The request must stay open, so that the busy circle can be seen until Answer ends the
        // wait.
        using var server = new SilentServer();
        Named("receiveButton").Clicked.Raise();
        Assert.True(CLoading.Circle);
        SilentServer.Answer(Protocol.SC_ITEM_CHOICE_USE_ACK, 1); // refused, so something else can be chosen
        Assert.Equal((false, true), (CLoading.Circle, windows.IsVisible(UI_UID.ItemChoiceBigPopup)));
        // The choice survived the refusal. Pressing the same thing again takes it back, and then
        // nothing can be received.
        Named("button").Clicked.Raise();
        Assert.False(Named("receiveButton").Interactable);
        Broker.Publish(new UniRxMessage.SuccessItemChoice(1, 72, 10031, 1));
        Assert.False(windows.IsVisible(UI_UID.ItemChoiceBigPopup));
    }

    [Fact]
    public void OneBoxIsOpenedAfterTheOther()
    {
        Begin();
        OpenBag(places: 40);
        _data.AddInventoryItem(new CNetData.CItemData { m_item_uid = 72, m_item_index = 20013, m_cCnt = 3 });
        CUIItemChoiceWindow window = CUIUtile.AddChildGetComponent<CUIItemChoiceWindow>(CUIManager.s_Instance.Node, "UI/ItemChoiceWindow")!;
        window.Open();
        window.SetWindow(72, 20013, 3);
        // First two boxes are opened and then one, which makes the 3 that SetWindow was given.
        // Before each step the choice must still be on offer.
        foreach (int opened in (int[])[2, 1])
        {
            Assert.Contains(CGameTable.ItemData.GetValue(10031)!.Name, Shown(window));
            Broker.Publish(new UniRxMessage.SuccessItemChoice(1, 72, 10032, opened));
        }
        Assert.DoesNotContain(CGameTable.ItemData.GetValue(10031)!.Name, Shown(window)); // all boxes were opened
        Assert.Contains(CGameTable.ItemData.GetValue(10032)!.Name, Shown(window)); // the window shows their contents
    }
}
