/*
 * Draws guild-held places in four views and keeps their data fresh. CUIDomainMap chooses the view
 * and sends the requests; the markers don't receive answers from it, but read their own records
 * from CNetData in OnDraw, by m_nIndex. DomainMapMarker holds the widgets and the shared display
 * steps, while its two subclasses say which places are known and translate domain or siege records
 * into calls of ShowHolder, ShowTax and ShowBidding. SetIndex gives each marker its name and
 * picture once, and SetState switches its parts with the view.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>The map of all castles and domains: who holds them, what they earn, and who bids for them.</summary>
internal sealed class CUIDomainMap : CUIGroupView
{
    private const float AsksEvery = 5;

    /// <summary>One button for each view, in the order of <see cref="EDomainMapState"/>.</summary>
    [Widget] private List<UIToggle> m_tgStateMenu = [];
    [Widget] private Node m_goPlaces = null!;
    [Widget] private Node m_goWorldmapIconParent = null!;
    [Widget] private Node m_goTaxNotice = null!;

    /// <summary>Limits how often the state is requested. The server doesn't announce when bids open or close, or what others do.</summary>
    private readonly Pause _asks = new(AsksEvery);

    /// <summary>
    /// UIInitial casts a toggle's position to this type, so position 2 means DMS_TaxInfo.
    /// Reordering the values or the toggles alone would connect buttons to the wrong views.
    /// </summary>
    public enum EDomainMapState
    {
        DMS_ForceArea, DMS_MapIcons, DMS_TaxInfo, DMS_BiddingInfo,
    }

    private static CNetHandler Net => CNetHandler.s_Instance;
    private static CNetData Data => CNetData.s_Instance;

    public override void Open()
    {
        base.Open();
        m_tgStateMenu[0].On = true;
        // Set directly too, so that the view doesn't depend on the toggle reporting a change when
        // it was already on.
        SetDomainMapState(EDomainMapState.DMS_ForceArea);
        Ask();
    }

    protected override void OnFrame()
    {
        if (!_asks.Runs)
        {
            Ask();
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        for (int at = 0; at < m_tgStateMenu.Count; at++)
        {
            // A local of its own for each pass. If the handlers captured the loop variable, they
            // would all see its final value, which is past the last toggle.
            var state = (EDomainMapState)at;
            m_tgStateMenu[at].Changed.Add(on =>
            {
                // The toggle that goes off reports a change as well; only the one that goes on may
                // choose the view.
                if (on)
                {
                    SetDomainMapState(state);
                }
            });
        }
        Markers.ForEach(static marker => marker.SetIndex());
        m_goWorldmapIconParent.GetBelow<CUICountry>()!.Show(
            static region => CUIManager.s_Instance.OpenWindow<CUIMap>()?.ShowRegion(region, 0), static _ => true);
        this.Hear(Net.DomainsTold, news =>
        {
            // The castles are requested here and not in Ask: they follow when the WorldMap news
            // arrives, and only while the map is visible.
            if (news == CNetHandler.EDomainNews.WorldMap && IsVisible)
            {
                Net.cs_siegewarfare_worldmap_info_req(Data.MyPlayerID);
            }
        });
    }

    private List<DomainMapMarker> Markers => m_goPlaces.AllBelow<DomainMapMarker>();

    private void Ask()
    {
        // Restarts the pause on each request, so the one sent by Open also postpones the next one
        // from OnFrame.
        _asks.Begin();
        Net.cs_domain_worldmap_info_req();
    }

    private void SetDomainMapState(EDomainMapState state)
    {
        // The region icons and the places exclude each other. Markers still receive the state
        // while hidden, and DMS_MapIcons switches off all three of their optional parts.
        m_goWorldmapIconParent.ActiveSelf = state == EDomainMapState.DMS_MapIcons;
        m_goPlaces.ActiveSelf = state != EDomainMapState.DMS_MapIcons;
        m_goTaxNotice.ActiveSelf = state == EDomainMapState.DMS_TaxInfo;
        Markers.ForEach(marker => marker.SetState(state));
    }
}

/// <summary>A place on the map that guilds can hold. Only its name is shown until the server has sent its state.</summary>
internal abstract class DomainMapMarker : CUIBase
{
    /// <summary>
    /// Map number of the place. It is the key for MapData, for the subclass's own table and, cast
    /// to int, for the records in CNetData.
    /// </summary>
    [Authored] protected uint m_nIndex = 0;
    [Widget] private TexturePicture m_imgMap = null!;
    [Widget] private Label m_txtName = null!;
    [Widget] private Picture m_imgOwnGuildMark = null!;
    [Widget] private Label m_txtOwnGuildName = null!;
    [Widget] private Node m_goInfoTax = null!;
    [Widget] private Label m_txtTaxDia = null!;
    [Widget] private Label m_txtTaxGold = null!;
    [Widget] private Node m_goInfoBidding = null!;
    [Widget] private Label m_txtBiddingState = null!;
    [Widget] private Label m_txtBiddingGold = null!;
    [Widget] private Label m_txtBidGuildCount = null!;

    protected static CNetData Data => CNetData.s_Instance;

    /// <summary>Whether the table contains this place. Otherwise it stays hidden.</summary>
    protected abstract bool IsKnown { get; }

    public void SetIndex()
    {
        // Preset because IsKnown may be false and skip the lookup. The name is then null and
        // becomes an empty text below.
        CGameTable.SMapData map = default;
        ACTIVE = IsKnown && CGameTable.MapData.TryGet(m_nIndex, out map);
        m_txtName.Text = map.Name ?? "";
        m_imgMap.Texture = MapChart.Picture(map.MinimapName);
    }

    public void SetState(CUIDomainMap.EDomainMapState state)
    {
        // Only the guild's name belongs to this view; its mark is left to ShowHolder and can
        // appear in the others too.
        m_txtOwnGuildName.Node.ActiveSelf = state == CUIDomainMap.EDomainMapState.DMS_ForceArea;
        m_goInfoTax.ActiveSelf = state == CUIDomainMap.EDomainMapState.DMS_TaxInfo;
        m_goInfoBidding.ActiveSelf = state == CUIDomainMap.EDomainMapState.DMS_BiddingInfo;
    }

    protected void ShowHolder(int mark, string name)
    {
        // Mark and name are judged separately: mark 0 hides the picture, and an empty name shows
        // the text for an unheld place.
        m_imgOwnGuildMark.Node.ActiveSelf = mark != 0;
        m_imgOwnGuildMark.Sprite = CSpriteAtlas.GetGuildMarkSprite((short)mark);
        m_txtOwnGuildName.Text = name.Length > 0 ? name : GetValue("Text_HeldByNobody");
    }

    protected void ShowTax(long gold, long diamonds)
    {
        m_txtTaxGold.Text = StringHelper.GroupSeparatorForMillion(gold);
        m_txtTaxDia.Text = StringHelper.GroupSeparatorForDomain(diamonds);
    }

    protected void ShowBidding(string state, long gold, int guilds)
    {
        m_txtBiddingState.Text = GetValue(state);
        // A sum of 0 counts as no bid and shows a text instead of a number.
        m_txtBiddingGold.Text = gold == 0 ? GetValue("Text_HaveNotBid") : StringHelper.GroupSeparatorForMillion(gold);
        m_txtBidGuildCount.Text = Format("Text_DomainGuildBidCount", guilds);
    }
}

internal sealed class CUIDomainMapSlot : DomainMapMarker
{
    /// <summary>
    /// Indexed by m_nStatus, so the order matters: 0 is not bidding, 3 is a war being fought.
    /// </summary>
    private static readonly string[] s_states = ["Text_NotBidding", "Text_Bidding", "Text_DomainWar_Waiting", "Text_DomainWar_Playing"];

    protected override bool IsKnown => CGameTable.m_mapDataDomain.IsKey(m_nIndex);

    protected override void OnDraw()
    {
        // A blank record takes the place of a missing one, so the steps below need no null checks.
        CNetData.CDomainMapInfo info = Data.dicDomainMapInfo.GetValueOrDefault((int)m_nIndex) ?? new CNetData.CDomainMapInfo();
        ShowHolder(info.m_nOwnerGuildMark, info.m_strOwnerGuildName);
        bool held = info.m_nOwnerGuildUID != 0;
        // A held place shows last week's tax, an unheld one this week's. With 900 last week and
        // 200 this week, an owner gives 900 and owner UID 0 gives 200.
        ShowTax(held ? info.m_lLastWeekTaxGold : info.m_lThisWeekTaxGold, held ? info.m_lLastWeekTaxCash : info.m_lThisWeekTaxCash);
        bool open = ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_DOMAIN_TAX)
            && ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_DOMAIN_SCHEDULE);
        // Status 2 shows Text_DomainWar_Waiting while both features are on. A status outside 0 to
        // 3, or a feature that is off, falls back to Text_NotBidding.
        ShowBidding(open ? s_states.ElementAtOrDefault(info.m_nStatus) ?? s_states[0] : s_states[0], info.m_lBidGold, info.m_nCnt);
    }
}

internal sealed class CUISiegeMapSlot : DomainMapMarker
{
    private static readonly string[] s_states = ["Text_NotBidding", "Text_Bidding", "Text_SiegeWar_Waiting", "Text_SiegeWar_Playing"];

    /// <summary>
    /// A row in the table isn't enough; it must also have Siege_Tax set.
    /// </summary>
    protected override bool IsKnown => CGameTable.MapDataBattle.TryGet(m_nIndex, out var row) && row.Siege_Tax;

    protected override void OnDraw()
    {
        CNetData.CSiegeMapInfo info = Data.dicSiegeMapInfo.GetValueOrDefault((int)m_nIndex) ?? new CNetData.CSiegeMapInfo();
        ShowHolder(info.m_nOwnerGuildMark, info.m_strOwnerGuildName);
        bool held = info.m_nOwnerGuildUID != 0;
        ShowTax(held ? info.m_lLastWeekTaxGold : info.m_lThisWeekTaxGold, held ? info.m_lLastWeekTaxCash : info.m_lThisWeekTaxCash);
        // Unlike domains, castles also need a nonzero nWarProcess. That field only opens the
        // state; the text itself is chosen by nProcess.
        bool open = info.nWarProcess != 0
            && ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_SIEGE_TAX)
            && ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_SIEGE_SCHEDULE);
        string state = open ? s_states.ElementAtOrDefault(info.nProcess) ?? s_states[0] : s_states[0];
        ShowBidding(state, info.m_lBidGold, info.nCurrentGuildBidCnt);
    }
}
