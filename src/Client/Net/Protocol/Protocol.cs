namespace Tiv;

/// <summary>
/// The numbers of all messages: <c>CS_</c> are sent by the client, <c>SC_</c> by the server. The client finds answers by their
/// name: <c>CS_USER_BANK_INFO_REQ</c> is answered by <c>SC_USER_BANK_INFO_ACK</c>.
/// </summary>
internal static partial class Protocol
{
    public const float PROTOCOL_VERSION = 3.13f;

    public const int TAG_PROTOCOL_BASE = 0;
    public const int TAG_PROTOCOL_USER = 1;
    public const int TAG_PROTOCOL_CHAR = 2;
    public const int TAG_PROTOCOL_ITEM = 4;
    public const int TAG_PROTOCOL_QUEST = 5;
    public const int TAG_PROTOCOL_ZONE = 6;
    public const int TAG_PROTOCOL_GUILD = 7;
    public const int TAG_PROTOCOL_PATRY = 8;
    public const int TAG_PROTOCOL_CHAT = 9;
    public const int TAG_PROTOCOL_EVENT = 10;
    public const int TAG_PROTOCOL_SHOP = 11;
    public const int TAG_PROTOCOL_FRIEND = 12;
    public const int TAG_PROTOCOL_POST = 13;
    public const int TAG_PROTOCOL_MISSION = 14;
    public const int TAG_PROTOCOL_ACHEIVEMENT = 15;
    public const int TAG_PROTOCOL_BOARD = 16;
    public const int TAG_PROTOCOL_PET = 17;

    public const int ERR_NOT_ENOUGH_TALENT_POINT = 624;
    public const int ERR_INVALID_TALENT_INDEX = 625;
    public const int ERR_INVALID_TALENT_LEVEL = 626;
    public const int ERR_NO_PARENT_TALENT_SKILL = 627;

    public const int MAX_PREMIUMBUFF_GACHA_CARD_CNT = 10;
    public const int MAX_PREMIUMBUFF_GACHA_BUFF_SLOT = 4;
    public const int MAX_OPTION_COUNT = 3;
    public const uint MAX_SPONSOR_CODE_LEN = 50;
    public const int MAX_SPONSOR_NAME_LEN = 50;
}
