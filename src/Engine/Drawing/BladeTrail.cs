namespace Tiv.Engine;

/// <summary>Draws a pale strip behind a blade while it is swung, from the blade's middle to its tip. The strip fades within a moment.</summary>
public sealed class BladeTrail : Component
{
    private const float Lasts = 0.085f;
    private const int Strips = 14;

    /// <summary>In units per second, relative to the figure. Slower movements come from running and breathing and leave no trail.</summary>
    private const float SlowestSwing = 7;

    /// <summary>In units per second. If the arm is slower than this, the weapon isn't being swung but thrown up or played with.</summary>
    private const float SlowestArm = 1.5f;

    private readonly List<(float Time, Vector3 Middle, Vector3 Tip, Vector3 Arm)> _way = [];
    private Node? _hand;
    private Node? _arm;
    private Vector3 _middle;
    private Vector3 _tip;

    /// <summary>Starts to follow what a figure holds in its hand. The corner farthest from the hand is taken for the tip.</summary>
    public void Follow(Renderer held, string bone)
    {
        _way.Clear();
        (_hand, _arm) = (null, null);
        if (held is not { Bones: { Skeleton: { } skeleton } figure, Mesh: { Data.Vertices.Length: > 0 } mesh }
            || skeleton.IndexOf(bone) is not (>= 0 and var index))
        {
            return;
        }
        (_hand, _arm) = (figure.Bone(bone), figure.Bone(skeleton.Names[skeleton.Parents[index]]));
        _tip = Vector3.Zero;
        foreach (MeshVertex vertex in mesh.Data.Vertices)
        {
            Vector3 inHand = vertex.Position - skeleton.Standing[index];
            _tip = inHand.LengthSquared() > _tip.LengthSquared() ? inHand : _tip;
        }
        _middle = _tip * 0.45f;
    }

    protected override void OnLateFrame()
    {
        if (_hand == null || _arm == null)
        {
            return;
        }
        Matrix4x4 toWorld = _hand.ToWorld;
        Vector3 body = Node.Position;
        _way.Add((Clock.Now, Vector3.Transform(_middle, toWorld) - body, Vector3.Transform(_tip, toWorld) - body, _arm.Position - body));
        _way.RemoveAll(static point => point.Time < Clock.Now - Lasts * 2);
        (float tip, float arm) = (0, 0);
        for (int i = 1; i < _way.Count; i++)
        {
            tip += Vector3.Distance(_way[i].Tip, _way[i - 1].Tip);
            arm += Vector3.Distance(_way[i].Arm, _way[i - 1].Arm);
        }
        float seconds = _way[^1].Time - _way[0].Time;
        float fast = seconds > 0 ? Math.Clamp(MathF.Min(tip / SlowestSwing, arm / SlowestArm) / seconds - 1, 0, 1) : 0;
        if (fast <= 0)
        {
            return;
        }
        (Vector3, Vector3) before = At(0);
        for (int i = 1; i <= Strips; i++)
        {
            (Vector3, Vector3) after = At(i / (float)Strips);
            EffectShapes.Frame.Cut(before, after, (i - 1) / (float)Strips, i / (float)Strips, new Color(0.85f, 0.95f, 1, fast));
            before = after;
        }

        (Vector3, Vector3) At(float age)
        {
            float time = Math.Max(_way[0].Time, Clock.Now - Lasts * (1 - age));
            int next = Math.Max(1, _way.FindIndex(point => point.Time >= time));
            (float Time, Vector3 Middle, Vector3 Tip, Vector3) a = _way[next - 1];
            (float Time, Vector3 Middle, Vector3 Tip, Vector3) b = _way[next];
            float share = b.Time > a.Time ? (time - a.Time) / (b.Time - a.Time) : 1;
            Vector3 tip = Vector3.Lerp(a.Tip, b.Tip, share);
            // the old end of the strip runs out in a point
            return (body + Vector3.Lerp(tip, Vector3.Lerp(a.Middle, b.Middle, share), age), body + tip);
        }
    }
}
