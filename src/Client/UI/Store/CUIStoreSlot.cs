/*
 * Fills one entry of the store list and sends a click to the window that suits the Buy_Type of the
 * goods. SetStoreData keeps the goods in SlotData and, if they are on sale, lets Cover, ShowTags
 * and CountDown set their own parts of the slot. The button handlers are added in OnCreate and
 * read SlotData at the click, so the slot can be given other goods without adding them again.
 * Cover also decides whether the main button is active.
 */
namespace Tiv;

/// <summary>Goods in the list of the store.</summary>
internal sealed class CUIStoreSlot : CUIBase
{
    [Widget] private Picture m_imgSlot = null!;
    [Widget] private StoreCost m_Cost = null!;
    [Widget] private UIButton m_btnSlot = null!;
    [Widget] private UIButton m_btnGoodsDetail = null!;
    [Widget] private Label m_txtGoodsName = null!;
    [Widget] private Label m_txtBuyLimitCondition = null!;
    [Widget] private Node m_goMileage = null!;
    [Widget] private Label m_txtMileage = null!;
    [Widget] private Label m_txtSellEndDate = null!;
    [Widget] private Node m_goDeadlineSoon = null!;
    [Widget] private Node m_goBuyLimitCover = null!;
    [Widget] private Label m_txtBuyLimitCover = null!;
    [Widget] private Label m_txtBuyLimitCoverRefreshDatetime = null!;
    [Widget] private Picture m_imgTagCenter = null!;
    [Widget] private Label m_txtTagCenter = null!;
    [Widget] private Picture m_imgTagRight = null!;
    [Widget] private Label m_txtTagRight = null!;
    [Widget] private Picture m_imgTagDia = null!;
    [Widget] private Label m_txtTagDia = null!;

    /// <summary>
    /// Holds the goods even when the slot is hidden because they aren't on sale.
    /// </summary>
    public CGameTable.SStoreBase? SlotData { get; private set; }

    /// <summary>Shows the goods. The slot is hidden if there are none, or if they aren't on sale.</summary>
    public void SetStoreData(CGameTable.SStoreBase? goods)
    {
        SlotData = goods;
        ACTIVE = goods != null && StoreCatalogue.IsOnSale(goods);
        // A hidden slot keeps its old texts and pictures, which are replaced when it is next
        // shown.
        if (goods == null || !ACTIVE)
        {
            return;
        }
        NAME = $"Goods {goods.Index}";
        m_txtGoodsName.Text = goods.Item_Name;
        m_imgSlot.Sprite = CSpriteAtlas.GetIconSprite(goods.StoreItem_Img);
        bool wheel = goods.Buy_Type == EStoreBuyType.SBT_ROULETTE; // the wheel's own window shows prices and limits
        m_txtBuyLimitCondition.Text = wheel ? "" : CGameUtility.GetStorePeriodLimit(goods);
        m_goMileage.ActiveSelf = !wheel && goods.Get_Mileage > 0;
        m_txtMileage.Text = StringHelper.GroupSeparator(goods.Get_Mileage);
        m_Cost.ACTIVE = !wheel;
        m_Cost.Show(goods);
        Cover(goods);
        ShowTags(goods);
        CountDown(goods);
    }

    protected override void OnCreate()
    {
        m_btnSlot.Clicked.Add(OnSlot);
        m_btnGoodsDetail.Clicked.Add(() =>
        {
            if (SlotData != null)
            {
                CUIManager.s_Instance.GetCreateWindow<CUIStorePopupGoodsInfo>()?.OpenPopup(SlotData);
            }
        });
    }

    private void OnSlot()
    {
        // An empty slot matches none of the types, because a null SlotData gives a null Buy_Type,
        // and the last check then stops it.
        if (SlotData?.Buy_Type == EStoreBuyType.SBT_STEP_UP)
        {
            CUIManager.s_Instance.GetCreateWindow<CUIStoreStepupPopup>()?.SetStoreItemData(SlotData);
        }
        else if (SlotData?.Buy_Type == EStoreBuyType.SBT_ROULETTE)
        {
            // The wheel takes the store window's whole list, not just these goods, so the slot
            // must lie somewhere below a CUIStoreWindow.
            CUIManager.s_Instance.GetCreateWindow<CUILuckyWheelPopup>()?.SetData(Node.GetAbove<CUIStoreWindow>()!.StoreBaseList);
        }
        else if (SlotData?.Buy_Type is EStoreBuyType.SBT_EXP_MOVE or EStoreBuyType.SBT_WORLD_MOVE)
        {
            Leave(SlotData);
        }
        else if (SlotData?.Buy_Type == EStoreBuyType.SBT_CLASSCHANGE)
        {
            CUIClassChangeInfoPopup.Offer(SlotData);
        }
        else if (SlotData != null)
        {
            // Types without a window of their own end here, so a new special type needs its branch
            // above this one.
            CUIManager.s_Instance.GetCreateWindow<CUIStorePopupBuyInfo>()?.OpenPopup(SlotData);
        }
    }

    /// <summary>Begins a move to another world or a transfer of experience, which asks some questions before the purchase.</summary>
    private static void Leave(CGameTable.SStoreBase ticket)
    {
        if (!WorldMoveManager.s_Instance.CanMoveWorldFirstCheck(ticket))
        {
            return;
        }
        if (ticket.Buy_Type == EStoreBuyType.SBT_WORLD_MOVE)
        {
            // Opens no window here, only asks the server for the sale count. The transfer of
            // experience opens its window directly.
            CNetHandler.s_Instance.cs_store_world_move_sale_count_check_req();
        }
        else
        {
            CUIManager.s_Instance.OpenWindow<CUIExperienceMovePopup>()?.SetStoreData(ticket);
        }
    }

    private void Cover(CGameTable.SStoreBase goods)
    {
        int level = CNetData.s_Instance.GetMyPlayerLevel();
        bool soldOut = StoreCatalogue.IsSoldOut(goods);
        // A text key, not a text to show. It stays empty for goods other than world moves.
        string closed = goods.Buy_Type == EStoreBuyType.SBT_WORLD_MOVE ? WorldMoveManager.WhyClosed : "";
        // The first reason that applies is shown: closed, sold out, level too high, level too low.
        // A level limit of 0 means none, and the limits themselves are allowed: with 30 to 50,
        // levels 30 and 50 pass, 51 gets the "less than" text and 29 the "more than" text.
        m_txtBuyLimitCover.Text = closed.Length > 0 ? CLocalization.GetValue(closed)
            : soldOut ? CLocalization.GetValue("Store_Soldout")
            : goods.Max_Level > 0 && goods.Max_Level < level ? CLocalization.Format("Text_Store_AndLessThan", goods.Max_Level)
            : goods.Min_Level > 0 && level < goods.Min_Level ? CLocalization.Format("Text_Store_AndMoreThan", goods.Min_Level)
            : "";
        m_txtBuyLimitCoverRefreshDatetime.Text = soldOut && goods is CGameTable.SStoreDataInMoney { Tax_Type: 1 }
            ? CLocalization.GetValue("Text_Soldout_Npcshop_Tip")
            : "";
        // The text alone decides: any reason shows the cover and also disables the button, while
        // no text passes null and leaves the button active.
        m_goBuyLimitCover.ActiveSelf = m_txtBuyLimitCover.Text.Length > 0;
        CGameUtility.SetButtonActive(m_btnSlot, m_goBuyLimitCover.ActiveSelf ? m_txtBuyLimitCover.Text : null, withText: false);
    }

    private void ShowTags(CGameTable.SStoreBase goods)
    {
        bool discount = goods.Recommender_Check_SalePatch == EStoreSaleType.SST_DiscountPercent;
        bool middle = goods.Recommender_Check_EventPatch == EStoreRecommendType.SRT_BLACKFRIDAY;
        // Kinds not named here append their number to three zeros, so a kind with the value 5
        // would give UI_Icon_Shop_Patch_0005. A sprite must exist under that name.
        string patch = goods.Recommender_Check_EventPatch switch
        {
            EStoreRecommendType.SRT_NONE => "",
            EStoreRecommendType.SRT_PACKAGE => "UI_Icon_Shop_Patch_0002",
            EStoreRecommendType.SRT_RECOMMEND => "UI_Icon_Shop_Patch_0001",
            var kind => $"UI_Icon_Shop_Patch_000{(int)kind}",
        };
        // Only SRT_BLACKFRIDAY uses the centre; the empty sprite name hides this tag for the
        // others.
        Tag(m_imgTagCenter, m_txtTagCenter, middle ? patch : "", goods.Item_Recommender_1);
        // A discount takes the right tag with its own text, so an event patch meant for that place
        // isn't shown.
        if (discount)
        {
            Tag(m_imgTagRight, m_txtTagRight, "UI_Icon_Shop_Patch_0000", goods.Item_Recommender_2);
        }
        else
        {
            Tag(m_imgTagRight, m_txtTagRight, middle ? "" : patch, goods.Item_Recommender_1);
        }
        // Shares Item_Recommender_2 with the discount tag. They can't clash, because the sale type
        // has only one value.
        string diamond = goods.Recommender_Check_SalePatch == EStoreSaleType.SST_Dia ? "ICON_ITEM_DIA" : "";
        Tag(m_imgTagDia, m_txtTagDia, diamond, goods.Item_Recommender_2);
    }

    private static void Tag(Picture picture, Label label, string sprite, string text)
    {
        // Switches the parent node, not just the picture, so each tag picture needs a parent. An
        // empty text hides the label separately, which allows a tag without words.
        picture.Node.Parent!.ActiveSelf = sprite.Length > 0;
        picture.Sprite = CSpriteAtlas.GetIconSprite(sprite);
        label.Text = text.Length == 0 ? "" : CLocalization.GetValue(text);
        label.Node.ActiveSelf = text.Length > 0;
    }

    /// <summary>Shows the time that is left, but only for goods that go off sale soon.</summary>
    private void CountDown(CGameTable.SStoreBase goods)
    {
        TimeSpan left = GameTimer.TimeLeft(goods.Closing_Time);
        // Both times must be set, since zero ticks mean no date and make the time left
        // meaningless. With a Deadline_day of 3, goods with 2 days left show the time and goods
        // with 4 days left don't.
        bool soon = goods.Open_Time.Ticks != 0
            && goods.Closing_Time.Ticks != 0
            && goods.Use_Deadline
            && left <= TimeSpan.FromDays(goods.Deadline_day);
        m_txtSellEndDate.Node.ActiveSelf = soon;
        m_txtSellEndDate.Text = soon ? CUIStoreWindow.GetRemainTimeString(left) : "";
        // A world move that is running out gets the mark too, even without a countdown.
        m_goDeadlineSoon.ActiveSelf = soon || (goods.Buy_Type == EStoreBuyType.SBT_WORLD_MOVE && WorldMoveManager.IsRunningOut);
    }
}
