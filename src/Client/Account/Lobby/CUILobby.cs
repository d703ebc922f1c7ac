/*
 * Holds the selection view and the creation view, and Activate shows one of them and hides the
 * other. OnStart runs Begin, which waits for the character list and then either plays at once or
 * builds the stage and picks a view. Later switches go through Show, which fades to black, calls
 * Activate and fades in again. Both views call Play, which fades out and asks the server for the
 * character; OnSelected steps in only when that request is refused.
 */
using System.Collections;

namespace Tiv;

/// <summary>The lobby: players select or create a character. Accounts without one begin with creation.</summary>
internal sealed partial class CUILobby : CUIScreen
{
    private CUILobbySelect m_lobbySelect = null!;
    private CUILobbyCreate m_lobbyCreate = null!;

    protected override CGameManager.EGameStep Step => CGameManager.EGameStep.GS_LOBBY;

    protected override UIButton[] Onward => [m_lobbyCreate.CreateButton, m_lobbySelect.StartButton];

    /// <summary>
    /// A view returns true when it has dealt with the key itself; false here means leaving that
    /// view. While neither view is active, as during Begin, the result is false.
    /// </summary>
    public override bool OnEscape()
    {
        if (m_lobbyCreate.ACTIVE)
        {
            if (!m_lobbyCreate.OnEscape())
            {
                LeaveCreation();
            }
            return true;
        }
        if (m_lobbySelect.ACTIVE && !m_lobbySelect.OnEscape())
        {
            MovePreScenes();
        }
        return m_lobbySelect.ACTIVE;
    }

    public void MoveToCharacterCreate() => Show(create: true);

    public void MoveToCharacterSelect(uint player)
    {
        // Set before Show, because the selection reads this value once, when Activate shows it,
        // and then resets it to 0.
        m_lobbySelect.ReservedPlayer = player;
        Show(create: false);
    }

    public void Play(CNetData.CPlayerLoginData player)
    {
        // Cleared so that the next Begin shows the selection instead of starting a character at
        // once.
        GameState.StraightIn = false;
        FBAnalytics.EventStartGame(player.m_nPlayerUID, player.m_bClass, player.m_bLevel);
        StartRoutine(StartGame(player.m_nPlayerUID));
    }

    /// <summary>Signs out and shows the login.</summary>
    public void MovePreScenes()
    {
        CNetHandler.s_Instance.cs_user_logout_req();
        CGameManager.s_Instance.BackToLogin();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // Both stay hidden until Begin has the list, since showing the selection fills its slots
        // from that list.
        m_lobbySelect.ACTIVE = m_lobbyCreate.ACTIVE = false;
        this.Hear(CNetHandler.s_Instance.CharacterSelected, OnSelected);
        // characters may have been made or deleted meanwhile
        this.Hear(CNetHandler.s_Instance.LoggedInAgain, CNetHandler.s_Instance.cs_user_player_list_req);
    }

    protected override void OnStart() => StartRoutine(Begin());
    protected override void OnDestroyed() => PreemptCharHelper.ClearPreeCharData();

    private static bool HasPlayers => CNetData.s_Instance.GetMyPlayerCount() > 0;

    /// <summary>Asks for the list of characters again if the player comes back from the world.</summary>
    private IEnumerator Begin()
    {
        CNetHandler net = CNetHandler.s_Instance;
        if (!net.IsLogined)
        {
            yield break; // the session ended while this scene was loading; the login comes next
        }
        if (!CNetData.s_Instance.PlayerListReceived)
        {
            net.Connect();
            net.cs_user_player_list_req();
            yield return Wait.Until(static () => CNetData.s_Instance.PlayerListReceived);
        }
        // UsualPlayer may return a character that is being deleted if no other is left, or null
        // without any. The pattern turns both away, and the selection or creation is shown
        // instead.
        if (GameState.StraightIn && CUILobbySelect.UsualPlayer(CNetData.s_Instance.m_nSelectPlayerID) is { m_bDel: 0 } player)
        {
            Play(player);
            yield break;
        }
        yield return BuildStage();
        bool promised = PreemptCharHelper.IsPreemptCharacterMode();
        // A reserved character needs an open slot: with 4 characters and 4 open slots, the message
        // appears and the selection is shown.
        if (promised && CNetData.s_Instance.GetMyPlayerCount() >= CNetData.s_Instance.m_nOpenSlotCount)
        {
            CMessageBox.Show(CLocalization.GetValue("msg_preelogin_not_enough_slot"));
            promised = false;
        }
        Activate(create: promised || !HasPlayers);
    }

    private void LeaveCreation()
    {
        if (HasPlayers)
        {
            Show(create: false);
        }
        else
        {
            // Without characters there is no selection to go back to. The choices are read from
            // the view's widgets, so they are saved before it is left.
            m_lobbyCreate.Remember();
            MovePreScenes();
        }
    }

    private IEnumerator StartGame(uint player)
    {
        yield return CGameManager.s_Instance.FadeScreen(blFadeIn: false);
        CNetHandler.s_Instance.cs_user_player_select_req(player);
    }

    /// <summary>If the server refuses the character, the selection is shown again.</summary>
    private void OnSelected(CharacterAnswer answer)
    {
        if (answer.Result != 0)
        {
            // Undoes the fade of StartGame; otherwise the refused player would be left with a dark
            // screen. Play may also have come from creation, so the view is set explicitly.
            CGameManager.s_Instance.FadeNone();
            Activate(create: false);
        }
    }

    private void Show(bool create) => StartRoutine(Change(create));

    private IEnumerator Change(bool create)
    {
        yield return CGameManager.s_Instance.FadeScreen(blFadeIn: false);
        Activate(create);
        yield return CGameManager.s_Instance.FadeScreen(blFadeIn: true);
    }

    private void Activate(bool create)
    {
        m_lobbySelect.ACTIVE = !create;
        m_lobbyCreate.ACTIVE = create;
    }
}
