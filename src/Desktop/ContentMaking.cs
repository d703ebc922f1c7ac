using System.Runtime.ExceptionServices;
using Tiv.Content;
using Tiv.Engine;

namespace Tiv.Desktop;

/// <summary>Makes what is missing of the game's content while the window opens, and shows how far it is when that takes longer.</summary>
internal sealed class ContentMaking
{
    private const int ShownAfter = 150;
    private const int Rate = 20;

    private readonly TaskCompletionSource<string[]> _playable = new();
    private readonly Task<string[]> _all;

    public ContentMaking(string sources, string output)
    {
        ThreadPool.GetMinThreads(out int workers, out int ports);
        ThreadPool.SetMinThreads(workers * 3, ports); // the window has work for other threads too
        _all = Task.Run(() => ContentBuild.Ensure(sources, output, CFirstStart.Report, folders => _playable.SetResult(folders)));
    }

    /// <summary>Returns the folders once one can play, and brings the rest to the assets later; null when the window was closed.</summary>
    /// <param name="quiet">Nobody watches, so no frame passes meanwhile.</param>
    public string[]? Show(Loop loop, Screen screen, AssetStore assets, bool quiet)
    {
        Task first = Task.WhenAny(_playable.Task, _all);
        if (!first.Wait(quiet ? Timeout.Infinite : ShownAfter))
        {
            StartFault.ReadTexts();
            Scenes.Load("FirstStart", add: false);
            for (; !first.IsCompleted; screen.WaitForFrame(Rate))
            {
                if (screen.Closed)
                {
                    return null;
                }
                loop.Step(1f / Rate);
            }
        }
        if (_all.IsFaulted)
        {
            ExceptionDispatchInfo.Throw(_all.Exception.GetBaseException());
        }
        string[] folders = _playable.Task.Result;
        Array.ForEach(folders, assets.AddFolder);
        if (!_all.IsCompleted)
        {
            _all.ContinueWith(made => Loop.Post(() => End(made, assets)), TaskScheduler.Default);
        }
        return folders;
    }

    private static void End(Task<string[]> made, AssetStore assets)
    {
        if (made.IsFaulted)
        {
            EngineLog.Error($"Some music and pictures are missing until the next start: {made.Exception.GetBaseException().Message}");
            return;
        }
        Array.ForEach(made.Result, assets.AddFolder);
    }
}
