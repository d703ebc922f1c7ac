/*
 * Shows player rankings next to a list of islets, with 0 standing for all islets together. Opening
 * the page, picking an entry and a change of the war's state all go through Choose, which stores
 * the choice and requests data only when it is missing or old. OnDraw then rebuilds everything
 * from the shared war data and the stored choice. What may be shown depends on the state: islet
 * rankings from the start of the fights, the overall one only after the end.
 */
using R3;
using static Tiv.CNetData;
using static Tiv.EOccupyWarState;

namespace Tiv;

/// <summary>The ranking of players, for all islets together or for one of them.</summary>
internal sealed class CUIOccupyViewMain : CUIOccupyView
{
    private const uint AllMaps = 0;

    [Widget] private CUIListView m_listMaps = null!;
    [Widget] private CUIScrollViewBaseUint m_scrollViewMemberRank = null!;
    [Widget] private Node m_goLocal = null!;
    [Widget] private CUIListView m_listWorldRank = null!;
    [Widget] private Node m_txtWaiting = null!;
    [Widget] private Node m_txtOngoing = null!;
    [Widget] private Node m_txtNotData = null!;
    private List<OccupyRank> _rows = [];
    /// <summary>
    /// Kept when the page closes, so opening it again returns to the same islet.
    /// </summary>
    private uint _map = AllMaps;

    public override void Open()
    {
        base.Open();
        Choose(_map);
    }

    /// <summary>Selects an islet before the page opens.</summary>
    public void OpenSlotLocalInfo(uint map)
    {
        // Only stores the choice, as the page may still be hidden; Open then passes it to Choose.
        // This must therefore be called before the page is opened.
        _map = map;
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        // An index outside the rows gives null, which the slot's OnUpdateViews ignores.
        m_scrollViewMemberRank.OnGetItem = at => _rows.ElementAtOrDefault(at);
        foreach (uint map in OccupyWarHelper.GetOccupyMapDatas().Select(static map => map.Index).Prepend(AllMaps))
        {
            m_listMaps.AddObject<CUIOccupyMainLocalMapSlot>().Initialize(map, Choose);
        }
        // Skip(1) drops the value that is delivered on subscribing, so only real changes of state
        // choose again and, if needed, request the rankings.
        War.m_eState.DistinctUntilChanged().Skip(1).Subscribe(_ => Choose(_map)).EndWith(this);
    }

    private void MarkChoice()
    {
        foreach (CUIOccupyMainLocalMapSlot slot in m_listMaps.List.Select(static row => row.Get<CUIOccupyMainLocalMapSlot>()!))
        {
            // Set through SetQuietly because the Changed handler of a slot leads back into Choose.
            slot.Mark(slot.MapIndex == _map);
        }
    }

    /// <summary>Selects an islet. Its ranking is only requested if it isn't known or is out of date.</summary>
    private void Choose(uint map)
    {
        // Stored before the check for visibility, so that a hidden page still remembers the choice
        // without sending a request.
        _map = map;
        if (!IsVisible)
        {
            return;
        }
        bool over = War.m_eState.Value == STATE_WAR_END;
        // The overall ranking is requested only after the war and only while its list is empty. An
        // islet's ranking changes during the fights, so it is requested during and after them,
        // whenever its refresh time is over.
        bool asks = map == AllMaps
            ? over && War.m_listAllMemberRank.Count == 0
            : (over || War.m_eState.Value == STATE_WAR_STARTED) && War.MemberRanks(map).IsRefreshTimeOver;
        if (asks)
        {
            Net.AskAndWait(map == AllMaps ? Net.cs_occupy_war_situation_manager_member_rank_req : () => Net.AskOccupyRankings(map));
        }
    }

    /// <summary>Shows the ranking. The one for all islets stays hidden until the war is over.</summary>
    protected override void OnDraw()
    {
        MarkChoice();
        (bool all, bool fought) = (_map == AllMaps, War.m_eState.Value == STATE_WAR_STARTED);
        bool open = War.m_eState.Value == STATE_WAR_END || (fought && !all);
        // A closed ranking gives an empty list even if older entries are still stored.
        _rows = !open ? [] : OccupyRank.List(all ? War.m_listAllMemberRank : War.MemberRanks(_map));
        m_scrollViewMemberRank.SetListItems(_rows.Count);
        m_goLocal.ActiveSelf = !all && _rows.Count > 0;
        m_listWorldRank.ReleaseAllObject();
        foreach ((int team, stOccupyTeam side) in OccupyWarHelper.BestFirst(all ? [] : War.WorldRanks(_map)))
        {
            // The new slot is added before the arguments are evaluated, so ListCount already
            // includes it and the first world gets rank 1. Worlds with equal scores get successive
            // ranks here.
            m_listWorldRank.AddObject<CUIOccupyWorldSlot>().SetSlot(side, m_listWorldRank.ListCount, team);
        }
        m_txtWaiting.ActiveSelf = War.m_eState.Value is STATE_WAR_REQUEST or STATE_WAR_READY;
        m_txtOngoing.ActiveSelf = fought && all;
        // Only shown if a ranking may be seen but has no players; before that, one of the other
        // two texts explains the wait.
        m_txtNotData.ActiveSelf = open && _rows.Count == 0;
    }
}

/// <summary>An islet in the list, or the entry for all of them.</summary>
internal sealed class CUIOccupyMainLocalMapSlot : CUIBase
{
    [Widget] private UIToggle m_tg = null!;
    [Widget] private Label m_txtMapName = null!;

    public uint MapIndex { get; private set; }

    public void Initialize(uint map, Action<uint> choose)
    {
        MapIndex = map;
        m_txtMapName.Text = CGameTable.MapData.TryGet(map, out var row) ? row.Name : CLocalization.GetValue("Text_All");
        m_tg.Changed.Add(on =>
        {
            // Switching from one entry to another also turns the old toggle off; that change must
            // not choose the old islet again.
            if (on)
            {
                choose(MapIndex);
            }
        });
    }

    public void Mark(bool chosen) => m_tg.SetQuietly(chosen);
}

/// <summary>A world that fights for an islet. Its name is hidden until the war is over.</summary>
internal sealed class CUIOccupyWorldSlot : CUIBase
{
    [Widget] private Label m_txtRank = null!;
    [Widget] private Label m_txtWorld = null!;
    [Widget] private Picture m_imgTeam = null!;
    [Widget] private Label m_txtScore = null!;
    [Widget] private Node m_goSelectFx = null!;

    public void SetSlot(stOccupyTeam side, int rank, int team)
    {
        bool over = CNetData.s_Instance.OccupyWar.m_eState.Value == STATE_WAR_END;
        m_imgTeam.Sprite = OccupyWarHelper.GetOccupyTeamSprite(team);
        // During the war a world is known only by its team icon; afterwards the name takes the
        // icon's place.
        m_imgTeam.Node.ActiveSelf = !over;
        m_txtWorld.Text = over ? CGameTable.LocalWorldName.GetValue(side.m_nWorldID) : "";
        m_txtRank.Text = StringHelper.GroupSeparator(rank);
        m_txtScore.Text = StringHelper.GroupSeparator(side.m_lScore);
        m_goSelectFx.ActiveSelf = OccupyWarHelper.IsMyWorld(side.m_nWorldID);
    }
}
