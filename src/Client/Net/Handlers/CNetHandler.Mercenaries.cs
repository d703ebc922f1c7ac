/*
 * Handles hiring for a castle war from both sides. For a guild, the answers edit the list of
 * applicants and mercenaries in NetData. For a player, they change the state of an application and
 * the flags in SiegeWarMercenarySoldierManager. MercenariesTold then says which part is new.
 * Requests about one person carry a Mercenary along, which the answer reads back with Asked to
 * learn the name, or whom a failed request was about. An approved player is also asked whether to
 * travel to the castle, at once or on arrival if a map is loading.
 */
using static Tiv.CNetData;
using static Tiv.CNetData.CSiegeWarRecruitment.E_ApplyState;

namespace Tiv;

/// <summary>Mercenaries in the war for a castle: the guild hires some, or the player is hired.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>The player whom a request is about, with the name shown in the list.</summary>
    private sealed record Mercenary(int Player, string Name);

    public Signal<EMercenaryNews> MercenariesTold { get; } = new();

    public enum EMercenaryNews
    {
        /// <summary>Guilds that hire mercenaries, or the result of the player's application.</summary>
        Guilds,

        /// <summary>The guild's applicants and mercenaries, as requested by its master.</summary>
        Listed,

        /// <summary>The applicants or mercenaries have changed.</summary>
        People,
        Terms,
        Rewards,
    }

    public void cs_siege_mercenary_recruit_list_req(int castle) => Ask(CS_SIEGE_MERCENARY_RECRUIT_LIST_REQ((uint)castle));

    /// <param name="opens">True if the player wants to open the window, false if it is only updated.</param>
    public void cs_siege_mercenary_list_req(int castle, bool opens) =>
        Ask(CS_SIEGE_MERCENARY_LIST_REQ((uint)castle), about: opens);

    public void cs_siege_mercenary_recruit_setting_req(int castle) => Send(CS_SIEGE_MERCENARY_RECRUIT_SETTING_REQ((uint)castle));
    public void cs_siege_mercenary_recruit_end_req(int castle) => Send(CS_SIEGE_MERCENARY_RECRUIT_END_REQ((uint)castle));
    /// <summary>
    /// The answer brings only the player's number, so the name for the message travels with the
    /// request. The same holds for approving, cancelling and banishing.
    /// </summary>
    public void cs_siege_mercenary_reject_req(int castle, int player, string name) =>
        Send(CS_SIEGE_MERCENARY_REJECT_REQ((uint)castle, (uint)player), about: new Mercenary(player, name));
    public void cs_siege_mercenary_apporval_req(int castle, int player, string name) =>
        Send(CS_SIEGE_MERCENARY_APPORVAL_REQ((uint)castle, (uint)player), about: new Mercenary(player, name));
    public void cs_siege_mercenary_cancel_req(int castle, int player, string name) =>
        Send(CS_SIEGE_MERCENARY_CANCEL_REQ((uint)castle, (uint)player), about: new Mercenary(player, name));
    public void cs_siege_mercenary_banish_req(int castle, int player, string name) =>
        Send(CS_SIEGE_MERCENARY_BANISH_REQ((uint)castle, (uint)player), about: new Mercenary(player, name));
    public void cs_siege_mercenary_apply_req(int castle, int guild) => Send(CS_SIEGE_MERCENARY_APPLY_REQ((uint)castle, (uint)guild));
    public void cs_siege_mercenary_apply_cancel_req(int castle, int guild) =>
        Send(CS_SIEGE_MERCENARY_APPLY_CANCEL_REQ((uint)castle, (uint)guild));
    public void cs_siege_mercenary_leave_req(int castle, int guild) => Send(CS_SIEGE_MERCENARY_LEAVE_REQ((uint)castle, (uint)guild));
    public void cs_siege_mercenary_contribution_list_req(int castle, int guild) =>
        Ask(CS_SIEGE_MERCENARY_CONTRIBUTION_LIST_REQ((uint)castle, (uint)guild));

    public void cs_siege_mercenary_recruit_req(CSiegeWarMercenaryRecruitmentSetting terms) =>
        Send(CS_SIEGE_MERCENARY_RECRUIT_REQ((uint)terms.m_nMap, terms.m_blRecruitment, terms.m_byRecruitmentCnt,
            (byte)terms.m_eRecruitmentType, terms.m_nJoinReward, terms.m_nVictoryReward));

    [Answer(Protocol.SC_SIEGE_MERCENARY_RECRUIT_LIST_ACK)]
    private void sc_siege_mercenary_recruit_list_ack(CSiegeWarMercenaryRecruitmentInfo hiring)
    {
        CSiegeWarMercenaryRecruitmentInfo guilds = NetData.SiegeWarMercenaryRecruitmentInfo = hiring;
        if (guilds.nRet != 0)
        {
            ServerErrorCode(guilds.nRet);
            return;
        }
        // The same object is kept here by castle and in SiegeWarMercenaryRecruitmentInfo as the
        // latest list. SetApplication changes entries of the latest one, while
        // sc_siege_mercenary_leave_noti looks up its castle here.
        NetData.DicSiegeWarMercenaryRecruitmentInfo[guilds.m_nSiegeWarMapIdx] = guilds;
        MercenariesTold.Raise(EMercenaryNews.Guilds);
    }

    [Answer(Protocol.SC_SIEGE_MERCENARY_LIST_ACK)]
    private void sc_siege_mercenary_list_ack(int unused, Protocol.ErrorCode result, CSiegeWarMercenaryList people)
    {
        if (!TellFailure(result))
        {
            NetData.SiegeWarMercenaryList = people;
            // The flag given to cs_siege_mercenary_list_req comes back here: true tells the
            // listeners that the window was asked for, false that only its content is new.
            MercenariesTold.Raise(Asked<bool>() ? EMercenaryNews.Listed : EMercenaryNews.People);
        }
    }

    [Answer(Protocol.SC_SIEGE_MERCENARY_RECRUIT_SETTING_ACK)]
    private void sc_siege_mercenary_recruit_setting_ack(int unused, Protocol.ErrorCode result, CSiegeWarMercenaryRecruitmentSetting terms)
    {
        if (!TellFailure(result))
        {
            NetData.SiegeWarMercenaryRecruitmentSetting = terms;
            MercenariesTold.Raise(EMercenaryNews.Terms);
        }
    }

    [Answer(Protocol.SC_SIEGE_MERCENARY_RECRUIT_ACK)]
    private void sc_siege_mercenary_recruit_ack(int unused, Protocol.ErrorCode result)
    {
        if (!TellFailure(result))
        {
            CNotice.Log(CLocalization.GetValue("Text_Success_Mercenary_Recruitment"));
        }
    }

    /// <summary>
    /// TellFailure does the whole work, with the attribute naming the text for success; the stored
    /// terms are not touched.
    /// </summary>
    [Answer(Protocol.SC_SIEGE_MERCENARY_RECRUIT_END_ACK, Done = "ERR_MERC_RECRUIT_END")]
    private void sc_siege_mercenary_recruit_end_ack(int unused, Protocol.ErrorCode result) => TellFailure(result);

    /// <summary>The result of refusing an applicant. If that fails, the applicant is no longer there.</summary>
    [Answer(Protocol.SC_SIEGE_MERCENARY_REJECT_ACK)]
    private void sc_siege_mercenary_reject_ack(int unused, Protocol.ErrorCode result, int unused2, int unused3, int player)
    {
        bool done = !TellFailure(result);
        // On success the number comes from the answer, on failure from the request, since the
        // applicant is taken off the list either way. Without a remembered request it is 0.
        NetData.SiegeWarMercenaryList.RemoveApplicant(done ? player : Asked<Mercenary>()?.Player ?? 0);
        TellPeople(done, "Text_SuccessMercenaryRefuse");
    }

    [Answer(Protocol.SC_SIEGE_MERCENARY_APPORVAL_ACK)]
    private void sc_siege_mercenary_apporval_ack(int unused, Protocol.ErrorCode result, int unused2, int unused3, int player)
    {
        bool done = !TellFailure(result);
        if (done)
        {
            NetData.SiegeWarMercenaryList.AddEmployement(player);
        }
        else
        {
            // A failed approval also removes the applicant, found through the request, so the list
            // no longer offers someone who cannot be hired.
            NetData.SiegeWarMercenaryList.RemoveApplicant(Asked<Mercenary>()?.Player ?? 0);
        }
        // Called in both cases because the list has changed in both; the success text is logged
        // only if done is true.
        TellPeople(done, "Text_SuccessMercenaryEmploye");
    }

    [Answer(Protocol.SC_SIEGE_MERCENARY_CANCEL_ACK)]
    private void sc_siege_mercenary_cancel_ack(int unused, Protocol.ErrorCode result, int unused2, int unused3, int player) =>
        Dismissed(result, player, "Text_SuccessMercenaryUnRegister");

    [Answer(Protocol.SC_SIEGE_MERCENARY_BANISH_ACK)]
    private void sc_siege_mercenary_banish_ack(int unused, Protocol.ErrorCode result, int unused2, int unused3, int player) =>
        Dismissed(result, player, "Text_SuccessMercenaryKickOut");

    private void Dismissed(Protocol.ErrorCode result, int player, string text)
    {
        // Unlike a failed refusal or approval, a failure here leaves the list as it is and raises
        // nothing.
        if (!TellFailure(result))
        {
            NetData.SiegeWarMercenaryList.RemoveEmployement(player);
            TellPeople(done: true, text);
        }
    }

    private void TellPeople(bool done, string text)
    {
        if (done)
        {
            CNotice.Log(CLocalization.Format(text, Asked<Mercenary>()?.Name));
        }
        MercenariesTold.Raise(EMercenaryNews.People);
    }

    [Answer(Protocol.SC_SIEGE_MERCENARY_CONTRIBUTION_LIST_ACK)]
    private void sc_siege_mercenary_contribution_list_ack(int unused,
        Protocol.ErrorCode result, int page, List<CSiegeWarMercenaryContributionReward> part)
    {
        // TakePage is not called for a failed answer, and the news is raised only when it returns
        // true, not for each page.
        if (!TellFailure(result) && TakePage(NetData.ListSiegeWarMercenaryContributonReward, part, page))
        {
            MercenariesTold.Raise(EMercenaryNews.Rewards);
        }
    }

    [Answer(Protocol.SC_SIEGE_MERCENARY_APPLY_ACK)]
    private void sc_siege_mercenary_apply_ack(int unused, Protocol.ErrorCode result, int unused2, uint guild) =>
        Applied(result, guild, e_Request_Execute);

    [Answer(Protocol.SC_SIEGE_MERCENARY_APPLY_CANCEL_ACK)]
    private void sc_siege_mercenary_apply_cancel_ack(int unused, Protocol.ErrorCode result, int unused2, uint guild) =>
        Applied(result, guild, e_Request_Mercneary_Apply_Cancel);

    private void Applied(Protocol.ErrorCode result, uint guild, CSiegeWarRecruitment.E_ApplyState state)
    {
        // A refused request leaves the application in its old state.
        if (!TellFailure(result))
        {
            SetApplication(guild, state);
        }
    }

    [Answer(Protocol.SC_SIEGE_MERCENARY_LEAVE_ACK)]
    private void sc_siege_mercenary_leave_ack(int unused, Protocol.ErrorCode result, int castle, uint guild, byte unused2)
    {
        if (!TellFailure(result))
        {
            // Only the player's own flag changes here. The state shown in the list of guilds is
            // set by sc_siege_mercenary_leave_noti.
            NetData.SiegeWarMercenarySoldierManager.IsMercenary = false;
        }
    }

    [Answer(Protocol.SC_SIEGE_MERCENARY_LEAVE_NOTI)]
    private void sc_siege_mercenary_leave_noti(int unused, int castle, uint guild, int player, ushort unused2)
    {
        // Without a stored list for this castle it cannot be told which side the player is on, so
        // the notice is dropped.
        if (NetData.DicSiegeWarMercenaryRecruitmentInfo.GetValueOrDefault(castle) is not { } guilds)
        {
            return;
        }
        // If the own guild is among those hiring, the notice is about one of its mercenaries, who
        // is taken off the list. Otherwise it is about an application to the guild named in the
        // notice.
        if (guilds.m_listSiegeWarRecruitment.Exists(entry => entry.m_nGuildUID == NetData.m_GuildMyData.m_nGuildUID))
        {
            NetData.SiegeWarMercenaryList.RemoveEmployement(player);
            MercenariesTold.Raise(EMercenaryNews.People);
        }
        else
        {
            SetApplication(guild, e_Request_Mercenary_Leave);
        }
    }

    [Answer(Protocol.SC_SIEGE_MERCENARY_REJECT_NOTI)]
    private void sc_siege_mercenary_reject_noti(int unused, int unused2, int unused3, byte team)
    {
        TellSide("Text_NotiMercenaryRefuse", team);
    }

    [Answer(Protocol.SC_SIEGE_MERCENARY_APPROVE_NOTI)]
    private void sc_siege_mercenary_approve_noti(int unused, uint castle, uint guild, ushort unused2)
    {
        CSiegeWarMercenarySoldierManager hired = NetData.SiegeWarMercenarySoldierManager;
        hired.IsMercenary = true;
        if (!NetData.SiegeWarManager.m_bSiegeWarReJoin) // a player who changes sides is already on the way back
        {
            // Stored before the question, because AskToCastle reads the target from here, and so
            // that it is still known after loading.
            hired.MercenaryMoveSiegeWarMap = castle;
            if (Journey is not Journey.Loading) // otherwise this is asked on arrival
            {
                AskToCastle();
            }
        }
        // Done in each case, even if the player is not asked to travel, so that the list of guilds
        // shows the approval.
        SetApplication(guild, e_Request_Complete);
    }

    /// <summary>Asks whether the player wants to go to the castle now.</summary>
    private void AskToCastle()
    {
        CSiegeWarMercenarySoldierManager hired = NetData.SiegeWarMercenarySoldierManager;
        uint map = hired.MercenaryMoveSiegeWarMap;
        // 0 means that no journey is waiting, either because none was offered or because the
        // player declined it.
        if (map == 0)
        {
            return;
        }
        string name = CGameTable.MapData.TryGet(map, out var row) ? row.Name : "";
        // The last argument is a condition that can be checked again later: the question only
        // makes sense while the player is still a mercenary and the war goes on.
        Boxed.Raise(new ServerBox(Leaving.Tell(CLocalization.Format("Text_AskMoveMapSiegeWar", name), map),
            CLocalization.GetValue("Text_SiegeWarTapsMS"), EServerBox.OkCancel, agreed =>
        {
            hired.IsFirstSiegeMapJoin = agreed;
            if (agreed)
            {
                // Agreeing only asks the server whether the player may enter. The target map is
                // kept for that, while declining sets it to 0, so that AskToCastle does not ask
                // again.
                cs_guild_siegewarfare_can_enter_req();
            }
            else
            {
                hired.MercenaryMoveSiegeWarMap = 0;
            }
        }, () => hired.IsMercenary && SiegeGoesOn()));
    }

    [Answer(Protocol.SC_SIEGE_MERCENARY_CANCEL_NOTI)]
    private void sc_siege_mercenary_cancel_noti(int unused, int unused2, int unused3, int team)
    {
        // True only if the notice came during the war. The flag then marks that the message is
        // still to be shown, and which of the two flags is set tells cancelled from banished.
        NetData.SiegeWarMercenarySoldierManager.IsSiegeMapExecuteUnRegsiter = SentAway("Text_NotiMercenaryUnRegister", team);
    }

    [Answer(Protocol.SC_SIEGE_MERCENARY_BANISH_NOTI)]
    private void sc_siege_mercenary_banish_noti(int unused, int unused2, int unused3, int team)
    {
        NetData.SiegeWarMercenarySoldierManager.IsSiegeMapExecuteKickOut = SentAway("Text_NotiMercenaryKickOut", team);
    }

    /// <summary>Ends the player's service as a mercenary. True during the war: the player is then told on leaving.</summary>
    private bool SentAway(string text, int team)
    {
        NetData.SiegeWarMercenarySoldierManager.IsMercenary = false;
        // Kept for the message shown later, when this notice and its team number are no longer at
        // hand.
        NetData.SiegeWarMercenarySoldierManager.NotiMessageTeam = team;
        if (!NetData.SiegeWarManager.m_bMapIn)
        {
            TellSide(text, team);
        }
        return NetData.SiegeWarManager.m_bMapIn;
    }

    private void SetApplication(uint guild, CSiegeWarRecruitment.E_ApplyState state)
    {
        // Looks only in the latest list of guilds. If the guild is not in it, nothing changes and
        // no news is raised.
        if (NetData.SiegeWarMercenaryRecruitmentInfo.m_listSiegeWarRecruitment.Find(entry => entry.m_nGuildUID == guild) is { } known)
        {
            known.m_byApplyState = state;
            MercenariesTold.Raise(EMercenaryNews.Guilds);
        }
    }

    /// <summary>
    /// AttackerName turns the team into a name: 3 reads Text_siegewarfare_Team3, while 1 or 5 gives
    /// an empty name within the text.
    /// </summary>
    private static void TellSide(string text, int team) => CNotice.Show(CLocalization.Format(text, AttackerName(team)));

    /// <summary>The name of an attacking team; these have the numbers 2 to 4.</summary>
    public static string AttackerName(int team) => team is >= 2 and <= 4 ? CLocalization.GetValue($"Text_siegewarfare_Team{team}") : "";
}
