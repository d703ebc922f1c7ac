namespace Tiv;

/// <summary>Opens the store of all files that the game loads by path.</summary>
internal static class GameAssets
{
    /// <summary>If several folders have the same file, the last folder's is used.</summary>
    public static AssetStore Open(params string[] folders)
    {
        var assets = new AssetStore();
        Array.ForEach(folders, assets.AddFolder);
        assets.AddReader<Sound>([".wav", ".ogg"], static (_, file) => Sound.Read(file));
        assets.AddReader<Texture>([".png", ".jpg"], static (_, file) => Texture.Read(file));
        assets.AddReader<Film>([".film"], Film.Read);
        assets.AddReader<Template>([".model"], static (path, file) => ModelFile.ToTemplate(path, ModelFile.Read(file)));
        assets.AddReader<Template>([".effect"], EffectFile.Read);
        assets.AddReader<Template>([".map"], (path, _) => assets.Get<MapChart>(path) is { } chart ? MapScene.Read(chart) : null);
        assets.AddReader<MapChart>([".map"], static (_, file) => new MapChart(MapFile.Read(file)));
        Scenes.Assets = assets;
        UILook.Use(assets);
        return assets;
    }
}
