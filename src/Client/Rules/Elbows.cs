namespace Tiv;

/// <summary>How much room characters leave each other, in metres from centre to centre unless stated otherwise.</summary>
internal static class Elbows
{
    /// <summary>Two characters closer than this appear inside each other, and only one name can be read.</summary>
    public const float Inside = 1;

    /// <summary>The same for fighting characters, which need more room to swing.</summary>
    public const float InsideFighter = 1.4f;

    /// <summary>Distance to somebody who stands there already, and to leave around an arriving character.</summary>
    public const float Beside = 1.5f, Arrival = 2;

    /// <summary>Between the bodies of the player and another character: nobody stops closer than this.</summary>
    public const float Shoulder = 0.5f;

    /// <summary>Between the player and the person in front, or a large body they step out of: its face reaches beyond its radius, and its blows even farther.</summary>
    public const float Before = 1.2f;

    /// <summary>Between strangers, also while one walks past: seen from above, closer ones would seem to pass through each other.</summary>
    public const float Stranger = 1.8f;

    /// <summary>Between the bodies of a pet and a person; skirts swing, and tails are long.</summary>
    public const float Pet = 0.4f;

    /// <summary>Between the bodies of a creature and anybody outside its herd, as bodies are longer than wide.</summary>
    public const float Creature = 0.4f;
}
