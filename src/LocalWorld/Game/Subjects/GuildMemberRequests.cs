/*
 * Answers requests about a guild's members: listing them, expelling them, changing their position,
 * handing over the leadership and editing one's own greeting. Requests that act on another member
 * first pass through Below, which compares both positions and returns the error to send back.
 * After a change, the players concerned are told directly, while Shown offers fingerprints of the
 * guild's record and member list, paired with the methods that send them again.
 */
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>The members of a guild, and their positions. Members can only change those in lower positions.</summary>
internal sealed partial class GuildMemberRequests(World world) : GuildSubject(world)
{
    /// <summary>
    /// Members in one message of the list; longer lists are split by TellMembers.
    /// </summary>
    private const int EachMessage = 35;
    /// <summary>
    /// One buffer for all calls of Print, which therefore mustn't overlap.
    /// </summary>
    private readonly CNetMsg _print = new();

    /// <summary>The guild's data and its members. They can be changed by bids, wars and services, and by other members.</summary>
    public override IEnumerable<(object Seen, Action<Hero> Tell)> Shown(Guild guild)
    {
        // A blank member takes the place of the viewer, so the fingerprint depends on the guild
        // and not on who looks.
        yield return (Print(GuildRecords.Whole(Book, guild, new GuildMember())), TellRecord);
        // The time of leaving is replaced by 0, so members who come and go don't change the
        // fingerprint by that time.
        yield return (Print([.. guild.Members.Select(static member => GuildRecords.Member(member, 0))]), TellMembers);
        // players nearby see name and emblem over the members' heads
        yield return ((guild.Name, guild.Mark), static hero => hero.Zone?.TellAgain(hero));
    }

    /// <summary>
    /// Hashes the records as they would be written to a message, so a change in any written field
    /// counts. HashCode is seeded anew in each process, so the numbers can only be compared within
    /// one run.
    /// </summary>
    private int Print(params IWireRecord[] records)
    {
        var print = new HashCode();
        foreach (IWireRecord record in records)
        {
            // Without this, the bytes of the previous record would be hashed again.
            _print.Reset();
            record.Add(_print);
            print.AddBytes(_print.GetBuffer(out ushort size).AsSpan(0, size));
        }
        return print.ToHashCode();
    }

    [Request(Protocol.CS_GUILD_DETAIL_INFO_REQ)]
    private void Record(Hero hero) => TellRecord(hero);

    [Request(Protocol.CS_GUILD_MEMBER_LIST_REQ)]
    private void TellMembers(Hero hero)
    {
        GuildMember[][] parts = [.. (hero.Guild?.Members ?? []).Chunk(EachMessage)];
        // Runs at least once, so a player without a guild gets an empty list instead of no answer.
        for (int part = 0; part < Math.Max(1, parts.Length); part++)
        {
            GuildMember[] members = parts.ElementAtOrDefault(part) ?? [];
            // The flag is 1 on the last part. 80 members make parts of 35, 35 and 10, with the
            // flags 0, 0 and 1.
            hero.Send(Answers.SC_GUILD_MEMBER_LIST_ACK(0, part >= parts.Length - 1 ? 1 : 0,
                [.. members.Select(member => GuildRecords.Member(member, LastOff(member)))]));
        }
    }

    /// <summary>When a member left the world; null if they are there.</summary>
    private long? LastOff(GuildMember member) => World.Get<Acquaintances>().Find(member.Uid) is { Left: not 0 and var left } ? left : null;

    [Request(Protocol.CS_GUILD_MEMBER_BAN_REQ)]
    private void Ban(Hero hero, uint unused, uint uid)
    {
        Protocol.ErrorCode result = Below(hero, uid, Rules.User_Expel);
        if (result == ERR_SUCCESS)
        {
            // Looked up before Leave, so that telling the player doesn't depend on what the book
            // finds once the membership has ended.
            Hero? sent = Book.Hero(uid);
            Book.Leave(hero.Guild!, uid);
            if (sent != null)
            {
                TellMembership(sent, ERR_NO_GUILD_MEMBER);
            }
        }
        hero.Send(Answers.SC_GUILD_MEMBER_BAN_ACK(result, hero.Guild?.Uid ?? 0, uid));
    }

    [Request(Protocol.CS_GUILD_MEMBER_KIND_UPDATE_REQ)]
    private void Promote(Hero hero, uint unused, uint uid, [Sent(1)] EGuildUserPosition position)
    {
        Protocol.ErrorCode result = Below(hero, uid, Rules.Submater_Check);
        if (result == ERR_SUCCESS)
        {
            bool deputy = position == EGuildUserPosition.GUP_SUBMASTER;
            int deputies = hero.Guild!.Members.Count(static member => member.Position == EGuildUserPosition.GUP_SUBMASTER);
            // Leadership can't be given away here; that is HandOver's task. With two deputies and
            // a limit of two at the guild's level, a third is refused.
            result = !deputy && position != EGuildUserPosition.GUP_MEMBER ? ERR_WRONG_PARAMETER
                : deputy && deputies >= Book.Tables.Levels[hero.Guild.Level].Max_SubMaster ? ERR_OVER_GUILD_MEMBER : ERR_SUCCESS;
        }
        CNetMsg answer = Answers.SC_GUILD_MEMBER_KIND_UPDATE_ACK(result, hero.Guild?.Uid ?? 0, uid, position);
        if (result == ERR_SUCCESS)
        {
            hero.Guild!.Find(uid)!.Position = position;
        }
        hero.Send(answer);
        // Told after the position has been set, and only if the book finds the member's hero.
        if (result == ERR_SUCCESS && Book.Hero(uid) is { } member)
        {
            TellMembership(member);
        }
    }

    [Request(Protocol.CS_GUILD_MASTER_CHANGE_REQ)]
    private void HandOver(Hero hero, uint uid)
    {
        // the diamonds for hired helpers will be returned to the master
        Protocol.ErrorCode result = hero.Guild is { HeldForHelpers: > 0 } ? ERR_IS_ING_SIEGEWARFARE
            : Below(hero, uid, (int)EGuildUserPosition.GUP_MASTER);
        // The answer goes out before anything changes, and a refusal ends here.
        hero.Send(Answers.SC_GUILD_MASTER_CHANGE_ACK(result, uid));
        if (result != ERR_SUCCESS)
        {
            return;
        }
        Guild guild = hero.Guild!;
        // Below has already found this member. The old master becomes an ordinary member, not a
        // deputy.
        GuildMember master = guild.Find(uid)!;
        (Me(hero, guild).Position, master.Position) = (EGuildUserPosition.GUP_MEMBER, EGuildUserPosition.GUP_MASTER);
        // The old master is left out, having already received the answer above.
        Book.Tell(guild, Answers.SC_GUILD_MASTER_CHANGE_NOTI(guild.Uid, hero.Id, uid, master.Name, (byte)0), but: hero);
        Book.TellLord(hero.Id);
        Book.TellLord(uid);
        World.Get<Siege>().TellLords();
        TellRecord(hero);
        if (Book.Hero(uid) is { } next)
        {
            World.Get<GuildRequests>().Greet(next); // the next master has to answer the open applications
            World.Get<GuildRelationRequests>().Greet(next);
            TellMembership(next);
        }
    }

    [Request(Protocol.CS_GUILD_MY_INTRO_UPDATE_REQ)]
    private void Greet(Hero hero, [Sent(CNetData.MAX_GUILD_GREETING_SIZE)] string text)
    {
        // Without a guild nothing is stored, but the text is still sent back along with the error.
        if (hero.Guild is { } guild)
        {
            Me(hero, guild).Greeting = text;
        }
        hero.Send(Answers.SC_GUILD_MY_INTRO_UPDATE_ACK(hero.Guild != null ? ERR_SUCCESS : ERR_NO_GUILD, text));
    }

    public override string Word => "guild";

    /// <summary>For tests: changes that otherwise need days, weeks or a war.</summary>
    public override void Happen(Hero hero, string[] words)
    {
        if (hero.Guild is not { } guild)
        {
            return;
        }
        int number = (int)WorldText.Number(words.ElementAtOrDefault(1) ?? "");
        switch (words.FirstOrDefault())
        {
            // "age 3" moves the joining back by three days and one second; negative numbers count
            // as 0.
            case "age": Me(hero, guild).Joined = ServerClock.Now - Math.Max(0, number) * (long)GuildBook.Day - 1; break;
            // Grow takes an amount to add, so the difference is passed: 300 if the level needs 500
            // and the guild has 200.
            case "level": Book.Grow(guild, Book.Tables.Levels.GetValueOrDefault(number).Exp - guild.Exp); break;
            case "fund": guild.Fund = number; break;
            case "missions": World.Get<GuildMissionRequests>().CompleteAll(guild); return;
            case "banish":
                Book.Leave(guild, hero.Id);
                TellMembership(hero, ERR_NO_GUILD_MEMBER);
                return;
        }
        // Reached after age, level and fund; missions and banish have returned before.
        TellRecord(hero);
    }

    /// <summary>
    /// A smaller position value means a higher rank. Equal rank is refused as well, so nobody can
    /// expel, promote or appoint themselves. May has to come first, because the guild is read right
    /// after it.
    /// </summary>
    private Protocol.ErrorCode Below(Hero hero, uint uid, int right) =>
        !May(hero, right) ? ERR_NO_PERMISSION
        : hero.Guild!.Find(uid) is not { } member ? ERR_NO_OBJ
        : member.Position <= Me(hero, hero.Guild).Position ? ERR_NO_PERMISSION
        : ERR_SUCCESS;
}
