namespace Tiv;

/// <summary>Moving the character to another world.</summary>
internal sealed partial class CNetData
{
    public List<StWorldMoveState> WorldMoveStates { get; set; } = [];

    /// <summary>The conditions for moving to one of the worlds.</summary>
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

    /// <summary>The conditions for a move; each flag is true if its condition is met.</summary>
    public struct StWorldMoveCheckData : IWireRecord
    {
        public bool[] m_byMoveRet;
        public bool[] m_byMoveRetEx;

        public void Fields(Wire wire)
        {
            Checks(wire, m_byMoveRet ??= new bool[Enum.GetValues<EWorldMoveItemCheckType>().Length]);
            Checks(wire, m_byMoveRetEx ??= new bool[Enum.GetValues<EWorldMoveContentCheckType>().Length]);
        }

        /// <summary>Reads the conditions, where 0 means met. The first flag has no meaning and isn't sent.</summary>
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
