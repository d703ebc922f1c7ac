namespace Tiv;

/// <summary>What each enchant level of an item gives, and up to which one nothing can go wrong.</summary>
internal sealed class CUIItemInfoEnchantInfo : CUIBase
{
    private const int Levels = 20;

    [Widget] private Label m_txtTitle = null!;
    [Widget] private CUIItemInfoAbilitySlot m_pfSlot = null!;
    [Widget] private ScrollArea m_scrollRect = null!;

    public void ClearEnchantInfo()
    {
        Node rows = m_scrollRect.Content.Node;
        for (int i = 0; i < rows.ChildCount; i++)
        {
            rows.Child(i).ActiveSelf = false;
        }
        m_txtTitle.Text = CLocalization.Format("Text_EnchantInfoTitle", 0);
    }
}
