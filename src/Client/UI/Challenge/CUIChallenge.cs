namespace Tiv;

/// <summary>The player's goals, a tab for each kind.</summary>
[Window(UI_UID.Challenge, "UI/QuestWindow", Layer.Full, Button = "Btn_Quest", Content = [ContentDefine.CONTENT_QUEST])]
internal sealed class CUIChallenge : CUIGroupWindow
{
    [Widget] private CUIQuestMainView m_QuestMainView = null!;

    public enum ETap
    {
        QuestMain = 1,
        QuestSub,
        MissionMain,
        AchieveMain,
        GuildMain,
        EventMain,
        Season,
    }

    /// <summary>A quest has come further.</summary>
    public void ChangeQuestState(int type, uint quest)
    {
        if (type == (int)CQuestManager.EQuestType.MainQuest && m_QuestMainView.IsVisible)
        {
            m_QuestMainView.ChangeQuestState(quest);
        }
    }

    /// <summary>A quest was offered or rewarded. The very first one has nothing before it that could have changed.</summary>
    public void NewQuestState(int type, uint quest)
    {
        if (!m_QuestMainView.IsVisible || quest == CQuestManager.FIRST_QUEST_INDEX || !CGameTable.QuestData.IsKey(quest))
        {
            return;
        }
        bool last = (CGameTable.QuestData.GetValue(quest).ListNext_Id?.FirstOrDefault() ?? 0) == 0;
        if (type == (int)CQuestManager.EQuestType.MainQuest || (type == (int)CQuestManager.EQuestType.EventQuest && last))
        {
            m_QuestMainView.NewQuestState(quest);
        }
    }

    public override void Close()
    {
        ViewClear();
        base.Close();
    }
}
