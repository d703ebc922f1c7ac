namespace Tiv;

/// <summary>Lies in a notice and moves it, so that it covers no face and no button. The notice stays as near as possible to the place in its template.</summary>
internal sealed class FreeWords : CUIBase
{
    private static readonly List<FreeWords> s_shown = [];

    /// <summary>Places around the usual one, in steps of half the notice's size. Those above and below come before those at the sides.</summary>
    private static readonly Vector2[] s_near =
    [
        .. from up in Enumerable.Range(-8, 17)
           from across in Enumerable.Range(-2, 5)
           orderby Math.Abs(up) + 2 * Math.Abs(across)
           select new Vector2(across, up) / 2,
    ];

    private readonly Claim _claim = new() { Weight = ScreenRoom.Said, Always = true, Places = s_near };
    private UIBox _notice = null!;
    private Vector2 _usual;

    public static void PlaceAll()
    {
        for (int i = 0; i < s_shown.Count; i++)
        {
            s_shown[i].Place();
        }
    }

    /// <summary>Adds all such notices to the parts that find their own places, so that other texts needn't avoid them.</summary>
    public static void AddTo(List<Node?> free)
    {
        foreach (FreeWords words in s_shown)
        {
            free.Add(words._notice.Node);
        }
    }

    protected override void OnCreate()
    {
        _notice = Node.Parent!.Get<UIBox>()!;
        _usual = _notice.Offset;
    }

    protected override void OnShown()
    {
        s_shown.Add(this);
        _claim.Forget();
    }

    protected override void OnHidden() => s_shown.Remove(this);

    private void Place()
    {
        (Vector2 from, Vector2 to) = ScreenRoom.PlaceOf(_notice);
        Vector2 back = _usual - _notice.Offset;
        (_claim.Means, _claim.Size) = ((from + back, to + back), _notice.Size);
        _claim.Choose();
        _claim.Carry(_notice);
        _claim.Show(_notice.Node);
    }
}
