/*
 * Renames a character in two separate requests: one checks whether the name is free, the other
 * changes it. Each answer raises its signal on success and on failure alike, so a listener always
 * hears how the request ended.
 */
namespace Tiv;

/// <summary>Renaming a character in the lobby.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>Raised with the new name if it is free; empty if it was refused.</summary>
    public Signal<string> NewNameChecked { get; } = new();
    public Signal<CharacterAnswer> CharacterRenamed { get; } = new();

    public void cs_user_player_name_change_check_req(string strName) =>
        SendAndWait(CS_USER_PLAYER_NAME_CHANGE_CHECK_REQ(strName));

    public void cs_user_player_name_change_req(uint nPlayerId, string strName) =>
        SendAndWait(CS_USER_PLAYER_NAME_CHANGE_REQ(nPlayerId, strName));

    [Answer(Protocol.SC_USER_PLAYER_NAME_CHANGE_CHECK_ACK)]
    private void sc_user_player_name_change_check_ack(Protocol.ErrorCode result, [Sent(CNetData.MAX_PLAYER_NAME_SIZE)] string name)
    {
        if (result != 0)
        {
            ServerErrorCode(result);
        }
        // The empty name comes after the error was shown, so listeners needn't show it again.
        NewNameChecked.Raise(result == 0 ? name : "");
    }

    [Answer(Protocol.SC_USER_PLAYER_NAME_CHANGE_ACK)]
    private void sc_user_player_name_change_ack(Protocol.ErrorCode result, CNetData.CPlayerLoginData entry)
    {
        if (result != 0)
        {
            ServerErrorCode(result);
            CharacterRenamed.Raise(new CharacterAnswer(result));
            return;
        }
        // The renamed entry is stored before the signal, so that listeners find the new name in
        // NetData.
        NetData.AddMyPlayer(entry);
        CharacterRenamed.Raise(new CharacterAnswer(result, entry.m_nPlayerUID));
    }
}
