/*
 * Drives the game's display through its singletons and checks what the player would see: menu
 * entries, red dots, and the order in which notices, popups and place names take turns. A test
 * calls Begin before it touches that shared state. It then opens windows, sets signals, raises
 * CNetHandler events or publishes on the Broker. WorldFixture.Run lets game time pass so that the
 * display can react, and the run lengths are part of what is checked. Visibility is mostly read
 * from CUIManager and from the shared Notice, which LineAndSkill combines for the tests about
 * competing news.
 */
using System.Xml.Linq;
using Tiv.Content;

namespace Tiv;

/// <summary>The menu, the red dots, and news.</summary>
public sealed partial class DisplayTests
{
    [Fact]
    public void TheMenuOnlyShowsWaysThatLeadSomewhere()
    {
        Begin();
        CUIMainMenu menu = CUIManager.s_Instance.m_UIMainHUD!.UIMainMenu;
        // Starts from the short list, whatever the stored preference was before. The press on the
        // button named CUIMainMenu.All then asks for the full one.
        Preferences.Current.Set("Menu_All", 0);
        menu.OnMenuButtonClick("Btn_Menu");
        WorldFixture.Run(0.1f);
        // new players don't see all entries at once
        Assert.DoesNotContain(menu.Node.ActiveBelow<UIButton>(), static button => button.Node.Name == "Btn_Rune");
        menu.Node.AllBelow<UIButton>().First(static button => button.Node.Name == CUIMainMenu.All).Clicked.Raise();
        WorldFixture.Run(0.1f);
        // Only names that begin with "Btn_" count as entries, so other buttons of the menu are
        // left out of the checks below.
        string[] shown = [.. menu.Node.ActiveBelow<UIButton>()
            .Select(static button => button.Node.Name)
            .Where(static name => name.StartsWith("Btn_", StringComparison.Ordinal))];
        Assert.Contains("Btn_Option", shown);
        // Except leaves the window buttons for which no button exists, so an empty result means
        // that none is missing. The search starts at the menu's parent and includes inactive
        // buttons, because an entry may stand beside the menu or still be hidden.
        Assert.Empty(MenuEntries.Windows.Select(static window => window.Button)
            .Except(menu.Node.Parent!.AllBelow<UIButton>().Select(static button => button.Node.Name)));
        // Restart and Exit are left out, as they are not checked for a window. For the rest, a
        // name without an entry fails here too, because Find(name)! would then be dereferenced as
        // null.
        Assert.All(shown.Except(["Btn_Restart", "Btn_Exit"]),
            static name => Assert.NotNull(CUIManager.s_Instance.CreateWindow(MenuEntries.Find(name)!.Uid, visible: false)));
        // Two entries with the same picture would be hard to tell apart. Only pictures named
        // "Icon" are compared, so shared frames or backgrounds don't matter.
        Assert.Distinct(menu.Node.Find("Menu")!.ActiveBelow<Picture>()
            .Where(static picture => picture.Node.Name == "Icon")
            .Select(static picture => picture.Sprite));
        // A level above 0 from LaterLevel means that the entry is still to come. Buttons without
        // an entry don't match the pattern and pass.
        Assert.DoesNotContain(shown, static name => MenuEntries.Find(name) is { } entry && MenuEntries.LaterLevel(entry.Uid) > 0);
        Assert.DoesNotContain(CLocalization.GetValue("Text_Menu_Adventure"), Shown(menu), StringComparison.Ordinal);
        // The player's level in _data stays as it is here; what changes before the event is the
        // signal.
        UISignal.SetSignal(UISignal.ESignalType.Btn_Talent, true);
        CNetHandler.s_Instance.LevelUp.Raise(1);
        // entries only appear when they can be used
        Assert.Contains(menu.Node.ActiveBelow<UIButton>(), static button => button.Node.Name == "Btn_Talent");
        // The level is stored before the event is raised, so a handler that reads it from the
        // player finds 60 already.
        _data.m_MyPlayer.m_bLevel = 60;
        CNetHandler.s_Instance.LevelUp.Raise(60);
        Assert.Contains(menu.Node.ActiveBelow<UIButton>(), static button => button.Node.Name == "Btn_Rune");
        menu.OnMenuButtonClick("Btn_Option");
        // Choosing an entry has to open its window and also put the menu away, both as a window
        // and as a switch.
        Assert.Equal((true, false, false), (CUIManager.s_Instance.IsVisible(UI_UID.Option), menu.IsVisible, menu.On));
    }

    /// <summary>An old refusal seemed to belong to the next action.</summary>
    [Fact]
    public void ARefusalGoesOnceAnotherWindowIsOpened()
    {
        Begin();
        CNotice.Refuse("You can't do that here.");
        WorldFixture.Run(1);
        // Proves that the refusal is still there after a second. Without this, the empty notice at
        // the end could simply mean that its time had run out.
        Assert.Single(CUIResources.s_Instance.Notice.Node.ActiveBelow<LogLine>());
        Vector2 bag = CUIManager.s_Instance.m_UIMainHUD!.Node.ActiveBelow<UIButton>()
            .First(static button => button.Node.Name == "Btn_Inven").Node.Get<UIBox>()!.ScreenMiddle;
        // Start and end are the same point, so this amounts to a press on the bag's button. The
        // next check makes sure that it really opened the bag.
        Drag(bag, bag);
        Assert.True(CUIManager.s_Instance.IsVisible(UI_UID.Equip));
        Assert.Empty(CUIResources.s_Instance.Notice.Node.ActiveBelow<LogLine>());
    }

    /// <summary>The window for emblems led to a store without any, and was announced as new days later.</summary>
    [Fact]
    public void EmblemsFromAnEnvelopeBringTheirWindowAndTheirGoods()
    {
        Begin();
        string emblems = CLocalization.GetValue("Btn_Emblem");
        foreach (bool owns in (ReadOnlySpan<bool>)[false, true])
        {
            // In the first pass nothing is owned, so all three are true: the window is for later,
            // so are its goods, and levels 1 to 60 announce it. The emblem is added at the end of
            // that pass, and the second pass then expects all three to be false.
            Assert.Equal((!owns, !owns, !owns),
                (MenuEntries.LaterLevel(UI_UID.EmblemWindow) > 0, MenuEntries.IsForLater(EStoreCategory.EmblemGacha),
                    MenuEntries.Opened(1, 60).Contains(emblems)));
            _data.SetEmblemData(new CNetData.CEmblemData { EmblemID = CGameTable.EmblemData.GetKeyList().First() });
        }
    }

    /// <summary>The sound for new entries was played whenever a window was closed.</summary>
    [Fact]
    public void TheMenuRingsOnceForEachNews()
    {
        Begin();
        _data.m_MyPlayer.m_bLevel = 10;
        // This is the live list that the assets write to, so Rings can clear it and count again
        // without fetching it anew.
        List<string> heard = ((WithWindows)Scenes.Assets!).Heard;
        Assert.Equal(1, Rings(UISignal.ESignalType.Btn_Talent, UISignal.ESignalType.Tap_PvpNew)); // both at the same moment
        // The dot set here stays on. The next call depends on that, because it expects silence
        // when Btn_Friend is set a second time.
        Assert.Equal(1, Rings(UISignal.ESignalType.Btn_Friend));
        // one is known already, and the other isn't part of the menu
        Assert.Equal(0, Rings(UISignal.ESignalType.Btn_Friend, UISignal.ESignalType.Btn_Inven));

        // Sets the dots, opens and closes a window, and counts the sound over the whole time. A
        // repetition caused by closing the window therefore shows up as 2 instead of 1. Other
        // sounds, such as those of the window itself, aren't counted.
        int Rings(params UISignal.ESignalType[] news)
        {
            // Has to come before the signals, or sounds from an earlier call would be counted
            // again.
            heard.Clear();
            Array.ForEach(news, static dot => UISignal.SetSignal(dot, true));
            WorldFixture.Run(0.1f);
            CUIManager.s_Instance.OpenWindow(UI_UID.Store);
            WorldFixture.Run(0.5f);
            CUIManager.s_Instance.CloseWindow(UI_UID.Store);
            WorldFixture.Run(0.5f);
            return heard.Count(static sound => sound == "UI_Message");
        }
    }

    /// <summary>Eight entries appeared at level 10, and players pressed the wrong ones because the others had moved.</summary>
    [Fact]
    public void TheMenuGrowsByOneOrTwoAndNothingInItMoves()
    {
        Begin();
        CUIMainMenu menu = CUIManager.s_Instance.m_UIMainHUD!.UIMainMenu;
        // Opens the menu with its full list at once, so no press on CUIMainMenu.All is needed.
        Preferences.Current.Set("Menu_All", 1);
        menu.OnMenuButtonClick("Btn_Menu");
        _data.m_ListNewEmblem.Add(1); // appears earlier than usual, and so spreads out the others
        // Hidden buttons are collected as well, because most of the interest lies in those that
        // appear during the loop. Buttons without an entry and the one for the options are left
        // out.
        UIButton[] entries = [.. menu.Node.Find("Menu")!.AllBelow<UIButton>()
            .Where(static button => MenuEntries.Find(button.Node.Name) is { Uid: not UI_UID.Option })];
        var places = new Dictionary<string, Vector2>();
        for (int level = 1; level <= 30; level++)
        {
            _data.m_MyPlayer.m_bLevel = (byte)level;
            CNetHandler.s_Instance.LevelUp.Raise(level);
            WorldFixture.Run(0.1f);
            // Asks only for what this one step opens: at level 10, for instance, Opened(9, 10) may
            // name two entries at most.
            Assert.InRange(MenuEntries.Opened(level - 1, level).Length, 0, 2);
            foreach (UIButton button in entries.Where(static button => button.Node.Active))
            {
                Vector2 place = button.Node.Get<UIBox>()!.ScreenMiddle;
                // An entry seen for the first time is compared with its own place and passes. From
                // then on it has to stay exactly there: one first seen at (100, 40) must be at
                // (100, 40) on the levels that follow. The emblems are exempt, as they were
                // brought forward above.
                Assert.True(button.Node.Name == "Btn_Emblem" || places.GetValueOrDefault(button.Node.Name, place) == place);
                places[button.Node.Name] = place;
            }
        }
        // Guards against a loop that saw no entries and so compared nothing. This one must have
        // appeared by level 30.
        Assert.Contains("Btn_CrossWorld", places.Keys);
    }

    [Fact]
    public void EachPotionOfTheGameHasARowThatNamesIt()
    {
        Begin();
        CUIManager.s_Instance.OpenWindow<CUIOption>()!.Node.GetBelow<CUIOptionViewTab>()!.OnActiveTapView(1);
        WorldFixture.Run(0.1f);
        string shown = Shown(CUIManager.s_Instance.GetWindow<CUIOption>()!);
        // Numbers in the configuration that have no row in the item table are dropped, since no
        // name could be looked up for them.
        string[] names = [.. CGameTable.GameConfig.HP_POTION_AUTO_INDEX.Where(CGameTable.ItemData.IsKey)
            .Select(static kind => CGameTable.ItemData.GetValue(kind)!.m_Name)];
        // The bars on both sides demand a whole piece of text, so a potion whose name is merely
        // part of a longer one isn't taken for it.
        Assert.All(names,
            name => Assert.Contains($"|{CLocalization.Format("Opt_Hunting_PotionBelow", name)}|", shown, StringComparison.Ordinal));
        // Expects one "50%" for each potion. Another setting on this page that shows the same
        // value would break the count.
        Assert.Equal(names.Length, shown.Split('|').Count(static text => text == "50%"));
    }

    [Fact]
    public void GuidesPointAtWhatIsThere()
    {
        Begin();
        uint skill = CGameTable.PlayerSkill.GetKeyList()
            .First(static key => CGameTable.PlayerSkill.GetValue(key)!.Use_Class == EUseClass.UC_ARCHER);
        // Gives the player one archer skill, so the skill list isn't empty while the guides are
        // followed.
        _data.m_dicSkillList[skill] = default;
        // The guides are found by their path, so a new one in that folder is checked without a
        // change here.
        XElement[] guides = [.. WindowSamples.Templates(ContentFolder.Find())
            .Where(static file => file.Key.StartsWith("ui/Guide/Guide_", StringComparison.Ordinal))
            .Select(static file => file.Value)];
        // Assert.All accepts an empty list, so a wrong folder or prefix would otherwise pass
        // unnoticed.
        Assert.NotEmpty(guides);
        Assert.All(guides, static guide =>
        {
            foreach (XElement step in guide.Elements("GuideStep"))
            {
                // Enum.Parse throws on a name that UI_UID doesn't have, so a misspelt window in a
                // guide fails here.
                UI_UID window = Enum.Parse<UI_UID>(step.Attribute("window")!.Value);
                CUIWindow? open = CUIManager.s_Instance.GetCurrentWindow;
                // Steps in the same window share it, which keeps the tab chosen by an earlier
                // step. With no window open the comparison is true as well, and UI_UID.None then
                // leads to the main display.
                if (open?.UID != window)
                {
                    open?.Close(); // the window may have taken over the quick slots
                    open = window == UI_UID.None ? CUIManager.s_Instance.m_UIMainHUD! : CUIManager.s_Instance.OpenWindow(window)!;
                }
                WorldFixture.Run(0.1f);
                // The target is the beginning of a name, so "Slot" would also match "Slot 10001".
                // Inactive parts count, too. If nothing matches, the result is null and the next
                // check prints the step.
                UIBox? target = open.Node.AllBelow<UIBox>()
                    .Find(box => box.Node.Name.StartsWith(step.Attribute("target")!.Value, StringComparison.Ordinal));
                Assert.True(target != null, step.ToString());
                // A step that points at a tab also switches it on, as a player would, so that the
                // following steps meet the page behind it.
                if (target?.Node.Get<Toggle>() is { } tab)
                {
                    tab.On = true;
                }
            }
        });
    }

    /// <summary>A new level was announced after less important news, and the name of a place whenever its border was crossed.</summary>
    [Fact]
    public void GreatNewsComeFirstAndAloneAndAPlaceOnce()
    {
        Begin();
        CUIManager windows = CUIManager.s_Instance;
        var place = new WorldMessages.ZoneEntered(EZoneType.ZT_SAFTY, "Pier");
        Broker.Publish(place);
        WorldFixture.Run(0.2f);
        // The three values stand for place, skill and title, in this order.
        Assert.Equal((true, false, false), Shown());
        // The title is announced first, yet the skill must be shown first and alone. The name of
        // the place gives way to it, and the title waits its turn.
        TitleHelper.Announce(1);
        CNetHandler.s_Instance.SkillLearnt.Raise(1);
        WorldFixture.Run(0.2f);
        Assert.Equal((false, true, false), Shown());
        // A window opened afterwards hides the skill, and nothing else may use the gap. The five
        // seconds spent there don't count as time to read it.
        windows.OpenWindow(UI_UID.Option);
        WorldFixture.Run(5);
        Assert.Equal((false, false, false), Shown());
        windows.CloseWindow(UI_UID.Option);
        WorldFixture.Run(0.2f);
        Assert.Equal((false, true, false), Shown()); // the player had no time to read it
        WorldFixture.Run(5.5f);
        Assert.Equal((false, false, true), Shown());
        WorldFixture.Run(4);
        // The same place is published again after all news has ended. It was named before, so it
        // must stay silent now.
        Broker.Publish(place);
        WorldFixture.Run(0.2f);
        Assert.Equal((false, false, false), Shown());
        // Unlike the options above, an open conversation doesn't hold the skill back.
        windows.OpenWindow(UI_UID.QuestDialogue);
        TitleHelper.Announce(1);
        CNetHandler.s_Instance.SkillLearnt.Raise(1);
        WorldFixture.Run(0.2f);
        Assert.Equal((false, true, false), Shown()); // conversations may take long

        (bool Place, bool Skill, bool Title) Shown() =>
            (windows.IsVisible(UI_UID.NoticeZonePopup), windows.IsVisible(UI_UID.SkillGain), windows.IsVisible(UI_UID.CompletePopup));
    }

    /// <summary>The name of a place covered the first words of a conversation.</summary>
    [Fact]
    public void APlaceIsNamedOnceNobodyTalksAndWhileOneIsThere()
    {
        Begin();
        CUIManager windows = CUIManager.s_Instance;
        Broker.Publish(new WorldMessages.ZoneEntered(EZoneType.ZT_SAFTY, "Pier"));
        WorldFixture.Run(0.2f);
        Assert.True(windows.IsVisible(UI_UID.NoticeZonePopup));
        windows.OpenWindow(UI_UID.QuestDialogue);
        WorldFixture.Run(0.1f);
        // The name had only 0.2 seconds before the conversation took over, so it still counts as
        // unread and has to return afterwards.
        Assert.False(windows.IsVisible(UI_UID.NoticeZonePopup));
        WorldFixture.Run(5);
        windows.CloseWindow(UI_UID.QuestDialogue);
        WorldFixture.Run(0.2f);
        Assert.True(windows.IsVisible(UI_UID.NoticeZonePopup));
        // An empty name means that the player is in no named place any more. The popup must fade
        // from where it is: partly transparent after 0.05 seconds, and gone half a second later.
        Broker.Publish(new WorldMessages.ZoneEntered(EZoneType.ZT_NONE, ""));
        WorldFixture.Run(0.05f);
        // it had hardly appeared before, so it continues instead of flashing up
        Assert.InRange(windows.GetWindow(UI_UID.NoticeZonePopup)!.Node.Get<UIGroup>()!.Alpha, 0.1f, 0.6f);
        WorldFixture.Run(0.5f);
        Assert.False(windows.IsVisible(UI_UID.NoticeZonePopup)); // the player has read it
    }

    /// <summary>News covered the title of a window.</summary>
    [Theory]
    [InlineData((int)UI_UID.WorldSiegeWarWindow)]
    [InlineData((int)UI_UID.Equip)]
    public void NewsLeavesTheTitleAndTheGoldReadable(int window)
    {
        Begin();
        CUIWindow open = CUIManager.s_Instance.OpenWindow((UI_UID)window)!;
        // The text is long on purpose, so that the banner needs much width and would reach the
        // title or the gold if it weren't limited.
        CNotice.Show("The Uncle Below is coming up: three minutes to enter, beside the small map, for whoever has nothing better to do.");
        WorldFixture.Run(0.5f);
        Label news = CUIResources.s_Instance.Notice.Node.ActiveBelow<Label>()
            .Single(static label => label.Text.StartsWith("The Uncle", StringComparison.Ordinal));
        UIBox cross = open.Node.ActiveBelow<UIButton>().First(static button => button.Node.Name == "CloseWindow").Node.Get<UIBox>()!;
        // The title is the first label beside the closing button, found through their common
        // parent.
        Label title = cross.Node.Parent!.GetBelow<Label>()!;
        // The news has to begin to the right of the title's words and no further than the closing
        // button. Preferred.X is used because the title's box may be wider than its text.
        Assert.InRange(Left(news.Box), Left(title.Box) + title.Preferred.X, Left(cross));
        // The right edge of the news must stay left of each purse. A window that shows no purse
        // passes.
        Assert.All(open.Node.ActiveBelow<PropertyComponent>(),
            purse => Assert.True(Left(news.Box) + news.Box.Size.X < Left(purse.Node.Get<UIBox>()!)));

        // ScreenMiddle is the centre, so half the width leads to the left edge: a box at 400 that
        // is 100 wide begins at 350.
        static float Left(UIBox box) => box.ScreenMiddle.X - box.Size.X / 2;
    }

    /// <summary>A notice covered the important text of a window.</summary>
    [Theory]
    [InlineData((int)UI_UID.DomainEnterPopup)]
    [InlineData((int)UI_UID.SiegeWarEnterPopup)]
    [InlineData((int)UI_UID.BasketPet)]
    [InlineData((int)UI_UID.GuideWindow)]
    [InlineData((int)UI_UID.DeathPopup)]
    [InlineData((int)UI_UID.ConditionalShopPopup)]
    public void LessonsWaitForWhatComesByItself(int window)
    {
        Begin();
        // Shows that lessons are allowed before the window opens, so the refusal afterwards is due
        // to that window.
        Assert.True(Turns.MaySay(NewsKind.Step));
        CUIManager.s_Instance.OpenWindow((UI_UID)window);
        Assert.False(Turns.MaySay(NewsKind.Step));
    }

    /// <summary>The sound of a message was played again when it came back after a conversation.</summary>
    [Fact]
    public void NewsThatComeBackAreHeardOnce()
    {
        Begin();
        List<string> heard = ((WithWindows)Scenes.Assets!).Heard;
        CNetHandler.s_Instance.LevelUp.Raise(4);
        WorldFixture.Run(0.5f);
        CUIManager.s_Instance.OpenWindow(UI_UID.Option);
        WorldFixture.Run(0.5f);
        // The announcement must really have been hidden, or its return, and with it the silence,
        // wouldn't be tested.
        Assert.False(CUIManager.s_Instance.IsVisible(UI_UID.LevelupFX_1));
        CUIManager.s_Instance.CloseWindow(UI_UID.Option);
        WorldFixture.Run(0.5f);
        Assert.True(CUIManager.s_Instance.IsVisible(UI_UID.LevelupFX_1));
        // Demands exactly one "UI_LevelUp" in the list; other sounds may be there as well.
        Assert.Single(heard, "UI_LevelUp");
    }

    /// <summary>Two messages covered each other.</summary>
    [Fact]
    public void ALineOfNewsMakesWayForGreaterOnesAndComesBack()
    {
        Begin();
        CNotice.Show("Your pet has levelled up.");
        WorldFixture.Run(0.2f);
        Assert.Equal((true, false), LineAndSkill());
        CNetHandler.s_Instance.SkillLearnt.Raise(1);
        WorldFixture.Run(0.2f);
        Assert.Equal((false, true), LineAndSkill());
        // Long enough for the skill to end. The line had only 0.2 seconds before it was pushed
        // aside, so it comes back.
        WorldFixture.Run(5.5f);
        Assert.Equal((true, false), LineAndSkill());
    }

    /// <summary>After closing a window, the news of a new menu entry covered that of a new level.</summary>
    [Fact]
    public void ALineThatWasSaidOverAWindowMakesWayForWhatComesBackBehindIt()
    {
        Begin();
        CNetHandler.s_Instance.SkillLearnt.Raise(1);
        WorldFixture.Run(0.5f);
        // The window is opened after the skill was announced and hides it, while the line said
        // next may appear over the window.
        CUIManager.s_Instance.OpenWindow(UI_UID.Equip);
        CNotice.Show("New in the menu: Ranking");
        WorldFixture.Run(0.5f);
        Assert.Equal((true, false), LineAndSkill());
        CUIManager.s_Instance.CloseWindow(UI_UID.Equip);
        WorldFixture.Run(0.5f);
        // Closing the window brings the skill back, and the two must change places instead of
        // being shown together. The line returns once the skill has had its time.
        Assert.Equal((false, true), LineAndSkill());
        WorldFixture.Run(5.5f);
        Assert.Equal((true, false), LineAndSkill());
    }

    /// <summary>The news of a new skill was shown behind the loading screen when players travelled at once.</summary>
    [Fact]
    public void NewsThatAJourneyCutsShortBeginAgainBehindIt()
    {
        Begin();
        CNetHandler.s_Instance.SkillLearnt.Raise(1);
        WorldFixture.Run(0.5f);
        // The skill has been visible for half a second when the loading screen comes. The five
        // seconds behind it would be enough to use up the rest of its time, so it is only seen
        // afterwards if it begins again.
        CLoading.Background = true;
        WorldFixture.Run(5);
        CLoading.Background = false;
        WorldFixture.Run(0.5f);
        Assert.True(LineAndSkill().Skill);
        // Together with the half second before, this makes the 5.5 seconds after which the
        // announcement is over.
        WorldFixture.Run(5);
        Assert.False(LineAndSkill().Skill);
    }

    /// <summary>When players used a skill book in the bag, they were only told after closing it.</summary>
    [Fact]
    public void WhoReadsABookInTheBagIsToldThere()
    {
        Begin();
        // The bag is open before the skill is learnt. That order matters: a window opened after
        // the news hides it, but here it has to appear over the bag.
        CUIManager.s_Instance.OpenWindow(UI_UID.Equip);
        CNetHandler.s_Instance.SkillLearnt.Raise(1);
        WorldFixture.Run(0.5f);
        Assert.True(LineAndSkill().Skill);
        CUIManager.s_Instance.CloseWindow(UI_UID.Equip);
        WorldFixture.Run(5.5f);
        // Closing the bag must not make the announcement start a second time.
        Assert.False(LineAndSkill().Skill);
    }

    /// <summary>
    /// Reads what is visible at this moment and lets no time pass, so callers run the world first.
    /// The first value is the line of news, the second the popup for a new skill.
    /// </summary>
    private static (bool News, bool Skill) LineAndSkill() =>
        (CUIResources.s_Instance.Notice.IsShown, CUIManager.s_Instance.IsVisible(UI_UID.SkillGain));

    /// <summary>A small message covered the announcement "You came first!"</summary>
    [Fact]
    public void SmallLinesLeaveLargeWordsReadable()
    {
        Begin();
        CUIManager.s_Instance.GetCreateWindow<CUIWorldBossHUD>()!.Open(CUIWorldBossHUD.EWorldBossHUDType.WHT_TrialWon, static () => { });
        CNotice.Refuse("Choose a target first.");
        WorldFixture.Run(1);
        UIBox line = CUIResources.s_Instance.Notice.Node.ActiveBelow<Label>().Single().Box;
        // The label is looked up beside LargeWords, through their common parent, to get the box of
        // the words themselves.
        UIBox words = CUIManager.s_Instance.Node.ActiveBelow<LargeWords>().Single().Node.Parent!.ActiveBelow<Label>()[0].Box;
        // Two boxes are clear of each other vertically if their middles are further apart than
        // half of both heights: with heights of 40 and 100, more than 70.
        Assert.True(MathF.Abs(line.ScreenMiddle.Y - words.ScreenMiddle.Y) > (line.Size.Y + words.Size.Y) / 2);
    }

    /// <summary>News in the dark energy-saving screen passed unseen.</summary>
    [Fact]
    public void WhoeverWakesTheGameIsToldWhatHappenedMeanwhile()
    {
        Begin();
        CSleepMode.ImmediatelySleepOn();
        CNotice.Show("Your pet has levelled up.");
        CNetHandler.s_Instance.SkillLearnt.Raise(1);
        // Longer than either message would normally last, so both can only be seen later if they
        // wait for the player to wake the game.
        WorldFixture.Run(15);
        CUIManager.s_Instance.GetWindow<CUISleepMode>()!.SetSleepOff();
        WorldFixture.Run(1);
        // The skill comes first although the line was said before it; the line follows when the
        // skill has ended.
        Assert.True(CUIManager.s_Instance.IsVisible(UI_UID.SkillGain));
        WorldFixture.Run(5.5f);
        Assert.True(CUIResources.s_Instance.Notice.IsShown);
    }

    /// <summary>After an hour in the energy-saving screen, players read that a great creature had fallen, although a new one was already there.</summary>
    [Fact]
    public void WhoeverWakesTheGameLateIsNotToldWhatIsOver()
    {
        Begin();
        CSleepMode.ImmediatelySleepOn();
        CNetHandler.s_Instance.GreatOneGone.Raise(("The Tenth Lamp has gone home.", false));
        // News was still told after 15 seconds of sleep above. After more than a minute, this line
        // has to be dropped.
        WorldFixture.Run(65);
        CUIManager.s_Instance.GetWindow<CUISleepMode>()!.SetSleepOff();
        WorldFixture.Run(1);
        Assert.False(CUIResources.s_Instance.Notice.IsShown);
    }

    /// <summary>After the energy-saving screen, players weren't called to an event that was still open.</summary>
    [Theory]
    [InlineData((int)ECWBossState.CBS_BID_START, true)]
    [InlineData((int)ECWBossState.CBS_START, false)]
    public void WhoeverWakesTheGameIsCalledToWhatIsStillOpen(int meanwhile, bool called)
    {
        Begin();
        // Takes the higher of 10 and the configured limit, so the player's level is no reason for
        // a missing call.
        _data.m_MyPlayer.m_bLevel = (byte)Math.Max(10, CGameTable.WorldBossConfig.CWBoss_Level_Limit);
        CSleepMode.ImmediatelySleepOn();
        // The time is set before the state, because OnNext tells its subscribers at once and they
        // may read it.
        _data.CrossWorldBossData.m_dateServerEvent = GameTimer.GetNowDateTime();
        _data.CrossWorldBossData.m_eState.OnNext(ECWBossState.CBS_BID_START);
        WorldFixture.Run(65);
        // In the first case the state is still the same and the player is called, even after 65
        // seconds. In the second the event has moved on, and the call would come too late.
        _data.CrossWorldBossData.m_eState.OnNext((ECWBossState)meanwhile);
        CUIManager.s_Instance.GetWindow<CUISleepMode>()!.SetSleepOff();
        WorldFixture.Run(1);
        Assert.Equal(called, CUIManager.s_Instance.IsVisible(UI_UID.GreatCall));
    }

    /// <summary>The character may follow a quest to another place while the bag is open. Its name is only shown if the character is still there afterwards.</summary>
    [Theory]
    [InlineData("", false)]
    [InlineData("Pier", true)]
    public void AWindowClosesOverTheNameOfThePlaceWhereOneIs(string place, bool named)
    {
        Begin();
        Broker.Publish(new WorldMessages.ZoneEntered(EZoneType.ZT_SAFTY, "Pier"));
        WorldFixture.Run(0.2f);
        CUIManager.s_Instance.OpenWindow(UI_UID.Equip);
        WorldFixture.Run(0.2f);
        // Both cases send the same zone type, so only the name decides: "Pier" brings the
        // interrupted popup back, and an empty name ends it.
        Broker.Publish(new WorldMessages.ZoneEntered(EZoneType.ZT_NONE, place));
        CUIManager.s_Instance.CloseWindow(UI_UID.Equip);
        WorldFixture.Run(0.2f);
        Assert.Equal(named, CUIManager.s_Instance.IsVisible(UI_UID.NoticeZonePopup));
    }

    /// <summary>Long after the fight, news still told who had taken a tower.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void NewsIsSaidIfItIsStillTrueWhenItsTurnComes(bool stillTrue)
    {
        Begin();
        CNotice.Show("Your pet has levelled up.");
        // The condition is a function, so it can be asked when the line's turn comes rather than
        // when it is queued.
        CNotice.Show("Stone Bridge took a small tower.", stillTrue: () => stillTrue);
        // Enough for the first line to end and the second to start. If the second is dropped,
        // nothing may be left on the display.
        WorldFixture.Run(7);
        Assert.Equal(stillTrue, CUIResources.s_Instance.Notice.IsShown);
    }

    /// <summary>The buttons only came back with the guild's next news.</summary>
    [Fact]
    public void ButtonsThatAMapHidesAreThereOnTheNext()
    {
        const uint Landing = 30003, Town = 4;
        Begin();
        _data.m_MyPlayer.m_nGuildUID = 1;
        _data.m_GuildMyData.m_byGuildUserPosition = (byte)EGuildUserPosition.GUP_MASTER;
        CUIGuildExpenseButton upkeep = CUIManager.s_Instance.m_UIMainHUD!.Node.GetBelow<CUIGuildExpenseButton>()!;
        // The calls run from left to right, and that order is the point: the first map hides the
        // button, and merely entering the next must bring it back, with no news from the guild
        // between them.
        Assert.Equal((false, true), (Stands(Landing), Stands(Town)));

        // Changes the map's number first and then raises the event, so that handlers find the new
        // map. The two seconds give the display time to follow.
        bool Stands(uint map)
        {
            WorldFixture.Rename(map);
            CNetHandler.s_Instance.ZoneEntered.Raise();
            WorldFixture.Run(2);
            return upkeep.ACTIVE;
        }
    }

    [Fact]
    public void LossesWarnInTheirLastHourAndCanBeSeen()
    {
        Begin();
        CUIRecoverAlarm alarm = CUIManager.s_Instance.m_UIMainHUD!.UIQuickMenu.UIRecoverAlarm;
        // 3601 seconds is just above an hour, so the alarm starts with its normal icon. Three
        // seconds later about 3598 are left, and the icon has to warn.
        CNetHandler.s_Instance.LossesListed.Raise(new CNetHandler.Losses(1, 0, 3601, uint.MaxValue));
        Assert.True(alarm.GetRestoreNormalIconState());
        WorldFixture.Run(3);
        Assert.True(alarm.GetRestoreAlartIconState());
        UIPointers.Send(alarm.Node.GetBelow<UIButton>()!.Node, PointerKind.Click, new PointerEvent());
        Assert.True(CUIManager.s_Instance.IsVisible(UI_UID.RecoverPopup));
        // The default value lists no losses, so the alarm has to disappear at once, without time
        // passing.
        CNetHandler.s_Instance.LossesListed.Raise(default);
        Assert.False(alarm.ACTIVE);
    }
}
