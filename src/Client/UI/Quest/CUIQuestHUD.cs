namespace Tiv;

/// <summary>The quests that the player follows, at the side of the screen: the main quest first, then the others by type.</summary>
internal sealed class CUIQuestHUD : CUIWindow
{
    [Widget] private CUIListView m_UIListView = null!;

    public CUIQuestHUD() => m_blUseEscape = m_blCloseDestroy = m_blCloseMoveScene = false;

    private IEnumerable<CUIQuestHUDSlot> Slots => m_UIListView.List.Select(static row => row.Get<CUIQuestHUDSlot>()!);

    /// <summary>A quest takes the place of the one before it of its type.</summary>
    public CUIQuestHUDSlot AddQuest(uint nQuestIdx, CQuestManager.QuestData quest)
    {
        CUIQuestHUDSlot slot = GetQuestTypeSlot(quest.m_QuestTable.QuestType) ?? m_UIListView.AddObject<CUIQuestHUDSlot>();
        slot.SetQuest(nQuestIdx, quest);
        Order();
        TellAgain();
        return slot;
    }

    public CUIQuestHUDSlot? GetQuestTypeSlot(EQuestType type) => Slots.FirstOrDefault(slot => slot.Type == type);

    /// <summary>The story is told; its place says so.</summary>
    public void SetQuestEmpty()
    {
        (GetQuestTypeSlot(EQuestType.QT_MAIN) ?? m_UIListView.AddObject<CUIQuestHUDSlot>()).SetQuest(0, null);
        Order();
    }

    public void UpdateQuest(uint nQuestIdx, CQuestManager.QuestData quest)
    {
        Find(nQuestIdx)?.SetQuest(nQuestIdx, quest);
        TellAgain();
    }

    public void RemoveQuest(uint nQuestIdx)
    {
        if (Find(nQuestIdx) is { } slot)
        {
            slot.Clear();
            m_UIListView.ReleaseObject(slot.Node);
        }
    }

    /// <summary>One quest is pursued; touched again, it no longer is.</summary>
    public void OnClickSlot(CUIQuestHUDSlot touched)
    {
        if (touched.QuestIndex == 0)
        {
            if (CQuestManager.NextChapter != null)
            {
                Meanwhile.Go();
            }
            return;
        }
        if (touched.Type == EQuestType.QT_MAIN && CMapManager.HasInstance && CMapManager.s_Instance.IsPrison)
        {
            CNotice.Refuse(CLocalization.GetValue("Text_CantNotUseTeleportItem"));
            return;
        }
        Choose(touched, tellsProgress: true);
    }

    /// <summary>Pursues it, whether or not it was pursued before.</summary>
    public void SetSelectSlot(uint nQuestIdx)
    {
        if (Find(nQuestIdx) is { } slot)
        {
            slot.Select = false;
            OnClickSlot(slot);
        }
    }

    /// <summary>Shows that it is pursued; null without an entry.</summary>
    public CUIQuestHUDSlot? Light(uint nQuestIdx)
    {
        CUIQuestHUDSlot? slot = Find(nQuestIdx);
        slot?.Light();
        return slot;
    }

    /// <summary>It has just been accepted.</summary>
    public void SetChangeSelectSlot(uint nQuestIdx)
    {
        if (Find(nQuestIdx) is { } slot)
        {
            slot.Select = false;
            Choose(slot, tellsProgress: false);
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        SetVisible(true);
        SetQuestEmpty();
        this.Hear(CNetHandler.s_Instance.MissionsListed, _ => TellAgain());
        this.Hear(CNetHandler.s_Instance.MissionChanged, _ => TellAgain());
        this.Hear(CNetHandler.s_Instance.GuildTold, _ => TellAgain());
        this.Hear(COption.Changed, TellAgain);
    }

    /// <summary>What to do while the story waits also depends on what other quests and the guild ask for, and on whom the player wants to fight first.</summary>
    private void TellAgain()
    {
        if (GetQuestTypeSlot(EQuestType.QT_MAIN) is { QuestIndex: 0 } waiting)
        {
            waiting.SetQuest(0, null);
        }
    }

    private void Choose(CUIQuestHUDSlot chosen, bool tellsProgress)
    {
        CHuntSchedule.Present?.SetHuntEnd();
        chosen.OnClick(tellsProgress);
        foreach (CUIQuestHUDSlot other in Slots.Where(slot => slot != chosen && slot.QuestIndex != CQuestManager.s_Instance.QuestTargetQuestIndex)) // who is held fast goes on with the one before
        {
            other.OnUnClick();
        }
    }

    private CUIQuestHUDSlot? Find(uint quest) => quest == 0 ? null : Slots.FirstOrDefault(slot => slot.QuestIndex == quest);

    private void Order()
    {
        foreach (CUIQuestHUDSlot slot in Slots.OrderBy(static slot => slot.Type).ToArray())
        {
            slot.Node.Index = slot.Node.Parent!.ChildCount - 1;
        }
    }
}
