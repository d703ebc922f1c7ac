namespace Tiv;

/// <summary>The light of a time of day and a kind of weather. The sun doesn't move, as shadows are calculated once for each map.</summary>
/// <param name="Sun">The colour of the sun. The next ones are those of the sky, of the light reflected by the ground, and of the haze.</param>
/// <param name="Lamps">How bright lamps are.</param>
internal sealed record MapLight(Vector3 Sun, Vector3 Sky, Vector3 Bounce, Vector3 Haze, float Lamps = .12f)
{
    public const string Usual = "day";

    private static readonly Vector3 s_evening = Vector3.Normalize(new Vector3(-.89f, .62f, .32f));

    private static readonly MapLight s_dusk = new(new Vector3(1, .60f, .30f) * 1.1f,
        new Vector3(.32f, .42f, .86f) * .62f, new Vector3(.42f, .28f, .22f) * .5f, new(.96f, .62f, .42f), 1)
    {
        Direction = s_evening, Disc = new(.03f, .125f, 1, .115f), Shape = new(26, .024f, .42f, .05f),
        Water = new(.5f, 1.3f, 1.45f), Grade = new(1.04f, 1.18f, .20f, .6f),
    };

    public static Dictionary<string, MapLight> All { get; } = new()
    {
        [Usual] = new(Sunlight.Day.Sun, Sunlight.Day.Sky, Sunlight.Day.Bounce, Sunlight.Day.Haze),
        ["mist"] = new(new Vector3(1, .86f, .56f) * 1.8f, new Vector3(.46f, .62f, .62f) * .9f,
            new Vector3(.34f, .32f, .22f) * .7f, new(.84f, .84f, .70f), .5f)
        {
            Shape = new(22, .035f, .45f, .05f), Water = new(.9f, 1.1f, .8f), Grade = new(1, 1.25f, .2f, .5f),
        },
        ["glare"] = new(new Vector3(1, .93f, .82f) * 1.55f, new Vector3(.50f, .66f, .92f) * .9f,
            new Vector3(.52f, .42f, .40f) * .7f, new(.86f, .90f, .94f))
        {
            Water = new(.9f, 1.35f, 1.3f),
        },
        // an hour before dusk
        ["late"] = new(new Vector3(1, .73f, .39f) * 1.62f, new Vector3(.40f, .54f, .90f) * .78f,
            new Vector3(.46f, .36f, .26f) * .6f, new(.96f, .78f, .56f), .8f)
        {
            Direction = Vector3.Normalize(s_evening with { Y = .8f }), Shape = new(26, .02f, .36f, .05f),
            Water = new(.7f, 1.25f, 1.35f), Grade = new(1.02f, 1.2f, .2f, .5f),
        },
        ["dusk"] = s_dusk,
        // the camera looks towards the sun there, which is large and half set; haze parts the near bank from the far one
        ["landing"] = s_dusk with
        {
            Direction = Vector3.Normalize(new(-.32f, .45f, .84f)), Disc = new(.022f, .03f, 1, .14f), Shape = new(19, .034f, .56f, .05f),
        },
        ["afterglow"] = new(new Vector3(1, .60f, .40f) * 1.2f, new Vector3(.26f, .46f, .82f) * .7f,
            new Vector3(.36f, .30f, .26f) * .5f, new(.94f, .56f, .44f), 1)
        {
            Direction = s_evening, Disc = new(.03f, .10f, 1, .115f), Shape = new(26, .022f, .42f, .05f),
            Water = new(.55f, 1.35f, 1.2f), Grade = new(1.04f, 1.22f, .20f, .6f),
        },
        ["night"] = new(new Vector3(.46f, .58f, .95f) * .9f, new Vector3(.20f, .26f, .58f) * .80f,
            new Vector3(.14f, .15f, .26f) * .5f, new(.16f, .20f, .36f), 1.5f)
        {
            Disc = new(.10f, .20f, 1, .06f),
        },
        // late at night, with little light but that of lamps
        ["lamplight"] = new(new Vector3(.42f, .52f, .95f) * .45f, new Vector3(.18f, .24f, .60f) * .5f,
            new Vector3(.12f, .13f, .24f) * .4f, new(.12f, .15f, .30f), 1.5f)
        {
            Disc = new(.10f, .20f, 1, .06f), Water = new(.6f, .75f, 1),
        },
        ["moon"] = new(new Vector3(.74f, .82f, 1) * 1.05f, new Vector3(.24f, .28f, .56f) * .75f,
            new Vector3(.20f, .22f, .32f) * .5f, new(.30f, .34f, .52f), 1)
        {
            Disc = new(.10f, .26f, 1, .12f), Water = new(.7f, .75f, 1),
        },
        ["cold"] = new(new Vector3(1, .88f, .74f) * 1.15f, new Vector3(.36f, .54f, .96f) * .8f,
            new Vector3(.34f, .38f, .44f) * .6f, new(.76f, .82f, .92f), .5f)
        {
            Direction = s_evening, Grade = new(.94f, 1.2f, .2f, .5f),
        },
        ["deep"] = new(new Vector3(.52f, .90f, 1) * 1.15f, new Vector3(.26f, .56f, .80f) * .95f,
            new Vector3(.20f, .40f, .46f) * .6f, new(.34f, .62f, .72f), .8f)
        {
            Water = new(.35f, .7f, .95f),
        },
        ["cellar"] = new(new Vector3(.44f, .52f, .96f) * .8f, new Vector3(.20f, .26f, .66f) * .85f,
            new Vector3(.08f, .18f, .28f) * .6f, new(.05f, .12f, .22f), 1.5f)
        {
            Water = new(.4f, .7f, 1), Grade = new(1.12f, 1.2f, .25f, .7f),
        },
        ["rain"] = new(new Vector3(.72f, .78f, .70f) * .9f, new Vector3(.34f, .50f, .62f) * .9f,
            new Vector3(.22f, .28f, .28f) * .6f, new(.40f, .50f, .54f), 1)
        {
            Water = new(.7f, 1.1f, 1), Grade = new(1.06f, 1.22f, .22f, .6f),
        },
        ["storm"] = new(new Vector3(1, .78f, .50f) * 1.55f, new Vector3(.34f, .46f, .66f) * .85f,
            new Vector3(.32f, .28f, .24f) * .6f, new(.60f, .62f, .66f), .8f)
        {
            Water = new(.65f, 1.05f, 1), Grade = new(1.04f, 1.2f, .22f, .6f),
        },
        ["hearth"] = new(new Vector3(1, .62f, .34f) * .82f, new Vector3(.40f, .36f, .56f) * .78f,
            new Vector3(.34f, .20f, .14f) * .6f, new(.05f, .025f, .02f), .62f)
        {
            Shape = new(37, .17f, 1, 0), Water = new(.5f, 1.3f, 1.4f), Grade = new(.95f, 1.12f, .25f, .5f),
        },
        ["embers"] = new(new Vector3(1, .38f, .22f) * .95f, new Vector3(.40f, .24f, .46f) * .8f,
            new Vector3(.34f, .14f, .12f) * .6f, new(.46f, .16f, .14f), 1.3f)
        {
            Disc = new(.03f, .11f, 1, .13f), Water = new(1, .5f, .55f),
        },
    };

    /// <summary>The direction to the sun.</summary>
    public Vector3 Direction { get; init; } = Sunlight.Day.Direction;

    /// <summary>See <see cref="Sunlight.Grade"/>.</summary>
    public Vector4 Grade { get; init; } = Sunlight.Day.Grade;

    /// <summary>A low sun or moon that is visible; see <see cref="Sunlight.Disc"/>.</summary>
    public Vector4 Disc { get; init; }

    /// <summary>How far one can see; see <see cref="Sunlight.HazeShape"/>.</summary>
    public Vector4 Shape { get; init; } = Sunlight.Day.HazeShape;

    public Vector3 Water { get; init; } = Vector3.One;

    /// <summary>True if the haze is so thick that nothing outside the map would be visible.</summary>
    public bool EndsAtBorder => Shape.Z >= 1;

    /// <summary>The light between two others. The sun stays where it is in the first, because shadows don't move.</summary>
    public static MapLight Between(MapLight from, MapLight to, float share)
    {
        bool sets = share < 0.5f; // first the sun goes down, then the moon comes up
        Vector4 disc = sets ? from.Disc : to.Disc;
        float up = MathF.Abs(1 - 2 * share);
        return new MapLight(Vector3.Lerp(from.Sun, to.Sun, share), Vector3.Lerp(from.Sky, to.Sky, share),
            Vector3.Lerp(from.Bounce, to.Bounce, share), Vector3.Lerp(from.Haze, to.Haze, share), float.Lerp(from.Lamps, to.Lamps, share))
        {
            Direction = from.Direction,
            Grade = Vector4.Lerp(from.Grade, to.Grade, share),
            Disc = disc with { Y = float.Lerp(-disc.W, disc.Y, up) },
            Shape = Vector4.Lerp(from.Shape, to.Shape, share),
            Water = Vector3.Lerp(from.Water, to.Water, share),
        };
    }

    public void Shine(Sunlight sun)
    {
        sun.Direction = Direction;
        sun.Sun = Sun;
        sun.Sky = Sky;
        sun.Bounce = Bounce;
        sun.Haze = Haze;
        sun.Lamps = Lamps;
        sun.Disc = Disc;
        sun.HazeShape = Shape;
        sun.Water = Water;
        sun.Grade = Grade;
    }
}
