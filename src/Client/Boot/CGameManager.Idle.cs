namespace Tiv;

/// <summary>Returns inactive players to the login after a warning, to make room for others.</summary>
internal sealed partial class CGameManager
{
    private const int DefaultLevel = 65;
    private const int DefaultShortLimit = 1800;
    private const int DefaultLongLimit = 3600;
    private const float Warning = 20;

    /// <summary>In seconds. The warning's countdown stands still while another box covers it; this limits how long.</summary>
    private const float LongestWarning = 30;

    private float m_fMotiondetectionTime;

    /// <summary>False lets developers stay inactive.</summary>
    public static bool s_bNotMoveKick { get; set; } = true;

    private uint? m_nMotiondetectionMessage;

    private static int IdleLimit
    {
        get
        {
            CGameTable.CGameConfig config = CGameTable.GameConfig;
            int level = config.Logout_StandardLevel < 1 ? DefaultLevel : config.Logout_StandardLevel;
            return CNetData.HasInstance && CNetData.s_Instance.GetMyPlayerLevel() > level
                ? Or(config.Logout_Waitingtime_Second_StandardLevel_Morethen, DefaultLongLimit)
                : Or(config.Logout_Waitingtime_Second_StandardLevel_Under, DefaultShortLimit);

            static int Or(int value, int otherwise) => value < 1 ? otherwise : value;
        }
    }

    /// <summary>Automatic hunting counts as activity, and nobody can leave a prison by being inactive.</summary>
    private static bool IsActive =>
        (CActorMyPlayer.HasInstance && !CActorMyPlayer.s_Instance.Hand.HasLeft)
        || (CMapManager.HasInstance && CMapManager.s_Instance.IsPrison);

    private void WatchIdle()
    {
        if (!s_bNotMoveKick || m_eCurrGameStep < EGameStep.GS_LOBBY || Input.Touches.Count > 0 || Input.Events.Count > 0 || IsActive)
        {
            m_fMotiondetectionTime = 0;
            if (m_nMotiondetectionMessage is { } open)
            {
                m_nMotiondetectionMessage = null;
                CMessageBox.ClosePopupIndex(open);
            }
            return;
        }
        m_fMotiondetectionTime += Clock.RealDelta;
        if (m_nMotiondetectionMessage != null && m_fMotiondetectionTime > IdleLimit + LongestWarning)
        {
            StillHere(CMessageBox.EButtonResult.TimeClose);
        }
        else if (m_fMotiondetectionTime > IdleLimit && m_nMotiondetectionMessage == null)
        {
            m_nMotiondetectionMessage = CMessageBox.ShowOneButton(CLocalization.GetValue("msg_not_motiondetection"),
                CLocalization.GetValue("Text_Not_Button"), StillHere, time: Warning);
        }
    }

    private void StillHere(CMessageBox.EButtonResult answer)
    {
        (m_fMotiondetectionTime, m_nMotiondetectionMessage) = (0, null);
        if (answer == CMessageBox.EButtonResult.TimeClose)
        {
            SignOutAbsent();
        }
    }

    /// <summary>
    /// Returns to the login and tells why. Adds messages the player hasn't read, such as how the character fell: after a night of
    /// hunting, that matters more than the inactivity.
    /// </summary>
    public void SignOutAbsent()
    {
        List<string> told = [.. CUIResources.s_Instance.MessageBox.Unread];
        if (CUIManager.HasInstance && CUIManager.s_Instance.GetWindow<CUIDeathPopup>() is { IsVisible: true } fall)
        {
            told.Add(fall.InShort);
        }
        BackToLogin();
        CMessageBox.Show(string.Join('\n', [.. told, CLocalization.GetValue("msg_pause_longtime")]));
    }
}
