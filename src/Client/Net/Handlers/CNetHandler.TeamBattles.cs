/*
 * Handles the messages of domain and siege wars: targets, the state of gates and towers, the
 * health of guarded objects, and the results. Requests go out from the upper methods; answers are
 * written into NetData, and a signal then tells windows to read it. Both result handlers fill the
 * result and the sorted table of contributions before they raise TeamBattleEnded. Health messages
 * are turned into percent by HealthLeft and announced only from 70 percent downwards.
 */
using static Tiv.CNetData;

namespace Tiv;

/// <summary>The maps where guilds fight for domains and castles.</summary>
internal sealed partial class CNetHandler
{
    private const float BattleNoticeTime = 5;

    /// <summary>Raised when the player's own numbers have changed.</summary>
    public Signal TeamBattleFigures { get; } = new();

    /// <summary>Raised when the state of gates and towers has arrived.</summary>
    public Signal SiegeObjectsChanged { get; } = new();

    /// <summary>Raised at the end of a war, with the result and its text.</summary>
    public Signal<(bool Siege, bool Won, string Text)> TeamBattleEnded { get; } = new();

    private bool InTeamBattle => NetData.DomainManager.m_bMapIn || NetData.SiegeWarManager.m_bMapIn;

    public void cs_zone_siegewarfare_state_req()
    {
        // The answer only adds states, so the old ones have to go first or they would remain
        // beside the new ones.
        NetData.SiegeWarDestroyClear();
        Send(SC_ZONE_SIEGEWARFARE_STATE_REQ());
    }

    public void cs_zone_guild_target_req(byte type, int target)
    {
        // Outside the war maps the request is dropped without a word.
        if (InTeamBattle)
        {
            Send(SC_ZONE_GUILD_TARGET_REQ(type, target));
        }
    }

    public void cs_zone_catapult_interaction_req(uint catapult, int target) =>
        Send(CS_ZONE_CATAPULT_INTERACTION_REQ(catapult, (uint)target));

    /// <summary>Goes to the map of a war that the player may enter.</summary>
    private void JoinTeamBattle(uint map, bool known)
    {
        // A known map may still be refused by EnterZone, for instance because the player is
        // already there. It then gives its own reason.
        if (known)
        {
            EnterZone(Travel.Wish, map, 0);
        }
        else
        {
            CNotice.Refuse(CLocalization.GetValue("ERR_DOMAIN_WAR_NO_JOIN_GUILD"));
        }
    }

    [Answer(Protocol.SC_ZONE_SIEGEWARFARE_STATE_ACK)]
    private void sc_zone_siegewarfare_state_ack(List<CSiegeWarDestroyState> siegeWarDestroyStates)
    {
        // All states are added before the signal is raised, so listeners see the complete list.
        siegeWarDestroyStates.ForEach(NetData.SiegeWarDestroyAdd);
        SiegeObjectsChanged.Raise();
    }

    [Answer(Protocol.SC_ZONE_DOMAIN_WAR_START_NOTI)]
    private void sc_zone_domain_war_start_noti(CDomainJoinInfo domainJoin) => NetData.m_domainJoinInfo.OnNext(domainJoin);

    [Answer(Protocol.SC_ZONE_DOMAIN_WAR_CONTRIBUTE_NOTI)]
    private void sc_zone_domain_war_contribute_noti(int kills, int deaths, int assists, int interactions, int paidRevivals)
    {
        // Set takes assists before deaths, while the message has deaths first. All are integers,
        // so the compiler wouldn't notice a mix-up.
        NetData.m_cDomainBoardProperty.Set(kills, assists, deaths, interactions, paidRevivals);
        TeamBattleFigures.Raise();
    }

    [Answer(Protocol.SC_ZONE_GUILD_TARGET_ACK)]
    private void sc_zone_guild_target_ack(byte objectType, uint objectIs, Protocol.ErrorCode result)
    {
        // Only reports a refusal. The target itself is passed to the character when the separate
        // notice arrives.
        TellFailure(result);
    }

    [Answer(Protocol.SC_ZONE_GUILD_TARGET_NOTI)]
    private void sc_zone_guild_target_noti([Sent(1)] EObjectBaseType type, int id)
    {
        if (InTeamBattle && CActorMyPlayer.HasInstance)
        {
            CActorMyPlayer.s_Instance.TeamBattleGuildTarget(type, id);
        }
    }

    [Answer(Protocol.SC_ZONE_SIEGEWARFARE_END_ACK)]
    private void sc_zone_siegewarfare_end_ack(uint unused, long unused2, uint map,
        [Sent(6)] int[] unused3, [Sent(MAX_GUILD_NAME_SIZE)] string winner, int attackersWon)
    {
        NetData.domainWarBattleResult.WinnerName = winner;
        // The text names the map, so a map missing from the table gets no announcement.
        if (CGameTable.MapData.IsKey(map))
        {
            // An empty name means that no guild won, and attackersWon is then ignored. Otherwise
            // it decides between the attackers' and the defenders' text.
            string key = winner.Length == 0 ? "msg_siegewar_failure"
                : attackersWon != 0 ? "msg_siegewar_atk_win"
                : "msg_siegewar_def_win";
            string text = CLocalization.Format(key, CGameTable.MapData.GetValue(map).Name, winner);
            ChattingHelper.Announce(text, showTime: BattleNoticeTime, kind: NewsKind.Warning);
        }
    }

    [Answer(Protocol.SC_ZONE_SIEGEWARFARE_RESULT_ACK)]
    private void sc_zone_siegewarfare_result_ack(int winner, ulong gold, List<SiegeWarContributeInfo> all, int unused)
    {
        int team = (int)(CActorMyPlayer.HasInstance ? CActorMyPlayer.s_Instance.m_nTeam : 0);
        NetData.siegeWarBattleResult.Set(MapID, team, winner, gold);
        // Has to be done before TeamBattleEnded is raised, so that listeners find the table
        // filled.
        ReadDeeds(all, NetData.siegeWarContributeInfoList);
        NetData.SiegeWarManager.m_bSiegeWarReJoin = false;
        // For team 1, winner 1 gives the text of victory, winner 2 that of defeat, and winner 0
        // the third text, as no team has that number here.
        string key = winner == team ? "msg_siegewar_state_win" : winner != 0 ? "msg_siegewar_state_defeat" : "msg_siegewar_state_destroy";
        TeamBattleEnded.Raise((true, winner == team, CLocalization.Format(key, CGameUtility.SideName(team))));
    }

    [Answer(Protocol.SC_DOMAIN_SCORE_NOTI)]
    private void sc_domain_score_noti(int team, int winner, bool draw, ulong gold, List<DomainWarContributeInfo> all)
    {
        NetData.domainWarBattleResult.Set(MapID, team, winner, gold, draw);
        ReadDeeds(all, NetData.domainWarContributeInfoList);
        // IsDraw is read from the result that was set above, so Set has to run first. The player's
        // own victory is tested before a draw.
        string key = winner == team ? "msg_domain_state_win"
            : NetData.domainWarBattleResult.IsDraw ? "msg_domain_state_draw"
            : "msg_domain_state_defeat";
        TeamBattleEnded.Raise((false, winner == team, CLocalization.Format(key, CGameUtility.GetDomainTeamName(team))));
    }

    [Answer(Protocol.SC_ZONE_GUARD_STONE_HP_NOTI)]
    private void sc_zone_guard_stone_hp_noti(uint unused, uint unused2, int team, int most, int now)
    {
        bool ours = CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.m_nTeam == team;
        // Rounds up to the next step: 65 percent gives 70, 30 gives 30, and 71 gives null, which
        // means no announcement. The arms are tried from top to bottom, so they must stay in
        // rising order.
        int? step = HealthLeft(most, now) switch { 0 => 0, <= 10 => 10, <= 30 => 30, <= 50 => 50, <= 70 => 70, _ => null };
        if (step != null)
        {
            // For another team the step is part of the text's key, as in msg_domain_hp_state_30.
            // For the player's own stone it is filled into one common text, except at 0, which has
            // a text of its own.
            Announce(!ours ? CLocalization.Format($"msg_domain_hp_state_{step}", CGameUtility.GetDomainTeamName(team))
                : step == 0 ? CLocalization.GetValue("msg_domain_our_stone_0") : CLocalization.Format("msg_domain_our_stone", step));
        }
    }

    [Answer(Protocol.SC_ZONE_NPC_ACTION_HP_NOTI)]
    private void sc_zone_npc_action_hp_noti(uint unused, uint place, int unused2, int most, int now)
    {
        // The first matching arm wins, so the limits have to rise: 45 percent gives shotdown2, and
        // anything up to 10, including 0, gives shotdown4.
        string? key = HealthLeft(most, now) switch
        {
            <= 10 => "Msg_OwguardTower_shotdown4",
            <= 30 => "Msg_OwguardTower_shotdown3",
            <= 50 => "Msg_OwguardTower_shotdown2",
            <= 70 => "Msg_OwguardTower_shotdown1",
            _ => null,
        };
        if (key != null && CMapManager.HasInstance)
        {
            // If the place isn't found, the index becomes 0. An index without a row leaves the
            // name empty, but the announcement is still made.
            uint tower = CMapManager.s_Instance.FindNpcAction(place)?.m_npcProperties.m_nDBIndex ?? 0;
            string name = CGameTable.NpcActionData.TryGet(tower, out var row) ? row.Name : "";
            Announce(CLocalization.Format(key, CMapManager.s_Instance.MapData.Name, name));
        }
    }

    [Answer(Protocol.SC_ZONE_PLAYER_CASTLE_MASTER_CHANGE_ACK)]
    private void sc_zone_player_castle_master_change_ack(uint id, byte master)
    {
        if (id == NetData.MyPlayerID)
        {
            NetData.m_MyPlayer.m_byHaveCastleMaster = master;
        }
        // The player's figure on the map has data of its own besides NetData.m_MyPlayer. If the
        // figure or its data is absent, this part is skipped.
        if (CResManager.s_Instance.FindPlayer(id) is { EnterPlayer.PlayerData: { } data } player)
        {
            data.m_byHaveCastleMaster = master;
            player.CreateTeamBattleHud();
        }
    }

    private static void ReadDeeds<T>(List<T> all, List<T> rows) where T : TeamBattleRow, IWireRecord, new()
    {
        // Refills the existing list, so whoever holds it sees the new rows. The two lists must be
        // different objects, or Clear would empty the source as well.
        rows.Clear();
        rows.AddRange(all);
        rows.Sort(TeamBattleRow.BestFirst);
    }

    /// <summary>The remaining health in percent; 100 for objects without health.</summary>
    private static int HealthLeft(int most, int now)
    {
        // Multiplies as long, because an int would overflow from about 21.5 million health. The
        // division rounds down: 699 of 1000 gives 69. The 100 for objects without health lies
        // above all steps, so they are never announced.
        return most > 0 ? (int)(now * 100L / most) : 100;
    }
}
