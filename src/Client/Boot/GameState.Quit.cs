using System.Collections;
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>The back key, and all ways to end the program.</summary>
internal sealed partial class GameState
{
    private const float LogoutWait = 3;

    private Routine? _asks;

    /// <summary>A page to open when the program ends.</summary>
    public string m_strQuitOpenUrl { get; set; } = "";

    public static bool IsGameQuit { get; private set; }

    /// <summary>Number of the open box that asks whether to leave.</summary>
    private static uint? s_question;

    /// <summary>True while a box asks whether to leave, so that no second one is opened.</summary>
    public static bool GameQuitting
    {
        get => field || IsGameQuit || (s_question is { } box && CMessageBox.IsAsked(box));
        set;
    }

    /// <summary>
    /// Asks with a box whether to end the program. <see cref="CMessageBox.EButtonResult.Close"/> ends it after any answer,
    /// otherwise only the given answer does.
    /// </summary>
    public void GameQuitMsg(string _msg, string _OkButtonName, string _CancelButtonName,
        CMessageBox.EButtonResult _eQuitResult, Action<CMessageBox.EButtonResult>? callBack = null)
    {
        if (GameQuitting)
        {
            return;
        }
        bool any = _eQuitResult == CMessageBox.EButtonResult.Close
            || (_eQuitResult == CMessageBox.EButtonResult.Cancel && _CancelButtonName.Length == 0);
        s_question = CMessageBox.ShowTwoButton(_msg, _OkButtonName, _CancelButtonName, answer =>
        {
            callBack?.Invoke(answer);
            bool agreed = answer == CMessageBox.EButtonResult.Ok;
            if (any || agreed == (_eQuitResult == CMessageBox.EButtonResult.Ok))
            {
                ApplicationQuit();
            }
        }, stays: !any && _eQuitResult == CMessageBox.EButtonResult.Ok);
    }

    public void AskToQuit() =>
        GameQuitMsg(GetSysValue(SYS_KEY_TYPE.MsgGameQuit), GetSysValue(SYS_KEY_TYPE.QuitButton),
            GetSysValue(SYS_KEY_TYPE.CancelButton), CMessageBox.EButtonResult.Ok);

    /// <summary>The player wants to leave: first the dungeon, if in one, otherwise the game.</summary>
    public void GameQuit()
    {
        if (!IsGameLoad || GameQuitting || CSceneLoadManager.s_blLoading)
        {
            return;
        }
        if (CUIManager.HasInstance && CUIManager.s_Instance.m_UIMainHUD is { } hud && hud.UIQuickMenu.IsExitButton())
        {
            string? league = LeagueQuestion;
            string question = league != null ? GetValue(league) : Leaving.Tell(GetValue("msg_dun_out"), to: 0);
            uint asked = CMessageBox.Show(question, CMessageBox.EButtonType.OkCancel, static answer =>
            {
                if (answer == CMessageBox.EButtonResult.Ok)
                {
                    LeaveMap();
                }
            });
            CMessageBox.KeepWhile(asked, () => LeagueQuestion == league);
        }
        else
        {
            AskWhenCalm(AskToQuit);
        }
    }

    /// <summary>Asks whether to leave the world. During a fight the question waits until the fight is over.</summary>
    public void AskWhenCalm(Action ask)
    {
        if (IsPossibleGameQuit())
        {
            ask();
        }
        else if (IsInFight)
        {
            CNotice.Refuse(GetValue("Text_Quit_AfterFight"));
            StopRoutine(_asks);
            _asks = StartRoutine(AskAfterFight(ask));
        }
    }

    private static bool IsInFight => CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.m_blBattleMode;

    /// <summary>Asks once the fight is over. If the player moves or hunts on meanwhile, the question is dropped.</summary>
    private IEnumerator AskAfterFight(Action ask)
    {
        while (IsInFight)
        {
            if (CActorMyPlayer.s_Instance is { IsSteered: true } or { Pursuit: not Pursuit.Nothing })
            {
                yield break;
            }
            yield return null;
        }
        if (CUIManager.HasInstance && !CUIManager.s_Instance.IsAnyWindowOpen) // a lost connection ends the fight, too; no question then
        {
            ask();
        }
    }

    /// <summary>The text that tells players of a league fight whether they can come back; null on other maps.</summary>
    private static string? LeagueQuestion
    {
        get
        {
            CNetData.League war = CMapManager.IsMonarchWarMap ? CNetData.s_Instance.MonarchWar : CNetData.s_Instance.WorldSiegeWar;
            return !CMapManager.Rules.IsLeague ? null : war.MayCome ? "Monarch_HUD_ExitMessage" : "Monarch_HUD_ExitMessage_2";
        }
    }

    private static void LeaveMap()
    {
        if (CMapManager.Rules.IsLeague && IsInFight)
        {
            CNotice.Refuse(GetValue("msg_battlemode_not_gameout"));
            return;
        }
        if (CUIManager.HasInstance)
        {
            CUIManager.s_Instance.CloseWindow(UI_UID.SiegeCountDown);
        }
        CNetHandler.s_Instance.OutDungeon(Travel.Wish);
    }

    /// <summary>False in a fight and on maps that can't be left; the player is told why.</summary>
    public static bool IsPossibleGameQuit()
    {
        bool fights = IsInFight || CGameUtility.IsJustTeleported;
        string? reason = CMapManager.HasInstance && CMapManager.s_Instance.IsNotExit ? "Text_CantNotUseTeleportItem"
            : fights ? "msg_battlemode_not_gameout"
            : null;
        if (reason != null)
        {
            CNotice.Refuse(GetValue(reason));
        }
        if (fights && CActorMyPlayer.HasInstance)
        {
            CActorMyPlayer.s_Instance.Rest(); // automatic hunting would never let the fight end
        }
        return reason == null;
    }

    /// <summary>Logs out and ends the program. Waits at most three seconds for the server's answer.</summary>
    public static void ApplicationQuit()
    {
        if (Leave())
        {
            CNetHandler.s_Instance.LoggedOut.Add(ApplicationQuit);
            s_Instance.CallAfter(LogoutWait, ApplicationQuit);
            return;
        }
        if (s_Instance.m_strQuitOpenUrl.Length > 0)
        {
            App.OpenLink(s_Instance.m_strQuitOpenUrl);
        }
        App.Quit();
    }

    /// <summary>Saves and logs out; only the first call does anything. True if an answer of the server is to be expected.</summary>
    private static bool Leave()
    {
        if (IsGameQuit)
        {
            return false;
        }
        IsGameQuit = true;
        COption.Save();
        Preferences.Current.Save();
        if (!CNetHandler.HasInstance || !CNetHandler.s_Instance.IsLogin)
        {
            return false;
        }
        CNetHandler.s_Instance.cs_user_logout_req();
        return true;
    }

    /// <summary>In seconds. A back key pressed right after a window closed was probably meant for that window, so it doesn't ask about quitting.</summary>
    private const float OneMore = 1.5f;
    private readonly Pause _closed = new(OneMore);

    private void BackKey()
    {
        if (CUIResources.s_Instance.OnEscape())
        {
            ClickSound();
            return;
        }
        if (CMapManager.HasInstance && (CNetHandler.s_Instance.IsOnStartMap || CQuestManager.IsGuideQuest))
        {
            CNotice.Refuse(GetValue("msg_guid_backkey_disable"));
            return;
        }
        CGameManager game = CGameManager.s_Instance;
        bool used = game.m_eCurrGameStep switch
        {
            CGameManager.EGameStep.GS_LOGIN or CGameManager.EGameStep.GS_LOBBY =>
                game.GetGameStepObject<CUIScreen>(game.m_eCurrGameStep)?.OnEscape() == true,
            CGameManager.EGameStep.GS_INGAME => CUIManager.HasInstance && CUIManager.s_Instance.OnEscape(),
            _ => false,
        };
        if (used)
        {
            _closed.Begin();
            ClickSound();
        }
        else if (!_closed.Runs)
        {
            GameQuit();
        }

        // like the window's close button
        static void ClickSound() => CUISoundManager.Play(CUISoundManager.ESoundType.BTTN_CLK, alarm: false);
    }
}
