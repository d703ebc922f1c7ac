namespace Tiv;

/// <summary>A price or a present: a currency with its amount, or one item.</summary>
internal sealed class UIPropertyView : CUIBase
{
    [Widget(Optional = true)] private Label? m_PropertyName = null;
    [Widget(Optional = true)] private Picture? m_PropertyIcon = null;
    [Widget(Optional = true)] private Label? m_PropertyCount = null;

    /// <summary>For an item, <paramref name="count"/> is the number of its row in the table. With <paramref name="check"/>, an amount that the character can't pay is red.</summary>
    public void SetProperty(EPropertType type, long count, bool check = false)
    {
        if (type == EPropertType.ITEM)
        {
            CGameTable.SItemData? item = CGameTable.ItemData.GetValue((uint)count);
            ACTIVE = item != null;
            Write(item?.Name ?? "", item == null ? null : CSpriteAtlas.GetItemSprite(item.m_Icon_Img), " x1");
            return;
        }
        ACTIVE = type != EPropertType.NONE;
        if (type != EPropertType.NONE)
        {
            string amount = type == EPropertType.EXP ? CGameUtility.ExpToPercent(count) : StringHelper.GroupSeparator(count);
            bool lacks = check && type != EPropertType.EXP && !CNetData.s_Instance.m_PropertyData.PropertyCheck(type, count);
            Write(Propert.Name(type), Propert.ItemIcon(type), lacks ? $"<color=red>{amount}</color>" : amount);
        }
    }

    public void SetProperty(string title, EPropertType type, long count, bool check = false)
    {
        SetProperty(type, count, check);
        if (m_PropertyName != null)
        {
            m_PropertyName.Text = title;
        }
    }

    private void Write(string name, Sprite? icon, string count)
    {
        if (m_PropertyName != null)
        {
            m_PropertyName.Text = name;
        }
        if (m_PropertyIcon != null)
        {
            m_PropertyIcon.Sprite = icon;
        }
        if (m_PropertyCount != null)
        {
            m_PropertyCount.Text = count;
        }
    }
}
