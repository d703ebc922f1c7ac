using static Tiv.ENpcShopType;

namespace Tiv;

/// <summary>Buying, selling and buying back.</summary>
internal sealed partial class CUINpcShop
{
    private const int MostRedGems = 10_000_000;
    private const float BannerTime = 2;

    private void OnInteractiveBuyOrSell()
    {
        if (!IsSelling)
        {
            if (_buying.MayBuy())
            {
                Ask(CLocalization.Format("Text_Buy_Confirm", Named), Sum(),
                    () => CNetHandler.s_Instance.cs_shop_buy_list_req(_batchIndex, _terms.Store.Store_ID,
                        [.. _buying.Entries.Select(static entry => (entry.Goods.Store_Item_ID, entry.nCount))]));
            }
        }
        else if (!_selling.IsSelling)
        {
            Ask(CLocalization.GetValue("Text_SellWithdraw_Confirm"), ((uint)EPropertType.GOLD, _selling.Total),
                () => CNetHandler.s_Instance.cs_shop_rebuy_req(_terms.Store.Store_ID,
                    [.. _selling.Entries.Select(static entry => entry.m_lItemUID)]));
        }
        else if (NpcShopType == NST_REDGEM && CNetData.s_Instance.m_PropertyData.RedGem + _selling.Total >= MostRedGems)
        {
            CNotice.Refuse(CLocalization.GetValue("ERR_MAX_RED_GEM"));
        }
        else if (NpcShopType == NST_REDGEM)
        {
            Ask(CLocalization.GetValue("Text_SellForGems_Confirm"), default, Sell); // items sold for gems can't be bought back
        }
        else
        {
            Send(Sell);
        }
    }

    private void Sell() => CNetHandler.s_Instance.cs_shop_sell_list_req(_terms.Store.Store_ID, _selling.Entries);

    /// <summary>Checks each currency separately, because the tray can hold goods with different ones.</summary>
    private string? WhyNotPay => _buying.Entries.GroupBy(static entry => (entry.Goods.Money_Type, entry.Goods.Money_ItemIndex))
        .Select(same => Needs.Money(same.Key.Money_Type,
            same.Sum(entry => entry.nCount * _terms.Price(entry.Goods)) <= BuyTray.Held(same.First().Goods)))
        .FirstOrDefault(static refusal => refusal != null);

    /// <summary>The price of the tray; nothing if it has several currencies.</summary>
    private (uint Money, long Total) Sum()
    {
        (EPropertType Type, uint Thing)[] money = [.. _buying.Entries
            .Select(static entry => (entry.Goods.Money_Type, entry.Goods.Money_ItemIndex))
            .Distinct()];
        return money.Length == 1 ? (money[0].Type == EPropertType.ITEM ? money[0].Thing : (uint)money[0].Type, _buying.Total) : default;
    }

    /// <summary>The names of the goods in the tray, with their counts.</summary>
    private string Named => string.Join(", ", _buying.Entries.Select(static entry =>
        CLocalization.Format("msg_item_buy_notice_2params",
            CGameTable.ItemData.GetValue(entry.Goods.Item_Id)?.Name, StringHelper.GroupSeparator(entry.Things))));

    private void Ask(string question, (uint Money, long Total) price, Action send) =>
        CMessageBox.CostShow(question, CMessageBox.EButtonType.OkCancel, price.Money, price.Total, answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok && IsVisible)
            {
                Send(send);
            }
        }, CLocalization.GetValue("Text_NpcShopPopupTitle"));

    /// <summary>Ignored while another trade waits for its answer.</summary>
    private void Send(Action send)
    {
        if (!_wait.Waits)
        {
            _wait.Begin();
            send();
        }
    }

    /// <summary>After a refusal the tray stays filled, so that the player only has to change a number.</summary>
    private void ResNpcShopBuy((bool Done, int Count) bought)
    {
        RingIf(bought.Done);
        _wait.End();
        if (bought.Done)
        {
            _buying.Clear();
        }
    }

    private void ResNpcShopSell(bool done)
    {
        RingIf(done);
        _wait.End();
        if (done)
        {
            _selling.Clear();
        }
        AskForSold();
    }

    private void ResReBuyItemList(List<CNetData.CItemData> items)
    {
        _selling.Sold.Clear();
        items.ForEach(item => _selling.Sold[item.m_item_uid] = item);
    }

    private void ResNpcShopSellWithdraw((bool Done, List<ulong> Items) answer)
    {
        _wait.End();
        RingIf(answer.Done);
        if (answer.Done)
        {
            answer.Items.ForEach(item => _selling.Sold.Remove(item));
            _selling.Clear();
        }
    }

    /// <summary>Plays the sound of coins after a successful trade.</summary>
    private static void RingIf(bool done)
    {
        if (done)
        {
            CUISoundManager.Play("Sound/UISound/UI_Coin_*", loop: false);
        }
    }

    /// <summary>Switches between selling items from the bag and buying back those on the left. The tray can only hold one of both.</summary>
    private void ChangeMode(bool selling)
    {
        if (_selling.IsSelling == selling)
        {
            return;
        }
        _selling.Change(selling);
        m_goChangeMode.ActiveSelf = true;
        m_txtChangeMode.Text = CLocalization.GetValue(selling ? "msg_npcstore_change_mode_sell" : "msg_npcstore_change_mode_rebuy");
        CancelCalls(HideChangeObject);
        CallAfter(BannerTime, HideChangeObject);
    }

    private void HideChangeObject() => m_goChangeMode.ActiveSelf = false;
}
