/*
 * Converts models to and from a binary format and builds templates from them. Write and Read must
 * go through the same fields in the same order, since nothing in the file names them; a version
 * number at the start guards against other layouts. Arrays are stored as a count followed by their
 * items, either copied as raw memory or read one by one through Many. ToTemplate makes the meshes
 * and clips once, and each creation then builds only new nodes around them.
 */
using System.Runtime.InteropServices;

namespace Tiv.Engine;

/// <summary>Reads and writes the files of models: bones, parts, clips. Numbers are stored in the file exactly as in memory.</summary>
public static class ModelFile
{
    /// <summary>
    /// Raise this whenever the order of fields or the memory layout of a stored struct changes,
    /// because Read would otherwise take old bytes for wrong values.
    /// </summary>
    private const int Version = 4;

    /// <summary>The name of the node whose scale tells how much space a figure takes up.</summary>
    private const string Body = "BBox";

    public static byte[] Write(ModelData model)
    {
        using var memory = new MemoryStream();
        using var file = new BinaryWriter(memory);
        file.Write(Version);
        file.Write(model.Skeleton.Names.Length);
        Array.ForEach(model.Skeleton.Names, file.Write);
        Write<int>(file, model.Skeleton.Parents);
        Write<Vector3>(file, model.Skeleton.Places);
        file.Write(model.Parts.Length);
        Array.ForEach(model.Parts, part => Write(file, part));
        file.Write(model.Clips.Length);
        foreach (ClipData clip in model.Clips)
        {
            file.Write(clip.Name);
            file.Write(clip.Length);
            file.Write(clip.Loops);
            file.Write(clip.Poses.Length);
            Array.ForEach(clip.Poses, pose => Write<BonePose>(file, pose));
            file.Write(clip.Events.Length);
            foreach (ClipEvent moment in clip.Events)
            {
                file.Write(moment.Time);
                file.Write(moment.Method);
                file.Write(moment.Text);
            }
        }
        // Stored as an array of one, so a count of 1 precedes the three numbers; Read takes item 0
        // accordingly.
        Write<Vector3>(file, [model.Size]);
        file.Flush();
        return memory.ToArray();
    }

    /// <summary>
    /// Throws on a file that is damaged or of another version. The messages are worded to follow a
    /// colon, as in the line that AssetStore logs for a broken file.
    /// </summary>
    public static ModelData Read(byte[] bytes)
    {
        using var file = new BinaryReader(new MemoryStream(bytes));
        if (file.ReadInt32() != Version)
        {
            throw new InvalidDataException("it was made by another version of the builder");
        }
        string[] names = Many(file, static file => file.ReadString());
        var skeleton = new Skeleton(names, Read<int>(file), Read<Vector3>(file));
        MeshData[] parts = Many(file, ReadPart);
        // Arguments are evaluated from left to right, so their order here is the order in the
        // file. Reordering the parameters of ClipData or ClipEvent changes what is read.
        ClipData[] clips = Many(file, static file => new ClipData(file.ReadString(), file.ReadSingle(), file.ReadBoolean(),
            Many(file, Read<BonePose>), Many(file, static file => new ClipEvent(file.ReadSingle(), file.ReadString(), file.ReadString()))));
        // Parents, places and poses are all indexed by bone number, so each must have exactly one
        // item per name.
        if (skeleton.Parents.Length != names.Length
            || skeleton.Places.Length != names.Length
            || clips.Any(clip => clip.Poses.Any(pose => pose.Length != names.Length)))
        {
            throw new InvalidDataException("its bones don't belong together");
        }
        return new ModelData(skeleton, parts, clips) { Size = Read<Vector3>(file)[0] };
    }

    /// <summary>A template whose nodes hold the parts of the model. All copies share the meshes and clips.</summary>
    public static Template ToTemplate(string name, ModelData model)
    {
        // copied out, else the template would keep the whole file in memory
        (Skeleton skeleton, Vector3 size) = (model.Skeleton, model.Size);
        // Made here and not in the function below, so that it captures the finished meshes and
        // clips instead of the model's data.
        Mesh[] parts = [.. model.Parts.Select(part => new Mesh(part, skeleton))];
        Clip[] clips = [.. model.Clips.Select(static clip => new Clip(clip))];
        // A thing without bones has a single one, so it gets no animator, no outline and no bound
        // bones.
        bool moves = skeleton.Names.Length > 1;
        return new Template(parent =>
        {
            var root = new Node(name, parent);
            if (moves)
            {
                Animator animator = root.Add<Animator>();
                animator.Skeleton = skeleton;
                Array.ForEach(clips, clip => animator.AddClip(clip, clip.Name));
            }
            // A size of zero stands for an ordinary person, for whom no node is added.
            if (size != default)
            {
                new Node(Body, root, active: false).LocalScale = size;
            }
            foreach (Mesh part in parts)
            {
                Renderer renderer = new Node(part.Name, root).Add<Renderer>();
                renderer.Mesh = part;
                renderer.SharedMaterials = [Plain];
                renderer.Outlined = moves;
                if (moves)
                {
                    renderer.BindBones(root);
                }
            }
            return root;
        });
    }

    /// <summary>
    /// One object shared by the parts of all models; changing it would change every part that still
    /// uses it.
    /// </summary>
    private static Material Plain { get; } = new();

    /// <summary>
    /// Two Vector3 become the count 2 and 24 raw bytes, 28 bytes in all. Adding or moving a field
    /// in T therefore changes the file format.
    /// </summary>
    private static void Write<T>(BinaryWriter file, T[] items) where T : unmanaged
    {
        file.Write(items.Length);
        file.Write(MemoryMarshal.AsBytes<T>(items));
    }

    private static T[] Read<T>(BinaryReader file) where T : unmanaged
    {
        var items = new T[Bounded(file)];
        // Reading past the BinaryReader works because it leaves the stream just behind the count.
        // Throws if fewer bytes are left than the items need.
        file.BaseStream.ReadExactly(MemoryMarshal.AsBytes(items.AsSpan()));
        return items;
    }

    private static void Write(BinaryWriter file, MeshData part)
    {
        file.Write(part.Name);
        Write<MeshVertex>(file, part.Vertices);
        Write<uint>(file, part.Indices);
        // This flag tells ReadPart whether another whole part follows; the chain ends at the first
        // false.
        file.Write(part.Far != null);
        if (part.Far != null)
        {
            Write(file, part.Far);
        }
    }

    /// <summary>
    /// The initializer runs after the constructor's arguments, so the flag is read after the
    /// indices, just as it was written.
    /// </summary>
    private static MeshData ReadPart(BinaryReader file) =>
        new(file.ReadString(), Read<MeshVertex>(file), Read<uint>(file)) { Far = file.ReadBoolean() ? ReadPart(file) : null };

    private static T[] Many<T>(BinaryReader file, Func<BinaryReader, T> read)
    {
        var items = new T[Bounded(file)];
        for (int i = 0; i < items.Length; i++)
        {
            items[i] = read(file);
        }
        return items;
    }

    /// <summary>Reads a count and refuses one that is larger than the file, so that a broken file can't use up the memory.</summary>
    private static int Bounded(BinaryReader file)
    {
        int count = file.ReadInt32();
        // Every item takes at least one byte, so with 10 bytes left a count of 11 must be wrong. A
        // count of 5 passes even for 12-byte items; Read then fails when the bytes run out.
        return count >= 0 && count <= file.BaseStream.Length - file.BaseStream.Position
            ? count
            : throw new InvalidDataException("it ends early");
    }
}
