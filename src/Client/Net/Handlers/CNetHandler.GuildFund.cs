using static Tiv.CNetData;
using static Tiv.Protocol.ErrorCode;

namespace Tiv;

/// <summary>The guild's money goes to its members: as shares of the tax, and as presents.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>Empty for a guild without a domain.</summary>
    public Signal<GuildWealth?> GuildWealthTold { get; } = new();

    /// <summary>The latest first.</summary>
    public Signal<List<CGuildDistributeLog>> GuildWealthLog { get; } = new();
    public Signal GuildWealthGiven { get; } = new();
    public Signal<List<CGuildPresentItem>> GuildPresentsListed { get; } = new();

    /// <param name="Way">From 1: to the lord, evenly, by rank, by fights.</param>
    public sealed record GuildWealth(long Gold, long Cash, bool CanGive, int Way, List<CGuildDistributeMemberInfo> Members);

    public void cs_guild_wealth_req(int way) => SendNumbers(Protocol.CS_GUILD_WEALTH_REQ, (int)NetData.GetGuildUID(), way);
    public void cs_guild_wealth_log_req() => Ask(Protocol.CS_GUILD_WEALTH_LOG_REQ, NetData.GetGuildUID());
    public void cs_guild_wealth_distribute_req(int way) => SendNumbers(Protocol.CS_GUILD_WEALTH_DISTRIBUTE_REQ, (int)NetData.GetGuildUID(), way);
    public void cs_guild_present_list_req() => Ask(Protocol.CS_GUILD_PRESENT_LIST_REQ);
    public void cs_guild_present_log_req() => Ask(Protocol.CS_GUILD_PRESENT_LOG_REQ);
    public void cs_guild_present_buy_req(uint goods, IReadOnlyCollection<uint> players) =>
        SendNumbers(Protocol.CS_GUILD_PRESENT_BUY_REQ, [(int)goods, players.Count, .. players.Select(static player => (int)player)]);

    [Answer(Protocol.SC_GUILD_WEALTH_ACK)]
    private void sc_guild_wealth_ack(CNetMsg msg)
    {
        if (HasDomain(msg))
        {
            msg.GetInt();
            (long gold, long cash) = (msg.GetLong(), msg.GetLong());
            msg.GetLong();
            GuildWealthTold.Raise(new GuildWealth(gold, cash, msg.GetBool(), msg.GetInt(), msg.GetList<CGuildDistributeMemberInfo>()));
        }
    }

    [Answer(Protocol.SC_GUILD_WEALTH_LOG_ACK)]
    private void sc_guild_wealth_log_ack(CNetMsg msg)
    {
        if (HasDomain(msg))
        {
            msg.GetInt();
            List<CGuildDistributeLog> log = msg.GetList<CGuildDistributeLog>();
            log.Reverse();
            GuildWealthLog.Raise(log);
        }
    }

    private bool HasDomain(CNetMsg msg)
    {
        int result = ReadCode(msg);
        if (result == (int)ERR_INVALID_DW_NO_OWN_GUILD)
        {
            GuildWealthTold.Raise(null);
        }
        else if (result != 0)
        {
            ServerErrorCode(result);
        }
        return result == 0;
    }

    [Answer(Protocol.SC_GUILD_WEALTH_DISTRIBUTE_ACK)]
    private void sc_guild_wealth_distribute_ack(CNetMsg msg)
    {
        if (!TellFailure(msg))
        {
            GuildWealthGiven.Raise();
        }
    }

    [Answer(Protocol.SC_GUILD_PRESENT_LIST_ACK)]
    private void sc_guild_present_list_ack(CNetMsg msg)
    {
        msg.GetInt();
        List<CGuildPresentItem> bought = msg.GetList<CGuildPresentItem>();
        if (bought.Count > 0)
        {
            GuildPresentsListed.Raise(bought);
        }
    }

    [Answer(Protocol.SC_GUILD_PRESENT_LOG_ACK)]
    private void sc_guild_present_log_ack(CNetMsg msg)
    {
        msg.GetInt();
        if (ReadCode(msg) == 0)
        {
            NetData.m_listGuildPresentLog.Clear();
            NetData.m_listGuildPresentLog.AddRange(msg.GetList<CGuildPresentLog>());
        }
        GuildTold.Raise(EGuildNews.Presents);
    }

    [Answer(Protocol.SC_GUILD_PRESENT_BUY_ACK)]
    private void sc_guild_present_buy_ack(CNetMsg msg)
    {
        msg.GetInt();
        int result = ReadCode(msg);
        if (result == (int)ERR_GUILD_INVALID_GRADE)
        {
            CNotice.Refuse(CLocalization.GetValue("Msg_Gift_OpenFail"));
        }
        else if (result == 0)
        {
            int failed = msg.GetInt();
            msg.GetInt();
            NetData.m_PropertyData.GuildFund = msg.GetLong();
            CNotice.Log(failed < 1 ? CLocalization.GetValue("Msg_Gift_Success") : CLocalization.Format("Msg_Gift_BuyFailCount", failed));
        }
    }
}
