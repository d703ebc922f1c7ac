/*
 * Answers whether a shop can be used at a given moment. IsOffered combines two independent tests,
 * and a type that neither helper lists is always offered.
 */
using static Tiv.ENpcShopType;

namespace Tiv;

/// <summary>Whether an NPC's service is open now. This depends on the shop's hours and on features that the server has switched off.</summary>
internal static class NpcServices
{
    /// <summary>
    /// The opening and closing moments themselves count as open. NST_RESTORE, for example, ignores
    /// the hours but needs its switch, while NST_HONOR has hours and no switch.
    /// </summary>
    public static bool IsOffered(CGameTable.SNpcStore store, DateTime now, Predicate<ContentDefine> isOn) =>
        (!KeepsHours(store.Store_Type) || (now >= store.Open_Time && now <= store.Closing_Time))
        && (Switch(store.Store_Type) is not { } content || isOn(content));

    private static bool KeepsHours(ENpcShopType type) =>
        type is NST_GENERAL or NST_SELL or NST_EVENT or NST_HONOR or NST_CROSSWORLD or NST_SEASONDUNGEON or NST_SEASONCOIN or NST_REDGEM;

    /// <summary>
    /// Null means that no switch governs the type, so isOn isn't asked.
    /// </summary>
    private static ContentDefine? Switch(ENpcShopType type) => type switch
    {
        NST_GENERAL => ContentDefine.CONTENT_NPC_GENERAL,
        NST_SELL => ContentDefine.CONTENT_NPC_SELL,
        NST_RESTORE => ContentDefine.CONTENT_NPC_RESTORE,
        NST_STORAGE => ContentDefine.CONTENT_NPC_STORAGE,
        NST_GUILDAGITSHOP => ContentDefine.CONTENT_NPC_GUILDAGITSHOP,
        NST_GUILDSHOP => ContentDefine.CONTENT_NPC_GUILDSHOP,
        NST_GUILDRAIDSHOP => ContentDefine.CONTENT_NPC_GUILDRAIDSHOP,
        NST_ITEMCHANGE => ContentDefine.CONENT_ITEMCHANGE,
        _ => null,
    };
}
