/*
 * Holds the chosen goods, a quantity and the state of a draw, and OnDraw derives all that is shown
 * from these fields. OpenPopup must run first, because the button handlers take the goods for
 * granted. Changes of quantity go through SetItemCount, and a confirmed purchase goes through
 * StorePurchases.AskGuest to ReqBuyGoods. The answer arrives as one of two network events, and
 * ResBuyGoods then closes the window or blocks a further draw.
 */
namespace Tiv;

/// <summary>The last window before a purchase. It shows the conditions, the contents, the quantity and the price.</summary>
[Window(UI_UID.Store_BuyPopup, "UI/StorePopupBuyInfo", Layer.Popup)]
internal sealed class CUIStorePopupBuyInfo : CUIPopup
{
    [Widget] private Picture m_imgGoods = null!;
    [Widget] private Label m_txtItemName = null!;
    [Widget] private Label m_txtLimitCondition = null!;
    [Widget] private StoreContents m_Contents = null!;
    [Widget] private Label m_txtNotice = null!;
    [Widget] private UIButton m_btnWarningDetail = null!;
    [Widget] private Node m_goWarningDetail = null!;
    [Widget] private UIButton m_btnRandomDetail = null!;
    [Widget] private UIButton m_btnAdd1 = null!;
    [Widget] private UIButton m_btnAdd5 = null!;
    [Widget] private UIButton m_btnAdd10 = null!;
    [Widget] private UIButton m_btnSetMax = null!;
    [Widget] private UIButton m_btnSetMin = null!;
    [Widget] private UIButton m_btnOpenNumberPad = null!;
    [Widget] private Label m_txtCount = null!;

    /// <summary>Shown only for goods of which several can be bought at once.</summary>
    [Widget] private List<Node> m_listShowByBuyAmount = [];
    [Widget] private StoreCost m_Cost = null!;
    [Widget] private UIButton m_btnConfirm = null!;
    [Widget] private UIButton m_btnCancel = null!;
    [Widget] private Label m_SponsorText = null!;
    private CGameTable.SStoreBase? m_storeData;
    /// <summary>
    /// Changed only by SetItemCount, so each new value has passed through StorePurchases.Quantity.
    /// </summary>
    private int m_nItemCount = 1;

    /// <summary>True if a draw was bought and its result is still to come. Nothing more can be bought until then.</summary>
    private bool _drawn;

    public void OpenPopup(CGameTable.SStoreBase goods)
    {
        Open();
        (m_storeData, _drawn) = (goods, false);
        // Has to follow the assignment above, because the quantity is worked out from m_storeData.
        // It also discards the number chosen for earlier goods.
        SetItemCount(1);
    }

    protected override void OnDraw()
    {
        if (m_storeData is not { } goods)
        {
            return;
        }
        m_txtItemName.Text = CLocalization.Format("Text_Store_BuyTitle", goods.Item_Name);
        m_imgGoods.Sprite = CSpriteAtlas.GetIconSprite(goods.StoreItem_Img);
        bool over = StorePurchases.IsOver(goods);
        m_txtLimitCondition.Text = over ? CLocalization.GetValue("ERR_NOT_SALE") : CGameUtility.GetStoreBuyLimit(goods);
        // Without a condition the label is hidden as a whole, not left as an empty line.
        m_txtLimitCondition.Node.ActiveSelf = m_txtLimitCondition.Text.Length > 0;
        // Emblem goods hide the quantity controls even if their Max_Stack is above 1.
        m_listShowByBuyAmount.ForEach(part => part.ActiveSelf = !CUIStoreWindow.IsEmblemGoods(goods) && goods.Max_Stack > 1);
        m_txtNotice.Text = CLocalization.GetValue(StorePurchases.Warning(goods) ?? "Text_BuyWarning_Inmoney");
        m_btnWarningDetail.Node.ActiveSelf = StorePurchases.IsCharged(goods) && !ProjectSetting.IsTaiwanServer();
        // The button is hidden when there is no usable address, so its handler doesn't check for
        // an empty one.
        m_btnRandomDetail.Node.ActiveSelf = Chances(goods).Length > 0;
        m_Contents.Show(goods, icons: false);
        ShowSponsor(m_SponsorText, goods);
        m_txtCount.Text = StringHelper.GroupSeparator(m_nItemCount);
        m_Cost.Show(goods, m_nItemCount);
        // The first reason found wins: goods no longer on sale, then a quantity of 0, then a draw
        // whose result is pending. The order decides which message the player gets.
        CGameUtility.SetButtonActive(m_btnConfirm,
            Needs.That(!over, "ERR_NOT_SALE") ?? Needs.That(m_nItemCount > 0, "ERR_EXCEEDED_STORE_BUY_COUNT") ?? Needs.Ready(!_drawn));
    }

    /// <summary>Shows whom the player supports with a purchase for real money.</summary>
    public static void ShowSponsor(Label label, CGameTable.SStoreBase goods)
    {
        // The label needs both an offered sponsorship and goods for real money. An empty name
        // still shows a text, which says that nobody is chosen.
        string name = BJSupportHelper.s_Instance.BJInfo.Name;
        label.Node.ActiveSelf = BJSupportHelper.IsOffered && StorePurchases.IsCharged(goods);
        label.Text = name.Length == 0 ? CLocalization.GetValue("Text_Sponsor_None") : CLocalization.Format("Text_UI_SponsorName", name);
    }

    public override bool Escape()
    {
        // The first Escape closes only the warning and counts as handled; the next one reaches the
        // window itself.
        if (m_goWarningDetail.ActiveSelf)
        {
            m_goWarningDetail.ActiveSelf = false;
            return true;
        }
        return base.Escape();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_goWarningDetail.ActiveSelf = false;
        m_btnAdd1.Clicked.Add(() => SetItemCount(m_nItemCount + 1));
        m_btnAdd5.Clicked.Add(() => SetItemCount(m_nItemCount + 5));
        m_btnAdd10.Clicked.Add(() => SetItemCount(m_nItemCount + 10));
        // Asks for the overall maximum and leaves it to StorePurchases.Quantity to settle what
        // these goods allow.
        m_btnSetMax.Clicked.Add(() => SetItemCount(StorePurchases.Most));
        m_btnSetMin.Clicked.Add(() => SetItemCount(1));
        m_btnOpenNumberPad.Clicked.Add(OpenNumberPad);
        m_btnWarningDetail.Clicked.Add(() => m_goWarningDetail.ActiveSelf = true);
        m_btnRandomDetail.Clicked.Add(() => CUIWebViewPopup.Show(CLocalization.GetValue("Text_WatchRandomInfo"), Chances(m_storeData!)));
        m_btnCancel.Clicked.Add(OnCloseButton);
        // The request isn't sent here. AskGuest receives it as a callback.
        m_btnConfirm.Clicked.Add(() => StorePurchases.AskGuest(m_storeData!, ReqBuyGoods));
        // A store answer counts as bought only with result 0, whereas a checked paid purchase is
        // passed on as bought.
        this.Hear(CNetHandler.s_Instance.StoreBought, answer => ResBuyGoods(answer.Result == 0));
        this.Hear(CNetHandler.s_Instance.PaidPurchaseChecked, _ => ResBuyGoods(bought: true));
    }

    /// <summary>The address of a page with the chances of a draw; empty if there is none. Only web addresses are accepted.</summary>
    private static string Chances(CGameTable.SStoreBase goods)
    {
        // Index 0 means no page. An unknown row, an empty address or a relative one also ends
        // here, and the last test matters for the return below: Scheme can be read only from an
        // absolute address.
        if (goods.URL_index == 0
            || !CGameTable.HelpUrlData.TryGet(goods.URL_index, out var row)
            || row.Help_URL is not { Length: > 0 } address
            || !Uri.TryCreate(address, UriKind.Absolute, out Uri? page))
        {
            return "";
        }
        return page.Scheme == Uri.UriSchemeHttp || page.Scheme == Uri.UriSchemeHttps ? address : "";
    }

    private void SetItemCount(int wanted) => m_nItemCount = StorePurchases.Quantity(m_storeData!, wanted);

    private void OpenNumberPad()
    {
        if (CUIManager.s_Instance.OpenWindow<CUINumberPadPopup>() is not { } pad || m_storeData is not { } goods)
        {
            return;
        }
        pad.AttachObject(Node, static () => 1, Most, null, count =>
        {
            // The typed number takes the same path as the buttons, so the pad's own limit isn't
            // the only one applied.
            SetItemCount((int)count);
            pad.Close();
        }, "msg_err_limitcount_over_store_buy", "", blMinValueSkip: false, "Text_EnterNumber");
        pad.SetMin();

        // A Max_Buy_Count of 0 means no purchase limit, so the stack size applies. Otherwise it is
        // what is left: a limit of 5 with 2 bought gives 3.
        long Most() => goods.Max_Buy_Count == 0 ? goods.Max_Stack : goods.Max_Buy_Count - goods.m_nBuyCount;
    }

    private void ReqBuyGoods() => CNetHandler.s_Instance.AskAndWait(() => StorePurchases.Buy(m_storeData!, m_nItemCount));

    /// <summary>Closes this window after the answer. It stays open for a draw: the result is shown above it and closes both.</summary>
    private void ResBuyGoods(bool bought)
    {
        // Goods other than pets and emblems close the window whether or not the purchase
        // succeeded.
        if (m_storeData == null || !(CUIStoreWindow.IsPetGoods(m_storeData) || CUIStoreWindow.IsEmblemGoods(m_storeData)))
        {
            OnCloseButton();
        }
        else
        {
            // Once set, the flag survives a later failed answer; only OpenPopup clears it.
            _drawn |= bought;
        }
    }
}
