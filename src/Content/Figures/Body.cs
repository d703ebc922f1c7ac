using Tiv.Content.Models;

namespace Tiv.Content.Figures;

/// <summary>The bones of one build of body, and which of them carry what is modelled on it.</summary>
internal sealed class Body
{
    private readonly List<string> _names = [];
    private readonly List<int> _parents = [];
    private readonly List<Vector3> _places = [];

    /// <param name="text">A bone a line: name, parent, place. A star stands for the left and the right one.</param>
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

    /// <summary>Limbs whose end is led: feet that stay where they are put.</summary>
    public Leg[] Legs { get; init; } = [];

    /// <summary>The same for fists and what they hold. The right one comes first: the left one may take hold of the same thing.</summary>
    public Leg[] Arms { get; init; } = [];

    /// <summary>Capes and hair, from the body outwards, and where each ends. They follow by themselves.</summary>
    public (int Bone, Vector3 End)[] Hanging { get; init; } = [];

    /// <summary>Lamps and the like: they hang straight down, however they are held.</summary>
    public int[] Plumb { get; init; } = [];

    public bool Has(string bone) => _names.Contains(bone);

    public int this[string bone] => _names.IndexOf(bone) is >= 0 and var at ? at : throw new ArgumentException($"No bone is called {bone}.");

    /// <summary>Whether a text of movements may name it.</summary>
    public bool CanLead(string led) => led is "Turn" or "Air" or "L holds"
        || _names.Exists(name => name.Replace("Bip01 ", "", StringComparison.Ordinal) == led.TrimStart('@', '%'))
        || Legs.Any(leg => led == "!" + leg.Key)
        || Arms.Any(arm => led == arm.Key + " arm" || led == arm.Key + " blade" || led == arm.Key + " staff");

    /// <summary>Where the bone stands in the pose that everything is modelled in.</summary>
    public Vector3 At(string bone) => _places[this[bone]];
    public Vector3 At(int bone) => _places[bone];

    /// <summary>Where all bones of a pose stand and how they are turned, seen from the figure.</summary>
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

    /// <summary>Along a row of bones: at each joint the weight moves from one to the next within a soft distance.</summary>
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

    /// <param name="Upper">Thigh or upper arm.</param>
    /// <param name="Middle">The joint that bends.</param>
    /// <param name="End">Foot, hoof, or what the hand holds.</param>
    /// <param name="Bend">1 when the joint bends forwards, -1 backwards.</param>
    /// <param name="Key">Its name in the texts of clips.</param>
    internal readonly record struct Leg(int Upper, int Middle, int End, float Bend, string Key);
}
