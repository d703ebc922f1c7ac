namespace Tiv;

/// <summary>Quests that run, and what becomes of them.</summary>
internal sealed partial class CNetHandler
{
    private const int Repeats = 3;

    /// <summary>The quests that run, main quests first. Whoever tracks quests starts anew.</summary>
    public Signal<List<CNetData.CQuestData>> QuestsListed { get; } = new();
    public Signal<CNetData.CQuestData> QuestGiven { get; } = new();

    /// <summary>A quest's state, of which the server may tell only the index and the new state.</summary>
    public Signal<QuestNews> QuestChanged { get; } = new();
    public Signal<(uint Quest, CNetData.CQuestData Next)> QuestRewarded { get; } = new();
    public Signal<(uint Quest, uint Count)> QuestCounted { get; } = new();
    public Signal<uint> QuestDropped { get; } = new();
    public Signal QuestsCleared { get; } = new();

    public enum EQuestNews { Changed, Accepted, TalkedTo, Discarded, Repeats, Replaced }

    public readonly record struct QuestNews(EQuestNews What, uint Quest, CNetData.CQuestData? Record = null);

    public void cs_quest_ing_list_req() => Ask(Protocol.CS_QUEST_ING_LIST_REQ);
    public void cs_quest_ing_req(uint nQuestIdx) => Send(Protocol.CS_QUEST_ING_REQ, nQuestIdx);
    public void cs_quest_reward_req(uint nQuestIdx) => Send(Protocol.CS_QUEST_REWARD_REQ, nQuestIdx);
    public void cs_quest_guild_quest_comp_req(uint _QuestIdx) => Send(Protocol.CS_QUEST_GUIDE_QUEST_COMP_REQ, _QuestIdx);

    public void cs_quest_talk_req(uint nQuestIdx, uint nMission_Batch_Id)
    {
        CNetMsg msg = FreeSendMsg(Protocol.CS_QUEST_TALK_REQ);
        msg.Add(nQuestIdx);
        msg.Add(nMission_Batch_Id);
        if (CGameTable.QuestData.GetValue(nQuestIdx).Mission_Type == EQuestMissionType.QMT_TALK)
        {
            Send(msg);
        }
        else
        {
            Report(msg); // only a hint was read, which has no answer
        }
    }

    [Answer(Protocol.SC_QUEST_ING_LIST_ACK)]
    private void sc_quest_ing_list_ack(CNetMsg msg)
    {
        msg.GetInt();
        QuestsListed.Raise([.. msg.GetList<CNetData.CQuestData>().Where(static quest => CGameTable.QuestData.IsKey(quest.m_nQuestIdx))
            .OrderBy(static quest => CGameTable.QuestData.GetValue(quest.m_nQuestIdx).QuestType)]);
    }

    [Answer(Protocol.SC_QUEST_NEW_ACK)]
    private void sc_quest_new_ack(CNetMsg msg)
    {
        msg.GetInt();
        QuestGiven.Raise(msg.Get<CNetData.CQuestData>());
    }

    [Answer(Protocol.SC_QUEST_ING_ACK)]
    private void sc_quest_ing_ack(CNetMsg msg) => ReadQuest(msg, EQuestNews.Accepted);

    [Answer(Protocol.SC_QUEST_TALK_ACK)]
    private void sc_quest_talk_ack(CNetMsg msg) => ReadQuest(msg, EQuestNews.TalkedTo);

    private void ReadQuest(CNetMsg msg, EQuestNews news)
    {
        msg.GetUint();
        if (!TellFailure(msg))
        {
            QuestChanged.Raise(new QuestNews(news, msg.GetUint()));
        }
    }

    [Answer(Protocol.SC_QUEST_CHANGE_ACK)]
    private void sc_quest_change_ack(CNetMsg msg) => ReadQuestRecord(msg, EQuestNews.Changed);

    [Answer(Protocol.SC_QUEST_ADD_ACK)]
    private void sc_quest_add_ack(CNetMsg msg) => ReadQuestRecord(msg, EQuestNews.Replaced);

    private void ReadQuestRecord(CNetMsg msg, EQuestNews news)
    {
        msg.GetUint();
        CNetData.CQuestData quest = msg.Get<CNetData.CQuestData>();
        QuestChanged.Raise(new QuestNews(news, quest.m_nQuestIdx, quest));
    }

    [Answer(Protocol.SC_QUEST_REWARD_ACK)]
    private void sc_quest_reward_ack(CNetMsg msg)
    {
        msg.GetUint();
        if (TellFailure(msg))
        {
            return;
        }
        uint quest = msg.GetUint();
        CNetData.CQuestData next = msg.Get<CNetData.CQuestData>();
        if (CGameTable.QuestData.IsKey(quest))
        {
            NetData.AddCompleteQuestData((int)CGameTable.QuestData.GetValue(quest).QuestType, quest);
        }
        QuestRewarded.Raise((quest, next));
    }

    [Answer(Protocol.SC_QUEST_CHANGE_CNT_ACK)]
    private void sc_quest_change_cnt_ack(CNetMsg msg)
    {
        msg.GetUint();
        QuestCounted.Raise((msg.GetUint(), msg.GetUint()));
    }

    [Answer(Protocol.SC_QUEST_DISCARD_ACK)]
    private void sc_quest_discard_ack(CNetMsg msg)
    {
        if (!TellFailure(msg))
        {
            QuestChanged.Raise(new QuestNews(EQuestNews.Discarded, msg.GetUint()));
        }
    }

    [Answer(Protocol.SC_QUEST_ALLCLEAR_ACK)]
    private void sc_quest_clear_ack(CNetMsg msg) => QuestsCleared.Raise();

    [Answer(Protocol.SC_QUEST_REP_INIT_ACK)]
    private void sc_quest_repInit_ack(CNetMsg msg)
    {
        if (!TellFailure(msg) && msg.Get<CNetData.CQuestData>() is { m_nType: Repeats } quest)
        {
            QuestChanged.Raise(new QuestNews(EQuestNews.Repeats, quest.m_nQuestIdx, quest));
        }
    }

    [Answer(Protocol.SC_QUEST_COMPL_LIST_ACK)]
    private void sc_quest_comp_list_ack(CNetMsg msg)
    {
        int type = msg.GetInt();
        for (int left = msg.GetCount(entrySize: 4); left > 0; left--)
        {
            NetData.AddCompleteQuestData(type, msg.GetUint());
        }
        NetData.ReSetQuestList(type);
    }

    [Answer(Protocol.SC_QUEST_ABANDON_ACK)]
    private void sc_quest_abandon_ack(CNetMsg msg)
    {
        for (int left = msg.GetCount(entrySize: 4); left > 0; left--)
        {
            if (msg.GetUint() is not 0 and var quest && CGameTable.QuestData.IsKey(quest))
            {
                QuestDropped.Raise(quest);
            }
        }
    }
}
