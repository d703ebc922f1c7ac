/*
 * Fades the screen out and then asks the server to let the player go back; success closes the
 * connection and moves the game to the lobby step, while a refusal removes the fade again so that
 * play can go on.
 */
using System.Collections;

namespace Tiv;

/// <summary>Returns to the lobby to choose another character. The session continues, so no new login is needed.</summary>
internal sealed partial class CNetHandler
{
    public void cs_user_goto_loginsvr_req() => StartRoutine(MoveLobbyScene());

    private IEnumerator MoveLobbyScene()
    {
        if (CGameManager.HasInstance)
        {
            yield return CGameManager.s_Instance.FadeScreen(blFadeIn: false);
        }
        Step(Protocol.CS_USER_GOTO_LOGINSVR_REQ, () => Ask(CS_USER_GOTO_LOGINSVR_REQ()));
    }

    [Answer(Protocol.SC_USER_GOTO_LOGINSVR_ACK)]
    private void sc_user_goto_loginsvr_ack(Protocol.ErrorCode result)
    {
        if (TellFailure(result))
        {
            if (CGameManager.HasInstance)
            {
                CGameManager.s_Instance.FadeNone();
            }
            return;
        }
        Close();
        // Cleared before the game step changes, so that the lobby doesn't start with the flag of
        // an earlier list.
        NetData.PlayerListReceived = false;
        CGameManager.s_Instance.MoveGameStep(CGameManager.EGameStep.GS_LOBBY);
    }
}
