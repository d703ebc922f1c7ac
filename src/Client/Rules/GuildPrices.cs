namespace Tiv;

/// <summary>A donation to the guild: its price, and what the member and the guild get for it.</summary>
internal sealed record GuildGift(EPropertType Currency, int Price, int Contribution, int Coins, int Item, int ItemCount, int Fund, int Exp);

/// <summary>The price of the guild's lamp: diamonds or an item instead, and how long it burns, in seconds.</summary>
internal sealed record LampPrice(int Diamonds, uint Thing, int Seconds);

internal sealed record HallRent(int Gold, int Level, int Seconds);

/// <summary>The table has three columns for each price; here they are lists.</summary>
internal static class GuildPrices
{
    public static GuildGift[] Gifts(CGameTable.CGuildData r) =>
    [
        new((EPropertType)r.Donate01_money_Type, r.Donate01_value, r.Donate01_Reward_Contribution_Point, r.Donate01_Reward_Guild_Coin,
            r.Donate01_Reward_Item_ID, r.Donate01_Reward_Item_Count, r.Donate01_GuildReward_Gold, r.Donate01_GuildReward_EXP),
        new((EPropertType)r.Donate02_money_Type, r.Donate02_value, r.Donate02_Reward_Contribution_Point, r.Donate02_Reward_Guild_Coin,
            r.Donate02_Reward_Item_ID, r.Donate02_Reward_Item_Count, r.Donate02_GuildReward_Gold, r.Donate02_GuildReward_EXP),
        new((EPropertType)r.Donate03_money_Type, r.Donate03_value, r.Donate03_Reward_Contribution_Point, r.Donate03_Reward_Guild_Coin,
            r.Donate03_Reward_Item_ID, r.Donate03_Reward_Item_Count, r.Donate03_GuildReward_Gold, r.Donate03_GuildReward_EXP),
    ];

    /// <summary>In the order of <see cref="EPreminumBuffTimeType"/>.</summary>
    public static LampPrice[] LampTimes(CGameTable.CGuildData r) =>
    [
        new(r.Guild_Premium_Buff_Cost1, (uint)r.Guild_Premium_Buff_Supplies1, r.Guild_Premium_Buff_Time1),
        new(r.Guild_Premium_Buff_Cost2, (uint)r.Guild_Premium_Buff_Supplies2, r.Guild_Premium_Buff_Time2),
        new(r.Guild_Premium_Buff_Cost3, (uint)r.Guild_Premium_Buff_Supplies3, r.Guild_Premium_Buff_Time3),
    ];

    public static (uint Buff, int Level)[] Lamps(CGameTable.CGuildData r) =>
    [
        ((uint)r.Guild_Premium_Buff1, r.Guild_Premium_Buff1_OpenLv),
        ((uint)r.Guild_Premium_Buff2, r.Guild_Premium_Buff2_OpenLv), ((uint)r.Guild_Premium_Buff3, r.Guild_Premium_Buff3_OpenLv),
    ];

    public static HallRent[] Rents(CGameTable.CGuildData r) =>
    [
        new(r.Guild_Agit1_cost, r.Guild_Agit1_LimiteLv, r.Guild_Agit1_sec),
        new(r.Guild_Agit2_cost, r.Guild_Agit2_LimiteLv, r.Guild_Agit2_sec),
        new(r.Guild_Agit3_cost, r.Guild_Agit3_LimiteLv, r.Guild_Agit3_sec),
    ];
}
