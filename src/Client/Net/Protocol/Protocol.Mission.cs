/*
 * Numbers the mission messages: 14001 and 14006 answer requests, while 14004 and 14030 match none.
 */
namespace Tiv;

internal static partial class Protocol
{
    public const int CS_MISSION_LIST_REQ = 14000;
    public const int SC_MISSION_LIST_ACK = 14001;
    public const int SC_MISSION_CHANGE_ACK = 14004;
    public const int CS_MISSION_REWARD_REQ = 14005;
    public const int SC_MISSION_REWARD_ACK = 14006;
    public const int SC_MISSION_INIT_ACK = 14030;
}
