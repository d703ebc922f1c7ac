using System.Collections;

namespace Tiv;

/// <summary>A chain of goods. Each step can be bought once the one before it is sold out.</summary>
[Window(UI_UID.StoreStepUpPopup, "UI/StorePopupStepup", Layer.Popup)]
internal sealed class CUIStoreStepupPopup : CUIPopup
{
    private const int m_ItemCount = 1;

    private readonly AnswerWait _wait;

    [Widget] private Label m_TextBuyLimitInfo = null!;
    [Widget] private Picture m_ImgItem = null!;
    [Widget] private Label m_TextBuyGuideDesc = null!;
    [Widget] private Label m_TextPromotionBj = null!;
    [Widget] private StoreCost m_Cost = null!;
    [Widget] private UIButton m_BtnBuy = null!;
    [Widget] private UIButton m_BtnDetailDesc = null!;
    [Widget] private Node m_WarningDetailPopupTr = null!;
    [Widget] private CUIListView m_ListView = null!;
    [Widget] private StoreContents m_Contents = null!;
    private int _group;

    /// <summary>The goods of the chosen step; 0 for the first step in the list.</summary>
    private uint _chosen;

    public CUIStoreStepupPopup() => _wait = new AnswerWait(this);

    public readonly record struct SStepUpSlotItem(CGameTable.SStoreBase ItemData, bool IsLock)
    {
        /// <summary>True if the step can't be bought again. Steps without a limit count as sold out, too.</summary>
        public bool IsSoldOut => ItemData.m_nBuyCount >= ItemData.Max_Buy_Count;
    }

    /// <summary>The steps in the order in which they are shown: those that can still be bought come first.</summary>
    public static List<SStepUpSlotItem> Steps(int group)
    {
        List<SStepUpSlotItem> steps = [];
        foreach (CGameTable.SStoreBase goods in StoreCatalogue.Chain(group))
        {
            steps.Add(new SStepUpSlotItem(goods, IsLock: steps.Count > 0 && !steps[^1].IsSoldOut));
        }
        return [.. steps.OrderBy(static step => step.IsSoldOut).ThenBy(static step => step.ItemData.Index)];
    }

    public void SetStoreItemData(CGameTable.SStoreBase goods)
    {
        Open();
        (_group, _chosen) = (goods.StepUp_Group, 0);
    }

    /// <summary>Selects a step. Locked steps can be looked at, too.</summary>
    public void Select(CGameTable.SStoreBase goods) => _chosen = goods.Index;

    public override bool Escape()
    {
        if (m_WarningDetailPopupTr.ActiveSelf)
        {
            m_WarningDetailPopupTr.ActiveSelf = false;
            return true;
        }
        return base.Escape();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_WarningDetailPopupTr.ActiveSelf = false;
        m_BtnDetailDesc.Clicked.Add(() => m_WarningDetailPopupTr.ActiveSelf = true);
        m_BtnBuy.Clicked.Add(() =>
        {
            CGameTable.SStoreBase goods = Chosen.ItemData;
            StorePurchases.AskGuest(goods, () => StartRoutine(Buy(goods)));
        });
        this.Hear(CNetHandler.s_Instance.StoreBought, purchase => OnAnswer(purchase.Result));
        this.Hear(CNetHandler.s_Instance.PaidPurchaseChecked, purchase => OnAnswer(purchase.Result));
    }

    private SStepUpSlotItem Chosen => Steps(_group) is var steps && steps.Exists(IsChosen) ? steps.Find(IsChosen) : steps.FirstOrDefault();

    protected override void OnDraw()
    {
        if (Chosen is not { ItemData: { } goods } chosen)
        {
            return;
        }
        m_ListView.ReleaseAllObject();
        foreach (SStepUpSlotItem step in Steps(_group))
        {
            m_ListView.AddObject<CUIStoreStepupItemSlot>().Show(step, step == chosen);
        }
        m_BtnBuy.StandsFor = goods.Index;
        bool paid = goods.Use_Money_Type == EPropertType.KRW;
        bool over = StorePurchases.IsOver(goods);
        m_TextBuyLimitInfo.Text = over ? CLocalization.GetValue("ERR_NOT_SALE") : CGameUtility.GetStoreBuyLimit(goods);
        m_ImgItem.Sprite = CSpriteAtlas.GetIconSprite(goods.StoreItem_Img);
        m_Cost.Show(goods, m_ItemCount);
        m_TextBuyGuideDesc.Text = CLocalization.GetValue(StorePurchases.Warning(goods) ?? "Text_BuyWarning_Inmoney_StepUp");
        m_BtnDetailDesc.Node.ActiveSelf = StorePurchases.IsCharged(goods) && !ProjectSetting.IsTaiwanServer();
        m_Contents.Show(goods, icons: false);
        CUIStorePopupBuyInfo.ShowSponsor(m_TextPromotionBj, goods);
        // while this popup is open, the player doesn't notice that the next step has appeared
        bool told = CUIManager.s_Instance.IsVisible(UI_UID.StoreBuyResultPopup);
        bool enough = paid
            || CNetData.s_Instance.m_PropertyData.PropertyCheck(goods.Use_Money_Type, (long)m_ItemCount * goods.Use_Money_Amount);
        CGameUtility.SetButtonActive(m_BtnBuy,
            Needs.Ready(!told)
                ?? Needs.That(!over, "ERR_NOT_SALE")
                ?? Needs.That(chosen is { IsSoldOut: false }, "ERR_EXCEEDED_STORE_BUY_COUNT")
                ?? Needs.That(chosen is { IsLock: false }, "Text_Store_StepLocked")
                ?? Needs.Money(goods.Use_Money_Type, enough));
    }

    private bool IsChosen(SStepUpSlotItem step) => step.ItemData.Index == _chosen;

    /// <summary>Requests the list of purchases first: only this tells whether the player has taken the step before.</summary>
    private IEnumerator Buy(CGameTable.SStoreBase goods)
    {
        _wait.Begin();
        if (CUIManager.s_Instance.GetWindow<CUIStoreWindow>() is { IsVisible: true } store)
        {
            yield return store.StoreStorage.coManuallyUpdateStoreStorage();
        }
        _wait.For(() => StorePurchases.Buy(goods, m_ItemCount));
    }

    /// <summary>Goes on to the next step after a purchase. The answer has told how often the step was bought, and so unlocked the next one.</summary>
    private void OnAnswer(Protocol.ErrorCode result)
    {
        if (result == 0)
        {
            _chosen = 0;
        }
    }
}
