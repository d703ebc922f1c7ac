namespace Tiv;

/// <summary>Saves power: after a while without input, the world is no longer drawn, and a dark screen is shown until the player unlocks it.</summary>
internal sealed class CSleepMode : CUIBase
{
    private const int DarkRate = 10;

    [Lasts(Life.Program)] private static bool s_blOn;
    private float m_fTime;

    /// <summary>Whether the dark screen is shown.</summary>
    public static bool IsDark => Window is { IsVisible: true };

    /// <summary>Parent of the dark screen.</summary>
    public static Node? SleepModeRoot => CUIResources.HasInstance ? CUIResources.s_Instance.SleepMode.Node : null;

    private static CUISleepMode? Window => CUIManager.HasInstance ? CUIManager.s_Instance.GetWindow<CUISleepMode>() : null;

    public static void ImmediatelySleepOn()
    {
        if (CUIResources.HasInstance)
        {
            CUIResources.s_Instance.SleepMode.SetSleepOn();
        }
    }

    /// <summary>Called once the dark screen covers everything: the world is no longer drawn.</summary>
    public static void SleepOn() => Draw(false);

    public static void SleepOff() => Draw(true);

    public void SetSleepOn()
    {
        (s_blOn, m_fTime) = (true, 0);
        if (CUIManager.HasInstance)
        {
            CUIManager.s_Instance.OpenWindow(UI_UID.SleepMode);
        }
    }

    public void SetSleepOff()
    {
        ResetSleepMode();
        if (CUIManager.HasInstance)
        {
            CUIManager.s_Instance.CloseWindow(UI_UID.SleepMode);
        }
        SleepOff();
    }

    public void ResetSleepMode() => (s_blOn, m_fTime) = (false, 0);

    protected override void OnFrame()
    {
        FollowTouches();
        if (Input.Touches.Count > 0 || Input.Events.Count > 0)
        {
            m_fTime = 0;
        }
        else if (CGameManager.HasInstance && CGameManager.s_Instance.m_eCurrGameStep != CGameManager.EGameStep.GS_INGAME)
        {
            m_fTime = 0;
            if (s_blOn && Window is { IsVisible: true } window)
            {
                window.SetSleepOff();
            }
        }
        else if (!s_blOn
            && COption.SleepMode
            && COption.SleepTime >= 1
            && CPerformanceChecker.Present == null
            && CGameManager.s_blInGameStart
            && (m_fTime += Clock.RealDelta) >= COption.SleepTime)
        {
            SetSleepOn();
        }
    }

    /// <summary>Draws few frames a second while the screen is dark, until the player touches it.</summary>
    private static void FollowTouches()
    {
        bool dark = IsDark && Input.Touches.Count == 0;
        if (dark)
        {
            App.TargetRate = DarkRate;
        }
        else if (App.TargetRate == DarkRate)
        {
            COption.SetFrameRate();
        }
    }

    private static void Draw(bool on)
    {
        if (CMainCamera.HasInstance)
        {
            CMainCamera.s_Instance.SetSleepMode(!on);
        }
        if (CUIManager.HasInstance)
        {
            CUIManager.s_Instance.IsDrawn = on;
        }
    }
}
