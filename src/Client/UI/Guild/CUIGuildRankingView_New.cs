/*
 * Shows the guild ranking in pages of five, with a search and with buttons for alliance and
 * enmity. The view works on its own copy of the ranking, which UpdateGuildList fills from CNetData
 * and a search narrows down; each new list goes back to page 1. Slots are thrown away and built
 * again in OnDraw, so the page and the selected guild are kept in the view, and a slot reports a
 * tap through Select. What a slot's two buttons say and do follows from the relations in
 * m_GuildMyData.
 */
using System.Globalization;
using static Tiv.CLocalization;
using static Tiv.CNetData;

namespace Tiv;

/// <summary>All guilds, the strongest first. A guild master can ask others for an alliance or declare them hostile here.</summary>
internal sealed class CUIGuildRankingView_New : GuildView
{
    private const int Rows = 5;

    /// <summary>
    /// A list of its own, never the one in CNetData: ViewClear empties it, which would otherwise
    /// wipe the shared ranking.
    /// </summary>
    private List<CGuildRankData> m_GuildRankData = [];

    [Widget] private CUIListView m_UIListView = null!;
    [Widget] private UIButton m_PrevButton = null!;
    [Widget] private UIButton m_NextButton = null!;
    [Widget] private Label m_PageText = null!;
    [Widget] private Label m_txtNoListGuildeMessage = null!;
    [Widget] private TextInput m_SearchInputField = null!;
    [Widget] private UIButton m_SearchButton = null!;
    /// <summary>
    /// Counts from 1 once Open has run; SetPageGuildRanking keeps it between 1 and m_nMaxPage.
    /// </summary>
    private int m_nCurPage;
    /// <summary>
    /// The text last sent to the server, kept so that the same search isn't sent twice in a row.
    /// </summary>
    private string m_strSearch = "";
    /// <summary>
    /// Id of the selected guild, 0 for none. Kept here because the slots don't outlive a draw.
    /// </summary>
    private uint _chosen;

    /// <summary>
    /// Rounds up: 11 guilds give (11 + 4) / 5 = 3 pages, 10 give 2. An empty list still has one
    /// page, so page 1 can be set in every case.
    /// </summary>
    private int m_nMaxPage => Math.Max(1, (m_GuildRankData.Count + Rows - 1) / Rows);

    public override void Open()
    {
        base.Open();
        (m_SearchInputField.Value, m_strSearch) = ("", "");
        // The ranking is asked for only once its reset time has passed. Until an answer comes,
        // UpdateGuildList shows what is already there.
        if (Data.m_GuildRankResetTime < GameTimer.GetServerTime())
        {
            Net.cs_guild_rank_list_req();
        }
        UpdateGuildList();
    }

    public override void ViewClear()
    {
        base.ViewClear();
        m_GuildRankData.Clear();
        m_UIListView.ReleaseAllObject();
    }

    /// <summary>Selects a guild, or deselects it. Only the selected one shows its buttons.</summary>
    public void Select(CUIGuildRankingSlot_New slot)
    {
        // A second tap on the selected guild deselects it. The slot itself changes only when
        // OnDraw hands it the new choice.
        _chosen = slot.Selected ? 0 : slot.Guild;
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_SearchInputField.Limit = GuildNames.Longest;
        m_PrevButton.Clicked.Add(() => SetPageGuildRanking(m_nCurPage - 1));
        m_NextButton.Clicked.Add(() => SetPageGuildRanking(m_nCurPage + 1));
        m_SearchButton.Clicked.Add(Search);
        // Enter goes through the button, so both ways of searching run the same code.
        m_SearchInputField.Submitted.Add(_ => m_SearchButton.Tap());
        this.Hear(Net.GuildRankingTold, UpdateGuildList);
        this.Hear(Net.GuildsListed, found =>
        {
            // The same event also brings lists that don't come from a search; those must not
            // replace the ranking.
            if (found.Search && IsVisible)
            {
                // Picks the hits out of the full ranking, not out of the list shown, so a second
                // search isn't limited by the first. The order of the ranking is kept, and a hit
                // that isn't in the ranking is left out.
                m_GuildRankData =
                    Data.m_ListRankingData.FindAll(entry => found.Guilds.Exists(guild => guild.m_nGuildUID == entry.m_nGuildUID));
                SetPageGuildRanking(1);
            }
        });
    }

    private void UpdateGuildList()
    {
        // The spread makes a new list, which ViewClear can empty without harm to the shared one.
        m_GuildRankData = [.. Data.m_ListRankingData];
        SetPageGuildRanking(1);
    }

    private void SetPageGuildRanking(int page)
    {
        // The arrows simply ask for the page before or after; a request past either end is ignored
        // here.
        if (page < 1 || page > m_nMaxPage)
        {
            return;
        }
        (m_nCurPage, _chosen) = (page, 0);
    }

    protected override void OnDraw()
    {
        m_PageText.Text = $"{m_nCurPage} / {m_nMaxPage}";
        CGameUtility.SetPageButtons(m_PrevButton, m_NextButton, m_nCurPage, m_nMaxPage);
        m_UIListView.ReleaseAllObject();
        // With 11 guilds, page 3 skips 10 and shows the last one.
        foreach (CGuildRankData guild in m_GuildRankData.Skip((m_nCurPage - 1) * Rows).Take(Rows))
        {
            m_UIListView.AddObject<CUIGuildRankingSlot_New>().SetData(guild, guild.m_nGuildUID == _chosen);
        }
        m_txtNoListGuildeMessage.Node.ActiveSelf = m_GuildRankData.Count == 0;
    }

    private void Search()
    {
        string text = m_SearchInputField.Value;
        if (!GuildNames.HasLength(text))
        {
            CMessageBox.Show(GuildNames.WrongLength);
        }
        else if (text != m_strSearch)
        {
            m_strSearch = text;
            Net.cs_guild_search_req(text);
        }
    }
}

/// <summary>A guild in the ranking.</summary>
internal sealed class CUIGuildRankingSlot_New : CUIBase
{
    [Widget] private UIButton m_SlotToggle = null!;
    [Widget] private Label m_RankingText = null!;
    [Widget] private Picture m_RankingImg = null!;
    [Widget] private Picture m_GuildMark = null!;
    [Widget] private Label m_GuildNameText = null!;
    [Widget] private Label m_GuildMasterText = null!;
    [Widget] private Label m_GuildMemberCountText = null!;
    [Widget] private Label m_GuildGrade = null!;
    [Widget] private Label m_GuildGreetingText = null!;
    [Widget] private Node m_SelectFX = null!;
    [Widget] private UIButton m_EnemyRegisterButton = null!;
    [Widget] private UIButton m_AllianceRegisterButton = null!;
    private CGuildRankData _guild = new();

    /// <summary>
    /// The highlight itself serves as the state, so this tells what the last SetData has shown.
    /// </summary>
    public bool Selected => m_SelectFX.ActiveSelf;

    private static CNetHandler Net => CNetHandler.s_Instance;
    private static CGuildMyData Mine => CNetData.s_Instance.m_GuildMyData;

    public uint Guild => _guild.m_nGuildUID;

    public void SetData(CGuildRankData guild, bool chosen)
    {
        _guild = guild;
        GuildPlace.Show((int)guild.m_nGuildRanking, m_RankingText, m_RankingImg);
        m_GuildMark.Sprite = CSpriteAtlas.GetGuildMarkSprite(guild.m_nGuildMark);
        m_GuildNameText.Text = guild.m_GuildName;
        m_GuildMasterText.Text = guild.m_GuildMasterName;
        m_GuildMemberCountText.Text = $"{guild.m_nCurMemberCount} / {CUIGuildListSlot_New.Room(guild)}";
        CUITextHelper.SetGuildLevel(m_GuildGrade, guild.m_nGuildLevel);
        m_GuildGreetingText.Text = StringHelper.OneLine(guild.m_GuildGreeting);
        OnSelectChanged(chosen);
    }

    /// <summary>Shows the buttons of the selected guild, but only to a guild master.</summary>
    private void OnSelectChanged(bool isOn)
    {
        m_SelectFX.ActiveSelf = isOn;
        // No buttons for the player's own guild, since it can be neither its ally nor its enemy.
        bool may = isOn && CNetData.s_Instance.IsGuildMaster() && _guild.m_nGuildUID != Mine.m_nGuildUID;
        m_EnemyRegisterButton.Node.ActiveSelf = m_AllianceRegisterButton.Node.ActiveSelf = may;
        // Greeting and buttons take turns: one is hidden whenever the other is shown.
        m_GuildGreetingText.Node.ActiveSelf = !may;
        m_EnemyRegisterButton.Node.GetBelow<Label>()!.Text = GetValue(Enmity().Caption);
        m_AllianceRegisterButton.Node.GetBelow<Label>()!.Text = GetValue(Alliance().Caption);
    }

    protected override void OnCreate()
    {
        m_SlotToggle.Clicked.Add(() => Node.GetAbove<CUIGuildRankingView_New>()!.Select(this));
        // Enmity and Alliance are worked out again at the click, so the action fits the relations
        // at that moment and not those at the last draw.
        m_EnemyRegisterButton.Clicked.Add(() => Enmity().Act());
        m_AllianceRegisterButton.Clicked.Add(() => Alliance().Act());
    }

    /// <summary>
    /// Gives caption and action together, so that the button can't promise one thing and do
    /// another.
    /// </summary>
    private (string Caption, Action Act) Enmity() => Mine.FindEnemyGuild((int)_guild.m_nGuildUID)
        ? ("Text_Guild_MakePeace", () => GuildRelations.ReleaseEnemy(_guild.m_nGuildUID, _guild.m_GuildName))
        : ("Text_EnemyGuildPopupTitle", DeclareHostile);

    private (string Caption, Action Act) Alliance()
    {
        (uint uid, string name) = (_guild.m_nGuildUID, _guild.m_GuildName);
        // An existing alliance comes first, then an open request. Null means that there is no
        // request with this guild, so one can be made; a received request can be accepted, any
        // other is withdrawn.
        return Mine.FindAllianceGuild((int)uid) ? ("Text_Guild_EndAlliance", () => GuildRelations.ReleaseAlly(uid, name))
            : Mine.ApplyGuildAlliance.Find(request => request.m_nGuildUID == uid)?.RequestType switch
            {
                null => ("Text_Guild_Taps_AlliancePopup", AskForAlliance),
                CGuildAllianceData.E_AllianceRequestType.Received => ("Text_BtnAccept", () => GuildRelations.Accept(uid, name)),
                _ => ("Text_Guild_JoinCancel", () => GuildRelations.Withdraw(uid, name)),
            };
    }

    private void DeclareHostile()
    {
        (int uid, string name) = ((int)_guild.m_nGuildUID, _guild.m_GuildName);
        // The first obstacle found is the one told: an alliance, an open request for one, or a
        // full list of enemies. These are text keys, so they still go through GetValue.
        string? refusal = Mine.FindAllianceGuild(uid) ? "Text_RegisgerEnemyGuildFail_AllianceGuild"
            : Mine.FindApplyGuildAlliance(_guild.m_nGuildUID) ? "msg_RegisgerEnemyGuildFail_AppyAllianceGuild"
            : Mine.IsMaxGuildEnemy() ? "msg_MoreRegisterFailEnemyGuild" : null;
        if (refusal != null)
        {
            CMessageBox.Show(GetValue(refusal));
        }
        else
        {
            // The question is answered later, when this slot may show another guild. The copies of
            // id and name keep the request on the guild that was asked about.
            GuildRelations.Confirm("Text_AskRegisgerEnemyGuild", name, () => Net.cs_guild_enemy_adddel_req(uid, delete: false, name));
        }
    }

    private void AskForAlliance()
    {
        (int uid, string name) = ((int)_guild.m_nGuildUID, _guild.m_GuildName);
        // The refusal is finished text here, unlike the keys in DeclareHostile, and is shown as it
        // is.
        if (GuildRelations.AllianceRefusal(name) is { } refusal)
        {
            CMessageBox.Show(refusal);
        }
        else
        {
            GuildRelations.Confirm("Text_AskApplyAllianceGuild", name, () => Net.cs_guild_alliance_askdel_req(uid, delete: false, name));
        }
    }
}

/// <summary>Shows the place of a guild: a medal for the first three, a number for the others.</summary>
internal static class GuildPlace
{
    public static void Show(int place, Label number, Picture medal)
    {
        // Whether a place has a medal is decided by GetRankImage alone: without a picture the
        // number is shown, such as 7. A place of 0 or less leaves both empty.
        Sprite? won = CGameUtility.GetRankImage(place);
        (medal.Node.ActiveSelf, medal.Sprite) = (won != null, won);
        number.Text = won != null || place <= 0 ? "" : place.ToString(CultureInfo.CurrentCulture);
    }
}
