using System.Globalization;

namespace Tiv.Engine;

/// <summary>A text that the player writes, with the help of the system's input method.</summary>
public class TextInput : Control
{
    /// <summary>Of a letter above the line it stands on.</summary>
    private const float Middle = 0.35f;

    private static TextInput? _focused;
    [Authored] private string _value = "";
    private string _composed = "";
    private int _caret;
    private int _anchor;

    static TextInput() => Loop.Restarted += static () => _focused = null;

    /// <summary>Of characters; 0 for none.</summary>
    public int Limit { get; set; }

    /// <summary>Shows dots instead of the text.</summary>
    public bool Secret { get; set; }

    /// <summary>The text may have several lines; enter begins another.</summary>
    public bool Lines { get; set; }

    /// <summary>Only digits are taken.</summary>
    public bool Digits { get; set; }
    public Label? Shown { get; set; }
    public Label? Placeholder { get; set; }
    public UIBox? CaretMark { get; set; }

    /// <summary>Pictures while the player writes here.</summary>
    public ControlFaces? FocusFaces { get; set; }
    public Signal<string> Changed { get; } = new();

    /// <summary>The player pressed enter or went elsewhere.</summary>
    public Signal<string> Ended { get; } = new();

    /// <summary>The player pressed enter.</summary>
    public Signal<string> Submitted { get; } = new();
    public bool Focused => ReferenceEquals(_focused, this);

    protected override ControlFaces? ShownFaces => Focused && FocusFaces != null ? FocusFaces : Faces;

    public string Value
    {
        get => _value;
        set
        {
            value = Fit(value);
            if (value != _value)
            {
                _value = value;
                _caret = _anchor = value.Length;
                ShowText();
                Changed.Raise(value);
            }
        }
    }

    public void Focus()
    {
        if (Focused || !Usable)
        {
            return;
        }
        _focused.Alive()?.Leave();
        _focused = this;
        _caret = _anchor = _value.Length;
        ShowText();
        Refresh(instant: false);
    }

    public void Leave()
    {
        if (Focused)
        {
            _focused = null;
            _composed = "";
            TextEntry.Area?.Invoke(null, default);
            ShowText();
            Refresh(instant: false);
            Ended.Raise(_value);
        }
    }

    public override void OnPointer(PointerKind kind, PointerEvent pointer)
    {
        base.OnPointer(kind, pointer);
        if (kind == PointerKind.Click)
        {
            Focus();
        }
    }

    internal static void PressedOutside(Node? pressed)
    {
        if (_focused == null)
        {
            return;
        }
        for (Node? node = pressed; node != null; node = node.Parent)
        {
            if (ReferenceEquals(node, _focused.Node))
            {
                return;
            }
        }
        _focused.Leave();
    }

    protected override void OnShown()
    {
        base.OnShown();
        ShowText();
    }

    protected override void OnHidden()
    {
        base.OnHidden();
        Leave();
    }

    protected override void OnFrame()
    {
        if (!Focused)
        {
            return;
        }
        foreach (InputEvent happened in Input.Events)
        {
            switch (happened.Kind)
            {
                case InputKind.Text:
                    _composed = "";
                    Write(happened.Text ?? "");
                    break;
                case InputKind.Composition:
                    _composed = happened.Text ?? "";
                    ShowText();
                    break;
                case InputKind.KeyDown when _composed.Length == 0:
                    Press(happened.Key);
                    break;
            }
        }
        if (CaretMark != null)
        {
            CaretMark.Node.ActiveSelf = Clock.RealNow % 1 < 0.55;
        }
    }

    private void Press(Key key)
    {
        bool command = Input.Held(Key.Control) || Input.Held(Key.Command);
        switch (key)
        {
            case Key.Enter when Lines:
                Write("\n");
                break;
            case Key.Enter:
                Leave();
                Submitted.Raise(_value);
                break;
            case Key.Backspace when _caret != _anchor || _caret > 0:
                _anchor = _caret == _anchor ? Before(_caret) : _anchor;
                Write("");
                break;
            case Key.Delete when _caret != _anchor || _caret < _value.Length:
                _anchor = _caret == _anchor ? After(_caret) : _anchor;
                Write("");
                break;
            case Key.Left: Move(Before(_caret)); break;
            case Key.Right: Move(After(_caret)); break;
            case Key.Home: Move(0); break;
            case Key.End: Move(_value.Length); break;
            case Key.A when command: (_anchor, _caret) = (0, _value.Length); break;
            case Key.C or Key.X when command && _caret != _anchor && !Secret:
                App.Clipboard = _value[Math.Min(_caret, _anchor)..Math.Max(_caret, _anchor)];
                if (key == Key.X)
                {
                    Write("");
                }
                break;
            case Key.V when command:
                Write(App.Clipboard.ReplaceLineEndings(Lines ? "\n" : " "));
                break;
        }
    }

    private void Move(int to)
    {
        _caret = to;
        _anchor = Input.Held(Key.Shift) ? _anchor : to;
        ShowText();
    }

    /// <summary>Puts text in the place of what is selected.</summary>
    private void Write(string text)
    {
        text = string.Concat(text.Where(c => Digits ? char.IsAsciiDigit(c) : !char.IsControl(c) || (Lines && c == '\n')));
        int from = Math.Min(_caret, _anchor);
        int to = Math.Max(_caret, _anchor);
        int room = Limit > 0 ? Limit - (_value.Length - (to - from)) : text.Length;
        text = Cut(text, Math.Max(0, room));
        string value = _value[..from] + text + _value[to..];
        _caret = _anchor = from + text.Length;
        bool changed = value != _value;
        _value = value;
        ShowText();
        if (changed)
        {
            Changed.Raise(value);
        }
    }

    private string Fit(string text) => Limit > 0 ? Cut(text, Limit) : text;

    /// <summary>Never through the middle of a character.</summary>
    private static string Cut(string text, int length) =>
        text.Length <= length ? text : text[..(length > 0 && char.IsHighSurrogate(text[length - 1]) ? length - 1 : length)];

    private int Before(int at) => at == 0 ? 0 : StringInfo.ParseCombiningCharacters(_value).Last(start => start < at);
    private int After(int at) => at >= _value.Length ? _value.Length : at + StringInfo.GetNextTextElementLength(_value, at);

    private void ShowText()
    {
        if (Placeholder != null)
        {
            Placeholder.Node.ActiveSelf = _value.Length == 0 && _composed.Length == 0;
        }
        if (CaretMark != null)
        {
            CaretMark.Node.ActiveSelf = Focused;
        }
        if (Shown == null)
        {
            return;
        }
        string text = _value[.._caret] + _composed + _value[_caret..];
        Shown.Text = (Secret ? new string('•', text.Length) : text).Replace("<", "<\u200B", StringComparison.Ordinal); // the player's marks are text
        if (Focused && CaretMark != null)
        {
            Node.Canvas.Alive()?.LayoutNow();
            Vector2 at = Shown.Place(_caret + _composed.Length);
            float up = Lines ? at.Y + Shown.FontSize * Middle - (Shown.Box.Min.Y + Shown.Box.Max.Y) / 2 : CaretMark.Offset.Y;
            CaretMark.Offset = new Vector2(at.X - Shown.Box.Min.X, up);
            Canvas canvas = Node.Canvas!;
            Vector2 corner = canvas.ToScreen(Vector2.Transform(at, Shown.Node.ToWorld));
            TextEntry.Area?.Invoke(corner, new Vector2(2, Shown.FontSize * 1.4f) * canvas.Scale);
        }
    }
}
