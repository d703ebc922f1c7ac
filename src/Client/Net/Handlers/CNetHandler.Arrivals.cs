using System.Collections;

namespace Tiv;

/// <summary>Tells a player who arrives on a map about wars and bosses.</summary>
internal sealed partial class CNetHandler
{
    private void BeginWars()
    {
        _openLists.Clear();
        NetData.m_cDomainBoardProperty.Reset();
        NetData.m_cSiegeWarBoardProperty.Reset(NetData.SiegeWarManager.IsStillOn
            ? NetData.m_cSiegeWarBoardProperty.m_nImediateRevivalCount : 0);
        if (NetData.m_domainJoinInfo.Value is { } domain)
        {
            domain.m_bDomainMapDelayJoin = false;
        }
        CNetData.CSiegeWarMercenarySoldierManager hired = NetData.SiegeWarMercenarySoldierManager;
        if (NetData.m_SiegeWarJoinInfo.Value is { } castle)
        {
            castle.m_bSiegeWarMapDelayJoin = false;
            EndContract(castle);
        }
        if (CMapManager.IsSiegeWarMap)
        {
            hired.MercenaryMoveSiegeWarMap = 0;
            cs_zone_siegewarfare_state_req();
        }
        else if (NetData.SiegeWarManager.m_bSiegeWarReJoin)
        {
            cs_guild_siegewarfare_can_enter_req();
        }
        else if (hired.IsMercenary)
        {
            AskToCastle();
        }
    }

    /// <summary>Shows the result of a league's round. On the league's map the given action does this; players who have left already see it at once.</summary>
    private void TellRoundEnd(Action onTheGround)
    {
        if (CMapManager.Rules.IsLeague)
        {
            onTheGround();
        }
        else
        {
            StartRoutine(TellResults());
        }
    }

    /// <summary>
    /// Shows results that waited until the player had left the fight. It also waits for the end of the loading screen, as the
    /// effects would be over before.
    /// </summary>
    private IEnumerator TellResults()
    {
        yield return Wait.Until(static () => !CNotice.IsTravelling && !CGameManager.s_Instance.Fading);
        if (CMapManager.Rules.IsLeague)
        {
            yield break; // the player is back on the map after a lost connection
        }
        const int ShutDown = (int)EMonarchEndState.MS_END_SHUT_DOWN;
        if (NetData.OccupyWar.IsShowResult)
        {
            NetData.OccupyWar.IsShowResult = false;
            cs_occupy_war_situation_detail_member_info_req(NetData.MyAccountID, m_nWorldIndex, ended: true);
        }
        CNetData.CMonarchWar monarch = NetData.MonarchWar;
        if (monarch is { m_nMonarchWar_EndType: not -1 })
        {
            if (monarch.m_nMonarchWar_EndType != ShutDown || monarch.m_stMonarchWar_Result.m_nWinGuildUID == NetData.GetGuildUID())
            {
                MonarchWarTold.Raise(EMonarchWarNews.Result);
            }
            monarch.m_nMonarchWar_EndType = -1;
        }
        if (NetData.WorldSiegeWar is { m_nWorldSiegeResultEndType: not -1 } siege)
        {
            WorldSiegeWarTold.Raise(EWorldSiegeWarNews.Result);
            siege.m_nWorldSiegeResultEndType = -1;
        }
        if (NetData.WorldBoss.IsShowResult)
        {
            NetData.WorldBoss.IsShowResult = false;
            WorldBossTold.Raise(EWorldBossNews.Result);
        }
        if (CrossBoss.IsShowResult && !CMapManager.IsCrossWorldBossMap)
        {
            CrossBoss.IsShowResult = false;
            CrossWorldBossTold.Raise(ECrossWorldBossNews.Home);
        }
        if (_sentAwayFor != 0)
        {
            TellWhyHome(_sentAwayFor);
            _sentAwayFor = 0;
        }
    }

    /// <summary>Tells why the player was sent home from a cross-world map or a dungeon.</summary>
    private void TellWhyHome(Protocol.ErrorCode code)
    {
        string? key = code switch
        {
            Protocol.ErrorCode.ERR_NO_LEVEL => "msg_crossworld_kickout_underlevel",
            Protocol.ErrorCode.ERR_ETERNAL_GARDEN_MAX_PLAYER => "msg_dungeon_occupied",
            Protocol.ErrorCode.ERR_ETERNAL_GARDEN_CW_TIME => "msg_entry_preoccupied",
            Protocol.ErrorCode.ERR_ETERNAL_GARDEN_TOWN_KICK => "msg_crossworld_kickout_lobby",
            _ => null,
        };
        if (key != null)
        {
            TellInBox(CLocalization.GetValue(key), buttons: EServerBox.Ok);
        }
    }
}
