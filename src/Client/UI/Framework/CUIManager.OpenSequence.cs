namespace Tiv;

/// <summary>Which windows are open, the newest last. The newest answers the back key.</summary>
internal sealed partial class CUIManager
{
    private const float LeftAlone = 60;

    /// <summary>A choice closes the menu; whoever makes none has forgotten it sooner than a window.</summary>
    private const float MenuLeftAlone = 10;

    private readonly List<UI_UID> m_OpenSequence = [];
    private UI_UID m_eVisibleWindow = UI_UID.MainHUD;
    private bool _heardKeys, _answeredKeys;

    /// <summary>The full window that decides what the screen shows.</summary>
    public UI_UID VisibleFullWindow { get; private set; } = UI_UID.MainHUD;

    public bool IsFullWindowOpen => VisibleFullWindow > UI_UID.CanNotMove;

    /// <summary>Then nobody walks. What was opened where nobody sees it doesn't count.</summary>
    public bool IsAnyWindowOpen => CMessageBox.isVisible || (m_eVisibleWindow > UI_UID.CanNotMove && GetCurrentWindow is { IsVisible: true });

    /// <summary>Keys mean the world, now and in the frame before: the one that closes something belongs to that.</summary>
    public bool HearsKeys => _heardKeys && IsFreeForKeys;

    /// <summary>The same for what lies in front: neither a text that is written nor a question has them.</summary>
    public bool AnswersKeys => _answeredKeys && HasKeys;

    private static bool HasKeys => !TextInput.HasKeyboard && !CMessageBox.isVisible;
    private bool IsFreeForKeys => HasKeys && !IsAnyWindowOpen && !IsTalking;

    /// <summary>
    /// The player is at a window that a journey or a talk would close: a page, or a small one
    /// or a menu unless it was left alone. Great news count, too, until the player presses on.
    /// </summary>
    public bool IsWindowInUse => IsFullWindowOpen || IsVisible(UI_UID.ConditionalShopPopup) || (IsTellingGreat && !_goesOn)
        || Clock.RealNow - Input.LastUsed < (IsAnyWindowOpen ? LeftAlone : (Held & Held.Menu) != 0 ? MenuLeftAlone : 0);

    public CUIWindow? GetCurrentWindow => m_eVisibleWindow == UI_UID.MainHUD ? null : GetWindow(m_eVisibleWindow);

    /// <summary>What fills the screen closes all others and hides the game's own display; a box lies above what is there.</summary>
    public void OpenSequencePush(CUIWindow window)
    {
        ScreenRoom.Change();
        AddWindow(window.UID, window); // several have the number of a help; the one that is shown answers to it
        m_eVisibleWindow = window.UID;
        CUIResources.s_Instance.Hints.Words.ACTIVE = false; // it would lie above the window
        if (!IsTalking)
        {
            GetWindow<CUIRewardPopup>()?.MakeWay();
        }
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
        else if (window.UID == UI_UID.ConditionalShopPopup && m_eVisibleWindow == UI_UID.MainHUD && Newest() is var below && WindowTable.FillsScreen(below))
        {
            TakeScreen(below); // looking at an offer's price had ended as if there were none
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

    /// <summary>Back to the game. Windows that outlast a change of the map stay, and answer the back key as before.</summary>
    public void CloseAllActivePopup()
    {
        CUIResources.s_Instance.MessageBox.Interrupt();
        if (CUIResources.s_Instance.SearchMessageBox is { IsVisible: true } question)
        {
            question.Close(); // whoever asked hears that nobody answered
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

    /// <summary>The back key inside the game.</summary>
    public bool OnEscape()
    {
        if (GetWindow<CUISleepMode>() is { IsVisible: true } dark)
        {
            dark.SetSleepOff();
            return true;
        }
        if (CUIDropdownList.CloseOpen() || GetWindow(UI_UID.StyleDungeonEnterPopup)?.Escape() == true)
        {
            return true; // it lies above whatever is open
        }
        if (!IsVisible(UI_UID.CaptchaPopup) && m_OpenSequence.Count > 0 && GetWindow(m_OpenSequence[^1])?.Escape() == true)
        {
            return true;
        }
        return IsResultOpen || CloseAside() || GetWindow(UI_UID.MainHUD)?.Escape() == true || LetGo();
    }

    /// <summary>Whoever has selected somebody means them, and not the game.</summary>
    private static bool LetGo() => CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.DeselectedObject(CActorMyPlayer.s_Instance.GetSelectedObject());

    /// <summary>Something that is read and touched away, not left by a key; a question about quitting would come out of nowhere.</summary>
    private bool IsResultOpen => Array.Exists([UI_UID.EnchantResult, UI_UID.DungeonResult, UI_UID.SiegeResult, UI_UID.DomainBattleResult], IsVisible);

    /// <summary>Boards that lie open beside a fight have no place in the order of windows. Else the player would be asked to leave.</summary>
    private bool CloseAside()
    {
        CUIWindow? board = Array.ConvertAll([UI_UID.CrossWorldAuctionPopup, UI_UID.SiegeWarSituationManager, UI_UID.DomainBoardPopup], GetWindow)
            .FirstOrDefault(static window => window is { IsVisible: true });
        board?.Close();
        return board is not null;
    }

    private void TakeScreen(UI_UID full)
    {
        m_eVisibleWindow = VisibleFullWindow = full;
        m_goFullScreenBack.ActiveSelf = full is not (UI_UID.QuestDialogue or UI_UID.ClearShopDialogue);
        ShowMainHUD(false);
    }

    private UI_UID Newest() => m_OpenSequence.Count == 0 || m_OpenSequence[^1] == UI_UID.ConditionalShopPopup ? UI_UID.MainHUD : m_OpenSequence[^1];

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
