using static Tiv.EQuestState;

namespace Tiv;

internal sealed partial class CQuestManager
{
    /// <summary>A quest that is followed.</summary>
    internal sealed class QuestData
    {
        public uint m_nQuestIndex;
        public EQuestState m_eQuestState;

        /// <summary>The server's word; its answers write it.</summary>
        public CNetData.CQuestData m_NetQuestData = new();
        public CGameTable.SQuestData m_QuestTable;

        /// <summary>Its mission is done once the guide has shown everything.</summary>
        public bool IsGuide => m_QuestTable.Mission_Type is EQuestMissionType.QMT_GUIDE_MAIN or EQuestMissionType.QMT_GUIDE_SUB;

        /// <summary>What is to be done lies in windows, and a guide leads there.</summary>
        public bool ShowsWay => m_eQuestState == QS_ING && (IsGuide || m_QuestTable.GuidePrefab != 0) && Step is { Map: 0, Batch: 0 };

        /// <summary>When the server was told so.</summary>
        public long? GuideEnded { get; set; }

        /// <summary>Its answer is still to come; a line may have lost it.</summary>
        public bool IsGuideEnding => GuideEnded is { } since && GameTimer.Device.GetElapsedTime(since) < OpenRequests.Patience;

        public QuestStep Step => QuestStep.Of(m_QuestTable, m_eQuestState);

        /// <summary>It teaches to fight: the first time the player does so, then the character goes on by itself. Whoever has gained a level before, beside others at the Uncle's Pool, knows how.</summary>
        public bool IsToTry => m_eQuestState == QS_ING && CNetData.s_Instance.m_MyPlayer.m_bLevel <= 1 && m_QuestTable.Mission_Type == EQuestMissionType.QMT_KILL && m_NetQuestData.m_nCnt == 0
            && Step is { Type: EQuestIssuerType.QIT_ACTOR_MONSTER, Batch: 0, Map: not 0 };

        /// <summary>How many are wanted, and how many there are; nothing where once is enough.</summary>
        public string Count => m_QuestTable.Mission_Clear_Count < 2 ? ""
            : $"{(m_eQuestState < QS_COMPLETE ? m_NetQuestData.m_nCnt : (uint)m_QuestTable.Mission_Clear_Count)} / {m_QuestTable.Mission_Clear_Count}";

        public void Take(CNetData.CQuestData record, in CGameTable.SQuestData row) =>
            (m_NetQuestData, m_nQuestIndex, m_eQuestState, m_QuestTable, GuideEnded) = (record, record.m_nQuestIdx, (EQuestState)record.m_nState, row, null);
    }

    /// <summary>Where a quest goes on: to take it, to do it, to tell of it.</summary>
    internal readonly record struct QuestStep(EQuestIssuerType Type, uint Map, uint Batch, uint Target, uint Warp, bool Forced)
    {
        public static QuestStep Of(in CGameTable.SQuestData row, EQuestState state) => state switch
        {
            QS_NEW => new QuestStep(row.Start_Type, row.Start_Map_Id, row.Start_Id, 0, row.Start_Warp_Id, row.Forced_Start_Warp != 0),
            QS_ING => OfMission(row.Mission_Type == EQuestMissionType.QMT_KILL && CGameUtility.IsUsedUp(row.Mission_Map_Id) ? Elsewhere(row) : row),
            QS_COMPLETE => new QuestStep(row.End_Type, row.End_Map_Id, row.End_Id, 0, row.End_Warp_Id, row.Forced_End_Warp != 0),
            _ => default,
        };

        private static QuestStep OfMission(in CGameTable.SQuestData row) =>
            new(row.Mission_Issuer_Type, row.Mission_Map_Id, row.Mission_Batch_Id, row.Mission_Clear_Id, row.Mission_Warp_Id, row.Forced_Mission_Warp != 0);

        /// <summary>Creatures count wherever they live. Another quest knows a place that is open today.</summary>
        private static CGameTable.SQuestData Elsewhere(CGameTable.SQuestData row) => CGameTable.QuestData.GetKeyList().Select(CGameTable.QuestData.GetValue)
            .Where(other => other is { Mission_Type: EQuestMissionType.QMT_KILL, Mission_Batch_Id: not 0 }
                && other.Mission_Clear_Id == row.Mission_Clear_Id && !CGameUtility.IsUsedUp(other.Mission_Map_Id))
            .DefaultIfEmpty(row).First();
    }
}
