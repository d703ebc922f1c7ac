namespace Tiv.Engine;

/// <summary>
/// Plays clips on a figure. Time goes on and clip events happen also while the figure is out of view; only its poses
/// are then not worked out.
/// </summary>
public sealed class Animator : Component
{
    [Authored] private readonly List<ClipState> _states = [];
    private readonly List<(Node Node, int Bone)> _followers = [];
    private readonly Dictionary<int, Quaternion> _turns = [];
    [Authored] private Skeleton? _skeleton;
    private bool _posed;
    private Pose? _left;
    private float _leaving;
    private float _leavingFade;
    private float _held, _owed;

    public Skeleton? Skeleton
    {
        get => _skeleton;
        set
        {
            _skeleton = value;
            Pose = value == null ? null : new Pose(value);
            BonesToModel = value == null ? [] : new Matrix4x4[value.Names.Length];
            _posed = false;
            _left = null;
            _leaving = 0;
        }
    }

    /// <summary>If set, it fills the pose instead of the clips.</summary>
    public IPoseSource? Source { get; set; }

    /// <summary>How fast all clips run; 0 stops the figure.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>
    /// Stops the figure for a moment, such as when it is struck. It catches up afterwards, so that its own blow still
    /// lands in time.
    /// </summary>
    public void Hold(float seconds) => _held = MathF.Max(_held, seconds);

    internal Pose? Pose { get; private set; }

    /// <summary>Where each bone stands, measured from the figure's own place.</summary>
    internal Matrix4x4[] BonesToModel { get; private set; } = [];

    /// <summary>Whether a camera drew the figure in the last frame.</summary>
    internal bool Seen { get; set; } = true;

    public IReadOnlyList<ClipState> States => _states;

    public ClipState? State(string name)
    {
        foreach (ClipState state in _states)
        {
            if (state.Name == name)
            {
                return state;
            }
        }
        return null;
    }

    public void AddClip(Clip clip, string name)
    {
        RemoveClip(name);
        _states.Add(new ClipState(name, clip));
    }

    public void RemoveClip(string name) => _states.RemoveAll(state => state.Name == name);

    /// <summary>Plays a clip from its start. It fades in while the others fade out.</summary>
    public void Play(string name, float fade = 0)
    {
        if (State(name) is not { } wanted)
        {
            return;
        }
        if (fade > 0 && !wanted.Loops && wanted.Weight > 0 && _posed)
        {
            (_left ??= new Pose(_skeleton!)).Blend(Pose!, 1); // a clip that begins anew can't fade into itself, so its last pose is kept
            _leaving = 1;
            _leavingFade = 1 / fade;
            fade = 0;
        }
        foreach (ClipState state in _states)
        {
            if (!ReferenceEquals(state, wanted))
            {
                state.Fade = fade > 0 ? -state.Weight / fade : 0;
                if (fade <= 0)
                {
                    (state.Playing, state.Weight) = (false, 0);
                }
            }
        }
        bool fresh = !wanted.Playing;
        if (fresh || !wanted.Loops)
        {
            wanted.Time = wanted.Speed < 0 ? wanted.Length : 0;
        }
        wanted.Playing = true;
        wanted.Weight = fade > 0 ? (fresh ? 0 : wanted.Weight) : 1;
        wanted.Fade = fade > 0 ? 1 / fade : 0;
    }

    /// <summary>Whether the clip of that name runs; without a name, whether any does.</summary>
    public bool IsPlaying(string? name = null)
    {
        foreach (ClipState state in _states)
        {
            if (state.Playing && state.Fade >= 0 && (name == null || state.Name == name))
            {
                return true;
            }
        }
        return false;
    }

    public void Stop()
    {
        foreach (ClipState state in _states)
        {
            state.Playing = false;
            state.Weight = 0;
            state.Fade = 0;
        }
    }

    /// <summary>Works out the pose now instead of with the next frame.</summary>
    public void PoseNow()
    {
        Compute();
        PlaceFollowers();
    }

    /// <summary>A node that moves with a bone, to hang things on. Null if there is no such bone.</summary>
    public Node? Bone(string name)
    {
        int bone = _skeleton?.IndexOf(name) ?? -1;
        if (bone < 0)
        {
            return null;
        }
        foreach ((Node known, int at) in _followers)
        {
            if (at == bone && known != null)
            {
                return known;
            }
        }
        var node = new Node(name, Node) { Layer = Node.Layer };
        _followers.Add((node, bone));
        if (!_posed)
        {
            Compute();
        }
        PlaceFollowers();
        return node;
    }

    /// <summary>
    /// Turns a bone, and the bones that hang on it, in addition to what the clips do. The rotation is relative to the
    /// figure; the identity ends it.
    /// </summary>
    public void Turn(string bone, Quaternion turn)
    {
        int at = _skeleton?.IndexOf(bone) ?? -1;
        if (turn.IsIdentity)
        {
            _turns.Remove(at);
        }
        else if (at >= 0)
        {
            _turns[at] = turn;
        }
    }

    protected override void OnCreate() => Skeleton = _skeleton; // a copy takes over only the field, so the rest is set up here

    protected override void OnShown() => Animators.Enter(this);
    protected override void OnHidden() => Animators.Leave(this);

    /// <summary>Lets time pass and collects the clip events that happen meanwhile.</summary>
    internal void Advance(float seconds, List<(Animator, ClipEvent)> events)
    {
        if (_held > 0)
        {
            _held -= seconds;
            _owed += seconds;
            return;
        }
        float more = MathF.Min(_owed, seconds);
        _owed -= more;
        seconds = (seconds + more) * Speed;
        _leaving = MathF.Max(0, _leaving - _leavingFade * seconds);
        for (int i = 0; i < _states.Count; i++)
        {
            ClipState state = _states[i];
            if (!state.Playing && state.Fade == 0)
            {
                continue; // a clip that has ended is still processed while it fades out
            }
            float from = state.Time;
            state.Time += seconds * state.Speed;
            CollectEvents(state, from, events);
            if (state.Loops && state.Length > 0)
            {
                state.Time -= MathF.Floor(state.Time / state.Length) * state.Length;
            }
            else if (state.Speed >= 0 ? state.Time >= state.Length : state.Time <= 0)
            {
                state.Time = Math.Clamp(state.Time, 0, state.Length);
                state.Playing = state.Fade > 0; // the last pose stays until the clip has faded
            }
            if (state.Fade != 0)
            {
                state.Weight = Math.Clamp(state.Weight + state.Fade * seconds, 0, 1);
                if (state.Weight is 0 or 1)
                {
                    state.Playing &= state.Weight > 0;
                    state.Fade = 0;
                }
            }
        }
    }

    internal void Compute()
    {
        if (Pose == null || _skeleton == null)
        {
            return;
        }
        if (Source != null)
        {
            Source.Evaluate(Pose);
        }
        else
        {
            BlendClips();
            if (_leaving > 0)
            {
                Pose.Blend(_left!, _leaving);
            }
        }
        Pose.Stand(BonesToModel, _turns);
        _posed = true;
    }

    internal void PlaceFollowers()
    {
        for (int i = _followers.Count - 1; i >= 0; i--)
        {
            (Node node, int bone) = _followers[i];
            if (node == null)
            {
                _followers.RemoveAt(i);
            }
            else if (Matrix4x4.Decompose(BonesToModel[bone], out _, out Quaternion rotation, out Vector3 position))
            {
                (node.LocalPosition, node.LocalRotation) = (position, rotation);
            }
        }
    }

    private void BlendClips()
    {
        float sum = 0;
        foreach (ClipState state in _states)
        {
            if (state.Weight > 0)
            {
                sum += state.Weight;
                Pose!.Blend(state.Clip, state.Time, state.Weight / sum);
            }
        }
        if (sum == 0)
        {
            Pose!.Reset();
        }
    }

    private void CollectEvents(ClipState state, float from, List<(Animator, ClipEvent)> events)
    {
        List<ClipEvent> known = state.Clip.Events;
        if (known.Count == 0 || state.Speed <= 0)
        {
            return;
        }
        foreach (ClipEvent happened in known)
        {
            bool passed = happened.Time >= from && happened.Time < state.Time;
            bool again = state.Loops && happened.Time < state.Time - state.Length;
            bool atEnd = !state.Loops && state.Time >= state.Length && happened.Time >= state.Length && from < state.Length;
            if (passed || again || atEnd)
            {
                events.Add((this, happened));
            }
        }
    }
}
