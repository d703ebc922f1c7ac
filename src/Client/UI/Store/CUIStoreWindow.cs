namespace Tiv;

/// <summary>The store: tabs of goods, two recommendations, and purchases that wait to be taken.</summary>
[Window(UI_UID.Store, "UI/GoodsShop", Layer.Full, Button = "Btn_Shop", Content = [ContentDefine.CONTENT_SHOP])]
internal sealed partial class CUIStoreWindow : CUIWindow
{
    /// <summary>Tabs that show only few goods, but larger.</summary>
    private static readonly HashSet<EStoreCategory> s_useBigSize = [EStoreCategory.Package, EStoreCategory.ExpMove,
        EStoreCategory.StepUp, EStoreCategory.Special, EStoreCategory.PopupBM, EStoreCategory.ClassChange];

    private readonly Dictionary<EStoreCategory, UIToggle> m_dictToggleCategory = [];

    /// <summary>Tabs that were opened before the player had the level for them. They stay visible.</summary>
    private readonly HashSet<EStoreCategory> _early = [];

    /// <summary>The two recommendations: first the upper one, then the lower one.</summary>
    [Widget] private CUIStoreSlot[] m_popularSlot = [];
    [Widget] private CUIListView m_scrollViewBig = null!;
    [Widget] private CUIListView m_scrollViewSmall = null!;
    [Widget] private Node tfTabs = null!;
    [Widget] private CUIStoreStorage m_storeStorage = null!;
    [Widget] private LimitedGacha LimitedGacha_ = null!;
    [Widget] private CUIEmblemGachaView m_EmblemGacha = null!;
    [Widget] private UIButton m_btnStorage = null!;
    [Widget] private PropertyComponent m_propOther = null!;
    private EStoreCategory m_currCategory;

    public CUIStoreStorage StoreStorage => m_storeStorage;

    /// <summary>The goods of the wheel: one for a single spin, one for several.</summary>
    public List<CGameTable.SStoreBase> StoreBaseList { get; } = [];

    private CUIListView List => s_useBigSize.Contains(m_currCategory) ? m_scrollViewBig : m_scrollViewSmall;

    /// <summary>Says what the player lacks, and offers to open the store to get it.</summary>
    public static void Offer(string lack, EStoreCategory category = EStoreCategory.Money, string title = "") =>
        CMessageBox.ShowTwoButton(lack, CLocalization.GetValue("Text_MonsterCollect_Store"),
            CLocalization.GetSysValue(CLocalization.SYS_KEY_TYPE.CancelButton), answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                Show(category);
            }
        }, title);

    public static void Show(EStoreCategory category)
    {
        if (ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_SHOP, true))
        {
            CUIManager.s_Instance.GetCreateWindow<CUIStoreWindow>()?.Open(category);
        }
    }

    public override void Open() => Open(EStoreCategory.Package);

    /// <summary>Opens the store with this tab or, if it doesn't exist, with the first one.</summary>
    public void Open(EStoreCategory category)
    {
        _early.Add(category);
        ShowTabs();
        base.Open();
        UIToggle? tab = m_dictToggleCategory.GetValueOrDefault(category)
            ?? m_dictToggleCategory.Values.FirstOrDefault(static toggle => toggle.Node.ActiveSelf);
        if (tab == null)
        {
            return;
        }
        if (!tab.On)
        {
            tab.On = true;
        }
        UpdateCategory();
    }

    /// <summary>Requests how often all goods were bought. The answer refreshes the list.</summary>
    public void UpdateCategory() => CNetHandler.s_Instance.cs_store_world_move_buy_count_list_req();

    /// <summary>False for a step of a chain if the step before it was bought, but not taken yet.</summary>
    public bool CheckEnableBuyStepupGoods(CGameTable.SStoreBase goods) =>
        goods.Category != (int)EStoreCategory.StepUp
        || StoreCatalogue.Chain(goods.StepUp_Group).Find(step => step.Next_StepUp_Sale == goods.Index) is not { } before
        || !m_storeStorage.IsExistStoreStorageList(before.Index);

    public override bool Escape()
    {
        if (m_storeStorage.ACTIVE)
        {
            m_storeStorage.ClosePopup();
            return true;
        }
        WorldMoveManager.s_Instance.Clear();
        return base.Escape();
    }

    protected override void UIInitial()
    {
        AppsFlyerManager.EventShopEnter();
        base.UIInitial();
        foreach (UIToggle toggle in tfTabs.AllBelow<UIToggle>())
        {
            var category = (EStoreCategory)toggle.GroupViewID;
            m_dictToggleCategory[category] = toggle;
            toggle.Changed.Add(on =>
            {
                if (on)
                {
                    ChooseCategory(category);
                }
            });
        }
        m_btnStorage.Clicked.Add(m_storeStorage.OpenPopup);
        m_storeStorage.ClosePopup();
        LimitedGacha_.ACTIVE = m_EmblemGacha.ACTIVE = false;
        this.Hear(CNetHandler.s_Instance.StoreBought, _ => UpdateCategory());
        this.Hear(CNetHandler.s_Instance.PaidPurchaseChecked, _ => UpdateCategory());
        this.Hear(CNetHandler.s_Instance.SafeBoxListed, m_storeStorage.ResStorageList);
        this.Hear(CNetHandler.s_Instance.SafeBoxTaken, m_storeStorage.ResStorageTake);
    }

    protected override void OnVisible(bool visible)
    {
        if (!visible)
        {
            m_storeStorage.ClosePopup();
        }
    }

    private void ChooseCategory(EStoreCategory category)
    {
        m_currCategory = category;
        bool draws = category is EStoreCategory.LimitedGacha or EStoreCategory.EmblemGacha;
        m_scrollViewBig.ACTIVE = !draws && ReferenceEquals(List, m_scrollViewBig);
        m_scrollViewSmall.ACTIVE = !draws && !m_scrollViewBig.ACTIVE;
        LimitedGacha_.ACTIVE = category == EStoreCategory.LimitedGacha;
        m_EmblemGacha.ACTIVE = category == EStoreCategory.EmblemGacha;
        m_propOther.SetProperty(category == EStoreCategory.SeasonStore ? EPropertType.SEASON_COIN : EPropertType.MILEAGE);
        List.SetPosition(1);
        if (category == EStoreCategory.Pet
            && UISignal.IsSignal(UISignal.ESignalType.Tap_Store_Buy)
            && Preferences.Current.Get("Tap_Store_Buy", 0) < 1)
        {
            UISignal.SetSignal(UISignal.ESignalType.Tap_Store_Buy, false);
            Preferences.Current.Set("Tap_Store_Buy", 1);
        }
    }

    /// <summary>
    /// Shows the tabs that have goods. Some only appear at a certain level, or once the player has enough of a special currency
    /// to buy something there.
    /// </summary>
    private void ShowTabs()
    {
        foreach ((EStoreCategory category, UIToggle tab) in m_dictToggleCategory)
        {
            List<CGameTable.SStoreBase> goods = CGameTable.StoreData.m_dicStoreList.GetValueOrDefault(category) ?? [];
            if (goods.Exists(static one => one.Use_Money_Type is EPropertType.MILEAGE or EPropertType.SEASON_COIN
                && CNetData.s_Instance.m_PropertyData.PropertyCheck(one.Use_Money_Type, one.Use_Money_Amount)))
            {
                _early.Add(category);
            }
            tab.Node.ActiveSelf = goods.Count > 0 && (category != EStoreCategory.SeasonStore || CGameUtility.isDuringSeason())
                && (!MenuEntries.IsForLater(category) || _early.Contains(category));
        }
    }

    protected override void OnDraw()
    {
        ShowTabs();
        if (m_currCategory == EStoreCategory.None)
        {
            return;
        }
        m_popularSlot[0].SetStoreData(StoreCatalogue.Recommended(m_currCategory, ERecommendGoodsShowType.Upper));
        m_popularSlot[1].SetStoreData(StoreCatalogue.Recommended(m_currCategory, ERecommendGoodsShowType.Lower));
        StoreBaseList.Clear();
        if (!List.ACTIVE)
        {
            return;
        }
        List.ReleaseAllObject();
        foreach (CGameTable.SStoreBase goods in StoreCatalogue.Goods(m_currCategory, StoreBaseList))
        {
            List.AddObject<CUIStoreSlot>().SetStoreData(goods);
        }
    }
}
