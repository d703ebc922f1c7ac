using R3;

namespace Tiv;

/// <summary>Base class of all windows: opening, closing, the order of windows and the back key.</summary>
internal class CUIWindow : CUIBase
{
    [Authored] protected UI_UID m_nUID;

    /// <summary>The part that is switched off while the window is hidden. If null, the whole node is switched off.</summary>
    [Authored] protected Node? m_trWindow;

    /// <summary>The window has a place in the order of open windows, so that the back key closes it.</summary>
    [Authored] protected bool m_blUseEscape = true;

    /// <summary>The window closes when the player moves to another map.</summary>
    [Authored] protected bool m_blCloseMoveScene = true;

    /// <summary>The window is destroyed when it closes, and made anew when it opens again.</summary>
    [Authored] protected bool m_blCloseDestroy = true;

    private bool m_blVisible;

    protected CUIWindow() => m_nUID = WindowTable.NumberOf(GetType());

    public UI_UID UID
    {
        get => m_nUID;
        set => m_nUID = value;
    }

    /// <summary>What the open window occupies the player with, besides being a page. News waits accordingly: see <see cref="Turns"/>.</summary>
    public virtual Busy Holds => Busy.Nothing;

    public bool UseEscape => m_blUseEscape;
    public bool CloseMoveScene => m_blCloseMoveScene;
    public bool CloseDestroy => m_blCloseDestroy;
    public bool IsInitial { get; private set; }
    public bool IsOpen { get; set; }
    public bool IsVisible => Node != null && Node.Active && m_blVisible;

    /// <summary>The manager knows the window by its number. Parts of other windows have none.</summary>
    private bool IsKnown => m_nUID != UI_UID.None && this is not CUIGroupView && CUIManager.HasInstance;

    private bool FollowsOthers => m_blUseEscape && IsKnown;

    public void SetVisible(bool visible)
    {
        m_blVisible = visible;
        if (visible)
        {
            ACTIVE = true;
            ScreenRoom.Renew();
        }
        if (m_trWindow.Alive() is { } window)
        {
            window.ActiveSelf = visible;
        }
        else
        {
            ACTIVE = visible;
        }
        OnVisible(visible);
    }

    public virtual void Open()
    {
        Prepare();
        if (!IsVisible && UIPointers.Acting != null)
        {
            CNotice.ForgetRefusal(); // an earlier refusal beside the pressed button would seem to be about this window
        }
        if (!IsVisible && FollowsOthers)
        {
            CUIManager.s_Instance.OpenSequencePush(this);
        }
        SetVisible(true);
    }

    public virtual void Close()
    {
        if (m_blVisible && CNetHandler.HasInstance)
        {
            CNetHandler.s_Instance.LeaveAlone();
        }
        bool follows = m_blVisible && FollowsOthers; // true even if a parent was hidden before
        SetVisible(false);
        IsOpen = false;
        if (follows)
        {
            CUIManager.s_Instance.OpenSequencePop(this);
            CUIResources.s_Instance.MessageBox.Interrupt(this);
        }
        if (m_blCloseDestroy && this is not CUIGroupView && CUIManager.HasInstance)
        {
            m_blCloseDestroy = false;
            CUIManager.s_Instance.DestroyWindow(m_nUID);
        }
    }

    /// <summary>Handles the back key. True if the window used it.</summary>
    public virtual bool Escape()
    {
        if (!IsVisible || !FollowsOthers)
        {
            return false;
        }
        if (!TellFirst())
        {
            Close();
        }
        return true;
    }

    /// <summary>The close button of a page leads back to the game; that of a popup only closes the popup.</summary>
    public virtual void OnCloseButton()
    {
        if (IsVisible && TellFirst())
        {
            return;
        }
        if (IsVisible && FollowsOthers && WindowTable.FillsScreen(UID))
        {
            CUIManager.s_Instance.CloseAllActivePopup();
        }
        else
        {
            Close();
        }
    }

    /// <summary>If the window still hides a result, shows it instead of closing. True if it did.</summary>
    private bool TellFirst()
    {
        if (this is not IResultShow { KeepsSecret: true } show)
        {
            return false;
        }
        show.EndShow();
        return true;
    }

    /// <summary>Called when the player taps or holds a slot that reports to this window.</summary>
    public virtual void OnEventBaseSlotClick(CUISlotBase _slot, bool _blLong, CUISlotBase.EventType _type) { }

    /// <summary>Runs once, before the window is shown for the first time.</summary>
    protected virtual void UIInitial()
    {
        m_trWindow ??= Node.Find("Window");
        if (IsKnown)
        {
            CUIManager.s_Instance.AddWindow(m_nUID, this);
        }
    }

    protected virtual void OnVisible(bool visible) { }

    protected override void OnCreate() => Prepare();

    private void Prepare()
    {
        if (!IsInitial)
        {
            IsInitial = true;
            Disposable.Create(LeaveOrder).EndWith(this);
            UIInitial();
        }
    }

    /// <summary>Removes the window from the order of open windows if it is destroyed without having been closed.</summary>
    private void LeaveOrder()
    {
        // another window may have the same number by now
        if (m_blVisible && FollowsOthers && ReferenceEquals(CUIManager.s_Instance.GetWindow(m_nUID), this))
        {
            CUIManager.s_Instance.OpenSequencePop(this);
        }
    }
}
