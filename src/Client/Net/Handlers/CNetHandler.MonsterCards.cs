/*
 * Keeps the collection of monster cards up to date and reports what registering, composing and
 * locking cards has led to. The requests check their input and send; the answers pass through
 * CardsRefused first, and a refused one changes nothing. Both ways of registering compare each
 * card with the collection before storing it, build a list of results and end in TellCards. That
 * method shows the buff if it is new, raises the signal and announces areas that have just been
 * completed.
 */
namespace Tiv;

/// <summary>Monster cards in the collection, each with an effect that is drawn.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>True while a card is being added. Only one at a time, as a second answer would find the first one's card.</summary>
    private bool m_Already_Send_Packet_Regist_Mon => IsAsked(Protocol.CS_MONSTER_CARD_REGIST_REQ);

    public Signal MonsterCardsChanged { get; } = new();

    /// <summary>Raised when an effect has been locked or unlocked.</summary>
    public Signal MonsterCardLocked { get; } = new();
    public Signal<CardsRegistered> MonsterCardsRegistered { get; } = new();
    public Signal<List<uint>> MonsterCardsComposed { get; } = new();

    /// <param name="Protected">True if a better effect was kept.</param>
    /// <param name="Newest">The last card that was new to the collection; 0 if none was.</param>
    public sealed record CardsRegistered(List<CMonsterMultipleRegistResult> Results, bool Protected, bool Many, int Newest);

    /// <summary>
    /// A m_prevEffectID of 0 says that the card wasn't in the collection before. TellCards relies
    /// on this to find new cards.
    /// </summary>
    public readonly record struct CMonsterMultipleRegistResult(int m_nCardID, int m_nEffectID, int m_prevEffectID);

    internal partial struct CMonsterRegistResult
    {
        [Sent] public int m_nCardID;
        [Sent] public int m_nAreaGroupID;
        [Sent] public int m_nEffectID;
        [Sent] public byte m_byReg;
        [Sent] public bool m_bProtectUse;
        [Sent] public byte m_byLock;
        /// <summary>
        /// Not marked as sent: the answer's handler sets it when it keeps the effect already owned.
        /// </summary>
        public bool m_ProtectedGrade;
    }

    public void cs_monster_card_regist_req(int _Grade, int _GoalGrade, bool _ProtectUse, List<ulong> _ListData)
    {
        // A request with no cards, or one made while another is under way, is dropped without a
        // message.
        if (!m_Already_Send_Packet_Regist_Mon && _ListData.Count > 0)
        {
            Send(CS_MONSTER_CARD_REGIST_REQ(_Grade, _GoalGrade, _ProtectUse, _ListData));
        }
    }

    public void cs_monster_card_multiple_regist_req(bool isProtected, List<ulong> uidLIst)
    {
        if (uidLIst.Count > 0)
        {
            Send(CS_MONSTER_CARD_MULTIE_REGIST_REQ(isProtected, uidLIst));
        }
    }

    public void cs_monster_card_compose_req(List<ulong> _ListData)
    {
        if (_ListData.Count > 0)
        {
            Send(CS_MONSTER_CARD_COMPOSE_REQ(_ListData));
        }
    }

    public void cs_monster_card_lock_req(int _CardIdx, byte _bLock) => Send(CS_MONSTER_CARD_LOCK_REQ(_CardIdx, _bLock));

    [Answer(Protocol.SC_MONSTER_CARD_LIST_NOTI)]
    private void sc_monster_card_list_noti(int state, List<CNetData.CMonsterCollectionData> monsterCollections)
    {
        // The collection may come in several parts, and state 1 marks the last. The buff waits for
        // it, whereas MonsterCardsChanged is raised for every part.
        bool last = state == 1;
        monsterCollections.ForEach(NetData.AddMonsterCollectidx);
        if (last && NetData.MonsterCollectBuff())
        {
            ShowBuff(MonsterCardBuff, true);
        }
        MonsterCardsChanged.Raise();
    }

    [Answer(Protocol.SC_MONSTER_CARD_REGIST_ACK)]
    private void sc_monster_card_regist_ack(Protocol.ErrorCode result, long unused, List<CMonsterRegistResult> registered)
    {
        if (CardsRefused(result, "Text_MonsterCollect_NotItem"))
        {
            return;
        }
        // Has to be read before cards are added, since afterwards it can't be told whether the
        // buff was there already.
        bool first = !NetData.MonsterCollectBuff();
        List<CMonsterMultipleRegistResult> results = [];
        (bool kept, int newest) = (false, 0);
        foreach (CMonsterRegistResult told in registered)
        {
            // A loop variable can't be changed in C#, and the effect may have to be replaced
            // below, so the work is done on a copy.
            CMonsterRegistResult card = told;
            // Looked up before the card is stored; null therefore means that the card is new to
            // the collection.
            CNetData.CMonsterCollectionData? known = NetData.GetMonColData((uint)card.m_nCardID);
            // Cards with another value aren't stored, but they still appear in the results.
            if (card.m_byReg == 1)
            {
                // With protection on, the better effect stays. If the owned effect has grade 5 and
                // the drawn one grade 3, the owned effect's number is written into the card and
                // stored again. With equal grades the drawn one is taken. The table check comes
                // first, because the grades are read from the card's row.
                if (known != null && card.m_bProtectUse && CGameTable.MonsterCollection.IsKey(card.m_nCardID)
                    && CGameTable.MonsterCollection.GetValue(card.m_nCardID) is var row
                    && row.GetEffectGrade((uint)known.m_nEffectID) > row.GetEffectGrade((uint)card.m_nEffectID))
                {
                    (card.m_ProtectedGrade, card.m_nEffectID) = (true, known.m_nEffectID);
                }
                // Each new card overwrites the one before, so the last new one remains.
                newest = known == null ? card.m_nCardID : newest;
                NetData.AddMonsterCollectidx(new CNetData.CMonsterCollectionData
                {
                    m_nCardID = card.m_nCardID,
                    m_nEffectID = card.m_nEffectID,
                    m_byLock = card.m_byLock,
                });
            }
            // Only the first card can set this, as the results are empty just for that one.
            kept |= results.Count == 0 && card.m_ProtectedGrade;
            results.Add(new CMonsterMultipleRegistResult(card.m_nCardID, card.m_nEffectID, known?.m_nEffectID ?? 0));
        }
        TellCards(new CardsRegistered(results, kept, Many: false, newest), first);
    }

    [Answer(Protocol.SC_MONSTER_CARD_MULTIE_REGIST_ACK)]
    private void sc_monster_card_multiple_regist_ack(Protocol.ErrorCode result, long unused,
        bool kept, int unused2, List<CNetData.CMonsterCollectionData> registered)
    {
        if (CardsRefused(result, "Text_MonsterCollect_NotItem"))
        {
            return;
        }
        // Read before the loop for the same reason as with a single registration: the loop may
        // bring the buff into being.
        bool first = !NetData.MonsterCollectBuff();
        List<CMonsterMultipleRegistResult> results = [];
        int newest = 0;
        foreach (CNetData.CMonsterCollectionData card in registered)
        {
            // Must come before the card is added, or the lookup would find the new card and none
            // would count as new. Protection isn't worked out here; the server tells it for the
            // whole batch.
            CNetData.CMonsterCollectionData? known = NetData.GetMonColData((uint)card.m_nCardID);
            newest = known == null ? card.m_nCardID : newest;
            results.Add(new CMonsterMultipleRegistResult(card.m_nCardID, card.m_nEffectID, known?.m_nEffectID ?? 0));
            NetData.AddMonsterCollectidx(card);
        }
        TellCards(new CardsRegistered(results, kept, Many: true, newest), first);
    }

    [Answer(Protocol.SC_MONSTER_CARD_COMPOSE_ACK)]
    private void sc_monster_card_compose_ack(Protocol.ErrorCode result, List<uint> won)
    {
        if (!CardsRefused(result, "Text_MoneterCollect_NotCompose"))
        {
            MonsterCardsComposed.Raise(won);
        }
    }

    [Answer(Protocol.SC_MONSTER_CARD_LOCK_ACK)]
    private void sc_monster_card_lock_ack(Protocol.ErrorCode result, uint cardId, byte lockIs)
    {
        // A lock for a card that isn't in the collection is ignored, and no signal is raised.
        if (!CardsRefused(result, "Text_MonsterCollect_NotLock") && NetData.GetMonColData(cardId) is { } card)
        {
            card.m_byLock = lockIs;
            MonsterCardLocked.Raise();
        }
    }

    [Answer(Protocol.SC_MONSTER_CARD_CLEAR_NOTI)]
    private void sc_monster_card_clear_noti()
    {
        NetData.Clear_MonsterCollect();
        ShowBuff(MonsterCardBuff, false);
        MonsterCardsChanged.Raise();
    }

    /// <summary>
    /// Expects the cards to be in the collection already, because the buff and the completed areas
    /// are both worked out from it. The value of first must come from before they were added.
    /// </summary>
    private void TellCards(CardsRegistered cards, bool first)
    {
        if (first && NetData.MonsterCollectBuff())
        {
            ShowBuff(MonsterCardBuff, true);
        }
        MonsterCardsRegistered.Raise(cards);
        CGameTable.SMonsterCollect[] all = [.. CGameTable.MonsterCollection.GetKeyList().Select(CGameTable.MonsterCollection.GetValue)];
        // Only a new card can complete an area, so cards owned before are left out. Distinct keeps
        // an area from being announced twice when two of its cards arrive together.
        IEnumerable<int> areas = cards.Results
            .Where(static card => card.m_prevEffectID == 0 && CGameTable.MonsterCollection.IsKey(card.m_nCardID))
            .Select(static card => CGameTable.MonsterCollection.GetValue(card.m_nCardID).AreaGroupId).Distinct();
        foreach (int area in areas)
        {
            // Rows of other areas pass the test unseen, so it holds when no card of this area is
            // missing. If an area has cards 41 and 42, 41 was owned and 42 has just been added,
            // the notice appears.
            if (Array.TrueForAll(all, row => row.AreaGroupId != area || NetData.GetMonColData((uint)row.CardId) != null)
                && CGameTable.MonsterCollectArea.TryGet(area, out var whole))
            {
                CNotice.Show(CLocalization.Format("Text_MonsterCollect_Whole", whole.AreaText, string.Join(", ", Gains(whole))));
            }
        }
    }

    /// <summary>The rewards for the last card of an area.</summary>
    private static IEnumerable<string> Gains(CGameTable.SMonsterCollectArea area)
    {
        // An area may grant an effect, a reward, both or neither; each part is listed only if the
        // table sets it.
        if (area.RewardEffectId != 0)
        {
            yield return CGameUtility.EffectListtoString([area.RewardEffectId], ", ");
        }
        if (area.eRewardType != ERewardType.NONE && area.RewardCnt > 0)
        {
            yield return Propert.Counted((EPropertType)area.eRewardType, area.RewardId, area.RewardCnt);
        }
    }

    /// <param name="key">The text to show if the server only reports a wrong parameter.</param>
    private bool CardsRefused(Protocol.ErrorCode result, string key) =>
        TellFailure(result, result == Protocol.ErrorCode.ERR_WRONG_PARAMETER ? CLocalization.GetValue(key) : null);
}
