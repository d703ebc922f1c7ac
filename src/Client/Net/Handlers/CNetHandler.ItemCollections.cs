/*
 * Registers items in collections, keeps track of the completed ones and manages the player's
 * favourites. Completed collections are stored in NetData, while pages of items and favourites are
 * only passed on through signals. The handlers for progress also switch the collection buff: a
 * completed collection turns it on, and a single registered item leaves the choice to
 * NetData.ItemCollectBuff.
 */
namespace Tiv;

/// <summary>Collections that players give items to.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>A page of items given so far; true for the last page.</summary>
    public Signal<(List<CItemCollection> Items, bool Last)> CollectionPage { get; } = new();
    public Signal<(uint Collection, uint Item, ulong UID, int Count)> CollectionRegistered { get; } = new();
    public Signal<uint> CollectionCompleted { get; } = new();
    public Signal<List<uint>> FavoriteCollections { get; } = new();
    public Signal<(uint Collection, bool On)> FavoriteCollectionChanged { get; } = new();

    public partial struct CItemCollection
    {
        [Sent] public uint CollectionIndex;
        [Sent] public uint ItemIndex;
    }

    public void cs_item_collection_list_req() => Ask(CS_ITEM_COLLECTION_LIST_REQ());
    public void cs_item_collection_favorite_list_req() => Ask(CS_ITEM_COLLECTION_FAVORITE_LIST_REQ());

    /// <param name="itemGroup">The item's position in the collection.</param>
    public void cs_item_collection_regist_req(uint collectionIndex, ulong itemUID, int itemGroup, int itemNumber) =>
        Send(CS_ITEM_COLLECTION_REGIST_REQ(collectionIndex, itemUID, itemGroup, itemNumber));

    public void cs_item_collection_favorite_req(uint collectionIdx, int action) =>
        Send(CS_ITEM_COLLECTION_FAVORITE_REQ(collectionIdx, action));

    /// <summary>
    /// The body doesn't use count, but the attribute on items names it as the length of the list,
    /// so the parameter must stay. The pages aren't joined here; a listener gathers them until Last
    /// is true.
    /// </summary>
    [Answer(Protocol.SC_ITEM_COLLECTION_LIST_ACK)]
    private void sc_item_collection_list_ack(int count, bool last, [Sent(Count = nameof(count))] List<CItemCollection> items) =>
        CollectionPage.Raise((items, last));

    [Answer(Protocol.SC_ITEM_COLLECTION_COMP_LIST_ACK)]
    private void sc_item_collection_comp_list_ack(int registered, List<uint> complete)
    {
        NetData.AddItemCollectList(complete, registered);
        // An empty list leaves the buff as it is and doesn't switch it off.
        if (complete.Count > 0)
        {
            ShowBuff(ItemCollectionBuff, true);
        }
    }

    [Answer(Protocol.SC_ITEM_COLLECTION_REGIST_ACK)]
    private void sc_item_collection_regist_ack(Protocol.ErrorCode result, uint collection, uint item, int count, ulong uid)
    {
        if (!TellFailure(result))
        {
            CollectionRegistered.Raise((collection, item, uid, count));
            // Unlike the other two calls, this one can also switch the buff off, if
            // ItemCollectBuff returns false.
            ShowBuff(ItemCollectionBuff, NetData.ItemCollectBuff()); // items already help before their collection is complete
        }
    }

    [Answer(Protocol.SC_ITEM_COLLECTION_ADD_ACK)]
    private void sc_item_collection_add_ack(uint collection)
    {
        // Stored before the buff and the signal, so that listeners already find the collection
        // among the completed ones.
        NetData.AddItemCollectIndex(collection);
        ShowBuff(ItemCollectionBuff, true);
        CollectionCompleted.Raise(collection);
    }

    [Answer(Protocol.SC_ITEM_COLLECTION_FAVORITE_LIST_ACK)]
    private void sc_item_collection_favorite_list_ack(List<uint> favouriteCollection) => FavoriteCollections.Raise(favouriteCollection);

    [Answer(Protocol.SC_ITEM_COLLECTION_FAVORITE_ACK)]
    private void sc_item_collection_favorite_ack(Protocol.ErrorCode result, uint collection, int favouriteFlag)
    {
        // The flag's value for a favourite that was taken away. Any other value counts as on: 1
        // raises true, 2 raises false.
        const int Removed = 2;
        if (!TellFailure(result))
        {
            FavoriteCollectionChanged.Raise((collection, favouriteFlag != Removed));
        }
    }
}
