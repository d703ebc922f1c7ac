namespace Tiv;

/// <summary>Items as messages carry them.</summary>
internal sealed partial class CNetData
{
    /// <summary>An item that is only looked at.</summary>
    public partial class PartItem
    {
        [Sent] public uint m_item_index;
    }

    /// <summary>An item of one's own.</summary>
    public partial class EquipItem : PartItem
    {
        [Sent] public ulong m_item_uid;
        public EItemEquipSlot m_eEquipSlot = EItemEquipSlot.IES_NONE;
    }

    /// <summary>A stack in an inventory: 64 bytes on the wire.</summary>
    public sealed partial class CItemData : EquipItem
    {
        /// <summary>A bit of <see cref="m_bBelong"/>: a safe scroll was used on it.</summary>
        public const int SafeScrollUsed = 4;

        [Sent] public short m_cCnt;

        /// <summary>Enchant level.</summary>
        [Sent] public short m_cPower;
        [Sent] public byte m_bBelong;

        /// <summary>0 for none.</summary>
        [Sent] public byte m_bSoulEnchant;
        [Sent] public uint m_nResv;
        [Sent] public long m_lUpdate;
        [Sent] public short m_cRegrant;
        [Sent] public readonly uint[] m_nEffectIDX = new uint[5];
        [Sent] public readonly uint[] runeIndexArray = new uint[3];

        /// <summary>The player locked it: it isn't sold, dissolved, enchanted or sent.</summary>
        public bool m_blLock;

        public bool IsLike(CItemData other) =>
            (m_item_index, m_cCnt, m_cPower, m_bBelong, m_bSoulEnchant, m_nResv, m_lUpdate, m_cRegrant)
                == (other.m_item_index, other.m_cCnt, other.m_cPower, other.m_bBelong, other.m_bSoulEnchant, other.m_nResv, other.m_lUpdate, other.m_cRegrant)
            && m_nEffectIDX.AsSpan().SequenceEqual(other.m_nEffectIDX) && runeIndexArray.AsSpan().SequenceEqual(other.runeIndexArray);
    }

    public sealed partial class CItemSafeLock
    {
        [Sent] public ulong m_lDBKeyUID;
        [Sent] public ulong m_lItemUID;
    }

    public sealed partial class CItemSimpleDataUID
    {
        [Sent] public ulong m_lItemUID;
        [Sent] public int m_nItemCnt;
    }

    public sealed partial class CItemCoolTimeData
    {
        [Sent] public uint m_nItemIndex;

        /// <summary>Server time at which it may be used again.</summary>
        [Sent] public long m_lCooltime;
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
