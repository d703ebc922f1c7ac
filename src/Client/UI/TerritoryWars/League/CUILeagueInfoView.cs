/*
 * Draws the rounds of a league as tabs, with the matches of one round below them, and leaves it to
 * derived classes which war it is, where it is fought and when the player may go there. OnDraw
 * rebuilds the page from War: it counts the rounds, picks the one to show, and then calls
 * ShowRound, ShowGuild and UpdateJoinButton. An awaited round has no matches in War yet, so its
 * numbers are worked out from the round before. A click on a tab only stores m_nSelectRound, which
 * the next OnDraw reads.
 */
using static Tiv.CNetData;

namespace Tiv;

/// <summary>The rounds of a league, one at a time, and a button that takes the player to the next match.</summary>
internal abstract class CUILeagueInfoView : CUIGroupView
{
    [Widget] protected Label m_Text_StartTime = null!;
    [Widget] protected UIButton m_Btn_Join = null!;
    [Widget] private CUIListView m_scRoundButton = null!;
    [Widget] private CUIListView m_scRoundInfo = null!;
    [Widget] private Label m_Text_RoundCount = null!;
    [Widget] private Label m_Text_MatchCount = null!;
    [Widget] private Node m_Obj_NoRecord = null!;
    [Widget] private LeagueGuild m_Guild = null!;
    [Widget] private Label m_Obj_NoJoinGuild = null!;
    [Widget] private UIButton m_Btn_MapInfo = null!;
    [Widget] private UIButton m_Btn_EntryGuild = null!;
    [Widget] private CUILeagueMapHelpPopup m_MapHelpPopup = null!;
    [Widget] private CUILeagueEntryPopup m_EntryGuildPopup = null!;

    /// <summary>The round that the player has chosen; 0 for the present one.</summary>
    private int m_nSelectRound;

    protected static CNetHandler Net => CNetHandler.s_Instance;
    protected static CNetData Data => CNetData.s_Instance;

    protected abstract League War { get; }
    protected abstract int Sides { get; }

    /// <summary>True if the next round isn't drawn yet, but its guilds are known.</summary>
    protected abstract bool IsAwaited { get; }
    protected abstract bool IsOver { get; }
    protected abstract int Map { get; }

    /// <summary>The player's guild; its number is 0 if it doesn't take part.</summary>
    protected abstract stMonarchWarGuild MyGuild { get; }

    protected static uint MyGuildUID => Data.GetGuildUID();

    /// <summary>The popups above this page.</summary>
    protected virtual IEnumerable<CUIPopup> Popups => [m_MapHelpPopup, m_EntryGuildPopup];

    public override void Open()
    {
        base.Open();
        // Each opening starts at the default round again, not at the one chosen last time.
        m_nSelectRound = 0;
    }

    public override void Close()
    {
        foreach (CUIPopup popup in Popups)
        {
            popup.Close();
        }
        base.Close();
    }

    /// <summary>
    /// Any stops at the first popup that takes the key, so one press is used once, and the page
    /// itself reacts only if no popup did.
    /// </summary>
    public override bool Escape() => Popups.Any(static popup => popup.Escape()) || base.Escape();

    public override void OnCloseButton()
    {
        if (!Popups.Any(static popup => popup.Escape()))
        {
            base.OnCloseButton();
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_Btn_MapInfo.Clicked.Add(() => m_MapHelpPopup.SetMapId(Map));
        m_Btn_EntryGuild.Clicked.Add(() => m_EntryGuildPopup.Open(War.EntryGuilds));
        m_Btn_Join.Clicked.Add(OnJoin);
    }

    protected abstract void UpdateJoinButton();

    /// <summary>Key of the text that says why the player can't go there; null if they can.</summary>
    protected abstract string? Refusal { get; }
    protected abstract void Enter();

    private void ShowGuild()
    {
        m_Guild.SetData(MyGuild.m_Mark, MyGuild.m_Name, MyGuild.m_WorldID);
        m_Guild.ACTIVE = MyGuild.m_UID != 0;
        // Either the guild or this text is visible, never both. The text differs for a guild that
        // hasn't entered and a player without a guild.
        m_Obj_NoJoinGuild.Node.ActiveSelf = MyGuild.m_UID == 0;
        m_Obj_NoJoinGuild.Text = CLocalization.GetValue(Data.IsGuild() ? "Text_League_NotEntered" : "msg_Guild_Contents_join");
    }

    protected abstract void OpenRecord(LeagueMatch match, string title);

    private void OnJoin()
    {
        if (CGameUtility.IsPosibleWarp(false))
        {
            if (Refusal is { } reason)
            {
                CNotice.Refuse(CLocalization.GetValue(reason));
            }
            else
            {
                Leaving.Ask((uint)Map, Enter);
            }
        }
        // Reached on all paths, also after a refusal or if no warp is possible. The view has to
        // lie below a CUILeagueWindow.
        Node.GetAbove<CUILeagueWindow>()!.OnCloseButton();
    }

    /// <summary>Shows a tab for each round. The last one is open or, after the war, the first one.</summary>
    protected override void OnDraw()
    {
        int rounds = War.GetLastRound() + (IsAwaited ? 1 : 0);
        // A choice outside 1 to rounds counts as none. With 3 rounds and a choice of 0 the result
        // is 3, or 1 if the war is over. Without rounds it is 0, for which ShowRound shows
        // nothing.
        int shown = m_nSelectRound > 0 && m_nSelectRound <= rounds ? m_nSelectRound : IsOver ? Math.Min(1, rounds) : rounds;
        m_Obj_NoRecord.ActiveSelf = rounds == 0;
        m_scRoundButton.ReleaseAllObject();
        for (int round = 1; round <= rounds; round++)
        {
            LeagueRoundButton button = m_scRoundButton.AddObject<LeagueRoundButton>();
            button.SetData(round, LeagueRules.RoundName(round, MatchesOf(round), Sides),
                MatchesOf(round) < 2, chosen => m_nSelectRound = chosen);
            button.Select(shown);
        }
        ShowRound(shown);
        ShowGuild();
        UpdateJoinButton();
    }

    /// <summary>
    /// Matches of a drawn round are counted; those of the awaited one are computed from the round
    /// before and the number of entered guilds. If round 1 is the awaited one, this asks War for
    /// round 0, so War.Matches has to accept 0.
    /// </summary>
    private int MatchesOf(int round) =>
        round <= War.GetLastRound()
            ? War.Matches(round).Count
            : LeagueRules.NextMatches(War.Matches(round - 1).Count, War.GetEntryGuildCount(), Sides);

    private void ShowRound(int round)
    {
        m_scRoundInfo.ReleaseAllObject();
        // Cleared before the check, so that both texts are empty when there is no round.
        m_Text_RoundCount.Text = m_Text_MatchCount.Text = "";
        if (round == 0)
        {
            return;
        }
        int matches = MatchesOf(round);
        bool drawn = round <= War.GetLastRound();
        for (int place = 0; place < matches; place++)
        {
            // An awaited round gets slots with a null match, as indexing War.Matches is only valid
            // for a drawn round.
            m_scRoundInfo.AddObject<LeagueMatchSlot>()
                .SetData(place, drawn ? War.Matches(round)[place] : null, match => OpenRecord(match, round));
        }
        int fought = War.GetRoundMatchCount(round);
        string guilds = CLocalization.Format("Monarch_RoundTeamCount", drawn ? War.GetRoundGuildCount(round) : WhoIsLeft(round));
        m_Text_RoundCount.Text = $"{LeagueRules.RoundName(round, matches, Sides)}  {guilds}";
        m_Text_MatchCount.Text = fought > 0 ? CLocalization.Format("Monarch_UI_RoundCountInfo", fought) : "";
    }

    /// <summary>
    /// Counts one guild for each match of the round before, so 4 matches in round 1 leave 4 guilds
    /// for round 2. Round 1 starts with all guilds that entered.
    /// </summary>
    private int WhoIsLeft(int round) => round == 1 ? War.GetEntryGuildCount() : War.Matches(round - 1).Count;

    private void OpenRecord(LeagueMatch match, int round) =>
        OpenRecord(match, CLocalization.Format("Monarch_UI_RoundResultDetail", LeagueRules.RoundName(round, MatchesOf(round), Sides)));
}
