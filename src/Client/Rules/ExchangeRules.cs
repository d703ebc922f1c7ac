using static Tiv.EItemTableEquipSlot;

namespace Tiv;

/// <summary>Exchanging items at the event: what can be given, the price in diamonds, and how often. The local world uses the same rules.</summary>
internal static class ExchangeRules
{
    /// <summary>Equipment is counted by its slot; runes are a kind of their own.</summary>
    public const int Runes = 99;
    public const int NoLimit = -1;

    /// <summary>A kind of items: its name, the text for the exchanges left, and their limit.</summary>
    public sealed record Kind(int Type, string Name, string LeftText, Func<CGameTable.CEventConfig, int> Limit);

    /// <summary>In the order of the window's list.</summary>
    public static IReadOnlyList<Kind> Kinds { get; } =
    [
        Of(ITES_WEAPON, "IES_WEAPON", 8, static limits => limits.ItemChange_LimitCount_WEAPON),
        Of(ITES_HEAD, "IES_HEAD", 9, static limits => limits.ItemChange_LimitCount_HEAD),
        Of(ITES_UPPER, "IES_UPPER", 10, static limits => limits.ItemChange_LimitCount_UPPER),
        Of(ITES_LOWER, "IES_LOWER", 11, static limits => limits.ItemChange_LimitCount_LOWER),
        Of(ITES_INNER, "IES_INNER", 12, static limits => limits.ItemChange_LimitCount_INNER),
        Of(ITES_BELT, "IES_BELT", 13, static limits => limits.ItemChange_LimitCount_BELT),
        Of(ITES_GLOVE, "IES_GLOVE", 14, static limits => limits.ItemChange_LimitCount_GLOVE),
        Of(ITES_FOOT, "IES_FOOT", 15, static limits => limits.ItemChange_LimitCount_FOOT),
        Of(ITES_NECKLACE, "IES_NECKLACE", 16, static limits => limits.ItemChange_LimitCount_NECKLACE),
        Of(ITES_EARRING_L, "IES_EARRING_L", 17, static limits => limits.ItemChange_LimitCount_EARRING_L),
        Of(ITES_EARRING_R, "IES_EARRING_R", 18, static limits => limits.ItemChange_LimitCount_EARRING_R),
        Of(ITES_BRACELET_L, "IES_BRACELET_L", 19, static limits => limits.ItemChange_LimitCount_BRACELET_L),
        Of(ITES_BRACELET_R, "IES_BRACELET_R", 20, static limits => limits.ItemChange_LimitCount_BRACELET_R),
        Of(ITES_RING_L, "IES_RING_L", 21, static limits => limits.ItemChange_LimitCount_RING_L),
        Of(ITES_RING_R, "IES_RING_R", 22, static limits => limits.ItemChange_LimitCount_RING_R),
        Of(ITES_PENDANT, "IES_PENDANT", 23, static limits => limits.ItemChange_LimitCount_SEAL),
        Of(ITES_RELIC, "IES_RELIC", 24, static limits => limits.ItemChange_LimitCount_RELIC),
        Of(ITES_HALLOWS, "IES_HALLOWS", 25, static limits => limits.ItemChange_LimitCount_HOLYTHING),
        Of(ITES_BROACH, "IES_BROACH", 27, static limits => limits.ItemChange_LimitCount_BROACH),
        Of(ITES_TIARA, "IES_TIARA", 28, static limits => limits.ItemChange_LimitCount_TIARA),
        Of(ITES_TALISMAN, "IES_TALISMAN", 29, static limits => limits.ItemChange_LimitCount_TALISMAN),
        new(Runes, "IT_RUNE", "Text_ChangeItemUI_1_26", static limits => limits.ItemChange_LimitCount_RUNE),
    ];

    /// <summary>The kind that belongs to an equipment slot.</summary>
    public static int KindOf(EItemEquipSlot slot) => slot switch
    {
        EItemEquipSlot.IES_TALISMAN => (int)ITES_TALISMAN,
        >= EItemEquipSlot.IES_PENDANT and <= EItemEquipSlot.IES_TIARA => slot - EItemEquipSlot.IES_PENDANT + (int)ITES_PENDANT,
        _ => (int)slot,
    };

    /// <summary>How many exchanges of a kind are left after <paramref name="used"/>; 0 for an unknown kind.</summary>
    public static int Left(CGameTable.CEventConfig limits, int type, int used) =>
        Kinds.FirstOrDefault(kind => kind.Type == type)?.Limit(limits) switch
        {
            null => 0,
            NoLimit => int.MaxValue,
            { } limit => Math.Max(0, limit - used),
        };

    /// <summary>The price of one item in diamonds. Runes have one price for all levels.</summary>
    public static int Price(IEnumerable<CGameTable.SItemChangeCost> costs, int group, int enchant, bool soul, bool rune)
    {
        CGameTable.SItemChangeCost cost =
            costs.FirstOrDefault(cost => cost.ItemChangeGroup == group && (rune || cost.EnchantLevel == enchant));
        return cost.EnchantCost + (soul ? cost.SoulEnchantCost + cost.SpiritEnchantCost : 0);
    }

    private static Kind Of(EItemTableEquipSlot slot, string name, int text, Func<CGameTable.CEventConfig, int> limit) =>
        new((int)slot, name, $"Text_ChangeItemUI_1_{text:d2}", limit);
}
