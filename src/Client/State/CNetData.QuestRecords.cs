/*
 * Keeps the missions by number, with a dictionary for each kind, and defines the records in which
 * the progress of quests and missions arrives. The guild's hunting missions are kept apart as
 * small read-only values under the creature's number.
 */
namespace Tiv;

/// <summary>The progress of quests and missions.</summary>
internal sealed partial class CNetData
{
    /// <summary>Missions by number. Each kind has its own window.</summary>
    public Dictionary<uint, CMissionData> m_dicEventNoviceMissionData { get; } = [];
    public Dictionary<uint, CMissionData> m_dicEventDiceMissionData { get; } = [];
    public Dictionary<uint, CMissionData> m_dicSeasonpassMissionData { get; } = [];

    /// <summary>The guild's hunting missions, by creature. Automatic hunting looks for these.</summary>
    public Dictionary<uint, CMissionProcessAuto> m_listGuildMissionData { get; } = [];

    public sealed partial class CQuestData
    {
        /// <summary>
        /// Still marked as sent, so it keeps its place ahead of the quest's number.
        /// </summary>
        [Sent] public long Unused;
        [Sent] public uint m_nQuestIdx;
        [Sent] public uint m_nState;
        [Sent] public uint m_nCnt;
        [Sent] public int m_nGroup;
        [Sent] public int m_nType;
        [Sent] public long m_tEndDate;
        [Sent] public long m_tDelDate;
    }

    public sealed partial class CMissionData : CBaseScrollItem
    {
        [Sent] public long Unused;
        [Sent] public uint m_nIdx;
        [Sent] public int m_nType;
        [Sent] public int m_nState;
        [Sent] public int m_nCnt;
        [Sent] public long m_tEndDate;

        public const int Ongoing = 2;
        public const int Complete = 3;
        public const int Rewarded = 4;

        /// <summary>
        /// Copies the progress into the existing object, so that whoever holds it sees the new
        /// values. For an entry of a dictionary, the other mission needs the same number, as the
        /// key doesn't change with m_nIdx.
        /// </summary>
        public void Set(CMissionData other)
        {
            m_nIdx = other.m_nIdx;
            m_nType = other.m_nType;
            m_nState = other.m_nState;
            m_nCnt = other.m_nCnt;
            m_tEndDate = other.m_tEndDate;
        }
    }

    public readonly record struct CMissionProcessAuto(uint m_nIndex, EQuestMissionType m_eMissionType, uint m_nTarget_ID);

    public enum E_Mission_InitType
    {
        /// <summary>
        /// Counting starts at 1, so MI_TYPE_NOVICE is 4 and a default value of 0 matches no member.
        /// </summary>
        MI_TYPE_PERSONAL = 1,
        MI_TYPE_GUILD,
        MI_TYPE_GUILD_CO,
        MI_TYPE_NOVICE,
    }
}
