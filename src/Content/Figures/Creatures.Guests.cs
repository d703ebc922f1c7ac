using Tiv.Content.Models;
using static Tiv.Content.Models.ShapeBuilder;

namespace Tiv.Content.Figures;

/// <summary>Makes the rare guests of the herds. Each is dressed for the occasion, so that it is found among its relatives from afar.</summary>
internal static partial class Creatures
{
    /// <summary>A violet frog with a pink feather boa and a rose on its head.</summary>
    private static void MakeGuestSoloist(ShapeBuilder shape)
    {
        MakeFrog(shape, "7a4c9c", "f6ecd0", "ffc45a");
        for (int feather = 0; feather < 16; feather++)
        {
            (float sin, float cos) = MathF.SinCos(MathF.Tau * feather / 16);
            shape.Ball(new Vector3(0.45f * sin, 0.5f + 0.05f * (feather % 2) - 0.08f * cos, 0.14f + 0.42f * cos),
                new Vector3(0.1f), 1, feather % 2 == 0 ? "f48ab0" : "fbc0d4");
        }
        On(shape, s_frog.On("Bip01 Head"), () =>
        {
            shape.Ball(new Vector3(0, 0.9f, 0.12f), new Vector3(0.1f, 0.08f, 0.1f), 2, "d8283c");
            shape.Ball(new Vector3(0, 0.96f, 0.12f), new Vector3(0.06f, 0.05f, 0.06f), 1, "f25a64");
            Pair(side => shape.Ball(new Vector3(side * 0.13f, 0.87f, 0.1f), new Vector3(0.08f, 0.02f, 0.05f), 1, "4f9a48"));
        });
    }

    /// <summary>A crab in a blue clog with white dots and a large ribbon.</summary>
    private static void MakeSundayClogs(ShapeBuilder shape)
    {
        shape.Gloss = 0.6f;
        MakeCrab(shape, -1, "2f6fc0");
        shape.Gloss = 0;
        Pair(side =>
        {
            for (int dot = 0; dot < 6; dot++)
            {
                shape.Ball(new Vector3(side * (0.39f + 0.03f * (dot % 2)), 0.52f + 0.16f * (dot % 2), -0.45f + 0.17f * dot),
                    new Vector3(0.05f), 1, "fbf6e8");
            }
            shape.Ball(new Vector3(side * 0.2f, 0.95f, 0.42f), new Vector3(0.18f, 0.1f, 0.09f), 2, "f0c040");
        });
        shape.Ball(new Vector3(0, 0.94f, 0.44f), new Vector3(0.07f), 2, "d89a28");
    }

    /// <summary>A grey hare with an official cap, and a magnifying glass for what others have swept.</summary>
    private static void MakeInspector(ShapeBuilder shape)
    {
        MakeHare(shape, "8a90a0");
        On(shape, s_lump.On("Bip01 Head"), () => MakeCap(shape, At(new Vector3(0, 0.86f, 0.07f), scale: 0.95f), "2c7a58"));
        shape.Gloss = 0.9f;
        Bent(shape, 14, static at =>
        {
            (float sin, float cos) = MathF.SinCos(MathF.Tau * at);
            return new Vector3(0.15f + 0.11f * sin, 0.44f + 0.11f * cos, 0.34f);
        }, 0.02f, 0.02f, Rgb("e0b04a"), 1);
        shape.Ball(new Vector3(0.15f, 0.44f, 0.34f), new Vector3(0.1f, 0.1f, 0.012f), 2, "cfeefa");
        shape.Gloss = 0;
        shape.Limb(6, new Vector3(0.12f, 0.34f, 0.34f), new Vector3(0.06f, 0.2f, 0.32f), "8a4a30", 40, 2, 0, .02f, .02f, 1, .024f, .024f);
    }
}
