/*
 * Handles the battle record, alignment, rankings and booty of fights between players. The request
 * methods send a message, and the handlers marked with Answer take the reply, store lasting values
 * in NetData and raise signals for the rest. Taunting, revenge and wanted notices all end in
 * BattleRecordUsed, which carries the key of the entry, and it is raised only after the server has
 * accepted the act. The two booty answers share the Booty record and also switch the markers in
 * the UI.
 */
namespace Tiv;

/// <summary>The record of fights between players: who defeated whom, the answers to it, and the booty.</summary>
internal sealed partial class CNetHandler
{
    private const int Whisper = 0;

    /// <summary>The lines that a player can send to whoever defeated them. The server refers to them by position.</summary>
    public static readonly IReadOnlyList<string> Provocations =
    [
        "Text_PlayAGameOfManners", "Text_ItsAHostileGuildAttack", "Text_DontHitTheMonsterYoureAttacking",
        "Text_DontPickUpOtherPeoplesItems", "Text_YouKilledHimIKilledHim",
    ];

    public Signal<List<CNetData.CPKLogInfo>> BattleRecordsListed { get; } = new();
    public Signal<CNetData.CBattleRecordDetailInfo> BattleRecordDetail { get; } = new();

    /// <summary>Raised when the player has used an entry of the record. This is limited.</summary>
    public Signal<(EBattleRecordAct Act, long LogKey)> BattleRecordUsed { get; } = new();
    public Signal<Booty> BootyListed { get; } = new();
    public Signal<Booty> BootyTaken { get; } = new();

    public enum EBattleRecordAct { Provoke, Revenge, Wanted }

    /// <summary>
    /// Serves both for booty that is waiting and for booty just taken; IsEmpty decides about the
    /// marker in the first case and about the message in the second.
    /// </summary>
    public sealed record Booty(int Gold, int Cash, List<CNetData.CItemData> Items)
    {
        public bool IsEmpty => Gold == 0 && Cash == 0 && Items.Count == 0;
    }

    public void cs_player_my_alignment_req() => Ask(CS_PLAYER_MY_ALIGNMENT_REQ());
    public void cs_player_my_pk_log_req(int nPlayerUID) => Ask(CS_PLAYER_MY_PK_LOG_REQ(nPlayerUID));
    public void cs_player_pk_rank_req(int nPlayerUID) => Ask(CS_PLAYER_PK_RANK_REQ(nPlayerUID));
    public void cs_player_my_pk_rank_req(int nPlayerUID) => Ask(CS_PLAYER_MY_PK_RANK_REQ(nPlayerUID));
    public void cs_player_pk_booty_list_req() => Ask(CS_PLAYER_PK_BOOTY_LIST_REQ(NetData.MyPlayerID));
    public void cs_player_pk_booty_get_req() => Send(CS_PLAYER_PK_BOOTY_GET_REQ(NetData.MyPlayerID));
    public void cs_player_pk_log_detail_req(int nPlayerUID, long lPkLogKey) =>
        Ask(CS_PLAYER_PK_LOG_DETAIL_REQ(nPlayerUID, lPkLogKey));
    public void cs_player_pk_movemap_req(int nPlayerUID, long lLogKey) => Send(CS_PLAYER_PK_MOVEMAP_REQ(nPlayerUID, lLogKey));

    /// <param name="nMsgType">The position of the line, counted from 1.</param>
    public void cs_player_pk_provoke_by_log_req(int nPlayerUID, long lLogKey, int nMsgType) =>
        Send(CS_PLAYER_PK_PROVOKE_BY_LOG_REQ(nPlayerUID, lLogKey, nMsgType));

    public void cs_player_pk_wanted_req(int nPlayerUID, long lPkLogKey, int nWantedCash) =>
        Send(CS_PLAYER_PK_WANTED_REQ(nPlayerUID, lPkLogKey, nWantedCash));

    [Answer(Protocol.SC_PLAYER_MY_ALIGNMENT_ACK)]
    private void sc_player_my_alignment_ack(uint player, byte alignment, int alignmentPoint)
    {
        // The values go to NetData first, whether or not the player's actor exists, so nothing is
        // lost if the answer comes while there is no actor.
        NetData.m_MyPlayer.m_byAlignment = alignment;
        NetData.m_MyPlayer.m_nAlignmentPoint = alignmentPoint;
        if (CActorMyPlayer.HasInstance)
        {
            CActorMyPlayer.s_Instance.SetAlignment((EPlayerAlignment)NetData.m_MyPlayer.m_byAlignment);
        }
        CharacterChanged.Raise();
    }

    /// <summary>
    /// Concerns any player in view, and one that can't be found is ignored. For the player's own
    /// actor the stored alignment must follow too, or NetData would differ from what the actor
    /// shows. The alignment points aren't part of this message and stay as they are.
    /// </summary>
    [Answer(Protocol.SC_PLAYER_ALIGNMENT_CHANGE_ACK)]
    private void sc_player_alignment_change_ack(uint id, byte alignment)
    {
        if (CResManager.s_Instance.FindPlayer(id) is not { } player)
        {
            return;
        }
        player.SetAlignment((EPlayerAlignment)alignment);
        if (player.IsMyPlayer)
        {
            NetData.m_MyPlayer.m_byAlignment = alignment;
            CharacterChanged.Raise();
        }
    }

    [Answer(Protocol.SC_PLAYER_MY_PK_LOG_ACK)]
    private void sc_player_my_pk_log_ack(long unused, List<CNetData.CPKLogInfo> pKLogs)
    {
        BattleRecordsListed.Raise(pKLogs);
    }

    [Answer(Protocol.SC_PLAYER_PK_LOG_DETAIL_ACK)]
    private void sc_player_pk_log_detail_ack(CNetData.CBattleRecordDetailInfo fight)
    {
        // This answer has no result code. A key of 0 takes its place and is reported as
        // ERR_NO_OBJ, without raising BattleRecordDetail.
        if (fight.lPKLogKey == 0)
        {
            ServerErrorCode(Protocol.ErrorCode.ERR_NO_OBJ);
            return;
        }
        BattleRecordDetail.Raise(fight);
    }

    [Answer(Protocol.SC_PLAYER_PK_PROVOKE_ACK)]
    private void sc_player_pk_provoke_ack(Protocol.ErrorCode result, int log,
        [Sent(CNetData.MAX_PLAYER_NAME_SIZE)] string unused, int unused2, int unused3)
    {
        if (!TellFailure(result))
        {
            BattleRecordUsed.Raise((EBattleRecordAct.Provoke, log));
        }
    }

    /// <summary>Both players get this message. The one who sends the taunt also whispers the line.</summary>
    [Answer(Protocol.SC_PLAYER_PK_PROVOKE_BY_LOG_ACK)]
    private void sc_player_pk_provoke_by_log_ack(CNetData.CProvokeLogData provocation)
    {
        if (provocation.nRet != 0)
        {
            ServerErrorCode(provocation.nRet);
        }
        else if (provocation.nPlayerUID != (int)NetData.MyPlayerID)
        {
            CNotice.Show(CLocalization.GetValue("Text_RecvProvokeMsg"));
        }
        else
        {
            BattleRecordUsed.Raise((EBattleRecordAct.Provoke, provocation.lPKLogKey));
            // The position counts from 1, so 1 takes the first line and 5 the last. For 0 or 6,
            // ElementAtOrDefault gives null instead of throwing, and no whisper is sent, though
            // the entry already counts as used.
            if (Provocations.ElementAtOrDefault(provocation.nMsgType - 1) is { } line && provocation.strName.Length > 0)
            {
                cs_chat_noti(Whisper, NetData.m_MyPlayer.m_bClass, CLocalization.GetValue(line), provocation.strName);
            }
        }
    }

    [Answer(Protocol.SC_PLAYER_PK_MOVEMAP_ACK)]
    private void sc_player_pk_movemap_ack(int unused, long log, Protocol.ErrorCode result, uint map, long zone, Vector3 place)
    {
        if (TellFailure(result))
        {
            return;
        }
        // Raised before the journey, so it also comes when the player is already in the right zone
        // and nothing has to be loaded.
        BattleRecordUsed.Raise((EBattleRecordAct.Revenge, log));
        // A vector shorter than 0.00001 counts as "no place given"; the squared length saves the
        // root, hence 1e-10. Comparing with a small limit also covers values that are not exactly
        // 0.
        bool anywhere = place.LengthSquared() < 1e-10f;
        // In another zone the player enters it, at the given place if there is one. In the same
        // zone the actor is just moved, and without a place nothing happens.
        if (zone != m_CurEnterZoneInfo.m_lZoneUID)
        {
            if (anywhere)
            {
                EnterZone(Travel.Order, map, 0, zone);
            }
            else
            {
                EnterZonePos(Travel.Order, map, place, zone);
            }
        }
        else if (!anywhere && CActorMyPlayer.HasInstance)
        {
            CActorMyPlayer.s_Instance.UpdateSyncTime();
            // The actor is set to the position that the sampling returns, not to the one from the
            // message.
            CGameUtility.SamplePosition(place, out Vector3 ground, sampleAllowed: true);
            CActorMyPlayer.s_Instance.SetPosition(ground);
        }
    }

    [Answer(Protocol.SC_PLAYER_PK_WANTED_ACK)]
    private void sc_player_pk_wanted_ack(CNetData.CPkWantedRegisterInfo wanted)
    {
        if (wanted.nRet != 0)
        {
            ServerErrorCode(wanted.nRet);
            return;
        }
        // Counted here because the handler takes no new total from the answer. A refused notice
        // has returned above and doesn't count.
        NetData.m_myPkWantedData.nMyTodayCnt++;
        BattleRecordUsed.Raise((EBattleRecordAct.Wanted, wanted.lPKLogKey));
    }

    [Answer(Protocol.SC_PLAYER_PK_RANK_ACK)]
    private void sc_player_pk_rank_ack(long unused, List<CNetData.CPkRankInfo> pkRanks)
    {
        // The list object stays the same and only its content changes, so whoever holds a
        // reference to it sees the new ranking.
        NetData.m_PkRankListData.Clear();
        NetData.m_PkRankListData.AddRange(pkRanks);
    }

    [Answer(Protocol.SC_PLAYER_MY_PK_RANK_ACK)]
    private void sc_player_my_pk_rank_ack(CNetData.CPkMyRankInfo myPkRankData)
    {
        NetData.m_MyPkRankData = myPkRankData;
        // The answer about the player's own rank sets off the request for the ranking, so one call
        // of cs_player_my_pk_rank_req brings both.
        cs_player_pk_rank_req((int)NetData.MyPlayerID);
    }

    [Answer(Protocol.SC_PLAYER_PK_BOOTY_LIST_ACK)]
    private void sc_player_pk_booty_list_ack(int unused, int gold, int cash, List<CNetData.CItemData> items)
    {
        Booty booty = ReadBooty(gold, cash, items);
        UISignal.SetSignal(UISignal.ESignalType.Sub_PvpBooty, !booty.IsEmpty);
        BootyListed.Raise(booty);
    }

    [Answer(Protocol.SC_PLAYER_PK_BOOTY_GET_ACK)]
    private void sc_player_pk_booty_get_ack(int unused, int gold, int cash, List<CNetData.CItemData> items)
    {
        Booty booty = ReadBooty(gold, cash, items);
        // The message has no result code, so empty booty is what tells that there was nothing to
        // take.
        if (booty.IsEmpty)
        {
            CNotice.Refuse(CLocalization.GetValue("Text_NoBooty"));
        }
        else
        {
            CNotice.Log(CLocalization.GetValue("Text_BattleRecrodSucessGetBooty"));
        }
        // Both markers go out in either case, as nothing is left to collect. BootyTaken is raised
        // for empty booty too, so listeners have to check IsEmpty.
        UISignal.SetSignal(UISignal.ESignalType.Sub_PvpBooty, false);
        UISignal.SetSignal(UISignal.ESignalType.Tap_PvpNew, false);
        BootyTaken.Raise(booty);
    }

    private static Booty ReadBooty(int gold, int cash, List<CNetData.CItemData> items)
    {
        return new Booty(gold, cash, items);
    }
}
