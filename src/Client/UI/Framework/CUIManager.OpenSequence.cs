namespace Tiv;

/// <summary>The order of open windows, the newest last. The back key closes the newest.</summary>
internal sealed partial class CUIManager
{
    private const float LeftAlone = 60;

    /// <summary>Seconds without input after which an open menu counts as forgotten. This is shorter than for windows, since every choice closes the menu.</summary>
    private const float MenuLeftAlone = 10;

    private readonly List<UI_UID> m_OpenSequence = [];
    private UI_UID m_eVisibleWindow = UI_UID.MainHUD;
    private bool _heardKeys, _answeredKeys;

    /// <summary>The window that fills the screen, or the game's display if there is none.</summary>
    public UI_UID VisibleFullWindow { get; private set; } = UI_UID.MainHUD;

    public bool IsFullWindowOpen => VisibleFullWindow != UI_UID.MainHUD;

    /// <summary>A window or question is open and visible. The character can't be moved then. A menu leaves room for that.</summary>
    public bool IsAnyWindowOpen => CMessageBox.isVisible || GetCurrentWindow is { IsVisible: true, Holds: not Busy.Menu };

    /// <summary>Keys control the character. Still false in the frame in which a window closes: the key that closed it shall do nothing else.</summary>
    public bool HearsKeys => _heardKeys && IsFreeForKeys;

    /// <summary>Keys may answer the window in front: no text is being typed, and no question is open.</summary>
    public bool AnswersKeys => _answeredKeys && HasKeys;

    private static bool HasKeys => !TextInput.HasKeyboard && !CMessageBox.isVisible;
    private bool IsFreeForKeys => HasKeys && !IsAnyWindowOpen && !IsTalking && !IsWatchingScenes;

    /// <summary>
    /// The player is using a window that a journey or a talk would close. Small windows and menus no longer count after a while
    /// without input, large notices once the player presses on.
    /// </summary>
    public bool IsWindowInUse => IsFullWindowOpen || IsWatchingScenes || IsVisible(UI_UID.ConditionalShopPopup) || (IsTellingGreat && !_goesOn)
        || Clock.RealNow - Input.LastUsed < (IsAnyWindowOpen ? LeftAlone : (Held & Busy.Menu) != 0 ? MenuLeftAlone : 0);

    public CUIWindow? GetCurrentWindow => m_eVisibleWindow == UI_UID.MainHUD ? null : GetWindow(m_eVisibleWindow);

    /// <summary>Registers an opened window as the newest. A window that fills the screen closes all others and hides the game's display.</summary>
    public void OpenSequencePush(CUIWindow window)
    {
        ScreenRoom.Change();
        AddWindow(window.UID, window); // several help windows share a number: it belongs to the one that is shown
        m_eVisibleWindow = window.UID;
        CUIResources.s_Instance.Hints.Words.ACTIVE = false; // the hint would cover the window
        GetWindow<CUIRewardPopup>()?.MakeWay();
        if (WindowTable.FillsScreen(window.UID))
        {
            CloseOpen(static uid => !WindowTable.FillsScreen(uid));
            if (window.UID != UI_UID.LuckyWheelPopup)
            {
                CloseOpen(static _ => true);
            }
            TakeScreen(window.UID);
        }
        m_OpenSequence.Remove(window.UID);
        m_OpenSequence.Add(window.UID);
    }

    public void OpenSequencePop(CUIWindow window)
    {
        ScreenRoom.Change();
        m_OpenSequence.Remove(window.UID);
        if (window.UID == m_eVisibleWindow)
        {
            m_eVisibleWindow = Newest();
        }
        else if (window.UID == UI_UID.ConditionalShopPopup
            && m_eVisibleWindow == UI_UID.MainHUD
            && Newest() is var below
            && WindowTable.FillsScreen(below))
        {
            TakeScreen(below); // the window below fills the screen again, as it did before the offer was opened
        }
        if (WindowTable.FillsScreen(window.UID))
        {
            VisibleFullWindow = m_eVisibleWindow;
        }
        if (m_eVisibleWindow == UI_UID.MainHUD)
        {
            VisibleFullWindow = UI_UID.MainHUD;
            m_goFullScreenBack.ActiveSelf = false;
            ShowMainHUD(true);
        }
    }

    /// <summary>Closes all windows and returns to the game. Windows that outlast a change of the map stay open and still answer the back key.</summary>
    public void CloseAllActivePopup()
    {
        CUIResources.s_Instance.MessageBox.Interrupt();
        if (CUIResources.s_Instance.SearchMessageBox is { IsVisible: true } question)
        {
            question.Close(); // tells the window that asked that there is no answer
        }
        UI_UID[] open = [.. m_OpenSequence];
        m_OpenSequence.RemoveAll(uid => GetWindow(uid) is not { CloseMoveScene: false, IsVisible: true });
        (m_eVisibleWindow, VisibleFullWindow) = (Newest(), UI_UID.MainHUD);
        m_goFullScreenBack.ActiveSelf = false;
        ShowMainHUD(true);
        foreach (UI_UID uid in open)
        {
            if (GetWindow(uid) is { CloseMoveScene: true } window)
            {
                window.Close();
            }
        }
    }

    /// <summary>Handles the back key inside the game. True if something answered it.</summary>
    public bool OnEscape()
    {
        if (GetWindow<CUISleepMode>() is { IsVisible: true } dark)
        {
            dark.SetSleepOff();
            return true;
        }
        if (CUIDropdownList.CloseOpen() || GetWindow(UI_UID.StyleDungeonEnterPopup)?.Escape() == true)
        {
            return true; // both lie above all other windows
        }
        if (!IsVisible(UI_UID.CaptchaPopup) && m_OpenSequence.Count > 0 && GetWindow(m_OpenSequence[^1])?.Escape() == true)
        {
            return true;
        }
        return FirstOpen(BackKey.Waits) != null || CloseAside() || GetWindow(UI_UID.MainHUD)?.Escape() == true || LetGo();
    }

    /// <summary>Lets go of the selected character or creature. True if there was one: the back key then doesn't ask to leave the game.</summary>
    private static bool LetGo() =>
        CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.DeselectedObject(CActorMyPlayer.s_Instance.GetSelectedObject());

    private CUIWindow? FirstOpen(BackKey does) =>
        m_dicWindow.Values.FirstOrDefault(window => window.IsVisible && WindowTable.Find(window.UID)?.BackKey == does);

    private bool CloseAside()
    {
        CUIWindow? board = FirstOpen(BackKey.Closes);
        board?.Close();
        return board is not null;
    }

    private void TakeScreen(UI_UID full)
    {
        m_eVisibleWindow = VisibleFullWindow = full;
        m_goFullScreenBack.ActiveSelf = WindowTable.Find(full) is { ShowsWorld: false };
        ShowMainHUD(false);
    }

    private UI_UID Newest() =>
        m_OpenSequence.Count == 0 || m_OpenSequence[^1] == UI_UID.ConditionalShopPopup ? UI_UID.MainHUD : m_OpenSequence[^1];

    private void CloseOpen(Predicate<UI_UID> which)
    {
        for (int index = m_OpenSequence.Count - 1; index >= 0; index = Math.Min(index, m_OpenSequence.Count) - 1)
        {
            if (which(m_OpenSequence[index]))
            {
                CloseWindow(m_OpenSequence[index]);
            }
        }
    }

    private void ShowMainHUD(bool visible)
    {
        if (GetWindow(UI_UID.MainHUD) is { } display && display.IsVisible != visible)
        {
            display.SetVisible(visible);
        }
    }

    protected override void OnLateFrame() => (_heardKeys, _answeredKeys) = (IsFreeForKeys, HasKeys);
}
