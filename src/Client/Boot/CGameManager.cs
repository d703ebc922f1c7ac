namespace Tiv;

/// <summary>The step that the game is in, and the way from one to the next.</summary>
[Lasts(Life.Program)]
internal sealed partial class CGameManager : MonoSingleton<CGameManager>
{
    private Component? m_goGameStepObject;

    public enum EGameStep
    {
        GS_NONE, GS_INTRO, GS_LOGIN, GS_LOBBY, GS_INGAME,
    }

    /// <summary>The player stands in the world.</summary>
    public static bool s_blInGameStart => CNetHandler.HasInstance && CNetHandler.s_Instance.Journey is Journey.Here { Over: false };

    public EGameStep m_eCurrGameStep { get; private set; }
    public EGameStep m_ePrevGameStep { get; private set; }

    /// <summary>The screen of the present step.</summary>
    public T? GetGameStepObject<T>(EGameStep step) where T : Component => step == m_eCurrGameStep ? m_goGameStepObject.Alive() as T : null;

    /// <summary>Login and lobby are scenes of their own. A map is loaded once the server has let the player in.</summary>
    public void MoveGameStep(EGameStep step)
    {
        if (step is EGameStep.GS_LOGIN or EGameStep.GS_LOBBY)
        {
            CSceneLoadManager.LoadSceneOutGame(step == EGameStep.GS_LOGIN ? "Login" : "Lobby");
        }
        Enter(step);
    }

    private void Enter(EGameStep step)
    {
        if (step != EGameStep.GS_INGAME)
        {
            LeaveWorld();
        }
        (m_ePrevGameStep, m_eCurrGameStep) = (m_eCurrGameStep, step);
    }

    /// <summary>The root of a scene tells that it is there.</summary>
    public void SetGameStepObject(EGameStep step, Component screen)
    {
        if (step != m_eCurrGameStep)
        {
            Enter(step); // it is there already, and another scene may be wanted by now
        }
        CSoundManager.s_Instance.SetGameStep(step);
        m_goGameStepObject = screen;
    }

    /// <summary>Ends the session and shows the login again.</summary>
    public void BackToLogin()
    {
        CNetHandler.s_Instance.Clear();
        CUIResources.s_Instance.MessageBox.CleanUp(); // whoever asks here is about to go
        MoveGameStep(EGameStep.GS_LOGIN);
    }

    protected override void OnFrame()
    {
        GameTimer.UpdateTime();
        Fade();
        WatchIdle();
    }

    private static void LeaveWorld()
    {
        if (CNetHandler.HasInstance)
        {
            CNetHandler.s_Instance.LeaveMaps();
        }
        if (CUIManager.HasInstance)
        {
            Destroy(CUIManager.s_Instance.Node);
        }
        if (BJSupportHelper.HasInstance)
        {
            Destroy(BJSupportHelper.s_Instance.Node);
        }
    }
}
