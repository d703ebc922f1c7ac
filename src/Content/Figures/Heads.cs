using Tiv.Content.Models;
using static Tiv.Content.Models.ShapeBuilder;

namespace Tiv.Content.Figures;

internal enum HairCut
{
    None,

    /// <summary>Hair that shows under a hood.</summary>
    Fringe,
    Short, Long, Buns, Tail,

    /// <summary>Hair down to the chin.</summary>
    Bob,

    /// <summary>Short hair that is combed to one side and leaves the forehead free.</summary>
    Parted,

    /// <summary>A plait over one shoulder.</summary>
    Plait,
    Curls,
}

/// <summary>Describes a head. The game is seen from above, so hair is what tells people apart.</summary>
/// <param name="Skin">The colour of the skin.</param>
/// <param name="Hair">The colour of hair and eyebrows.</param>
/// <param name="Cut">The style of the hair.</param>
/// <param name="Eyes">The colour of the eyes.</param>
/// <param name="Brow">The slant of the eyebrows in degrees: above 0 they look stern, below 0 kind.</param>
/// <param name="Covered">Whether a hat presses the hair flat.</param>
/// <param name="Open">How far the eyes are open: 1 is wide, .7 is calm or tired.</param>
/// <param name="Nose">The size of the nose.</param>
/// <param name="Smile">How far the mouth bends: 0 is straight, 1 a small smile, 2 a broad one.</param>
/// <param name="Old">Whether the face has wrinkles.</param>
/// <param name="Freckles">Whether it has freckles.</param>
internal readonly record struct Face(string Skin, string Hair, HairCut Cut, string Eyes = "4f7a3a", float Brow = 2, bool Covered = false,
    float Open = 1, float Nose = 1, float Smile = 1, bool Old = false, bool Freckles = false);

/// <summary>Makes heads with faces and hair. They are a little too large, because they are seen from a distance.</summary>
internal static partial class Heads
{
    private const float Larger = 1.14f;

    /// <summary>The rings of the skull from the chin to the top. Ahead is how far a ring lies in front of the neck.</summary>
    private static readonly (float Height, float Width, float Depth, float Ahead, float Power)[] s_skull =
    [
        (1.50f, .035f, .045f, .105f, 2.2f), (1.515f, .085f, .09f, .075f, 2.2f),
        (1.555f, .135f, .145f, .045f, 2.2f), (1.61f, .178f, .185f, .02f, 2.35f),
        (1.68f, .203f, .203f, .008f, 2.35f), (1.75f, .21f, .21f, 0, 2.2f),
        (1.82f, .198f, .20f, -.005f, 2.2f), (1.89f, .155f, .16f, -.01f, 2.2f),
        (1.935f, .08f, .085f, -.01f, 2.2f), (1.945f, .02f, .02f, -.01f, 2.2f),
    ];

    /// <param name="name">The name of the mesh.</param>
    /// <param name="face">How the head looks.</param>
    /// <param name="add">Adds a hat, a beard and the like.</param>
    public static MeshData Make(string name, Face face, Action<Human>? add = null)
    {
        var human = new Human();
        Skull(human, face);
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            Eye(human.Shape, face, side);
        }
        Mouth(human.Shape, face);
        if (face.Cut != HairCut.None)
        {
            human.Shape.Gloss = 0.25f; // the shader recognises hair by this value
            Hair(human, face);
            human.Shape.Gloss = 0;
        }
        human.On("Bip01 Head");
        add?.Invoke(human);
        MeshData head = human.Build(name);
        return head.Change(static vertex =>
            vertex.Position.Y > 1.47f ? vertex with { Position = Grow(vertex.Position), Color = Open(vertex) } : vertex);
    }

    /// <summary>
    /// How much open sky a point of the head sees. Hair and hats don't darken the face much, because it would no longer
    /// match the hands.
    /// </summary>
    private static uint Open(MeshVertex vertex)
    {
        const uint Least = 215;
        return vertex.Normal.Z > 0.1f ? vertex.Color & 0xFFFFFF | Math.Max(vertex.Color >> 24, Least) << 24 : vertex.Color;
    }

    private static Vector3 Grow(Vector3 place)
    {
        var neck = new Vector3(0, 1.49f, 0);
        return neck + (place - neck) * Larger;
    }

    private static void Skull(Human human, Face face)
    {
        Vector3 skin = Rgb(face.Skin);
        Vector3 blush = Vector3.Lerp(skin, Rgb("e8836a"), 0.35f);
        human.Along(0.05f, "Bip01 Spine1", "Bip01 Neck", "Bip01 Head");
        human.Shape.Limb(8, new Vector3(0, 1.36f, -0.02f), new Vector3(0, 1.56f, 0), face.Skin, 60, 2, 0, 0.085f, 0.08f, 1, 0.075f, 0.075f);
        human.On("Bip01 Head");
        Ring[] rings = [.. s_skull.Select(ring =>
            new Ring(new Vector3(0, ring.Height, ring.Ahead), Vector3.UnitX, Vector3.UnitZ, ring.Width, ring.Depth, skin, ring.Power))];
        human.Shape.Tube(20, rings, 70, paint: (place, _, color) =>
        {
            float fromCheek = Vector3.Distance(place with { X = MathF.Abs(place.X) }, new Vector3(0.125f, 1.605f, 0.15f));
            return Vector3.Lerp(color, blush, Noise.Step(0.085f, 0.02f, fromCheek));
        });
    }

    /// <summary>The place on the face at a height and a distance from its middle, so that eyes and lines lie on it.</summary>
    private static Vector3 OnFace(float x, float y, float above = 0)
    {
        int upper = Math.Max(1, Array.FindIndex(s_skull, ring => ring.Height > y));
        float share = (y - s_skull[upper - 1].Height) / (s_skull[upper].Height - s_skull[upper - 1].Height);
        return new Vector3(x, y, Noise.Mix(Ahead(upper - 1), Ahead(upper), share) + above);

        float Ahead(int at)
        {
            (_, float width, float depth, float ahead, float power) = s_skull[at];
            return ahead + depth * MathF.Pow(1 - MathF.Pow(MathF.Min(MathF.Abs(x) / width, 1), power), 1 / power);
        }
    }

    /// <summary>A line on the face that is thick in the middle.</summary>
    /// <param name="points">For each point: its place to the side, its height, and half the thickness of the line.</param>
    private static void Line(ShapeBuilder shape, Vector3 color, int side, params ReadOnlySpan<(float X, float Y, float Thick)> points)
    {
        List<(Vector3, float, float)> rings = [];
        foreach ((float x, float y, float thick) in points)
        {
            rings.Add((OnFace(side * x, y, 0.002f), thick, MathF.Min(thick, 0.005f)));
        }
        shape.Strand(5, color, static _ => Vector3.UnitZ, rings);
    }

    private static void Eye(ShapeBuilder shape, Face face, int side)
    {
        const float Aside = 0.087f, Height = 1.662f;
        Vector3 iris = Rgb(face.Eyes);
        Vector3 lash = Vector3.Lerp(Rgb(face.Hair) * 0.3f, Rgb("2a1a22"), 0.6f);
        Vector3 ear = new(side * 0.205f, 1.67f, -0.005f);
        shape.Ball(ear, new Vector3(0.035f, 0.058f, 0.045f), 1, _ => Rgb(face.Skin), crease: 80);
        float closed = 1 - face.Open;
        float lid = 0.062f - 0.09f * closed; // how far above the middle of the eye
        Spot(14, 0, 0, 0.047f, 0.057f, 0.0032f, static _ => Rgb("fbf4ee"));
        Spot(14, -side * 0.002f, -0.003f, 0.037f, 0.051f, 0.0042f,
            at => iris * Noise.Mix(0.34f, 1.6f, Noise.Step(0.75f, -0.7f, at.Y)) * (at.Length() > 0.9f ? 0.78f : 1));
        Spot(10, -side * 0.002f, 0.002f, 0.0165f, 0.026f, 0.005f, static _ => Rgb("1c1118"));
        shape.Glow = 0.25f; // more would lay a veil over the pupil
        Spot(10, -0.013f, 0.021f - 0.05f * closed, 0.0135f, 0.0165f, 0.0058f, static _ => Vector3.One);
        Spot(6, 0.013f, -0.026f, 0.0065f, 0.008f, 0.0058f, static _ => Vector3.One);
        shape.Glow = 0;
        float low = 0.09f * closed;
        Line(shape, lash, side, (0.040f, 1.691f - low * 0.5f, 0.002f), (0.058f, 1.7135f - low * 0.85f, 0.0065f),
            (0.086f, 1.7225f - low, 0.0085f),
            (0.116f, 1.7135f - low * 0.85f, 0.0105f), (0.135f, 1.694f - low * 0.5f, 0.0085f), (0.147f, 1.681f - low * 0.3f, 0.002f));
        Line(shape, Rgb(face.Hair) * 0.62f, side, (0.046f, 1.756f - face.Brow * 0.0011f, 0.003f),
            (0.066f, 1.767f - face.Brow * 0.0007f, 0.0085f), (0.094f, 1.774f, 0.008f), (0.112f, 1.770f, 0.006f), (0.126f, 1.762f, 0.002f));

        void Spot(int sides, float x, float y, float wide, float high, float above, Func<Vector2, Vector3> color) =>
            shape.Spot(sides, at => OnFace(side * Aside + x + at.X * wide, Height + MathF.Min(y + at.Y * high, lid),
                above - 0.001f * at.LengthSquared()), color);
    }

    private static void Mouth(ShapeBuilder shape, Face face)
    {
        Vector3 skin = Rgb(face.Skin);
        Vector3 nose = Vector3.Lerp(skin, Rgb("e8836a"), 0.1f + 0.08f * face.Nose);
        shape.Ball(OnFace(0, 1.616f), new Vector3(0.015f, 0.0135f, 0.018f) * face.Nose, 1, _ => nose);
        Vector3 lips = Vector3.Lerp(skin, Rgb("8c2f34"), 0.72f);
        float wide = 0.034f + 0.006f * face.Smile, bend = 0.012f * face.Smile;
        Line(shape, lips, 1, (-wide, 1.560f + bend, 0.002f), (-wide * 0.65f, 1.560f + bend * 0.38f, 0.0045f), (0, 1.560f, 0.0055f),
            (wide * 0.65f, 1.560f + bend * 0.38f, 0.0045f), (wide, 1.560f + bend, 0.002f));
        Vector3 shade = Vector3.Lerp(skin, Rgb("8c4a34"), 0.45f);
        if (face.Old)
        {
            Human.Sides((side, _) =>
            {
                Line(shape, shade, side, (0.048f, 1.61f, 0.001f), (0.062f, 1.595f, 0.003f), (0.066f, 1.575f, 0.001f));
                Line(shape, shade, side, (0.055f, 1.595f, 0.001f), (0.09f, 1.588f, 0.003f), (0.122f, 1.6f, 0.001f));
                Line(shape, shade, side, (0.0f, 1.812f, 0.003f), (0.04f, 1.816f, 0.003f), (0.085f, 1.81f, 0.001f));
            });
        }
        for (int i = 0; i < 8 && face.Freckles; i++)
        {
            int side = i % 2 == 0 ? 1 : -1;
            (float x, float y) = (side * (0.072f + 0.02f * (i / 2) + 0.004f * (i % 3)), 1.592f + 0.012f * (i / 2 % 2) - 0.003f * (i % 3));
            shape.Spot(5, at => OnFace(x + at.X * 0.0055f, y + at.Y * 0.0055f, 0.0045f - 0.001f * at.LengthSquared()), _ => shade);
        }
    }
}
