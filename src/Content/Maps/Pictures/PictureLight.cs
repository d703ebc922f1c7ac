namespace Tiv.Content.Maps.Pictures;

/// <summary>Works out the light in the pictures of a map: sun, shadows, lamps and haze, as the game does it.</summary>
internal sealed class PictureLight : IDisposable
{
    private const int Size = 1000;

    /// <summary>The depth of the space that the sun's views cover.</summary>
    private const float Deep = 200;

    private readonly Sunlight _light;
    private readonly GroundData _ground;
    private readonly List<Lamp> _lamps;
    private readonly float[] _lampLight;

    public PictureLight(Sunlight light, GroundData ground, IEnumerable<Lamp> lamps)
    {
        _light = light;
        _ground = ground;
        _lamps = [.. lamps];
        _lampLight = LampLight.OnGround(ground.Size, _lamps.Where(static lamp => lamp.Reach > 0));
        Things = FromSun(new Vector3(ground.Size / 2f, 0, ground.Size / 2f), ground.Size * 1.4f);
    }

    /// <summary>The map as seen from the sun. Everything drawn here throws shadows.</summary>
    public PixelCanvas Things { get; }

    public void Dispose() => Things.Dispose();

    /// <summary>A view from the sun that covers only some places, and is therefore much sharper.</summary>
    public PixelCanvas Over(Vector3[] places)
    {
        const float Around = 4;
        Vector3 middle = places.Aggregate(Vector3.Add) / places.Length;
        return FromSun(middle, 2 * (places.Max(place => Vector3.Distance(place, middle)) + Around));
    }

    /// <param name="canvas">The strip of the picture that is being finished.</param>
    /// <param name="eye">The place of the camera; null for a small map, which has no haze.</param>
    /// <param name="figures">The figures that are only in this picture, as seen from the sun; null if there are none.</param>
    public void Develop(PixelCanvas canvas, Vector3? eye, PixelCanvas? figures)
    {
        const float Wave = 5e-3f;
        const float Gleam = .12f;
        Vector3 ambient = Vector3.Lerp(_light.Bounce, _light.Sky, .75f);
        canvas.Develop((place, lit) =>
        {
            // beyond the border the ground repeats that of the map, but other things there are lit where they stand
            bool far = place.Y > MathF.Max(_ground.HeightAt(place.X, place.Z), _ground.Water) + Wave;
            (float x, float z) = far ? (place.X, place.Z) : _ground.OnMap(place.X, place.Z);
            Vector3 at = new(x, place.Y, z);
            float sunlit = MathF.Min(Things.Open(at, .4f / Deep), figures?.Open(place, .1f / Deep) ?? 1);
            Vector3 own = MathF.Abs(place.Y - _ground.Water) < Wave ? new Vector3(Gleam) : Vector3.Min(lit.Shade / ambient, Vector3.One);
            return Tone(Hazy(lit.Shade + lit.Sun * sunlit + own * LampsAt(at), place, eye));
        }, eye is { } from ? far => SkyAt(Vector3.Normalize(far - from)) : null);
        foreach (Lamp lamp in eye == null ? [] : _lamps.Where(static lamp => lamp.Halo > 0))
        {
            const float Nearer = 0.3f;
            Vector3 nearer = lamp.Place + Vector3.Normalize(eye!.Value - lamp.Place) * Nearer;
            canvas.Glow(lamp.Place, nearer, lamp.Halo, Vector3.SquareRoot(lamp.Color) * .6f * MathF.Min(_light.Lamps, 1));
        }
    }

    /// <summary>The colour of the sky in a direction.</summary>
    public Vector3 SkyAt(Vector3 view) => Tone(Sky(view));

    private PixelCanvas FromSun(Vector3 middle, float across) => new(Size, Size,
        Matrix4x4.CreateLookAtLeftHanded(middle + _light.Direction * Deep / 2, middle, Vector3.UnitY)
            * Matrix4x4.CreateOrthographicLeftHanded(across, across, 0, Deep),
        background: null);

    private Vector3 LampsAt(Vector3 place)
    {
        int side = _ground.Size * LampLight.Fine;
        int Cell(float at) => Math.Clamp((int)(at * LampLight.Fine), 0, side - 1);
        int at = (Cell(place.Z) * side + Cell(place.X)) * 4;
        // weaker than in the game, because here it isn't known which sides face the lamps
        Vector3 light = new Vector3(_lampLight[at], _lampLight[at + 1], _lampLight[at + 2]) * 5;
        return light / (1 + MathF.Max(light.X, light.Z) * .6f) * MathF.Min(_light.Lamps, 1) * MathF.Exp(-MathF.Max(place.Y - 3, 0) * .9f);
    }

    private Vector3 Hazy(Vector3 color, Vector3 place, Vector3? eye)
    {
        const float Lies = 12; // haze lies low: seen from above, there is little of it in the way
        float away = eye is { } from ? Vector3.Distance(place, from) * MathF.Min(1, Lies / from.Y) : 0;
        Vector4 shape = _light.HazeShape;
        if (away <= shape.X)
        {
            return color;
        }
        float share = 1 - MathF.Exp(-MathF.Pow((away - shape.X) * shape.Y, 1.35f));
        return Vector3.Lerp(color, _light.Haze, share * shape.Z * MathF.Exp(-MathF.Max(place.Y - 1, 0) * shape.W));
    }

    private Vector3 Sky(Vector3 view)
    {
        Vector3 sky = Vector3.Lerp(_light.Haze, Vector3.Lerp(_light.Haze, _light.Sky * 1.25f, .65f), Noise.Step(-.02f, .20f, view.Y));
        sky = Vector3.Lerp(sky, _light.Sky * new Vector3(.42f, .62f, .95f), Noise.Step(.16f, .8f, view.Y));
        if (_light.Disc is { W: > 0 } disc)
        {
            float away = MathF.Acos(Math.Clamp(Vector3.Dot(view, Vector3.Normalize(disc.AsVector3())), -1, 1));
            sky += _light.Haze * new Vector3(1.5f, 1.25f, .9f) * MathF.Exp(-away * 5) * .55f;
            sky = DrawDisc(sky, view, disc, away);
        }
        return view.Y > .02f ? Clouded(sky, view) : sky;
    }

    /// <summary>Draws a low sun or moon, from cream to peach, behind two thin clouds.</summary>
    private Vector3 DrawDisc(Vector3 sky, Vector3 view, Vector4 disc, float away)
    {
        Vector3 middle = Vector3.Normalize(disc.AsVector3()), aside = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, middle));
        Vector2 at = new Vector2(Vector3.Dot(view, aside), Vector3.Dot(view, Vector3.Cross(middle, aside))) / MathF.Sin(disc.W);
        Vector3 cream = new Vector3(1.45f, 1.20f, .82f) * (.55f + .45f * MathF.Max(_light.Haze.X, .6f));
        Vector3 peach = Vector3.Lerp(cream, _light.Haze * 1.25f, .7f);
        sky = Vector3.Lerp(sky, Vector3.Lerp(peach, cream, Noise.Step(-.8f, .6f, at.Y)), Noise.Step(disc.W, disc.W - .006f, away) * .92f);
        float bars = MathF.Max(Bar(-.34f, .055f, 3, 0) * Noise.Step(1.25f, .5f, MathF.Abs(at.X + .25f)),
            Bar(-.02f, .035f, 4, 2) * Noise.Step(.75f, .2f, MathF.Abs(at.X - .4f)));
        return Vector3.Lerp(sky, _light.Haze * new Vector3(.86f, .80f, .86f), bars * .5f);

        float Bar(float height, float thick, float bends, float begins) =>
            Noise.Step(thick, thick / 3, MathF.Abs(at.Y - height - .02f * MathF.Sin(at.X * bends + begins)));
    }

    private Vector3 Clouded(Vector3 sky, Vector3 view)
    {
        Vector2 at = new Vector2(view.X, view.Z) * 1.1f / (view.Y + .12f);
        float cloud = Noise.Layers(at.X, at.Y, 4);
        Vector3 lit = Vector3.Lerp(new Vector3(1.05f, .98f, .92f), new Vector3(.70f, .76f, .90f), Noise.Step(.5f, .85f, cloud) * .6f);
        lit *= Vector3.Lerp(Vector3.One, _light.Haze * 1.15f, MathF.Min(_light.Lamps, 1) * .8f);
        return Vector3.Lerp(sky, lit, Noise.Step(.52f, .70f, cloud) * Noise.Step(.02f, .16f, view.Y) * .85f);
    }

    private Vector3 Tone(Vector3 color)
    {
        color *= _light.Grade.X * .95f;
        color = color * (Vector3.One + color / 9) / (Vector3.One + color * .62f);
        color = Vector3.Lerp(new Vector3(Vector3.Dot(color, new Vector3(.2126f, .7152f, .0722f))), color, _light.Grade.Y);
        color = Vector3.SquareRoot(Vector3.Clamp(color, Vector3.Zero, Vector3.One));
        return Vector3.Lerp(color, color * color * (new Vector3(3) - 2 * color), .30f);
    }
}
