/*
 * Plays purchases, gifts, fusions and other requests against a local world whose answers can be
 * lost or delayed, and checks that the player pays once, is told what came or went, and isn't
 * offered the same thing again. A test enters with Visit.EnterWritten, collects the text of
 * message boxes in _told, sets a fault through Answers.Run and then asks. Until runs frames until
 * the news or the new state is there. The fault has to be set after earlier requests have been
 * answered, or it may hit one of those. Some tests need no fault: they change the client's data
 * and compare two Belongings snapshots.
 */
using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>After a lost answer, the player has to have paid exactly once, and has to know what they got.</summary>
public sealed class DealTests : IDisposable
{
    private const uint Chest = Known.ChestForSale;

    /// <summary>
    /// Every test gets a world of its own, as the test class is created anew for each case. Dispose
    /// ends it.
    /// </summary>
    private readonly TestWorld _world = new("collector");
    /// <summary>
    /// The texts of the message boxes, in the order in which they came. It stays empty until a test
    /// adds its listener to Net.Boxed.
    /// </summary>
    private readonly List<string> _told = [];

    private static CNetHandler Net => CNetHandler.s_Instance;

    public void Dispose()
    {
        _world.Dispose();
    }

    /// <summary>
    /// The number says how often the price may leave the purse in spite of two taps. Only "loseat"
    /// gives 0, because the request is lost before the world carries it out. In the other cases the
    /// world has done the deal, whether its answer is late, unheard or lost.
    /// </summary>
    [Theory]
    [InlineData("", 1)]
    [InlineData("late 15", 1)]
    [InlineData("unheard", 1)]
    [InlineData("loseafter", 1)]
    [InlineData("loseat", 0)]
    public void WhoeverPaysDoesSoOnceAndKnowsOfIt(string fault, int payments)
    {
        Visit.EnterWritten(_world);
        Net.Boxed.Add(box => _told.Add(box.Text));
        int forgotten = 0;
        Net.ChoiceLost.Add(() => forgotten++);
        _world.Answers.Run("gold 1000000");
        _world.Answers.Run($"give {Known.RuneOfSparks} 20");
        Hero hero = _world.World.Get<Field>().Heroes.Single();
        hero.Account.Diamonds = 5000;
        (int Request, Action Ask)[] deals =
        [
            (Protocol.CS_INVEN_ITEM_SLOT_EXPANSION_REQ, static () => Net.cs_inven_item_slot_expansion_req2(InvenSlotExpandType.ISET_DIA)),
            (Protocol.CS_RUNE_COMPOSE_REQ, static () => Net.cs_rune_compose_req(Known.RuneOfSparks, 2)),
            (Protocol.CS_STORE_BUY_REQ, static () => StorePurchases.Buy(CGameTable.StoreData.GetValue(Chest)!, 1)),
        ];
        foreach ((int request, Action ask) in deals)
        {
            Until(static () => !Net.IsAwaiting, "quiet");
            // The first round runs without a fault and gives the price to compare with. It mustn't
            // be 0, or one payment and none would look the same.
            long price = Pay(ask, "");
            Assert.NotEqual(0, price);
            _told.Clear();
            forgotten = 0;
            // A fault with a space, such as "late 15", is a whole command. The others get the
            // number of the request, so only this deal is hit.
            _world.Answers.Run(fault.Contains(' ', StringComparison.Ordinal) ? fault : $"{fault} {request}");
            // The request stands on both sides only to name the deal if the comparison fails.
            Assert.Equal((request, payments * price), (request, Pay(ask, fault)));
            // A fault has to bring exactly one message and one lost choice, and an undisturbed
            // deal brings neither. The wording checked below depends on whether the payment went
            // through.
            Assert.Equal(fault.Length == 0 ? (0, 0) : (1, 1), (_told.Count, forgotten));
            Assert.All(_told, told =>
                Assert.Contains(CLocalization.Format(payments == 0 ? "Deal_Now" : "Deal_Gone", ""), told, StringComparison.Ordinal));
        }

        // Returns what left gold and diamonds together, so the same sum serves deals in either
        // currency. The hero is looked up again before the second reading, because the player has
        // come back on a new line by then.
        long Pay(Action ask, string fault)
        {
            long before = hero.Character.Gold + hero.Account.Diamonds;
            Net.AskAndWait(ask);
            Net.AskAndWait(ask); // a second tap
            if (fault.Length > 0)
            {
                Until(static () => Net.Disconnected.Value, "the lost line");
                // Ends a delay once the line is lost. Otherwise the answers after the return would
                // be late, too.
                _world.Answers.Run("late 0");
                Until(() => _told.Count > 0, "the news");
            }
            Until(static () => !Net.IsAwaiting && !CLoading.Circle, "the end");
            hero = _world.World.Get<Field>().Heroes.Single();
            return before - hero.Character.Gold - hero.Account.Diamonds;
        }
    }

    /// <summary>After a lost answer, players were told the price, but not what they had bought.</summary>
    [Fact]
    public void WhatWasPaidForIsNamedThoughItsWindowHasGone()
    {
        const int CardByDiamonds = (int)Known.FerrySword, Helmet = 2;
        Visit.EnterWritten(_world);
        Net.Boxed.Add(box => _told.Add(box.Text));
        _world.World.Get<Field>().Heroes.Single().Account.Diamonds = 5000;
        CGameTable.SStoreBase pass = AttendanceHelper.PremiumGoods!;
        Net.cs_slot_enchant_info_req();
        // Each request is paired with the words that have to be in its message, be it a store
        // item, a card or the name of a slot.
        foreach ((Action ask, string thing) in ((Action, string)[])
        [
            (static () => Net.cs_inven_item_slot_expansion_req2(InvenSlotExpandType.ISET_DIA), CLocalization.GetValue("Deal_BagSlot")),
            (static () => Net.cs_premiumbuff_gacha_req(CardByDiamonds, 1), CLocalization.GetValue("Deal_FairCard")),
            (() => StorePurchases.Buy(pass, 1), pass.Item_Name),
            (static () => Net.cs_bingo_gacha_req(EBingoCostType.DIA, false), CLocalization.GetValue("Deal_Shirt")),
            (static () => Net.cs_pet_equip_parset_slot_open_req((int)CNetData.s_Instance.m_listMyPetInfo[0].m_nPetIdx),
                CLocalization.GetValue("Deal_OrbSet")),
            (static () => Net.cs_slot_enchant_req(Helmet, (int)Known.RainChisel),
                $"({CLocalization.GetValue(CGameTable.SlotCraft.GetValue(Helmet).Slot_Name)})"),
        ])
        {
            Until(static () => !Net.IsAwaiting, "quiet");
            _told.Clear();
            // With the delay, the answer is still on its way when LeaveAlone gives up the wait
            // after a short frame. The news then has to name the thing without its window. The
            // delay is taken back before the next deal.
            _world.Answers.Run("late 1");
            Net.AskAndWait(ask);
            Visit.Frame(_world, 0.05f);
            Net.LeaveAlone();
            Until(() => _told.Count > 0, thing);
            _world.Answers.Run("late 0");
            Assert.Contains(thing, _told[0], StringComparison.Ordinal);
        }
    }

    /// <summary>After a lost answer, players were only told about the gold.</summary>
    [Fact]
    public void WhatAGiftHasBroughtIsToldAfterALostAnswer()
    {
        // EmptiedPot is the row of the reward table whose buff is expected in the message. The
        // counter is set to 49 on the server, so a single gift reaches the point where this reward
        // is given.
        const uint SoupPot = 466, EmptiedPot = 2;
        Visit.EnterWritten(_world);
        Net.Boxed.Add(box => _told.Add(box.Text));
        _world.Answers.Run("gold 1000000");
        Hero hero = _world.World.Get<Field>().Heroes.Single();
        UseRequests.Teleport(hero,
            hero.Zone.Entities.OfType<Person>().Single(static person => person.Placement.Index == SoupPot).Position + Vector3.UnitX);
        _world.World.Accounts.Gifts[SoupPot] = 49; // the next gift empties the pot
        // Waits until the client knows of the added gold, so its arrival isn't mixed with what the
        // gift brings.
        Until(static () => !Net.IsAwaiting && Net.NetData.m_PropertyData.Gold > 1_000_000, "quiet");
        _world.Answers.Run($"unheard {Protocol.CS_NPC_EVENT_ACTION_REQ}");
        Net.AskAndWait(static () => Net.cs_npc_event_action_req(SoupPot, ERewardNpcSubType.RNST_DONATION_POT));
        Until(() => _told.Count > 0, "the news");
        Assert.Contains(CGameTable.BuffData.GetValue(CGameTable.NpcRewardInfo.GetValue(EmptiedPot).Reward_Buff).Name,
            Assert.Single(_told), StringComparison.Ordinal);
    }

    /// <summary>Cards that had been paid for disappeared after a quarter of an hour, and several looked like one.</summary>
    [Fact]
    public void LampsThatWerePaidForStillHangAfterAJourney()
    {
        const uint Willow = 467;
        Visit.EnterWritten(_world);
        _world.Answers.Run("gold 1000000");
        _world.Answers.Run("teleport 42,34");
        // The second gift waits for the first lamp. Each gift has to add one lamp, so the count
        // follows i.
        for (int i = 1; i <= 2; i++)
        {
            Until(static () => !Net.IsAwaiting, "quiet");
            Net.AskAndWait(static () => Net.cs_npc_event_action_req(Willow, ERewardNpcSubType.RNST_GIVING_TREE));
            Until(() => Lamps().Count == i, $"lamp {i}");
        }
        _world.Answers.Run("move 1");
        // The number of the map alone isn't enough: the map must also have started and its scene
        // must have finished loading, before the next command.
        Until(static () => Net.MapID == 1 && CMapManager.IsMapStart && !CSceneLoadManager.s_blLoading, "the other map");
        _world.Answers.Run("move 4");
        Until(static () => Net.MapID == 4 && CMapManager.IsMapStart && !CSceneLoadManager.s_blLoading, "the way back");
        _world.Answers.Run("teleport 42,34");
        Until(static () => Lamps().Count > 0, "the lamps");
        // The wait ends with the first lamp, so both have to hang there at once. Their places have
        // to differ as well, since two lamps in one place look like one.
        Assert.Equal(2, Lamps().Count);
        Assert.Distinct(Lamps());

        // Gives the local positions of the lamps below the tree, or an empty list while the tree
        // isn't in view.
        static List<Vector3> Lamps() =>
            [.. CResManager.s_Instance.FindNpcNormalBatchIndex(Willow)
                ?.Node.ActiveBelow<CInstFx>()
                .Select(static lamp => lamp.Node.LocalPosition) ?? []];
    }

    /// <summary>While the player wrote an application, the list of guilds changed, and another guild got it.</summary>
    [Fact]
    public void AGuildGetsTheLetterThatWasMeantForIt()
    {
        Visit.EnterWritten(_world);
        List<CNetData.CGuildData> guilds = [];
        Net.GuildsListed.Add(list => guilds = list.Guilds);
        CUIWindow window = CUIManager.s_Instance.OpenWindow(UI_UID.Guild)!;
        Until(() => guilds.Count > 0 && !Net.IsAwaiting, "the guilds");
        // Only guilds that decide on applications by hand take a letter. Two of them are needed,
        // one to write to and one to change the list to.
        CNetData.CGuildData[] open = [.. guilds.Where(static guild => guild.m_byJoinType == (byte)EGuildJoinType.MANUAL_JOIN).Take(2)];
        // The lists are raised by hand, with one guild each, so the window has a single row.
        // Waiting for its name makes sure that the button pressed next belongs to the first guild.
        Net.GuildsListed.Raise((false, [open[0]]));
        Until(() => Row() == open[0].m_GuildName, "the first");
        window.Node.ActiveBelow<UIButton>().First(static button => button.Node.Name == "m_JoinButton").Clicked.Raise();
        // The letter box is already open when the row changes to the second guild. If the letter
        // took its addressee from the list when it's sent, it would go to the wrong one.
        Net.GuildsListed.Raise((false, [open[1]]));
        Until(() => Row() == open[1].m_GuildName, "the second");
        CSearchMessageBox letter = CUIResources.s_Instance.SearchMessageBox;
        letter.Node.ActiveBelow<TextInput>()[0].Value = "Soup?";
        letter.Node.ActiveBelow<UIButton>().First(static button => button.Node.Name == "m_OkButton").Clicked.Raise();
        Until(() => _world.World.Guilds.All.Any(HasLetter), "the letter");
        Assert.Equal(open[0].m_nGuildUID, _world.World.Guilds.All.Single(HasLetter).Uid);

        string Row() => window.Node.ActiveBelow<Label>().FirstOrDefault(static label => label.Node.Name == "m_GuildNameText")?.Text ?? "";
        bool HasLetter(Guild guild) => guild.Applicants.Exists(static applicant => applicant.Uid == CNetData.s_Instance.MyPlayerID);
    }

    /// <summary>
    /// Each draw costs more than the last. After a lost answer, the old price and the old pet were shown, so players paid more
    /// than expected and kept another pet.
    /// </summary>
    [Fact]
    public void ADrawWhoseAnswerWasLostShowsThePetThatCame()
    {
        const uint Otter = 2;
        Visit.EnterWritten(_world);
        // The offer is put directly into the server's hero, with three draws and an end that is
        // still ahead, so the window has something to show.
        _world.World.Get<Field>().Heroes.Single().Character.PetOffers
            .Add(new PetOffer { Key = 1, Pet = Otter, Draws = 3, Until = ServerClock.Now + 1000 });
        List<CNetData.CPetRepickInfo> shown = [];
        Net.PetRepicksListed.Add(list => shown = list.Offers);
        CUIManager.s_Instance.OpenWindow(UI_UID.PetRepickPopup);
        Until(() => shown.Count > 0 && !Net.IsAwaiting, "the offer");
        _world.Answers.Run($"loseafter {Protocol.CS_PET_REPICK_REQ}");
        Net.AskAndWait(static () => Net.cs_pet_repick_req(1, Otter));
        // The draw was carried out and only its answer got lost. The window has to show another
        // pet and a count of 2 instead of 3, without being opened again.
        Until(() => shown[0].m_nPetIndex != Otter && shown[0].m_nRepickCount == 2, "the pet that came");
    }

    /// <summary>After a bid from the guild's fund, a message said that nothing had been spent.</summary>
    [Fact]
    public void WhatAGuildPaysIsToldToo()
    {
        Visit.EnterWritten(_world);
        CNetData data = Net.NetData;
        data.m_MyPlayer.m_nGuildUID = 702;
        data.m_GuildMyData.m_byGuildUserPosition = (byte)EGuildUserPosition.GUP_MASTER;
        data.m_PropertyData.GuildFund = 5000;
        // The snapshot is taken between two changes of the same data: 5000 - 3800 gives the
        // "1,200" that has to be told. Without a guild, its fund is left out of the comparison, so
        // leaving doesn't look like a loss of 3800.
        var before = Belongings.Now();
        data.m_PropertyData.GuildFund = 3800;
        Assert.Contains("1,200", before.GoneIn(Belongings.Now()), StringComparison.Ordinal);
        data.m_MyPlayer.m_nGuildUID = 0; // leaving the guild doesn't count as spending
        Assert.Empty(before.GoneIn(Belongings.Now()));
    }

    /// <summary>After a lost answer, the old price of the next level was shown.</summary>
    [Fact]
    public void ALevelWhoseAnswerWasLostShowsWhatTheNextOneCosts()
    {
        Visit.EnterWritten(_world);
        _world.Answers.Run($"give {Known.LanternResin} 50");
        CUIEmblem window = CUIManager.s_Instance.OpenWindow<CUIEmblem>()!;
        Until(static () => CNetData.s_Instance.m_DicEmblemData.Count > 0 && !Net.IsAwaiting, "the emblems");
        window.OpenView((int)CUIEmblem.EEmblemWindowTab.Enchant);
        var page = (CUIEmblemEnchantView)window.SelectView!;
        page.Choose(Known.WetBoot);
        Label price = page.Node.AllBelow<Label>().First(static label => label.Node.Name == "m_Text_MaterialCost");
        UIButton raise = page.Node.AllBelow<UIButton>().First(static button => button.Node.Name == "m_Button_Enchant");
        // The price is read only when the button can be used. An earlier text might still change
        // by itself, and the last wait would then end without a new level.
        Until(() => raise.Usable, "the button");
        string before = price.Text;
        _world.Answers.Run($"loseafter {Protocol.CS_EMBLEM_LEVELUP_REQ}");
        raise.Clicked.Raise();
        // The world has raised the level, so the price has to change although the answer never
        // came, and the button has to be usable again.
        Until(() => price.Text != before && raise.Usable, "the next price");
    }

    /// <summary>After a lost answer, the remaining copies were still chosen, so another press fused them, too.</summary>
    [Theory]
    [InlineData(Protocol.CS_EMBLEM_COMPOSE_REQ, (int)UI_UID.EmblemWindow, 3, "m_Button_Fusion")]
    [InlineData(Protocol.CS_RUNE_COMPOSE_REQ, (int)UI_UID.RuneWindow, 2, "reinforceButton")]
    public void WhatWasFusedUnheardIsChosenNoMore(int request, int window, int page, string button)
    {
        Visit.EnterWritten(_world);
        Net.Boxed.Add(box => _told.Add(box.Text));
        var opened = (CUIGroupWindow)CUIManager.s_Instance.OpenWindow((UI_UID)window)!;
        Until(static () => CNetData.s_Instance.m_DicEmblemData.Count > 0 && CNetData.s_Instance.RuneInventory.Count > 0 && !Net.IsAwaiting,
            "what is owned");
        opened.OpenView(page);
        // This is null in the emblem window, so the two windows can share one test. There the
        // copies are chosen with the automatic button instead, and a page without such a button
        // skips that step.
        var runes = opened.SelectView as CUIRuneEnchantView;
        runes?.SetRune(Known.RuneOfSparks);
        opened.Node.AllBelow<Button>().FirstOrDefault(static choose => choose.Node.Name == "m_Button_Auto")?.Clicked.Raise();
        Button fuse = opened.SelectView!.Node.AllBelow<Button>().First(found => found.Node.Name == button);
        Until(() => fuse.Usable, "the button");
        _world.Answers.Run($"loseafter {request}");
        fuse.Clicked.Raise();
        // For emblems the second part holds at once, as runes is null. For runes the page must
        // also have finished its run, which might keep the button unusable for another reason.
        Until(() => _told.Count > 0 && runes is not { IsRunning: true }, "the news");
        Visit.Frame(_world, 1);
        Visit.Frame(_world, 1); // gives the window time to be drawn
        // The button may only be usable while something is chosen, so this shows that the
        // remaining copies were let go.
        Assert.False(fuse.Usable);
    }

    /// <summary>After a lost answer, the window still showed the old price of an imprint, and a message said that nothing had been spent.</summary>
    [Fact]
    public void AnImprintWhoseAnswerWasLostIsToldAndOffersNoOldPrice()
    {
        Visit.EnterWritten(_world);
        Net.Boxed.Add(box => _told.Add(box.Text));
        // Using this item gives the points that an imprint costs. The window is opened only when
        // the client knows of them.
        Net.cs_item_use_req(
            CNetData.s_Instance.m_dicInvenItem.Values.First(static item => item.m_item_index == Known.StagTrack).m_item_uid, 1);
        Until(static () => CNetData.s_Instance.m_mySoulImprintPointInfoData.Exists(static points => points.m_nAvailablePoint > 0),
            "the points");
        CUIWindow window = CUIManager.s_Instance.OpenWindow(UI_UID.SoulImprintWindow)!;
        // Two buttons with similar names: the first leads to the imprint, the second carries it
        // out, and only the second request is lost.
        Press("m_Button_SoulImprint");
        _world.Answers.Run($"loseafter {Protocol.CS_SOUL_IMPRINT_REQ}");
        Press("m_Btn_SoulImprint");
        Until(() => _told.Count > 0, "the news");
        Assert.Contains(CLocalization.GetValue("Deal_ImprintPoints"), _told[0], StringComparison.Ordinal);
        // The button with the old price must no longer be shown. Only active buttons are searched,
        // so it may still exist while hidden.
        Assert.DoesNotContain(window.Node.ActiveBelow<Button>(), static button => button.Node.Name == "m_Btn_SoulImprint");

        void Press(string name) => window.Node.AllBelow<Button>().First(button => button.Node.Name == name).Clicked.Raise();
    }

    /// <summary>If one of several answers was lost, the storage still offered items that were already in the bag, and players weren't told about them.</summary>
    [Fact]
    public void WhoeverCollectsAllReadsWhatCameThoughAnAnswerWasLost()
    {
        Visit.EnterWritten(_world);
        Net.Boxed.Add(box => _told.Add(box.Text));
        _world.World.Get<Field>().Heroes.Single().Account.Diamonds = 5000;
        CGameTable.SStoreBase chest = CGameTable.StoreData.GetValue(Chest)!;
        CUIStoreStorage storage = CUIManager.s_Instance.OpenWindow<CUIStoreWindow>()!.StoreStorage;
        // Buys one at a time and waits for the count, so exactly three purchases are in the
        // storage before all are collected.
        for (int bought = 1; bought <= 3; bought++)
        {
            StorePurchases.Buy(chest, 1);
            Until(() => Net.PurchasesWaiting == bought && !Net.IsAwaiting, "the purchase");
        }
        storage.OpenPopup();
        Until(() => storage.IsExistStoreStorageList(Chest) && !Net.IsAwaiting, "the storage");
        Press(storage.Node, "m_btnTakeAll");
        Press(CUIResources.s_Instance.Node, "m_YesButton");
        // The count falls from 3 to 2 when the first item has been handed over. Only then is the
        // fault set, so it hits a later request of the same run.
        Until(static () => Net.PurchasesWaiting == 2, "the first one");
        _world.Answers.Run($"loseafter {Protocol.CS_SAFEBOX_GET_REQ}");
        Until(() => _told.Count > 0, "the news");
        Assert.Contains(CGameTable.ItemData.GetValue(chest.rewardData[0].Give_Reward_ID)!.Name, _told[0], StringComparison.Ordinal);
        // The page has to show as many slots as there are purchases waiting. A leftover slot would
        // offer something that's already in the bag.
        Assert.Equal(Net.PurchasesWaiting, storage.Node.ActiveBelow<CUIStoreStorageSlot>().Count());

        static void Press(Node window, string name) => window.AllBelow<Button>().First(button => button.Node.Name == name).Clicked.Raise();
    }

    /// <summary>"There's no ranking yet", it said, until the page was opened anew.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void APageThatOpensOnABadLineIsWholeOnceTheLineIsBack(bool down)
    {
        Visit.EnterWritten(_world);
        var window = (CUIGroupWindow)CUIManager.s_Instance.OpenWindow(UI_UID.Guild)!;
        Until(static () => !Net.IsAwaiting, "the guilds");
        // Either the line is down before the page opens, or it breaks at the very request for the
        // ranking. In the second case nothing is lost yet, so the next wait ends at once.
        _world.Answers.Run(down ? "cut" : $"loseafter {Protocol.CS_GUILD_RANK_LIST_REQ}");
        Until(() => !down || Net.Disconnected.Value, "the lost line");
        window.OpenView((int)CUIGuild_New.ETap.GuildRanking);
        // The page isn't opened again. The ranking has to come by itself when the line is back.
        Until(static () => CNetData.s_Instance.m_ListRankingData.Count > 0, "the ranking");
    }

    /// <summary>The page offered to sign up once more, the box stayed open, and a message said "You still have everything you had."</summary>
    [Fact]
    public void WhatMayHaveBeenDoneIsNamedAndNotOfferedAgain()
    {
        Visit.EnterWritten(_world);
        Net.Boxed.Add(box => _told.Add(box.Text));
        _world.Answers.Run("islets start");
        CUIWindow page = CUIManager.s_Instance.OpenWindow(UI_UID.OccupyWarWindow)!;
        CUIWindow box = CUIManager.s_Instance.OpenWindow(UI_UID.AutoPotionPopup)!;
        Button signUp = Named("btnJoinReq"), cancel = Named("btnJoinCancel");
        Until(() => signUp.Usable && !Net.IsAwaiting, "the button");
        _world.Answers.Run($"loseafter {Protocol.CS_OCCUPY_WAR_REQ_REQ}");
        // A press is acted out in two steps: the tap tells which button was touched, and the click
        // sends the request. The message takes the button's words from the tap, so the tap has to
        // come first.
        UIPointers.Tapped.Raise(new Tap(signUp.Node, TapEnd.Taken));
        Net.AskAndWait(signUp.Clicked.Raise);
        Until(() => _told.Count > 0, "the news");
        Assert.Contains(signUp.Node.GetBelow<Label>()!.Text, Assert.Single(_told), StringComparison.Ordinal);
        // The box that was open beside the page has to be closed. The page itself stays and has to
        // offer the way out of the war instead of another sign-up.
        Assert.False(box.IsVisible);
        Until(() => cancel.Usable && !signUp.Usable, "the sign-up");

        Button Named(string name) => page.Node.AllBelow<Button>().First(button => button.Node.Name == name);
    }

    /// <summary>Tabs that share a page didn't ask again, so the favourite that had just been chosen wasn't shown.</summary>
    [Fact]
    public void AFavouriteWhoseAnswerWasLostIsShown()
    {
        Visit.EnterWritten(_world);
        var window = (CUIGroupWindow)CUIManager.s_Instance.OpenWindow(UI_UID.Pet)!;
        Until(static () => CNetData.s_Instance.m_listMyPetInfo.Count > 0 && !Net.IsAwaiting, "the pets");
        // The favourites are a tab of a page that others use as well. It's opened before the fault
        // is set, so the list it first asks for doesn't have the favourite yet.
        window.OpenView((int)EPViewList.EP_BOOKMARKVIEW);
        Until(static () => !Net.IsAwaiting, "the favourites");
        _world.Answers.Run($"loseafter {Protocol.CS_PET_FAVORITE_REQ}");
        Net.cs_pet_favorite_req(CNetData.s_Instance.m_listMyPetInfo[0].m_nPetIdx, 1);
        // The favourite was put into slot 1 by the world, so it can only appear here if the client
        // asks for the list again.
        Until(static () => CNetData.s_Instance.GetSlotPetData(1) != null, "the favourite");
    }

    /// <summary>A card of the pairs game was called by the first sentence of its page.</summary>
    [Fact]
    public void AButtonWithoutWordsIsNotNamedAfterItsPage()
    {
        Visit.EnterWritten(_world);
        var window = (CUIGroupWindow)CUIManager.s_Instance.OpenWindow(UI_UID.EventWindow)!;
        window.OpenView((int)CUIEventWindow.EEventTap.Match);
        Until(static () => !Net.IsAwaiting, "the cards");
        // Hides the panel that lies over the cards before a game, so the tap is noted as it would
        // be in play.
        Node.Named("m_matchReadey")!.ActiveSelf = false; // as during a game
        PressedButton.Note(new Tap(window.SelectView!.Node.AllBelow<CUIEventMatchCardSlot>()[0].Node.GetBelow<UIButton>()!.Node, TapEnd.Taken));
        // A card has no words of its own. The name has to stay empty instead of being taken from a
        // label elsewhere on the page.
        Assert.Empty(PressedButton.Name);
    }

    /// <summary>The game still showed the room, and asked the player to leave it before they could open another one.</summary>
    [Fact]
    public void WhoHasLeftARoomIsNoLongerInIt()
    {
        const uint UnderTheHull = 1501;
        Visit.EnterWritten(_world);
        CUIManager.s_Instance.OpenWindow(UI_UID.StyleDungeon);
        Until(static () => !Net.IsAwaiting, "the dungeons");
        Net.cs_waitroom_create_req(new CNetData.STWaitRoomData { m_nMapIndex = UnderTheHull, m_nAutoPlayerCount = 2 });
        // The world has to confirm the room first. Without this wait, the last condition would
        // hold from the start.
        Until(StyleDungeonHelper.InWaitingRoom, "the room");
        _world.Answers.Run($"loseafter {Protocol.CS_WAITROOM_LEAVE_REQ}");
        StyleDungeonHelper.ExitRoom();
        // Waits for the loss first, so the room has to vanish on a line that broke before the
        // answer to the leaving came.
        Until(static () => Net.Disconnected.Value, "the lost line");
        Until(static () => !StyleDungeonHelper.InWaitingRoom(), "the way out");
    }

    /// <summary>Both the page and the game itself asked. The second question came too soon for the auction, which refused it.</summary>
    [Theory]
    [InlineData((int)UI_UID.Auction, Protocol.CS_AUCTION_LIST_REQ)]
    [InlineData((int)UI_UID.Post, Protocol.CS_POST_BOX_LIST_REQ)]
    [InlineData((int)UI_UID.Dungeon, Protocol.CS_PLAYER_MAP_LIMIT_LIST_REQ)]
    public void AfterALostLineEachListIsAskedForOnce(int window, int request)
    {
        Visit.EnterWritten(_world);
        Until(static () => !Net.IsAwaiting, "quiet");
        _world.Answers.Run($"loseat {request}");
        CUIManager.s_Instance.OpenWindow((UI_UID)window);
        Until(static () => Net.Disconnected.Value, "the lost line");
        // Counting starts only when the line is lost, so the request that broke it isn't included.
        int asked = 0;
        CConnector.Sent.Add(Count);
        Until(static () => !Net.Disconnected.Value, "the line");
        // Ten frames of half a second give five seconds in which a second question would show
        // itself. None at all would be wrong as well, because the list was never answered.
        for (int second = 0; second < 10; second++)
        {
            Visit.Frame(_world, 0.5f);
        }
        // Sent is static and would go on calling this test's listener. Count is a named function
        // so that the same one can be taken off again.
        CConnector.Sent.Remove(Count);
        Assert.Equal(1, asked);

        void Count(int sent) => asked += sent == request ? 1 : 0;
    }

    /// <summary>The page still asked which effect to keep, though the world had taken the new one. Nobody told which one it was.</summary>
    [Fact]
    public void AChoiceThatWasMadeUnheardIsToldAndNotAskedAgain()
    {
        Visit.EnterWritten(_world);
        Net.Boxed.Add(box => _told.Add(box.Text));
        _world.World.Get<Field>().Heroes.Single().Account.Diamonds = 5000;
        var window = (CUISoulStoneWindow)CUIManager.s_Instance.OpenWindow(UI_UID.SoulStone)!;
        window.OpenView((int)CUISoulStoneView.ETab.ENGRAVE);
        // Chooses stones that the window accepts, one of each type, up to the number that an
        // engraving takes.
        Net.cs_stone_engrave_regrant_req(0, [.. CNetData.s_Instance.m_dicInvenItem.Values
            .Where(window.VisibleCheck)
            .DistinctBy(static stone => CSoulStoneHelper.GetStoneType(stone.m_item_index))
            .Take(CSoulStoneHelper.MAX_ENGRAVED_MATERIAL_COUNT)
            .Select(static stone => stone.m_item_uid)]);
        Until(() => Take() != null, "the offer");
        // The offer is kept before the choice is confirmed, since its effects are needed
        // afterwards to check the words of the message.
        CNetData.StStoneEngrave offer = CNetData.s_Instance.StoneEngrave.Offered!.Value;
        _world.Answers.Run($"loseafter {Protocol.CS_STONE_ENGRAVE_REGRANT_CONFIRM_REQ}");
        Net.AskAndWait(Take()!.Clicked.Raise);
        Until(() => _told.Count > 0, "the news");
        Assert.Contains(CSoulStoneHelper.LineText(offer.m_nStoneEffectIdx, offer.m_nEngraveEffectIdx), _told[0],
            StringComparison.Ordinal);
        // The button that takes the new effect must be gone, or the choice would be offered a
        // second time.
        Assert.Null(Take());

        Button? Take() => window.Node.ActiveBelow<Button>().FirstOrDefault(static button => button.Node.Name == "changeButton");
    }

    /// <summary>The next level seemed to need nothing: what had been given for the last one still counted.</summary>
    [Fact]
    public void AForceThatRoseUnheardNeedsNewMaterials()
    {
        CNetData.ForceContainer forces = new();
        // The same level is reported twice before it rises. A list that brings no change has to
        // keep the materials given so far; only the step from 1 to 2 uses them up.
        forces.GetForceData([new() { ForceType = EForceType.FightingSpirit, Level = 1 }]);
        forces.PromotionMaterials[EForceType.FightingSpirit] = [Known.RiverClay];
        forces.GetForceData([new() { ForceType = EForceType.FightingSpirit, Level = 1 }]);
        Assert.Contains(Known.RiverClay, forces.PromotionMaterials[EForceType.FightingSpirit]);
        forces.GetForceData([new() { ForceType = EForceType.FightingSpirit, Level = 2 }]);
        Assert.DoesNotContain(Known.RiverClay, forces.PromotionMaterials[EForceType.FightingSpirit]);
    }

    /// <summary>"From +2 to +2", the window offered next, and the world refused.</summary>
    [Fact]
    public void ALevelThatWasReachedUnheardIsNoGoalAnyMore()
    {
        Visit.EnterWritten(_world);
        Net.Boxed.Add(box => _told.Add(box.Text));
        _world.Answers.Run($"give {Known.TemperingScroll} 5");
        _world.Answers.Run($"give {Known.FerrySword}");
        CUIEnchant window = CUIManager.s_Instance.OpenWindow<CUIEnchant>()!;
        // All five scrolls and the sword have to be in the bag, as the commands reach the client
        // only after a while.
        Until(static () => Find(Known.TemperingScroll) is { m_cCnt: > 4 } && Find(Known.FerrySword) != null, "the things");
        window.SetEnchantItemSlot(Find(Known.FerrySword)!);
        window.SetMaterial(Find(Known.TemperingScroll));
        Press("m_btnSafeMaxBefore");
        _world.Answers.Run($"loseafter {Protocol.CS_ITEM_ENCHANT_SAFE_REQ}");
        Press("m_btnEnchant");
        Until(() => _told.Count > 0, "the news");
        Visit.Frame(_world, 1); // gives the window time to be drawn
        Label next = window.Node.ActiveBelow<Label>().First(static label => label.Node.Name == "m_txtEnchantNext");
        // The power is read after the news and so includes the levels just gained. With a sword at
        // +2, the window has to offer +3.
        Assert.Contains($"+{Find(Known.FerrySword)!.m_cPower + 1}", next.Text, StringComparison.Ordinal);

        // Looks only at things that aren't worn, so a sword of the same kind in the hero's hand
        // isn't taken by mistake.
        static CNetData.CItemData? Find(uint item) =>
            CNetData.s_Instance.m_dicInvenItem.Values
                .FirstOrDefault(thing => thing.m_item_index == item && thing.m_eEquipSlot == EItemEquipSlot.IES_NONE);

        void Press(string name) => window.Node.AllBelow<Button>().First(button => button.Node.Name == name).Clicked.Raise();
    }

    /// <summary>The figure in the bag still wore what had been taken off.</summary>
    [Fact]
    public void TheFigureWearsWhatWasPutOnUnheard()
    {
        Visit.EnterWritten(_world);
        CNetData.CItemData coat = CNetData.s_Instance.m_dicInvenItem.Values.First(static item => item.m_item_index == Known.TideCuirass);
        ulong shown = 0;
        // Notes what the player wears at the moment of the event. The wait below only ends if the
        // event is raised after the equipment has been brought up to date; a change without an
        // event isn't enough.
        Net.LookChanged.Add(() => shown = CNetData.s_Instance.m_MyPlayer.EquipItemList[(int)EItemEquipSlot.IES_UPPER]);
        _world.Answers.Run($"loseafter {Protocol.CS_ITEM_EQUIP_REQ}");
        Net.cs_item_equip_req((int)EItemEquipSlot.IES_UPPER, coat.m_item_uid);
        Until(() => shown == coat.m_item_uid, "the new look");
    }

    /// <summary>A soul that had risen and a pet that had transcended looked like failed tries.</summary>
    [Fact]
    public void WhatCouldHaveFailedIsToldWithItsGrade()
    {
        Visit.EnterWritten(_world);
        CNetData.CItemData thing = CNetData.s_Instance.m_dicInvenItem.Values.First();
        thing.m_bSoulEnchant = 1;
        var moth = new CNetData.CPetDataNet { m_nPetIdx = Known.CandleMoth, m_nCnt = 1 };
        CNetData.s_Instance.m_listMyPetInfo.Add(moth);
        // The thing and the moth are changed in place after this. The snapshot must hold the old
        // values and not just the same objects, or there would be no difference to tell.
        var before = Belongings.Now();
        thing.m_bSoulEnchant = 2;
        // The entry at index 1 is told with the number 2. Each of the two changes has to be named
        // with its grade, as otherwise a success reads like a failed try.
        moth.m_ListTranscend[1] = 1;
        string came = Belongings.Now().NewSince(before);
        Assert.Contains(CLocalization.Format("Deal_Soul", 2), came, StringComparison.Ordinal);
        Assert.Contains(CLocalization.Format("Pet_Transcend", 2), came, StringComparison.Ordinal);
    }

    /// <summary>Whoever founded a guild on a line that broke got a title for it, and never heard of it.</summary>
    [Fact]
    public void TitlesAreToldToo()
    {
        Visit.EnterWritten(_world);
        var before = Belongings.Now();
        // Any title will do that the player doesn't have yet. It's written straight into the
        // client's data, between two snapshots.
        uint title = CGameTable.TitleData.GetKeyList().First(static title => !CNetData.s_Instance.TitleData.m_dicTitle.ContainsKey(title));
        CNetData.s_Instance.TitleData.m_dicTitle[title] = new CNetData.StTitle { m_nTitleIndex = title };
        Assert.Contains(TitleHelper.GetTitleNameWithColor(title), Belongings.Now().NewSince(before), StringComparison.Ordinal);
    }

    /// <summary>"Gone: Sail Patch", it said, though the patch lay in the storage.</summary>
    [Fact]
    public void WhatWasOnlyMovedIsntGone()
    {
        Visit.EnterWritten(_world);
        CNetData data = CNetData.s_Instance;
        data.StorageMaxCount = 10;
        CNetData.CItemData stored = data.m_dicInvenItem.Values.First(static item => item.m_item_index == Known.LadleStaff);
        CNetData.CItemData sword = data.m_dicInvenItem.Values.First(static item => item.m_item_index == Known.FerrySword);
        CNetData.RuneItem rune = data.RuneInventory.Values.First();
        var before = Belongings.Now();
        data.RemoveInventoryItem(stored.m_item_uid);
        // At first the staff is in neither bag nor storage and does count as gone. This shows that
        // the empty result further down comes from finding it in the storage.
        Assert.Contains(ItemMake.NameOf(stored.m_item_index, 0, soul: false), before.GoneIn(Belongings.Now()), StringComparison.Ordinal);
        data.AddorUpdateStorage(stored);
        // The rune goes from the pile into a slot of the sword: one less in the bag, one more in
        // the sword. The sum stays the same, so nothing is gone.
        rune.amount--;
        sword.runeIndexArray[1] = rune.index;
        Assert.Empty(before.GoneIn(Belongings.Now()));
        data.AddInventoryItem(stored); // another one of its kind
        // With room for 0 things, the storage counts as not yet known. When it becomes known
        // again, what lies in it was there all along and mustn't be told as new.
        data.StorageMaxCount = 0;
        var unseen = Belongings.Now();
        data.StorageMaxCount = 10;
        Assert.Empty(Belongings.Now().NewSince(unseen));
    }

    /// <summary>Whoever closed the storage before the line was back read that the stored item was gone.</summary>
    [Fact]
    public void WhatWasStoredInAHurryIsntGone()
    {
        const int Saem = 424;
        Visit.EnterWritten(_world);
        Net.Boxed.Add(box => _told.Add(box.Text));
        _world.Answers.Run("teleport 37,24");
        Until(static () => CResManager.s_Instance.FindNpcNormalBatchIndex(Saem) != null && !Net.IsAwaiting, "the keeper");
        var storage = (CUIStorage)CUIManager.s_Instance.CreateWindow(UI_UID.Storage, visible: false)!;
        // The storage window is made but not shown, and gets its keeper by hand. The shelves have
        // to be known before the deposit, so that the comparison has something to start from.
        storage.SetStorage(Saem, default);
        Until(static () => !Net.IsAwaiting, "the shelves");
        CNetData.CItemData staff = CNetData.s_Instance.m_dicInvenItem.Values.First(static item => item.m_item_index == Known.LadleStaff);
        storage.OnEventBaseSlotClick(CUIInven.Present!.GetSlot(staff.m_item_uid)!, false, CUISlotBase.EventType.EvT_Inventory);
        _world.Answers.Run($"loseafter {Protocol.CS_WAREHOUSE_DEPOSIT_REQ}");
        storage.Node.ActiveBelow<UIButton>().First(static button => button.Node.Name == "m_btnDeposit").Clicked.Raise();
        // The window is closed before any answer, so it can't ask for the shelves after the loss.
        // The client has to do that without it, or the staff would be missing from both places.
        storage.Close();
        Until(() => _told.Count > 0, "the news");
        Assert.DoesNotContain(ItemMake.NameOf(staff.m_item_index, 0, soul: false), Assert.Single(_told), StringComparison.Ordinal);
        Assert.Contains(staff.m_item_uid, CNetData.s_Instance.m_dicStorageItem.Keys);

        var before = Belongings.Now();
        _world.Answers.Run("teleport 11,40");
        // The hero has to be far from the keeper before the list is asked for. A refusal must not
        // empty the known shelves, as everything in them would then be told as gone.
        Until(static () => CActorMyPlayer.s_Instance.Node.Position.X < 20, "another place");
        Net.cs_warehouse_list_req(Saem); // refused, as she is too far away
        Until(static () => !Net.IsAwaiting, "the answer");
        Assert.Empty(before.GoneIn(Belongings.Now()));
    }

    [Fact]
    public void WhatWasSavedInAHurryIsToldWithTheSavings()
    {
        Visit.EnterWritten(_world);
        Net.Boxed.Add(box => _told.Add(box.Text));
        Net.cs_user_bank_Info_req();
        // The savings have to be known before the deposit, or there would be nothing to compare
        // the new sum with.
        Until(static () => CNetData.s_Instance.IsBankKnown && !Net.IsAwaiting, "the savings");
        _world.Answers.Run($"loseafter {Protocol.CS_USER_BANK_DEPOSIT_REQ}");
        Net.AskAndWait(static () => Net.cs_user_bank_deposit_req(1000));
        Until(() => _told.Count > 0, "the news");
        // The gold has only changed its place, so the message has to have a part about what came,
        // which here is the savings.
        Assert.Contains(CLocalization.Format("Deal_Came", ""), Assert.Single(_told), StringComparison.Ordinal);
    }

    /// <summary>After a run of five tries, the player read only what the last one had cost.</summary>
    [Fact]
    public void AnAutomaticRunIsToldAsAWhole()
    {
        const int Tries = 3;
        long gold = GoldBesideRunes();
        // The tries share this variable by reference. It is null before the first one and ties the
        // later ones to it, so they count as a single run.
        OpenRequest? first = null;
        for (int at = 1; at <= Tries; at++)
        {
            if (at == Tries)
            {
                // Only the last answer is lost; the tries before it are heard as usual. The
                // message still has to name the gold for all three.
                _world.Answers.Run($"loseafter {Protocol.CS_RUNE_COMPOSE_REQ}");
            }
            OpenRequest? request = Net.WatchNext(ref first, static () => Net.cs_rune_compose_req(Known.RuneOfSparks, 2));
            Until(() => !request!.IsUnderWay, "the answer");
        }
        ReadsWhatWasPaid(gold);
    }

    /// <summary>If the line broke between two of several purchases, their window closed without a word.</summary>
    [Fact]
    public void ASeriesIsToldThoughTheLineBreaksBetweenItsRequests()
    {
        long gold = GoldBesideRunes();
        // The belongings are noted and awaited before the first request. They outlast each single
        // request, so a break between two of them still has something to compare with.
        Net.Hold(Belongings.Now()).Await();
        OpenRequest? request = Net.Watch(static () => Net.cs_rune_compose_req(Known.RuneOfSparks, 2));
        Until(() => !request!.IsUnderWay, "the answer");
        // Cuts the line while no request is under way. What the first one cost has to be told
        // nevertheless.
        _world.Answers.Run("cut");
        ReadsWhatWasPaid(gold);
    }

    /// <summary>Enters with runes that can be fused, and returns the gold before that.</summary>
    private long GoldBesideRunes()
    {
        Visit.EnterWritten(_world);
        Net.Boxed.Add(box => _told.Add(box.Text));
        _world.Answers.Run($"give {Known.RuneOfSparks} 20");
        // The client has to know of the runes before the gold is read, so that the sum belongs to
        // a quiet state.
        Until(static () => CNetData.s_Instance.GetRuneCount(Known.RuneOfSparks) >= 20 && !Net.IsAwaiting, "the runes");
        return CNetData.s_Instance.m_PropertyData.Gold;
    }

    private void ReadsWhatWasPaid(long gold)
    {
        Until(() => _told.Count > 0, "the news");
        // The price isn't fixed here but taken from the gold before the whole series and the gold
        // after it. A message about the last step alone would name a smaller sum and fail. There
        // must also be just one message, not one for each step.
        long paid = gold - CNetData.s_Instance.m_PropertyData.Gold;
        Assert.Contains($"{paid:N0} {Propert.Name(EPropertType.GOLD)}", Assert.Single(_told), StringComparison.Ordinal);
    }

    /// <summary>When the line broke at the fourth of several rewards, only the chat behind the window told what had come.</summary>
    [Fact]
    public void AllRequestsOfAPressAreAwaited()
    {
        Visit.EnterWritten(_world);
        Net.Boxed.Add(box => _told.Add(box.Text));
        CNetData.CItemData coat = CNetData.s_Instance.m_dicInvenItem.Values.First(static item => item.m_item_index == Known.TideCuirass);
        OpenRequest? first = null;
        Net.WatchNext(ref first, () => Net.cs_item_equip_req((int)EItemEquipSlot.IES_UPPER, coat.m_item_uid));
        // Await is called for the first request only. The second one joins it through the same
        // variable and must be awaited as well, or its loss would bring no message.
        first!.Await();
        // The fault waits for the first answer, so it's the second request of the press whose
        // answer is lost.
        Until(() => !first.IsUnderWay, "the first answer");
        _world.Answers.Run($"loseafter {Protocol.CS_ITEM_UNEQUIP_REQ}");
        Net.WatchNext(ref first, static () => Net.cs_item_unequip_req((int)EItemEquipSlot.IES_UPPER));
        Until(() => _told.Count > 0, "the news");
    }

    /// <summary>
    /// Runs frames of this test's world until the condition holds. The second argument names what
    /// is being waited for.
    /// </summary>
    private void Until(Func<bool> holds, string what) => Visit.Until(_world, holds, what);
}
