/*
 * Numbers the messages for event features such as roulette, dice, bingo and pet cards. Each CS_
 * request here has an SC_ answer that differs only in prefix and ending, which is how OpenRequests
 * pairs them through reflection. Renaming just one side would leave the request open until it is
 * overdue.
 */
namespace Tiv;

internal static partial class Protocol
{
    public const int CS_USER_MEETING_APPLICATION_REQ = 10000;
    public const int SC_USER_MEETING_APPLICATION_ACK = 10001;
    /// <summary>
    /// The answer is three numbers further on, at 10007, while 10026 is answered by 10027. The
    /// distance varies, so an answer can't be calculated from the request's number.
    /// </summary>
    public const int CS_NPC_EVENT_INFO_REQ = 10004;
    public const int SC_NPC_EVENT_INFO_ACK = 10007;
    public const int CS_NPC_EVENT_ACTION_REQ = 10008;
    public const int SC_NPC_EVENT_ACTION_ACK = 10011;
    public const int CS_ROULETTE_ITEM_USE_REQ = 10026;
    public const int SC_ROULETTE_ITEM_USE_ACK = 10027;
    public const int CS_ROULETTE_TURN_REQ = 10028;
    public const int SC_ROULETTE_TURN_ACK = 10029;
    /// <summary>
    /// PLAYER is part of both this name and its answer's, though the other dice messages lack it.
    /// Both must keep it to be paired.
    /// </summary>
    public const int CS_PLAYER_DICE_EVENT_INFO_REQ = 10034;
    public const int SC_PLAYER_DICE_EVENT_INFO_ACK = 10035;
    public const int CS_DICE_ROLL_REQ = 10036;
    public const int SC_DICE_ROLL_ACK = 10037;
    public const int CS_DICE_EVENT_FINISH_REWARD_REQ = 10039;
    public const int SC_DICE_EVENT_FINISH_REWARD_ACK = 10040;
    public const int CS_DICE_EVENT_BG_RESET_REQ = 10042;
    public const int SC_DICE_EVENT_BG_RESET_ACK = 10043;
    /// <summary>
    /// With the prefix SS_, this is left out of both the pairing and the log names, so Name(10050)
    /// gives "10050".
    /// </summary>
    public const int SS_BINGO_DATA_NOTI = 10050;
    public const int CS_BINGO_DATA_REQ = 10051;
    public const int SC_BINGO_DATA_ACK = 10052;
    public const int CS_BINGO_BOARD_CHANGE_REQ = 10053;
    public const int SC_BINGO_BOARD_CHANGE_ACK = 10054;
    public const int CS_BINGO_GACHA_REQ = 10055;
    public const int SC_BINGO_GACHA_ACK = 10056;
    /// <summary>
    /// The three kinds of bingo reward have separate answers, 10058, 10060 and 10062, so an answer
    /// can't end a request for another kind.
    /// </summary>
    public const int CS_GET_BINGO_REWARD_REQ = 10057;
    public const int SC_GET_BINGO_REWARD_ACK = 10058;
    public const int CS_GET_BINGO_COMPLETE_REWARD_REQ = 10059;
    public const int SC_GET_BINGO_COMPLETE_REWARD_ACK = 10060;
    public const int CS_GET_BINGO_ACCRUE_REWARD_REQ = 10061;
    public const int SC_GET_BINGO_ACCRUE_REWARD_ACK = 10062;
    public const int CS_PETCARDMATCH_DATA_REQ = 10071;
    public const int SC_PETCARDMATCH_DATA_ACK = 10072;
    public const int CS_PETCARDMATCH_OPEN_REQ = 10073;
    public const int SC_PETCARDMATCH_OPEN_ACK = 10074;
    public const int CS_PETCARDMATCH_GACHA_REQ = 10075;
    public const int SC_PETCARDMATCH_GACHA_ACK = 10076;
    public const int CS_PETCARDMATCH_BUY_CASHCNT_REQ = 10077;
    public const int SC_PETCARDMATCH_BUY_CASHCNT_ACK = 10078;
    public const int CS_PETCARDMATCH_FINISH_REQ = 10079;
    public const int SC_PETCARDMATCH_FINISH_ACK = 10080;
}
