/*
 * Holds the views for fights and bounties and connects the server's events to the popups above
 * them. Open requests the player's fights and ranking. UIInitial registers the handlers for
 * details, the player's own bounties and spoils, which open and fill their popups only while the
 * window is visible. The answer about spoils also comes without a tap, so GetBootyBtnAction, set
 * by the fights view, tells SetBootyInfo whether to show it. Rewards that have been received are
 * shown by PlayEffectGetBootyItem whether the window is visible or not.
 */
using static Tiv.CNetHandler;

namespace Tiv;

/// <summary>The window for fights against other players, and for bounties.</summary>
[Window(UI_UID.BattleWindow, "UI/BattleWindow", Layer.Full, Button = "Btn_PVP",
    Level = 19, Content = [ContentDefine.CONTENT_PVP], NotIn = Places.Any)]
internal sealed class CUIBattleRecordWindow : CUIGroupWindow
{
    [Widget] private CUIBattleRecordDetailInfoPopup m_cBattleRecordDetailInfoPopup = null!;
    [Widget] private CUIBattleRecordMyCommissionPopup m_cBattleRecordMyCommissionPopup = null!;
    [Widget] private CUIBattleRecordTrophiesInfoPopup m_cBattleRecordTrophiesInfoPopup = null!;

    public CUIBattleRecordWindow() => m_blCloseDestroy = false;

    /// <summary>
    /// Close casts these to int for SelectViewID, so the numbers, which start at 1, must match the
    /// IDs of the views.
    /// </summary>
    public enum E_BattleRecordGroup { e_BattleRecord = 1, e_APhenomenon }
    /// <summary>
    /// These are compared with a fight's nType, so their order is fixed by the server's data: 0 is
    /// a win, 1 a defeat.
    /// </summary>
    public enum E_PkState { e_Kill, e_Pked, e_Wanted }

    /// <summary>True if the player has asked for the spoils. Otherwise the server's answer is only for the mark on the button.</summary>
    public bool GetBootyBtnAction { get; set; }

    private static CNetHandler Net => CNetHandler.s_Instance;

    /// <summary>The popups of this window, the topmost first.</summary>
    private IEnumerable<CUIPopup> Popups =>
        [m_cBattleRecordDetailInfoPopup, m_cBattleRecordMyCommissionPopup, m_cBattleRecordTrophiesInfoPopup];

    public override void Open()
    {
        base.Open();
        int me = (int)CNetData.s_Instance.MyPlayerID;
        Net.cs_player_my_pk_log_req(me);
        Net.cs_player_my_pk_rank_req(me);
    }

    public override void Close()
    {
        // The popups are closed along with the window, so none of them is still open when it is
        // shown again.
        foreach (CUIPopup popup in Popups.Where(static popup => popup.IsVisible))
        {
            popup.Close();
        }
        base.Close();
        SelectViewID = (int)E_BattleRecordGroup.e_BattleRecord;
    }

    public override bool Escape() => CloseTimeCheckPopup() || base.Escape();

    /// <summary>Closes a popup or, if none is open, the window.</summary>
    public override void OnCloseButton()
    {
        if (!CloseTimeCheckPopup())
        {
            base.OnCloseButton();
        }
    }

    /// <summary>Shows what the player has received.</summary>
    public static void PlayEffectGetBootyItem(int gold, int cash, List<CNetData.CItemData> items)
    {
        List<CGameTable.SDungeonReward_DataItem> rewards = [];
        // Add leaves out counts of 0 or less: no gold, 50 cash and no items give a single DIA
        // entry. If nothing remains, the reward popup isn't opened.
        Add(ERewardType.GOLD, gold);
        Add(ERewardType.DIA, cash);
        items.ForEach(item => Add(ERewardType.ITEM, item.m_cCnt, item.m_item_index));
        if (rewards.Count > 0)
        {
            CUIManager.s_Instance.GetCreateWindow<CUIRewardPopup>()?.SetReward(rewards);
        }

        void Add(ERewardType type, int count, uint item = 0)
        {
            if (count > 0)
            {
                rewards.Add(new CGameTable.SDungeonReward_DataItem { rewardType = type, itemId = item, count = count });
            }
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        this.Hear(Net.BattleRecordDetail, record =>
        {
            // The answer can arrive after the player has closed the window; the popup must not
            // open then.
            if (IsVisible)
            {
                m_cBattleRecordDetailInfoPopup.Open();
                m_cBattleRecordDetailInfoPopup.SetInfo(record);
            }
        });
        this.Hear(Net.MyCommissionsListed, mine =>
        {
            if (IsVisible)
            {
                m_cBattleRecordMyCommissionPopup.Open();
                m_cBattleRecordMyCommissionPopup.SetCommissionListData(mine);
            }
        });
        this.Hear(Net.BootyListed, SetBootyInfo);
        this.Hear(Net.BootyTaken, static booty => PlayEffectGetBootyItem(booty.Gold, booty.Cash, booty.Items));
        // A refund is shown like spoils that consist of cash alone.
        this.Hear(Net.WantedCashBack, static cash => PlayEffectGetBootyItem(0, cash, []));
    }

    /// <summary>
    /// Any stops at the first popup whose Escape returns true, so one press closes one layer,
    /// beginning at the top. The selected view gets its turn only if no popup reacts, and having no
    /// view counts as not handled.
    /// </summary>
    private bool CloseTimeCheckPopup() => Popups.Any(static popup => popup.Escape()) || SelectView?.Escape() == true;

    private void SetBootyInfo(Booty booty)
    {
        if (!GetBootyBtnAction || !IsVisible)
        {
            return;
        }
        // One tap pays for one answer. The flag is cleared before the test for empty spoils, so
        // that later answers without a tap bring up neither the notice nor the popup.
        GetBootyBtnAction = false;
        if (booty.IsEmpty)
        {
            CNotice.Refuse(CLocalization.GetValue("Text_NoBooty"));
            return;
        }
        m_cBattleRecordTrophiesInfoPopup.Open();
        m_cBattleRecordTrophiesInfoPopup.OpenTimeSetData(booty);
    }
}
