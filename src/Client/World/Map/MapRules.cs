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

/// <summary>
/// The rules of each kind of map that differs from towns and fields. Code asks <see cref="CMapManager.Rules"/> instead of the map's
/// kind, so that a new war only needs one more row here.
/// </summary>
internal sealed record MapRules
{
    private const string AnotherWorld = "Text_InCrossworld_Error_1";

    private static readonly MapRules s_usual = new();
    private static readonly Dictionary<EMapType, MapRules> s_rows = new()
    {
        [MT_FIELD_BATTLE] = new() { Fights = OtherSides, Channels = [CT_COMBAT], WhyNot = "ERR_IN_DOMAIN" },
        [MT_CASTLE_BATTLE] = new()
        {
            Fights = OtherSides, Channels = [CT_COMBAT, CT_GUILD], IsFast = true, WhyNot = "ERR_IN_SIEGE_WARFARE",
        },
        [MT_OCCUPY_TOWN] = new() { Fights = OtherSides, IsCrossWorld = true, Menu = Places.War, WhyNot = "Msg_OccupyWar_MoveFail" },
        [MT_OCCUPY_FIELD] = new() { Fights = OtherSides, IsCrossWorld = true, Menu = Places.War, WhyNot = "Msg_OccupyWar_MoveFail" },
        [MT_MONARCH_WAR] = new()
        {
            Fights = OtherSides, IsCrossWorld = true, Menu = Places.War, IsLeague = true,
            Channels = [CT_COMBAT], IsFast = true, WhyNot = "ERR_IN_MONARCH_WAR",
        },
        [MT_WORLD_SIEGE_WAR] = new()
        {
            Fights = OtherSides, IsCrossWorld = true, Menu = Places.OtherWorld, IsLeague = true,
            Channels = [CT_GUILD], IsFast = true, WhyNot = "ERR_IN_WORLD_SIEGE_WAR",
        },
        [MT_WORLDBOSS] = new() { Fights = Alone, IsFast = true, WhyNot = "ERR_IN_WORLDBOSS" },
        [MT_CROSSWORLDBOSS] = new() { IsCrossWorld = true, Menu = Places.OtherWorld, IsFast = true, WhyNot = "ERR_IN_WORLDBOSS" },
        [MT_CROSSWORLD_COLOSSEUM] = new() { Fights = Alone, Menu = Places.OtherWorld, WhyNot = AnotherWorld },
        [MT_CROSSWORLD_CHAOS] = new() { Fights = Anybody, IsCrossWorld = true, Menu = Places.Tower, WhyNot = AnotherWorld },
        [MT_CROSSWORLD_TOWN] = new() { IsCrossWorld = true, Menu = Places.OtherWorld, WhyNot = AnotherWorld },
        [MT_CROSSWORLD_FIELD] = new() { IsCrossWorld = true, Menu = Places.OtherWorld, WhyNot = AnotherWorld },
    };

    public Fights Fights { get; private init; }

    /// <summary>True if players come here to fight each other.</summary>
    public bool IsWar => Fights is OtherSides or Alone;

    /// <summary>True for the wars in which guilds of all worlds fight in rounds. Participants stay until the end.</summary>
    public bool IsLeague { get; private init; }

    /// <summary>True if players of several worlds meet here.</summary>
    public bool IsCrossWorld { get; private init; }

    /// <summary>The kind of place for the menu, which disables the windows that name it in <see cref="WindowAttribute.NotIn"/>.</summary>
    public Places Menu { get; private init; }

    /// <summary>The chat channels available here, the usual one first; empty means all.</summary>
    public CUIChatting.EChatType[] Channels { get; private init; } = [];

    /// <summary>True for maps with such large fights that 15 frames a second are too few.</summary>
    public bool IsFast { get; private init; }

    /// <summary>The text that tells players why something isn't possible here.</summary>
    public string WhyNot { get; private init; } = "Text_CantNotUseTeleportItem";

    public static MapRules Of(EMapType kind) => s_rows.GetValueOrDefault(kind, s_usual);
}
