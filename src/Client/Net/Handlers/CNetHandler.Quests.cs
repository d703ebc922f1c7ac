/*
 * Turns the server's quest messages into signals. Active quests aren't stored here, so listeners
 * have to keep them; only completed quests go into NetData. Several answers meet in QuestChanged,
 * where QuestNews tells what happened and holds the record if one was sent. Listed and dropped
 * quests are checked against the QuestData table before they are raised.
 */
namespace Tiv;

/// <summary>The character's quests and their progress.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>
    /// The m_nType that sc_quest_repInit_ack lets through.
    /// </summary>
    private const int Repeats = 3;

    /// <summary>Raised with all active quests, main quests first. Quests are then tracked from the beginning.</summary>
    public Signal<List<CNetData.CQuestData>> QuestsListed { get; } = new();
    public Signal<CNetData.CQuestData> QuestGiven { get; } = new();

    /// <summary>Raised when a quest's state has changed. The server may only send the quest's number and its new state.</summary>
    public Signal<QuestNews> QuestChanged { get; } = new();
    public Signal<(uint Quest, CNetData.CQuestData Next)> QuestRewarded { get; } = new();
    public Signal<(uint Quest, uint Count)> QuestCounted { get; } = new();
    public Signal<uint> QuestDropped { get; } = new();
    public Signal QuestsCleared { get; } = new();

    /// <summary>
    /// Accepted, TalkedTo and Discarded come with the quest's number alone; Changed, Repeats and
    /// Replaced come with the full record.
    /// </summary>
    public enum EQuestNews { Changed, Accepted, TalkedTo, Discarded, Repeats, Replaced }

    /// <summary>
    /// If Record is null, a listener has to apply What to the record it already holds for Quest.
    /// </summary>
    public readonly record struct QuestNews(EQuestNews What, uint Quest, CNetData.CQuestData? Record = null);

    public void cs_quest_ing_list_req() => Ask(CS_QUEST_ING_LIST_REQ());
    public void cs_quest_ing_req(uint nQuestIdx) => Send(CS_QUEST_ING_REQ(nQuestIdx));
    public void cs_quest_reward_req(uint nQuestIdx) => Send(CS_QUEST_REWARD_REQ(nQuestIdx));
    public void cs_quest_guild_quest_comp_req(uint _QuestIdx) => Send(CS_QUEST_GUIDE_QUEST_COMP_REQ(_QuestIdx));

    public void cs_quest_talk_req(uint nQuestIdx, uint nMission_Batch_Id)
    {
        CNetMsg msg = CS_QUEST_TALK_REQ(nQuestIdx, nMission_Batch_Id);
        // The message is the same in both cases; the mission type only decides whether
        // sc_quest_talk_ack is to be expected.
        if (CGameTable.QuestData.GetValue(nQuestIdx).Mission_Type == EQuestMissionType.QMT_TALK)
        {
            Send(msg);
        }
        else
        {
            Report(msg); // only a hint was read, and that has no answer
        }
    }

    [Answer(Protocol.SC_QUEST_ING_LIST_ACK)]
    private void sc_quest_ing_list_ack(int unused, List<CNetData.CQuestData> quests)
    {
        // Unknown quests are removed before sorting, because the sorting looks up each quest's
        // row. OrderBy is stable: quests A, B and C of types 2, 1 and 2 become B, A, C, so those
        // of one type keep the server's order.
        QuestsListed.Raise([.. quests.Where(static quest => CGameTable.QuestData.IsKey(quest.m_nQuestIdx))
            .OrderBy(static quest => CGameTable.QuestData.GetValue(quest.m_nQuestIdx).QuestType)]);
    }

    [Answer(Protocol.SC_QUEST_NEW_ACK)]
    private void sc_quest_new_ack(int unused, CNetData.CQuestData quest)
    {
        QuestGiven.Raise(quest);
    }

    [Answer(Protocol.SC_QUEST_ING_ACK)]
    private void sc_quest_ing_ack(uint unused, Protocol.ErrorCode result, uint quest) => ReadQuest(result, quest, EQuestNews.Accepted);

    [Answer(Protocol.SC_QUEST_TALK_ACK)]
    private void sc_quest_talk_ack(uint unused, Protocol.ErrorCode result, uint quest, uint missionBatch) =>
        ReadQuest(result, quest, EQuestNews.TalkedTo);

    /// <summary>
    /// Raised without a record, as these answers hold only the quest's number.
    /// </summary>
    private void ReadQuest(Protocol.ErrorCode result, uint quest, EQuestNews news)
    {
        if (!TellFailure(result))
        {
            QuestChanged.Raise(new QuestNews(news, quest));
        }
    }

    [Answer(Protocol.SC_QUEST_CHANGE_ACK)]
    private void sc_quest_change_ack(uint unused, CNetData.CQuestData quest) => ReadQuestRecord(quest, EQuestNews.Changed);

    [Answer(Protocol.SC_QUEST_ADD_ACK)]
    private void sc_quest_add_ack(uint unused, CNetData.CQuestData quest) => ReadQuestRecord(quest, EQuestNews.Replaced);

    private void ReadQuestRecord(CNetData.CQuestData quest, EQuestNews news)
    {
        // The number is taken from the record itself, so Quest and Record can't disagree.
        QuestChanged.Raise(new QuestNews(news, quest.m_nQuestIdx, quest));
    }

    [Answer(Protocol.SC_QUEST_REWARD_ACK)]
    private void sc_quest_reward_ack(uint unused, Protocol.ErrorCode result, uint quest, CNetData.CQuestData next)
    {
        if (TellFailure(result))
        {
            return;
        }
        // The type under which a completed quest is stored comes from its row. Without a row it
        // isn't stored, but the reward is still raised, together with the next quest.
        if (CGameTable.QuestData.IsKey(quest))
        {
            NetData.AddCompleteQuestData((int)CGameTable.QuestData.GetValue(quest).QuestType, quest);
        }
        QuestRewarded.Raise((quest, next));
    }

    [Answer(Protocol.SC_QUEST_CHANGE_CNT_ACK)]
    private void sc_quest_change_cnt_ack(uint unused, uint quest, uint count)
    {
        QuestCounted.Raise((quest, count));
    }

    [Answer(Protocol.SC_QUEST_DISCARD_ACK)]
    private void sc_quest_discard_ack(Protocol.ErrorCode result, uint quest)
    {
        if (!TellFailure(result))
        {
            QuestChanged.Raise(new QuestNews(EQuestNews.Discarded, quest));
        }
    }

    [Answer(Protocol.SC_QUEST_ALLCLEAR_ACK)]
    private void sc_quest_clear_ack() => QuestsCleared.Raise();

    [Answer(Protocol.SC_QUEST_REP_INIT_ACK)]
    private void sc_quest_repInit_ack(Protocol.ErrorCode result, CNetData.CQuestData news)
    {
        // TellFailure comes first, so a failure is told whatever the type. A good answer with a
        // quest of another type is dropped without a signal.
        if (!TellFailure(result) && news is { m_nType: Repeats } quest)
        {
            QuestChanged.Raise(new QuestNews(EQuestNews.Repeats, quest.m_nQuestIdx, quest));
        }
    }

    [Answer(Protocol.SC_QUEST_COMPL_LIST_ACK)]
    private void sc_quest_comp_list_ack(int type, List<uint> quests)
    {
        quests.ForEach(quest => NetData.AddCompleteQuestData(type, quest));
        // Called once after all quests are added, and also when the list is empty.
        NetData.ReSetQuestList(type);
    }

    [Answer(Protocol.SC_QUEST_ABANDON_ACK)]
    private void sc_quest_abandon_ack(List<uint> quests)
    {
        // Zeros and unknown numbers are skipped, and the rest are raised one by one in the order
        // sent. Duplicates aren't removed: 0, 5, 5 raises 5 twice if the table has it. A discarded
        // quest is reported through QuestChanged instead.
        quests.FindAll(static quest => quest != 0 && CGameTable.QuestData.IsKey(quest)).ForEach(QuestDropped.Raise);
    }
}
