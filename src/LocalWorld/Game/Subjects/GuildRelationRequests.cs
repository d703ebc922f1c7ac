/*
 * Keeps alliances and hostility between guilds, and the grudges of their members. A request for an
 * alliance is an entry in Asked of the guild that asks; Ally turns it into entries in Allies of
 * both guilds, whether the other side agrees through Decide, by a request of its own in
 * AskOrRelease, or by the delayed answer in Ask. Grudges are avenged by Fell or Tick, both through
 * Avenge, and IsOpen decides whether one is listed as a request or as history. Shown makes changes
 * visible to GuildNews, which then tells members.
 */
using static Tiv.CNetData.CGuildAllianceData;
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>Allied and hostile guilds, and revenge for members.</summary>
internal sealed partial class GuildRelationRequests(World world) : GuildSubject(world)
{
    private const double AnswersAfter = 3, LooksEvery = 5;
    private const int AvengedAfter = 600, RememberedFor = 30 * GuildBook.Day;
    private const int ForFoe = 10, Weekly = (int)ENpcShopResetType.NSRT_WEEKLY;
    public const int RevengesEach = 3;
    private double _untilLook;

    public override void Greet(Hero hero)
    {
        const int Alliances = 8;
        if (May(hero, Rules.Union_SignUp))
        {
            // Requests are stored only with the guild that asks, so those received are found by
            // searching all guilds.
            Remind(hero, Alliances, Book.All.Count(other => other.Asked.Contains(hero.Guild!.Uid)));
        }
        RemindOfRevenges(hero);
    }

    /// <summary>Shows a red dot if other members have asked for revenge.</summary>
    private static void RemindOfRevenges(Hero hero)
    {
        const int Revenges = 21;
        Remind(hero, Revenges, hero.Guild?.Grudges.Count(grudge => grudge.IsOpen(ServerClock.Now) && grudge.Asks != hero.Id) ?? 0);
    }

    public override IEnumerable<(object Seen, Action<Hero> Tell)> Shown(Guild guild)
    {
        // The zeros keep the lists apart. A single ally 7 gives 7 0 0 0 and a single enemy 7 gives
        // 0 7 0 0; without them both would read 7.
        IEnumerable<uint> askedBy = Book.All.Where(other => other.Asked.Contains(guild.Uid)).Select(static other => other.Uid);
        yield return (string.Join(' ', [.. guild.Allies, 0, .. guild.Enemies, 0, .. guild.Asked, 0, .. askedBy]),
            // this message makes clients ask for the complete list
            static hero => hero.Send(Answers.SC_GUILD_ALLIANCEENEMEY_LIST_RESET_ACK(0, [])));
        // Only keys of open requests, so one that runs out changes the text without any event.
        IEnumerable<long> open = guild.Grudges.Where(static grudge => grudge.IsOpen(ServerClock.Now)).Select(static grudge => grudge.Key);
        yield return (string.Join(' ', open), hero =>
        {
            TellRevenges(hero);
            RemindOfRevenges(hero);
        });
    }

    /// <summary>Lets a neighbour of the guild take revenge after a while, if the other neighbour is in the world, because players can't fight neighbours.</summary>
    public override void Tick(double seconds)
    {
        if (World.Data == null || (_untilLook -= seconds) > 0)
        {
            return;
        }
        _untilLook = LooksEvery;
        foreach (Guild guild in Book.All)
        {
            // Grudges stay for RememberedFor after Until, so that Avenged can still list them.
            guild.Grudges.RemoveAll(static grudge => grudge.Until + RememberedFor < ServerClock.Now);
            // Counts by index because Avenge replaces an entry in this list, which would break a
            // foreach.
            for (int at = 0; at < guild.Grudges.Count; at++)
            {
                GuildGrudge grudge = guild.Grudges[at];
                // If Until is a day after time T, the second test is true from just after T + 600.
                // Both killer and avenger must be neighbours on a map, and the avenger can't be
                // the one who asked.
                if (grudge.IsOpen(ServerClock.Now)
                    && grudge.Until - GuildBook.Day + AvengedAfter < ServerClock.Now
                    && IsAbout(grudge.Killer)
                    && guild.Members.Find(member => member.Uid != grudge.Asks && IsAbout(member.Uid)) is { } avenger)
                {
                    Avenge(guild, grudge, avenger.Name);
                }
            }
        }
    }

    /// <summary>Rewards a member who has beaten a player of a hostile guild, and ends the requests for revenge on that player.</summary>
    public override void Fell(Fighter by, Fighter target)
    {
        if (by is not Hero { Guild: { } guild } winner)
        {
            return;
        }
        // A target without a guild gives 0, so this relies on 0 not being the Uid of a guild; Find
        // below also reads 0 as no Uid.
        if (guild.Enemies.Contains(target switch { Hero hero => hero.Guild?.Uid ?? 0, Rival rival => rival.Guild, _ => 0 }))
        {
            GuildMember me = Me(winner, guild);
            me.Contribution += ForFoe;
            me.ThisWeek.Add(ForFoe, Weekly);
            me.FoughtThisWeek.Add(ForFoe, Weekly);
        }
        // Revenge doesn't depend on hostility: a killer of any guild counts, and unlike in Tick
        // the winner may be the one who asked.
        if (target is Hero)
        {
            guild.Grudges
                .FindAll(grudge => grudge.Killer == target.Id && grudge.IsOpen(ServerClock.Now))
                .ForEach(grudge => Avenge(guild, grudge, winner.Character.Name));
        }
    }

    private void Avenge(Guild guild, GuildGrudge grudge, string avenger)
    {
        // The record is copied with the avenger and put in the same place. It must still be in the
        // list, or IndexOf gives -1 and the index fails.
        guild.Grudges[guild.Grudges.IndexOf(grudge)] = grudge with { Avenger = avenger };
        Book.Tell(guild, Answers.SC_CHAT_GUILD_REVENGE_NOTI(avenger, People(guild, grudge).Killer.Name));
    }

    private bool IsAbout(uint neighbour) => World.Data!.Neighbour(neighbour) is { Map: not 0 };

    [Request(Protocol.CS_GUILD_ALLIANCE_ASKDEL_REQ)]
    private void AskOrRelease(Hero hero, uint guild, uint unused, uint unused2, int ends, [Sent(CNetData.MAX_GUILD_NAME_SIZE)] string name)
    {
        (Guild? other, bool release) = (Find(guild, name), ends == 1);
        Protocol.ErrorCode result = !May(hero, Rules.Union_SignUp) ? ERR_NO_PERMISSION
            : other == null || other == hero.Guild ? ERR_NO_GUILD
            : release ? (hero.Guild!.Allies.Contains(other.Uid) ? ERR_SUCCESS : ERR_NO_OBJ)
            : MayAlly(hero.Guild!, other);
        // A request that meets one from the other side becomes an alliance at once. The value
        // stays true if Ally then refuses, so the other guild isn't told of a new request.
        bool agreed = result == ERR_SUCCESS && !release && other!.Asked.Contains(hero.Guild!.Uid); // both guilds have asked each other
        if (agreed)
        {
            result = Ally(other!, hero.Guild!);
        }
        else if (result == ERR_SUCCESS && release)
        {
            // An alliance is stored in both guilds, so it has to be removed from both.
            hero.Guild!.Allies.Remove(other!.Uid);
            other.Allies.Remove(hero.Guild.Uid);
            World.Get<GuildChatRequests>().Part(hero.Guild, other);
        }
        else if (result == ERR_SUCCESS)
        {
            Ask(hero, hero.Guild!, other!);
        }
        Answer(hero, Answers.SC_GUILD_ALLIANCE_ASKDEL_ACK, result, release, other?.Name ?? name);
        if (result == ERR_SUCCESS && !release && !agreed)
        {
            Book.Tell(other!, Answers.SC_GUILD_ALLIANCE_ASK_NEW_ACK());
        }
    }

    [Request(Protocol.CS_GUILD_ALLIANCE_ASK_LIST_REQ)]
    private void Asked(Hero hero)
    {
        List<(E_AllianceRequestType Type, CNetData.CGuildAllianceData Guild)> asked = [];
        if (hero.Guild is { } guild)
        {
            asked.AddRange(Book.All
                .Where(other => guild.Asked.Contains(other.Uid))
                .Select(static other => (E_AllianceRequestType.Sent, GuildRecords.Other(other))));
            asked.AddRange(Book.All
                .Where(other => other.Asked.Contains(guild.Uid))
                .Select(static other => (E_AllianceRequestType.Received, GuildRecords.Other(other))));
        }
        hero.Send(Answers.SC_GUILD_ALLIANCE_ASK_LIST_ACK(0, asked));
    }

    /// <summary>Answers another guild's request for an alliance. A refusal also withdraws the own request.</summary>
    [Request(Protocol.CS_GUILD_ALLIANCE_ASK_ANS_REQ)]
    private void Decide(Hero hero, uint guild, uint unused, uint unused2, int answer)
    {
        Guild? other = Book.Find(guild);
        bool yes = answer == 1;
        // Yes needs a request from the other guild. For no, an own request is enough, so a guild
        // can withdraw it this way. Ally comes last because it changes both guilds.
        Protocol.ErrorCode result = !May(hero, Rules.Union_SignUp) ? ERR_NO_PERMISSION
            : other == null ? ERR_NO_GUILD
            : !(other.Asked.Contains(hero.Guild!.Uid) || (!yes && hero.Guild.Asked.Contains(other.Uid))) ? ERR_NO_OBJ
            : yes ? Ally(other, hero.Guild) : ERR_SUCCESS;
        if (result == ERR_SUCCESS && !yes)
        {
            other!.Asked.Remove(hero.Guild!.Uid);
            hero.Guild.Asked.Remove(other.Uid);
        }
        hero.Send(Answers.SC_GUILD_ALLIANCE_ASK_ANS_ACK(0, result, 0, answer));
    }

    [Request(Protocol.CS_GUILD_ENEMEY_ADDDEL_REQ)]
    private void NameFoe(Hero hero, uint guild, uint unused, uint unused2, int ends, [Sent(CNetData.MAX_GUILD_NAME_SIZE)] string name)
    {
        (Guild? other, bool release) = (Find(guild, name), ends == 1);
        // The Remove and Add at the end of the chain do the work, and what they return picks the
        // answer, so nothing changes if an earlier test fails. Only the own guild's Enemies
        // change; the other guild doesn't become hostile in return.
        Protocol.ErrorCode result = !May(hero, Rules.Hostile_SignUp) ? ERR_NO_PERMISSION
            : other == null || other == hero.Guild ? ERR_NO_GUILD
            : release ? (hero.Guild!.Enemies.Remove(other.Uid) ? ERR_SUCCESS : ERR_NO_GUILD)
            : hero.Guild!.Allies.Contains(other.Uid) ? ERR_GUILD_ALREADY_ALLI
            : hero.Guild.Enemies.Count >= Rules.Hostile_Max_Count ? ERR_GUILD_OVER_ENEMY_CNT
            : hero.Guild.Enemies.Add(other.Uid) ? ERR_SUCCESS : ERR_GUILD_ALREADY_ENEMY;
        Answer(hero, Answers.SC_GUILD_ENEMEY_ADDDEL_ACK, result, release, other?.Name ?? name);
    }

    [Request(Protocol.CS_GUILD_REVENGE_REQUEST_LIST_REQ)]
    private void TellRevenges(Hero hero)
    {
        List<GuildGrudge> open = hero.Guild?.Grudges.FindAll(static grudge => grudge.IsOpen(ServerClock.Now)) ?? [];
        List<CNetData.CGuildRevengeNow> records = [];
        foreach (GuildGrudge grudge in open)
        {
            (GuildMember killer, Guild? home, GuildMember asks) = People(hero.Guild!, grudge);
            records.Add(new CNetData.CGuildRevengeNow
            {
                lLogKey = grudge.Key, byKillerJobClass = killer.Class, chKillerName = killer.Name,
                nKillerGuildMark = (ushort)(home?.Mark ?? 0), chKillerGuildName = home?.Name ?? "",
                byRequestorJobClass = asks.Class, chRequestorName = asks.Name, tExpiredTime = grudge.Until,
            });
        }
        hero.Send(Answers.SC_GUILD_REVENGE_REQUEST_LIST_ACK(0, 1,
            (byte)open.Count(grudge => grudge.Asks == hero.Id), (byte)RevengesEach, records));
    }

    [Request(Protocol.CS_GUILD_REVENGE_HISTORY_REQ)]
    private void Avenged(Hero hero)
    {
        List<GuildGrudge> over = hero.Guild?.Grudges.FindAll(static grudge => !grudge.IsOpen(ServerClock.Now)) ?? [];
        List<CNetData.CGuildRevengeHistory> history = [];
        foreach (GuildGrudge grudge in over)
        {
            (GuildMember killer, Guild? home, GuildMember asks) = People(hero.Guild!, grudge);
            // The avenger is looked up by name in the guild as it is now. If they aren't found,
            // the class of the one who asked is sent.
            history.Add(new CNetData.CGuildRevengeHistory
            {
                byKillerJobClass = killer.Class, chKillerName = killer.Name,
                nKillerGuildMark = (ushort)(home?.Mark ?? 0), chKillerGuildName = home?.Name ?? "",
                byRequestorJobClass = asks.Class, chRequestorName = asks.Name,
                byRevengerJobClass = hero.Guild!.Find(grudge.Avenger)?.Class ?? asks.Class, chRevengerName = grudge.Avenger,
            });
        }
        hero.Send(Answers.SC_GUILD_REVENGE_HISTORY_ACK(0, 0, history));
    }

    /// <summary>Lets a member travel to the player on whom revenge is asked, if they can be fought there.</summary>
    [Request(Protocol.CS_GUILD_REVENGE_PK_MOVEMAP_REQ)]
    private void GoAndAvenge(Hero hero, long key)
    {
        // Null without a guild, for an unknown key or for a request that is over; all three give
        // ERR_TIME_EXPIRED.
        GuildGrudge? grudge = hero.Guild?.Grudges.Find(grudge => grudge.Key == key && grudge.IsOpen(ServerClock.Now));
        Fighter? killer = grudge == null ? null : World.Get<Acquaintances>().Present(grudge.Killer);
        Protocol.ErrorCode result = grudge == null ? ERR_TIME_EXPIRED : World.Get<RecordRequests>().MaySeek(hero, killer);
        CNetMsg answer = Answers.SC_GUILD_REVENGE_PK_MOVEMAP_ACK(0, 0, result);
        if (result == ERR_SUCCESS)
        {
            RecordRequests.Lead(hero, killer!, answer);
        }
        hero.Send(answer);
    }

    /// <summary>
    /// The name only counts if the uid is 0.
    /// </summary>
    private Guild? Find(uint uid, string name) => uid != 0 ? Book.Find(uid) : Book.Find(name);

    private static void Answer(Hero hero, Func<int, Protocol.ErrorCode, int, int, string, CNetMsg> say,
        Protocol.ErrorCode result, bool release, string name)
    {
        hero.Send(say(0, result, 0, release ? 1 : 0, name));
    }

    /// <summary>
    /// A pending request counts as already allied. Both guilds must have room for an ally, but the
    /// limit of requests applies only to the one that asks.
    /// </summary>
    private Protocol.ErrorCode MayAlly(Guild guild, Guild other) =>
        guild.Allies.Contains(other.Uid) || guild.Asked.Contains(other.Uid) ? ERR_GUILD_ALREADY_ALLI
        : guild.Enemies.Contains(other.Uid) ? ERR_GUILD_ALREADY_ENEMY
        : guild.Allies.Count >= Rules.Union_Max_Count || other.Allies.Count >= Rules.Union_Max_Count
            || guild.Asked.Count >= Rules.Guild_Request_Limit ? ERR_GUILD_OVER_ALLI_CNT
        : ERR_SUCCESS;

    private void Ask(Hero hero, Guild guild, Guild other)
    {
        guild.Asked.Add(other.Uid);
        // A written guild with an answer in Alliances replies by itself, but only if Book.Heroes
        // finds none of its heroes.
        if (Book.Written(other)?.Alliances is { Length: > 0 } answer && !Book.Heroes(other).Any())
        {
            hero.Zone.After(AnswersAfter, () =>
            {
                // Remove gives false if the request was answered or withdrawn in the meantime;
                // then nothing happens. Any text but accept is a refusal. If Ally finds no room
                // now, the request is just gone.
                if (guild.Asked.Remove(other.Uid) && answer == "accept")
                {
                    Ally(guild, other);
                }
            });
        }
    }

    private Protocol.ErrorCode Ally(Guild guild, Guild other)
    {
        // Checked again, because the lists may have grown since the request was made and Decide
        // doesn't call MayAlly.
        if (guild.Allies.Count >= Rules.Union_Max_Count || other.Allies.Count >= Rules.Union_Max_Count)
        {
            return ERR_GUILD_OVER_ALLI_CNT;
        }
        // All four changes belong together: Allies must match in both guilds, and requests in
        // either direction are settled.
        guild.Allies.Add(other.Uid);
        other.Allies.Add(guild.Uid);
        guild.Asked.Remove(other.Uid);
        other.Asked.Remove(guild.Uid);
        return ERR_SUCCESS;
    }

    private (GuildMember Killer, Guild? Home, GuildMember Asks) People(Guild guild, GuildGrudge grudge)
    {
        Guild? home = Book.All.Find(other => other.Find(grudge.Killer) != null);
        Somebody? killer = World.Get<Acquaintances>().Find(grudge.Killer);
        // A killer without a guild gets a new record with name and class from Acquaintances, or an
        // empty name and class 0 if unknown there. For a member who asked but has left, only the
        // Uid is set.
        return (home?.Find(grudge.Killer) ?? new GuildMember { Uid = grudge.Killer, Name = killer?.Name ?? "", Class = killer?.Class ?? 0 },
            home, guild.Find(grudge.Asks) ?? new GuildMember { Uid = grudge.Asks });
    }
}
