using static Tiv.EObjectBaseType;

namespace Tiv;

/// <summary>A label that follows a character, a creature or a thing in the world.</summary>
internal class CUILabel : CUIBase
{
    private const string c_strPath = "UI/BasicLabel";

    private static readonly List<CUILabel> s_dicInitedUILabel = [];

    [Lasts(Life.Program)] private static Matrix4x4 s_view;
    [Lasts(Life.Program)] private static Vector2 s_half;

    /// <summary>Things on the ground whose names are shown. Only a few are, since a high pile of names can't be read.</summary>
    [Lasts(Life.Program)] private static readonly List<CUILabel> s_things = [];
    private const int MostThings = 5;

    /// <summary>
    /// Possible places of a name, the usual one first. Names of unimportant characters only stand above the head, names of things
    /// anywhere around. The player's own name has many places above the head, so that it comes back there from the side.
    /// </summary>
    private static readonly Vector2[] s_above = [new(0, 1), new(0.5f, 1), new(-0.5f, 1)],
        s_own = [.. s_above, new(0.25f, 1), new(-0.25f, 1), new(1, -0.5f), new(-1, -0.5f), new(1, 0), new(-1, 0)],
        s_aroundHead = [.. s_above, new(1, 0), new(-1, 0), new(0, 2), new(1, 1), new(-1, 1), new(0, 2.5f)],
        // many places, because things often lie close together
        s_aroundThing = [new(0, 1), new(1, 1), new(-1, 1), new(1, 0), new(-1, 0), new(0, -1), new(1, -1), new(-1, -1),
            new(0, -2), new(1, -2), new(-1, -2), new(0, 2), new(1, 2), new(-1, 2),
            new(0, -3), new(0, 3), new(1, -3), new(-1, -3), new(1, 3), new(-1, 3), new(0, -4), new(0, 4), new(0, -5), new(0, 5)],
        s_below = [new(0, -1), new(0, -2), new(0.5f, -1), new(-0.5f, -1), new(0, -3)], s_there = [default];

    /// <summary>Least distance between two names in one line, so that they aren't read as one.</summary>
    private static readonly Vector2 s_between = new(12, 0);

    /// <summary>Used for the order of labels, in metres: importance counts as much as this distance, and a name that is already shown keeps a small advantage.</summary>
    private const float MattersMore = 1000, Steady = 2;

    /// <summary>Importance that icons have at least, even if the name is unimportant.</summary>
    private const float Mark = 0.5f;

    /// <summary>Importance, in a fight, of what the character does by itself. It gives way to the target and to great creatures.</summary>
    private const float Doings = 0.5f;
    private const float FadeTime = 0.15f, HalfFace = 12;

    /// <summary>From this importance on, a name is shown even if it hides others. Up to <see cref="PassesBy"/>, it only stands above the head.</summary>
    private const float Chosen = 0.8f, PassesBy = 0.3f;

    private readonly Claim _claim = new(), _signs = new() { Places = s_there };

    /// <summary>Size of the label with occupation and icons, and without. <see cref="_isBrief"/> says which of the two is shown.</summary>
    private Vector2 _whole = s_usual, _brief = new(s_usual.X, LineHeight);
    private bool _isBrief;
    private static readonly Vector2 s_usual = new(70, 75);
    private const float LineHeight = 20;

    protected CObjectBase? m_Target;
    protected EObjectBaseType m_eObjectBaseType;
    private float m_fHeightOffset;

    /// <summary>Distances up to which occupation and name are shown. Otherwise a town would be full of texts.</summary>
    private const float JobDistance = 6;
    private const float NameDistance = 10;

    private string m_strName = "";
    private string m_strText = "";
    private string m_strSelectText = "";
    private string m_strTargetText = "";
    private Color _color = Color.White;

    /// <summary>The order in which labels choose their places: that of the player's target, the player's own, then the most important, then the nearest.</summary>
    private float _order, _matters;

    /// <summary>Number of equal things that this label names; 0 if another label names them.</summary>
    private int _heap = 1;
    private int _heapNamed;
    private string _heapName = "";

    /// <summary>The place of the owner's head in this frame.</summary>
    private (Vector2 From, Vector2 To) _head;
    [Lasts(Life.Program)] private static (Vector2 From, Vector2 To) s_ownHead;

    /// <summary>The place at the target's feet, for its name.</summary>
    private readonly Vector2[] _atFeet = [default];

    [Widget] protected Label m_Text = null!;

    public bool Inited { get; private set; }
    public CObjectBase? Target => m_Target;

    public static CUILabel? CreateLabel(Node parent) => Take<CUILabel>(parent, c_strPath);

    /// <summary>Places all labels. Called in each frame, once the camera has moved.</summary>
    public static void UpdateAll()
    {
        if (!CUIManager.HasInstance)
        {
            return;
        }
        s_view = CMainCamera.s_Instance.GetCamera().ViewProjection;
        s_half = CUIManager.s_Instance.GetCanvasSize / 2;
        ScreenRoom.Clear();
        ScreenRoom.TakeFigures();
        CUIManager.s_Instance.PlaceWords();
        s_things.Clear();
        s_dicInitedUILabel.RemoveAll(static label => label == null);
        s_dicInitedUILabel.ForEach(static label => label.FindOrder());
        s_dicInitedUILabel.Sort(static (a, b) => a._order.CompareTo(b._order));
        ScreenRoom.ClearHeads();
        for (int i = 0; i < s_dicInitedUILabel.Count; i++)
        {
            s_dicInitedUILabel[i].JoinHeap();
            s_dicInitedUILabel[i].TakeHead();
        }
        bool isSaid = false;
        for (int i = 0; i < s_dicInitedUILabel.Count; i++)
        {
            if (!isSaid && s_dicInitedUILabel[i] is { IsOwn: false, IsOfTarget: false })
            {
                isSaid = true;
                CHudBalloon.PlaceAll(); // speech bubbles choose before other names, because they are only shown for a few seconds
            }
            s_dicInitedUILabel[i].UpdateLabel();
        }
    }

    /// <summary>Finds the character or thing whose name is at this point of the screen. Tapping a name is the same as tapping its owner.</summary>
    public static CObjectBase? OwnerOfNameAt(Vector2 screen) =>
        s_dicInitedUILabel.Find(label =>
            label.m_eObjectBaseType is OT_ACTOR_NPC_NORMAL or OT_OBJECT_INTERACTION or OT_DROP_ITEM
            && label.ACTIVE
            && label._claim.HasRoom
            && label.m_Text is { Node.Active: true, Text.Length: > 0 } name
            && name.Box.Covers(screen))?.m_Target.Alive();

    public virtual void Init(CObjectBase target, float heightOffset, string text, string jobName, bool checkViewport, EObjectBaseType kind)
    {
        m_Target = target;
        m_fHeightOffset = heightOffset;
        m_eObjectBaseType = kind;
        ACTIVE = false;
        SetLabelName(text, jobName);
        if (!Inited)
        {
            Inited = true;
            s_dicInitedUILabel.Add(this);
        }
    }

    /// <summary>Sets the name, with the character's occupation above it.</summary>
    public void SetLabelName(string text, string jobName)
    {
        if (text.Length == 0)
        {
            return;
        }
        text = NameColors.Painted(text);
        string above = jobName.Length == 0 ? "" : $"<size=13><color=#DCD5CD>{jobName}</color></size>\n";
        m_strName = text;
        m_strText = above + text;
        m_strSelectText = $"{above}<color=cyan>▶ </color>{text}<color=cyan> ◀</color>";
        m_strTargetText = $"{above}<color=red>▶ </color>{text}<color=red> ◀</color>";
        m_Text.Text = text;
    }

    public void SetLabelText(string text) => m_Text.Text = NameColors.Painted(text);
    public void SetLabelColor(Color color)
    {
        _color = color;
        m_Text.Color = NameColors.Painted(color);
    }
    public void SetHeightOffset(float height) => m_fHeightOffset = height;
    public string GetLabelText() => m_Text.Text;

    /// <summary>Returns the label to the pool.</summary>
    public virtual void RestoreResource()
    {
        ResetData();
        Return(c_strPath);
    }

    protected static T? Take<T>(Node parent, string path) where T : CUILabel
    {
        Node? node = CResManager.HasInstance ? CResManager.s_Instance.GetResource(path) : null;
        node?.SetParent(parent, keepWorld: false);
        node?.Index = 0; // new labels lie below the others, so that they don't cover speech bubbles
        return node?.Get<T>();
    }

    protected void Return(string path)
    {
        if (CResManager.HasInstance)
        {
            CResManager.s_Instance.RestoreResource(Node, path, CResManager.ERestoreType.UI);
        }
    }

    protected void ResetData()
    {
        ACTIVE = false;
        SetGivesWay(false);
        m_Target = null;
        m_fHeightOffset = 0;
        Inited = false;
        _heap = 1;
        _heapNamed = 0;
        _isBrief = false;
        _whole = s_usual;
        _brief = new Vector2(s_usual.X, LineHeight);
        _claim.Forget();
        _signs.Forget();
        m_Text.Text = m_strText = m_strSelectText = m_strTargetText = "";
        s_dicInitedUILabel.Remove(this);
    }

    /// <summary>Shows or hides the name, which players can switch off in the options. Buttons beside it stay visible: without them, an item couldn't be picked up.</summary>
    protected virtual void ShowName(bool wanted) => m_Text.Node.ActiveSelf = wanted && m_Text.Text.Length > 0;

    /// <summary>Hides the name where it has no room. It still takes part in the layout: otherwise it would come back at once.</summary>
    protected virtual void SetGivesWay(bool givesWay) => m_Text.Color = givesWay ? Color.Clear : NameColors.Painted(_color);

    /// <summary>Shows or hides the icons. They are hidden where they would seem to belong to the game's display.</summary>
    protected virtual void ShowSigns(bool wanted) { }

    /// <summary>Hides the name at once. It comes back as soon as it has room.</summary>
    protected virtual void HideName() => m_Text.Color = Color.Clear;

    /// <summary>Called when the player's character comes near or leaves, or when a quest leads there.</summary>
    protected virtual void SetNear(bool near) { }

    /// <summary>Called when a monster is neither target nor selection any more.</summary>
    protected virtual void RestoreMacroresource() { }

    protected override void OnDestroyed() => s_dicInitedUILabel.Remove(this);

    private static bool IsWanted(EObjectBaseType kind) => kind switch
    {
        OT_ACTOR_PLAYER or OT_ACTOR_PET => COption.OutputPlayerId,
        OT_ACTOR_NPC_NORMAL or OT_ACTOR_NPC_ACTION => COption.OutputNpcName,
        OT_DROP_ITEM => COption.OutputDropItemName,
        OT_MY_EXCEPTION => COption.OutputCharacterInfo,
        _ => true,
    };

    /// <summary>The label stays hidden because a boss is being fought, is selected or has fallen: its name is shown in a bar of its own.</summary>
    protected bool StaysClear => m_Target is CActorMonster { IsGreat: true } great && (!great.IsAlive
        || CActorMyPlayer.s_Instance.IsAttackTarget(great) || CActorMyPlayer.s_Instance.IsSelectedObject(great));

    private bool IsSeen =>
        m_Target is { InViewport: true, IsDissolved: false } && m_Target != null && CMainCamera.HasInstance && CActorMyPlayer.HasInstance;

    /// <summary>A speech bubble is shown above the name.</summary>
    public virtual bool Speaks => false;

    /// <summary>The icons above the name; null if there are none.</summary>
    protected virtual UIBox? Signs => null;

    /// <summary>Whether the icons stay above the head even if the name is hidden.</summary>
    protected virtual bool SignsSpeakAlone => true;

    /// <summary>Bars are shown even if the name is switched off.</summary>
    protected virtual bool HasBars => false;

    private bool IsOwn => m_Target == CActorMyPlayer.s_Instance;
    private bool IsOfTarget => CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.IsAttackTarget(m_Target);

    /// <summary>The label stands below its owner's feet.</summary>
    private bool IsBelow => Node.Get<UIBox>()!.Pivot.Y > 0;

    private void FindOrder()
    {
        bool seen = IsSeen;
        _matters = seen ? ScreenRoom.Matters(m_Target!) : 0;
        _order = !seen ? float.MaxValue
            : IsOfTarget ? -3 * MattersMore
            : IsOwn ? (IsBelow ? -1 : -2) * MattersMore
            : Away - MattersMore * _matters - (_claim.HasRoom ? Steady : 0);
    }

    private void TakeHead()
    {
        if (_heap == 0 || IsBelow || !IsSeen)
        {
            return;
        }
        _head = FindHead();
        if (IsOwn)
        {
            s_ownHead = _head; // players know themselves, and take no other name for theirs
        }
        else if (m_Target is not CActorBase { IsAlive: false })
        {
            ScreenRoom.TakeHead(new Vector2((_head.From.X + _head.To.X) / 2, _head.To.Y), m_eObjectBaseType);
        }
    }

    private float Away => Vector3.Distance(m_Target!.Node.Position, CActorMyPlayer.s_Instance.Node.Position);

    /// <summary>Counts equal things that lie close together. Only the nearest one shows a name, with their number.</summary>
    private void JoinHeap()
    {
        _heap = (m_Target as CDropitemBase)?.Count ?? 1;
        if (m_Target is not CDropitemBase lying || !IsSeen)
        {
            return;
        }
        foreach (CUILabel other in s_things)
        {
            if (lying.IsInHeapOf((CDropitemBase)other.m_Target!))
            {
                other._heap += _heap;
                _heap = 0;
                return;
            }
        }
        if (s_things.Count == MostThings)
        {
            _heap = 0; // named later, when one of the others is gone
            return;
        }
        s_things.Add(this);
    }

    private string NameOfHeap()
    {
        if (_heapNamed != _heap)
        {
            _heapNamed = _heap;
            _heapName = CLocalization.Format("msg_item_buy_notice_2params", m_strName, _heap);
        }
        return _heapName;
    }

    private void UpdateLabel()
    {
        bool seen = IsSeen && _heap > 0, appears = seen && !ACTIVE;
        if (seen != ACTIVE)
        {
            ACTIVE = seen;
        }
        if (!ACTIVE)
        {
            return;
        }
        float away = CGameUtility.Flat(m_Target!.Node.Position - CActorMyPlayer.s_Instance.Node.Position).Length();
        bool tells = m_eObjectBaseType is OT_ACTOR_NPC_NORMAL or OT_ACTOR_NPC_ACTION && (away <= JobDistance || m_Target.IsQustObject);
        (_isBrief ? ref _brief : ref _whole) = Node.Get<UIBox>()!.Size;
        _isBrief = tells && _claim.IsBrief;
        SetNear(tells && !_isBrief);
        bool nameless = m_Text.Text.Length == 0;
        m_Text.Text = Form(CActorMyPlayer.s_Instance, _isBrief ? Math.Max(away, JobDistance + 1) : away) ?? m_Text.Text;
        ShowName(IsWanted(m_eObjectBaseType) && !StaysClear);
        if (appears || (nameless && m_Text.Text.Length > 0))
        {
            HideName(); // its size, which is needed to find a place, is only known after the next layout
            _claim.Forget();
            return;
        }
        Place(tells);
    }

    /// <summary>The text to show now; null leaves it as it is.</summary>
    private string? Form(CActorMyPlayer player, float away)
    {
        if (player.IsAttackTarget(m_Target))
        {
            return m_strTargetText;
        }
        if (player.IsSelectedObject(m_Target))
        {
            return m_strSelectText;
        }
        if (m_eObjectBaseType == OT_ACTOR_MONSTER)
        {
            RestoreMacroresource(); // monsters only show a name when they are target or selection
            return "";
        }
        if (away > NameDistance)
        {
            return "";
        }
        bool nameless = m_eObjectBaseType == OT_ACTOR_PET || (m_eObjectBaseType == OT_MY_EXCEPTION && m_Target != player);
        return nameless && !COption.OutputPetNameTag ? ""
            : m_strText.Length == 0 ? null
            : _heap > 1 ? NameOfHeap()
            : away > JobDistance ? m_strName : m_strText;
    }

    /// <summary>The place of the head on the canvas, around which the name is placed.</summary>
    public (Vector2 From, Vector2 To) FindHead()
    {
        Vector3 above = m_Target!.Node.Position + new Vector3(0, m_fHeightOffset, 0);
        Vector3 ahead = Vector3.Transform(new Vector3(0, 0, m_Target.HeadAhead), m_Target.Node.Rotation);
        // above the middle of the body, but as high as the head, which may be farther in front
        var top = new Vector2(OnCanvas(above).X, OnCanvas(above + ahead).Y);
        Vector2 half = m_Target is CActorBase && !IsBelow ? new Vector2(HalfFace) : default;
        return (top - half * new Vector2(1, 2), top + half * Vector2.UnitX);
    }

    private void Place(bool tells)
    {
        UIBox box = Node.Get<UIBox>()!;
        _claim.Means = IsBelow ? FindHead() : _head;
        _claim.Places = IsBelow ? s_below
            : IsOfTarget && IsOnOwnFace ? AtFeet()
            : m_Target is not CActorBase ? s_aroundThing
            : IsOwn ? s_own
            : _matters <= PassesBy ? s_above
            : s_aroundHead;
        _claim.Names = IsOwn ? null : m_eObjectBaseType; // players know themselves
        (_claim.Size, _claim.Brief) = (_whole + s_between, tells ? _brief + s_between : null);
        _claim.Weight = !IsOwn ? _matters
            : !IsBelow ? ScreenRoom.Ground
            : CActorMyPlayer.s_Instance.IsAtBlows ? Doings
            : _matters;
        _claim.Insists = _claim.Weight >= Chosen;
        bool named = (m_Text.Node.ActiveSelf && m_Text.Text.Length > 0) || HasBars;
        if (named)
        {
            _claim.Choose();
        }
        else
        {
            _claim.Forget();
        }
        box.Slide(_claim.Foot - new Vector2(0, box.Min.Y));
        SetGivesWay(named && !_claim.HasRoom);
        if (Signs is { } signs)
        {
            bool shown = named && _claim.HasRoom;
            if (!shown && SignsSpeakAlone)
            {
                (_signs.Means, _signs.Weight) = (PlaceOf(signs), Math.Max(Mark, _claim.Weight));
                _signs.Size = signs.Size;
                _signs.Choose();
                shown = _signs.HasRoom;
            }
            ShowSigns(shown);
        }
    }

    /// <summary>Above its owner's head, the name would lie on the face of the player's character, who stands behind a tall target.</summary>
    private bool IsOnOwnFace =>
        Math.Abs(_head.From.X - s_ownHead.From.X) < _whole.X / 2 + HalfFace
        && _head.To.Y < s_ownHead.To.Y
        && _head.To.Y + _whole.Y > s_ownHead.From.Y;

    private Vector2[] AtFeet()
    {
        float high = _head.From.Y - OnCanvas(m_Target!.Node.Position).Y;
        _atFeet[0] = new Vector2(0, -1 - high / _whole.Y);
        return _atFeet;
    }

    private (Vector2 From, Vector2 To) PlaceOf(UIBox part)
    {
        Vector3 way = part.Node.Position - Node.Position;
        Vector2 at = Node.Get<UIBox>()!.Offset + new Vector2(way.X, way.Y);
        return (at + part.Min, at + part.Max);
    }

    /// <summary>
    /// Converts a place in the world to the canvas, measured from the middle of its lower edge. It uses the camera as it was when
    /// the names were placed, because this is called some hundred times in each frame.
    /// </summary>
    public static Vector2 OnCanvas(Vector3 place)
    {
        Vector4 at = Vector4.Transform(place, s_view);
        return new Vector2(at.X, at.Y + at.W) / (MathF.Abs(at.W) < 1e-6f ? 1e-6f : at.W) * s_half;
    }

    protected static float Fade(float from, float to) => from + Math.Clamp(to - from, -Clock.Delta / FadeTime, Clock.Delta / FadeTime);
}
