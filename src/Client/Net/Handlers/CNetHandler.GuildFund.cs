/*
 * Handles the guild's wealth, its distribution among members, and presents bought from the guild
 * fund. Requests go out through the cs_ methods, and the sc_ handlers pass most answers straight
 * on as signals. Only the present log and the guild fund are stored in NetData. The two wealth
 * answers share HasDomain, which sorts out errors before any data is passed on.
 */
using static Tiv.CNetData;
using static Tiv.Protocol.ErrorCode;

namespace Tiv;

/// <summary>The guild's money for its members: shares of the taxes, and presents.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>Null if the guild has no domain.</summary>
    public Signal<GuildWealth?> GuildWealthTold { get; } = new();

    /// <summary>The latest first.</summary>
    public Signal<List<CGuildDistributeLog>> GuildWealthLog { get; } = new();
    public Signal GuildWealthGiven { get; } = new();
    public Signal<List<CGuildPresentItem>> GuildPresentsListed { get; } = new();

    /// <param name="Way">How the money is divided, from 1: all to the lord, evenly, by rank, by fights.</param>
    public sealed record GuildWealth(long Gold, long Cash, bool CanGive, int Way, List<CGuildDistributeMemberInfo> Members);

    /// <summary>
    /// The way is sent along with the request, and the answer brings a way of its own, which is the
    /// one that listeners receive.
    /// </summary>
    public void cs_guild_wealth_req(int way) => Ask(CS_GUILD_WEALTH_REQ(NetData.GetGuildUID(), way));
    public void cs_guild_wealth_log_req() => Ask(CS_GUILD_WEALTH_LOG_REQ((int)NetData.GetGuildUID()));
    public void cs_guild_wealth_distribute_req(int way) => Send(CS_GUILD_WEALTH_DISTRIBUTE_REQ(NetData.GetGuildUID(), way));
    public void cs_guild_present_list_req() => Ask(CS_GUILD_PRESENT_LIST_REQ());
    public void cs_guild_present_log_req() => Ask(CS_GUILD_PRESENT_LOG_REQ());
    public void cs_guild_present_buy_req(uint goods, IReadOnlyCollection<uint> players) =>
        Send(CS_GUILD_PRESENT_BUY_REQ(goods, [.. players]));

    [Answer(Protocol.SC_GUILD_WEALTH_ACK)]
    private void sc_guild_wealth_ack(Protocol.ErrorCode result, int unused, long gold,
        long cash, long unused2, bool canGive, int way, List<CGuildDistributeMemberInfo> members)
    {
        if (HasDomain(result))
        {
            GuildWealthTold.Raise(new GuildWealth(gold, cash, canGive, way, members));
        }
    }

    [Answer(Protocol.SC_GUILD_WEALTH_LOG_ACK)]
    private void sc_guild_wealth_log_ack(Protocol.ErrorCode result, int unused, List<CGuildDistributeLog> log)
    {
        if (HasDomain(result))
        {
            // The entries arrive oldest first; they are reversed in place to keep the order that
            // the signal promises.
            log.Reverse();
            GuildWealthLog.Raise(log);
        }
    }

    /// <summary>
    /// True only for result 0. A guild without a domain isn't treated as an error: listeners get
    /// null instead of a message, and this also happens when it was the log that was requested.
    /// Other codes are shown as server errors.
    /// </summary>
    private bool HasDomain(Protocol.ErrorCode result)
    {
        if (result == ERR_INVALID_DW_NO_OWN_GUILD)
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
    private void sc_guild_wealth_distribute_ack(Protocol.ErrorCode result, int unused)
    {
        if (!TellFailure(result))
        {
            GuildWealthGiven.Raise();
        }
    }

    [Answer(Protocol.SC_GUILD_PRESENT_LIST_ACK)]
    private void sc_guild_present_list_ack(int unused, List<CGuildPresentItem> bought)
    {
        // An empty list isn't passed on, so listeners can rely on at least one entry.
        if (bought.Count > 0)
        {
            GuildPresentsListed.Raise(bought);
        }
    }

    [Answer(Protocol.SC_GUILD_PRESENT_LOG_ACK)]
    private void sc_guild_present_log_ack(int unused, Protocol.ErrorCode result, List<CGuildPresentLog> guildPresentLogs)
    {
        if (result == 0)
        {
            NetData.m_listGuildPresentLog.Clear();
            NetData.m_listGuildPresentLog.AddRange(guildPresentLogs);
        }
        // Raised after an error as well; the stored log is then unchanged, but whoever waits for
        // the answer is told.
        GuildTold.Raise(EGuildNews.Presents);
    }

    [Answer(Protocol.SC_GUILD_PRESENT_BUY_ACK)]
    private void sc_guild_present_buy_ack(int unused, Protocol.ErrorCode result, int failed, int unused2, long guildFund)
    {
        if (result == ERR_GUILD_INVALID_GRADE)
        {
            CNotice.Refuse(CLocalization.GetValue("Msg_Gift_OpenFail"));
        }
        else if (result == 0)
        {
            // The fund is taken from the message rather than reduced by a price, so it can't drift
            // from the server's amount.
            NetData.m_PropertyData.GuildFund = guildFund;
            // Result 0 includes partial success. With failed at 0 the plain success text is shown,
            // with 2 the text that states how many failed.
            CNotice.Log(failed < 1 ? CLocalization.GetValue("Msg_Gift_Success") : CLocalization.Format("Msg_Gift_BuyFailCount", failed));
        }
    }
}
