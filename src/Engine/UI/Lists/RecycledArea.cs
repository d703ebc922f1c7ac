/*
 * Keeps copies of a row template only for the rows in view and gives a copy a new index once its
 * row has scrolled out. Reset, Refill, Change and Resize first update the row count or the line
 * sizes; Starts then turns sizes into positions, Arrange corrects the scroll position and places
 * the shown rows, and Show retires rows outside the view and fills missing ones. Scrolling enters
 * through MoveContent and needs only Show. Prepare runs once before all this, and Measure sets the
 * lanes and sizes on which the positions rest. OnLateFrame repeats the measuring when the view
 * changes.
 */
namespace Tiv.Engine;

/// <summary>
/// A list or grid of any length that makes only as many rows as fit into the view. Rows stand in lines along the
/// direction of scrolling: one in each line of a list, several in each line of a grid.
/// </summary>
public abstract class RecycledArea<S, R> : ScrollArea, IRowSource where S : ListSettings, new() where R : RowView
{
    private readonly List<R> _shown = [];
    /// <summary>
    /// Hidden rows waiting for reuse; Show takes from here before it makes a new one.
    /// </summary>
    private readonly Stack<R> _spare = [];
    /// <summary>
    /// One entry for each line, not for each row. _starts runs parallel to it and is rebuilt by
    /// Starts, so a change here must be followed by that call.
    /// </summary>
    private readonly List<float> _sizes = [];
    private readonly List<float> _starts = [];
    private Vector2 _viewSize;
    private float _thumbRoom;
    /// <summary>
    /// Size of a line that nobody has set. Measure makes it positive, so 0 means that nothing has
    /// been measured yet.
    /// </summary>
    private float _usual;
    private float _cell;
    private int _lanes = 1;
    private bool _showing;
    private Tween? _travel;

    public S Settings { get; set; } = new();
    public int Count { get; private set; }

    /// <summary>True when the area is set up and can show rows.</summary>
    public bool Ready { get; private set; }

    /// <summary>The length of all rows with their gaps and margins.</summary>
    public float ContentLength { get; private set; }
    public float ViewLength => View.Size[Axis];

    /// <summary>The number of cells side by side.</summary>
    protected int Lanes => _lanes;
    /// <summary>
    /// 1 is vertical and 0 horizontal. An area that scrolls both ways counts as vertical.
    /// </summary>
    protected int Axis => Horizontal && !Vertical ? 0 : 1;

    /// <summary>
    /// Grows towards the end on both axes: y points up, so content moves up by a positive offset,
    /// but left by a negative one.
    /// </summary>
    private protected float Scrolled => Axis == 1 ? Content.Offset.Y : -Content.Offset.X;
    /// <summary>
    /// Gives direct access to the storage of the list, so written sizes take effect at once. The
    /// span must not be used after entries are added to or removed from _sizes.
    /// </summary>
    private protected Span<float> Sizes => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_sizes);

    /// <summary>
    /// Only stores the template. Rows already made stay in use, and the usual size changes with the
    /// next Measure.
    /// </summary>
    public void UseRow(Node row) => Settings.Row = row;

    /// <summary>Shows new data with the given number of rows. All sizes are measured again.</summary>
    public void Reset(int count)
    {
        Prepare();
        StopMoving();
        Count = Math.Max(0, count);
        _sizes.Clear();
        Measure();
        Lines();
        // All rows go back to the spares, so that Show binds them to the new data; a row still
        // shown would be skipped.
        Retire(0, int.MaxValue);
        Arrange();
    }

    /// <summary>Shows new data without changing how far the player has scrolled.</summary>
    public void Refill(int count)
    {
        if (_usual == 0)
        {
            Reset(count);
            return;
        }
        Count = Math.Max(0, count);
        Lines();
        // Rows past the new end must go before Rebind, or they would be bound to indexes that no
        // longer exist.
        Retire(Count, int.MaxValue);
        Rebind();
        Arrange();
    }

    public abstract void Insert(int at, int count);
    public abstract void Remove(int at, int count);

    /// <summary>The view of a row; null if the row is out of view.</summary>
    public R? VisibleRow(int at)
    {
        foreach (R row in _shown)
        {
            if (row.At == at)
            {
                return row;
            }
        }
        return null;
    }

    /// <summary>Fills all visible rows again.</summary>
    public void Rebind()
    {
        // Counts by index because BindRow may resize its row, and Show may then change _shown,
        // which a foreach would answer with an exception.
        for (int i = 0; i < _shown.Count; i++)
        {
            Bind(_shown[i]);
        }
    }

    /// <summary>Scrolls until a row is in the middle of the view.</summary>
    public void ScrollTo(int at, float seconds = 0)
    {
        if (at < 0 || at >= Count)
        {
            return;
        }
        View.LayoutNow();
        StopMoving();
        int line = at / _lanes;
        float from = Scrolled;
        // Puts the middle of the line on the middle of the view, within the ends of the content. A
        // line of 40 that starts at 1000 in a view of 400 gives 1000 + (40 - 400) / 2 = 820.
        float to = Math.Clamp(_starts[line] + (_sizes[line] - ViewLength) / 2, 0, Math.Max(0, ContentLength - ViewLength));
        if (seconds > 0)
        {
            _travel = Tween.Run(Node, seconds, Ease.Out, share => Scroll(from + (to - from) * share));
        }
        else
        {
            Scroll(to);
        }
    }

    public override void OnPointer(PointerKind kind, PointerEvent pointer)
    {
        if (kind is PointerKind.Down or PointerKind.Wheel)
        {
            EndTravel(); // a touch by the player ends automatic scrolling
        }
        base.OnPointer(kind, pointer);
    }

    public override void StopMoving()
    {
        EndTravel();
        base.StopMoving();
    }

    /// <summary>Makes a new row from <see cref="ListSettings.Row"/>.</summary>
    protected abstract R MakeRow(int at);
    /// <summary>
    /// Has to set everything that depends on the index, since the row may have shown another one
    /// before. The row is already active and placed at this point.
    /// </summary>
    protected abstract void BindRow(R row);

    /// <summary>Copies the node of the row template.</summary>
    protected Node CopyRow() =>
        (Settings.Row ?? throw new InvalidOperationException($"{Node.Name} has no row template.")).Copy(Content.Node);

    private protected virtual int LanesFor(float room, float cell) => 1;
    private protected virtual void CollectAll() { }

    protected override void MoveContent(Vector2 offset)
    {
        base.MoveContent(offset);
        Show();
    }

    protected override void OnCreate() => Prepare();

    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        // Both values were stored by Measure. Cell size and lanes may change with them, so all
        // rows are retired and bound anew.
        if (Ready && (View.Size != _viewSize || ThumbRoom != _thumbRoom))
        {
            Measure();
            Lines();
            Retire(0, int.MaxValue);
            Arrange();
        }
    }

    /// <summary>True if a row begins above the middle of the view.</summary>
    protected bool IsInUpperHalf(int at) => _starts[at / _lanes] < Scrolled + ViewLength / 2;

    /// <summary>Inserts empty rows, or removes rows if <paramref name="count"/> is negative. The rows behind them keep their content.</summary>
    private protected void Change(int at, int count)
    {
        // Expects one lane, since it uses row indexes as line indexes, and a range that lies
        // within Count.
        Prepare();
        base.StopMoving();
        EndTravel();
        float from = Scrolled;
        float before = at < _starts.Count ? _starts[at] : ContentLength;
        // The removed length including gaps, from the start of the first removed row to the start
        // of the row behind them, or to the end of the content.
        float gone = count < 0 ? (at - count < _starts.Count ? _starts[at - count] : ContentLength) - before : 0;
        if (count > 0)
        {
            _sizes.InsertRange(at, Enumerable.Repeat(_usual, count));
        }
        else
        {
            // Must come before the indexes are shifted. When two rows are removed at 3, rows 3 and
            // 4 are retired here and row 5 becomes 3 below without being bound again.
            Retire(at, at - count);
            _sizes.RemoveRange(at, -count);
        }
        Count += count;
        foreach (R row in _shown)
        {
            row.At += row.At >= at ? count : 0;
        }
        Lines();
        if (gone > 0 && before + gone <= from)
        {
            Scroll(from - gone); // what is in view keeps its place
        }
        Arrange();
    }

    /// <summary>
    /// With keepEnd the scroll position moves by the growth, so what lies behind the line stays in
    /// place: from 40 to 100 at position 200 scrolls to 260.
    /// </summary>
    private protected void Resize(int line, float size, bool keepEnd)
    {
        float grown = size - _sizes[line];
        _sizes[line] = size;
        Starts();
        Scroll(Math.Max(0, Scrolled + (keepEnd ? grown : 0)));
        Arrange();
    }

    private void Prepare()
    {
        if (Ready)
        {
            return;
        }
        Ready = true;
        // A layout group on the content only supplies its settings. It is then set idle, because
        // Stand places the rows.
        if (Content.Node.Get<LayoutGroup>() is { } group)
        {
            Settings.Gap = group.Gap;
            Settings.Padding = group.Padding;
            if (group.Kind == Arrangement.Grid)
            {
                Settings.Columns = group.Columns;
            }
            group.Idle = true;
        }
        // Ties the content to the edge where scrolling begins and stretches it across the view.
        // The anchors coincide along the axis, so ExtraSize alone gives the length there.
        Content.SetAnchors(Axis == 1 ? new Vector2(0, 1) : Vector2.Zero, Axis == 1 ? Vector2.One : new Vector2(0, 1));
        Content.Pivot = new Vector2(0, 1);
        Content.Wide = Length.Own;
        Content.High = Length.Own;
        if (Settings.Row != null)
        {
            Settings.Row.ActiveSelf = false;
        }
    }

    /// <summary>Measures the usual size of a row.</summary>
    private void Measure()
    {
        View.LayoutNow();
        (_viewSize, _thumbRoom) = (View.Size, ThumbRoom);
        int across = 1 - Axis;
        float room = Math.Max(1, _viewSize[across] - Settings.Padding.Sum[across]);
        UIBox? row = Settings.Row.Alive()?.Get<UIBox>();
        float cell = row == null ? room : LayoutPass.Natural(row, across, room);
        _lanes = Math.Max(1, LanesFor(room, cell));
        // Several cells keep their natural size unless an equal share is smaller. With room 500
        // and gap 10, three cells of 120 stay at 120, as the share is 160; five would shrink to
        // 92.
        _cell = _lanes == 1 ? room - _thumbRoom : Math.Min(cell > 0 ? cell : room, (room - (_lanes - 1) * Settings.Gap) / _lanes);
        _usual = row == null ? 0 : LayoutPass.Natural(row, Axis, _cell);
        _usual = _usual > 0 ? _usual : 40;
    }

    private void Lines()
    {
        // Rounds up, so a last line that is only partly filled counts too: 10 rows in 3 lanes need
        // 4 lines.
        int lines = (Count + _lanes - 1) / _lanes;
        if (_sizes.Count > lines)
        {
            _sizes.RemoveRange(lines, _sizes.Count - lines);
        }
        while (_sizes.Count < lines)
        {
            _sizes.Add(_usual);
        }
        if (lines > 0)
        {
            // Runs when the number of lines is final and before Starts, so that sizes set here
            // enter the positions.
            CollectAll();
        }
        Starts();
    }

    private void Starts()
    {
        float at = Axis == 1 ? Settings.Padding.Top : Settings.Padding.Left;
        _starts.Clear();
        foreach (float size in _sizes)
        {
            _starts.Add(at);
            at += size + Settings.Gap;
        }
        // The loop adds a gap after the last line too, which is taken off again. Sizes 40 and 60,
        // gap 5 and padding 8 at both ends give starts 8 and 53 and a length of 121.
        ContentLength = at - (_sizes.Count > 0 ? Settings.Gap : 0) + (Axis == 1 ? Settings.Padding.Bottom : Settings.Padding.Right);
        Content.ExtraSize = Axis == 1 ? Content.ExtraSize with { Y = ContentLength } : new Vector2(ContentLength, 0);
    }

    private void Arrange()
    {
        // Shorter content may leave the scroll position past its end. Shown rows need an index
        // below Count here, because Stand looks up their line.
        float end = Math.Max(0, ContentLength - ViewLength);
        if (Scrolled > end)
        {
            Scroll(end);
        }
        foreach (R row in _shown)
        {
            Stand(row);
        }
        Show();
    }

    private void Show()
    {
        if (_showing || !Ready || ViewLength <= 0)
        {
            return;
        }
        _showing = true; // filling a row may change its size, which would call this method again
        try
        {
            int first = LineAt(Scrolled) * _lanes;
            int end = Count == 0 ? 0 : Math.Min(Count, (LineAt(Scrolled + ViewLength) + 1) * _lanes);
            Retire(0, first);
            Retire(end, int.MaxValue);
            for (int at = first; at < end && at < Count; at++)
            {
                if (VisibleRow(at) is null)
                {
                    R row = _spare.TryPop(out R? spare) ? spare : MakeRow(at);
                    row.At = at;
                    // Listed before it is bound, so that a resize during binding also places this
                    // row.
                    _shown.Add(row);
                    row.Root.ActiveSelf = true;
                    Stand(row);
                    Bind(row);
                }
            }
        }
        finally
        {
            // Reset even if making a row throws; otherwise no later call would show anything.
            _showing = false;
        }
    }

    private void Bind(R row)
    {
        // An error in one row is logged, and the others are still filled.
        try
        {
            BindRow(row);
        }
        catch (Exception error)
        {
            EngineLog.Error($"{this}, row {row.At}", error);
        }
    }

    private void Stand(R row)
    {
        UIBox box = row.Root.Get<UIBox>()!;
        int line = row.At / _lanes;
        float along = _starts[line];
        float across = (Axis == 1 ? Settings.Padding.Left : Settings.Padding.Top) + row.At % _lanes * (_cell + Settings.Gap);
        box.SetAnchors(new Vector2(0, 1), new Vector2(0, 1));
        box.Pivot = new Vector2(0, 1);
        box.Wide = Length.Own;
        box.High = Length.Own;
        box.Offset = Axis == 1 ? new Vector2(across, -along) : new Vector2(along, -across);
        box.ExtraSize = Axis == 1 ? new Vector2(_cell, _sizes[line]) : new Vector2(_sizes[line], _cell);
    }

    private void Retire(int from, int to)
    {
        // Takes rows from index from up to, but not including, to. Runs backwards so that RemoveAt
        // doesn't make it skip a row.
        for (int i = _shown.Count - 1; i >= 0; i--)
        {
            R row = _shown[i];
            if (row.At >= from && row.At < to)
            {
                _shown.RemoveAt(i);
                row.Root.ActiveSelf = false;
                _spare.Push(row);
            }
        }
    }

    private int LineAt(float place)
    {
        int found = _starts.BinarySearch(place);
        return Math.Max(0, found >= 0 ? found : ~found - 1);
    }

    /// <summary>
    /// Doesn't limit the target; callers do that.
    /// </summary>
    private void Scroll(float to) => MoveContent(Axis == 1 ? Content.Offset with { Y = to } : Content.Offset with { X = -to });

    private void EndTravel()
    {
        if (_travel != null)
        {
            Destroy(_travel);
            _travel = null;
        }
    }
}
