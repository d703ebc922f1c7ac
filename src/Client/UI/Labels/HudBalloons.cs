using static Tiv.EDamageType;

namespace Tiv;

/// <summary>A word over somebody who was hit, rising and fading.</summary>
internal sealed class CHudDamage : CHudUnit
{
    public const string c_strPath = "UI/HudDamage";
    private const float Life = 0.9f;
    private const float Grown = 0.12f;
    private const float Height = 46;

    /// <summary>Room for the word itself.</summary>
    private static readonly Vector2 s_word = new(90, 30);

    [Widget] private Node m_Miss = null!;
    [Widget] private Node m_Critical = null!;
    [Widget] private Node m_Excellent = null!;
    [Widget] private Node m_Nice = null!;
    [Widget] private Node m_Good = null!;
    [Widget] private Node m_Double = null!;
    private Vector2 _from;
    private float _age;

    public override string GetResPath => c_strPath;

    public void SetDamage(EDamageType type)
    {
        m_Miss.ActiveSelf = type == DT_MISS;
        m_Critical.ActiveSelf = type is DT_CRITICAL or DT_CRITICAL_DOUBLE;
        m_Excellent.ActiveSelf = type is DT_EXCELLENT or DT_EXCELLENT_DOUBLE;
        m_Nice.ActiveSelf = type is DT_NICE or DT_NICE_DOUBLE;
        m_Good.ActiveSelf = type is DT_GOOD or DT_GOOD_DOUBLE;
        m_Double.ActiveSelf = type >= DT_DOUBLE;
        _from = !m_HudUnitManager!.Speaks && HasRoomAbove() ? default : new Vector2(0, -Height - s_word.Y - m_HudUnitManager.Node.Get<UIBox>()!.Size.Y);
        _age = 0;
        Move();
    }

    /// <summary>Stays where it is when whoever was hit leaves with its name.</summary>
    public void Leave(Node labels)
    {
        Vector3 at = Node.Parent!.Position; // it has just been taken, and hasn't been laid out here yet
        Node.SetParent(labels, keepWorld: false);
        _from += new Vector2(at.X, at.Y + CUIManager.s_Instance.GetCanvasSize.Y / 2);
        Move();
    }

    protected override void OnFrame()
    {
        _age += GameTimer.DeltaTime;
        if (_age >= Life)
        {
            OnComplete();
            return;
        }
        Move();
    }

    /// <summary>Over who is taller than the screen lies the display: there the word rises below the name.</summary>
    private bool HasRoomAbove()
    {
        Vector3 at = Node.Parent!.Position;
        Vector2 from = new(at.X - s_word.X / 2, at.Y + CUIManager.s_Instance.GetCanvasSize.Y / 2);
        return ScreenRoom.Hidden((from, from + s_word + new Vector2(0, Height)), ScreenRoom.Ground) < ScreenRoom.None;
    }

    private void Move()
    {
        float share = _age / Life;
        float size = _age < Grown ? 0.6f + 0.5f * _age / Grown : Math.Max(1, 1.1f - (_age - Grown));
        Node.LocalScale = new Vector3(size, size, 1);
        Node.Get<UIGroup>()!.Alpha = Math.Min(1, 3 * (1 - share));
        Node.Get<UIBox>()!.Slide(_from + new Vector2(0, Height * (1 - (1 - share) * (1 - share))));
    }
}

/// <summary>Something over a head, which is there for a few seconds. It is a node of its own: whatever comes and goes at the name doesn't move it.</summary>
internal abstract class CHudBalloon : CHudUnit
{
    /// <summary>Great creatures have their heads where the display begins, and are read below their health.</summary>
    private static readonly Vector2[] s_aroundHead = [new(0, 1), new(0.5f, 1), new(-0.5f, 1), new(1, 0), new(-1, 0), new(0, 2), new(1, 1), new(-1, 1), new(1, -1), new(-1, -1), new(0, 3)],
        s_onGreat = [new(0, 1), new(0.5f, 1), new(-0.5f, 1), new(0, -1), new(0, -2), new(0, -3), new(0, -4), new(1, -4), new(-1, -4), new(2, -4), new(-2, -4), new(0, -5), new(1, -5), new(-1, -5), new(2, -5), new(-2, -5)];

    /// <summary>The earliest first: later ones keep clear of them.</summary>
    private static readonly List<CHudBalloon> s_shown = [];

    private readonly Claim _claim = new() { Weight = ScreenRoom.Said, Hurries = true };
    private UIGroup _look = null!;
    private bool _isNew;

    /// <summary>How far it keeps from the head.</summary>
    protected virtual float Apart => 0;

    public static void PlaceAll()
    {
        for (int i = 0; i < s_shown.Count; i++)
        {
            s_shown[i].Place();
        }
    }

    protected override void OnCreate() => _look = Node.Add<UIGroup>();

    protected void Begin()
    {
        s_shown.Remove(this);
        s_shown.Add(this);
        _claim.Forget();
        (_isNew, _look.Alpha) = (true, 0);
    }

    protected override void OnReturned() => s_shown.Remove(this);

    protected virtual void PointAt(Vector2 head, Vector2 size) { }

    private void Place()
    {
        if (m_HudUnitManager is not { ACTIVE: true } speaker)
        {
            _look.Alpha = 0; // turned away from
            _claim.Forget();
            return;
        }
        UIBox box = Node.Get<UIBox>()!;
        if (_isNew)
        {
            _isNew = false;
            box.LayoutNow(); // how large it is
        }
        (Vector2 from, Vector2 to) = speaker.FindHead();
        if (speaker.IsOfGreat)
        {
            from = to = to with { Y = Math.Min(to.Y, CUIManager.s_Instance.GetCanvasSize.Y) };
        }
        Vector2 apart = new(Apart), name = new(0, speaker.IsOfGreat ? 0 : speaker.Node.Get<UIBox>()!.Size.Y);
        _claim.Means = (from - apart, to + name + apart);
        _claim.Places = speaker.IsOfGreat ? s_onGreat : s_aroundHead;
        _claim.Size = box.Size;
        _claim.Choose();
        box.Slide(_claim.Foot);
        _look.Alpha = _claim.HasRoom ? 1 : 0;
        PointAt(new Vector2((from.X + to.X) / 2, (from.Y + to.Y) / 2) - _claim.Foot, box.Size);
    }
}

/// <summary>What somebody says.</summary>
internal sealed class CSpeechBubble : CHudBalloon
{
    public const string c_strPath = "UI/SpeechBubble";
    private const float m_MaxImageWidth = 300;
    private const float Padding = 24;

    /// <summary>Long words stay until they can have been read.</summary>
    private const float SecondsALetter = 0.1f;

    [Widget] private Label m_Text = null!;
    [Widget] private Picture m_Tip = null!;

    public override string GetResPath => c_strPath;
    protected override float Apart => m_Tip.Box.Size.Y;

    /// <param name="text">The words.</param>
    /// <param name="fadeTime">0 leaves it until something else is said.</param>
    public void SetText(string text, float fadeTime)
    {
        m_Text.Text = text;
        m_Text.Box.Wide = m_Text.Preferred.X + Padding > m_MaxImageWidth ? Length.Of(m_MaxImageWidth - Padding) : Length.Content;
        Begin();
        CancelCalls(OnComplete);
        if (fadeTime > 0)
        {
            CallAfter(fadeTime + (text.Length * SecondsALetter), OnComplete);
        }
    }

    protected override void OnReturned()
    {
        base.OnReturned();
        CancelCalls(OnComplete);
    }

    /// <param name="head">From the middle of the lower edge.</param>
    /// <param name="size">Of the words.</param>
    protected override void PointAt(Vector2 head, Vector2 size)
    {
        (Vector2 tip, float half, int side) = (m_Tip.Box.Size, size.X / 2, Math.Sign(head.X));
        bool beside = Math.Abs(head.X) > half;
        m_Tip.Node.ActiveSelf = beside || (head.Y <= 0 && Math.Abs(head.X) < half - tip.X);
        m_Tip.Node.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, beside ? side * MathF.PI / 2 : 0);
        m_Tip.Box.Slide(beside ? new Vector2(side * (half + tip.Y), Math.Clamp(head.Y, tip.X, size.Y - tip.X)) : new Vector2(head.X, -tip.Y));
    }
}

/// <summary>A feeling.</summary>
internal sealed class CEmotionChat : CHudBalloon
{
    public const string c_strPath = "UI/ChatEmotion";
    private const float c_EmoticonPlaySecond = 3;

    [Widget] private Picture m_Image = null!;

    public override string GetResPath => c_strPath;

    public void SetEmoticon(int index)
    {
        m_Image.Sprite = CGameTable.Emoticon.TryGet(index, out var row) ? CSpriteAtlas.GetIconSprite(row.m_strImageName) : CSpriteAtlas.GetIconSprite("glyph.chat");
        Move(row.m_strAnimationKey);
        Begin();
        CancelCalls(OnComplete);
        CallAfter(c_EmoticonPlaySecond, OnComplete);
    }

    protected override void OnReturned()
    {
        base.OnReturned();
        CancelCalls(OnComplete);
    }

    /// <summary>Each feeling has a movement of its own in the template.</summary>
    private void Move(string way)
    {
        Node picture = m_Image.Node;
        picture.AllBelow<Tween>().ForEach(static last => last.Pause());
        (picture.LocalRotation, picture.LocalScale, m_Image.Box.Offset) = (Quaternion.Identity, Vector3.One, default);
        Tween.Restart(picture, way);
    }
}
