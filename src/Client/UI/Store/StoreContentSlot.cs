/*
 * Shows one row of text with an optional picture, and offers the item window only for rows that
 * were given an item. Both Show overloads end in the same drawing code.
 */
namespace Tiv;

/// <summary>An item that goods contain. Its picture can be tapped to read what it does.</summary>
internal sealed class StoreContentSlot : CUIBase
{
    [Widget] private Node m_SlotArea = null!;
    [Widget] private Picture[] m_imgGrade = [];
    [Widget] private Picture m_imgIcon = null!;
    [Widget] private Label m_txtInfo = null!;

    [Widget] private Button m_btnItem = null!;
    private CGameTable.SItemData? _item;

    /// <summary>
    /// The other overload hides the button, so it has to run before the button is turned on here.
    /// </summary>
    public void Show(string text, CGameTable.SItemData item)
    {
        Show(text, CSpriteAtlas.GetItemSprite(item.m_Icon_Img), item.Grade);
        _item = item;
        m_btnItem.Node.ActiveSelf = true;
    }

    public void Show(string text, Sprite? icon, EItemGrade grade = EItemGrade.IG_NARMAL)
    {
        m_SlotArea.ActiveSelf = icon != null;
        m_imgIcon.Sprite = icon;
        Array.ForEach(m_imgGrade, part => part.Color = CGameUtility.GetItemGradeColor(grade));
        m_txtInfo.Text = text;
        m_btnItem.Node.ActiveSelf = false;
    }

    /// <summary>
    /// The button is visible only after an item was passed to Show, which is why _item isn't null
    /// when it is tapped.
    /// </summary>
    protected override void OnCreate() => m_btnItem.Clicked.Add(() =>
        CUIManager.s_Instance.OpenWindow<CUIItemInfoWindow>()?.OpenItemInfoCenter(_item!, isUseCoverBack: true));
}
