using Tiv.Content;
using Tiv.Engine;

namespace Tiv.Desktop;

/// <summary>Makes missing content while the window opens and shows its first picture. If that takes longer, the picture shows the progress.</summary>
internal sealed class ContentMaking
{
    /// <summary>In milliseconds.</summary>
    private const int FrameTime = 50;

    /// <summary>
    /// In milliseconds: how often finished files are made available while the rest is still being made, which takes
    /// minutes on a slow computer.
    /// </summary>
    private const int BroughtEvery = 15000;

    private readonly string _sources;
    private readonly Task<string[]> _begun;

    public ContentMaking(string sources)
    {
        _sources = sources;
        _begun = Task.Run(() => ContentBuild.Begin(sources, CFirstStart.Report));
    }

    /// <summary>
    /// Returns the folders with the finished content as soon as play can begin, and adds the rest to the assets later.
    /// Null if the window was closed meanwhile.
    /// </summary>
    /// <param name="quiet">Whether nobody watches. Then no frames are drawn meanwhile, and the content for later isn't made.</param>
    public string[]? Show(Loop loop, Screen screen, AssetStore assets, bool quiet)
    {
        if (!quiet)
        {
            SceneLoad picture = Scenes.Load("FirstStart", add: false);
            Task end = Task.WhenAny(_begun);
            while (!picture.Done || !end.Wait(FrameTime))
            {
                if (screen.Closed)
                {
                    return null;
                }
                loop.Step(FrameTime / 1000f);
            }
        }
        string[] folders = _begun.GetAwaiter().GetResult();
        Array.ForEach(folders, assets.AddFolder);
        if (!quiet)
        {
            Task.Run(() => End(folders, assets));
        }
        return folders;
    }

    private void End(string[] folders, AssetStore assets)
    {
        try
        {
            var end = Task.Run(() => ContentBuild.End(_sources, besideGame: true));
            for (bool whole = false; !whole;)
            {
                whole = end.Wait(BroughtEvery);
                Array.ForEach(folders, assets.AddFolder);
            }
        }
        catch (Exception fault)
        {
            EngineLog.Error($"Some music and pictures are missing until the next start: {fault.GetBaseException().Message}");
        }
    }
}
