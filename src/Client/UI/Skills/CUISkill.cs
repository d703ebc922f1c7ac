namespace Tiv;

/// <summary>
/// All skills of the player's class, learnt or not. The selected one can be put on a quick slot: while this window is open, the
/// bar of quick slots is shown in it.
/// </summary>
[Window(UI_UID.Skill, "UI/SkillWindow", Layer.Full, Button = "Btn_Skill", Content = [ContentDefine.CONTENT_SKILL])]
internal sealed class CUISkill : CUIGroupWindow
{
    private static readonly Color s_colorSatisfy = Color.Parse("#85D486");
    private static readonly Color s_colorLack = Color.Parse("#B93333");

    private readonly Dictionary<ETap, List<CGameTable.SSkillData>> _skills = [];

    /// <summary>The book that teaches each skill.</summary>
    private readonly Dictionary<uint, uint> _books = [];

    /// <summary>The quest that gives each book as a reward.</summary>
    private readonly Dictionary<uint, CGameTable.SQuestData> _quests = [];

    /// <summary>Tabs that list the skills first that the player hasn't learnt.</summary>
    private readonly HashSet<ETap> m_bSortLocked = [];

    [Widget] private CUIListView m_UIListView = null!;
    [Widget] private ScrollArea m_Scroll = null!;
    [Widget] private CUIPassiveSkillEffect m_PassiveEffect = null!;
    [Widget] private Node m_QuickSlotManagerRespawn = null!;

    /// <summary>A mark for new skills on each tab.</summary>
    [Widget] private List<Node> m_UISignals = [];
    [Widget] private UIButton m_btnSort = null!;
    [Widget] private Label textManaRecovery = null!;
    [Widget] private Label textManaConsumption = null!;
    private bool m_bIsSorted;
    private uint _chosen;

    public enum ETap
    {
        SkillCommon = 1,
        SkillPrivate,
        SkillPassive,
    }

    /// <summary>The selected skill, which is put on the quick slot that the player taps; null if none is selected.</summary>
    public CUISkillSlot? SelSkillSlot =>
        m_UIListView.List.Select(static row => row.Get<CUISkillSlot>()!).FirstOrDefault(slot => slot.SkillIndex == _chosen);

    private static CNetData Data => CNetData.s_Instance;
    private ETap Tab => (ETap)SelectViewID;

    public override void Open()
    {
        m_bIsSorted = false;
        if (_skills.Count == 0)
        {
            SkillListLoad();
        }
        SelectViewID = SelectViewID != 0
            ? SelectViewID
            : (int)_skills
                .FirstOrDefault(static tab => tab.Value.Exists(static skill => Data.m_dicSkillList.ContainsKey(skill.m_Index))).Key;
        base.Open();
    }

    public override void Close()
    {
        UISignal.SetSignal(UISignal.ESignalType.Btn_Skill, false);
        foreach ((uint skill, CNetData.stSKillCooltime state) in Data.m_dicSkillList.ToArray())
        {
            Data.m_dicSkillList[skill] = state with { IsNew = false };
        }
        base.Close();
    }

    public override void OpenView(int viewID)
    {
        base.OpenView(viewID);
        _chosen = 0;
        OnDraw(); // the guide may point at a skill as soon as the window is open
        m_Scroll.Place = Vector2.UnitY;
    }

    public void OnSelectSlot(CUISkillSlot slot) => _chosen = _chosen == slot.SkillIndex ? 0 : slot.SkillIndex;

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnSort.Clicked.Add(OnSort);
    }

    protected override void OnVisible(bool visible)
    {
        if (visible)
        {
            CUIManager.s_Instance.SetQuickSlotRespawn(m_QuickSlotManagerRespawn, UID);
        }
        else
        {
            CUIManager.s_Instance.RestoreQuickSlotRespawn();
        }
    }

    /// <summary>Shows how much mana the player recovers, and how much the automatic skills use.</summary>
    private void ShowMana()
    {
        int recovery = Data.m_MyPlayer.m_Ability.m_nRegen_MP;
        double consumption = CUIManager.s_Instance.m_UIMainHUD?.UIQuickSlotManager.ManaPer10Second() ?? 0;
        textManaRecovery.Text = CLocalization.Format("Text_RecoveryMP", recovery);
        textManaConsumption.Text = CLocalization.Format("Text_Use_MP", consumption);
        textManaConsumption.Color = recovery < consumption ? s_colorLack : s_colorSatisfy;
    }

    private void SkillListLoad()
    {
        foreach (ETap tab in Enum.GetValues<ETap>())
        {
            _skills[tab] = [];
        }
        foreach (uint item in CGameTable.ItemData.GetKeyList())
        {
            if (CGameTable.ItemData.GetValue(item)
                is CGameTable.SItemDataConsumptionSpecial { ItemSubType: EItemSubType.ICT_SKILLBOOK } book)
            {
                _books[book.Get_Skill_ID] = item;
            }
        }
        foreach (CGameTable.SQuestData quest in CGameTable.QuestData.GetKeyList().Select(CGameTable.QuestData.GetValue))
        {
            foreach (CGameTable.SQuestRewardItem reward in quest.RewardItem.Where(reward => _books.ContainsValue(reward.ItemIndex)))
            {
                _quests[reward.ItemIndex] = quest;
            }
        }
        foreach (CGameTable.SSkillData row in CGameTable.PlayerSkill.GetKeyList()
            .Select(CGameTable.PlayerSkill.GetValue)
            .OfType<CGameTable.SSkillData>())
        {
            if (SkillRules.Lists(row)
                && CGameUtility.IsUseClass(row.m_Use_Class)
                && _skills.TryGetValue((ETap)row.m_RootCategory, out List<CGameTable.SSkillData>? skills))
            {
                skills.Add(row);
            }
        }
    }

    /// <summary>What teaches the skill: a book, or the quest that gives it if the player has no such book. Null if the skill has no book.</summary>
    private string? Teacher(uint skill) => !_books.TryGetValue(skill, out uint book) ? null
        : _quests.TryGetValue(book, out CGameTable.SQuestData quest) && Data.GetItemTotleCount(book, exceptLock: false) == 0 ? Lesson(quest)
        : CGameTable.ItemData.GetValue(book)!.Name;

    /// <summary>Names the quest and, if another side quest has to be done before it, that one, too.</summary>
    private static string Lesson(in CGameTable.SQuestData quest)
    {
        string lesson = CLocalization.Format("Text_Skill_Use_Quest", quest.Sub_Category_Name);
        return quest.QuestType == EQuestType.QT_SUB && quest.Level_Min <= Data.GetMyPlayerLevel()
            && CQuestManager.s_Instance.FindQuestData(quest.Index) is { } before && before.m_nQuestIndex != quest.Index
            ? CLocalization.Format("Text_Skill_Use_QuestAfter", lesson, before.m_QuestTable.Sub_Category_Name) : lesson;
    }

    private void OnSort()
    {
        if (!m_bSortLocked.Remove(Tab))
        {
            m_bSortLocked.Add(Tab);
        }
        m_bIsSorted = true;
        m_Scroll.Place = Vector2.UnitY;
        CNotice.Log(CLocalization.GetValue(m_bSortLocked.Contains(Tab) ? "Msg_Change_SkillSequence_01" : "Msg_Change_SkillSequence_00"));
    }

    protected override void OnDraw()
    {
        ShowMana();
        foreach (ETap tab in _skills.Keys)
        {
            m_UISignals[(int)tab - 1].ActiveSelf = _skills[tab]
                .Exists(static skill => Data.m_dicSkillList.GetValueOrDefault(skill.m_Index).IsNew);
        }
        m_UIListView.ReleaseAllObject();
        bool lockedFirst = m_bIsSorted && m_bSortLocked.Contains(Tab);
        CGameTable.SSkillData[] shown = [.. _skills[Tab].OrderBy(skill => Data.m_dicSkillList.ContainsKey(skill.m_Index) == lockedFirst)
            .ThenBy(static skill => skill.m_SkillKind).ThenBy(static skill => skill.m_Use_Level).ThenBy(static skill => skill.m_Index)];
        foreach (CGameTable.SSkillData skill in shown)
        {
            m_UIListView.AddObject<CUISkillSlot>().Init(this, skill, Teacher(skill.m_Index), skill.m_Index == _chosen);
        }
        m_PassiveEffect.ACTIVE = Tab == ETap.SkillPassive;
        m_PassiveEffect.SetData([.. shown
            .Where(static skill => Data.m_dicSkillList.ContainsKey(skill.m_Index) && CGameTable.BuffData.IsKey(skill.m_Buff_ID))
            .SelectMany(static skill => CGameTable.BuffData.GetValue(skill.m_Buff_ID).Effect_Id).Where(static effect => effect != 0)]);
    }
}

/// <summary>The effects of all passive skills that the player has learnt.</summary>
internal sealed class CUIPassiveSkillEffect : CUIBase
{
    [Widget] private Label m_Effects = null!;
    [Widget] private Node m_PassiveEffectEmpty = null!;

    public void SetData(List<uint> effects)
    {
        m_Effects.Text = CGameUtility.AddEffectOptionListtoString(effects, "\n", floatConvert: false);
        m_PassiveEffectEmpty.ActiveSelf = effects.Count == 0;
    }
}
