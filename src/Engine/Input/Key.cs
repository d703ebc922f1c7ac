/*
 * Identifies the keys that input events carry and that Input tracks as down.
 */
namespace Tiv.Engine;

/// <summary>Keys, named by their place on the keyboard.</summary>
public enum Key
{
    /// <summary>
    /// Must stay first: as zero it is the value of an unset InputEvent.Letter, which then falls
    /// back to Key.
    /// </summary>
    None,
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    D0, D1, D2, D3, D4, D5, D6, D7, D8, D9,
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    Escape, Enter, Space, Tab, Backspace, Delete, Insert,
    Left, Right, Up, Down, Home, End, PageUp, PageDown,
    Shift, Control, Alt, Command,
    Minus, Equals, Comma, Period, Slash, Semicolon, Quote, Backquote, LeftBracket, RightBracket, Backslash,
}
