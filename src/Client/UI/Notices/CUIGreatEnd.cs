namespace Tiv;

/// <summary>Announces that a boss fought by the player has fallen.</summary>
[Window(UI_UID.GreatEnd, "UI/UI_FX_GreatEnd", Layer.GreatNotice)]
internal sealed class CUIGreatEnd : CUIPassingNotice
{
    private const string SentenceEnd = ". ";

    [Widget] private Label m_txtNews = null!;
    [Widget] private Label m_txtMore = null!;

    protected override float Life => 7;

    /// <param name="news">The text. Its first sentence is written large, the rest below it.</param>
    public void Show(string news)
    {
        string[] sentences = news.Split(SentenceEnd, 2);
        m_txtNews.Text = sentences[0].TrimEnd('.');
        m_txtMore.Text = sentences.Length > 1 ? sentences[1] : "";
        m_txtMore.Node.ActiveSelf = sentences.Length > 1;
        Open();
    }
}
