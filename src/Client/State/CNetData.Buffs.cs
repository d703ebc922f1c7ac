namespace Tiv;

/// <summary>Buffs with their times and changed values.</summary>
internal sealed partial class CNetData
{
    public sealed partial class CBuffData
    {
        [Sent] public uint m_nBuffIdx;
        [Sent] public long m_RemainTime;

        /// <summary>What goes on while its owner is away is told by the second of its end, everything else by the milliseconds that are left.</summary>
        public static bool NamesEnd(in CGameTable.SBuffData buff, CGameTable.CGuildData guild) =>
            buff.Effect_AutoDel == EBuffDelType.BD_RELOGIN_RERUN || buff.Index == guild.Guild_Premium_Buff1 || buff.Index == guild.Guild_Premium_Buff2 || buff.Index == guild.Guild_Premium_Buff3;
    }

    public partial struct StBuffEffectChange
    {
        [Sent] public int m_nBuffIndex;
        [Sent] public int m_nEffectType;
        [Sent] public int m_nValue;
    }

    /// <summary>Four premium buffs that wait in one storage slot.</summary>
    public sealed class PremiumBuffStorage : IWireRecord
    {
        public int m_nSlot;
        public readonly uint[] m_nBuff = new uint[4];

        public int Count => m_nBuff.Count(static buff => buff != 0);

        /// <summary>The highest comes first; empty places are last.</summary>
        public void Fields(Wire wire)
        {
            wire.Field(ref m_nSlot);
            wire.Fields(m_nBuff);
            if (wire.Reads)
            {
                Array.Sort(m_nBuff, static (a, b) => b.CompareTo(a));
            }
        }
    }
}
