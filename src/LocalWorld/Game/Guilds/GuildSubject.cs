using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>What all requests about guilds need: whose guild it is, and who may do what in it.</summary>
internal abstract class GuildSubject(World world) : Requests(world)
{
    protected GuildBook Book => World.Guilds;
    protected CGameTable.CGuildData Rules => Book.Tables.Rules;

    protected static GuildMember Me(Hero hero, Guild guild) => guild.Find(hero.Id)!;

    /// <summary>A right names the lowest position that has it.</summary>
    protected static bool May(Hero hero, int right) => hero.Guild is { } guild && (int)Me(hero, guild).Position <= right;

    protected static bool IsMaster(Hero hero) => May(hero, (int)EGuildUserPosition.GUP_MASTER);

    /// <summary>One of its members is in the world.</summary>
    protected bool IsPlayed(uint guild) => World.Get<Field>().Heroes.Any(hero => hero.Guild?.Uid == guild);

    /// <summary>Guilds that bid for their wars themselves, as no player can do it: nobody is here, or a neighbour leads them. Those with a player come first.</summary>
    protected IEnumerable<Entrant> BidThemselves => Book.Tables.Neighbours.Select(Entrant.Of)
        .Concat(Book.All.Where(guild => Book.Written(guild) == null && Book.IsLedByNeighbour(guild)).Select(static guild => Entrant.Of(guild)))
        .Where(entrant => !IsPlayed(entrant.Uid) || (Book.Find(entrant.Uid) is { } joined && Book.IsLedByNeighbour(joined)))
        .OrderByDescending(entrant => IsPlayed(entrant.Uid));

    /// <summary>
    /// What members can see of their guild, and how each of them is told: <see cref="GuildNews"/> does so when it changes, whoever changed
    /// it. Always the same parts in the same order.
    /// </summary>
    public virtual IEnumerable<(object Seen, Action<Hero> Tell)> Shown(Guild guild) => [];

    /// <summary>Whoever has just joined has to wait a day for much.</summary>
    protected static bool IsNew(Hero hero) => hero.Guild is { } guild && ServerClock.Now - Me(hero, guild).Joined < GuildBook.Day;

    /// <summary>A member's share of something, to be fetched also by whoever is away.</summary>
    protected void Post(GuildMember member, string memo, long gold, long diamonds)
    {
        foreach ((CNetData.EPostAttachType kind, long sum) in new[] { (CNetData.EPostAttachType.PAT_GOLD, gold), (CNetData.EPostAttachType.PAT_CASH, diamonds) })
        {
            if (sum > 0)
            {
                World.Get<PostRequests>().Send(member.Uid, Letter.Present(memo, kind, (uint)sum, waits: Letter.Year));
            }
        }
    }

    /// <summary>Tells what it is to its guild now: a member of some rank, or nobody.</summary>
    public void TellMembership(Hero hero, Protocol.ErrorCode without = ERR_NO_GUILD)
    {
        hero.Send(hero.Guild is { } guild ? Answers.SC_GUILD_MYINFO_ACK(0, GuildRecords.Mine(Book, guild, Me(hero, guild), World.Get<GuildChatRequests>().HostOf(guild))) : Answers.SC_GUILD_MYINFO_ACK(without));
    }

    /// <summary>Its full record, for one who didn't ask.</summary>
    protected void TellRecord(Hero hero)
    {
        hero.Send(hero.Guild is { } guild ? Answers.SC_GUILD_DETAIL_INFO_ACK(0, GuildRecords.Whole(Book, guild, Me(hero, guild))) : Answers.SC_GUILD_DETAIL_INFO_ACK(ERR_NO_GUILD));
    }
}
