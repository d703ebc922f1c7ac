/*
 * Takes a deletion through a check by the server, a window where the name is typed, and the
 * request itself. Immediate deletion puts a step in front: the server tells how many are left, and
 * the player accepts the price. Both ways meet in OnDeletionChecked, which opens the window;
 * OnConfirm sends the request, and OnDeleted closes the window and refreshes the slots. m_Selected
 * is the character on display, while _leaving is the one the window was opened for. OnFrame counts
 * down the time of a selected character that is already being deleted.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Deletion of a character: after some days, or at once for diamonds. The player has to type its name.</summary>
internal sealed partial class CUILobbySelect
{
    private const byte Alive = (byte)EPlayerDelState.DEL_STATE_LIVE;

    private UIButton m_btnDeleteCharacter = null!;
    private UIButton m_btnCharDirectDelete = null!;
    private Node m_goCharacterDeleteWindow = null!;
    private Label m_txtCharacterDeleteInputNotice = null!;
    private TextInput m_inpCharacterDeleteCheckNickname = null!;
    private UIButton m_btnCharacterDeleteLastOk = null!;
    private Node m_goDelete = null!;
    private Node m_goCharDeleteWait = null!;
    private Label m_txtDeleteWaitTime = null!;
    private UIButton m_btnDeleteWaitCancel = null!;
    private bool m_isDirectDelete;

    /// <summary>The character that the open deletion window is about.</summary>
    private CNetData.CPlayerLoginData? _leaving;

    /// <summary>The character whose deletion time is over and for which the list was asked for anew; asked only once.</summary>
    private uint _gone;

    protected override void OnFrame()
    {
        // Without a selection the pattern fails as well, so ShowTimeLeft can rely on m_Selected.
        if (m_Selected is { m_bDel: not Alive } && GameTimer.NextSecond())
        {
            ShowTimeLeft();
            if (GameTimer.TimeLeft(m_Selected.m_lDel) <= TimeSpan.Zero && _gone != m_Selected.m_nPlayerUID)
            {
                // Until the new list arrives, the old entry still has no time left, and without
                // this mark the request would be repeated. The answer comes back through OnListed.
                _gone = m_Selected.m_nPlayerUID;
                Net.cs_user_player_list_req();
            }
        }
    }

    /// <summary>
    /// Needs a selected character; OnFrame and SetSelected both make sure of it before the call.
    /// </summary>
    private void ShowTimeLeft() => m_txtDeleteWaitTime.Text = GetDeleteLeftTime(m_Selected!.m_lDel);

    public static string GetDeleteLeftTime(long lEndTime)
    {
        TimeSpan left = GameTimer.TimeLeft(lEndTime);
        // TotalHours includes the days: 2 days, 3 hours and 5 minutes give 51 hours and 5 minutes,
        // where Hours alone would give 3.
        return Format("Text_DelWaitTimeFormat", (int)left.TotalHours, left.Minutes, left.Seconds);
    }

    /// <summary>Called from the window's template.</summary>
    private void CloseDeletion() => m_goCharacterDeleteWindow.ActiveSelf = false;

    private void BindDeletion()
    {
        // The second argument tells the server which kind of deletion is meant: false here, true
        // for the immediate one. It comes back as answer.Direct.
        m_btnDeleteCharacter.Clicked.Add(() => Net.cs_user_player_delete_able_req(m_Selected!.m_nPlayerUID, false));
        m_btnCharDirectDelete.Clicked.Add(Net.cs_user_player_direct_delete_info_req);
        m_btnCharacterDeleteLastOk.Clicked.Add(OnConfirm);
        m_btnDeleteWaitCancel.Clicked.Add(() => Net.cs_user_player_delete_cancel_req(m_Selected!.m_nPlayerUID));
        this.Hear(Net.DeletionChecked, OnDeletionChecked);
        this.Hear(Net.CharacterDeleted, OnDeleted);
        this.Hear(Net.DirectDeletionsLeft, OnDirectDeletionsLeft);
    }

    private void OnDirectDeletionsLeft(int left)
    {
        int price = CGameTable.GameConfig.ChaDirectDeletePrice;
        if (left < 1)
        {
            CMessageBox.Show(GetValue("CharDirectDltCountRunningOut"), CMessageBox.EButtonType.OK);
            return;
        }
        CMessageBox.CostShow(Format("CharDirectDltCount2", left), CMessageBox.EButtonType.OkCancel, (uint)EPropertType.DIA, price, answer =>
        {
            // The selection is checked again, since a new list may have emptied it while the box
            // was open.
            if (answer == CMessageBox.EButtonResult.Ok && m_Selected != null)
            {
                Net.cs_user_player_delete_able_req(m_Selected.m_nPlayerUID, true);
            }
        }, checkCost: true);
    }

    private void OnDeletionChecked(CharacterAnswer answer)
    {
        bool tooLow = answer.Result == Protocol.ErrorCode.ERR_INVALID_PLAYER_DELETE_LEVEL;
        if (answer.Result != 0 && !(tooLow && answer.Direct)) // immediate deletion, which costs diamonds, is allowed at any level
        {
            // The name of the error code serves as the key of its text, and the level is passed
            // along for a text that mentions it.
            string code = answer.Result.ToString();
            CMessageBox.Show(Format(code, CGameTable.GameConfig.Character_Delete_Level));
            return;
        }
        // Looked up by the answer's UID rather than taken from m_Selected, which may have changed
        // since the request. If the character is gone, no window opens.
        _leaving = Data.FIndMyPlayerByUID(answer.PlayerUID);
        if (_leaving == null)
        {
            return;
        }
        // Kept for OnConfirm, which sends the normal request directly but asks once more before an
        // immediate deletion.
        m_isDirectDelete = answer.Direct;
        string tip = answer.Direct ? "" : "\n" + GetValue("msg_delete_char_tip");
        m_txtCharacterDeleteInputNotice.Text = $"{Who(_leaving)}\n{GetValue("msg_delete_char_warning")}{tip}";
        m_inpCharacterDeleteCheckNickname.Value = "";
        m_goCharacterDeleteWindow.ActiveSelf = true;
        m_inpCharacterDeleteCheckNickname.Focus();
    }

    private void OnConfirm()
    {
        if (_leaving is not { } leaving)
        {
            return;
        }
        // The comparison is exact, without trimming: for "Anna", both "anna" and "Anna " are
        // refused. The window stays open for another try.
        if (m_inpCharacterDeleteCheckNickname.Value != leaving.m_strPlayerName)
        {
            CMessageBox.Show(GetValue("msg_delete_wrong_name"));
        }
        else if (!m_isDirectDelete)
        {
            // The window isn't closed here; OnDeleted does that when the answer arrives, whether
            // it succeeded or not.
            Net.cs_user_player_delete_req(leaving.m_nPlayerUID, false);
        }
        else
        {
            CMessageBox.Show($"{Who(leaving)}\n{GetValue("msg_delete_char_now")}", CMessageBox.EButtonType.OkCancel, answer =>
            {
                if (answer == CMessageBox.EButtonResult.Ok)
                {
                    Net.cs_user_player_delete_req(leaving.m_nPlayerUID, true);
                }
                else
                {
                    CloseDeletion();
                }
            });
        }
    }

    private static string Who(CNetData.CPlayerLoginData character) =>
        $"{GetValue("DltCharName")} {character.m_strPlayerName}\n{GetValue("DltCharLv")} {character.m_bLevel}\n";

    private void OnDeleted(CharacterAnswer answer)
    {
        CloseDeletion();
        if (answer.Result != 0)
        {
            CMessageBox.Show(GetValue("msg_player_delete_fail"));
            return;
        }
        if (answer.Direct)
        {
            // The price is taken off the local count only after a successful immediate deletion;
            // failures have already returned above.
            Data.m_PropertyData.Dia -= CGameTable.GameConfig.ChaDirectDeletePrice;
        }
        // If the character in the answer is alive, its deletion was cancelled and it is selected.
        // Otherwise the last played one is asked for, and UsualPlayer finds a substitute if that
        // one can't be used.
        RefreshMyCharacterSlot(Data.FIndMyPlayerByUID(answer.PlayerUID) is { m_bDel: Alive } restored
            ? restored.m_nPlayerUID
            : Data.m_nSelectPlayerID);
    }
}
