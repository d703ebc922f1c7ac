/*
 * Plays through the bag and the windows around it: slots, tabs, locked places, offers of better
 * equipment, runes and stat points. A test calls Begin, puts items into _data and opens the bag
 * with OpenBag. Adding to _data alone doesn't change an open bag: the change also has to be queued
 * in CUIInven, or the whole list announced with InventoryListed, and is drawn when
 * WorldFixture.Run lets frames pass. CUIInven's queue and NewItemList are static, so they outlive
 * the window.
 */
namespace Tiv;

/// <summary>The bag, and windows that use its items.</summary>
public sealed partial class DisplayTests
{
    private const uint Cuirass = Known.TideCuirass, Patch = Known.SailPatch;

    /// <summary>The time for automatic salvaging stood still while a window was open.</summary>
    [Fact]
    public void TimeForSalvageAlsoRunsBelowAFullWindow()
    {
        const int Hour = 3600, Passed = 300;
        Begin();
        CUIManager.s_Instance.OpenWindow(UI_UID.Dissolve);
        WorldFixture.Run(0.1f);
        (_data.AutoDissolveOption.m_bAutoOn, _data.AutoDissolveOption.RemainTime) = (true, Hour);
        CNetHandler.s_Instance.AutoDissolveChanged.Raise();
        // Moves the server's clock ahead by five minutes without running frames, so the remaining
        // time has to follow from the clock. The range leaves a second for the test itself.
        GameTimer.SetServerTime(GameTimer.GetServerTime() + Passed);
        Assert.InRange(_data.AutoDissolveOption.RemainTime, Hour - Passed - 1, Hour - Passed);
    }

    /// <summary>Letters are changes of the bag: a means added, m changed, d removed. Those after the colon happen before the panel is drawn again.</summary>
    [Theory]
    [InlineData(":a", true, true, true)]
    [InlineData(":am", true, true, true)]
    [InlineData(":amd", false, false, false)]
    [InlineData("a:md", true, false, false)]
    [InlineData("a:dm", true, false, false)]
    [InlineData("a:da", true, true, true)]
    [InlineData("a:dad", true, false, false)]
    [InlineData("a:ma", true, true, false)]
    public void OfManyChangesTheLastThatMattersIsShown(string changes, bool waits, bool shown, bool recent)
    {
        // What counts is the state the panel has already drawn. In ":amd" the item was never
        // drawn, so adding and removing cancel out and nothing waits. In "a:ma" it was drawn
        // before, so adding it again doesn't make it new, while "a:da" does.
        Begin();
        CUIInven bag = OpenBag(places: 40);
        CNetData.CItemData item = Thing(7, Known.FerrySword);
        foreach (char change in changes)
        {
            switch (change)
            {
                case 'a': CUIInven.AddItemQueue(item); break;
                case 'm': CUIInven.ModifyItemQueue(item); break;
                case 'd': CUIInven.AddRemoveItemQueue(item); break;
                default:
                    // Draws the changes so far and forgets what they marked as new, so the last
                    // check sees only marks from the letters after the colon.
                    WorldFixture.Run(0.1f);
                    CUIInven.NewItemList.Clear();
                    break;
            }
        }
        // Asked before the frames run, while the changes are still in the queue.
        Assert.Equal(waits, !CUIInven.InvenItemChangeDone());
        WorldFixture.Run(0.1f);
        Assert.Equal((shown, recent), (bag.GetSlot(7) != null, CUIInven.NewItemList.Contains(7)));
    }

    /// <summary>A sword that was found while the bag was open was no longer marked as new when the bag was opened again.</summary>
    [Theory]
    [InlineData(0, true)]
    [InlineData(CUIInven.TabRecent, false)]
    public void WhatFallsWhileTheBagIsOpenStaysNewUntilItIsSeenThere(int tab, bool stays)
    {
        Begin();
        OpenBag(places: 40).SelectTab(tab, true);
        CUIInven.AddItemQueue(Thing(7, Known.FerrySword));
        WorldFixture.Run(0.1f);
        // Closing the bag is what clears the mark, and only if the tab for recent items was open.
        CUIManager.s_Instance.CloseWindow(UI_UID.Equip);
        Assert.Equal(stays, CUIInven.NewItemList.Contains(7));
    }

    [Fact]
    public void GearIsHeardOnceHoweverMuchComesOff()
    {
        using var server = new SilentServer();
        Begin();
        List<string> heard = ((WithWindows)Scenes.Assets!).Heard;
        SilentServer.Answer(Protocol.SC_ITEM_EQUIP_ACK, 500, 0, (int)EItemEquipSlot.IES_WEAPON, 7, 0, (int)Known.FerrySword);
        WorldFixture.Run(0.1f);
        // A single message takes off several pieces, and one sound has to be enough for them.
        SilentServer.Answer(Protocol.SC_ITEM_UNEQUIP_PARTSET_ACK, 500, 0, 3, 0, 1, 2, 0);
        // a message about another player
        SilentServer.Answer(Protocol.SC_ITEM_EQUIP_ACK, 501, 0, (int)EItemEquipSlot.IES_WEAPON, 8, 0, (int)Known.FerrySword);
        WorldFixture.Run(0.1f);
        // "UI_Equip" and "UI_Unequip" both end in "quip", which filters out other sounds. The
        // message for player 501 must not add a third.
        Assert.Equal(["UI_Equip", "UI_Unequip"], heard.Where(static sound => sound.EndsWith("quip", StringComparison.Ordinal)));
    }

    [Fact]
    public void AThingThatFoundTheBagFullAppearsWhenThereIsRoom()
    {
        Begin();
        CUIInven bag = OpenBag(places: 40);
        // One item more than there are places. It is added to the data as well as to the queue,
        // because the data is where the bag finds it later.
        for (ulong uid = 1; uid <= 41; uid++)
        {
            _data.AddInventoryItem(Thing(uid, Known.FerrySword));
            CUIInven.AddItemQueue(_data.GetInvenItemFromUID(uid)!);
        }
        // Steps single frames, since Run would pass both stages at once.
        FreshStateAttribute.Loop.Step(0.01f);
        Assert.Equal(30, bag.GetSlots().Count); // the other places appear in the next frame
        FreshStateAttribute.Loop.Step(0.01f);
        Assert.Equal((40, true), (bag.GetSlots().Count, CUIInven.InvenItemChangeDone()));
        // The queue counts as done although item 41 found no place; it is not lost, but waits for
        // a free one.
        Assert.Null(bag.GetSlot(41));
        _data.RemoveInventoryItem(3);
        WorldFixture.Run(0.2f);
        Assert.NotNull(bag.GetSlot(41));
    }

    /// <summary>The sword has the number 7.</summary>
    private CUIInven OpenBagWithSword()
    {
        Begin();
        CUIInven bag = OpenBag(places: 40);
        _data.AddInventoryItem(Thing(7, Known.FerrySword));
        // The item is queued as a change, so it also counts as new.
        CUIInven.AddItemQueue(_data.GetInvenItemFromUID(7)!);
        WorldFixture.Run(0.1f);
        return bag;
    }

    [Fact]
    public void WhatWasChosenStaysMarkedInOtherTabsAndAnotherOrder()
    {
        CUIInven bag = OpenBagWithSword();
        bag.UpdateSelectItem(7, true);
        bag.SelectTab(2, false);
        bag.SelectTab(0, false);
        Assert.True(bag.GetSlot(7)!.IsSelect());
        // Lists new objects in reverse order, as a fresh list from the server would. The mark has
        // to follow the item's number, not its place or its object.
        _data.ListInventoryItem(Thing(8, Known.FerrySword));
        _data.ListInventoryItem(Thing(7, Known.FerrySword));
        CNetHandler.s_Instance.InventoryListed.Raise();
        Assert.Equal((false, true), (bag.GetSlot(8)!.IsSelect(), bag.GetSlot(7)!.IsSelect()));
        Assert.Contains(7ul, CUIInven.NewItemList); // the player hasn't looked at it yet
    }

    /// <summary>The details closed by themselves, and a tap on the item to read them again equipped it.</summary>
    [Fact]
    public void WithTheDetailsTheChoiceGoesToo()
    {
        CUIInven bag = OpenBagWithSword();
        // Calls the window's handler with the slot, as a tap in the bag would.
        CUIManager.s_Instance.GetWindow<CUIEquip>()!.OnEventBaseSlotClick(bag.GetSlot(7)!, false, CUISlotBase.EventType.EvT_Inventory);
        Assert.Equal((true, true), (bag.GetSlot(7)!.IsSelect(), CUIManager.s_Instance.IsVisible(UI_UID.ItemInfo)));
        // Raised when the choice is dropped elsewhere; the mark and the details have to go
        // together, or the next tap counts as the second.
        CNetHandler.s_Instance.ChoiceLost.Raise();
        Assert.Equal((false, false), (bag.GetSlot(7)!.IsSelect(), CUIManager.s_Instance.IsVisible(UI_UID.ItemInfo)));
    }

    [Fact]
    public void BoughtPlacesFollowAndTheNextFiveAreLocked()
    {
        Begin();
        CUIInven bag = OpenBag(places: 40);
        Assert.Equal((40, 5), Cells());
        // The number is the new total of places, not the number of places added.
        bag.ResReleaseLock(0, 45);
        WorldFixture.Run(0.2f);
        Assert.Equal((45, 5), Cells());
        _data.AddInventoryItem(Thing(3, Known.FerrySword));
        CUIInven.AddItemQueue(_data.GetInvenItemFromUID(3)!);
        bag.SelectTab(2, false);
        WorldFixture.Run(0.2f);
        Assert.Equal((40, 5), Cells()); // the locked places begin a new row in every tab
        _data.ListInventoryItem(Thing(3, Known.FerrySword)); // sent again after a lost connection
        CNetHandler.s_Instance.InventoryListed.Raise();
        WorldFixture.Run(0.2f);
        Assert.Equal((40, 5), Cells());
        bag.SelectTab(0, false);
        // At the largest size there is nothing left to buy, so no locked places follow.
        bag.ResReleaseLock(0, CGameTable.GameConfig.Max_Inventory_Size);
        WorldFixture.Run(0.2f);
        Assert.Equal((CGameTable.GameConfig.Max_Inventory_Size, 0), Cells());
        (_data.m_PropertyData.Dia, _data.m_MyPlayer.m_byInvenMax) = (99, 110);
        _data.AddInventoryItem(Thing(1, Patch, 3));
        _data.AddInventoryItem(Thing(2, Patch, 2));
        // A locked stack can't be spent: of 3 and 2 patches, the count is 3. The 99 diamonds above
        // are one short of the price of 100.
        _data.GetInvenItemFromUID(2)!.m_blLock = true;
        bag.Count_ExpandItem(out int needed, out int held);
        Assert.Equal((100, false, 2, 3), (bag.Cost_ExpandDia(), bag.IsExtendDia(), needed, held));
        CUIManager.s_Instance.UseWithCheck(_data.GetInvenItemFromUID(1)!, blAutoUse: false, blQuickSlot: false);
        // the window opens at once, because the locked places at the end of the bag are easy to miss
        Assert.True(CUIManager.s_Instance.IsVisible(UI_UID.BagExpandPopup));

        (int, int) Cells()
        {
            // Looks at active slots only, because unused ones may remain in the grid while hidden.
            List<CUIItemSlot> shown = bag.GridInven.Node.ActiveBelow<CUIItemSlot>();
            return (shown.Count(static slot => !slot.IsLockSlot), shown.Count(static slot => slot.IsLockSlot));
        }
    }

    /// <summary>When a character's weapon broke, it continued to fight without one.</summary>
    [Fact]
    public void AfterTheWornWeaponBreaksTheNextBestIsOffered()
    {
        Begin();
        _data.m_MyPlayer.m_bClass = (byte)EPlayerClass.PC_WARRIOR;
        foreach ((ulong uid, uint thing) in ((ulong, uint)[])[(1, Known.TwiceThrownBlade), (2, Known.RiverClay), (3, Known.FerrySword)])
        {
            _data.AddInventoryItem(Thing(uid, thing));
        }
        _data.m_MyPlayer.ItemEquip(1, (int)EItemEquipSlot.IES_WEAPON, _data.m_dicInvenItem);
        // Losing something that wasn't worn must not lead to an offer.
        _data.RemoveInventoryItem(2);
        WorldFixture.Run(0.1f);
        Assert.Equal("", Offered());
        _data.RemoveInventoryItem(1);
        WorldFixture.Run(0.1f);
        Assert.Equal("3", Offered());
        // The offered sword disappears while another window is open; the offer must not survive
        // that.
        CUIManager.s_Instance.OpenWindow(UI_UID.Dissolve);
        _data.RemoveInventoryItem(3);
        CUIManager.s_Instance.CloseWindow(UI_UID.Dissolve);
        WorldFixture.Run(0.1f);
        Assert.Equal("", Offered());

        string Offered()
        {
            // Finds the box even while it is hidden, but reads active slots, so a hidden offer
            // gives an empty text.
            Node offer = _display.Node.AllBelow<UIBox>().First(static box => box.Node.Name == "Offer").Node;
            return string.Join(' ', offer.ActiveBelow<CUIEquipSlot>().Select(static slot => slot.ItemData?.m_item_uid));
        }
    }

    /// <summary>Items that are free, locked, worn, worn in the other set, and treated with a safe scroll.</summary>
    [Theory]
    [InlineData(nameof(UI_UID.Storage), "yes no no no yes")]
    [InlineData(nameof(UI_UID.Dissolve), "yes no no no yes")]
    [InlineData(nameof(UI_UID.Post), "yes no no no no")]
    [InlineData(nameof(UI_UID.ItemChoiceWindow), "no no no no no")]
    [InlineData(nameof(UI_UID.Equip), "yes yes yes yes yes")]
    public void WindowsSeeWhatTheyCanUse(string window, string seen)
    {
        Begin();
        // The five items stand in the order of the words in each row; the first stays as it is.
        CNetData.CItemData[] things = [.. Enumerable.Range(1, 5).Select(static uid => Thing((ulong)uid, Known.FerrySword))];
        things[1].m_blLock = true;
        _data.m_MyPlayer.m_EquipItemA[3] = things[2];
        _data.m_MyPlayer.m_EquipItemB[4] = things[3];
        things[4].m_bBelong = CNetData.CItemData.SafeScrollUsed;
        Assert.Equal(seen, string.Join(' ', things.Select(thing => CUIInven.IsUsable(Enum.Parse<UI_UID>(window), thing) ? "yes" : "no")));
    }

    /// <summary>Three notices at once covered the button that equips the offered item.</summary>
    [Fact]
    public void SmallNewsStayAboveAnOffer()
    {
        Begin();
        // Takes the first weapon that the player's class can use, since others would not be
        // offered.
        uint sword = CGameTable.ItemData.GetKeyList()
            .First(static key => CGameTable.ItemData.GetValue(key) is { Equip_Slot: EItemEquipSlot.IES_WEAPON } row && row.IsUseClass());
        _data.AddInventoryItem(new CNetData.CItemData { m_item_uid = 1, m_item_index = sword, m_cCnt = 1 });
        _display.SetEquipItem(_data.GetInvenItemFromUID(1)!);
        WorldFixture.Run(1);
        // Twelve lines make the message tall enough to reach the offer if it didn't move up.
        CUIManager.s_Instance.GetCreateWindow<CUICompletePopup>()!
            .SetCompleteText("A title", string.Join('\n', Enumerable.Repeat("Health +10", 12)));
        WorldFixture.Run(1);
        UIBox news = CUIManager.s_Instance.GetWindow<CUICompletePopup>()!.Node.Parent!.Get<UIBox>()!, offer = _display.Offer!;
        // The lower edge of the message has to meet the upper edge of the offer, to within one
        // unit.
        Assert.InRange(news.Node.Position.Y + news.Min.Y, offer.Node.Position.Y + offer.Max.Y - 1, offer.Node.Position.Y + offer.Max.Y + 1);
    }

    [Fact]
    public void AnOfferToEquipGoesAfterTenSecondsInARowInWhichItCouldBePressed()
    {
        Begin();
        _data.m_MyPlayer.m_bClass = (byte)EPlayerClass.PC_WARRIOR;
        CUIMainHUD display = CUIManager.s_Instance.m_UIMainHUD!;
        _data.AddInventoryItem(Thing(1, Known.FerrySword));
        display.SetEquipItem(_data.GetInvenItemFromUID(1)!);
        WorldFixture.Run(9);
        // The message box covers the offer, so these 12 seconds don't count. Afterwards the time
        // starts again: with 9 seconds before and 9 after, a clock that merely paused would have
        // run out.
        CMessageBox.Show("Iseul");
        WorldFixture.Run(12);
        Assert.True(IsOffered());
        CMessageBox.CloseLatestPopup();
        WorldFixture.Run(9);
        Assert.True(IsOffered());
        // the offer disappeared under the pointer
        Point(display.Node.AllBelow<UIBox>().First(static box => box.Node.Name == "Offer").ScreenMiddle);
        WorldFixture.Run(5);
        Assert.True(IsOffered());
        Point(default);
        WorldFixture.Run(4);
        Assert.True(IsOffered()); // still accepts a press for a moment after it has disappeared
        // The position is read while the button is still in place, and pressed through real input
        // rather than by raising its event.
        Vector2 equip = EquipButton();
        foreach (InputKind kind in (InputKind[])[InputKind.TouchMove, InputKind.TouchDown, InputKind.TouchUp])
        {
            Input.Post(new InputEvent(kind) { Position = equip });
            WorldFixture.Run(0.1f);
        }
        Assert.False(IsOffered());
        Point(default);
        display.SetEquipItem(_data.GetInvenItemFromUID(1)!);
        WorldFixture.Run(1);
        Assert.True(IsOffered());
        // Remembers where the button was, because it can't be found by its position after the
        // offer has gone.
        equip = EquipButton();
        WorldFixture.Run(11);
        Assert.False(IsOffered());
        foreach (bool missed in (bool[])[true, false]) // the first press was meant for the offer, but made the character walk away
        {
            Input.Post(new InputEvent(InputKind.TouchDown) { Position = equip });
            WorldFixture.Run(0.1f);
            // The first press at the old place is still caught by the interface; the second, more
            // than a second later, reaches the world.
            Assert.Equal(missed, Assert.Single(Input.Touches).OverUI);
            Input.Post(new InputEvent(InputKind.TouchUp) { Position = equip });
            WorldFixture.Run(1);
        }

        static void Point(Vector2 at) => Input.Post(new InputEvent(InputKind.TouchMove) { Position = at });
        static bool IsEquip(Button button) =>
            button.Node.ActiveBelow<Label>().Exists(static label => label.Text == CLocalization.GetValue("Text_Equip"));
        Vector2 EquipButton() => display.Node.AllBelow<Button>().First(IsEquip).Node.Get<UIBox>()!.ScreenMiddle;
        // The node remains when the offer ends, so its activity decides.
        bool IsOffered() => display.Node.AllBelow<UIBox>().Exists(static box => box.Node is { Name: "Offer", Active: true });
    }

    /// <summary>The offer of a better item disappeared while players watched their character follow a quest, or were still reading its effects.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AnOfferThatIsOnlyLookedAtIsNotLost(bool pursued)
    {
        Begin();
        using var server = new SilentServer();
        _data.m_MyPlayer.m_bClass = (byte)EPlayerClass.PC_WARRIOR;
        if (pursued)
        {
            // Following a quest means that the player merely watches, which changes what happens
            // when the offer's time is up.
            Follow(Known.AnHourAtTheMill);
            _me.Pursue(new Pursuit.Quest(CQuestManager.s_Instance.FindQuestData(Known.AnHourAtTheMill)!));
        }
        _data.AddInventoryItem(Thing(1, Known.FerrySword));
        _display.SetEquipItem(_data.GetInvenItemFromUID(1)!);
        // Twelve seconds are more than the ten after which an offer ends.
        WorldFixture.Run(12);
        Assert.Equal(pursued, _display.Offer == null);
        SilentServer.Answer(Protocol.SC_CONTENT_BLOCK_LIST_ACK, 0); // a message that regularly arrives
        // In pursuit the offer is gone, but a request is waiting for its answer, so it wasn't just
        // dropped. The regular message must not end that wait. Without pursuit, the offer stays
        // and nothing was asked.
        Assert.Equal(pursued, CNetHandler.s_Instance.IsAwaiting);
    }

    [Fact]
    public void TheStrongestThingsArePutOnOneAfterTheOther()
    {
        Begin();
        _data.m_MyPlayer.m_bClass = (byte)EPlayerClass.PC_WARRIOR;
        CUIInven bag = OpenBag(places: 40);
        _data.AddInventoryItem(Thing(1, Known.FerrySword));
        _data.AddInventoryItem(Thing(2, Known.TwiceThrownBlade));
        _data.AddInventoryItem(Thing(3, Known.TwiceThrownBlade));
        _data.AddInventoryItem(Thing(4, Cuirass));
        _data.AddInventoryItem(Thing(5, Known.RiverClay, 9));
        bag.AutoEquip();
        // Of two equal blades the first is taken, and the weaker sword and the clay are left out.
        Assert.Equal([(EItemEquipSlot.IES_UPPER, 4ul), (EItemEquipSlot.IES_WEAPON, 2ul)],
            _data.PowerSet.OrderBy(static entry => entry.Key).Select(static entry => (entry.Key, entry.Value.m_nUID)));
        // The choice is known at once, but putting things on takes more than 0.3 and at most 0.6
        // seconds.
        Assert.False(bag.m_blAutoEquipDone);
        WorldFixture.Run(0.3f);
        Assert.False(bag.m_blAutoEquipDone);
        WorldFixture.Run(0.3f);
        Assert.True(bag.m_blAutoEquipDone);
        // Now blade 3 is worn. Its equal with the lower number must not replace it.
        _data.m_MyPlayer.EquipItemList[(int)EItemEquipSlot.IES_WEAPON] = 3;
        bag.AutoEquip();
        Assert.Equal(3ul, _data.PowerSet[EItemEquipSlot.IES_WEAPON].m_nUID); // a coat had been replaced by another one that was no better
    }

    /// <summary>When a new rune took the place of the chosen one, the next tap counted as the second on the same rune.</summary>
    [Fact]
    public void OnlyTheSecondTapOnTheSameRuneLeadsToItsWindow()
    {
        const uint Chosen = Known.RuneOfTheStillPool, Other = Known.RuneOfSparks;
        Begin();
        OpenBag(places: 40).SelectTab(CUIInven.TAB_RUNE, false);
        _data.AddRuneInInventory(new CNetData.RuneItem { index = Chosen, amount = 1 });
        Tap(Chosen);
        _data.AddRuneInInventory(new CNetData.RuneItem { index = Other, amount = 1 }); // sorted before the chosen one
        // The other rune now stands where the chosen one was. A check by place would take this for
        // the second tap.
        Tap(Other);
        Assert.False(CUIManager.s_Instance.IsVisible(UI_UID.RuneWindow));
        Tap(Other);
        Assert.True(CUIManager.s_Instance.IsVisible(UI_UID.RuneWindow));

        void Tap(uint rune)
        {
            // The slots have to be drawn first, so that the search by rune finds them in their new
            // order.
            WorldFixture.Draw();
            CUIInven.Present!.RuneInventory.Node.ActiveBelow<CUIItemSlot>().Find(slot => slot.ItemIndex == rune)!.OnClick();
        }
    }

    /// <summary>A second tap on a card only said that it is used elsewhere.</summary>
    [Theory]
    [InlineData(Known.RiverClay, nameof(UI_UID.ItemMake))]
    [InlineData(40001, nameof(UI_UID.ItemCollection))]
    public void TheSecondTapLeadsToWhereAThingIsUsed(uint thing, string place)
    {
        UI_UID window = Enum.Parse<UI_UID>(place);
        Begin();
        // Raises the player to the level at which the menu opens this window, or uses level 1 if
        // there is no limit. Otherwise the second tap would be refused.
        _data.m_MyPlayer.m_bLevel = MenuEntries.FirstLevel(window) is > 0 and var level ? (byte)level : (byte)1;
        _data.AddInventoryItem(Thing(1, thing));
        CUIInven bag = OpenBag(places: 40);
        bag.SelectTab(0, false);
        for (int tap = 0; tap < 2; tap++)
        {
            // Checked before both taps, so it also proves that the first one doesn't open the
            // window.
            Assert.False(CUIManager.s_Instance.IsVisible(window));
            WorldFixture.Run(0.3f);
            bag.GetSlot(1)!.OnClick();
        }
        Assert.True(CUIManager.s_Instance.IsVisible(window));
    }

    /// <summary>The chosen stat points disappeared with every message about the character.</summary>
    [Fact]
    public void PointsThatAreTriedOutStayUntilTheStatsChange()
    {
        Begin();
        CGameTable.SPlayerLevel level = CGameTable.PlayerLevel.GetValue(_data.m_MyPlayer.m_bClass, _data.m_MyPlayer.m_bLevel);
        (_data.m_MyPlayer.m_cStr, _data.m_MyPlayer.m_cAP) = ((short)level.STR, 2);
        CUIStatsSetting window = CUIManager.s_Instance.OpenWindow<CUIStatsSetting>()!;
        WorldFixture.Draw();
        // Assigns one of the two free points on trial, without asking the server.
        window.Node.AllBelow<UIButton>().Find(static button => button.Node.Name == "m_btnRight")!.Clicked.Raise();
        _data.m_MyPlayer.m_cAP = 5; // the character has reached another level
        WorldFixture.Draw();
        // Of now 5 points one is on trial, which leaves 4: the trial survived the new total.
        Assert.Equal((1, 4), (window.TotalTempPoint, window.FreeAp));
        // A changed stat makes the trial obsolete, because it was calculated from the old value.
        _data.m_MyPlayer.m_cStr++;
        WorldFixture.Draw();
        Assert.Equal(0, window.TotalTempPoint);
    }

    /// <summary>While players gave out stat points, the shown damage fell from 42.5% to 4%, because a skill's effect had ended.</summary>
    [Fact]
    public void StatsTellWhatIsOnlyThereForAWhile()
    {
        Begin();
        CTimeContentManager.s_Instance.AddBuff(Known.BuffShellWard, 25);
        CUIStatsSetting window = CUIManager.s_Instance.OpenWindow<CUIStatsSetting>()!;
        WorldFixture.Draw();
        // The skill's 40% is shown separately as passing, so that players understand why the
        // number falls later.
        Assert.Contains(CLocalization.Format("text_ci_passing", "+40.0%"), Shown(window), StringComparison.Ordinal);
        CTimeContentManager.s_Instance.EndBuff(Known.BuffShellWard);
        WorldFixture.Draw();
        Assert.DoesNotContain("+40.0%", Shown(window), StringComparison.Ordinal);
    }

    [Fact]
    public void ThingsAreComparedWithTheSetThatIsWorn()
    {
        Begin();
        _data.AddInventoryItem(Thing(1, Known.FerrySword));
        _data.m_MyPlayer.ItemEquip(1, (int)EItemEquipSlot.IES_WEAPON, _data.m_dicInvenItem);
        CNetData.CItemData other = Thing(2, Known.FerrySword);
        // An equal sword gains nothing over the one worn.
        Assert.Equal(0, _data.ItemEquipPowerCompare(EItemEquipSlot.IES_WEAPON, other));
        // The other set has no weapon, so the same sword is now a gain.
        _data.m_MyPlayer.m_nSelectPartSet = 1;
        Assert.True(_data.ItemEquipPowerCompare(EItemEquipSlot.IES_WEAPON, other) > 0);
    }

    /// <summary>A sword was offered as better, although it made the character weaker. The comparison left out the runes of the old one, and its set.</summary>
    [Fact]
    public void AGainCountsRunesAndSets()
    {
        Begin();
        uint rune = CGameTable.RuneTableData.GetKeyList().Order().First();
        // The rune's own battle power is the expected loss when an equal sword without it takes
        // the place of the old one.
        int gives = CGameUtility.GetBattlePowerByEffect([(uint)CGameTable.RuneTableData.GetValue(rune).EffectID]);
        CNetData.CItemData sword = Thing(1, Known.FerrySword);
        sword.runeIndexArray[0] = rune;
        Wear(sword);
        Assert.Equal(-gives, Gain(Thing(2, Known.FerrySword)));

        // The numbers begin at 10, so the pieces don't collide with swords 1 and 2.
        CNetData.CItemData[] set = [.. CGameTable.ItemSetGroup.Rows.First().Pieces
            .Where(static piece => piece.Base != 0)
            .Select(static (piece, at) => Thing((ulong)at + 10, piece.Base))];
        // Measured before the other pieces are worn. With them, the last piece also brings the
        // effects of the set and must be worth more than alone.
        int alone = Gain(set[^1]);
        Array.ForEach(set[..^1], Wear);
        // Requires a rune with a positive value too; at 0 the comparison above would prove
        // nothing.
        Assert.True(gives > 0 && Gain(set[^1]) > alone);

        int Gain(CNetData.CItemData thing) =>
            _data.ItemEquipPowerCompare(CGameTable.ItemData.GetValue(thing.m_item_index)!.Equip_Slot, thing);
        void Wear(CNetData.CItemData thing)
        {
            // The item has to be in the inventory first, because ItemEquip gets that dictionary to
            // find it by its number.
            _data.AddInventoryItem(thing);
            _data.m_MyPlayer.ItemEquip(thing.m_item_uid,
                (int)CGameTable.ItemData.GetValue(thing.m_item_index)!.Equip_Slot, _data.m_dicInvenItem);
        }
    }

    [Fact]
    public void ASlotTellsItsWindowOnceAndShowsWhatIsThere()
    {
        Begin();
        var window = new Node("Window", CUIManager.s_Instance.Node).Add<Listener>();
        CUIItemSlot slot = CUIUtile.AddChildGetComponent<CUIItemSlot>(CUIManager.s_Instance.Node, "UI/ItemSlot")!;
        slot.Initialize();
        // The second call is intended: it must not connect the slot's button twice, which would
        // report two taps.
        slot.Initialize();
        slot.SetSlotEvent(window, CUISlotBase.EventType.EvT_Inventory);
        CNetData.CItemData potions = Thing(7, Known.RedDraught, 12_345);
        slot.SetItem(potions);
        Assert.Contains("12,345", Shown(slot));
        WorldFixture.Run(0.1f);
        Vector2 middle = slot.Node.Get<UIBox>()!.ScreenMiddle;
        // A drag that ends where it began is a tap.
        Drag(middle, middle);
        Assert.Equal(1, window.Taps);
        // As a plain icon the slot caps the number at 9,999+, while an item from the bag shows its
        // full count.
        slot.SetIcon(50001, EEquipType.ET_None, 12_345, 0, false, false);
        Assert.Contains("9,999+", Shown(slot));
        potions.m_cCnt = 0;
        // A stack of 0 empties the slot, although the object still has an index.
        slot.SetItem(potions);
        Assert.Equal((0u, null), (slot.ItemIndex, slot.ItemData));
    }

    private CUIInven OpenBag(byte places)
    {
        // The size has to be set before the window opens, because the bag creates its places from
        // it.
        _data.m_MyPlayer.m_byInvenMax = places;
        CUIEquip window = CUIManager.s_Instance.OpenWindow<CUIEquip>()!;
        WorldFixture.Run(0.3f);
        Assert.True(window.IsVisible);
        return CUIInven.Present!;
    }

    /// <summary>
    /// The count is cast to a short, so values above 32,767 would wrap around.
    /// </summary>
    private static CNetData.CItemData Thing(ulong uid, uint index, int count = 1) =>
        new() { m_item_uid = uid, m_item_index = index, m_cCnt = (short)count };

    /// <summary>
    /// Stands in for a window that owns slots and counts the taps they report.
    /// </summary>
    private sealed class Listener : CUIWindow
    {
        public int Taps { get; private set; }

        public override void OnEventBaseSlotClick(CUISlotBase _slot, bool _blLong, CUISlotBase.EventType _type) => Taps++;
    }
}
