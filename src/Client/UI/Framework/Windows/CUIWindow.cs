using R3;

namespace Tiv;

/// <summary>Anything that is shown, stacked and closed. What a window does beyond that stands in its own class.</summary>
internal class CUIWindow : CUIBase
{
    private const int EscapableFrom = (int)UI_UID.MainHUD;

    [Authored] protected UI_UID m_nUID;

    /// <summary>The part that is switched off while the window is hidden; without one the whole node is.</summary>
    [Authored] protected Node? m_trWindow;

    /// <summary>It follows the order of windows and answers the back key.</summary>
    [Authored] protected bool m_blUseEscape = true;

    /// <summary>It closes when the player moves to another map.</summary>
    [Authored] protected bool m_blCloseMoveScene = true;

    /// <summary>It is made anew each time it opens.</summary>
    [Authored] protected bool m_blCloseDestroy = true;

    private bool m_blVisible;

    protected CUIWindow() => m_nUID = WindowTable.NumberOf(GetType());

    public UI_UID UID
    {
        get => m_nUID;
        set => m_nUID = value;
    }

    /// <summary>What it keeps the player from as long as it is seen, besides being a page. News wait accordingly.</summary>
    public virtual Held Holds => Held.Nothing;

    public bool UseEscape => m_blUseEscape;
    public bool CloseMoveScene => m_blCloseMoveScene;
    public bool CloseDestroy => m_blCloseDestroy;
    public bool IsInitial { get; private set; }
    public bool IsOpen { get; set; }
    public bool IsVisible => Node != null && Node.Active && m_blVisible;

    private bool FollowsOthers => m_blUseEscape && this is not CUIGroupView && (int)m_nUID > EscapableFrom && CUIManager.HasInstance;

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
            CNotice.ForgetRefusal(); // it was about what was pressed before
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
        bool follows = m_blVisible && FollowsOthers; // also where the window it lies in went first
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

    /// <summary>Offers the back key; true when it was used.</summary>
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

    /// <summary>The cross of a page leads back to the game, that of a box only closes the box.</summary>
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

    /// <summary>Nobody leaves a result unseen: the first try to leave ends its show.</summary>
    private bool TellFirst()
    {
        if (this is not IResultShow { KeepsSecret: true } show)
        {
            return false;
        }
        show.EndShow();
        return true;
    }

    /// <summary>A slot was tapped whose events come to this window, or held long enough.</summary>
    public virtual void OnEventBaseSlotClick(CUISlotBase _slot, bool _blLong, CUISlotBase.EventType _type) { }

    /// <summary>Runs once, before the window is shown for the first time.</summary>
    protected virtual void UIInitial()
    {
        m_trWindow ??= Node.Find("Window");
        if (m_nUID != UI_UID.None && this is not CUIGroupView && CUIManager.HasInstance)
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

    /// <summary>Whatever it lay in has gone, and took it along without closing it.</summary>
    private void LeaveOrder()
    {
        if (m_blVisible && FollowsOthers && ReferenceEquals(CUIManager.s_Instance.GetWindow(m_nUID), this)) // several may have its number
        {
            CUIManager.s_Instance.OpenSequencePop(this);
        }
    }
}
