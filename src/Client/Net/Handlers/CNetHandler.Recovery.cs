/*
 * Lists what was lost by falling and recovers single losses, either at an object on the map or
 * remotely. The simple list only counts losses and finds the shortest time of each kind, for
 * LossesListed. The full lists, local or remote, meet in TellLosses, which fills the info and
 * raises RecoveryListed. Both answers to a recovery raise Recovered, with null on failure, and end
 * in TellRecovery on success.
 */
namespace Tiv;

/// <summary>Experience and items lost by falling can be recovered for some time.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>Raised with the losses that can be recovered, and the time until the first of each kind expires.</summary>
    public Signal<Losses> LossesListed { get; } = new();
    /// <summary>
    /// Raised for both the local and the remote list; the remote answer sets blRemote and the
    /// commission beforehand.
    /// </summary>
    public Signal<CNetData.CRecoverInfo> RecoveryListed { get; } = new();

    /// <summary>Raised with the number of free recoveries used so far; null if it failed.</summary>
    public Signal<uint?> Recovered { get; } = new();

    /// <summary>
    /// If there are no losses of a kind, its count is 0 and its seconds are uint.MaxValue, so check
    /// the count before showing the time.
    /// </summary>
    public readonly record struct Losses(int Experience, int Items, uint ExperienceSeconds, uint ItemSeconds);

    public void cs_player_restore_expitem_list_simple_req() => Ask(CS_PLAYER_RESTORE_EXPITEM_LIST_SIMPLE_REQ());

    /// <param name="nBatchIndex">The object on the map that recovers losses.</param>
    public void cs_player_restore_expitem_list_req(uint nBatchIndex) => Ask(CS_PLAYER_RESTORE_EXPITEM_LIST_REQ(nBatchIndex));
    public void cs_player_restore_expitem_list_remotre_req() => Ask(CS_PLAYER_RESTORE_EXPITEM_LIST_REMOTE_REQ());

    /// <param name="nType">0 free, 1 for gold, 2 for diamonds.</param>
    public void cs_player_restore_expitem_req(uint nBatchIndex, int nType, long lRestoreUID) =>
        Send(CS_PLAYER_RESTORE_EXPITEM_REQ(nBatchIndex, nType, lRestoreUID));

    public void cs_player_remote_restore_expitem_req(int nType, long lRestoreUID) =>
        Send(CS_PLAYER_REMOTE_RESTORE_EXPITEM_REQ(nType, lRestoreUID));

    [Answer(Protocol.SC_PLAYER_RESTORE_EXPITEM_LIST_SIMPLE_ACK)]
    private void sc_player_restore_expitem_list_simple_ack(List<(uint Item, uint Seconds)> losses)
    {
        int experience = 0;
        int items = 0;
        // The highest value lets the first loss of a kind win the comparison. The entries (0,
        // 500), (0, 300) and (7, 900) give 2 losses of experience with 300 seconds and 1 item with
        // 900.
        uint experienceSeconds = uint.MaxValue;
        uint itemSeconds = uint.MaxValue;
        foreach ((uint item, uint seconds) in losses)
        {
            // An entry with item 0 stands for lost experience.
            if (item != 0)
            {
                items++;
                itemSeconds = Math.Min(itemSeconds, seconds);
            }
            else
            {
                experience++;
                experienceSeconds = Math.Min(experienceSeconds, seconds);
            }
        }
        LossesListed.Raise(new Losses(experience, items, experienceSeconds, itemSeconds));
    }

    [Answer(Protocol.SC_PLAYER_RESTORE_EXPITEM_LIST_ACK)]
    private void sc_player_restore_expitem_list_ack(CNetData.CRecoverInfo info, List<CNetData.CRecoverElement> losses) =>
        TellLosses(info, losses);

    [Answer(Protocol.SC_PLAYER_RESTORE_EXPITEM_LIST_REMOTE_ACK)]
    private void sc_player_restore_expitem_list_remote_ack(CNetData.CRecoverInfo info,
        uint commission, List<CNetData.CRecoverElement> losses)
    {
        (info.blRemote, info.nRemoteRestoreCommission) = (true, commission);
        // The remote marks have to be set before this call, because it passes the info on to the
        // listeners.
        TellLosses(info, losses);
    }

    [Answer(Protocol.SC_PLAYER_RESTORE_EXPITEM_ACK)]
    private void sc_player_restore_expitem_ack(Protocol.ErrorCode result, uint unused,
        long unused2, uint used, uint unused3, long goldTotal, long expTotal, uint level)
    {
        if (TellFailure(result))
        {
            // Null keeps a failure apart from a success with 0 free recoveries used.
            Recovered.Raise(null);
            return;
        }
        (NetData.m_PropertyData.Gold, NetData.m_PropertyData.Exp) = (goldTotal, expTotal);
        // Gold, experience and level are stored before TellRecovery, so that listeners to
        // CharacterChanged read the new values.
        NetData.m_MyPlayer.m_bLevel = (byte)level;
        TellRecovery(used);
    }

    [Answer(Protocol.SC_PLAYER_REMOTE_RESTORE_EXPITEM_ACK)]
    private void sc_player_remote_restore_expitem_ack(uint unused, Protocol.ErrorCode result, uint used)
    {
        if (TellFailure(result))
        {
            Recovered.Raise(null);
            return;
        }
        // This answer brings no totals for gold or experience, so nothing in NetData is changed
        // here.
        TellRecovery(used);
    }

    private void TellLosses(CNetData.CRecoverInfo info, List<CNetData.CRecoverElement> losses)
    {
        // The losses come separately from the info in the message and are joined here, so
        // listeners need only the info.
        info.listRecover.AddRange(losses);
        RecoveryListed.Raise(info);
    }

    private void TellRecovery(uint used)
    {
        CNotice.Log(CLocalization.GetValue("Text_RestoreDone"));
        CharacterChanged.Raise();
        Recovered.Raise(used);
    }
}
