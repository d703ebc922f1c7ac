namespace Tiv.LocalWorld.Game;

/// <summary>A party's visit to a boss. Times are the field's.</summary>
internal sealed class BossRun(WaitingRoom room, double ends)
{
    /// <summary>Everybody fights for it: companions are no enemies, whatever guild they come from.</summary>
    public const byte Side = 1;

    public uint Map => room.Map;
    public int Room => room.Id;

    /// <summary>Who may still come in.</summary>
    public HashSet<uint> Called { get; } = [.. room.Heroes.Select(static hero => hero.Id)];

    /// <summary>When the fight, the choice of a card, or the last moment there is over.</summary>
    public double Ends { get; set; } = ends;
    public EPhase Phase { get; set; }

    /// <summary>Who hasn't taken a card yet.</summary>
    public HashSet<uint> Choosing { get; } = [];

    /// <summary>What those were told who have one.</summary>
    public Dictionary<uint, CNetMsg> Dealt { get; } = [];

    public enum EPhase { Runs, Cards, Over }
}
