/*
 * Shows the guild's shared missions, one row per slot, by joining the slots of the game table with
 * the tasks the server has sent. Opening the window requests the full list, which
 * SetGuildMissionData stores; Change then edits single slots as news comes in. Both finish with
 * Remind, which switches the signal for rewards that can be collected. OnDraw only reads this
 * state, and the rows and the inner popup ask the window for anything they need about a slot.
 */
using static Tiv.CLocalization;
using static Tiv.CNetData;

namespace Tiv;

/// <summary>Missions that all members of the guild work on together. New ones come every Monday at five.</summary>
[Window(UI_UID.GuildMission, "UI/GuildMissionWindow", Layer.Popup)]
internal sealed class CUIGuildMission : CUIPopup
{
    private const int Day = 86_400;

    /// <summary>
    /// Keyed by the server's slot number, which is one less than SlotId in the game table; Task
    /// converts between them.
    /// </summary>
    private readonly Dictionary<int, CGuildShareMission> m_DicUserMissionList = [];

    [Widget] private CUIListView m_GuildMissionView = null!;
    [Widget] private CUIGuildMissionPopup m_GuildMissionPopup = null!;
    [Widget] private Label m_MissionEndTimeData = null!;

    /// <summary>The slot whose mission has just been stamped; -1 for none.</summary>
    private int _stamped = -1;

    /// <summary>Why the player can't collect rewards; null if they can. New members have to wait a day.</summary>
    public static string? WhyNotCollect =>
        Needs.That(GameTimer.GetServerTime() - CNetData.s_Instance.m_GuildMyData.m_tMyJoinTime >= Day,
            "ERR_GUILD_SHARED_MISSION_REWARD_FAILED_JOIN24HOUR");

    /// <summary>
    /// Contains 0 for a slot without a mission, since cancelling sets the index to 0.
    /// </summary>
    public IEnumerable<uint> Taken => m_DicUserMissionList.Values.Select(static task => (uint)task.m_nShareMissionIdx);

    private static CNetHandler Net => CNetHandler.s_Instance;

    public override void Open()
    {
        base.Open();
        Net.cs_guild_sharemission_list_req();
    }

    public override void Close()
    {
        // With the tasks gone, Change ignores news until a new list arrives. The signal isn't
        // touched, so a waiting reward is still pointed out after the window has closed.
        m_DicUserMissionList.Clear();
        base.Close();
    }

    /// <summary>
    /// If the inner popup was open, only that closes; the window itself goes with the next press.
    /// </summary>
    public override bool Escape() => m_GuildMissionPopup.Escape() || base.Escape();

    /// <summary>
    /// Slot 1 of the table is found under key 0. Null if the server hasn't listed the slot.
    /// </summary>
    public CGuildShareMission? Task(CGameTable.SGuildShareHead slot) => m_DicUserMissionList.GetValueOrDefault(slot.SlotId - 1);
    /// <summary>
    /// Open either by the table or because the server says so. The pattern is false for null, so a
    /// slot without a task is only open if the table opens it by default.
    /// </summary>
    public bool IsSlotOpen(CGameTable.SGuildShareHead slot) => slot.DefaultSlotOpen || Task(slot) is { m_nSlotOpen: > 0 };

    public void ShowGuildMissionPopup(CGameTable.SGuildShareHead slot)
    {
        // Other members are told that the master chooses, instead of the tap doing nothing.
        if (CNetData.s_Instance.IsGuildMaster())
        {
            m_GuildMissionPopup.Show(slot);
        }
        else
        {
            CNotice.Refuse(GetValue("Text_GuildMission_MasterChooses"));
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        this.CloseWithGuild();
        this.Hear(Net.GuildMissionsListed, SetGuildMissionData);
        this.Hear(Net.GuildMissionChanged, Change);
        this.HearMissedNews(Net.cs_guild_sharemission_list_req);
        this.Hear(Net.WarpedHere, () =>
        {
            if (IsVisible)
            {
                CUIManager.s_Instance.CloseAllActivePopup(); // also closes the guild's window, which would be in the way
            }
        });
    }

    protected override void OnDraw()
    {
        TimeSpan left = GameTimer.TimeLeft(CUIGuildRaceHelper.Next(DayOfWeek.Monday, GameTimer.GetServerTimeToDateTime()));
        m_MissionEndTimeData.Text = left.TotalMinutes < 1
            ? CLocalization.GetValue("Text_OneMinUnder")
            : StringHelper.SpanFormat(left, 0, 3);
        m_GuildMissionView.ReleaseAllObject();
        foreach (int slot in CGameTable.GuildShareData.GetKeyList())
        {
            CGameTable.SGuildShareHead row = CGameTable.GuildShareData.GetValue(slot);
            // A slot that the server hasn't listed gets no row, so the window stays empty until
            // the list arrives.
            if (Task(row) is { } task)
            {
                // The stamp is compared with the task's slot number, not with SlotId, which is one
                // higher.
                m_GuildMissionView.AddObject<CUIGuildMissionSlot>().SetDataSlot(row, task, IsSlotOpen(row), _stamped == task.m_nSlot);
            }
        }
    }

    private void SetGuildMissionData(List<CGuildShareMission> tasks)
    {
        m_DicUserMissionList.Clear();
        tasks.ForEach(task => m_DicUserMissionList[task.m_nSlot] = task);
        // A full list tells nothing about what has just happened, so no slot is stamped.
        _stamped = -1;
        Remind();
    }

    /// <summary>Changes the mission of a slot. A completed one shows its full count, whatever the last list said.</summary>
    private void Change((CNetHandler.EGuildSlotNews News, int Slot, int Mission) told)
    {
        // News can only change a slot that the last list contained; other news is dropped.
        if (!m_DicUserMissionList.TryGetValue(told.Slot, out CGuildShareMission? task))
        {
            return;
        }
        switch (told.News)
        {
            case CNetHandler.EGuildSlotNews.Added:
                m_GuildMissionPopup.Escape();
                task.m_nShareMissionIdx = told.Mission;
                task.m_nIngCnt = 0;
                task.m_nState = (int)EGuildShareMissionState.GUMS_ING;
                task.m_nSlotOpen = 1;
                break;
            case CNetHandler.EGuildSlotNews.Completed:
                task.m_nShareMissionIdx = told.Mission;
                // Takes the required count from the game table. If the last list said 47 of 50,
                // the row still shows 50.
                task.m_nIngCnt = CGameTable.GuildShareMission.GetValue((uint)told.Mission).Contents_Count;
                task.m_nState = (int)EGuildShareMissionState.GUMS_COMPLETE;
                break;
            case CNetHandler.EGuildSlotNews.Changed:
                // This news isn't applied here but leads to a fresh list. Returning at once is
                // enough, as SetGuildMissionData will reset the stamp and call Remind.
                Net.cs_guild_sharemission_list_req();
                return;
            case CNetHandler.EGuildSlotNews.Cancelled:
                // Only the mission is cleared. The slot stays open, so another mission can be
                // chosen for it.
                task.m_nShareMissionIdx = 0;
                task.m_nIngCnt = 0;
                task.m_nState = (int)EGuildShareMissionState.GUMS_NONE;
                break;
            case CNetHandler.EGuildSlotNews.Rewarded:
                task.m_nState = (int)EGuildShareMissionState.GUMS_DONE;
                break;
            case CNetHandler.EGuildSlotNews.Opened:
                task.m_nSlotOpen = 1;
                break;
        }
        // Any other news removes the stamp, so an earlier slot isn't stamped again at the next
        // redraw.
        _stamped = told.News is CNetHandler.EGuildSlotNews.Completed or CNetHandler.EGuildSlotNews.Rewarded ? told.Slot : -1;
        Remind();
        if (told.News == CNetHandler.EGuildSlotNews.Rewarded)
        {
            CUIAchieveCompletePopup.ShowAnew();
        }
    }

    private void Remind()
    {
        // Needs both a completed mission whose reward hasn't been taken and a player who may
        // collect it. New members thus get no signal during their first day, and a rewarded
        // mission no longer counts, as its state is then GUMS_DONE.
        bool waits = WhyNotCollect == null
            && m_DicUserMissionList.Values
                .Any(static task => task is { m_nShareMissionIdx: > 0, m_nState: (int)EGuildShareMissionState.GUMS_COMPLETE });
        UISignal.SetSignal(UISignal.ESignalType.Tap_GuildCOMission, waits);
    }
}
