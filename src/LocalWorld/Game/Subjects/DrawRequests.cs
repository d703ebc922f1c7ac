/*
 * Gives random items from wheels and from store offers. A wheel is turned either by a request,
 * which Turn checks and charges, or by Spin after a purchase; both let Win draw and deliver the
 * prizes before Tell reports them. Light draws items of an offer with equal chances, and Claim
 * hands out the same list in order as extra rewards for the number bought. The character's
 * DrawGifts is both the number of extra rewards claimed and the position of the next.
 */
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>Wheels of fortune, whose fields are as likely as they are wide, and draws that are also rewarded for their number.</summary>
internal sealed partial class DrawRequests(World world) : Requests(world)
{
    private const int MostSpins = 10;

    [Request(Protocol.CS_ROULETTE_ITEM_USE_REQ)]
    private void Open(Hero hero, ulong uid)
    {
        // An item that isn't found gives 0. The search below must exclude 0, or it would match a
        // wheel that has no item of its own. Nothing is used up here; Turn takes the payment.
        uint token = hero.Character.Find(uid)?.Index ?? 0;
        CGameTable.SRouletteData? wheel = hero.Zone.Data.Wheels.Values.FirstOrDefault(row => token != 0 && row.Item_index == token);
        hero.Send(Answers.SC_ROULETTE_ITEM_USE_ACK(wheel == null ? ERR_INVALID_ITEM : ERR_SUCCESS, uid, 0, wheel?.Index ?? 0));
    }

    [Request(Protocol.CS_ROULETTE_TURN_REQ)]
    private void Turn(Hero hero, uint index, int spins)
    {
        CGameTable.SRouletteData? wheel = hero.Zone.Data.Wheels.GetValueOrDefault(index);
        EPropertType money = (EPropertType)(wheel?.Money_Type ?? 0);
        // Turn refuses wheels without an item; these can only be turned through Spin. Space is
        // checked before paying and counts one free place per spin. Both prices go into a single
        // call of Pay, and a wheel without a currency costs 0 of it.
        Protocol.ErrorCode result = wheel == null || wheel.Item_index == 0 || spins is < 1 or > MostSpins ? ERR_WRONG_PARAMETER
            : hero.Character.Bag.Count + spins > hero.Character.BagSize ? ERR_INVEN_NO_SPACE
            : hero.Pay([
                new(wheel.Item_index, wheel.Item_Value * spins),
                new(money, money == EPropertType.NONE ? 0 : (long)wheel.Money_Value * spins)]);
        // Win runs while the arguments are built, so the prizes are delivered before the answer is
        // sent. After a refusal the list is empty.
        Tell(hero, (int)index, result, result == ERR_SUCCESS ? Win(hero, wheel!, spins) : []);
    }

    /// <summary>Turns a wheel that was bought in the store. No further request is needed.</summary>
    public static void Spin(Hero hero, CGameTable.SStoreDataInMoney goods)
    {
        CGameTable.SRouletteData wheel = hero.Zone.Data.Wheels[goods.Roulette_ID];
        Tell(hero, wheel.Index, ERR_SUCCESS, Win(hero, wheel, (int)goods.Roulette_Count));
    }

    /// <summary>Draws items of a store offer. Each draw also counts towards its rewards.</summary>
    public static void Light(Hero hero, CGameTable.SStoreBase goods, int count)
    {
        // Each position is equally likely, so an item listed twice among five entries comes up two
        // times in five.
        uint Drawn() => (uint)goods.LimitGachaRewards[hero.Zone.Luck.Next(goods.LimitGachaRewards.Length)];
        DungeonRewards.Give(hero, [.. Enumerable.Range(0, count).Select(_ => Prize(Drawn(), 1))]);
        TellPoints(hero, goods.Index);
    }

    [Request(Protocol.CS_LIMITGACHA_DATA_REQ)]
    private void Points(Hero hero)
    {
        // Reports on the first offer with a positive LimitGachaDivison, or on index 0 if the store
        // has none.
        TellPoints(hero, hero.Zone.Data.Store.Values.FirstOrDefault(static goods => goods.LimitGachaDivison > 0)?.Index ?? 0);
    }

    [Request(Protocol.CS_LIMITGACHA_REWARD_REQ)]
    private void Claim(Hero hero, uint index)
    {
        CGameTable.SStoreBase? goods = hero.Zone.Data.Store.GetValueOrDefault(index);
        int next = hero.Character.DrawGifts;
        // The range check must come before the threshold is read and the list is indexed. With no
        // gifts claimed, next is 0: the number bought must reach the threshold for gift 1, and
        // entry 0 is given. Each request claims one gift.
        Protocol.ErrorCode result = goods == null
            || next >= goods.LimitGachaRewards.Length
            || StoreRequests.Bought(hero, index) < GoodsRules.GetAddedPercent(goods, next + 1)
            ? ERR_WRONG_PARAMETER
            : GoalRequests.Give(hero, [new CGameTable.SRewardTypeItem
            {
                RewardType = EPropertType.ITEM,
                ItemIndex = (uint)goods.LimitGachaRewards[next],
                ItemCount = 1,
            }]);
        if (result == ERR_SUCCESS)
        {
            hero.Character.DrawGifts++;
        }
        hero.Send(Answers.SC_LIMITGACHA_REWARD_ACK(result, StoreRequests.Bought(hero, index), hero.Character.DrawGifts));
    }

    private static void TellPoints(Hero hero, uint goods) =>
        hero.Send(Answers.SC_LIMITGACHA_DATA_ACK(StoreRequests.Bought(hero, goods), hero.Character.DrawGifts));

    private static CGameTable.SDungeonReward_DataItem Prize(uint thing, int count) =>
        new() { rewardType = ERewardType.ITEM, itemId = thing, count = count };

    private static List<CGameTable.SRouletteReward> Win(Hero hero, CGameTable.SRouletteData wheel, int spins)
    {
        List<CGameTable.SRouletteReward> won = [];
        (int Index, (int Middle, int Width) Item)[] sections = [.. wheel.Sections.Index()];
        for (; spins > 0; spins--)
        {
            // Tiers start at 1 and sections at 0, so the third section, at position 2, leads to
            // tier 3. The width sets the chance of the tier; within the tier, each reward has the
            // same weight.
            int tier = 1 + GrowthTables.Draw(hero.Zone.Luck, sections, static section => section.Item.Width).Index;
            CGameTable.SRouletteReward[] possible = [.. hero.Zone.Data.WheelRewards[(wheel.Reward_Group, tier)]];
            CGameTable.SRouletteReward reward = GrowthTables.Draw(hero.Zone.Luck, possible, static _ => 1);
            won.Add(reward);
        }
        // Delivers all prizes in one call after the last spin, while the returned list keeps the
        // order of the spins for the answer.
        DungeonRewards.Give(hero, [.. won.Select(static reward => Prize(reward.Reward_Item_index, reward.Reward_Item_Value))]);
        return won;
    }

    private static void Tell(Hero hero, int wheel, Protocol.ErrorCode result, List<CGameTable.SRouletteReward> won)
    {
        hero.Send(Answers.SC_ROULETTE_TURN_ACK(wheel, result,
            [.. won.Select(reward => new CNetData.StRouletteTurnResult
            {
                m_Index = reward.index,
                m_nItemIndex = (int)reward.Reward_Item_index,
                m_nItemValue = reward.Reward_Item_Value,
            })]));
    }
}
