namespace Tiv;

/// <summary>Items as messages carry them.</summary>
internal sealed partial class CNetData
{
    /// <summary>An item that is only looked at.</summary>
    public class PartItem : IWireRecord
    {
        public uint m_item_index;

        public virtual void Fields(Wire wire) => wire.Field(ref m_item_index);
    }

    /// <summary>An item of one's own.</summary>
    public class EquipItem : PartItem
    {
        public ulong m_item_uid;
        public EItemEquipSlot m_eEquipSlot = EItemEquipSlot.IES_NONE;

        public override void Fields(Wire wire)
        {
            base.Fields(wire);
            wire.Field(ref m_item_uid);
        }
    }

    /// <summary>A stack in an inventory: 64 bytes on the wire.</summary>
    public sealed class CItemData : EquipItem
    {
        /// <summary>A bit of <see cref="m_bBelong"/>: a safe scroll was used on it.</summary>
        public const int SafeScrollUsed = 4;

        public short m_cCnt;

        /// <summary>Enchant level.</summary>
        public short m_cPower;
        public byte m_bBelong;

        /// <summary>0 for none.</summary>
        public byte m_bSoulEnchant;
        public uint m_nResv;
        public long m_lUpdate;
        public short m_cRegrant;
        public readonly uint[] m_nEffectIDX = new uint[5];
        public readonly uint[] runeIndexArray = new uint[3];

        /// <summary>The player locked it: it isn't sold, dissolved, enchanted or sent.</summary>
        public bool m_blLock;

        public override void Fields(Wire wire)
        {
            base.Fields(wire);
            wire.Field(ref m_cCnt);
            wire.Field(ref m_cPower);
            wire.Field(ref m_bBelong);
            wire.Field(ref m_bSoulEnchant);
            wire.Field(ref m_nResv);
            wire.Field(ref m_lUpdate);
            wire.Field(ref m_cRegrant);
            wire.Fields(m_nEffectIDX);
            wire.Fields(runeIndexArray);
        }

        public bool IsLike(CItemData other) =>
            (m_item_index, m_cCnt, m_cPower, m_bBelong, m_bSoulEnchant, m_nResv, m_lUpdate, m_cRegrant)
                == (other.m_item_index, other.m_cCnt, other.m_cPower, other.m_bBelong, other.m_bSoulEnchant, other.m_nResv, other.m_lUpdate, other.m_cRegrant)
            && m_nEffectIDX.AsSpan().SequenceEqual(other.m_nEffectIDX) && runeIndexArray.AsSpan().SequenceEqual(other.runeIndexArray);
    }

    public sealed class CItemSafeLock : IWireRecord
    {
        public ulong m_lDBKeyUID;
        public ulong m_lItemUID;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_lDBKeyUID);
            wire.Field(ref m_lItemUID);
        }
    }

    public sealed class CItemSimpleDataUID : IWireRecord
    {
        public ulong m_lItemUID;
        public int m_nItemCnt;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_lItemUID);
            wire.Field(ref m_nItemCnt);
        }
    }

    public sealed class CItemCoolTimeData : IWireRecord
    {
        public uint m_nItemIndex;

        /// <summary>Server time at which it may be used again.</summary>
        public long m_lCooltime;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nItemIndex);
            wire.Field(ref m_lCooltime);
        }
    }

    /// <summary>The strongest item for a slot.</summary>
    public sealed class CPowerSet
    {
        public ulong m_nUID;
        public int m_nPower;
        public PowerSetGrade m_grade;
    }

    public enum PowerSetGrade
    {
        NORMAL,
        GOOD,
        RARE,
        EPIC,
        LEGENDRY,
    }
}
