/*
 * Carries out the server's order to leave the current map. sc_zone_player_move_force_ack first
 * asks WayHome whether a team battle has a result to show. If so, it stores the destination in
 * that result and stays; otherwise WhySentAway supplies the text and EnterZone starts the journey
 * at once. Both helpers also change NetData depending on the reason, so they must be called only
 * once for each order.
 */
using static Tiv.Protocol.ErrorCode;

namespace Tiv;

/// <summary>The server moves the player to another map and tells why.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>
    /// In seconds, as the time for which the announcement is shown.
    /// </summary>
    private const float ForcedMoveNoticeTime = 4;

    /// <summary>The reason, shown on the next map.</summary>
    private Protocol.ErrorCode _sentAwayFor;

    public void cs_zone_player_force_move_req() => Send(CS_ZONE_PLAYER_FORCE_MOVE_REQ());

    [Answer(Protocol.SC_ZONE_PLAYER_MOVE_FORCE_ACK)]
    private void sc_zone_player_move_force_ack(Protocol.ErrorCode reason, uint map, int portal)
    {
        // An order to the map where the player already is, or to one missing from the map table,
        // is ignored before anything is stopped or changed.
        if (map == MapID || !CGameTable.MapData.IsKey(map))
        {
            return;
        }
        // Automatic play has to end in both cases below, whether the player leaves at once or sees
        // the result first.
        EndAuto();
        // the result would disappear if the next map were opening already
        if (Journey is not Journey.Loading && WayHome(reason) is { } result)
        {
            (result.m_nMoveForceMapIndex, result.m_nMoveForcePortalIndex) = (map, portal);
            // The player stays here while the result is shown, so control and target are reset to
            // end the fight.
            if (CActorMyPlayer.HasInstance)
            {
                CActorMyPlayer.s_Instance.ResetControl(resetAttackTarget: true);
            }
            if (Journey is Journey.Here)
            {
                // Marks the stay on this map as over, though no journey has begun. The destination
                // waits in the result that was filled above.
                Journey = new Journey.Here(Over: true);
            }
            return;
        }
        if (reason == ERR_SHIP_WARP)
        {
            CSceneLoadManager.s_Instance.ExitMapId = map;
        }
        string name = CGameTable.MapData.GetValue(map).Name;
        string text = WhySentAway(reason, name);
        if (text.Length > 0)
        {
            // Tells a text with a real reason from the plain one. The plain text only says where
            // the player is going, so it is outdated once MapID equals the destination; a reason
            // remains worth reading after arrival.
            bool givesReason = text != CLocalization.Format("msg_force_map_move", name);
            ChattingHelper.Announce(text, showTime: ForcedMoveNoticeTime, kind: NewsKind.Warning,
                stillTrue: () => givesReason || MapID != map);
        }
        EnterZone(Travel.Order, map, portal);
    }

    /// <summary>The result to show before the player leaves a team battle; null for other reasons.</summary>
    private CNetData.TeamBattleResult? WayHome(Protocol.ErrorCode reason)
    {
        // The count is cleared here because this reason resets the siege. The result itself is the
        // same as for a lost or finished siege.
        if (reason == ERR_CHANGE_RESET_SIEGEWARFARE)
        {
            NetData.m_cSiegeWarBoardProperty.m_nImediateRevivalCount = 0;
        }
        return reason switch
        {
            ERR_END_DOMAIN_WAR => NetData.domainWarBattleResult,
            ERR_LOSE_SIEGEWARFARE or ERR_CHANGE_RESET_SIEGEWARFARE or ERR_RESULT_SIEGEWARFARE => NetData.siegeWarBattleResult,
            _ => null,
        };
    }

    /// <summary>The text with the reason; empty if the next map shows the result anyway.</summary>
    private string WhySentAway(Protocol.ErrorCode reason, string map)
    {
        // The cases are tried from top to bottom. The known reasons come first, and the mercenary
        // flags are looked at only if none of them matches.
        CNetData.CSiegeWarMercenarySoldierManager hired = NetData.SiegeWarMercenarySoldierManager;
        switch (reason)
        {
            case ERR_START_SIEGEWARFARE:
                return CLocalization.Format("msg_start_siegewarfare_force_map_move", map);
            case ERR_NO_USE_OCCUPY_WAR_TIME:
                return CLocalization.Format(nameof(ERR_NO_USE_OCCUPY_WAR_TIME), map);
            case ERR_OCCUPY_WAR_TIME_END:
                NetData.OccupyWar.IsShowResult = true;
                return "";
            case ERR_WORLD_BOSS_FIGHT_PLAY_TIME_END or ERR_WORLD_BOSS_TRIAL_END:
                NetData.WorldBoss.m_eState.OnNext(EWorldBossState.WORLD_BOSS_NONE);
                // Only the end of the trial asks for the result. Because of the "or", the end of
                // the fight time leaves a request that was made earlier in place.
                NetData.WorldBoss.IsShowResult |= reason == ERR_WORLD_BOSS_TRIAL_END;
                return "";
            case ERR_SHIP_WARP:
                return "";
            case ERR_ETERNAL_GARDEN_TOWN_KICK:
                // Gives no text for this map; the reason is kept in the field instead, for the
                // next one.
                _sentAwayFor = reason;
                return "";
            case ERR_NO_ZONE_TIME:
                return $"{CLocalization.GetValue(nameof(ERR_NO_ZONE_TIME))} {CLocalization.Format("msg_force_map_move", map)}";
            case ERR_GUILDRACE_DUNGEON_OVERTIME:
                return CLocalization.GetValue("GuildRace_Dungeon_TimeUp");
            // Matches any remaining reason, because the flag and not the code tells why the player
            // must go. The flag is cleared when used, so that the next forced move doesn't give
            // the same reason again.
            case var _ when hired.IsSiegeMapExecuteUnRegsiter:
                hired.IsSiegeMapExecuteUnRegsiter = false;
                return CLocalization.Format("Text_NotiMoveMapMercenaryUnRegister", AttackerName(hired.NotiMessageTeam), map);
            case var _ when hired.IsSiegeMapExecuteKickOut:
                hired.IsSiegeMapExecuteKickOut = false;
                return CLocalization.Format("Text_NotiMoveMapMercenaryKickOut", AttackerName(hired.NotiMessageTeam), map);
            default:
                return CLocalization.Format("msg_force_map_move", map);
        }
    }
}
