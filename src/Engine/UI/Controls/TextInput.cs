using System.Globalization;

namespace Tiv.Engine;

/// <summary>A field in which the player writes text, also with an input method of the system.</summary>
public partial class TextInput : Control
{
    /// <summary>The space between the field's edge and its text.</summary>
    internal const float Side = 10;
    private const float Gap = 6;
    private const float Descent = 0.4f;
    private static readonly Vector2 s_caretSize = new(2, 1.5f);

    private static TextInput? s_focused;
    [Authored] private string _value = "";
    private string _composed = "";
    private int _composedCaret;
    private int _caret;
    private int _anchor;
    private bool _selecting;

    static TextInput() => Loop.Restarted += static () => s_focused = null;

    /// <summary>The greatest number of characters; 0 if there is no limit.</summary>
    public int Limit { get; set; }

    /// <summary>Shows dots in place of the text, and never copies it to the clipboard.</summary>
    public bool Secret { get; set; }

    /// <summary>Whether the text may have several lines. Enter then starts a new line.</summary>
    public bool Lines { get; set; }

    /// <summary>Whether only digits can be typed.</summary>
    public bool Digits { get; set; }
    public Label? Shown { get; set; }
    public Label? Placeholder { get; set; }
    public UIBox? CaretMark { get; set; }

    /// <summary>Shows how much of the limit is used once little is left, so that players see why they can't go on typing.</summary>
    public Label? Count { get; set; }

    /// <summary>The colour behind selected text.</summary>
    public Color MarkColor { get; set; } = new(0.2f, 0.4f, 0.35f);

    /// <summary>The pictures of the field while it has the focus.</summary>
    public ControlFaces? FocusFaces { get; set; }
    public Signal<string> Changed { get; } = new();

    /// <summary>Raised when the player presses enter or leaves the field.</summary>
    public Signal<string> Ended { get; } = new();

    /// <summary>Raised when the player presses enter.</summary>
    public Signal<string> Submitted { get; } = new();
    public override bool Quick => true;

    /// <summary>Whether any text field has the focus and receives the keys.</summary>
    public static bool HasKeyboard => s_focused.Alive() != null;

    public bool Focused => ReferenceEquals(s_focused, this);

    protected override ControlFaces? ShownFaces => Focused && FocusFaces != null ? FocusFaces : Faces;

    /// <summary>The text together with what is still being composed. Lists that are filtered while the player types use it.</summary>
    public string Written => _value[.._caret] + _composed + _value[_caret..];

    public string Value
    {
        get => _value;
        set
        {
            value = Fit(value);
            if (value != _value)
            {
                _before.Clear();
                Put(value, value.Length);
            }
        }
    }

    public void Focus()
    {
        if (Focused || !Usable)
        {
            return;
        }
        s_focused.Alive()?.Leave();
        s_focused = this;
        _caret = _anchor = _value.Length;
        ShowText();
        Refresh(instant: false);
    }

    /// <summary>Selects the whole text, so that the next letter replaces it.</summary>
    public void SelectAll()
    {
        (_anchor, _caret) = (0, _value.Length);
        ShowText();
    }

    public void Leave()
    {
        if (Focused)
        {
            FinishComposing();
            s_focused = null;
            _selecting = false;
            TextEntry.Area?.Invoke(null, default);
            Input.LetGo(); // forgets keys that wrote text, and keys whose release only the input method has noticed
            ShowText();
            Refresh(instant: false);
            Ended.Raise(_value);
        }
    }

    public override void OnPointer(PointerKind kind, PointerEvent pointer)
    {
        base.OnPointer(kind, pointer);
        switch (kind)
        {
            case PointerKind.Down when pointer.Id == 0 && Usable:
                Focus();
                Press();
                break;
            case PointerKind.Up:
                _selecting = false;
                break;
            case PointerKind.Click: // not earlier, because the finger may have come to scroll
                Focus();
                break;
            case PointerKind.DragBegin or PointerKind.DragStep or PointerKind.DragEnd when pointer.Id == 0 && Focused:
                pointer.Passed = false; // dragging selects text, so lists around the field must not scroll
                break;
        }
    }

    internal static void PressedOutside(Node? pressed)
    {
        if (s_focused == null)
        {
            return;
        }
        for (Node? node = pressed; node != null; node = node.Parent)
        {
            if (ReferenceEquals(node, s_focused.Node))
            {
                return;
            }
        }
        s_focused.Leave();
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
        if (_selecting && IndexAt(Input.Pointer) is var at && at != _caret)
        {
            MoveTo(at, select: true);
        }
        if (CaretMark != null)
        {
            CaretMark.Node.ActiveSelf = Clock.RealNow % 1 < 0.55;
        }
    }

    /// <summary>Puts the caret under the mouse. A double click selects the word, a triple click the whole text.</summary>
    private void Press()
    {
        InputEvent pressed = Input.Events.Last(static happened => happened is { Kind: InputKind.TouchDown, Id: 0 });
        FinishComposing();
        _selecting = pressed.Clicks < 2;
        int place = IndexAt(pressed.Position);
        (_anchor, _caret) = pressed.Clicks switch
        {
            < 2 => (pressed.Shift ? _anchor : place, place),
            2 => (WordBefore(After(place)), WordEnd(place)),
            _ => (0, _value.Length),
        };
        ShowText();
    }

    private int IndexAt(Vector2 screen) =>
        Shown != null && Shown.Box.ToLocal(screen, out Vector2 local) ? Math.Min(Start(Shown.IndexAt(local)), _value.Length) : _caret;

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
        ShowCount();
        string text = Written;
        Shown.Rich = false;
        Shown.Text = Secret ? new string('•', text.Length) : text;
        Shown.Mark = !Focused ? default
            : _composed.Length > 0 ? new TextMark(_caret, _caret + _composed.Length, -0.22f, -0.12f, Shown.Color)
            : new TextMark(Math.Min(_caret, _anchor), Math.Max(_caret, _anchor), -0.3f, 1.1f, MarkColor);
        ShowCaret(text.Length);
    }

    private void ShowCount()
    {
        if (Count == null)
        {
            return;
        }
        Count.Node.ActiveSelf = Focused && Limit > 0 && Limit - _value.Length <= Math.Max(2, Limit / 5);
        Count.Text = string.Create(CultureInfo.InvariantCulture, $"{_value.Length}/{Limit}");
        float room = Count.Node.ActiveSelf && !Lines ? Count.Preferred.X + Gap : 0;
        UIBox view = Shown!.Node.Parent!.Get<UIBox>()!;
        view.ExtraSize = new Vector2(-2 * Side - room, 0);
        view.Offset = new Vector2(-room / 2, 0);
    }

    private void ShowCaret(int length)
    {
        if (!Focused || CaretMark == null || Shown == null)
        {
            Shown?.Box.Slide(default);
            return;
        }
        Node.Canvas.Alive()?.LayoutNow();
        Vector2 at = Shown.Place(_caret + _composedCaret);
        float up = Lines ? at.Y + Shown.FontSize * 0.35f - (Shown.Box.Min.Y + Shown.Box.Max.Y) / 2 : CaretMark.Offset.Y;
        CaretMark.Offset = new Vector2(at.X - Shown.Box.Min.X, up);
        Shown.Box.Slide(new Vector2(Shift(at.X, Shown.Place(length).X), 0));
        Canvas canvas = Node.Canvas!;
        Vector2 corner = canvas.ToScreen(Vector2.Transform(at - new Vector2(0, Descent * Shown.FontSize), Shown.Node.ToWorld));
        TextEntry.Area?.Invoke(corner, s_caretSize with { Y = s_caretSize.Y * Shown.FontSize } * canvas.Scale);
    }

    /// <summary>How far a text that is longer than its field has to move to keep the caret visible.</summary>
    private float Shift(float caret, float end)
    {
        UIBox view = Shown!.Box;
        return Lines || end <= view.Max.X ? 0
            : Math.Max(Math.Clamp(view.Offset.X, view.Min.X - caret, view.Max.X - s_caretSize.X - caret), view.Max.X - s_caretSize.X - end);
    }
}
