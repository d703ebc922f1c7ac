using Tiv.Content;
using Tiv.Content.Maps;

namespace Tiv;

public sealed partial class DisplayTests
{
    /// <summary>After declining a journey, the player was asked again at once, or the character stopped hunting.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoeverDeclinesAJourneyGoesOnHunting(bool isNew)
    {
        Begin();
        Follow(Known.AnHourAtTheMill, isNew ? EQuestState.QS_NEW : EQuestState.QS_ING);
        _me.Hunt();
        if (isNew)
        {
            _me.Pursue(new Pursuit.Quest(CQuestManager.s_Instance.FindQuestData(Known.AnHourAtTheMill)!));
            CQuestManager.s_Instance.ShowQuestAgreePopup(Known.AnHourAtTheMill);
            Press(CUIManager.s_Instance.GetWindow(UI_UID.QuestAgreePopup)!, "m_YesButton");
            Follow(Known.AnHourAtTheMill);
        }
        CQuestManager.s_Instance.StartQuest(Known.AnHourAtTheMill);
        Assert.True(CMessageBox.isVisible);
        CUIResources.s_Instance.MessageBox.OnCloseButton();
        Assert.IsType<Pursuit.Hunt>(_me.Pursuit);
    }

    /// <summary>Otherwise the second confirmation would be paid for, too.</summary>
    [Fact]
    public void AJourneyForAQuestIsAskedForOnce()
    {
        Begin();
        _data.m_PropertyData.Gold = 1000;
        CQuestManager quests = CQuestManager.s_Instance;
        Follow(Known.AnHourAtTheMill);
        quests.QuestMoveWarp(Known.AnHourAtTheMill, (uint)EQuestState.QS_ING);
        Assert.True(CMessageBox.isVisible);
        Press(CUIResources.s_Instance.MessageBox, "m_YesButton");
        Assert.False(CMessageBox.isVisible);
    }

    /// <summary>Players who had paid for a journey to the creatures of a quest were led away from there to another quest's character.</summary>
    [Fact]
    public void WhoeverPaysForAHuntIsNotLedAwayFromIt()
    {
        const uint FrogPuddles = 14;
        Begin();
        _data.m_PropertyData.Gold = 1000;
        Follow(Known.BarleyCounts, EQuestState.QS_COMPLETE);
        CQuestManager.s_Instance.StartQuest(Known.BarleyCounts);
        CMessageBox.CloseLatestPopup(); // closes the quest's own question about a journey
        QuestTravel.Ask(CGameTable.WarpData.GetValue(FrogPuddles)!);
        Assert.True(CQuestManager.Pursued != null);
        Press(CUIResources.s_Instance.MessageBox, "m_YesButton");
        Assert.False(CQuestManager.Pursued != null);
    }

    /// <summary>Each conversation listed all steps at once, and nothing showed what to press.</summary>
    [Fact]
    public void ALessonTellsTheOpenStepOnly()
    {
        Begin();
        Follow(Known.PageNine, EQuestState.QS_ING);
        Assert.Equal("", Told()); // neither the skill book nor the skill is there
        _data.PostCount = 1;
        Assert.Equal(CLocalization.GetValue("Lesson_Menu"), Told()); // leads to the mail, because the book didn't fit into the bag
        _data.m_dicSkillList[Known.PlayerSkillMarshWind] = new CNetData.stSKillCooltime();
        Assert.Equal(CLocalization.GetValue("Lesson_Menu"), Told());
        CUIManager.s_Instance.OpenWindow(UI_UID.MainMenu);
        Assert.Equal(CLocalization.GetValue("Lesson_Skills"), Told());
        CUIManager.s_Instance.OpenWindow(UI_UID.Skill);
        Assert.Equal(CLocalization.GetValue("Lesson_Skill"), Told());
        Node skill = CUIManager.s_Instance.GetWindow(UI_UID.Skill)!.Node.ActiveBelow<UIBox>()
            .Find(static part => part.Node.Name == $"Skill{Known.PlayerSkillMarshWind}")!.Node;
        (skill.Get<UIGroup>() ?? skill.Add<UIGroup>()).Alpha = 0;
        Assert.Equal("", Told()); // the page is still waiting for an answer
    }

    /// <summary>While the bag was open, the lesson highlighted a quick slot. A press there only filled it instead of using the item.</summary>
    [Fact]
    public void WhatALessonLightsCanBePressed()
    {
        Begin();
        _data.m_MyPlayer.m_byInvenMax = 40;
        EQuestMissionType[] taught = [EQuestMissionType.QMT_ITEM_EQUIP, EQuestMissionType.QMT_ITEM_USE,
            EQuestMissionType.QMT_SKILL, EQuestMissionType.QMT_PET_SUMMON_CNT,
            EQuestMissionType.QMT_ENCHANT_ITEM, EQuestMissionType.QMT_MAKE_ITEM];
        (uint Key, CGameTable.SQuestData Row)[] quests = [.. CGameTable.QuestData.GetKeyList()
            .Select(static key => (key, CGameTable.QuestData.GetValue(key)))
            .Where(quest => taught.Contains(quest.Item2.Mission_Type))];
        uint weapon = CGameTable.ItemData.GetKeyList()
            .First(static key => CGameTable.ItemData.GetValue(key) is { Equip_Slot: EItemEquipSlot.IES_WEAPON } row && row.IsUseClass());
        uint card = CGameTable.ItemData.GetKeyList()
            .First(static key => CGameTable.ItemData.GetValue(key)?.ItemSubType == EItemSubType.ICT_PET_CARD);
        uint[] things = [weapon, card, Known.TemperingScroll,
            .. quests.Where(static quest => quest.Row.Mission_Type == EQuestMissionType.QMT_ITEM_USE)
                .Select(static quest => quest.Row.Mission_Clear_Id)];
        for (int i = 0; i < things.Length; i++)
        {
            _data.AddInventoryItem(Thing(70 + (ulong)i, things[i]));
            Put(4 + i, QuickSlotButton.ESlotType.ST_ITEM, things[i]);
        }
        int lit = 0;
        foreach ((uint quest, CGameTable.SQuestData row) in quests)
        {
            if (row.Mission_Type == EQuestMissionType.QMT_SKILL)
            {
                _data.m_dicSkillList[row.Mission_Clear_Id] = new CNetData.stSKillCooltime();
                Put(0, QuickSlotButton.ESlotType.ST_SKILL, row.Mission_Clear_Id);
            }
            Follow(quest);
            foreach (UI_UID open in (UI_UID[])[UI_UID.None, UI_UID.MainMenu, UI_UID.Equip, UI_UID.Skill, UI_UID.Pet, UI_UID.Enchant])
            {
                CUIWindow? window = open == UI_UID.None ? null : CUIManager.s_Instance.OpenWindow(open);
                string words = Told();
                if (words.Length > 0)
                {
                    lit++;
                    Node pressed = UIPointers.TakerOf(UIPointers.TopAt(Node.Named("m_Glow")!.Get<UIBox>()!.ScreenMiddle))!;
                    Assert.True(pressed.Get<QuickSlotButton>() == null || _display.UIQuickSlotManager.Owner == UI_UID.MainHUD,
                        $"{row.Sub_Category_Name}, {open}: \"{words}\" lights {pressed.Path}");
                }
                window?.Close();
            }
        }
        Assert.InRange(lit, quests.Length, int.MaxValue);
    }

    /// <summary>The lesson about crafting highlighted an item that costs diamonds, because its page was the last one shown.</summary>
    [Fact]
    public void ALessonLeadsToWhatCostsGold()
    {
        Begin();
        CUIWindow making = CUIManager.s_Instance.OpenWindow(UI_UID.ItemMake)!;
        Toggle[] pages = [.. making.Node.ActiveBelow<Toggle>().Where(static page => page.Node.Name == "topToggleGroup")];
        pages[1].On = true;
        Follow(Known.ALighterBag);
        Assert.Equal(CLocalization.GetValue("Lesson_Thing"), Told());
        Assert.Same(pages[0].Node, UIPointers.TakerOf(UIPointers.TopAt(Node.Named("m_Glow")!.Get<UIBox>()!.ScreenMiddle)));
    }

    /// <summary>
    /// The text of a lesson came back after each fight, and during fights against great creatures. It also asked players to close
    /// a bag that they had opened for something else.
    /// </summary>
    [Fact]
    public void ALessonThatIsPutOffIsQuietUntilItsQuestIsPressed()
    {
        Begin();
        Follow(Known.ALighterBag);
        for (int calls = 0; calls < 2; calls++)
        {
            Assert.Equal(CLocalization.GetValue("Lesson_Menu"), Told());
            WorldFixture.Run(4);
            CUIWindow bag = CUIManager.s_Instance.OpenWindow(UI_UID.Equip)!;
            Assert.Equal("", Told());
            bag.Close();
        }
        Assert.Equal("", Told());
        CQuestManager.s_Instance.Press(Known.ALighterBag);
        CUIManager.s_Instance.CloseWindow(UI_UID.QuestDialogue);
        Assert.Equal(CLocalization.GetValue("Lesson_Menu"), Told());
        CUIManager.s_Instance.PutOffLesson(Known.ALighterBag);
        Assert.Equal("", Told());
        CUIManager.s_Instance.TeachAnew(Known.ALighterBag);
        Assert.Equal(CLocalization.GetValue("Lesson_Menu"), Told());
        WorldFixture.Rename(CGameTable.MapData.GetKeyList()
            .First(static map => CGameTable.MapData.GetValue(map).MapType == EMapType.MT_WORLDBOSS));
        Assert.Equal("", Told());
    }

    /// <summary>While a new level was announced, a press on a quest seemed to do nothing, and the second press stopped it again.</summary>
    [Fact]
    public void APressedQuestDoesNotWaitForTheEndOfGreatNews()
    {
        Begin();
        Follow(Known.ALighterBag);
        for (int times = 0; times < 2; times++)
        {
            CNetHandler.s_Instance.SkillLearnt.Raise(1);
            WorldFixture.Run(0.2f);
            Assert.True(CUIManager.s_Instance.IsWindowInUse);
            CQuestManager.s_Instance.Press(Known.ALighterBag);
            CUIManager.s_Instance.CloseWindow(UI_UID.QuestDialogue);
            Assert.False(CUIManager.s_Instance.IsWindowInUse);
            WorldFixture.Run(6);
        }
    }

    /// <summary>If players had already received the pet before the quest asked for it, nothing showed how to call it.</summary>
    [Fact]
    public void ALessonLeadsToAPetThatIsAtHome()
    {
        Begin();
        _data.m_listMyPetInfo.Add(new CNetData.CPetDataNet { m_nPetIdx = Known.MittenNewt, m_nCnt = 1 });
        Follow(Known.SomethingFollowedYou, EQuestState.QS_ING);
        Assert.Equal(CLocalization.GetValue("Lesson_Menu"), Told());
        CUIManager.s_Instance.OpenWindow(UI_UID.Pet);
        Assert.Equal(CLocalization.GetValue("Lesson_Call"), Told());
    }

    /// <summary>After closing the new pet's card, players were back in the bag, and nothing explained how to call the pet.</summary>
    [Fact]
    public void ALessonLeadsOutOfTheBagToANewPet()
    {
        Begin();
        _data.AddInventoryItem(Thing(70, Known.WarmBasket));
        Follow(Known.SomethingFollowedYou, EQuestState.QS_ING);
        CUIManager.s_Instance.OpenWindow(UI_UID.Equip);
        Assert.NotEqual("", Told());
        WorldFixture.Run(4);
        _data.SetPetCount(Known.MittenNewt, 1);
        CNetHandler.s_Instance.PetCameOutOfBasket.Raise(Known.MittenNewt);
        WorldFixture.Run(1);
        CUIManager.s_Instance.CloseWindow(UI_UID.BasketPet);
        WorldFixture.Run(1);
        Assert.Equal(CLocalization.GetValue("Lesson_Close"), Told());
    }

    /// <summary>Nothing told players to use a skill book, or to put a new skill on a quick slot.</summary>
    [Fact]
    public void ANewSkillIsLedToItsQuickSlot()
    {
        Begin();
        _data.m_MyPlayer.m_bClass = (byte)EPlayerClass.PC_WARRIOR;
        _data.m_MyPlayer.m_bLevel = 1;
        _data.AddInventoryItem(Thing(70, Known.LessonHeaveHo));
        Assert.Equal(CLocalization.GetValue("Lesson_NewBook"), Told());
        _data.m_dicSkillList[Known.HeaveHo] = new CNetData.stSKillCooltime(0, IsNew: true);
        Assert.Equal(CLocalization.GetValue("Lesson_NewSkill"), Told());
        for (int slot = 0; slot < 4; slot++)
        {
            Put(slot, QuickSlotButton.ESlotType.ST_SKILL, 101);
        }
        Assert.Equal("", Told()); // all slots are taken, and nobody has to give up another skill
        _data.QuickSlots.Remove(2);
        Assert.Equal(CLocalization.GetValue("Lesson_NewSkill"), Told());
        CUISkill window = CUIManager.s_Instance.OpenWindow<CUISkill>()!;
        Assert.Equal(CLocalization.GetValue("Lesson_Skill"), Told()); // the window opens at the skills that the player has
        window.OpenView((int)CUISkill.ETap.SkillCommon);
        Assert.Equal(CLocalization.GetValue("Lesson_Thing"), Told());
        window.OpenView((int)CUISkill.ETap.SkillPrivate);
        window.Close();
        Assert.Equal("", Told()); // the player has seen the skill, so the lesson is over
    }

    /// <summary>Players didn't use their stat points, because only a red dot in the menu pointed to them.</summary>
    [Fact]
    public void TheFirstPointsAreLedToTheStats()
    {
        Begin();
        CNetData.CPlayerGameData me = _data.m_MyPlayer;
        me.m_bClass = (byte)EPlayerClass.PC_WARRIOR;
        me.m_bLevel = 2;
        me.m_cAP = 3;
        me.m_cStr = me.m_cCon = me.m_cDex = me.m_cInt = me.m_cWiz = 10;
        Assert.Equal(CLocalization.GetValue("Lesson_NewPoints"), Told());
        CUIManager.s_Instance.OpenWindow(UI_UID.StatWindowPopup);
        Assert.Equal(CLocalization.GetValue("Lesson_Points"), Told());
        Press(CUIManager.s_Instance.GetWindow(UI_UID.StatWindowPopup)!, "m_btnRecommend");
        Assert.Equal(CLocalization.GetValue("Lesson_Thing"), Told());
        (me.m_cAP, me.m_cStr) = (1, 12);
        Assert.Equal("", Told()); // the player has already used stat points
    }

    /// <summary>After giving out stat points, players also had to close the character sheet, which they hadn't opened.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhoeverHasGivenTheirPointsIsBackInTheGame(bool given)
    {
        Begin();
        CNetData.CPlayerGameData me = _data.m_MyPlayer;
        me.m_bClass = (byte)EPlayerClass.PC_WARRIOR;
        me.m_bLevel = 2;
        me.m_cAP = 3;
        me.m_cStr = me.m_cCon = me.m_cDex = me.m_cInt = me.m_cWiz = 10;
        CUIManager.s_Instance.OpenWindow(UI_UID.StatInfoPanel);
        CUIWindow points = CUIManager.s_Instance.GetWindow(UI_UID.StatWindowPopup)!;
        if (given)
        {
            Press(points, "m_btnRecommend");
            WorldFixture.Draw();
            Press(points, "m_btnConfirm");
        }
        points.OnCloseButton();
        // the sheet stays open for players who save their points
        Assert.Equal(!given, CUIManager.s_Instance.IsVisible(UI_UID.StatInfoPanel));
    }

    /// <summary>The lesson opened the bag at its new items, and didn't highlight the weapon to choose.</summary>
    [Fact]
    public void ALessonLeadsFromTheBagToTheWeaponThatIsEnchanted()
    {
        Begin();
        CUIInven bag = OpenBag(places: 40);
        uint weapon = CGameTable.ItemData.GetKeyList()
            .First(static key => CGameTable.ItemData.GetValue(key) is { Equip_Slot: EItemEquipSlot.IES_WEAPON } row && row.IsUseClass());
        CNetData.CItemData sword = Thing(70, weapon);
        CNetData.CItemData scroll = Thing(71, Known.TemperingScroll, 2);
        foreach (CNetData.CItemData thing in (CNetData.CItemData[])[sword, scroll])
        {
            _data.AddInventoryItem(thing);
            CUIInven.AddItemQueue(thing);
        }
        Follow(Known.ReadItAloud, EQuestState.QS_ING);
        bag.SelectTab(1, true);
        Assert.Contains("Tab All", Lit(), StringComparison.Ordinal);
        bag.SelectTab(0, true);
        Assert.Contains($"Slot {Known.TemperingScroll}", Lit(), StringComparison.Ordinal);
        CUIEnchant table = CUIManager.s_Instance.OpenWindow<CUIEnchant>()!;
        table.SetMaterial(scroll);
        Assert.Contains($"Slot {weapon}", Lit(), StringComparison.Ordinal);
        table.SetEnchantItemSlot(sword);
        Assert.Contains("m_btnEnchant", Lit(), StringComparison.Ordinal);
        CUIItemInfoWindow.GetWindow()!.OpenItemInfo(sword, 1);
        WorldFixture.Run(0.1f);
        Node frame = CUIManager.s_Instance.Node.AllBelow<UIBox>().Find(static part => part.Node.Name == "m_Glow")!.Node;
        Assert.Equal(table.Node.Index + 1, frame.Index); // above the window, but below anything that opens from its button
        Assert.Same(table.Node.Parent, frame.Parent);

        static string Lit()
        {
            Redraw.Ask();
            WorldFixture.Run(0.1f);
            UIBox glow = CUIManager.s_Instance.Node.ActiveBelow<UIBox>().Find(static part => part.Node.Name == "m_Glow")!;
            return UIPointers.TopAt(glow.ScreenMiddle)!.Path;
        }
    }

    /// <summary>If the part that a lesson highlights gets another name, the lesson ends halfway without an error.</summary>
    [Theory]
    [InlineData(1000003, "Slot 10001")]
    [InlineData(1000005, "Slot 20001")]
    [InlineData(1000006, "Slot")]
    [InlineData(1000007, "m_SummonsButton")]
    [InlineData(1000010, "m_btnEnchant")]
    [InlineData(1000014, "m_btnMake")]
    [InlineData(0, "m_btnConfirm")]
    public void WhoeverPressesWhatIsLitComesToTheEndOfALesson(uint quest, string end)
    {
        const uint Silvergrass = Known.FreshSilvergrass;
        Begin();
        CNetData.CPlayerGameData me = _data.m_MyPlayer;
        me.m_byInvenMax = 40;
        me.m_bClass = (byte)EPlayerClass.PC_WARRIOR;
        me.m_bLevel = 9;
        _data.m_PropertyData.Gold = 10000;
        _data.m_dicSkillList[Known.PlayerSkillMarshWind] = new CNetData.stSKillCooltime();
        _data.m_listMyPetInfo.Add(new CNetData.CPetDataNet { m_nPetIdx = Known.MittenNewt, m_nCnt = 1 });
        Array.ForEach(
            [Thing(70, Known.FerrySword), Thing(74, Known.RedDraught, 2), Thing(71, Known.TemperingScroll),
                Thing(72, Silvergrass, 9), Thing(73, Known.LanternResin, 9)],
            thing => _data.AddInventoryItem(thing));
        if (quest == 0)
        {
            me.m_cAP = 3;
            me.m_cStr = me.m_cCon = me.m_cDex = me.m_cInt = me.m_cWiz = 10;
        }
        else
        {
            Follow(quest);
        }
        List<string> way = [];
        while (way.LastOrDefault() != end && way.Count < 8)
        {
            Assert.True(Told() != "", string.Join(" > ", way));
            Node lit = UIPointers.TakerOf(UIPointers.TopAt(Node.Named("m_Glow")!.Get<UIBox>()!.ScreenMiddle))!;
            way.Add(lit.Name);
            UIPointers.Send(lit, PointerKind.Click, new PointerEvent());
            WorldFixture.Run(1); // gives a new window time to open
        }
        Assert.Equal(end, way[^1]);
    }

    /// <summary>After the opening film, new players saw more than twenty buttons at once.</summary>
    [Theory]
    [InlineData(1, false)]
    [InlineData(2, true)]
    public void ANewcomersDisplayComesByAndBy(byte level, bool atOnce)
    {
        Begin(level);
        UIGroup menu = Node.Named("TopMenu")!.Get<UIGroup>()!;
        Assert.Equal(atOnce, menu.Alpha == 1);
        WorldFixture.Run(15);
        Assert.Equal(1, menu.Alpha);
    }

    /// <summary>Players who had done the task before were still told how to do it, although it was already completed.</summary>
    [Fact]
    public void AHintGoesOnceItsTaskIsDone()
    {
        Begin();
        Follow(Known.ReadItAloud, EQuestState.QS_ING);
        CQuestManager.s_Instance.StartQuest(Known.ReadItAloud);
        WorldFixture.Run(0.1f);
        Assert.True(CUIManager.s_Instance.IsVisible(UI_UID.QuestDialogue));
        CQuestManager.s_Instance.QuestStateChange(Known.ReadItAloud,
            new CNetData.CQuestData { m_nQuestIdx = Known.ReadItAloud, m_nState = (uint)EQuestState.QS_COMPLETE });
        Redraw.Ask();
        WorldFixture.Run(0.1f);
        Assert.False(CUIManager.s_Instance.IsVisible(UI_UID.QuestDialogue));
    }

    /// <summary>If players were already wearing the weapon, the quest only continued after another click.</summary>
    [Fact]
    public void AQuestThatWasDoneBeforeGoesOnByItself()
    {
        const uint RightWayUp = Known.TheRightWayUp;
        Begin();
        Follow(RightWayUp, EQuestState.QS_NEW);
        CNetHandler net = CNetHandler.s_Instance;
        net.QuestChanged.Raise(new CNetHandler.QuestNews(CNetHandler.EQuestNews.Accepted, RightWayUp));
        Assert.Equal(0u, CQuestManager.QuestTargetQuestIndex); // the quest needs an action of the player
        net.QuestChanged.Raise(new CNetHandler.QuestNews(CNetHandler.EQuestNews.Changed, RightWayUp,
            new CNetData.CQuestData { m_nQuestIdx = RightWayUp, m_nState = (uint)EQuestState.QS_COMPLETE }));
        Assert.Equal(RightWayUp, CQuestManager.QuestTargetQuestIndex);
    }

    /// <summary>A line of news covered the title of a window.</summary>
    [Theory]
    [InlineData((int)UI_UID.NumberPadPopup)]
    [InlineData((int)UI_UID.DeathPopup)]
    [InlineData((int)UI_UID.StatWindowPopup)]
    public void NewsMakeRoomForTheWordsOfABox(int box)
    {
        Begin();
        CNotice.Show("The ferry is coming, and it is late. Whoever wants to come along should wait at the pier.");
        WorldFixture.Draw();
        UIBox news = CUIResources.s_Instance.Notice.Node.ActiveBelow<UIBox>().Find(static part => part.Node.Name == "Banner")!;
        CUIWindow window = CUIManager.s_Instance.OpenWindow((UI_UID)box)!;
        WorldFixture.Draw();
        Array.ForEach([news.Node, window.Node], static part => part.GetAbove<Canvas>()!.LayoutNow());
        Assert.DoesNotContain(window.Node.ActiveBelow<Label>(), label =>
        {
            Vector2 apart = Vector2.Abs(label.Box.ScreenMiddle - news.ScreenMiddle) - (label.Box.Size + news.Size) / 2;
            return apart is { X: < 0, Y: < 0 };
        });
    }

    /// <summary>After a finished task, the display still showed the task itself, or named a wrong character to talk to.</summary>
    [Fact]
    public void AnErrandSaysWhomToTalkToNext()
    {
        Begin();
        string content = ContentFolder.Find();
        Dictionary<uint, MapFile> maps = MapBuilder.BuildAll(content, TableBuilder.ReadLabels(content));
        CGameTable.SQuestData[] quests = [.. CGameTable.QuestData.GetKeyList().Select(CGameTable.QuestData.GetValue)];
        ILookup<bool, CGameTable.SQuestData> ends = quests.ToLookup(static quest => quest.End_Id != 0);
        Assert.NotEmpty(ends[false]);
        // nobody waits at the end of these quests, but the player may have put them off
        Assert.All(ends[false], static quest => Assert.NotEqual(quest.Mission_Title, quest.End_Mission_Tilte));
        Assert.NotEmpty(ends[true]);
        Assert.All(ends[true],
            quest => Assert.Contains(NameOf(quest.End_Map_Id, quest.End_Id), quest.End_Mission_Tilte, StringComparison.Ordinal));
        CGameTable.SQuestData[] sent = Array.FindAll(quests, static quest =>
            quest.Mission_Type == EQuestMissionType.QMT_TALK && quest.Start_Id != 0 && quest.Start_Id != quest.Mission_Batch_Id);
        Assert.NotEmpty(sent);
        Assert.All(sent,
            quest => Assert.Contains(NameOf(quest.Start_Map_Id, quest.Start_Id), quest.Start_Mission_Tilte, StringComparison.Ordinal));

        string NameOf(uint map, uint placement) =>
            CGameTable.NpcData.GetValue(maps[map].People.Single(person => person.Base.m_nIndex == placement).Npc.m_nDBIndex).Name;
    }

    /// <summary>Side quests waited behind one whose map was closed for the day, although its creatures also live elsewhere.</summary>
    [Theory]
    [InlineData(1, 203)]
    [InlineData(0, 1)]
    public void WhereNobodyGetsInTodayAQuestLeadsElsewhere(int visitsLeft, uint map)
    {
        const uint SaltBars = 3;
        Begin();
        _data.m_dicMapLimitList[SaltBars] = new CNetData.CMapGroupData { nIndex = SaltBars, nPlayCount = visitsLeft };
        Follow(Known.ATasteOfClogs);
        _me.Pursue(new Pursuit.Quest(CQuestManager.s_Instance.FindQuestData(Known.ATasteOfClogs)!));
        _data.m_dicMapLimitList[SaltBars].nPlayCount = 2; // a new day doesn't interrupt the quest
        CQuestManager.QuestStep step = CQuestManager.Pursued!.Step;
        Assert.Equal((map, map), (step.Map, CGameTable.WarpData.GetValue(step.Warp)!.MapID));
    }

    /// <summary>The energy-saving screen showed "Resting" while the character was fighting for a quest.</summary>
    [Fact]
    public void TheSleepingGameTellsOfAQuestThatGoesOn()
    {
        Begin();
        Follow(Known.ClayForTheOven);
        _me.Pursue(new Pursuit.Quest(CQuestManager.s_Instance.FindQuestData(Known.ClayForTheOven)!));
        CSleepMode.ImmediatelySleepOn();
        CUISleepMode screen = CUIManager.s_Instance.GetWindow<CUISleepMode>()!;
        Assert.Contains(CLocalization.GetValue("AutoQuestIng"), Shown(screen));
        screen.SetSleepOff();
        WorldFixture.Run(1);
    }

    /// <summary>
    /// Players who had paid for a journey to stronger creatures were led back to those of another quest or the guild. The next
    /// tap offered the same journey again, for gold.
    /// </summary>
    [Fact]
    public void AWaitingChapterNamesThoseWhomAutomaticFightingTakesFirst()
    {
        const uint Crab = Known.ClogCrab, QuietPlease = 2003;
        Begin();
        _data.m_MyPlayer.m_bLevel = 14;
        _data.AddCompleteQuestData((int)EQuestType.QT_MAIN, Known.TenLogs);
        CNetHandler.s_Instance.MissionsListed.Raise((2, []));
        Assert.Contains(CGameTable.MonsterData.GetValue(Crab).Name, ShownQuests());
        _data.m_listGuildMissionData[Known.BellowsFrog] = new CNetData.CMissionProcessAuto(QuietPlease,
            EQuestMissionType.QMT_KILL, Known.BellowsFrog);
        CNetHandler.s_Instance.MissionsListed.Raise((2, []));
        Assert.Contains(CGameTable.MonsterData.GetValue(Known.BellowsFrog).Name, ShownQuests());
        Follow(Known.ClayForTheOven);
        Assert.Equal(CGameTable.MonsterData.GetValue(Known.MudDumpling).Name, Meanwhile.Creature);
        CQuestManager.s_Instance.QuestStateChange(Known.ClayForTheOven,
            new CNetData.CQuestData { m_nQuestIdx = Known.ClayForTheOven, m_nState = (uint)EQuestState.QS_COMPLETE });
        Assert.Contains(CGameTable.MonsterData.GetValue(Known.BellowsFrog).Name, ShownQuests());
        COption.MissionFirsetSearch = false;
        Assert.Equal(CGameTable.MonsterData.GetValue(Crab).Name, Meanwhile.Creature);
    }

    /// <summary>For 300 gold each time, the suggestion led new players to a map where creatures didn't count for their level yet.</summary>
    [Fact]
    public void AWaitingChapterNamesNobodyBehindAPaidDoor()
    {
        Begin();
        _data.m_MyPlayer.m_bLevel = 10;
        Assert.Equal(CGameTable.MonsterData.GetValue(Known.BellowsFrog).Name, Meanwhile.Creature);
    }

    /// <summary>Players who had accepted one of these quests were led away from the creatures for which they had paid a journey.</summary>
    [Theory]
    [InlineData(8, 1200004, 1001)] // for clay, which Mud Dumplings drop
    [InlineData(12, 1200001, 1005)] // for crabs, which are three levels higher
    [InlineData(25, 1200022, 1006)] // for herons, which are elite creatures
    public void AWaitingChapterNamesTheCreaturesOfAnyAcceptedQuest(byte level, uint quest, uint creature)
    {
        Begin();
        _data.m_MyPlayer.m_bLevel = level;
        Follow(quest);
        Assert.Equal(CGameTable.MonsterData.GetValue(creature).Name, Meanwhile.Creature);
    }

    /// <summary>The first floor of the tower has the same number as the Mud Dumplings, so the character ran to these creatures instead.</summary>
    [Fact]
    public void WhoeverIsToGoSomewhereIsSentToNoCreature()
    {
        Begin();
        Follow(Known.Buckets);
        Assert.Equal(0u, CQuestManager.s_Instance.GetQustMonsterIndexOfObject(Known.MudDumpling));
        Follow(Known.GardenTrouble);
        Assert.Equal(Known.GardenTrouble, CQuestManager.s_Instance.GetQustMonsterIndexOfObject(Known.MudDumpling));
    }

    /// <summary>After the character had been held in place, it continued with the first quest, and none was highlighted in the list.</summary>
    [Fact]
    public void WhoeverIsHeldFastKeepsTheQuestTheyPursue()
    {
        Begin();
        Follow(Known.GardenTrouble);
        Follow(Known.ClayForTheOven);
        WorldFixture.Run(0.1f);
        CQuestManager.s_Instance.StartQuest(Known.GardenTrouble);
        _me.AddBuff(Known.ClayFeet);
        CQuestManager.s_Instance.StartQuest(Known.ClayForTheOven);
        Assert.Equal((Known.GardenTrouble, true, false),
            (CQuestManager.QuestTargetQuestIndex, Lit(EQuestType.QT_MAIN), Lit(EQuestType.QT_SUB)));
        _me.EndBuff(Known.ClayFeet);
        CQuestManager.s_Instance.StartQuest(Known.ClayForTheOven);
        Assert.Equal((Known.ClayForTheOven, false, true),
            (CQuestManager.QuestTargetQuestIndex, Lit(EQuestType.QT_MAIN), Lit(EQuestType.QT_SUB)));

        bool Lit(EQuestType type)
        {
            WorldFixture.Draw();
            return _display.UIQuestHUD.GetQuestTypeSlot(type)!.Select;
        }
    }

    /// <summary>The lesson put a skill on a second quick slot, although it already had one.</summary>
    [Theory]
    [InlineData(2, 48, 4)]
    [InlineData(1, 1, 3)]
    public void ALessonAboutQuickSlotsEndsWhereNoneIsFreeOrNeeded(int skills, int taken, int steps)
    {
        Begin();
        uint[] learnt = [.. CGameTable.PlayerSkill.GetKeyList()
            .Where(static key => CGameTable.PlayerSkill.GetValue(key)!.Use_Class == EUseClass.UC_ARCHER).Take(skills)];
        Array.ForEach(learnt, skill => _data.m_dicSkillList[skill] = default);
        for (int slot = 0; slot < taken; slot++)
        {
            Put(slot, QuickSlotButton.ESlotType.ST_SKILL, learnt[0]);
        }
        CUIGuide guide = CUIManager.s_Instance.OpenWindow<CUIGuide>()!;
        guide.SetGuideQuestIndex(Known.WhereSkillsLive);
        foreach (CUIGuideData step in guide.Node.ActiveBelow<CUIGuideData>().Take(steps))
        {
            WorldFixture.Run(0.2f);
            Node pointedAt = step.GetTarget()!.Node;
            UIPointers.Tapped.Raise(new Tap(pointedAt, TapEnd.Taken));
            UIPointers.Send(pointedAt, PointerKind.Click, new PointerEvent());
        }
        WorldFixture.Run(0.2f);
        Assert.DoesNotContain(CLocalization.GetValue("Guide_Skills_Close"), Shown(guide), StringComparison.Ordinal);
        WorldFixture.Run(3);
        Assert.Contains(CLocalization.GetValue("Guide_Skills_Close"), Shown(guide), StringComparison.Ordinal);
    }

    /// <summary>Without spare equipment, players couldn't do the guide's step, and the guide covered everything else.</summary>
    [Fact]
    public void AGuideGoesOnFromAButtonThatIsOff()
    {
        Begin();
        CUIGuide guide = CUIManager.s_Instance.OpenWindow<CUIGuide>()!;
        guide.SetGuideQuestIndex(Known.WhereSkillsLive);
        WorldFixture.Run(0.2f);
        string step = Shown(guide);
        UIPointers.Tapped.Raise(new Tap(guide.Node.ActiveBelow<CUIGuideData>()[0].GetTarget()!.Node, TapEnd.Off));
        WorldFixture.Run(0.2f);
        Assert.NotEqual(step, Shown(guide));
    }

    /// <summary>Strong potions stayed in the bag while players fell. The lesson about them switched them off for whoever already drank them.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AfterTheLessonTheNextKindOfPotionFollowsWhateverWasChosenBefore(bool before)
    {
        Begin();
        COption.HighPotionAutoUse = before;
        CUIGuide guide = CUIManager.s_Instance.OpenWindow<CUIGuide>()!;
        guide.SetGuideQuestIndex(Known.ALoudDay);
        foreach (CUIGuideData step in guide.Node.ActiveBelow<CUIGuideData>())
        {
            WorldFixture.Run(0.2f);
            if (step.GetTarget()?.Node is { } pointedAt)
            {
                UIPointers.Tapped.Raise(new Tap(pointedAt, TapEnd.Taken));
                UIPointers.Send(pointedAt, PointerKind.Click, new PointerEvent());
            }
        }
        Assert.True(COption.HighPotionAutoUse);
        WorldFixture.Run(1);
        Assert.Contains(CLocalization.GetValue("Guide_Draughts_Done"), Shown(guide), StringComparison.Ordinal);
    }

    /// <summary>The guide began behind the open bag. Only its button "Skip" was visible, and the bag no longer took taps.</summary>
    [Fact]
    public void ALessonWaitsForAnOpenWindow()
    {
        Begin();
        CQuestManager.s_Instance.AddMainQuest(new CNetData.CQuestData
        {
            m_nQuestIdx = Known.WhereSkillsLive, m_nState = (uint)EQuestState.QS_ING,
        }, isNew: true);
        CQuestManager.QuestData lesson = CQuestManager.s_Instance.FindQuestData(Known.WhereSkillsLive)!;
        CUIWindow window = CUIManager.s_Instance.OpenWindow(UI_UID.Skill)!;
        Assert.False(CQuestManager.QuestGuide(lesson));
        window.Close();
        Assert.True(CQuestManager.QuestGuide(lesson));
    }

    /// <summary>A press on the quest only named the entry of the menu.</summary>
    [Fact]
    public void ATaskInAWindowLightsUpTheWayWithEachPress()
    {
        Begin();
        Follow(Known.Buckets);
        for (int press = 0; press < 2; press++)
        {
            CQuestManager.s_Instance.StartQuest(Known.Buckets);
            Assert.True(CQuestManager.IsGuideQuest);
            Assert.True(CQuestManager.QuestGuide(CQuestManager.s_Instance.FindQuestData(Known.Buckets)!));
            Press(CUIManager.s_Instance.GetWindow<CUIGuide>()!, "m_SkipButton");
            Assert.Equal(0u, CQuestManager.QuestTargetQuestIndex); // after the guide, the player decides what to do
        }
    }

    /// <summary>Automatic play opened the skipped guide again before the server's answer, and then the screen stayed dark.</summary>
    [Fact]
    public void ASkippedLessonStaysClosed()
    {
        Begin();
        CQuestManager quests = CQuestManager.s_Instance;
        quests.AddMainQuest(new CNetData.CQuestData { m_nQuestIdx = Known.WhereSkillsLive, m_nState = (uint)EQuestState.QS_ING },
            isNew: true);
        CQuestManager.QuestData lesson = quests.FindQuestData(Known.WhereSkillsLive)!;
        Assert.True(CQuestManager.QuestGuide(lesson));
        Press(CUIManager.s_Instance.GetWindow<CUIGuide>()!, "m_SkipButton");
        Assert.False(CQuestManager.QuestGuide(lesson));

        lesson.GuideEnded = null; // the answer hasn't come for a long time
        Assert.True(CQuestManager.QuestGuide(lesson));
        quests.QuestStateChange(Known.WhereSkillsLive,
            new CNetData.CQuestData { m_nQuestIdx = Known.WhereSkillsLive, m_nState = (uint)EQuestState.QS_COMPLETE });
        WorldFixture.Run(0.1f);
        Assert.False(CUIManager.s_Instance.IsVisible(UI_UID.GuideWindow));
    }

    /// <summary>
    /// When a fight ended, the quest closed all windows that the player had opened, and even the menu. After that was changed, a
    /// small forgotten window stopped the quest for ever.
    /// </summary>
    [Theory]
    [InlineData(nameof(UI_UID.Skill), false, true)]
    [InlineData(nameof(UI_UID.EmoticonPopup), false, false)]
    [InlineData(nameof(UI_UID.MainMenu), true, true)]
    [InlineData(nameof(UI_UID.MainMenu), false, false)]
    [InlineData(nameof(UI_UID.PlayerSelectInfo), true, true)]
    public void TheEndOfAQuestWaitsForAWindowInUse(string name, bool touched, bool waits)
    {
        Begin();
        if (touched)
        {
            Input.Post(new InputEvent(InputKind.TouchMove));
            WorldFixture.Run(0.1f);
        }
        CQuestManager quests = CQuestManager.s_Instance;
        Follow(Known.SmallChange);
        if (name == nameof(UI_UID.PlayerSelectInfo))
        {
            _display.UIPlayerSelectInfo.SelectPlayer(7, "Ada");
        }
        CUIWindow window = CUIManager.s_Instance.OpenWindow(Enum.Parse<UI_UID>(name))!;
        quests.QuestStateChange(Known.SmallChange,
            new CNetData.CQuestData { m_nQuestIdx = Known.SmallChange, m_nState = (uint)EQuestState.QS_COMPLETE });
        WorldFixture.Run(1);
        Assert.Equal(waits, window.IsVisible);
        if (waits)
        {
            window.Close();
            WorldFixture.Run(1);
        }
        Assert.True(CUIManager.s_Instance.IsVisible(UI_UID.QuestDialogue));
    }

    /// <summary>A new level was announced seconds later, over the next conversation, and the reward covered a face in it.</summary>
    [Fact]
    public void ANewLevelIsToldBeforeTheNextTalkAndNoRewardInIt()
    {
        Begin();
        Follow(Known.SmallChange);
        CNetHandler.s_Instance.QuestRewarded.Raise((Known.BarleyCounts, new CNetData.CQuestData { m_nQuestIdx = Known.BarleyCounts }));
        CNetHandler.s_Instance.LevelUp.Raise(8);
        CQuestManager.s_Instance.QuestStateChange(Known.SmallChange,
            new CNetData.CQuestData { m_nQuestIdx = Known.SmallChange, m_nState = (uint)EQuestState.QS_COMPLETE });
        WorldFixture.Run(1);
        Assert.Equal((true, false, false), Seen());
        WorldFixture.Run(5);
        Assert.Equal((false, false, true), Seen());

        static (bool Level, bool Reward, bool Talk) Seen() =>
            (CUIManager.s_Instance.IsVisible(UI_UID.LevelupFX_1), CUIManager.s_Instance.IsVisible(UI_UID.RewardPopup),
                CUIManager.s_Instance.IsVisible(UI_UID.QuestDialogue));
    }

    /// <summary>The reward of the last quest covered the name of the next one, or the menu.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhatIsReadNextIsNotHiddenByTheRewardOfTheLastQuest(bool menu)
    {
        Begin();
        Follow(Known.SmallChange);
        CNetHandler.s_Instance.QuestRewarded.Raise((Known.BarleyCounts, new CNetData.CQuestData { m_nQuestIdx = Known.BarleyCounts }));
        CNetHandler.s_Instance.LevelUp.Raise(8);
        WorldFixture.Run(0.5f);
        if (menu)
        {
            CUIManager.s_Instance.OpenWindow(UI_UID.MainMenu);
        }
        else
        {
            CQuestManager.s_Instance.ShowQuestAgreePopup(Known.SmallChange);
        }
        for (int step = 0; step < 12; step++)
        {
            WorldFixture.Run(0.5f);
            Assert.False(CUIManager.s_Instance.IsVisible(UI_UID.RewardPopup));
        }
    }

    /// <summary>After each quest, the character stopped, and the option to continue fighting did nothing.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AfterAQuestTheFightGoesOnIfThatIsWanted(bool wanted)
    {
        Begin();
        COption.QuestAutoChange = wanted;
        Follow(Known.SmallChange, EQuestState.QS_COMPLETE);
        CQuestManager.s_Instance.ShowQuestCompletePopup(Known.SmallChange);
        WorldFixture.Run(CGameTable.GameConfig.QuestAutoBattleTime + 1);
        Assert.Equal(wanted, _me.Pursuit is Pursuit.Hunt);
    }

    /// <summary>Hidden achievements weren't in the list until the reward of the one before had been collected, and often not even then.</summary>
    [Fact]
    public void AHiddenAchievementStandsInThePlaceOfTheOneThatOpensIt()
    {
        const uint Unloved = 104, Beloved = 103;
        Begin();
        CUIGroupWindow goals = CUIManager.s_Instance.OpenGroupWindow(UI_UID.Challenge, (int)CUIChallenge.ETap.AchieveMain)!;
        List(Goal.Done, Beloved);
        Assert.DoesNotContain(NameOf(Beloved), Shown(goals));
        List(Goal.Ongoing, Unloved);
        Assert.Contains(NameOf(Beloved), Shown(goals));
        Assert.True(Button(goals, "BtnReward").Node.Active);
        CNetHandler.s_Instance.AchievementRewarded.Raise(new CNetHandler.AchieveReward(false, Beloved, 0, 0));
        Assert.Contains(NameOf(Unloved), Shown(goals));
        WorldFixture.Run(0.1f);
        Assert.Contains("UI_Reward", ((WithWindows)Scenes.Assets!).Heard);

        static string NameOf(uint achievement) => CLocalization.GetValue(CGameTable.AchievementData.GetValue(achievement).InfoText);
        static void List(int state, uint achievement) =>
            CNetHandler.s_Instance.AchievementsListed.Raise(new CNetHandler.Achievements(OfSeasonPass: false,
                [new CNetData.CAcheiveData { m_nIdx = achievement, m_nState = (uint)state }]));
    }

    [Fact]
    public void ASpecialWayThatCostsNothingCanBeTaken()
    {
        Begin();
        CGameTable.SWarpData way = CUISpecialTeleport.Ways[0];
        EPropertType price = way.CostType;
        way.CostType = EPropertType.NONE;
        CUIGroupWindow map = CUIManager.s_Instance.OpenGroupWindow(UI_UID.Map, (int)CUIMap.ETap.Special_Teleport)!;
        WorldFixture.Draw();
        Assert.True(Button(map, "m_btnWarp").Interactable);
        way.CostType = price;
    }

    /// <summary>A dungeon was selected automatically, so a press cost a hundred gold each time.</summary>
    [Fact]
    public void TheMapChoosesADungeonOnlyForThoseWhoArentThere()
    {
        Begin();
        CGameTable.SWorldMapData dungeon = CGameTable.WorldMapData.GetKeyList()
            .Select(CGameTable.WorldMapData.GetValue)
            .First(static region => region.WorldMapType == EMapType.MT_OPEN_DUNGEON);
        var map = (CUIMap)CUIManager.s_Instance.OpenGroupWindow(UI_UID.Map, (int)CUIMap.ETap.LocalMap)!;
        Assert.True(IsChosen());
        CNetHandler.s_Instance.m_CurEnterZoneInfo.m_nMapID = dungeon.MapID;
        Assert.False(IsChosen());

        bool IsChosen()
        {
            map.ShowRegion(dungeon, 0);
            WorldFixture.Draw();
            return Button(map, "m_btnWarp").Interactable;
        }
    }

    /// <summary>On an islet, the button for the player's place did nothing, because the islets aren't on the map of the world.</summary>
    [Fact]
    public void WhoStandsOnAnIsletIsShownOnItsMap()
    {
        Begin();
        CNetHandler.s_Instance.m_CurEnterZoneInfo.m_nMapID = 30004;
        CUIGroupWindow map = CUIManager.s_Instance.OpenGroupWindow(UI_UID.Map, (int)CUIMap.ETap.WorldMap)!;
        Press(map, "m_btnGoMyPosition");
        Assert.Equal((int)CUIMap.ETap.CrossWorld, map.SelectViewID);
        WorldFixture.Run(0.05f);
        Assert.True(Light() < 1); // the map of the islets appears slowly
        WorldFixture.Run(0.5f);
        Assert.Equal(1, Light());
        Assert.Empty(map.Node.ActiveBelow<Effect>());
        _data.OccupyWar.m_eState.Value = EOccupyWarState.STATE_WAR_READY;
        CNetHandler.s_Instance.OccupyWarTold.Raise(CNetHandler.EOccupyWarNews.Applicants);
        WorldFixture.Draw();
        Assert.Equal(4, map.Node.ActiveBelow<Effect>().Count); // the fifth islet isn't fought for

        float Light() => map.Node.AllBelow<UIGroup>().Find(static page => page.Node.Name == "m_Islets")!.Alpha;
    }

    /// <summary>The text of the open lesson.</summary>
    private static string Told()
    {
        Redraw.Ask();
        WorldFixture.Run(0.1f);
        return string.Concat(CUIManager.s_Instance.Node.GetBelow<CUILesson>()!.Node.ActiveBelow<Label>().Select(static line => line.Text));
    }

    private static void Follow(uint quest, EQuestState state = EQuestState.QS_ING) =>
        CQuestManager.s_Instance.AddMainQuest(new CNetData.CQuestData { m_nQuestIdx = quest, m_nState = (uint)state }, isNew: false);

    private string ShownQuests()
    {
        WorldFixture.Run(0.1f);
        return Shown(_display.UIQuestHUD);
    }
}
