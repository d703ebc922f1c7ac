/*
 * Fills in the result and the rewards when it opens, then counts down in server time. A click on
 * the village button or the end of the countdown sets _leaves, and from then on OnFrame calls
 * WarExit.Go in every frame. The window doesn't close itself at that point: it waits for
 * ZoneChanged. Derived classes supply the battle, the result, the score and the row of rewards,
 * and the data of the battle are cleared when the window is destroyed.
 */
namespace Tiv;

/// <summary>The result and the rewards of a war for a castle or a domain. After a minute, the player is taken away from the map.</summary>
internal abstract class WarResultWindow : CUIWindow
{
    private const float Dim = 0.3f;

    [Authored] private int m_nOneMinute = 60;
    [Widget] private Picture m_imgGuildMark = null!;
    [Widget] private Label m_txtGuildName = null!;
    [Widget] private Label m_txtResultMsg = null!;
    [Widget] private Label m_txtWhy = null!;
    [Widget] private Label m_txt1MinuteMoveVillage = null!;
    [Widget] private Label m_txtPersonalReward = null!;
    [Widget] private Label m_txtGuildReward = null!;
    [Widget] private Label m_txtPay = null!;
    [Widget] private Picture m_imgPersonalReward = null!;
    [Widget] private Picture m_imgGuildReward = null!;
    [Widget] private UIButton m_btnShowResult = null!;
    [Widget] private UIButton m_btnGoVillage = null!;
    [Widget] private Node m_WinFX = null!;
    [Widget] private Node m_DefeatFX = null!;
    private long _end;
    /// <summary>
    /// Once set, it stays set, so the request to leave goes on until the zone changes.
    /// </summary>
    private bool _leaves;

    protected WarResultWindow() => m_blUseEscape = false;

    public override Busy Holds => Busy.Cover;

    protected static CNetData Data => CNetData.s_Instance;
    protected abstract CNetData.TeamBattleResult Result { get; }
    protected abstract CNetData.TeamBattle War { get; }
    protected abstract uint MyScore { get; }

    /// <summary>The row in the table of rewards for players who have a score.</summary>
    protected abstract uint RewardID { get; }
    /// <summary>
    /// True takes away the guild's gold and the button for the result board, and puts a text about
    /// the helper's pay in place of the one about mail.
    /// </summary>
    protected virtual bool IsHired => false;

    /// <summary>True if the player's own reward comes by mail.</summary>
    protected virtual bool IsPosted => false;

    /// <summary>Says who has won, and why.</summary>
    protected abstract string Why { get; }

    public override void Open()
    {
        base.Open();
        bool won = Result.nTeam == Result.nWinerTeam;
        (m_WinFX.ActiveSelf, m_DefeatFX.ActiveSelf) = (won, !won);
        m_imgGuildMark.Sprite = CSpriteAtlas.GetIconSprite(CGameUtility.GetTeamBattleResultTeamMark(Result.nTeam));
        m_imgGuildMark.Color = new Color(1, 1, 1, won ? 1 : Dim);
        m_txtGuildName.Text = CGameUtility.SideName(Result.nTeam);
        string map = CGameTable.MapData.TryGet(Result.MapIndex, out var row) ? row.Name : "";
        // Victory is tested first, so the draw text needs both IsDraw and a winning team that
        // differs from the player's. What remains is a defeat.
        string end = won ? "Text_Win" : Result.IsDraw ? "Text_Draw" : "Text_Defeat";
        m_txtResultMsg.Text = CLocalization.Format("Text_SiegeWarBattleResultMessage", map, CLocalization.GetValue(end));
        m_txtWhy.Text = Why;
        ShowRewards(won && !IsHired ? Result.lThisWeekWinRewardGold : 0);
        // The first case that fits wins: hired players see the helper text even if IsPosted is
        // true, and mail is mentioned only to players with a score. Otherwise the text is empty
        // and its node is hidden below.
        m_txtPay.Text = IsHired ? CLocalization.GetValue("Text_HelperPaid")
            : IsPosted && MyScore > 0 ? CLocalization.GetValue("Text_RewardByMail")
            : "";
        m_txtPay.Node.ActiveSelf = m_txtPay.Text.Length > 0;
        CGameUtility.SetButtonActive(m_btnShowResult, Needs.That(!IsHired, "ERR_IS_MERCENARY"));
        _end = GameTimer.GetServerTime() + m_nOneMinute;
        // Fills the countdown at once; OnFrame would do it only at the next full second.
        ShowTime();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnShowResult.Clicked.Add(static () => CUIManager.s_Instance.OpenWindow(UI_UID.WarOfBoard));
        m_btnGoVillage.Clicked.Add(() => _leaves = true);
        this.Hear(CNetHandler.s_Instance.ZoneChanged, Close);
    }

    protected override void OnFrame()
    {
        if (GameTimer.NextSecond())
        {
            ShowTime();
        }
        if (_leaves)
        {
            WarExit.Go(Result);
        }
    }

    /// <summary>The next map closes this window. The data of the war are then deleted.</summary>
    protected override void OnDestroyed()
    {
        // The manager may already be gone when this window is destroyed, so it is used only if it
        // still exists.
        if (CUIManager.HasInstance)
        {
            CUIManager.s_Instance.CloseWindow(UI_UID.WarOfBoard);
        }
        // Cleared here and not earlier, because OnFrame hands Result to WarExit.Go for as long as
        // the window is open.
        War.Clear();
        Result.Clear();
    }

    private void ShowTime()
    {
        long left = Math.Max(0, _end - GameTimer.GetServerTime());
        m_txt1MinuteMoveVillage.Text = CLocalization.Format("Text_SiegeBattleGoWaitRoom", left);
        // The |= keeps an earlier click: with 40 seconds left the comparison is false, but _leaves
        // stays true.
        _leaves |= left == 0;
    }

    /// <summary>Shows the rewards. Players without a score get nothing.</summary>
    private void ShowRewards(ulong guild)
    {
        // Only the first entry of the row is shown. Without a row, reward is null, which gives the
        // honor coin icon and an amount of 0.
        CGameTable.SDungeonReward_DataItem? reward = CGameTable.DungeonReward.TryGet(RewardID, out var row)
            ? row.ListReward.FirstOrDefault()
            : null;
        m_imgPersonalReward.Sprite = Propert.ItemIcon(reward is { rewardType: var type } ? (EPropertType)type : EPropertType.HONOR_COIN);
        // The score decides about the amount, not the icon: a player with a score of 0 sees the
        // icon of the reward with a 0 beside it.
        m_txtPersonalReward.Text = StringHelper.GroupSeparator(MyScore > 0 ? reward?.count ?? 0 : 0);
        m_imgGuildReward.Sprite = CSpriteAtlas.GetItemSprite("ICON_ITEM_GUILD_MONEY");
        m_txtGuildReward.Text = StringHelper.GroupSeparator((long)guild);
    }
}
