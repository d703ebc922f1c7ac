/*
 * Follows the war for a castle from its schedule to entry, score, repairs and the change of sides.
 * Each schedule goes through PlanSiege, which sets the clock, publishes the plan and ends a
 * mercenary's contract once the war is over. To enter, the client asks the server; a success leads
 * to MayEnterSiege, which uses the state of the battle and the mercenary flags to go at once, ask
 * the player, or wait for a late entry. Those flags live in the two managers in NetData and are
 * cleared at several points, so that one call to the war isn't used twice.
 */
using static Tiv.CNetData;
using static Tiv.ETeamBattleState;
using static Tiv.Protocol.ErrorCode;

namespace Tiv;

/// <summary>The war for a castle: its schedule, how to enter, and repairs during it.</summary>
internal sealed partial class CNetHandler
{
    public Signal<ESiegeWarNews> SiegeWarTold { get; } = new();

    public enum ESiegeWarNews
    {
        /// <summary>The player may enter later than others; a box counts down.</summary>
        LateEntry,

        /// <summary>The player can return to the war on the other side.</summary>
        ComeBack,

        /// <summary>The player's guild doesn't take part, but others hire mercenaries.</summary>
        Mercenaries,
    }

    /// <summary>Raised with a message when a team has taken the castle.</summary>
    public Signal<string> SidesChanged { get; } = new();

    /// <summary>Raised with the objects that can be repaired, the time of the next repair, and the server's time.</summary>
    public Signal<(List<SiegeWarEquipInfo> Objects, long Until, long Now)> SiegeRepairs { get; } = new();

    /// <summary>The same list, updated while the window is open.</summary>
    public Signal<(List<SiegeWarEquipInfo> Objects, long Until, long Now)> SiegeRepairsAgain { get; } = new();
    public Signal<SiegeRepair> SiegeRepaired { get; } = new();

    /// <summary>
    /// Carries the last repair, the server's time, the type and place of the object, and the count,
    /// just as they were sent.
    /// </summary>
    public readonly record struct SiegeRepair(long Last, long Now, int Type, int Place, int Count);

    /// <param name="quietly">True to learn whether the player may enter, false to go there.</param>
    public void cs_guild_siegewarfare_can_enter_req(bool quietly = false) =>
        Ask(CS_GUILD_SIEGEWARFARE_CAN_ENTER_REQ(NetData.MyPlayerID, (uint)(int)NetData.m_GuildMyData.m_nGuildUID), about: quietly);

    /// <param name="again">True if the list is open already.</param>
    public void cs_guild_siegewarfare_obj_regen_list_req(bool again = false) =>
        Ask(CS_GUILD_SIEGEWARFARE_OBJ_REGEN_LIST_REQ(NetData.MyPlayerID), about: again);
    public void cs_guild_siegewarfare_obj_regen_req(int type, int place) =>
        Send(CS_GUILD_SIEGEWARFARE_OBJ_REGEN_REQ(NetData.MyPlayerID, type, (uint)place));

    [Answer(Protocol.SC_GUILD_SIEGEWARFARE_TIME_ACK)]
    private void sc_guild_siegewarfare_time_ack(CSiegeWarJoinInfo plan) => PlanSiege(plan);

    [Answer(Protocol.SC_GUILD_SIEGEWARFARE_CHANGEEND_TIME_ACK)]
    private void sc_guild_siegewarfare_war_changeend_time_ack(CSiegeWarJoinInfo plan, long start, long end)
    {
        (plan.m_lSiegeWarfareChangeStartTime, plan.m_lSiegeWarfareChangeEndTime) = (start, end);
        // The times for changing sides are filled in first, because PlanSiege publishes the plan
        // to its observers.
        PlanSiege(plan);
    }

    /// <summary>Takes over the schedule, with the server's time if it was sent.</summary>
    private void PlanSiege(CSiegeWarJoinInfo plan)
    {
        // The clock comes first, since EndContract compares the end of the war with the server's
        // time.
        GameTimer.HearServerTime(plan.Told);
        NetData.m_SiegeWarJoinInfo.OnNext(plan);
        EndContract(plan);
    }

    /// <summary>Ends the player's contract as a mercenary when the war is over. Players still on the map see the result first.</summary>
    private void EndContract(CSiegeWarJoinInfo plan)
    {
        // A war that ends at this very second counts as over. On the war's map nothing is cleared,
        // so the contract lasts until a schedule arrives elsewhere.
        if (plan.m_nSiegeWarEndTime <= GameTimer.GetServerTime() && !CMapManager.IsSiegeWarMap)
        {
            NetData.SiegeWarMercenarySoldierManager.IsMercenary = false;
            ForgetSiege();
        }
    }

    /// <summary>
    /// Clears the call to the war and the wish to return, but not the contract itself: EndContract
    /// ends that separately, and a refused entry leaves it alone.
    /// </summary>
    private void ForgetSiege()
    {
        CSiegeWarMercenarySoldierManager hired = NetData.SiegeWarMercenarySoldierManager;
        hired.MercenaryMoveSiegeWarMap = 0;
        hired.IsFirstSiegeMapJoin = false;
        NetData.SiegeWarManager.m_bSiegeWarReJoin = false;
    }

    [Answer(Protocol.SC_GUILD_SIEGEWARFARE_CAN_ENTER_ACK)]
    private void sc_guild_siegewarfare_can_enter_ack(int unused, int unused2, uint map, Protocol.ErrorCode result, long since)
    {
        // A quiet question only stores the result and shows nothing. An answer nobody asked for
        // fails the first test and is handled aloud.
        if (WasAsked && Asked<bool>())
        {
            // Map 0 means that the player can't enter.
            NetData.SiegeWarManager.m_nMapindex = result == ERR_SUCCESS ? map : 0;
            NetData.SiegeWarManager.m_lSiegeChangeAtkDefStartTime = since;
            return;
        }
        if (result is ERR_NO_GUILD or ERR_SIEGEWARFARE_NO_JOIN_GUILD or ERR_SIEGEWARFARE_ALREDY_END)
        {
            ForgetSiege(); // otherwise it would be asked again on each map
        }
        switch (result)
        {
            case 0:
                NetData.SiegeWarManager.m_nMapindex = map;
                NetData.SiegeWarManager.m_lSiegeChangeAtkDefStartTime = since;
                MayEnterSiege(map);
                break;
            case ERR_NO_GUILD or ERR_SIEGEWARFARE_NO_JOIN_GUILD:
                // The lack of a participating guild isn't shown as an error. The player is asked
                // about mercenaries instead, and agreeing raises the news.
                AskPlayer(CLocalization.GetValue("Text_AskMercenarySoldierJoinUs"),
                    SiegeGoesOn, () => SiegeWarTold.Raise(ESiegeWarNews.Mercenaries));
                break;
            case ERR_SIEGEWARFARE_NO_OPEN_TIME or ERR_SIEGEWARFARE_OVER_GUILD_MEMBER_COUNT or ERR_SIEGEWARFARE_ALREDY_END:
                // The name of the error code is itself the key of the text, so renaming one of
                // these codes would lose its message.
                CNotice.Refuse(CLocalization.GetValue(result.ToString()));
                break;
            default:
                ServerErrorCode(result);
                break;
        }
    }

    private void MayEnterSiege(uint map)
    {
        CSiegeWarManager war = NetData.SiegeWarManager;
        CSiegeWarMercenarySoldierManager hired = NetData.SiegeWarMercenarySoldierManager;
        // A player who may return and wasn't called as a mercenary gets the offer to come back,
        // whatever the state of the battle.
        if (war.m_bSiegeWarReJoin && hired.MercenaryMoveSiegeWarMap == 0)
        {
            SiegeWarTold.Raise(ESiegeWarNews.ComeBack);
            return;
        }
        // A map other than 0 means that the mercenary was called to the war.
        bool called = hired.MercenaryMoveSiegeWarMap != 0;
        switch (war.ETeamBattleState)
        {
            // A mercenary's first trip after a call needs no question. The flags are cleared
            // before the journey, so that the next entry asks again.
            case E_TEAM_BATTLE_WAIT or E_TEAM_BATTLE_PLAY when hired.IsMercenary
                && called && hired.IsFirstSiegeMapJoin && !war.m_bSiegeWarReJoin:
                (hired.MercenaryMoveSiegeWarMap, hired.IsFirstSiegeMapJoin) = (0, false);
                JoinSiege(map);
                break;
            case E_TEAM_BATTLE_WAIT or E_TEAM_BATTLE_PLAY:
                // The call is used up even if the player declines.
                hired.MercenaryMoveSiegeWarMap = 0;
                // The last action runs after either answer and clears both flags; on agreement
                // JoinSiege runs before it.
                AskPlayer(Leaving.Tell(CLocalization.GetValue("Text_SiegeWarAskMoveSiegeWarBattle"), to: 0),
                    SiegeGoesOn, () => JoinSiege(map), () => war.m_bSiegeWarReJoin = hired.IsFirstSiegeMapJoin = false);
                break;
            // Must stay above the plain case for the same state, which would otherwise take called
            // mercenaries too and ask them.
            case E_TEAM_BATTLE_DELAY when called:
                (hired.MercenaryMoveSiegeWarMap, hired.IsFirstSiegeMapJoin) = (0, false);
                EnterSiegeLate();
                break;
            case E_TEAM_BATTLE_DELAY:
                AskPlayer(Leaving.Tell(CLocalization.GetValue("Text_SiegeWarAskMoveSiegeWarBattle"), to: 0), SiegeGoesOn, EnterSiegeLate);
                break;
            // There is no default, so an entry in a state not listed here does nothing.
            case E_TEAM_BATTLE_NONE:
                CNotice.Refuse(CLocalization.GetValue("Text_SiegeWarNotParticipationGuild"));
                break;
        }
    }

    private void EnterSiegeLate()
    {
        // Without a schedule there is nothing to wait for, and no news is raised.
        if (NetData.m_SiegeWarJoinInfo.Value is { } plan)
        {
            // Marked before the news, so that the listener finds the plan already set to a late
            // entry.
            plan.m_bSiegeWarMapDelayJoin = true;
            SiegeWarTold.Raise(ESiegeWarNews.LateEntry);
        }
    }

    /// <summary>Goes to the war, unless the character has fallen.</summary>
    private void JoinSiege(uint map)
    {
        if (CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.IsAlive)
        {
            JoinTeamBattle(map, CGameTable.MapDataBattle.IsKey(map));
        }
    }

    [Answer(Protocol.SC_SIEGEWARFARE_WAR_KILLDEAD_CNT_ACK)]
    private void sc_siegewarfare_war_killdead_cnt_ack(uint player, int kills, int assists, int deaths)
    {
        // The board holds only the player's own figures, so those of others are ignored.
        if (player == NetData.MyPlayerID)
        {
            NetData.m_cSiegeWarBoardProperty.Set(kills, assists, deaths);
            TeamBattleFigures.Raise();
        }
    }

    /// <summary>
    /// A list asked for with the window open goes to SiegeRepairsAgain. The first one, and one that
    /// wasn't asked for, goes to SiegeRepairs.
    /// </summary>
    [Answer(Protocol.SC_GUILD_SIEGEWARFARE_OBJ_REGEN_LIST_ACK)]
    private void sc_guild_siegewarfare_obj_regen_list_ack(int unused, long until, long now, List<SiegeWarEquipInfo> siegeWarEquips)
    {
        (WasAsked && Asked<bool>() ? SiegeRepairsAgain : SiegeRepairs).Raise((siegeWarEquips, until, now));
    }

    [Answer(Protocol.SC_GUILD_SIEGEWARFARE_OBJ_REGEN_ACK)]
    private void sc_guild_siegewarfare_obj_regen_ack(uint player, long last,
        long now, int type, int place, Protocol.ErrorCode result, int count)
    {
        // A failure is told whoever it concerns; the signal is only for the player's own
        // successful repair.
        if (!TellFailure(result) && player == NetData.MyPlayerID)
        {
            SiegeRepaired.Raise(new SiegeRepair(last, now, type, place, count));
        }
    }

    [Answer(Protocol.SC_GUILD_SIEGEWARFARE_CHANGE_DEFATK_ACK)]
    private void sc_guild_siegewarfare_change_defatk_ack(int unused, int team)
    {
        // Without a character the sides count as changed.
        bool same = CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.m_nTeam == team;
        // Set whether or not the side changed. It later makes MayEnterSiege offer the way back,
        // unless the player was called as a mercenary.
        NetData.SiegeWarManager.m_bSiegeWarReJoin = true;
        string key = same ? "msg_siegewar_state_kept" : "msg_siegewar_state_change";
        SidesChanged.Raise(CLocalization.Format(key, CGameUtility.SideName(team)));
    }

    [Answer(Protocol.SC_GUILD_SIEGEWARFARE_MASTER_LIST_ACK)]
    private void sc_guild_siegewarfare_master_list_ack(List<(int Kind, uint Unused, uint Player)> masters)
    {
        Dictionary<uint, int> lords = NetData.SiegeWarManager.m_dicGuildMaster;
        // Copied, because Keys is a live view that would be empty after Clear.
        uint[] before = [.. lords.Keys];
        lords.Clear();
        masters.ForEach(entry => lords[entry.Player] = entry.Kind);
        // Goes through old and new lords, so that those who lost the title are updated too. With 4
        // and 9 before and 9 and 12 now, the players 4, 9 and 12 are refreshed, each once.
        foreach (uint player in before.Union(lords.Keys))
        {
            CResManager.s_Instance.FindPlayer(player)?.ShowLordMark();
        }
    }

    [Answer(Protocol.SC_GUILD_SIEGEWARFARE_ENTER_FAIL_NOTI)]
    private void sc_guild_siegewarfare_enter_fail_noti(int unused, Protocol.ErrorCode result)
    {
        TellFailure(result);
    }

    /// <summary>
    /// Handed to the boxes as a function, so it gives the state at the time it is called, not when
    /// the question was asked.
    /// </summary>
    private bool SiegeGoesOn() => NetData.SiegeWarManager.IsStillOn;

    /// <summary>
    /// Raises the question as a box with OK and Cancel. Agreeing runs the first action; the
    /// optional second one runs after any answer, which suits clearing flags.
    /// </summary>
    private void AskPlayer(string question, Func<bool> reason, Action yes, Action? either = null) =>
        Boxed.Raise(new ServerBox(question, Buttons: EServerBox.OkCancel, Reason: reason, Answered: agreed =>
        {
            if (agreed)
            {
                yes();
            }
            either?.Invoke();
        }));
}
