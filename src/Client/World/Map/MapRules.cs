using static Tiv.CUIChatting.EChatType;
using static Tiv.EMapType;
using static Tiv.Fights;

namespace Tiv;

/// <summary>Whom players fight on a map.</summary>
internal enum Fights
{
    /// <summary>Whomever they quarrel with, outside of safe places.</summary>
    Quarrels,

    /// <summary>Whoever isn't on their side: that is what they came for.</summary>
    OtherSides,

    /// <summary>Everybody: that is what they came for.</summary>
    Alone,

    /// <summary>Everybody may strike everybody, though most came for the creatures.</summary>
    Anybody,
}

/// <summary>
/// What holds on a kind of map: a row for each that isn't like town and field. To learn what goes here, ask
/// <see cref="CMapManager.Rules"/> and not which kind of map it is; then a new war is one more row.
/// </summary>
internal sealed record MapRules
{
    private const string AnotherWorld = "Text_InCrossworld_Error_1";

    private static readonly MapRules s_usual = new();
    private static readonly Dictionary<EMapType, MapRules> s_rows = new()
    {
        [MT_FIELD_BATTLE] = new() { Fights = OtherSides, Channels = [CT_COMBAT], WhyNot = "ERR_IN_DOMAIN" },
        [MT_CASTLE_BATTLE] = new() { Fights = OtherSides, Channels = [CT_COMBAT, CT_GUILD], IsFast = true, WhyNot = "ERR_IN_SIEGE_WARFARE" },
        [MT_OCCUPY_TOWN] = new() { Fights = OtherSides, IsCrossWorld = true, Menu = Places.War, WhyNot = "Msg_OccupyWar_MoveFail" },
        [MT_OCCUPY_FIELD] = new() { Fights = OtherSides, IsCrossWorld = true, Menu = Places.War, WhyNot = "Msg_OccupyWar_MoveFail" },
        [MT_MONARCH_WAR] = new() { Fights = OtherSides, IsCrossWorld = true, Menu = Places.War, IsLeague = true, Channels = [CT_COMBAT], IsFast = true, WhyNot = "ERR_IN_MONARCH_WAR" },
        [MT_WORLD_SIEGE_WAR] = new() { Fights = OtherSides, IsCrossWorld = true, Menu = Places.OtherWorld, IsLeague = true, Channels = [CT_GUILD], IsFast = true, WhyNot = "ERR_IN_WORLD_SIEGE_WAR" },
        [MT_WORLDBOSS] = new() { Fights = Alone, IsFast = true, WhyNot = "ERR_IN_WORLDBOSS" },
        [MT_CROSSWORLDBOSS] = new() { IsCrossWorld = true, Menu = Places.OtherWorld, IsFast = true, WhyNot = "ERR_IN_WORLDBOSS" },
        [MT_CROSSWORLD_COLOSSEUM] = new() { Fights = Alone, Menu = Places.OtherWorld, WhyNot = AnotherWorld },
        [MT_CROSSWORLD_CHAOS] = new() { Fights = Anybody, IsCrossWorld = true, Menu = Places.Tower, WhyNot = AnotherWorld },
        [MT_CROSSWORLD_TOWN] = new() { IsCrossWorld = true, Menu = Places.OtherWorld, WhyNot = AnotherWorld },
        [MT_CROSSWORLD_FIELD] = new() { IsCrossWorld = true, Menu = Places.OtherWorld, WhyNot = AnotherWorld },
    };

    public Fights Fights { get; private init; }

    /// <summary>Players came to fight each other.</summary>
    public bool IsWar => Fights is OtherSides or Alone;

    /// <summary>Guilds of all worlds fight in rounds. Whoever takes part stays until the end.</summary>
    public bool IsLeague { get; private init; }

    /// <summary>Players of several worlds meet.</summary>
    public bool IsCrossWorld { get; private init; }

    /// <summary>Where one is, as far as the menu cares: it closes what a window's <see cref="WindowAttribute.NotIn"/> names.</summary>
    public Places Menu { get; private init; }

    /// <summary>The only ways to talk, the usual one first; all are open where none is named.</summary>
    public CUIChatting.EChatType[] Channels { get; private init; } = [];

    /// <summary>So many fight that fifteen pictures a second are too few.</summary>
    public bool IsFast { get; private init; }

    /// <summary>The text that says why something can't be done here.</summary>
    public string WhyNot { get; private init; } = "Text_CantNotUseTeleportItem";

    public static MapRules Of(EMapType kind) => s_rows.GetValueOrDefault(kind, s_usual);
}
