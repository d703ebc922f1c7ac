/*
 * Turns player entries of the war into numbered rows and draws one such row in a scroll list. List
 * numbers the entries by position alone, so callers must pass them already sorted. OnUpdateViews
 * fills the slot from a row and stores whose details a later tap requests. Widgets marked optional
 * may be null, so layouts without score, grade or details button work too.
 */
using static Tiv.CNetData;

namespace Tiv;

/// <summary>A player in a list of the war, with their rank.</summary>
internal sealed class OccupyRank(stOccupyWarReqInfo who, int rank, bool mine) : CBaseScrollItem
{
    public stOccupyWarReqInfo Who { get; } = who;
    public int Rank { get; } = rank;
    public bool Mine { get; } = mine;

    /// <summary>All players in the given order. The player of this client is shown once more at the top.</summary>
    public static List<OccupyRank> List(IEnumerable<stOccupyWarReqInfo> members)
    {
        List<OccupyRank> all = [.. members.Select(static (who, at) => new OccupyRank(who, at + 1, mine: false))];
        // The copy keeps the real rank: if the player is third of five, the six rows have the
        // ranks 3, 1, 2, 3, 4, 5. If the player isn't among the members, nothing is added.
        IEnumerable<OccupyRank> own = all
            .Where(static row => (uint)row.Who.m_nPlayerID == CNetData.s_Instance.MyPlayerID)
            .Select(static row => new OccupyRank(row.Who, row.Rank, mine: true));
        return [.. own, .. all];
    }
}

/// <summary>A player who takes part. After fights they have a score, and a tap shows the details.</summary>
internal sealed class CUIOccupyMemberSlot : RankingRow
{
    [Widget] private Picture m_imgClass = null!;
    [Widget] private Label m_txtCharName = null!;
    [Widget(Optional = true)] private Label? m_txtScore = null;
    [Widget(Optional = true)] private Picture? m_imgGrade = null;
    [Widget(Optional = true)] private UIButton? m_btnDetail = null;
    /// <summary>
    /// Read by the tap handler at the time of the tap, so one handler serves whichever row was
    /// drawn last.
    /// </summary>
    private (uint Account, uint World) _who;

    public override void OnUpdateViews(CBaseScrollItem? _item)
    {
        if (_item is not OccupyRank { Who: var who } row)
        {
            return;
        }
        _who = ((uint)who.m_nAccountID, (uint)who.m_nWorldID);
        ShowPlace(row.Mine, row.Rank, RankingMask.RANK_NONE);
        m_imgClass.Sprite = CGameUtility.GetClassSprite((EPlayerClass)who.m_nPlayerClass);
        m_txtCharName.Text = who.m_chPlayerName;
        if (m_txtScore != null)
        {
            // The two ranking types carry their score in different fields; a plain sign-up entry
            // has none and gives 0.
            long score = who switch
            {
                stOccupyWarManagerMember all => all.m_lGlobalScore,
                stOccupyWarMember here => here.m_lScore,
                _ => 0,
            };
            m_txtScore.Text = StringHelper.GroupSeparator(score);
        }
        if (m_imgGrade != null)
        {
            m_imgGrade.Sprite = OccupyWarHelper.GetOccupyGradeSprite((who as stOccupyWarManagerMember)?.m_nGlobalGrade ?? 0);
            // Grade 0, which is also used for entries that aren't of the manager type, has no
            // sprite, so the picture is hidden.
            m_imgGrade.Node.ActiveSelf = m_imgGrade.Sprite != null;
        }
    }

    protected override void OnCreate() =>
        m_btnDetail?.Clicked.Add(() =>
            CNetHandler.s_Instance.cs_occupy_war_situation_detail_member_info_req(_who.Account, _who.World, ended: false));
}
