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
    private const float Readable = 0.5f;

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
        Vector2 canvas = CUIManager.s_Instance.GetCanvasSize;
        Vector3 at = Node.Parent!.Position;
        Vector2 from = new Vector2(at.X - s_word.X / 2, at.Y) + canvas / 2;
        Vector2 half = new(s_word.X, (Height + s_word.Y) / 2);
        Vector2 between = from + new Vector2(0, half.Y);
        return between.Y + half.Y <= canvas.Y && DisplayCover.Seen(from / canvas, (from + half) / canvas) >= Readable && DisplayCover.Seen(between / canvas, (between + half) / canvas) >= Readable;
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

/// <summary>What somebody says.</summary>
internal sealed class CSpeechBubble : CHudUnit
{
    public const string c_strPath = "UI/SpeechBubble";
    private const float m_MaxImageWidth = 300;
    private const float Padding = 24;

    /// <summary>Steps towards the middle in which it looks for room, and how many: farther off it would be somebody else's.</summary>
    private const float Step = 20;
    private const int Steps = 8;

    /// <summary>Great creatures have room enough on themselves: below their name and health.</summary>
    private const int StepsBelow = 16;

    /// <summary>Farther down the words would be those of somebody who stands there.</summary>
    private const int StepsOver = 4;
    private const float Readable = 0.9f;

    /// <summary>Half a sentence says nothing: rather none, until there is room.</summary>
    private const float Half = 0.5f;
    private static readonly Vector2 s_beside = new(36, 84);

    /// <summary>Long words stay until they can have been read.</summary>
    private const float SecondsALetter = 0.1f;

    /// <summary>All that is being said, the earliest first: later words stand above.</summary>
    private static readonly List<CSpeechBubble> s_said = [];

    private (Vector2 From, Vector2 To) _place;
    private UIGroup _look = null!;

    /// <summary>Above its usual place. Once there is room again it sinks slowly: it is being read.</summary>
    private float _lift;
    private const float SinksInSecond = 40;

    [Widget] private Label m_Text = null!;
    [Widget] private Picture m_Tip = null!;

    public override string GetResPath => c_strPath;

    protected override void OnCreate() => _look = Node.Add<UIGroup>();

    /// <param name="text">The words.</param>
    /// <param name="fadeTime">0 leaves it until something else is said.</param>
    public void SetText(string text, float fadeTime)
    {
        m_Text.Text = text;
        m_Text.Box.Wide = m_Text.Preferred.X + Padding > m_MaxImageWidth ? Length.Of(m_MaxImageWidth - Padding) : Length.Content;
        _lift = 0;
        _look.Alpha = 1; // it may have been hidden with what was said before
        _place = default;
        s_said.Remove(this);
        s_said.Add(this);
        CancelCalls(OnComplete);
        if (fadeTime > 0)
        {
            CallAfter(fadeTime + (text.Length * SecondsALetter), OnComplete);
        }
    }

    /// <summary>Words at the edge of the screen move out from under the display, as far as they still stand over whoever says them.</summary>
    protected override void OnLateFrame()
    {
        UIBox box = Node.Get<UIBox>()!;
        (Vector2 canvas, Vector2 size) = (CUIManager.s_Instance.GetCanvasSize, box.Size);
        Vector3 speaker = Node.Parent!.Position;
        (Vector2 head, Vector2 left) = (new(speaker.X, speaker.Y + (canvas.Y / 2)), new((canvas.X - size.X) / 2, 0));
        bool great = m_HudUnitManager!.IsOfGreat, matters = great || m_HudUnitManager.IsOwn;
        var middle = new Vector2(canvas.X / 2, 0);
        Vector2 from = left + (m_HudUnitManager.IsOwn ? head : CUILabel.BesideOwn(head, size)) + new Vector2(0, m_Tip.Box.Size.Y);
        int inwards = speaker.X < 0 ? 1 : -1;
        _lift = Math.Max(0, _lift - SinksInSecond * GameTimer.DeltaTime);
        (Vector2 corner, float seen) = (AboveOthers(from + new Vector2(0, _lift), size), -1);
        for (int steps = 0; steps <= Steps && seen < Readable; steps++)
        {
            Try(steps == 0 ? from.X : (MathF.Round(from.X / Step) + (inwards * steps)) * Step, from.Y + _lift);
        }
        if (great)
        {
            TryBelow(0, StepsBelow);
        }
        for (int place = 0; place < 4 && seen < Readable; place++) // at the top of the picture there are buttons above the head, but room beside it
        {
            Try(from.X + ((place % 2 == 0 ? inwards : -inwards) * ((size.X / 2) + s_beside.X)), from.Y - s_beside.Y * (place < 2 ? 1 : 1.5f));
        }
        if (!great)
        {
            TryBelow(m_HudUnitManager.Node.Get<UIBox>()!.Size.Y + size.Y, StepsOver); // rather over whoever speaks than off the picture
        }
        _lift = _place == default ? 0 : Math.Max(0, corner.Y - from.Y); // its size is known after the first layout
        _place = (corner, corner + size);
        _look.Alpha = seen >= (_look.Alpha > 0 ? Half : Readable) ? 1 : 0;
        Vector2 aside = corner - left - head;
        box.Slide(aside);
        PointAtSpeaker(aside, size);

        void TryBelow(float name, int most)
        {
            for (int steps = 1; steps <= most && seen < Readable; steps++)
            {
                Try(from.X, (MathF.Floor(Math.Min(from.Y - name, canvas.Y) / Step) - steps) * Step); // its head may be above the picture
            }
        }

        void Try(float x, float y) // farther places lie in steps: where it stands, it stays while the speaker moves
        {
            Vector2 place = AboveOthers(new Vector2(x, y), size);
            bool free = place.X >= 0 && place.X + size.X <= canvas.X && place.Y + size.Y <= canvas.Y && (matters || FightView.Covered(place - middle, place - middle + size) == 0);
            float here = free ? Seen(place / canvas, size / canvas) : 0;
            (corner, seen) = here > seen ? (place, here) : (corner, seen);
        }
    }

    /// <summary>Names may stand between the words and whoever says them.</summary>
    private void PointAtSpeaker(Vector2 aside, Vector2 size)
    {
        (Vector2 tip, float half, int side) = (m_Tip.Box.Size, size.X / 2, -Math.Sign(aside.X));
        bool beside = Math.Abs(aside.X) > half;
        m_Tip.Node.ActiveSelf = beside || (aside.Y >= 0 && Math.Abs(aside.X) < half - tip.X);
        m_Tip.Node.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, beside ? side * MathF.PI / 2 : 0);
        m_Tip.Box.Slide(beside ? new Vector2(side * (half + tip.Y), Math.Clamp(-aside.Y, tip.X, size.Y - tip.X)) : new Vector2(-aside.X, -tip.Y));
    }

    protected override void OnReturned()
    {
        s_said.Remove(this);
        CancelCalls(OnComplete);
    }

    /// <summary>Also at both ends, where a name could do without a letter.</summary>
    private static float Seen(Vector2 from, Vector2 size)
    {
        var more = new Vector2(size.X * DisplayCover.Rim / (1 - 2 * DisplayCover.Rim), 0);
        return Math.Min(DisplayCover.Seen(from, from + size), DisplayCover.Seen(from - more, from + size + more));
    }

    private Vector2 AboveOthers(Vector2 corner, Vector2 size)
    {
        for (int i = 0; i < s_said.Count && s_said[i] != this; i++)
        {
            (Vector2 low, Vector2 high) = s_said[i]._place;
            if (s_said[i].Node.Active && corner.X < high.X && corner.X + size.X > low.X && corner.Y < high.Y && corner.Y + size.Y > low.Y)
            {
                (corner.Y, i) = (high.Y, -1); // there it may meet another one
            }
        }
        return corner;
    }
}

/// <summary>A feeling.</summary>
internal sealed class CEmotionChat : CHudUnit
{
    public const string c_strPath = "UI/ChatEmotion";
    private const float c_EmoticonPlaySecond = 3;

    [Widget] private Picture m_Image = null!;

    public override string GetResPath => c_strPath;

    public void SetEmoticon(int index)
    {
        m_Image.Sprite = CGameTable.Emoticon.TryGet(index, out var row) ? CSpriteAtlas.GetIconSprite(row.m_strImageName) : CSpriteAtlas.GetIconSprite("glyph.chat");
        Move(row.m_strAnimationKey);
        CancelCalls(OnComplete);
        CallAfter(c_EmoticonPlaySecond, OnComplete);
    }

    protected override void OnReturned() => CancelCalls(OnComplete);

    /// <summary>Each feeling has a movement of its own in the template.</summary>
    private void Move(string way)
    {
        Node picture = m_Image.Node;
        picture.AllBelow<Tween>().ForEach(static last => last.Pause());
        (picture.LocalRotation, picture.LocalScale, m_Image.Box.Offset) = (Quaternion.Identity, Vector3.One, default);
        Tween.Restart(picture, way);
    }
}
