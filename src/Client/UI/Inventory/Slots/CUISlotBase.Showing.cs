/*
 * Fills a slot with an item of the player, a kind of item, a property, a monster or a named icon.
 * SetItem stores the item and then goes through the virtual SetIcon, which reads the item's table
 * row and draws icon, background, amount, enchant level and sockets. The methods for properties,
 * monsters and named icons empty the slot first. The indexes and amounts stored here are read
 * again by the touch code for the name and the details.
 */
namespace Tiv;

/// <summary>Methods that show something in a slot. Each replaces the last content.</summary>
internal partial class CUISlotBase
{
    /// <summary>Larger numbers of runes are written as this number with a plus.</summary>
    private const int MAX_COUNT_FOR_UI = 9999;

    private static readonly Color s_paid = CGameUtility.RGBToColor(255, 148, 0);

    public void SetItem(CNetData.CItemData? _item)
    {
        if (_item is null or { m_cCnt: 0 })
        {
            ClearItem();
            return;
        }
        // Stored before SetIcon, because the override in CUIItemSlot reads ItemData for the locked
        // and new marks.
        ItemData = _item;
        SetIcon(_item.m_item_index, WornAs(_item), _item.m_cCnt, _item.m_cPower,
            _item.m_bSoulEnchant != 0, (_item.m_bBelong & CNetData.CItemData.SafeScrollUsed) != 0);
        ShowEnchant(_item.m_cPower);
        SetRuneSlotIcon(_item);
    }

    /// <summary>Shows an item of the player. If they don't have it, the slot becomes empty.</summary>
    public void SetItem(ulong _itemUID) => SetItem(CNetData.s_Instance.GetInvenItemFromUID(_itemUID));
    public void SetItem(CNetData.EquipItem _item) => SetItem(_item.m_item_uid);

    public virtual void SetIcon(uint _nIndex, EEquipType _blEquiped, int _nCount, int _nLevel, bool _blSoulEnchant, bool _blScrollCheck)
    {
        // For an index without a table row this method changes nothing, so a caller that needs an
        // empty slot then has to clear it beforehand.
        if (CGameTable.ItemData.GetValue(_nIndex) is not { } row)
        {
            return;
        }
        ItemIndex = _nIndex;
        ItemPower = _nLevel;
        ItemCount = _nCount;
        ItemSoulEnchant = _blSoulEnchant;
        SetScrollCheck(_blScrollCheck);
        ShowIcon(CSpriteAtlas.GetItemSprite(row.m_Icon_Img));
        // Accessories of the paid kind get their own colour instead of that of their grade. Soul
        // stones keep the grade colour whatever their equip slot is.
        bool paid = row.m_Item_Type != EItemType.IT_SOUL_STONE && CGameUtility.IsCashAccessary(row.Equip_Slot);
        PaintBack(paid ? s_paid : CGameUtility.GetItemGradeColor(row.m_Grade), paid ? "paid" : $"{(int)row.m_Grade}");
        if (m_imgSubItem != null)
        {
            m_imgSubItem.Node.ActiveSelf = row.m_Item_Type == EItemType.IT_CARD_MONSTER;
            m_imgSubItem.Sprite = m_imgSubItem.Node.ActiveSelf ? CGameUtility.GetMonsterCodeGradeSprite(row.m_Grade) : null;
        }
        // A number appears only for two or more of an item that can be stacked; the empty text
        // hides the label.
        ShowCount(_nCount < 2 || row.m_Stack_Count < 2 ? "" : CountText(_nCount));
        ShowEnchant(_nLevel);
        ShowSockets(_nIndex, _nLevel);
    }

    public void SetIcon(string _strIconName)
    {
        ClearItem();
        ShowIcon(CSpriteAtlas.GetItemSprite(_strIconName));
        PaintBack(CGameUtility.GetItemGradeColor(EItemGrade.IG_NARMAL), "0");
    }

    public void SetIcon(EPropertType _type, int _nCount)
    {
        if (_type == EPropertType.EXP)
        {
            SetExp(_nCount);
            // SetExp has just set ItemCount to 0, so the amount has to be stored after it.
            ItemCount = _nCount;
        }
        else
        {
            ShowProperty(_type);
            SetIconCount(_nCount);
        }
    }

    public void SetExp(long _exp)
    {
        ShowProperty(EPropertType.EXP);
        ItemCount = 0;
        ShowCount($"+{CGameUtility.ExpToPercent(_exp)}"); // without the plus, a percentage would be taken for a chance
    }

    /// <param name="level">Level of this monster; 0 for the usual level of its kind.</param>
    public void SetMonsterIcon(uint _nIndex, int level = 0)
    {
        ClearItem();
        if (!CGameTable.MonsterData.TryGet(_nIndex, out var row))
        {
            return;
        }
        MonsterIndex = _nIndex;
        ShowIcon(CSpriteAtlas.GetMonsterSprite(row.Icon_Img));
        PaintBack(CGameUtility.GetMonsterGradeColor(row.Grade), "0");
        ShowCount(StringHelper.Level(level != 0 ? level : row.Level));
    }

    /// <summary>Shows the amount, but no number for a single item.</summary>
    public void SetIconCount(int _nCount)
    {
        ItemCount = _nCount;
        ShowCount(_nCount < 2 ? "" : CountText(_nCount));
    }

    /// <summary>Shows the amount, also for a single item. 0 leaves the text as it is.</summary>
    public void SetCount(int _nCount)
    {
        // Only the text changes here; ItemCount keeps its value.
        if (_nCount != 0)
        {
            ShowCount(CountText(_nCount));
        }
    }

    /// <summary>Shows the enchant level at the place that the rune window needs.</summary>
    public void SetRuneEnchantText()
    {
        // Moves the level that ShowEnchant has drawn to the other label and hides the first one.
        // Call it once after each SetIcon: a second call would find the first label hidden and
        // hide the rune label too.
        bool shown = m_goEnchant.ActiveSelf;
        Show(m_goRuneEnchant, shown);
        if (shown && m_goRuneEnchant?.Child(0).Get<Label>() is { } text)
        {
            text.Text = m_goEnchant.Child(0).Get<Label>()!.Text;
            m_goEnchant.ActiveSelf = false;
        }
    }

    public void SetRuneSlotIcon(CNetData.CItemData itemData)
    {
        // Without sockets the count is null, the comparison is false and the loop doesn't run. A
        // socket beyond the end of runeIndexArray reads as 0 and is shown without a rune.
        for (int i = 0; i < smallRuneSlots?.Count && CGameUtility.CanAttachRune(itemData.m_item_index); i++)
        {
            smallRuneSlots[i].SetActiveRuneSlot(itemData.runeIndexArray.ElementAtOrDefault(i) != 0);
        }
    }

    public void SetScrollCheck(bool _blCheck) => Show(m_imgScrollCheck?.Node, _blCheck);

    /// <summary>
    /// Soul stones have their own sets. For other items the selected set is asked first, so an item
    /// found there counts as ET_Equipped even if the other set holds it too. An item found only in
    /// the other set gets that set's mark: with set A in use, ET_Equipped_B.
    /// </summary>
    public static EEquipType WornAs(CNetData.CItemData item)
    {
        if (CGameUtility.IsSoulStone(item.m_item_index))
        {
            return CSoulStoneHelper.GetEquipSetType(item.m_item_uid);
        }
        CNetData.CPlayerGameData me = CNetData.s_Instance.m_MyPlayer;
        return me.GetEquipItems(me.m_nSelectPartSet).ContainsKey(item.m_item_uid) ? EEquipType.ET_Equipped
            : !me.IsContainEquipItemAllSet(item.m_item_uid) ? EEquipType.ET_None
            : me.IsSetA ? EEquipType.ET_Equipped_B : EEquipType.ET_Equipped_A;
    }

    private void ShowProperty(EPropertType type)
    {
        ClearItem();
        PropertType = type;
        PaintBack(CGameUtility.GetItemGradeColor(EItemGrade.IG_NARMAL), "0");
        ShowIcon(Propert.ItemIcon(type));
    }

    private void ShowIcon(Sprite? sprite)
    {
        ACTIVE = true;
        m_imgItem.Sprite = sprite;
        m_imgItem.Node.ActiveSelf = true;
    }

    private void ShowEnchant(int level)
    {
        m_goEnchant.ActiveSelf = level > 0;
        if (level > 0)
        {
            m_goEnchant.Child(0).Get<Label>()!.Text = StringHelper.GroupSeparator(level);
        }
    }

    /// <summary>Shows the sockets for runes. Each opens at a certain enchant level.</summary>
    private void ShowSockets(uint index, int level)
    {
        List<int>? conditions = smallRuneSlots is { Count: > 0 } && CGameUtility.CanAttachRune(index)
            ? CGameTable.ItemData.GetItemSocketConditions(index)
            : null;
        for (int i = 0; i < smallRuneSlots?.Count; i++)
        {
            // With conditions 0, 5 and -1, level 5 opens the first two sockets, while a negative
            // condition keeps its socket hidden at any level. If conditions is null or shorter
            // than the sockets, the comparison is false and the socket is hidden, which also
            // clears sockets left from the last item.
            smallRuneSlots[i].ACTIVE = i < conditions?.Count && conditions[i] >= 0 && level >= conditions[i];
        }
    }

    private void ShowCount(string text)
    {
        if (m_txtCount != null)
        {
            m_txtCount.Text = text;
            m_txtCount.Node.ActiveSelf = text.Length > 0;
        }
    }

    /// <summary>
    /// Only runes are cut off: 12000 of a rune are written as 9999 with a plus, 12000 of another
    /// item in full.
    /// </summary>
    private string CountText(int count) => !CGameUtility.IsRune(m_nItemIndex) || count <= MAX_COUNT_FOR_UI
        ? StringHelper.GroupSeparator(count) : StringHelper.GroupSeparator(MAX_COUNT_FOR_UI) + "+";
}
