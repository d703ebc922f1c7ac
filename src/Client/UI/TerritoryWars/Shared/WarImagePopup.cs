namespace Tiv;

/// <summary>Shows victory or defeat with a picture and a line of text. It goes on by itself as soon as the result is known.</summary>
internal abstract class WarImagePopup : CUIPopup
{
    /// <summary>Seconds after which it goes on without the result.</summary>
    private const float Patience = 20;

    [Authored] private float m_fCloseTime = 4;
    [Widget] private Node m_WinImg = null!;
    [Widget] private Node m_DefeatImg = null!;
    [Widget] private Label m_Text = null!;
    private double _since;

    protected WarImagePopup() => m_blUseEscape = false;

    public override Busy Holds => Busy.Cover;

    /// <summary>True if the next window can be shown.</summary>
    protected abstract bool IsReady { get; }

    /// <summary>Opens what comes next. Called in every frame until the window is closed.</summary>
    protected abstract void GoOn();

    protected void Show(bool won, string text)
    {
        m_WinImg.ActiveSelf = won;
        m_DefeatImg.ActiveSelf = !won;
        m_Text.Text = text;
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
