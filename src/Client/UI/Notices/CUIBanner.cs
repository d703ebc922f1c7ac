namespace Tiv;

/// <summary>Something done, in a line at the edge. What is told meanwhile waits for its turn, and keeps it on screen.</summary>
internal abstract class CUIBanner : CUIPassingNotice
{
    [Widget] protected Label m_TitleText = null!;
    [Widget] protected Label m_InfoText = null!;
    [Widget] private Effect m_FxObj = null!;

    /// <summary>False when nothing waits.</summary>
    protected abstract bool ShowNext();

    protected void Announce(string title, string info)
    {
        (m_TitleText.Text, m_InfoText.Text) = (title, info);
        m_FxObj.Play();
        CUISoundManager.Play(CUISoundManager.ESoundType.Alram_Default, alarm: false);
    }

    protected override void End()
    {
        if (ShowNext())
        {
            Open();
        }
        else
        {
            Close();
        }
    }
}
