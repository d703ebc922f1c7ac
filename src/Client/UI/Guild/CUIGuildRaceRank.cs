/*
 * Shows the current ranking of the guild race, with a popup for the previous race and one that
 * explains the places. OnDraw rebuilds the whole view from the lists in CNetData, while OnFrame
 * watches the time of the next ranking and asks the server for it. Both the current and the
 * previous list use CUIGuildRaceRankSlot for their rows.
 */
using static Tiv.CLocalization;
using static Tiv.CNetData;

namespace Tiv;

/// <summary>The ranking of the guilds in the race. The player's own guild stands on top, and again in its place.</summary>
internal sealed class CUIGuildRaceRank : GuildView
{
    [Widget] private Node m_TrophyImg = null!;
    [Widget] private Picture m_tierIcon = null!;
    [Widget] private Label m_tierName = null!;
    [Widget] private Label m_guildName = null!;
    [Widget] private Label m_NoListMsg = null!;
    [Widget] private CUIListView m_scrollViewGrid = null!;
    [Widget] private Label m_txtRemainingTime = null!;
    [Widget] private UIButton m_btnRankCriteria = null!;
    [Widget] private UIButton m_btnLastRank = null!;
    [Widget] private CUIGuildRaceRankPopup m_RankPopup = null!;
    [Widget] private CUIGuildRacePreRankPopup m_PreRankPopup = null!;
    /// <summary>
    /// The due time for which a ranking was last requested, not the moment of the request. OnFrame
    /// uses it to avoid asking twice.
    /// </summary>
    private long _askedAt;

    protected override IEnumerable<CUIPopup> Popups => [m_RankPopup, m_PreRankPopup];

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnRankCriteria.Clicked.Add(m_RankPopup.Open);
        m_btnLastRank.Clicked.Add(m_PreRankPopup.Open);
    }

    protected override void OnDraw()
    {
        int last = Data.m_GuildRaceInfo.nLastRanking;
        // A last ranking of 0 means that the guild has no tier. The default row then has no image
        // name, hence the fallback to an empty string below.
        CGameTable.SGuildRaceTier tier = last == 0 ? default : CGameTable.GuildRaceTier.GetTierInfo(last);
        m_TrophyImg.ActiveSelf = last != 0;
        m_tierIcon.Sprite = CSpriteAtlas.GetIconSprite(tier.Tier_Img ?? "");
        m_tierName.Text = last == 0 ? GetValue("GuildRace_NoTier") : $"{GetValue(tier.Tier_Text)} {tier.Tier_Roman}";
        m_guildName.Text = Mine.m_GuildName;
        List<CGuildRaceRankInfo> guilds = Data.m_GuildRaceRankList.m_listGuildRaceRank;
        m_NoListMsg.Node.ActiveSelf = guilds.Count == 0;
        m_scrollViewGrid.ReleaseAllObject();
        // The row on top needs both a guild and its entry in the race; without them the list
        // starts with the first ranked guild.
        if (Data.IsGuild() && Data.IsGuildRaceApply())
        {
            // If the ranking does not contain the player's guild, a row is made up from its own
            // data. It sets no m_nRanking, as no place is known.
            CGuildRaceRankInfo own = Data.m_GuildRaceRankList.GetGuildRaceRankInfo(Mine.m_nGuildUID) ?? new CGuildRaceRankInfo
            {
                m_nGuildUID = Mine.m_nGuildUID,
                m_Name = Mine.m_GuildName,
                m_lPoint = CUIGuildRaceHelper.GetMyGuilRacePoint(),
                m_shMark = Mine.m_nGuildMark,
            };
            m_scrollViewGrid.AddObject<CUIGuildRaceRankSlot>().Show(own, mine: true);
        }
        guilds.ForEach(guild => m_scrollViewGrid.AddObject<CUIGuildRaceRankSlot>().Show(guild, mine: false));
        // Shows whole minutes, but at least 1: 150 seconds left give 2, and 30 seconds give 1
        // instead of 0. A time of 0 means that none is set, and the label stays empty.
        m_txtRemainingTime.Text = Next == 0
            ? ""
            : Format("GuildRace_Main_Time_RankEnd", Math.Max(1, (Next - GameTimer.GetServerTime()) / 60));
    }

    private static long Next => Data.m_GuildRaceRankList.lNextRankingTime;

    /// <summary>Requests a new ranking as soon as it is due.</summary>
    protected override void OnFrame()
    {
        // Runs again and again while the view is up, so it sends one request per due time. With
        // 1000 due, it asks at 1001 and stores 1000, then stays quiet until the list brings
        // another time, such as 1600.
        if (Next is not 0 and var next && next < GameTimer.GetServerTime() && _askedAt != next)
        {
            _askedAt = next;
            Net.cs_guild_race_guild_cur_ranking_req();
        }
    }
}

internal sealed class CUIGuildRaceRankSlot : CUIBase
{
    [Widget] private Node m_MyGuildImg = null!;
    [Widget] private Label m_RankText = null!;
    [Widget] private Picture m_RankingImg = null!;
    [Widget] private Picture m_GuildMark = null!;
    [Widget] private Label m_GuildNameText = null!;
    [Widget] private Label m_GuildScore = null!;

    /// <summary>
    /// The mine flag switches the highlight and nothing else; the caller decides which row is the
    /// player's own.
    /// </summary>
    public void Show(CGuildRaceRankInfo guild, bool mine)
    {
        m_MyGuildImg.ActiveSelf = mine;
        GuildPlace.Show(guild.m_nRanking, m_RankText, m_RankingImg);
        m_GuildMark.Sprite = CSpriteAtlas.GetGuildMarkSprite(guild.m_shMark);
        m_GuildNameText.Text = guild.m_Name;
        m_GuildScore.Text = StringHelper.GroupSeparatorForMillion(guild.m_lPoint);
    }
}

/// <summary>Explains the places and tiers.</summary>
internal sealed class CUIGuildRaceRankPopup : InnerPopup;

/// <summary>The ranking of the last race.</summary>
internal sealed class CUIGuildRacePreRankPopup : InnerPopup
{
    [Widget] private CUIListView m_scrollViewGrid = null!;
    [Widget] private Label m_objNoList = null!;

    /// <summary>
    /// Rebuilds the list from the previous ranking and highlights no row, not even that of the
    /// player's guild.
    /// </summary>
    protected override void OnDraw()
    {
        List<CGuildRaceRankInfo> guilds = Data.m_GuildRacePrevRankList.m_listGuildRaceRank;
        m_scrollViewGrid.ReleaseAllObject();
        guilds.ForEach(guild => m_scrollViewGrid.AddObject<CUIGuildRaceRankSlot>().Show(guild, mine: false));
        m_objNoList.Node.ActiveSelf = guilds.Count == 0;
    }
}
