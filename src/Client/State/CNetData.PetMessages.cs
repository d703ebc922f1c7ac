namespace Tiv;

/// <summary>Pets on the wire, and what becomes of them between messages.</summary>
internal sealed partial class CNetData
{
    public List<uint> m_listPetIndexForRedBullet { get; } = [];
    public List<stPetAdventureData> m_listPetAdventureData { get; } = [];

    /// <summary>The pet that was fused from; the result window names it.</summary>
    public uint m_nPickIndexForFusion { get; set; }

    /// <summary>A number of one pet: the new one, or how many came.</summary>
    public partial struct CPetCnt
    {
        [Sent] public uint m_nPetIdx;
        [Sent] public int m_nCnt;
    }

    /// <summary>A drawn pet that can be drawn again.</summary>
    public sealed partial class CPetRepickInfo : CBaseScrollItem
    {
        [Sent] public int m_nRepickUID;
        [Sent] public uint m_nPetIndex;
        [Sent] public int m_nPetGrade;
        [Sent] public int m_nRepickCount;
        [Sent] public long m_tExpireDate;
    }

    public sealed partial class stPetAdventureData
    {
        /// <summary>The area; 0 for none.</summary>
        [Sent] public int m_nAdvectureIndex;
        [Sent] public readonly int[] m_nPetIndex = new int[3];
        [Sent] public int m_nRewardGroup;
        [Sent] public int m_nAdventureSpec;
        [Sent] public long tStartTime;
        [Sent] public long tEndTime;
    }
}
