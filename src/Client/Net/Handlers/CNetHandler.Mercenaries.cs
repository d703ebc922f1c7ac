using static Tiv.CNetData;
using static Tiv.CNetData.CSiegeWarRecruitment.E_ApplyState;

namespace Tiv;

/// <summary>Fighters for hire in the war for a castle: my guild hires, or the player is hired.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>Whom a request is about, with the name that the list shows.</summary>
    private sealed record Mercenary(int Player, string Name);

    public Signal<EMercenaryNews> MercenariesTold { get; } = new();

    public enum EMercenaryNews
    {
        /// <summary>Which guilds hire, or what became of my application.</summary>
        Guilds,

        /// <summary>Who applied to my guild, and who was taken: asked for by the master.</summary>
        Listed,

        /// <summary>Something has changed about them.</summary>
        People,
        Terms,
        Rewards,
    }

    public void cs_siege_mercenary_recruit_list_req(int castle) => Ask(Protocol.CS_SIEGE_MERCENARY_RECRUIT_LIST_REQ, castle);

    /// <param name="opens">The player wants to see them; otherwise what is shown is renewed.</param>
    public void cs_siege_mercenary_list_req(int castle, bool opens) => Ask(Protocol.CS_SIEGE_MERCENARY_LIST_REQ, castle, about: opens);

    public void cs_siege_mercenary_recruit_setting_req(int castle) => Send(Protocol.CS_SIEGE_MERCENARY_RECRUIT_SETTING_REQ, castle);
    public void cs_siege_mercenary_recruit_end_req(int castle) => Send(Protocol.CS_SIEGE_MERCENARY_RECRUIT_END_REQ, castle);
    public void cs_siege_mercenary_reject_req(int castle, int player, string name) => SendAboutMercenary(Protocol.CS_SIEGE_MERCENARY_REJECT_REQ, castle, player, name);
    public void cs_siege_mercenary_apporval_req(int castle, int player, string name) => SendAboutMercenary(Protocol.CS_SIEGE_MERCENARY_APPORVAL_REQ, castle, player, name);
    public void cs_siege_mercenary_cancel_req(int castle, int player, string name) => SendAboutMercenary(Protocol.CS_SIEGE_MERCENARY_CANCEL_REQ, castle, player, name);
    public void cs_siege_mercenary_banish_req(int castle, int player, string name) => SendAboutMercenary(Protocol.CS_SIEGE_MERCENARY_BANISH_REQ, castle, player, name);
    public void cs_siege_mercenary_apply_req(int castle, int guild) => SendNumbers(Protocol.CS_SIEGE_MERCENARY_APPLY_REQ, castle, guild);
    public void cs_siege_mercenary_apply_cancel_req(int castle, int guild) => SendNumbers(Protocol.CS_SIEGE_MERCENARY_APPLY_CANCEL_REQ, castle, guild);
    public void cs_siege_mercenary_leave_req(int castle, int guild) => SendNumbers(Protocol.CS_SIEGE_MERCENARY_LEAVE_REQ, castle, guild);
    public void cs_siege_mercenary_contribution_list_req(int castle, int guild) => Ask(Numbers(Protocol.CS_SIEGE_MERCENARY_CONTRIBUTION_LIST_REQ, castle, guild));

    public void cs_siege_mercenary_recruit_req(CSiegeWarMercenaryRecruitmentSetting terms)
    {
        CNetMsg msg = FreeSendMsg(Protocol.CS_SIEGE_MERCENARY_RECRUIT_REQ);
        msg.Add(terms.m_nMap);
        msg.Add(terms.m_blRecruitment);
        msg.Add(terms.m_byRecruitmentCnt);
        msg.Add((byte)terms.m_eRecruitmentType);
        msg.Add(terms.m_nJoinReward);
        msg.Add(terms.m_nVictoryReward);
        Send(msg);
    }

    private void SendAboutMercenary(int id, int castle, int player, string name)
    {
        CNetMsg msg = FreeSendMsg(id);
        msg.Add(castle);
        msg.Add(player);
        Send(msg, about: new Mercenary(player, name));
    }

    [Answer(Protocol.SC_SIEGE_MERCENARY_RECRUIT_LIST_ACK)]
    private void sc_siege_mercenary_recruit_list_ack(CNetMsg msg)
    {
        CSiegeWarMercenaryRecruitmentInfo guilds = NetData.SiegeWarMercenaryRecruitmentInfo = msg.Get<CSiegeWarMercenaryRecruitmentInfo>();
        if (guilds.nRet != 0)
        {
            ServerErrorCode(guilds.nRet);
            return;
        }
        NetData.DicSiegeWarMercenaryRecruitmentInfo[guilds.m_nSiegeWarMapIdx] = guilds;
        MercenariesTold.Raise(EMercenaryNews.Guilds);
    }

    [Answer(Protocol.SC_SIEGE_MERCENARY_LIST_ACK)]
    private void sc_siege_mercenary_list_ack(CNetMsg msg)
    {
        if (!TellSecond(msg))
        {
            NetData.SiegeWarMercenaryList.Get(msg);
            MercenariesTold.Raise(Asked<bool>() ? EMercenaryNews.Listed : EMercenaryNews.People);
        }
    }

    [Answer(Protocol.SC_SIEGE_MERCENARY_RECRUIT_SETTING_ACK)]
    private void sc_siege_mercenary_recruit_setting_ack(CNetMsg msg)
    {
        if (!TellSecond(msg))
        {
            NetData.SiegeWarMercenaryRecruitmentSetting = msg.Get<CSiegeWarMercenaryRecruitmentSetting>();
            MercenariesTold.Raise(EMercenaryNews.Terms);
        }
    }

    [Answer(Protocol.SC_SIEGE_MERCENARY_RECRUIT_ACK)]
    private void sc_siege_mercenary_recruit_ack(CNetMsg msg)
    {
        if (!TellSecond(msg))
        {
            CNotice.Log(CLocalization.GetValue("Text_Success_Mercenary_Recruitment"));
        }
    }

    [Answer(Protocol.SC_SIEGE_MERCENARY_RECRUIT_END_ACK, Done = "ERR_MERC_RECRUIT_END")]
    private void sc_siege_mercenary_recruit_end_ack(CNetMsg msg) => TellSecond(msg);

    /// <summary>Whoever can't be refused or taken has gone.</summary>
    [Answer(Protocol.SC_SIEGE_MERCENARY_REJECT_ACK)]
    private void sc_siege_mercenary_reject_ack(CNetMsg msg)
    {
        bool done = !TellSecond(msg);
        NetData.SiegeWarMercenaryList.RemoveApplicant(done ? ThirdNumber(msg) : Asked<Mercenary>()?.Player ?? 0);
        TellPeople(done, "Text_SuccessMercenaryRefuse");
    }

    [Answer(Protocol.SC_SIEGE_MERCENARY_APPORVAL_ACK)]
    private void sc_siege_mercenary_apporval_ack(CNetMsg msg)
    {
        bool done = !TellSecond(msg);
        if (done)
        {
            NetData.SiegeWarMercenaryList.AddEmployement(ThirdNumber(msg));
        }
        else
        {
            NetData.SiegeWarMercenaryList.RemoveApplicant(Asked<Mercenary>()?.Player ?? 0);
        }
        TellPeople(done, "Text_SuccessMercenaryEmploye");
    }

    [Answer(Protocol.SC_SIEGE_MERCENARY_CANCEL_ACK)]
    private void sc_siege_mercenary_cancel_ack(CNetMsg msg) => Dismissed(msg, "Text_SuccessMercenaryUnRegister");

    [Answer(Protocol.SC_SIEGE_MERCENARY_BANISH_ACK)]
    private void sc_siege_mercenary_banish_ack(CNetMsg msg) => Dismissed(msg, "Text_SuccessMercenaryKickOut");

    private void Dismissed(CNetMsg msg, string text)
    {
        if (!TellSecond(msg))
        {
            NetData.SiegeWarMercenaryList.RemoveEmployement(ThirdNumber(msg));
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
    private void sc_siege_mercenary_contribution_list_ack(CNetMsg msg)
    {
        if (TellSecond(msg))
        {
            return;
        }
        bool last = msg.GetInt() == LastPage;
        ReadPage(msg, NetData.ListSiegeWarMercenaryContributonReward, last);
        if (last)
        {
            MercenariesTold.Raise(EMercenaryNews.Rewards);
        }
    }

    [Answer(Protocol.SC_SIEGE_MERCENARY_APPLY_ACK)]
    private void sc_siege_mercenary_apply_ack(CNetMsg msg) => Applied(msg, e_Request_Execute);

    [Answer(Protocol.SC_SIEGE_MERCENARY_APPLY_CANCEL_ACK)]
    private void sc_siege_mercenary_apply_cancel_ack(CNetMsg msg) => Applied(msg, e_Request_Mercneary_Apply_Cancel);

    private void Applied(CNetMsg msg, CSiegeWarRecruitment.E_ApplyState state)
    {
        if (!TellSecond(msg))
        {
            msg.GetInt();
            SetApplication(msg.GetUint(), state);
        }
    }

    [Answer(Protocol.SC_SIEGE_MERCENARY_LEAVE_ACK)]
    private void sc_siege_mercenary_leave_ack(CNetMsg msg)
    {
        if (!TellSecond(msg))
        {
            NetData.SiegeWarMercenarySoldierManager.IsMercenary = false;
        }
    }

    [Answer(Protocol.SC_SIEGE_MERCENARY_LEAVE_NOTI)]
    private void sc_siege_mercenary_leave_noti(CNetMsg msg)
    {
        msg.GetInt();
        (int castle, uint guild, int player) = (msg.GetInt(), msg.GetUint(), msg.GetInt());
        if (NetData.DicSiegeWarMercenaryRecruitmentInfo.GetValueOrDefault(castle) is not { } guilds)
        {
            return;
        }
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
    private void sc_siege_mercenary_reject_noti(CNetMsg msg)
    {
        SkipThree(msg);
        TellSide("Text_NotiMercenaryRefuse", msg.GetByte());
    }

    [Answer(Protocol.SC_SIEGE_MERCENARY_APPROVE_NOTI)]
    private void sc_siege_mercenary_approve_noti(CNetMsg msg)
    {
        msg.GetInt();
        CSiegeWarMercenarySoldierManager hired = NetData.SiegeWarMercenarySoldierManager;
        (uint castle, uint guild) = (msg.GetUint(), msg.GetUint());
        hired.IsMercenary = true;
        if (!NetData.SiegeWarManager.m_bSiegeWarReJoin) // whoever changes sides is on the way back already
        {
            hired.MercenaryMoveSiegeWarMap = castle;
            if (Journey is not Journey.Loading) // then the arrival asks
            {
                AskToCastle();
            }
        }
        SetApplication(guild, e_Request_Complete);
    }

    /// <summary>Asks whether the player will go to the castle now.</summary>
    private void AskToCastle()
    {
        CSiegeWarMercenarySoldierManager hired = NetData.SiegeWarMercenarySoldierManager;
        uint map = hired.MercenaryMoveSiegeWarMap;
        if (map == 0)
        {
            return;
        }
        string name = CGameTable.MapData.TryGet(map, out var row) ? row.Name : "";
        Boxed.Raise(new ServerBox(Leaving.Tell(CLocalization.Format("Text_AskMoveMapSiegeWar", name), map), CLocalization.GetValue("Text_SiegeWarTapsMS"), EServerBox.OkCancel, agreed =>
        {
            hired.IsFirstSiegeMapJoin = agreed;
            if (agreed)
            {
                cs_guild_siegewarfare_can_enter_req();
            }
            else
            {
                hired.MercenaryMoveSiegeWarMap = 0;
            }
        }, () => hired.IsMercenary && SiegeGoesOn()));
    }

    [Answer(Protocol.SC_SIEGE_MERCENARY_CANCEL_NOTI)]
    private void sc_siege_mercenary_cancel_noti(CNetMsg msg)
    {
        SkipThree(msg);
        int team = msg.GetInt();
        NetData.SiegeWarMercenarySoldierManager.IsSiegeMapExecuteUnRegsiter = SentAway("Text_NotiMercenaryUnRegister", team);
    }

    [Answer(Protocol.SC_SIEGE_MERCENARY_BANISH_NOTI)]
    private void sc_siege_mercenary_banish_noti(CNetMsg msg)
    {
        SkipThree(msg);
        int team = msg.GetInt();
        NetData.SiegeWarMercenarySoldierManager.IsSiegeMapExecuteKickOut = SentAway("Text_NotiMercenaryKickOut", team);
    }

    /// <summary>True in the middle of the war: then it is said on the way out.</summary>
    private bool SentAway(string text, int team)
    {
        NetData.SiegeWarMercenarySoldierManager.IsMercenary = false;
        NetData.SiegeWarMercenarySoldierManager.NotiMessageTeam = team;
        if (!NetData.SiegeWarManager.m_bMapIn)
        {
            TellSide(text, team);
        }
        return NetData.SiegeWarManager.m_bMapIn;
    }

    private void SetApplication(uint guild, CSiegeWarRecruitment.E_ApplyState state)
    {
        if (NetData.SiegeWarMercenaryRecruitmentInfo.m_listSiegeWarRecruitment.Find(entry => entry.m_nGuildUID == guild) is { } known)
        {
            known.m_byApplyState = state;
            MercenariesTold.Raise(EMercenaryNews.Guilds);
        }
    }

    private static void TellSide(string text, int team) => CNotice.Show(CLocalization.Format(text, AttackerName(team)));

    /// <summary>Sides 2 to 4 attack.</summary>
    public static string AttackerName(int team) => team is >= 2 and <= 4 ? CLocalization.GetValue($"Text_siegewarfare_Team{team}") : "";

    private static int ThirdNumber(CNetMsg msg)
    {
        msg.GetInt();
        msg.GetInt();
        return msg.GetInt();
    }

    private static void SkipThree(CNetMsg msg) => ThirdNumber(msg);
}
