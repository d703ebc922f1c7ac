namespace Tiv.LocalWorld.Game;

/// <summary>A party's visit to a boss. All times are on the clock of <see cref="Field"/>.</summary>
internal sealed class BossRun(WaitingRoom room, double ends)
{
    /// <summary>All visitors are on the same side, so that members of hostile guilds don't fight each other.</summary>
    public const byte Side = 1;

    public uint Map => room.Map;
    public int Room => room.Id;

    /// <summary>Players who may still enter.</summary>
    public HashSet<uint> Called { get; } = [.. room.Heroes.Select(static hero => hero.Id)];

    /// <summary>End of the present phase: the fight, the choice of cards, or the time until players are sent home.</summary>
    public double Ends { get; set; } = ends;
    public EPhase Phase { get; set; }

    /// <summary>Players who haven't chosen a card yet.</summary>
    public HashSet<uint> Choosing { get; } = [];

    /// <summary>The answer to each player who has a card. It is repeated after a lost connection.</summary>
    public Dictionary<uint, CNetMsg> Dealt { get; } = [];

    public enum EPhase { Runs, Cards, Over }
}
