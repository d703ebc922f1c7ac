using System.Collections;

namespace Tiv;

/// <summary>Falling and reviving.</summary>
internal sealed partial class CNetHandler
{
    private const int MostRevivalTries = 10;
    private const int ByPlayer = 1;

    private int _revivalTries;

    /// <param name="type">0 revives at once and costs something, 1 is the usual way.</param>
    public void cs_zone_player_revival_req(uint type) => Send(CS_ZONE_PLAYER_REVIVAL_REQ(type));

    [Answer(Protocol.SC_PLAYER_DEAD_ACK)]
    private void sc_player_dead_ack(CNetData.CDeathInfo info)
    {
        if (!CActorMyPlayer.HasInstance)
        {
            return;
        }
        NetData.m_MyPlayer.m_bLevel = (byte)info.nLevel;
        NetData.m_PropertyData.Exp = info.lNowExp;
        NetData.m_MyPlayer.m_nHP = 0; // the character may have fallen while the map was still loading
        if (CActorMyPlayer.s_Instance.IsAlive)
        {
            CActorMyPlayer.s_Instance.SetDead();
        }
        CActorMyPlayer.s_Instance.HealthChanged.Raise();
        CActorMyPlayer.s_Instance.OnDeadEvent(info);
        if (info.nPkType == ByPlayer && info.strKillerPlayerName != NetData.m_MyPlayer.m_strPlayerName)
        {
            UISignal.SetSignal(UISignal.ESignalType.Tap_PvpNew, true);
        }
        string killer = info.nKillerPlayerUID != 0 ? $"P_{info.nKilledPlayerClass}" : $"M_{info.strKillerPlayerName}";
        FBAnalytics.EventPlayerDead(killer, MyPosition.X, MyPosition.Y, MyPosition.Z);
    }

    [Answer(Protocol.SC_ZONE_PLAYER_REVIVAL_ACK)]
    private void sc_zone_player_revival_ack(Protocol.ErrorCode result, int type, uint id,
        float x, float z, long gold, int hp, int mp, int move, uint map, int portal)
    {
        if (result == Protocol.ErrorCode.ERR_MONARCH_WAR_RESURRECTION_COUNT)
        {
            return; // the window has already told this during its countdown; now the way home begins
        }
        if (result != 0)
        {
            if (result != Protocol.ErrorCode.ERR_IS_ALIVE) // the character was revived by the end of a fight
            {
                ServerErrorCode(result);
            }
            if (result == Protocol.ErrorCode.ERR_MAX_REVIVE_COUNT && CMapManager.IsSiegeWarMap)
            {
                // the server also counts revivals from before a new login
                NetData.m_cSiegeWarBoardProperty.m_nImediateRevivalCount = CGameTable.GuildWar.Siegewarfare_ImediateRevival_Max;
            }
            if (result == Protocol.ErrorCode.ERR_REVIVE_COOL && ++_revivalTries < MostRevivalTries)
            {
                StartRoutine(Delayrevivalreq());
            }
            else if (CActorMyPlayer.HasInstance)
            {
                _revivalTries = 0;
                CActorMyPlayer.s_Instance.OnRevivalRefused();
            }
            return;
        }
        _revivalTries = 0;
        bool here = move == 0 || map == MapID;
        if (id == NetData.MyPlayerID)
        {
            // the display reads them when the character gets up
            NetData.m_MyPlayer.m_nHP = hp;
            NetData.m_MyPlayer.m_nMP = mp;
        }
        if (CResManager.s_Instance.FindPlayer(id) is { } player)
        {
            if (here)
            {
                player.CorrectSvrPos(new Vector3(x, 0, z), findHeight: true, Tolerance);
            }
            player.SetRevival(hp, mp, moveZone: !here);
            player.CreateTeamBattleHud(); // fallen characters show no team
        }
        if (id != NetData.MyPlayerID)
        {
            return;
        }
        NetData.m_PropertyData.Gold = gold;
        if (type == 0 && CMapManager.IsSiegeWarMap)
        {
            NetData.m_cSiegeWarBoardProperty.m_nImediateRevivalCount++; // in this war the server doesn't send the new number
        }
        if (CMapManager.Rules.IsCrossWorld && !CGameUtility.FitsLevel(CMapManager.s_Instance.MapID))
        {
            _sentAwayFor = Protocol.ErrorCode.ERR_NO_LEVEL;
        }
        if (!here)
        {
            EnterZone(Travel.Order, map, portal);
        }
        else if (CMapManager.HasInstance)
        {
            CMapManager.s_Instance.AutoPetSummon();
            cs_player_restore_expitem_list_simple_req(); // updates the losses that can be recovered
        }
    }

    private IEnumerator Delayrevivalreq()
    {
        yield return Wait.RealSeconds(1);
        cs_zone_player_revival_req(1);
    }
}
