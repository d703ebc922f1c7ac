/*
 * Shows the rounds of the contest, lets the player's guild enter its match, and lists the rewards.
 * The window sends the requests for rounds and rewards, while the two views draw from the shared
 * CMonarchWar data. The info view asks for the rounds again when a match is decided or the state
 * changes, and derives the join button, the remaining time and the portal from state and team. The
 * reward view keeps what it is told about the rewards and fills its rows from the result list.
 */
using static Tiv.CNetData;
using static Tiv.EMonarchWarState;

namespace Tiv;

/// <summary>The window of the Long Oar: in each match two guilds pull, and the winners reach the next round.</summary>
[Window(UI_UID.MonarchWarWindow, "UI/OverLordWindow", Layer.Full)]
internal sealed class CUIMonarchWar : CUILeagueWindow
{
    public CUIMonarchWar() => m_blCloseDestroy = false;

    protected override void AskRounds() => Net.cs_monarch_war_round_info_req();

    protected override void AskRewards() => Net.cs_monarch_war_reward_result_info_req();
}

internal sealed class CUIMonarchWarInfoView : CUILeagueInfoView
{
    private const float RefreshesEvery = 70;

    [Widget] private Label m_Text_JoinTime = null!;
    [Widget] private UIButton m_Btn_Refresh = null!;
    private readonly Pause _refresh = new(RefreshesEvery);

    private static CMonarchWar Mine => Data.MonarchWar;
    private static CGameTable.CMonarchWar Rules => CGameTable.MonarchWar;

    protected override League War => Mine;
    protected override int Sides => LeagueRules.Pair;
    protected override bool IsAwaited => Mine.m_eState.Value == MS_WAR_READY;
    protected override bool IsOver => Mine.m_eState.Value == MS_WAR_END;
    protected override int Map => Rules.Monarch_EntranceIndex;
    protected override stMonarchWarGuild MyGuild => Mine.m_stGuildInfo;

    /// <summary>
    /// Null means that the player may enter. Before the match this holds for Round_ReadyTime, and
    /// after its start for RoundReEntranceTime, both counted from m_dateServerEvent. When the
    /// second time is over, the guard fails and MS_WAR_STARTED falls through to the last case.
    /// </summary>
    protected override string? Refusal => Mine.m_eState.Value switch
    {
        MS_WAR_ENTER => LeagueRules.Left(Mine.m_dateServerEvent, Rules.Round_ReadyTime) > 0 ? null : "ERR_MONARCH_WAR_ENTER_TIMEOVER",
        MS_WAR_STARTED when LeagueRules.Left(Mine.m_dateServerEvent, Rules.RoundReEntranceTime) > 0 => null,
        _ => "Monarch_UI_AlreadyOver_2",
    };

    protected override void UIInitial()
    {
        base.UIInitial();
        m_Btn_Refresh.Clicked.Add(() =>
        {
            _refresh.Begin();
            Net.cs_monarch_war_round_info_req();
        });
        this.Hear(Net.MonarchWarTold, news =>
        {
            if (news == CNetHandler.EMonarchWarNews.Decided)
            {
                AskAnew();
            }
        });
        // The subscription ends with this view and not when it is hidden, so AskAnew has to check
        // the visibility itself.
        R3.ObservableSubscribeExtensions.Subscribe(Mine.m_eState, _ => AskAnew()).EndWith(this);
    }

    protected override void UpdateJoinButton()
    {
        bool takesPart = Mine.GetEntryGuildCheck(MyGuildUID);
        // The reasons are tried in order, and the first that applies is kept: no part in the
        // contest, already on the map, then no entry at this time.
        CGameUtility.SetButtonActive(m_Btn_Join,
            Needs.That(takesPart, "ERR_SIEGEWARFARE_NO_JOIN_GUILD")
                ?? Needs.That(!CMapManager.IsMonarchWarMap, "msg_not_join_equal_map")
                ?? Needs.That(Mine.MayCome, "ERR_MONARCH_WAR_ENTER_IMPOSSIBLE"));
        (string key, int lasts) = Mine.m_eState.Value switch
        {
            MS_WAR_ENTER when takesPart => ("Monarch_UI_RemainAdmitTime", Rules.Round_ReadyTime),
            MS_WAR_ENTER => ("Text_DUI_OccupyWar_Limit", Rules.Round_ReadyTime),
            MS_WAR_STARTED when takesPart => ("Monarch_UI_ReEnter", Rules.RoundReEntranceTime),
            _ => ("", 0),
        };
        // The time is split into minutes and seconds, so 125 seconds become 2 and 5. The key is
        // looked up only while time is left, so the empty key of the last case needs no text.
        long left = LeagueRules.Left(Mine.m_dateServerEvent, lasts);
        m_Text_JoinTime.Text = left > 0 ? CLocalization.Format(key, left / 60 % 60, left % 60) : "";
        // The button is hidden until the last round has at least one match.
        m_Btn_Refresh.Node.ActiveSelf = Mine.GetRoundMatchCount(Mine.GetLastRound()) > 0;
    }

    protected override void Enter()
    {
        // Team and state together choose the arrival point: the team's portal once the match has
        // started, its island before that. A player with neither team colour arrives at the base
        // portal of the map.
        int portal = (Mine.GetMyGuildTeamType(), Mine.m_eState.Value == MS_WAR_STARTED) switch
        {
            (EMonarchWarTeam.MONARCH_TEAM_BLUE, true) => Rules.BlueT_Starting_Potal_ID,
            (EMonarchWarTeam.MONARCH_TEAM_RED, true) => Rules.RedT_Starting_Potal_ID,
            (EMonarchWarTeam.MONARCH_TEAM_BLUE, false) => Rules.BlueT_Starting_Island,
            (EMonarchWarTeam.MONARCH_TEAM_RED, false) => Rules.RedT_Starting_Island,
            _ => (int)CGameTable.MapData.GetValue((uint)Map).Base_Potal_ID,
        };
        Net.EnterZone(Travel.Wish, (uint)Map, portal);
    }

    protected override void OpenRecord(LeagueMatch match, string title) =>
        CUILeagueRecordPopup.Open<CUIMonarchWarBattleResultRecordPopup>(title, match);

    protected override void OnFrame()
    {
        _refresh.Show(m_Btn_Refresh, Needs.That(!CMapManager.IsMonarchWarMap, "ERR_IN_MONARCH_WAR"));
    }

    private void AskAnew()
    {
        // A hidden view sends nothing, though it still hears the news and the changes of state.
        if (IsVisible)
        {
            Net.cs_monarch_war_round_info_req();
        }
    }

    protected override void OnDraw()
    {
        base.OnDraw();
        // A start date below 1 counts as not set and gives the text for blocked contents, as does
        // a contest that is over. A date still ahead shows the start, and otherwise the contest is
        // in progress.
        m_Text_StartTime.Text = Mine.m_tStartDate >= 1 && GameTimer.GetServerTime() < Mine.m_tStartDate
            ? CLocalization.Format("Monarch_UI_StartInfo", StringHelper.DateFormat(Mine.m_dateMonarchWarStart, 0, 5, -1))
            : CLocalization.GetValue(IsOver || Mine.m_tStartDate < 1 ? "Monarch_UI_BlockContents" : "Monarch_UI_Progress");
    }
}

internal sealed class CUIMonarchWarRewardView : CUILeagueRewardView
{
    [Widget] private Label m_Text_DistributionValue = null!;
    [Widget] private LeagueGuild m_Guild = null!;
    [Widget] private Label m_Text_GuildValue = null!;

    protected override void UIInitial()
    {
        base.UIInitial();
        this.Hear(Net.MonarchWarRewards, told => Told = told);
        AskAfter(Data.MonarchWar.m_eState, Net.cs_monarch_war_reward_result_info_req);
    }

    protected override void ShowRewards((long Cash, int Date) all)
    {
        List<StMonarchWarRewardData> guilds = Data.MonarchWar.m_ListRewardResultData;
        Show(all.Date, guilds.Count > 0);
        m_Text_DistributionValue.Text = StringHelper.GroupSeparator(all.Cash);
        // Looks for the final winner among the guilds with the same round as the first entry, and
        // falls back to the first entry if none is marked as winner. With an empty list Find never
        // runs its condition, so guilds[0] isn't read and best stays null.
        StMonarchWarRewardData? best =
            guilds.Find(guild => guild.m_nJoinRound == guilds[0].m_nJoinRound && Data.MonarchWar.CheckFinalWinGuild(guild.m_nGuildID))
            ?? guilds.FirstOrDefault();
        m_Guild.SetData(best?.m_Mark ?? 0, best?.m_Name ?? "-", best?.m_nWorldID ?? 0);
        // A negative reward, like a missing guild, is shown as a dash; 0 is a real amount and is
        // shown.
        m_Text_GuildValue.Text = best is { m_lRewardCash: >= 0 } ? StringHelper.GroupSeparator(best.m_lRewardCash) : "-";
        foreach (StMonarchWarRewardData guild in guilds)
        {
            // Counts the guilds that got at least as far as this one, since the name of a round
            // depends on how many guilds were in it. With the rounds 3, 3, 2, 2, 1, 1, 1, 1, a
            // guild of round 2 gets 4.
            int came = guilds.Count(other => other.m_nJoinRound >= guild.m_nJoinRound);
            // the same name as on the page of the rounds
            string round = LeagueRules.RoundName(guild.m_nJoinRound, LeagueRules.NextMatches(0, came, LeagueRules.Pair), LeagueRules.Pair);
            // The reward item holds an int, so the cash is limited before the cast. A reward of -1
            // becomes 0 here, while the label for the best guild shows a dash.
            var reward = new CGameTable.SDungeonReward_DataItem
            {
                rewardType = ERewardType.DIA,
                count = (int)Math.Clamp(guild.m_lRewardCash, 0, int.MaxValue),
            };
            m_scReward.AddObject<LeagueRewardSlot>().SetData(round, guild.m_Mark, guild.m_Name, guild.m_nWorldID,
                guild.m_nGuildID == (int)Data.GetGuildUID(), [reward]);
        }
    }
}
