/*
 * Changes what a guild shows to others: introduction, notice, mark, joining type, name and
 * promotion. Each change first checks the hero's rank, and the hero gets an answer whether or not
 * it was made. Promotion reaches into GuildRequests: Reader tells beforehand whether a neighbour
 * could be won, and Attract brings one in after a delay.
 */
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>Name, emblem, notice and advertising of a guild.</summary>
internal sealed partial class GuildSettingRequests(World world) : GuildSubject(world)
{
    private const int WithGold = 1, WithDiamonds = 2, MostPromoted = 20;
    private const double SeenAfter = 20;

    [Request(Protocol.CS_GUILD_INTRO_UPDATE_REQ)]
    private void Introduce(Hero hero, [Sent(CNetData.MAX_GUILD_GREETING_SIZE)] string text)
    {
        bool may = May(hero, Rules.Message_Release);
        if (may)
        {
            hero.Guild!.Introduction = text;
        }
        Answer(hero, Answers.SC_GUILD_INTRO_UPDATE_ACK, may, text, CNetData.MAX_GUILD_GREETING_SIZE);
    }

    [Request(Protocol.CS_GUILD_NOTICE_UPDATE_REQ)]
    private void Post(Hero hero, [Sent(CNetData.MAX_GUILD_NOTICE_SIZE)] string text)
    {
        bool may = May(hero, Rules.Notice_Release);
        if (may)
        {
            hero.Guild!.Notice = text;
        }
        Answer(hero, Answers.SC_GUILD_NOTICE_UPDATE_ACK, may, text, CNetData.MAX_GUILD_NOTICE_SIZE);
    }

    [Request(Protocol.CS_GUILD_MARK_UPDATE_REQ)]
    private void Mark(Hero hero, short mark)
    {
        // An unknown mark gets the same code as one above the guild's level.
        Protocol.ErrorCode result = !May(hero, Rules.Mark_Release) ? ERR_NO_PERMISSION
            : !Book.Tables.Marks.TryGetValue(mark, out CGameTable.SGuildMark row) || row.Use_Level > hero.Guild!.Level ? ERR_NO_GUILD_LEVEL
            : ERR_SUCCESS;
        hero.Send(Answers.SC_GUILD_MARK_UPDATE_ACK(result, mark));
        if (result == ERR_SUCCESS)
        {
            hero.Guild!.Mark = mark;
            // The hero who made the change already has the answer, so only the others are
            // notified.
            Book.Tell(hero.Guild, Answers.SC_GUILD_MARK_UPDATE_NOTI(hero.Guild.Uid, mark), but: hero);
        }
    }

    [Request(Protocol.CS_GUILD_JOINTYPE_REQ)]
    private void SetJoining(Hero hero, byte type)
    {
        // AUTO_JOIN is taken as the highest joining type. A type added after it would be refused
        // until this check is extended.
        Protocol.ErrorCode result =
            !May(hero, Rules.Join_System_Check) ? ERR_NO_PERMISSION
            : type > (byte)EGuildJoinType.AUTO_JOIN ? ERR_WRONG_PARAMETER
            : ERR_SUCCESS;
        if (result == ERR_SUCCESS)
        {
            hero.Guild!.Joining = (EGuildJoinType)type;
        }
        hero.Send(Answers.SC_GUILD_JOINTYPE_ACK(result, type));
    }

    [Request(Protocol.CS_GUILD_NAME_CHANGE_REQ)]
    private void Rename(Hero hero, [Sent(CNetData.MAX_GUILD_NAME_SIZE)] string name)
    {
        // A guild can be renamed only while NeedsName is set. Success clears it, so the master has
        // one successful try.
        Protocol.ErrorCode result = !IsMaster(hero) || !hero.Guild!.NeedsName ? ERR_NO_PERMISSION
            : !GuildRequests.IsName(name) ? ERR_INVALID_FILTER_CREATE_NAME
            : Book.HasName(name) ? ERR_ALREADY_GUILD : ERR_SUCCESS;
        if (result == ERR_SUCCESS)
        {
            (hero.Guild!.Name, hero.Guild.NeedsName) = (name, false);
        }
        hero.Send(Answers.SC_GUILD_NAME_CHANGE_ACK(result, name));
    }

    [Request(Protocol.CS_GUILD_RECOMMEND_RESERVE_CNT_REQ)]
    private void CountPromoted(Hero hero) => hero.Send(Answers.SC_GUILD_RECOMMEND_RESERVE_CNT_ACK(Promoted));

    [Request(Protocol.CS_GUILD_RECOMMEND_REGIST_REQ)]
    private void Promote(Hero hero, int payment)
    {
        (EPropertType currency, int price) = payment == WithGold
            ? (EPropertType.GOLD, Rules.GuildPromoteGuildCoin)
            : (EPropertType.DIA, Rules.GuildPromoteDia);
        // Paying comes last, since it charges the hero. A guild no neighbour could join is refused
        // as if the list were full, so nobody pays for a promotion without effect. Whatever Pay
        // reports as a failure is sent as lack of money.
        Protocol.ErrorCode result =
            !May(hero, (int)EGuildUserPosition.GUP_SUBMASTER) || payment is not (WithGold or WithDiamonds) ? ERR_NO_PERMISSION
            : hero.Guild!.IsPromoted ? ERR_GUILD_RECOMMEND_REGIST_ALREADY
            : Promoted >= MostPromoted || World.Get<GuildRequests>().Reader(hero.Guild) == null ? ERR_GUILD_RECOMMEND_RESERVE_FULL
            : hero.Pay(currency, price) == ERR_SUCCESS ? ERR_SUCCESS : ERR_GUILD_RECOMMEND_NOT_ENOUGH_MONEY;
        if (result == ERR_SUCCESS)
        {
            hero.Guild!.PromotedUntil = ServerClock.Now + GuildBook.Day;
            // The guild is looked up when the delay is over. If the hero has left it by then, it
            // may be null, which Attract accepts.
            hero.Zone.After(SeenAfter, () => World.Get<GuildRequests>().Attract(hero.Guild));
        }
        hero.Send(Answers.SC_GUILD_RECOMMEND_REGIST_ACK(result, Promoted));
    }

    /// <summary>
    /// Counted anew each time, so promotions that run out free their place without any clean-up.
    /// The answer to a successful Promote already includes the new one.
    /// </summary>
    private int Promoted => Book.All.Count(static guild => guild.IsPromoted);

    /// <summary>
    /// Shared by Introduce and Post. The text is sent back even if it was refused, and only the
    /// code tells the difference.
    /// </summary>
    private static void Answer(Hero hero, Func<Protocol.ErrorCode, string, CNetMsg> say, bool may, string text, uint width)
    {
        hero.Send(say(may ? ERR_SUCCESS : ERR_NO_PERMISSION, text));
    }
}
