namespace Tiv;

/// <summary>A slot for an item of the player. It also shows whether the item is worn, locked, new, selected or cooling down.</summary>
internal partial class CUIItemSlot : CUISlotBase
{
    [Widget(Optional = true)] protected Picture? m_imgLock = null;

    /// <summary>Its sprite shows in which set the item is worn.</summary>
    [Widget(Optional = true)] protected Picture? m_imgEquiped = null;
    [Widget] protected Picture m_imgSelected = null!;
    [Widget] protected Label m_txtSelect = null!;
    [Widget(Optional = true)] protected Node? m_goSelectText = null;
    [Widget] protected Picture m_imgNew = null!;
    [Widget] protected UICoolTime m_uiCoolTime = null!;
    [Widget(Optional = true)] protected Node? m_goSoulEnchant = null;
    [Widget(Optional = true)] protected Node? m_goSpiritEnchant = null;

    // Set by other windows.
    [Widget(Optional = true)] public Picture? m_imgSelected2 = null;
    [Widget(Optional = true)] public Label? m_txtSelectTarget = null;
    [Widget(Optional = true)] public Label? m_txtSelectTarget2 = null;

    /// <summary>A place of the bag that has to be bought first.</summary>
    [NotCopied] public bool IsLockSlot;

    public float CoolTime => m_uiCoolTime.RunningTimer ? m_uiCoolTime.Cur : 0;

    /// <summary>Whether the item is worn in one of the two sets.</summary>
    public bool IsWorn => m_imgEquiped is { Node.ActiveSelf: true };

    private bool IsNew => ItemData is { } item && CUIInven.NewItemList.Contains(item.m_item_uid);

    /// <summary>Icon of the set in which an item is worn; null if it isn't worn.</summary>
    public static Sprite? WornSprite(EEquipType worn) => worn switch
    {
        EEquipType.ET_Equipped => CSpriteAtlas.GetIconSprite("UI_ItemSlot_Equiped"),
        EEquipType.ET_Equipped_A => CSpriteAtlas.GetIconSprite("UI_ItemSlot_Equiped_A"),
        EEquipType.ET_Equipped_B => CSpriteAtlas.GetIconSprite("UI_ItemSlot_Equiped_B"),
        _ => null,
    };

    public override CUISlotBase Initialize()
    {
        if (!IsInitialized)
        {
            (m_uiCoolTime.UseText, m_uiCoolTime.ACTIVE) = (false, false);
            foreach (Node? mark in (ReadOnlySpan<Node?>)[m_imgSelected.Node, m_txtSelect.Node, m_goSelectText, m_imgNew.Node,
                m_imgSelected2?.Node, m_txtSelectTarget?.Node, m_txtSelectTarget2?.Node, m_goSoulEnchant, m_goSpiritEnchant])
            {
                Show(mark, false);
            }
        }
        return base.Initialize();
    }

    protected override void ClearIcon()
    {
        base.ClearIcon();
        Show(m_imgLock?.Node, false);
        HideEquipInfo();
        m_imgNew.Node.ActiveSelf = false;
        SetSelect(false);
        SetSoulEnchant(false);
        SetSpiritEnchant(false);
        if (IsLockSlot)
        {
            m_imgBack.Sprite = CSpriteAtlas.GetIconSprite("UI_ItemSlot_Base_Empty_None");
        }
    }

    public override void SetIcon(uint _nIndex, EEquipType _blEquiped, int _nCount, int _nLevel, bool _blSoulEnchant, bool _blScrollCheck)
    {
        base.SetIcon(_nIndex, EEquipType.ET_None, _nCount, _nLevel, _blSoulEnchant, _blScrollCheck);
        ShowMarks(_blEquiped);
        bool spirit = CGameUtility.TakesSpirit(_nIndex);
        SetSoulEnchant(_blSoulEnchant && !spirit);
        SetSpiritEnchant(_blSoulEnchant && spirit);
    }

    /// <summary>Updates the marks that can change while the item stays the same: worn, locked and new.</summary>
    public void ShowMarks(EEquipType worn)
    {
        if (m_imgEquiped != null)
        {
            m_imgEquiped.Node.ActiveSelf = worn != EEquipType.ET_None;
            m_imgEquiped.Sprite = WornSprite(worn);
        }
        if (ItemData is { } item)
        {
            Show(m_imgLock?.Node, item.m_blLock);
        }
        m_imgNew.Node.ActiveSelf = worn == EEquipType.ET_None && IsNew;
    }

    public void SetCoolTime(float _fRemainTime, float _fTotalTime) => m_uiCoolTime.Init(_fTotalTime, _fRemainTime, FinishCoolTime);
    public void FinishCoolTime() => m_uiCoolTime.End();

    public void HideEquipInfo() => Show(m_imgEquiped?.Node, false);
    public void SetSoulEnchant(bool shown) => Show(m_goSoulEnchant, shown);
    public void SetSpiritEnchant(bool shown) => Show(m_goSpiritEnchant, shown);

    /// <summary>Switches long presses on or off. The window is told about them, and a bar shows how long to press.</summary>
    public void SetProgressbar(bool enable)
    {
        if (m_slotEvent != null)
        {
            m_slotEvent.Disabled = !enable;
            m_slotEvent.HOLD_TIME = 0.2f;
            m_slotEvent.PROGRESS_TIME = 0.8f;
        }
    }

    /// <summary>Acts like a tap, but doesn't show the item's name.</summary>
    public void OnAllSelect() => Tell(longClick: false);

    /// <summary>Makes the slot ignore all touches.</summary>
    public void RemoveRaycast() => Node.AllBelow<Graphic>().ForEach(static graphic => graphic.CatchesTouches = false);

    protected override void OnShown() => m_imgNew.Node.ActiveSelf = IsNew;
}
