using static Tiv.CNetData;

namespace Tiv;

/// <summary>A guild of any world: its mark, its name and its world.</summary>
internal class LeagueGuild : CUIBase
{
    [Widget] private Picture m_Img_GuildMark = null!;
    [Widget] private Label m_Text_GuildName = null!;
    [Widget] protected Label m_Text_ServerName = null!;

    public static string World(int world) => CGameTable.LocalWorldName.GetValue(world) is { } name && name != "NoName" ? name : "";

    public void SetData(LeagueTeam? team) => SetData(team?.m_Mark ?? 0, team?.m_Name ?? "", team?.m_nWorldID ?? 0);

    public void SetData(int mark, string name, int world)
    {
        m_Img_GuildMark.Sprite = mark > 0 ? CSpriteAtlas.GetGuildMarkSprite(mark) : null;
        m_Img_GuildMark.Node.Parent!.ActiveSelf = m_Img_GuildMark.Sprite != null; // hides the mark together with the ring around it
        m_Text_GuildName.Text = name;
        m_Text_ServerName.Text = name.Length > 0 ? World(world) : "";
    }
}

/// <summary>A guild in a match, and what it has achieved there.</summary>
internal sealed class LeagueTeamSlot : LeagueGuild
{
    /// <summary>The frame of the player's own guild. Records have none.</summary>
    [Widget(Optional = true)] private Node? _ours = null;
    [Widget] private List<Node> m_Obj_Win = [];
    [Widget] private Node m_Obj_Lose = null!;

    /// <summary>Labels for the figures. There can be fewer labels than figures.</summary>
    [Widget(Optional = true)] private List<Label> m_Figures = [];

    /// <summary>Only in records: chooses the side whose players are listed.</summary>
    [Widget(Optional = true)] public UIToggle? m_toggle = null;

    /// <param name="match">If null, the figures are shown, but no winner.</param>
    public void SetData(LeagueTeam? team, LeagueMatch? match)
    {
        team = team is { m_nGuildID: not 0 } ? team : null;
        SetData(team);
        bool ended = team != null && match != null && (match.IsDecided || match.m_nWinGuildUID != 0);
        bool won = ended && match!.m_nWinGuildUID == team!.m_nGuildID;
        m_Obj_Win.ForEach(sign => sign.ActiveSelf = won);
        m_Obj_Lose.ActiveSelf = ended && !won;
        _ours?.ActiveSelf = team != null && team.m_nGuildID == (int)CNetData.s_Instance.GetGuildUID();
        if (m_Obj_Lose.ActiveSelf && match is MonarchWarPair { IsDecided: true } && team!.Members.Count == 0)
        {
            m_Text_ServerName.Text += $" {CLocalization.GetValue("Monarch_UI_ConfiscatedDefeat")}";
        }
        string[] figures = team == null ? [] : LeagueFigures.Of(team);
        for (int place = 0; place < m_Figures.Count; place++)
        {
            m_Figures[place].Text = figures.ElementAtOrDefault(place) ?? "";
        }
    }
}

/// <summary>The figures that are counted in a war, in the order of the columns.</summary>
internal static class LeagueFigures
{
    public static string[] Of(LeagueTeam team) => team is CWorldSiegeWarTeamInfo side
        ? [StringHelper.GroupSeparatorForMillion(side.m_nOccupyCount), StringHelper.GroupSeparatorForMillion(side.m_nOccupyPoint),
            Number(side.m_nKillCount), side.m_nFinalScore < 0 ? "-" : Number(side.m_nFinalScore)]
        : [$"{Number(team.m_nKillCount)} / {Number(team.m_nDeathCount)}"];

    public static string[] Of(LeagueMember member)
    {
        string[] deeds = [Number(member.m_nKillCount), Number(member.m_nDeathCount), Number(member.m_nDamagePoint)];
        return member is stWorldSiegeWarMember taker ? [Number(taker.m_nOccupyCount), .. deeds] : deeds;
    }

    /// <summary>The totals of all players of a side.</summary>
    public static string[] Sums(LeagueTeam team) =>
    [
        Number(team.Members.Sum(static member => (long)member.m_nKillCount)),
        Number(team.Members.Sum(static member => (long)member.m_nDeathCount)),
        Number(team.Members.Sum(static member => (long)member.m_nDamagePoint)),
    ];

    private static string Number(long number) => StringHelper.GroupSeparator(number);
}

/// <summary>The tab of a round.</summary>
internal sealed class LeagueRoundButton : CUIBase
{
    [Widget] private UIToggle m_Toggle_Select = null!;
    [Widget] private Label m_Text_Name = null!;
    [Widget] private Node m_Group_Final = null!;
    private Action<int> _show = static _ => { };
    private int m_SelectRound;

    public void SetData(int round, string name, bool last, Action<int> show)
    {
        m_SelectRound = round;
        m_Text_Name.Text = name;
        m_Group_Final.ActiveSelf = last;
        _show = show;
        m_Toggle_Select.SetQuietly(false);
    }

    public void Select(int round) => m_Toggle_Select.SetQuietly(round == m_SelectRound);

    protected override void OnCreate() => m_Toggle_Select.Changed.Add(on =>
    {
        if (on)
        {
            _show(m_SelectRound);
        }
    });
}

/// <summary>A match: the guilds, the state of the match, and a button for the record.</summary>
internal sealed class LeagueMatchSlot : CUIBase
{
    [Widget] private Label m_Text_Match = null!;
    [Widget] private List<LeagueTeamSlot> m_pTeamInfo = [];
    [Widget] private Node m_Obj_Wating = null!;
    [Widget] private Node m_Obj_Fighting = null!;
    [Widget] private UIButton m_Btn_Select = null!;
    private LeagueMatch? _match;
    private Action<LeagueMatch> _open = static _ => { };

    /// <param name="match">Null if it isn't known yet who will meet.</param>
    public void SetData(int place, LeagueMatch? match, Action<LeagueMatch> open)
    {
        (_match, _open) = (match, open);
        m_Text_Match.Text = CLocalization.Format("Monarch_UI_MatchNumbering", place + 1);
        IReadOnlyList<LeagueTeam> teams = match == null ? [] : InOrder(match);
        for (int side = 0; side < m_pTeamInfo.Count; side++)
        {
            m_pTeamInfo[side].SetData(teams.ElementAtOrDefault(side), match);
            m_pTeamInfo[side].ACTIVE = side < teams.Count;
        }
        m_Obj_Wating.ActiveSelf = match is null or { IsWaiting: true };
        m_Obj_Fighting.ActiveSelf = match is { IsFought: true, m_nWinGuildUID: 0 };
        m_Btn_Select.Node.ActiveSelf = match is { IsDecided: true } && teams.Count(static team => team.m_nGuildID != 0) > 1;
    }

    /// <summary>The sides of a match in the order in which they are shown. In the Long Oar, they are hidden until the match begins.</summary>
    public static IReadOnlyList<LeagueTeam> InOrder(LeagueMatch match) =>
        match is WorldSiegeWarTeams three
            ? LeagueRules.SortTeamListByRound(match.m_nWinGuildUID, three.m_listWarGuildTeamInfo.Where(static team => team.m_nGuildID != 0))
            : match.IsWaiting ? [] : match.Teams;

    protected override void OnCreate() => m_Btn_Select.Clicked.Add(() => _open(_match!));
}

/// <summary>A player in the record of a match.</summary>
internal sealed class LeagueMemberSlot : CUIBase
{
    [Widget] private Label m_Text_Name = null!;
    [Widget] private List<Label> m_Figures = [];
    [Widget] private Node m_Object_Select = null!;

    public void SetData(LeagueMember member)
    {
        m_Text_Name.Text = member.m_chPlayerName;
        string[] figures = LeagueFigures.Of(member);
        for (int place = 0; place < m_Figures.Count; place++)
        {
            m_Figures[place].Text = figures.ElementAtOrDefault(place) ?? "";
        }
        m_Object_Select.ActiveSelf = member.m_nPlayerID == (int)s_Instance.MyPlayerID;
    }
}
