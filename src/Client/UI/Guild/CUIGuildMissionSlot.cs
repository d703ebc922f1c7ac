/*
 * Draws the slots for the guild's shared missions and the popup in which a mission is picked for a
 * free slot. SetDataSlot gives a slot its table row and current task, and the button handlers,
 * attached once in OnCreate, read those two fields at the time of the click. A locked slot leads
 * to a payment question, a free one to the popup, and a running one to travel, reward or removal.
 * In the popup, Show builds the rows, and a row hands its mission back to Choose. Confirmed
 * choices go out as requests through Net, and the slot keeps its old data until SetDataSlot runs
 * again.
 */
using static Tiv.CLocalization;
using static Tiv.CNetData;

namespace Tiv;

/// <summary>A slot for a mission: empty, locked, or with a mission under way.</summary>
internal sealed class CUIGuildMissionSlot : CUIBase
{
    /// <summary>
    /// The order matters, because group numbers start at 1 and GroupName takes the entry at group -
    /// 1.
    /// </summary>
    private static readonly string[] s_groups =
        ["GuildShareMission_Easy", "GuildShareMission_Normal", "GuildShareMission_Hard", "GuildShareMission_Special"];

    [Widget] private Node MissionLevelSlot = null!;
    [Widget] private UIButton m_Choose = null!;
    [Widget] private Node MissionPlusItem = null!;
    [Widget] private Picture m_PlusIcon = null!;
    [Widget] private Label MissionPlusText = null!;
    [Widget] private Label MissionLevelText = null!;
    [Widget] private Node MissionSelectSlot = null!;
    [Widget] private GuildMissionText m_Mission = null!;
    [Widget] private UIButton MissionSelectMove = null!;
    [Widget] private UIButton MissionSelectReward = null!;
    [Widget] private UIButton MissionDelete = null!;
    [Widget] private Node MissionStampFX = null!;
    [Widget] private Node MissionRewardImg = null!;
    /// <summary>
    /// Set together with m_UserData by SetDataSlot. The handlers use whatever both hold at that
    /// moment, so a slot can be refilled without attaching its buttons again.
    /// </summary>
    private CGameTable.SGuildShareHead m_TableData;
    private CGuildShareMission m_UserData = new();

    private static CNetHandler Net => CNetHandler.s_Instance;
    /// <summary>
    /// Looked up anew on each read, so it follows m_UserData. Index 0 stands for no mission, which
    /// is why SetDataSlot reads this after its check for a running one.
    /// </summary>
    private CGameTable.SGuildShareMission Mission => CGameTable.GuildShareMission.GetValue((uint)m_UserData.m_nShareMissionIdx);

    /// <summary>
    /// Numbers outside the table are clamped instead of failing: 2 gives the Normal text, 0 gives
    /// Easy and 9 gives Special.
    /// </summary>
    public static string GroupName(int group) => CGameTable.LocalName.GetValue(s_groups[Math.Clamp(group, 1, s_groups.Length) - 1]);

    public void SetDataSlot(CGameTable.SGuildShareHead slot, CGuildShareMission task, bool open, bool stamp)
    {
        (m_TableData, m_UserData) = (slot, task);
        bool runs = task.m_nShareMissionIdx != 0;
        (MissionLevelSlot.ActiveSelf, MissionSelectSlot.ActiveSelf) = (!runs, runs);
        MissionLevelText.Text = GroupName(slot.GroupId);
        // The lock sign is also the slot's memory of being locked: the handler of m_Choose reads
        // this ActiveSelf to decide between paying and choosing a mission.
        MissionPlusItem.ActiveSelf = !open;
        m_PlusIcon.Sprite = Propert.ItemIcon((EPropertType)slot.RewardType);
        MissionPlusText.Text = StringHelper.GroupSeparator((long)slot.RewardCount);
        MissionStampFX.ActiveSelf = stamp;
        // Without a mission there is no table row to show. The widgets set below may keep their
        // old content, but they stay hidden with MissionSelectSlot.
        if (!runs)
        {
            return;
        }
        var state = (EGuildShareMissionState)task.m_nState;
        m_Mission.Show(Mission, task.m_nIngCnt);
        // Travel needs a mission still in progress and a WarpId that exists in the warp table; for
        // any other mission the button is hidden.
        MissionSelectMove.Node.ActiveSelf = state == EGuildShareMissionState.GUMS_ING && CGameTable.WarpData.IsKey(Mission.WarpId);
        MissionDelete.Node.ActiveSelf = state == EGuildShareMissionState.GUMS_ING && CNetData.s_Instance.IsGuildMaster();
        MissionSelectReward.Node.ActiveSelf = state == EGuildShareMissionState.GUMS_COMPLETE;
        // The state above decides whether the button is seen, and WhyNotCollect whether it can be
        // used.
        CGameUtility.SetButtonActive(MissionSelectReward, CUIGuildMission.WhyNotCollect);
        MissionRewardImg.ActiveSelf = state == EGuildShareMissionState.GUMS_DONE;
    }

    protected override void OnCreate()
    {
        m_Choose.Clicked.Add(() =>
        {
            // Tested at the click rather than when the handler is attached, so a slot that was
            // unlocked in the meantime goes straight to the mission popup.
            if (MissionPlusItem.ActiveSelf)
            {
                OpenSlot();
            }
            else
            {
                Node.GetAbove<CUIGuildMission>()!.ShowGuildMissionPopup(m_TableData);
            }
        });
        MissionSelectMove.Clicked.Add(Travel);
        MissionSelectReward.Clicked.Add(() => Net.cs_guild_sharemission_reward_req(m_UserData.m_nSlot));
        MissionDelete.Clicked.Add(AskToAbandon);
    }

    /// <summary>The question closes if other members complete the mission meanwhile.</summary>
    private void AskToAbandon()
    {
        // A copy of the number, taken before the question opens. m_UserData can be replaced while
        // the box is up, so KeepWhile compares the live field with this copy: asked for mission
        // 12, the box stays while the slot holds 12 in progress, and no longer once it holds 0 or
        // 15.
        int mission = m_UserData.m_nShareMissionIdx;
        uint asked = CMessageBox.ShowTwoButton(GetValue("Text_GuildMission_Delete"),
            GetValue("OkButton"), GetValue("CancelButton"), answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                Net.cs_guild_sharemission_cancel_req(m_UserData.m_nSlot);
            }
        });
        CMessageBox.KeepWhile(asked,
            () => m_UserData.m_nShareMissionIdx == mission && m_UserData.m_nState == (int)EGuildShareMissionState.GUMS_ING);
    }

    /// <summary>Unlocks the slot for good. Only the guild master can pay for that.</summary>
    private void OpenSlot()
    {
        // Checked before the price is shown, so other members get a refusal and never see the
        // payment question.
        if (!CNetData.s_Instance.IsGuildMaster())
        {
            CNotice.Refuse(GetValue("Text_GuildMission_SlotOpen"));
            return;
        }
        string question = GetValue("Text_GuildMission_SpecialSlot");
        CMessageBox.CostShow(question, CMessageBox.EButtonType.YesNo, (uint)m_TableData.RewardType, m_TableData.RewardCount, answer =>
        {
            if (answer != CMessageBox.EButtonResult.Ok)
            {
                return;
            }
            // The balance is tested after the answer, not before the question, so it counts what
            // the player owns at that moment. If it is too low, a message appears and no request
            // is sent.
            if (CNetData.s_Instance.m_PropertyData.PropertyCheck((EPropertType)m_TableData.RewardType, m_TableData.RewardCount))
            {
                Net.cs_guild_sharemission_slot_open_req(m_UserData.m_nSlot);
            }
            else
            {
                CQuestManager.Tell("Text_Buy_NotEnoughMaterial");
            }
        });
    }

    /// <summary>Asks first, and names the price of the journey.</summary>
    private void Travel()
    {
        // Does nothing while a message box is already up, or if the WarpId has no row in the
        // table.
        if (!CMessageBox.isVisible && CGameTable.WarpData.GetValue(Mission.WarpId) is { } warp)
        {
            QuestTravel.Ask(warp);
        }
    }
}

/// <summary>The task of a mission, its progress and its reward.</summary>
internal sealed class GuildMissionText : CUIBase
{
    [Widget] private Label MissionSelectTitle = null!;
    [Widget] private Label MissionSelectData = null!;
    [Widget] private UIBarLong MissionSelectSlider = null!;
    [Widget] private CUIListView m_RewardView = null!;

    /// <summary>
    /// Shared by the slot, which passes the real count, and by the rows of the popup, which pass 0
    /// because their mission has not started.
    /// </summary>
    public void Show(CGameTable.SGuildShareMission mission, int count)
    {
        MissionSelectTitle.Text = mission.TitleText;
        MissionSelectData.Text = mission.DataText;
        MissionSelectSlider.Init(mission.Contents_Count, count);
        // The same widget is filled again for other missions, so the old rewards must go first or
        // they would pile up.
        m_RewardView.ReleaseAllObject();
        mission.RewardItem.ForEach(reward => m_RewardView.AddObject<CUIRewardSlot>().GuildShareMissionReward(reward));
    }
}

/// <summary>The guild master chooses a mission for a slot.</summary>
internal sealed class CUIGuildMissionPopup : InnerPopup
{
    [Widget] private CUIListView m_GuildMissionView = null!;
    [Widget] private Label m_LevelText = null!;
    /// <summary>
    /// Remembered by Show, because Choose gets just the mission and needs the slot for its request.
    /// </summary>
    private CGameTable.SGuildShareHead _slot;

    private CUIGuildMission Window => Node.GetAbove<CUIGuildMission>()!;

    /// <summary>Missions that the guild can do now come first, the best paid on top. The others follow by the guild level that they need.</summary>
    public static List<CGameTable.SGuildShareMission> Sorted(IEnumerable<CGameTable.SGuildShareMission> missions, int level) =>
    [
        .. missions
            .OrderBy(mission => mission.OpenLevel <= level ? 0 : mission.OpenLevel)
            .ThenByDescending(static mission => mission.RewardItem.FirstOrDefault().ItemCount),
    ];

    public void Show(CGameTable.SGuildShareHead slot)
    {
        _slot = slot;
        Open();
        m_LevelText.Text = CUIGuildMissionSlot.GroupName(slot.GroupId);
        // Copied into an array once, so that the filter below does not run through Window.Taken
        // again for each mission in the table.
        uint[] taken = [.. Window.Taken];
        m_GuildMissionView.ReleaseAllObject();
        // Keeps the missions of the slot's group that are not taken, then sorts them. At guild
        // level 5, missions with OpenLevel 3, 8, 5 and 7 get the sort keys 0, 8, 0 and 7: those
        // for 3 and 5 lead, ordered by the count of their first reward, followed by 7 and then 8.
        foreach (CGameTable.SGuildShareMission mission in Sorted(CGameTable.GuildShareMission.DicContainer.Values
            .Where(mission => mission.SlotGroup == slot.GroupId && !taken.Contains(mission.MissionId)), Data.GetGuildLevel()))
        {
            m_GuildMissionView.AddObject<CUIGuildMissionPopupSlot>().Show(mission);
        }
    }

    /// <summary>
    /// Called by the button of a row. The level is tested here because that button passes its
    /// mission on without a check of its own; if the level is too low, nothing happens.
    /// </summary>
    public void Choose(CGameTable.SGuildShareMission mission)
    {
        if (Data.GetGuildLevel() < mission.OpenLevel)
        {
            return;
        }
        CMessageBox.ShowTwoButton(GetValue("Text_GuildMission_Concent"), GetValue("OkButton"), GetValue("CancelButton"), answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                // The request numbers slots one lower than the table, so SlotId 3 is sent as 2.
                Net.cs_guild_sharemission_add_req(_slot.SlotId - 1, (int)mission.MissionId);
            }
        });
    }
}

/// <summary>
/// A row of the popup. It shows a mission and, on a click, sends it up to the CUIGuildMissionPopup
/// above it in the node tree, so it must be placed inside one.
/// </summary>
internal sealed class CUIGuildMissionPopupSlot : CUIBase
{
    [Widget] private GuildMissionText m_Mission = null!;
    [Widget] private UIButton MissionSelectButton = null!;
    [Widget] private Node MissionOpenSlot = null!;
    [Widget] private Label MissionOpenText = null!;
    private CGameTable.SGuildShareMission _mission;

    public void Show(CGameTable.SGuildShareMission mission)
    {
        _mission = mission;
        m_Mission.Show(mission, 0);
        // Uses the same comparison as Choose, so the lock appears on exactly the missions that
        // Choose turns down. Change both together.
        MissionOpenSlot.ActiveSelf = CNetData.s_Instance.GetGuildLevel() < mission.OpenLevel;
        MissionOpenText.Text = Format("Text_GuildMission_OpenLevel", mission.OpenLevel);
    }

    protected override void OnCreate() => MissionSelectButton.Clicked.Add(() => Node.GetAbove<CUIGuildMissionPopup>()!.Choose(_mission));
}
