namespace Tiv;

/// <summary>A line of text about an item, with the change compared with the worn one.</summary>
internal sealed class CUIItemInfoAbilitySlot : CUIBase
{
    private const float AboveHead = 4;

    [Widget] private Label m_txtAbilityValue = null!;
    [Widget] private Label m_txtAbilityComp = null!;

    /// <summary>The ornament beside the heading of a section.</summary>
    [Widget] private Node m_goHead = null!;

    public void SetAbilitySlot(string strValue, string strComp)
    {
        Show(strValue, head: false);
        m_txtAbilityComp.Node.ActiveSelf = strComp.Length > 0;
        m_txtAbilityComp.Text = strComp;
    }

    public void SetHead(string text)
    {
        Show(text, head: true);
        m_txtAbilityComp.Node.ActiveSelf = false;
    }

    private void Show(string text, bool head)
    {
        ACTIVE = true;
        m_txtAbilityValue.Text = text;
        m_txtAbilityValue.Bold = head;
        m_txtAbilityValue.Color = Theme.Current.Color(head ? "text.link" : "text.body");
        m_txtAbilityValue.Box.Wide = head ? Length.Content : Length.Fill;
        m_goHead.ActiveSelf = head;
        Node.Get<UIBox>()!.Margin = new Sides(0, 0, 0, head ? AboveHead : 0);
    }
}
