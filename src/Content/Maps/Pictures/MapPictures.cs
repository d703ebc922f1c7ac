using System.Runtime.InteropServices;

namespace Tiv.Content.Maps.Pictures;

/// <summary>Draws the pictures of a map for the small map and the loading screen, from its ground and scenery.</summary>
internal sealed class MapPictures : IDisposable
{
    private const int SmallMapSize = 1000;

    /// <summary>How many rows of a picture are drawn at once. Drawing all of them at once would take a hundred megabytes.</summary>
    private const int Strip = 180;

    /// <summary>
    /// Into how many parts the side of a cell is divided at most. With this many, the joints between paving stones
    /// aren't interrupted.
    /// </summary>
    private const int FinestSteps = 24;

    /// <summary>The size of such a part in fine pixels. Smaller parts couldn't be told apart.</summary>
    private const float StepSize = 3;

    /// <summary>How far parts overlap. Without this there would be cracks between cells with different numbers of parts.</summary>
    private const float Overlap = 2e-3f;

    /// <summary>How many cells are drawn beyond each border, where the ground goes on.</summary>
    private const int Beyond = 30;

    /// <summary>
    /// Things nearer to the camera than this are left out, because they would hide the rest. Thin things such as lamp
    /// posts are drawn.
    /// </summary>
    private const float Nearest = 15, Thin = 0.6f;

    private const float Close = 3;

    /// <summary>The colour of the land that lies far beyond a map.</summary>
    private static readonly Vector3 s_unknown = new(0.15f, 0.12f, 0.15f);

    private readonly MapFile _map;
    private readonly GroundData _ground;
    private readonly Func<string, MeshData?> _models;
    private readonly Sunlight _light = new();
    private readonly PictureLight _falls;

    /// <param name="models">Finds the shape of a piece of scenery by its name.</param>
    public MapPictures(MapFile map, Func<string, MeshData?> models)
    {
        (_map, _models) = (map, models);
        _ground = GroundPainter.Paint(map);
        _ = _ground.Paint; // painted here once, because the strips of a picture are drawn at the same time
        MapLight.All[map.Light].Shine(_light);
        _falls = new PictureLight(_light, _ground, map.Things.Where(things => models(things.Model) != null)
            .SelectMany(things => things.Copies.SelectMany(copy =>
                MapScene.LampsOn(things.Traits, World(copy, MapScene.HeightOf(_ground, things.Traits.On, copy)), copy.Size))));
        DrawThings(_falls.Things, eye: null);
    }

    private Vector3 Middle => new(_map.Width / 2f, 0, _map.Depth / 2f);

    public void Dispose() => _falls.Dispose();

    /// <summary>The map from above with +z at the top, and a picture of its surroundings; null if the map ends at its border.</summary>
    public (byte[] Map, byte[]? Surroundings) SmallMap()
    {
        Matrix4x4 view = Matrix4x4.CreateLookAtLeftHanded(Middle + new Vector3(0, 50, 0), Middle, Vector3.UnitZ)
            * Matrix4x4.CreateOrthographicLeftHanded(_map.Width, _map.Depth, 1, 100);
        int height = SmallMapSize * _map.Depth / _map.Width;
        byte[] pixels = Draw(SmallMapSize, height, view, eye: null);
        return (Texture.WriteJpeg(SmallMapSize, height, pixels),
            MapLight.All[_map.Light].EndsAtBorder ? null : Surroundings(pixels, height));
    }

    /// <summary>The view of the place of arrival, from the direction of the game's camera.</summary>
    public byte[] LoadingPicture()
    {
        Vector3 arrival = _map.Spawn + new Vector3(2, 0, 2);
        Vector3 eye = arrival + new Vector3(-14, 11, -14);
        return View(eye, arrival, fieldOfView: 0.6f, near: 1);
    }

    /// <summary>A picture from a chosen view, with figures in it.</summary>
    public byte[] View(MapView view, Func<string, MeshData> figures) =>
        View(view.Eye, view.Middle, fieldOfView: 0.7f, near: 0.5f, Close, [.. view.Figures.Select(figure =>
            (figures(figure.Model), figure.Place, MapScene.HeightOf(_ground, Support.Ground, figure.Place)))]);

    private byte[] View(Vector3 eye, Vector3 middle, float fieldOfView, float near, float nearest = Nearest,
        params (MeshData Shape, MapFile.Standing Place, float Height)[] figures)
    {
        const int Width = 1280, Height = 720;
        Matrix4x4 view = Matrix4x4.CreateLookAtLeftHanded(eye, middle, Vector3.UnitY)
            * Matrix4x4.CreatePerspectiveFieldOfViewLeftHanded(fieldOfView, 16f / 9, near, 200);
        return Texture.WriteJpeg(Width, Height, Draw(Width, Height, view, eye, nearest, figures));
    }

    private byte[] Draw(int width, int height, Matrix4x4 view, Vector3? eye, float nearest = Nearest,
        params (MeshData Shape, MapFile.Standing Place, float Height)[] figures)
    {
        var pixels = new byte[width * height * 4];
        float[] depths = new float[width * height];
        using PixelCanvas? shadows = figures.Length > 0
            ? _falls.Over([.. figures.Select(static figure => new Vector3(figure.Place.X, 1, figure.Place.Z))])
            : null;
        DrawFigures(shadows);
        Parallel.For(0, (height + Strip - 1) / Strip, Workshop.Here, strip =>
        {
            using var canvas = new PixelCanvas(width, height, view, Vector3.Zero, sunlit: true,
                (strip * Strip, Math.Min(height, (strip + 1) * Strip)));
            DrawFigures(canvas);
            DrawGround(canvas);
            if (eye != null && _ground.Hills is { } hills)
            {
                Draw(canvas, hills, Matrix4x4.Identity, vertex => Light(Color.FromPacked(vertex.Color).Linear, vertex.Normal, 1));
            }
            DrawPlants(canvas);
            DrawThings(canvas, eye, nearest);
            _falls.Develop(canvas, eye, shadows);
            canvas.Print(pixels, depths);
        });
        return eye is { } from ? new PictureMirror(width, height, view, from, pixels, depths, WaterAt, _falls.SkyAt).Draw() : pixels;

        void DrawFigures(PixelCanvas? canvas) =>
            Array.ForEach(figures, figure => DrawThing(canvas!, figure.Shape, figure.Place, figure.Height));
    }

    /// <summary>
    /// A picture of what could lie around the small map: the colours of its border, more blurred and darker with distance, so that
    /// nobody takes it for a part of the map.
    /// </summary>
    private byte[] Surroundings(byte[] map, int height)
    {
        const int Side = 160, Samples = 150;
        const float Nearest = 0.015f, Softer = 0.7f, GoldenAngle = 2.39996f;
        Vector2 beyond = new Vector2(MapScene.Beyond) / new Vector2(_map.Width, _map.Depth);
        var pixels = new byte[Side * Side * 4];
        for (int pixel = 0; pixel < Side * Side; pixel++)
        {
            Vector2 at = new Vector2(pixel % Side + 0.5f, pixel / Side + 0.5f) / Side * (Vector2.One + 2 * beyond) - beyond;
            Vector2 border = Vector2.Clamp(at, Vector2.Zero, Vector2.One);
            float around = Nearest + Softer * Vector2.Distance(at, border);
            Vector3 sum = Vector3.Zero;
            for (int i = 0; i < Samples; i++)
            {
                (float sin, float cos) = MathF.SinCos(i * GoldenAngle);
                Vector2 from = Vector2.Clamp(border + new Vector2(cos, sin) * around * MathF.Sqrt((i + 0.5f) / Samples),
                    Vector2.Zero, Vector2.One);
                int place = ((int)(from.Y * (height - 1)) * SmallMapSize + (int)(from.X * (SmallMapSize - 1))) * 4;
                sum += new Vector3(map[place], map[place + 1], map[place + 2]);
            }
            float dark = Noise.Mix(0.35f, 0.85f, Noise.Step(0, 0.3f, Vector2.Distance(at, border)));
            sum = Vector3.Lerp(sum / (Samples * 255), s_unknown, dark);
            MemoryMarshal.Write(pixels.AsSpan(pixel * 4), new Color(sum.X, sum.Y, sum.Z).Packed);
        }
        return Texture.WriteJpeg(Side, Side, pixels);
    }

    private void DrawThings(PixelCanvas canvas, Vector3? eye, float nearest = 0)
    {
        foreach ((MeshData shape, Vector3 place) in _ground.Piers)
        {
            DrawThing(canvas, shape, new MapFile.Standing(place.X, place.Z, 0, 1), place.Y);
        }
        foreach (MapFile.Scenery things in _map.Things)
        {
            if (_models(things.Model) is { } model)
            {
                float radius = model.Vertices.Max(static vertex => new Vector2(vertex.Position.X, vertex.Position.Z).Length());
                float from = radius < Thin ? Math.Min(nearest, Close) : nearest;
                IEnumerable<MapFile.Standing> seen = things.Copies.Where(copy =>
                    eye == null || Vector2.Distance(new Vector2(copy.X, copy.Z), new Vector2(eye.Value.X, eye.Value.Z)) > from);
                foreach (MapFile.Standing copy in seen)
                {
                    DrawThing(canvas, model, copy, MapScene.HeightOf(_ground, things.Traits.On, copy));
                }
            }
        }
    }

    /// <summary>Draws the plants. Grass has the colour of the ground, lighter at its tips.</summary>
    private void DrawPlants(PixelCanvas canvas)
    {
        foreach ((MeshData shape, Growth[] places) in _ground.Plants)
        {
            foreach (Growth plant in places.Where(plant => canvas.PlaceInSight(plant.Position) != null))
            {
                Matrix4x4 world = Matrix4x4.CreateScale(plant.Scale)
                    * Matrix4x4.CreateRotationY(plant.Turn)
                    * Matrix4x4.CreateTranslation(plant.Position);
                Lit ground = GroundLight(plant.Position.X, plant.Position.Z, depth: 0);
                Draw(canvas, shape, world, vertex => Color.FromPacked(vertex.Surface).R > .4f
                    ? plant.Flower ? Light(Color.FromPacked(vertex.Color).Linear, Vector3.UnitY, 1) : ground * 1.5f
                    : ground * .86f);
            }
        }
    }

    /// <summary>Draws the ground cell by cell. Each is divided into as many parts as can be told apart; cells out of sight are skipped.</summary>
    private void DrawGround(PixelCanvas canvas)
    {
        var places = new Vector3?[(FinestSteps + 1) * (FinestSteps + 1)];
        var colors = new Lit[places.Length];
        for (int cell = 0; cell < (_ground.Size + 2 * Beyond) * (_ground.Size + 2 * Beyond); cell++)
        {
            (int row, int column) = Math.DivRem(cell, _ground.Size + 2 * Beyond);
            var corner = new Vector2(column - Beyond, row - Beyond);
            float across = canvas.Across(Surface(corner), Surface(corner + Vector2.UnitX),
                Surface(corner + Vector2.UnitY), Surface(corner + Vector2.One));
            int steps = (int)Math.Min(FinestSteps, MathF.Ceiling(across / StepSize));
            for (int point = 0; steps > 0 && point < (steps + 1) * (steps + 1); point++)
            {
                Vector2 at = corner + new Vector2(point % (steps + 1), point / (steps + 1)) / steps * (1 + Overlap);
                places[point] = canvas.Place(Surface(at));
                colors[point] = GroundLight(at.X, at.Y, Depth(at));
                if (point > steps && point % (steps + 1) > 0)
                {
                    (int above, int before) = (point - steps - 1, point - 1);
                    Triangle(canvas, places, colors, above - 1, above, before);
                    Triangle(canvas, places, colors, above, point, before);
                }
            }
        }
    }

    private Vector3 Surface(Vector2 at) => new(at.X, Math.Max(_ground.HeightAt(at.X, at.Y), _ground.Water), at.Y);

    /// <summary>The depth of the water, finer than the heights of the land, which would give the shore teeth. A steep bank counts as land.</summary>
    private float Depth(Vector2 at)
    {
        const float Steep = 2;
        (float x, float z) = _ground.OnMap(at.X, at.Y);
        return _ground.DepthAt(x, z) - Steep * (Surface(at).Y - _ground.Water);
    }

    /// <summary>The depth of the water below a place on its surface; 0 for all other places.</summary>
    private float WaterAt(Vector3 place)
    {
        const float Flat = 0.02f;
        var at = new Vector2(place.X, place.Z);
        return MathF.Abs(place.Y - Surface(at).Y) < Flat ? MathF.Max(0, Depth(at)) : 0;
    }

    private Lit GroundLight(float x, float z, float depth)
    {
        (x, z) = _ground.OnMap(x, z); // plants may lean over the border
        int Cell(float at, int cells) => Math.Clamp((int)(at / _ground.Size * cells), 0, cells - 1);
        int painted = Cell(z, _ground.PaintSize) * _ground.PaintSize + Cell(x, _ground.PaintSize);
        ReadOnlySpan<byte> paint = _ground.Paint.AsSpan(painted * 4, 3);
        Vector3 color = new Vector3(paint[0], paint[1], paint[2]) / 255;
        int open = Cell(z, _ground.OpenSize) * _ground.OpenSize + Cell(x, _ground.OpenSize);
        Lit lit = Light(color * color, Vector3.UnitY, _ground.Open[open] / 255f);
        if (depth <= 0)
        {
            return lit;
        }
        Vector3 water = Vector3.Lerp(new Vector3(.20f, .58f, .55f), new Vector3(.035f, .20f, .33f), Noise.Step(.05f, .62f, depth));
        float foam = Noise.Step(.06f, 0, MathF.Abs(depth - .08f)) * .35f;
        water = water * _light.Water * (_light.Sun * .34f + _light.Sky * .75f)
            + _light.Sky * .06f
            + (_light.Sun * .35f + _light.Sky * .6f) * foam;
        float share = Math.Clamp(.4f + depth * 1.9f, 0, .97f) * Noise.Step(0, .1f, depth);
        return lit * (1 - share) + water * share;
    }

    private static Matrix4x4 World(MapFile.Standing copy, float height) =>
        Matrix4x4.CreateScale(copy.Size)
            * Matrix4x4.CreateRotationY(copy.Turn * MathF.PI / 180)
            * Matrix4x4.CreateTranslation(copy.X, height, copy.Z);

    private void DrawThing(PixelCanvas canvas, MeshData model, MapFile.Standing copy, float height)
    {
        Matrix4x4 turn = Matrix4x4.CreateRotationY(copy.Turn * MathF.PI / 180);
        Draw(canvas, model, World(copy, height), vertex =>
        {
            Color surface = Color.FromPacked(vertex.Color);
            float glow = Color.FromPacked(vertex.Surface).G;
            return Light(surface.Linear, Vector3.TransformNormal(vertex.Normal, turn), surface.A) + surface.Linear * glow * 2.2f;
        });
    }

    private static void Draw(PixelCanvas canvas, MeshData shape, Matrix4x4 world, Func<MeshVertex, Lit> light)
    {
        Vector3?[] places = Spare<Vector3?>.Take(shape.Vertices.Length);
        Lit[] colors = Spare<Lit>.Take(shape.Vertices.Length);
        bool inSight = false;
        (float top, float low) = (float.MaxValue, float.MinValue);
        for (int i = 0; i < shape.Vertices.Length; i++)
        {
            places[i] = canvas.Place(Vector3.Transform(shape.Vertices[i].Position, world));
            inSight |= canvas.IsInSight(places[i]);
            (top, low) = places[i] is { } at ? (MathF.Min(top, at.Y), MathF.Max(low, at.Y)) : (top, low);
        }
        if (inSight && canvas.Reaches(top, low))
        {
            for (int i = 0; i < shape.Vertices.Length; i++)
            {
                colors[i] = light(shape.Vertices[i]);
            }
            for (int i = 0; i < shape.Indices.Length; i += 3)
            {
                Triangle(canvas, places, colors, (int)shape.Indices[i], (int)shape.Indices[i + 1], (int)shape.Indices[i + 2]);
            }
        }
        Spare<Vector3?>.Return(places);
        Spare<Lit>.Return(colors);
    }

    private static void Triangle(PixelCanvas canvas, Vector3?[] places, Lit[] colors, int a, int b, int c)
    {
        if (places[a] is { } placeA && places[b] is { } placeB && places[c] is { } placeC)
        {
            canvas.Triangle(placeA, placeB, placeC, colors[a], colors[b], colors[c]);
        }
    }

    private Lit Light(Vector3 albedo, Vector3 normal, float open)
    {
        float facing = Math.Clamp(Vector3.Dot(normal, _light.Direction) * .85f + .15f, 0, 1);
        Vector3 ambient = Vector3.Lerp(_light.Bounce, _light.Sky, normal.Y * .5f + .5f);
        return new Lit(albedo * ambient * open, albedo * _light.Sun * facing * (.4f + .6f * open));
    }
}
