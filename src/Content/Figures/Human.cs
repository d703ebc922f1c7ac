using Tiv.Content.Models;
using static Tiv.Content.Models.ShapeBuilder;

namespace Tiv.Content.Figures;

/// <summary>
/// Builds people who are four heads tall, from skull, face, hair, trunk and limbs. Clothes are made of the same pieces,
/// each attached to the bones that carry it.
/// </summary>
internal sealed class Human
{
    public static readonly Body Body = MakeBody();

    /// <summary>Balls that are hidden in a stretched arm or between fingers, and are seen when it bends or the hand is empty.</summary>
    private readonly List<(Vector3 Middle, float Radius)> _joints = [];
    private readonly ShapeBuilder _shape = new() { Far = new ShapeBuilder(FarDetail), Jitter = 0 };

    public ShapeBuilder Shape => _shape;

    public static Vector3 At(string bone) => Body.At(bone);

    /// <summary>Calls the action for both sides: -1 and "L", 1 and "R".</summary>
    public static void Sides(Action<int, string> make)
    {
        make(-1, "L");
        make(1, "R");
    }

    public Human On(string bone)
    {
        _shape.Bones = Body.On(bone);
        return this;
    }

    public Human Along(float soft, params string[] bones)
    {
        _shape.Bones = Body.Chain(soft, bones);
        return this;
    }

    public void Trunk(string color, float crease, params ReadOnlySpan<float> rings)
    {
        Along(0.08f, "Bip01 Pelvis", "Bip01 Spine", "Bip01 Spine1");
        _shape.Upright(14, color, crease, rings);
    }

    /// <summary>An arm from the shoulder to the wrist, in one colour above the elbow and another below.</summary>
    public void Arm(string side, string upper, string lower, float thick = 1)
    {
        Vector3 shoulder = At($"Bip01 {side} UpperArm");
        Vector3 elbow = At($"Bip01 {side} Forearm");
        Vector3 wrist = At($"Bip01 {side} Hand");
        Piece("UpperArm", shoulder, elbow, [.. Round(.079f), (.3f, .08f, upper), (.8f, .068f, upper), (1, .065f, upper)]);
        Piece("Forearm", elbow, wrist,
            [.. Round(.067f), (.14f, .066f, lower), (.36f, .072f, lower), (.75f, .058f, lower), (1, .04f, lower)]);
        _joints.Add((shoulder, 0.079f * thick));
        _joints.Add((elbow, 0.067f * thick));

        // Each piece is stiff and begins with half a ball, so that arms look whole however far they bend.
        void Piece(string bone, Vector3 from, Vector3 to, ReadOnlySpan<(float Share, float Radius, string Color)> cuts)
        {
            Vector3 along = Unit(to - from);
            Vector3 z = Unit(Vector3.UnitZ - along * along.Z);
            List<Ring> rings = [];
            foreach ((float share, float radius, string color) in cuts)
            {
                rings.Add(new Ring(Vector3.Lerp(from, to, share), Vector3.Cross(z, along), z, radius * thick, radius * thick * 1.04f, Rgb(color)));
            }
            On($"Bip01 {side} {bone}");
            _shape.Tube(10, rings, 80);
        }

        (float, float, string)[] Round(float radius)
        {
            float share = radius * thick / Vector3.Distance(shoulder, elbow); // both halves of an arm are about as long
            return [(-.93f * share, .36f * radius, upper), (-.62f * share, .78f * radius, upper), (0, radius, upper)];
        }
    }

    /// <summary>A cuff or sleeve around the forearm. Each ring consists of its place along the forearm, half its width and half its depth.</summary>
    public void Cuff(string side, string color, params ReadOnlySpan<float> rings)
    {
        On($"Bip01 {side} Forearm");
        _shape.Limb(12, At($"Bip01 {side} Forearm"), At($"Bip01 {side} Hand"), color, 40, 2.1f, rings);
    }

    /// <summary>A hand whose four fingers and thumb lie round whatever it holds.</summary>
    public void Hand(int sign, string side, string color)
    {
        const float Apart = 0.037f, Round = 0.046f;
        On($"Bip01 {side} Hand");
        Vector3 skin = Rgb(color);
        Vector3 hand = At($"Bip01 {side} Hand");
        Vector3 held = At(side == "R" ? "Bip01 Prop1" : "Bip01 Prop2");
        Vector3 along = Unit(held - hand);
        Vector3 handle = Unit(Vector3.UnitZ - along * along.Z);
        Vector3 back = Vector3.Cross(along, handle) * -sign;
        _shape.Limb(8, hand - along * 0.035f, held + back * 0.035f + along * 0.012f, color, 80, 2.6f,
            0, 0.034f, 0.036f, 0.14f, 0.049f, 0.053f, 0.35f, 0.041f, 0.061f, 0.8f, 0.034f, 0.078f, 1, 0.022f, 0.07f);
        _shape.Ball(held, new Vector3(0.038f, 0.038f, 0.082f), 0, _ => skin * 0.94f, crease: 80); // an empty fist is closed
        _joints.Add((held, 0.05f));
        for (int finger = 0; finger < 4; finger++)
        {
            Vector3 middle = held + handle * ((finger - 1.5f) * Apart);
            float thick = finger is 0 or 3 ? 0.0195f : 0.0215f;
            _shape.Strand(6, skin * (finger % 2 == 0 ? 1 : 0.97f), place => place - middle,
                [Bend(-8, 0.85f), Bend(40, 1.05f), Bend(90, 1), Bend(142, 1), Bend(196, 0.6f)]);

            (Vector3, float, float) Bend(float degrees, float size)
            {
                (float sin, float cos) = MathF.SinCos(Radians(degrees));
                return (middle + (back * cos + along * sin) * Round, thick * size, thick * size);
            }
        }
        _shape.Strand(6, skin, place => place - held,
        [
            (hand + along * 0.02f + handle * 0.03f, 0.026f, 0.026f), (hand + along * 0.045f + handle * 0.075f, 0.027f, 0.027f),
            (held - along * 0.03f + handle * 0.088f - back * 0.03f, 0.023f, 0.023f),
            (held + along * 0.012f + handle * 0.075f - back * 0.066f, 0.014f, 0.014f),
        ]);
    }

    public void Leg(string side, string color, float thick = 1)
    {
        Along(0.07f, "Bip01 Pelvis", $"Bip01 {side} Thigh", $"Bip01 {side} Calf", $"Bip01 {side} Foot");
        _shape.Limb(10, At($"Bip01 {side} Thigh") + new Vector3(0, 0.04f, 0), At($"Bip01 {side} Foot"), color, 60, 2.1f,
            0, 0.085f * thick, 0.1f * thick, 0.2f, 0.122f * thick, 0.135f * thick,
            0.42f, 0.1f * thick, 0.108f * thick, 0.5f, 0.092f * thick, 0.1f * thick,
            0.58f, 0.09f * thick, 0.1f * thick, 0.72f, 0.092f * thick, 0.1f * thick, 1, 0.065f, 0.065f);
    }

    /// <param name="cuff">The colour of the cuff; null if a greave covers the place.</param>
    public void Boot(int sign, string side, string leather, string sole, string? cuff)
    {
        Shoe(sign, side, leather, sole);
        Vector3 foot = At($"Bip01 {side} Foot");
        Vector3 calf = At($"Bip01 {side} Calf");
        Along(0.07f, $"Bip01 {side} Calf", $"Bip01 {side} Foot"); // bends like the trousers inside it
        _shape.Limb(10, foot + new Vector3(0, -0.02f, 0), Vector3.Lerp(foot, calf, 0.72f) + new Vector3(0, 0, -0.014f), leather, 50, 2.2f,
            0, 0.082f, 0.085f, 0.4f, 0.088f, 0.098f, 1, 0.11f, 0.12f);
        if (cuff != null)
        {
            _shape.Limb(10, Vector3.Lerp(foot, calf, 0.62f), Vector3.Lerp(foot, calf, 0.84f), cuff, 40, 2.2f,
                0, 0.106f, 0.112f, 0.18f, 0.116f, 0.123f, 0.82f, 0.12f, 0.127f, 1, 0.11f, 0.118f);
        }
    }

    /// <summary>A shoe, for wear under long clothes, through which the shaft of a boot would show.</summary>
    public void Shoe(int sign, string side, string leather, string sole)
    {
        Vector3 foot = At($"Bip01 {side} Foot");
        On($"Bip01 {side} Foot");
        List<Ring> rings = [];
        foreach ((float z, float y, float width, float height) in (ReadOnlySpan<(float, float, float, float)>)
        [
            (-.11f, .08f, .045f, .06f), (-.085f, .085f, .075f, .082f), (0, .095f, .085f, .09f), (.09f, .082f, .095f, .076f),
            (.17f, .068f, .10f, .062f), (.23f, .055f, .082f, .05f), (.255f, .045f, .045f, .035f),
        ])
        {
            rings.Add(new Ring(new Vector3(foot.X + sign * 0.036f * (z + 0.1f), y, foot.Z + z),
                Vector3.UnitX, Vector3.UnitY, width, height, Rgb(leather), 2.6f));
        }
        Vector3 under = Rgb(sole);
        _shape.Tube(10, rings, 50, paint: (place, _, color) => place.Y < 0.03f ? under : color);
    }

    /// <summary>A skirt in one piece. In front it is carried by the knees; behind it hangs down.</summary>
    /// <param name="pleats">How far the pleats stand out at the hem, as a share of its width.</param>
    /// <param name="rings">Height and half width of each ring. The last three rings are the hem, the two before them a band.</param>
    public void Skirt(string color, string band, string hem, float flat, float pleats, params ReadOnlySpan<float> rings)
    {
        const float Middle = -0.01f, Aside = 0.6f;
        const int Folds = 7;
        int pelvis = Body["Bip01 Pelvis"];
        (int left, int right) = (Body["Bip01 L Thigh"], Body["Bip01 R Thigh"]);
        (int leftHeel, int rightHeel) = (Body["Bip01 L Calf"], Body["Bip01 R Calf"]);
        float wide = Noise.Step(0.3f, 0.45f, rings[^1]); // wide hems are out of reach of the heels
        _shape.Bones = point => // used for both the cloth and its lining
        {
            var outwards = new Vector2(point.X, point.Z - Middle);
            outwards /= MathF.Max(outwards.Length(), 0.01f);
            (int thigh, int heel) = point.X < 0 ? (left, leftHeel) : (right, rightHeel);
            bool low = point.Y < 0.443f;
            if (outwards.Y > (low ? Aside : 0) && point.Y < 0.9f)
            {
                return new BoneWeight(right, left, Math.Clamp(0.5f + outwards.X * 1.8f, 0, 1));
            }
            if (low && outwards.Y > 0)
            {
                return new BoneWeight(thigh, heel, outwards.Y / Aside);
            }
            float behind = Noise.Mix(0.75f, 0.3f, wide) * Math.Min(MathF.Abs(outwards.X) / Noise.Mix(0.6f, 0.9f, wide), 1);
            // the cloth at the side goes with the leg, as in front: a sudden change would tear it open there
            float share = Math.Clamp((0.92f - point.Y) * 3, 0, 1) * Noise.Mix(1, behind, Math.Min(outwards.Y * -2.5f, 1));
            return new BoneWeight(low ? heel : thigh, pelvis, share);
        };
        List<Ring> made = [];
        for (int i = 0; i + 1 < rings.Length; i += 2)
        {
            int after = rings.Length - i;
            string dye = after <= 6 ? hem : after <= 10 ? band : color;
            made.Add(new Ring(new Vector3(0, rings[i], Middle), Vector3.UnitX, Vector3.UnitZ, rings[i + 1], rings[i + 1] * flat, Rgb(dye),
                Pleats: pleats * Noise.Step(rings[1], rings[^1], rings[i + 1])));
        }
        Ring last = made[^1];
        // the inside is hollow, because it is seen when the knees are raised
        Ring[] lined = [.. made.Where(ring => ring.Center.Y < 0.9f && (ring == last || ring.Center.Y > last.Center.Y + 0.1f)).Reverse()];
        foreach (Ring outer in lined)
        {
            float within = outer == last ? 0.94f : 0.75f; // folds need space between the cloth and the lining
            made.Add(outer with { RadiusX = outer.RadiusX * within, RadiusZ = outer.RadiusZ * within, Color = Rgb(color) * 0.5f });
        }
        if (pleats > 0)
        {
            _shape.Tube(30, made, 15);
            return;
        }
        (float waist, float floor) = (rings[0], rings[^2]);
        _shape.Tube(4 * Folds, made, 50, paint: (place, _, cloth) => // soft folds, deepest at the hem
            cloth * (1 + 0.13f * Noise.Step(waist, floor, place.Y) * MathF.Cos(Folds * MathF.Atan2(place.Z - Middle, place.X))));
    }

    /// <summary>A cape on two bones, so that it swings when the character runs.</summary>
    public void Cape(string light, string dark, float length, float width = 0.36f)
    {
        const int Folds = 5;
        Along(0.2f, "Cape01", "Cape02");
        for (int fold = 0; fold < Folds; fold++)
        {
            float aside = 2f * fold / (Folds - 1) - 1;
            List<Ring> rings = [];
            for (int i = 0; i <= 7; i++)
            {
                float share = i / 7f;
                float half = Noise.Mix(0.17f, width, share);
                float round = 0.035f * aside * aside; // the cape curves around the shoulders
                float back = Noise.Mix(-0.145f, -0.3f, MathF.Pow(share, 0.8f)) + round + (fold % 2 == 0 ? 0 : -0.02f * share);
                rings.Add(new Ring(new Vector3(aside * half * 0.8f, Noise.Mix(1.4f, 1.4f - length, share), back),
                    Vector3.UnitX, Vector3.UnitZ, half * 0.32f, 0.034f, Vector3.Lerp(Rgb(light), Rgb(dark), share)));
            }
            _shape.Tube(8, rings, 50);
        }
    }

    public void Belt(string color, string buckle)
    {
        On("Bip01 Pelvis");
        _shape.Upright(14, color, 40,
            0.944f, 0.165f, 0.13f, 0, 0.945f, 0.197f, 0.16f, 0, 0.995f, 0.192f, 0.155f, 0, 1.005f, 0.18f, 0.145f, 0);
        _shape.Gloss = 0.7f;
        _shape.Box(new Vector3(0, 0.97f, 0.165f), new Vector3(0.05f, 0.042f, 0.02f), buckle, 0.012f);
        _shape.Gloss = 0;
    }

    /// <summary>The place in the right hand where things are held.</summary>
    public static Vector3 Fist => At("Bip01 Prop1");

    public MeshData Build(string name)
    {
        const uint Bright = 225;
        return OpenSky.Bake(_shape.Build(name), 0.28f, 24, ground: 0, least: 0.4f)
            .Change(vertex => vertex with { Color = vertex.Color & 0xFFFFFF | Math.Max(vertex.Color >> 24, Least(vertex.Position)) << 24 });

        // what comes out of a joint would otherwise be darker than the rest
        uint Least(Vector3 place)
        {
            float near = 0;
            foreach ((Vector3 middle, float radius) in _joints)
            {
                near = MathF.Max(near, Noise.Step(2, 1, Vector3.Distance(middle, place) / radius));
            }
            return (uint)(Bright * near);
        }
    }

    private static Body MakeBody()
    {
        const string Bones = """
            Bip01||0,.90,0
            Bip01 Pelvis|Bip01|0,.90,0
            Bip01 Spine|Bip01 Pelvis|0,1.0,0
            Bip01 Spine1|Bip01 Spine|0,1.15,0
            Bip01 Neck|Bip01 Spine1|0,1.40,-.01
            Bip01 Head|Bip01 Neck|0,1.49,0
            Bip01 * Clavicle|Bip01 Spine1|.07,1.35,0
            Bip01 * UpperArm|Bip01 * Clavicle|.235,1.34,0
            Bip01 * Forearm|Bip01 * UpperArm|.385,1.115,0
            Bip01 * Hand|Bip01 * Forearm|.52,.905,.02
            Bip01 * Thigh|Bip01 Pelvis|.115,.84,0
            Bip01 * Calf|Bip01 * Thigh|.135,.48,.015
            Bip01 * Foot|Bip01 * Calf|.14,.12,-.02
            Bip01 Prop1|Bip01 R Hand|.575,.82,.03
            Bip01 Prop2|Bip01 L Hand|-.575,.82,.03
            Cape01|Bip01 Spine1|0,1.38,-.17
            Cape02|Cape01|0,.95,-.24
            Hair01|Bip01 Head|0,1.62,-.22
            Bowstring|Bip01 Prop2|-.575,.908,-.05
            """;
        var bones = new Body(Bones);
        return new Body(Bones)
        {
            Legs =
            [
                new Body.Leg(bones["Bip01 L Thigh"], bones["Bip01 L Calf"], bones["Bip01 L Foot"], 1, "L"),
                new Body.Leg(bones["Bip01 R Thigh"], bones["Bip01 R Calf"], bones["Bip01 R Foot"], 1, "R"),
            ],
            Arms =
            [
                new Body.Leg(bones["Bip01 R UpperArm"], bones["Bip01 R Forearm"], bones["Bip01 Prop1"], -1, "R"),
                new Body.Leg(bones["Bip01 L UpperArm"], bones["Bip01 L Forearm"], bones["Bip01 Prop2"], -1, "L"),
            ],
            Hanging = [(bones["Cape01"], bones.At("Cape02")), (bones["Cape02"], new Vector3(0, .42f, -.33f)),
                (bones["Hair01"], new Vector3(0, 1.1f, -.26f))],
        };
    }
}
