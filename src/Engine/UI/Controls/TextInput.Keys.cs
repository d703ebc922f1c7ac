using System.Globalization;

namespace Tiv.Engine;

/// <summary>Handles the keys for the text.</summary>
public partial class TextInput
{
    /// <summary>How many characters are pasted at most. Nobody writes more, but a clipboard may hold any amount.</summary>
    private const int LongestPaste = 10000;

    /// <summary>Earlier texts for undoing: one for each word typed and for each other change.</summary>
    private readonly Stack<(string Value, int Caret)> _before = [];

    /// <summary>Where the next letter would continue the same word; -1 if it starts a new step for undoing.</summary>
    private int _wordEnd = -1;

    /// <summary>Passes all input of the frame to the focused field. A key may move the focus, and then the next field gets the rest.</summary>
    internal static void HearAll()
    {
        for (int i = 0; i < Input.Events.Count; i++)
        {
            s_focused.Alive()?.Hear(Input.Events[i]);
        }
    }

    private void Hear(in InputEvent happened)
    {
        switch (happened.Kind)
        {
            case InputKind.Text:
                Compose("", 0);
                Write(happened.Text ?? "");
                break;
            case InputKind.Composition:
                Compose(happened.Text ?? "", happened.Caret);
                break;
            case InputKind.KeyDown when _composed.Length > 0:
                Input.TakeForText(happened.Key); // the key is meant for the input method
                break;
            case InputKind.KeyDown:
                PressKey(happened);
                break;
            case InputKind.Away:
                FinishComposing();
                break;
        }
    }

    private void Compose(string text, int caret)
    {
        if (text.Length > 0 && _caret != _anchor)
        {
            Write(""); // the composed text replaces the selection
        }
        (_composed, _composedCaret) = (text, Math.Clamp(caret, 0, text.Length));
        ShowText();
        Redraw.Ask();
    }

    /// <summary>Takes over text that is still being composed. Input methods would drop it when the player leaves the field or the window.</summary>
    private void FinishComposing()
    {
        string text = _composed;
        if (text.Length > 0)
        {
            Compose("", 0);
            TextEntry.Area?.Invoke(null, default); // otherwise the input method would send it again with the next key
            Write(text);
        }
    }

    private void PressKey(in InputEvent pressed)
    {
        if (pressed.Control && Shortcut(pressed.Letter))
        {
            return;
        }
        bool select = pressed.Shift;
        switch (pressed.Key)
        {
            case Key.Escape:
                if (_value.Length > 0) // in an empty field there is nothing to keep, so Escape acts on the window around it
                {
                    Input.TakeForText(pressed.Key);
                }
                Leave();
                break;
            case Key.Tab:
                Input.TakeForText(pressed.Key);
                Next(back: pressed.Shift)?.Focus();
                break;
            case Key.Enter when Lines:
                Input.TakeForText(pressed.Key);
                Write("\n");
                break;
            case Key.Enter:
                Input.TakeForText(pressed.Key);
                Leave();
                Submitted.Raise(_value);
                break;
            case Key.Backspace or Key.Delete:
                if (_caret == _anchor)
                {
                    _anchor = pressed.Key == Key.Delete
                        ? pressed.Control ? WordAfter(_caret) : After(_caret)
                        : pressed.Control ? WordBefore(_caret) : Before(_caret);
                }
                Write("");
                break;
            case Key.Left when _caret != _anchor && !select && !pressed.Control: MoveTo(Math.Min(_caret, _anchor), select); break;
            case Key.Right when _caret != _anchor && !select && !pressed.Control: MoveTo(Math.Max(_caret, _anchor), select); break;
            case Key.Left: MoveTo(pressed.Control ? WordBefore(_caret) : Before(_caret), select); break;
            case Key.Right: MoveTo(pressed.Control ? WordAfter(_caret) : After(_caret), select); break;
            case Key.Up when Lines: MoveTo(LineAway(1), select); break;
            case Key.Down when Lines: MoveTo(LineAway(-1), select); break;
            case Key.Home: MoveTo(pressed.Control ? 0 : _value.AsSpan(0, _caret).LastIndexOf('\n') + 1, select); break;
            case Key.End: MoveTo(!pressed.Control && _value.IndexOf('\n', _caret) is >= 0 and var end ? end : _value.Length, select); break;
        }
    }

    private bool Shortcut(Key letter)
    {
        switch (letter)
        {
            case Key.A:
                SelectAll();
                return true;
            case Key.C or Key.X when _caret != _anchor && !Secret:
                App.Clipboard = RichText.Unquote(_value[Math.Min(_caret, _anchor)..Math.Max(_caret, _anchor)]);
                if (letter == Key.X)
                {
                    Write("");
                }
                return true;
            case Key.V:
                Write(Cut(App.Clipboard, LongestPaste).ReplaceLineEndings(Lines ? "\n" : " ").Replace('\t', ' '));
                return true;
            case Key.Z:
                if (_before.TryPop(out (string Value, int Caret) last))
                {
                    _wordEnd = -1;
                    Put(last.Value, last.Caret);
                }
                return true;
            default:
                return false;
        }
    }

    /// <summary>The next or the previous field that could also be reached with the mouse.</summary>
    private TextInput? Next(bool back)
    {
        TextInput[] fields = [.. Node.Canvas!.Node.ActiveBelow<TextInput>()
            .Where(static field => field.Usable && UIPointers.IsOnTop(field.Node, field.Node.Get<UIBox>()!.ScreenMiddle))];
        int at = Array.IndexOf(fields, this);
        return at < 0 ? null : fields[(at + (back ? fields.Length - 1 : 1)) % fields.Length];
    }

    private void MoveTo(int place, bool select)
    {
        _caret = place;
        _anchor = select ? _anchor : place;
        ShowText();
    }

    /// <summary>Replaces the selection with text.</summary>
    private void Write(string text)
    {
        text = string.Concat(text.Where(c => Digits ? char.IsAsciiDigit(c) : !char.IsControl(c) || (Lines && c == '\n')));
        int from = Math.Min(_caret, _anchor);
        int to = Math.Max(_caret, _anchor);
        int room = Limit > 0 ? Limit - (_value.Length - (to - from)) : text.Length;
        text = Cut(text, Math.Max(0, room));
        string value = _value[..from] + text + _value[to..];
        if (value != _value)
        {
            if (_before.Count == 0 || from != to || from != _wordEnd || string.IsNullOrWhiteSpace(text))
            {
                _before.Push((_value, _caret));
            }
            _wordEnd = text.Length == 1 ? from + 1 : -1;
        }
        Put(value, from + text.Length);
    }

    private void Put(string value, int caret)
    {
        _caret = _anchor = caret;
        bool changed = value != _value;
        _value = value;
        ShowText();
        if (changed)
        {
            Changed.Raise(value);
        }
    }

    private string Fit(string text) => Limit > 0 ? Cut(text, Limit) : text;

    /// <summary>Shortens a text without splitting a character.</summary>
    private static string Cut(string text, int length) =>
        text.Length <= length ? text : text[..(length > 0 && char.IsHighSurrogate(text[length - 1]) ? length - 1 : length)];

    private int Start(int at) =>
        at >= _value.Length ? _value.Length : StringInfo.ParseCombiningCharacters(_value).Last(start => start <= at);
    private int Before(int at) => at == 0 ? 0 : Start(at - 1);
    private int After(int at) => at >= _value.Length ? _value.Length : at + StringInfo.GetNextTextElementLength(_value, at);

    private int WordBefore(int at)
    {
        while (at > 0 && char.IsWhiteSpace(_value[at - 1]))
        {
            at--;
        }
        while (at > 0 && !char.IsWhiteSpace(_value[at - 1]))
        {
            at--;
        }
        return at;
    }

    private int WordEnd(int at)
    {
        while (at < _value.Length && !char.IsWhiteSpace(_value[at]))
        {
            at++;
        }
        return at;
    }

    private int WordAfter(int at)
    {
        at = WordEnd(at);
        while (at < _value.Length && char.IsWhiteSpace(_value[at]))
        {
            at++;
        }
        return at;
    }

    private int LineAway(int up) => Shown == null ? _caret
        : Math.Min(Start(Shown.IndexAt(Shown.Place(_caret) + new Vector2(0, up * Shown.FontSize * Shown.LineHeight))), _value.Length);
}
