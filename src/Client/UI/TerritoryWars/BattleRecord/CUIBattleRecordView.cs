/*
 * Shows the player's fights page by page beside the ranking of fighters. The fights arrive through
 * BattleRecordsListed and are kept whole in m_listPkLogInfo; SortState filters them by the
 * dropdown into m_listCurSortLogInfo, and OnDraw cuts the current page out of that. Filtering and
 * paging only change this state, while OnDraw does the drawing and takes the ranking from
 * CNetData. The window above the view requests the fights; the view itself asks for the bounty
 * info and the spoils. A tap on a fight requests its details from the server, and a tap on a
 * ranked player opens the ranking popup.
 */
using System.Globalization;
using static Tiv.CLocalization;
using static Tiv.CUIBattleRecordWindow;

namespace Tiv;

/// <summary>The player's own fights, five on a page, and the ranking of fighters.</summary>
internal sealed class CUIBattleRecordView : CUIGroupView
{
    private const int PAGE_INFO_MAX = 5;

    [Widget] private DropdownField m_State = null!;
    [Widget] private CUIListView m_listViewBattleRecord = null!;
    [Widget] private Label m_txtGuideBattleRecord = null!;
    [Widget] private UIButton m_btnPrevPage = null!;
    [Widget] private UIButton m_btnNextPage = null!;
    [Widget] private Label m_txtPage = null!;
    [Widget] private UIButton m_btnTheCollectionOfTrophies = null!;
    [Widget] private CUIBattleRecordRankSlot m_battleRecordRankMySlot = null!;
    [Widget] private Label m_txtPVPRankRefreshTime = null!;
    [Widget] private Label m_txtPVPRankRemainTime = null!;
    [Widget] private CUIScrollViewBaseUint m_scrollViewRank = null!;
    private List<CNetData.CPKLogInfo> m_listPkLogInfo = [];
    private CNetData.CPKLogInfo[] m_listCurSortLogInfo = [];
    private readonly Renewal _renewal = new();
    private int m_nCurPage = 1;

    private enum E_State { e_All, e_Win, e_Defeat }

    private static CNetHandler Net => CNetHandler.s_Instance;
    private static CNetData Data => CNetData.s_Instance;
    /// <summary>
    /// Rounds up: 11 fights give (11 + 4) / 5 = 3 pages, 10 give 14 / 5 = 2. An empty list gives 4
    /// / 5 = 0, which Max raises to 1, because Clamp in ShowPage throws if its upper limit is below
    /// the lower one.
    /// </summary>
    private int LastPage => Math.Max(1, (m_listCurSortLogInfo.Length + PAGE_INFO_MAX - 1) / PAGE_INFO_MAX);

    public override void Open()
    {
        base.Open();
        // Must come before Ask, which requests the spoils as well: a flag left over from an
        // earlier tap would let that answer open the popup.
        Node.GetAbove<CUIBattleRecordWindow>()!.GetBootyBtnAction = false;
        Ask();
    }

    public override void Close()
    {
        base.Close();
        UISignal.SetSignal(UISignal.ESignalType.Tap_PvpNew, false);
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        // The order of these texts must match E_State, because SortState casts the chosen index to
        // it; index 1, for example, is e_Win.
        m_State.Fill([GetValue("Text_All"), GetValue("Text_Win"), GetValue("Text_DefeatNoSpace")]);
        m_State.Changed.Add(_ => SortState());
        // On page 1 this passes 0, which ShowPage brings back into range.
        m_btnPrevPage.Clicked.Add(() => ShowPage(m_nCurPage - 1));
        m_btnNextPage.Clicked.Add(() => ShowPage(m_nCurPage + 1));
        m_btnTheCollectionOfTrophies.Clicked.Add(() =>
        {
            Node.GetAbove<CUIBattleRecordWindow>()!.GetBootyBtnAction = true;
            Net.cs_player_pk_booty_list_req();
        });
        // The list is read from CNetData at each call, so the rows follow a list that has been
        // replaced. An index past the end gives null, which OnUpdateViews ignores.
        m_scrollViewRank.OnGetItem = static at => Data.m_PkRankListData.ElementAtOrDefault(at);
        this.Hear(Net.BattleRecordsListed, SetBattleRecordList);
    }

    /// <summary>Requests the ranking again when one of its two periods ends. The server sends the new times with it.</summary>
    protected override void OnFrame()
    {
        // The earlier of the two times counts: with a reset at 500 and a refresh at 300, IsDue is
        // given 300.
        if (_renewal.IsDue(Math.Min(Data.m_MyPkRankData.lResetTime, Data.m_MyPkRankData.lRefreshTime)))
        {
            Net.cs_player_my_pk_rank_req((int)Data.MyPlayerID);
        }
    }

    private static void Ask()
    {
        Net.cs_player_wanted_my_info_req();
        Net.cs_player_pk_booty_list_req();
    }

    private void SetBattleRecordList(List<CNetData.CPKLogInfo> fights)
    {
        m_listPkLogInfo = fights;
        // The filter goes back to all fights before SortState reads it, so a new list is shown
        // whole and from its first page.
        m_State.Show((int)E_State.e_All);
        SortState();
    }

    private void SortState()
    {
        // The full list stays untouched, so another filter needs no new request. Fights that are
        // neither won nor lost, such as those of type e_Wanted, pass only when all are chosen.
        m_listCurSortLogInfo = [.. m_listPkLogInfo.Where(fight => (E_State)m_State.Chosen switch
        {
            E_State.e_Win => fight.nType == (byte)E_PkState.e_Kill,
            E_State.e_Defeat => fight.nType == (byte)E_PkState.e_Pked,
            _ => true,
        })];
        ShowPage(1);
    }

    /// <summary>
    /// Both the buttons and the filter set the page through here, which keeps it between 1 and
    /// LastPage. OnDraw relies on that when it works out how many fights to skip.
    /// </summary>
    private void ShowPage(int page) => m_nCurPage = Math.Clamp(page, 1, LastPage);

    protected override void OnDraw()
    {
        m_txtPage.Text = string.Create(CultureInfo.CurrentCulture, $"{m_nCurPage}/{LastPage}");
        CGameUtility.SetPageButtons(m_btnPrevPage, m_btnNextPage, m_nCurPage, LastPage);
        m_listViewBattleRecord.ReleaseAllObject();
        // With 7 fights, page 2 skips 5 and shows the remaining 2; Take accepts a short last page.
        foreach (CNetData.CPKLogInfo fight in m_listCurSortLogInfo.Skip((m_nCurPage - 1) * PAGE_INFO_MAX).Take(PAGE_INFO_MAX))
        {
            m_listViewBattleRecord.AddObject<CUIBattleRecordSlot>().SetData(fight);
        }
        m_txtGuideBattleRecord.Node.ActiveSelf = m_listCurSortLogInfo.Length == 0;
        // An empty page has two causes with a text each: there are no fights at all, or none that
        // pass the filter.
        m_txtGuideBattleRecord.Text = GetValue(m_listPkLogInfo.Count == 0 ? "Text_PvpNoFights" : "Text_PvpNoSuchFights");
        CNetData.CPkMyRankInfo mine = Data.m_MyPkRankData;
        m_txtPVPRankRefreshTime.Text = GetValue("Text_Ranking_Pvp_Init") + CGameUtility.GetEnd_RemainingTime("", mine.lRefreshTime);
        m_txtPVPRankRemainTime.Text = CGameUtility.GetEnd_RemainingTime(GetValue("Text_Ranking_PvpRefresh"), mine.lResetTime);
        m_battleRecordRankMySlot.SetMyRankInfo();
        // Only the count is handed over here; the scroll view gets the entries by index through
        // OnGetItem.
        m_scrollViewRank.SetListItems(Data.m_PkRankListData.Count);
    }
}

/// <summary>A fight in the list: its date, its result and the opponent. A tap shows the details.</summary>
internal sealed class CUIBattleRecordSlot : CUIBase
{
    [Widget] private UIButton m_btnSelect = null!;
    [Widget] private Label m_txtDataOfBattle = null!;
    [Widget] private Picture m_imgBattleResult = null!;
    [Widget] private Label m_txtBattleResult = null!;
    [Widget] private Picture m_imgClass = null!;
    [Widget] private Label m_txtPlayerName = null!;
    [Widget] private Picture m_imgGuildIcon = null!;
    [Widget] private Label m_txtGuildName = null!;
    private CNetData.CPKLogInfo _fight = new();

    public static string Date(long time) => StringHelper.DateFormat(GameTimer.ServerTimeToDateTime(time), 1, 4, -1);

    /// <summary>Shows the opponent. Players who want to stay unknown are shown without name and guild.</summary>
    public static void ShowOther(CNetData.E_ShowPlayerInfo shown, string name, int mark, string guild, Label who, Picture flag, Label home)
    {
        bool known = shown == CNetData.E_ShowPlayerInfo.e_Show;
        // Both conditions are needed: an unknown player gets "-" even with a guild, and so does a
        // known player without one.
        bool member = known && guild.Length > 0;
        who.Text = known ? name : GetValue("Text_Anonymity_Player");
        flag.Sprite = member ? CSpriteAtlas.GetGuildMarkSprite(mark) : null;
        // A guild mark without a sprite hides the picture too, while the guild's name is still
        // shown.
        flag.Node.ActiveSelf = flag.Sprite != null;
        home.Text = member ? guild : "-";
    }

    public void SetData(CNetData.CPKLogInfo fight)
    {
        _fight = fight;
        m_txtDataOfBattle.Text = Date(fight.lTime);
        bool won = fight.nType == (byte)E_PkState.e_Kill;
        // A type that is neither a win nor a defeat shows no result. The defeat sprite is still
        // assigned below, but its node is hidden.
        bool fought = won || fight.nType == (byte)E_PkState.e_Pked;
        m_imgBattleResult.Node.ActiveSelf = fought;
        m_imgBattleResult.Sprite = CSpriteAtlas.GetIconSprite(won ? "UI_Icon_PvpWin" : "UI_Icon_PvpDefeat");
        m_txtBattleResult.Text = fought ? GetValue(won ? "Text_Win" : "Text_DefeatNoSpace") : "";
        m_imgClass.Sprite = CGameUtility.GetClassSprite((EPlayerClass)fight.nKilledPlayerClass);
        ShowOther(fight.eShowPlayerInfo, fight.PlayerName, fight.nKilledPlayerGuildMark,
            fight.strGuildName, m_txtPlayerName, m_imgGuildIcon, m_txtGuildName);
    }

    /// <summary>
    /// The handler reads _fight at the moment of the tap, so it is added just once and still asks
    /// for the fight that SetData stored last.
    /// </summary>
    protected override void OnCreate() =>
        m_btnSelect.Clicked.Add(() => CNetHandler.s_Instance.cs_player_pk_log_detail_req(_fight.nPlayerUID, _fight.lPkLogKey));
}

/// <summary>A player in the ranking of fighters.</summary>
internal sealed class CUIBattleRecordRankSlot : RankingRow
{
    [Widget] private UIButton m_btnSelect = null!;
    [Widget] private Picture m_imgPlayerClass = null!;
    [Widget] private Label m_txtCharacterName = null!;
    [Widget] private Label m_txtPoint = null!;
    private string _name = "";

    private static CNetData Data => CNetData.s_Instance;

    public override void OnUpdateViews(CBaseScrollItem? _item)
    {
        // Null or an item of another type leaves the row as it was.
        if (_item is CNetData.CPkRankInfo rank)
        {
            Show((uint)rank.nPlayerUID, rank.nRank, rank.nClass, rank.PlayerName, rank.nPKPoint);
        }
    }

    /// <summary>
    /// The player's own row is filled from separate data, not from the ranking list, so it can also
    /// show a player who has no place in that list.
    /// </summary>
    public void SetMyRankInfo() =>
        Show(Data.MyPlayerID, Data.m_MyPkRankData.nRank, (int)Data.GetMyPlayerClass(),
            Data.GetMyPlayerName(), Data.m_MyPkRankData.nPKPoint);

    protected override void OnCreate() => m_btnSelect.Clicked.Add(() => CUIBattleRecordRankingInfoPopup.OpenFor(_name));

    private void Show(uint player, int rank, int playerClass, string name, int points)
    {
        _name = name;
        // The popup finds its data in the ranking list by name, so the button is hidden for a name
        // that isn't there. This is mainly for the player's own row.
        m_btnSelect.Node.ActiveSelf = CUIBattleRecordRankingInfoPopup.HasPlace(name);
        ShowPlace(player == Data.MyPlayerID, rank, RankingMask.RANK_NONE);
        m_imgPlayerClass.Sprite = CGameUtility.GetClassSprite((EPlayerClass)playerClass);
        m_txtCharacterName.Text = name;
        m_txtPoint.Text = points.ToString(CultureInfo.CurrentCulture);
    }
}
