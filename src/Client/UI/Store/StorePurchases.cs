namespace Tiv;

/// <summary>Checks goods a last time before they are paid for, and sends the request. If nothing is sent, the player is told why.</summary>
internal static class StorePurchases
{
    /// <summary>Asks <see cref="Quantity"/> for as many as the player can buy.</summary>
    public const int Most = -1;

    public static int Quantity(CGameTable.SStoreBase goods, int wanted)
    {
        if (goods is not CGameTable.SStoreDataInMoney)
        {
            return 1;
        }
        int count = Math.Min(goods.Max_Stack, wanted == Most ? goods.Max_Buy_Count != 0 ? goods.Max_Buy_Count : goods.Max_Stack : wanted);
        count = goods.Max_Buy_Count != 0 ? Math.Min(count, goods.Max_Buy_Count - goods.m_nBuyCount) : count;
        if (wanted != Most)
        {
            return count;
        }
        foreach (CGameTable.CStoreRewardData reward in Things(goods))
        {
            int left = CGameUtility.GetLeftCountLimitType(reward.Give_Reward_ID);
            count = left == CGameUtility.NoLimit ? count : Math.Min(count, left / Math.Max(1, reward.Give_Reward_Value));
            if (count == 0)
            {
                CNotice.Refuse(left >= 0 && left < reward.Give_Reward_Value
                    ? CGameUtility.TooManyPotions(BuyTray.TooMany)
                    : CLocalization.GetValue("msg_item_limit_set_zero"));
            }
        }
        long held = CNetData.s_Instance.m_PropertyData.GetProperty(goods.Use_Money_Type);
        return goods.Use_Money_Amount == 0 ? Math.Max(0, count) : (int)Math.Clamp(held / goods.Use_Money_Amount, 0, Math.Max(0, count));
    }

    /// <summary>True if the goods cost real money. Where no market takes payments, such goods are free.</summary>
    public static bool IsCharged(CGameTable.SStoreBase goods) =>
        goods.Use_Money_Type == EPropertType.KRW && ProjectSetting.IsPaymentServer();

    /// <summary>Key of the text about real money; null for goods that have a price in the game.</summary>
    public static string? Warning(CGameTable.SStoreBase goods) =>
        IsCharged(goods) ? "Text_BuyWarning" : goods.Use_Money_Type == EPropertType.KRW ? "Text_BuyFree" : null;

    /// <summary>True if the goods aren't on sale now. Their time can run out while the player is looking at them.</summary>
    public static bool IsOver(CGameTable.SStoreBase goods) =>
        !StoreCatalogue.IsOpen(goods.Open_Time, goods.Closing_Time)
        || (goods.Closing_Time.Ticks != 0 && goods.Closing_Time <= GameTimer.GetServerTimeToDateTime())
        || CUIConditionalShopPopup.IsOver(goods)
        || SeasonPassHelper.IsOver(goods);

    public static void Buy(CGameTable.SStoreBase goods, int count)
    {
        if (IsOver(goods)) // a market would charge the player all the same
        {
            CNotice.Refuse(CLocalization.GetValue("ERR_NOT_SALE"));
            return;
        }
        if (Things(goods).Any(reward =>
            CGameUtility.GetLeftCountLimitType(reward.Give_Reward_ID) is >= 0 and var left
            && left < (long)reward.Give_Reward_Value * count))
        {
            CNotice.Refuse(CGameUtility.TooManyPotions(BuyTray.TooMany));
            return;
        }
        if (goods is CGameTable.SStoreDataKRW paid)
        {
            PayAtMarket(paid);
            return;
        }
        if (!CNetData.s_Instance.m_PropertyData.PropertyCheck(goods.Use_Money_Type, (long)count * goods.Use_Money_Amount))
        {
            CNotice.Refuse(CLocalization.GetValue(goods.Use_Money_Type switch
            {
                EPropertType.DIA => "Text_Buy_NotEnoughCash",
                EPropertType.GOLD => "Text_Buy_NotEnoughGold",
                _ => "Text_Buy_NotEnoughMaterial",
            }));
            return;
        }
        switch (goods.Buy_Type)
        {
            case EStoreBuyType.SBT_EXP_MOVE:
                CUIManager.s_Instance.GetWindow<CUIExperienceMovePopup>()?.BuyExpTransferReq();
                break;
            case EStoreBuyType.SBT_CLASSCHANGE:
                CUIManager.s_Instance.GetWindow<CUIClassChangeInfoPopup>()?.BuyClassChangeReq();
                break;
            case EStoreBuyType.SBT_WORLD_MOVE:
                CNetHandler.s_Instance.cs_store_world_move_buy_req(goods.Index, count, WorldMoveManager.s_Instance.m_nCurTargetWorldID);
                break;
            default:
                CNetHandler.s_Instance.cs_store_buy_req(goods.Index, count);
                break;
        }
    }

    /// <summary>Warns guests before they pay real money: they lose their purchases together with the device.</summary>
    public static void AskGuest(CGameTable.SStoreBase goods, Action buy)
    {
        if (!IsCharged(goods) || !AuthManager.IsAnonymous)
        {
            buy();
            return;
        }
        CMessageBox.Show(CLocalization.GetValue("Msg_error_Anonymous_BuyProduct"), CMessageBox.EButtonType.OkCancel, answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                buy();
            }
        });
    }

    /// <summary>Pays with real money. The market may be slow or fail, so no window waits for it, only the busy circle.</summary>
    private static void PayAtMarket(CGameTable.SStoreDataKRW goods)
    {
        if (CUIManager.s_Instance.GetWindow<CUIStoreWindow>() is { } store && !store.CheckEnableBuyStepupGoods(goods))
        {
            CNotice.Refuse(CLocalization.GetValue("ERR_SHOP_CANT_BUY_STEP"));
        }
        else if (goods.MarketType == (int)ProjectSetting.MaketType)
        {
            IAPManager.s_Instance.BuyProductID(goods.Market_Store_Id);
        }
    }

    private static IEnumerable<CGameTable.CStoreRewardData> Things(CGameTable.SStoreBase goods) =>
        goods.rewardData.Where(static reward => reward.Give_Reward_Type == (int)EPropertType.ITEM);
}
