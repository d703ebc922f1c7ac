/*
 * Turns button names, from clicks or from other callers, into windows, server requests or leaving
 * the game. UIInitial collects the buttons whose names start with Btn_ and wires them to
 * OnMenuButtonClick, which filters the name, closes the menu and passes ordinary names to
 * OpenWindow. MenuEntries supplies the window, level and map rules for both clicks and display.
 * ShowButtons applies them on opening, on level-up and on season pass changes, and ends in
 * ManualActiveMainMenuButton, whose CloseRanks then works from the visibility set before.
 */
namespace Tiv;

/// <summary>The main menu with buttons for all windows. Other parts of the display also open their windows through it, by the names of the buttons.</summary>
[Window(UI_UID.MainMenu)]
internal sealed class CUIMainMenu : CUIPopup
{
    public const string Restart = "Btn_Restart";
    public const string All = "_btnAll";
    private const string Prefix = "Btn_";
    private const string UnfoldedKey = "Menu_All";

    [Widget] private UIButton m_MenuButton = null!;
    [Widget] private Node m_On = null!;
    [Widget] private Node m_Off = null!;
    [Widget] private Node _all = null!;
    [Widget] private UIButton _btnAll = null!;
    [Widget] private Node _folded = null!;
    [Widget] private Node _unfolded = null!;
    [Widget] private Node _allDot = null!;
    [Widget] private Node[] _lists = [];
    [Widget] private Label _later = null!;
    private readonly List<UIButton> _buttons = [];

    /// <summary>Buttons that had a red dot before the player reached their level. They stay visible.</summary>
    private readonly HashSet<string> _early = [];

    /// <summary>
    /// The menu must outlast a Close: its listeners, _early and the On state are used again
    /// afterwards.
    /// </summary>
    public CUIMainMenu() => m_blCloseDestroy = false;

    public override Busy Holds => Busy.Menu;

    public bool On
    {
        get => m_On.ActiveSelf;
        set => (m_On.ActiveSelf, m_Off.ActiveSelf) = (value, !value);
    }

    public override void Open()
    {
        CUIManager.s_Instance.CloseWindow(UI_UID.Chat); // the chat would cover half of this menu; its unsent text is kept
        ShowButtons();
        // also shows all buttons during a guide, which may point to one of them
        Unfold(Preferences.Current.Get(UnfoldedKey, 0) == 1 || CUIManager.s_Instance.IsVisible(UI_UID.GuideWindow));
        base.Open();
        On = true;
    }

    public override void Close()
    {
        base.Close();
        On = false;
    }

    /// <summary>Shows or hides the button for limited offers.</summary>
    public void ManualActiveMainMenuButton(string name, bool blActive)
    {
        // Other names are ignored. CloseRanks has to come after the change, because it copies each
        // button's visibility to its parent and list.
        if (name == "Btn_ConditionalShop" && _buttons.Find(button => button.Node.Name == name) is { } offers)
        {
            offers.Node.ActiveSelf = blActive;
            CloseRanks();
        }
    }

    public void OnMenuButtonClick(string btnName)
    {
        // This test precedes Btn_Menu, so on the start map outside a guide quest even that name
        // does nothing. m_MenuButton calls Toggle directly and doesn't pass through here.
        if (btnName.Length == 0 || !CNetHandler.HasInstance || (CNetHandler.s_Instance.IsOnStartMap && !CQuestManager.IsGuideQuest))
        {
            return;
        }
        if (btnName == "Btn_Menu")
        {
            Toggle();
            return;
        }
        if (IsVisible)
        {
            Close();
        }
        switch (btnName)
        {
            case Restart: GoToLobby(); break;
            case "Btn_Exit": GameState.s_Instance.GameQuit(); break;
            case "Btn_ConditionalShop":
                // No window is opened here; the popups are cleared and the list is requested from
                // the server.
                CUIManager.s_Instance.CloseAllActivePopup();
                CNetHandler.s_Instance.cs_achieve_complete_time_list_req(wanted: true);
                break;
            default: OpenWindow(MenuEntries.Find(btnName)); break;
        }
    }

    protected override void OnDraw()
    {
        if (IsVisible) // not needed while the menu is closed
        {
            // The dot on the fold button stands for dots hidden in the folded part; once unfolded,
            // they can be seen themselves.
            _allDot.ActiveSelf = !_all.ActiveSelf && _all.AllBelow<UISignal>().Any(static dot => UISignal.Calls(dot.SignalType));
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_MenuButton.Clicked.Add(Toggle);
        _btnAll.Clicked.Add(() =>
        {
            Unfold(!_all.ActiveSelf);
            // Read after Unfold, so this stores the new state: unfolding saves 1, folding saves 0.
            // Open reads it back.
            Preferences.Current.Set(UnfoldedKey, _all.ActiveSelf ? 1 : 0);
        });
        foreach (UIButton button in Node.AllBelow<UIButton>())
        {
            // The menu button already has Toggle as its handler; a second one could undo the first
            // within the same click. The prefix is case-sensitive, which also leaves out _btnAll.
            if (button != m_MenuButton && button.Node.Name.StartsWith(Prefix, StringComparison.Ordinal))
            {
                _buttons.Add(button);
                button.Clicked.Add(() => OnMenuButtonClick(button.Node.Name));
            }
        }
        Array.ForEach(_lists, SortByLevel);
        this.Hear(CNetHandler.s_Instance.SeasonPassChanged, _ => ShowButtons());
        this.Hear(CNetHandler.s_Instance.LevelUp, _ => ShowButtons());
        // Needs _buttons to be filled. Although the menu starts closed, this first pass already
        // lets _early record buttons that have news now.
        ShowButtons();
        SetVisible(false);
        On = false;
    }

    private static void GoToLobby() => Leaving.AskFor("msg_goto_lobby", static () => CNetHandler.s_Instance.cs_user_goto_loginsvr_req());

    private static void OpenWindow(WindowAttribute? entry)
    {
        CUIManager manager = CUIManager.s_Instance;
        // An unknown button or a feature that is switched off ends silently; only a refusal from
        // MenuEntries is explained to the player.
        if (entry == null || !MenuEntries.IsOn(entry))
        {
            return;
        }
        UI_UID window = entry.Uid;
        if (MenuEntries.Refusal(window) is { } refusal)
        {
            CNotice.Refuse(refusal);
            return;
        }
        switch (window)
        {
            // Must stay before the plain StatInfoPanel case, which would otherwise take every
            // click. Another open window blocks the panel, unless the panel itself or Equip is
            // visible.
            case UI_UID.StatInfoPanel when manager.IsAnyWindowOpen && !manager.IsVisible(window) && !manager.IsVisible(UI_UID.Equip):
                return;
            case UI_UID.StatInfoPanel:
                CNetHandler.s_Instance.cs_player_my_alignment_req();
                manager.CloseWindow(UI_UID.ItemInfo);
                break;
            case UI_UID.ItemMake:
                CNetHandler.s_Instance.cs_item_make_limit_list_req();
                break;
            case UI_UID.Ranking when manager.IsVisible(UI_UID.BattleWindow):
                CNetData.s_Instance.ClearPvpRankData();
                break;
            case UI_UID.Auction or UI_UID.Post:
                // Returns, because the call at the end would open the window a second time without
                // its group argument.
                manager.OpenGroupWindow(window, 1);
                return;
            case UI_UID.Map:
                manager.OpenGroupWindow(window, 2);
                return;
        }
        manager.OpenWindow(window);
    }

    /// <summary>Shows all buttons, or only those for every day.</summary>
    private void Unfold(bool all) => (_all.ActiveSelf, _unfolded.ActiveSelf, _folded.ActiveSelf) = (all, all, !all);

    private void Toggle()
    {
        if (IsVisible)
        {
            Close();
        }
        else
        {
            CUIManager.s_Instance.OpenWindow(UI_UID.MainMenu);
        }
    }

    /// <summary>Switches off buttons that the map forbids, and hides those for a higher level unless they already have news.</summary>
    private void ShowButtons()
    {
        foreach (UIButton button in _buttons)
        {
            string name = button.Node.Name;
            // Recorded before the visibility is set, so that a new dot counts in this same pass.
            if (button.Node.GetBelow<UISignal>() is { } dot && UISignal.IsSignal(dot.SignalType))
            {
                _early.Add(name);
            }
            // Buttons without a window entry are always shown. For the others the level decides:
            // at level 8, a window with first level 10 gives LaterLevel 10, so its button is
            // hidden unless it is in _early.
            button.Node.ActiveSelf = MenuEntries.Find(name) is not { } entry || MenuEntries.HasCome(entry.Uid) || _early.Contains(name);
            CGameUtility.SetButtonActive(button,
                Needs.That(!MenuEntries.IsForbidden(name), "ERR_WRONG_MAP_TYPE")
                ?? Needs.That(name != "Btn_Event" || EventUIUtility.EventIconCheck(), "ERR_NO_TIME"));
        }
        // Levels 12 and 15 give "12 A, B · 15 C". The no-break spaces hold a level to its first
        // name and the dot to the entry before it, so a line can't begin with a dot.
        string ahead = string.Join("\u00A0· ", MenuEntries.Ahead(_early).Select(static step => $"{step.Level}\u00A0{step.Names}"));
        _later.Node.ActiveSelf = ahead.Length > 0;
        _later.Text = CLocalization.Format("Text_Menu_Later", ahead);
        // Has to come last. The loop hides this button, as its first level is int.MaxValue, unless
        // it had a dot; this call then decides by the offers alone and also runs CloseRanks for
        // all lists.
        ManualActiveMainMenuButton("Btn_ConditionalShop", CUIConditionalShopPopup.IsAnyOnSale);
    }

    /// <summary>Sorts the buttons by the level at which they appear. This is done here, because some of the levels are set in tables.</summary>
    private static void SortByLevel(Node list)
    {
        int place = 0;
        // Each button in these lists must have an entry in MenuEntries, or the lookup fails on
        // null. OrderBy is stable, so buttons of equal level keep their order. The parent is
        // moved, not the button, because it is the parent that takes up the place in the list.
        foreach (UIButton button in list.AllBelow<UIButton>()
            .OrderBy(static button => MenuEntries.FirstLevel(MenuEntries.Find(button.Node.Name)!.Uid)))
        {
            button.Node.Parent!.Index = place++;
        }
    }

    /// <summary>Closes the gaps of hidden buttons, and hides lists without any buttons.</summary>
    private void CloseRanks()
    {
        foreach (Node list in _lists)
        {
            bool any = false;
            foreach (UIButton button in list.AllBelow<UIButton>())
            {
                button.Node.Parent!.ActiveSelf = button.Node.ActiveSelf;
                // One visible button is enough to keep the list's parent shown.
                any |= button.Node.ActiveSelf;
            }
            list.Parent!.ActiveSelf = any;
        }
    }
}
