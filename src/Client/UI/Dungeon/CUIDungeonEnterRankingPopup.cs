/*
 * Shows the colosseum's ranking above the entry question and sends the request to go in. Open asks
 * the server for the ranking and keeps the watched request in _asked. OnDraw reads that request to
 * choose between the list and the cover, then fills the slots from Data.m_listColosseumRank. The
 * first slot looks up the player's own entry, the others look up the place that equals their
 * index.
 */
namespace Tiv;

/// <summary>The colosseum: its best players, and the way in.</summary>
internal sealed class CUIDungeonEnterRankingPopup : CUIDungeonEnterRewardPopup
{
    [Widget] private Node m_goContentParent = null!;
    [Widget] private Node m_goNorankingCover = null!;

    /// <summary>The first slot shows the player's own place.</summary>
    [Widget] private List<CUIDungeonRankingSlot> m_listRankingSlot = [];

    /// <summary>
    /// The ranking request of the last visible opening. Null counts as answered in OnDraw, so the
    /// content is hidden only while a request is under way.
    /// </summary>
    private OpenRequest? _asked;

    public override void Open(uint map, string whyLocked)
    {
        base.Open(map, whyLocked);
        // The base returns without opening if the map lacks a row in one of the dungeon tables, so
        // the ranking is asked for only once the popup really shows.
        if (IsVisible)
        {
            _asked = Net.Watch(Net.cs_colosseum_rank_get_req);
            _asked?.Cover();
        }
    }

    protected override void Enter() => Net.cs_zone_colosseum_warp_cost_req(m_nWarpIndex);

    protected override void OnDraw()
    {
        base.OnDraw();
        bool told = _asked is not { IsUnderWay: true };
        m_goContentParent.ActiveSelf = told;
        m_goNorankingCover.ActiveSelf = told && Data.m_listColosseumRank.Count == 0;
        // A player who is not in the list gets an entry built from local data. It sets no rank,
        // and SetSlot writes "-" for a rank that isn't above zero.
        CNetData.CColosseumRank? own = Data.m_listColosseumRank.Find(static rank => rank.m_nPlayerUID == Data.MyPlayerID);
        m_listRankingSlot[0].SetSlot(own ?? new CNetData.CColosseumRank
        {
            m_nPlayerUID = Data.MyPlayerID,
            m_strPlayerName = Data.m_MyPlayer.m_strPlayerName,
            m_nGuildUID = Mine.m_nGuildUID,
            m_strGuildName = Mine.m_GuildName,
            m_shGuildMark = (short)Mine.m_nGuildMark,
            m_nClass = (int)Data.GetMyPlayerClass(),
        });
        // The index is also the place: slot 3 takes the entry whose m_nRank is 3. If there is
        // none, Find gives null and the slot is emptied.
        for (int place = 1; place < m_listRankingSlot.Count; place++)
        {
            m_listRankingSlot[place].SetSlot(Data.m_listColosseumRank.Find(rank => rank.m_nRank == place));
        }
    }
}

/// <summary>One place in the ranking.</summary>
internal sealed class CUIDungeonRankingSlot : CUIBase
{
    [Widget] private Label m_txtRanking = null!;
    [Widget] private Label m_txtName = null!;
    [Widget] private Label m_txtGuildName = null!;
    [Widget] private Label m_txtScore = null!;
    [Widget] private Picture m_imgGuildMark = null!;
    [Widget] private CUIRankingBuffSlot m_BuffSlot = null!;

    /// <summary>Null shows an empty place.</summary>
    public void SetSlot(CNetData.CColosseumRank? rank)
    {
        // Three cases: a rank above zero is shown as a number, an entry without a rank as "-", and
        // null as an empty text.
        m_txtRanking.Text = rank is { m_nRank: > 0 } ? StringHelper.GroupSeparator(rank.m_nRank) : rank == null ? "" : "-";
        m_txtName.Text = rank?.m_strPlayerName ?? "";
        m_txtScore.Text = rank == null ? "" : StringHelper.GroupSeparator(Math.Max(0, rank.m_nScore));
        bool guild = rank is { m_nGuildUID: not 0 };
        m_txtGuildName.Text = guild ? rank!.m_strGuildName : "";
        m_imgGuildMark.Node.ActiveSelf = guild;
        m_imgGuildMark.Sprite = guild ? CSpriteAtlas.GetGuildMarkSprite(rank!.m_shGuildMark) : null;
        m_BuffSlot.ACTIVE = rank != null;
        m_BuffSlot.ShowRank(RankingType.RANK_COLOSSED, rank?.m_nRank ?? 0, (EPlayerClass)(rank?.m_nClass ?? 0));
    }
}
