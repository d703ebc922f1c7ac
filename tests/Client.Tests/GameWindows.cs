using Tiv.Content;

namespace Tiv;

/// <summary>The game's templates. They are read once for all tests.</summary>
internal static class GameWindows
{
    private static readonly Lazy<AssetStore> Read = new(static () => GameAssets.Open(ContentFolder.Find()));

    public static AssetStore Use()
    {
        AssetStore windows = Read.Value;
        Scenes.Assets = windows;
        return windows;
    }
}
