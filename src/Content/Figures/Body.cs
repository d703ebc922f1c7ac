using Tiv.Content.Models;

namespace Tiv.Content.Figures;

/// <summary>The skeleton of one kind of body, and which bones carry which parts of a shape.</summary>
internal sealed class Body
{
    private readonly List<string> _names = [];
    private readonly List<int> _parents = [];
    private readonly List<Vector3> _places = [];

    /// <param name="text">One bone on each line: name, parent, place. A star in the name stands for a left and a right bone.</param>
    public Body(string text)
    {
        foreach (string line in text.Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            string[] parts = line.Split('|');
            Vector3 place = Numbers.Vector(parts[2]);
            foreach (string side in parts[0].Contains('*', StringComparison.Ordinal) ? ["L", "R"] : new[] { "" })
            {
                string parent = parts[1].Replace("*", side, StringComparison.Ordinal);
                _names.Add(parts[0].Replace("*", side, StringComparison.Ordinal));
                _parents.Add(parent.Length == 0 ? -1 : this[parent]);
                _places.Add(side == "L" ? place with { X = -place.X } : place);
            }
        }
        Skeleton = new Skeleton([.. _names], [.. _parents],
            [.. _places.Select((place, bone) => _parents[bone] < 0 ? place : place - _places[_parents[bone]])]);
    }

    public Skeleton Skeleton { get; }

    /// <summary>Limbs that are placed by their end, so that feet stay where they are put.</summary>
    public Leg[] Legs { get; init; } = [];

    /// <summary>Arms, placed by the fist and what it holds. The right one comes first, because the left hand may grip what it holds.</summary>
    public Leg[] Arms { get; init; } = [];

    /// <summary>The bones of capes and hair, from the body outwards, each with the place of its end. They swing by themselves.</summary>
    public (int Bone, Vector3 End)[] Hanging { get; init; } = [];

    /// <summary>The bones of lamps and other things that always hang straight down.</summary>
    public int[] Plumb { get; init; } = [];

    public bool Has(string bone) => _names.Contains(bone);

    public int this[string bone] =>
        _names.IndexOf(bone) is >= 0 and var at ? at : throw new ArgumentException($"No bone is called {bone}.");

    /// <summary>Whether a movement file may use this name.</summary>
    public bool CanLead(string led) => led is "Turn" or "Air" or "L holds"
        || (led == "R draws" && Has("Bowstring"))
        || _names.Exists(name => name.Replace("Bip01 ", "", StringComparison.Ordinal) == led.TrimStart('@', '%'))
        || Legs.Any(leg => led == "!" + leg.Key)
        || Arms.Any(arm => led == arm.Key + " arm" || led == arm.Key + " blade" || led == arm.Key + " staff");

    /// <summary>Where the bone is in the pose in which everything is modelled.</summary>
    public Vector3 At(string bone) => _places[this[bone]];
    public Vector3 At(int bone) => _places[bone];

    /// <summary>The places and rotations of all bones in a pose, relative to the figure.</summary>
    public (Vector3[] Places, Quaternion[] Turns) Standing(BonePose[] pose)
    {
        var places = new Vector3[pose.Length];
        var turns = new Quaternion[pose.Length];
        for (int i = 0; i < pose.Length; i++)
        {
            int parent = _parents[i];
            (places[i], turns[i]) = parent < 0
                ? (pose[i].Position, pose[i].Rotation)
                : (places[parent] + Vector3.Transform(pose[i].Position, turns[parent]), turns[parent] * pose[i].Rotation);
        }
        return (places, turns);
    }

    public Func<Vector3, BoneWeight> On(string bone)
    {
        int at = this[bone];
        return _ => new BoneWeight(at, 0, 1);
    }

    /// <summary>Attaches points to a row of bones. Near each joint, within a soft distance, their weight moves from one bone to the next.</summary>
    public Func<Vector3, BoneWeight> Chain(float soft, params string[] bones)
    {
        int[] row = [.. bones.Select(bone => this[bone])];
        return point =>
        {
            for (int i = row.Length - 1; i > 0; i--)
            {
                Vector3 joint = _places[row[i]];
                Vector3 along = ShapeBuilder.Unit(joint - _places[row[i - 1]]);
                if (i + 1 < row.Length)
                {
                    along = ShapeBuilder.Unit(along + ShapeBuilder.Unit(_places[row[i + 1]] - joint));
                }
                float past = Vector3.Dot(point - joint, along) / (2 * soft) + 0.5f;
                if (past > 0)
                {
                    return new BoneWeight(row[i], row[i - 1], Noise.Step(0, 1, past));
                }
            }
            return new BoneWeight(row[0], 0, 1);
        };
    }

    /// <param name="Upper">The thigh or the upper arm.</param>
    /// <param name="Middle">The shin or the forearm, which begins at the joint that bends.</param>
    /// <param name="End">The foot, the hoof or what the hand holds.</param>
    /// <param name="Bend">1 if the joint bends forwards, -1 if it bends backwards.</param>
    /// <param name="Key">The name of the limb in movement files.</param>
    internal readonly record struct Leg(int Upper, int Middle, int End, float Bend, string Key);
}
