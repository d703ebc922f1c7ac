namespace Tiv;

/// <summary>The window with the details of items: up to three panels side by side, or one in the middle of the screen.</summary>
[Window(UI_UID.ItemInfo, "UI/ItemInfoWindow", Layer.Popup)]
internal sealed partial class CUIItemInfoWindow : CUIPopup
{
    private const string Full = "UI/ItemInfo";
    private const string Short = "UI/ItemInfoByPopup";

    [Widget] private Node m_goCoverBack = null!;
    [Widget] private Node m_trLeft = null!;
    [Widget] private Node m_trCenter = null!;
    [Widget] private Node m_trRight = null!;
    [Widget] private Node m_trScreenCenter = null!;
    [Widget] private Node m_trScreenRight = null!;

    private CUIItemInfo m_itemInfoCenterPop = null!;
    private CUIItemInfo m_itemInfoSimpleCenter = null!;
    private CUIItemInfo m_itemInfoDetailCenter = null!;
    private CUIItemInfo m_itemInfoSimpleRight = null!;

    /// <summary>A rune is shown: closing the window removes the mark of the selected rune, not of an item.</summary>
    private bool isRuneItemInfo;

    public CUIItemInfo m_itemInfoLeft { get; private set; } = null!;
    public CUIItemInfo m_itemInfoCenter { get; private set; } = null!;
    public CUIItemInfo m_itemInfoRight { get; private set; } = null!;

    private static CNetData Data => CNetData.s_Instance;
    private CUIItemInfo[] SideBySide => [m_itemInfoLeft, m_itemInfoCenter, m_itemInfoRight];

    /// <summary>The window, or null while the player isn't in the world.</summary>
    public static CUIItemInfoWindow? GetWindow() =>
        CUIManager.HasInstance ? CUIManager.s_Instance.GetCreateWindow<CUIItemInfoWindow>() : null;

    /// <summary>Removes the mark of the selected item in the equipment window, or of the selected rune if the item is null.</summary>
    public static void ReleaseSelection(CNetData.CItemData? item)
    {
        if (CUIManager.s_Instance.GetWindow<CUIEquip>() is not { } equipment)
        {
            return;
        }
        if (item != null)
        {
            equipment.ReleaseSelectItem(item.m_item_uid);
        }
        else
        {
            equipment.ReleaseSelectRuneItem();
        }
    }

    public void RefreshMainItem() => m_itemInfoCenter.UpdateItemInfo();
    public void HideButtons(int _nPosition) => At(_nPosition).HideButtons();
    public void HideButtons_ItemChange(int _nPosition) => At(_nPosition).HideButtons_ItemChange();

    public bool IsAllCloseInfoWindow() => !SideBySide.Any(static panel => panel.Node.Active);
    public ulong GetViewItemInfoUID() => Shown?.ItemData?.m_item_uid ?? 0;
    public void UpdateItemInfo() => Shown?.UpdateItemInfo();

    /// <summary>Opens the window in which the item is used, as the button in its panel does. False if that isn't possible.</summary>
    public bool GoWhereUsed(CNetData.CItemData item) => PanelOf(item.m_item_uid)?.GoWhereUsed() == true;

    /// <summary>Hides the worn item beside the shown one, because the player wears another one now.</summary>
    public void HideComparison() => m_itemInfoLeft.ACTIVE = false;

    /// <param name="_blClearSelectSlot">Whether the marks of selected items are removed, too.</param>
    /// <param name="_blForClose">Whether the window closes. False if another item is shown next.</param>
    public void CloseItemInfoAll(bool _blClearSelectSlot, bool _blForClose)
    {
        if (_blClearSelectSlot)
        {
            ReleaseAll();
        }
        m_goCoverBack.ActiveSelf = false;
        Array.ForEach(SideBySide, static panel => panel.ACTIVE = false);
        if (_blForClose)
        {
            Close();
        }
    }

    /// <summary>A selected slot equips or uses its item with the next tap, which only the open window leads to expect.</summary>
    public override void Close()
    {
        ReleaseAll();
        base.Close();
    }

    public override bool Escape()
    {
        CloseItemInfoAll(true, true);
        return true;
    }

    public override void OnEventBaseSlotClick(CUISlotBase _slot, bool _blLong, CUISlotBase.EventType _type)
    {
        switch (_type)
        {
            case CUISlotBase.EventType.Evt_ItemInfo_SlotChange: m_itemInfoLeft.SwitchItemInfo(); break;
            case CUISlotBase.EventType.Evt_ItemInfo_PetAube_A: m_itemInfoLeft.ChangePetAubeSlot(0); break;
            case CUISlotBase.EventType.Evt_ItemInfo_PetAube_B: m_itemInfoLeft.ChangePetAubeSlot(1); break;
        }
    }

    protected override void UIInitial()
    {
        m_itemInfoLeft = Make(m_trLeft, Full, CUIItemInfo.EItemInfoPosition.LEFT);
        m_itemInfoCenter = Make(m_trCenter, Full, CUIItemInfo.EItemInfoPosition.CENTER);
        m_itemInfoRight = Make(m_trRight, Full, CUIItemInfo.EItemInfoPosition.RIGHT);
        m_itemInfoCenterPop = Make(m_trCenter, Short);
        m_itemInfoSimpleCenter = Make(m_trScreenCenter, Short);
        m_itemInfoDetailCenter = Make(m_trScreenCenter, Full);
        m_itemInfoDetailCenter.StandFree();
        m_itemInfoSimpleRight = Make(m_trScreenRight, Short);
        m_goCoverBack.ActiveSelf = false;
        this.Hear(Data.ItemRemoved, OnItemRemoved);
        this.Hear(Data.ItemChanged, OnItemChanged);
        this.Hear(CNetHandler.s_Instance.ItemUsed, OnItemUsed);
        this.Hear(CNetHandler.s_Instance.AuctionAnswered, OnAuctionAnswer);
        base.UIInitial();
    }

    private static CUIItemInfo Make(Node anchor, string template,
        CUIItemInfo.EItemInfoPosition position = CUIItemInfo.EItemInfoPosition.NONE)
    {
        CUIItemInfo panel = CUIUtile.AddChildGetComponent<CUIItemInfo>(anchor, template)!;
        (panel.m_ePosition, panel.ACTIVE) = (position, false);
        return panel;
    }

    /// <summary>The first open panel, or null.</summary>
    private CUIItemInfo? Shown => Array.Find(SideBySide, static panel => panel.ACTIVE);

    private CUIItemInfo? PanelOf(ulong item) => Array.Find(SideBySide, panel => panel.ACTIVE && panel.ItemData?.m_item_uid == item);

    private void ReleaseAll()
    {
        if (isRuneItemInfo)
        {
            isRuneItemInfo = false;
            ReleaseSelection(null);
            return;
        }
        foreach (CUIItemInfo panel in SideBySide)
        {
            if (panel.ItemData is { m_item_uid: not 0 } item)
            {
                ReleaseSelection(item);
            }
        }
    }

    private CUIItemInfo At(int position) => position switch { 0 => m_itemInfoLeft, 1 => m_itemInfoCenter, _ => m_itemInfoRight };

    private void OnItemRemoved(CNetData.CItemData item)
    {
        if (IsVisible && PanelOf(item.m_item_uid) != null)
        {
            OnCloseButton();
        }
    }

    private void OnItemUsed((ulong Uid, uint Item) used)
    {
        if (IsVisible && GetViewItemInfoUID() == used.Uid)
        {
            UpdateItemInfo();
        }
    }

    private void OnItemChanged(CNetData.CItemData item)
    {
        if (IsVisible)
        {
            PanelOf(item.m_item_uid)?.UpdateItemInfo();
        }
    }

    private void OnAuctionAnswer((bool World, CNetHandler.EAuctionAct Act, Protocol.ErrorCode Result) answer)
    {
        if (answer.Act == CNetHandler.EAuctionAct.Bought)
        {
            CloseItemInfoAll(false, true);
        }
    }
}
