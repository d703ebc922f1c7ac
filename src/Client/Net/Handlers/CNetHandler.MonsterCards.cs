namespace Tiv;

/// <summary>Monster cards given to the collection, each with an effect that is drawn.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>One at a time: a second would meet the card of the first.</summary>
    private bool m_Already_Send_Packet_Regist_Mon => IsAsked(Protocol.CS_MONSTER_CARD_REGIST_REQ);

    public Signal MonsterCardsChanged { get; } = new();

    /// <summary>An effect is held or let go.</summary>
    public Signal MonsterCardLocked { get; } = new();
    public Signal<CardsRegistered> MonsterCardsRegistered { get; } = new();
    public Signal<List<uint>> MonsterCardsComposed { get; } = new();

    /// <param name="Protected">A better effect was kept.</param>
    /// <param name="Newest">The last card that the collection didn't have; 0 for none.</param>
    public sealed record CardsRegistered(List<CMonsterMultipleRegistResult> Results, bool Protected, bool Many, int Newest);

    public readonly record struct CMonsterMultipleRegistResult(int m_nCardID, int m_nEffectID, int m_prevEffectID);

    private partial struct CMonsterRegistResult
    {
        [Sent] public int m_nCardID;
        [Sent] public int m_nAreaGroupID;
        [Sent] public int m_nEffectID;
        [Sent] public byte m_byReg;
        [Sent] public bool m_bProtectUse;
        public bool m_ProtectedGrade;
    }

    public void cs_monster_card_regist_req(int _Grade, int _GoalGrade, bool _ProtectUse, List<ulong> _ListData)
    {
        if (m_Already_Send_Packet_Regist_Mon || _ListData.Count == 0)
        {
            return;
        }
        CNetMsg msg = FreeSendMsg(Protocol.CS_MONSTER_CARD_REGIST_REQ);
        msg.Add(_Grade);
        msg.Add(_GoalGrade);
        msg.Add(_ProtectUse);
        SendCards(msg, _ListData);
    }

    public void cs_monster_card_multiple_regist_req(bool isProtected, List<ulong> uidLIst)
    {
        CNetMsg msg = FreeSendMsg(Protocol.CS_MONSTER_CARD_MULTIE_REGIST_REQ);
        msg.Add(isProtected);
        SendCards(msg, uidLIst);
    }

    public void cs_monster_card_compose_req(List<ulong> _ListData) => SendCards(FreeSendMsg(Protocol.CS_MONSTER_CARD_COMPOSE_REQ), _ListData);

    public void cs_monster_card_lock_req(int _CardIdx, byte _bLock) => Send(Pair(Protocol.CS_MONSTER_CARD_LOCK_REQ, _CardIdx, _bLock));

    private void SendCards(CNetMsg msg, List<ulong> cards)
    {
        if (cards.Count == 0)
        {
            RestoreSendMsg(msg);
            return;
        }
        msg.Add(cards.Count);
        cards.ForEach(msg.Add);
        Send(msg);
    }

    [Answer(Protocol.SC_MONSTER_CARD_LIST_NOTI)]
    private void sc_monster_card_list_noti(CNetMsg msg)
    {
        bool last = msg.GetInt() == 1;
        msg.GetList<CNetData.CMonsterCollectionData>().ForEach(NetData.AddMonsterCollectidx);
        if (last && NetData.MonsterCollectBuff())
        {
            ShowBuff(MonsterCardBuff, true);
        }
        MonsterCardsChanged.Raise();
    }

    [Answer(Protocol.SC_MONSTER_CARD_REGIST_ACK)]
    private void sc_monster_card_regist_ack(CNetMsg msg)
    {
        if (CardsRefused(msg, "Text_MonsterCollect_NotItem"))
        {
            return;
        }
        msg.GetLong();
        bool first = !NetData.MonsterCollectBuff();
        List<CMonsterMultipleRegistResult> results = [];
        (bool kept, int newest) = (false, 0);
        for (int left = msg.GetCount(entrySize: 15); left > 0; left--)
        {
            CMonsterRegistResult result = msg.Get<CMonsterRegistResult>();
            byte locked = msg.GetByte();
            CNetData.CMonsterCollectionData? known = NetData.GetMonColData((uint)result.m_nCardID);
            if (result.m_byReg == 1)
            {
                if (known != null && result.m_bProtectUse && CGameTable.MonsterCollection.IsKey(result.m_nCardID)
                    && CGameTable.MonsterCollection.GetValue(result.m_nCardID) is var row && row.GetEffectGrade((uint)known.m_nEffectID) > row.GetEffectGrade((uint)result.m_nEffectID))
                {
                    (result.m_ProtectedGrade, result.m_nEffectID) = (true, known.m_nEffectID);
                }
                newest = known == null ? result.m_nCardID : newest;
                Register(result.m_nCardID, result.m_nEffectID, locked);
            }
            kept |= results.Count == 0 && result.m_ProtectedGrade;
            results.Add(new CMonsterMultipleRegistResult(result.m_nCardID, result.m_nEffectID, known?.m_nEffectID ?? 0));
        }
        TellCards(new CardsRegistered(results, kept, Many: false, newest), first);
    }

    [Answer(Protocol.SC_MONSTER_CARD_MULTIE_REGIST_ACK)]
    private void sc_monster_card_multiple_regist_ack(CNetMsg msg)
    {
        if (CardsRefused(msg, "Text_MonsterCollect_NotItem"))
        {
            return;
        }
        msg.GetUlong();
        bool kept = msg.GetBool();
        msg.GetInt();
        bool first = !NetData.MonsterCollectBuff();
        List<CMonsterMultipleRegistResult> results = [];
        int newest = 0;
        for (int left = msg.GetCount(entrySize: 9); left > 0; left--)
        {
            (int card, int effect, byte locked) = (msg.GetInt(), msg.GetInt(), msg.GetByte());
            CNetData.CMonsterCollectionData? known = NetData.GetMonColData((uint)card);
            newest = known == null ? card : newest;
            results.Add(new CMonsterMultipleRegistResult(card, effect, known?.m_nEffectID ?? 0));
            Register(card, effect, locked);
        }
        TellCards(new CardsRegistered(results, kept, Many: true, newest), first);
    }

    [Answer(Protocol.SC_MONSTER_CARD_COMPOSE_ACK)]
    private void sc_monster_card_compose_ack(CNetMsg msg)
    {
        if (!CardsRefused(msg, "Text_MoneterCollect_NotCompose"))
        {
            MonsterCardsComposed.Raise(ReadIndices(msg));
        }
    }

    [Answer(Protocol.SC_MONSTER_CARD_LOCK_ACK)]
    private void sc_monster_card_lock_ack(CNetMsg msg)
    {
        if (!CardsRefused(msg, "Text_MonsterCollect_NotLock") && NetData.GetMonColData(msg.GetUint()) is { } card)
        {
            card.m_byLock = msg.GetByte();
            MonsterCardLocked.Raise();
        }
    }

    [Answer(Protocol.SC_MONSTER_CARD_CLEAR_NOTI)]
    private void sc_monster_card_clear_noti(CNetMsg msg)
    {
        NetData.Clear_MonsterCollect();
        ShowBuff(MonsterCardBuff, false);
        MonsterCardsChanged.Raise();
    }

    private void Register(int card, int effect, byte locked) =>
        NetData.AddMonsterCollectidx(new CNetData.CMonsterCollectionData { m_nCardID = card, m_nEffectID = effect, m_byLock = locked });

    private void TellCards(CardsRegistered cards, bool first)
    {
        if (first && NetData.MonsterCollectBuff())
        {
            ShowBuff(MonsterCardBuff, true);
        }
        MonsterCardsRegistered.Raise(cards);
        CGameTable.SMonsterCollect[] all = [.. CGameTable.MonsterCollection.GetKeyList().Select(CGameTable.MonsterCollection.GetValue)];
        foreach (int area in cards.Results.Where(static card => card.m_prevEffectID == 0 && CGameTable.MonsterCollection.IsKey(card.m_nCardID))
            .Select(static card => CGameTable.MonsterCollection.GetValue(card.m_nCardID).AreaGroupId).Distinct())
        {
            if (Array.TrueForAll(all, row => row.AreaGroupId != area || NetData.GetMonColData((uint)row.CardId) != null) && CGameTable.MonsterCollectArea.TryGet(area, out var whole))
            {
                CNotice.Show(CLocalization.Format("Text_MonsterCollect_Whole", whole.AreaText, string.Join(", ", Gains(whole))));
            }
        }
    }

    /// <summary>What the last card of an area brings.</summary>
    private static IEnumerable<string> Gains(CGameTable.SMonsterCollectArea area)
    {
        if (area.RewardEffectId != 0)
        {
            yield return CGameUtility.EffectListtoString([area.RewardEffectId], ", ");
        }
        if (area.eRewardType != ERewardType.NONE && area.RewardCnt > 0)
        {
            yield return Propert.Counted((EPropertType)area.eRewardType, area.RewardId, area.RewardCnt);
        }
    }

    private static bool CardsRefused(CNetMsg msg, string key)
    {
        bool refused = ReadCode(msg) != 0;
        if (refused)
        {
            CNotice.Refuse(CLocalization.GetValue(key));
        }
        return refused;
    }
}
