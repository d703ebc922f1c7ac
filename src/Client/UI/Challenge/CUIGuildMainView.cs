/*
 * Shows the guild's missions in a single tab, together with a clock and the reasons for which
 * there may be none. The base class stores the missions under their index; this class adds a
 * handler for the same list to work out when they end. OnDraw then shows either a new member's
 * waiting time or the time until that end.
 */
namespace Tiv;

/// <summary>The missions that a guild sets each of its members. New members have to wait a day.</summary>
internal sealed class CUIGuildMainView : MissionView
{
    private const int OfGuild = 2;
    private const int Minute = 60, Day = 86400;

    /// <summary>When these missions are replaced by new ones.</summary>
    private double _ends;

    protected override UISignal.ESignalType Dot => UISignal.ESignalType.Tap_GuildMission;
    /// <summary>
    /// Without missions there is no tab either.
    /// </summary>
    protected override IReadOnlyCollection<int> Categories => Missions.Count > 0 ? [OfGuild] : [];

    protected override string Refusal
    {
        get
        {
            CNetData data = CNetData.s_Instance;
            // A level below the guild's entry level counts as having no guild.
            bool hasNoGuild = data.GetMyPlayerLevel() < CGameTable.GuildData.Join_Level || data.m_GuildMyData.m_nGuildUID == 0;
            // The first reason that applies wins, and an empty one means no refusal. An empty
            // collection only counts once the server has answered, so nothing is refused while the
            // list is on its way.
            string reason = hasNoGuild ? "msg_Guild_Contents_join"
                : GameTimer.GetServerTime() - data.m_GuildMyData.m_tMyJoinTime < Day ? "msg_Guild_Contents_delay"
                : IsListed && Missions.Count == 0 ? "ERR_NO_MISSION" : "";
            return reason.Length == 0 ? "" : CLocalization.GetValue(reason);
        }
    }

    /// <summary>Asks first, and names the price of the journey.</summary>
    public override void Travel(uint goal)
    {
        // Ignored while another message box is open, or if the mission has no warp.
        if (!CMessageBox.isVisible && CGameTable.WarpData.GetValue(CGameTable.GuildMissionData.GetValue(goal).WarpId) is { } warp)
        {
            QuestTravel.Ask(warp);
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_Footer.ActiveSelf = true;
        GuildPageBtn.Clicked.Add(static () => CUIManager.s_Instance.OpenWindow(UI_UID.Guild));
        this.Hear(Net.MissionsListed, list =>
        {
            if (IsMine(list.Kind))
            {
                // The server's value is used as seconds from now, taken from the first mission
                // that has one. Without any, the end is now, and OnDraw hides the clock.
                _ends = Clock.RealNow + (list.Missions.Find(static mission => mission.m_tEndDate > 0)?.m_tEndDate ?? 0);
            }
        });
    }

    /// <summary>New members see how long they still have to wait.</summary>
    protected override void OnDraw()
    {
        base.OnDraw();
        long member = GameTimer.GetServerTime() - CNetData.s_Instance.m_GuildMyData.m_tMyJoinTime;
        // Waiting for the first day goes before the missions' end: a member of 3600 seconds still
        // sees 82800, that is 23 hours.
        double left = CNetData.s_Instance.m_GuildMyData.m_nGuildUID != 0 && member < Day ? Day - member : _ends - Clock.RealNow;
        TimeText.Node.Parent!.ActiveSelf = left >= Minute; // the clock shows no seconds
        TimeText.Text = CLocalization.Pair("Text_RemainTime", StringHelper.SpanFormat(TimeSpan.FromSeconds(Math.Max(0, left)), 0, 3));
    }

    protected override bool IsMine(int kind) => kind == OfGuild;
    protected override bool IsKnown(uint mission) => CGameTable.GuildMissionData.IsKey(mission);
    protected override void Ask() => Net.cs_mission_list_req(OfGuild);
    protected override string NameOf(int category) => CLocalization.GetValue("Text_MissionCategory_Guild");

    protected override IEnumerable<Goal> GoalsOf(int category) =>
        from mission in Missions.Values
        let row = CGameTable.GuildMissionData.GetValue(mission.m_nIdx)
        orderby mission.m_nIdx
        select new Goal(mission.m_nIdx, row.Title, row.InfoText, row.TargetCount, mission.m_nCnt, mission.m_nState, row.RewardItem)
            { Warp = row.WarpId };
}
