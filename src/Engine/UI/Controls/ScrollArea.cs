namespace Tiv.Engine;

public enum ScrollEdge
{
    Clamped,
    Elastic,
    Free,
}

/// <summary>Shows a part of larger content, which the player can scroll.</summary>
public class ScrollArea : Component, IPointer
{
    private const float Friction = 0.135f;
    private const float WheelStep = 60;
    private const float BesideRows = 12;
    private Vector2 _speed;
    private bool _dragging;

    public UIBox Content { get; set; } = null!;
    public bool Horizontal { get; set; }
    public bool Vertical { get; set; } = true;
    public ScrollEdge Edge { get; set; } = ScrollEdge.Elastic;

    /// <summary>The box of the scroll bar's thumb; null if there is no bar.</summary>
    public UIBox? Thumb { get; set; }
    public Signal<Vector2> Moved { get; } = new();

    public UIBox View => Node.Get<UIBox>()!;
    public bool TakesTaps => false;

    /// <summary>How far the content is scrolled: 1 is the top or the right end, 0 the bottom or the left one.</summary>
    public Vector2 Place
    {
        get
        {
            Vector2 hidden = Hidden;
            return new Vector2(hidden.X > 0 ? -Content.Offset.X / hidden.X : 0, hidden.Y > 0 ? 1 - Content.Offset.Y / hidden.Y : 1);
        }
        set
        {
            Content.LayoutNow(); // the content may have grown since the last layout
            Vector2 hidden = Hidden;
            MoveContent(new Vector2(-value.X * hidden.X, (1 - value.Y) * hidden.Y));
        }
    }

    /// <summary>How much longer the content is than the view.</summary>
    protected Vector2 Hidden => Vector2.Max(Vector2.Zero, Content.Size - View.Size);

    /// <summary>The width that rows give up for the scroll bar; 0 if there is room for it anyway.</summary>
    protected float ThumbRoom { get; private set; }

    public virtual void StopMoving() => _speed = default;

    public virtual void OnPointer(PointerKind kind, PointerEvent pointer)
    {
        float scale = Node.Canvas?.Scale ?? 1;
        switch (kind)
        {
            case PointerKind.Down:
                StopMoving();
                pointer.Passed = true;
                break;
            case PointerKind.DragBegin:
                _dragging = true;
                break;
            case PointerKind.DragStep:
                Vector2 moved = Along(pointer.Moved / scale);
                Vector2 next = Content.Offset + moved * Resistance();
                MoveContent(Edge == ScrollEdge.Clamped ? Clamp(next) : next);
                _speed = Vector2.Lerp(_speed, moved / Math.Max(Clock.Delta, 0.001f), 0.4f);
                break;
            case PointerKind.DragEnd:
                _dragging = false;
                break;
            case PointerKind.Wheel when Hidden != default:
                StopMoving();
                MoveContent(Clamp(Content.Offset + Along(new Vector2(pointer.Wheel.X, -pointer.Wheel.Y)) * WheelStep));
                break;
            default:
                pointer.Passed = true;
                break;
        }
    }

    protected virtual void MoveContent(Vector2 offset)
    {
        if (Content.Offset != offset)
        {
            Content.Offset = offset;
            Moved.Raise(Place);
        }
    }

    protected override void OnLateFrame()
    {
        ShowThumb();
        if (_dragging)
        {
            return;
        }
        Vector2 at = Content.Offset;
        Vector2 inside = Edge == ScrollEdge.Free ? at : Clamp(at);
        if (Vector2.DistanceSquared(at, inside) > 0.05f)
        {
            _speed = default;
            MoveContent(Vector2.Lerp(at, inside, 1 - MathF.Exp(-14 * Clock.Delta)));
        }
        else if (_speed.LengthSquared() > 25)
        {
            _speed *= MathF.Pow(Friction, Clock.Delta);
            Vector2 next = at + _speed * Clock.Delta;
            MoveContent(Edge == ScrollEdge.Free ? next : Clamp(next));
        }
        else if (at != inside)
        {
            MoveContent(inside);
        }
    }

    private Vector2 Along(Vector2 moved) => new(Horizontal ? moved.X : 0, Vertical ? moved.Y : 0);

    private Vector2 Clamp(Vector2 offset) => new(Math.Clamp(offset.X, -Hidden.X, 0), Math.Clamp(offset.Y, 0, Hidden.Y));

    /// <summary>
    /// How far the content follows the finger: only half way beyond its end, and not at all if everything is visible,
    /// because a few rows would be pushed out of sight.
    /// </summary>
    private float Resistance() =>
        Edge != ScrollEdge.Elastic ? 1
        : Hidden == default ? 0
        : Content.Offset != Clamp(Content.Offset) ? 0.5f
        : 1;

    private void ShowThumb()
    {
        if (Thumb == null)
        {
            return;
        }
        float shown = Content.Size.Y <= 0 ? 1 : Math.Min(1, View.Size.Y / Content.Size.Y);
        Thumb.Node.ActiveSelf = shown < 0.999f;
        if (!Horizontal)
        {
            ThumbRoom = Thumb.Node.ActiveSelf ? Math.Max(0, BesideRows - (Content.Node.Get<LayoutGroup>()?.Padding.Right ?? 0)) : 0;
            Content.ExtraSize = Content.ExtraSize with { X = -ThumbRoom };
        }
        float top = 1 - (1 - shown) * (1 - Math.Clamp(Place.Y, 0, 1));
        Thumb.SetAnchors(new Vector2(0, top - shown), new Vector2(1, top));
    }
}
