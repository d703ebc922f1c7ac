namespace Tiv;

/// <summary>A great creature that the player has fought is gone.</summary>
[Window(UI_UID.GreatEnd, "UI/UI_FX_GreatEnd", Layer.GreatNotice)]
internal sealed class CUIGreatEnd : CUIPassingNotice
{
    private const string SentenceEnd = ". ";

    [Widget] private Label m_txtNews = null!;
    [Widget] private Label m_txtMore = null!;

    protected override float Life => 7;

    /// <param name="news">Its first sentence stands there large, what else there is to say below it.</param>
    public void Show(string news)
    {
        string[] sentences = news.Split(SentenceEnd, 2);
        m_txtNews.Text = sentences[0].TrimEnd('.');
        m_txtMore.Text = sentences.Length > 1 ? sentences[1] : "";
        m_txtMore.Node.ActiveSelf = sentences.Length > 1;
        Open();
    }
}
