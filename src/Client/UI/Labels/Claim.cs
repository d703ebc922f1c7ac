namespace Tiv;

/// <summary>Finds a place for a text beside what it belongs to. It keeps its place until another one has been better for a moment.</summary>
internal sealed class Claim
{
    /// <summary>Seconds until the text appears, disappears, moves to a better place, or comes back.</summary>
    private const float Comes = 0.2f, Leaves = 0.1f, Moves = 0.5f, Returns = 1;

    /// <summary>Fastest movement to another place, in units a second.</summary>
    private const float Glide = 160;

    /// <summary>
    /// Costs of a place, in hidden faces: for each step down the list of places, for the brief text, and for leaving the present
    /// place. The last is less than the cost of the place high above a head, so that a text comes back from there.
    /// </summary>
    private const float Farther = 0.05f, Less = 0.5f, Holds = 0.2f;

    /// <summary>
    /// By how much, in units, a name is nearer to its owner than to anybody else: where it stands, and at a new place. The second
    /// is more, so that the name doesn't leave again at once.
    /// </summary>
    private const float Nearer = 4, Clearly = 12;

    /// <summary>Seconds between two searches for a better place. Each text has a slightly different pace, so that they don't all search in the same frame.</summary>
    private const float Looks = 0.06f, Pace = 0.01f;
    private const int Paces = 8;

    private static readonly Form s_nowhere = new(-1, false);
    [Lasts(Life.Program)] private static int s_count;
    private readonly float _pace = Looks + Pace * (s_count++ % Paces);

    private Form _form = s_nowhere;
    private bool _isNew = true;
    private double _rightAt, _looksAt;

    /// <summary>Present position, measured from the foot of what it belongs to. It may still be moving to its place.</summary>
    private Vector2 _seen;

    /// <summary>Height of the text when it was last placed.</summary>
    private float _high;

    private readonly record struct Form(int Place, bool IsBrief);

    /// <summary>Importance of the text, from 0 to 1.</summary>
    public float Weight { get; set; }

    /// <summary>The area that the text belongs to, such as a head, a button or a thing on the ground.</summary>
    public (Vector2 From, Vector2 To) Means { get; set; }

    /// <summary>Possible places around that area, the usual one first: (0, 1) is above, (1, 0) to the right, (0, 2) above with a gap of the text's own height.</summary>
    public Vector2[] Places { get; set; } = [Vector2.UnitY];

    /// <summary>
    /// What the text names; null if it is no name. A name is hidden rather than standing where it would seem to name somebody
    /// else. Only a text that <see cref="Insists"/> always has its usual place.
    /// </summary>
    public EObjectBaseType? Names { get; set; }

    public Vector2 Size { get; set; }

    /// <summary>Size of the brief text; null if there is no shorter form.</summary>
    public Vector2? Brief { get; set; }

    /// <summary>The text is shown even if it hides other characters.</summary>
    public bool Insists { get; set; }

    /// <summary>The text jumps to its new place instead of gliding when it covers something that it must not hide, such as the place of a coming blow.</summary>
    public bool Hurries { get; set; }

    /// <summary>The text is shown even if there is no free place, and may lie on the background of windows. While windows open or close it neither appears nor moves.</summary>
    public bool Always { get; set; }

    /// <summary>How far above and below the text, in units, other words and buttons have to be.</summary>
    public float Air { get; set; }

    public bool HasRoom => _form.Place >= 0;
    public bool IsBrief => _form.IsBrief;

    /// <summary>Middle of the text's lower edge, where it is drawn now.</summary>
    public Vector2 Foot => Below + (_isNew ? From(new Form(0, false)) : _seen);

    private Vector2 Below => new((Means.From.X + Means.To.X) / 2, Means.From.Y);

    /// <summary>Forgets the place, because the text is hidden or belongs to something else now.</summary>
    public void Forget() => (_form, _isNew, _rightAt, _looksAt) = (s_nowhere, true, Clock.Now, 0);

    /// <summary>Chooses the best place that more important texts have left free.</summary>
    public void Choose()
    {
        bool glides = HasRoom;
        if (HasRoom && WayTo(_form).Y < 0)
        {
            _seen.Y += _high - SizeOf(_form).Y; // below its owner, a text with one more line keeps its upper edge
        }
        if (Clock.Now >= _looksAt && (!Always || ScreenRoom.IsSettled))
        {
            _looksAt = Clock.Now + _pace;
            bool isWrong = HasRoom && Cost(_form, Weight) >= ScreenRoom.None;
            glides &= !(isWrong && (Hurries || Always));
            Form best = Best(Weight);
            best = best == s_nowhere && Insists ? Best(ScreenRoom.Blow) : best;
            Turn(best, isWrong);
        }
        if (HasRoom)
        {
            Vector2 place = From(_form), way = place - _seen;
            float most = Glide * Clock.Delta;
            _seen = glides && way.Length() > most ? _seen + way * most / way.Length() : place;
            _isNew = false;
            _high = SizeOf(_form).Y;
            ScreenRoom.Take(BoxOf(_form), ScreenRoom.Words);
        }
    }

    /// <summary>Chooses a place and moves a part of any canvas there. The part is hidden until it has a place.</summary>
    public void Stand(UIBox part)
    {
        Choose();
        Carry(part);
        Show(part.Node);
    }

    public void Show(Node part) => (part.Get<UIGroup>() ?? part.Add<UIGroup>()).Alpha = HasRoom ? 1 : 0;

    public void Carry(UIBox part)
    {
        (Vector2 from, Vector2 to) = ScreenRoom.PlaceOf(part);
        part.Slide(part.Offset + Foot - new Vector2((from.X + to.X) / 2, from.Y));
    }

    /// <summary>Places directly beside the area: above, below, at its sides and at its corners.</summary>
    public static Vector2[] Beside { get; } =
    [
        new(0, 1), new(0, -1), new(1, 0), new(-1, 0),
        new(0.5f, 1), new(-0.5f, 1), new(0.5f, -1), new(-0.5f, -1),
        new(1, 1), new(-1, 1), new(1, -1), new(-1, -1),
    ];

    /// <summary>Many places around the area, the nearest first, in steps of half the text's height: first up (1) or down (-1), then in the other direction and to both sides.</summary>
    public static Vector2[] Around(int side)
    {
        List<(float Away, Vector2 Place)> places = [];
        for (float up = -8; up <= 12; up += 0.5f)
        {
            for (float across = -1; across <= 1; across += 0.5f)
            {
                places.Add((Math.Abs(up - 1) + 2 * Math.Abs(across) + (up < 1 ? 0.25f : 0), new Vector2(across, up * side)));
            }
        }
        return [.. places.OrderBy(static place => place.Away).Select(static place => place.Place)];
    }

    private Form Best(float weight)
    {
        float now = HasRoom ? Cost(_form, weight) : ScreenRoom.None;
        (Form best, float least) = now < ScreenRoom.None || (Always && HasRoom)
            ? (_form, now - Holds)
            : (s_nowhere, Always ? float.MaxValue : ScreenRoom.None);
        for (int place = 0; place < Places.Length && least > place * Farther; place++)
        {
            Try(new Form(place, false));
            if (Brief != null && least > place * Farther + Less)
            {
                Try(new Form(place, true));
            }
        }
        return best;

        void Try(Form form) => (best, least) = Cost(form, weight) is var cost && cost < least ? (form, cost) : (best, least);
    }

    private float Cost(Form form, float weight) =>
        Names is { } kind && !(Insists && form.Place == 0)
            && ScreenRoom.Misleads(BoxOf(form), Means, kind, form == _form ? Nearer : Clearly)
            ? ScreenRoom.None
            : ScreenRoom.Hidden(BoxOf(form, Air), weight, Always) + form.Place * Farther + (form.IsBrief ? Less : 0);

    private void Turn(Form best, bool isWrong)
    {
        float patience = HasRoom ? isWrong ? Leaves : Moves : !_isNew ? Returns : Insists || Always ? 0 : Comes;
        if (best == _form)
        {
            _rightAt = Clock.Now;
        }
        else if (Clock.Now - _rightAt >= patience)
        {
            (_form, _rightAt) = (best, Clock.Now);
        }
    }

    private Vector2 SizeOf(Form form) => form.IsBrief ? Brief ?? Size : Size;

    /// <summary>The form's place in the list, which may have been replaced by a shorter one.</summary>
    private Vector2 WayTo(Form form) => Places[Math.Min(form.Place, Places.Length - 1)];

    private Vector2 From(Form form)
    {
        Vector2 size = SizeOf(form);
        Vector2 way = WayTo(form);
        Vector2 beside = Vector2.Clamp(way, -Vector2.One, Vector2.One);
        Vector2 nearest = (Means.From + Means.To + beside * (Means.To - Means.From + size)) / 2;
        return nearest + (way - beside) * size - new Vector2(0, size.Y / 2) - Below;
    }

    private (Vector2 From, Vector2 To) BoxOf(Form form, float air = 0)
    {
        (Vector2 foot, Vector2 size) = (Below + From(form), SizeOf(form));
        return (foot - new Vector2(size.X / 2, air), foot + new Vector2(size.X / 2, size.Y + air));
    }
}
