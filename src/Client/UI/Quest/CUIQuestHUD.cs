namespace Tiv;

/// <summary>The player's quests at the side of the screen: the main quest first, then the others by type.</summary>
internal sealed class CUIQuestHUD : CUIWindow
{
    [Widget] private CUIListView m_UIListView = null!;

    public CUIQuestHUD() => m_blUseEscape = m_blCloseDestroy = m_blCloseMoveScene = false;

    public CUIQuestHUDSlot? GetQuestTypeSlot(EQuestType type) =>
        m_UIListView.List.Select(static row => row.Get<CUIQuestHUDSlot>()!).FirstOrDefault(slot => slot.Type == type);

    /// <summary>Starts or ends the pursuit of a quest. While the main quest waits for a level, a tap leads to creatures worth fighting.</summary>
    public static void OnClickSlot(CUIQuestHUDSlot touched)
    {
        if (touched.QuestIndex != 0)
        {
            if (touched.Select)
            {
                CQuestManager.s_Instance.EndQuest(touched.QuestIndex);
                CUIManager.s_Instance.PutOffLesson(touched.QuestIndex);
                CNotice.Show(CLocalization.GetValue("Lesson_OwnWay"), kind: NewsKind.Hint);
            }
            else
            {
                CQuestManager.s_Instance.Press(touched.QuestIndex);
            }
        }
        else if (CQuestManager.s_Instance.IsListed)
        {
            Meanwhile.Go();
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        SetVisible(true);
    }

    protected override void OnDraw()
    {
        int place = 0;
        foreach (CQuestManager.QuestData? quest in CQuestManager.s_Instance.Followed)
        {
            Node row = place < m_UIListView.ListCount ? m_UIListView.List[place] : m_UIListView.AddObject();
            row.Get<CUIQuestHUDSlot>()!.Show(quest);
            place++;
        }
        while (m_UIListView.ListCount > place)
        {
            m_UIListView.ReleaseObject(place);
        }
    }
}
