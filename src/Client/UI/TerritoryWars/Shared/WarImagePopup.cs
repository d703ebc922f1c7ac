namespace Tiv;

/// <summary>Won or lost, in one picture and one line. It goes by itself, once what comes after it is known.</summary>
internal abstract class WarImagePopup : CUIPopup
{
    /// <summary>Seconds after which it doesn't wait for anything any more.</summary>
    private const float Patience = 20;

    [Authored] private float m_fCloseTime = 4;
    [Widget] private Node m_WinImg = null!;
    [Widget] private Node m_DefeatImg = null!;
    [Widget] private Label m_Text = null!;
    private double _since;

    protected WarImagePopup() => m_blUseEscape = false;

    public override Held Holds => Held.Cover;

    /// <summary>What comes next can be shown.</summary>
    protected abstract bool IsReady { get; }

    /// <summary>Once a frame from then on, until the window is closed.</summary>
    protected abstract void GoOn();

    protected void Show(bool won, string text)
    {
        (m_WinImg.ActiveSelf, m_DefeatImg.ActiveSelf, m_Text.Text) = (won, !won, text);
        _since = Clock.RealNow;
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        this.Hear(CNetHandler.s_Instance.ZoneChanged, Close);
    }

    protected override void OnFrame()
    {
        double shown = Clock.RealNow - _since;
        if (shown >= m_fCloseTime && (IsReady || shown >= Patience))
        {
            GoOn();
        }
    }
}
