namespace Tiv;

/// <summary>The virtual joystick, which moves to where the finger goes down. The mouse uses it unseen, and W, A, S, D and the arrow keys push it, too.</summary>
internal sealed class CFingersJoystick : CUIBase
{
    private static readonly (Key Letter, Key Arrow, Vector2 Way)[] s_keys =
    [
        (Key.W, Key.Up, Vector2.UnitY),
        (Key.A, Key.Left, -Vector2.UnitX),
        (Key.S, Key.Down, -Vector2.UnitY),
        (Key.D, Key.Right, Vector2.UnitX),
    ];

    /// <summary>How far the knob moves when a key is held.</summary>
    private const float KeyPush = 18;

    [Authored] private bool m_MoveJoystickToGestureStartLocation = true;

    /// <summary>If true, the knob follows the finger; otherwise an arrow shows the direction.</summary>
    [Authored] private bool m_blNobMoveType = false;
    [Authored] private float m_fMoveDist = 10;
    [Authored] private float m_fJoystickPower = 2;
    [Authored] private float m_fMaxExtentPercent = 0.1f;
    [Authored] private Picture m_JoystickImage = null!;
    [Authored] private Picture m_BackgroundImage = null!;
    [Authored] private Node? m_JoystickFX = null;

    /// <summary>The area in which a finger can take the joystick.</summary>
    [Authored] private Node m_PlatformSpecificView = null!;
    private PanGesture? m_PanGesture;
    private bool _byKeys;

    /// <summary>The player wants to use the joystick: the finger went down on it, or has pushed it.</summary>
    private bool _isMeant;

    public Signal<Vector2> JoystickExecuted { get; } = new();

    /// <summary>Raised when a finger went down beside the joystick and was lifted without pushing it: the touch was meant for the world.</summary>
    public Signal<Vector2> Passed { get; } = new();
    public GestureState State => _byKeys ? GestureState.Executing : m_PanGesture?.State ?? GestureState.Failed;
    public bool MoveJoystickToGestureStartLocation { get; set; }

    public void ResetPanGesture() => m_PanGesture?.Reset();

    protected override void OnStart()
    {
        m_BackgroundImage.Node.ActiveSelf = m_blNobMoveType;
        MoveJoystickToGestureStartLocation = m_MoveJoystickToGestureStartLocation;
        m_PanGesture = new PanGesture { Area = MoveJoystickToGestureStartLocation ? m_PlatformSpecificView : m_JoystickImage.Node };
        m_PanGesture.Updated.Add(Follow);
        Gesture.Add(m_PanGesture);
        Rest();
    }

    protected override void OnFrame()
    {
        m_JoystickImage.Color = m_BackgroundImage.Color = Color.White.WithAlpha(Input.ByFinger ? 1 : 0);
        bool covered = CUIManager.HasInstance && CUIManager.s_Instance.IsAnyWindowOpen;
        if (covered && State == GestureState.Executing)
        {
            ResetPanGesture(); // a window has opened while the finger was on the joystick
        }
        Vector2 way = default;
        if (!covered && !TextInput.HasKeyboard)
        {
            foreach ((Key letter, Key arrow, Vector2 there) in s_keys)
            {
                way += Input.Held(letter) || Input.Held(arrow) ? there : default;
            }
        }
        PushByKeys(way != default && IsInReach() ? way : default);
    }

    /// <summary>Whether the joystick can be touched, so that keys work, too. False while a dark screen covers it, for example.</summary>
    private bool IsInReach() =>
        Node.GetAbove<CUIMainHUD>() is not { } display
        || UIPointers.IsOnTop(display.Node, m_PlatformSpecificView.Get<UIBox>()!.ScreenMiddle);

    protected override void OnHidden()
    {
        ResetPanGesture();
        PushByKeys(default);
    }

    private void PushByKeys(Vector2 way)
    {
        if (_byKeys || way != default)
        {
            _byKeys = way != default;
            m_JoystickImage.Box.Slide(_byKeys ? Vector2.Normalize(way) * KeyPush : default);
            JoystickExecuted.Raise(way);
        }
    }

    protected override void OnDestroyed()
    {
        if (m_PanGesture != null)
        {
            Gesture.Remove(m_PanGesture);
        }
    }

    private void Follow(Gesture pan)
    {
        if (!CUIManager.HasInstance || (CUIManager.s_Instance.IsAnyWindowOpen && pan.State != GestureState.Possible))
        {
            return;
        }
        switch (pan.State)
        {
            case GestureState.Possible or GestureState.Ended:
                Rest();
                JoystickExecuted.Raise(default);
                if (pan.State == GestureState.Ended && !_isMeant)
                {
                    Passed.Raise(pan.Focus);
                }
                break;
            case GestureState.Began:
                _isMeant = !m_blNobMoveType || Node.Get<UIBox>()!.Covers(pan.Focus);
                Begin(pan.Focus);
                break;
            case GestureState.Executing when m_blNobMoveType:
                PushKnob(pan);
                break;
            case GestureState.Executing:
                Vector2 delta = pan.Focus - m_JoystickImage.Box.ScreenMiddle;
                TurnArrow(delta);
                JoystickExecuted.Raise(delta);
                break;
        }
    }

    private void Rest()
    {
        Node.Get<UIBox>()!.Slide(default);
        m_JoystickImage.Box.Slide(default);
        if (!m_blNobMoveType)
        {
            m_JoystickImage.Node.ActiveSelf = true;
            m_BackgroundImage.Node.ActiveSelf = false;
            ShowArrow(false);
        }
    }

    private void Begin(Vector2 at)
    {
        if (MoveJoystickToGestureStartLocation && Node.Parent?.Get<UIBox>() is { } parent)
        {
            if (!parent.ToLocal(at, out Vector2 local))
            {
                JoystickExecuted.Raise(default);
                return;
            }
            UIBox box = Node.Get<UIBox>()!;
            Vector2 middle = new Vector2(Node.LocalPosition.X, Node.LocalPosition.Y) + (box.Min + box.Max) / 2;
            box.Slide(box.Offset + local - middle);
        }
        if (!m_blNobMoveType)
        {
            m_BackgroundImage.Node.ActiveSelf = true;
            m_JoystickImage.Node.ActiveSelf = false;
        }
    }

    private void PushKnob(Gesture pan)
    {
        float reach = m_fMaxExtentPercent * (App.Resolution.X + App.Resolution.Y);
        Vector2 offset = pan.Focus - pan.StartFocus;
        float length = offset.Length();
        if (length < m_fMoveDist)
        {
            return;
        }
        _isMeant = true;
        offset = length > reach ? offset * (reach / length) : offset;
        m_JoystickImage.Box.Slide(offset / (Node.GetAbove<Canvas>()?.Scale ?? 1));
        JoystickExecuted.Raise(Answer(offset, reach, m_fJoystickPower));
    }

    /// <summary>How strongly the joystick is pushed. With a power below 1, the longer side of the movement counts more.</summary>
    internal static Vector2 Answer(Vector2 offset, float reach, float power)
    {
        Vector2 size = Vector2.Abs(offset);
        var signed = new Vector2(offset.X < 0 ? -1 : 1, offset.Y < 0 ? -1 : 1);
        var pushed = new Vector2(MathF.Pow(size.X / reach, power), MathF.Pow(size.Y / reach, power));
        if (power >= 1)
        {
            return signed * pushed;
        }
        Vector2 answer = signed * size / (size.X + size.Y) * reach * pushed;
        return answer.Length() > reach ? answer * (reach / answer.Length()) : answer;
    }

    private void TurnArrow(Vector2 delta)
    {
        ShowArrow(true);
        if (m_JoystickFX != null)
        {
            m_JoystickFX.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -MathF.Atan2(delta.X, delta.Y));
        }
    }

    private void ShowArrow(bool on)
    {
        if (m_JoystickFX != null)
        {
            m_JoystickFX.ActiveSelf = on;
        }
    }
}
