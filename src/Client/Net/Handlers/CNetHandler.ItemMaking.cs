/*
 * Sends requests to craft and fuse items and passes the results on through signals. Crafting notes
 * in NetData whether the recipe is a limited edition; after a success the answer reads that note
 * and asks again for the counts of limited items. Fusing has a first request with materials and a
 * second one without, each with its own answer and signal.
 */
namespace Tiv;

/// <summary>Crafting items by recipe, and fusing six items into one.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>
    /// cs_item_compose_req sends nothing unless it gets exactly this many materials.
    /// </summary>
    private const int ComposeMaterials = 6;
    /// <summary>
    /// The number of entries in the answer's array. It must be a constant, because an attribute
    /// uses it.
    /// </summary>
    private const int ComposeCards = 8;

    /// <summary>Null if nothing was made.</summary>
    public Signal<CNetData.CItemMakeResult?> ItemMade { get; } = new();
    public Signal<CNetData.SItemMadeCountData> MakeLimitTold { get; } = new();
    public Signal<(uint Item, uint[] Shown)> ItemComposed { get; } = new();

    /// <summary>0 if the request was refused.</summary>
    public Signal<uint> ItemComposedAgain { get; } = new();

    public void cs_item_make_req(uint makeItemIndex, int makeItemEnchant, int makeCount, List<CNetData.MakeMaterial> matInfos)
    {
        if (CGameTable.ItemMake.GetValue(makeItemIndex, makeItemEnchant) is { } recipe)
        {
            // Must be noted before sending, because sc_item_make_ack gets no recipe to look this
            // up with.
            NetData.IsItemMakeLimitedEdition = recipe.IsMakeTypeLimitedEdition;
        }
        SendAndWait(CS_ITEM_MAKE_REQ(makeItemIndex, makeItemEnchant, makeCount, matInfos));
    }

    public void cs_item_make_limit_list_req() => Ask(CS_ITEM_MAKE_LIMIT_LIST_REQ());

    public void cs_item_make_limit_count_req(int limitType, int itemIndex, int itemEnchant) =>
        Ask(CS_ITEM_MAKE_LIMIT_COUNT_REQ(limitType, itemIndex, itemEnchant));

    public void cs_item_compose_req(ulong[] _arrMaterialUid)
    {
        // With five or seven materials the call ends silently: no request, and so no answer or
        // signal to wait for.
        if (_arrMaterialUid.Length == ComposeMaterials)
        {
            SendAndWait(CS_ITEM_COMPOSE_REQ(_arrMaterialUid));
        }
    }

    public void cs_item_compose_second_req() => SendAndWait(CS_ITEM_COMPOSE_SECOND_REQ());

    [Answer(Protocol.SC_ITEM_MAKE_ACK)]
    private void sc_item_make_ack(Protocol.ErrorCode result, CNetData.CItemMakeResult itemMake)
    {
        // Kept in a variable, as a second call of TellFailure would report the refusal again.
        bool failed = TellFailure(result);
        ItemMade.Raise(failed ? null : itemMake);
        // The counts are asked for only after ItemMade, so its listeners may still see the old
        // ones.
        if (!failed && NetData.IsItemMakeLimitedEdition)
        {
            cs_item_make_limit_list_req();
        }
    }

    [Answer(Protocol.SC_ITEM_MAKE_LIMIT_LIST_ACK)]
    private void sc_item_make_limit_list_ack(List<CNetData.SItemMadeCountData> itemMadeCounts)
    {
        // The list is refilled in place and no signal is raised; MakeLimitTold belongs to the
        // request for a single count.
        NetData.ItemMadeCountDatas.Clear();
        NetData.ItemMadeCountDatas.AddRange(itemMadeCounts);
    }

    [Answer(Protocol.SC_ITEM_MAKE_LIMIT_COUNT_ACK)]
    private void sc_item_make_limit_count_ack(Protocol.ErrorCode result, CNetData.SItemMadeCountData itemMadeCountData)
    {
        if (!TellFailure(result))
        {
            NetData.ItemMadeCountData = itemMadeCountData;
            MakeLimitTold.Raise(NetData.ItemMadeCountData);
        }
    }

    [Answer(Protocol.SC_ITEM_COMPOSE_ACK)]
    private void sc_item_compose_ack(Protocol.ErrorCode result, uint item, [Sent(ComposeCards)] uint[] shown)
    {
        // A refusal raises nothing here, while the second fusion below raises 0.
        if (!TellFailure(result))
        {
            ItemComposed.Raise((item, shown));
        }
    }

    [Answer(Protocol.SC_ITEM_COMPOSE_SECOND_ACK)]
    private void sc_item_compose_second_ack(Protocol.ErrorCode result, uint itemSecondPick)
    {
        ItemComposedAgain.Raise(TellFailure(result) ? 0 : itemSecondPick);
    }
}
