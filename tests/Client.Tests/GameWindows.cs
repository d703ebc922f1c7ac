using Tiv.Content;

namespace Tiv;

/// <summary>The game's templates. They are read once for all tests.</summary>
internal static class GameWindows
{
    private static readonly Lazy<AssetStore> s_read = new(static () => GameAssets.Open(ContentFolder.Find()));

    public static AssetStore Use()
    {
        AssetStore windows = s_read.Value;
        Scenes.Assets = windows;
        return windows;
    }
}
