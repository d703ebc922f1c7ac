/*
 * Defines the records for four event features. Most only mark their fields with Sent, but
 * DicePlayerInfo spells out its Fields method, because the length of its reward array comes from a
 * table. That table has to be loaded before a dice record is read. DiceRollResult adds the details
 * of one roll to the same base.
 */
namespace Tiv;

/// <summary>Attendance, the season pass, the dice board and the card game.</summary>
internal sealed partial class CNetData
{
    public sealed partial class StAttendanceInfo
    {
        [Sent] public int m_nAttendanceType;
        [Sent] public int m_nAttendanceGroupIndex;
        [Sent] public int m_nAttendanceDayIndex;
        [Sent] public int m_nAttendanceSeqDayIndex;
        [Sent] public int m_nAttendanceChkDate;
        [Sent] public int m_nAttendanceGroupSelectDate;
        [Sent] public int m_nCheckAble;
    }

    public sealed partial class CSeasonPassData
    {
        [Sent] public int m_nTivPassSeasonIndex;
        [Sent] public int m_nTivPassPoint;
        [Sent] public int m_nTivPassState;
        [Sent] public bool m_bIsPremium;
    }

    public class DicePlayerInfo : IWireRecord
    {
        public int m_nNowMoveIndex;
        public int m_nFinishCount;
        public int m_nDiceRollCnt;
        public int m_nWealthRollCnt;
        public int m_nWealthBGResetCnt;
        public int m_nBGIndex;
        public long m_tLastReset;

        /// <summary>The state of each reward. The message doesn't have their number, which comes from the table.</summary>
        public byte[] m_byRewardState = [];

        /// <summary>
        /// The order of these calls is the order in the message. It differs from that of the
        /// declarations: the reward states come before m_nBGIndex and m_tLastReset.
        /// </summary>
        public virtual void Fields(Wire wire)
        {
            wire.Field(ref m_nNowMoveIndex);
            wire.Field(ref m_nFinishCount);
            wire.Field(ref m_nDiceRollCnt);
            wire.Field(ref m_nWealthRollCnt);
            wire.Field(ref m_nWealthBGResetCnt);
            // When reading, the array needs its length before the states are filled in: 5 table
            // rows give 5 elements. When writing, the present array has to stay, or its values
            // would be lost.
            if (wire.Reads)
            {
                m_byRewardState = new byte[CGameTable.DiceFinishReward.Count];
            }
            wire.Fields(m_byRewardState);
            wire.Field(ref m_nBGIndex);
            wire.Field(ref m_tLastReset);
        }
    }

    public sealed partial class DiceRollResult : DicePlayerInfo
    {
        [Sent] public int m_nBeforeMoveIndex;
        [Sent] public int m_nMoveingCell;
        [Sent] public int m_nRewardItemIndex;
        [Sent] public int m_nRewardValue;
    }

    public partial struct CPetCardMatchSlot
    {
        [Sent] public bool m_isOpen;
        [Sent] public int m_nPetIndex;
    }

    public sealed partial class CPetCardMatchData
    {
        [Sent] public bool m_isOpen;
        [Sent] public bool m_isBuyCashCnt;
        [Sent] public int m_nFreeGachaCnt;
        [Sent] public int m_nCashGachaCnt;
        /// <summary>
        /// The slots are structs, so all 12 exist from the start, not open and with index 0. Change
        /// them through the array, as a copy taken from it is independent.
        /// </summary>
        [Sent] public readonly CPetCardMatchSlot[] m_listPetCardSlot = new CPetCardMatchSlot[12];
    }
}
