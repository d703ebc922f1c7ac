using Tiv.Content.Models;
using static Tiv.Content.Models.ShapeBuilder;

namespace Tiv.Content.Figures;

/// <summary>Makes the clothes that people wear below the belt.</summary>
internal static class Bottoms
{
    private const float Long = 0.55f;
    private const float UnderSkirt = 0.8f;

    /// <summary>Trousers and boots. Fighters also get metal knee plates, and cloth that hangs in front and behind.</summary>
    public static MeshData Trousers(string name, string cloth, string boots, string belt, string? metal = null, string? tabard = null)
    {
        var human = new Human();
        ShapeBuilder shape = human.Shape;
        Seat(human, cloth);
        human.Belt(belt, "e9b64c");
        Human.Sides((sign, side) =>
        {
            human.Leg(side, cloth, 1.04f);
            human.Boot(sign, side, boots, "3b2a2a", metal == null ? Lighter(boots) : null);
            if (metal != null)
            {
                Greave(human, side, metal);
            }
        });
        if (tabard != null)
        {
            shape.Bones = Hips;
            foreach (float front in (ReadOnlySpan<float>)[1, -1])
            {
                shape.Limb(10, new Vector3(0, 0.95f, front * 0.145f), new Vector3(0, 0.52f, front * 0.2f), tabard, 40, 3,
                    0, .10f, .02f, .2f, .105f, .021f, .4f, .11f, .022f, .6f, .115f, .022f, .62f, .115f, .022f, 1, .125f, .022f);
            }
        }
        return human.Build(name);
    }

    /// <summary>The skirts of a coat over trousers, open in front.</summary>
    public static MeshData Tails(string name, string cloth, string hem,
        string trousers, string boots, string belt, float length, float pleats = 0)
    {
        var human = new Human();
        float end = 0.98f - length;
        float wide = 0.3f + MathF.Max(length - Long, 0) * 0.5f; // the shin that steps forward needs room
        human.Skirt(cloth, cloth, hem, 0.86f, pleats, // narrow above the knee, else benches would stick in it
            1, .16f, .935f, .165f, .89f, .207f, .98f - length * .5f, .25f,
            end + .06f, wide - .01f, end + .055f, wide - .006f, end, wide, end - .015f, wide - .01f);
        Seat(human, trousers, UnderSkirt);
        human.Belt(belt, "e9b64c");
        Human.Sides((sign, side) =>
        {
            human.Leg(side, trousers, 0.6f);
            if (length < Long)
            {
                human.Boot(sign, side, boots, "33302e", Lighter(boots));
            }
            else
            {
                human.Shoe(sign, side, boots, "33302e");
            }
        });
        return human.Build(name);
    }

    /// <summary>A wide robe down to the feet, with a sash and a band of the same colour above the hem.</summary>
    public static MeshData Robe(string name, string cloth, string hem, string sash, string boots, float pleats = 0)
    {
        var human = new Human();
        human.Skirt(cloth, sash, hem, 0.88f, pleats,
            .99f, .14f, .93f, .18f, .84f, .232f, .68f, .305f, .50f, .375f, .31f, .443f,
            .305f, .447f, .275f, .456f, .27f, .457f, .16f, .490f, .13f, .480f);
        human.On("Bip01 Pelvis");
        human.Shape.Upright(14, hem, 40, .935f, .182f, .160f, -.005f, 1.035f, .150f, .132f, -.003f);
        human.Shape.Upright(14, sash, 40, .972f, .176f, .155f, -.005f, .996f, .168f, .148f, -.003f);
        Seat(human, "e8dff2", UnderSkirt);
        Human.Sides((sign, side) =>
        {
            human.Leg(side, "e8dff2", 0.6f);
            human.Shoe(sign, side, boots, "26264a");
        });
        return human.Build(name);
    }

    /// <summary>Attaches cloth over the hips to the bones: at the sides it moves with the thighs.</summary>
    private static BoneWeight Hips(Vector3 point) =>
        new(Human.Body[point.X < 0 ? "Bip01 L Thigh" : "Bip01 R Thigh"], Human.Body["Bip01 Pelvis"],
            Math.Clamp((0.92f - point.Y) * 5, 0, 1) * Math.Min(MathF.Abs(point.X) * 5, 0.8f));

    /// <summary>Joins the legs with the belt.</summary>
    /// <param name="thick">Makes it thinner, for wear under a skirt.</param>
    private static void Seat(Human human, string cloth, float thick = 1)
    {
        human.Shape.Bones = Hips;
        human.Shape.Upright(16, cloth, 60,
            .69f, .04f * thick, .05f * thick, 0, .725f, .15f * thick, .125f * thick, 0,
            .79f, .236f * thick, .15f * thick, 0, .85f, .232f * thick, .16f * thick, 0,
            .9f, .205f * thick, .158f * thick, 0, .94f, .186f * thick, .148f * thick, 0, .98f, .165f * thick, .13f * thick, 0);
    }

    private static string Lighter(string color)
    {
        Vector3 light = Vector3.Lerp(Rgb(color), Vector3.One, 0.18f) * 255;
        return FormattableString.Invariant($"{(int)light.X:x2}{(int)light.Y:x2}{(int)light.Z:x2}");
    }

    /// <summary>A metal plate around the shin and one over the knee.</summary>
    private static void Greave(Human human, string side, string metal)
    {
        human.Shape.Gloss = 0.75f;
        human.On($"Bip01 {side} Calf");
        Vector3 knee = Human.At($"Bip01 {side} Calf");
        Vector3 foot = Human.At($"Bip01 {side} Foot");
        human.Shape.Limb(12, Vector3.Lerp(foot, knee, 0.26f), Vector3.Lerp(foot, knee, 0.84f) + new Vector3(0, 0, -0.014f), metal, 35, 2.2f,
            0, .1f, .108f, .06f, .11f, .118f, .16f, .104f, .112f, .85f, .126f, .138f, 1, .136f, .15f);
        human.Shape.Ball(knee + new Vector3(0, 0, 0.07f), new Vector3(0.09f, 0.1f, 0.06f), 2, metal);
        human.Shape.Gloss = 0;
    }
}
