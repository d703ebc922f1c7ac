namespace Tiv;

/// <summary>Pets on the wire, and what becomes of them between messages.</summary>
internal sealed partial class CNetData
{
    public List<uint> m_listPetIndexForRedBullet { get; } = [];
    public List<stPetAdventureData> m_listPetAdventureData { get; } = [];

    /// <summary>The pet that was fused from; the result window names it.</summary>
    public uint m_nPickIndexForFusion { get; set; }

    /// <summary>A number of one pet: the new one, or how many came.</summary>
    public struct CPetCnt : IWireRecord
    {
        public uint m_nPetIdx;
        public int m_nCnt;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nPetIdx);
            wire.Field(ref m_nCnt);
        }
    }

    /// <summary>A drawn pet that can be drawn again.</summary>
    public sealed class CPetRepickInfo : CBaseScrollItem, IWireRecord
    {
        public int m_nRepickUID;
        public uint m_nPetIndex;
        public int m_nPetGrade;
        public int m_nRepickCount;
        public long m_tExpireDate;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nRepickUID);
            wire.Field(ref m_nPetIndex);
            wire.Field(ref m_nPetGrade);
            wire.Field(ref m_nRepickCount);
            wire.Field(ref m_tExpireDate);
        }
    }

    public sealed class stPetAdventureData : IWireRecord
    {
        /// <summary>The area; 0 for none.</summary>
        public int m_nAdvectureIndex;
        public readonly int[] m_nPetIndex = new int[3];
        public int m_nRewardGroup;
        public int m_nAdventureSpec;
        public long tStartTime;
        public long tEndTime;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nAdvectureIndex);
            wire.Fields(m_nPetIndex);
            wire.Field(ref m_nRewardGroup);
            wire.Field(ref m_nAdventureSpec);
            wire.Field(ref tStartTime);
            wire.Field(ref tEndTime);
        }
    }
}
