/*
 * Fills the visible slots of a ranking list from row data. RankingRow draws what character and
 * guild rows share: the marker of the player's own row, the medal or number, and the change of
 * rank. CUIRankingCharSlot adds the character's details, and its OnUpdateViews runs again whenever
 * the slot gets another row.
 */
using System.Globalization;

namespace Tiv;

/// <summary>A place in a ranking. The first three have medals.</summary>
internal abstract class RankingRow : CUIScrollSlotBase
{
    [Widget] private Node m_MyImage = null!;
    [Widget] private Picture m_RankingImage = null!;
    [Widget] private Label m_RankingText = null!;
    [Widget] private Picture m_RankingMaskImage = null!;

    /// <summary>
    /// A rank of 0 means no place, so neither a number nor a change is shown. Otherwise the medal
    /// sprite decides: if GetRankImage returns one, the number stays empty; if rank 5 has none, the
    /// text is "5".
    /// </summary>
    protected void ShowPlace(bool mine, int rank, RankingMask change)
    {
        m_MyImage.ActiveSelf = mine;
        m_RankingImage.Sprite = CGameUtility.GetRankImage(rank);
        m_RankingImage.Node.ActiveSelf = m_RankingImage.Sprite != null;
        m_RankingText.Text = rank > 0 && m_RankingImage.Sprite == null ? rank.ToString(CultureInfo.CurrentCulture) : "";
        m_RankingMaskImage.Node.ActiveSelf = rank > 0 && change != RankingMask.RANK_NONE;
        m_RankingMaskImage.Sprite = CGameUtility.GetRankMaskImage(change);
    }

    /// <summary>The name of a world; empty for 0.</summary>
    protected static string WorldName(int world) => world == 0 ? "" : CGameTable.LocalWorldName.GetValue(world);
}

/// <summary>A character in a ranking.</summary>
internal sealed class CUIRankingCharSlot : RankingRow
{
    [Widget] private Picture m_ClassImage = null!;
    [Widget] private Label m_CharName = null!;
    [Widget] private Label m_GuildName = null!;
    [Widget] private Label m_WorldID = null!;
    [Widget] private Label m_CharPoint = null!;
    [Widget] private Node m_MaskObject = null!;
    [Widget] private CUIRankingBuffSlot m_BuffSlot = null!;
    [Widget] private UIButton m_btnSelect = null!;
    private string _name = "";

    public override void OnUpdateViews(CBaseScrollItem? _item)
    {
        // An item of another type, or null, leaves the slot as it was.
        if (_item is not CRankingCharViewData row)
        {
            return;
        }
        ShowPlace(row.MyInfo, row.Ranking, row.RankingMask);
        m_ClassImage.Sprite = CGameUtility.GetClassSprite(row.ClassType);
        m_CharName.Text = _name = row.Name;
        // only the PvP ranking has further details
        m_btnSelect.Node.ActiveSelf = row.BuffRanking == RankingType.RANK_PVP && CUIBattleRecordRankingInfoPopup.HasPlace(row.Name);
        m_GuildName.Text = row.GuildName;
        m_WorldID.Text = WorldName(row.nWorldID);
        m_WorldID.Node.ActiveSelf = row.nWorldID != 0;
        // Null and 0 differ here: null leaves the label empty, while 0 is formatted like other
        // points.
        m_CharPoint.Text = row.Points is { } points ? StringHelper.GroupSeparator(points) : "";
        m_MaskObject.ActiveSelf = row.ShowMask;
        m_BuffSlot.ShowRank(row.BuffRanking, row.Ranking, row.ClassType, row.SelectClassType);
    }

    /// <summary>
    /// The handler is added once but reads _name at the click, so it opens the details of the row
    /// that the slot shows at that moment.
    /// </summary>
    protected override void OnCreate() => m_btnSelect.Clicked.Add(() => CUIBattleRecordRankingInfoPopup.OpenFor(_name));
}
