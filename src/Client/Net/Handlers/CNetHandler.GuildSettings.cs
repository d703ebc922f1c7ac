/*
 * Changes the guild's name, mark, texts and rules, and applies for its promotion. The requests
 * leave NetData untouched; the value is stored only when the server's answer brings it back, so a
 * refused change needn't be undone. After storing, the handlers raise GuildTold with the kind of
 * news that changed. Mark and level can also arrive unasked, with a guild number that is checked
 * against the own guild. Promotion stores nothing and reports through its own two signals.
 */
using static Tiv.CNetData;
using static Tiv.Protocol.ErrorCode;

namespace Tiv;

/// <summary>The guild's appearance and rules: name, mark, texts, admission and promotion.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>The number of guilds that wait for promotion. The flag is true if the own guild has just applied.</summary>
    public Signal<(bool Applied, int Waiting)> GuildPromotion { get; } = new();
    public Signal<string> GuildPromotionRefused { get; } = new();

    public void cs_guild_name_change_req(string name) => Send(CS_GUILD_NAME_CHANGE_REQ(name));
    public void cs_guild_intro_update_req(string text) => Send(CS_GUILD_INTRO_UPDATE_REQ(text));
    public void cs_guild_notice_update_req(string text) => Send(CS_GUILD_NOTICE_UPDATE_REQ(text));
    public void cs_guild_my_intro_update_req(string text) => Send(CS_GUILD_MY_INTRO_UPDATE_REQ(text));
    public void cs_guild_mark_update_req(short mark) => Send(CS_GUILD_MARK_UPDATE_REQ(mark));
    public void cs_guild_jointype_req(EGuildJoinType type) => Send(CS_GUILD_JOINTYPE_REQ((byte)type));
    public void cs_guild_recommend_regist_req(int money) => Send(CS_GUILD_RECOMMEND_REGIST_REQ(money));
    public void cs_guild_recommend_reserve_cnt_req() => Ask(CS_GUILD_RECOMMEND_RESERVE_CNT_REQ());

    [Answer(Protocol.SC_GUILD_NAME_CHANGE_ACK)]
    private void sc_guild_name_change_ack(Protocol.ErrorCode result, [Sent(MAX_GUILD_NAME_SIZE)] string guildName)
    {
        if (!TellFailure(result))
        {
            NetData.m_GuildMyData.m_GuildName = guildName;
            // The name has been changed, so the signal for a pending change is switched off before
            // the news goes out.
            UISignal.SetSignal(UISignal.ESignalType.Sub_GuildNameChange, false);
            GuildTold.Raise(EGuildNews.Membership);
        }
    }

    [Answer(Protocol.SC_GUILD_INTRO_UPDATE_ACK)]
    private void sc_guild_intro_update_ack(Protocol.ErrorCode result, [Sent(MAX_GUILD_GREETING_SIZE)] string guildGreeting)
    {
        if (!TellFailure(result))
        {
            // The text kept is the one in the answer and not the one the player typed.
            NetData.m_GuildMyData.m_GuildGreeting = guildGreeting;
            GuildTold.Raise(EGuildNews.Record);
        }
    }

    [Answer(Protocol.SC_GUILD_NOTICE_UPDATE_ACK)]
    private void sc_guild_notice_update_ack(Protocol.ErrorCode result, [Sent(MAX_GUILD_NOTICE_SIZE)] string guildNotice)
    {
        if (!TellFailure(result))
        {
            NetData.m_GuildMyData.m_GuildNotice = guildNotice;
            GuildTold.Raise(EGuildNews.Record);
        }
    }

    [Answer(Protocol.SC_GUILD_MY_INTRO_UPDATE_ACK)]
    private void sc_guild_my_intro_update_ack(Protocol.ErrorCode result, [Sent(MAX_GUILD_GREETING_SIZE)] string greeting)
    {
        // TellFailure comes first, so a refusal is told even if the player isn't in the list of
        // members. Without an entry for the player a success stores nothing and raises no news.
        if (!TellFailure(result) && NetData.m_dicGuildMember.TryGetValue(NetData.MyPlayerID, out CGuildMember? me))
        {
            me.m_Greeting = greeting;
            GuildTold.Raise(EGuildNews.Members);
        }
    }

    /// <summary>The result of a new mark. After a refusal, windows show the old one again.</summary>
    [Answer(Protocol.SC_GUILD_MARK_UPDATE_ACK)]
    private void sc_guild_mark_update_ack(Protocol.ErrorCode result, short mark)
    {
        if (!TellFailure(result))
        {
            SetGuildMark(mark);
        }
        // Outside the condition, so that it is raised after a refusal too, when the stored mark is
        // still the old one.
        GuildTold.Raise(EGuildNews.Record);
    }

    [Answer(Protocol.SC_GUILD_MARK_UPDATE_NOTI)]
    private void sc_guild_mark_update_noti(uint guild, short mark)
    {
        // The message names a guild; one about another guild is ignored.
        if (IsMyGuild(guild))
        {
            SetGuildMark(mark);
            GuildTold.Raise(EGuildNews.Record);
        }
    }

    /// <summary>
    /// Changes the mark in the guild's record and through WearGuild together. Both the answer and
    /// the notice come through here, so the two can't drift apart, and a second call with the same
    /// mark stores the same value again.
    /// </summary>
    private void SetGuildMark(short mark)
    {
        NetData.m_GuildMyData.m_nGuildMark = mark;
        WearGuild(NetData.GetGuildUID(), mark);
    }

    [Answer(Protocol.SC_GUILD_LEVEL_UPDATE_NOTI)]
    private void sc_guild_level_update_noti(uint guild, int guildLevel)
    {
        if (IsMyGuild(guild))
        {
            // The level is taken as sent and not counted up, so a repeated notice does no harm.
            NetData.m_GuildMyData.m_nGuildLevel = guildLevel;
            GuildTold.Raise(EGuildNews.Record);
        }
    }

    [Answer(Protocol.SC_GUILD_JOINTYPE_ACK, Done = "Done_JoinType")]
    private void sc_guild_jointype_ack(Protocol.ErrorCode result, byte joinType)
    {
        if (!TellFailure(result))
        {
            NetData.m_GuildMyData.m_byJoinType = joinType;
            GuildTold.Raise(EGuildNews.Record);
        }
    }

    [Answer(Protocol.SC_GUILD_RECOMMEND_REGIST_ACK)]
    private void sc_guild_recommend_regist_ack(Protocol.ErrorCode result, int count)
    {
        // Not left to TellFailure, because some refusals go to GuildPromotionRefused as a text and
        // one is passed over.
        switch (result)
        {
            case 0:
                GuildPromotion.Raise((true, count));
                break;
            // Gold, cash and the guild's own check on money share one text, as the player can't
            // pay in any of these cases.
            case ERR_NO_GOLD or ERR_NO_CASH or ERR_GUILD_RECOMMEND_NOT_ENOUGH_MONEY:
                GuildPromotionRefused.Raise(CLocalization.GetValue("Text_Buy_NotEnoughMaterial"));
                break;
            case ERR_GUILD_RECOMMEND_RESERVE_FULL:
                GuildPromotionRefused.Raise(CLocalization.GetValue("Guild_Promotion_Cant"));
                break;
            // The guild is already waiting for promotion: no message and no signal, so a listener
            // mustn't count on hearing back after each request.
            case ERR_GUILD_RECOMMEND_REGIST_ALREADY:
                break;
            default:
                ServerErrorCode(result);
                break;
        }
    }

    /// <summary>
    /// The flag is false because this only answers a question about the number; a successful
    /// application raises true.
    /// </summary>
    [Answer(Protocol.SC_GUILD_RECOMMEND_RESERVE_CNT_ACK)]
    private void sc_guild_recommend_reserve_cnt_ack(int count) => GuildPromotion.Raise((false, count));
}
