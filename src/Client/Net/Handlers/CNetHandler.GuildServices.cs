/*
 * Sends the requests for a guild's services and applies their results to the own guild's record in
 * NetData. Simple results, such as the donation count, the end of the hall's lease or the paid
 * upkeep, are written straight into that record and then announced by a signal. Where the answer
 * doesn't settle everything, as after buying a buff or a refused way of payment, the whole record
 * is asked for again.
 */
using static Tiv.CNetData;
using static Tiv.Protocol.ErrorCode;

namespace Tiv;

/// <summary>What a guild offers its members: attendance, donations, lamps, its hall, and their upkeep.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>The reward for attendance has arrived.</summary>
    public Signal GuildAttended { get; } = new();

    /// <summary>Raised with the size of the donation, and how often the player has donated today.</summary>
    public Signal<(int Grade, int Count)> GuildDonated { get; } = new();

    public void cs_guild_today_attend_req() => Ask(CS_GUILD_TODAY_ATTEND_REQ());
    public void cs_guild_group_attend_req() => Send(CS_GUILD_GROUP_ATTEND_REQ());
    public void cs_guild_donation_req(int grade) => Send(CS_GUILD_DONATION_REQ(grade));
    /// <summary>
    /// The numbers of player and guild are read from NetData at the moment of the call, so both
    /// must be known by then.
    /// </summary>
    public void cs_guild_premiumbuff_buy_req(int grade, int payment, EPreminumBuffTimeType time) =>
        Send(CS_GUILD_PREMIUMBUFF_BUY_REQ(NetData.MyPlayerID, NetData.GetGuildUID(), grade, payment, (int)time));
    public void cs_guild_agit_buy_req(int choice) =>
        Send(CS_GUILD_AGIT_BUY_REQ(NetData.MyPlayerID, NetData.GetGuildUID(), choice));
    public void cs_guild_upkeepgold_pay_req() => Send(CS_GUILD_UPKEEPGOLD_PAY_REQ());
    public void cs_guild_upkeepgold_pay_type_req(EExpensePayType way) => Send(CS_GUILD_UPKEEPGOLD_PAY_TYPE_REQ((byte)way));

    /// <summary>The result of the attendance. Only the first one each day is confirmed to the player.</summary>
    [Answer(Protocol.SC_GUILD_TODAY_ATTEND_ACK)]
    private void sc_guild_today_attend_ack(int unused, Protocol.ErrorCode result, int unused2, long unused3)
    {
        // The result is compared directly and not given to TellFailure, so a refusal, such as for
        // a repeated attendance, passes without a message.
        if (result == 0)
        {
            CNotice.Log(CLocalization.GetValue("Text_SuccessGuildAttendance"));
        }
    }

    [Answer(Protocol.SC_GUILD_GROUP_ATTEND_ACK)]
    private void sc_guild_group_attend_ack(int unused, Protocol.ErrorCode result, int unused2)
    {
        // ERR_NO_GUILD gets a special text here, the one for a reward already received. Other
        // results pass null.
        if (!TellFailure(result, result == ERR_NO_GUILD ? CLocalization.GetValue("ERR_GUILD_ALREADY_RECEIVE_GUILDGROUPATTEND") : null))
        {
            CNotice.Log(CLocalization.GetValue("sys_completeGuildGroupAttendance"));
            GuildAttended.Raise();
        }
    }

    [Answer(Protocol.SC_GUILD_DONATION_ACK)]
    private void sc_guild_donation_ack(int grade, int unused, Protocol.ErrorCode result, int day, int count)
    {
        if (!TellFailure(result))
        {
            // Day and count are stored before the signal, so a listener that reads the record
            // finds the same count as in the signal. The count comes from the server and isn't
            // added up here.
            NetData.m_GuildMyData.m_nDonationLastDay = day;
            NetData.m_GuildMyData.m_nDonationCnt = count;
            GuildDonated.Raise((grade, NetData.m_GuildMyData.m_nDonationCnt));
        }
    }

    [Answer(Protocol.SC_GUILD_PREMIUMBUFF_BUY_ACK)]
    private void sc_guild_premiumbuff_buy_ack(int unused, Protocol.ErrorCode result, int slot, CPremiumBuffData buff)
    {
        if (!TellFailure(result))
        {
            // The answer names the slot, and the buff there is replaced at once. The record is
            // then asked for again, and no news is raised here.
            NetData.m_GuildMyData.PremiumBuff[slot] = buff;
            cs_guild_detail_info_req();
        }
    }

    [Answer(Protocol.SC_GUILD_AGIT_BUY_ACK)]
    private void sc_guild_agit_buy_ack(int unused, Protocol.ErrorCode result, int unused2, int unused3, long agitEndTime)
    {
        if (!TellFailure(result))
        {
            // The end time is taken from the answer and not reckoned here. It must be stored
            // before the news, as listeners get only the kind of news and not the time.
            NetData.m_GuildMyData.m_tAgitEndTime = agitEndTime;
            CNotice.Log(CLocalization.GetValue("SucessBuyGuildAgit"));
            GuildTold.Raise(EGuildNews.Record);
        }
    }

    [Answer(Protocol.SC_GUILD_UPKEEPGOLD_PAY_ACK)]
    private void sc_guild_upkeepgold_pay_ack(Protocol.ErrorCode result, long fund)
    {
        if (!TellFailure(result))
        {
            NetData.m_GuildMyData.m_tUpkeepGoldRewardDate = fund;
            // Set without asking for the record again, so the news below already finds the upkeep
            // paid.
            NetData.m_GuildMyData.m_bIsPaidUpkeepGold = true;
            GuildTold.Raise(EGuildNews.Upkeep);
        }
    }

    /// <summary>After a refusal, asks again for the real setting.</summary>
    [Answer(Protocol.SC_GUILD_UPKEEPGOLD_PAY_TYPE_ACK)]
    private void sc_guild_upkeepgold_pay_type_ack(Protocol.ErrorCode result)
    {
        // A success stores and raises nothing here; only a refusal leads to a new request.
        if (TellFailure(result))
        {
            cs_guild_detail_info_req();
        }
    }
}
