namespace Tiv;

/// <summary>Moving to another world.</summary>
internal sealed partial class CNetData
{
    public List<StWorldMoveState> WorldMoveStates { get; set; } = [];

    /// <summary>What stands in the way of the move to one of them.</summary>
    public (int World, StWorldMoveCheckData Check) WorldMoveCheck { get; set; }

    public const int MAX_WORLD_NAME_SIZE = 10;

    public partial struct StWorldMoveState
    {
        [Sent(MAX_WORLD_NAME_SIZE)] public string m_strWorldName;
        [Sent] public int m_nLimitCnt;
        [Sent] public int m_nMovedCnt;
        [Sent] public int m_nID;

        public readonly bool IsTransferable() => m_nLimitCnt >= 1 && m_nMovedCnt < m_nLimitCnt;
    }

    /// <summary>What stands in the way of a move: a flag for each thing that is checked, set when it is in order.</summary>
    public struct StWorldMoveCheckData : IWireRecord
    {
        public bool[] m_byMoveRet;
        public bool[] m_byMoveRetEx;

        public void Fields(Wire wire)
        {
            Checks(wire, m_byMoveRet ??= new bool[Enum.GetValues<EWorldMoveItemCheckType>().Length]);
            Checks(wire, m_byMoveRetEx ??= new bool[Enum.GetValues<EWorldMoveContentCheckType>().Length]);
        }

        /// <summary>A byte of 0 means in order. The first member stands for nothing and doesn't travel.</summary>
        private static void Checks(Wire wire, bool[] checks)
        {
            for (int i = 1; i < checks.Length; i++)
            {
                bool fails = !checks[i];
                wire.Field(ref fails);
                checks[i] = !fails;
            }
        }
    }
}
