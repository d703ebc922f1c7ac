/*
 * Fills the character slots, shows the details of the selected character and starts the game with
 * it. RefreshMyCharacterSlot is the common path after showing the view, a new list, a renaming or
 * a deletion: it sorts the characters, fills the slots and hands the choice of UsualPlayer to
 * SetSelected. A slot chosen by the player goes through OnChangeSlot and Change instead, which
 * call SetSelected behind a black cover. m_Selected is what the start button and the deletion work
 * on. Starting may first lead to the rename popup or a notice for guests before CUILobby.Play is
 * called.
 */
using System.Collections;

namespace Tiv;

/// <summary>The selection of one of the account's characters in this world.</summary>
internal sealed partial class CUILobbySelect : CUIBase
{
    /// <summary>
    /// This is the time the black cover takes to appear; the longer one below is the time it takes
    /// to vanish.
    /// </summary>
    private const float m_fFadeInDuration = 0.1f;
    private const float m_fFadeOutDuration = 0.3f;

    private CUILobby m_UILobby = null!;
    private List<CUILobbyCharacterSlot> m_Slots = [];
    private Node m_Detail = null!;
    private Label m_txtClass = null!;
    private Label m_txtLevel = null!;
    private Picture m_imgClass = null!;
    private Label m_txtNickname = null!;
    private Label m_txtCurrMap = null!;
    private Label m_txtGuild = null!;
    private Label m_txtMakeDay = null!;
    private Label m_txtLastLogOut = null!;
    private UIButton m_btnGameStart = null!;
    private UIButton m_btnBack = null!;
    private CUILobbyNameChangePopup m_popupNameChange = null!;
    private Picture m_imgFadeCover = null!;
    private CNetData.CPlayerLoginData? m_Selected;
    /// <summary>
    /// The running change of character, kept so that a new choice can stop it.
    /// </summary>
    private Routine? _change;

    /// <summary>The character to select when the view is shown next; 0 means the one played last.</summary>
    public uint ReservedPlayer { get; set; }

    public UIButton StartButton => m_btnGameStart;

    private static CNetHandler Net => CNetHandler.s_Instance;
    private static CNetData Data => CNetData.s_Instance;

    /// <summary>
    /// Closes one window per press, in the order of the array, and returns true. False means none
    /// was open, and CUILobby then goes back to the login.
    /// </summary>
    public bool OnEscape()
    {
        Node[] windows = [m_goCharacterDeleteWindow, m_goDisableCharacterWindow, m_popupNameChange.Node];
        if (Array.Find(windows, static window => window.ActiveSelf) is not { } open)
        {
            return false;
        }
        open.ActiveSelf = false;
        return true;
    }

    protected override void OnCreate()
    {
        m_btnGameStart.Clicked.Add(OnGameStartButton);
        m_btnBack.Clicked.Add(m_UILobby.MovePreScenes);
        m_Slots.ForEach(slot => slot.Chosen.Add(OnChangeSlot));
        this.Hear(Net.CharactersListed, OnListed);
        this.Hear(Net.CharacterRenamed, OnRenamed);
        m_btnDisableCharacter.Clicked.Add(RefreshMyInactiveCharacterSlot);
        BindDeletion();
        ContentBlockCheckCharacterDirectDelete();
    }

    protected override void OnShown()
    {
        // Clears the cover, whatever opacity an earlier change left it with.
        Cover(0);
        m_goCharacterDeleteWindow.ActiveSelf = m_goDisableCharacterWindow.ActiveSelf = false;
        m_popupNameChange.ClosePopup();
        RefreshMyCharacterSlot(ReservedPlayer != 0 ? ReservedPlayer : Data.m_nSelectPlayerID);
        // A reservation counts for one showing only; the next one falls back to m_nSelectPlayerID.
        ReservedPlayer = 0;
    }

    private void OnListed()
    {
        // A hidden view can skip the new list, because OnShown fills the slots anyway.
        if (!ACTIVE)
        {
            return;
        }
        uint chosen = m_Selected?.m_nPlayerUID ?? 0;
        RefreshMyCharacterSlot(chosen);
        // If character 7 was selected and has vanished, the refresh picks another, say 9, and the
        // differing UID closes the window. It also closes if 7 is still there but now marked for
        // deletion.
        if (m_Selected is not { m_bDel: Alive } || m_Selected.m_nPlayerUID != chosen)
        {
            CloseDeletion(); // the deletion was carried out, though its answer was lost
        }
        if (m_popupNameChange.CurCharData is { } renamed
            && Data.FIndMyPlayerByUID(renamed.m_nPlayerUID) is not { m_byNickNameAlterFlag: not 0 })
        {
            m_popupNameChange.ClosePopup(); // the renaming was carried out, too
        }
    }

    private void RefreshMyCharacterSlot(uint select)
    {
        // Slots are filled by position, so the list has to be in slot order first. With 6 slots, 4
        // of them open, and 3 characters, positions 0 to 2 are taken, 3 is free, and 4 and 5 are
        // locked.
        Data.SortMyPlayerDataBySlot();
        for (int index = 0; index < m_Slots.Count; index++)
        {
            if (index >= Data.m_nOpenSlotCount)
            {
                m_Slots[index].SetLockSlot();
            }
            else if (Data.FindMyPlayerByIndex(index) is { } player)
            {
                m_Slots[index].SetSlot(player);
            }
            else
            {
                m_Slots[index].ClearSlot();
            }
        }
        CUILobbyCharacterSlot? chosen = UsualPlayer(select) is { } usual ? m_Slots.Find(slot => slot.Player == usual) : null;
        SetSelected(chosen?.Player);
        // Has to follow the loop, as filling a slot resets its selection.
        chosen?.SelectSlot(true);
        // An empty list means that there are no characters only once the server has sent it;
        // before that, creation must not open.
        if (chosen == null && Data.PlayerListReceived)
        {
            m_UILobby.MoveToCharacterCreate(); // the last character has been deleted
        }
    }

    /// <summary>The character asked for; otherwise the first that can play.</summary>
    public static CNetData.CPlayerLoginData? UsualPlayer(uint asked)
    {
        Data.SortMyPlayerDataBySlot();
        // Characters beyond the open slots are left out, so they can't be selected or started from
        // here.
        List<CNetData.CPlayerLoginData> players = [.. Data.m_MyPlayerList.Take(Data.m_nOpenSlotCount)];
        // If the character asked for is being deleted, the first living one is taken. If none is
        // alive, the first of all is returned, so that its remaining time can be shown; without
        // characters the result is null.
        return players.Find(player => player.m_bDel == Alive && player.m_nPlayerUID == asked)
            ?? players.Find(static player => player.m_bDel == Alive) ?? players.FirstOrDefault();
    }

    private void OnChangeSlot(CUILobbyCharacterSlot slot)
    {
        // Locked slots can't be switched on, so a slot without a player is a free one here.
        if (slot.Player == null)
        {
            m_UILobby.MoveToCharacterCreate();
        }
        else
        {
            // Two changes at once would both move the cover, and the older one could select its
            // character last. The new change goes on from the opacity reached so far.
            StopRoutine(_change);
            _change = StartRoutine(Change(slot.Player));
        }
    }

    /// <summary>Fades to black, changes the character and fades in again.</summary>
    private IEnumerator Change(CNetData.CPlayerLoginData player)
    {
        // The opacity grows by the frame's share of the duration: a RealDelta of 0.02 adds 0.2, so
        // black is reached in about five frames. Cover clamps at 1 and 0, which lets both loops
        // end exactly there.
        for (; m_imgFadeCover.Color.A < 1; Cover(m_imgFadeCover.Color.A + Clock.RealDelta / m_fFadeInDuration))
        {
            yield return null;
        }
        // Done while the cover is opaque, so the swap of details isn't seen through it.
        SetSelected(player);
        for (; m_imgFadeCover.Color.A > 0; Cover(m_imgFadeCover.Color.A - Clock.RealDelta / m_fFadeOutDuration))
        {
            yield return null;
        }
    }

    private void Cover(float opacity) => m_imgFadeCover.Color = Color.Black.WithAlpha(Math.Clamp(opacity, 0, 1));

    private void SetSelected(CNetData.CPlayerLoginData? player)
    {
        // Set first, because ShowTimeLeft below reads it. Null is allowed and empties the view,
        // including the model.
        m_Selected = player;
        m_Detail.ActiveSelf = player != null;
        bool alive = player is { m_bDel: Alive };
        // Starting and deleting are offered for a living character only; one being deleted gets
        // the waiting display, and without a character both are hidden.
        m_btnGameStart.Node.ActiveSelf = m_goDelete.ActiveSelf = alive;
        m_goCharDeleteWait.ActiveSelf = player != null && !alive;
        m_UILobby.SetModel(player);
        if (player == null)
        {
            return;
        }
        // Fills in the time at once instead of leaving the old text until OnFrame's next update.
        ShowTimeLeft();
        var playerClass = (EPlayerClass)player.m_bClass;
        m_txtClass.Text = CGameUtility.GetClassName(playerClass);
        m_txtLevel.Text = StringHelper.Level(player.m_bLevel);
        m_imgClass.Sprite = CGameUtility.GetClassSprite(playerClass);
        m_txtNickname.Text = player.m_strPlayerName;
        m_txtCurrMap.Text = CGameTable.MapData.GetValue(player.m_nMapID).Name;
        m_txtGuild.Text = player.m_nGuildUID == 0 ? CLocalization.GetValue("Text_NoGuild") : player.m_chGuildName;
        m_txtMakeDay.Text = Day(player.m_tCreate);
        m_txtLastLogOut.Text = player.m_tLogOff == -1 ? "-" : Day(player.m_tLogOff);
    }

    private static string Day(long time) => StringHelper.DateFormatForLobby(GameTimer.ServerTimeToDateTime(time));

    private void OnGameStartButton()
    {
        if (m_Selected == null)
        {
            return;
        }
        // Renaming comes before the guest notice: this button doesn't start a character that still
        // needs a new name.
        if (m_Selected.m_byNickNameAlterFlag != 0)
        {
            m_popupNameChange.OpenPopup(m_Selected);
        }
        else if (AuthManager.IsAtRisk && !CUILobbyCreate.GuestTold)
        {
            CMessageBox.Show(CLocalization.GetValue("msg_login_guest_join"), CMessageBox.EButtonType.OK, _ => OnGameStart());
        }
        else
        {
            OnGameStart();
        }
    }

    private void OnGameStart()
    {
        // Checked here rather than in the button's handler, as the connection or the selection may
        // have changed while the guest notice was open.
        if (Net.Disconnected.Value)
        {
            CNotice.Refuse(CLocalization.GetSysValue(CLocalization.SYS_KEY_TYPE.MsgServerReconnect));
        }
        else if (m_Selected is { m_bDel: Alive } player
            // the game may have been started while the question above was open
            && Net.Journey is Journey.Nowhere)
        {
            m_UILobby.Play(player);
        }
    }

    private void OnRenamed(CharacterAnswer answer)
    {
        // The popup closes after a failure too. After a success, the refresh selects the renamed
        // character and puts its current data in the slot.
        m_popupNameChange.ClosePopup();
        if (answer.Result == 0)
        {
            RefreshMyCharacterSlot(answer.PlayerUID);
        }
    }
}
