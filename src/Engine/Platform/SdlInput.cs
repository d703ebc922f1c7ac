using System.Runtime.InteropServices;
using SDL;

namespace Tiv.Engine;

/// <summary>Converts the events of the window into those of the engine. The left mouse button is touch 0; fingers count from 1.</summary>
internal static unsafe class SdlInput
{
    private static readonly Dictionary<SDL_Scancode, Key> s_keys = MakeKeys();
    private static readonly List<ulong> s_fingers = [];

    /// <summary>
    /// In nanoseconds. A press this soon after a release isn't from a finger: some desktops report a quick tap on a
    /// touchpad twice, and worn mouse buttons bounce.
    /// </summary>
    private const ulong Bounce = 15_000_000;

    /// <summary>In nanoseconds. A key that is really held has been reported again within this time.</summary>
    private const ulong Silence = 800_000_000;
    private static ulong s_released;
    private static ulong s_keyed;

    /// <summary>Keys that wrote text and haven't been reported as released yet.</summary>
    private static readonly HashSet<SDL_Scancode> s_writing = [];
    private static bool s_bounces;

    /// <summary>
    /// Makes the system's library forget held keys. An input method that answers late reports presses after their
    /// releases; the library then takes such a key for held, and its next press for a repetition.
    /// </summary>
    public static void ForgetKeys(bool writes)
    {
        if (s_writing.Count > 0 && !writes && SDL3.SDL_GetTicksNS() - s_keyed > Silence)
        {
            s_writing.Clear();
            SDL3.SDL_ResetKeyboard();
        }
    }

    /// <param name="writes">Whether the system turns keys into text just now.</param>
    public static void Post(in SDL_Event happened, float density, Vector2 size, bool writes)
    {
        switch (happened.Type)
        {
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION when !FromTouch(happened.motion.which):
                Input.Post(new InputEvent(InputKind.TouchMove) { Position = Place(happened.motion.x, happened.motion.y) });
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP
                when happened.button.button == 1 && !FromTouch(happened.button.which) && !Bounces(happened.button):
                Input.Post(new InputEvent(happened.button.down ? InputKind.TouchDown : InputKind.TouchUp)
                {
                    Position = Place(happened.button.x, happened.button.y),
                    Clicks = happened.button.clicks,
                    Shift = (SDL3.SDL_GetModState() & SDL_Keymod.SDL_KMOD_SHIFT) != 0,
                });
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                Input.Post(new InputEvent(InputKind.Wheel) { Wheel = new Vector2(happened.wheel.x, happened.wheel.y) });
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN
                or SDL_EventType.SDL_EVENT_FINGER_MOTION
                or SDL_EventType.SDL_EVENT_FINGER_UP
                or SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                PostFinger(happened.Type, happened.tfinger, size);
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN or SDL_EventType.SDL_EVENT_KEY_UP:
                PostKey(happened.key, writes);
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                Input.Post(new InputEvent(InputKind.Text) { Text = Marshal.PtrToStringUTF8((nint)happened.text.text) });
                break;
            case SDL_EventType.SDL_EVENT_TEXT_EDITING:
                string composed = Marshal.PtrToStringUTF8((nint)happened.edit.text) ?? "";
                // the syllable being composed is reported as selected, so the caret stands behind it
                int before = happened.edit.start < 0 ? int.MaxValue : happened.edit.start + Math.Max(0, happened.edit.length);
                int caret = composed.EnumerateRunes().Take(before).Sum(static rune => rune.Utf16SequenceLength);
                Input.Post(new InputEvent(InputKind.Composition) { Text = composed, Caret = caret });
                break;
        }

        Vector2 Place(float x, float y) => new(x * density, size.Y - y * density);
    }

    private static void PostKey(in SDL_KeyboardEvent pressed, bool writes)
    {
        const SDL_Keymod Shortcut = SDL_Keymod.SDL_KMOD_CTRL | SDL_Keymod.SDL_KMOD_GUI;
        s_keyed = pressed.timestamp;
        if (!pressed.down)
        {
            s_writing.Remove(pressed.scancode);
        }
        else if (writes)
        {
            s_writing.Add(pressed.scancode);
        }
        if (s_keys.TryGetValue(pressed.scancode, out Key key))
        {
            Input.Post(new InputEvent(pressed.down ? InputKind.KeyDown : InputKind.KeyUp)
            {
                Key = key,
                Letter = pressed.key is >= SDL_Keycode.SDLK_A and <= SDL_Keycode.SDLK_Z
                    ? Key.A + (int)(pressed.key - SDL_Keycode.SDLK_A)
                    : Key.None,
                Shift = (pressed.mod & SDL_Keymod.SDL_KMOD_SHIFT) != 0,
                // Control and Alt together write letters on some keyboards
                Control = (pressed.mod & Shortcut) != 0 && (pressed.mod & SDL_Keymod.SDL_KMOD_ALT) == 0,
                Repeat = pressed.repeat,
            });
        }
        if (pressed.down && !writes && (pressed.mod & (Shortcut | SDL_Keymod.SDL_KMOD_ALT)) == 0
            && SDL3.SDL_GetKeyFromScancode(pressed.scancode, pressed.mod, false) is var sign
            && (uint)sign is >= ' ' and < 0x7F or > 0x9F and < 0xD800)
        {
            // the text field was clicked in the same frame, so the system doesn't send text for this key yet
            Input.Post(new InputEvent(InputKind.Text) { Text = ((char)sign).ToString() });
        }
    }

    private static bool Bounces(in SDL_MouseButtonEvent button)
    {
        s_bounces = button.down ? button.timestamp - s_released < Bounce : s_bounces;
        s_released = button.down || s_bounces ? s_released : button.timestamp;
        return s_bounces;
    }

    /// <summary>Some screens report a finger also as a mouse; these events are ignored, so that it doesn't count twice.</summary>
    private static bool FromTouch(SDL_MouseID mouse) => (uint)mouse == uint.MaxValue;

    private static void PostFinger(SDL_EventType type, in SDL_TouchFingerEvent finger, Vector2 size)
    {
        ulong id = (ulong)finger.fingerID;
        int place = s_fingers.IndexOf(id);
        if (place < 0)
        {
            place = s_fingers.IndexOf(0);
            if (place < 0)
            {
                place = s_fingers.Count;
                s_fingers.Add(0);
            }
            s_fingers[place] = id;
        }
        InputKind kind = type switch
        {
            SDL_EventType.SDL_EVENT_FINGER_DOWN => InputKind.TouchDown,
            SDL_EventType.SDL_EVENT_FINGER_MOTION => InputKind.TouchMove,
            SDL_EventType.SDL_EVENT_FINGER_UP => InputKind.TouchUp,
            _ => InputKind.TouchLost,
        };
        Input.Post(new InputEvent(kind) { Id = place + 1, Position = new Vector2(finger.x * size.X, (1 - finger.y) * size.Y) });
        if (kind is InputKind.TouchUp or InputKind.TouchLost)
        {
            s_fingers[place] = 0;
        }
    }

    private static Dictionary<SDL_Scancode, Key> MakeKeys()
    {
        var keys = new Dictionary<SDL_Scancode, Key>
        {
            [SDL_Scancode.SDL_SCANCODE_RETURN] = Key.Enter,
            [SDL_Scancode.SDL_SCANCODE_KP_ENTER] = Key.Enter,
            [SDL_Scancode.SDL_SCANCODE_APOSTROPHE] = Key.Quote,
            [SDL_Scancode.SDL_SCANCODE_GRAVE] = Key.Backquote,
            [SDL_Scancode.SDL_SCANCODE_LSHIFT] = Key.Shift,
            [SDL_Scancode.SDL_SCANCODE_RSHIFT] = Key.Shift,
            [SDL_Scancode.SDL_SCANCODE_LCTRL] = Key.Control,
            [SDL_Scancode.SDL_SCANCODE_RCTRL] = Key.Control,
            [SDL_Scancode.SDL_SCANCODE_LALT] = Key.Alt,
            [SDL_Scancode.SDL_SCANCODE_RALT] = Key.Alt,
            [SDL_Scancode.SDL_SCANCODE_LGUI] = Key.Command,
            [SDL_Scancode.SDL_SCANCODE_RGUI] = Key.Command,
        };
        foreach (Key key in Enum.GetValues<Key>())
        {
            string name = key.ToString();
            bool isDigit = name.Length == 2 && name[0] == 'D' && char.IsDigit(name[1]);
            string code = "SDL_SCANCODE_" + (isDigit ? name[1..] : name.ToUpperInvariant());
            if (Enum.TryParse(code, out SDL_Scancode scancode))
            {
                keys.TryAdd(scancode, key);
            }
            if (Enum.TryParse(code.Replace("SCANCODE_", "SCANCODE_KP_"), out SDL_Scancode pad))
            {
                keys.TryAdd(pad, key);
            }
        }
        return keys;
    }
}
