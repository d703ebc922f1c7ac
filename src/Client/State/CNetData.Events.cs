namespace Tiv;

/// <summary>Attendance, season pass, dice board and card match.</summary>
internal sealed partial class CNetData
{
    public sealed class StAttendanceInfo : IWireRecord
    {
        public int m_nAttendanceType;
        public int m_nAttendanceGroupIndex;
        public int m_nAttendanceDayIndex;
        public int m_nAttendanceSeqDayIndex;
        public int m_nAttendanceChkDate;
        public int m_nAttendanceGroupSelectDate;
        public int m_nCheckAble;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nAttendanceType);
            wire.Field(ref m_nAttendanceGroupIndex);
            wire.Field(ref m_nAttendanceDayIndex);
            wire.Field(ref m_nAttendanceSeqDayIndex);
            wire.Field(ref m_nAttendanceChkDate);
            wire.Field(ref m_nAttendanceGroupSelectDate);
            wire.Field(ref m_nCheckAble);
        }
    }

    public sealed class CSeasonPassData : IWireRecord
    {
        public int m_nTivPassSeasonIndex;
        public int m_nTivPassPoint;
        public int m_nTivPassState;
        public bool m_bIsPremium;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nTivPassSeasonIndex);
            wire.Field(ref m_nTivPassPoint);
            wire.Field(ref m_nTivPassState);
            wire.Field(ref m_bIsPremium);
        }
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

        /// <summary>One state for each reward that the table names; the message doesn't tell how many.</summary>
        public byte[] m_byRewardState = [];

        public virtual void Fields(Wire wire)
        {
            wire.Field(ref m_nNowMoveIndex);
            wire.Field(ref m_nFinishCount);
            wire.Field(ref m_nDiceRollCnt);
            wire.Field(ref m_nWealthRollCnt);
            wire.Field(ref m_nWealthBGResetCnt);
            if (wire.Reads)
            {
                m_byRewardState = new byte[CGameTable.DiceFinishReward.Count];
            }
            wire.Fields(m_byRewardState);
            wire.Field(ref m_nBGIndex);
            wire.Field(ref m_tLastReset);
        }
    }

    public sealed class DiceRollResult : DicePlayerInfo
    {
        public int m_nBeforeMoveIndex;
        public int m_nMoveingCell;
        public int m_nRewardItemIndex;
        public int m_nRewardValue;

        public override void Fields(Wire wire)
        {
            base.Fields(wire);
            wire.Field(ref m_nBeforeMoveIndex);
            wire.Field(ref m_nMoveingCell);
            wire.Field(ref m_nRewardItemIndex);
            wire.Field(ref m_nRewardValue);
        }
    }

    public struct CPetCardMatchSlot : IWireRecord
    {
        public bool m_isOpen;
        public int m_nPetIndex;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_isOpen);
            wire.Field(ref m_nPetIndex);
        }
    }

    public sealed class CPetCardMatchData : IWireRecord
    {
        public bool m_isOpen;
        public bool m_isBuyCashCnt;
        public int m_nFreeGachaCnt;
        public int m_nCashGachaCnt;
        public readonly CPetCardMatchSlot[] m_listPetCardSlot = new CPetCardMatchSlot[12];

        public void Fields(Wire wire)
        {
            wire.Field(ref m_isOpen);
            wire.Field(ref m_isBuyCashCnt);
            wire.Field(ref m_nFreeGachaCnt);
            wire.Field(ref m_nCashGachaCnt);
            wire.Records(m_listPetCardSlot);
        }
    }
}
