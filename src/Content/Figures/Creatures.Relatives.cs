using Tiv.Content.Models;
using static Tiv.Content.Models.ShapeBuilder;

namespace Tiv.Content.Figures;

/// <summary>Great relatives of common creatures, whom one meets on the way to the greatest.</summary>
internal static partial class Creatures
{
    /// <summary>A Sunday clog, lacquered, with a flower on the toe and a claw that fits nobody else.</summary>
    private static void MakeRightClog(ShapeBuilder shape)
    {
        shape.Gloss = 0.5f;
        MakeCrab(shape, 1, "7c2230");
        shape.Gloss = 0.8f;
        Bent(shape, 20, static at =>
        {
            (float sin, float cos) = MathF.SinCos(MathF.Tau * at);
            return new Vector3(0.31f * sin, 0.835f, -0.25f + 0.38f * cos);
        }, 0.035f, 0.03f, Rgb("e0b04a"), 1);
        Bent(shape, 10, static at => new Vector3((at - 0.5f) * 0.98f, 0.6f + 0.36f * MathF.Sin(MathF.PI * at), 0.34f), 0.04f, 0.016f, Rgb("e0b04a"), 1);
        shape.Gloss = 0;
        var flower = new Vector3(-0.03f, 0.95f, 0.5f);
        for (int petal = 0; petal < 6; petal++)
        {
            (float sin, float cos) = MathF.SinCos(MathF.Tau * petal / 6);
            shape.Ball(flower + new Vector3(0.1f * sin, -0.03f * cos, 0.09f * cos), new Vector3(0.07f, 0.03f, 0.07f), 2, "f6efe2");
        }
        shape.Ball(flower + new Vector3(0, 0.03f, 0), new Vector3(0.05f), 2, "f0b04a");
        for (int i = 0; i < 9; i++) // barnacles: it has been in the water for a while
        {
            float side = i % 2 == 0 ? 1 : -1;
            shape.Ball(new Vector3(side * (0.38f + 0.04f * Noise.Hash(i, 1)), 0.42f + 0.26f * Noise.Hash(i, 2), -0.5f + 0.8f * Noise.Hash(i, 3)), new Vector3(0.045f + 0.03f * Noise.Hash(i, 4)), 1, "d8d2c0");
        }
        On(shape, Crab.On("R Claw"), () =>
        {
            shape.Ball(new Vector3(0.66f, 0.5f, 0.92f), new Vector3(0.27f, 0.25f, 0.32f), 3, "d9604a");
            shape.Limb(8, new Vector3(0.72f, 0.62f, 1.1f), new Vector3(0.44f, 0.6f, 1.44f), "f0907a", 50, 2, 0, .13f, .1f, 1, .015f, .015f);
            shape.Limb(8, new Vector3(0.6f, 0.42f, 1.1f), new Vector3(0.4f, 0.44f, 1.4f), "e8806a", 50, 2, 0, .1f, .09f, 1, .015f, .015f);
        });
    }

    /// <summary>A hare that has swept for longer than there are floors: a scarf against the dust, and a third broom on its back.</summary>
    private static void MakeBigBroom(ShapeBuilder shape)
    {
        MakeHare(shape, "b8a58c");
        On(shape, Lump.On("Bip01 Head"), () =>
        {
            shape.Ball(new Vector3(0, 0.78f, 0.03f), new Vector3(0.215f, 0.13f, 0.215f), 3, "c8373b");
            for (int i = 0; i < 7; i++)
            {
                (float sin, float cos) = MathF.SinCos(MathF.Tau * i / 7);
                shape.Ball(new Vector3(0.15f * sin, 0.84f, 0.03f + 0.15f * cos), new Vector3(0.026f), 1, "f6efe2");
            }
            Pair(side =>
            {
                shape.Ball(new Vector3(side * 0.06f, 0.72f, -0.2f), new Vector3(0.07f, 0.04f, 0.035f), 2, "c8373b");
                shape.Limb(10, new Vector3(side * 0.46f, 0.2f, 0.02f), new Vector3(side * 0.5f, 0, 0.05f), "e0b050", 20, 2, 0, .07f, .06f, 1, .19f, .14f); // worn wide by now
            });
        });
        On(shape, Lump.On("Bip01 Spine"), () =>
        {
            (Vector3 low, Vector3 high) = (new Vector3(-0.34f, 0.1f, -0.3f), new Vector3(0.36f, 0.8f, -0.34f));
            shape.Limb(7, low, high, "8a5d3c", 40, 2, 0, .025f, .025f, 1, .025f, .025f);
            shape.Limb(10, Vector3.Lerp(low, high, 0.9f), high + (high - low) * 0.1f, "b8323c", 40, 2, 0, .05f, .045f, 1, .06f, .055f);
            shape.Limb(12, high + (high - low) * 0.08f, high + (high - low) * 0.42f, "d8a84a", 20, 2, 0, .06f, .05f, .6f, .15f, .11f, 1, .2f, .14f);
        });
        On(shape, Lump.On("Bip01"), () => shape.Ball(new Vector3(0, 0.24f, 0.1f), new Vector3(0.19f, 0.2f, 0.15f), 3, "7fa0c0")); // an apron
    }

    /// <summary>Three roofs, one above the other, with a lamp at each corner. Below, it always rains a little.</summary>
    private static void MakeFirstUmbrella(ShapeBuilder shape)
    {
        MakeCarp(shape, "33508c", "2f4a8a");
        Canopy(shape, 0.98f, 0.34f, "e0b04a");
        Canopy(shape, 1.15f, 0.22f, "2f4a8a");
        On(shape, Fish.On("Canopy"), () =>
        {
            shape.Gloss = 0.8f;
            shape.Ball(new Vector3(0, 1.27f, 0.1f), new Vector3(0.035f, 0.05f, 0.035f), 2, "f0c050");
            shape.Gloss = 0;
            for (int i = 0; i < 6; i++)
            {
                (float sin, float cos) = MathF.SinCos(MathF.Tau * (i + 0.5f) / 6);
                var hook = new Vector3(0.45f * sin, 0.76f, 0.1f + 0.45f * cos);
                shape.Limb(4, hook, hook - new Vector3(0, 0.07f, 0), "4a3d44", 30, 2, 0, .006f, .006f, 1, .006f, .006f);
                shape.Glow = 1;
                shape.Ball(hook - new Vector3(0, 0.1f, 0), new Vector3(0.03f, 0.04f, 0.03f), 2, "ffd27a");
                shape.Glow = 0;
            }
        });
        On(shape, Fish.On("Front"), () => Pair(side =>
        {
            Bent(shape, 8, at => new Vector3(side * (0.05f + 0.2f * at), 0.32f - 0.2f * at * at, 0.47f + 0.14f * MathF.Sin(at * 2.4f)), 0.014f, 0.014f, Rgb("e0b04a"), 0.3f);
            shape.Ball(new Vector3(side * 0.085f, 0.475f, 0.36f), new Vector3(0.06f, 0.016f, 0.035f), 1, "f6efe2"); // it frowns at the sky
        }));
    }
}
