namespace Tiv.LocalWorld.Game;

/// <summary>All guilds, those of neighbours and those founded by players.</summary>
internal sealed class GuildBook
{
    public const int Day = 86_400;
    private const uint FirstOfPlayers = 801;
    private const int KnownFor = 100, WeeksHeld = 3;
    private readonly World _world;

    public GuildBook(World world)
    {
        _world = world;
        if (All.Count == 0)
        {
            All.AddRange(Tables.Neighbours.Where(static row => row.Master != 0).Select(Make));
        }
        if (Castles.Count == 0)
        {
            Castles.AddRange(world.Data!.Wars.Castles.Keys
                .Order()
                .Select(map => new Castle { Map = map, CountedOn = Purchases.Today - 1 }));
            foreach (GuildRow row in Tables.Neighbours.Where(static row => row.Castle != 0))
            {
                Castle(row.Castle)!.Take(row.Uid);
                Castle(row.Castle)!.KeptSince -= (WeeksHeld - 1) * 7;
            }
        }
        All.ForEach(guild => guild.Members.RemoveAll(member => IsGone(member.Uid)));
        All.RemoveAll(static guild => guild.Members.Count == 0);
        foreach (GuildMember member in All.SelectMany(static guild => guild.Members))
        {
            // neighbours have other names if the game's language was changed
            member.Name = world.Data!.Neighbour(member.Uid)?.Name ?? member.Name;
        }
        foreach (Guild guild in All.Where(IsLedByNeighbour))
        {
            if (Written(guild) is { } row)
            {
                guild.Name = row.Name;
                guild.Introduction = row.Introduction;
                guild.Joining = row.Joining;
            }
        }
    }

    public List<Guild> All => _world.Accounts.Guilds;
    public List<Castle> Castles => _world.Accounts.Castles;
    public GuildTables Tables => _world.Data!.Guilds;
    public static int Week => Purchases.Today / 7;

    /// <summary>All guilds, the strongest first.</summary>
    public IEnumerable<Guild> Ranking =>
        All.OrderByDescending(static guild => guild.Level).ThenByDescending(static guild => guild.Exp).ThenBy(static guild => guild.Uid);

    public Guild? Find(uint uid) => All.Find(guild => guild.Uid == uid);
    public Guild? Of(uint player) => All.Find(guild => guild.Find(player) != null);
    public Guild? Find(string name) => All.Find(guild => guild.Name.Equals(name, StringComparison.OrdinalIgnoreCase));
    public Castle? Castle(uint map) => Castles.Find(castle => castle.Map == map);
    public Castle? CastleOf(Guild guild) => Castles.Find(castle => castle.Keeper == guild.Uid);

    /// <summary>Whether a player is the master of a guild that holds a castle. They wear a crown.</summary>
    public bool IsLord(uint player) => Of(player) is { } guild && guild.Master?.Uid == player && CastleOf(guild) != null;

    public void TellLord(uint player)
    {
        CNetMsg news = Answers.SC_ZONE_PLAYER_CASTLE_MASTER_CHANGE_ACK(player, (byte)(IsLord(player) ? 1 : 0));
        foreach (Hero hero in _world.Get<Field>().Listeners)
        {
            hero.Send(news);
        }
    }

    /// <summary>What all players may know about a guild, also about one that only appears in wars; empty if there is none.</summary>
    public (string Name, short Mark, int Level, string Master) Known(uint uid) =>
        Find(uid) is { } guild ? (guild.Name, guild.Mark, guild.Level, guild.Master?.Name ?? "")
        : Tables.Neighbours.Find(row => row.Uid == uid) is { } row ? (row.Name, row.Mark, row.Level, "") : ("", (short)0, 0, "");
    public bool HasName(string name) => All.Exists(guild => guild.Name.Equals(name, StringComparison.OrdinalIgnoreCase))
        || Tables.Neighbours.Exists(row => row.Name.Equals(name, StringComparison.OrdinalIgnoreCase));
    public GuildRow? Written(Guild guild) => Tables.Neighbours.Find(row => row.Uid == guild.Uid);
    public bool IsFull(Guild guild) => guild.Members.Count >= Tables.Levels[guild.Level].Max_User_Count;
    public IEnumerable<Hero> Heroes(Guild guild) => _world.Get<Field>().Heroes.Where(hero => hero.Guild == guild);
    public Hero? Hero(uint uid) => _world.Get<Field>().Heroes.FirstOrDefault(hero => hero.Id == uid);

    public void Tell(Guild guild, CNetMsg msg, Hero? but = null)
    {
        foreach (Hero hero in Heroes(guild).Where(hero => hero != but).ToArray())
        {
            hero.Send(msg);
        }
    }

    public Guild Found(string name, short mark, Hero master)
    {
        var guild = new Guild
        {
            Uid = Math.Max(FirstOfPlayers, All.Max(static guild => guild.Uid) + 1),
            Name = name,
            Mark = mark,
            PaidWeek = Week,
            RaceWeek = Week,
        };
        All.Add(guild);
        Join(guild, master, EGuildUserPosition.GUP_MASTER);
        return guild;
    }

    public void Join(Guild guild, Hero hero, EGuildUserPosition position = EGuildUserPosition.GUP_MEMBER)
    {
        Enrol(guild, Member(hero.Character, position));
        Belong(hero, guild);
        GoalRequests.Done(hero, EAchieveType.ACH_GUILD_JOIN, 1);
    }

    public void Leave(Guild guild, uint player)
    {
        guild.Members.RemoveAll(member => member.Uid == player);
        _world.Get<GuildAuctionRequests>().Withdraw(guild, player);
        if (Hero(player) is { } hero)
        {
            hero.Character.LeftGuild = ServerClock.Now;
            Belong(hero, null);
            WarMaps.LeaveGuild(hero);
        }
    }

    /// <summary>Sets the guild of a player, and tells everybody who sees them.</summary>
    private void Belong(Hero hero, Guild? guild)
    {
        hero.Guild = guild;
        hero.Zone?.TellAgain(hero);
        Favour(hero);
    }

    /// <summary>Updates the effects that a player gets from their guild: for a castle or a domain, and for burning lamps.</summary>
    public void Favour(Hero hero)
    {
        if (hero.Zone == null)
        {
            return; // called again when the player has arrived on a map
        }
        Give((uint)hero.Zone.Data.Wars.Rules.Siege_Buff, hero.Guild is { } guild && CastleOf(guild) != null ? 7 * Day : 0);
        Give((uint)hero.Zone.Data.Wars.Rules.DomainBuff, hero.Guild is { Domain: not 0 } ? 7 * Day : 0);
        for (int lamp = 0; lamp < Tables.Lamps.Count; lamp++)
        {
            Give(Tables.Lamps[lamp].Buff, (hero.Guild?.Lamps[lamp].Until ?? 0) - ServerClock.Now);
        }

        void Give(uint buff, double seconds)
        {
            if (seconds > 0)
            {
                hero.Effects.Add(buff, seconds);
            }
            else
            {
                hero.Effects.End(buff);
            }
        }
    }

    /// <summary>Number of the guild that holds a domain, including guilds that only appear in wars; 0 for none.</summary>
    public uint Holder(uint domain) =>
        All.Find(guild => guild.Domain == domain)?.Uid ?? _world.Accounts.DomainsOfStrangers.GetValueOrDefault(domain);

    /// <param name="domain">Number of the domain.</param>
    /// <param name="to">Number of its new holder; 0 for none.</param>
    public void HandOver(uint domain, uint to)
    {
        (Guild? before, Guild? next) = (Find(Holder(domain)), Find(to));
        if (before != null && before != next)
        {
            _world.Get<GuildFundRequests>().ShareLast(before);
        }
        before?.Hold(0);
        next?.Hold(domain);
        _world.Accounts.DomainsOfStrangers[domain] = next == null ? to : 0;
        foreach (Hero hero in new[] { before, next }.OfType<Guild>().Distinct().SelectMany(Heroes).ToArray())
        {
            Favour(hero);
            _world.Get<GuildFundRequests>().TellMembership(hero);
        }
    }

    /// <summary>Removes a guild that has no members left.</summary>
    public void Close(Guild guild)
    {
        All.Remove(guild);
        CastleOf(guild)?.Take(0);
        Castles.ForEach(castle => castle.Bids.RemoveAll(bid => bid.Guild == guild.Uid));
        foreach (Guild other in All)
        {
            other.Allies.Remove(guild.Uid);
            other.Enemies.Remove(guild.Uid);
            other.Asked.Remove(guild.Uid);
        }
    }

    public void Grow(Guild guild, long exp)
    {
        guild.Exp += exp;
        int before = guild.Level;
        while (Tables.Levels.TryGetValue(guild.Level + 1, out CGameTable.SGuildLevel next) && guild.Exp >= next.Exp)
        {
            guild.Level++;
        }
        if (guild.Level != before)
        {
            Tell(guild, Answers.SC_GUILD_LEVEL_UPDATE_NOTI(guild.Uid, guild.Level));
        }
    }

    /// <summary>The guild of a character. Ready-made characters may be members from the beginning.</summary>
    public Guild? Of(Character character)
    {
        Guild? guild = Of(character.Uid);
        if (guild != null
            || character.LeftGuild != 0
            || _world.Data!.Written(character, "Guild").Split(' ') is not [var uid, var position]
            || Find((uint)WorldText.Number(uid)) is not { } written)
        {
            return guild;
        }
        if ((EGuildUserPosition)WorldText.Number(position) == EGuildUserPosition.GUP_MASTER && written.Master is { } master)
        {
            master.Position = EGuildUserPosition.GUP_MEMBER;
        }
        GuildMember member = Member(character, (EGuildUserPosition)WorldText.Number(position));
        member.Joined -= _world.Data.Written(character, "GuildDays", 0) * Day + 3600;
        bool isFresh = written.Members.TrueForAll(member => _world.Data.Neighbour(member.Uid) != null);
        Enrol(written, member);
        if (isFresh) // only for the first such character; later ones find the guild as it is now
        {
            new WrittenGuild(this, written, character, _world.Data).Fill();
        }
        return written;
    }

    /// <summary>How much a neighbour works for the guild: between 6 and 16 points for each level.</summary>
    private static int Zeal(NeighbourRow neighbour) => 6 + (int)(neighbour.Uid * 7 % 11);

    /// <summary>Adds the weekly work of the neighbours in a guild.</summary>
    public void ShareWork(Guild guild)
    {
        foreach (GuildMember member in guild.Members.Where(static member => member.ThisWeek.Now == 0))
        {
            if (_world.Data!.Neighbour(member.Uid) is { } neighbour)
            {
                int work = neighbour.Level * Zeal(neighbour);
                member.Contribution += work;
                member.ThisWeek.Add(work, (int)ENpcShopResetType.NSRT_WEEKLY);
                member.GivenThisWeek.Add(work * 2 / 3, (int)ENpcShopResetType.NSRT_WEEKLY);
            }
        }
    }

    /// <summary>Adds a member. Their applications to other guilds are removed.</summary>
    public void Enrol(Guild guild, GuildMember member)
    {
        guild.Members.Add(member);
        All.ForEach(other => other.Applicants.RemoveAll(applicant => applicant.Uid == member.Uid));
    }

    private static GuildMember Member(Character character, EGuildUserPosition position) =>
        new() { Uid = character.Uid, Name = character.Name, Class = character.Class, Position = position, Joined = ServerClock.Now };

    /// <summary>The weekly upkeep. Guilds of a low level pay nothing.</summary>
    public long Upkeep(Guild guild) => guild.Level <= Tables.Rules.Guild_Tax_FreeLv ? 0 : 1000L * guild.Level;

    public bool IsPaid(Guild guild) => guild.PaidWeek >= Week || Upkeep(guild) == 0 || IsLedByNeighbour(guild);

    /// <summary>The guild's master is a neighbour, who always pays the upkeep.</summary>
    public bool IsLedByNeighbour(Guild guild) => _world.Data!.Neighbour(guild.Master?.Uid ?? 0) != null;

    /// <summary>The neighbour at a place in the list of a guild's fighters, which begins with the master; null at the end of the list.</summary>
    public NeighbourRow? Fighter(uint guild, int place) =>
        Find(guild)?.Members
            .OrderByDescending(static member => member.Position == EGuildUserPosition.GUP_MASTER)
            .Select(member => _world.Data!.Neighbour(member.Uid))
            .OfType<NeighbourRow>()
            .ElementAtOrDefault(place);

    /// <summary>Whether the character has been deleted.</summary>
    private bool IsGone(uint player) => _world.Data!.Neighbours.TrueForAll(row => row.Uid != player)
        && !_world.Accounts.Accounts.Exists(account => account.Characters.Exists(character => character.Uid == player));

    private Guild Make(GuildRow row)
    {
        CGameTable.SGuildLevel level = Tables.Levels[row.Level];
        var guild = new Guild
        {
            Uid = row.Uid, Name = row.Name, Mark = row.Mark, Level = row.Level, Exp = level.Exp + level.Lv_Up_Need_Exp / 2,
            Fund = row.Level * 5000L, Joining = row.Joining,
            Introduction = row.Introduction, PaidWeek = Week, PromotedUntil = row.Promoted ? long.MaxValue : 0,
        };
        guild.UpkeepPaid = Upkeep(guild);
        guild.Hold(row.Domain);
        Add(row.Master, EGuildUserPosition.GUP_MASTER);
        Add(row.Deputy, EGuildUserPosition.GUP_SUBMASTER);
        Array.ForEach(row.Members, member => Add(member, EGuildUserPosition.GUP_MEMBER));
        ShareWork(guild);
        guild.PresentYesterday = guild.Members.Count;
        return guild;

        void Add(uint uid, EGuildUserPosition position)
        {
            if (_world.Data!.Neighbours.Find(neighbour => neighbour.Uid == uid) is { } neighbour)
            {
                guild.Members.Add(new GuildMember
                {
                    Uid = uid, Name = neighbour.Name, Class = neighbour.Class, Position = position,
                    Joined = ServerClock.Now - KnownFor * Day, Contribution = neighbour.Level * (70L + Zeal(neighbour) * Zeal(neighbour)),
                });
            }
        }
    }
}
