namespace Tiv;

/// <summary>A slot of a bag: it also tells what is worn, locked, new, chosen and cooling down.</summary>
internal partial class CUIItemSlot : CUISlotBase
{
    [Widget(Optional = true)] protected Picture? m_imgLock = null;

    /// <summary>Its sprite tells in which set the item is worn.</summary>
    [Widget(Optional = true)] protected Picture? m_imgEquiped = null;
    [Widget] protected Picture m_imgSelected = null!;
    [Widget] protected Label m_txtSelect = null!;
    [Widget(Optional = true)] protected Node? m_goSelectText = null;
    [Widget] protected Picture m_imgNew = null!;
    [Widget] protected UICoolTime m_uiCoolTime = null!;
    [Widget(Optional = true)] protected Node? m_goSoulEnchant = null;
    [Widget(Optional = true)] protected Node? m_goSpiritEnchant = null;

    // Other windows write on these.
    [Widget(Optional = true)] public Picture? m_imgSelected2 = null;
    [Widget(Optional = true)] public Label? m_txtSelectTarget = null;
    [Widget(Optional = true)] public Label? m_txtSelectTarget2 = null;

    /// <summary>A place of the bag that has to be bought first.</summary>
    [NotCopied] public bool IsLockSlot;

    public float CoolTime => m_uiCoolTime.RunningTimer ? m_uiCoolTime.Cur : 0;

    /// <summary>In either set.</summary>
    public bool IsWorn => m_imgEquiped is { Node.ActiveSelf: true };

    private bool IsNew => ItemData is { } item && CUIInven.NewItemList.Contains(item.m_item_uid);

    /// <summary>None for what isn't worn.</summary>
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

    /// <summary>What changes though the thing doesn't.</summary>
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

    /// <summary>A long press tells the window, and a bar shows how long.</summary>
    public void SetProgressbar(bool enable)
    {
        if (m_slotEvent != null)
        {
            (m_slotEvent.Disabled, m_slotEvent.HOLD_TIME, m_slotEvent.PROGRESS_TIME) = (!enable, 0.2f, 0.8f);
        }
    }

    /// <summary>As if it had been tapped, without its name.</summary>
    public void OnAllSelect() => Tell(longClick: false);

    /// <summary>Only to be looked at.</summary>
    public void RemoveRaycast() => Node.AllBelow<Graphic>().ForEach(static graphic => graphic.CatchesTouches = false);

    protected override void OnShown() => m_imgNew.Node.ActiveSelf = IsNew;
}
