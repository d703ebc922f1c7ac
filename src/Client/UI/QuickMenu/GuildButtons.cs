/*
 * Two buttons that lead to pages of the guild window. The auction button follows a signal of the
 * net handler and shows the time of the lots, while the upkeep button has no time limit and
 * depends on rank, payment and map.
 */
using static Tiv.CUIGuild_New.ETap;

namespace Tiv;

/// <summary>Shown while something of the guild is being auctioned, which only takes minutes.</summary>
internal sealed class CUIGuildAuctionButton : ContentButton
{
    private bool _runs;

    /// <summary>
    /// The lot that ends last decides: 30 and 90 seconds left at time 1000 give 1090. Without a
    /// started lot the result is 0, which shows the button without a time.
    /// </summary>
    protected override long? PhaseEnd => _runs && CUIGuild_New.Peace
        ? Data.m_listGuildAuctionInfo.Where(static lot => lot.m_byState == (byte)CNetData.E_GuildAuctionState.e_GuildAuctionState_Start)
            .Select(static lot => GameTimer.GetServerTime() + CUIGuildAuctionView.TimeLeft(lot)).DefaultIfEmpty(0).Max()
        : null;

    protected override void OnCreate()
    {
        base.OnCreate();
        this.Hear(Net.GuildAuctionRuns, runs => _runs = runs);
    }

    protected override string Step => CLocalization.GetValue("Text_GuildAuction");

    protected override void OnClick() => CUIManager.s_Instance.OpenGroupWindow(UI_UID.Guild, (int)GuildAuction);
}

/// <summary>Shown if the guild's weekly upkeep isn't paid yet and the player may pay it.</summary>
internal sealed class CUIGuildExpenseButton : ContentButton
{
    /// <summary>
    /// 0 means shown without a time; null hides it.
    /// </summary>
    protected override long? PhaseEnd =>
        Data.IsGuildMasterSubmaster() && !Data.m_GuildMyData.m_bIsPaidUpkeepGold && !CMapManager.IsOccupyWarMap ? 0 : null;

    protected override string Step => CLocalization.GetValue("Text_Guild_Upkeep");

    protected override void OnClick()
    {
        if (CUIManager.s_Instance.OpenGroupWindow(UI_UID.Guild, (int)GuildInfo) is CUIGuild_New { SelectView: CUIGuildInfoView info })
        {
            info.OpenExpenses();
        }
    }
}
