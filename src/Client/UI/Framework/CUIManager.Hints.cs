namespace Tiv;

/// <summary>Hints beside things.</summary>
internal sealed partial class CUIManager
{
    [Widget] private CUIItemNameTooltip m_ItemNameObj = null!;
    [Widget] private CUIBuffTooltip m_BuffObj = null!;

    public void ItemNameToolTip(string text, UIBox target) => m_ItemNameObj.SetTarget(text, target, above: true);
    public void PetCollectToolTip(string text, UIBox target) => m_ItemNameObj.SetTarget(text, target, above: false);
    public void BuffToolTip(uint buff, UIBox target) => m_BuffObj.SetTarget(target, buff);

    /// <summary>Words for a sign on which the mouse rests. Its element has a <see cref="HoverArea"/>.</summary>
    public static void Explain(Control? sign, Func<string> words) => sign?.Node.Get<HoverArea>()!.Hovered.Add(over =>
    {
        UIBox box = sign.Node.Get<UIBox>()!;
        if (over)
        {
            s_Instance.ItemNameToolTip(words(), box);
        }
        else if (HasInstance)
        {
            s_Instance.m_ItemNameObj.Leave(box);
        }
    });
}
