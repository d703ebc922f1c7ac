/*
 * Sends the player's emblem requests and applies the server's answers to the emblem records in
 * NetData, then tells listeners by signal. Owned looks up a record by id, and the two equipped
 * sets hold those same records, so an answer that rebuilds the owned list has to link the sets
 * again. Slot answers carry only ids and are matched against the owned emblems, which must
 * therefore be known before them. After a fusion or a collection entry, the handler asks the
 * server for the full list instead of working out every change here.
 */
using static Tiv.CNetData;

namespace Tiv;

/// <summary>Emblems: getting, equipping, levelling up, fusing and collecting them.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>
    /// Limits the cards twice in Cards: for each entry, and for the whole message. An entry with a
    /// new count of 0 still gives one card, and one with 250 gives 100, after which the total is
    /// cut to 100 as well.
    /// </summary>
    private const int MostCards = 100;

    /// <summary>
    /// Carries no data, so it is raised only after NetData has been updated and listeners read the
    /// new state from there. A level-up doesn't raise it but uses EmblemRaised.
    /// </summary>
    public Signal EmblemsChanged { get; } = new();

    /// <summary>Raised with the result; the emblem is null if the request was refused.</summary>
    public Signal<(bool Success, CEmblemData? Emblem)> EmblemRaised { get; } = new();

    /// <summary>Raised after a fusion; false if it was refused.</summary>
    public Signal<bool> EmblemsFused { get; } = new();

    /// <summary>Raised with new emblems from a fusion or a draw, one card for each.</summary>
    public Signal<(bool Fused, List<CEmblemAddData> Cards)> EmblemsWon { get; } = new();

    public void cs_emblem_info_req() => Ask(CS_EMBLEM_INFO_REQ());
    public void cs_emblem_slot_info_req() => Ask(CS_EMBLEM_SLOT_INFO_REQ());
    public void cs_emblem_collection_list_req() => Ask(CS_EMBLEM_COLLECTION_LIST_REQ());
    public void cs_emblem_levelup_req(uint _nEmblemID) => Send(CS_EMBLEM_LEVELUP_REQ(_nEmblemID));

    /// <param name="_nEmblemID">The emblem to equip; 0 empties the slot.</param>
    public void cs_emblem_item_equip_req(int _nSlotType, int _nSlotIndex, uint _nEmblemID) =>
        Send(CS_EMBLEM_ITEM_EQUIP_REQ(_nSlotType, _nSlotIndex, _nEmblemID));

    public void cs_emblem_compose_req(int _nGrade, List<uint> _list) => Send(CS_EMBLEM_COMPOSE_REQ(_nGrade, _list));

    /// <summary>
    /// The answer has nothing but a result code, so both ids are kept with the request and read
    /// back there as the same pair.
    /// </summary>
    public void cs_emblem_collectionregist_req(uint _nCollectionID, uint _nEmblemID) =>
        Send(CS_EMBLEM_COLLECTIONREGIST_REQ(_nCollectionID, _nEmblemID), about: (_nCollectionID, _nEmblemID));

    [Answer(Protocol.SC_EMBLEM_INFO_ACK)]
    private void sc_emblem_info_ack(List<CEmblemData> owned, List<CEmblemFailData> failures)
    {
        // The message lists all owned emblems, so anything it doesn't mention has to disappear.
        NetData.m_DicEmblemData.Clear();
        owned.ForEach(NetData.SetEmblemData);
        foreach (List<CEmblemData> emblems in NetData.m_DicEmblemData.Values)
        {
            // Compares b with a, which puts the highest level first and, within a level, the
            // highest id. Level 5 with id 12 comes before level 5 with id 10, and both come before
            // level 3 with id 99.
            emblems.Sort(static (a, b) => (b.Level, b.EmblemID).CompareTo((a.Level, a.EmblemID)));
        }
        foreach (Dictionary<long, CEmblemData?> set in (Dictionary<long, CEmblemData?>[])[NetData.m_EquipEmblemA, NetData.m_EquipEmblemB])
        {
            // The owned list now consists of new records, and without this step the sets would
            // keep the old ones. A worn emblem that is no longer found leaves its place in the set
            // with null. The loop runs over a copy because it writes to the set.
            foreach ((long place, CEmblemData? worn) in set.ToArray())
            {
                // equipped and owned emblems share one record, so both change together
                set[place] = worn == null ? null : Owned(worn.EmblemID);
            }
        }
        // Grades that the message leaves out keep their earlier count, as this dictionary isn't
        // cleared.
        failures.ForEach(fails => NetData.m_DicEmblemFailData[fails.Grade] = fails.FailCount);
        EmblemsChanged.Raise();
    }

    [Answer(Protocol.SC_EMBLEM_PICKUP_ACK)]
    private void sc_emblem_pickup_ack()
    {
        // the new emblems are announced by another message
    }

    [Answer(Protocol.SC_EMBLEM_ADD_NOTIFY)]
    private void sc_emblem_add_notify(Protocol.ErrorCode result, List<CEmblemAddData> won, int source)
    {
        const int FromStore = 2;
        if (TellFailure(result))
        {
            return;
        }
        List<CEmblemAddData> cards = Cards(won);
        // Cards are shown only if the player has a draw open, which the remembered store index
        // tells. Emblems from other sources are stored and announced in the chat without them.
        bool drawn = source == FromStore && NetData.m_nStoreIndexForEmblemPick != 0;
        for (int i = 0; i < cards.Count; i++)
        {
            // Must run before the emblem is stored below, because it calls an emblem new if no
            // record exists yet. Of two cards for the same unknown emblem, only the first is
            // therefore marked as new.
            CEmblemAddData card = cards[i] = TellEmblem(cards[i]);
            if (Owned(card.EmblemID) is { } known)
            {
                // The server sends the total, so it is assigned and not added. An entry with 3 new
                // emblems and a total of 5 gives three cards, and each of them sets the count to
                // 5.
                known.Count = card.EmblemInvenCount;
            }
            else
            {
                var emblem = new CEmblemData();
                emblem.SetData(card.EmblemID, 1, card.EmblemInvenCount);
                NetData.SetEmblemData(emblem);
            }
        }
        EmblemsChanged.Raise();
        if (drawn)
        {
            // Cleared before the signal, so that a listener can start another draw without having
            // its index wiped afterwards.
            NetData.m_nStoreIndexForEmblemPick = 0;
            EmblemsWon.Raise((false, cards));
        }
    }

    [Answer(Protocol.SC_EMBLEM_SLOT_INFO_ACK)]
    private void sc_emblem_slot_info_ack(List<List<uint>> sets)
    {
        NetData.ResetEmblemEquip();
        // The position in the outer list is the set, and the position in the inner one is the
        // slot. Ids that Owned can't find are skipped, and their slots stay as the reset left
        // them.
        for (int set = 0; set < sets.Count; set++)
        {
            for (int slot = 0; slot < sets[set].Count; slot++)
            {
                if (Owned(sets[set][slot]) is { } emblem)
                {
                    EmblemSet(set)[slot] = emblem;
                }
            }
        }
        EmblemsChanged.Raise();
        ShowBuff(EmblemBuff, NetData.GetEmblemEquipBuff().Count > 0);
    }

    [Answer(Protocol.SC_EMBLEM_COLLECTION_LIST_ACK)]
    private void sc_emblem_collection_list_ack(List<(uint Collection, List<uint> Emblems)> collections)
    {
        // Replaces the emblems of each collection in the message and leaves other collections
        // alone.
        collections.ForEach(entry => NetData.m_DicEmblemCollection[entry.Collection] = entry.Emblems);
        EmblemsChanged.Raise();
        // This answer can only switch the buff on; an empty result doesn't hide it.
        if (NetData.GetEmblemCollectionBuff().Count > 0)
        {
            ShowBuff(EmblemCollectionBuff, true);
        }
    }

    [Answer(Protocol.SC_EMBLEM_ITEM_EQUIP_ACK)]
    private void sc_emblem_item_equip_ack(Protocol.ErrorCode result, int set, int slot, uint emblem)
    {
        if (!TellFailure(result))
        {
            // An id that isn't owned leaves the slot as it was. Only 0 may empty it, so it is let
            // through without a record.
            if (emblem == 0 || Owned(emblem) != null)
            {
                EmblemSet(set)[slot] = Owned(emblem);
            }
            EmblemsChanged.Raise();
        }
        ShowBuff(EmblemBuff, NetData.GetEmblemEquipBuff().Count > 0);
    }

    [Answer(Protocol.SC_EMBLEM_LEVELUP_ACK)]
    private void sc_emblem_levelup_ack(Protocol.ErrorCode result, uint emblemId, int before, int after)
    {
        if (TellFailure(result))
        {
            EmblemRaised.Raise((false, null)); // so that the window stops waiting
            return;
        }
        CEmblemData? emblem = Owned(emblemId);
        // A try that doesn't raise the level is no error: from 3 to 3 the record stays and the
        // signal says false, from 3 to 4 the level becomes 4. A worn emblem shows the new level at
        // once, as it is the same record.
        if (emblem != null && before < after)
        {
            emblem.Level = after;
        }
        EmblemRaised.Raise((before < after, emblem));
    }

    [Answer(Protocol.SC_EMBLEM_COMPOSE_ACK)]
    private void sc_emblem_compose_ack(Protocol.ErrorCode result, int grade, List<CEmblemAddData> won, int unused, List<uint> better)
    {
        if (TellFailure(result))
        {
            EmblemsFused.Raise(false);
            return;
        }
        List<CEmblemAddData> cards = Cards(won);
        for (int i = 0; i < cards.Count; i++)
        {
            // The grade is tested first, so that a lower card doesn't use up an entry of the list.
            // Remove takes out one entry for each match: if the list holds emblem 7 once and two
            // cards show it, only the first is marked. Nothing is stored in this loop, so both
            // could still count as new.
            cards[i] = TellEmblem(cards[i] with { Comfirm = cards[i].GetGrade() > grade && better.Remove(cards[i].EmblemID) });
        }
        CEmblemAddData[] shuffled = [.. cards];
        Luck.Any.Shuffle(shuffled);
        // The fusion isn't applied to the owned emblems here. Until the answer to this request
        // arrives, NetData still has the state from before it, also for listeners of the two
        // signals below.
        cs_emblem_info_req();
        EmblemsFused.Raise(true);
        EmblemsWon.Raise((true, [.. shuffled]));
    }

    [Answer(Protocol.SC_EMBLEM_COLLECTIONREGIST_ACK)]
    private void sc_emblem_collectionregist_ack(Protocol.ErrorCode result)
    {
        if (!TellFailure(result))
        {
            (uint collection, uint emblem) = Asked<(uint, uint)>();
            if (Owned(emblem) is { } given)
            {
                // The emblem is used up by the collection. Listeners aren't told here but when the
                // collection list requested below arrives.
                given.Count--;
            }
            NetData.NewInEmblemCollections.Add(collection);
            cs_emblem_collection_list_req();
        }
    }

    /// <summary>
    /// The grade comes from the game table because owned emblems are looked up by grade and id. An
    /// id without a table row gives null, just like one that isn't owned.
    /// </summary>
    private CEmblemData? Owned(uint emblem) =>
        CGameTable.EmblemData.TryGet(emblem, out var row) ? NetData.GetEmblemData(row.Grade, emblem) : null;

    /// <summary>
    /// Every set number other than 0 means the second set.
    /// </summary>
    private Dictionary<long, CEmblemData?> EmblemSet(int set) => set == 0 ? NetData.m_EquipEmblemA : NetData.m_EquipEmblemB;

    /// <summary>Creates one card for each new emblem.</summary>
    private static List<CEmblemAddData> Cards(List<CEmblemAddData> won) =>
        [.. won.Where(static entry => CGameTable.EmblemData.IsKey(entry.EmblemID))
            .SelectMany(static entry => Enumerable.Repeat(entry, Math.Clamp(entry.EmblemNewCount, 1, MostCards))).Take(MostCards)];

    /// <summary>Announces an emblem in the chat, and marks it if the player didn't have its kind.</summary>
    private CEmblemAddData TellEmblem(CEmblemAddData card)
    {
        ChattingHelper.SystemChat(CUIChatting.EChatType.CT_SYSTEM_ITEM,
            CLocalization.Format("msg_item_pickup", CGameTable.EmblemData.GetValue(card.EmblemID).Name), inBag: false);
        // Compares with the stored emblems, so the caller has to store this one afterwards, not
        // before.
        card.New = Owned(card.EmblemID) == null;
        if (card.New && !NetData.m_ListNewEmblem.Contains(card.EmblemID))
        {
            NetData.m_ListNewEmblem.Add(card.EmblemID);
        }
        return card;
    }
}
