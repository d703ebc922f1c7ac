namespace Tiv;

/// <summary>A title won, a collection completed.</summary>
[Window(UI_UID.CompletePopup, "UI/RewardPopup_Collection", Layer.EdgeNotice)]
internal sealed class CUICompletePopup : CUIBanner
{
    private readonly OrderedDictionary<string, string> m_DicText = [];
    private bool m_Show;

    /// <summary>A later text for the same title takes the place of one that still waits.</summary>
    public void SetCompleteText(string title, string text)
    {
        m_DicText[title] = text;
        if (!m_Show)
        {
            ShowNext();
        }
        Open();
    }

    protected override bool ShowNext()
    {
        m_Show = m_DicText.Count > 0;
        if (m_Show)
        {
            (string title, string text) = m_DicText.GetAt(0);
            m_DicText.RemoveAt(0);
            Announce(title, text);
        }
        return m_Show;
    }
}
