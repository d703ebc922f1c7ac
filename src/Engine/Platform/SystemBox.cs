using SDL;

namespace Tiv.Engine;

/// <summary>Shows a message box of the operating system, for when the game has no window yet.</summary>
public static class SystemBox
{
    public static unsafe void Show(string title, string text) =>
        SDL3.SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, text, null);
}
