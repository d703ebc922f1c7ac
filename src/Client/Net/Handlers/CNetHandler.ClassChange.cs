/*
 * Sends the request for a class change and handles what the server reports back. The answer to the
 * request only serves to tell of a failure; a guild member's new class comes in a separate
 * message, which updates the shared guild list. The tower's kill count is stored in NetData before
 * it is raised.
 */
namespace Tiv;

/// <summary>Changes of the character's class, and the counter of the tower of death.</summary>
internal sealed partial class CNetHandler
{
    public Signal<int> DeathTowerKilled { get; } = new();

    public void cs_class_change_execute_req(int nStoreIndex, int nHair, byte byClass) =>
        Send(CS_CLASS_CHANGE_EXECUTE_REQ((uint)nStoreIndex, nHair, byClass));

    [Answer(Protocol.SC_CLASS_CHANGE_EXECUTE_ACK)]
    private void sc_class_change_execute_ack(Protocol.ErrorCode result) => TellFailure(result);

    [Answer(Protocol.SC_CLASS_CHANGE_NOTI_ACK)]
    private void sc_class_change_noti_ack(uint uid, byte playerClass)
    {
        // A uid that isn't in the guild list is ignored, without a notice or a signal.
        if (NetData.m_dicGuildMember.TryGetValue(uid, out CNetData.CGuildMember? member))
        {
            CNotice.Show(CLocalization.Format("ClassChange_Guild_Notice",
                member.m_strPlayerName, CGameUtility.GetClassName((EPlayerClass)playerClass)));
            member.m_byJobClass = playerClass;
            GuildTold.Raise(EGuildNews.Members);
        }
    }

    [Answer(Protocol.SC_PLAYER_KILL_COUNT_NOTI)]
    private void sc_player_kill_count_noti(int deathTowerPlayerKillCount)
    {
        NetData.m_nDeathTowerPlayerKillCount = deathTowerPlayerKillCount;
        DeathTowerKilled.Raise(NetData.m_nDeathTowerPlayerKillCount);
    }
}
