namespace Tiv.Content.Figures;

/// <summary>The space taken up by chest and belly including their clothes, so that arms can be kept out of it.</summary>
internal sealed class Trunk(Body body)
{
    private const float HalfWidth = 0.2f, HalfDepth = 0.175f;
    private const int Pieces = 5;

    private readonly (int Bone, float Low, float High)[] _parts = body.Has("Bip01 Spine1")
        ? [(body["Bip01 Spine"], 0.9f, 1.15f), (body["Bip01 Spine1"], 1.15f, 1.36f)] : [];

    /// <summary>How deep an arm lies inside the trunk. The piece next to the shoulder doesn't count.</summary>
    public float Depth(Vector3 shoulder, Vector3 elbow, Vector3 fist, Vector3[] places, Quaternion[] turns)
    {
        float depth = 0;
        for (int i = 1; i <= Pieces; i++)
        {
            float share = i / (float)Pieces;
            depth += i > 2 ? Sunk(Vector3.Lerp(shoulder, elbow, share)) : 0;
            depth += Sunk(Vector3.Lerp(elbow, fist, share));
        }
        return depth;

        float Sunk(Vector3 point)
        {
            foreach ((int bone, float low, float high) in _parts)
            {
                Vector3 at = Resting(point, bone, places, turns);
                if (at.Y >= low && at.Y < high)
                {
                    return MathF.Max(0, 1 - Round(at));
                }
            }
            return 0;
        }
    }

    /// <summary>Moves a point that lies inside the trunk to the nearest place outside.</summary>
    public Vector3 Outside(Vector3 point, Vector3[] places, Quaternion[] turns)
    {
        foreach ((int bone, float low, float high) in _parts)
        {
            Vector3 at = Resting(point, bone, places, turns);
            if (at.Y >= low && at.Y < high && Round(at) is > 0.01f and < 1 and var round)
            {
                var beside = new Vector3(at.X / round, at.Y, at.Z / round);
                return places[bone] + Vector3.Transform(beside - body.At(bone), turns[bone]);
            }
        }
        return point;
    }

    /// <summary>Converts a point to where it would be in the pose in which everything is modelled.</summary>
    private Vector3 Resting(Vector3 point, int bone, Vector3[] places, Quaternion[] turns) =>
        body.At(bone) + Vector3.Transform(point - places[bone], Quaternion.Inverse(turns[bone]));

    private static float Round(Vector3 at) => new Vector2(at.X / HalfWidth, at.Z / HalfDepth).Length();
}
