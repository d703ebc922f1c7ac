namespace Tiv;

/// <summary>What the camera shows. It is always exactly one of these, and only <see cref="CMainCamera.View"/> holds it.</summary>
internal abstract record View
{
    /// <summary>The player from the distance that they have chosen. If a great creature is near, it is in the picture, too.</summary>
    public sealed record Usual : View;

    /// <summary>The player from close by.</summary>
    public sealed record Close : View;

    /// <summary>A conversation.</summary>
    /// <param name="Speaker">Where the speaker stands.</param>
    /// <param name="Player">Where the player stood when the view was chosen.</param>
    /// <param name="ShowsBoth">False if the two are too far apart for one picture, which then shows the speaker.</param>
    /// <param name="Yaw">How far the camera has turned for it, in degrees.</param>
    public sealed record Talk(Vector3 Speaker, Vector3 Player, bool ShowsBoth, float Yaw = 0) : View
    {
        public Vector3 Middle => ShowsBoth ? (Player + Speaker) / 2 : Speaker;
    }

    /// <summary>A scene of a film. Whoever is really there isn't seen.</summary>
    /// <param name="Eye">Where the camera is.</param>
    /// <param name="Middle">What it looks at.</param>
    public sealed record Film(Vector3 Eye, Vector3 Middle) : View;
}
