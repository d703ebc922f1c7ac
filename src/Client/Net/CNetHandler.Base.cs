/*
 * Takes a connection from its first packet to a loaded character, and handles a few server-wide
 * messages. The server's check message brings the cipher keys and is answered on the same
 * connector; its acceptance then stores the server's number and either repeats the login of a
 * session that is already logged in or raises ReadyForLogin. Once the server reports that all data
 * is loaded, the state becomes Login and ComeBack runs. Refusals on the way close or clear the
 * connection and reach listeners through Troubled.
 */
using System.Collections;

namespace Tiv;

/// <summary>The first messages of each connection, and general messages from the server.</summary>
internal sealed partial class CNetHandler
{
    private const int BlockedContent = 1;
    private const float BetweenDayRequests = 0.5f;

    /// <summary>
    /// Only the default case keeps the server's code; the two named cases are fully told by their
    /// kind of trouble.
    /// </summary>
    private static NetTrouble Refusal(Protocol.ErrorCode code) => code switch
    {
        Protocol.ErrorCode.ERR_MIS_PROTOCOL_VER => new NetTrouble(ENetTrouble.NewVersion),
        Protocol.ErrorCode.ERR_NO_EXTERNAL_OPEN => new NetTrouble(ENetTrouble.Unreachable),
        _ => new NetTrouble(ENetTrouble.Refused, code),
    };

    public void cs_content_block_list_req() => Ask(CS_CONTENT_BLOCK_LIST_REQ());

    /// <summary>Asks to continue at the place where the connection was lost.</summary>
    public void cs_zone_recover_req()
    {
        if (m_CurEnterZoneInfo.m_nMapID == 0)
        {
            return;
        }
        m_CurEnterZoneInfo.m_nExitPotalID = -1;
        // Without a started map and a player object, the position stored earlier is sent instead.
        if (CMapManager.IsMapStart && CActorMyPlayer.HasInstance)
        {
            m_CurEnterZoneInfo.m_sCurPos = new CNetData.STZonePos(CObjectBase.YawOf(CActorMyPlayer.s_Instance.Node), MyPosition);
        }
        Ask(CS_ZONE_RECOVER_REQ(m_CurEnterZoneInfo.m_nMapID, m_CurEnterZoneInfo.m_lZoneUID, m_CurEnterZoneInfo.m_nExitPotalID,
            m_CurEnterZoneInfo.m_sCurPos, m_CurEnterZoneInfo.m_sCurPos));
    }

    [Answer(Protocol.SC_CONNECTION_CHECK_REQ)]
    private void sc_connection_check_req(uint checkA, ulong checkB, long clientSendIV, long serverSendIV, long keyLow, long keyHigh) =>
        CheckConnection(CurrConnector, checkA, checkB, clientSendIV, serverSendIV, keyLow, keyHigh);

    /// <summary>Takes over the keys of the connection. Answers with the protocol's version and the two numbers that the server sent.</summary>
    private void CheckConnection(CConnector? connector, uint checkA, ulong checkB,
        long clientSendIV, long serverSendIV, long keyLow, long keyHigh)
    {
        if (connector == null)
        {
            return;
        }
        // The keys have to be set before the answer goes out, because the connector encrypts with
        // whatever cipher it holds at that moment.
        connector.SetStreamCipherInfo(clientSendIV, serverSendIV, keyLow, keyHigh);
        connector.NetState = ENetState.Connected;
        CNetMsg answer = CS_CONNECTION_CHECK_ACK(Protocol.PROTOCOL_VERSION, checkA, checkB);
        // Goes straight to the given connector, as Send would use the current one and record a
        // request. The message therefore has to be returned to its pool here.
        connector.Send(answer);
        RestoreSendMsg(answer);
    }

    [Answer(Protocol.SC_CONNECTION_CHECK_OK_ACK)]
    private void sc_connection_check_ok_ack(Protocol.ErrorCode result, uint server)
    {
        if (CurrConnector is not { } current)
        {
            return;
        }
        if (result != 0)
        {
            current.Close();
            Troubled.Raise(Refusal(result));
            return;
        }
        // Set before the state, whose setter calls TakeState at once; from here on
        // IsConnectedServer is true.
        current.ServerUID = server;
        current.NetState = ENetState.Loging;
        CallAfter((float)s_stepTime.TotalSeconds, EndLogin);
        if (IsLogined)
        {
            Ask(SessionLogin());
        }
        else
        {
            ReadyForLogin.Raise();
        }
    }

    /// <summary>Raised when the server has accepted the connection and expects the login.</summary>
    public Signal ReadyForLogin { get; } = new();

    [Answer(Protocol.SC_SVR_DISCONNECT_ACK)]
    private void sc_svr_disconnect_ack(Protocol.ErrorCode reason)
    {
        Close();
        Troubled.Raise(reason switch
        {
            Protocol.ErrorCode.ERR_NO_ACCOUNT or Protocol.ErrorCode.ERR_MIS_PW => new NetTrouble(ENetTrouble.NoAccount, reason),
            Protocol.ErrorCode.ERR_CANNOT_CON_SVR_NO_CHAR => new NetTrouble(ENetTrouble.NoCharacter, reason),
            _ => Refusal(reason),
        });
    }

    /// <summary>A new day has begun on the server: asks again for everything that is counted per day.</summary>
    [Answer(Protocol.SC_SVR_DAY_CHANGE_ACK)]
    private void sc_svr_day_change_ack(int unused, long unused2) => StartRoutine(DayCountReset());

    private IEnumerator DayCountReset()
    {
        // Taken before the first request, so that the last step, about 1.5 seconds later, still
        // gets the frame in which the series began.
        int begun = Clock.Frame;
        foreach (Action ask in (Action[])[cs_player_shop_log_day_req,
            cs_player_map_limit_list_req, cs_player_challenge_tower_req, () => TellMissedNews(begun)])
        {
            ask();
            yield return Wait.Seconds(BetweenDayRequests);
        }
    }

    public Signal<ContentDefine> ContentBlocked { get; } = new();

    [Answer(Protocol.SC_CONTENT_BLOCK_LIST_ACK)]
    private void sc_content_block_list_ack(List<(ContentDefine Content, int State)> contents)
    {
        // Comes before the loop, so that an entry for the same content in the list has the last
        // word.
        ProjectSetting.SetContentDefine(ContentDefine.CONTENT_START, true);
        foreach ((ContentDefine content, int state) in contents)
        {
            // Only state 1 blocks; 0 or 2 would both switch the content on.
            bool on = state != BlockedContent;
            ProjectSetting.SetContentDefine(content, on);
            if (!on)
            {
                ContentBlocked.Raise(content);
            }
        }
    }

    [Answer(Protocol.SC_SVR_DATA_ALL_LOADED_ACK)]
    private void sc_svr_data_all_loaded_ack(Protocol.ErrorCode result)
    {
        // A missing connection ends here too, even with result 0.
        if (result != 0 || CurrConnector is not { } current)
        {
            ServerErrorCode(result);
            Clear();
            Troubled.Raise(new NetTrouble(ENetTrouble.DataNotLoaded, result));
            return;
        }
        current.NetState = ENetState.Login;
        ComeBack();
    }
}
