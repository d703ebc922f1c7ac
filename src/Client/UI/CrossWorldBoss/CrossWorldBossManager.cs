/*
 * Turns the state of the cross-world boss fight into notices and windows, and works out the
 * player's river bank from the team number. Phase changes lead to notices, but only on the boss
 * map. News from the network opens or closes windows without that check.
 */
using R3;
using static Tiv.ECWBossState;

namespace Tiv;

/// <summary>Announces the phases of the fight against the cross-world boss, and opens the windows that belong to them.</summary>
internal sealed class CrossWorldBossManager : Base
{
    /// <summary>
    /// Teams 51 to 54 stand for banks 1 to 4: team 53 gives 53 - 51 + 1 = 3, while team 50 gives 0
    /// and so none.
    /// </summary>
    private const int FirstTeam = 51;

    private static CNetData.CCrossWorldBossData Fight => CNetData.s_Instance.CrossWorldBossData;

    /// <summary>The number of the river bank from which the player fights, 1 to 4; 0 for none.</summary>
    public static int CrossWorldBossMyArea() =>
        CActorMyPlayer.HasInstance && (int)CActorMyPlayer.s_Instance.m_nTeam - FirstTeam + 1 is >= 1 and <= 4 and var area ? area : 0;

    protected override void OnCreate()
    {
        // A subscriber first receives the current phase, so a manager created on the boss map
        // during CBS_START announces it at once.
        Fight.m_eState.DistinctUntilChanged().Subscribe(SetBroadCastMessage).EndWith(this);
        this.Hear(CNetHandler.s_Instance.CrossWorldBossTold, OnNews);
    }

    private void SetBroadCastMessage(ECWBossState state)
    {
        if (!CMapManager.IsCrossWorldBossMap)
        {
            return;
        }
        // A result without a win falls through to the empty list, so no notice appears; the result
        // window tells of the defeat instead.
        string[] texts = state switch
        {
            CBS_START => ["Text_CrossWorldBoss_Announcement_1", "Text_CrossWorldBoss_Announcement_2"],
            CBS_RESULT when Fight.m_CrossWorldBossClear => ["Text_CrossWorldBoss_Auction_Start_1"],
            CBS_AUCTION => ["Text_CrossWorldBoss_Auction_Start_2", "Text_CrossWorldBoss_Auction_Start_3"],
            _ => [],
        };
        Array.ForEach(texts, static text => CNotice.Show(CLocalization.GetValue(text), pauseAfter: 0));
    }

    private static void OnNews(CNetHandler.ECrossWorldBossNews news)
    {
        CUIManager windows = CUIManager.s_Instance;
        switch (news)
        {
            case CNetHandler.ECrossWorldBossNews.Result:
                windows.OpenWindow(UI_UID.CrossWorldBossResult);
                break;
            case CNetHandler.ECrossWorldBossNews.SaleEvent:
                windows.OpenWindow(UI_UID.CrossWorldAuctionPopup);
                break;
            case CNetHandler.ECrossWorldBossNews.Home:
                windows.CloseWindow(UI_UID.CrossWorldAuctionPopup);
                windows.GetCreateWindow<CUIWorldBossResult>()?.OpenCrossWorldBossResult();
                break;
        }
    }
}
