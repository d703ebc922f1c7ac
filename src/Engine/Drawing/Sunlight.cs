namespace Tiv.Engine;

/// <summary>The light of a map: the direction of the sun, and the colours of sunlight, shade and haze.</summary>
public sealed class Sunlight : Component
{
    /// <summary>The light of a clear afternoon, for pictures that belong to no map.</summary>
    public static readonly Sunlight Day = new();

    /// <summary>The light for figures shown in windows. It comes from the front, because they look along +z.</summary>
    public static readonly Sunlight Portrait = new()
    {
        Direction = Vector3.Normalize(new Vector3(-.45f, .75f, 1)),
        Sun = new Vector3(1, .91f, .80f) * 1.65f,
        Sky = new Vector3(.50f, .58f, .74f) * .6f,
        Bounce = new Vector3(.46f, .40f, .36f) * .6f,
    };

    /// <summary>The direction towards the sun.</summary>
    public Vector3 Direction { get; set; } = Vector3.Normalize(new Vector3(-.78f, 1.02f, -.20f));
    public Vector3 Sun { get; set; } = new Vector3(1, .86f, .64f) * 2;
    public Vector3 Sky { get; set; } = new Vector3(.40f, .56f, .86f) * .88f;
    public Vector3 Bounce { get; set; } = new Vector3(.34f, .33f, .24f) * .62f;
    public Vector3 Haze { get; set; } = new(.60f, .76f, .90f);

    /// <summary>What is left of red, green and blue in the water.</summary>
    public Vector3 Water { get; set; } = Vector3.One;

    /// <summary>The distance at which haze begins, how fast it grows, its maximum, and how fast it thins out with height.</summary>
    public Vector4 HazeShape { get; set; } = new(24, .030f, .62f, .05f);

    /// <summary>Exposure, saturation, how much the corners darken, and the strength of the glow.</summary>
    public Vector4 Grade { get; set; } = new(.98f, 1.17f, .22f, .5f);

    /// <summary>How much light lamps add: little by day, much at night.</summary>
    public float Lamps { get; set; } = .12f;

    /// <summary>A low sun or moon in the sky: its direction and, as the last number, its radius. With a radius of 0 there is none.</summary>
    public Vector4 Disc { get; set; }

    internal static Sunlight Present { get; private set; } = Day;

    static Sunlight() => Loop.Restarted += static () => Present = Day;

    protected override void OnShown() => Present = this;

    protected override void OnHidden()
    {
        if (ReferenceEquals(Present, this))
        {
            Present = Day;
        }
    }
}
