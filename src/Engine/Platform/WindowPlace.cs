using SDL;
using static SDL.SDL3;

namespace Tiv.Engine;

/// <summary>Remembers where the window was on the desktop and puts it back there, as far as the present displays allow.</summary>
internal static unsafe class WindowPlace
{
    private const string Left = "Window.Left";
    private const string Top = "Window.Top";
    private const string Width = "Window.Width";
    private const string Height = "Window.Height";
    private const string Spread = "Window.Spread";
    private const int TitleBar = 32;
    private const SDL_WindowFlags Filling = SDL_WindowFlags.SDL_WINDOW_MAXIMIZED | SDL_WindowFlags.SDL_WINDOW_FULLSCREEN;

    /// <summary>The share of the display that a new window fills at least. On a large display, a window of the usual size would look lost.</summary>
    private const float LeastShare = 0.75f;

    /// <summary>Places a window before it is shown: where it was last time, or in the middle of the display if there was no last time.</summary>
    public static void Restore(SDL_Window* window, Vector2 size)
    {
        IPreferences known = Preferences.Current;
        var place = new SDL_Rect { x = known.Get(Left, 0), y = known.Get(Top, 0), w = known.Get(Width, 0), h = known.Get(Height, 0) };
        bool first = place.w <= 0 || place.h <= 0;
        SDL_DisplayID display = first ? SDL_GetPrimaryDisplay() : SDL_GetDisplayForRect(&place);
        SDL_Rect room;
        if (!SDL_GetDisplayUsableBounds(display, &room))
        {
            return;
        }
        float scale = SDL_GetDisplayContentScale(display);
        int title = (int)(TitleBar * scale);
        (room.y, room.h) = (room.y + title, room.h - title);
        if (first)
        {
            float whole = Math.Min(room.w / size.X, room.h / size.Y);
            size *= Math.Clamp(scale, LeastShare * whole, whole);
            place = new SDL_Rect
            {
                x = room.x + (room.w - (int)size.X) / 2, y = room.y + (room.h - (int)size.Y) / 2, w = (int)size.X, h = (int)size.Y,
            };
        }
        (place.w, place.h) = (Math.Min(place.w, room.w), Math.Min(place.h, room.h));
        SDL_SetWindowSize(window, place.w, place.h);
        SDL_SetWindowPosition(window, Math.Clamp(place.x, room.x, room.x + room.w - place.w),
            Math.Clamp(place.y, room.y, room.y + room.h - place.h));
        var spread = (SDL_WindowFlags)known.Get(Spread, 0);
        if ((spread & SDL_WindowFlags.SDL_WINDOW_MAXIMIZED) != 0)
        {
            SDL_MaximizeWindow(window);
        }
        if ((spread & SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) != 0)
        {
            SDL_SetWindowFullscreen(window, true);
        }
    }

    public static bool Fills(SDL_Window* window) => (SDL_GetWindowFlags(window) & Filling) != 0;

    /// <summary>Saves the window's place. If it fills the display, the place it had before is kept.</summary>
    public static void Remember(SDL_Window* window)
    {
        IPreferences known = Preferences.Current;
        known.Set(Spread, (int)(SDL_GetWindowFlags(window) & Filling));
        if (!Fills(window))
        {
            int x, y, width, height;
            SDL_GetWindowPosition(window, &x, &y);
            SDL_GetWindowSize(window, &width, &height);
            known.Set(Left, x);
            known.Set(Top, y);
            known.Set(Width, width);
            known.Set(Height, height);
        }
    }
}
