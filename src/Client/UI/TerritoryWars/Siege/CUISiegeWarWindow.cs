/*
 * Opens a tabbed window on the bids or on a view chosen beforehand, closes it when the guild loses
 * its castle, and requests the siege list again when the join info changes.
 */
using R3;

namespace Tiv;

/// <summary>The window for castles: bids, helpers, and the income from tax.</summary>
[Window(UI_UID.SiegeBattle, "UI/SiegeBattleWindow_New", Layer.Full)]
internal sealed class CUISiegeWarWindow : CUIGroupWindow
{
    public CUISiegeWarWindow() => m_blCloseDestroy = false;

    public enum EGroupView
    {
        E_None, E_SiegeBattleView, E_MercenarySoldierView, E_TaxDistributionView, E_ManagerOfPrizeMoneyView, E_DomainView,
    }

    public override void Open()
    {
        SetTabButtonVisible((int)EGroupView.E_ManagerOfPrizeMoneyView, false);
        // 0 is E_None, so no view has been chosen yet.
        SelectViewID = SelectViewID != 0 ? SelectViewID : (int)EGroupView.E_SiegeBattleView;
        base.Open();
    }

    public override void Close()
    {
        base.Close();
        // Resets the choice after closing, so the next Open starts with the bids unless a caller
        // sets SelectViewID first.
        SelectViewID = (int)EGroupView.E_SiegeBattleView;
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        this.Hear(CNetHandler.s_Instance.GuildTold, news =>
        {
            if (news == CNetHandler.EGuildNews.CastleLost && IsVisible)
            {
                Close();
            }
        });
        // Skip(1) passes over the first value, so that subscribing alone sends no request.
        CNetData.s_Instance.m_SiegeWarJoinInfo.Skip(1)
            .Where(_ => IsVisible)
            .Subscribe(static _ => CNetHandler.s_Instance.cs_guild_siegewarfare_list_req())
            .EndWith(this);
    }
}
