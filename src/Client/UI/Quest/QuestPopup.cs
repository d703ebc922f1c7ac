/*
 * Shows one quest, as an offer or with its reward, and sends the player's answer to the server.
 * SetQuest fills the widgets, opens the popup and sets two timers: a pause in which the enter key
 * is ignored, and the moment of the automatic press. OnFrame watches both and taps the button that
 * the subclass returns as Onward, so that key, countdown and click run the same handler. Both
 * handlers call Close, which also ends the pursuit of the quest.
 */
namespace Tiv;

/// <summary>Shows a whole quest with its reward. Closing the popup ends the pursuit.</summary>
internal abstract class QuestPopup : CUIPopup
{
    /// <summary>Seconds until the button is pressed automatically when quests run automatically.</summary>
    private const float AutoTime = 2;

    [Widget] private Label m_TitleText = null!;
    [Widget] private Label m_MissionText = null!;
    [Widget] private Label _count = null!;
    [Widget] private UIPropertyView m_GoldView = null!;
    [Widget] private Label m_TimeText = null!;
    [Widget] private CUIListView m_UIListView = null!;
    [Widget] private Node m_txtEmpty = null!;
    [Widget] private Node m_Arrow = null!;
    [Widget] private Label m_ZoneText = null!;
    /// <summary>
    /// Value of Clock.RealNow at which Onward is tapped; double.MaxValue while no automatic press
    /// is due.
    /// </summary>
    private double _autoAt;
    private readonly Pause _settles = new(CUIQuestDialogue.Settles);

    protected QuestPopup() => m_blCloseDestroy = false;

    public override Busy Holds => Busy.Top;

    protected uint m_nQuestIndex { get; private set; }

    public virtual void SetQuest(CQuestManager.QuestData quest)
    {
        CGameTable.SQuestData row = quest.m_QuestTable;
        m_nQuestIndex = quest.m_NetQuestData.m_nQuestIdx;
        m_TitleText.Text = $"{CQuestManager.GetQuestTypeString(row.QuestType)} {row.Sub_Category_Name}";
        m_TitleText.Color = CQuestManager.GetQuestTypeColor(row.QuestType);
        m_MissionText.Text = CLocalization.Pair("text_quest_mission", row.Mission_Title);
        _count.Text = quest.Count;
        // Without an entry in MapData, arrow and zone are hidden and the name isn't looked up.
        bool placed = CGameTable.MapData.IsKey(row.Mission_Map_Id);
        m_Arrow.ActiveSelf = m_ZoneText.Node.ActiveSelf = placed;
        m_ZoneText.Text = placed ? CLocalization.Pair("text_quest_zone", CGameTable.MapData.GetValue(row.Mission_Map_Id).Name) : "";
        m_GoldView.SetProperty(EPropertType.GOLD, row.Reward_Money);
        m_GoldView.ACTIVE = row.Reward_Money != 0;
        ShowRewards(row);
        CUIManager.s_Instance.EndQuestRewards();
        Open();
        // Restarted with each quest; until it has run out, OnFrame ignores the enter key.
        _settles.Begin();
        bool auto = CQuestManager.s_Instance.ProcessAuto;
        m_TimeText.Node.ActiveSelf = auto;
        _autoAt = auto ? Clock.RealNow + AutoTime : double.MaxValue;
    }

    /// <summary>
    /// Leaves m_nQuestIndex unchanged, so subclasses can still put it into a request after this
    /// call.
    /// </summary>
    public override void Close()
    {
        base.Close();
        CQuestManager.s_Instance.EndQuest(m_nQuestIndex);
    }

    /// <summary>The button that continues the quest. The enter key presses it, too.</summary>
    protected abstract UIButton Onward { get; }

    protected override void OnFrame()
    {
        if (IsVisible
            && Input.Pressed(Key.Enter)
            && CUIManager.s_Instance.AnswersKeys
            && !_settles.Runs)
        {
            Onward.Tap();
            // Skips the countdown, which could otherwise tap the button a second time in this
            // frame.
            return;
        }
        if (_autoAt == double.MaxValue || !IsVisible)
        {
            return;
        }
        double left = _autoAt - Clock.RealNow;
        // The cast cuts off the fraction and 1 is added: 1.4 seconds left show as 2, and 0.3 as 1.
        m_TimeText.Text = $"({(int)left + 1}{CLocalization.GetValue("sys_second")})";
        if (left <= 0)
        {
            // Disarmed before the tap, or a popup that stays visible would be tapped again in the
            // next frame.
            _autoAt = double.MaxValue;
            Onward.Tap();
        }
    }

    private void ShowRewards(in CGameTable.SQuestData row)
    {
        // The popup is filled again for each quest, so the slots of the previous one have to go
        // first.
        m_UIListView.ReleaseAllObject();
        foreach (CGameTable.SDungeonReward_DataItem reward in row.ToRewardSlots())
        {
            m_UIListView.AddObject<RewardSlot>().Show(reward);
        }
        // Money has its own view and no slot, so an empty list alone doesn't mean that there is no
        // reward.
        m_txtEmpty.ActiveSelf = m_UIListView.ListCount == 0 && row.Reward_Money == 0;
    }
}

/// <summary>Offers a quest.</summary>
[Window(UI_UID.QuestAgreePopup, "UI/QuestAgreePopup", Layer.Popup)]
internal sealed class CUIQuestAgreePopup : QuestPopup
{
    [Widget] private UIButton m_YesButton = null!;
    [Widget] private UIButton m_CloseButton = null!;

    public override void SetQuest(CQuestManager.QuestData quest)
    {
        base.SetQuest(quest);
        m_CloseButton.Interactable = !quest.m_QuestTable.GetGuideType();
        // Except for the first quest, one non-zero value is enough: Map 0 with Batch 5 leads
        // somewhere, Map 0 with Batch 0 doesn't.
        bool leads = quest.m_nQuestIndex != CQuestManager.FIRST_QUEST_INDEX
            && CQuestManager.QuestStep.Of(quest.m_QuestTable, EQuestState.QS_ING) is not { Map: 0, Batch: 0 };
        m_YesButton.Node.GetBelow<Label>()!.Text = CLocalization.GetValue(leads ? "Text_Quest_AcceptGo" : "Text_Quest_Accept");
    }

    public void OnAutoQuest()
    {
        // Has to be read before Close, which ends the pursuit that it is taken from.
        Pursuit.Hunt? left = CQuestManager.Pursued?.Left;
        Close();
        if (left != null)
        {
            // goes on hunting until the quest leads elsewhere, or for good if the player declines the journey
            CActorMyPlayer.s_Instance.Pursue(left);
        }
        CNetHandler.s_Instance.cs_quest_ing_req(m_nQuestIndex);
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_YesButton.Clicked.Add(OnAutoQuest);
        m_CloseButton.Clicked.Add(Close);
    }

    protected override UIButton Onward => m_YesButton;
}

/// <summary>Shows the reward of a completed quest.</summary>
[Window(UI_UID.QuestCompletePopup, "UI/QuestCompletePopup", Layer.TopPopup)]
internal sealed class CUIQuestCompletePopup : QuestPopup
{
    [Widget] private UIButton m_RewardButton = null!;
    private CGameTable.SQuestData m_nQuestTableData;
    private bool m_bQuestRewardBtnClick;

    public override void SetQuest(CQuestManager.QuestData quest)
    {
        base.SetQuest(quest);
        (m_nQuestTableData, m_bQuestRewardBtnClick) = (quest.m_QuestTable, false);
        bool fought = m_nQuestTableData.Mission_Type is EQuestMissionType.QMT_KILL or EQuestMissionType.QMT_KILL_ALL
            or EQuestMissionType.QMT_DUNGEON_CLEAR or EQuestMissionType.QMT_KILL_GROUP or EQuestMissionType.QMT_KILL_SCENE;
        // Drops the call that an earlier quest may have scheduled. Hunting then starts by itself
        // only after a fighting quest that ends on no particular map, with the option on and
        // quests not running automatically, and only if the popup stays open until the time is up.
        CancelCalls(OnAutoBattleOn);
        if (fought && m_nQuestTableData.End_Map_Id == 0 && COption.QuestAutoChange && !CQuestManager.s_Instance.ProcessAuto)
        {
            CallAfter(CGameTable.GameConfig.QuestAutoBattleTime, OnAutoBattleOn);
        }
    }

    public void OnQuestButton()
    {
        // Set before Close, which would otherwise request the reward of a guide's quest a second
        // time.
        m_bQuestRewardBtnClick = true;
        CNetHandler.s_Instance.cs_quest_reward_req(m_nQuestIndex);
        Close();
    }

    /// <summary>Takes the reward of a guide's quest even if the player closes the popup.</summary>
    public override void Close()
    {
        CancelCalls(OnAutoBattleOn);
        // Worked out before base.Close, while IsVisible still tells whether the popup was open;
        // closing a hidden popup requests nothing.
        bool forgotten = IsVisible && !m_bQuestRewardBtnClick && m_nQuestTableData.GetGuideType();
        base.Close();
        if (forgotten)
        {
            CNetHandler.s_Instance.cs_quest_reward_req(m_nQuestIndex);
        }
    }

    protected override UIButton Onward => m_RewardButton;

    private static void OnAutoBattleOn()
    {
        if (CActorMyPlayer.HasInstance)
        {
            CActorMyPlayer.s_Instance.Hunt();
        }
    }
}
