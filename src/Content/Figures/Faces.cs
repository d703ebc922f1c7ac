/*
 * Lists the pictures to make and draws each one when its `Draw` function is called with the loaded
 * model. `Person` and `Creature` choose the view and the visible height, then `Draw` sets up the
 * canvas and `Paint` fills it with triangles lit per vertex. All of them place vertices with the
 * matrices from `Posed`, which must belong to the same model, because vertices refer to bones by
 * number.
 */
using Tiv.Content.Maps.Pictures;

namespace Tiv.Content.Figures;

/// <summary>A picture of a character or creature.</summary>
/// <param name="Model">The path of the model that it shows.</param>
internal sealed record Portrait(string Picture, string Model, Func<ModelData, byte[]> Draw);

/// <summary>Draws pictures of all characters and creatures for windows, from their own models.</summary>
internal static class Faces
{
    private const string Icons = "Art/";
    private const int IconSize = 160;

    /// <summary>
    /// The direction points from the figure towards the sun, as `Shade` makes normals along it
    /// brightest.
    /// </summary>
    private static readonly Sunlight s_light = new() { Direction = Vector3.Normalize(new Vector3(.55f, .8f, .75f)) };
    private static readonly Vector3 s_paper = new(.93f, .88f, .77f);

    /// <summary>
    /// Nothing is drawn while this list is read. A model path can occur several times in it, once
    /// for each picture of that model.
    /// </summary>
    public static IEnumerable<Portrait> All()
    {
        foreach (string name in Townspeople.Names)
        {
            yield return new($"UITexture/NPC/{name}.png", $"Actor/Npc/{name}",
                static model => Person(model, 480, 640, new Vector3(0, 1.3f, 0), across: 1.7f, aside: 1));
            yield return new($"{Icons}face-{name}.png", $"Actor/Npc/{name}", Face);
        }
        foreach (string name in Classes.Names)
        {
            string picture = $"{Icons}face-{name.ToLowerInvariant()}";
            yield return new(picture + ".png", $"Player/{name}/{name}", static model => Face(Worn(model, "head_1")));
            yield return new(picture + "_2.png", $"Player/{name}/{name}", static model => Face(Worn(model, "head_2")));
        }
        foreach (string name in Creatures.Names.Concat(Stag.Names))
        {
            // Names need a folder and a slash: "Monster/Wolf" gives monster-wolf.png and, because
            // of its folder, also card-wolf.png.
            string[] words = name.ToLowerInvariant().Split('/');
            yield return new($"{Icons}{words[0]}-{words[1]}.png", $"Actor/{name}",
                static model => Creature(model, IconSize, IconSize, null));
            if (words[0] == "monster")
            {
                yield return new($"{Icons}card-{words[1]}.png", $"Actor/{name}",
                    static model => Creature(model, IconSize * 3 / 4, IconSize, s_paper));
            }
        }
    }

    /// <summary>Only the first clothes of a class, without its weapon, and one of its heads.</summary>
    private static ModelData Worn(ModelData model, string head) => model with
    {
        Parts = [.. model.Parts.Where(part => part.Name.EndsWith(head, StringComparison.Ordinal)
            || (part.Name.EndsWith("_1", StringComparison.Ordinal)
                && !part.Name.Contains("weapon", StringComparison.Ordinal)
                && !part.Name.Contains("head", StringComparison.Ordinal)))],
    };

    /// <summary>Joins a figure in its resting pose into a single mesh.</summary>
    public static MeshData Standing(ModelData model)
    {
        Matrix4x4[] bones = Posed(model);
        // Mixing the normals of two bones shortens them, and a bone can scale them too, so they
        // are brought back to length 1.
        return MeshData.Join("", model.Parts.Select(part => (part with { Far = null })
            .Change(vertex => vertex with { Position = Place(vertex, bones), Normal = Vector3.Normalize(Turned(vertex, bones)) })));
    }

    /// <summary>Draws a face. All faces are equally large and in the middle, also those of people who stoop.</summary>
    private static byte[] Face(ModelData model)
    {
        // The matrix takes the resting place of the head bone to its place in the pose. The
        // picture is centred 0.23 above that, so its lower edge is 0.24 below the bone.
        Vector3 neck = Vector3.Transform(model.Skeleton.Standing[HeadOf(model)], Posed(model)[HeadOf(model)]);
        return Person(model, IconSize, IconSize, neck + new Vector3(0, 0.23f, 0), across: 0.94f, aside: 0.35f);
    }

    /// <summary>Draws a person. If they wear a high hat or hold a spear, the picture shows more, but its lower edge stays where it is.</summary>
    /// <param name="aside">Everything that is at most this far to the side of the middle has to fit into the picture.</param>
    private static byte[] Person(ModelData model, int width, int height, Vector3 middle, float across, float aside)
    {
        const float Margin = 1.04f;
        Matrix4x4[] bones = Posed(model);
        Vector3 view = new(.38f, .1f, 1);
        // The view moves to the other side if something held covers the face. This has to happen
        // before `right` is derived from the view.
        view.X *= HidesFace(model, bones, view) ? -1 : 1;
        Vector3 right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, view));
        float low = middle.Y - across / 2;
        // What lies below the lower edge is cut off anyway and must not enlarge the picture.
        foreach (Vector3 place in model.Parts.SelectMany(static part => part.Vertices)
            .Select(vertex => Place(vertex, bones))
            .Where(place => place.Y > low))
        {
            float side = MathF.Abs(Vector3.Dot(place - middle, right));
            // `across` is the visible height and only grows. In a picture of 480 by 640, a point
            // 0.8 to the side needs a height of 2 * 0.8 * 640 / 480 = 2.13, or 2.22 with the
            // margin. Points beyond `aside` may be cut off.
            across = side < aside ? MathF.Max(across, Margin * MathF.Max(place.Y - low, 2 * side * height / width)) : across;
        }
        // The middle rises with the height: from a lower edge at 0.45, a height of 1.7 puts it at
        // 1.3 and a height of 2 at 1.45.
        return Draw(model, bones, width, height, middle with { Y = low + across / 2 }, across, view, null);
    }

    /// <summary>Whether something that the figure holds, such as a staff, is in front of its face in this view.</summary>
    private static bool HidesFace(ModelData model, Matrix4x4[] bones, Vector3 view)
    {
        const float HalfFace = 0.2f;
        Vector3 right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, view));
        Vector3 face = Vector3.Transform(model.Skeleton.Standing[HeadOf(model)], bones[HeadOf(model)]) + new Vector3(0, HalfFace, 0);
        // Tests a square of 0.4 by 0.4 around the face, as seen in the picture. Depth is not
        // compared, so a vertex behind the head counts as well. Without a part named "held" the
        // answer is false.
        return model.Parts.Where(static part => part.Name == "held")
            .SelectMany(static part => part.Vertices)
            .Select(vertex => Place(vertex, bones) - face)
            .Any(place => MathF.Abs(place.Y) < HalfFace && MathF.Abs(Vector3.Dot(place, right)) < HalfFace);
    }

    /// <summary>
    /// Gives -1 if the bone is missing, and using that as an index throws, so models drawn as
    /// persons need this bone.
    /// </summary>
    private static int HeadOf(ModelData model) => Array.IndexOf(model.Skeleton.Names, "Bip01 Head");

    private static byte[] Creature(ModelData model, int width, int height, Vector3? ground)
    {
        Vector3 from = new(.55f, .35f, 1);
        Matrix4x4[] bones = Posed(model);
        // This view only serves to measure the creature along the axes of the picture; `Draw`
        // builds the final one around the middle found here.
        Matrix4x4 view = Matrix4x4.CreateLookAtLeftHanded(from, Vector3.Zero, Vector3.UnitY);
        Vector3 low = new(float.MaxValue);
        Vector3 high = new(float.MinValue);
        foreach (MeshVertex vertex in model.Parts.SelectMany(static part => part.Vertices))
        {
            Vector3 place = Vector3.Transform(Place(vertex, bones), view);
            (low, high) = (Vector3.Min(low, place), Vector3.Max(high, place));
        }
        Matrix4x4.Invert(view, out Matrix4x4 back);
        // The width is converted to the height that it needs. On a card of 120 by 160, a creature
        // 3 wide and 2 high needs 3 * 160 / 120 = 4, and a tenth is added as a border.
        float across = MathF.Max(high.Y - low.Y, (high.X - low.X) * height / width);
        return Draw(model, bones, width, height, Vector3.Transform((low + high) / 2, back), across * 1.1f, from, ground);
    }

    private static byte[] Draw(ModelData model, Matrix4x4[] bones, int width, int height,
        Vector3 middle, float across, Vector3 from, Vector3? ground)
    {
        // The projection has no perspective, so the distance of 10 does not affect the size. It
        // only sets the depth range: 9 in front of the middle and 10 behind it.
        Matrix4x4 view = Matrix4x4.CreateLookAtLeftHanded(middle + Vector3.Normalize(from) * 10, middle, Vector3.UnitY)
            * Matrix4x4.CreateOrthographicLeftHanded(across * width / height, across, 1, 20);
        using var canvas = new PixelCanvas(width, height, view, ground ?? Vector3.Zero);
        Paint(canvas, model, bones);
        return canvas.ToCutOut(background: ground != null);
    }

    public static void Paint(PixelCanvas canvas, ModelData model, Matrix4x4[] bones)
    {
        foreach (MeshData part in model.Parts)
        {
            // Places and colors keep the order of the vertices, so the same index serves both, and
            // vertices shared by triangles are worked out once.
            Vector3[] places = [.. part.Vertices.Select(vertex => canvas.Place(Place(vertex, bones))!.Value)];
            Vector3[] colors = [.. part.Vertices.Select(vertex => Shade(vertex, Vector3.Normalize(Turned(vertex, bones))))];
            for (int i = 0; i < part.Indices.Length; i += 3)
            {
                (uint a, uint b, uint c) = (part.Indices[i], part.Indices[i + 1], part.Indices[i + 2]);
                canvas.Triangle(places[a], places[b], places[c], colors[a], colors[b], colors[c]);
            }
        }
    }

    /// <summary>For each bone, how it moves the points attached to it. Without a pose the figure stands at rest.</summary>
    public static Matrix4x4[] Posed(ModelData model, BonePose[]? pose = null)
    {
        Skeleton bones = model.Skeleton;
        // A given pose comes first, then the first one of the "Stand" clip, then the skeleton's
        // own places.
        pose ??= model.Clips.FirstOrDefault(static clip => clip.Name == "Stand")?.Poses[0]
            ?? [.. bones.Places.Select(static place => new BonePose(place))];
        var now = new Matrix4x4[pose.Length];
        for (int i = 0; i < now.Length; i++)
        {
            now[i] = Matrix4x4.CreateScale(pose[i].Scale)
                * Matrix4x4.CreateFromQuaternion(pose[i].Rotation)
                * Matrix4x4.CreateTranslation(pose[i].Position);
            // A parent must come before its children in the skeleton, because its matrix has to be
            // complete here. A negative parent marks a root.
            now[i] = bones.Parents[i] < 0 ? now[i] : now[i] * now[bones.Parents[i]];
        }
        // Vertices are stored relative to the model, so the bone's resting place is taken off
        // first. If a bone moves from height 1.5 to 1.4 without turning, a vertex at 1.7 becomes
        // 0.2 and then 1.6.
        return [.. now.Select((bone, i) => Matrix4x4.CreateTranslation(-bones.Standing[i]) * bone)];
    }

    private static Vector3 Place(MeshVertex vertex, Matrix4x4[] bones) =>
        Mixed(vertex, bone => Vector3.Transform(vertex.Position, bones[bone]));
    /// <summary>
    /// Normals are directions, so they take the rotation and scale of a bone but not its
    /// translation.
    /// </summary>
    private static Vector3 Turned(MeshVertex vertex, Matrix4x4[] bones) =>
        Mixed(vertex, bone => Vector3.TransformNormal(vertex.Normal, bones[bone]));

    private static Vector3 Mixed(MeshVertex vertex, Func<int, Vector3> by)
    {
        // The lowest byte of `Bones` is one bone, the next byte the other, and the third the share
        // of the first. In 0x330305 the share is 51 / 255 = 0.2, so bone 5 counts for 0.2 and bone
        // 3 for 0.8. Both numbers must be valid even if one has no share.
        float share = (vertex.Bones >> 16 & 255) / 255f;
        return Vector3.Lerp(by((int)(vertex.Bones >> 8 & 255)), by((int)(vertex.Bones & 255)), share);
    }

    private static Vector3 Shade(MeshVertex vertex, Vector3 normal)
    {
        Color surface = Color.FromPacked(vertex.Color);
        // Light reaches round the edge: a surface at right angles to the sun still gets 0.3, and
        // it drops to 0 only at a dot product of about -0.43.
        float facing = Math.Clamp(Vector3.Dot(normal, s_light.Direction) * .7f + .3f, 0, 1);
        Vector3 ambient = Vector3.Lerp(s_light.Bounce, s_light.Sky, normal.Y * .5f + .5f) + new Vector3(.25f);
        // The alpha of the vertex color dims the ambient light fully but the sun only in part: at
        // 0, 55 % of the sun remains. The green of `Surface` adds light that depends on neither.
        Vector3 lit = surface.Linear
            * (s_light.Sun * .8f * facing * (.55f + .45f * surface.A)
                + ambient * surface.A
                + new Vector3(Color.FromPacked(vertex.Surface).G * 2.2f));
        // Compresses bright light and hardly changes dark light: 0.1 becomes about 0.095, 1
        // becomes 0.69, and 2 becomes 1.09, which is then cut to 1.
        lit = lit * (Vector3.One + lit / 9) / (Vector3.One + lit * 0.62f);
        // The square root turns linear light into approximate display values, such as 0.69 into
        // 0.83. Clamping comes first, as a negative number would have no root.
        return Vector3.SquareRoot(Vector3.Clamp(lit, Vector3.Zero, Vector3.One));
    }
}
