/*
 * Runs the game's display in a local world and checks what players would see or could do. Begin
 * loads tables, models and windows, opens the map, enters the character and fills _data, _me and
 * _display, so tests that use these fields must call it first. They then change shared data, raise
 * an event or call a handler, and mostly let time pass with WorldFixture.Run. Results are read
 * from properties, from counters or through Shown, which draws before it collects texts. The
 * nested asset sources decide where a requested object comes from.
 */
namespace Tiv;

/// <summary>The display during the game, in the local world with all its characters.</summary>
public sealed partial class DisplayTests
{
    /// <summary>
    /// These stay null until Begin has run, because the character and the main display don't exist
    /// before that.
    /// </summary>
    private CNetData _data = null!;
    private CActorMyPlayer _me = null!;
    private CUIMainHUD _display = null!;

    [Fact]
    public void TheDisplayFollowsTheCharacter()
    {
        Begin();
        Assert.Contains("200 / 240", Shown(_display.UIPlayerInfo));
        // The field is written directly, so the event that makes the display read it again is
        // raised by hand. 60 of 240 is exactly a quarter.
        _data.m_MyPlayer.m_nHP = 60;
        _me.HealthChanged.Raise();
        Assert.Contains("60 / 240", Shown(_display.UIPlayerInfo));
        Assert.True(_display.UIPlayerInfo.HurryUP); // a quarter counts as little

        CActorMonster creature = Creature(7);
        Assert.False(_display.UITargetInfo.IsVisible);
        // names of creatures only appear when the player needs them
        Assert.Equal("", creature.HudUnitManager is CUILabel label ? label.GetLabelText() : null);
        _me.SelectedObject(creature);
        WorldFixture.Run(0.1f);
        Assert.Contains(creature.GetName(), Shown(_display.UITargetInfo));
        Assert.Contains("cyan", ((CUILabel)creature.HudUnitManager!).GetLabelText(), StringComparison.Ordinal);
        CResManager.s_Instance.DeleteMonster(7);
        WorldFixture.Run(0.1f);
        Assert.False(_display.UITargetInfo.IsVisible);

        CActorMonster boss = Creature(8, Boss);
        _me.SelectedObject(boss);
        WorldFixture.Run(0.1f);
        Assert.Contains(boss.GetName(), Shown(_display.UIBossInfo)); // not shown as small as an ordinary creature
        Assert.False(_display.UITargetInfo.IsVisible);
        // The boss stays selected and only moves 50 units away, so distance alone has to hide its
        // panel.
        boss.Node.Position = _me.Node.Position + new Vector3(50, 0, 0);
        Redraw.Ask();
        WorldFixture.Run(0.1f);
        Assert.DoesNotContain(boss.GetName(), Shown(_display.UIBossInfo)); // it is still too far away
    }

    [Fact]
    public void TheHealthBarShowsWhatOneSuffersAsLongAsItLasts()
    {
        Begin();
        uint fire = CGameTable.BuffData.GetKeyList().First(static key => CGameTable.BuffData.GetValue(key).Buff_Kind == EBuffKind.BK_BURN);
        Assert.False(Burns());
        // The timer and the character are told separately, so the buff is started and ended at
        // both.
        CTimeContentManager.s_Instance.AddBuff(fire, 10);
        _me.AddBuff(fire);
        Assert.True(Burns());
        CTimeContentManager.s_Instance.EndBuff(fire);
        _me.EndBuff(fire);
        Assert.False(Burns());

        // Any active picture in the theme's burn colour counts, whatever else the bar shows.
        bool Burns() => _display.UIPlayerInfo.Node.ActiveBelow<Picture>().Any(static part => part.Color == Theme.Current.Color("bar.burn"));
    }

    [Fact]
    public void SlotsShowWhatTheServerPutsOnThemAndRestTogether()
    {
        Begin();
        CGameTable.SSkillData skill = CGameTable.PlayerSkill.GetKeyList()
            .Select(static key => CGameTable.PlayerSkill.GetValue(key)!)
            .First(static row => row is { m_Cool_Time: > 1, m_Auto_Type: true });
        // The key in the list is enough to enable the slot; its value may stay the default.
        _data.m_dicSkillList[skill.m_Index] = default;
        Put(9, QuickSlotButton.ESlotType.ST_SKILL, skill.m_Index);
        Put(48, QuickSlotButton.ESlotType.ST_SKILL, skill.m_Index); // this slot doesn't exist
        QuickSlotButton button = _display.UIQuickSlotManager.GetQuickSlot(9)!;
        Assert.Equal((skill.m_Index, false, true), (button.DataIndex, button.Disabled, button.AutoUseCan));
        CTimeContentManager.s_Instance.AddSkillCoolTime(skill.m_Index, 5);
        Assert.True(button.CoolTime);
        CTimeContentManager.s_Instance.EndSkillCoolTime(skill.m_Index);
        Assert.False(button.CoolTime);

        uint potion = CGameTable.GameConfig.HP_POTION_AUTO_INDEX[0];
        CTimeContentManager.s_Instance.AddSkillCoolTime(skill.m_Index, 5);
        Put(9, QuickSlotButton.ESlotType.ST_ITEM, potion);
        Assert.False(button.CoolTime); // the skill's cooldown continues without the slot
        // The bag holds no potion yet, so the slot is disabled and a press must end in exactly one
        // refusal.
        Put(4, QuickSlotButton.ESlotType.ST_ITEM, potion);
        button = _display.UIQuickSlotManager.GetQuickSlot(4)!;
        Assert.True(button.Disabled);
        int refusals = CNotice.Refusals;
        button.Press();
        Assert.Equal(refusals + 1, CNotice.Refusals); // the last potion was used
        // Put stored the potion's index as the item id, yet item 70 fills the slot: potions are
        // matched by kind, and the button takes over the id of the stack it found.
        _data.AddInventoryItem(new CNetData.CItemData { m_item_uid = 70, m_item_index = potion, m_cCnt = 20 });
        // the options decide when potions are used automatically
        Assert.Equal((false, 70ul, false), (button.Disabled, button.DataOID, button.AutoUseCan));
        Assert.Equal(0, _data.HeardAlarms[CUISoundManager.ESoundType.AlramPotionNum]); // no alarm, because there were never many
        _data.QuickSlots.Remove(4); // the slot was emptied just before the connection broke
        Assert.True(button.Empty);

        uint sword = CGameTable.ItemData.GetKeyList()
            .First(static key => CGameTable.ItemData.GetValue(key) is { Equip_Slot: EItemEquipSlot.IES_WEAPON, m_Stack_Count: < 2 });
        // A weapon is matched by its own id instead. Put stored the index as that id, so item 71
        // leaves the slot disabled, and the item whose id equals the index enables it.
        Put(4, QuickSlotButton.ESlotType.ST_ITEM, sword);
        _data.AddInventoryItem(new CNetData.CItemData { m_item_uid = 71, m_item_index = sword, m_cCnt = 1 });
        Assert.True(button.Disabled); // the slot belongs to another sword of the same kind
        _data.AddInventoryItem(new CNetData.CItemData { m_item_uid = sword, m_item_index = sword, m_cCnt = 1 });
        Assert.False(button.Disabled);
    }

    /// <summary>The quick slots show numbers, but the number keys did nothing.</summary>
    [Fact]
    public void AKeyboardSteersAndUsesSlotsWhileNothingElseIsOpen()
    {
        Begin();
        uint potion = CGameTable.GameConfig.HP_POTION_AUTO_INDEX[0];
        // After the first press and the pause, about 3.8 of these 5 seconds are left, so the
        // second press is refused with a message. The refusal counter thus shows whether a key
        // reached slot 4, which answers to the key 5.
        CTimeContentManager.s_Instance.AddItemCoolTime(potion, 5);
        _data.AddInventoryItem(new CNetData.CItemData { m_item_uid = 70, m_item_index = potion, m_cCnt = 20 });
        Put(4, QuickSlotButton.ESlotType.ST_ITEM, potion);
        int refusals = CNotice.Refusals;
        Press(Key.D5);
        Assert.Equal(refusals, CNotice.Refusals); // just used, so another press is ignored without a message
        WorldFixture.Run(1);
        // Press lets go of D5 alone, so W stays down until the end of the test. Steering must stop
        // while a window is open and resume without a new key press.
        Press(Key.D5, Key.W);
        Assert.Equal((refusals + 1, true), (CNotice.Refusals, _me.Hand.Steers));
        foreach (UI_UID over in (ReadOnlySpan<UI_UID>)[UI_UID.Equip, UI_UID.SleepMode, UI_UID.NumberPadPopup])
        {
            CUIWindow window = CUIManager.s_Instance.OpenWindow(over)!;
            WorldFixture.Run(0.1f);
            Press(Key.D5);
            Assert.Equal((refusals + 1, false), (CNotice.Refusals, _me.Hand.Steers));
            if (over == UI_UID.NumberPadPopup)
            {
                // The digit arrives and the pad closes before the next frame runs, and still the
                // slot must not react to it.
                Input.Post(new InputEvent(InputKind.KeyDown) { Key = Key.D5 }); // the enter key follows in the same frame
            }
            window.Close();
            WorldFixture.Run(0.1f);
            Assert.Equal((refusals + 1, true), (CNotice.Refusals, _me.Hand.Steers)); // the key is still held
        }
        Input.Post(new InputEvent(InputKind.KeyUp) { Key = Key.W });
        WorldFixture.Run(0.1f);
        Assert.False(_me.Hand.Steers);

        static void Press(params Key[] keys)
        {
            Array.ForEach(keys, static key => Input.Post(new InputEvent(InputKind.KeyDown) { Key = key }));
            WorldFixture.Run(0.1f);
            Input.Post(new InputEvent(InputKind.KeyUp) { Key = Key.D5 });
            WorldFixture.Run(0.1f);
        }
    }

    /// <summary>
    /// The lock is kept per character: set for Iseul, it must be absent for Ada and return with
    /// Iseul. LoadPagePosition has to follow InitPlayer, because it loads for the character who is
    /// set at that moment.
    /// </summary>
    [Fact]
    public void EveryCharacterFindsItsPagesAgain()
    {
        Begin();
        CUIQuickSlotManager bar = _display.UIQuickSlotManager;
        bar.LoadPagePosition();
        bar.QUICKSLOT_LOCK = true;
        WorldFixture.Run(3);
        _me.InitPlayer("501", "Ada", EPlayerClass.PC_ARCHER, isLocal: false);
        bar.LoadPagePosition();
        Assert.False(bar.QUICKSLOT_LOCK);
        _me.InitPlayer("500", "Iseul", EPlayerClass.PC_ARCHER, isLocal: false);
        bar.LoadPagePosition();
        Assert.True(bar.QUICKSLOT_LOCK);
    }

    [Fact]
    public void WhoFallsMayGetUpSoonAndIsCarriedAshoreLater()
    {
        Begin();
        _me.SetDead();
        _me.OnDeadEvent(new CNetData.CDeathInfo { nMapIndex = CGameTable.MapData.GetKeyList().First(), lDecExp = 1240 });
        // Three seconds after the fall the button is still blocked, after 9 it can be pressed, and
        // after 34 the countdown text is gone while the window stays.
        WorldFixture.Run(3);
        CUIWindow window = CUIManager.s_Instance.GetWindow(UI_UID.DeathPopup)!;
        Assert.Contains("1,240", Shown(window));
        UIButton getUp = window.Node.GetBelow<UIButton>()!;
        Assert.False(getUp.Interactable);
        WorldFixture.Run(6);
        Assert.True(getUp.Interactable);
        WorldFixture.Run(25);
        string asked = CLocalization.GetValue("Text_ReviveAutoRemainTime");
        Assert.True(window.IsVisible); // absent players can read later what happened
        Assert.DoesNotContain(asked, Shown(window));
        // The countdown had already ended, so the refusal has to bring its text back.
        _me.OnRevivalRefused();
        WorldFixture.Run(6);
        Assert.Contains(asked, Shown(window));
    }

    /// <summary>The window after a fall hid the result of a war, and offered a revival for diamonds just before everybody was sent home.</summary>
    [Fact]
    public void WhoeverHasFallenReadsHowAWarWent()
    {
        Begin();
        _me.SetDead();
        // With the battle over, the window must stay away even after 3 seconds, which are enough
        // to open it in the loop below.
        WorldFixture.Stand(over: true);
        // the character fell at the last moment
        _me.OnDeadEvent(new CNetData.CDeathInfo { nMapIndex = CGameTable.MapData.GetKeyList().First() });
        WorldFixture.Run(3);
        Assert.False(CUIManager.s_Instance.IsVisible(UI_UID.DeathPopup));
        WorldFixture.Stand();
        CNetHandler net = CNetHandler.s_Instance;
        // Each announcement must close the window by itself, so this is checked right after the
        // call with no frame between. The character stays dead throughout, and a new death event
        // opens the window again for the next round.
        foreach (Action told in (Action[])
        [
            () => net.SidesChanged.Raise("?"), () => net.TeamBattleEnded.Raise((true, false, "?")),
            () => net.TeamBattleEnded.Raise((false, false, "?")),
            () => net.MonarchWarTold.Raise(CNetHandler.EMonarchWarNews.RoundEnd),
            () => net.WorldSiegeWarTold.Raise(CNetHandler.EWorldSiegeWarNews.RoundEnd),
            () => net.OccupyWarTold.Raise(CNetHandler.EOccupyWarNews.Result),
            () => net.WorldBossTold.Raise(CNetHandler.EWorldBossNews.Failed),
        ])
        {
            _me.OnDeadEvent(new CNetData.CDeathInfo { nMapIndex = CGameTable.MapData.GetKeyList().First() });
            WorldFixture.Run(3);
            Assert.True(CUIManager.s_Instance.IsVisible(UI_UID.DeathPopup));
            told();
            Assert.False(CUIManager.s_Instance.IsVisible(UI_UID.DeathPopup));
        }
    }

    /// <summary>
    /// Begin sets the maximum to 240, so 240 is refused as full. 100 is accepted, and 100 with 5
    /// seconds of rest is refused because of the cooldown.
    /// </summary>
    [Theory]
    [InlineData(240, 0, "msg_hp_full")]
    [InlineData(100, 0, "")]
    [InlineData(100, 5, "msg_cooltiem_not_use")]
    public void PotionsAreDrunkWhenTheyHelp(int health, float rest, string refusal)
    {
        Begin();
        var potion = new CNetData.CItemData { m_item_uid = 70, m_item_index = CGameTable.GameConfig.HP_POTION_AUTO_INDEX[0], m_cCnt = 2 };
        _data.m_MyPlayer.m_nHP = health;
        if (rest > 0)
        {
            CTimeContentManager.s_Instance.AddItemCoolTime(potion.m_item_index, rest);
        }
        Assert.Equal(refusal, CUIManager.Refusal(potion, CGameTable.ItemData.GetValueConsumption(potion.m_item_index)!));
    }

    [Fact]
    public void TheChoiceOfPotionsFollowsTheBag()
    {
        Begin();
        uint[] kinds = CGameTable.GameConfig.HP_POTION_AUTO_INDEX;
        CUIAutoPotionPopup choice = CUIManager.s_Instance.OpenWindow<CUIAutoPotionPopup>()!;
        // The two thresholds set next differ, so that the slider tells which kind is chosen: 50
        // belongs to the first and 35 to the second, the only one in the bag.
        COption.HighPotionAutoUse = true;
        (COption.HpPotionAutoUsePercent_S, COption.HpPotionAutoUsePercent_M) = (50, 35);
        _data.AddInventoryItem(new CNetData.CItemData { m_item_uid = 70, m_item_index = kinds[1], m_cCnt = 7 });
        Assert.Contains("7 / ", Shown(choice));
        _display.UIPlayerInfo.UpdatePotionCount(bHighPotionAutoUse: true); // the first kind of potion is used up
        WorldFixture.Run(0.1f);
        Assert.Equal(35, choice.Node.GetBelow<Slider>()!.Value);
    }

    /// <summary>When the bag was sorted, its items arrived one by one, and players were told that their chosen potion was used up.</summary>
    [Theory]
    [InlineData(false, false, "Text_AutoPotion_Others")]
    [InlineData(false, true, "Text_AutoPotion_Locked")] // it isn't said that none is left
    [InlineData(true, false, "")]
    public void OnlyWhoHasDrunkTheChosenPotionsHearsOfOthers(bool sorts, bool locked, string told)
    {
        Begin();
        uint[] kinds = CGameTable.GameConfig.HP_POTION_AUTO_INDEX;
        (COption.HighPotionAutoUse, COption.HpPotionAutoUsePercent_S) = (false, 50);
        CNetData.CItemData chosen = Thing(70, kinds[0], 2);
        CNetData.CItemData other = Thing(71, kinds[1], 2);
        _data.AddInventoryItem(chosen);
        _data.AddInventoryItem(other);
        other.m_blLock = locked;
        // Sorting lists the bag again item by item, here with the other potion first. The chosen
        // one is missing for a moment, which must not count as used up. Await gets the expected
        // items before the first one arrives.
        if (sorts)
        {
            CNetHandler.s_Instance.cs_item_Inven_sorting_req();
            _data.RelistedItems.Await(_data.m_listInvenItem);
            _data.ListInventoryItem(other);
            _data.ListInventoryItem(chosen);
        }
        else
        {
            // Losing the last stack of the chosen kind triggers the message, and the lock on the
            // other potion decides its text.
            _data.RemoveInventoryItem(chosen.m_item_uid);
        }
        Assert.Equal(told.Length > 0 ? [CLocalization.GetValue(told)] : [], Said());
    }

    /// <summary>Players fell to a boss with strong potions in the bag, because the chosen ones had run out long before.</summary>
    [Fact]
    public void WhoeverGoesToABossWithoutTheChosenPotionReadsIt()
    {
        Begin();
        (COption.HighPotionAutoUse, COption.HpPotionAutoUsePercent_S) = (false, 50);
        // The bag holds the second kind while the first is chosen. An ordinary creature must bring
        // no message, a boss exactly one.
        _data.AddInventoryItem(Thing(71, CGameTable.GameConfig.HP_POTION_AUTO_INDEX[1], 2));
        _me.SetAttackTarget(Creature(7), forced: true);
        Assert.Empty(Said());
        _me.SetAttackTarget(Creature(8, Boss), forced: true);
        Assert.Equal([CLocalization.GetValue("Text_AutoPotion_Others")], Said());
    }

    /// <summary>After a fall, players were also told that they had not enough health.</summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(1, 1)]
    public void WhoeverFallsIsNotToldThatABlowNeedsHealth(int health, int told)
    {
        Begin();
        _data.m_MyPlayer.m_nHP = health;
        int refusals = CNotice.Refusals;
        CNetHandler.s_Instance.ServerErrorCode(Protocol.ErrorCode.ERR_NO_HP);
        // The counter isn't reset here, so the difference is compared: the same error brings no
        // notice at 0 health and one at 1.
        Assert.Equal(told, CNotice.Refusals - refusals);
    }

    /// <summary>The window after a fall covered the prize. After the result had closed it, players couldn't be revived any more.</summary>
    [Fact]
    public void TheWayBackComesAfterTheResultAndGoesWithWhoeverStands()
    {
        Begin();
        WorldFixture.Rename(213);
        _data.m_MyPlayer.m_nHP = 0;
        _me.SetDead();
        _me.OnDeadEvent(new CNetData.CDeathInfo { nMapIndex = 213 });
        WorldFixture.Run(3);
        Assert.True(CanGetUp());
        // The result goes first: while it is open the way back is hidden, and closing it must
        // bring the button back, since the character is still dead.
        CUIDungeonResult.StaticDungeonResultOpen(213, CUIDungeonResult.EDungeonResultType.e_ColosseumResult);
        WorldFixture.Run(6);
        Assert.False(CanGetUp());
        CUIManager.s_Instance.CloseWindow(UI_UID.DungeonResult);
        WorldFixture.Run(0.1f);
        Assert.True(CanGetUp());
        _data.m_MyPlayer.m_nHP = 200;
        _me.SetRevival(200, 60, moveZone: false);
        WorldFixture.Run(0.1f);
        Assert.False(CUIManager.s_Instance.IsVisible(UI_UID.DeathPopup));

        // A missing or invisible window and an inactive button all count as no way back. Whether
        // the button can already be pressed isn't asked.
        static bool CanGetUp() =>
            CUIManager.s_Instance.GetWindow<CUIDeathPopup>() is { IsVisible: true } fall
                && fall.Node.GetBelow<UIButton>() is { Node.Active: true };
    }

    /// <summary>
    /// Where everybody fights everybody, characters didn't fight back automatically against other players. Elsewhere they still
    /// may not, because attacking players has consequences there.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhoeverFightsBackDoesSoAgainstOpponentsToo(bool each)
    {
        Begin();
        COption.AutoReact_Monster = true;
        // The current zone and the colosseum name the same map, and the option is on in both
        // cases, so the state alone decides whether the blow makes the rival a target.
        CNetHandler.s_Instance.m_CurEnterZoneInfo.m_nMapID = 232;
        _data.SColosseumData.m_mapIndex = 232;
        _data.SColosseumData.m_eState = each ? ESColosseumState.SCOLOSSEO_START : ESColosseumState.SCOLOSSEO_ENTER;
        CActorPlayer rival = Ada(_me.Node.Position + new Vector3(2, 0, 0));
        _me.OnReactBegin(new SHit(EObjectBaseType.OT_ACTOR_PLAYER, rival.m_nID, default, 0, 1, 100, 1, default, default, true));
        Assert.Equal(each, _me.IsAttackTarget(rival));
    }

    [Fact]
    public void NothingIsAllocatedWhileNothingChanges()
    {
        Begin();
        Creature(7);
        WorldFixture.Run(2);
        FreshStateAttribute.Loop.Step(0.001f);
        Redraw.IsQuiet = true; // otherwise the next second could begin during the measurement
        // The smallest of three rounds counts: an allocation made in every frame shows up in each
        // round, while a single one spoils only its own. A round is 20 steps of a millisecond.
        long least = long.MaxValue;
        for (int round = 0; round < 3; round++) // repeated, because the first time allocates more memory
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            for (int frame = 0; frame < 20; frame++)
            {
                FreshStateAttribute.Loop.Step(0.001f);
            }
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        // This comes before the assertion, because a failing assertion would skip it.
        Redraw.IsQuiet = false;
        Assert.Equal(0, least);
    }

    /// <summary>
    /// Each axis is divided by the reach and raised to the power: 150 of 300 is 0.5, squared 0.25.
    /// The third row shows that the sign stays and that the vector isn't shortened to length 1.
    /// </summary>
    [Theory]
    [InlineData(300, 0, 2, 1, 0)]
    [InlineData(150, 0, 2, 0.25f, 0)]
    [InlineData(-150, 300, 1, -0.5f, 1)]
    public void TheStickAnswersMoreTheFartherItIsPushed(float x, float y, float power, float answerX, float answerY) =>
        Assert.Equal(new Vector2(answerX, answerY), CFingersJoystick.Answer(new Vector2(x, y), reach: 300, power));

    /// <summary>
    /// Builds the world in a fixed order: assets, map, the player's data, character, interface. The
    /// data must be complete before the character enters, and tests build on its values, such as
    /// 200 of 240 health.
    /// </summary>
    private void Begin(byte level = 3)
    {
        _data = CNetData.s_Instance;
        App.Resolution = new Vector2(1280, 720);
        TestWorld.LoadTables();
        // Loading leaves its source in Scenes.Assets, so the tables and then the models are picked
        // up right after their own step, before the combined source takes their place.
        IAssets tables = Scenes.Assets!;
        WorldFixture.Figures("Body", "Dummy");
        IAssets models = Scenes.Assets!;
        Scenes.Assets = new WithWindows(GameWindows.Use(), models, tables);
        WorldFixture.OpenMap();
        WorldFixture.Stand();
        CNetData.CPlayerGameData mine = _data.m_MyPlayer;
        mine.m_nPlayerUID = 500;
        mine.m_strPlayerName = "Iseul";
        mine.m_bClass = (byte)EPlayerClass.PC_ARCHER;
        mine.m_bLevel = level;
        mine.m_nHP = 200;
        mine.m_nMP = 60;
        mine.m_Ability.m_nMaxHP = 240;
        mine.m_Ability.m_nMax_MP = 60;
        mine.m_ZonePos = new CNetData.STZonePos(0, new Vector3(12, 1, 12));
        CResManager.s_Instance.EnterMyPlayer(mine);
        CMainCamera camera = new Node("Camera").Add<CMainCamera>();
        CUIUtile.AddChild(null, "UI/Resources");
        CUIManager.Load();
        // The character and the main display get half a second before they are read from the
        // singletons.
        WorldFixture.Run(0.5f);
        _me = CActorMyPlayer.s_Instance;
        _display = CUIManager.s_Instance.m_UIMainHUD!;
        camera.SetTarget(_me.Node);
        WorldFixture.Run(1);
    }

    /// <summary>All texts that the next frame would show.</summary>
    private static string Shown(Component window)
    {
        // Without this draw, labels could still hold older texts. Callers that split the result at
        // '|' rely on no label containing that sign.
        WorldFixture.Draw();
        return string.Join('|', window.Node.ActiveBelow<Label>().Select(static label => label.Text));
    }

    /// <summary>
    /// The index also serves as the item id, which the sword's case relies on. The slot number is
    /// passed on unchecked, even if there is no such slot.
    /// </summary>
    private void Put(int slot, QuickSlotButton.ESlotType type, uint index) =>
        _data.QuickSlots.Set(slot,
            new CNetData.CQuickslotData { m_nSlot = slot, m_nType = (int)type, m_nIndex = index, m_lItemUID = index });

    /// <summary>
    /// Searched anew at each use; First throws if the table holds no boss.
    /// </summary>
    private static uint Boss =>
        CGameTable.MonsterData.GetKeyList().First(static kind => CGameTable.MonsterData.GetValue(kind).Grade == EMonsterType.MT_BOSS);

    /// <summary>
    /// Enters a monster two units beside the player. Without a kind it takes the first in the
    /// table, which the tests treat as an ordinary creature. The object is looked up by its id
    /// after a short run.
    /// </summary>
    private CActorMonster Creature(uint id, uint? kind = null)
    {
        CNetData.CMonsterData record = WorldFixture.Monster(id, _me.Node.Position + new Vector3(2, 0, 0));
        record.m_nIndex = kind ?? CGameTable.MonsterData.GetKeyList().First();
        CResManager.s_Instance.EnterObject(record);
        WorldFixture.Run(0.3f);
        return CResManager.s_Instance.FindMonster(id)!;
    }

    /// <summary>Uses the game's real windows, with simple models.</summary>
    private sealed class WithWindows(IAssets windows, IAssets models, IAssets tables) : IAssets
    {
        /// <summary>Names of all sounds, in the order in which they were played.</summary>
        public List<string> Heard { get; } = [];

        /// <summary>
        /// Paths under UI/ go to the windows in any letter case, those under Table/ to the tables
        /// in exactly this spelling, and the rest to the models. A sound is noted before the
        /// lookup, so Heard also names sounds that weren't found.
        /// </summary>
        public T? Get<T>(string path) where T : EngineObject
        {
            if (typeof(T) == typeof(Sound))
            {
                Heard.Add(Path.GetFileName(path));
            }
            return (path.StartsWith("UI/", StringComparison.OrdinalIgnoreCase) ? windows
                : path.StartsWith("Table/", StringComparison.Ordinal) ? tables
                : models).Get<T>(path);
        }

        /// <summary>
        /// Goes to the models for every path, so the split by path holds only for Get.
        /// </summary>
        public Pending<T> Begin<T>(string path) where T : EngineObject => models.Begin<T>(path);
        public void Mount(string package, Stream content) => windows.Mount(package, content);
        public void Unmount(string package, bool destroyLoaded) => windows.Unmount(package, destroyLoaded);
        /// <summary>
        /// Does nothing, so a call here releases nothing from the three sources.
        /// </summary>
        public void ReleaseUnused() { }
    }

    /// <summary>
    /// Lays one map chart over another source. The requested type decides and not the path: Get
    /// returns the chart wherever it fits the type and asks the other source otherwise. Begin
    /// always goes to the other source.
    /// </summary>
    private sealed class WithMap(IAssets others, MapChart chart) : IAssets
    {
        public T? Get<T>(string path) where T : EngineObject => chart as T ?? others.Get<T>(path);
        public Pending<T> Begin<T>(string path) where T : EngineObject => others.Begin<T>(path);
        public void Mount(string package, Stream content) => others.Mount(package, content);
        public void Unmount(string package, bool destroyLoaded) => others.Unmount(package, destroyLoaded);
        public void ReleaseUnused() => others.ReleaseUnused();
    }
}
