namespace Tiv;

/// <summary>The steps of the game (login, lobby, world) and the change between them.</summary>
[Lasts(Life.Program)]
internal sealed partial class CGameManager : MonoSingleton<CGameManager>
{
    private Component? m_goGameStepObject;

    public enum EGameStep
    {
        GS_NONE, GS_INTRO, GS_LOGIN, GS_LOBBY, GS_INGAME,
    }

    /// <summary>True while the player's character is in the world.</summary>
    public static bool s_blInGameStart => CNetHandler.HasInstance && CNetHandler.s_Instance.Journey is Journey.Here { Over: false };

    public EGameStep m_eCurrGameStep { get; private set; }
    public EGameStep m_ePrevGameStep { get; private set; }

    /// <summary>The screen of the given step; null if the game is in another step.</summary>
    public T? GetGameStepObject<T>(EGameStep step) where T : Component => step == m_eCurrGameStep ? m_goGameStepObject.Alive() as T : null;

    /// <summary>Changes the step. Login and lobby load a scene; a map is loaded only after the server has let the player in.</summary>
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

    /// <summary>Called by the root of a scene once it is loaded.</summary>
    public void SetGameStepObject(EGameStep step, Component screen)
    {
        if (step != m_eCurrGameStep)
        {
            Enter(step); // not MoveGameStep: the scene is loaded already, and another may have been asked for
        }
        CSoundManager.s_Instance.SetGameStep(step);
        m_goGameStepObject = screen;
    }

    /// <summary>Ends the session and shows the login again.</summary>
    public void BackToLogin()
    {
        CNetHandler.s_Instance.Clear();
        CUIResources.s_Instance.MessageBox.CleanUp(); // their callbacks belong to the session that ends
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
