using static Tiv.CQuestManager;

namespace Tiv;

/// <summary>The chapters of one kind of quest, and all quests done in the chosen chapter, the newest first. Four tabs share this page.</summary>
internal sealed class CUIQuestMainView : CUIGroupView
{
    [Widget] private CUIDictionaryView m_UICategoryListView = null!;
    [Widget] private CUIListView m_UIMainListView = null!;
    [Widget] private Node m_Chapters = null!;
    [Widget] private Label m_QuestNoticeText = null!;
    private int m_nSlectCategoryIndex;
    private uint _unfolded;

    /// <summary>The quest whose chapter was selected automatically. The next quest selects its own chapter again.</summary>
    private uint _led;

    /// <summary>The quest of this kind that the player is doing, or the last one that they have done.</summary>
    private QuestData? Mine => CQuestManager.s_Instance.GetQuestTypeData(GroupViewID);

    public override void Open()
    {
        base.Open();
        _unfolded = _led = 0;
    }

    public void QuestCategoryClick(CUIQuestMainCategorySlot chapter) => (m_nSlectCategoryIndex, _unfolded) = (chapter.Category, 0);

    /// <summary>Only one quest is unfolded at a time.</summary>
    public void QuestMainViewClick(CUIQuestMainSlot touched) => _unfolded = _unfolded == touched.QuestIndex ? 0 : touched.QuestIndex;

    protected override void OnDraw()
    {
        QuestData? mine = Mine;
        m_Chapters.ActiveSelf = mine != null;
        m_QuestNoticeText.Text = mine != null ? "" : CLocalization.GetValue((CUIChallenge.ETap)GroupViewID switch
        {
            CUIChallenge.ETap.QuestSub => "Text_SubQuest_Not",
            CUIChallenge.ETap.EventMain => "Text_EventQuest_Not",
            _ => "Text_Quest_Not",
        });
        if (mine != null && mine.m_nQuestIndex != _led)
        {
            (_led, m_nSlectCategoryIndex) = (mine.m_nQuestIndex, mine.m_QuestTable.Main_Category);
        }
        m_UICategoryListView.ReleaseAllObject();
        ShowCategories();
        ShowQuests();
    }

    private void ShowCategories()
    {
        if (Mine is not { } mine || CQuestManager.s_Instance.GetSortQuestData(GroupViewID) is not { } categories)
        {
            return;
        }
        List<uint> done = CNetData.s_Instance.GetCompleteQuestList((int)mine.m_QuestTable.QuestType) ?? [];
        foreach ((int category, List<CGameTable.SQuestData> quests) in categories)
        {
            m_UICategoryListView.AddObject((uint)category).Get<CUIQuestMainCategorySlot>()!
                .Show(category, CQuestManager.s_Instance.GetCategoryQuestText(GroupViewID, category),
                    quests.Count, quests.Count(row => done.Contains(row.Index)), mine, category == m_nSlectCategoryIndex,
                    waits: quests.Exists(row => !done.Contains(row.Index) && row.Level_Min <= CNetData.s_Instance.GetMyPlayerLevel()));
        }
    }

    /// <summary>The present quest comes first. Those that are still to come are left out, so that they stay a surprise.</summary>
    private void ShowQuests()
    {
        m_UIMainListView.ReleaseAllObject();
        if (Mine is not { } mine
            || CQuestManager.s_Instance.GetSortQuestData(GroupViewID)?.GetValueOrDefault(m_nSlectCategoryIndex) is not { } quests)
        {
            return;
        }
        List<uint>? done = CNetData.s_Instance.GetCompleteQuestList((int)mine.m_QuestTable.QuestType);
        foreach (CGameTable.SQuestData row in quests.Where(row => row.Index == mine.m_nQuestIndex || done?.Contains(row.Index) == true)
            .OrderByDescending(row => row.Index == mine.m_nQuestIndex))
        {
            m_UIMainListView.AddObject<CUIQuestMainSlot>().Show(row, mine, _unfolded);
        }
    }
}

/// <summary>A chapter: done, under way, or still locked.</summary>
internal sealed class CUIQuestMainCategorySlot : CUIBase
{
    [Widget] private UIButton m_SlotButton = null!;
    [Widget] private Node m_Selected = null!;
    [Widget] private Label m_QuestMainText = null!;
    [Widget] private Label m_QuestDataText = null!;
    [Widget] private Node m_QuestStampImg = null!;
    [Widget] private Node m_QuestStampLockImg = null!;
    [Widget] private Node m_QuestAlram = null!;

    /// <summary>The key of the text that says what has to come before this chapter; null if it is open.</summary>
    private string? _later;

    public int Category { get; private set; }

    protected override void OnCreate() => m_SlotButton.Clicked.Add(() =>
    {
        if (_later != null)
        {
            CNotice.Refuse(CLocalization.GetValue(_later));
            return;
        }
        Node.GetAbove<CUIQuestMainView>()!.QuestCategoryClick(this);
    });

    /// <summary>Chapters of the main story follow each other. Neighbours give their quests in any order, but only one at a time.</summary>
    /// <param name="waits">True if the chapter's next quest comes as soon as the present quest is done.</param>
    public void Show(int category, string name, int quests, int done, QuestData mine, bool selected, bool waits)
    {
        CGameTable.SQuestData row = mine.m_QuestTable;
        bool current = category == row.Main_Category;
        bool cleared = done == quests || (row.QuestType == Tiv.EQuestType.QT_MAIN && category < row.Main_Category);
        bool locked = !cleared && !current && done == 0;
        Category = category;
        m_QuestMainText.Text = name;
        bool isOpen = mine.m_eQuestState != EQuestState.QS_DONE;
        string count = cleared || locked ? "" : $"{(current && isOpen ? done + 1 : done)} / {quests}";
        string next = waits && isOpen && !current && row.QuestType == Tiv.EQuestType.QT_SUB
            ? CLocalization.Format("Text_SubQuest_Next", row.Sub_Category_Name)
            : "";
        m_QuestDataText.Text = count.Length > 0 && next.Length > 0 ? $"{count}   {next}" : count + next;
        m_QuestDataText.Node.ActiveSelf = m_QuestDataText.Text.Length > 0;
        m_Selected.ActiveSelf = selected;
        m_QuestStampImg.ActiveSelf = cleared;
        m_QuestStampLockImg.ActiveSelf = locked;
        _later = !locked ? null : row.QuestType == Tiv.EQuestType.QT_MAIN ? "Text_Quest_ChapterLater" : "Text_SubQuest_ChapterLater";
        m_QuestAlram.ActiveSelf = current && mine.m_eQuestState == EQuestState.QS_COMPLETE;
    }
}
