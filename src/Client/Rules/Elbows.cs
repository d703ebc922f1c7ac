namespace Tiv;

/// <summary>Who leaves whom how much room, in metres from middle to middle if nothing else is said.</summary>
internal static class Elbows
{
    /// <summary>Of two who are nearer, one is seen inside the other, and only one of their names can be read.</summary>
    public const float Inside = 1;

    /// <summary>Fighters are broader: they swing.</summary>
    public const float InsideFighter = 1.4f;

    /// <summary>Beside somebody who stands there, and for whoever arrives.</summary>
    public const float Beside = 1.5f, Arrival = 2;

    /// <summary>From body to body, between the player and another one: so near nobody comes to stand.</summary>
    public const float Shoulder = 0.5f;

    /// <summary>Between the player and the person before them, or the great body out of which they step: its face reaches past its radius, and blows farther still.</summary>
    public const float Before = 1.2f;

    /// <summary>Between strangers, also of whoever walks past: seen from above, they would go through each other.</summary>
    public const float Stranger = 1.8f;

    /// <summary>From body to body, between a pet and a person: skirts swing, and tails are long.</summary>
    public const float Pet = 0.4f;

    /// <summary>From body to body, between a creature and whoever isn't of its herd: bodies are longer than wide.</summary>
    public const float Creature = 0.4f;
}
