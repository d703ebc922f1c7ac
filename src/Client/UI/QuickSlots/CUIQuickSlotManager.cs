/*
 * Lays 96 buttons out on four pagers and keeps them in step with the server's records. UIInitial
 * finds the buttons, fills them from Data.QuickSlots and then subscribes to the events, so it has
 * to run before SetParent or SetQuickSlot touch a button. A changed record goes through OnRecord
 * to SetQuickSlot, which updates both buttons of the slot. Cooldown events reach the buttons that
 * Rests picks out, and buffs of the target are remembered in connectionSkillBuffs for slots filled
 * later. OnFrame reads the number keys and moves the mark of the next skill.
 */
using R3;
using static Tiv.CTimeContentManager;

namespace Tiv;

/// <summary>The bar with 48 quick slots for skills and items, on six pages of two times four. Their content is kept by the server: the bar shows it, uses it, and requests changes.</summary>
[Window(UI_UID.QuickSlotManager)]
internal sealed partial class CUIQuickSlotManager : CUIWindow
{
    public const int MAX_QUICK_SLOT_COUNT = 48;
    private const int QUICK_SLOT_LINE_COUNT = 6;
    private const int QUICK_SLOT_COUNT_ONE_LINE = 4;
    /// <summary>
    /// Slots on one page of a row, four in the left pager and four in the right one; six such pages
    /// make the 48 slots.
    /// </summary>
    private const int Group = 2 * QUICK_SLOT_COUNT_ONE_LINE;

    /// <summary>The buttons of all slots, followed by a second button for each slot. Those belong to the second row, which can show other pages.</summary>
    private readonly QuickSlotButton[] m_aQuickSlotButton = new QuickSlotButton[2 * MAX_QUICK_SLOT_COUNT];
    /// <summary>
    /// Condition groups of the buffs on the present target, each held once. SetQuickSlot reads them
    /// to mark a skill that is laid on the bar while the buff is already there.
    /// </summary>
    private readonly List<int> connectionSkillBuffs = [];

    [Widget] private QuickSlotPager m_ScrollSnap01 = null!;
    [Widget] private QuickSlotPager m_ScrollSnap02 = null!;
    [Widget] private QuickSlotPager m_subScrollSnap01 = null!;
    [Widget] private QuickSlotPager m_subScrollSnap02 = null!;
    [Widget] private Node m_goSecondRow = null!;
    [Widget] private UIToggle m_LockButton = null!;
    [Widget] private UIToggle m_SecondRowButton = null!;
    [Widget] private UIButton m_AutoUseButton = null!;
    private uint _next;

    public CUIQuickSlotManager() => m_blUseEscape = m_blCloseDestroy = m_blCloseMoveScene = false;

    /// <summary>Whether the bar is locked, so that no slot can be emptied by dragging.</summary>
    public bool QUICKSLOT_LOCK
    {
        get => m_LockButton.On;
        set => m_LockButton.On = value;
    }

    /// <summary>Additional height of the bar while the second row is open. Parts above it make room.</summary>
    public float SecondRow => m_goSecondRow.Active ? m_goSecondRow.Get<UIBox>()!.Size.Y : 0;

    /// <summary>
    /// The order matters: 0 and 1 are the left and right half of the first row, 2 and 3 those of
    /// the second. UIInitial, HearKeys and the saved page names count on it.
    /// </summary>
    private QuickSlotPager[] Pagers => [m_ScrollSnap01, m_ScrollSnap02, m_subScrollSnap01, m_subScrollSnap02];

    private static CNetData Data => CNetData.s_Instance;
    private static CTimeContentManager Times => CTimeContentManager.s_Instance;

    /// <summary>What the present long press will do, and its progress from 0 to 1. Null if there is none.</summary>
    public (string Does, float Done)? Switching { get; set; }

    /// <summary>The window that shows the bar at the moment.</summary>
    public UI_UID Owner { get; private set; } = UI_UID.MainHUD;

    public void SetParent(Node parent, UI_UID owner)
    {
        Owner = owner;
        Node.SetParent(parent, keepWorld: false);
        // The toggle keeps its state while another window shows the bar, so the second row comes
        // back with the main HUD.
        m_goSecondRow.ActiveSelf = m_SecondRowButton.On && owner == UI_UID.MainHUD;
        m_SecondRowButton.Node.Parent!.ActiveSelf = owner == UI_UID.MainHUD;
        Array.ForEach(m_aQuickSlotButton, button => button.ShowEditing(owner != UI_UID.MainHUD));
        // Whether the pet's button is shown depends on Owner, which has just changed.
        ShowPetForm();
    }

    /// <summary>Whether one of the four left slots is free. Players look for skills there; the others mostly hold potions.</summary>
    public bool HasRoomForSkill =>
        m_ScrollSnap01.Page(m_ScrollSnap01.Current).ActiveBelow<QuickSlotButton>().Exists(static button => button.Empty);

    /// <summary>The keys 1 to 8 press the visible slots of the first row, unless something covers them.</summary>
    private void HearKeys()
    {
        if (Owner != UI_UID.MainHUD || !CUIManager.s_Instance.HearsKeys)
        {
            return;
        }
        for (int place = 0; place < 2 * QUICK_SLOT_COUNT_ONE_LINE; place++)
        {
            if (Input.Pressed(Key.D1 + place))
            {
                // Key 6 is place 5: pager 5 / 4 = 1, the right half, and there button 5 % 4 = 1,
                // the second one.
                QuickSlotPager pager = Pagers[place / QUICK_SLOT_COUNT_ONE_LINE];
                QuickSlotButton button = pager.Page(pager.Current).ActiveBelow<QuickSlotButton>()[place % QUICK_SLOT_COUNT_ONE_LINE];
                if (UIPointers.IsOnTop(button.Node, button.Node.Get<UIBox>()!.ScreenMiddle))
                {
                    button.Press();
                }
            }
        }
    }

    /// <summary>
    /// Gives the button of the first row; the second button of the same slot is found 48 places
    /// further on. Numbers outside 0 to 47 give null.
    /// </summary>
    public QuickSlotButton? GetQuickSlot(int slot) => slot is >= 0 and < MAX_QUICK_SLOT_COUNT ? m_aQuickSlotButton[slot] : null;

    protected override void UIInitial()
    {
        base.UIInitial();
        SetVisible(true);
        // The pages must exist before the loop below looks for buttons on them.
        Array.ForEach(Pagers, static pager => pager.MakePages(QUICK_SLOT_LINE_COUNT));
        for (int place = 0; place < m_aQuickSlotButton.Length; place++)
        {
            int slot = place % MAX_QUICK_SLOT_COUNT;
            // Example: place 61 is slot 13 in the second row. The pager is 1 * 2 + 13 % 8 / 4 = 3,
            // the page 13 / 8 = 1 and the child 13 % 4 = 1.
            QuickSlotPager pager = Pagers[place / MAX_QUICK_SLOT_COUNT * 2 + slot % Group / QUICK_SLOT_COUNT_ONE_LINE];
            m_aQuickSlotButton[place] = pager.Page(slot / Group).Child(slot % QUICK_SLOT_COUNT_ONE_LINE).Get<QuickSlotButton>()!;
            m_aQuickSlotButton[place].Init(slot, this);
        }
        InitGranted();
        // Shows the records that are already there; later changes come through OnRecord. The loop
        // above must be finished, since each record also needs the button 48 places on.
        foreach (CNetData.CQuickslotData record in Data.QuickSlots.Values)
        {
            SetQuickSlot(record);
        }
        m_goSecondRow.ActiveSelf = false;
        m_AutoUseButton.Clicked.Add(static () => CUIManager.s_Instance.OpenWindow(UI_UID.QuickSlotAutoPopup));
        m_SecondRowButton.Changed.Add(on => m_goSecondRow.ActiveSelf = on);
        Array.ForEach(Pagers, pager => pager.Turned.Add(SavePagePosition));
        m_LockButton.Changed.Add(_ => SavePagePosition());
        this.Hear(CNetHandler.s_Instance.ZoneEntered, LoadPagePosition);
        Data.QuickSlots.Changes.Subscribe(OnRecord).EndWith(this);
        this.Hear(CNetHandler.s_Instance.EquipmentSetChanged, _ => Array.ForEach(AllButtons, static button => button.Refresh()));
        this.HearBag(UpdateItem);
        this.Hear(CNetHandler.s_Instance.SkillLearnt, OnSkillLearnt);
        this.Hear(Times.Started, RunCoolTime);
        this.Hear(Times.Ended, EndCoolTime);
        Broker.Receive<UniRxMessage.ChangedTargetBuff>().Subscribe(OnTargetBuff).EndWith(this);
        CallAfter(AutoUseTime, UpdateAutoUse, every: AutoUseTime);
    }

    protected override void OnFrame()
    {
        HearKeys();
        uint next = CActorMyPlayer.HasInstance ? CActorMyPlayer.s_Instance.NextSkill : 0;
        // The buttons are touched only when the next skill has changed, not in each frame.
        if (next == _next)
        {
            return;
        }
        _next = next;
        foreach (QuickSlotButton button in AllButtons)
        {
            button.ShowNext(next);
        }
    }

    /// <summary>
    /// A change carries only the slot number. If the record is gone, one without content takes its
    /// place, so that Refresh finds neither skill nor item and clears the buttons.
    /// </summary>
    private void OnRecord(Change<int> change) =>
        SetQuickSlot(Data.QuickSlots.TryGet(change.Key, out CNetData.CQuickslotData? record)
            ? record
            : new CNetData.CQuickslotData { m_nSlot = change.Key });

    private void SetQuickSlot(CNetData.CQuickslotData record)
    {
        if (GetQuickSlot(record.m_nSlot) is not { } main)
        {
            return;
        }
        foreach (QuickSlotButton button in (ReadOnlySpan<QuickSlotButton>)[main, m_aQuickSlotButton[record.m_nSlot + MAX_QUICK_SLOT_COUNT]])
        {
            button.SetQuickSlot(record);
            // Showing a new skill leaves the mark of the old one as it was, so it is put out first
            // and then set again from the remembered groups.
            button.ClearConnectionSkill();
            connectionSkillBuffs.ForEach(group => button.SetConnectionSkill(added: true, group));
        }
    }

    private void UpdateItem(CNetData.CItemData item)
    {
        foreach (QuickSlotButton button in m_aQuickSlotButton)
        {
            // Both rows are searched, as the same item can lie in several slots. Refresh counts it
            // anew.
            if (button.DataSlotType == QuickSlotButton.ESlotType.ST_ITEM && button.DataIndex == item.m_item_index)
            {
                button.Refresh();
            }
        }
    }

    private void OnSkillLearnt(uint skill)
    {
        if (CGameTable.SkillMapData.IsMapSkillID(skill))
        {
            SetMapSkillSlot(skill);
        }
        foreach (QuickSlotButton button in m_aQuickSlotButton)
        {
            if (button.DataSlotType == QuickSlotButton.ESlotType.ST_SKILL && button.DataIndex == skill)
            {
                // The skill is now in the skill list, so Refresh takes away the disabled look.
                button.Refresh();
            }
        }
    }

    private void RunCoolTime(Content content)
    {
        if (content.ContentType == EAContentType.CT_BUFF)
        {
            // A buff is no cooldown of a slot, but it can decide whether a lancer's skill is
            // blocked.
            RefreshLancer();
            return;
        }
        foreach (QuickSlotButton button in AllButtons)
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
        foreach (QuickSlotButton button in AllButtons)
        {
            if (Rests(button, content))
            {
                button.EndCoolTime();
            }
        }
    }

    private static bool Rests(QuickSlotButton button, Content content)
    {
        QuickSlotButton.ESlotType type = content.ContentType == EAContentType.CT_ITEM_COOLTIME
            ? QuickSlotButton.ESlotType.ST_ITEM
            : QuickSlotButton.ESlotType.ST_SKILL;
        // A cooldown holds for the same skill or item and for others of its group. After an item
        // of group 3, other items of group 3 rest too. Group 0 means no group; without that check,
        // everything of the same type that has no group would rest together.
        return button.DataSlotType == type
            && (button.DataIndex == content.Index || (content.GroupID != 0 && button.DataGroupIndex == content.GroupID));
    }

    /// <summary>Updates all slots for lancers, some of whose skills need a buff.</summary>
    private void RefreshLancer()
    {
        if (Data.GetMyPlayerClass() == EPlayerClass.PC_LANCER)
        {
            // Refresh asks CheckSkillCondition again and sets or lifts the block; it also reads
            // the cooldown again, which RunCoolTime ignores while a slot is blocked.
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
        // Group 0 would match the skills whose own condition group is 0 and mark them.
        if (change.buffConditionGroup == 0)
        {
            return;
        }
        // Removing before adding keeps a group from being listed twice when its buff is reported
        // again.
        connectionSkillBuffs.Remove(change.buffConditionGroup);
        if (change.isAdded)
        {
            connectionSkillBuffs.Add(change.buffConditionGroup);
        }
        Array.ForEach(m_aQuickSlotButton, button => button.SetConnectionSkill(change.isAdded, change.buffConditionGroup));
    }
}
