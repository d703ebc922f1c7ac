namespace Tiv;

/// <summary>Quests that are done, and notices of missions.</summary>
internal sealed partial class CNetData
{
    /// <summary>By kind of quest.</summary>
    public Dictionary<int, List<uint>> m_CompleteQuestData { get; } = [];
    public Queue<SMissionNoticeInfo> m_qMissionAchieveNoticeInfo { get; } = [];

    /// <summary>When each player was last asked into the party.</summary>
    public Dictionary<uint, long> m_dicPartyInvite { get; } = [];

    public List<uint>? GetCompleteQuestList(int type) => m_CompleteQuestData.GetValueOrDefault(type);
    public uint GetCompleteQuestLastIdxData(int type) => GetCompleteQuestList(type)?.LastOrDefault() ?? 0;

    /// <summary>Once each: after a lost connection the list is told again.</summary>
    public void AddCompleteQuestData(int type, uint quest)
    {
        if (!m_CompleteQuestData.TryAdd(type, [quest]) && !m_CompleteQuestData[type].Contains(quest))
        {
            m_CompleteQuestData[type].Add(quest);
        }
    }

    /// <summary>In the order of the story.</summary>
    public void ReSetQuestList(int type) => GetCompleteQuestList(type)?.Sort((a, b) => Chapter(a).CompareTo(Chapter(b)));

    private static (int, int) Chapter(uint quest)
    {
        CGameTable.SQuestData row = CGameTable.QuestData.GetValue(quest);
        return (row.Main_Category, row.Sub_Category);
    }

    public record struct SMissionNoticeInfo(EPopupMissionType _Type, uint _Idx);
}
