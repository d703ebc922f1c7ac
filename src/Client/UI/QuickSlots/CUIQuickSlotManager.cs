using R3;
using static Tiv.CTimeContentManager;

namespace Tiv;

/// <summary>
/// Forty-eight slots for skills and items, four and four on six pages. The server owns what lies on them; the bar shows it,
/// uses it and asks for changes.
/// </summary>
internal sealed partial class CUIQuickSlotManager : CUIWindow
{
    public const int MAX_QUICK_SLOT_COUNT = 48;
    private const int QUICK_SLOT_LINE_COUNT = 6;
    private const int QUICK_SLOT_COUNT_ONE_LINE = 4;
    private const int Group = 2 * QUICK_SLOT_COUNT_ONE_LINE;

    private readonly QuickSlotButton[] m_aQuickSlotButton = new QuickSlotButton[MAX_QUICK_SLOT_COUNT];
    private readonly List<int> connectionSkillBuffs = [];

    [Widget] private QuickSlotPager m_ScrollSnap01 = null!;
    [Widget] private QuickSlotPager m_ScrollSnap02 = null!;
    [Widget] private UIToggle m_LockButton = null!;
    [Widget] private UIButton m_NextPage = null!;
    private uint _next;

    public CUIQuickSlotManager()
    {
        m_nUID = UI_UID.QuickSlotManager;
        m_blUseEscape = m_blCloseDestroy = m_blCloseMoveScene = false;
    }

    /// <summary>Nothing can be pulled out of its slot.</summary>
    public bool QUICKSLOT_LOCK
    {
        get => m_LockButton.On;
        set => m_LockButton.On = value;
    }

    private static CNetData Data => CNetData.s_Instance;
    private static CTimeContentManager Times => CTimeContentManager.s_Instance;

    /// <summary>The window that shows the bar now.</summary>
    public UI_UID Owner { get; private set; } = UI_UID.MainHUD;

    public void SetParent(Node parent, UI_UID owner)
    {
        Owner = owner;
        Node.SetParent(parent, keepWorld: false);
        Array.ForEach(m_aQuickSlotButton, button => button.ShowEditing(owner != UI_UID.MainHUD));
    }

    public QuickSlotButton? GetQuickSlot(int slot) => slot is >= 0 and < MAX_QUICK_SLOT_COUNT ? m_aQuickSlotButton[slot] : null;

    public QuickSlotButton? FindQuickSlot(QuickSlotButton.ESlotType type, uint index) =>
        Array.Find(m_aQuickSlotButton, button => button.DataSlotType == type && button.DataIndex == index);

    protected override void UIInitial()
    {
        base.UIInitial();
        SetVisible(true);
        m_ScrollSnap01.MakePages(QUICK_SLOT_LINE_COUNT);
        m_ScrollSnap02.MakePages(QUICK_SLOT_LINE_COUNT);
        for (int slot = 0; slot < MAX_QUICK_SLOT_COUNT; slot++)
        {
            QuickSlotPager pager = slot % Group < QUICK_SLOT_COUNT_ONE_LINE ? m_ScrollSnap01 : m_ScrollSnap02;
            m_aQuickSlotButton[slot] = pager.Page(slot / Group).Child(slot % QUICK_SLOT_COUNT_ONE_LINE).Get<QuickSlotButton>()!;
            m_aQuickSlotButton[slot].Init(slot, this);
        }
        foreach (CNetData.CQuickslotData record in Data.QuickSlots.Values)
        {
            SetQuickSlot(record);
        }
        m_NextPage.Clicked.Add(OnNextPage);
        m_ScrollSnap01.Turned.Add(SavePagePosition);
        m_ScrollSnap02.Turned.Add(SavePagePosition);
        m_LockButton.Changed.Add(_ => SavePagePosition());
        CNetHandler.s_Instance.ZoneEntered.Add(LoadPagePosition);
        Data.QuickSlots.Changes.Subscribe(OnRecord).EndWith(this);
        Data.ItemAdded.Add(UpdateItem);
        Data.ItemChanged.Add(UpdateItem);
        Data.ItemRemoved.Add(UpdateItem);
        CNetHandler.s_Instance.SkillLearnt.Add(OnSkillLearnt);
        Times.Started.Add(RunCoolTime);
        Times.Ended.Add(EndCoolTime);
        Broker.Receive<UniRxMessage.ChangedTargetBuff>().Subscribe(OnTargetBuff).EndWith(this);
        CallAfter(AutoUseTime, UpdateAutoUse, every: AutoUseTime);
    }

    protected override void OnDestroyed()
    {
        Data.ItemAdded.Remove(UpdateItem);
        Data.ItemChanged.Remove(UpdateItem);
        Data.ItemRemoved.Remove(UpdateItem);
        CNetHandler.s_Instance.SkillLearnt.Remove(OnSkillLearnt);
        CNetHandler.s_Instance.ZoneEntered.Remove(LoadPagePosition);
        Times.Started.Remove(RunCoolTime);
        Times.Ended.Remove(EndCoolTime);
        base.OnDestroyed();
    }

    protected override void OnFrame()
    {
        uint next = CActorMyPlayer.HasInstance ? CActorMyPlayer.s_Instance.NextSkill : 0;
        if (next == _next)
        {
            return;
        }
        _next = next;
        foreach (QuickSlotButton button in m_aQuickSlotButton)
        {
            button.ShowNext(next);
        }
    }

    private void OnNextPage()
    {
        m_ScrollSnap01.Next();
        m_ScrollSnap02.GoTo(m_ScrollSnap01.Current);
    }

    private void OnRecord(Change<int> change)
    {
        if (Data.QuickSlots.TryGet(change.Item, out CNetData.CQuickslotData? record))
        {
            SetQuickSlot(record);
        }
    }

    private void SetQuickSlot(CNetData.CQuickslotData record)
    {
        if (GetQuickSlot(record.m_nSlot) is { } button)
        {
            button.SetQuickSlot(record);
            button.ClearConnectionSkill();
            connectionSkillBuffs.ForEach(group => button.SetConnectionSkill(added: true, group));
        }
    }

    private void UpdateItem(CNetData.CItemData item)
    {
        foreach (QuickSlotButton button in m_aQuickSlotButton)
        {
            if (button.DataSlotType == QuickSlotButton.ESlotType.ST_ITEM && button.DataIndex == item.m_item_index)
            {
                button.Refresh();
            }
        }
    }

    private void OnSkillLearnt(uint skill) => FindQuickSlot(QuickSlotButton.ESlotType.ST_SKILL, skill)?.Refresh();

    private void RunCoolTime(Content content)
    {
        if (content.ContentType == EAContentType.CT_BUFF)
        {
            RefreshLancer();
            return;
        }
        foreach (QuickSlotButton button in m_aQuickSlotButton)
        {
            if (Rests(button, content))
            {
                button.RunCoolTime(content.RemainTime, content.TotleTime);
            }
        }
    }

    private void EndCoolTime(Content content)
    {
        if (content.ContentType == EAContentType.CT_BUFF)
        {
            RefreshLancer();
            return;
        }
        foreach (QuickSlotButton button in m_aQuickSlotButton)
        {
            if (Rests(button, content))
            {
                button.EndCoolTime();
            }
        }
    }

    private static bool Rests(QuickSlotButton button, Content content) =>
        button.DataSlotType == (content.ContentType == EAContentType.CT_ITEM_COOLTIME ? QuickSlotButton.ESlotType.ST_ITEM : QuickSlotButton.ESlotType.ST_SKILL)
        && (button.DataIndex == content.Index || (content.GroupID != 0 && button.DataGroupIndex == content.GroupID));

    /// <summary>Some skills of lancers need a buff.</summary>
    private void RefreshLancer()
    {
        if (Data.GetMyPlayerClass() == EPlayerClass.PC_LANCER)
        {
            Array.ForEach(m_aQuickSlotButton, static button => button.Refresh());
        }
    }

    private void OnTargetBuff(UniRxMessage.ChangedTargetBuff change)
    {
        if (change.isLostTarget)
        {
            connectionSkillBuffs.Clear();
            Array.ForEach(m_aQuickSlotButton, static button => button.ClearConnectionSkill());
            return;
        }
        if (change.buffConditionGroup == 0)
        {
            return;
        }
        connectionSkillBuffs.Remove(change.buffConditionGroup);
        if (change.isAdded)
        {
            connectionSkillBuffs.Add(change.buffConditionGroup);
        }
        Array.ForEach(m_aQuickSlotButton, button => button.SetConnectionSkill(change.isAdded, change.buffConditionGroup));
    }
}
