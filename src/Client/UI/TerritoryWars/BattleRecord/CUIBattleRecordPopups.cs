/*
 * Fills two popups from data that the client holds. The spoils popup is given a Booty by its
 * caller and, once the player confirms, sends the request to collect it. The ranking popup looks a
 * fighter up by name in CNetData's m_PkRankListData: OpenFor finds the entry, opens the window and
 * hands the entry to OpenRankingPupUp, which fills the widgets. Neither popup keeps the data it
 * was given, so its fill method must be called for each showing.
 */
using System.Globalization;
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>The spoils of victories that the player hasn't collected yet.</summary>
internal sealed class CUIBattleRecordTrophiesInfoPopup : InnerPopup
{
    [Widget] private Label m_txtRecoveryGold = null!;
    [Widget] private Label m_txtRecoveryDia = null!;
    [Widget] private CUIListView m_listViewItem = null!;
    [Widget] private UIButton m_btnCancel = null!;
    [Widget] private UIButton m_btnReceive = null!;

    public void OpenTimeSetData(CNetHandler.Booty booty)
    {
        m_txtRecoveryGold.Text = StringHelper.GroupSeparator(booty.Gold);
        m_txtRecoveryDia.Text = StringHelper.GroupSeparator(booty.Cash);
        // Rows from an earlier showing are released first; otherwise the new items would be added
        // to the old ones.
        m_listViewItem.ReleaseAllObject();
        booty.Items.ForEach(item => m_listViewItem.AddObject<CUIItemSlot>().SetItem(item));
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnCancel.Clicked.Add(Close);
        // Close runs for either answer, so refusing shuts the popup too; only Ok sends the
        // request.
        m_btnReceive.Clicked.Add(() => CMessageBox.Show(GetValue("Text_AskBattleReward"), CMessageBox.EButtonType.OkCancel, answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                Net.cs_player_pk_booty_get_req();
            }
            Close();
        }));
    }
}

/// <summary>A player with a place in the ranking of fighters, and the bonus that comes with the place.</summary>
[Window(UI_UID.PvpRankInfoPopup, "UI/PopupPvpRankInfo", Layer.Popup)]
internal sealed class CUIBattleRecordRankingInfoPopup : CUIPopup
{
    [Widget] private Picture m_imgRank = null!;
    [Widget] private Label m_txtRank = null!;
    [Widget] private Picture m_imgRankersClass = null!;
    [Widget] private Label m_txtRankersName = null!;
    [Widget] private Picture m_imgRankersGuild = null!;
    [Widget] private Label m_txtRankersGuildName = null!;
    [Widget] private Label m_txtBattleRecordPoint = null!;
    [Widget] private Label m_txtBattleWinPoint = null!;
    [Widget] private Label m_TxtBattleLosePoint = null!;
    [Widget] private CUIRankingBuffSlot m_BuffSlot = null!;
    [Widget] private Label m_txtPvpRankingBuff = null!;

    /// <summary>True if the player is in the ranking. Only these players can be looked at.</summary>
    public static bool HasPlace(string name) => Find(name) != null;

    public static void OpenFor(string name)
    {
        // The name is looked up again here, as the list can have changed since the caller asked
        // HasPlace. A name that is gone opens nothing.
        if (Find(name) is { } ranker)
        {
            CUIManager.s_Instance.OpenWindow<CUIBattleRecordRankingInfoPopup>()?.OpenRankingPupUp(ranker);
        }
    }

    public void OpenRankingPupUp(CNetData.CPkRankInfo ranker)
    {
        var playerClass = (EPlayerClass)ranker.nClass;
        m_imgRank.Sprite = CGameUtility.GetRankImage(ranker.nRank);
        // A place without a picture is written as a number instead, and the empty picture is
        // hidden. If the rank is then 0 or less, the label stays empty as well.
        m_imgRank.Node.ActiveSelf = m_imgRank.Sprite != null;
        m_txtRank.Text = m_imgRank.Sprite == null && ranker.nRank > 0 ? Number(ranker.nRank) : "";
        m_imgRankersClass.Sprite = CGameUtility.GetClassSprite(playerClass);
        CUIBattleRecordSlot.ShowOther(CNetData.E_ShowPlayerInfo.e_Show, ranker.PlayerName, ranker.nGuildMark,
            ranker.GuildName, m_txtRankersName, m_imgRankersGuild, m_txtRankersGuildName);
        m_txtBattleRecordPoint.Text = Number(ranker.nPKPoint);
        m_txtBattleWinPoint.Text = Number(ranker.nWin);
        m_TxtBattleLosePoint.Text = Number(ranker.nLoss);
        m_BuffSlot.ShowRank(RankingType.RANK_PVP, ranker.nRank, playerClass);
        // The call hands back the bonus through the ref argument. IsKey then decides between its
        // first two lines of effects and the text for no bonus.
        uint buff = 0;
        CGameTable.RankData.GetRankingBuffIdx((uint)RankingType.RANK_PVP, ranker.nRank, playerClass, RankingCharType.RANK_COMMON, ref buff);
        m_txtPvpRankingBuff.Text = CGameTable.BuffData.IsKey(buff)
            ? string.Join('\n', BuffEffects.Lines(buff).Take(2))
            : GetValue("Text_PvpNoBuff");
    }

    /// <summary>
    /// The match is exact, including upper and lower case, and the first entry with the name wins.
    /// Null means that the list as it is now has no such player.
    /// </summary>
    private static CNetData.CPkRankInfo? Find(string name) => CNetData.s_Instance.m_PkRankListData.Find(rank => rank.PlayerName == name);

    private static string Number(int number) => number.ToString(CultureInfo.CurrentCulture);
}
