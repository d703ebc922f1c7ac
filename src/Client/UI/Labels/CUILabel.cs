using static Tiv.EObjectBaseType;

namespace Tiv;

/// <summary>A text that follows something of the world.</summary>
internal class CUILabel : CUIBase
{
    private const string c_strPath = "UI/BasicLabel";

    private static readonly List<CUILabel> s_dicInitedUILabel = [];

    /// <summary>
    /// Where names lie already, lower left and upper right. What comes later gives way: things and whoever offers something are
    /// named higher up, passers-by not at all.
    /// </summary>
    [Lasts(Life.Program)] private static readonly List<(Vector2 From, Vector2 To)> s_taken = [];

    /// <summary>In heights of a label: a name farther up would be taken for somebody else's.</summary>
    private const float MostLift = 2;

    /// <summary>Things whose names are shown: a pile that reaches the sky can't be read.</summary>
    [Lasts(Life.Program)] private static readonly List<CUILabel> s_things = [];
    private const int MostThings = 5;

    /// <summary>Great creatures that are looked at.</summary>
    [Lasts(Life.Program)] private static readonly List<CActorMonster> s_clear = [];
    private const float BesideGreat = 2.5f;

    /// <summary>
    /// Heads and shoulders of people who offer something and are named already. Somebody farther away has a name only, where
    /// their trade and their signs would hide one of them.
    /// </summary>
    [Lasts(Life.Program)] private static readonly List<(Vector2 From, Vector2 To)> s_faces = [];

    /// <summary>Of a figure's height: so much is left free below the top.</summary>
    private const float Face = 0.6f;

    /// <summary>How wide and high the label is with trade and signs, and whether there was no room for them.</summary>
    private Vector2 _whole = Usual;
    private bool _isShort;

    /// <summary>There was no room for the name.</summary>
    private bool _givesWay;

    private static readonly Vector2 Usual = new(70, 75);

    /// <summary>How far it is seen from its own place. Whoever is passed by has a name that makes way and comes back, and doesn't leap.</summary>
    private Vector2 _aside;
    private bool _isNew;
    private const float AsideRate = 15, FadeTime = 0.15f;

    /// <summary>In units of the screen: so much more room is wanted before they come back.</summary>
    private const float Steady = 10;

    /// <summary>Where the own character stands: names of things, of companions and of people who offer something keep beside it, all others go before it.</summary>
    [Lasts(Life.Program)] private static (Vector2 From, Vector2 To) s_own;
    [Lasts(Life.Program)] private static (Vector2 From, Vector2 To) s_ownName;

    /// <summary>What the character does stands at its feet.</summary>
    [Lasts(Life.Program)] private static (Vector2 From, Vector2 To) s_ownDeed;

    /// <summary>To the next name in the same line: without it the two read as one.</summary>
    private static readonly Vector2 s_between = new(8, 0);

    /// <summary>How much is left of signs before somebody else's name.</summary>
    private const float BeforeNames = 0.25f;

    /// <summary>Also beside the display a name is whole or gone, never a smudge: with less than this of it seen it goes, and with so much it comes back.</summary>
    private const float Goes = 0.5f, ComesBack = 0.9f;
    private bool _isCovered, _signsCovered;

    /// <summary>Of the height of a label with signs: the rest lies over the name.</summary>
    private const float NamePart = 0.5f;

    /// <summary>What lies edge to edge doesn't meet, however its place was rounded.</summary>
    private const float Touching = 0.5f;

    protected CObjectBase? m_Target;
    protected EObjectBaseType m_eObjectBaseType;
    private float m_fHeightOffset;
    /// <summary>Who is far away has a name only, or none yet: a town is full of them.</summary>
    private const float JobDistance = 6;
    private const float NameDistance = 10;

    private string m_strName = "";
    private string m_strText = "";
    private string m_strSelectText = "";
    private string m_strTargetText = "";
    private Color _color = Color.White;

    /// <summary>Whose name comes first: the player's own, with what they do, then the chosen ones, then the nearest.</summary>
    private float _order;

    /// <summary>So many pieces lie there; 0 when somebody else names them.</summary>
    private int _heap = 1;
    private int _heapNamed;
    private string m_strHeap = "";

    [Widget] protected Label m_Text = null!;

    public bool Inited { get; private set; }

    public static CUILabel? CreateLabel(Node parent) => Take<CUILabel>(parent, c_strPath);

    /// <summary>After the camera has moved.</summary>
    public static void UpdateAll()
    {
        if (CUIManager.HasInstance)
        {
            CUIManager.s_Instance.CoverLabels();
        }
        s_taken.Clear();
        s_things.Clear();
        s_faces.Clear();
        FindClear();
        (s_own, s_ownDeed) = (OwnFigure(), default);
        s_dicInitedUILabel.RemoveAll(static label => label == null);
        s_dicInitedUILabel.ForEach(static label => label.FindOrder());
        s_dicInitedUILabel.Sort(static (a, b) => a._order.CompareTo(b._order));
        for (int i = 0; i < s_dicInitedUILabel.Count; i++)
        {
            s_dicInitedUILabel[i].JoinHeap();
        }
        for (int i = 0; i < s_dicInitedUILabel.Count; i++)
        {
            s_dicInitedUILabel[i].UpdateLabel();
        }
        FightView.Refresh(s_own, s_ownName, s_ownDeed);
    }

    /// <summary>Whose name is written there: a person, or a thing that can be used. Players touch it as they touch its owner.</summary>
    public static CObjectBase? OwnerOfNameAt(Vector2 screen) => s_dicInitedUILabel.Find(label => label.m_eObjectBaseType is OT_ACTOR_NPC_NORMAL or OT_OBJECT_INTERACTION or OT_DROP_ITEM
        && label.ACTIVE && !label._givesWay && !label._isCovered && label.m_Text is { Node.Active: true, Text.Length: > 0 } name && name.Box.Covers(screen))?.m_Target.Alive();

    private static void FindClear()
    {
        s_clear.Clear();
        if (!CResManager.HasInstance || !CActorMyPlayer.HasInstance)
        {
            return;
        }
        CObjectBase? named = CMainCamera.SeesGreat ? CActorMyPlayer.s_Instance.GetAttackTarget() ?? CActorMyPlayer.s_Instance.GetSelectedObject() : null;
        foreach (CActorBase actor in CResManager.s_Instance.ActorsInView)
        {
            if (actor is CActorMonster { IsGreat: true, IsDissolved: false } great && (great == named || !great.IsAlive))
            {
                s_clear.Add(great);
            }
        }
    }

    public virtual void Init(CObjectBase target, float heightOffset, string text, string jobName, bool checkViewport, EObjectBaseType kind)
    {
        (m_Target, m_fHeightOffset, m_eObjectBaseType) = (target, heightOffset, kind);
        ACTIVE = false;
        SetLabelName(text, jobName);
        if (!Inited)
        {
            Inited = true;
            s_dicInitedUILabel.Add(this);
        }
    }

    /// <summary>What somebody does stands above the name.</summary>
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

    /// <summary>Back to the pool.</summary>
    public virtual void RestoreResource()
    {
        ResetData();
        Return(c_strPath);
    }

    protected static T? Take<T>(Node parent, string path) where T : CUILabel
    {
        Node? node = CResManager.HasInstance ? CResManager.s_Instance.GetResource(path) : null;
        node?.SetParent(parent, keepWorld: false);
        node?.Index = 0; // whoever speaks stays above those who come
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
        (m_Target, m_fHeightOffset, Inited, _heap, _heapNamed, _isShort, _givesWay, _whole) = (null, 0, false, 1, 0, false, false, Usual);
        m_Text.Text = m_strText = m_strSelectText = m_strTargetText = "";
        s_dicInitedUILabel.Remove(this);
    }

    /// <summary>Players may switch names off. Buttons beside them stay: an item can't be picked up without. Signs stand right over the head then.</summary>
    protected virtual void ShowName(bool wanted) => m_Text.Node.ActiveSelf = wanted && m_Text.Text.Length > 0;

    /// <summary>Unseen, it keeps its room: else it would come back at once.</summary>
    protected virtual void SetGivesWay(bool givesWay) => m_Text.Color = givesWay ? Color.Clear : NameColors.Painted(_color);

    /// <summary>Between words of the display they would be read as part of them, also where the name below is seen.</summary>
    protected virtual void ShowSigns(bool wanted) { }

    /// <summary>At once; it comes back as soon as it doesn't give way.</summary>
    protected virtual void HideName() => m_Text.Color = Color.Clear;

    /// <summary>The hero stands beside it or is sent there, or has left.</summary>
    protected virtual void SetNear(bool near) { }

    /// <summary>Nobody looks at the monster any more.</summary>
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

    /// <summary>Nothing lies on a great creature while it is fought or chosen, when its name stands large over the picture, nor until its body has gone.</summary>
    protected bool StaysClear => m_Target is CActorMonster great && s_clear.Contains(great);

    /// <summary>What lies there is named later.</summary>
    private bool LiesBesideGreat => m_eObjectBaseType == OT_DROP_ITEM
        && s_clear.Exists(great => CGameUtility.Flat(great.Node.Position - m_Target!.Node.Position).Length() < great.m_fBBoxRadius + BesideGreat);

    private bool IsSeen => m_Target is { InViewport: true, IsDissolved: false } && m_Target != null && CMainCamera.HasInstance && CActorMyPlayer.HasInstance;

    private (Vector2 From, Vector2 To) Place => Node.Get<UIBox>() is { } box ? (box.Offset + box.Min, box.Offset + box.Max) : default;

    /// <summary>Something is said over the name, and has to be read in its two seconds.</summary>
    public virtual bool Speaks => false;

    /// <summary>Words or a feeling above the name; null for none. Other names give way to it, too.</summary>
    protected virtual UIBox? Balloon => null;

    /// <summary>What stays over the head of somebody whose name gives way; null for nothing.</summary>
    protected virtual UIBox? Signs => null;

    /// <summary>Farther than anybody is seen: counters would lift their signs for everyone who walks past, just as one reaches for them.</summary>
    private const float PassersBy = 1000;

    private void FindOrder() => _order = !IsSeen ? float.MaxValue
        : m_Target == CActorMyPlayer.s_Instance ? -2
        : CActorMyPlayer.s_Instance.IsAttackTarget(m_Target) || CActorMyPlayer.s_Instance.IsSelectedObject(m_Target) || Balloon != null ? -1
        : m_Target is CActorPlayer { IsPartyMember: true } ? -1 / (2 + Away) // things are piled on their names, not they on those of things
        : m_Target is CActorNpcNormal { IsQustObject: true } ? -0.25f // the first one to be looked for
        : m_eObjectBaseType == OT_OBJECT_INTERACTION ? 0 // it stays there: what falls beside it is piled on it
        : m_eObjectBaseType == OT_ACTOR_MONSTER ? float.MaxValue / 2 // nameless, with a mark at most
        : m_Target is CDropitemBase { IsForMe: false } ? float.MaxValue / 4 // it may not take the place of one's own
        : m_Target is CActorPlayer ? PassersBy + Away
        : Away;

    private float Away => Vector3.Distance(m_Target!.Node.Position, CActorMyPlayer.s_Instance.Node.Position);

    /// <summary>The nearest of a kind names all that lie around it.</summary>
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
            _heap = 0; // named once there is room
            return;
        }
        s_things.Add(this);
    }

    private string NameOfHeap()
    {
        if (_heapNamed != _heap)
        {
            (_heapNamed, m_strHeap) = (_heap, CLocalization.Format("msg_item_buy_notice_2params", m_strName, _heap));
        }
        return m_strHeap;
    }

    private void UpdateLabel()
    {
        bool seen = IsSeen && _heap > 0 && !LiesBesideGreat;
        bool appears = seen && !ACTIVE;
        if (seen != ACTIVE)
        {
            ACTIVE = seen;
        }
        if (!ACTIVE)
        {
            return;
        }
        Vector3 hero = CActorMyPlayer.s_Instance.Node == null ? default : CActorMyPlayer.s_Instance.Node.Position;
        float away = CGameUtility.Flat(m_Target!.Node.Position - hero).Length();
        bool offers = m_eObjectBaseType is OT_ACTOR_NPC_NORMAL or OT_ACTOR_NPC_ACTION;
        _isShort = offers && _order > -1 && away <= JobDistance && HidesSomebody(_order > 0 && !m_Target.IsQustObject);
        away = _isShort ? Math.Max(away, JobDistance + 1) : away;
        SetNear(away <= JobDistance || (m_Target.IsQustObject && !_isShort));
        bool nameless = m_Text.Text.Length == 0;
        m_Text.Text = Form(CActorMyPlayer.s_Instance, away) ?? m_Text.Text;
        if (offers)
        {
            s_faces.Add(FaceOf(m_Target));
        }
        ShowName(IsWanted(m_eObjectBaseType) && !StaysClear);
        if (appears)
        {
            Node.Get<UIGroup>()!.Alpha = 0; // its size, and so its place among others, is known after the next layout
            _isNew = true;
            return;
        }
        CalcLocalPosition();
        if (nameless && m_Text.Text.Length > 0)
        {
            HideName(); // it would lie over others before it has its room
            _isNew = true;
        }
    }

    /// <summary>The text for now; null leaves it as it is.</summary>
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
            RestoreMacroresource(); // creatures have names for those who care
            return "";
        }
        if (away > NameDistance)
        {
            return "";
        }
        bool nameless = m_eObjectBaseType == OT_ACTOR_PET || (m_eObjectBaseType == OT_MY_EXCEPTION && m_Target != player);
        return nameless && !COption.OutputPetNameTag ? "" : m_strText.Length == 0 ? null : _heap > 1 ? NameOfHeap() : away > JobDistance ? m_strName : m_strText;
    }

    private void CalcLocalPosition()
    {
        Vector2 canvas = CUIManager.s_Instance.GetCanvasSize;
        UIBox box = Node.Get<UIBox>()!;
        Vector3 above = m_Target!.Node.Position + new Vector3(0, m_fHeightOffset, 0), ahead = Vector3.Transform(new Vector3(0, 0, m_Target.HeadAhead), m_Target.Node.Rotation);
        var place = new Vector2(OnCanvas(above).X, OnCanvas(above + ahead).Y); // over the middle, as high as the head is seen
        bool named = m_Text.Text.Length > 0;
        bool thing = m_eObjectBaseType is OT_DROP_ITEM or OT_OBJECT_INTERACTION && named;
        bool offers = m_eObjectBaseType is OT_ACTOR_NPC_NORMAL or OT_ACTOR_NPC_ACTION;
        bool matters = m_Target is CActorPlayer { IsMyPlayer: false } && _order < 0; // close by it stands above the own name
        bool piles = thing || offers || (named && (matters || m_eObjectBaseType is OT_OBJECT_DESTROY or OT_ACTOR_MONSTER));
        Vector2 free = piles ? BesideOwn(OnPile(BesideOwn(place, box.Size), box.Size), box.Size) : place;
        free = thing || (piles && BesideOwn(place, box.Size) != place) ? Nearest(place, box.Size, free) : free;
        float lift = MostLift * box.Size.Y - (_givesWay ? Steady : 0);
        bool fits = thing || free.Y == place.Y || (free.Y - place.Y <= lift && free.Y + box.Size.Y <= canvas.Y); // not lifted off the screen
        Vector2 there = fits ? free : BesideOwn(place, box.Size);
        box.Slide(there);
        if (thing || named)
        {
            _givesWay = !thing && _order > -1 && (!fits || MeetsOne(Place, _givesWay && !piles ? Steady : 0)); // who was chosen, or speaks, is always named; a pile has no gaps
            SetGivesWay(_givesWay);
            if (!_givesWay)
            {
                s_taken.Add((Place.From - s_between, Place.To + s_between));
                if (m_Target == CActorMyPlayer.s_Instance)
                {
                    (s_ownName, s_ownDeed) = Place.From.Y > s_own.From.Y ? (Place, s_ownDeed) : (s_ownName, Place);
                }
            }
        }
        else
        {
            SetGivesWay(_givesWay);
        }
        bool covers = false;
        if ((!named || _givesWay) && Signs is { } signs)
        {
            covers = MeetsOne(PlaceOf(signs));
            if (!covers && m_eObjectBaseType != OT_ACTOR_MONSTER) // marks of a herd may lie over each other
            {
                s_taken.Add(PlaceOf(signs));
            }
        }
        if (Balloon is { } balloon)
        {
            s_taken.Add(PlaceOf(balloon));
        }
        Vector2 corner = box.Offset + box.Min + new Vector2(canvas.X / 2, 0);
        bool hides = m_eObjectBaseType != OT_MY_EXCEPTION && Meets(box.Offset + box.Min, box.Offset + box.Max, s_own);
        Vector2 judged = m_Target.IsQustObject ? box.Size * new Vector2(1, NamePart) : box.Size; // whom the errand leads to is named even where no room is left for the signs
        if (Signs is { } over)
        {
            (Vector2 from, Vector2 to) = PlaceOf(over);
            var middle = new Vector2(canvas.X / 2, 0);
            ShowSigns(!(_signsCovered = IsHidden(DisplayCover.Seen((from + middle) / canvas, (to + middle) / canvas), _signsCovered)));
        }
        bool cut = named && _order > -1 && (corner.X < -Touching || corner.X + box.Size.X > canvas.X + Touching); // at the side of the picture
        bool covered = IsCovered(DisplayCover.Seen(corner / canvas, (corner + judged) / canvas));
        Show(Speaks ? 1 : cut || (thing && Place.To.Y > canvas.Y) || covered || hides ? 0 : covers ? BeforeNames : 1);
        if (Speaks && covered)
        {
            HideName(); // the words stay: they are said below
        }
        _aside = _isNew ? there - place : Vector2.Lerp(_aside, there - place, Math.Min(1, Clock.Delta * AsideRate));
        _isNew = false;
        box.Slide(place + _aside); // the others keep clear of where it is going
    }

    private bool IsCovered(float seen) => _isCovered = IsHidden(seen, _isCovered);
    private bool IsHidden(float seen, bool before) => seen < (before && !_isNew ? ComesBack : Goes);

    private void Show(float alpha)
    {
        UIGroup group = Node.Get<UIGroup>()!;
        group.Alpha = Speaks ? alpha : Fade(group.Alpha, alpha);
    }

    protected static float Fade(float from, float to) => from + Math.Clamp(to - from, -Clock.Delta / FadeTime, Clock.Delta / FadeTime);

    /// <summary>With trade and signs. Moved aside from the own character, the name would be taken for that of somebody who stands there.</summary>
    private bool HidesSomebody(bool faces)
    {
        _whole = Vector2.Max(_whole, Node.Get<UIBox>()!.Size); // from afar and without room it says less
        Vector2 place = OnCanvas(m_Target!.Node.Position + new Vector3(0, m_fHeightOffset, 0)), half = new(_whole.X / 2, 0);
        Vector2 more = _isShort ? new Vector2(Steady) : default;
        (Vector2 from, Vector2 to) = (place - half - more, place + half + new Vector2(0, _whole.Y) + more);
        if (Meets(from, to, s_own))
        {
            return true;
        }
        for (int i = 0; faces && i < s_faces.Count; i++)
        {
            if (Meets(from, to, s_faces[i]))
            {
                return true;
            }
        }
        return false;
    }

    private static (Vector2 From, Vector2 To) FaceOf(CObjectBase person)
    {
        (Vector2 feet, Vector2 head) = (OnCanvas(person.Node.Position), OnCanvas(person.Node.Position + new Vector3(0, person.m_fBBoxHeight, 0)));
        float high = head.Y - feet.Y;
        return (new Vector2(head.X - high / 5, head.Y - high * Face), new Vector2(head.X + high / 5, head.Y));
    }

    private (Vector2 From, Vector2 To) PlaceOf(UIBox part)
    {
        Vector3 way = part.Node.Position - Node.Position;
        Vector2 at = Node.Get<UIBox>()!.Offset + new Vector2(way.X, way.Y);
        return (at + part.Min, at + part.Max);
    }

    private static bool MeetsOne((Vector2 From, Vector2 To) place, float more = 0)
    {
        for (int i = 0; i < s_taken.Count; i++)
        {
            if (Meets(place.From - new Vector2(more), place.To + new Vector2(more), s_taken[i]))
            {
                return true;
            }
        }
        return false;
    }

    /// <summary>From the middle of the lower edge.</summary>
    public static Vector2 OnCanvas(Vector3 place)
    {
        Vector3 at = CMainCamera.s_Instance.ToViewport(place);
        return new Vector2(at.X - 0.5f, at.Y) * CUIManager.s_Instance.GetCanvasSize;
    }

    private static (Vector2 From, Vector2 To) OwnFigure()
    {
        if (!CMapManager.IsMapStart || !CMainCamera.HasInstance || !CActorMyPlayer.HasInstance || CActorMyPlayer.s_Instance.Node == null)
        {
            return default;
        }
        return FigureOf(CActorMyPlayer.s_Instance);
    }

    public static (Vector2 From, Vector2 To) FigureOf(CObjectBase who)
    {
        (Vector2 feet, Vector2 head) = (OnCanvas(who.Node.Position), OnCanvas(who.Node.Position + new Vector3(0, who.m_fBBoxHeight, 0)));
        var half = new Vector2((head.Y - feet.Y) / 4, 0);
        return (feet - half, head + half);
    }

    private static bool Meets(Vector2 from, Vector2 to, (Vector2 From, Vector2 To) other) =>
        from.X + Touching < other.To.X && to.X - Touching > other.From.X && from.Y + Touching < other.To.Y && to.Y - Touching > other.From.Y;

    /// <summary>The middle of what stands there, moved aside where it would lie over the own character.</summary>
    public static Vector2 BesideOwn(Vector2 place, Vector2 size)
    {
        var half = new Vector2(size.X / 2, 0);
        if (Meets(place - half, place + half + new Vector2(0, size.Y), s_own))
        {
            place.X = place.X < (s_own.From.X + s_own.To.X) / 2 ? s_own.From.X - half.X : s_own.To.X + half.X;
        }
        return place;
    }

    /// <summary>
    /// The nearest free place for a name that is looked for where it belongs, on the ground or at somebody before the own character:
    /// beside what is there already, or on top of one of those names, rather than above all of them.
    /// </summary>
    private static Vector2 Nearest(Vector2 place, Vector2 size, Vector2 above)
    {
        (Vector2 nearest, float least) = (above, IsOnOwnName(above) ? float.MaxValue : Vector2.DistanceSquared(place, above));
        Try(Aside(place, size, -1));
        Try(Aside(place, size, 1));
        Try(place with { X = s_ownName.From.X - size.X / 2 });
        Try(place with { X = s_ownName.To.X + size.X / 2 });
        for (int i = 0; i < s_taken.Count; i++)
        {
            Try(new Vector2((s_taken[i].From.X + s_taken[i].To.X) / 2, s_taken[i].To.Y));
        }
        return nearest;

        void Try(Vector2 other)
        {
            var half = new Vector2(size.X / 2, 0);
            (Vector2 from, Vector2 to) = (other - half, other + half + new Vector2(0, size.Y));
            if (Vector2.DistanceSquared(place, other) is var away && away < least && !Meets(from, to, s_own) && !IsOnOwnName(other) && !MeetsOne((from, to)))
            {
                (nearest, least) = (other, away);
            }
        }

        // the two would read as one text
        bool IsOnOwnName(Vector2 other) => other.Y >= s_ownName.From.Y && other.Y < s_ownName.To.Y + size.Y / 2
            && MathF.Abs(other.X - (s_ownName.From.X + s_ownName.To.X) / 2) < (size.X + s_ownName.To.X - s_ownName.From.X) / 2 - Touching;
    }

    /// <summary>The first free place at the same height, to the left (-1) or to the right (1).</summary>
    private static Vector2 Aside(Vector2 place, Vector2 size, int side)
    {
        var half = new Vector2(size.X / 2, 0);
        for (int i = -1, tries = s_taken.Count + 1; i < s_taken.Count && tries > 0; i++)
        {
            (Vector2 from, Vector2 to) = i < 0 ? s_own : s_taken[i];
            if (Meets(place - half, place + half + new Vector2(0, size.Y), (from, to)))
            {
                place.X = side < 0 ? from.X - half.X : to.X + half.X;
                (i, tries) = (-2, tries - 1); // there it may meet another one
            }
        }
        return place;
    }

    private static Vector2 OnPile(Vector2 place, Vector2 size)
    {
        var half = new Vector2(size.X / 2, 0);
        for (int i = 0, tries = s_taken.Count; i < s_taken.Count && tries > 0; i++)
        {
            (Vector2 from, Vector2 to) = s_taken[i];
            if (Meets(place - half, place + half + new Vector2(0, size.Y), (from, to)))
            {
                place.Y = to.Y;
                (i, tries) = (-1, tries - 1); // higher up it may meet another one
            }
        }
        return place;
    }
}
