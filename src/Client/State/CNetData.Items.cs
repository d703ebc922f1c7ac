namespace Tiv;

/// <summary>Items in messages.</summary>
internal sealed partial class CNetData
{
    /// <summary>An item that is only shown.</summary>
    public partial class PartItem
    {
        [Sent] public uint m_item_index;
    }

    /// <summary>An item that somebody owns.</summary>
    public partial class EquipItem : PartItem
    {
        [Sent] public ulong m_item_uid;
        public EItemEquipSlot m_eEquipSlot = EItemEquipSlot.IES_NONE;
    }

    /// <summary>A stack in a bag: 64 bytes in messages.</summary>
    public sealed partial class CItemData : EquipItem
    {
        /// <summary>A bit of <see cref="m_bBelong"/>: a safe scroll has been used on the item.</summary>
        public const int SafeScrollUsed = 4;

        [Sent] public short m_cCnt;

        /// <summary>The enchant level.</summary>
        [Sent] public short m_cPower;
        [Sent] public byte m_bBelong;

        /// <summary>The soul enchant; 0 means none.</summary>
        [Sent] public byte m_bSoulEnchant;
        [Sent] public uint m_nResv;
        [Sent] public long m_lUpdate;
        [Sent] public short m_cRegrant;
        [Sent] public readonly uint[] m_nEffectIDX = new uint[5];
        [Sent] public readonly uint[] runeIndexArray = new uint[3];

        /// <summary>True if the player has locked the item. It then can't be sold, salvaged, enchanted or sent.</summary>
        public bool m_blLock;

        public bool IsLike(CItemData other) =>
            (m_item_index, m_cCnt, m_cPower, m_bBelong, m_bSoulEnchant, m_nResv, m_lUpdate, m_cRegrant)
                == (other.m_item_index, other.m_cCnt, other.m_cPower, other.m_bBelong,
                    other.m_bSoulEnchant, other.m_nResv, other.m_lUpdate, other.m_cRegrant)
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

        /// <summary>The server time when it can be used again.</summary>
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
