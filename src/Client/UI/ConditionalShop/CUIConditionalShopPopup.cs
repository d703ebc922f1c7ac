using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Offers that an achievement has opened for a limited time, one on each page.</summary>
[Window(UI_UID.ConditionalShopPopup, "UI/ConditionalShopPopup", Layer.Popup, Button = "Btn_ConditionalShop")]
internal sealed class CUIConditionalShopPopup : CUIPopup, IPointer
{
    private const float Swipe = 100;

    private readonly List<Offer> _offers = [];

    [Widget] private Node m_goPages = null!;
    [Widget] private Button m_btnPre = null!;
    [Widget] private Button m_btnNext = null!;
    [Widget] private Label m_txtPage = null!;
    [Widget] private Picture m_imgPopup = null!;
    [Widget] private Label m_txtTitle = null!;
    [Widget] private CUIListView m_listView = null!;
    [Widget] private Label m_txtHoldingTime = null!;
    [Widget] private Label m_txtBuyCheck = null!;
    [Widget] private Label m_txtPrice = null!;
    [Widget] private Button m_btnBuy = null!;

    /// <summary>
    /// The popup opens by itself where the player has often just tapped to accept or collect something. This button lies there,
    /// so that a stray tap only closes the popup.
    /// </summary>
    [Widget] private Button m_btnLater = null!;
    private int m_popupIdx;

    private Offer Shown => _offers[m_popupIdx];

    private readonly record struct Offer(CGameTable.SStorePopupData Row, CGameTable.SStoreBase Goods, long Until);

    public static bool IsAnyOnSale => CNetData.s_Instance.StoreOffers.Exists(static record => Find(record) is { } offer && IsOnSale(offer));

    /// <summary>True if these goods were offered for a limited time that has passed.</summary>
    public static bool IsOver(CGameTable.SStoreBase goods)
    {
        Offer[] offers = [.. CNetData.s_Instance.StoreOffers.Select(Find).OfType<Offer>().Where(offer => offer.Goods == goods)];
        return offers.Length > 0 && !Array.Exists(offers, IsOnSale);
    }

    /// <summary>Opens the popup with the offers that are still on sale.</summary>
    public static void SetStorePopupAchievementFromList(List<CNetData.CAchieveCompleteData> records)
    {
        Offer[] offers = [.. records.Select(Find).OfType<Offer>().Where(IsOnSale).OrderBy(static offer => offer.Row.Index)];
        ShowWay();
        if (offers.Length == 0)
        {
            CUIManager.s_Instance.CloseWindow(UI_UID.ConditionalShopPopup);
        }
        else if (CUIManager.s_Instance.OpenWindow<CUIConditionalShopPopup>() is { } popup)
        {
            popup._offers.RemoveAll(known => Array.Exists(offers, offer => offer.Row.Index == known.Row.Index));
            popup._offers.AddRange(offers); // behind the offers that the player hasn't looked at yet
            popup.SetPopup(popup._offers.IndexOf(offers[0]));
        }
    }

    /// <summary>Set here, because the popup no longer counts as an open window once the player has looked at a price.</summary>
    public override Busy Holds => Busy.Cover;

    public bool TakesTaps => false;

    public void OnPointer(PointerKind kind, PointerEvent pointer)
    {
        float way = pointer.Position.X - pointer.PressedAt.X;
        if (kind == PointerKind.DragEnd && Math.Abs(way) > Swipe)
        {
            SetPopup(m_popupIdx + (way > 0 ? -1 : 1));
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnPre.Clicked.Add(() => SetPopup(m_popupIdx - 1));
        m_btnNext.Clicked.Add(() => SetPopup(m_popupIdx + 1));
        m_btnBuy.Clicked.Add(() => CUIManager.s_Instance.GetCreateWindow<CUIStorePopupBuyInfo>()?.OpenPopup(Shown.Goods));
        m_btnLater.Clicked.Add(OnCloseButton);
        this.Hear(CNetHandler.s_Instance.PaidPurchaseChecked, purchase =>
        {
            if (purchase.Outcome == CNetHandler.EPaidResult.Done)
            {
                ShowWay();
                Close();
            }
        });
    }

    /// <summary>Behind the last page comes the first one again.</summary>
    private void SetPopup(int page) => m_popupIdx = (page + _offers.Count) % _offers.Count;

    protected override void OnDraw()
    {
        if (_offers.Count == 0)
        {
            return;
        }
        m_goPages.ActiveSelf = _offers.Count > 1;
        m_txtPage.Text = $"{m_popupIdx + 1} / {_offers.Count}";
        m_imgPopup.Sprite = CSpriteAtlas.GetIconSprite(Shown.Row.PopupImagePath);
        m_txtTitle.Text = GetValue(Shown.Row.LocalName);
        m_txtPrice.Text = CUIStoreWindow.GetGoodsCostString(Shown.Goods, 1);
        m_txtBuyCheck.Text = Format("Text_PopupBM_BuyCount", Bought(Shown), Shown.Goods.Max_Buy_Count);
        m_listView.ReleaseAllObject();
        ShowMoney(EPropertType.GOLD, Shown.Row.Gold);
        ShowMoney(EPropertType.DIA, Shown.Row.Cash);
        foreach (CGameTable.CStorePopupRewardData reward in Shown.Row.StorePopupRewardDataList)
        {
            if (CGameTable.ItemData.GetValue(reward.Index) is { } item)
            {
                m_listView.AddObject<StoreContentSlot>().Show(Format("msg_item_buy_notice_2params", item.Name, reward.Count), item);
            }
        }
        TimeSpan left = GameTimer.TimeLeft(Shown.Until);
        m_txtHoldingTime.Text = left > TimeSpan.Zero
            ? Format("Text_PopupBM_RemainTime", left.Days, left.Hours, left.Minutes, CGameUtility.Span(left))
            : GetValue("Text_Expired");
        CGameUtility.SetButtonActive(m_btnBuy, Needs.That(IsOnSale(Shown), "ERR_NOT_SALE"));
    }

    private void ShowMoney(EPropertType type, int amount)
    {
        if (amount > 0)
        {
            m_listView.AddObject<StoreContentSlot>()
                .Show($"{Propert.Name(type)} {StringHelper.GroupSeparator(amount)}", Propert.Icon(type));
        }
    }

    private static int Bought(Offer offer) => CNetData.s_Instance.m_dicStoreItemCountInfo.GetValueOrDefault(offer.Goods.Index)?.nCount ?? 0;
    private static bool IsOnSale(Offer offer) => offer.Until > GameTimer.GetServerTime() && Bought(offer) < offer.Goods.Max_Buy_Count;

    /// <summary>Null if the app store of this version doesn't sell the offer.</summary>
    private static Offer? Find(CNetData.CAchieveCompleteData record) =>
        CGameTable.StorePopupData.GetValue(record.index) is { } row
        && row.DicStoreDatas.TryGetValue((int)ProjectSetting.MaketType, out CGameTable.SStoreBase? goods)
            ? new Offer(row, goods, record.tCompleteTime + (long)row.HoldingTime.TotalSeconds) : null;

    /// <summary>Shows the menu's button for this popup as long as anything is on sale.</summary>
    public static void ShowWay() =>
        CUIManager.s_Instance.GetWindow<CUIMainMenu>()?.ManualActiveMainMenuButton("Btn_ConditionalShop", IsAnyOnSale);
}
