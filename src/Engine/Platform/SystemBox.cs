using SDL;

namespace Tiv.Engine;

/// <summary>A box of the system itself, for when there is no window of the game to say something in.</summary>
public static class SystemBox
{
    public static unsafe void Show(string title, string text) =>
        SDL3.SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, text, null);
}
