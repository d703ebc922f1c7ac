namespace Tiv;

internal sealed partial class CUIChatting
{
    /// <summary>Channels and kinds of lines. The first ones are the server's channels; those after them are only used by the client.</summary>
    public enum EChatType
    {
        CT_NONE = -1,
        CT_WHISPER = 0,
        CT_PARTY = 1,
        CT_GUILD = 2,
        CT_WORLD = 3,
        CT_DEFAULT = 4,
        CT_COMBAT = 5,
        CT_UNIONCHAT = 6,
        CT_MAPTYPE = 7,
        CT_CLIENT_USE_TYPE = 100,
        CT_ALLFILTERSKIP = 101,
        CT_SYSTEM_ITEM = 102,
        CT_SYSTEM_GOLD = 103,
        CT_SYSTEM_GAMETIP = 104,
        CT_SYSTEM_DEFAULT = 105,
        CT_SYSTEM_GMMESSAGE = 106,
        CT_CATEGORYMAX = 107,
    }
}
