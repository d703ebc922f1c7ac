using Tiv.Content.Models;
using static Tiv.Content.Models.ShapeBuilder;

namespace Tiv.Content.Figures;

internal enum HairCut
{
    None,

    /// <summary>Hair that shows under a hood.</summary>
    Fringe,
    Short, Long, Buns, Tail,
}

/// <summary>Describes a head. The game is seen from above, so hair is what tells people apart.</summary>
/// <param name="Skin">The colour of the skin.</param>
/// <param name="Hair">The colour of hair and eyebrows.</param>
/// <param name="Cut">The style of the hair.</param>
/// <param name="Eyes">The colour of the eyes.</param>
/// <param name="Brow">The slant of the eyebrows in degrees: above 0 they look stern, below 0 kind.</param>
/// <param name="Covered">Whether a hat presses the hair flat.</param>
internal readonly record struct Face(string Skin, string Hair, HairCut Cut, string Eyes = "4f7a3a", float Brow = 2, bool Covered = false);

/// <summary>Makes heads with faces and hair. They are a little too large, because they are seen from a distance.</summary>
internal static class Heads
{
    private const float Larger = 1.14f;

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
        List<Ring> rings = [];
        foreach ((float y, float width, float depth, float front, float power) in (ReadOnlySpan<(float, float, float, float, float)>)
        [
            (1.50f, .035f, .045f, .105f, 2.2f), (1.515f, .085f, .09f, .075f, 2.2f),
            (1.555f, .135f, .145f, .045f, 2.2f), (1.61f, .178f, .185f, .02f, 2.35f),
            (1.68f, .203f, .203f, .008f, 2.35f), (1.75f, .21f, .21f, 0, 2.2f),
            (1.82f, .198f, .20f, -.005f, 2.2f), (1.89f, .155f, .16f, -.01f, 2.2f),
            (1.935f, .08f, .085f, -.01f, 2.2f), (1.945f, .02f, .02f, -.01f, 2.2f),
        ])
        {
            rings.Add(new Ring(new Vector3(0, y, front), Vector3.UnitX, Vector3.UnitZ, width, depth, skin, power));
        }
        human.Shape.Tube(16, rings, 70, paint: (place, _, color) =>
        {
            float fromCheek = Vector3.Distance(place with { X = MathF.Abs(place.X) }, new Vector3(0.125f, 1.605f, 0.15f));
            return Vector3.Lerp(color, blush, Noise.Step(0.085f, 0.02f, fromCheek));
        });
    }

    private static void Eye(ShapeBuilder shape, Face face, int side)
    {
        shape.Ball(new Vector3(side * 0.205f, 1.67f, -0.005f), new Vector3(0.035f, 0.058f, 0.045f), 1, face.Skin); // ear
        shape.Ball(new Vector3(side * 0.086f, 1.665f, 0.185f), new Vector3(0.043f, 0.062f, 0.024f), 1, "2e1c28");
        shape.Ball(new Vector3(side * 0.086f, 1.652f, 0.197f), new Vector3(0.03f, 0.038f, 0.016f), 1, face.Eyes);
        shape.Glow = 0.6f;
        shape.Ball(new Vector3(side * 0.086f - 0.013f, 1.688f, 0.207f), new Vector3(0.015f, 0.017f, 0.007f), 1, "ffffff");
        shape.Glow = 0;
        shape.In(Turn(0, side * 18, side * face.Brow) * Matrix4x4.CreateTranslation(side * 0.09f, 1.757f - face.Brow * 0.0006f, 0.188f),
            () => shape.Box(Vector3.Zero, new Vector3(0.042f, 0.0095f, 0.012f), Rgb(face.Hair) * 0.72f, 0.004f));
    }

    private static void Mouth(ShapeBuilder shape, Face face)
    {
        Vector3 nose = Vector3.Lerp(Rgb(face.Skin), Rgb("e8836a"), 0.18f);
        shape.Ball(new Vector3(0, 1.615f, 0.205f), new Vector3(0.018f, 0.016f, 0.02f), 1, _ => nose);
        for (int i = -1; i <= 1; i++)
        {
            Matrix4x4 place = Turn(0, i * 14, i * 24)
                * Matrix4x4.CreateTranslation(i * 0.027f, 1.562f + MathF.Abs(i) * 0.006f, 0.188f - MathF.Abs(i) * 0.005f);
            shape.In(place, () => shape.Box(Vector3.Zero, new Vector3(0.016f, 0.006f, 0.01f), "a8504c", 0.003f));
        }
    }

    private static void Hair(Human human, Face face)
    {
        ShapeBuilder shape = human.Shape;
        Vector3 dark = Rgb(face.Hair) * 0.86f;
        Vector3 light = Vector3.Min(Rgb(face.Hair) * 1.1f + new Vector3(0.02f), Vector3.One);
        var middle = new Vector3(0, 1.755f, -0.025f);
        Vector3 Shine(Vector3 place, Vector3 normal, Vector3 color) =>
            Vector3.Lerp(dark, light, Math.Clamp(0.45f + 0.5f * normal.Y + 0.2f * Combed(place - middle, face.Cut), 0, 1));

        float Thick(Vector3 direction) =>
            Noise.Mix(1.03f + 0.03f * Combed(direction, face.Cut), 0.72f, Noise.Step(0.45f, 0.72f, direction.Z - direction.Y * 0.55f));
        shape.Ball(middle, new Vector3(0.232f, 0.222f, 0.232f), 3, _ => dark, Thick, 50, Shine);
        shape.Jitter = 0.06f;
        bool shorn = face.Cut is HairCut.Fringe or HairCut.Short;
        (int wide, float apart) = face.Cut == HairCut.Fringe ? (2, 0.042f) : (3, 0.057f);
        for (int i = -wide; i <= wide; i++)
        {
            float x = i * apart;
            float away = MathF.Abs(i);
            var root = new Vector3(x * 0.75f, 1.93f, 0.105f - away * 0.006f);
            var tip = new Vector3(x * 1.3f + (shorn ? 0.03f : 0), 1.76f + (shorn ? 0.012f * away : 0), 0.223f - away * 0.015f);
            Lock(root, tip, 0.05f, 0.033f);
        }
        if (face.Cut == HairCut.Short)
        {
            Spikes();
        }
        else if (!shorn)
        {
            Human.Sides((side, _) => Lock(new Vector3(side * 0.19f, 1.82f, 0.1f), new Vector3(side * 0.235f, 1.44f, 0.12f), 0.05f, 0.045f));
        }
        switch (face.Cut)
        {
            case HairCut.Long:
                Strands(human, face);
                break;
            case HairCut.Buns:
                Human.Sides((side, _) => shape.Ball(new Vector3(side * 0.17f, 1.93f, -0.1f), new Vector3(0.11f), 2, _ => dark,
                    direction => 1 + 0.04f * MathF.Sin(direction.Y * 14), 50, Shine));
                break;
            case HairCut.Tail:
                human.Along(0.12f, "Bip01 Head", "Hair01");
                shape.Limb(7, new Vector3(0, 1.86f, -0.2f), new Vector3(0.02f, 1.2f, -0.36f), face.Hair, 50, 2,
                    0, 0.05f, 0.05f, 0.12f, 0.04f, 0.04f, 0.35f, 0.085f, 0.075f, 0.8f, 0.06f, 0.055f, 1, 0.006f, 0.006f);
                break;
        }
        shape.Jitter = 0;

        void Lock(Vector3 from, Vector3 to, float width, float thick) =>
            shape.Limb(5, from, to, face.Hair, 50, 2,
                0, width * 0.7f, thick * 0.8f, 0.35f, width, thick, 0.75f, width * 0.6f, thick * 0.7f, 1, 0.004f, 0.004f);

        void Spikes()
        {
            for (int i = 0; i < 9; i++)
            {
                (float sin, float cos) = MathF.SinCos(Radians(100 + i * 20));
                Lock(new Vector3(0.16f * sin, 1.84f, 0.16f * cos),
                    new Vector3(0.255f * sin, 1.6f - i % 2 * 0.04f, 0.255f * cos - 0.01f), 0.06f, 0.04f);
            }
            for (int i = 0; i < 7 && !face.Covered; i++)
            {
                (float sin, float cos) = MathF.SinCos(i * 0.9f);
                Lock(new Vector3(0.07f * sin, 1.93f, 0.07f * cos - 0.03f),
                    new Vector3(0.19f * sin, 2.03f + 0.02f * (i % 2), 0.19f * cos - 0.09f), 0.055f, 0.045f);
            }
        }
    }

    /// <summary>
    /// For a point on the head, how the strands of hair run there towards the place where they are tied: -1 between two
    /// strands, 1 on a strand.
    /// </summary>
    private static float Combed(Vector3 from, HairCut cut)
    {
        Vector3 tied = Vector3.Normalize(cut switch
        {
            HairCut.Tail => new Vector3(0, 0.105f, -0.175f),
            HairCut.Buns => new Vector3(from.X < 0 ? -0.17f : 0.17f, 0.175f, -0.075f),
            _ => Vector3.UnitY,
        });
        Vector3 ahead = Vector3.Normalize(Vector3.Cross(Vector3.UnitX, tied));
        return MathF.Sin(MathF.Atan2(Vector3.Dot(from, Vector3.Cross(tied, ahead)), Vector3.Dot(from, ahead)) * 11);
    }

    private static void Strands(Human human, Face face)
    {
        human.Along(0.12f, "Bip01 Head", "Hair01");
        for (int i = 0; i < 9; i++)
        {
            (float sin, float cos) = MathF.SinCos(Radians(112 + i * 17));
            float end = 1.02f + 0.05f * (i % 2) + 0.025f * MathF.Abs(i - 4);
            human.Shape.Limb(5, new Vector3(0.17f * sin, 1.82f, 0.17f * cos),
                new Vector3(0.25f * sin, end, 0.25f * cos - 0.1f), face.Hair, 50, 2,
                0, 0.06f, 0.05f, 0.4f, 0.088f, 0.055f, 0.8f, 0.07f, 0.045f, 1, 0.006f, 0.006f);
        }
        human.On("Bip01 Head");
    }
}
