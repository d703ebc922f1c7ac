namespace Tiv;

/// <summary>Records of pets in messages, and data that is kept between them.</summary>
internal sealed partial class CNetData
{
    public List<uint> m_listPetIndexForRedBullet { get; } = [];
    public List<stPetAdventureData> m_listPetAdventureData { get; } = [];

    /// <summary>The pet used for the last fusion, for the window with the result.</summary>
    public uint m_nPickIndexForFusion { get; set; }

    /// <summary>A kind of pet with its new total, or with how many have been added.</summary>
    public partial struct CPetCnt
    {
        [Sent] public uint m_nPetIdx;
        [Sent] public int m_nCnt;
    }

    /// <summary>A drawn pet that can be exchanged for another draw.</summary>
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
        /// <summary>The area of the adventure; 0 means none.</summary>
        [Sent] public int m_nAdvectureIndex;
        [Sent] public readonly int[] m_nPetIndex = new int[3];
        [Sent] public int m_nRewardGroup;
        [Sent] public int m_nAdventureSpec;
        [Sent] public long tStartTime;
        [Sent] public long tEndTime;
    }
}
