namespace Tiv;

/// <summary>Base class of notices at the edge of the screen that announce something completed.</summary>
internal abstract class CUIBanner : CUIPassingNotice
{
    [Widget] private Label m_TitleText = null!;
    [Widget] private Label m_InfoText = null!;
    [Widget] private Effect m_FxObj = null!;

    protected void Announce(string title, string info)
    {
        (m_TitleText.Text, m_InfoText.Text) = (title, info);
        m_FxObj.Play();
        CUISoundManager.Play(CUISoundManager.ESoundType.Alram_Default, alarm: false);
        Open();
    }
}
