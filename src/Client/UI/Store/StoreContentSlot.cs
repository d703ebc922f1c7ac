namespace Tiv;

/// <summary>One thing that goods hold.</summary>
internal sealed class StoreContentSlot : CUIBase
{
    [Widget] private Node m_SlotArea = null!;
    [Widget] private Picture m_imgIcon = null!;
    [Widget] private Label m_txtInfo = null!;

    public void Show(string text, Sprite? icon)
    {
        m_SlotArea.ActiveSelf = icon != null;
        m_imgIcon.Sprite = icon;
        m_txtInfo.Text = text;
    }
}
