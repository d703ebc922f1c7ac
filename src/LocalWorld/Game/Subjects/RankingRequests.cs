/*
 * Builds rankings of characters and guilds when they are asked for, and gives players who hold a
 * good place an effect that is renewed each hour. People gathers the neighbours and the players'
 * characters of this world, and Strangers adds invented members of guilds elsewhere. The four
 * requests for characters share Tell, which filters, sorts and numbers them, and InParts splits
 * long lists into several messages. Greet and the hourly Tick both call Favour, so that a player
 * has the effect from sign-in on.
 */
namespace Tiv.LocalWorld.Game;

/// <summary>Rankings of this world and of all worlds, by level and by battle power. They are updated each full hour.</summary>
internal sealed partial class RankingRequests(World world) : Requests(world)
{
    private const int EachMessage = 60;
    private const int Hour = 3600;
    private const int Here = 1;
    /// <summary>
    /// Value of the filter that lets all classes through.
    /// </summary>
    private const int AllClasses = 0;
    private const int Best = 3;
    private const int FirstClass = 2;
    private const int Classes = 7;

    /// <summary>Difference between a class and its number in the filter.</summary>
    private const int ClassBefore = 1;

    /// <summary>Seconds for which the effects of the ranking last longer than an hour, so that there is no gap before the next one.</summary>
    private const int Grace = 5;

    /// <summary>
    /// Server time of the next round of effects. It is 0 at first, so the first tick with loaded
    /// data starts a round.
    /// </summary>
    private long _next;

    /// <summary>
    /// One line of a ranking, before it is turned into the form that the client reads. Exp only
    /// decides between equal levels.
    /// </summary>
    private sealed record Person(uint Uid, string Name, byte Class, int Level, long Exp, int Power, string Guild, int World = Here);

    /// <summary>
    /// The next full hour, in seconds: at 7300 it is 10800. Exactly on the hour, at 7200, it is
    /// also 10800, so it lies in the future at each moment.
    /// </summary>
    public static long Refresh => (ServerClock.Now / Hour + 1) * Hour;

    /// <summary>Sends the characters who wear medals: the best three of all, and of each class.</summary>
    public override void Greet(Hero hero)
    {
        // Kept as an array because People is evaluated anew on each enumeration, and would work
        // out the battle power of all characters again for each class below.
        Person[] people = [.. People()];
        Favour(hero, people);
        hero.Send(Answers.SC_PLAYER_CHARACTER_RANK_MEDAL_LIST_ACK(0, Uids(ByLevel(people), 1)));
        // Classes 2 to 8 follow each other with three places each, 21 ids in all.
        hero.Send(Answers.SC_PLAYER_POWER_RANK_MEDAL_LIST_ACK(0, Uids(Enumerable.Range(FirstClass, Classes).SelectMany(BestOf), Classes)));

        // Fills up with nulls to exactly three, so that a class with fewer characters doesn't
        // shift the places of the next class.
        IEnumerable<Person?> BestOf(int playerClass) =>
            people.Where(person => person.Class == playerClass).OrderByDescending(static person => person.Power)
                .Concat(Enumerable.Repeat<Person?>(null, Best)).Take(Best);
    }

    public override void Tick(double seconds)
    {
        if (World.Data != null && ServerClock.Now >= _next)
        {
            // Set before the work, so that the round runs once an hour and not on each tick.
            _next = Refresh;
            Person[] people = [.. People()];
            foreach (Hero hero in World.Get<Field>().Listeners)
            {
                Favour(hero, people);
            }
        }
    }

    [Request(Protocol.CS_PLAYER_CHARACTER_RANK_LIST_REQ)]
    private void ByLevel(Hero hero, uint unused, int filter) =>
        Tell<CNetData.CCharRankData>(hero, filter, Answers.SC_PLAYER_CHARACTER_RANK_LIST_ACK, byPower: false);

    [Request(Protocol.CS_PLAYER_POWER_RANK_LIST_REQ)]
    private void ByPower(Hero hero, uint unused, int filter) =>
        Tell<CNetData.CCharRankData>(hero, filter, Answers.SC_PLAYER_POWER_RANK_LIST_ACK, byPower: true);

    [Request(Protocol.CS_WORLD_CHARACTER_RANK_LIST_REQ)]
    private void ByLevelOfWorlds(Hero hero, uint unused, int filter) =>
        Tell<CNetData.CCharWorldRankData>(hero, filter, Answers.SC_WORLD_CHARACTER_RANK_LIST_ACK, byPower: false);

    [Request(Protocol.CS_WORLD_POWER_RANK_LIST_REQ)]
    private void ByPowerOfWorlds(Hero hero, uint unused, int filter) =>
        Tell<CNetData.CCharWorldRankData>(hero, filter, Answers.SC_WORLD_POWER_RANK_LIST_ACK, byPower: true);

    [Request(Protocol.CS_WORLD_GUILD_RANK_LIST_REQ)]
    private void GuildsOfWorlds(Hero hero)
    {
        // The sort keeps the order of equal levels, so guilds of this world stand before those
        // from elsewhere with the same level.
        Entrant[] guilds = [.. World.Guilds.Ranking
            .Select(static guild => Entrant.Of(guild))
            .Concat(Elsewhere.Select(Entrant.Of))
            .OrderByDescending(static guild => guild.Level)];
        CNetData.CGuildWorldRankData[] all = [.. guilds.Select((guild, place) => new CNetData.CGuildWorldRankData
        {
            nLastRank = (uint)place + 1,
            nRank = (uint)place + 1,
            nLevel = guild.Level,
            nGuildID = (int)guild.Uid,
            strchGuildName = guild.Name,
            strchName = guild.World == Here
                ? World.Guilds.Find(guild.Uid)?.Master?.Name ?? ""
                : Entrant.StandIn(guild.Uid, 0, World.Data!.Wars.Crews).Name,
            nMark = guild.Mark,
            nWorldID = guild.World,
        })];
        InParts(hero, static (page, ranks) => Answers.SC_WORLD_GUILD_RANK_LIST_ACK(0, Refresh, page, ranks), all);
    }

    private static IEnumerable<Person> ByLevel(IEnumerable<Person> people) =>
        people.OrderByDescending(static person => person.Level).ThenByDescending(static person => person.Exp);

    /// <summary>Gives a player an effect if they are among the best of any ranking. It lasts until the next one.</summary>
    private void Favour(Hero hero, Person[] people)
    {
        // Stays 0 until one of the rankings yields an effect; the later ones are then skipped, so
        // a player gets one effect at most, and the order of the list is the order of preference.
        uint buff = 0;
        // FindIndex gives -1 for somebody who isn't found, which becomes place 0, the same value
        // that the two PlaceOf methods use for players without a place.
        foreach ((RankingType ranking, int place) in (ReadOnlySpan<(RankingType, int)>)
        [
            (RankingType.RANK_CHARACTER, ByLevel(people).ToList().FindIndex(person => person.Uid == hero.Id) + 1),
            (RankingType.RANK_PVP, World.Get<RecordRequests>().PlaceOf(hero)),
            (RankingType.RANK_COLOSSED, World.Get<RaftRequests>().PlaceOf(hero)),
        ])
        {
            if (buff == 0)
            {
                World.Data!.Rankings.GetRankingBuffIdx((uint)ranking, place,
                    (EPlayerClass)hero.Character.Class, RankingCharType.RANK_COMMON, ref buff);
            }
        }
        // Lasts until the next round and a little longer: ten minutes before the hour, that is 600
        // + 5 seconds.
        hero.Effects.Add(buff, Refresh - ServerClock.Now + Grace);
    }

    private void Tell<T>(Hero hero, int filter, Func<uint, long, int, int, List<T>, CNetMsg> say, bool byPower)
        where T : CNetData.CCharRankData, new()
    {
        // The type of the entries decides whether other worlds are included, so the callers need
        // no separate switch for it.
        bool ofAllWorlds = typeof(T) == typeof(CNetData.CCharWorldRankData);
        // Filter 0 keeps everybody; filter 1 selects class 2, filter 7 class 8. Places are counted
        // after filtering, so each class has its own first place.
        IEnumerable<Person> people = (ofAllWorlds ? People().Concat(Strangers()) : People())
            .Where(person => filter == AllClasses || person.Class == filter + ClassBefore);
        people = byPower ? people.OrderByDescending(static person => person.Power) : ByLevel(people);
        InParts(hero, (page, ranks) => say(0, Refresh, filter, page, ranks), [.. people.Select((person, place) =>
        {
            var rank = new T
            {
                nLastRank = (uint)place + 1,
                nRank = (uint)place + 1,
                nClass = person.Class,
                nPlayerUID = person.Uid,
                strchName = person.Name,
                strGuildName = person.Guild,
            };
            // Only the entries for all worlds have a field for the world.
            if (rank is CNetData.CCharWorldRankData abroad)
            {
                abroad.nWorldID = person.World;
            }
            return rank;
        })]);
    }

    /// <summary>
    /// Empty places become id 0, and the result has exactly three ids per group, however few
    /// holders there are.
    /// </summary>
    private static uint[] Uids(IEnumerable<Person?> holders, int groups) =>
        [.. holders.Concat(Enumerable.Repeat<Person?>(null, Best)).Take(Best * groups).Select(static holder => holder?.Uid ?? 0)];

    private IEnumerable<Person> People()
    {
        GameData data = World.Data!;
        // Neighbours have no experience, so a player of the same level who has some stands above
        // them.
        Person OfNeighbour(NeighbourRow row) =>
            new(row.Uid, row.Name, row.Class, row.Level, 0, Abilities.Bare(row.Class, row.Level, data), GuildOf(row.Uid));
        Person OfPlayer(Character character)
        {
            // The power of players is worked out from the whole character, that of neighbours only
            // from class and level.
            int power = Abilities.Of(character, data).m_nRealPower;
            return new Person(character.Uid, character.Name, character.Class,
                character.Level, character.Exp, power, GuildOf(character.Uid));
        }
        return data.Neighbours
            .Select(OfNeighbour)
            .Concat(World.Accounts.Accounts.SelectMany(static account => account.Characters).Select(OfPlayer));
    }

    private string GuildOf(uint player) => World.Guilds.Of(player)?.Name ?? "";

    private IEnumerable<GuildRow> Elsewhere => World.Guilds.Tables.Neighbours.Where(static row => row.World != Here);

    /// <summary>Characters of other worlds. Only those who fight for their guilds are known.</summary>
    private IEnumerable<Person> Strangers() => Elsewhere.SelectMany(guild => Enumerable.Range(0, Entrant.People).Select(place =>
    {
        GameData data = World.Data!;
        (uint id, string name) = Entrant.StandIn(guild.Uid, place, data.Wars.Crews);
        // Spreads the invented people over classes 2 to 8 by their id: id 9 gives 2 + 9 % 7 = 4.
        // The same id gives the same class each time.
        byte playerClass = (byte)(FirstClass + id % Classes);
        // Members further down in the guild are five levels lower each: in a guild of level 10
        // from world 3, place 0 has level 53 and place 2 has 43.
        int level = 5 * (guild.Level - place) + guild.World;
        return new Person(id, name, playerClass, level, 0, Abilities.Bare(playerClass, level, data), guild.Name, guild.World);
    }));

    private static void InParts<T>(Hero hero, Func<int, List<T>, CNetMsg> say, T[] ranks)
    {
        const int Last = 1;
        // 130 entries make parts of 60, 60 and 10. An empty ranking still makes one empty part,
        // because otherwise the client would get no answer.
        T[][] parts = ranks.Length == 0 ? [[]] : [.. ranks.Chunk(EachMessage)];
        // Compares the arrays by reference, so only the final part carries the mark for the end,
        // even if another had the same content.
        Array.ForEach(parts, part => hero.Send(say(part == parts[^1] ? Last : 0, [.. part])));
    }
}
