using static Tiv.EDamageType;

namespace Tiv;

/// <summary>A word such as "Critical" at a character or creature that was hit. It flies away from the player's character and fades.</summary>
internal sealed class CHudDamage : CHudUnit
{
    public const string c_strPath = "UI/HudDamage";
    private const float Life = 0.9f;
    private const float Grown = 0.12f;

    /// <summary>How far it flies.</summary>
    private const float Far = 69;

    /// <summary>Size of the word.</summary>
    private static readonly Vector2 s_word = new(90, 30);

    [Widget] private Node m_Miss = null!;
    [Widget] private Node m_Critical = null!;
    [Widget] private Node m_Excellent = null!;
    [Widget] private Node m_Nice = null!;
    [Widget] private Node m_Good = null!;
    [Widget] private Node m_Double = null!;
    private Vector2 _from, _way;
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
        _way = Far * AwayFromPlayer(m_HudUnitManager!.Target!);
        _from = !m_HudUnitManager.Speaks && HasRoom()
            ? default
            : new Vector2(0, -Far - s_word.Y - m_HudUnitManager.Node.Get<UIBox>()!.Size.Y);
        _age = 0;
        Move();
    }

    /// <summary>Detaches the word from the label, so that it stays when a fallen creature and its name disappear.</summary>
    public void Leave(Node labels)
    {
        Vector3 at = Node.Parent!.Position; // the word itself is new and hasn't been laid out yet, so its parent's position is used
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

    /// <summary>The direction on the screen that leads away from the player's character, so that the word doesn't lie on its face; up for the character itself.</summary>
    private static Vector2 AwayFromPlayer(CObjectBase struck)
    {
        Vector2 way = CUILabel.OnCanvas(struck.Node.Position) - CUILabel.OnCanvas(CActorMyPlayer.s_Instance.Node.Position);
        return way.Length() < 1 ? Vector2.UnitY : Vector2.Normalize(way);
    }

    /// <summary>Whether the word has room where it flies. Above very tall creatures is the game's display: there the word appears below the name.</summary>
    private bool HasRoom()
    {
        Vector3 at = Node.Parent!.Position;
        Vector2 from = new(at.X - s_word.X / 2, at.Y + CUIManager.s_Instance.GetCanvasSize.Y / 2);
        return ScreenRoom.Hidden((from + Vector2.Min(default, _way), from + s_word + Vector2.Max(default, _way)), ScreenRoom.Ground)
            < ScreenRoom.None;
    }

    private void Move()
    {
        float share = _age / Life;
        float size = _age < Grown ? 0.6f + 0.5f * _age / Grown : Math.Max(1, 1.1f - (_age - Grown));
        Node.LocalScale = new Vector3(size, size, 1);
        Node.Get<UIGroup>()!.Alpha = Math.Min(1, 3 * (1 - share));
        Node.Get<UIBox>()!.Slide(_from + _way * (1 - (1 - share) * (1 - share)));
    }
}

/// <summary>A balloon above a head, which is shown for a few seconds. It isn't a child of the name, so that changes there don't move it.</summary>
internal abstract class CHudBalloon : CHudUnit
{
    /// <summary>Possible places of the balloon. For a boss, whose head reaches up to the game's display, most of them lie below its health bar.</summary>
    private static readonly Vector2[]
        s_aroundHead =
        [
            new(0, 1), new(0.5f, 1), new(-0.5f, 1), new(1, 0), new(-1, 0), new(0, 2),
            new(1, 1), new(-1, 1), new(1, -1), new(-1, -1), new(0, 3),
        ],
        s_onGreat =
        [
            new(0, 1), new(0.5f, 1), new(-0.5f, 1), new(0, -1), new(0, -2), new(0, -3),
            new(0, -4), new(1, -4), new(-1, -4), new(2, -4), new(-2, -4),
            new(0, -5), new(1, -5), new(-1, -5), new(2, -5), new(-2, -5),
        ];

    /// <summary>All balloons on screen, the oldest first. Later ones avoid them.</summary>
    private static readonly List<CHudBalloon> s_shown = [];

    private readonly Claim _claim = new() { Weight = ScreenRoom.Said, Hurries = true };
    private UIGroup _look = null!;
    private bool _isNew;

    /// <summary>Distance from the head.</summary>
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
            _look.Alpha = 0; // the speaker isn't on the screen
            _claim.Forget();
            return;
        }
        UIBox box = Node.Get<UIBox>()!;
        if (_isNew)
        {
            _isNew = false;
            box.LayoutNow(); // its size is needed to find a place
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

/// <summary>A speech bubble.</summary>
internal sealed class CSpeechBubble : CHudBalloon
{
    public const string c_strPath = "UI/SpeechBubble";
    private const float m_MaxImageWidth = 300;
    private const float Padding = 24;

    /// <summary>Additional seconds for each letter, so that long texts can be read.</summary>
    private const float SecondsALetter = 0.1f;

    [Widget] private Label m_Text = null!;
    [Widget] private Picture m_Tip = null!;

    public override string GetResPath => c_strPath;
    protected override float Apart => m_Tip.Box.Size.Y;

    /// <param name="text">The text.</param>
    /// <param name="fadeTime">Seconds until it disappears, besides those for its letters; 0 keeps it until something else is said.</param>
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

    /// <param name="head">Place of the head, measured from the middle of the bubble's lower edge.</param>
    /// <param name="size">Size of the bubble.</param>
    protected override void PointAt(Vector2 head, Vector2 size)
    {
        Vector2 tip = m_Tip.Box.Size;
        float half = size.X / 2;
        int side = Math.Sign(head.X);
        bool beside = Math.Abs(head.X) > half;
        m_Tip.Node.ActiveSelf = beside || (head.Y <= 0 && Math.Abs(head.X) < half - tip.X);
        m_Tip.Node.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, beside ? side * MathF.PI / 2 : 0);
        m_Tip.Box.Slide(beside
            ? new Vector2(side * (half + tip.Y), Math.Clamp(head.Y, tip.X, size.Y - tip.X))
            : new Vector2(head.X, -tip.Y));
    }
}

/// <summary>An emoticon above a head.</summary>
internal sealed class CEmotionChat : CHudBalloon
{
    public const string c_strPath = "UI/ChatEmotion";
    private const float c_EmoticonPlaySecond = 3;

    [Widget] private Picture m_Image = null!;

    public override string GetResPath => c_strPath;

    public void SetEmoticon(int index)
    {
        m_Image.Sprite = CGameTable.Emoticon.TryGet(index, out var row)
            ? CSpriteAtlas.GetIconSprite(row.m_strImageName)
            : CSpriteAtlas.GetIconSprite("glyph.chat");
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

    /// <summary>Starts the emoticon's animation. Each one has its own in the template.</summary>
    private void Move(string way)
    {
        Node picture = m_Image.Node;
        picture.AllBelow<Tween>().ForEach(static last => last.Pause());
        picture.LocalRotation = Quaternion.Identity;
        picture.LocalScale = Vector3.One;
        m_Image.Box.Offset = default;
        Tween.Restart(picture, way);
    }
}
