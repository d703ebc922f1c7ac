/*
 * Keeps track of which places of a collection a player has filled, and uses up the items put
 * there. Register is the centre: Refusal checks the item and sets how many are needed, then the
 * place is filled, the item taken and the answer sent, and Complete gives the reward if that was
 * the last place. Places are stored by their position in the row, while the client knows them by
 * item number, so Accepted translates on the way out. Completion isn't stored but worked out from
 * the filled places.
 */
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>Collections of items. Items that are added stay there, and complete collections give permanent effects.</summary>
internal sealed partial class CollectionRequests(World world) : Requests(world)
{
    private const int PageSize = 1000;
    private const int Add = 1, Remove = 2;

    /// <summary>Place number that clients use for the replacement item, which can fill any place.</summary>
    private const int Replacement = 99;

    public void TellAll(Hero hero)
    {
        Collected own = hero.Character.Collected;
        uint[] complete = [.. own.ThingRows.Keys.Where(row => hero.Zone.Data.Collections.IsComplete(own, row))];
        hero.Send(Answers.SC_ITEM_COLLECTION_COMP_LIST_ACK(own.ThingCount, [.. complete]));
    }

    /// <summary>Sends the filled places in pages. The last page has to be marked, even if it is empty.</summary>
    [Request(Protocol.CS_ITEM_COLLECTION_LIST_REQ)]
    private void Rows(Hero hero)
    {
        CNetHandler.CItemCollection[][] pages = [.. hero.Character.Collected.ThingRows
            .SelectMany(row => row.Value.Select(place =>
                new CNetHandler.CItemCollection { CollectionIndex = row.Key, ItemIndex = Accepted(hero, row.Key, place) }))
            .Chunk(PageSize)];
        // Without entries, one empty page is sent as the last. Pages are compared by reference, so
        // only the final array matches.
        Array.ForEach(pages.Length == 0 ? [[]] : pages, page =>
            hero.Send(Answers.SC_ITEM_COLLECTION_LIST_ACK(page.Length, pages.Length == 0 || page == pages[^1], [.. page])));
    }

    [Request(Protocol.CS_ITEM_COLLECTION_FAVORITE_LIST_REQ)]
    private void Favourites(Hero hero)
    {
        HashSet<uint> favourites = hero.Character.Collected.Favourites;
        hero.Send(Answers.SC_ITEM_COLLECTION_FAVORITE_LIST_ACK([.. favourites]));
    }

    [Request(Protocol.CS_ITEM_COLLECTION_FAVORITE_REQ)]
    private void Mark(Hero hero, uint row, int action)
    {
        // The row must exist and the action be one of the two. Adding a favourite twice or
        // removing a missing one still succeeds, as a set allows both.
        bool may = hero.Zone.Data.Collections.ThingRows.ContainsKey(row) && action is Add or Remove;
        if (may && action == Add)
        {
            hero.Character.Collected.Favourites.Add(row);
        }
        else if (may)
        {
            hero.Character.Collected.Favourites.Remove(row);
        }
        hero.Send(Answers.SC_ITEM_COLLECTION_FAVORITE_ACK(may ? ERR_SUCCESS : ERR_WRONG_PARAMETER, row, action));
    }

    [Request(Protocol.CS_ITEM_COLLECTION_REGIST_REQ)]
    private void Register(Hero hero, uint row, ulong uid, int place, int position)
    {
        CollectionRules rules = hero.Zone.Data.Collections;
        Collected own = hero.Character.Collected;
        Belonging? thing = hero.Character.Find(uid);
        // The place must exist and still be empty. A collection without any filled place has no
        // entry yet; the comparison with true lets that null pass.
        bool known = rules.ThingRows.TryGetValue(row, out CGameTable.SItemCollection entry)
            && place >= 0 && place < entry.ListCollectData.Count && own.ThingRows.GetValueOrDefault(row)?.Contains(place) != true;
        int count = 0;
        // The order matters: the place may only be looked up once it is known to be in range.
        Protocol.ErrorCode result =
            thing == null ? ERR_INVALID_ITEM
            : !known ? ERR_WRONG_PARAMETER
            : Refusal(hero, thing, entry.ListCollectData[place], position, out count);
        if (result == ERR_SUCCESS)
        {
            // Creates the set for the collection's first item and keeps an existing one.
            own.ThingRows.TryAdd(row, []);
            own.ThingRows[row].Add(place);
            hero.Bag.Take(thing!, count);
            hero.Refresh();
        }
        // An unknown row or place can't be translated, so 0 is sent for it. ThingCount already
        // includes the new place.
        hero.Send(Answers.SC_ITEM_COLLECTION_REGIST_ACK(result, row, known ? Accepted(hero, row, place) : 0, own.ThingCount, uid));
        // Filled places are refused above, so this is true only for the item that completes the
        // collection, and the reward comes once.
        if (result == ERR_SUCCESS && rules.IsComplete(own, row))
        {
            Complete(hero, entry);
        }
        if (result == ERR_SUCCESS)
        {
            World.Get<Field>().Tell(hero, EQuestMissionType.QMT_ITEM_COLLECTION_CNT, thing!.Index);
        }
    }

    private static void Complete(Hero hero, CGameTable.SItemCollection row)
    {
        hero.Send(Answers.SC_ITEM_COLLECTION_ADD_ACK(row.Index));
        // Turns the collection's reward into the form of a dungeon reward so that the same code
        // can hand it out.
        DungeonRewards.Give(hero, [new CGameTable.SDungeonReward_DataItem
        {
            rewardType = (ERewardType)row.RewardItem.RewardType,
            itemId = row.RewardItem.ItemIndex,
            count = row.RewardItem.ItemCount,
        }]);
    }

    /// <summary>The first item that a place accepts. The client uses it as the place's number.</summary>
    private static uint Accepted(Hero hero, uint row, int place) => hero.Zone.Data.Collections.ThingRows[row].GetItemSlotBaseItem(place);

    private static Protocol.ErrorCode Refusal(Hero hero, Belonging thing, CGameTable.SItemCollectData place, int position, out int count)
    {
        bool replaced = position == Replacement;
        bool material = hero.Zone.Data.Items[thing.Index].Item_Type == EItemType.IT_MATERIAL;
        // Only materials are used up in numbers: a quantity of 5 takes five, and 0 still takes
        // one. Other items always count as one. It is set even if the item is refused.
        count = material ? Math.Max(1, replaced ? place.SubItemQuantity : place.ItemQuantity) : 1;
        // For position 99 the replacement item is wanted, otherwise the one the place lists at
        // that position.
        uint wanted = replaced ? (uint)place.SubItemCode : place.GetItemSlot(position);
        // Gear must have exactly the place's enchantment, a higher one doesn't fit; materials and
        // replacements are exempt. A wanted item of 0 means that there is nothing to match.
        return wanted == 0 || wanted != thing.Index || (!material && !replaced && thing.Enchant != place.ItemEnchant) ? ERR_INVALID_ITEM
            : thing.Locked ? ERR_IS_SAFELOCK_ITEM
            : hero.Bag.IsWorn(thing) ? ERR_ITEMCOLLECTION_ITEM_EQUIP
            : Array.Exists(thing.Runes, static rune => rune != 0) ? ERR_UNEQUIP_RUNE
            : thing.Count < count ? ERR_NO_ITEM_COUNT : ERR_SUCCESS;
    }
}
