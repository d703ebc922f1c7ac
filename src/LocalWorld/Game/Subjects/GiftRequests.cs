/*
 * Answers the two gift requests of a client: Ask reads an object's counter, while Give checks a
 * gift, takes its price and leads to Thank, which counts it and works out the reward. The counter
 * in World.Accounts.Gifts belongs to the object and rises with the gifts of all players, whereas
 * the hero's own record in Character.Gifts serves the use limit. Thank checks neither limit nor
 * payment, so it may only run after a successful Give.
 */
namespace Tiv.LocalWorld.Game;

/// <summary>Objects that take gifts: a pot, a tree and a stone. One gift in four brings a reward, and every fiftieth the contents of the pot.</summary>
internal sealed partial class GiftRequests(World world) : Requests(world)
{
    private const float Reach = 20;
    private const int Thanked = 4;
    private const int PotAt = 50;
    private const float PerFee = 0.00001f;

    private Dictionary<uint, int> Gifts => World.Accounts.Gifts;

    [Request(Protocol.CS_NPC_EVENT_INFO_REQ)]
    private void Ask(Hero hero, uint placement, int kind)
    {
        hero.Send(Answers.SC_NPC_EVENT_INFO_ACK((int)placement, (ERewardNpcSubType)kind, Gifts.GetValueOrDefault(placement)));
    }

    [Request(Protocol.CS_NPC_EVENT_ACTION_REQ)]
    private void Give(Hero hero, uint placement, int kind)
    {
        CGameTable.CNpcReward? row = hero.Zone.Data.Gifts.GetValueOrDefault(placement);
        // The payment is the last step of the checks, so a wrong kind, distance, level or used-up
        // limit costs the hero nothing.
        Protocol.ErrorCode result = row == null || (int)row.NPC_Reward_Subtype != kind ? Protocol.ErrorCode.ERR_WRONG_PARAMETER
            : !IsNear(hero, placement) ? Protocol.ErrorCode.ERR_OVER_DISTANCE : Give(hero, placement, row);
        (uint reward, uint effect, long pot) = result == Protocol.ErrorCode.ERR_SUCCESS ? Thank(hero, placement, row!) : default;
        hero.Send(Answers.SC_NPC_EVENT_ACTION_ACK(result, (ERewardNpcSubType)kind, (int)reward, (int)effect, pot));
    }

    private static bool IsNear(Hero hero, uint placement) =>
        hero.Zone.Entities.OfType<Person>().Any(person => person.Placement.Index == placement && person.DistanceTo(hero) <= Reach);

    /// <summary>
    /// A Limit_Number_Use of 0 means that there is no limit.
    /// </summary>
    private static Protocol.ErrorCode Give(Hero hero, uint placement, CGameTable.CNpcReward row) =>
        hero.Character.Level < row.Character_Lv_Min || hero.Character.Level > row.Character_Lv_Max ? Protocol.ErrorCode.ERR_NO_LEVEL
        : row.Limit_Number_Use > 0
            && (hero.Character.Gifts.GetValueOrDefault(placement)?.Now ?? 0) >= row.Limit_Number_Use ? Protocol.ErrorCode.ERR_NO_USE_TODAY
        : hero.Pay((EPropertType)row.Req_Money_Type, row.Req_Cost);

    private (uint Reward, uint Effect, long Pot) Thank(Hero hero, uint placement, CGameTable.CNpcReward row)
    {
        hero.Character.Gifts.TryAdd(placement, new Purchases());
        hero.Character.Gifts[placement].Add(1, (int)row.Limit_Number_Use_Reset_Type);
        int gifts = Gifts[placement] = Gifts.GetValueOrDefault(placement) + 1;
        long pot = 0;
        uint reward = row.Reward_Index;
        if (gifts >= PotAt && hero.Zone.Data.SavedMoney.GetValueOrDefault(row.Save_Money_Index) is { } saved)
        {
            // With a Commission_Fee of 1000, 50 gifts and a price of 200, the pot is about 1000 *
            // 0.00001 * 50 * 200 = 100. The cast drops any fraction.
            pot = (long)(saved.Commission_Fee * PerFee * gifts * row.Req_Cost);
            reward = saved.Reward_Index;
            Gifts[placement] = 0;
            hero.Purse.Add(EPropertType.GOLD, pot);
            TellAll(hero, reward);
        }
        // Winning the pot brings the effect without a draw; otherwise the draw must hit one of
        // four numbers. An unknown reward gives effect 0, which means none.
        uint effect = pot > 0 || World.Luck.Next(Thanked) == 0 ? hero.Zone.Data.GiftRewards.GetValueOrDefault(reward)?.Reward_Buff ?? 0 : 0;
        if (effect != 0)
        {
            hero.Effects.Prolong(effect);
        }
        return (reward, effect, pot);
    }

    /// <summary>Announces who has won the contents of a pot.</summary>
    private void TellAll(Hero winner, uint reward)
    {
        CNetMsg news = Answers.SC_BRIEF_NOTI(CNetHandler.FromNotiType.NPC_EVENT_JACKPOT,
            0, CNetHandler.WhatNotiType.BUFF, reward, winner.Character.Name, false);
        World.Get<Field>().Listeners.ForEach(hero => hero.Send(news));
    }
}
