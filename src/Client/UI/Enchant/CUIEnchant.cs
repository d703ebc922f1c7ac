using System.Collections;
using static Tiv.CUISlotBase.EventType;

namespace Tiv;

/// <summary>
/// Makes things better, or breaks them. On the first page one thing and one scroll meet; on the second up to twenty things
/// climb together. The bag beside it shows only what fits.
/// </summary>
[Window(UI_UID.Enchant, "UI/EnchantWindow", Layer.Full, Button = "Btn_Enchant", Content = [ContentDefine.CONTENT_ENCHANT, ContentDefine.CONTENT_SOULENCHANT])]
internal sealed partial class CUIEnchant : CUIGroupWindow, IInvenFilter, IResultShow
{
    private const int GearTab = 1;
    private const int ScrollTab = 2;

    /// <summary>After an outcome.</summary>
    private const float RestTime = 0.5f;

    [Widget] private Node inventoryParent = null!;
    [Widget] private Node m_goCoverBlock = null!;
    [Widget] private Node m_objNormalEnchant = null!;
    [Widget] private Node m_objMultiEnchant = null!;
    [Widget] private Node m_trItemSlot = null!;
    [Widget] private Node m_trMaterialSlot = null!;
    [Widget] private Node ImgEquipmentEmpty = null!;
    [Widget] private Node ImgMaterialEmpty = null!;
    [Widget] private Label m_txtItemName = null!;
    [Authored] private Color m_clrEnchantLevelColor = Theme.Current.Color("plus");

    private readonly AnswerWait _wait;
    private EEnchantTap m_selectEnchantTapMode = EEnchantTap.NormalEnchant;
    private CUISlotBase m_itemSlot = null!;
    private CUISlotBase m_materialSlot = null!;
    private CNetData.CItemData? m_selectedItem;
    private CNetData.CItemData? m_selectedMaterial;

    public CUIEnchant() => _wait = new AnswerWait(this, GiveUp);

    /// <summary>The numbers of the pages.</summary>
    public enum EEnchantTap { NormalEnchant = 1, MultiEnchant }

    public EEnchantType EnchantType { get; private set; }
    public EItemSubType CurrScrollType { get; private set; }

    /// <summary>The page of the collection to come back to; -1 for none.</summary>
    public int EnchantItemCollectViewSelectID { get; private set; } = -1;

    private static CNetHandler Net => CNetHandler.s_Instance;
    private static CNetData Data => CNetData.s_Instance;
    private static long Gold => Data.m_PropertyData.Gold;

    public bool KeepsSecret => !IsEndEnchantEvent;
    public bool IsMultiEnchantView() => m_selectEnchantTapMode == EEnchantTap.MultiEnchant;

    public bool VisibleCheck(CNetData.CItemData _item, int _nTab) =>
        IsMultiEnchantView() ? IsForMany(_item) : CUIInven.CanBeEnchanted(EnchantType, CurrScrollType, _nTab, _item);

    /// <summary>A thing with its enchant level in front.</summary>
    public string NameOf(CNetData.CItemData item, string prefix = "") =>
        $"<color={CGameUtility.HexConverter(m_clrEnchantLevelColor)}>+{item.m_cPower}</color> {prefix}{CGameTable.ItemData.GetValue(item.m_item_index)?.Name}";

    public void SetEnchantType(EEnchantType kind)
    {
        EnchantType = kind;
        m_btnEnchant.Node.GetBelow<Label>()!.Text = CLocalization.GetValue(kind switch
        {
            EEnchantType.ET_Soul => "Text_SoulEnchantButton",
            EEnchantType.ET_Spirit => "Text_SpiritEnchantButton",
            _ => "Text_EnchantButton",
        });
        autoEnchantPanel.ActiveSelf = kind == EEnchantType.ET_Soul;
    }

    /// <summary>A scroll that was used in the bag.</summary>
    public void SetMaterial(CNetData.CItemData? scroll)
    {
        m_selectedMaterial = scroll;
        CurrScrollType = CGameTable.ItemData.GetValue(scroll?.m_item_index ?? 0)?.ItemSubType ?? EItemSubType.ICT_NONE;
        SetEnchantType(KindOf(CurrScrollType));
        if (m_selectedItem is { } item && RefusesScroll(item))
        {
            SetItem(null);
        }
        ShowSelection();
    }

    public void SetEnchantItemSlot(CNetData.CItemData item)
    {
        CUIItemInfoWindow.GetWindow()?.CloseItemInfoAll(true, true);
        SetItem(item);
        StartRoutine(OfferScrolls());
    }

    public void SetEnchantItemSlot(int viewSelectID, CNetData.CItemData item)
    {
        EnchantItemCollectViewSelectID = viewSelectID;
        SetEnchantItemSlot(item);
    }

    public override bool Escape() => !IsEndEnchantEvent || base.Escape();

    public override void OpenView(int viewID)
    {
        if (IsVisible && !IsEndEnchantEvent)
        {
            return;
        }
        if (viewID == (int)EEnchantTap.MultiEnchant && !IsMultiEnchantOpen)
        {
            CUIManager.s_Instance.SetMultiEnchantConditionInfo();
            CNotice.Refuse(CLocalization.Format("msg_MultiEnchant_OpenCondition", CUIManager.s_Instance.m_strMultiEnchantConditionName, CUIManager.s_Instance.m_nMultiEnchantConditionStep));
            viewID = (int)EEnchantTap.NormalEnchant;
        }
        base.OpenView(viewID);
        ClearEnchantNoticeFx();
        m_objNormalEnchant.ActiveSelf = viewID == (int)EEnchantTap.NormalEnchant;
        m_objMultiEnchant.ActiveSelf = viewID == (int)EEnchantTap.MultiEnchant;
        if ((EEnchantTap)viewID is var page && page != m_selectEnchantTapMode)
        {
            m_selectEnchantTapMode = page;
            SwitchEnchantMode();
            CUIInven.Present?.SelectTab(0, true);
        }
    }

    public override void Close()
    {
        int collection = EnchantItemCollectViewSelectID;
        EnchantItemCollectViewSelectID = -1;
        base.Close();
        if (collection != -1)
        {
            CUIManager.s_Instance.OpenGroupWindow(UI_UID.ItemCollection, collection);
        }
    }

    public override void OnEventBaseSlotClick(CUISlotBase _slot, bool _blLong, CUISlotBase.EventType _type)
    {
        if (!IsEndEnchantEvent)
        {
            return;
        }
        if (_slot.ItemData is not { } item)
        {
            CUIInven.Present?.SelectTab(_type == Evt_EnchantMaterial ? ScrollTab : GearTab, true);
        }
        else if (IsMultiEnchantView())
        {
            OnEventBaseSlotClickForMultiEnchant(item, _type);
        }
        else if (_type == Evt_EnchantMaterial)
        {
            SetMaterial(null);
        }
        else if (_type == Evt_EnchantItem || item == m_selectedItem)
        {
            SetItem(null);
        }
        else
        {
            Choose(item);
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_itemSlot = MakeSlot(m_trItemSlot, "UI/ItemSlot", Evt_EnchantItem);
        m_materialSlot = MakeSlot(m_trMaterialSlot, "UI/BaseSlot", Evt_EnchantMaterial);
        m_btnEnchant.Clicked.Add(ProgressEnchant);
        m_btnSafeMaxBefore.Clicked.Add(() => ChooseDirect(DirectEnchantType.BeforeMax));
        m_btnSafeMax.Clicked.Add(() => ChooseDirect(DirectEnchantType.Max));
        autoEnchantPopup.ACTIVE = m_goCoverBlock.ActiveSelf = false;
        InitialForMany();
        this.Hear(Net.Enchanted, ResEnchant);
        this.Hear(Net.SafeEnchanted, ResEnchantSafe);
        this.Hear(Net.SoulEnchanted, OnSoulEnchanted);
        this.Hear(Net.MultiEnchanted, ResMultiEnchant);
        this.Hear(Data.ItemRemoved, OnItemGone);
        this.Hear(Data.ItemChanged, OnItemChanged);
        this.Hear(Data.ItemAdded, OnItemChanged);
        this.HearPurse(OnPurse);
        SetMaterial(null);
        SetItem(null);
    }

    protected override void OnVisible(bool visible)
    {
        EndRun();
        if (!visible)
        {
            CUIInven.CloseInventory(this);
        }
        else if (CUIManager.s_Instance.GetorCreateUIInven is { } bag)
        {
            bag.SetParent(inventoryParent, worldPositionStays: false);
            bag.Open(this, false);
            ShowSelection();
        }
    }

    private static EEnchantType KindOf(EItemSubType scroll) => scroll switch
    {
        EItemSubType.ICT_ENCHANTSCROLL_SOUL => EEnchantType.ET_Soul,
        EItemSubType.ICT_ENCHANTSCROLL_SPIRIT => EEnchantType.ET_Spirit,
        _ => EEnchantType.ET_Equipment,
    };

    private CUISlotBase MakeSlot(Node place, string template, CUISlotBase.EventType type)
    {
        CUISlotBase slot = CUIUtile.AddChildGetComponent<CUISlotBase>(place, template)!;
        slot.SetSlotEvent(this, type);
        return slot;
    }

    /// <summary>What doesn't go with the thing or the scroll that was taken up last makes room for it.</summary>
    private void Choose(CNetData.CItemData item)
    {
        if (CGameUtility.IsConsumption(item.m_item_index))
        {
            SetMaterial(item == m_selectedMaterial ? null : item);
            if (m_selectedItem is { } held && !Fits(held))
            {
                SetItem(null);
            }
        }
        else if (CGameUtility.IsEquipment(item.m_item_index))
        {
            SetItem(item);
            if (m_selectedMaterial != null && !Fits(item))
            {
                SetMaterial(null);
            }
        }
    }

    /// <summary>The scroll does something for it.</summary>
    private bool Fits(CNetData.CItemData item) => EnchantType switch
    {
        EEnchantType.ET_Soul => !AutoEnchantPopup.IsLastGrade(item),
        EEnchantType.ET_Spirit => CGameTable.SpiritEnchantData.IsKey(item.m_item_index) && item.m_bSoulEnchant == 0,
        _ => CGameUtility.IsEquipEnhancementPossible(EnchantType, item.m_item_index, item.m_cPower, CurrScrollType),
    };

    /// <summary>It was under such a scroll once, and that is enough.</summary>
    private bool RefusesScroll(CNetData.CItemData item) => EnchantType == EEnchantType.ET_Spirit ? item.m_bSoulEnchant != 0
        : CGameUtility.UsedHighEnchantScroll(CurrScrollType, CGameUtility.GetItemType(item.m_item_index), item.m_bBelong);

    private void SetItem(CNetData.CItemData? item)
    {
        m_selectedItem = item is { m_blLock: true } && EnchantType == EEnchantType.ET_Equipment ? null : item;
        if (m_selectedItem != null && RefusesScroll(m_selectedItem))
        {
            SetMaterial(null);
        }
        m_nSafeEnchant = EnchantRules.GetSafeEnchantLevel(m_selectedItem?.m_item_index ?? 0);
        ShowSelection();
    }

    private void ShowSelection()
    {
        m_itemSlot.SetItem(m_selectedItem);
        m_materialSlot.SetItem(m_selectedMaterial);
        ImgEquipmentEmpty.ActiveSelf = m_selectedItem == null;
        ImgMaterialEmpty.ActiveSelf = m_selectedMaterial == null;
        m_txtItemName.Text = m_selectedItem == null ? "" : NameOf(m_selectedItem);
        _mDirectEnchantType = DirectEnchantType.None;
        ShowPanel();
        if (IsVisible && !IsMultiEnchantView() && CUIInven.Present is { } bag)
        {
            bag.UpdateTab();
            bag.MarkSlots(uid => uid == m_selectedItem?.m_item_uid || uid == m_selectedMaterial?.m_item_uid);
        }
    }

    private void OnItemGone(CNetData.CItemData item)
    {
        if (!IsEndEnchantEvent)
        {
            return; // the outcome tells what is left
        }
        if (item == m_selectedItem)
        {
            SetItem(null);
        }
        if (item == m_selectedMaterial)
        {
            SetMaterial(null);
        }
        if (IsMultiEnchantView())
        {
            RefreshMultiEnchantView();
        }
    }

    /// <summary>Its runes may have been taken out, or there are more scrolls.</summary>
    private void OnItemChanged(CNetData.CItemData item)
    {
        if (!IsEndEnchantEvent || !IsVisible)
        {
            return;
        }
        if (IsMultiEnchantView())
        {
            RefreshMultiEnchantView();
        }
        else if (item == m_selectedItem || item == m_selectedMaterial)
        {
            ShowSelection();
        }
    }

    private void OnPurse()
    {
        if (!IsEndEnchantEvent)
        {
            return;
        }
        if (IsMultiEnchantView())
        {
            RefreshMultiEnchantView();
        }
        else
        {
            ShowPanel();
        }
    }

    private IEnumerator OfferScrolls()
    {
        while (!IsVisible)
        {
            yield return null;
        }
        yield return null; // the bag has just opened
        CUIInven.Present?.SelectTab(ScrollTab, true);
        ShowSelection();
    }
}
