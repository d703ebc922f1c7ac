namespace Tiv;

/// <summary>What the character is about to do for the player.</summary>
internal enum EIntent { Stand, Fight, Use, Work, Walk }

/// <summary>
/// What the player wants: one value, replaced as a whole, so that whatever a later wish doesn't name is over. Its parts are done in
/// this order, and each waits for the one before it.
/// </summary>
internal sealed record Wish
{
    /// <summary>A touched point. Blows and hits only interrupt the walk there.</summary>
    public Vector3? Place { get; init; }

    public Errand? Work { get; init; }
    public Skill? Use { get; init; }
    public Fight? Against { get; init; }

    /// <summary>It goes on after every fight and whatever is picked up on the way.</summary>
    public SMoveTower? MoveTower { get; init; }

    /// <summary>Whom the player looks at, which leads nowhere.</summary>
    public CObjectBase? Selected { get; init; }

    /// <summary>The first that applies. Whoever asks whether the character is free asks here.</summary>
    public EIntent First =>
        Place != null ? EIntent.Walk
        : Work != null ? EIntent.Work
        : Use?.On != null ? EIntent.Use
        : Against is { IsThere: true } ? EIntent.Fight
        : EIntent.Stand;

    /// <summary>Whom or what that leads to.</summary>
    public CObjectBase? Goal => First switch
    {
        EIntent.Work => Work!.On,
        EIntent.Use => Use!.On,
        EIntent.Fight => Against!.Whom,
        _ => null,
    };

    /// <summary>A thing to pick up or to work at, and how far that has come.</summary>
    public sealed class Errand(CObjectBase on, float time)
    {
        public CObjectBase On { get; } = on;

        /// <summary>Seconds; 0 is done at once.</summary>
        public float Time { get; set; } = time;
        public float Passed { get; set; }
        public bool WentBeside { get; set; }
        public bool Begun { get; set; }
        public bool Asked { get; set; }

        /// <summary>What lies with the thing that was touched, and is picked up after it.</summary>
        public Queue<uint>? Heap { get; set; }
    }

    /// <summary>Waits until whom it is meant for is in reach and the player is free.</summary>
    /// <param name="ID">Its row.</param>
    /// <param name="ByHand">The player touched it; else it was used automatically.</param>
    /// <param name="On">Null for whoever is fought: it is used in passing.</param>
    public sealed record Skill(uint ID, bool ByHand, CObjectBase? On = null);

    /// <summary>Somebody to fight, and how far that has come.</summary>
    public sealed class Fight(CObjectBase whom, bool byHand)
    {
        public CObjectBase Whom { get; } = whom;
        public bool ByHand { get; } = byHand;
        public bool IsThere => Whom != null && Whom.Node.Active;

        /// <summary>A blow has reached them.</summary>
        public bool Struck { get; set; }

        /// <summary>When the way was last led after them.</summary>
        public double LedAt { get; set; } = Clock.RealNow;

        /// <summary>The player has led the character away from them, and it is about to go back by itself.</summary>
        public double GoesBackUntil { get; set; }
    }
}
