using static Tiv.CNetHandler;
using static Tiv.EQuestState;

namespace Tiv;

/// <summary>Handles the server's messages about quests.</summary>
internal sealed partial class CQuestManager
{
    /// <summary>Seconds after accepting a quest in which the server may report that its mission is already fulfilled.</summary>
    private const double LooksWithin = 1;

    private (uint Quest, double When) _accepted;

    private void ListenToServer()
    {
        s_Net.QuestsListed.Add(OnListed);
        s_Net.QuestGiven.Add(record => AddMainQuest(record, isNew: true));
        s_Net.QuestChanged.Add(OnChanged);
        s_Net.QuestCounted.Add(news => QuestCountChange(news.Quest, news.Count));
        s_Net.QuestRewarded.Add(news => OnRewarded(news.Quest, news.Next));
        s_Net.QuestDropped.Add(OnDropped);
        s_Net.QuestsCleared.Add(QuestAllClear);
        s_Net.ZoneSelected.Add(MapChange);
        s_Net.WarpedHere.Add(OnWarpedHere);
        s_Net.WarpRefused.Add(_ => OnWarpRefused());
    }

    /// <summary>Closes the quest window after a warp on the same map, and finds the way anew.</summary>
    private void OnWarpedHere()
    {
        ShownChallenge?.Close();
        ForgetWay();
    }

    /// <summary>Ends the pursuit when the server has refused a warp; the player has been told why. A guide then shows where this can be changed.</summary>
    private void OnWarpRefused()
    {
        QuestData? quest = Pursued?.Data;
        EndQuest(0);
        HuntsThere = default;
        if (quest is { m_eQuestState: QS_ING, m_QuestTable.GuidePrefab: not 0 })
        {
            QuestGuide(quest);
        }
    }

    private void OnListed(List<CNetData.CQuestData> listed)
    {
        IsListed = true;
        foreach ((int type, QuestData quest) in m_dicQuestList.ToArray())
        {
            if (!listed.Exists(record => GetQuestTypeCheck(record.m_nQuestIdx) == type))
            {
                RemoveList((EQuestType)type, quest.m_nQuestIndex);
            }
        }
        listed.ForEach(record => AddMainQuest(record, isNew: false));
        ForgetWay(); // after a lost connection, the character has to repeat its last request
    }

    private void OnChanged(QuestNews news)
    {
        QuestData? quest = FindQuestData(news.Quest);
        switch (news.What)
        {
            case EQuestNews.Changed:
                QuestStateChange(news.Quest, news.Record!);
                if (quest is { m_eQuestState: QS_COMPLETE, m_QuestTable.End_Id: not 0 }
                    && _accepted.Quest == news.Quest
                    && Clock.Now - _accepted.When < LooksWithin
                    && Pursued == null)
                {
                    StartByItself(news.Quest); // the mission was already fulfilled, so the character goes on by itself
                }
                break;
            case EQuestNews.Accepted when quest != null:
                _accepted = (news.Quest, Clock.Now);
                quest.m_NetQuestData.m_nState = (uint)QS_ING;
                QuestStateChange(news.Quest, quest.m_NetQuestData);
                if (news.Quest == FIRST_QUEST_INDEX)
                {
                    // the player shall now walk there themselves
                    CNotice.Show(CLocalization.GetValue("Lesson_FirstSteps"),
                        showTime: CNotice.NewsTime, kind: NewsKind.Hint, stillTrue: () => Pursued == null);
                }
                else
                {
                    StartByItself(news.Quest, tellsProgress: false);
                }
                break;
            case EQuestNews.TalkedTo when quest is { m_QuestTable.Mission_Type: EQuestMissionType.QMT_TALK }:
                quest.m_NetQuestData.m_nState = (uint)QS_COMPLETE;
                quest.m_NetQuestData.m_nCnt = 1;
                QuestStateChange(news.Quest, quest.m_NetQuestData);
                break;
            case EQuestNews.Discarded:
                ClearQuestDisCard(news.Quest);
                break;
            case EQuestNews.Repeats:
                InitRepeatQuest(news.Record!);
                break;
            case EQuestNews.Replaced:
                CheatAddQuest(news.Record!);
                break;
        }
    }

    private void OnRewarded(uint index, CNetData.CQuestData record)
    {
        int type = GetQuestTypeCheck(index);
        if (type != 0)
        {
            if (FindQuestData(index) is { } quest)
            {
                quest.m_NetQuestData = record;
            }
            RemoveList((EQuestType)type, index);
        }
    }

    private void OnDropped(uint index) => RemoveList((EQuestType)GetQuestTypeCheck(index), index);
}
