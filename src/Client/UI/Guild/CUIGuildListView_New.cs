/*
 * Shows guilds five to a page: either those the server has listed or those the player has applied
 * to, depending on GroupViewID. Requests leave through Ask and the subscribe call, and the answers
 * come back to the handlers bound in UIInitial, which only update the stored lists. OnDraw builds
 * the rows from those lists, so sorting and paging need no new request. A row of either tab looks
 * up the player's application, which is why both tabs need the applications. A GuildSorter header
 * reports its press to the view above it, and the view reads the direction back from that header.
 */
using static Tiv.CLocalization;
using static Tiv.CNetData;

namespace Tiv;

/// <summary>Lists the guilds that accept members, or those that the player has applied to. Two tabs share this page.</summary>
internal sealed class CUIGuildListView_New : GuildView
{
    private const int Rows = 5;

    /// <summary>
    /// Keyed by the guild's UID. While no column is chosen, the applications are drawn in the order
    /// of this dictionary, and news about a guild that is already in it keeps its place.
    /// </summary>
    private readonly OrderedDictionary<uint, CGuildJoinWaitData> m_dicGuildJoinWait = [];

    [Widget] private List<GuildSorter> m_arrFilterElements = [];
    [Widget] private CUIDictionaryView m_UIListView = null!;
    [Widget] private Node m_Text_Introduce = null!;
    [Widget] private Node m_Text_JoinMsg = null!;
    [Widget] private Label m_Text_ListNoGuideMsg = null!;
    [Widget] private UIButton m_PrevButton = null!;
    [Widget] private UIButton m_NextButton = null!;
    [Widget] private Label m_PageText = null!;
    [Widget] private TextInput m_SearchInputField = null!;
    [Widget] private UIButton m_SearchButton = null!;
    [Widget] private UIButton m_btnGuildBenefitPopupView = null!;
    [Widget] private CUIGuildBenefitPopup m_UIGuildBenefitPopup = null!;
    private List<CGuildData> m_listGuild = [];
    private int m_nCurPage;

    /// <summary>The name that the player searched for; empty if all guilds are listed.</summary>
    private string m_strSearch = "";
    /// <summary>
    /// The name in the latest request. An answer only tells whether it belongs to a search, so
    /// UpdateGuildList takes the name from here.
    /// </summary>
    private string _sought = "";
    /// <summary>
    /// True once the full list of applications has arrived. Later changes come as single news, so
    /// Open needn't ask again until ViewClear has emptied the list.
    /// </summary>
    private bool _asked;

    /// <summary>Null until the player has chosen a column.</summary>
    private GuildSorter? _sortedBy;

    public enum eSortCategory { Grade, MemberCount, Join }

    public int Applications => m_dicGuildJoinWait.Count;
    protected override IEnumerable<CUIPopup> Popups => [m_UIGuildBenefitPopup];

    private bool ShowsApplications => GroupViewID == (int)CUIGuild_New.ETap.GuildJoinList;
    private IReadOnlyCollection<CGuildData> Shown => ShowsApplications ? m_dicGuildJoinWait.Values : m_listGuild;
    /// <summary>
    /// Rounds up: 11 guilds give (11 + 4) / 5 = 3 pages. An empty list would give 0, which is
    /// raised to 1 because Math.Clamp in SetPage throws if the upper bound is below the lower.
    /// </summary>
    private int m_nMaxPage => Math.Max(1, (Shown.Count + Rows - 1) / Rows);

    public override void Open()
    {
        base.Open();
        m_Text_Introduce.ActiveSelf = !ShowsApplications;
        m_Text_JoinMsg.ActiveSelf = ShowsApplications;
        (m_SearchInputField.Value, m_strSearch) = ("", "");
        if (!_asked)
        {
            Net.cs_guild_subscribe_by_player_req();
        }
        // The guild list is requested at each opening of its tab, unlike the applications, which
        // are kept up to date by news.
        if (!ShowsApplications)
        {
            Ask("");
        }
        SetPage(1);
    }

    public override void ViewClear()
    {
        base.ViewClear();
        m_UIListView.ReleaseAllObject();
        m_dicGuildJoinWait.Clear();
        m_listGuild.Clear();
        _asked = false;
    }

    public void SortGuildList(GuildSorter by)
    {
        _sortedBy = by;
        // Each header must be told, not just the pressed one: Press flips the chosen header and
        // puts the others back to their reset state.
        m_arrFilterElements.ForEach(element => element.Press(element == by));
        SetPage(1);
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_SearchInputField.Limit = GuildNames.Longest;
        m_PrevButton.Clicked.Add(() => SetPage(m_nCurPage - 1));
        m_NextButton.Clicked.Add(() => SetPage(m_nCurPage + 1));
        m_SearchButton.Clicked.Add(Search);
        m_SearchInputField.Submitted.Add(_ => m_SearchButton.Tap());
        m_btnGuildBenefitPopupView.Clicked.Add(m_UIGuildBenefitPopup.Open);
        this.Hear(Net.GuildsListed, UpdateGuildList);
        this.Hear(Net.GuildApplications, UpdateGuildJoinWaitList);
        this.Hear(Net.GuildApplicationWithdrawn, RemoveGuildJoinWait);
        this.HearMissedNews(() =>
        {
            Net.cs_guild_subscribe_by_player_req();
            // Repeats the current search instead of the full list, so the player keeps the results
            // they were looking at.
            Ask(m_strSearch);
        });
    }

    /// <summary>
    /// Promoted guilds come first, then those that are easiest to join. Full and closed guilds are only listed if they are
    /// promoted or were searched for.
    /// </summary>
    private void UpdateGuildList((bool Search, List<CGuildData> Guilds) list)
    {
        // The second part leaves out promoted guilds, so none is listed twice. The UID comes last
        // to settle ties, which keeps the order the same from one answer to the next.
        m_listGuild =
        [
            .. list.Guilds.Where(static guild => guild.m_bRecommend),
            .. list.Guilds
                .Where(guild => !guild.m_bRecommend && (list.Search || CUIGuildListSlot_New.IsOpen(guild)))
                .OrderByDescending(static guild => guild.m_byJoinType)
                .ThenBy(static guild => guild.m_nGuildLevel)
                .ThenBy(static guild => guild.m_nCurMemberCount)
                .ThenBy(static guild => guild.m_GuildName.Length)
                .ThenBy(static guild => guild.m_nGuildUID),
        ];
        string found = list.Search ? _sought : "";
        // Only a different search leads back to the first page; a refresh of the same list keeps
        // the player's place. While the applications are shown, the page number belongs to them
        // and is left alone.
        if (found != m_strSearch && !ShowsApplications)
        {
            SetPage(1);
        }
        m_strSearch = found;
    }

    private void UpdateGuildJoinWaitList((bool All, List<CGuildJoinWaitData> Guilds) applications)
    {
        // A full list replaces what is stored. Otherwise the entries are new applications, which
        // are added and confirmed to the player one by one.
        if (applications.All)
        {
            _asked = true;
            m_dicGuildJoinWait.Clear();
        }
        foreach (CGuildJoinWaitData guild in applications.Guilds)
        {
            m_dicGuildJoinWait[guild.m_nGuildUID] = guild;
            if (!applications.All)
            {
                CNotice.Log(Format("msg_guild_join_request_ok", guild.m_GuildName));
            }
        }
    }

    private void RemoveGuildJoinWait(uint guild)
    {
        // Withdrawing an application that isn't stored changes nothing and shows no notice.
        if (m_dicGuildJoinWait.Remove(guild, out CGuildJoinWaitData? withdrawn))
        {
            CNotice.Log(Format("msg_guild_joincancel_request_ok", withdrawn.m_GuildName));
        }
    }

    /// <summary>Sorts by the chosen column. An arrow that points down means the lowest first. Promoted guilds stay on top.</summary>
    private IEnumerable<CGuildData> InOrder(IEnumerable<CGuildData> guilds)
    {
        // Without a chosen column the incoming order stands: the ranking made by UpdateGuildList,
        // or the order of the applications.
        if (_sortedBy is not { } by)
        {
            return guilds;
        }
        Func<CGuildData, long> key = by.Category switch
        {
            eSortCategory.Grade => static guild => guild.m_nGuildLevel,
            eSortCategory.MemberCount => static guild => guild.m_nCurMemberCount,
            _ => static guild => guild.m_byJoinType,
        };
        // Negating the key reverses the order without a second query: levels 3 and 8 become -3 and
        // -8, so 8 comes first. Promotion and UID stay outside this factor and sort alike in both
        // directions.
        int way = by.IsDown ? 1 : -1;
        return guilds
            .OrderByDescending(static guild => guild.m_bRecommend)
            .ThenBy(guild => way * key(guild))
            .ThenBy(static guild => guild.m_nGuildUID);
    }

    /// <summary>
    /// The clamp lets the buttons pass a page beyond either end: 0 becomes 1.
    /// </summary>
    private void SetPage(int page) => m_nCurPage = Math.Clamp(page, 1, m_nMaxPage);

    protected override void OnDraw()
    {
        // The list may have shrunk since the page was set. With 10 guilds left, page 3 becomes 2;
        // otherwise the page would be drawn empty.
        SetPage(m_nCurPage);
        m_PageText.Text = $"{m_nCurPage} / {m_nMaxPage}";
        CGameUtility.SetPageButtons(m_PrevButton, m_NextButton, m_nCurPage, m_nMaxPage);
        m_UIListView.ReleaseAllObject();
        foreach (CGuildData guild in InOrder(Shown).Skip((m_nCurPage - 1) * Rows).Take(Rows))
        {
            // A time of 0 tells the slot that the player hasn't applied to this guild.
            long applied = m_dicGuildJoinWait.GetValueOrDefault(guild.m_nGuildUID)?.m_CtrateTime ?? 0;
            m_UIListView.AddObject(guild.m_nGuildUID).Get<CUIGuildListSlot_New>()!.SetData(guild, applied);
        }
        m_Text_ListNoGuideMsg.Text = Shown.Count > 0
            ? ""
            : GetValue(ShowsApplications ? "Text_GuildJoinList_Guide" : "Text_GuildList_Guide");
    }

    private void Search()
    {
        string text = m_SearchInputField.Value;
        // Must come before the length check, which would otherwise judge the empty text that is
        // meant to end a search.
        if (text.Length == 0 && m_strSearch.Length > 0)
        {
            Ask(""); // an empty search lists all guilds again
        }
        else if (!GuildNames.HasLength(text))
        {
            CMessageBox.Show(GuildNames.WrongLength);
        }
        else if (text != m_strSearch)
        {
            // Results are shown on the other tab. Its Open empties the input field and asks for
            // all guilds, so the text is put back and the search is sent only after the switch.
            if (ShowsApplications)
            {
                CUIGuild_New.s_Instance!.OpenView((int)CUIGuild_New.ETap.GuildList);
                m_SearchInputField.Value = text;
            }
            Ask(text);
        }
    }

    /// <param name="name">The name to search for; empty for all guilds.</param>
    private void Ask(string name)
    {
        _sought = name;
        if (name.Length > 0)
        {
            Net.cs_guild_search_req(name);
        }
        else
        {
            Net.cs_guild_list_req();
        }
    }
}

/// <summary>The header of a column, which shows how the column is sorted.</summary>
internal sealed class GuildSorter : CUIBase
{
    [Authored] private CUIGuildListView_New.eSortCategory _category = CUIGuildListView_New.eSortCategory.Grade;
    [Widget] private UIButton _btnFilter = null!;
    [Widget] private Node _iconUpGo = null!;
    [Widget] private Node _iconDownGo = null!;

    public CUIGuildListView_New.eSortCategory Category => _category;
    /// <summary>
    /// The visible arrow is the only record of the direction. After a reset it points down, so the
    /// first press turns it up, which puts the highest values first, and the second press turns it
    /// down again.
    /// </summary>
    public bool IsDown => _iconDownGo.ActiveSelf;

    /// <summary>Pressing the chosen column again reverses its order. All other columns are reset.</summary>
    public void Press(bool chosen) => (_iconUpGo.ActiveSelf, _iconDownGo.ActiveSelf) = chosen ? (IsDown, !IsDown) : (false, true);

    /// <summary>
    /// The header must lie below the list view in the node tree, since it finds its owner by
    /// searching upwards.
    /// </summary>
    protected override void OnCreate() => _btnFilter.Clicked.Add(() => Node.GetAbove<CUIGuildListView_New>()!.SortGuildList(this));
}
