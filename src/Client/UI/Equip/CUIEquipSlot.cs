/*
 * Shows one worn item, or a placeholder picture and a hint when nothing is worn. Init fixes the
 * slot type before clearing the slot, because ClearIcon and Hint choose what to show by that type.
 * SetIcon hides the placeholder and ClearIcon brings it back.
 */
namespace Tiv;

/// <summary>One slot for equipment. If it is empty, it shows what belongs there.</summary>
internal sealed class CUIEquipSlot : CUISlotBase
{
    /// <summary>
    /// Indexed by the number of EItemEquipSlot, so the order must follow that enum. Paired slots
    /// such as the rings repeat a name to keep later entries in place.
    /// </summary>
    private static readonly string[] s_typeIcons =
    [
        "TopArmor", "BottomArmor", "Weapon", "Helmet", "Gloves", "Shoes", "InnerArmor",
        "Belt", "Necklace", "Ring", "Ring", "Earring", "Earring",
        "Bracelet", "Bracelet", "pendant", "Relic", "Hollows", "Broach", "Tiara", "Talisman",
    ];

    [Widget] private Picture m_imgType = null!;
    [Widget] private Node m_goSoulEnchant = null!;
    [Widget] private Node m_goSpiritEnchant = null!;

    public EItemEquipSlot m_eEquipSlot { get; private set; } = EItemEquipSlot.IES_NONE;

    /// <summary>The hint of an empty slot. That of the weapon explains why the figure still holds one.</summary>
    public override string? Hint => ItemData != null ? null
        : m_eEquipSlot == EItemEquipSlot.IES_WEAPON ? "Text_EquipNoWeapon"
        : m_eEquipSlot.ToString();

    public void Init(EItemEquipSlot _type, CUIWindow window)
    {
        m_eEquipSlot = _type;
        ShowTooltip = false;
        Node.Name = $"Equip {_type}";
        Initialize();
        ClearItem();
        SetSlotEvent(window, EventType.Evt_Equipment);
    }

    public override void SetIcon(uint _nIndex, EEquipType _eEquiped, int _nCount, int _nLevel, bool _blSoulEnchant, bool _blScrollCheck)
    {
        // An index missing from the item table leaves the slot as it was.
        if (!CGameTable.ItemData.IsKey(_nIndex))
        {
            return;
        }
        base.SetIcon(_nIndex, _eEquiped, _nCount, _nLevel, _blSoulEnchant, _blScrollCheck);
        m_imgType.Node.ActiveSelf = false;
        bool spirit = CGameUtility.TakesSpirit(_nIndex);
        // At most one of the two marks is lit; whether the item takes spirit decides which.
        m_goSoulEnchant.ActiveSelf = _blSoulEnchant && !spirit;
        m_goSpiritEnchant.ActiveSelf = _blSoulEnchant && spirit;
    }

    protected override void ClearIcon()
    {
        base.ClearIcon();
        m_goSoulEnchant.ActiveSelf = m_goSpiritEnchant.ActiveSelf = false;
        m_imgType.Node.ActiveSelf = m_eEquipSlot != EItemEquipSlot.IES_NONE;
        // An index outside the array gives null, and the sprite stays unchanged.
        if (s_typeIcons.ElementAtOrDefault((int)m_eEquipSlot) is { } icon)
        {
            m_imgType.Sprite = CSpriteAtlas.GetIconSprite($"UI_EquipSlot_Icon_{icon}");
        }
        string back = CGameUtility.IsCashAccessary(m_eEquipSlot) ? "UI_EquipSlot_Base_Cash" : "UI_EquipSlot_Base";
        m_imgBack.Sprite = CSpriteAtlas.GetIconSprite(back);
    }
}
