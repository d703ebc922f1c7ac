using static Tiv.EQuestState;

namespace Tiv;

internal sealed partial class CQuestManager
{
    /// <summary>A quest that the player has at the moment.</summary>
    internal sealed class QuestData
    {
        public uint m_nQuestIndex;
        public EQuestState m_eQuestState;

        /// <summary>The quest's record as the server last sent it.</summary>
        public CNetData.CQuestData m_NetQuestData = new();
        public CGameTable.SQuestData m_QuestTable;

        /// <summary>The mission is to look at a guide, and is fulfilled once all its pages were shown.</summary>
        public bool IsGuide => m_QuestTable.Mission_Type is EQuestMissionType.QMT_GUIDE_MAIN or EQuestMissionType.QMT_GUIDE_SUB;

        /// <summary>The mission is done in windows, and a guide shows the way there.</summary>
        public bool ShowsWay => m_eQuestState == QS_ING && (IsGuide || m_QuestTable.GuidePrefab != 0) && Step is { Map: 0, Batch: 0 };

        /// <summary>Time at which the server was told that the guide has ended; null before that.</summary>
        public long? GuideEnded { get; set; }

        /// <summary>The server hasn't confirmed the end of the guide yet. After a while the answer counts as lost.</summary>
        public bool IsGuideEnding => GuideEnded is { } since && GameTimer.Device.GetElapsedTime(since) < OpenRequests.Patience;

        public QuestStep Step => QuestStep.Of(m_QuestTable, m_eQuestState);

        /// <summary>
        /// This quest teaches how to fight: the player has to attack the first creature, then the character goes on by itself. Players
        /// who already have a higher level know how to fight.
        /// </summary>
        public bool IsToTry =>
            m_eQuestState == QS_ING
            && CNetData.s_Instance.m_MyPlayer.m_bLevel <= 1
            && m_QuestTable.Mission_Type == EQuestMissionType.QMT_KILL
            && m_NetQuestData.m_nCnt == 0
            && Step is { Type: EQuestIssuerType.QIT_ACTOR_MONSTER, Batch: 0, Map: not 0 };

        /// <summary>How many there are and how many are needed, such as "3 / 10". Empty if one is enough.</summary>
        public string Count
        {
            get
            {
                int needed = m_QuestTable.Mission_Clear_Count;
                if (needed < 2)
                {
                    return "";
                }
                uint there = m_eQuestState < QS_COMPLETE ? m_NetQuestData.m_nCnt : (uint)needed;
                return $"{there} / {needed}";
            }
        }

        public void Take(CNetData.CQuestData record, in CGameTable.SQuestData row)
        {
            m_NetQuestData = record;
            m_nQuestIndex = record.m_nQuestIdx;
            m_eQuestState = (EQuestState)record.m_nState;
            m_QuestTable = row;
            GuideEnded = null;
        }
    }

    /// <summary>The place where a quest continues: where it is accepted, done or reported.</summary>
    internal readonly record struct QuestStep(EQuestIssuerType Type, uint Map, uint Batch, uint Target, uint Warp, bool Forced)
    {
        /// <summary>
        /// A journey that begins with a scene begins where the quest did. So players who were called away before it still see it.
        /// </summary>
        public static QuestStep Of(in CGameTable.SQuestData row, EQuestState state)
        {
            QuestStep next = Next(row, state);
            bool isAway = next.Forced && s_Net.MapID != next.Map && s_Net.MapID != row.Start_Map_Id;
            return isAway && Present?.Unwatched(row.Index, state) != null ? Next(row, QS_NEW) : next;
        }

        private static QuestStep Next(in CGameTable.SQuestData row, EQuestState state) => state switch
        {
            QS_NEW => new QuestStep(row.Start_Type, row.Start_Map_Id, row.Start_Id, 0, row.Start_Warp_Id, row.Forced_Start_Warp != 0),
            QS_ING =>
                OfMission(row.Mission_Type == EQuestMissionType.QMT_KILL && CGameUtility.IsUsedUp(row.Mission_Map_Id)
                    ? Elsewhere(row)
                    : row),
            QS_COMPLETE => new QuestStep(row.End_Type, row.End_Map_Id, row.End_Id, 0, row.End_Warp_Id, row.Forced_End_Warp != 0),
            _ => default,
        };

        private static QuestStep OfMission(in CGameTable.SQuestData row) =>
            new(row.Mission_Issuer_Type, row.Mission_Map_Id, row.Mission_Batch_Id,
                row.Mission_Clear_Id, row.Mission_Warp_Id, row.Forced_Mission_Warp != 0);

        /// <summary>Another quest for the same creatures, whose map can still be entered today. Creatures count on every map.</summary>
        private static CGameTable.SQuestData Elsewhere(CGameTable.SQuestData row) =>
            CGameTable.QuestData.GetKeyList()
                .Select(CGameTable.QuestData.GetValue)
                .Where(other => other is { Mission_Type: EQuestMissionType.QMT_KILL, Mission_Batch_Id: not 0 }
                    && other.Mission_Clear_Id == row.Mission_Clear_Id
                    && !CGameUtility.IsUsedUp(other.Mission_Map_Id))
                .DefaultIfEmpty(row)
                .First();
    }
}
