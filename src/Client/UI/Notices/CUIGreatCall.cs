namespace Tiv;

/// <summary>Something great has begun and takes visitors for a short while: what it is, how long still, and the way there.</summary>
[Window(UI_UID.GreatCall, "UI/UI_FX_GreatCall", Layer.GreatNotice)]
internal sealed class CUIGreatCall : CUIPassingNotice
{
    [Widget] private Label m_txtNews = null!;
    [Widget] private Label m_txtMore = null!;
    [Widget] private UIButton m_btnGo = null!;
    private Func<string> _more = static () => "";
    private Action _go = static () => { };

    protected override float Life => 14;
    protected override bool FadesWhenOver => true;

    /// <param name="news">Stands there large.</param>
    /// <param name="more">How long there is still time.</param>
    /// <param name="way">On the button.</param>
    /// <param name="go">What it does.</param>
    public void Show(string news, Func<string> more, string way, Action go)
    {
        (m_txtNews.Text, m_btnGo.Node.GetBelow<Label>()!.Text) = (news, way);
        (_more, _go) = (more, go);
        Open();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnGo.Clicked.Add(() =>
        {
            Close();
            _go();
        });
    }

    protected override void OnDraw() => m_txtMore.Text = _more();
}
