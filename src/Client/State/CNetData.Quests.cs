namespace Tiv;

/// <summary>Completed quests, and notices about missions.</summary>
internal sealed partial class CNetData
{
    /// <summary>By kind of quest.</summary>
    public Dictionary<int, List<uint>> m_CompleteQuestData { get; } = [];
    public Queue<SMissionNoticeInfo> m_qMissionAchieveNoticeInfo { get; } = [];

    /// <summary>When each player was last invited into the party.</summary>
    public Dictionary<uint, long> m_dicPartyInvite { get; } = [];

    public List<uint>? GetCompleteQuestList(int type) => m_CompleteQuestData.GetValueOrDefault(type);
    public uint GetCompleteQuestLastIdxData(int type) => GetCompleteQuestList(type)?.LastOrDefault() ?? 0;

    /// <summary>Adds a completed quest once, as the list is sent again after a lost connection.</summary>
    public void AddCompleteQuestData(int type, uint quest)
    {
        if (!m_CompleteQuestData.TryAdd(type, [quest]) && !m_CompleteQuestData[type].Contains(quest))
        {
            m_CompleteQuestData[type].Add(quest);
        }
    }

    /// <summary>Sorts the completed quests by chapter.</summary>
    public void ReSetQuestList(int type) => GetCompleteQuestList(type)?.Sort((a, b) => Chapter(a).CompareTo(Chapter(b)));

    private static (int, int) Chapter(uint quest)
    {
        CGameTable.SQuestData row = CGameTable.QuestData.GetValue(quest);
        return (row.Main_Category, row.Sub_Category);
    }

    public record struct SMissionNoticeInfo(EPopupMissionType _Type, uint _Idx);
}
