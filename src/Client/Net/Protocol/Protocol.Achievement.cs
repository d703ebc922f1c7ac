/*
 * Numbers the messages about achievements and seasons. OpenRequests finds answers by name, so a
 * request and its answer must keep the same middle part: 15000 leads to 15001.
 */
namespace Tiv;

internal static partial class Protocol
{
    public const int CS_ACHIEVE_LIST_REQ = 15000;
    public const int SC_ACHIEVE_LIST_ACK = 15001;
    public const int SC_ACHIEVE_COMPL_LIST_ACK = 15002;
    public const int CS_ACHIEVE_REWARD_REQ = 15003;
    public const int SC_ACHIEVE_REWARD_ACK = 15004;
    public const int SC_ACHIEVE_CHANGE_ACK = 15005;
    /// <summary>
    /// No answer has a matching name, so AnswerTo(15006) gives 0 and no message ends this request.
    /// </summary>
    public const int CS_ACHIEVE_CLIENT_COMPLETE_REQ = 15006;
    public const int CS_ACHIEVE_COMPLETE_TIME_LIST_REQ = 15007;
    public const int SC_ACHIEVE_COMPLETE_TIME_LIST_ACK = 15008;
    public const int CS_SEASON_ACHIEVE_LIST_REQ = 15009;
    public const int SC_SEASON_ACHIEVE_LIST_ACK = 15010;
    public const int CS_SEASON_TIER_LIST_REQ = 15011;
    public const int SC_SEASON_TIER_LIST_ACK = 15012;
}
