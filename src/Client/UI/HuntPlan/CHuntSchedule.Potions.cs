/*
 * Runs one shopping trip inside the hunting plan. BuyPotions makes the attempts, and Shop does one
 * of them: it asks for the tax, works out the number, walks to the merchant and sends the order.
 * The server's answers come through PotionBuyStart and PotionBuyEnd, which Listen connects; they
 * fill _tax and _bought, and the routines wait for these fields. The trip therefore only works
 * while the plan is listening.
 */
using System.Collections;

namespace Tiv;

/// <summary>Buys potions in towns: the character walks to the merchant and takes as many as it can carry.</summary>
internal sealed partial class CHuntSchedule
{
    private const uint Potion = 140000102;
    private const float ShopTime = 15;
    private const float StepTime = 1.1f;
    private const int m_nMaxReturnCount = 3;

    /// <summary>The number of the potion merchant for the map of each town.</summary>
    private static readonly Dictionary<uint, uint> s_merchants = new()
    {
        [10500] = 100279, [10400] = 100264, [10200] = 100169, [4] = 40012, [10600] = 100455, [30011] = 100572, [60000] = 100867,
    };

    /// <summary>
    /// Null until the server has told the tax for the present attempt.
    /// </summary>
    private (int Commission, int Local)? _tax;
    /// <summary>
    /// Means that the trip is finished, not that potions were bought: a failed order sets it too.
    /// </summary>
    private bool _bought;

    /// <summary>How many potions the character can carry and pay for.</summary>
    public static int PotionCount(int commission, int localTax, int price, int room, long gold)
    {
        // Commission counts in thousandths of a percent, the local tax in whole percent. With
        // 5000, 10 and a price of 100, a potion costs 115.
        double each = (commission / 1000.0 + localTax) * price / 100 + price;
        // Room is negative if the character already holds more than the limit.
        int wanted = Math.Max(0, room);
        // At 115 each and with room for 50, 10000 gold buys all 50, but 1000 gold only 8. The
        // product is a long because it could overflow an int.
        return gold >= (long)wanted * (int)each ? wanted : (int)(gold / each);
    }

    /// <summary>If the character can't reach the merchant in time, a scroll takes it back to the town's arrival point, and it tries again.</summary>
    private IEnumerator BuyPotions()
    {
        if (Data.m_blHuntScheduleBuyPotionLock
            || CMapManager.s_Instance.MapType != EMapType.MT_TOWN
            || !s_merchants.TryGetValue(CNetHandler.s_Instance.MapID, out uint merchant))
        {
            yield break;
        }
        _bought = false;
        Do(EPlanned.Shops);
        yield return Wait.Seconds(1);
        // The first attempt isn't a return, so there are up to four attempts and three scrolls.
        for (int tries = 0; tries <= m_nMaxReturnCount && !_bought; tries++)
        {
            if (tries > 0)
            {
                Do(EPlanned.Travels);
                UseItem(CGameTable.GameConfig.Schedule_Use_ReturnScroll is not 0 and var set ? set : 140007101, 1);
                // Back to Shops at once, since PotionBuyEnd ignores answers in any other state.
                Do(EPlanned.Shops);
            }
            double end = Clock.RealNow + ShopTime;
            yield return Shop(merchant);
            // Waits only for what Shop has left of the time: after 9 seconds of shopping, 6
            // remain. If nothing remains, the next attempt follows at once.
            yield return UpTo((float)(end - Clock.RealNow), () => _bought);
        }
        Do(EPlanned.Waits);
    }

    private IEnumerator Shop(uint merchant)
    {
        // Cleared first, or the wait below would end with the answer of an earlier attempt.
        _tax = null;
        CNetHandler.s_Instance.cs_shop_tax_req(CNetHandler.s_Instance.MapID, CUINpcShop.PotionStore, 0);
        yield return UpTo(ShopTime, () => _tax != null);
        if (_tax is not { } tax || CMapManager.s_Instance.FindNpc(merchant) is not { } placed)
        {
            yield break;
        }
        CGameTable.SNpcStoreItem goods = CGameTable.NpcStoreItem.GetValue(CUINpcShop.PotionStore)!
            .Find(static goods => goods.Item_Id == Potion);
        // The limit is for the whole type, so potions of each listed kind count, not just the one
        // on sale. Zeros in the list are empty places.
        int held = CGameTable.GameConfig.HP_POTION_AUTO_INDEX
            .Where(static potion => potion != 0)
            .Sum(static potion => Data.GetItemTotleCount(potion, exceptLock: false));
        int room = CGameUtility.GetLimitCountByType(EItemMaxHaveType.ICLT_HP) - held;
        int count = PotionCount(tax.Commission, tax.Local, goods.Money_Value, room, Data.m_PropertyData.Gold);
        if (count < 1)
        {
            // Ends the trip as a failed purchase. Without this, BuyPotions would spend its scrolls
            // although another attempt couldn't help.
            PotionBuyEnd((false, 0));
            yield break;
        }
        double end = Clock.RealNow + ShopTime;
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        Vector3 counter = placed.CustomersPlace;
        // A random distance from 0 up to 1. With 0.4, the walk counts as done within 1.4 of the
        // counter.
        float reach = Luck.Any.NextSingle();
        // the character stops a little before its target
        while (player != null && Vector3.Distance(player.Node.Position, counter) > reach + 1)
        {
            if (Clock.RealNow > end)
            {
                yield break;
            }
            // Ordered anew every StepTime until the character is near enough, so the walk goes on
            // if something stops it.
            player.MoveTargetPosition(counter, reach, findPath: true);
            yield return Wait.Seconds(StepTime);
        }
        CNetHandler.s_Instance.cs_shop_buy_list_req(merchant, CUINpcShop.PotionStore, [(goods.Store_Item_ID, count)]);
    }

    private void PotionBuyStart(ShopTax tax) => _tax = (tax.Commission, tax.Local);

    private void PotionBuyEnd((bool Done, int Count) bought)
    {
        // An answer that comes after the trip has ended must not change anything.
        if (Does == EPlanned.Shops)
        {
            _bought = true;
            if (bought.Count > 0)
            {
                CNotice.Log(CLocalization.Format("msg_schedule_buy_potion", bought.Count));
            }
            else if (!bought.Done)
            {
                CNotice.Refuse(CLocalization.GetValue("msg_schedule_buy_potion_error"));
            }
        }
    }
}
