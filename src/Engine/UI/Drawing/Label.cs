namespace Tiv.Engine;

/// <summary>
/// A coloured strip behind some characters of a text. Its lower and upper edge are measured from the baseline, for a
/// text of size 1.
/// </summary>
internal readonly record struct TextMark(int From, int To, float Low, float High, Color Color);

/// <summary>A text. Marks in it can change the colour and size of parts.</summary>
[Authored]
public class Label : Graphic
{
    internal const float UsualOutline = 3.5f;

    /// <summary>In pixels. Smaller letters can't be read.</summary>
    private const float Readable = 11;

    /// <summary>
    /// How much letters are enlarged at most to stay readable. In a very small window they would otherwise push
    /// everything else away.
    /// </summary>
    private const float MostEnlarged = 1.25f;

    /// <summary>How far letters reach below and above their baseline, as shares of the text size.</summary>
    private const float BelowLine = 0.22f, AboveLine = 0.8f;

    private readonly TextBlock _block = new();
    private string _text = "";
    private float _fontSize = 15;
    private string _font = "sans";
    private bool _bold;
    private float _outline;
    private Color _outlineColor = new(0.04f, 0.03f, 0.035f, 0.92f);
    private Vector2 _align = new(0, 0.5f);
    private float _lineHeight = 1.35f;
    private bool _wrap = true;
    private float _smallest = 1;
    private bool _rich = true;
    private TextMark _mark;
    [NotCopied] private float _brokenAt;
    [NotCopied] private float _brokenSize = -1;

    public virtual string Text
    {
        get => _text;
        set
        {
            if (_text != value)
            {
                _text = value ?? "";
                Reflow();
            }
        }
    }

    public float FontSize { get => _fontSize; set => Set(ref _fontSize, value); }
    public string Font { get => _font; set => Set(ref _font, value); }
    public bool Bold { get => _bold; set => Set(ref _bold, value); }

    /// <summary>The width of the outline in units; 0 for none.</summary>
    public float Outline { get => _outline; set => Set(ref _outline, value); }

    /// <summary>Where the text stands in its box: 0 is left or bottom, 1 right or top.</summary>
    public Vector2 Align { get => _align; set => Set(ref _align, value); }
    public float LineHeight { get => _lineHeight; set => Set(ref _lineHeight, value); }

    /// <summary>Whether the text may be broken into lines. Without this it stays on one line and becomes smaller if it has to.</summary>
    public bool Wrap { get => _wrap; set => Set(ref _wrap, value); }

    /// <summary>To which share of its size the text may shrink if it doesn't fit.</summary>
    public float Smallest { get => _smallest; set => Set(ref _smallest, value); }

    /// <summary>Whether marks are obeyed. Off for text written by players, in which "&lt;b&gt;" has no special meaning.</summary>
    public bool Rich { get => _rich; set => Set(ref _rich, value); }

    /// <summary>The coloured strip behind a part of the text.</summary>
    internal TextMark Mark { get => _mark; set => Set(ref _mark, value); }

    /// <summary>Whether the text is shown. It isn't until all of its letters have been painted.</summary>
    public bool IsWritten => !IsMissing;

    /// <summary>The text without marks.</summary>
    public string Plain => Shown.Plain;

    /// <summary>The text as it stands in its box, broken into lines and shrunk if necessary.</summary>
    internal TextBlock Shown => Flow(Box.Size.X);

    /// <summary>The space that the text takes up if nothing limits it.</summary>
    public Vector2 Preferred => Break(float.PositiveInfinity, Written).Size;

    internal override float PreferredWidth => MathF.Ceiling(Preferred.X);
    internal override float LeastWidth => MathF.Ceiling(Break(float.PositiveInfinity, Written).LongestWord * LeastShare);

    private float LeastSize => Math.Min(Readable / (Node?.Canvas.Alive()?.Scale ?? 1), _fontSize * MostEnlarged);
    private float Written => Math.Max(_fontSize, LeastSize);
    private float LeastShare => Math.Clamp(LeastSize / Written, _smallest, 1);

    /// <summary>The height that the text needs. The present height doesn't limit it, because the box follows the text.</summary>
    internal override float PreferredHeight(float width) => Flow(width, float.PositiveInfinity).Size.Y;

    /// <summary>Where a character stands, measured from the pivot of the box; for carets.</summary>
    internal Vector2 Place(int index)
    {
        TextBlock block = Shown;
        foreach (TextBlock.Placed glyph in block.Glyphs)
        {
            if (glyph.Index >= index)
            {
                TextBlock.Line line = block.Lines[glyph.Line];
                return Corner(block) + new Vector2((Box.Size.X - line.Width) * _align.X + glyph.X, -line.Baseline);
            }
        }
        return Corner(block);
    }

    /// <summary>The index at which a caret is placed when a point is clicked, measured from the pivot of the box.</summary>
    internal int IndexAt(Vector2 point)
    {
        TextBlock block = Shown;
        Vector2 from = Corner(block);
        int row = (int)Math.Clamp((from.Y - point.Y) / block.Size.Y * block.Lines.Count, 0, block.Lines.Count - 1);
        TextBlock.Line line = block.Lines[row];
        float x = point.X - from.X - (Box.Size.X - line.Width) * _align.X;
        int at = line.Start;
        while (at < line.End - 1 && x > (block.Glyphs[at].X + block.Glyphs[at + 1].X) / 2)
        {
            at++;
        }
        return block.Glyphs[at].Index;
    }

    /// <summary>
    /// The lower and upper edge of the line of letters that crosses a height, measured from the pivot of the box. Null
    /// between two lines.
    /// </summary>
    internal (float Low, float High)? LineAt(float height)
    {
        TextBlock block = Shown;
        float line = block.Size.Y / Math.Max(1, block.Lines.Count);
        float free = line * (1 - 1 / Math.Max(1, _lineHeight)) / 2;
        float top = Corner(block).Y;
        int row = (int)MathF.Floor((top - height) / line);
        (float low, float high) = (top - (row + 1) * line + free, top - row * line - free);
        return _text.Length > 0 && row >= 0 && row < block.Lines.Count && height > low && height < high ? (low, high) : null;
    }

    /// <summary>The area of the letters, measured from the pivot of the box.</summary>
    public (Vector2 Min, Vector2 Max) Letters
    {
        get
        {
            TextBlock block = Shown;
            Vector2 corner = Corner(block) + new Vector2((Box.Size.X - block.Size.X) * _align.X, 0);
            return (corner - new Vector2(0, block.Size.Y), corner + new Vector2(block.Size.X, 0));
        }
    }

    /// <summary>The area in which the letters of one line are painted, without the space around them.</summary>
    internal (Vector2 Min, Vector2 Max) Ink(int line)
    {
        TextBlock block = Shown;
        TextBlock.Line row = block.Lines[line];
        float size = 0;
        for (int i = row.Start; i < row.End; i++)
        {
            size = Math.Max(size, block.Glyphs[i].Size);
        }
        Vector2 from = Corner(block) + new Vector2((Box.Size.X - row.Width) * _align.X, -row.Baseline);
        return (from - new Vector2(0, size * BelowLine), from + new Vector2(row.Width, size * AboveLine));
    }

    /// <summary>The area in which the letters of all lines are painted.</summary>
    internal (Vector2 Min, Vector2 Max) Ink()
    {
        (Vector2 min, Vector2 max) = Ink(0);
        for (int line = 1; line < Shown.Lines.Count; line++)
        {
            (Vector2 from, Vector2 to) = Ink(line);
            (min, max) = (Vector2.Min(min, from), Vector2.Max(max, to));
        }
        return (min, max);
    }

    protected override void Draw(DrawList list)
    {
        TextBlock block = Shown;
        float scale = list.Scale;
        Vector2 corner = Corner(block);
        DrawMark(list, block, corner);
        Color outline = _outlineColor with { A = _outlineColor.A * Color.A * Tint.A };
        if ((_outline > 0 && !Pass(_outline * scale, outline, own: false)) || !Pass(0, Color * Tint, own: true))
        {
            list.Await();
            Glyphs.Await(this);
        }

        bool Pass(float outline, Color color, bool own)
        {
            foreach (TextBlock.Placed placed in block.Glyphs)
            {
                if (placed.Size == 0)
                {
                    continue;
                }
                TextBlock.Line line = block.Lines[placed.Line];
                Vector2 pen = (corner + new Vector2((Box.Size.X - line.Width) * _align.X + placed.X, -line.Baseline)) * scale;
                int quarters = (int)MathF.Round(pen.X * 4);
                int whole = (int)MathF.Floor(quarters / 4f);
                if (Glyphs.Get(placed.Face, placed.Glyph, placed.Size * scale, outline, quarters - whole * 4) is not { } glyph)
                {
                    return false;
                }
                if (glyph.Part == null)
                {
                    continue;
                }
                Vector2 min = (new Vector2(whole, MathF.Round(pen.Y)) + glyph.Corner) / scale;
                Color ink = own && placed.Color is { } mark ? mark * Tint with { A = Color.A * Tint.A } : color;
                list.Add(glyph.Part, min, min + new Vector2(glyph.Part.Width, glyph.Part.Height) / scale, ink);
            }
            return true;
        }
    }

    private void DrawMark(DrawList list, TextBlock block, Vector2 corner)
    {
        foreach (TextBlock.Line line in block.Lines)
        {
            int from = line.Start;
            while (from < line.End && block.Glyphs[from].Index < _mark.From)
            {
                from++;
            }
            int to = from;
            while (to < line.End && block.Glyphs[to].Index < _mark.To)
            {
                to++;
            }
            if (to > from)
            {
                Vector2 start = corner + new Vector2((Box.Size.X - line.Width) * _align.X, -line.Baseline);
                float right = to < line.End ? block.Glyphs[to].X : line.Width;
                list.Fill(start + new Vector2(block.Glyphs[from].X, _mark.Low * _fontSize),
                    start + new Vector2(right, _mark.High * _fontSize), _mark.Color);
            }
        }
    }

    private Vector2 Corner(TextBlock block) => new(Box.Min.X, Box.Max.Y - (Box.Size.Y - block.Size.Y) * (1 - _align.Y));

    private TextBlock Flow(float width) => Flow(width, Box.Size.Y);

    private TextBlock Flow(float width, float height)
    {
        float limit = _wrap ? Math.Max(width, 1) : float.PositiveInfinity;
        float size = Written;
        TextBlock block = Break(limit, size);
        if (_smallest < 1
            && new Vector2(Box.Size.X, height) is { X: > 0, Y: > 0 } room
            && (block.Size.X > room.X + 0.5f || block.Size.Y > room.Y + 0.5f))
        {
            size *= Math.Max(LeastShare, Math.Min(room.X / block.Size.X, room.Y / block.Size.Y));
            block = Break(limit, size);
            if (!_wrap && block.Size.X > room.X + 0.5f && Break(Math.Max(room.X, block.LongestWord), size).Size.Y > room.Y + 0.5f)
            {
                block = Break(limit, size); // one line that is too long is better than lines that overlap
            }
        }
        return block;
    }

    /// <summary>Breaks the text into lines. The earlier result is kept if another width gives the same lines.</summary>
    private TextBlock Break(float width, float size)
    {
        bool holds = _brokenAt == width || (width >= _block.Size.X && (width < _brokenAt || _block.Lines.Count == 1));
        if (_brokenSize != size || !holds)
        {
            _block.Set(_text, _font, new TextLook(size, _bold, null), width, _lineHeight, _rich);
            (_brokenAt, _brokenSize) = (width, size);
        }
        return _block;
    }

    private void Set<T>(ref T field, T value)
    {
        if (!EqualityComparer<T>.Default.Equals(field, value))
        {
            field = value;
            Reflow();
        }
    }

    private void Reflow()
    {
        _brokenSize = -1;
        Rebuild();
        if (Node?.Get<UIBox>() is not { SizeIsGiven: true })
        {
            Node?.Canvas?.Relayout();
        }
    }
}
