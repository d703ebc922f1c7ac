using Tiv.Content.Models;
using static Tiv.Content.Models.ShapeBuilder;

namespace Tiv.Content.Figures;

/// <summary>The great stag with ten lamps: dark, so that its lamps stand out, with antlers like a chandelier.</summary>
internal sealed partial class Stag
{
    /// <summary>Its lamps: four on each side, away from the face, one at the breast, and the tenth above the head where the antlers meet.</summary>
    private static Hung[] GreatLamps =>
    [
        .. new Vector3[] { new(1.30f, 2.66f, .48f), new(.66f, 2.02f, .84f), new(1.14f, 2.04f, .56f), new(.84f, 2.64f, .18f) }
            .SelectMany(static place => new[] { place with { X = -place.X }, place })
            .Select(static place => new Hung(GreatLamp, place, 1, .33f)),
        new(GreatLamp, new Vector3(0, 2.62f, .46f), 1.9f, .63f),
        new(GreatLamp, new Vector3(0, .88f, .80f), .85f, .28f, "Bip01 Neck"),
    ];

    private static void GreatAntlers(ShapeBuilder shape)
    {
        shape.Bones = s_bones.On("Bip01 Head");
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
        {
            Horn(shape, side, .085f,
                [(.06f, 1.76f, .58f), (.24f, 2.00f, .48f), (.56f, 2.20f, .42f),
                    (.92f, 2.36f, .40f), (1.20f, 2.62f, .42f), (1.30f, 2.98f, .48f)]);
            Horn(shape, side, .055f, [(.18f, 1.90f, .52f), (.42f, 2.08f, .70f), (.66f, 2.34f, .84f)]);
            Horn(shape, side, .055f, [(.56f, 2.18f, .42f), (.88f, 2.22f, .48f), (1.14f, 2.36f, .56f)]);
            Horn(shape, side, .055f, [(.70f, 2.26f, .42f), (.76f, 2.60f, .28f), (.84f, 2.96f, .18f)]);
            Horn(shape, side, .070f,
                [(.34f, 2.08f, .46f), (.47f, 2.44f, .42f), (.42f, 2.86f, .42f), (.22f, 3.14f, .44f), (-.02f, 3.22f, .46f)]);
            shape.Glow = 1; // its eyes glow
            shape.Ball(new Vector3(side * .14f, 1.685f, .79f), new Vector3(.062f, .085f, .07f), 2, "fff0b0");
            shape.Glow = 0;
        }
        // a pale stripe on the face, which couldn't be seen among the lamps otherwise
        shape.Limb(7, new Vector3(0, 1.79f, .74f), new Vector3(0, 1.62f, 1.04f), "f0b266", 50, 2,
            0, .02f, .03f, .3f, .07f, .05f, 1, .05f, .03f);
    }

    /// <summary>A lamp with six panes, wider than its lid because it is mostly seen from above.</summary>
    private static void GreatLamp(ShapeBuilder shape, Vector3 place, float size) => shape.In(At(place, scale: size), () =>
    {
        const string Frame = "6b4026";
        shape.Glow = 0.5f;
        shape.Tube(6,
            [Pane(-.18f, .11f, "ff7a22"), Pane(-.02f, .15f, "ffcf7a"), Pane(.12f, .18f, "ff8c2c"), Pane(.17f, .10f, "ffb050")], 30);
        shape.Glow = 0;
        for (int corner = 0; corner < 6; corner++)
        {
            (float sin, float cos) = MathF.SinCos(corner * MathF.Tau / 6);
            shape.Limb(4, new Vector3(cos * .11f, -.19f, sin * .11f), new Vector3(cos * .185f, .13f, sin * .185f), Frame, 40, 2,
                0, .016f, .016f, 1, .016f, .016f);
            shape.Limb(4, new Vector3(cos * .185f, .13f, sin * .185f), new Vector3(0, .20f, 0), Frame, 40, 2,
                0, .016f, .016f, 1, .016f, .016f);
        }
        shape.Upright(6, Frame, 30, .16f, .09f, .09f, 0, .22f, .04f, .04f, 0, .33f, .012f, .012f, 0);
        shape.Upright(6, Frame, 30, -.22f, .04f, .04f, 0, -.17f, .12f, .12f, 0);

        static Ring Pane(float y, float radius, string color) =>
            new(new Vector3(0, y, 0), Vector3.UnitX, Vector3.UnitZ, radius, radius, Rgb(color));
    });
}
