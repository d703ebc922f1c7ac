/*
 * Lists the fighters of a domain war or a siege, depending on the current map. Open tells the
 * scroll view how many rows there are; the view gets each row by its index through OnGetItem, and
 * CUIDomainBattleResultItem draws it. The order is that of the stored list, as nothing is sorted
 * here.
 */
using static Tiv.CNetData;

namespace Tiv;

/// <summary>All players who fought in the war that has just ended, the best first.</summary>
[Window(UI_UID.WarOfBoard, "UI/WarResultOfBoard", Layer.TopPopup)]
internal sealed class CUIWarOfResult : CUIPopup
{
    [Widget] private CUIScrollViewBaseUint m_scrollView = null!;

    private static IReadOnlyList<TeamBattleRow> Rows =>
        CMapManager.IsDomainWarMap ? s_Instance.domainWarContributeInfoList : s_Instance.siegeWarContributeInfoList;

    public override void Open()
    {
        base.Open();
        m_scrollView.SetListItems(Rows.Count);
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_scrollView.OnGetItem = static at =>
        {
            // The list is looked up anew for each row, so it may be shorter than when Open counted
            // it. An index past its end gives null instead of an exception.
            if (Rows.ElementAtOrDefault(at) is not { } row)
            {
                return null;
            }
            // The rank is the position in the list, counted from 1, so players with equal scores
            // still get different ranks. It is written into the shared row, from which the slot
            // reads it.
            row.m_nRank = at + 1;
            return row;
        };
    }
}

/// <summary>The figures of one player.</summary>
internal sealed class CUIDomainBattleResultItem : CUIScrollSlotBase
{
    [Widget] private Label m_txtRank = null!;
    [Widget] private Picture m_imgSide = null!;
    [Widget] private Label m_txtNickName = null!;
    [Widget] private Label m_txtKill = null!;
    [Widget] private Label m_txtAssist = null!;
    [Widget] private Label m_txtHitDamage = null!;
    [Widget] private Label m_txtReceiveDamage = null!;
    [Widget] private Label m_txtOperateAmount = null!;
    [Widget] private Label m_txtContributionAmount = null!;
    [Widget] private Node m_imgMyPlayerFx = null!;

    public override void OnUpdateViews(CBaseScrollItem? _item)
    {
        if (_item is not TeamBattleRow row)
        {
            return;
        }
        m_txtRank.Text = StringHelper.GroupSeparator(row.m_nRank);
        // Only the rows of a siege carry a side. Other rows set null, which also clears the sprite
        // of a row shown here before.
        m_imgSide.Sprite = row is SiegeWarContributeInfo { m_nTeam: var side }
            ? CSpriteAtlas.GetIconSprite(TeamMark.Of(EMapType.MT_CASTLE_BATTLE, side).Sprite)
            : null;
        m_imgSide.Node.ActiveSelf = m_imgSide.Sprite != null; // nobody tells the boats
        m_txtNickName.Text = row.m_strPlayerName;
        m_txtKill.Text = StringHelper.GroupSeparator(row.m_nKillCount);
        m_txtAssist.Text = StringHelper.GroupSeparator(row.m_nAssistCount);
        m_txtHitDamage.Text = StringHelper.GroupSeparator(row.m_nDamageSum);
        m_txtReceiveDamage.Text = StringHelper.GroupSeparator(row.m_nDefenceSum);
        m_txtOperateAmount.Text = StringHelper.GroupSeparator(row.m_nInteractionCount);
        m_txtContributionAmount.Text = StringHelper.GroupSeparator(row.m_nTotalScore);
        // Set for each row, not just for the player's own, so that the mark goes away when the
        // slot shows someone else.
        m_imgMyPlayerFx.ActiveSelf = row.PlayerID == CActorMyPlayer.MyUID;
    }
}
