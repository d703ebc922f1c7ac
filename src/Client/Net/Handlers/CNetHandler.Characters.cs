/*
 * Keeps the account's character list in NetData in step with the server and reports each answer
 * through a signal. A list request empties the stored list, and the answer fills it and sets
 * PlayerListReceived. Choosing a character stores its id and enters its map. Deletion either
 * removes an entry or marks it with a state and time, which a cancellation sets back to 0. Several
 * signals are raised for failures as well, so listeners must look at the result first.
 */
namespace Tiv;

/// <summary>The characters of the account: list, choice, creation and deletion.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>
    /// The state in a deletion answer with which the character is removed from the list, even if
    /// direct deletion wasn't asked for.
    /// </summary>
    private const int DeletedForGood = 1;

    public Signal CharactersListed { get; } = new();
    public Signal<CharacterAnswer> CharacterSelected { get; } = new();
    public Signal<CharacterAnswer> CharacterCreated { get; } = new();

    /// <summary>Raised with the result of a name check.</summary>
    public Signal<Protocol.ErrorCode> NameChecked { get; } = new();
    public Signal<CharacterAnswer> DeletionChecked { get; } = new();
    /// <summary>
    /// Also raised when a deletion was refused, and after a pending one has been cancelled.
    /// Listeners can't take it as proof that the character is gone.
    /// </summary>
    public Signal<CharacterAnswer> CharacterDeleted { get; } = new();

    /// <summary>How many characters can still be deleted immediately.</summary>
    public Signal<int> DirectDeletionsLeft { get; } = new();

    /// <summary>
    /// The list is emptied here because the answer only adds to it. Until that answer arrives,
    /// PlayerListReceived tells an unknown list from an empty one.
    /// </summary>
    public void cs_user_player_list_req()
    {
        NetData.ClearMyPlayerList();
        NetData.PlayerListReceived = false;
        Step(Protocol.CS_USER_PLAYER_LIST_REQ, AskForCharacters);
    }

    /// <summary>
    /// Sends 886 if the server is Taiwan's and not Korea's, and 82 in all other cases, including
    /// servers that are neither.
    /// </summary>
    private void AskForCharacters() =>
        Ask(CS_USER_PLAYER_LIST_REQ(!ProjectSetting.IsKoreaServer() && ProjectSetting.IsTaiwanServer() ? 886 : 82));

    public void cs_user_player_select_req(uint nPlayerUID) =>
        Step(Protocol.CS_USER_PLAYER_SELECT_REQ, () => Ask(CS_USER_PLAYER_SELECT_REQ(nPlayerUID)));
    public void cs_user_player_delete_cancel_req(uint nPlayerUID) => SendAndWait(CS_USER_PLAYER_DELETE_CANCEL_REQ(nPlayerUID));
    public void cs_user_player_direct_delete_info_req() => AskAndWait(CS_USER_PLAYER_DIRECT_DELETE_INFO_REQ());

    public void cs_user_player_create_req(string strName, int nClass, int nFaceType, bool promised = false)
    {
        const int Ordinary = 1;
        const int Promised = 2;
        Send(CS_USER_PLAYER_CREATE_REQ(strName, nClass, nFaceType, promised ? Promised : Ordinary));
    }

    public void cs_user_player_name_check_req(string strName) =>
        Ask(CS_USER_PLAYER_NAME_CHECK_REQ(strName));

    public void cs_user_player_delete_able_req(uint nPlayerUID, bool bIsDirectDelete) =>
        SendAndWait(CS_USER_PLAYER_DELETE_ABLE_REQ(nPlayerUID, bIsDirectDelete));
    public void cs_user_player_delete_req(uint nPlayerUID, bool bIsDirectDelete) =>
        SendAndWait(CS_USER_PLAYER_DELETE_REQ(nPlayerUID, bIsDirectDelete));

    [Answer(Protocol.SC_USER_PLAYER_LIST_ACK)]
    private void sc_user_player_list_ack(int places, List<CNetData.CPlayerLoginData> characters, int unused, int diamonds, int freeDiamonds)
    {
        NetData.m_nOpenSlotCount = places;
        characters.ForEach(NetData.AddMyPlayer);
        // The cast comes before the sum, so two large amounts can't overflow an int: 2,000,000,000
        // and 1,000,000,000 give 3,000,000,000.
        NetData.m_PropertyData.Dia = (long)diamonds + freeDiamonds;
        // Set before the signal, so that listeners find the list complete and marked as received.
        NetData.PlayerListReceived = true;
        CharactersListed.Raise();
    }

    [Answer(Protocol.SC_USER_PLAYER_SELECT_ACK)]
    private void sc_user_player_select_ack(Protocol.ErrorCode result, uint uid)
    {
        if (result != 0)
        {
            ServerErrorCode(result);
        }
        else
        {
            // The map is looked up before the old selection is cleared. A character that isn't in
            // the list starts on BASE_MAP.
            uint map = NetData.FIndMyPlayerByUID(uid)?.m_nMapID ?? BASE_MAP;
            NetData.Clear_SelectPlayer();
            // The new id is stored after the clearing and before the zone is entered, so that it
            // is in place for whatever entering the zone sets off.
            NetData.m_nSelectPlayerID = uid;
            LeaveMaps();
            EnterZone(Travel.Order, map, 0);
        }
        CharacterSelected.Raise(new CharacterAnswer(result, uid));
    }

    [Answer(Protocol.SC_USER_PLAYER_CREATE_ACK)]
    private void sc_user_player_create_ack(Protocol.ErrorCode result, CNetData.CPlayerLoginData entry)
    {
        if (result != 0)
        {
            // No error is shown here; the listener gets the code and has to tell the player. The
            // uid stays 0 and the entry sent along is ignored.
            CharacterCreated.Raise(new CharacterAnswer(result));
            return;
        }
        NetData.AddMyPlayer(entry);
        CharacterCreated.Raise(new CharacterAnswer(result, entry.m_nPlayerUID));
    }

    /// <summary>
    /// The name isn't passed on, so a listener has to remember which one it asked about.
    /// </summary>
    [Answer(Protocol.SC_USER_PLAYER_NAME_CHECK_ACK)]
    private void sc_user_player_name_check_ack(Protocol.ErrorCode result, [Sent(CNetData.MAX_PLAYER_NAME_SIZE)] string name) =>
        NameChecked.Raise(result);

    [Answer(Protocol.SC_USER_PLAYER_DELETE_ABLE_ACK)]
    private void sc_user_player_delete_able_ack(Protocol.ErrorCode result, uint uid, bool direct)
    {
        DeletionChecked.Raise(new CharacterAnswer(result, uid, direct));
    }

    [Answer(Protocol.SC_USER_PLAYER_DELETE_ACK)]
    private void sc_user_player_delete_ack(Protocol.ErrorCode result, uint uid,
        byte state, long time, bool direct, List<CNetData.CPlayerLoginData> characters)
    {
        if (result == 0)
        {
            // The selection is dropped even if the character is only marked for deletion and stays
            // in the list.
            if (NetData.m_nSelectPlayerID == uid)
            {
                NetData.m_nSelectPlayerID = 0;
            }
            if (direct || state == DeletedForGood)
            {
                TitleFavoriteManager.Titles.RemoveCharData(uid);
                NetData.RemoveMyPlayer(uid);
            }
            else
            {
                // The character stays in the list with its state and time, so its deletion can
                // still be cancelled.
                Mark(uid, state, time);
            }
        }
        // Stands outside the success branch, so characters sent along are added after a refusal,
        // too. It follows the removal, which therefore can't take out an entry that was just
        // added.
        characters.ForEach(NetData.AddMyPlayer);
        CharacterDeleted.Raise(new CharacterAnswer(result, uid, direct));
    }

    [Answer(Protocol.SC_USER_PLAYER_DELETE_CANCEL_ACK)]
    private void sc_user_player_delete_cancel_ack(Protocol.ErrorCode result, uint uid)
    {
        if (result != 0)
        {
            ServerErrorCode(result);
            return;
        }
        Mark(uid, 0, 0);
        CharacterDeleted.Raise(new CharacterAnswer(result, uid));
    }

    [Answer(Protocol.SC_USER_PLAYER_DIRECT_DELETE_INFO_ACK)]
    private void sc_user_player_direct_delete_info_ack(int remainingDirectDeletion) => DirectDeletionsLeft.Raise(remainingDirectDeletion);

    /// <summary>
    /// Does nothing if the character isn't in the list.
    /// </summary>
    private void Mark(uint uid, byte state, long time)
    {
        if (NetData.FIndMyPlayerByUID(uid) is { } entry)
        {
            (entry.m_bDel, entry.m_lDel) = (state, time);
        }
    }
}

/// <summary>The server's answer about a character; result 0 means success.</summary>
internal readonly record struct CharacterAnswer(Protocol.ErrorCode Result, uint PlayerUID = 0, bool Direct = false);
