using System.Collections;

namespace Tiv;

/// <summary>Moves from scene to scene behind the loading screen: login, lobby, and one map after another.</summary>
[Lasts(Life.Program)]
internal sealed partial class CSceneLoadManager : MonoSingleton<CSceneLoadManager>
{
    /// <summary>Of every way that leads to no map.</summary>
    public const string FirstPicture = "UI_Textures_BG_Loading_01";
    private const int Steps = 6;

    private SSceneLoadInfo m_SceneLoadInfo;
    private SSceneLoadInfo m_NextSceneLoadInfo;

    /// <summary>Asked for while another scene is being loaded.</summary>
    private SSceneLoadInfo _afterwards;

    public enum ESceneLoadType
    {
        NONE, OutGame, InGame,
    }

    private readonly record struct SSceneLoadInfo(ESceneLoadType m_eSceneLoadType, uint m_nMapIndex, string m_SceneName, string m_BatchSceneName);

    /// <summary>A scene is being loaded. The next one waits until that has ended.</summary>
    public static bool s_blLoading => HasInstance && s_Instance.m_NextSceneLoadInfo.m_eSceneLoadType != ESceneLoadType.NONE;

    public string SceneLoadInfoSceneName => m_SceneLoadInfo.m_SceneName ?? "";

    /// <summary>Where a ship arrives; its own picture is shown on the way there.</summary>
    public uint ExitMapId { get; set; }

    /// <summary>A map. Its root ends the load once the server has let the player in.</summary>
    public static bool LoadScene(uint mapIndex)
    {
        return CGameTable.MapData.TryGet(mapIndex, out var map) && s_Instance.Queue(new SSceneLoadInfo(ESceneLoadType.InGame, mapIndex, map.SceneName, map.BatchSceneName));
    }

    /// <summary>Login or lobby.</summary>
    public static bool LoadSceneOutGame(string sceneName) => s_Instance.Queue(new SSceneLoadInfo(ESceneLoadType.OutGame, 0, sceneName, ""));

    /// <summary>The loading screen goes. A map calls it once the player stands there.</summary>
    public void EndSceneLoad(bool blUseFade) => StartRoutine(Reveal(blUseFade));

    /// <summary>False for the scene that is there already.</summary>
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
        bool leavesMap = m_SceneLoadInfo.m_eSceneLoadType == ESceneLoadType.InGame; // there is more to do, which the loading screen shows
        StartRoutine(leavesMap || wanted.m_eSceneLoadType == ESceneLoadType.InGame ? LoadWithProgress(wanted) : LoadDirect(wanted));
        return true;
    }

    /// <summary>False when another scene is wanted by now.</summary>
    private bool Finish()
    {
        (m_SceneLoadInfo, m_NextSceneLoadInfo, SSceneLoadInfo next) = (m_NextSceneLoadInfo, default, _afterwards);
        _afterwards = default;
        return next.m_eSceneLoadType == ESceneLoadType.NONE || !Queue(next);
    }

    private IEnumerator LoadDirect(SSceneLoadInfo next)
    {
        SceneLoad scene = Begin(next.m_SceneName);
        yield return Scenes.Assets?.Begin<Template>($"Scenes/Map_{MapScene.Landing}"); // it lies behind all these scenes: what is shown stays until they can appear whole
        yield return CGameManager.s_Instance.FadeScreen(blFadeIn: false);
        yield return Show(scene);
        if (Finish())
        {
            EndSceneLoad(blUseFade: false);
        }
    }

    /// <summary>When the last loading picture went.</summary>
    public double ShownAt { get; private set; } = double.NegativeInfinity;

    private IEnumerator LoadWithProgress(SSceneLoadInfo next)
    {
        bool map = next.m_eSceneLoadType == ESceneLoadType.InGame;
        SceneLoad? scene = next.m_SceneName == m_SceneLoadInfo.m_SceneName ? null : Begin(next.m_SceneName);
        yield return CGameManager.s_Instance.FadeScreen(blFadeIn: false);
        CUIResources.s_Instance.Loading.SetBackgroundImg(!map ? FirstPicture
            : ExitMapId == next.m_nMapIndex && CGameTable.MapDataShip.TryGet(m_SceneLoadInfo.m_nMapIndex, out var ship) ? ship.Ship_Loading_Img
            : CGameTable.MapData.GetValue(next.m_nMapIndex).Loading_Img_Name);
        ExitMapId = 0;
        CUIResources.s_Instance.Loading.SetLoadingMapDesc(next.m_nMapIndex);
        CLoading.InitProgress(CLocalization.GetSysValue(CLocalization.SYS_KEY_TYPE.LoadScene), Steps);
        CLoading.Background = CLoading.Progress = true;
        yield return CGameManager.s_Instance.FadeScreen(blFadeIn: true);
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

    /// <summary>Reads it while the screen still fades.</summary>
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
            CMessageBox.Show(CLocalization.GetSysValue(CLocalization.SYS_KEY_TYPE.MsgDownloadFail), CMessageBox.EButtonType.OK, static _ => GameState.ApplicationQuit());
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
