namespace Tiv;

/// <summary>Announces a large event that can be joined for a short time: its name, the remaining time, and a button that leads there.</summary>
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

    /// <param name="news">The large text.</param>
    /// <param name="more">Returns the text with the remaining time.</param>
    /// <param name="way">Caption of the button.</param>
    /// <param name="go">Called when the player presses the button.</param>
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
