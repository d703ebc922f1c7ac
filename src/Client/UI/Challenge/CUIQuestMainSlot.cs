/*
 * Draws one quest of the list and, if unfolded, its details. Show has to run first: it stores the
 * table row and the player's current quest, from which State, Count and the buttons' visibility
 * are worked out. A click on the slot goes to the surrounding CUIQuestMainView, which decides what
 * is unfolded, while the reward and warp buttons act here. The slide slot keeps no data of its own
 * and is filled by Show only while it is open.
 */
using static Tiv.EQuestState;

namespace Tiv;

/// <summary>A quest in the list. Unfolded, it tells who gave it and what it earns.</summary>
internal sealed class CUIQuestMainSlot : CUIBase
{
    [Widget] private UIButton m_Touch = null!;
    [Widget] private Label m_QuestMainText = null!;
    [Widget] private Label _count = null!;
    [Widget] private Node m_QuestIconUp = null!;
    [Widget] private Node m_QuestIconDown = null!;
    [Widget] private UIButton m_QuestMainGetReward = null!;
    [Widget] private Node m_QuestMainStamp = null!;
    [Widget] private UIButton m_QuestWarp = null!;
    [Widget] private CUIQuestMainSlideSlot m_QuestMainSlideSlot = null!;
    private CGameTable.SQuestData m_CurrentUiQuestData;
    private CQuestManager.QuestData? m_UserQuestData;

    public uint QuestIndex => m_CurrentUiQuestData.Index;

    /// <summary>True if the player is on this quest, false if it was done long ago.</summary>
    private bool IsMine => m_UserQuestData?.m_nQuestIndex == QuestIndex;
    /// <summary>
    /// The player's data describes one quest only. If that isn't the quest shown here, or there is
    /// no data, the quest counts as done. IsMine is false for null, so the data can be read without
    /// another check.
    /// </summary>
    private EQuestState State => IsMine ? (EQuestState)m_UserQuestData!.m_NetQuestData.m_nState : QS_DONE;

    public void Show(in CGameTable.SQuestData row, CQuestManager.QuestData mine, uint unfolded)
    {
        m_CurrentUiQuestData = row;
        string title = $"({row.Main_Category}-{row.Sub_Category}) {row.Sub_Category_Name}";
        m_QuestMainText.Text = CLocalization.Format("Text_Pair", title, row.Mission_Title);
        // Has to be set before State is read below, or the slot would be judged by the quest it
        // showed before.
        m_UserQuestData = mine;
        _count.Text = State < QS_COMPLETE ? mine.Count : "";
        // A finished quest offers no journey, so its warp isn't even looked up.
        bool warp = State != QS_DONE && CQuestManager.GetQuestWarpId(QuestIndex, (uint)State) != 0;
        m_QuestWarp.Node.ActiveSelf = warp;
        // hidden if the reward has to be collected from somebody far away
        m_QuestMainGetReward.Node.ActiveSelf = State == QS_COMPLETE && !warp;
        m_QuestMainStamp.ActiveSelf = State == QS_DONE;
        bool shown = unfolded == QuestIndex;
        m_QuestMainSlideSlot.ACTIVE = m_QuestIconUp.ActiveSelf = shown;
        m_QuestIconDown.ActiveSelf = !shown;
        if (shown)
        {
            m_QuestMainSlideSlot.SetRewardSlot(m_CurrentUiQuestData, Count);
        }
    }

    /// <summary>Collects the reward. If the quest ends with a talk, the character walks there first.</summary>
    public void GetQuestReward()
    {
        // Checked again here, because the method is public and can be called without the button
        // being visible.
        if (State != QS_COMPLETE)
        {
            return;
        }
        // Without an end point, nobody has to be visited, and the reward is asked for directly.
        if (m_CurrentUiQuestData.End_Id == 0)
        {
            CNetHandler.s_Instance.cs_quest_reward_req(QuestIndex);
            return;
        }
        uint quest = QuestIndex;
        CUIManager.s_Instance.CloseAllActivePopup();
        CQuestManager.s_Instance.Press(quest);
    }

    public void QuestMoveWarp()
    {
        // HasInstance guards the access to s_Instance, as there may be no map. In prison the
        // journey is refused with a notice; for a quest that isn't the player's own, nothing
        // happens.
        if (CMapManager.HasInstance && CMapManager.s_Instance.IsPrison)
        {
            CNotice.Refuse(CLocalization.GetValue("Text_CantNotUseTeleportItem"));
        }
        else if (IsMine)
        {
            CQuestManager.s_Instance.QuestMoveWarp(QuestIndex, (uint)State);
        }
    }

    protected override void OnCreate()
    {
        m_Touch.Clicked.Add(() => Node.GetAbove<CUIQuestMainView>()!.QuestMainViewClick(this));
        m_QuestMainGetReward.Clicked.Add(GetQuestReward);
        m_QuestWarp.Clicked.Add(QuestMoveWarp);
    }

    /// <summary>
    /// Below QS_COMPLETE this is the server's count, otherwise the full number from the table: with
    /// 10 to clear, a running quest may show 3 and a completed one shows 10. The player's data may
    /// belong to another quest by then.
    /// </summary>
    private int Count => State < QS_COMPLETE ? (int)m_UserQuestData!.m_NetQuestData.m_nCnt : m_CurrentUiQuestData.Mission_Clear_Count;
}

/// <summary>The unfolded part of a quest, with everything there is to tell about it.</summary>
internal sealed class CUIQuestMainSlideSlot : CUIBase
{
    /// <summary>
    /// Further rewards of a quest aren't shown.
    /// </summary>
    private const int REWARDCOUNT = 4;

    [Widget] private Label m_QuestInfoText = null!;
    [Widget] private Label m_QuestDataText = null!;
    [Widget] private Label m_QuestCountText = null!;
    [Widget] private Label m_QuestMapText = null!;
    [Widget] private Label m_QuestCostText = null!;
    [Widget] private CUIListView m_QuestReward = null!;

    public void SetRewardSlot(in CGameTable.SQuestData row, int count)
    {
        m_QuestInfoText.Text = Words(row.Index);
        m_QuestDataText.Text = CLocalization.Format("Text_QuestMission", row.Mission_Title);
        m_QuestCountText.Text = $"{count} / {row.Mission_Clear_Count}";
        // A map id of 0 means that the quest isn't tied to a map.
        m_QuestMapText.Text = row.Mission_Map_Id == 0
            ? ""
            : CLocalization.Format("Text_QuestMap", CGameTable.MapData.GetValue(row.Mission_Map_Id).Name);
        m_QuestCostText.Text = StringHelper.GroupSeparator(row.Reward_Money);
        // Hides the label's parent, so that whatever surrounds the amount disappears with it.
        m_QuestCostText.Node.Parent!.ActiveSelf = row.Reward_Money != 0;
        // The slot is filled again on each Show, so the old rewards have to go first or they would
        // pile up.
        m_QuestReward.ReleaseAllObject();
        foreach (CGameTable.SDungeonReward_DataItem reward in row.ToRewardSlots().Take(REWARDCOUNT))
        {
            m_QuestReward.AddObject<RewardSlot>().Show(reward);
        }
    }

    /// <summary>
    /// Takes the words from the talk that belongs to the quest's QS_NEW state, with the speaker's
    /// name above them. Without such a talk the text is empty; without a known speaker only the
    /// name's line is blank.
    /// </summary>
    private static string Words(uint quest)
    {
        if (!CGameTable.QuestTalkData.TryGet(quest, (uint)QS_NEW, out var talk))
        {
            return "";
        }
        string speaker = CGameTable.NpcData.TryGet(talk.NpcId, out var row) ? row.Name : "";
        return $"<color=#F3E4C4>{speaker}</color>\n{string.Join('\n', talk.Script)}";
    }
}
