/*
 * Opens the siege window on its helpers' page, or the popup that manages them, when the network
 * handler tells of hired helpers.
 */
using static Tiv.CNetHandler;

namespace Tiv;

/// <summary>Windows that open by themselves when helpers are hired for a siege.</summary>
internal sealed partial class CUIManager
{
    private void ListenToMercenaries()
    {
        this.Hear(CNetHandler.s_Instance.SiegeWarTold, news =>
        {
            if (news == ESiegeWarNews.Mercenaries)
            {
                OpenGroupWindow(UI_UID.SiegeBattle, (int)CUISiegeWarWindow.EGroupView.E_MercenarySoldierView);
            }
        });
        this.Hear(CNetHandler.s_Instance.MercenariesTold, news =>
        {
            // The pattern is read as a whole before the &&, so both kinds of news are ignored
            // while the popup is open.
            if (news is EMercenaryNews.Listed or EMercenaryNews.Rewards && !IsVisible(UI_UID.SiegeMercenaryManagementPopup))
            {
                OpenWindow<CUISiegeWarMSManagementPopup>()?.Show(over: news == EMercenaryNews.Rewards);
            }
        });
    }
}
