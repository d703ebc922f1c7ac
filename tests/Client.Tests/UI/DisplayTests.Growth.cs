/*
 * Plays the windows for pets, enchanting, collecting, fusing and forces as a player and a server
 * would, and checks what they show, refuse or keep open. Each test first calls Begin, directly or
 * through OpenEnchant, then sets the player's state in _data, opens windows through
 * CUIManager.s_Instance and acts on the nodes found below them. The server's part is played by
 * raising events of CNetHandler.s_Instance or by passing packets to SilentServer.Answer.
 * WorldFixture.Draw and WorldFixture.Run let the windows catch up between two steps, so their
 * order and their seconds are part of what is tested. OpenEnchant gives the sword the uid 70 and
 * the scroll the uid 71, and the tests that use it rely on these numbers.
 */
using System.Globalization;

namespace Tiv;

/// <summary>Windows in which items, pets and other things are improved or changed.</summary>
public sealed partial class DisplayTests
{
    /// <summary>Pets without a page for awakening have to hide that of another pet.</summary>
    [Fact]
    public void EachPetShowsItsOwnLevel()
    {
        const uint Otter = 2, Heron = 3;
        Begin();
        _data.SetPetCount(Otter, 1);
        _data.SetPetCount(Heron, 1);
        _data.FindMyPet(Otter)!.m_nLevel = 17;
        CUIPetListView page = CUIManager.s_Instance.OpenWindow<CUIPet>()!.Node.ActiveBelow<CUIPetListView>().Single();
        // The order matters: the awakening page is opened for the Heron, and then the Otter is
        // chosen while that page is still selected. A page left over from the Heron would stand in
        // the way of the Otter's level.
        Look(Heron);
        Open("m_PetAwakeningToggle");
        Look(Otter);
        Open("m_PetLevelUpToggle");
        // Splitting at the bar asks for a piece that is exactly "17". A plain search in the whole
        // text would also accept "170" or "117".
        Assert.Contains("17", Shown(page).Split('|'));

        // Draws before it searches, so that the cards reflect the latest change. Single makes the
        // test fail unless exactly one active card belongs to the pet.
        void Look(uint pet)
        {
            WorldFixture.Draw();
            page.PetViewClick(page.Node.ActiveBelow<CUIPetListMainSlot>().Single(card => card.GetSlotPetIndex == pet));
        }
        void Open(string tab) => page.Node.ActiveBelow<Toggle>().Single(toggle => toggle.Node.Name == tab).On = true;
    }

    /// <summary>
    /// A pet greets whoever opens its window with one animation, and then has to fall back to
    /// standing instead of repeating or freezing in the greeting.
    /// </summary>
    [Fact]
    public void APetMovesForWhoeverLooksAtIt()
    {
        Begin();
        _data.SetPetCount(2, 1);
        // Gets the window without opening it. The two animations have to be known before Open puts
        // the pet on the stage, because the greeting starts right then.
        CUIWindow window = CUIManager.s_Instance.GetCreateWindow<CUIPet>()!;
        WorldFixture.Models("Stand", "Social");
        window.Open();
        WorldFixture.Draw();
        CActorPet pet = CUIManager.s_Instance.UIPetCtrl.Node.ActiveBelow<CActorPet>().Single();
        Assert.Equal("Social", pet.CurAniName);
        WorldFixture.Run(2);
        Assert.Equal("Stand", pet.CurAniName);
    }

    /// <summary>The star of an awakened pet appeared without an animation.</summary>
    [Fact]
    public void APetThatWakesIsCelebratedOnce()
    {
        const uint Heron = 3;
        Begin();
        _data.SetPetCount(Heron, 1);
        CUIWindow window = CUIManager.s_Instance.OpenWindow<CUIPet>()!;
        WorldFixture.Draw();
        Assert.False(Shines());
        // Changes the data alone and raises no event, so the window has to notice the new step by
        // itself at the next draw.
        _data.FindMyPet(Heron)!.m_nAwakenStep = 1;
        WorldFixture.Draw();
        Assert.True(Shines());
        // Two seconds are enough for the effect to end. If it were still active then, it would be
        // repeating instead of celebrating once.
        WorldFixture.Run(2);
        Assert.False(Shines());

        // The effect is recognised by the name of its node, so renaming that node in the window
        // would make this false at all times and fail the test in the middle.
        bool Shines() => window.Node.ActiveBelow<Effect>().Exists(static effect => effect.Node.Name == "m_awakeningGradeAnimations");
    }

    /// <summary>The model of a new pet stayed in the window of another one.</summary>
    [Fact]
    public void APopupGivesTheStageBackToTheWindowBelow()
    {
        const uint Otter = 2, Heron = 3;
        Begin();
        _data.SetPetCount(Otter, 1);
        CUIManager.s_Instance.OpenWindow<CUIPet>();
        WorldFixture.Draw();
        // Remembers the name of the first pet's model. It is compared twice: it must differ while
        // the popup shows the new pet, and be the same again after the popup has closed.
        string otter = OnStage();
        _data.SetPetCount(Heron, 1);
        // The event brings up the popup for the Heron above the pet window, so that two windows
        // want the same stage.
        CNetHandler.s_Instance.PetCameOutOfBasket.Raise(Heron);
        WorldFixture.Draw(); // draws the window below as well
        Assert.NotEqual(otter, OnStage());
        WorldFixture.Run(0.5f);
        // The click isn't raised on the button itself. It goes to whatever lies on top at the
        // middle of the cross, so that anything covering the cross would catch it and the popup
        // would stay open.
        UIButton cross = CUIManager.s_Instance.GetWindow<CUIBasketPet>()!.Node.ActiveBelow<UIButton>()
            .Find(static button => button.Node.Name == "m_CloseButton")!;
        // the pet's model covered this button
        UIPointers.Send(UIPointers.TakerOf(UIPointers.TopAt(cross.Node.Get<UIBox>()!.ScreenMiddle))!,
            PointerKind.Click, new PointerEvent());
        WorldFixture.Draw();
        Assert.Equal(otter, OnStage());

        // Single also checks that one model stands on the stage: it throws if the old pet is still
        // there beside the new one, or if the stage is empty.
        static string OnStage() => CUIManager.s_Instance.UIPetCtrl.Node.ActiveBelow<CActorPet>().Single().m_Resource!.Name;
    }

    /// <summary>A new pet was announced again after its card had been shown.</summary>
    [Fact]
    public void APetThatHasShownItselfIsNotAnnounced()
    {
        const uint Heron = 3;
        Begin();
        _data.SetPetCount(Heron, 1);
        _data.m_listPetIndexForRedBullet.Add(Heron);
        CUIManager.s_Instance.OpenWindow(UI_UID.Equip);
        // Shows the card of the pet first. The notice about the same pet is queued afterwards,
        // while the card is still open.
        CNetHandler.s_Instance.PetCameOutOfBasket.Raise(Heron);
        WorldFixture.Run(0.5f);
        _data.m_quePetNoticeInfo.Enqueue(new CNetData.SPetNoticeInfo(nType: 2, Heron));
        CUIManager.s_Instance.CloseAllActivePopup();
        WorldFixture.Run(1);
        // Both checks are needed. An empty queue could also mean that the pet has just been
        // announced, and a hidden notice could mean that the entry is still waiting.
        Assert.Empty(_data.m_quePetNoticeInfo);
        Assert.False(CUIResources.s_Instance.Notice.IsShown);
    }

    /// <summary>
    /// The player owns the pets from 1 up to the first number and looks at the second one. In the
    /// last row, pets 1 and 2 are owned and pet 9 is missing, so its origin is told. Null means
    /// that neither of the two texts may appear.
    /// </summary>
    [Theory]
    [InlineData(0, 9, "Pet_Quick_None")]
    [InlineData(1, 1, "Pet_From")]
    [InlineData(2, 1, null)]
    [InlineData(2, 9, "Pet_From")]
    public void WhoMissesAPetReadsWhereItComesFrom(uint owned, uint looked, string? told)
    {
        Begin();
        for (uint pet = 1; pet <= owned; pet++)
        {
            _data.SetPetCount(pet, 1);
        }
        CUIPetListView page = CUIManager.s_Instance.OpenWindow<CUIPet>()!.Node.ActiveBelow<CUIPetListView>().Single();
        WorldFixture.Draw();
        page.PetViewClick(page.Node.ActiveBelow<CUIPetListMainSlot>().Single(card => card.GetSlotPetIndex == looked));
        string shown = Shown(page);
        // Array.Find returns the first key whose text is shown, or null if there is none. As
        // "Pet_Quick_None" comes first, it would win if both texts were visible, and a row that
        // expects "Pet_From" would fail.
        Assert.Equal(told,
            Array.Find(["Pet_Quick_None", "Pet_From"], key => shown.Contains(CLocalization.GetValue(key), StringComparison.Ordinal)));
    }

    /// <summary>After deciding about the last new pet, players saw an empty window, and never the pet.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoHasDecidedOnAllNewPetsIsNotLeftWithAnEmptyWindow(bool atOnce)
    {
        const uint Otter = 2, Snail = 5;
        Begin();
        CNetHandler net = CNetHandler.s_Instance;
        CUIPetRepickPopup window = CUIManager.s_Instance.OpenWindow<CUIPetRepickPopup>()!;
        net.PetRepicksListed.Raise((0, []));
        WorldFixture.Draw();
        Assert.True(window.ACTIVE); // the window is empty from the beginning
        // Each entry uses the number of its pet as its uid as well, so the events below can name a
        // pet by the same constant.
        net.PetRepicksListed.Raise((2,
            [.. new[] { Otter, Snail }
                .Select(static pet => new CNetData.CPetRepickInfo { m_nRepickUID = (int)pet, m_nPetIndex = pet, m_nPetGrade = 3 })]));
        WorldFixture.Draw();
        if (atOnce)
        {
            Press(window, "Btn_PetCollectAll");
        }
        // One of two pets is decided on, so the window has to stay for the other one.
        net.PetRepickTaken.Raise((int)Otter);
        Assert.True(window.ACTIVE);
        net.PetRepickTaken.Raise((int)Snail);
        // If everything was collected at once, (true, false) is expected: the window stays because
        // the reward is still to be read. Otherwise it is (false, true): the window closes by
        // itself and the pet is shown in its own window.
        Assert.Equal((atOnce, !atOnce), (window.ACTIVE, CUIManager.s_Instance.IsVisible(UI_UID.BasketPet)));
        // If the pets were taken one by one, the window is already inactive here, and closing the
        // inner popup must not bring it back.
        window.Node.GetBelow<PetCollectAllPopup>()!.Close(); // the player has read the reward of the adventures
        Assert.False(window.ACTIVE);
    }

    /// <summary>Pets of the highest grade can't be fused. Their page asked for "0 to 0" pets.</summary>
    [Fact]
    public void TheRarestPetsAreNotAskedFor()
    {
        Begin();
        // The page is taken from below the pet window and switched on by hand, so no pets have to
        // be chosen and no tab has to be pressed to reach the highest grade.
        CUIPetFusionPopup page = CUIManager.s_Instance.OpenWindow<CUIPet>()!.Node.GetBelow<CUIPetFusionPopup>()!;
        page.ACTIVE = true;
        page.SetFusionPopupData(EPatGrade.EP_PRIMORDIAL);
        Assert.Contains(CLocalization.GetValue("ERR_INVALID_PETCOMPOSE_CARD"), Shown(page), StringComparison.Ordinal);
    }

    /// <summary>Nothing happened when players tapped a pet of another grade, or more pets than they had to spare.</summary>
    [Fact]
    public void WhoeverCantBeFusedWithTheOthersIsRefusedAloud()
    {
        const uint Newt = 1, Otter = 2;
        Begin();
        // With two pets of each kind, one can be given away and one has to be kept. That makes the
        // second tap on the Otter one too many.
        _data.SetPetCount(Otter, 2);
        _data.SetPetCount(Newt, 2);
        CUIPet window = CUIManager.s_Instance.OpenWindow<CUIPet>()!;
        window.OpenView((int)EPViewList.EP_FUSIONVIEW);
        CUIPetListView view = window.Node.GetBelow<CUIPetListView>()!;
        // The count is static and keeps running, so only the difference from this starting value
        // says anything about this test.
        int refusals = CNotice.Refusals;
        // The second number is the total of refusals after the tap, not whether this tap is
        // refused. The first Otter is accepted (0), the second is more than can be spared (1), and
        // the Newt is of another grade (2).
        foreach ((uint pet, int told) in (ReadOnlySpan<(uint, int)>)[(Otter, 0), (Otter, 1), (Newt, 2)])
        {
            view.PetViewClick(view.Node.ActiveBelow<CUIPetListMainSlot>().First(card => card.GetSlotPetIndex == pet));
            Assert.Equal(told, CNotice.Refusals - refusals);
        }
    }

    /// <summary>Players with enough emblems of the highest grade were told that they needed more copies.</summary>
    [Fact]
    public void TheRarestEmblemsAreRefusedForTheirGrade()
    {
        Begin();
        var boat = new CNetData.CEmblemData();
        boat.SetData(Known.TenthBoat, 1, 8);
        _data.SetEmblemData(boat);
        CUIEmblem window = CUIManager.s_Instance.OpenWindow<CUIEmblem>()!;
        window.OpenView((int)CUIEmblem.EEmblemWindowTab.Fusion);
        // The category has to be changed before the button is pressed, because the refusal under
        // test belongs to the highest grade and not to a lack of copies.
        window.ChangeCategory(EEmblemGrade.EE_MYTH);
        UIPointers.Send(window.Node.ActiveBelow<UIButton>().Single(static button => button.Node.Name == "m_Button_Auto").Node,
            PointerKind.Click, new PointerEvent());
        // Compares a whole line of the notice with the text, so a longer message that merely
        // contains it doesn't count.
        Assert.Contains(CUIResources.s_Instance.Notice.Node.ActiveBelow<LogLine>(),
            static line => line.Text == CLocalization.GetValue("Text_EmblemNotFused"));
    }

    /// <summary>In the book of one area, players were told that they had no cards, although they had some of another area.</summary>
    [Theory]
    [InlineData(0, "Text_MonsterCollect_NoCards")]
    [InlineData(1, "Text_MonsterCollect_NoneFits")]
    public void CardsThatDoNotFitAreNotDenied(int dumplings, string told)
    {
        const int DumplingCard = (int)Known.MudDumplingCard, TollCard = (int)Known.OldTollCard;
        Begin();
        // Without dumplings nothing is added at all, since a stack of 0 would not be the same as
        // having no card.
        if (dumplings > 0)
        {
            _data.AddInventoryItem(new CNetData.CItemData { m_item_index = DumplingCard, m_item_uid = 1, m_cCnt = (short)dumplings });
        }
        CUIItemCollect window = CUIManager.s_Instance.OpenWindow<CUIItemCollect>()!;
        window.OpenView(CUIItemCollect.Cards);
        // Opens the area of the other card. With 0 dumplings the player has no card at all, and
        // with 1 the player has a card that isn't used in this area, so the two texts must differ.
        window.Node.GetBelow<CUIMonsterCollectViewList>()!.SetCategoryData(CGameTable.MonsterCollection.GetValue(TollCard).AreaGroupId);
        Assert.Contains(CLocalization.GetValue(told), Shown(window), StringComparison.Ordinal);
    }

    /// <summary>If players already carried the most potions, adventures only said "Failed" when the reward was collected.</summary>
    [Theory]
    [InlineData(57, "Text_Fail")]
    [InlineData(58, "ERR_ITEM_HAVE_REWARD")]
    public void PetsSayWhyTheyKeepWhatTheyFound(int draughts, string why)
    {
        // The reward adds three draughts and the limit is set to 60. With 57 the sum is exactly
        // 60, which still fits, so only the general text appears. With 58 it would be 61, and the
        // limit has to be named. The bag has 100 places, so that it isn't the reason.
        const int ThreeDraughts = 112;
        Begin();
        (_data.m_MyPlayer.m_byInvenMax, _data.m_MyPlayer.m_Ability.m_nMaxItemCountHP) = (100, 60);
        _data.m_dicCountLimit[EItemMaxHaveType.ICLT_HP] = draughts;
        PetAdventureResendPopup popup = CUIManager.s_Instance.OpenWindow<CUIPet>()!.Node.GetBelow<PetAdventureResendPopup>()!;
        popup.AddReward([new CNetHandler.StPetAdventureResendResultData { m_nAreaIndex = 1, m_nRewardGroup = ThreeDraughts }]);
        Assert.Contains(CLocalization.Format(why, 60), Shown(popup), StringComparison.Ordinal);
    }

    /// <summary>
    /// A refusal has to end the waiting just as a success does. Otherwise the button would stay off
    /// and the bag would hold back its changes after an error.
    /// </summary>
    [Theory]
    [InlineData((int)Protocol.ErrorCode.ERR_NO_GOLD)]
    [InlineData(0)]
    public void AnEnchantmentEndsWhateverTheServerSays(int result)
    {
        using var server = new SilentServer();
        (CUIEnchant window, Button enchant, CNetData.CItemData sword) = OpenEnchant(Known.TemperingScroll);
        Assert.True(enchant.Interactable);
        enchant.Clicked.Raise();
        WorldFixture.Draw();
        // While the answer is pending, the request is marked as running, the end hasn't come and
        // the button is off, so that a second request can't be sent.
        Assert.Equal((true, false, false), (window.BooleanReqEnchantFX, window.IsEndEnchantEvent, enchant.Interactable));
        // The item is changed before the result is raised, so there is a moment in which the bag
        // already knows more than the window may tell. A failure leaves the level at 0.
        sword.m_cPower = (short)(result == 0 ? 1 : 0);
        CUIInven.ModifyItemQueue(sword);
        WorldFixture.Run(0.1f);
        Assert.False(CUIInven.InvenItemChangeDone()); // the bag may not show the result before the window does
        CNetHandler.s_Instance.Enchanted.Raise(new CNetHandler.Enchantment(EItemType.IT_WEAPON,
            (Protocol.ErrorCode)result, 70, result == 0, result == 0 ? 1 : 0, 900));
        // The result appears only after its effect, so these seconds have to pass before the
        // window counts as finished.
        WorldFixture.Run(2);
        Assert.Equal((false, true, true), (window.BooleanReqEnchantFX, window.IsEndEnchantEvent, enchant.Interactable));
        // Now the window has shown the result, so the bag is allowed to catch up with the change
        // that was queued above.
        Assert.True(CUIInven.InvenItemChangeDone());
        Assert.Equal(result == 0, Shown(window).Contains(CLocalization.GetValue("Text_EnchantSuccess"), StringComparison.Ordinal));
        // The window names the level that comes next. After a success the sword has level 1, so
        // "+2" is expected. After a failure it still has 0, so it is "+1".
        Assert.Contains(result == 0 ? "+2" : "+1", Shown(window), StringComparison.Ordinal);
    }

    /// <summary>When players removed the scroll, the item was removed from the window, too.</summary>
    [Fact]
    public void AScrollThatIsTakenBackLeavesTheItem()
    {
        (CUIEnchant window, _, CNetData.CItemData sword) = OpenEnchant(Known.TemperingScroll);
        // Finds the slot by the uid of the scroll. OpenEnchant has already chosen this scroll, so
        // tapping it again takes it back.
        CUISlotBase scroll = window.Node.ActiveBelow<CUISlotBase>().First(static slot => slot.ItemData?.m_item_uid == 71);
        window.OnEventBaseSlotClick(scroll, false, CUISlotBase.EventType.EvT_Inventory);
        Assert.Equal((sword, null), window.Chosen);
    }

    /// <summary>Choosing a scroll for armour removed the sword.</summary>
    [Fact]
    public void TheItemStaysWhenAScrollDoesNothingForIt()
    {
        (CUIEnchant window, _, CNetData.CItemData sword) = OpenEnchant(Known.TemperingScroll);
        var quilting = new CNetData.CItemData { m_item_uid = 72, m_item_index = 20022, m_cCnt = 5 };
        CUISlotBase slot = window.Node.ActiveBelow<CUISlotBase>().First(static slot => slot.ItemData?.m_item_uid == 71);
        // Puts the other scroll into a slot that is already on the screen, so the tap takes the
        // same way as a player's tap in the list.
        slot.SetItem(quilting);
        int refusals = CNotice.Refusals;
        window.OnEventBaseSlotClick(slot, false, CUISlotBase.EventType.EvT_Inventory);
        // Three things are checked together: the sword stays, the scroll chosen earlier stays, and
        // the player is told exactly once that the new one is refused.
        Assert.Equal((sword, 71ul, refusals + 1), (window.Chosen.Item, window.Chosen.Scroll?.m_item_uid, CNotice.Refusals));
        Assert.False(window.VisibleCheck(quilting, 2)); // only useful scrolls are listed
    }

    /// <summary>
    /// While a request is pending, neither another tab nor the back key may take the player away.
    /// If the window is closed by force, the outcome still has to reach the player by another way.
    /// </summary>
    [Fact]
    public void ARunIsNotLeftByAccidentAndItsOutcomeIsToldAnyhow()
    {
        using var server = new SilentServer();
        (CUIEnchant window, Button enchant, CNetData.CItemData sword) = OpenEnchant(Known.TemperingScroll);
        ConnectionBoxes.Attach(CNetHandler.s_Instance);
        enchant.Clicked.Raise();
        window.OpenView((int)CUIEnchant.EEnchantTap.MultiEnchant);
        // Escape returns true although the window stays, which means that the key was handled
        // here. The tab for several items must not have opened either.
        Assert.True(window.Escape() && window.IsVisible && !window.IsMultiEnchantView());
        WorldFixture.Run(0.1f);
        window.Close(); // this also happens when the map changes
        // The sword leaves the inventory before the answer arrives, so the message can't look it
        // up there any more.
        _data.RemoveInventoryItem(sword.m_item_uid);
        SilentServer.Answer(Protocol.SC_ITEM_ENCHANT_ACK, 0, 0, 70, 0, 0, 0, 1, 0, 0, 0, 0, 0); // the item has broken
        WorldFixture.Run(1.2f);
        // The name comes from the item table by the index, because the broken sword can be found
        // only in this variable.
        Assert.Contains(CLocalization.Format("Deal_Gone", CGameTable.ItemData.GetValue(sword.m_item_index)!.Name),
            Shown(CUIResources.s_Instance.MessageBox), StringComparison.Ordinal);
    }

    /// <summary>
    /// Fast tapping is allowed as long as nothing can be lost. Before the first risky step the taps
    /// must lead to a question, and a single yes counts for a single step.
    /// </summary>
    [Fact]
    public void QuickTapsStopBeforeTheFirstStepThatCanBreakTheThing()
    {
        using var server = new SilentServer();
        (CUIEnchant window, Button enchant, CNetData.CItemData sword) = OpenEnchant(Known.TemperingScroll);
        int safe = EnchantRules.GetSafeEnchantLevel(Known.FerrySword);
        // One below the safe level: the next step reaches the safe level and can't fail, and the
        // step after it is the first one that can break the sword. If the safe level were 6, the
        // sword would start at 5.
        sword.m_cPower = (short)(safe - 1);
        window.SetEnchantItemSlot(sword);
        enchant.Clicked.Raise();
        // The sword is now at the safe level. Its own level is raised first, because the event
        // brings only the change and the window shows the item.
        sword.m_cPower++;
        CNetHandler.s_Instance.Enchanted.Raise(new CNetHandler.Enchantment(EItemType.IT_WEAPON, 0, 70, true, 1, 900));
        enchant.Clicked.Raise(); // the effect isn't shown again
        WorldFixture.Run(0.1f);
        Assert.False(enchant.Interactable);
        // These are 20 taps within 2.6 seconds, which is faster than a player reads. They must end
        // at the question and not start the risky step.
        for (int tap = 0; tap < 20; tap++)
        {
            enchant.Clicked.Raise();
            WorldFixture.Run(0.13f);
        }
        // Nothing is running, so none of the taps has sent a request. The question alone is open.
        Assert.True(window.IsEndEnchantEvent);
        Assert.True(IsAsked());
        // Closes the question without a yes, so that no consent is left that could count for the
        // next window.
        CMessageBox.CloseLatestPopup();
        window.Close();
        CUIManager.s_Instance.OpenWindow<CUIEnchant>();
        // The window opens without the earlier choice, so the sword and the scroll are put in
        // again as OpenEnchant does it.
        window.SetEnchantItemSlot(sword);
        window.SetMaterial(_data.GetInvenItemFromUID(71));
        WorldFixture.Run(0.2f);
        enchant.Clicked.Raise();
        Assert.True(IsAsked()); // also when the player opens the window again later
        // This yes starts the risky step, and the answer raised below lets it succeed.
        Press(CUIResources.s_Instance.MessageBox, "m_YesButton");
        WorldFixture.Run(0.2f);
        sword.m_cPower++;
        CNetHandler.s_Instance.Enchanted.Raise(new CNetHandler.Enchantment(EItemType.IT_WEAPON, 0, 70, true, 1, 900));
        // Taps until the question comes back, but 20 times at most, so that the test fails at the
        // next check instead of running forever if it never comes.
        for (int tap = 0; tap < 20 && !IsAsked(); tap++)
        {
            enchant.Clicked.Raise();
            WorldFixture.Run(0.5f);
        }
        Assert.True(IsAsked()); // each step can break the item

        // Only the part of the text before " <ok=" is looked for, as the rest isn't part of the
        // visible question. The visibility is checked first, because a closed box may still hold
        // its last text.
        static bool IsAsked() =>
            CMessageBox.isVisible
                && Shown(CUIResources.s_Instance.MessageBox)
                    .Contains(CLocalization.GetValue("Text_EnchantRiskyAsk").Split(" <ok=")[0], StringComparison.Ordinal);
    }

    /// <summary>
    /// The view for several items has its own question, and nothing may be sent before the player
    /// has answered it.
    /// </summary>
    [Fact]
    public void SeveralThingsAreAskedAboutBeforeTheyCanBreak()
    {
        using var server = new SilentServer();
        (CUIEnchant window, _, _) = OpenEnchant(Known.TemperingScroll);
        // Raises the positive answer to the check before the view is opened, so that the view
        // isn't kept waiting for it.
        SilentServer.Answer(Protocol.SC_MULTI_ENCHANT_OPEN_CHECK_ACK, 0);
        window.OpenView((int)CUIEnchant.EEnchantTap.MultiEnchant);
        WorldFixture.Run(0.2f);
        // Positions start at 0, so with a safe level of 6 this is the seventh toggle, a target
        // beyond what is safe.
        window.Node.ActiveBelow<UIToggle>()
            .Where(static toggle => toggle.Node.Name == "m_listEnchantPowerBtn")
            .ElementAt(EnchantRules.GetSafeEnchantLevel(Known.FerrySword)).On = true;
        WorldFixture.Run(0.1f);
        window.Node.ActiveBelow<Button>().Find(static button => button.Node.Name == "m_btnMultiEnchant")!.Clicked.Raise();
        Assert.Contains(CLocalization.GetValue("Text_EnchantManyRiskyAsk").Split(" <ok=")[0],
            Shown(CUIResources.s_Instance.MessageBox), StringComparison.Ordinal);
        // The question is open and no run has begun yet.
        Assert.True(window.IsEndEnchantEvent);
    }

    /// <summary>Players could close the window before the last level was shown, and didn't see that the other items had broken.</summary>
    [Fact]
    public void NobodyLeavesSeveralEnchantsBeforeTheirEndIsSeen()
    {
        using var server = new SilentServer();
        (CUIEnchant window, _, CNetData.CItemData sword) = OpenEnchant(Known.TemperingScroll);
        SilentServer.Answer(Protocol.SC_MULTI_ENCHANT_OPEN_CHECK_ACK, 0);
        window.OpenView((int)CUIEnchant.EEnchantTap.MultiEnchant);
        WorldFixture.Run(0.2f);
        // The sword starts at the safe level, and the target is chosen one position further than
        // in the test above, so the run consists of more than one step.
        sword.m_cPower = (short)EnchantRules.GetSafeEnchantLevel(Known.FerrySword);
        window.Node.ActiveBelow<UIToggle>()
            .Where(static toggle => toggle.Node.Name == "m_listEnchantPowerBtn")
            .ElementAt(sword.m_cPower + 1).On = true;
        WorldFixture.Run(0.1f);
        Press(window, "m_btnMultiEnchant");
        // The target is risky, so the run starts only after this yes.
        Press(CUIResources.s_Instance.MessageBox, "m_YesButton");
        // The sword has gained one more level and is then reported with false. The window
        // therefore has a level to show before it comes to the loss.
        sword.m_cPower++;
        CNetHandler.s_Instance.MultiEnchanted.Raise((0, [(false, sword)]));
        WorldFixture.Run(3);
        CUIEnchantResultMulti levels = CUIManager.s_Instance.GetWindow<CUIEnchantResultMulti>()!;
        // The same button does three things in turn. The first press doesn't close the window and
        // the loss is still unseen, the second press uncovers the loss, and only the third press
        // closes.
        Press(levels, "m_btnResultExit");
        WorldFixture.Run(1);
        Assert.Empty(Broken());
        Press(levels, "m_btnResultExit");
        Assert.Single(Broken());
        Assert.Contains(CLocalization.Pair("Text_EnchantBroken", 1), Shown(levels), StringComparison.Ordinal);
        WorldFixture.Run(0.5f);
        Press(levels, "m_btnResultExit");
        Assert.False(levels.IsVisible);

        // A place counts as broken while some active part below it is named "_broken". Inactive
        // parts are left out, so this tells what the player can see at the moment.
        List<EnchantFate> Broken() =>
            levels.Node.ActiveBelow<EnchantFate>()
                .FindAll(static place => place.Node.ActiveBelow<Component>().Exists(static part => part.Node.Name == "_broken"));
    }

    /// <summary>
    /// A scroll that lowers the level is used on a sword of level 1. At level 0 there is nothing
    /// left to take, so the window has to return to its guide instead of offering a level below.
    /// </summary>
    [Fact]
    public void NothingGoesBelowItsFirstLevel()
    {
        using var server = new SilentServer();
        (CUIEnchant window, Button enchant, CNetData.CItemData sword) = OpenEnchant(Known.EbbScroll);
        sword.m_cPower = 1;
        // The sword was changed after OpenEnchant had put it in, so it is set again to let the
        // window take over level 1.
        window.SetEnchantItemSlot(sword);
        enchant.Clicked.Raise();
        sword.m_cPower = 0;
        // The step counts as a success with a change of -1: for this scroll, losing a level is the
        // wanted result.
        CNetHandler.s_Instance.Enchanted.Raise(new CNetHandler.Enchantment(EItemType.IT_WEAPON, 0, 70, true, -1, 900));
        WorldFixture.Run(3);
        Assert.Contains(CLocalization.GetValue("Text_EnchantGuide"), Shown(window), StringComparison.Ordinal);
    }

    /// <summary>
    /// No answer is raised at all here. The popup of the running series must give up by itself, or
    /// the player could never leave it.
    /// </summary>
    [Fact]
    public void ASoulThatRisesByItselfLetsThePlayerGoWhenNobodyAnswers()
    {
        using var server = new SilentServer();
        CUIEnchant window = LetSoulRise();
        Assert.Single(window.Node.ActiveBelow<AutoEnchantPopup>());
        // The popup is still there before this wait, and has to be gone after 11 seconds without
        // an answer.
        WorldFixture.Run(11);
        Assert.Empty(window.Node.ActiveBelow<AutoEnchantPopup>());
        Assert.True(window.IsEndEnchantEvent);
    }

    /// <summary>
    /// The series stops when the scrolls are used up, and the reason is told once.
    /// </summary>
    [Fact]
    public void ASoulThatRisesByItselfSaysWhatRanOut()
    {
        using var server = new SilentServer();
        CUIEnchant window = LetSoulRise();
        // The scroll is removed before the failed try is reported, so the window finds nothing for
        // the next try when it handles the answer.
        _data.RemoveInventoryItem(71);
        int refusals = CNotice.Refusals;
        CNetHandler.s_Instance.SoulEnchanted.Raise((Spirit: false, Result: Protocol.ErrorCode.ERR_SOUL_ENCHANT_FAIL));
        Assert.Equal(refusals + 1, CNotice.Refusals);
        Assert.Empty(window.Node.ActiveBelow<AutoEnchantPopup>());
    }

    /// <summary>If the line broke between two tries, the run ended without a word about what it had cost.</summary>
    [Fact]
    public void ASoulThatRisesByItselfSaysWhatItTookThoughTheLineBreaks()
    {
        using var server = new SilentServer();
        LetSoulRise();
        // One try is answered with a failure, which would normally lead to the next one. The
        // connection is closed right after it, so the series ends between two tries.
        SilentServer.Answer(Protocol.SC_ITEM_SOUL_ENCHANT_ACK, (int)Protocol.ErrorCode.ERR_SOUL_ENCHANT_FAIL);
        CNetHandler.s_Instance.Close();
        WorldFixture.Run(2);
        CUIEnchantResult result = CUIManager.s_Instance.GetWindow<CUIEnchantResult>()!;
        result.Node.ActiveBelow<Button>().Find(static button => button.Node.Name == "m_btnShowResult")!.Clicked.Raise();
        WorldFixture.Run(1);
        // One try was answered before the connection ended, so the text must name 1 and the gold
        // for a single try.
        string cost = CLocalization.Format("Text_SoulEnchantRunCost", 1, CGameTable.GameConfig.Item_Soulenchant_Gold);
        Assert.Contains(cost, Shown(result), StringComparison.Ordinal);
    }

    /// <summary>
    /// The result of a soul is known to the window as soon as the server answers, but the window
    /// behind the result must not give it away before the player presses the button.
    /// </summary>
    [Fact]
    public void ASoulIsASecretUntilThePlayerUncoversIt()
    {
        using var server = new SilentServer();
        (CUIEnchant window, Button enchant, CNetData.CItemData sword) = OpenEnchant(Known.LamplightScroll);
        // Keeps what the window shows before the try. It has to stay the same after the answer and
        // to differ only after the result is uncovered.
        string before = Shown(window);
        Assert.DoesNotContain("UI_Enchant", ((WithWindows)Scenes.Assets!).Heard);
        enchant.Clicked.Raise();
        WorldFixture.Run(0.1f);
        // Single fails for none as well as for two, so the sound must come from the press and must
        // not be repeated.
        Assert.Single(((WithWindows)Scenes.Assets!).Heard, static sound => sound == "UI_Enchant");
        sword.m_bSoulEnchant = 1;
        CNetHandler.s_Instance.SoulEnchanted.Raise((Spirit: false, Result: 0));
        WorldFixture.Run(2);
        CUIEnchantResult result = CUIManager.s_Instance.GetWindow<CUIEnchantResult>()!;
        // The sword already has its soul at this point. A window that drew the item again at once
        // would show another text here.
        Assert.Equal(before, Shown(window));
        result.Node.ActiveBelow<Button>().Find(static button => button.Node.Name == "m_btnShowResult")!.Clicked.Raise();
        WorldFixture.Run(1);
        Assert.NotEqual(before, Shown(window));
    }

    /// <summary>
    /// Taking apart needs a moment, and leaving the window in this moment has to cancel it.
    /// Otherwise the sword would vanish after the player has turned away from it.
    /// </summary>
    [Fact]
    public void WhoLeavesWhileThingsAreTakenApartKeepsThem()
    {
        Begin();
        OpenBag(places: 40);
        CNetData.CItemData sword = Thing(70, Known.FerrySword);
        _data.AddInventoryItem(sword);
        CUIDissolve window = CUIManager.s_Instance.OpenWindow<CUIDissolve>()!;
        window.Choose(Known.FerrySword, sword);
        window.Choose(Known.FerrySword, sword); // the second choice changes nothing
        Assert.Contains("1/30", Shown(window), StringComparison.Ordinal);
        Button dissolve = window.Node.ActiveBelow<Button>().Find(static button => button.Node.Name == "m_btnDissolve")!;
        _data.m_PropertyData.Gold = 1000;
        window.Choose(Known.FerrySword, sword);
        dissolve.Clicked.Raise();
        WorldFixture.Run(0.2f);
        // Closes the window 0.2 seconds after the press, while the run is still going on.
        window.Close();
        window = CUIManager.s_Instance.OpenWindow<CUIDissolve>()!;
        // Gives a run that had survived the closing time to finish. Only after that do the checks
        // mean that the choice is forgotten and the sword is still in the bag.
        WorldFixture.Run(1.5f);
        Assert.Contains("0/30", Shown(window), StringComparison.Ordinal);
        Assert.NotNull(_data.GetInvenItemFromUID(70));
    }

    /// <summary>
    /// A plain item goes without a question. A level of 1 or a soul is each enough by itself to
    /// ask, because both cost the player something that can't be had back with the materials.
    /// </summary>
    [Theory]
    [InlineData(0, 0, false)]
    [InlineData(1, 0, true)]
    [InlineData(0, 1, true)]
    public void WhoeverTakesWorkApartIsAskedFirst(short level, byte soul, bool asks)
    {
        Begin();
        OpenBag(places: 40);
        CNetData.CItemData sword = Thing(70, Known.FerrySword);
        (sword.m_cPower, sword.m_bSoulEnchant) = (level, soul);
        _data.AddInventoryItem(sword);
        CUIDissolve window = CUIManager.s_Instance.OpenWindow<CUIDissolve>()!;
        window.Choose(Known.FerrySword, sword);
        Press(window, "m_btnDissolve");
        Assert.Equal(asks, CUIResources.s_Instance.MessageBox.IsVisible);
    }

    /// <summary>When players removed an item, the list jumped to its end. A second tap in the same place removed a valuable item, which was then salvaged.</summary>
    [Fact]
    public void TakingAThingOutLeavesTheOthersWhereTheyWere()
    {
        Begin();
        OpenBag(places: 40);
        CUIDissolve window = CUIManager.s_Instance.OpenWindow<CUIDissolve>()!;
        // Adds and chooses 20 swords with the uids 70 to 89, enough to make the place of the list
        // matter.
        for (ulong uid = 70; uid < 90; uid++)
        {
            CNetData.CItemData sword = Thing(uid, Known.FerrySword);
            _data.AddInventoryItem(sword);
            window.Choose(Known.FerrySword, sword);
        }
        WorldFixture.Run(0.2f);
        ScrollArea list = window.Node.ActiveBelow<CUIListView>()
            .Find(static list => list.Node.Name == "m_scItems")!.Node.Get<ScrollArea>()!;
        // Sets both parts of the place to 1, so that a jump to the other end after the removal
        // would be seen in Y.
        list.Place = new Vector2(1);
        WorldFixture.Run(0.2f);
        window.Node.ActiveBelow<CUIDissolveItemSlot>()[0].Node.GetBelow<Button>()!.Clicked.Raise();
        WorldFixture.Run(0.2f);
        // One of 20 swords is gone, so 19 remain, and the list must not have moved at all.
        Assert.Equal((19, 1f), (window.Node.ActiveBelow<CUIDissolveItemSlot>().Count, list.Place.Y));
    }

    /// <summary>
    /// The chance is told only where a step can fail. The scroll that lowers the level never shows
    /// it, and the one for souls shows it even at level 0.
    /// </summary>
    [Theory]
    [InlineData(Known.TemperingScroll, 0, false)]
    [InlineData(Known.TemperingScroll, 1, true)] // the first level that can fail
    [InlineData(Known.LamplightScroll, 0, true)]
    [InlineData(Known.EbbScroll, 1, false)]
    public void WhatCanFailSaysHowLikelyItIs(uint scroll, int beyond, bool told)
    {
        (CUIEnchant window, _, CNetData.CItemData sword) = OpenEnchant(scroll);
        // The second number is a factor of 0 or 1: the sword has either level 0 or exactly the
        // safe level, from which the next step can fail.
        sword.m_cPower = (short)(beyond * EnchantRules.GetSafeEnchantLevel(Known.FerrySword));
        // An empty rate and the removed percent sign leave only the words around the number, so
        // the check doesn't depend on how high the chance is.
        Assert.Equal(told, Shown(window).Contains(CLocalization.Format("Text_SuccessRate", "").TrimEnd('%'), StringComparison.Ordinal));
    }

    /// <summary>
    /// The question about protection depends on whether a new draw can take something away from the
    /// player or bring something better.
    /// </summary>
    [Theory]
    [InlineData(0, true, false)] // all results are better
    [InlineData(3, true, true)]
    [InlineData(4, false, false)] // all results are worse
    public void AGoodCardEffectIsNotDrawnAwayUnawares(int grade, bool asks, bool warns)
    {
        const int Frog = (int)Known.BellowsFrogCard;
        Begin();
        OpenBag(places: 40);
        _data.m_PropertyData.Gold = 100_000;
        _data.AddInventoryItem(Thing(70, Frog, 2));
        List<uint> effects =
            CGameTable.MonsterCollectRandom.GetValue(CGameTable.MonsterCollection.GetValue(Frog).EffectGroupId).ListEffectData;
        // The grade is a position in the list of effects, which runs from the worst to the best.
        // At 0 nothing can be lost, at 3 a worse effect is possible and has to be mentioned, and
        // at 4 there is nothing to gain, so this question doesn't appear.
        _data.m_ListMonsterCollectData.Add(new CNetData.CMonsterCollectionData { m_nCardID = Frog, m_nEffectID = (int)effects[grade] });
        CUIGroupWindow window = CUIManager.s_Instance.OpenGroupWindow(UI_UID.ItemCollection, 7)!;
        window.Node.ActiveBelow<CUIMonsterCollectView>()[0].Register(Frog, 70, keeps: false);
        WorldFixture.Run(0.2f);
        List<CUIMonsterCollectProtectionNonePopup> questions = window.Node.ActiveBelow<CUIMonsterCollectProtectionNonePopup>();
        bool isWarned = questions.Exists(static question =>
            Shown(question).Contains(CLocalization.GetValue("Text_MonsterCollect_MayLose"), StringComparison.Ordinal));
        // The count must be exactly 1, so a question that opens twice fails the test, too.
        Assert.Equal((asks, warns), (questions.Count == 1, isWarned));
    }

    /// <summary>Collections with items moved to the top of the list, so the next press gave away a wrong item.</summary>
    [Fact]
    public void CollectionsStayInTheirPlacesWhileThingsAreGivenAway()
    {
        Begin();
        CUIGroupWindow window = CUIManager.s_Instance.OpenGroupWindow(UI_UID.ItemCollection, 1)!;
        // The two empty lists tell the window that nothing is registered and that there are no
        // favourites. It gets both before its rows are read.
        CNetHandler.s_Instance.CollectionPage.Raise(([], true));
        CNetHandler.s_Instance.FavoriteCollections.Raise([]);
        WorldFixture.Run(0.2f);
        string[] before = Rows();
        // The name of a row is "Row " followed by the number of its collection. The last row is
        // taken, because moving it to the top would change the order the most.
        uint last = uint.Parse(before[^1]["Row ".Length..], CultureInfo.InvariantCulture);
        CNetHandler.s_Instance.CollectionRegistered.Raise((last, CGameTable.ItemCollection.GetValue(last).GetItemSlotBaseItem(0), 70, 1));
        WorldFixture.Run(0.2f);
        // Proves that the registration has reached the window. Without this check, the unchanged
        // order below could also mean that nothing was updated.
        Assert.Contains(CLocalization.GetValue("Text_Doing"), Shown(window), StringComparison.Ordinal);
        Assert.Equal(before, Rows());

        // Sorts by the height on the screen, with the highest Y first, so the list reads from top
        // to bottom as the player sees it, whatever order the nodes have in the tree.
        string[] Rows() =>
            [.. window.Node.ActiveBelow<CUIItemCollectViewSlot>()
                .OrderByDescending(static slot => slot.Node.GetBelow<UIBox>()!.ScreenMiddle.Y)
                .Select(static slot => slot.Node.Name)];
    }

    /// <summary>Players were told that nobody needs an item that only another page collects.</summary>
    [Fact]
    public void ASearchForAThingOpensThePageThatTakesIt()
    {
        const uint Boots = 10026;
        const int Good = 2, Takers = 2; // two of three collections need it
        Begin();
        CUIItemCollect window = CUIManager.s_Instance.OpenWindow<CUIItemCollect>()!;
        CNetHandler.s_Instance.CollectionPage.Raise(([], true));
        UIPointers.Send(Node.Named("m_Search")!, PointerKind.Click, new PointerEvent());
        CUIAutoComboBox names = CUIManager.s_Instance.GetWindow<CUIAutoComboBox>()!;
        // Single also makes sure that the item is offered exactly once in the list of names.
        names.Choose(names.AvailableOptions.Single(static option => option.m_nItemIndex == Boots));
        WorldFixture.Run(0.1f);
        // The window was opened without naming a page, so the search itself must have switched to
        // the page that collects the boots.
        Assert.Equal(Good, window.SelectViewID);
        int found = window.Node.ActiveBelow<CUIItemCollectViewSlot>().Count;
        CNetHandler.s_Instance.FavoriteCollections.Raise([]); // this list is sent again after a lost connection
        WorldFixture.Run(0.1f);
        // The first count was taken before the list of favourites came again and the second one
        // after it. Both have to be 2, so the filter of the search must survive the update.
        Assert.Equal((Takers, Takers), (found, window.Node.ActiveBelow<CUIItemCollectViewSlot>().Count));
    }

    /// <summary>A registered card moved to the end of the list, so the next tap hit another one.</summary>
    [Fact]
    public void ARegisteredCardStaysWhereItIsUntilTheListIsOpenedAnew()
    {
        Begin();
        var window = (CUIItemCollect)CUIManager.s_Instance.OpenGroupWindow(UI_UID.ItemCollection, CUIItemCollect.Cards)!;
        string[] before = Cards();
        // The second word in the name of a slot is the number of its card. The top card is used,
        // because a registered card would move away from there.
        int card = int.Parse(before[0].Split(' ')[1], CultureInfo.InvariantCulture);
        uint effect = CGameTable.MonsterCollectRandom.GetValue(CGameTable.MonsterCollection.GetValue(card).EffectGroupId).ListEffectData[0];
        // The card is written into the player's data before the event is raised, so the window
        // finds it as registered when it updates.
        _data.AddMonsterCollectidx(new CNetData.CMonsterCollectionData { m_nCardID = card, m_nEffectID = (int)effect });
        CNetHandler.s_Instance.MonsterCardsRegistered.Raise(new CNetHandler.CardsRegistered(
            [new CNetHandler.CMonsterMultipleRegistResult(card, (int)effect, 0)], Protected: false, Many: false, card));
        Assert.Equal(before, Cards());
        window.OpenView(CUIItemCollect.Cards);
        // Opening the view again sorts it anew, and the registered card gives up its place at the
        // top. This shows that the order was only held back and not lost.
        Assert.NotEqual(before[0], Cards()[0]);

        // Lets time pass before it reads, so each call sees the list after the latest event.
        string[] Cards()
        {
            WorldFixture.Run(0.1f);
            return [.. window.Node.ActiveBelow<CUIMonsterCollectViewSlot>()
                .OrderByDescending(static slot => slot.Node.GetBelow<UIBox>()!.ScreenMiddle.Y)
                .Select(static slot => slot.Node.Name)];
        }
    }

    /// <summary>One of the six items decides the grade of the result, so a valuable one is easily lost.</summary>
    [Theory]
    [InlineData(10024, false)] // the result is at least as good as this item
    [InlineData(Cuirass, true)]
    public void WhoFusesSomethingBetterIsAsked(uint sixth, bool asks)
    {
        Begin();
        OpenBag(places: 40);
        // The gold is exactly the price of one fusion, so a lack of gold can't be what stops it.
        _data.m_PropertyData.Gold = CGameTable.GameConfig.Item_Compose_Price;
        CUIWindow fusion = CUIManager.s_Instance.OpenWindow<CUIItemComposeWindow>()!;
        ulong uid = 70;
        foreach (CUIItemComposeMaterialSlot place in fusion.Node.ActiveBelow<CUIItemComposeMaterialSlot>())
        {
            // Arguments are evaluated from left to right, so the uid is raised before it is
            // compared. The six places get the uids 71 to 76, and only the one with 76 gets the
            // item under test.
            _data.AddInventoryItem(Thing(++uid, uid == 76 ? sixth : Known.FerrySword));
            place.SetMaterial(uid);
        }
        WorldFixture.Run(0.2f);
        Press(fusion, "m_btnCompose");
        Assert.Equal(asks, CMessageBox.isVisible);
        // Without a question the fusion starts at once, and with one it must not have started yet.
        // The two checks together rule out a window that asks and starts all the same.
        Assert.Equal(!asks, ((CUIItemComposeWindow)fusion).State == CUIItemComposeWindow.EState.PLAYING_COMPOSE_START_EFFECT);
    }

    /// <summary>A question seemed to mean a whole stack, although one item was used. For items that are too good, the button was off without a reason.</summary>
    [Fact]
    public void AForceTellsHowMuchItTakesAndWhatDoesNotFit()
    {
        Begin();
        OpenBag(places: 40);
        // One stack of 1000 pieces, of which a single one will be used. The question has to make
        // this difference clear.
        _data.AddInventoryItem(Thing(70, Known.RiverClay, 1000));
        CNetData.CItemData sword = Thing(71, Known.FerrySword);
        // The raised level makes the sword unfit as material, and the page has to give this as the
        // reason.
        sword.m_cPower = 3;
        _data.AddInventoryItem(sword);
        // The player has to have this force, since the page is opened for it below.
        _data.Forces.Data[EForceType.FightingSpirit] = new CNetData.ForceData { ForceType = EForceType.FightingSpirit, Level = 1 };
        ForcePromotionPanel page = CUIManager.s_Instance.OpenWindow<CUIForceWindow>()!.Node.GetBelow<ForcePromotionPanel>()!;
        page.Open(EForceType.FightingSpirit);
        WorldFixture.Draw();
        Ask(1);
        Assert.Contains(CLocalization.GetValue("Text_Enchanted"), Shown(page), StringComparison.Ordinal);
        Ask(0);
        page.Node.ActiveBelow<Button>().Single(static button => button.Node.Name == $"Choose {Known.RiverClay}").Clicked.Raise();
        // The closing quotation mark ties the number to the name of the item, so that a number
        // such as 11 or 1000 can't match.
        Assert.Contains("” 1개", Shown(CUIResources.s_Instance.MessageBox), StringComparison.Ordinal);

        // The place counts from 0 among the visible materials. The page is drawn afterwards, so
        // that the choice for this place can be read at once.
        void Ask(int place)
        {
            page.Node.ActiveBelow<CUIForcePromotionMaterialSlot>()[place].Touched.Raise();
            WorldFixture.Draw();
        }
    }

    /// <summary>After enchanting an item for a force, players weren't led back to the force.</summary>
    [Fact]
    public void EnchantingLeadsBackToWhatItWasFor()
    {
        Begin();
        OpenBag(places: 40);
        CNetData.CItemData sword = Thing(70, Known.FerrySword);
        _data.AddInventoryItem(sword);
        CUIManager windows = CUIManager.s_Instance;
        // Hands the sword over to enchanting, and the force window has to disappear for this.
        windows.OpenWindow<CUIForceWindow>()!.Enchant(sword);
        Assert.False(windows.IsVisible(UI_UID.Force));
        // The back key must lead to the force window again, with the page open for which the sword
        // was meant.
        windows.OnEscape();
        Assert.True(windows.GetWindow<CUIForceWindow>()!.Node.GetBelow<ForcePromotionPanel>()!.ACTIVE);
        windows.GetWindow<CUIForceWindow>()!.Enchant(sword);
        // Another window is opened between enchanting and the back key, which ends the way back to
        // the force.
        windows.OpenWindow<CUIRanking>();
        windows.OnEscape();
        Assert.False(windows.IsVisible(UI_UID.Force)); // the player has continued elsewhere
    }

    /// <summary>The character continues to hunt while windows are open.</summary>
    [Fact]
    public void WhatIsFoundCountsInWindowsThatAreOpen()
    {
        const uint Frog = Known.BellowsFrogCard, Helm = Known.WardenEarplugs;
        Begin();
        OpenBag(places: 40);
        // The same text stands for an empty list in the window for fusing and in the one for
        // runes, so both are checked with it.
        string nothing = CLocalization.GetValue("Text_Empty_Inventory");
        CUIWindow composing = CUIManager.s_Instance.OpenWindow<CUIItemComposeWindow>()!;
        WorldFixture.Run(0.2f);
        Assert.Contains(nothing, Shown(composing), StringComparison.Ordinal);
        CNetData.CItemData helm = Thing(72, Helm);
        _data.AddInventoryItem(helm);
        // The new item is also put into the queue of the bag, as happens with things that are
        // found while hunting. The later steps change only the player's data.
        CUIInven.AddItemQueue(helm);
        WorldFixture.Run(0.2f);
        Assert.DoesNotContain(nothing, Shown(composing), StringComparison.Ordinal);
        composing.Close();

        CUIGroupWindow collections = CUIManager.s_Instance.OpenGroupWindow(UI_UID.ItemCollection, 1)!;
        CNetHandler.s_Instance.CollectionPage.Raise(([], true));
        CNetHandler.s_Instance.FavoriteCollections.Raise([]);
        WorldFixture.Run(0.2f);
        Assert.Contains("0/20", Shown(collections), StringComparison.Ordinal);
        _data.AddInventoryItem(Thing(70, Known.RiverClay, 12));
        WorldFixture.Run(0.2f);
        // The collection needs 20 pieces. The new stack of 12 has to show up in the row although
        // the window was already open before.
        Assert.Contains("12/20", Shown(collections), StringComparison.Ordinal);
        collections.OpenView(CUIItemCollect.Cards);
        _data.AddInventoryItem(Thing(71, Frog, 2));
        WorldFixture.Run(0.2f);
        // Two cards of the same kind lie in one stack, so they make one slot.
        Assert.Single(collections.Node.ActiveBelow<CUIMonsterCollectInvenEffectSlot>());
        collections.Close();

        CUIGroupWindow runes = CUIManager.s_Instance.OpenGroupWindow(UI_UID.RuneWindow, 2)!;
        WorldFixture.Run(0.2f);
        Assert.Contains(nothing, Shown(runes), StringComparison.Ordinal);
        // The rune is written straight into the player's data without any event, so the open
        // window has to find it by itself.
        _data.RuneInventory[Known.RuneOfTheStillPool] = new CNetData.RuneItem { index = Known.RuneOfTheStillPool, amount = 1 };
        WorldFixture.Draw();
        WorldFixture.Run(0.2f);
        Assert.DoesNotContain(nothing, Shown(runes), StringComparison.Ordinal);
        runes.Close();

        // One level below the one at which more forces open, so that the next level makes a
        // difference.
        _data.m_MyPlayer.m_bLevel = 14;
        CUIWindow forces = CUIManager.s_Instance.OpenWindow<CUIForceWindow>()!;
        WorldFixture.Run(0.2f);
        int locked = Locks();
        _data.m_MyPlayer.m_bLevel = 15;
        CNetHandler.s_Instance.LevelUp.Raise(15);
        WorldFixture.Draw();
        // Four forces become available at level 15, so four locks fewer are expected, and without
        // opening the window again.
        Assert.Equal(locked - 4, Locks());

        // A tab counts as locked while a picture named "limitImage" is active below it.
        int Locks() =>
            forces.Node.ActiveBelow<ForceKindTab>()
                .Count(static tab => tab.Node.ActiveBelow<Picture>().Exists(static picture => picture.Node.Name == "limitImage"));
    }

    /// <summary>
    /// A pet from a quest was shown as a large model, but a rare one that was paid for only as a small card. Pets that could be
    /// exchanged were also greeted before they were kept.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ANewPetThatWasBoughtStandsThereItselfOnceItIsKept(bool kept)
    {
        const uint Eel = 4;
        Begin();
        CUIPetFusionResultPopup pets = CUIManager.s_Instance.OpenWindow<CUIPetFusionResultPopup>()!;
        _data.SetPetCount(Eel, 1); // the player may already have a pet of this kind
        _data.m_listPetIndexForRedBullet.Add(Eel);
        // A bought pet is kept at once. One that can still be exchanged waits for the decision, so
        // it must not be greeted yet.
        pets.SetPetFusionResultData(new CNetHandler.PetDraw(kept ? PetPickType.Pick_Cash : PetPickType.Repick, [Eel], 0, Waits: !kept));
        // While something is covered, the back key uncovers it instead of closing the window. The
        // loop goes on until nothing is secret any more.
        while (pets.KeepsSecret)
        {
            pets.Escape();
            WorldFixture.Run(0.2f);
        }
        Button(pets, "m_btnClose").Clicked.Raise();
        string eel = CGameTable.PetData.GetValue(Eel).Name;
        // The visibility is checked first, so the popup is read only if it is really open. The
        // name makes sure that it shows this pet and not another one.
        bool isShown = CUIManager.s_Instance.IsVisible(UI_UID.BasketPet)
            && Shown(CUIManager.s_Instance.GetWindow<CUIBasketPet>()!).Contains(eel, StringComparison.Ordinal);
        Assert.Equal(kept, isShown);
        // The card makes its sound once when it is turned, whether the pet is kept or not.
        Assert.Single(((WithWindows)Scenes.Assets!).Heard, static sound => sound == "UI_Card");
    }

    /// <summary>The effect for a very good result was shown for all results, and before they were visible.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void OnlyTheBestOfAFusionIsCelebrated(bool best)
    {
        Begin();
        CUIItemComposeResultPopup composed = CUIManager.s_Instance.OpenWindow<CUIItemComposeResultPopup>()!;
        // Both cases pass the same eight items, one sword and seven draughts. They differ only in
        // the item given first, so that item has to decide about the celebration and not the sword
        // in the list.
        composed.SetFirst(best ? Known.FerrySword : Known.RedDraught, [Known.FerrySword, .. Enumerable.Repeat(Known.RedDraught, 7)]);
        Press("btnClickFullScreen", 0.3f);
        // The results are still covered after the first press, so even the best one must not be
        // celebrated yet.
        Assert.False(Celebrates());
        WorldFixture.Run(1.5f);
        Press("btnAction", 0.1f);
        Assert.Equal(best, Celebrates());

        void Press(string name, float seconds)
        {
            composed.Node.ActiveBelow<UIButton>().Single(button => button.Node.Name == name).Clicked.Raise();
            WorldFixture.Run(seconds);
        }

        // Effects with a single part are left out, so that the simple ones that play for all
        // results aren't taken for the celebration.
        bool Celebrates() => composed.Node.ActiveBelow<Effect>().Exists(static effect => effect.Playing && effect.Parts.Length > 1);
    }

    /// <summary>Closing the window with the back key or the cross hid the results that weren't turned over yet.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void NobodyLeavesAResultUnseen(bool cross)
    {
        const uint Otter = 2;
        Begin();
        CUIItemMakeResultPopup made = CUIManager.s_Instance.OpenWindow<CUIItemMakeResultPopup>()!;
        // One of each outcome, so there are several results to uncover, and the text of the
        // failure is among the things that are hidden at first.
        made.SetResult(new CNetData.CItemMakeResult
        {
            MakeItemIndex = Known.RedDraught, SuccessCount = 1, GreatSuccessCount = 1, FailCount = 1,
        }, 0);
        Leave(made, CLocalization.GetValue("Text_MakeFail"));
        CUIPetFusionResultPopup pets = CUIManager.s_Instance.OpenWindow<CUIPetFusionResultPopup>()!;
        pets.SetPetFusionResultData(new CNetHandler.PetDraw(PetPickType.Fusion, [Otter], 0));
        Leave(pets, CGameTable.PetData.GetValue(Otter).Name);
        CUIItemComposeResultPopup composed = CUIManager.s_Instance.OpenWindow<CUIItemComposeResultPopup>()!;
        composed.SetFirst(Known.FerrySword, [Known.FerrySword, .. Enumerable.Repeat(Known.RedDraught, 7)]);
        Leave(composed, CLocalization.GetValue("Btn_ItemCompose_Addition_Acquisition"));

        // Checks the same order for each kind of result: the text is hidden at first, each attempt
        // to leave uncovers more, the text is visible when nothing is secret any more, and only
        // the next attempt closes the window.
        void Leave(CUIWindow result, string told)
        {
            WorldFixture.Run(0.1f);
            Assert.DoesNotContain(told, Shown(result), StringComparison.Ordinal);
            // A window that isn't an IResultShow ends the loop at once, and the text would then
            // have to be visible without any attempt.
            while (result is IResultShow { KeepsSecret: true })
            {
                TryToLeave();
                WorldFixture.Run(0.2f);
            }
            Assert.Contains(told, Shown(result), StringComparison.Ordinal);
            TryToLeave();
            Assert.False(result.IsVisible);

            // Uses the cross or the back key depending on the case, because both have to follow
            // the same rule.
            void TryToLeave()
            {
                if (cross)
                {
                    result.OnCloseButton();
                }
                else
                {
                    result.Escape();
                }
            }
        }
    }

    /// <summary>
    /// These windows have effects for their results, which must not play merely because the window
    /// was opened.
    /// </summary>
    [Theory]
    [InlineData((int)UI_UID.SlotCraft)]
    [InlineData((int)UI_UID.ItemCompose)]
    [InlineData((int)UI_UID.ItemChoiceWindow)]
    public void NothingIsCelebratedBeforeAnythingWasDone(int window)
    {
        Begin();
        OpenBag(places: 40);
        CUIWindow opened = CUIManager.s_Instance.OpenWindow((UI_UID)window)!;
        WorldFixture.Run(0.1f);
        // Effects may be active, as long as none of them is playing.
        Assert.DoesNotContain(opened.Node.ActiveBelow<Effect>(), static effect => effect.Playing);
    }

    /// <summary>An inserted rune only changed a line of text.</summary>
    [Fact]
    public void AThingAndEachRuneThatGoesIntoItShine()
    {
        Begin();
        OpenBag(places: 40);
        CNetData.CItemData sword = Thing(70, Known.FerrySword);
        _data.AddInventoryItem(sword);
        CUIRuneWindow.OpenWith(sword);
        Assert.True(Shines());
        WorldFixture.Run(2);
        Assert.False(Shines());
        // Writes the rune into the first place of the sword itself. The event on the next line is
        // what tells the open window about it.
        sword.runeIndexArray[0] = CGameTable.RuneTableData.GetKeyList().First();
        _data.ItemChanged.Raise(sword);
        Assert.True(Shines());

        // Lets a moment pass before it looks, so that an effect has time to start. Each call
        // therefore also moves the time on.
        static bool Shines()
        {
            WorldFixture.Run(0.1f);
            return CUIManager.s_Instance.GetWindow<CUIRuneWindow>()!.Node.ActiveBelow<Effect>().Exists(static effect => effect.Playing);
        }
    }

    /// <summary>New effects appeared without a sound. Locked ones don't need any, because they stay.</summary>
    [Fact]
    public void EachEffectThatIsCraftedCanBeHeard()
    {
        const int Place = 1;
        Begin();
        CUIManager.s_Instance.OpenWindow(UI_UID.SlotCraft);
        // Three effects are reported and the middle one is locked, so 3 - 1 = 2 sounds are
        // expected.
        CNetHandler.s_Instance.SlotCrafted.Raise(new CNetHandler.SlotEffects(Place, [0, 0, 0], [false, true, false]));
        WorldFixture.Run(1);
        Assert.Equal(2, ((WithWindows)Scenes.Assets!).Heard.Count(static sound => sound == "UI_FX_Gem_Drop"));
    }

    /// <summary>Opens the window with a sword, its scroll, and enough gold.</summary>
    private CUIEnchant LetSoulRise()
    {
        (CUIEnchant window, Button enchant, _) = OpenEnchant(Known.LamplightScroll);
        // With this toggle on, the button leads to a question first, and the series begins only
        // after the yes. When the method returns, the first try is waiting for its answer, which
        // the test has to give. The tests create their SilentServer before they call this.
        window.Node.ActiveBelow<Toggle>().Find(static toggle => toggle.Node.Name == "autoSoulEnchantToggle")!.On = true;
        enchant.Clicked.Raise();
        WorldFixture.Run(1);
        Press(CUIResources.s_Instance.MessageBox, "m_YesButton");
        WorldFixture.Run(1);
        return window;
    }

    /// <summary>
    /// Calls Begin itself, so whatever a test wants to change in the data or the window has to come
    /// after this call. The sword is the same object that lies in the inventory and in the window,
    /// so a test can change its level directly.
    /// </summary>
    private (CUIEnchant Window, Button Enchant, CNetData.CItemData Sword) OpenEnchant(uint scroll)
    {
        Begin();
        OpenBag(places: 40);
        _data.m_PropertyData.Gold = 1000;
        CNetData.CItemData sword = Thing(70, Known.FerrySword);
        // Both things have to be in the inventory before the window opens, because the scroll is
        // looked up there by its uid, and the tests search for its slot in the list.
        _data.AddInventoryItem(sword);
        _data.AddInventoryItem(new CNetData.CItemData { m_item_uid = 71, m_item_index = scroll, m_cCnt = 5 });
        CUIEnchant window = CUIManager.s_Instance.OpenWindow<CUIEnchant>()!;
        window.SetEnchantItemSlot(sword);
        window.SetMaterial(_data.GetInvenItemFromUID(71));
        // Gives the window time to take over the sword and the scroll, so that the button can be
        // pressed as soon as the method returns.
        WorldFixture.Run(0.2f);
        return (window, window.Node.ActiveBelow<Button>().Find(static button => button.Node.Name == "m_btnEnchant")!, sword);
    }
}
