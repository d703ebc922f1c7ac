/*
 * Shows who won a match and why, both sides' victories and damage, and the prize of the player's
 * guild. Open reads the stored result and gives it to the two team panels, each time with the
 * panel's own side first and the other side second. Each panel works out how full its bars should
 * be and lets them grow in OnFrame. The prize and the text for a final depend on the number of
 * matches in the last round.
 */
using static Tiv.CNetData;

namespace Tiv;

/// <summary>The result of a match at the Long Oar for the player's guild.</summary>
[Window(UI_UID.MonarchWarBattleResult, "UI/OverLordResult", Layer.Popup)]
internal sealed class CUIMonarchWarBattleResult : CUIPopup
{
    [Widget] private CUIMonarchWarBattleResultTeamInfo m_Info_TeamRed = null!;
    [Widget] private CUIMonarchWarBattleResultTeamInfo m_Info_TeamBlue = null!;
    [Widget] private UIButton m_Btn_Detail = null!;
    [Widget] private Label _why = null!;
    [Widget] private Label _prize = null!;

    private static CMonarchWar War => s_Instance.MonarchWar;
    private static stMonarchWarTeamDataUpd Result => War.m_stMonarchWar_Result;

    /// <summary>Diamonds for each member of the player's guild; 0 if it goes on to the next round, or was out too early.</summary>
    private static int Prize
    {
        get
        {
            int matches = War.Matches(War.GetLastRound()).Count;
            bool won = Result.m_nWinGuildUID == (int)s_Instance.GetGuildUID();
            // The rank follows from the number of matches in the round. Losers of a round with 4
            // matches get 5, with 2 matches 3, and in the final 2. Only the winner of a single
            // match gets 1; other winners get 0, as they play on.
            int rank = !won ? matches + 1 : matches == 1 ? 1 : 0;
            return CGameTable.MonarchReward.GetKeyList()
                .Select(CGameTable.MonarchReward.GetValue)
                .FirstOrDefault(row => rank >= row.MonarchRank_Min && rank <= row.MonarchRank_Max).Value;
        }
    }

    public override void Open()
    {
        base.Open();
        m_Info_TeamRed.SetData(Result, Result.m_TeamInfo_Red, Result.m_TeamInfo_Blue);
        m_Info_TeamBlue.SetData(Result, Result.m_TeamInfo_Blue, Result.m_TeamInfo_Red);
        // Sorted so that the greater number comes first, whichever side it belongs to. With 12 and
        // 9 left the text speaks of people, with 9 and 9 of damage; if a side is missing there is
        // no reason to show.
        int[] left = [.. Result.Teams.OfType<stMonarchWarTeamInfo>().Select(static team => team.m_nSurvivorCount).OrderDescending()];
        string? winner = Result.TeamOf((uint)Result.m_nWinGuildUID)?.m_Name;
        string reason = left.Length < 2 ? ""
            : CLocalization.Format(left[0] == left[1] ? "Text_Oar_WonByDamage" : "Text_Oar_WonByPeople", winner, left[0], left[1]);
        _why.Text = War.Matches(War.GetLastRound()).Count == 1
            ? $"{CLocalization.Format("Monarch_Result_Final", winner)}\n{reason}" // the final decides the whole contest
            : reason;
        _prize.Text = Prize > 0 ? CLocalization.Format("Text_Oar_Prize", Prize) : "";
        _prize.Node.ActiveSelf = Prize > 0;
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_Btn_Detail.Clicked.Add(static () => CUILeagueRecordPopup.Open<CUIMonarchWarBattleResultRecordPopup>(
            CLocalization.GetValue("MonarchResult_UI_DetailPopupBtn"), Result));
    }
}

/// <summary>A side's victories and damage, compared to those of the other side.</summary>
internal sealed class CUIMonarchWarBattleResultTeamInfo : CUIBase
{
    private const float Grows = 0.6f, DamageWaits = 1;

    [Widget] private LeagueTeamSlot m_Team = null!;
    [Widget] private Picture m_Slider_Kill = null!;
    [Widget] private Label m_Text_Kill = null!;
    [Widget] private Picture m_Slider_Damage = null!;
    [Widget] private Label m_Text_Damage = null!;
    /// <summary>
    /// The fill at which each bar stops, from 0 to 1. With 30 victories against 20, one panel gets
    /// 1 and the other about 0.67.
    /// </summary>
    private (float Kills, float Damage) _full;
    private float _since;

    /// <summary>How full a side's bar is: full for the better side, and in proportion for the other one.</summary>
    public static float Share(long own, long other) => own <= 0 ? 0 : other < own ? 1 : (float)own / other;

    public void SetData(stMonarchWarTeamDataUpd result, stMonarchWarTeamInfo? own, stMonarchWarTeamInfo? other)
    {
        (long mine, long theirs) = (Damage(own), Damage(other));
        (int kills, int deaths) = (own?.m_nKillCount ?? 0, other?.m_nKillCount ?? 0);
        m_Team.SetData(own, result);
        m_Text_Kill.Text = StringHelper.GroupSeparator(kills);
        m_Text_Damage.Text = StringHelper.GroupSeparator(mine);
        (_full, _since) = ((Share(kills, deaths), Share(mine, theirs)), 0);
        // The bars start empty, and _since starts at 0 with them, so opening the result again
        // repeats the growth.
        m_Slider_Kill.Fill = m_Slider_Damage.Fill = 0;
    }

    protected override void OnFrame()
    {
        _since += Clock.Delta;
        m_Slider_Kill.Fill = Math.Min(_full.Kills, _since * Grows);
        // The damage bar starts later than the other one. At 0.5 the product is -0.3, which the
        // lower limit keeps at 0; at 2 it is 0.6, unless the side's share is smaller.
        m_Slider_Damage.Fill = Math.Clamp((_since - DamageWaits) * Grows, 0, _full.Damage);
    }

    /// <summary>
    /// The cast comes before the addition, so that two large values are added as long and can't
    /// overflow an int. A missing side counts as 0.
    /// </summary>
    private static long Damage(stMonarchWarTeamInfo? side) => side == null ? 0 : (long)side.m_nDamagePoint + side.m_nInOutPoint;
}
