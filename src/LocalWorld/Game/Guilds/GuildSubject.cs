using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>What all requests about guilds need: whose guild it is, and who may do what in it.</summary>
internal abstract class GuildSubject(World world) : Requests(world)
{
    protected GuildBook Book => World.Guilds;
    protected CGameTable.CGuildData Rules => Book.Tables.Rules;

    protected static GuildMember Me(Hero hero, Guild guild) => guild.Find(hero.Id)!;

    /// <summary>Whether the player has a right in their guild. A right is stored as the lowest position that has it.</summary>
    protected static bool May(Hero hero, int right) => hero.Guild is { } guild && (int)Me(hero, guild).Position <= right;

    protected static bool IsMaster(Hero hero) => May(hero, (int)EGuildUserPosition.GUP_MASTER);

    /// <summary>Whether a member of the guild is in the world.</summary>
    protected bool IsPlayed(uint guild) => World.Get<Field>().Heroes.Any(hero => hero.Guild?.Uid == guild);

    /// <summary>
    /// Guilds that bid for wars automatically, because no player in the world can do it: those without a player, and those led by
    /// a neighbour. Guilds with a player come first.
    /// </summary>
    protected IEnumerable<Entrant> BidThemselves => Book.Tables.Neighbours.Select(Entrant.Of)
        .Concat(Book.All
            .Where(guild => Book.Written(guild) == null && Book.IsLedByNeighbour(guild))
            .Select(static guild => Entrant.Of(guild)))
        .Where(entrant => !IsPlayed(entrant.Uid) || (Book.Find(entrant.Uid) is { } joined && Book.IsLedByNeighbour(joined)))
        .OrderByDescending(entrant => IsPlayed(entrant.Uid));

    /// <summary>
    /// Data of a guild that its members see, each with the message that sends it. <see cref="GuildNews"/> sends what has changed,
    /// whatever the cause. The parts always have the same order.
    /// </summary>
    public virtual IEnumerable<(object Seen, Action<Hero> Tell)> Shown(Guild guild) => [];

    /// <summary>Whether the player joined the guild less than a day ago. New members can't do everything yet.</summary>
    protected static bool IsNew(Hero hero) => hero.Guild is { } guild && ServerClock.Now - Me(hero, guild).Joined < GuildBook.Day;

    /// <summary>Sends a member their share by mail, so that absent members get it, too.</summary>
    protected void Post(GuildMember member, string memo, long gold, long diamonds)
    {
        (CNetData.EPostAttachType, long)[] share =
            [(CNetData.EPostAttachType.PAT_GOLD, gold), (CNetData.EPostAttachType.PAT_CASH, diamonds)];
        foreach ((CNetData.EPostAttachType kind, long sum) in share)
        {
            if (sum > 0)
            {
                World.Get<PostRequests>().Send(member.Uid, Letter.Present(memo, kind, (uint)sum));
            }
        }
    }

    /// <summary>Tells a player their position in the guild, or that they have none.</summary>
    public void TellMembership(Hero hero, Protocol.ErrorCode without = ERR_NO_GUILD)
    {
        hero.Send(hero.Guild is { } guild
            ? Answers.SC_GUILD_MYINFO_ACK(0, GuildRecords.Mine(Book, guild, Me(hero, guild), World.Get<GuildChatRequests>().HostOf(guild)))
            : Answers.SC_GUILD_MYINFO_ACK(without));
    }

    /// <summary>Sends the guild's complete data without a request.</summary>
    protected void TellRecord(Hero hero)
    {
        hero.Send(hero.Guild is { } guild
            ? Answers.SC_GUILD_DETAIL_INFO_ACK(0, GuildRecords.Whole(Book, guild, Me(hero, guild)))
            : Answers.SC_GUILD_DETAIL_INFO_ACK(ERR_NO_GUILD));
    }
}
