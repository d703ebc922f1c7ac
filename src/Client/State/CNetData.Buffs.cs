namespace Tiv;

/// <summary>Buffs with their times and changed values.</summary>
internal sealed partial class CNetData
{
    public sealed partial class CBuffData
    {
        [Sent] public uint m_nBuffIdx;
        [Sent] public long m_RemainTime;

        /// <summary>
        /// True if a buff's time is sent as the second of its end, which is the case for buffs that continue while the player is
        /// away. For others it is the remaining milliseconds.
        /// </summary>
        public static bool NamesEnd(in CGameTable.SBuffData buff, CGameTable.CGuildData guild) =>
            buff.Effect_AutoDel == EBuffDelType.BD_RELOGIN_RERUN || buff.Index == guild.Guild_Premium_Buff1
            || buff.Index == guild.Guild_Premium_Buff2 || buff.Index == guild.Guild_Premium_Buff3;
    }

    public partial struct StBuffEffectChange
    {
        [Sent] public int m_nBuffIndex;
        [Sent] public int m_nEffectType;
        [Sent] public int m_nValue;
    }

    /// <summary>A set of four premium buffs in a storage slot.</summary>
    public sealed class PremiumBuffStorage : IWireRecord
    {
        public int m_nSlot;
        public readonly uint[] m_nBuff = new uint[4];

        public int Count => m_nBuff.Count(static buff => buff != 0);

        /// <summary>Sorts the highest buff first and empty places last.</summary>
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
