/*
 * Lists the castles, the guilds that hire helpers for the chosen castle, and the time left in its
 * siege. Open asks for the castles and clears the choice; OnFrame then picks the first castle as
 * soon as one is known and repeats the request for its guilds whenever the pause has run out.
 * OnDraw rebuilds both lists from the shared net data. While doing so it sets _runs and _leads,
 * which OnFrame and Manage read later, so the buttons follow the state of the last draw.
 */
using static Tiv.CLocalization;
using static Tiv.CNetData.CSiegeWarMercenaryRecruitmentInfo.E_SiegeWarBidState;

namespace Tiv;

/// <summary>The guilds that look for helpers for a siege, and what they pay.</summary>
internal sealed class CUISiegeWarMercenarySoldierView : GuildView
{
    private const float Rest = 10;

    [Widget] private UIButton m_btnRefresh = null!;
    [Widget] private UIButton m_btnHelp = null!;
    [Widget] private UIButton m_btnManagement = null!;
    [Widget] private CUIListView m_listViewSiegeDomainInfo = null!;
    [Widget] private CUIListView m_listViewAttackGuild = null!;
    [Widget] private Node m_goMaskingNotTimeGuide = null!;
    [Widget] private Label m_txtTitleRemainTime = null!;
    [Widget] private Label m_txtBidRemainTime = null!;
    [Widget] private CUIBattleBidHelpPopup m_cBattleBidHelpPopup = null!;

    private readonly Pause _refresh = new(Rest);

    /// <summary>Requests the list again and again, as the server doesn't announce which guilds look for helpers.</summary>
    private readonly Pause _unasked = new(Rest);
    private readonly Pause _management = new(Rest);

    /// <summary>For each guild, the time after a refusal in which the player can't apply again.</summary>
    private readonly Dictionary<uint, Pause> _refused = [];
    /// <summary>
    /// 0 stands for no choice yet, which makes OnFrame pick the first castle of the list.
    /// </summary>
    private int m_nSelectMapID;
    /// <summary>
    /// True while the chosen castle's state is e_Start. It decides which texts appear, which
    /// buttons work and which request Manage sends.
    /// </summary>
    private bool _runs;
    private bool _leads;

    protected override IEnumerable<CUIPopup> Popups => [m_cBattleBidHelpPopup];

    public override void Open()
    {
        base.Open();
        Net.cs_guild_siegewarfare_list_req();
        m_nSelectMapID = 0;
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnRefresh.Clicked.Add(() =>
        {
            _refresh.Begin();
            // This request leaves _unasked alone, so a click doesn't put off the next automatic
            // one.
            Net.cs_siege_mercenary_recruit_list_req(m_nSelectMapID);
        });
        m_btnManagement.Clicked.Add(Manage);
        m_btnHelp.Clicked.Add(() => m_cBattleBidHelpPopup.Open(Format("Help_Helpers_Level", CGameTable.GuildWar.Mercenary_Level_Limit)));
    }

    protected override void OnFrame()
    {
        _refresh.Show(m_btnRefresh, Needs.That(_runs, "ERR_NO_ING_SIEGEWARFARE"));
        // The operator ?? keeps the first reason that applies: a player who isn't the master gets
        // that reason, whatever _leads says.
        _management.Show(m_btnManagement, Needs.Master() ?? Needs.That(_leads, "ERR_SIEGEWAR_NO_JOIN_GUILD"));
        // Waits for the first castle to arrive, because Open sends its request without having a
        // map to choose. Once a castle is chosen, the other branch asks for the same map again
        // after each pause.
        if (m_nSelectMapID == 0 && Data.ListSiegeWarfareInfo.Count > 0)
        {
            SelectDomainSlot(Data.ListSiegeWarfareInfo[0].m_nMapID);
        }
        else if (m_nSelectMapID != 0 && !_unasked.Runs)
        {
            SelectDomainSlot(m_nSelectMapID);
        }
    }

    protected override void OnDraw()
    {
        m_listViewSiegeDomainInfo.ReleaseAllObject();
        foreach (CNetData.SiegeWarfareInfo castle in Data.ListSiegeWarfareInfo)
        {
            CUISiegeWarMSSiegeDomainSlot row = m_listViewSiegeDomainInfo.AddObject<CUISiegeWarMSSiegeDomainSlot>();
            row.Chosen = SelectDomainSlot;
            row.SetData(castle);
            row.Mark(castle.m_nMapID == m_nSelectMapID);
        }
        SetSelectSiegeDomainInfo();
    }

    private void SelectDomainSlot(int map)
    {
        m_nSelectMapID = map;
        // Begins the pause here, for clicks and automatic choices alike; otherwise OnFrame would
        // send a request in each frame.
        _unasked.Begin();
        Net.cs_siege_mercenary_recruit_list_req(map);
    }

    private void SetSelectSiegeDomainInfo()
    {
        CNetData.CSiegeWarMercenaryRecruitmentInfo? info = Data.DicSiegeWarMercenaryRecruitmentInfo.GetValueOrDefault(m_nSelectMapID);
        // Without info, or in another state than these two, the list is empty. After the end of
        // the bids the guilds are already listed, although _runs is still false.
        List<CNetData.CSiegeWarRecruitment> guilds = info?.m_eSiegeWarState is e_End_Bid or e_Start ? info.m_listSiegeWarRecruitment : [];
        bool fights = guilds.Exists(static guild => guild.m_nGuildUID == Data.GetGuildUID());
        _runs = info?.m_eSiegeWarState == e_Start;
        // During the siege the master's guild must be among the guilds shown. Otherwise the state
        // must be e_None with the start time reached, and the guild is looked up in info itself,
        // since guilds is empty in that state.
        _leads = Data.IsGuildMaster() && (_runs ? fights
            : info is { m_eSiegeWarState: e_None } && GameTimer.GetServerTime() >= info.m_lSiegeWarStartTime
                && info.m_listSiegeWarRecruitment.Exists(static guild => guild.m_nGuildUID == Data.GetGuildUID()));
        m_goMaskingNotTimeGuide.ActiveSelf = !_runs || guilds.Count == 0;
        m_listViewAttackGuild.ReleaseAllObject();
        foreach (CNetData.CSiegeWarRecruitment guild in guilds)
        {
            // The pause is kept per guild outside the rows, because the rows are released at every
            // draw and a pause held by a row would be lost with it.
            _refused.TryAdd(guild.m_nGuildUID, new Pause(Rest));
            m_listViewAttackGuild.AddObject<CUISiegeWarMSAttackGuildSlot>()
                .SetData(m_nSelectMapID, guild, fights, _refused[guild.m_nGuildUID]);
        }
        ShowRemainTime();
    }

    /// <summary>Shows the time until the siege begins and, after that, until it ends.</summary>
    private void ShowRemainTime()
    {
        CNetData.CSiegeWarJoinInfo? plan = _runs ? Data.m_SiegeWarJoinInfo.Value : null;
        long now = GameTimer.GetServerTime();
        bool before = plan != null && now < plan.m_nSiegeWarStartTime;
        // Counts to the start first, then to the end. With a start at 160 and an end at 400, a
        // time of 100 gives 60, a time of 200 gives 200, and from 400 on both labels are empty.
        long left = plan == null ? 0 : (before ? plan.m_nSiegeWarStartTime : plan.m_nSiegeWarEndTime) - now;
        m_txtTitleRemainTime.Text = left > 0 ? GetValue(before ? "Text_RemainTimeSiegeWarStart" : "Text_RemainTimeSiegeWarEnd") : "";
        m_txtBidRemainTime.Text = left > 0 ? StringHelper.TimeFormatString(left, true, true) : "";
    }

    private void Manage()
    {
        _management.Begin();
        // The same button asks for the helpers during the siege, and for the contributions to the
        // player's own guild at other times.
        if (_runs)
        {
            Net.cs_siege_mercenary_list_req(m_nSelectMapID, opens: true);
        }
        else
        {
            Net.cs_siege_mercenary_contribution_list_req(m_nSelectMapID, (int)Data.GetGuildUID());
        }
    }
}

/// <summary>A castle in the list, with the number of guilds that look for helpers.</summary>
internal sealed class CUISiegeWarMSSiegeDomainSlot : CUIBidDomainInfo
{
    public void SetData(CNetData.SiegeWarfareInfo castle)
    {
        CNetData.CSiegeWarMercenaryRecruitmentInfo? info =
            CNetData.s_Instance.DicSiegeWarMercenaryRecruitmentInfo.GetValueOrDefault(castle.m_nMapID);
        // Counts only guilds that still recruit, and only during the siege; for 0 the row shows no
        // text instead of a zero.
        int hiring = info is { m_eSiegeWarState: e_Start } ? info.m_listSiegeWarRecruitment.Count(static guild => guild.m_blRecruit) : 0;
        Show(castle.m_nMapID, hiring > 0 ? Format("Text_HelpersWanted", hiring) : "",
            $"{castle.m_nTaxRate}%", 0, SiegeBids.IsOpen(castle.m_nMapID));
    }
}
