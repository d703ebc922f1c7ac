/*
 * Shows one draw of the store with its price, its end, the points earned and a row of gifts.
 * OnCreate looks up the goods by MARKET_INDEX and connects buttons and news; without goods nothing
 * is connected and OnDraw does nothing. Each time the view is shown it requests the points, and
 * OnPoints stores the answer that OnDraw and OnReward work from. For a purchase, StoreBought
 * starts the list _won, ThingsGained fills it, and the next message with points shows and closes
 * it.
 */
namespace Tiv;

/// <summary>A draw that earns a point each time. For certain numbers of points there are gifts, which have to be taken in order.</summary>
internal sealed class LimitedGacha : CUIBase
{
    [Authored] private uint MARKET_INDEX = 110000;
    [Widget] private LimitedGachaReward[] arrLimitedGachaReward = [];
    [Widget] private Label textTitle = null!;
    [Widget] private Label textTime = null!;
    [Widget] private Label textMileage = null!;
    [Widget] private Node _mileage = null!;
    [Widget] private StoreCost m_Cost = null!;
    [Widget] private Label textGachaExp = null!;
    [Widget] private UIButton buttonInfo = null!;
    [Widget] private UIButton buttonBuy = null!;
    [Widget] private Picture sliderGauge = null!;
    [Widget] private Picture imageGoods = null!;
    private CGameTable.SStoreBase? storeData;
    private CNetHandler.StLimitGachaData stLimitGachaData;

    /// <summary>What the present draw has brought so far; null if there is none. The message with the new points ends the draw.</summary>
    private List<CGameTable.SDungeonReward_DataItem>? _won;

    protected override void OnCreate()
    {
        storeData = CGameTable.StoreData.GetValue(MARKET_INDEX);
        if (storeData is not { } goods)
        {
            return;
        }
        buttonInfo.Clicked.Add(() => CUIManager.s_Instance.GetCreateWindow<CUIStorePopupGoodsInfo>()?.OpenPopup(goods));
        buttonBuy.Clicked.Add(() => CUIManager.s_Instance.GetCreateWindow<CUIStorePopupBuyInfo>()?.OpenPopup(goods));
        for (int i = 0; i < arrLimitedGachaReward.Length; i++)
        {
            // A for loop has one variable for all rounds. Without this copy, each click handler
            // would see the final value of i.
            int at = i;
            // Slots without a gift get no data and stay off: with 5 slots and 3 gifts, the last
            // two.
            arrLimitedGachaReward[i].ACTIVE = false;
            if (i < goods.LimitGachaRewards.Length)
            {
                CGameTable.SItemData? gift = CGameTable.ItemData.GetValue((uint)goods.LimitGachaRewards[i]);
                // Steps count from 1, slots from 0. The third argument is a fraction: the second
                // slot with a LimitGachaDivison of 5 gives 0.4.
                arrLimitedGachaReward[i].SetData(gift, GoodsRules.GetAddedPercent(goods, i + 1),
                    (i + 1f) / goods.LimitGachaDivison, () => OnReward(goods, at, gift));
            }
        }
        this.Hear(CNetHandler.s_Instance.LimitGachaChanged, OnPoints);
        // Only a successful purchase of these goods starts a list. Any other purchase sets null,
        // so that its gains aren't collected as results of this draw.
        this.Hear(CNetHandler.s_Instance.StoreBought,
            purchase => _won = purchase.Result == 0 && purchase.Goods?.Index == goods.Index ? [] : null);
        this.Hear(CNetHandler.s_Instance.ThingsGained, thing => _won?.Add(thing));
        this.Hear(CNetHandler.s_Instance.LimitGachaRewarded, ShowReward);
    }

    protected override void OnShown() => CNetHandler.s_Instance.cs_limitgacha_data_req();

    protected override void OnDraw()
    {
        if (storeData is not { } goods)
        {
            return;
        }
        textTitle.Text = goods.Item_Name;
        bool over = StorePurchases.IsOver(goods);
        textTime.Text = over ? CLocalization.GetValue("ERR_NOT_SALE") : CUIStoreWindow.SaleEnd(goods);
        textMileage.Text = StringHelper.GroupSeparator(goods.Get_Mileage);
        _mileage.ActiveSelf = goods.Get_Mileage > 0;
        imageGoods.Sprite = CSpriteAtlas.GetIconSprite(goods.StoreItem_Img);
        m_Cost.Show(goods);
        CGameUtility.SetButtonActive(buttonBuy, Needs.That(!over, "ERR_NOT_SALE"));
        int points = stLimitGachaData.LimitGachaPoint;
        for (int i = 0; i < Math.Min(arrLimitedGachaReward.Length, goods.LimitGachaRewards.Length); i++)
        {
            // LimitGacha_GetRewardStep is the number of gifts taken: at 2, slots 0 and 1 count as
            // taken and slot 2 is next.
            arrLimitedGachaReward[i].Show(GoodsRules.GetAddedPercent(goods, i + 1) <= points,
                i < stLimitGachaData.LimitGacha_GetRewardStep);
        }
        // Avoids a division by 0 and keeps surplus points inside the gauge: 30 of 40 fill 0.75,
        // while 50 of 40 fill 1 and read "40/40".
        sliderGauge.Fill = goods.LimitGachaMaxCount == 0 ? 0 : Math.Clamp((float)points / goods.LimitGachaMaxCount, 0, 1);
        textGachaExp.Text = $"{Math.Min(points, goods.LimitGachaMaxCount)}/{goods.LimitGachaMaxCount}";
    }

    private void OnPoints(CNetHandler.StLimitGachaData data)
    {
        stLimitGachaData = data;
        // Points also come as the answer to the request in OnShown. Then there are usually no
        // gains, and no popup opens.
        if (_won is { Count: > 0 })
        {
            CUIManager.s_Instance.GetCreateWindow<CUIRewardPopup>()?.SetReward(_won);
        }
        _won = null;
    }

    private void OnReward(CGameTable.SStoreBase goods, int at, CGameTable.SItemData? gift)
    {
        // The checks run from points to order to inventory space, and only the first that fails is
        // reported. At step 1 with enough points, slot 0 and slot 2 both lead to the message about
        // the order; only slot 1 can be requested.
        if (stLimitGachaData.LimitGachaPoint < GoodsRules.GetAddedPercent(goods, at + 1))
        {
            if (gift != null)
            {
                CUIManager.s_Instance.OpenWindow<CUIItemInfoWindow>()?.OpenItemInfoCenter(gift, isUseCoverBack: true);
            }
        }
        else if (at != stLimitGachaData.LimitGacha_GetRewardStep)
        {
            CMessageBox.Show(CLocalization.GetValue("msg_reward_order"));
        }
        else if (CNetData.s_Instance.InventoryRemainingCount <= 0)
        {
            CNotice.Refuse(CLocalization.GetValue("msg_inven_max"));
        }
        else
        {
            CNetHandler.s_Instance.cs_limitgacha_reward_req(goods.Index);
        }
    }

    private static void ShowReward()
    {
        CUIAchieveCompletePopup.ShowAnew();
    }
}
