namespace Tiv;

/// <summary>What the character does next for the player.</summary>
internal enum EIntent { Stand, Fight, Use, Work, Walk }

/// <summary>What the player wants. It is replaced as a whole, so parts that a later wish doesn't name are dropped; the others are done in this order.</summary>
internal sealed record Wish
{
    /// <summary>The clicked point to walk to. Attacks and hits only interrupt the walk.</summary>
    public Vector3? Place { get; init; }

    public Errand? Work { get; init; }
    public Skill? Use { get; init; }
    public Fight? Against { get; init; }

    /// <summary>The tower or gate to march to. The march continues after each fight and each item picked up.</summary>
    public SMoveTower? MoveTower { get; init; }

    /// <summary>The selected object. It doesn't make the character do anything.</summary>
    public CObjectBase? Selected { get; init; }

    /// <summary>The part that is done now. Also tells whether the character is free.</summary>
    public EIntent First =>
        Place != null ? EIntent.Walk
        : Work != null ? EIntent.Work
        : Use?.On != null ? EIntent.Use
        : Against is { IsThere: true } ? EIntent.Fight
        : EIntent.Stand;

    /// <summary>The object that the present part leads to.</summary>
    public CObjectBase? Goal => First switch
    {
        EIntent.Work => Work!.On,
        EIntent.Use => Use!.On,
        EIntent.Fight => Against!.Whom,
        _ => null,
    };

    /// <summary>An item to pick up or an object to use, with its progress.</summary>
    public sealed class Errand(CObjectBase on, float time)
    {
        public CObjectBase On { get; } = on;

        /// <summary>How long the work takes, in seconds; 0 means at once.</summary>
        public float Time { get; set; } = time;
        public float Passed { get; set; }
        public bool WentBeside { get; set; }
        public bool Begun { get; set; }
        public bool Asked { get; set; }

        /// <summary>Further items of the same heap, picked up afterwards.</summary>
        public Queue<uint>? Heap { get; set; }
    }

    /// <summary>A skill that waits until its target is in reach and the character is free.</summary>
    /// <param name="ID">The skill's number in the table.</param>
    /// <param name="ByHand">True if the player pressed it, false if it was used automatically.</param>
    /// <param name="On">The target; null means whoever is being fought.</param>
    public sealed record Skill(uint ID, bool ByHand, CObjectBase? On = null);

    /// <summary>An opponent, with the progress of the fight.</summary>
    public sealed class Fight(CObjectBase whom, bool byHand)
    {
        public CObjectBase Whom { get; } = whom;
        public bool ByHand { get; } = byHand;
        public bool IsThere => Whom != null && Whom.Node.Active;

        /// <summary>True once an attack has hit the opponent.</summary>
        public bool Struck { get; set; }

        /// <summary>When the way was last updated to the opponent's place.</summary>
        public double LedAt { get; set; } = Clock.RealNow;

        /// <summary>
        /// Set when the player steers away from the opponent. The character then goes back by itself, and until this time the
        /// attack button doesn't end the fight.
        /// </summary>
        public double GoesBackUntil { get; set; }
    }
}
