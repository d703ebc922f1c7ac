using static Tiv.CUIChatting.EChatType;
using static Tiv.EMapType;
using static Tiv.Fights;

namespace Tiv;

/// <summary>Which players are opponents on a map.</summary>
internal enum Fights
{
    /// <summary>Players who attack each other, outside safe areas.</summary>
    Quarrels,

    /// <summary>All players of other teams.</summary>
    OtherSides,

    /// <summary>All other players; every player fights alone.</summary>
    Alone,

    /// <summary>All other players can be attacked, though most come to fight the creatures.</summary>
    Anybody,
}

/// <summary>Why players are on a map.</summary>
internal enum MapUse
{
    /// <summary>They only come to fight, such as in dungeons, in wars and at great bosses.</summary>
    Visit,

    /// <summary>They live here: towns and fields, which have several channels.</summary>
    Life,

    /// <summary>It is the hall of a guild or of a castle.</summary>
    Hall,
}

/// <summary>Whether a character that hunts by itself goes on to other places of the map once no creature is near.</summary>
internal enum FarHunts
{
    OutsideSafeAreas,
    Always,
    Never,
}

/// <summary>
/// The rules of each kind of map, for the client and the local world. A new kind needs one row here, and only if it differs from an
/// ordinary dungeon. Code asks <see cref="CMapManager.Rules"/> or the local world's zone. It asks for the map's kind only where a single
/// kind has something of its own, such as the phases of its war.
/// </summary>
internal sealed record MapRules
{
    private const string AnotherWorld = "Text_InCrossworld_Error_1";

    private static readonly MapRules s_usual = new();

    /// <summary>A map on which sides fight until one has won. Whoever falls or goes loses nothing for good.</summary>
    private static readonly MapRules s_battle = new() { Fights = OtherSides, IsBattle = true, FallsAreFree = true, EndsWithSignOut = true };

    private static readonly MapRules s_guildBattle = s_battle with { IsOfGuilds = true };
    private static readonly Dictionary<EMapType, MapRules> s_rows = new()
    {
        [MT_NONE] = new() { Use = MapUse.Life },
        [MT_TOWN] = new() { Use = MapUse.Life, Salvages = true, IsForAll = true },
        [MT_FIELD] = new() { Use = MapUse.Life, Salvages = true, IsForAll = true },
        [MT_OPEN_DUNGEON] = new() { Use = MapUse.Life, Salvages = true, IsForAll = true, FarHunts = FarHunts.Always },
        [MT_SHIP] = new() { Use = MapUse.Life, FarHunts = FarHunts.Never },
        [MT_GUILD_AGIT] = new() { Use = MapUse.Hall, FarHunts = FarHunts.Never },
        [MT_CASTLE_AGIT] = new() { Use = MapUse.Hall, FarHunts = FarHunts.Never },
        [MT_CASTLE_NORMAL] = new() { IsForAll = true },
        [MT_SEASON_DUNGEON] = new() { IsForAll = true },
        [MT_NANTUJANG_DUNGEON] = new() { FarHunts = FarHunts.Always, HidesWanted = true },
        [MT_CLEAR_COUNT] = new() { FarHunts = FarHunts.Always },
        [MT_GUILDRAID_DUNGEON] = new() { FarHunts = FarHunts.Always, RewardsAtEnd = true, IsShared = true },
        [MT_STYLE_DUNGEON] = new() { FarHunts = FarHunts.Always, RewardsAtEnd = true, IsShared = true },
        [MT_COLOSSEUM_DUNGEON] = new() // a fall costs points here, and in the tower the floor
        {
            FarHunts = FarHunts.Always, RewardsAtEnd = true, IsShared = true, FallsAreFree = true, EndsWithSignOut = true,
            HasWhiteNames = true,
        },
        [MT_TOWER_OF_CHALLENGE] = new()
        {
            FarHunts = FarHunts.Always, RewardsAtEnd = true, FallsAreFree = true, EndsWithSignOut = true,
        },
        [MT_FIELD_BATTLE] = s_guildBattle with { FarHunts = FarHunts.Never, Channels = [CT_COMBAT], WhyNot = "ERR_IN_DOMAIN" },
        [MT_CASTLE_BATTLE] = s_guildBattle with
        {
            FarHunts = FarHunts.Never, HidesWanted = true,
            Channels = [CT_COMBAT, CT_GUILD], IsFast = true, WhyNot = "ERR_IN_SIEGE_WARFARE",
        },
        [MT_OCCUPY_TOWN] = new()
        {
            Fights = OtherSides, IsCrossWorld = true, WorldsFight = true, Menu = Places.War, WhyNot = "Msg_OccupyWar_MoveFail",
        },
        [MT_OCCUPY_FIELD] = s_battle with
        {
            IsCrossWorld = true, WorldsFight = true, Menu = Places.War, WhyNot = "Msg_OccupyWar_MoveFail",
        },
        [MT_MONARCH_WAR] = s_guildBattle with
        {
            IsCrossWorld = true, Menu = Places.War, IsLeague = true,
            Channels = [CT_COMBAT], IsFast = true, WhyNot = "ERR_IN_MONARCH_WAR",
        },
        [MT_WORLD_SIEGE_WAR] = s_guildBattle with
        {
            IsCrossWorld = true, Menu = Places.OtherWorld, IsLeague = true,
            Channels = [CT_GUILD], IsFast = true, WhyNot = "ERR_IN_WORLD_SIEGE_WAR",
        },
        [MT_WORLDBOSS] = new()
        {
            Fights = Alone, IsGreatBoss = true, FallsAreFree = true, HasWhiteNames = true, IsFast = true, WhyNot = "ERR_IN_WORLDBOSS",
        },
        [MT_CROSSWORLDBOSS] = new()
        {
            IsGreatBoss = true, IsCrossWorld = true, Menu = Places.OtherWorld, IsFast = true, WhyNot = "ERR_IN_WORLDBOSS",
        },
        [MT_CROSSWORLD_COLOSSEUM] = s_battle with
        {
            Fights = Alone, HasWhiteNames = true, Menu = Places.OtherWorld, WhyNot = AnotherWorld,
        },
        [MT_CROSSWORLD_CHAOS] = new() { Fights = Anybody, IsCrossWorld = true, Menu = Places.Tower, WhyNot = AnotherWorld },
        [MT_CROSSWORLD_TOWN] = new() { IsForAll = true, IsCrossWorld = true, Menu = Places.OtherWorld, WhyNot = AnotherWorld },
        [MT_CROSSWORLD_FIELD] = new() { IsCrossWorld = true, Menu = Places.OtherWorld, WhyNot = AnotherWorld },
    };

    /// <summary>Three maps of the servers on which everybody can be attacked, whatever their kind.</summary>
    private static readonly uint[] s_chaosTower = [19501, 19504, 19509];
    private static readonly Dictionary<EMapType, MapRules> s_ofChaosTower =
        Enum.GetValues<EMapType>().ToDictionary(static kind => kind, static kind => Of(kind) with { Fights = Anybody });

    public MapUse Use { get; private init; }
    public bool IsForFights => Use == MapUse.Visit;
    public Fights Fights { get; private init; }

    /// <summary>True if players come here to fight each other.</summary>
    public bool IsWar => Fights is OtherSides or Alone;

    /// <summary>True while a war is fought here. The places where players wait for it don't count.</summary>
    public bool IsBattle { get; private init; }

    /// <summary>True if the sides of a battle are guilds. Whoever leaves the guild has to go.</summary>
    public bool IsOfGuilds { get; private init; }

    /// <summary>True for the wars in which guilds of all worlds fight in rounds. Participants stay until the end.</summary>
    public bool IsLeague { get; private init; }

    /// <summary>True if a boss lives here that many players fight together. Its strength follows theirs.</summary>
    public bool IsGreatBoss { get; private init; }

    /// <summary>True if players of several worlds meet here.</summary>
    public bool IsCrossWorld { get; private init; }

    /// <summary>True if worlds fight each other here. Players of different worlds then neither talk nor see each other's names.</summary>
    public bool WorldsFight { get; private init; }

    /// <summary>True if everybody can come in at any time, also neighbours who follow a player.</summary>
    public bool IsForAll { get; private init; }

    /// <summary>True if all who are here fight the same creatures together, so nobody has to leave one to others.</summary>
    public bool IsShared { get; private init; }

    /// <summary>True if only those who stay to the end are rewarded.</summary>
    public bool RewardsAtEnd { get; private init; }

    /// <summary>True if a fall costs no experience.</summary>
    public bool FallsAreFree { get; private init; }

    /// <summary>True if whoever signs out here is at home the next time.</summary>
    public bool EndsWithSignOut { get; private init; }

    /// <summary>True if things that are found can be taken apart at once.</summary>
    public bool Salvages { get; private init; }

    public FarHunts FarHunts { get; private init; }

    /// <summary>True if no signs over heads tell who is wanted.</summary>
    public bool HidesWanted { get; private init; }

    /// <summary>True if the colours of names don't tell who is a friend or has attacked others.</summary>
    public bool HasWhiteNames { get; private init; }

    /// <summary>The kind of place for the menu, which disables the windows that name it in <see cref="WindowAttribute.NotIn"/>.</summary>
    public Places Menu { get; private init; }

    /// <summary>The chat channels available here, the usual one first; empty means all.</summary>
    public CUIChatting.EChatType[] Channels { get; private init; } = [];

    /// <summary>True for maps with such large fights that 15 frames a second are too few.</summary>
    public bool IsFast { get; private init; }

    /// <summary>The text that tells players why something isn't possible here.</summary>
    public string WhyNot { get; private init; } = "Text_CantNotUseTeleportItem";

    public static MapRules Of(EMapType kind) => s_rows.GetValueOrDefault(kind, s_usual);
    public static MapRules Of((uint Map, EMapType Kind) map) =>
        s_chaosTower.Contains(map.Map) ? s_ofChaosTower.GetValueOrDefault(map.Kind, s_usual) : Of(map.Kind);
}
