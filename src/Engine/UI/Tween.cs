using System.Globalization;

namespace Tiv.Engine;

public enum Ease
{
    Linear,
    In,
    Out,
    InOut,

    /// <summary>Goes beyond the end and comes back.</summary>
    Back,
}

/// <summary>Changes a value over time. It is set up in a template and started by code, or made by code.</summary>
public class Tween : Component
{
    private static readonly List<Tween> s_moving = [];
    private float _time;
    private int _direction;

    static Tween()
    {
        Loop.Restarted += s_moving.Clear;
        Loop.Join(FramePhase.Tweens, StepAll);
    }

    public string Id { get; set; } = "";
    public float Delay { get; set; }
    public float Duration { get; set; } = 0.2f;
    public Ease Ease { get; set; } = Ease.Out;

    /// <summary>If set, it is used in place of <see cref="Ease"/>.</summary>
    public Curve? Curve { get; set; }

    /// <summary>The corners of the way along which the box moves.</summary>
    public Vector2[] Way { get; set; } = [];

    /// <summary>Whether the tween runs back and forth for ever.</summary>
    public bool Swings { get; set; }

    /// <summary>Whether the tween runs in real time, even if the game's time runs slower.</summary>
    public bool RealTime { get; set; }

    /// <summary>Whether the tween starts again each time it is shown.</summary>
    public bool OnShow { get; set; }
    public TweenKind Kind { get; set; }
    public Vector4 From { get; set; }
    public Vector4 To { get; set; }

    /// <summary>Receives the progress from 0 to 1 if the tween has no kind.</summary>
    [NotCopied] private Action<float>? _step;
    public Signal Completed { get; } = new();

    /// <summary>Restarts all tweens with a name on a node and below it.</summary>
    public static void Restart(Node node, string id)
    {
        foreach (Tween tween in node.AllBelow<Tween>())
        {
            if (tween.Id == id)
            {
                tween.Restart();
            }
        }
    }

    public static Tween Run(Node node, float seconds, Ease ease, Action<float> step, bool realTime = false)
    {
        Tween tween = node.Add<Tween>();
        tween.Duration = seconds;
        tween.Ease = ease;
        tween._step = step;
        tween.RealTime = realTime;
        tween.Completed.Add(() => Destroy(tween));
        tween.Play();
        return tween;
    }

    public void Play()
    {
        _direction = 1;
        if (!s_moving.Contains(this))
        {
            s_moving.Add(this);
        }
        Apply();
    }

    public void Restart()
    {
        _time = 0;
        Play();
    }

    public void Pause() => _direction = 0;

    public void Rewind()
    {
        Pause();
        GoTo(0);
    }

    public void Complete()
    {
        Pause();
        GoTo(Delay + Duration);
        Completed.Raise();
    }

    public void GoTo(float seconds)
    {
        _time = seconds;
        Apply();
    }

    protected override void OnShown()
    {
        if (OnShow)
        {
            Restart();
        }
    }

    protected override void OnDestroyed() => s_moving.Remove(this);

    private static void StepAll()
    {
        for (int i = s_moving.Count - 1; i >= 0; i--)
        {
            if (i >= s_moving.Count)
            {
                continue; // a tween that has ended may have closed its window and removed others
            }
            Tween tween = s_moving[i];
            if (tween._direction == 0)
            {
                s_moving.RemoveAt(i);
            }
            else if (tween.Running)
            {
                tween.Step();
            }
        }
    }

    private void Step()
    {
        _time += (RealTime ? Clock.RealDelta : Clock.Delta) * _direction;
        bool ended = _direction > 0 ? _time >= Delay + Duration : _time <= 0;
        Apply();
        if (!ended)
        {
            return;
        }
        _time = Math.Clamp(_time, 0, Delay + Duration);
        _direction = Swings ? -_direction : 0;
        if (!Swings)
        {
            Completed.Raise();
        }
    }

    private void Apply()
    {
        float share = Eased(Duration > 0 ? Math.Clamp((_time - Delay) / Duration, 0, 1) : _time >= Delay ? 1 : 0);
        if (_step != null)
        {
            _step(share);
            return;
        }
        Vector4 value = From + (To - From) * share;
        switch (Kind)
        {
            case TweenKind.Fade when Node.Get<UIGroup>() is { } group: group.Alpha = value.X; break;
            case TweenKind.Move when Node.Get<UIBox>() is { } box: box.Offset = new Vector2(value.X, value.Y); break;
            case TweenKind.Way when Node.Get<UIBox>() is { } box: box.Offset = OnWay(share); break;
            case TweenKind.Number when Node.Get<Label>() is { } label:
                label.Text = MathF.Round(value.X).ToString("N0", CultureInfo.InvariantCulture);
                break;
            case TweenKind.Size: Node.LocalScale = new Vector3(value.X, value.Y, 1); break;
            case TweenKind.Turn: Node.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, value.X * MathF.PI / 180); break;
            case TweenKind.Color when Node.Get<Graphic>() is { } graphic:
                graphic.Color = new Color(value.X, value.Y, value.Z, value.W);
                break;
        }
    }

    /// <summary>The point reached after a share of the way, at even speed.</summary>
    private Vector2 OnWay(float share)
    {
        float whole = 0;
        for (int i = 1; i < Way.Length; i++)
        {
            whole += Vector2.Distance(Way[i - 1], Way[i]);
        }
        float left = whole * share;
        for (int i = 1; i < Way.Length; i++)
        {
            float length = Vector2.Distance(Way[i - 1], Way[i]);
            if (length > 0 && (left <= length || i == Way.Length - 1))
            {
                return Vector2.Lerp(Way[i - 1], Way[i], left / length);
            }
            left -= length;
        }
        return Way.Length > 0 ? Way[0] : default;
    }

    private float Eased(float t) => Curve != null ? Curve.At(t) : Ease switch
    {
        Ease.In => t * t,
        Ease.Out => 1 - (1 - t) * (1 - t),
        Ease.InOut => t < 0.5f ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t),
        Ease.Back => 1 + 2.7f * MathF.Pow(t - 1, 3) + 1.7f * MathF.Pow(t - 1, 2),
        _ => t,
    };
}

public enum TweenKind
{
    None,
    Fade,
    Move,
    Size,
    Turn,
    Color,
    Way,
    Number,
}
