using static Tiv.CLocalization;

namespace Tiv;

internal static partial class CGameUtility
{
    /// <summary>Tells why a stay among other worlds or in a dungeon has ended. False for codes that have nothing to do with it.</summary>
    public static bool ShowPopupServerMsgInGame(Protocol.ErrorCode code, Action<Protocol.ErrorCode>? answered = null)
    {
        string? key = code switch
        {
            Protocol.ErrorCode.ERR_NO_LEVEL => "msg_crossworld_kickout_underlevel",
            Protocol.ErrorCode.ERR_ETERNAL_GARDEN_MAX_PLAYER => "msg_dungeon_occupied",
            Protocol.ErrorCode.ERR_ETERNAL_GARDEN_CW_TIME => "msg_entry_preoccupied",
            Protocol.ErrorCode.ERR_ETERNAL_GARDEN_TOWN_KICK => "msg_crossworld_kickout_lobby",
            _ => null,
        };
        if (key != null)
        {
            CMessageBox.ShowOneButton(GetValue(key), GetSysValue(SYS_KEY_TYPE.OkButton), _ => answered?.Invoke(code));
        }
        return key != null;
    }
}
