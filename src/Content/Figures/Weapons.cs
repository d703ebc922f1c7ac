using Tiv.Content.Models;
using Tiv.Content.Models.Scenery;
using static Tiv.Content.Models.ShapeBuilder;

namespace Tiv.Content.Figures;

/// <summary>Makes weapons and other things held in the hand. They are large, because they are seen from a distance.</summary>
internal static class Weapons
{
    /// <summary>The directions of blades and of staffs in the pose in which everything is modelled.</summary>
    internal static readonly Vector3 Forward = Unit(new Vector3(0.06f, 0.1f, 1));
    internal static readonly Vector3 Up = Unit(new Vector3(0.05f, 1, 0.18f));

    /// <param name="name">The name of the mesh.</param>
    /// <param name="length">The length of the blade.</param>
    /// <param name="width">Half the width of the blade.</param>
    /// <param name="steel">The colour of the blade.</param>
    /// <param name="guard">The colour of guard and pommel.</param>
    /// <param name="gem">The colour of the gem between them.</param>
    public static MeshData Blade(string name, float length, float width, string steel, string guard, string gem)
    {
        Human human = new Human().On("Bip01 Prop1");
        ShapeBuilder shape = human.Shape;
        Vector3 fist = Human.Fist;
        Vector3 side = Unit(Vector3.Cross(Forward, Vector3.UnitX));
        Vector3 flat = Vector3.Cross(Forward, side);
        shape.Limb(8, fist - Forward * 0.2f, fist + Forward * 0.13f, "5b3a2c", 40, 2, 0, .03f, .03f, 1, .032f, .032f);
        shape.Gloss = 0.9f;
        shape.Ball(fist - Forward * 0.23f, new Vector3(0.05f), 1, guard);
        Joinery.Beam(shape, fist + Forward * 0.15f - side * width * 1.6f, fist + Forward * 0.15f + side * width * 1.6f, 0.042f, guard);
        shape.Ball(fist + Forward * 0.15f, new Vector3(0.058f), 1, gem);
        Ring Cut(float at, float half, float thick, float bright) =>
            new(fist + Forward * (0.17f + at * length), side, flat, half, thick, Rgb(steel) * bright, 1.25f);
        shape.Tube(8,
            [Cut(0, width * .9f, .034f, .8f), Cut(.08f, width * .8f, .03f, .92f), Cut(.66f, width, .026f, 1),
                Cut(.82f, width * .85f, .02f, 1.06f), Cut(1, .004f, .004f, 1.1f)],
            25);
        return Bright(human.Build(name));
    }

    /// <summary>The branch that a character without a weapon holds: forked and with leaves, so that it isn't taken for a weapon.</summary>
    public static MeshData Stick(string playerClass)
    {
        const string Bark = "8a6a48", Peeled = "d6b98c";
        string name = playerClass.ToLowerInvariant() + "_weapon_0";
        if (playerClass == "Archer")
        {
            return Bow(name, Bark, Bark, 0.62f, (shape, end) => Leaves(shape, end, Unit(new Vector3(0.3f, 0.9f, 0.4f)), Vector3.UnitX));
        }
        (Vector3 way, float below, float above) = playerClass switch
        {
            "Warrior" => (Forward, 0.18f, 1.05f),
            "Rogue" => (Forward, 0.14f, 0.62f),
            _ => (Up, 0.68f, 0.84f),
        };
        Human human = new Human().On("Bip01 Prop1");
        Vector3 end = Human.Fist + way * above, fork = Human.Fist + way * (above * 0.58f);
        Vector3 aside = Unit(Vector3.Cross(new Vector3(0.5f, 0.3f, -0.8f), way)); // away from the face
        Vector3 twig = fork + way * (above * 0.3f) + aside * 0.17f;
        human.Shape.Limb(7, Human.Fist - way * below, end, Bark, 40, 2,
            0, .026f, .026f, .03f, .036f, .036f, .5f, .034f, .034f, .6f, .044f, .044f, .68f, .034f, .034f, 1, .026f, .026f);
        human.Shape.Limb(6, fork, twig, Bark, 40, 2, 0, .028f, .028f, 1, .016f, .016f);
        human.Shape.Ball(end, new Vector3(0.028f), 1, Peeled);
        Leaves(human.Shape, twig, Unit(way + aside * 0.5f), Vector3.Cross(way, aside));
        return Bright(human.Build(name));
    }

    /// <summary>Two leaves at the end of a twig.</summary>
    private static void Leaves(ShapeBuilder shape, Vector3 end, Vector3 way, Vector3 aside)
    {
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
        {
            shape.Limb(6, end, end + Unit(way + aside * side * 0.9f) * 0.2f, side < 0 ? "7fb452" : "95c862", 40, 2,
                0, .008f, .008f, .4f, .056f, .02f, 1, .004f, .004f);
        }
    }

    /// <summary>A staff with something at its upper end.</summary>
    /// <param name="below">How far it reaches below the hand.</param>
    public static MeshData Staff(string name, string wood, Action<ShapeBuilder, Vector3, Vector3> top, float below = 0.72f)
    {
        Human human = new Human().On("Bip01 Prop1");
        Vector3 fist = Human.Fist;
        human.Shape.Limb(7, fist - Up * below, fist + Up * 0.92f, wood, 40, 2,
            0, .018f, .018f, .1f, .03f, .03f, .8f, .032f, .032f, 1, .04f, .04f);
        top(human.Shape, fist + Up * 0.92f, Up);
        return Bright(human.Build(name));
    }

    /// <summary>The head of a staff: a crescent moon, open at the top, with a pearl inside.</summary>
    public static Action<ShapeBuilder, Vector3, Vector3> Moon(string light, string metal) => (shape, end, up) =>
    {
        const float Radius = 0.15f;
        Vector3 wide = Unit(new Vector3(0.9f, 0, -1)); // turned at an angle, so that it is never seen edge-on
        wide = Unit(wide - up * Vector3.Dot(wide, up));
        Vector3 heart = end + up * Radius;
        Crescent(shape, heart, wide, up, Radius, 0.038f, metal);
        shape.Glow = 0.85f;
        shape.Ball(heart, new Vector3(0.075f), 2, light);
        shape.Glow = 0;
    };

    /// <summary>A crescent that is open at the top and thickest at the bottom.</summary>
    public static void Crescent(ShapeBuilder shape, Vector3 heart, Vector3 wide, Vector3 up, float radius, float thick, string metal)
    {
        const int Steps = 12;
        Vector3 flat = Vector3.Cross(wide, up);
        shape.Gloss = 0.6f;
        shape.Tube(8, [.. Enumerable.Range(0, Steps + 1).Select(at =>
        {
            (float sin, float cos) = MathF.SinCos(Radians(125 + 290f * at / Steps));
            Vector3 outwards = wide * cos + up * sin;
            float half = 0.006f + thick * MathF.Sin(MathF.PI * at / Steps);
            return new Ring(heart + outwards * radius, outwards, flat, half, half, Rgb(metal));
        })], 40);
        shape.Gloss = 0;
    }

    /// <summary>The head of a staff: a tally stick with glowing notches, one for each debt, a band and a tag.</summary>
    public static Action<ShapeBuilder, Vector3, Vector3> Tally(string wood, string light) => (shape, end, up) =>
    {
        const float Half = 0.105f, Thick = 0.04f, Deep = 0.05f;
        Vector3 wide = Unit(new Vector3(0.9f, 0, -1)); // turned at an angle, so that it is never seen edge-on
        wide = Unit(wide - up * Vector3.Dot(wide, up));
        Vector3 flat = Vector3.Cross(wide, up);
        float[] notches = [-0.29f, -0.16f, -0.03f, 0.10f];
        IEnumerable<Ring> notched = notches.SelectMany(at => (Ring[])[Cut(at - 0.034f, 0), Cut(at, Deep), Cut(at + 0.034f, 0)]);
        shape.Tube(8, [Cut(-0.46f, 0, 0.5f), .. notched, Cut(0.36f, 0, 0.5f)], 25);
        shape.Gloss = 0.6f;
        shape.Tube(8, [Band(0.2f), Band(0.255f)], 25);
        Vector3 cord = end + up * 0.22f + wide * Half;
        Vector3 tag = cord + wide * 0.09f - up * 0.1f;
        shape.Limb(4, cord, tag, light, 40, 2, 0, .012f, .012f, 1, .012f, .012f);
        shape.Tube(8, [Tag(0.02f), Tag(-0.15f)], 25);
        (shape.Glow, shape.Gloss) = (0.7f, 0);
        foreach (float at in notches)
        {
            shape.Tube(4, [Line(at, -0.55f), Line(at, 0.7f)], 25);
        }
        shape.Glow = 0;

        Ring Cut(float at, float deep, float slant = 0) =>
            new(end + up * at - wide * (deep / 2), wide + up * slant, flat, Half - deep / 2, Thick, Rgb(wood), 7);
        Ring Band(float at) => new(end + up * at, wide, flat, Half + 0.014f, Thick + 0.014f, Rgb(light), 7);
        Ring Tag(float at) => new(tag + up * at, wide, flat, 0.055f, 0.016f, Rgb(light), 7);
        Ring Line(float at, float side) => new(end + up * at + wide * (side * Half), up, flat, 0.027f, Thick + 0.006f, Rgb(light), 7);
    };

    /// <summary>The head of a spear, with a tassel below it.</summary>
    public static Action<ShapeBuilder, Vector3, Vector3> Point(string steel, string tassel) => (shape, end, up) =>
    {
        Vector3 side = Unit(Vector3.Cross(up, Vector3.UnitZ));
        Ring Threads(float below, float wide) =>
            new(end - up * below, side, Vector3.Cross(side, up), wide, wide, Rgb(tassel), Pleats: 0.4f);
        shape.Tube(12, [Threads(-.05f, .035f), Threads(-.015f, .055f), Threads(.02f, .04f), Threads(.18f, .064f)], 25);
        shape.Gloss = 0.9f;
        shape.Limb(6, end + up * 0.04f, end + up * 0.55f, steel, 25, 1.3f, 0, .03f, .02f, .25f, .085f, .024f, 1, .004f, .004f);
        shape.Gloss = 0;
    };

    /// <summary>The head of a large hammer.</summary>
    public static Action<ShapeBuilder, Vector3, Vector3> Mallet(string stone, string band) => (shape, end, up) =>
    {
        shape.Gloss = 0.5f;
        shape.Limb(10, end - new Vector3(0, 0, 0.24f), end + new Vector3(0, 0, 0.24f), stone, 35, 2.4f,
            0, .15f, .15f, .1f, .17f, .17f, .9f, .17f, .17f, 1, .15f, .15f);
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
        {
            shape.Limb(10, end + new Vector3(0, 0, side * 0.15f), end + new Vector3(0, 0, side * 0.2f), band, 35, 2.4f,
                0, .182f, .182f, 1, .182f, .182f);
        }
        shape.Gloss = 0;
    };

    /// <summary>The head of a staff: a full ladle with a hook at its end.</summary>
    public static Action<ShapeBuilder, Vector3, Vector3> Ladle(string metal, string light) => (shape, end, up) =>
    {
        shape.Gloss = 0.8f;
        shape.Limb(6, end - up * 0.02f, end + up * 0.13f - new Vector3(0, 0, 0.07f), metal, 40, 2,
            0, .035f, .035f, .7f, .022f, .022f, 1, .014f, .014f);
        shape.In(Matrix4x4.CreateScale(0.19f) * Turn(24, 0, 0) * Matrix4x4.CreateTranslation(end + new Vector3(0, -0.1f, 0.16f)), () =>
        {
            shape.Upright(18, metal, 40,
                0, .2f, .2f, 0, .12f, .6f, .6f, 0, .35f, .88f, .88f, 0, .62f, 1, 1, 0,
                .7f, 1.04f, 1.04f, 0, .7f, .9f, .9f, 0, .5f, .84f, .84f, 0);
            (shape.Glow, shape.Gloss) = (0.6f, 0);
            shape.Upright(18, light, 30, .5f, .86f, .86f, 0, .56f, .5f, .5f, 0, .57f, .01f, .01f, 0);
        });
        (shape.Glow, shape.Gloss) = (0, 0);
    };

    /// <summary>A bow, held in the left hand.</summary>
    /// <param name="tip">Makes something that grows at its upper end, if anything.</param>
    public static MeshData Bow(string name, string wood, string grip, float size, Action<ShapeBuilder, Vector3>? tip = null)
    {
        const float Bends = 0.16f, Short = 0.05f;
        var human = new Human();
        Vector3 fist = Human.At("Bip01 Prop2");
        float above = Human.At("Bowstring").Y - fist.Y; // where the arrow lies on the hand
        (int grips, int pulls) = (Human.Body["Bip01 Prop2"], Human.Body["Bowstring"]);
        Drawn(point => Bends * MathF.Pow((point.Y - fist.Y) / size, 2));
        List<Ring> rings = [];
        for (int i = 0; i <= 10; i++)
        {
            float at = i / 5f - 1;
            Vector3 middle = fist + new Vector3(0, at * size, 0.06f - 0.24f * at * at + 0.1f * MathF.Max(0, MathF.Abs(at) - 0.8f) * 5);
            rings.Add(new Ring(middle, Vector3.UnitX, Vector3.UnitZ, Noise.Mix(0.034f, 0.012f, at * at),
                Noise.Mix(0.03f, 0.012f, at * at), Rgb(MathF.Abs(at) < 0.3f ? grip : wood)));
        }
        human.Shape.Tube(7, rings, 60);
        tip?.Invoke(human.Shape, rings[^1].Center);
        Drawn(point => MathF.Abs(point.Y - fist.Y) < size / 2 ? 1 : Bends);
        human.Shape.Limb(3, fist + new Vector3(0, -size, -0.08f), fist + new Vector3(0, size, -0.08f), "efe6d2", 40, 2,
            0, .009f, .009f, (1 + above / size) / 2, .009f, .009f, 1, .009f, .009f);
        // the arrow is hidden in the fist; its end is drawn out of it with the string
        Drawn(point => 0.5f - (point.Z - fist.Z) / (2 * Short));
        human.Shape.Tube(6, [Shaft(.96f, 2.6f), Shaft(.76f, 2.6f), Shaft(.74f), Shaft(0)], 30, closed: false);
        return human.Build(name);

        // how far each point follows the hand that draws the string
        void Drawn(Func<Vector3, float> share) => human.Shape.Bones = point => new BoneWeight(pulls, grips, share(point));

        Ring Shaft(float share, float feathers = 0) =>
            new(fist + new Vector3(0, above, Short * (1 - 2 * share)), Vector3.UnitX, Vector3.UnitY, .009f, .009f,
                Rgb(feathers > 0 ? "d9603c" : "c9a06a"), Pleats: feathers);
    }

    /// <summary>Removes the shade that the body throws on the weapon, because the weapon is held away from it.</summary>
    private static MeshData Bright(MeshData weapon) => weapon.Change(static vertex => vertex with { Color = vertex.Color | 0xFF000000 });
}
