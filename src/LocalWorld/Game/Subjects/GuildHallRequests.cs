using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>The guild's rented hall, and the raids that begin there. All members may take part until the boss has fallen or the time is over.</summary>
internal sealed partial class GuildHallRequests(World world) : GuildSubject(world)
{
    public const uint Hall = 60101;
    private const int SecondsToLeave = 60;
    private const double LooksEvery = 5;
    private double _untilLook;

    private Field Field => World.Get<Field>();

    public static bool IsRented(Guild guild) => guild.HallUntil > ServerClock.Now;

    /// <summary>Whether a player may enter the hall or a raid. Players inside who no longer may are sent home.</summary>
    public override Protocol.ErrorCode MayEnter(Character character, Hero? hero, CGameTable.SMapData map)
    {
        if (hero == null)
        {
            return ERR_SUCCESS;
        }
        return map.MapType switch
        {
            EMapType.MT_GUILD_AGIT =>
                hero.Guild == null ? ERR_NO_GUILD_MEMBER
                : IsRented(hero.Guild) ? ERR_SUCCESS
                : ERR_NO_GUILD_AGIT,
            EMapType.MT_GUILDRAID_DUNGEON =>
                hero.Guild == null ? ERR_NO_GUILD
                : hero.Guild.Raids.GetValueOrDefault(map.Index)?.Runs == true ? ERR_SUCCESS
                : ERR_GUILD_RAID_NOT_EXIST,
            _ => ERR_SUCCESS,
        };
    }

    public override void Tick(double seconds)
    {
        if (World.Data == null || (_untilLook -= seconds) > 0)
        {
            return;
        }
        _untilLook = LooksEvery;
        foreach (Guild guild in Book.All)
        {
            foreach ((uint map, GuildRaid raid) in guild.Raids
                .Where(static raid => raid.Value is { Cleared: false, Runs: false })
                .ToArray())
            {
                guild.Raids.Remove(map);
                Present(map).ForEach(hero => DungeonRewards.TellEnd(hero, map, ERR_GUILDRAID_FAIL_OVERTIME, 0));
            }
        }
        bool LacksHall(Guild guild) =>
            !IsRented(guild)
                && Book.IsLedByNeighbour(guild)
                && guild.Level >= Book.Tables.Rents[0].Level
                && Book.Heroes(guild).Any();
        foreach (Guild guild in Book.All.Where(LacksHall))
        {
            // a guild led by a neighbour gets its hall automatically, because its members can't rent it
            guild.HallUntil = ServerClock.Now + Book.Tables.Rents[0].Seconds;
        }
        foreach (Hero hero in Field.Present)
        {
            CGameTable.SMapData map = Field.Data.Maps[hero.Zone.Map.Id];
            bool leaves = hero.Guild?.Raids.GetValueOrDefault(map.Index) is { Cleared: true } raid
                && ServerClock.Now < raid.End + SecondsToLeave;
            if (map.MapType is EMapType.MT_GUILD_AGIT or EMapType.MT_GUILDRAID_DUNGEON
                && !leaves
                && MayEnter(hero.Character, hero, map) != ERR_SUCCESS)
            {
                DungeonRewards.SendHome(hero, map.Index);
            }
        }
    }

    /// <summary>
    /// Opens the next raid when a member enters the hall of a guild that is led by a neighbour, because members can't do that.
    /// Also tells players who come back to a raid how it ended.
    /// </summary>
    public override void Done(Hero hero, EQuestMissionType deed, uint which, int count)
    {
        if (deed == EQuestMissionType.QMT_ENTER_SCENE
            && hero.Guild?.Raids is { } raids
            && Book.Tables.Raids.TryGetValue(which, out CGameTable.SGuildRaidDungeon row))
        {
            GuildRaid? raid = raids.GetValueOrDefault(which);
            if (raid == null && hero.IsBack)
            {
                DungeonRewards.TellEnd(hero, which, ERR_GUILDRAID_FAIL_OVERTIME, 0);
            }
            else if (raid is { Cleared: true } && raid.End + SecondsToLeave > ServerClock.Now)
            {
                TellWon(hero, row, (int)(raid.End + SecondsToLeave - ServerClock.Now));
            }
        }
        if (deed == EQuestMissionType.QMT_ENTER_SCENE && which == Hall && hero.Guild is { } guild && Book.IsLedByNeighbour(guild)
            && Book.Tables.Raids.Values
                .Where(row => MayOpen(guild, row) == ERR_SUCCESS)
                .OrderBy(static row => row.Index)
                .FirstOrDefault() is { Index: > 0 } next)
        {
            Open(guild, next);
        }
    }

    /// <summary>Ends a raid when its boss has fallen. The guild gets experience, and everybody there a reward.</summary>
    public override void Fell(Fighter by, Fighter target)
    {
        uint map = target.Zone.Map.Id;
        if (target is not Monster { IsBoss: true }
            || Book.Tables.Raids.GetValueOrDefault(map) is not { Index: > 0 } row
            || Book.All.Find(guild => guild.Raids.GetValueOrDefault(map)?.Runs == true) is not { } guild)
        {
            return;
        }
        guild.Raids[map] = guild.Raids[map] with { End = ServerClock.Now, Cleared = true };
        Book.Grow(guild, row.RewardGuildExp);
        List<Hero> present = Present(map);
        foreach (Hero hero in present)
        {
            hero.Purse.Add(EPropertType.GUILD_COIN, row.Reward_GuildCoin);
            TellWon(hero, row, SecondsToLeave);
        }
        World.Get<GuildAuctionRequests>().Offer(guild, map, Math.Max(1, present.Count), target.Zone.Luck);
    }

    public override string Word => "raid";

    /// <summary>For tests: "win" or "end" the raid of the player's guild. "end" after a victory sends everybody home.</summary>
    public override void Happen(Hero hero, string[] words)
    {
        foreach ((uint map, GuildRaid raid) in hero.Guild?.Raids
            .Where(static raid => raid.Value.Runs || raid.Value.Cleared)
            .ToArray() ?? [])
        {
            switch (words.FirstOrDefault())
            {
                case "win":
                    Zone zone = Field.Zone(map)!;
                    zone.Entities
                        .OfType<Monster>()
                        .Where(static monster => monster is { IsBoss: true, IsAlive: true })
                        .ToList()
                        .ForEach(boss => zone.Fell(boss));
                    break;
                case "end":
                    hero.Guild!.Raids[map] = raid with { End = ServerClock.Now - (raid.Cleared ? SecondsToLeave : 0) };
                    break;
            }
        }
    }

    /// <summary>The state of the raids, which players in the hall see.</summary>
    public override IEnumerable<(object Seen, Action<Hero> Tell)> Shown(Guild guild)
    {
        string state = string.Join(' ', guild.Raids.Select(static raid => (raid.Key, raid.Value.Start, raid.Value.Runs, raid.Value.Rests)));
        yield return (state, TellRaids);
    }

    /// <summary>Sends all raids, even those that were never opened, because clients keep the old state of missing ones.</summary>
    [Request(Protocol.CS_GUILD_RAID_LIST_REQ)]
    private void TellRaids(Hero hero)
    {
        List<CNetData.SGuildRaidStateInfo> raids = [];
        foreach (uint map in Book.Tables.Raids.Keys)
        {
            GuildRaid? raid = hero.Guild?.Raids.GetValueOrDefault(map);
            raids.Add(new CNetData.SGuildRaidStateInfo
            {
                m_nMapIndex = (int)map, m_lStartTime = raid?.Start ?? 0, m_lEndTime = raid?.End ?? 0,
                m_eGuildRaidStateType = raid?.Rests == true ? CNetData.EGuildRaidStateType.RST_Clear
                    : raid?.Runs == true ? CNetData.EGuildRaidStateType.RST_Proceeding
                    : CNetData.EGuildRaidStateType.RST_None,
            });
        }
        hero.Send(Answers.SC_GUILD_RAID_LIST_ACK(0, raids));
    }

    /// <summary>Opens a raid. Each map only has room for one guild at a time.</summary>
    [Request(Protocol.CS_GUILD_RAID_TIER_OPEN_REQ)]
    private void OpenRaid(Hero hero, uint unused, uint unused2, uint map)
    {
        CGameTable.SGuildRaidDungeon row = Book.Tables.Raids.GetValueOrDefault(map);
        Protocol.ErrorCode result = !May(hero, (int)EGuildUserPosition.GUP_SUBMASTER) ? ERR_NO_PERMISSION
            : MayOpen(hero.Guild!, row) is not ERR_SUCCESS and var refusal ? refusal
            : hero.Pay([new((uint)row.Open_KeyId1, row.Open_KeyId1_Count), new((uint)row.Open_KeyId2, row.Open_KeyId2_Count)]);
        if (result == ERR_SUCCESS)
        {
            Open(hero.Guild!, row);
        }
        hero.Send(Answers.SC_GUILD_RAID_TIER_OPEN_ACK(0, result, (int)map));
    }

    private Protocol.ErrorCode MayOpen(Guild guild, CGameTable.SGuildRaidDungeon row) =>
        row.Index == 0 || guild.Raids.GetValueOrDefault(row.Index)?.Rests == true ? ERR_GUILD_RAID_NOT_EXIST
        : !IsRented(guild) ? ERR_NO_GUILD_AGIT // the way to the raid leads through the hall
        : guild.Raids.Values.Any(static raid => raid.Runs)
            || Book.All.Exists(other => other.Raids.GetValueOrDefault(row.Index)?.Runs == true) ? ERR_NOW_ING
        : guild.Level < row.GuildLvLimit ? ERR_NO_GUILD_LEVEL : ERR_SUCCESS;

    private void Open(Guild guild, CGameTable.SGuildRaidDungeon row)
    {
        guild.Raids[row.Index] = new GuildRaid(ServerClock.Now, ServerClock.Now + row.LimitTime, Cleared: false);
        Field.Zone(row.Index)!.Renew();
    }

    private static void TellWon(Hero hero, CGameTable.SGuildRaidDungeon row, int secondsLeft) =>
        DungeonRewards.TellEnd(hero, row.Index, ERR_SUCCESS, secondsLeft, row.RewardGuildExp, row.Reward_GuildCoin);

    private List<Hero> Present(uint map) => [.. Field.Heroes.Where(hero => hero.Zone?.Map.Id == map)];
}
