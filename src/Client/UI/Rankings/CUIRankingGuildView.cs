/*
 * Shows guild rankings and lets the player pick a guild to declare hostile. OnFrame requests the
 * list when its renewal is due, and OnDraw converts either kind of guild record into
 * CRankingGuildViewData, with the player's own guild on top. A slot reports a touch to Choose,
 * which stores the guild in _chosen; the next OnDraw copies that into the rows, and the slots show
 * or hide their button by it.
 */
namespace Tiv;

/// <summary>The ranking of the guilds, in this world or in all worlds. The player can declare a guild hostile here.</summary>
internal sealed class CUIRankingGuildView : CUIGroupView
{
    [Widget] private CUIScrollViewBaseUint m_scrollViewGrid = null!;
    [Widget] private Label m_RankRefreshText = null!;
    private readonly List<CRankingGuildViewData> m_listRankData = [];
    private readonly Renewal _renewal = new();

    /// <summary>The guild whose row shows the button to declare it hostile.</summary>
    private uint _chosen;

    private static CNetHandler Net => CNetHandler.s_Instance;
    private static CNetData Data => CNetData.s_Instance;
    private static CNetData.CGuildMyData Mine => Data.m_GuildMyData;
    /// <summary>
    /// The two lists keep their reset times in different places, so this must follow the same
    /// choice as OnDraw and OnFrame.
    /// </summary>
    private long Until => Worldwide ? Data.m_ListWorldRankGuildData.ResetTime : Data.m_GuildRankResetTime;
    private bool Worldwide => Node.GetAbove<CUIRanking>()!.RankingType == CUIRanking.ERankingType.World;

    public override void Open()
    {
        base.Open();
        // 0 means that no guild is chosen, so no button is left showing from an earlier visit.
        _chosen = 0;
        _renewal.Begin();
        OnFrame(); // sends the request now, so that the page waits for its answer before it appears
    }

    /// <summary>
    /// Choosing the same guild again cancels the choice: from 0, Choose(12) gives 12, a second
    /// Choose(12) gives 0, and Choose(15) instead gives 15.
    /// </summary>
    public void Choose(uint guild) => _chosen = _chosen == guild ? 0 : guild;

    protected override void UIInitial()
    {
        base.UIInitial();
        m_scrollViewGrid.OnGetItem = at => m_listRankData[at];
    }

    protected override void OnFrame()
    {
        if (!_renewal.IsDue(Until))
        {
            return;
        }
        if (Worldwide)
        {
            Net.cs_world_guild_rank_list_req();
        }
        else
        {
            Net.cs_guild_rank_list_req();
        }
    }

    protected override void OnDraw()
    {
        m_RankRefreshText.Text = CGameUtility.GetEnd_RemainingTime(CLocalization.GetValue("Text_Ranking_RefreshTime"), Until);
        m_listRankData.Clear();
        // Entries with the guild id 0 are skipped. The type of the list selects the matching
        // ToRow.
        m_listRankData.AddRange(Worldwide
            ? Data.m_ListWorldRankGuildData.Where(static guild => guild.nGuildID != 0).Select(ToRow)
            : Data.m_ListRankingData.Where(static guild => guild.m_nGuildUID != 0).Select(ToRow));
        if (Mine.m_nGuildUID != 0)
        {
            // Looked up before it may be removed, because the row on top takes its change of rank,
            // and worldwide also its rank, from this entry.
            CRankingGuildViewData? listed = m_listRankData.Find(static guild => guild.GuildUID == Mine.m_nGuildUID);
            if (listed is { Ranking: 1 })
            {
                m_listRankData.Remove(listed); // the player's guild is the first, and needn't be listed twice
            }
            // In this world the rank comes from the player's guild data; worldwide it comes from
            // the list and is 0 if the guild isn't there. Members and greeting stay empty
            // worldwide, as they do in the other world rows.
            m_listRankData.Insert(0, new CRankingGuildViewData
            {
                GuildUID = Mine.m_nGuildUID,
                Ranking = Worldwide ? listed?.Ranking ?? 0 : (int)Mine.m_nGuildRanking,
                RankingMask = listed?.RankingMask ?? RankingMask.RANK_NONE,
                MyInfo = true,
                GuildMark = (short)Mine.m_nGuildMark,
                GuildLevel = Mine.m_nGuildLevel,
                GuildName = Mine.m_GuildName,
                GuildMaster = Mine.m_GuildMasterName,
                Members = Worldwide ? "" : Members(Mine.m_nCurMemberCount, Mine.m_nGuildLevel),
                GuildInfo = Worldwide ? "" : StringHelper.OneLine(Mine.m_GuildGreeting),
                nWorldID = Worldwide ? (int)Net.m_nWorldIndex : 0,
            });
        }
        // Done once the rows are complete, so that it covers all of them. The player's own row is
        // left out.
        m_listRankData.ForEach(row => row.Select = !row.MyInfo && row.GuildUID == _chosen);
        m_scrollViewGrid.SetListItems(m_listRankData.Count);
    }

    /// <summary>
    /// With 12 members and a limit of 30 this gives "12 / 30". A level missing from the table gives
    /// a limit of 0.
    /// </summary>
    private static string Members(int count, int level) =>
        $"{count} / {(CGameTable.GuildLevel.TryGet(level, out var row) ? row.Max_User_Count : 0)}";

    /// <summary>
    /// nWorldID stays 0, which marks a guild of this world and lets its slot offer the arrow
    /// button.
    /// </summary>
    private static CRankingGuildViewData ToRow(CNetData.CGuildRankData guild) => new()
    {
        GuildUID = guild.m_nGuildUID,
        Ranking = (int)guild.m_nGuildRanking,
        RankingMask = CGameUtility.GetRankingMask(guild.m_nGuildLastRanking, guild.m_nGuildRanking),
        GuildMark = guild.m_nGuildMark,
        GuildLevel = guild.m_nGuildLevel,
        GuildName = guild.m_GuildName,
        GuildMaster = guild.m_GuildMasterName,
        Members = Members(guild.m_nCurMemberCount, guild.m_nGuildLevel),
        GuildInfo = StringHelper.OneLine(guild.m_GuildGreeting),
    };

    /// <summary>
    /// Members and GuildInfo aren't set and stay empty. The world id makes the slot hide the arrow
    /// button.
    /// </summary>
    private static CRankingGuildViewData ToRow(CNetData.CGuildWorldRankData guild) => new()
    {
        GuildUID = (uint)guild.nGuildID,
        Ranking = (int)guild.nRank,
        RankingMask = CGameUtility.GetRankingMask(guild.nLastRank, guild.nRank),
        GuildMark = guild.nMark,
        GuildLevel = guild.nLevel,
        GuildName = guild.strchGuildName,
        GuildMaster = guild.strchName,
        nWorldID = guild.nWorldID,
    };
}

/// <summary>
/// One row of the guild list, common to both kinds of guild record. Select can be changed after
/// creation, because OnDraw sets it when the list is complete.
/// </summary>
internal sealed class CRankingGuildViewData : CBaseScrollItem
{
    public uint GuildUID { get; init; }
    public int Ranking { get; init; }
    public RankingMask RankingMask { get; init; }
    public bool MyInfo { get; init; }
    public short GuildMark { get; init; }
    public int GuildLevel { get; init; }
    public string GuildName { get; init; } = "";
    public string GuildMaster { get; init; } = "";
    public string Members { get; init; } = "";
    public string GuildInfo { get; init; } = "";
    public int nWorldID { get; init; }
    public bool Select { get; set; }
}

/// <summary>
/// Draws a guild row and handles the two steps of declaring it hostile: the arrow chooses the
/// guild, which brings up the register button, and that button sends the request.
/// </summary>
internal sealed class CUIRankingGuildSlot : RankingRow
{
    [Widget] private Picture m_GuildImage = null!;
    [Widget] private Label m_GuildName = null!;
    [Widget] private Label m_GuildMaster = null!;
    [Widget] private Label m_GuildMember = null!;
    [Widget] private Label m_GuildGrade = null!;
    [Widget] private Label m_GuildInfo = null!;
    [Widget] private Label m_WorldID = null!;
    [Widget] private UIButton m_btnRegisterEnemyArrow = null!;
    [Widget] private UIButton m_btnRegisterEnemy = null!;
    /// <summary>
    /// Starts as an empty row, so the click handlers have an object to read before the first
    /// update.
    /// </summary>
    private CRankingGuildViewData _guild = new();

    private static CNetData.CGuildMyData Mine => CNetData.s_Instance.m_GuildMyData;

    public override void OnUpdateViews(CBaseScrollItem? _item)
    {
        if (_item is not CRankingGuildViewData guild)
        {
            return;
        }
        _guild = guild;
        ShowPlace(guild.MyInfo, guild.Ranking, guild.RankingMask);
        m_GuildImage.Sprite = CSpriteAtlas.GetGuildMarkSprite(guild.GuildMark);
        m_GuildName.Text = guild.GuildName;
        m_GuildMaster.Text = guild.GuildMaster;
        m_GuildMember.Text = guild.Members;
        CUITextHelper.SetGuildLevel(m_GuildGrade, guild.GuildLevel);
        m_GuildInfo.Text = guild.GuildInfo;
        m_WorldID.Text = WorldName(guild.nWorldID);
        // The arrow needs a guild of this world, a player who is in a guild, and a guild other
        // than the player's own.
        m_btnRegisterEnemyArrow.Node.ActiveSelf = guild.nWorldID == 0 && Mine.m_nGuildUID != 0 && guild.GuildUID != Mine.m_nGuildUID;
        m_btnRegisterEnemy.Node.ActiveSelf = guild.Select;
        CGameUtility.SetButtonActive(m_btnRegisterEnemy, Needs.Rank(CGameTable.GuildData.Hostile_SignUp));
    }

    protected override void OnCreate()
    {
        m_btnRegisterEnemyArrow.Clicked.Add(() => Node.GetAbove<CUIRankingGuildView>()!.Choose(_guild.GuildUID));
        m_btnRegisterEnemy.Clicked.Add(RegisterEnemy);
    }

    private void RegisterEnemy()
    {
        // The button shows on the chosen row, so choosing the guild again clears the choice and
        // hides the button, whether or not the request is refused.
        Node.GetAbove<CUIRankingGuildView>()!.Choose(_guild.GuildUID);
        // The limit on enemies is checked first, so its message takes precedence and the guild's
        // name is checked only while there is room for another enemy.
        string? refusal = Mine.IsMaxGuildEnemy()
            ? CLocalization.GetValue("msg_MoreRegisterFailEnemyGuild")
            : GuildRelations.EnemyRefusal(_guild.GuildName);
        if (refusal != null)
        {
            CMessageBox.Show(refusal);
        }
        else
        {
            CNetHandler.s_Instance.cs_guild_enemy_adddel_req((int)_guild.GuildUID, delete: false, _guild.GuildName);
        }
    }
}
