using System.Collections;

namespace Tiv;

/// <summary>Changes scenes behind the loading screen: login, lobby and maps.</summary>
[Lasts(Life.Program)]
internal sealed partial class CSceneLoadManager : MonoSingleton<CSceneLoadManager>
{
    /// <summary>The loading picture for scenes that aren't maps.</summary>
    public const string FirstPicture = "UI_Textures_BG_Loading_01";
    private const int Steps = 6;

    /// <summary>Seconds for which a loading picture stays at least if it continues a scene.</summary>
    private const float StoryPicture = 3;

    private SSceneLoadInfo m_SceneLoadInfo;
    private SSceneLoadInfo m_NextSceneLoadInfo;

    /// <summary>The scene to load next; asked for while another was being loaded.</summary>
    private SSceneLoadInfo _afterwards;

    public enum ESceneLoadType
    {
        NONE, OutGame, InGame,
    }

    private readonly record struct SSceneLoadInfo(ESceneLoadType m_eSceneLoadType,
        uint m_nMapIndex, string m_SceneName, string m_BatchSceneName);

    /// <summary>True while a scene is being loaded.</summary>
    public static bool s_blLoading => HasInstance && s_Instance.m_NextSceneLoadInfo.m_eSceneLoadType != ESceneLoadType.NONE;

    public string SceneLoadInfoSceneName => m_SceneLoadInfo.m_SceneName ?? "";

    /// <summary>The map where a ship will arrive. The loading screen shows that map's picture.</summary>
    public uint ExitMapId { get; set; }

    /// <summary>Loads a map. The loading screen stays until the server has let the player in.</summary>
    public static bool LoadScene(uint mapIndex)
    {
        return CGameTable.MapData.TryGet(mapIndex, out var map)
            && s_Instance.Queue(new SSceneLoadInfo(ESceneLoadType.InGame, mapIndex, map.SceneName, map.BatchSceneName));
    }

    /// <summary>Loads the login or the lobby.</summary>
    public static bool LoadSceneOutGame(string sceneName) => s_Instance.Queue(new SSceneLoadInfo(ESceneLoadType.OutGame, 0, sceneName, ""));

    /// <summary>Removes the loading screen. A map calls this once the player's character is there.</summary>
    public void EndSceneLoad(bool blUseFade) => StartRoutine(Reveal(blUseFade));

    /// <summary>Starts loading a scene, or notes it for afterwards. False if this scene is shown already.</summary>
    private bool Queue(SSceneLoadInfo wanted)
    {
        if (s_blLoading)
        {
            _afterwards = wanted == m_NextSceneLoadInfo ? default : wanted;
            return true;
        }
        if (wanted == m_SceneLoadInfo)
        {
            return false;
        }
        m_NextSceneLoadInfo = wanted;
        bool leavesMap = m_SceneLoadInfo.m_eSceneLoadType == ESceneLoadType.InGame; // leaving a map takes longer
        StartRoutine(leavesMap || wanted.m_eSceneLoadType == ESceneLoadType.InGame ? LoadWithProgress(wanted) : LoadDirect(wanted));
        return true;
    }

    /// <summary>Ends the loading of a scene. False if the next one has been started at once.</summary>
    private bool Finish()
    {
        (m_SceneLoadInfo, m_NextSceneLoadInfo, SSceneLoadInfo next) = (m_NextSceneLoadInfo, default, _afterwards);
        _afterwards = default;
        return next.m_eSceneLoadType == ESceneLoadType.NONE || !Queue(next);
    }

    private IEnumerator LoadDirect(SSceneLoadInfo next)
    {
        SceneLoad scene = Begin(next.m_SceneName);
        // the background of all these scenes, so that they appear complete
        yield return Scenes.Assets?.Begin<Template>($"Scenes/Map_{MapScene.Landing}");
        bool covered = CLoading.Background; // by a loading picture, which stays until the scene is there
        if (!covered)
        {
            yield return CGameManager.s_Instance.FadeScreen(blFadeIn: false);
        }
        yield return Show(scene);
        if (Finish())
        {
            EndSceneLoad(blUseFade: covered);
        }
    }

    /// <summary>When the loading screen was last removed.</summary>
    public double ShownAt { get; private set; } = double.NegativeInfinity;

    private IEnumerator LoadWithProgress(SSceneLoadInfo next)
    {
        bool map = next.m_eSceneLoadType == ESceneLoadType.InGame;
        SceneLoad? scene = next.m_SceneName == m_SceneLoadInfo.m_SceneName ? null : Begin(next.m_SceneName);
        yield return CGameManager.s_Instance.FadeScreen(blFadeIn: false);
        CUIResources.s_Instance.Loading.SetBackgroundImg(!map ? FirstPicture
            : ExitMapId == next.m_nMapIndex && CGameTable.MapDataShip.TryGet(m_SceneLoadInfo.m_nMapIndex, out var ship)
                ? ship.Ship_Loading_Img
            : CGameTable.MapData.GetValue(next.m_nMapIndex).Loading_Img_Name);
        ExitMapId = 0;
        bool isStory = CUIResources.s_Instance.MovieManager.LeadsOn;
        CUIResources.s_Instance.Loading.SetLoadingMapDesc(isStory ? 0 : next.m_nMapIndex);
        CLoading.InitProgress(CLocalization.GetSysValue(CLocalization.SYS_KEY_TYPE.LoadScene), Steps);
        (CLoading.Background, CLoading.Progress) = (true, !isStory);
        yield return CGameManager.s_Instance.FadeScreen(blFadeIn: true);
        yield return isStory ? Wait.Seconds(StoryPicture) : null;
        CLoading.SetProgress(CLocalization.GetSysValue(CLocalization.SYS_KEY_TYPE.LoadScene), 3);

        if (scene != null)
        {
            yield return Show(scene);
        }
        else if (m_SceneLoadInfo.m_BatchSceneName is { Length: > 0 } old)
        {
            Scenes.Unload(old);
        }
        Scenes.Assets?.ReleaseUnused();
        CLoading.ProgressIncrease();
        if (next.m_BatchSceneName.Length > 0)
        {
            yield return Show(Scenes.Load(next.m_BatchSceneName, add: true));
        }
        CLoading.ProgressIncrease();
        if (Finish() && !map)
        {
            EndSceneLoad(blUseFade: true);
        }
    }

    /// <summary>Begins to read a scene while the screen still fades out; it is shown later.</summary>
    private static SceneLoad Begin(string scene)
    {
        SceneLoad load = Scenes.Load(scene, add: false);
        load.MayActivate = false;
        return load;
    }

    private static IEnumerator Show(SceneLoad load)
    {
        load.MayActivate = true;
        while (!load.Done)
        {
            CLoading.ProgressIncrease(load.Progress);
            yield return null;
        }
        if (load.Failed)
        {
            CMessageBox.Show(CLocalization.GetSysValue(CLocalization.SYS_KEY_TYPE.MsgDownloadFail),
                CMessageBox.EButtonType.OK, static _ => GameState.ApplicationQuit());
        }
    }

    private static IEnumerator Reveal(bool blUseFade)
    {
        if (blUseFade)
        {
            yield return CGameManager.s_Instance.FadeScreen(blFadeIn: false);
        }
        CLoading.Background = CLoading.Progress = false;
        s_Instance.ShownAt = Clock.RealNow;
        yield return CGameManager.s_Instance.FadeScreen(blFadeIn: true);
        if (CUIManager.HasInstance)
        {
            CUIManager.s_Instance.PrepareWindows();
        }
    }
}
