using System.Collections;
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Loads the game from the intro to the login, and ends it cleanly.</summary>
[Lasts(Life.Program)]
internal sealed partial class GameState : MonoSingleton<GameState>
{
    private const int _MAX_LOAD_STEP_ = 6;
    private const float ServicesTime = 5;
    private const float SavesEvery = 1;

    /// <summary>True if the game was started for a given character: intro, login and lobby are passed without a stop. Ends once the character enters.</summary>
    public static bool StraightIn { get; set; }

    /// <summary>True once everything that the login needs is loaded.</summary>
    public bool IsGameLoad { get; private set; }

    /// <summary>Creates the objects that live as long as the program, in the order they need.</summary>
    public static void GameStarter()
    {
        CreateInstance();
        CGameManager.CreateInstance();
        CNetHandler.CreateInstance();
        CQuestManager.CreateInstance();
        CSceneLoadManager.CreateInstance();
        ConnectionBoxes.Attach(CNetHandler.s_Instance);
        ProgressReports.Attach(CNetHandler.s_Instance);
    }

    protected override void Init()
    {
        base.Init();
        GameTimer.InitializedTime();
        CLocalization.Load(System.Text.Encoding.UTF8.GetString(Scenes.Assets!.Get<BytesAsset>("Table/SystemLocalization")!.Bytes.Span));
        CUIUtile.AddChild(null, "UI/Resources");
        App.Quitting.Add(static () => Leave());
        CallAfter(SavesEvery, static () => Preferences.Current.Save(), every: SavesEvery); // so that a crash loses nothing
    }

    protected override void OnStart() => StartRoutine(Boot());

    protected override void OnFrame()
    {
        if (IsGameLoad)
        {
            SavingBoxes.Watch();
        }
        if (Input.Released(Key.Escape) && !CLoading.Circle)
        {
            BackKey();
        }
        if (Input.Released(Key.Enter) && !CUIResources.s_Instance.MessageBox.Enter())
        {
            CGameManager.s_Instance.GetGameStepObject<CUIScreen>(CGameManager.s_Instance.m_eCurrGameStep)?.OnEnter();
        }
    }

    private IEnumerator Boot()
    {
        CLoading.InitProgress(GetSysValue(SYS_KEY_TYPE.LoadingStart), _MAX_LOAD_STEP_);
        yield return StartServices();
        yield return ProjectVersion.VersionCheck();
        if (IsGameQuit)
        {
            yield break;
        }
        yield return ProjectVersion.ServerListDownload();
        if (ProjectSetting.IsDownLoadBundleType())
        {
            yield return CAssetManager.BundleDownload();
        }
        else if (CGameManager.s_Instance.GetGameStepObject<CUIIntro>(CGameManager.EGameStep.GS_INTRO) is { } intro)
        {
            intro.OnMediaSkipOK();
            if (COption.FistStart && !StraightIn)
            {
                intro.OnMediaStart();
            }
            else
            {
                intro.OnLoadingBGStart();
            }
        }
        CLoading.SetProgress(GetSysValue(SYS_KEY_TYPE.Loading), 2);
        yield return null;
        IEnumerator tables = CGameTable.TableLoad(static share => CLoading.ProgressIncrease(share * 3));
        while (Next(tables))
        {
            yield return tables.Current;
        }
        if (GameQuitting)
        {
            yield break;
        }
        CLoading.SetProgress(GetSysValue(SYS_KEY_TYPE.Loading), 5);
        yield return CResManager.s_Instance.PreparePlayerPartsResources();
        IsGameLoad = true;
    }

    /// <summary>Loads the next table. If one is broken, the player is told which, and the game ends.</summary>
    private static bool Next(IEnumerator tables)
    {
        try
        {
            return tables.MoveNext();
        }
        catch (Exception fault) when (fault is InvalidDataException or IOException or FormatException)
        {
            Logger.Error(fault.Message);
            s_Instance.GameQuitMsg($"{GetSysValue(SYS_KEY_TYPE.MsgBrokenFiles)}\n{fault.Message}",
                GetSysValue(SYS_KEY_TYPE.QuitButton), "", CMessageBox.EButtonResult.Close);
            return false;
        }
    }

    /// <summary>Starts the outside services. If they don't answer in time, the game goes on without them.</summary>
    private static IEnumerator StartServices()
    {
        bool answered = false;
        double end = Clock.RealNow + ServicesTime;
        SystemManager.CreateInstance("SystemManager");
        SystemManager.Initialize(_ =>
        {
            FBMessaging.SetAlram();
            answered = true;
        });
        while (!answered && Clock.RealNow < end)
        {
            yield return null;
        }
    }
}
