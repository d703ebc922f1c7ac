/*
 * Brings the packages up to date before the game goes on. BundleDownload repeats Run until it sets
 * s_blBundleDownloadEnd or the game quits. Run loads the catalogue and the manifests, sorts the
 * packages with DownloadSizeCheck, asks the player, downloads what is missing and finally opens
 * the packages that were already here. The steps report failure through the shared Error, which
 * has to be checked after each one because a coroutine returns nothing. The static fields carry
 * the progress, the film and the puzzle across the repeated runs.
 */
using System.Collections;
using System.Globalization;
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Updates the packages at the start. The player is asked before the download and after every failure.</summary>
internal static partial class CAssetManager
{
    /// <summary>
    /// 3 &lt;&lt; 20 is 3,145,728 bytes, so 3 MB must remain free beyond the download itself.
    /// </summary>
    private const long SpareSpace = 3 << 20;
    private const int BootSteps = 6;

    private static bool s_blBundleDownloadEnd;
    private static float s_fTotleDownloadMB;
    /// <summary>
    /// Bytes of the packages finished in this run; the progress of the current package is added on
    /// top.
    /// </summary>
    private static long s_lDone;
    /// <summary>
    /// Stays true after a failure, so the film starts only once even if the download is repeated.
    /// </summary>
    private static bool s_bMoviePlay;
    private static Node? s_IntroMinigame;

    /// <summary>True if all packages are here, or if the program needs none.</summary>
    public static bool BundleDownloadEnd => !ProjectSetting.IsDownLoadBundleType() || s_blBundleDownloadEnd;

    /// <summary>
    /// May be null, so each use has to allow for a missing intro.
    /// </summary>
    private static CUIIntro? Intro => CGameManager.s_Instance.GetGameStepObject<CUIIntro>(CGameManager.EGameStep.GS_INTRO);

    /// <summary>Repeats the download until everything is here or the player quits. Finished parts aren't downloaded again.</summary>
    public static IEnumerator BundleDownload()
    {
        BaseUURL = ProjectSetting.PatchURLCombine("");
        // If the program needs no packages, the loop never starts.
        while (!BundleDownloadEnd)
        {
            // Cleared for each attempt, as Run would otherwise stop at the old error.
            Error = "";
            yield return Run();
            if (GameState.IsGameQuit || BundleDownloadEnd)
            {
                yield break;
            }
            Logger.Warning(Error);
            StopFilms();
            GameState.s_Instance.GameQuitMsg(GetSysValue(SYS_KEY_TYPE.MsgDownloadFail), GetSysValue(SYS_KEY_TYPE.OkButton),
                GetSysValue(SYS_KEY_TYPE.QuitButton), CMessageBox.EButtonResult.Cancel);
            yield return Wait.Until(static () => !GameState.GameQuitting);
            CLoading.InitProgress("", BootSteps);
        }
    }

    /// <summary>Bytes as megabytes with two decimals; up to one kilobyte counts as 0.</summary>
    public static float HumanReadableFileSize(long lBytes) => lBytes <= 1024 ? 0 : (float)Math.Round(lBytes / 1048576.0, 2);

    private static IEnumerator Run()
    {
        CLoading.SetProgressText(GetSysValue(SYS_KEY_TYPE.BundleDownloadCheck));
        yield return LoadBundleInfo();
        // TakeWhile looks at Error before each node, so no manifest is requested after the first
        // failure, or at all if the catalogue failed.
        foreach (CAssetBundleNode node in s_dicAssetBundleNode.Values.TakeWhile(static _ => Error.Length == 0))
        {
            yield return node.DownloadAssetManifast();
            Error = node.Error;
        }
        if (Error.Length > 0)
        {
            yield break;
        }
        // Needs the manifests: without checksums, every package would count as missing.
        CDownloadSizeCheckList lists = DownloadSizeCheck();
        if (lists.m_lDownloadBytes > 0)
        {
            yield return Ask(lists.m_lDownloadBytes);
            // A repeated run counts only what is still missing, so both the bar and the total
            // start afresh.
            s_lDone = 0;
            CLoading.InitProgress(GetProgressText(0), lists.m_lDownloadBytes);
            ShowPuzzle();
            if (COption.FistStart && !s_bMoviePlay)
            {
                s_bMoviePlay = true;
                Intro?.OnMediaStart();
            }
            foreach (string name in lists.Downloads)
            {
                // Packages that aren't needed at the start are only stored on the disk; the others
                // are opened at once.
                yield return DownloadAssetBundle(name, bProgress: true, bOpen: !lists.listUnloadAfterDownLoad.Contains(name));
                if (Error.Length > 0)
                {
                    yield break;
                }
                // Added after success only, so the next package's progress continues from here.
                s_lDone += s_dicCBundleInfo[name].m_BundleSize;
            }
        }
        Intro?.OnMediaSkipOK();
        Intro?.OnLoadingBGStart();
        // From here on the bar counts steps instead of bytes.
        CLoading.InitProgress(GetSysValue(SYS_KEY_TYPE.Loading), BootSteps, 1);
        // These files were here before this run, but they still pass the checksum test before they
        // are opened. A damaged one is deleted and ends the run, and the next run lists it as a
        // download. The interface's pictures come first.
        string[] known = [.. lists.listFirstLoad, .. lists.listMustLoad];
        for (int index = 0; index < known.Length; index++)
        {
            yield return DownloadAssetBundle(known[index], bProgress: false);
            if (Error.Length > 0)
            {
                yield break;
            }
            // With three packages this gives about 0.33, 0.67 and 1. An empty list skips the loop,
            // so nothing is divided by zero.
            CLoading.ProgressIncrease((index + 1f) / known.Length);
        }
        CLoading.ProgressIncrease();
        // Set only when everything has succeeded; this is what ends the loop in BundleDownload.
        s_blBundleDownloadEnd = true;
        EngineObject.Destroy(s_IntroMinigame);
    }

    /// <summary>Stops the films, so that the player sees the message about a failure.</summary>
    private static void StopFilms()
    {
        CMovieManager films = CUIResources.s_Instance.MovieManager;
        if (films.IsPlaying())
        {
            // Cleared before the stop, so that stopping can't call it; the intro is told directly
            // instead.
            films.onEnd = null;
            films.OnStop();
            Intro?.OnMovieEnd();
        }
        Intro?.OnLoadingBGStop();
    }

    /// <summary>Asks whether to download. Declining ends the game; so does a lack of free space.</summary>
    private static IEnumerator Ask(long bytes)
    {
        // Set before the question, because the progress text shows this total even if there is no
        // intro to ask with.
        s_fTotleDownloadMB = HumanReadableFileSize(bytes);
        // Without an intro, neither the question nor the check for free space takes place.
        if (Intro is not { } intro)
        {
            yield break;
        }
        // Serves as the signal between popup and coroutine: set before the popup opens, cleared by
        // either answer, and awaited below.
        GameState.GameQuitting = true;
        intro.OpenDownloadPopup(s_fTotleDownloadMB, static answer =>
        {
            GameState.GameQuitting = false;
            if (answer != CMessageBox.EButtonResult.Ok)
            {
                GameState.ApplicationQuit();
            }
        });
        yield return Wait.Until(static () => !GameState.GameQuitting);
        // A download of 100 MB (104,857,600 bytes) needs at least 108,003,456 free bytes.
        if (DriveSpaceHelper.AvailableSpaceInBytes() < bytes + SpareSpace)
        {
            GameState.s_Instance.GameQuitMsg(GetSysValue(SYS_KEY_TYPE.MsgOutofStorage),
                GetSysValue(SYS_KEY_TYPE.OkButton), "", CMessageBox.EButtonResult.Close);
            yield return Wait.Until(static () => !GameState.GameQuitting);
        }
    }

    /// <summary>Shows a puzzle to play during the download, behind any messages. It stays open after a failure.</summary>
    private static void ShowPuzzle()
    {
        // The puzzle of an earlier attempt is kept, so a repeated download doesn't add a second
        // one.
        if (s_IntroMinigame == null && CUIResources.HasInstance
            && CUIUtile.AddChild(CUIResources.s_Instance.CanvasObject, "UI/IntroMiniGame") is { } puzzle)
        {
            s_IntroMinigame = puzzle;
            puzzle.Index = 0;
        }
    }

    /// <summary>
    /// Puts each package in one list at most. Say uitexture.pack (5 MB) and an optional package (2
    /// MB) are missing, and a required one is here: the first goes to listFirstDownLoad, the second
    /// to listUnloadAfterDownLoad, the third to listMustLoad, and 7 MB are to be downloaded.
    /// Optional packages that are already here appear in no list.
    /// </summary>
    private static CDownloadSizeCheckList DownloadSizeCheck()
    {
        var lists = new CDownloadSizeCheckList();
        foreach ((string name, CBundleInfo info) in s_dicCBundleInfo)
        {
            if (IsDownloadAssetBundle(name))
            {
                // The whole size counts, even if part of the package was downloaded earlier.
                lists.m_lDownloadBytes += info.m_BundleSize;
                (IsFirstLoadBundle(name) ? lists.listFirstDownLoad
                    : info.m_MustLoad ? lists.listMustDownLoad
                    : lists.listUnloadAfterDownLoad).Add(name);
            }
            else if (IsFirstLoadBundle(name) || info.m_MustLoad)
            {
                (IsFirstLoadBundle(name) ? lists.listFirstLoad : lists.listMustLoad).Add(name);
            }
        }
        return lists;
    }

    private static void ProgressIncreaseAddValue(long bytes) => CLoading.SetProgress(GetProgressText(s_lDone + bytes), s_lDone + bytes);

    /// <summary>
    /// Halfway through 10 MB this ends in "(5.00MB / 10.00MB)", with the decimal sign of the
    /// player's culture.
    /// </summary>
    private static string GetProgressText(long bytes) =>
        string.Create(CultureInfo.CurrentCulture,
            $"{GetSysValue(SYS_KEY_TYPE.MsgDownload)} ({HumanReadableFileSize(bytes):0.00}MB / {s_fTotleDownloadMB:0.00}MB)");

    /// <summary>The packages to download and open in one run.</summary>
    private sealed class CDownloadSizeCheckList
    {
        public readonly List<string> listFirstLoad = [];
        public readonly List<string> listFirstDownLoad = [];
        public readonly List<string> listMustLoad = [];
        public readonly List<string> listMustDownLoad = [];
        public readonly List<string> listUnloadAfterDownLoad = [];
        public long m_lDownloadBytes;

        /// <summary>
        /// Required packages come last, after the optional ones.
        /// </summary>
        public IEnumerable<string> Downloads => listFirstDownLoad.Concat(listUnloadAfterDownLoad).Concat(listMustDownLoad);
    }
}
