/*
 * Draws the world map page, which serves both the normal world and the islets; GroupViewID decides
 * which. Open shows the matching half and resets the zoom. OnDraw takes the numbered journeys from
 * MapWarps, applies the filters, fills the list, and hands each region its tap handler and shading
 * through CUICountry. Tapping a region or journey does not start travelling: it asks the CUIMap
 * above this node to show the region. Zoom changes go through SetWorldMapZoom, which resizes the
 * map and scrolls to the player.
 */
namespace Tiv;

/// <summary>The map of the world with all regions, and a list of all journeys. The islets have a page of their own.</summary>
internal sealed class CUIWorldMap : CUIGroupView
{
    /// <summary>Zoom levels of the map.</summary>
    private static readonly float[] s_zooms = [1, 1.2f, 2];

    /// <summary>The kinds of places that can be filtered.</summary>
    private static readonly EWorldMapType[] s_filters = [EWorldMapType.WT_TOWN, EWorldMapType.WT_FIELD, EWorldMapType.WT_DUNGEON];

    [Widget] private CUIListView m_scrollView = null!;
    [Widget] private Node m_NoWays = null!;
    [Widget] private ScrollArea m_worldMapScrollView = null!;
    [Widget] private Node m_Regions = null!;
    [Widget] private Node m_Islets = null!;
    [Widget] private Node m_Zoom = null!;
    [Widget] private UIButton m_btnIslets = null!;
    [Widget] private UIButton m_btnWorld = null!;
    [Widget] private UIButton m_btnOccupyWar = null!;
    [Widget] private List<Picture> m_listZoomMark = [];
    [Widget] private UIButton m_btnZoomIn = null!;
    [Widget] private UIButton m_btnZoomOut = null!;
    [Widget] private UIButton m_btnGoMyPosition = null!;
    /// <summary>
    /// Must have the same order as s_filters and at least as many entries, because OnDraw finds the
    /// toggle by the position of the type in that array.
    /// </summary>
    [Widget] private List<UIToggle> worldMapFilters = [];

    private int m_nZoomLevel;
    /// <summary>
    /// Size of the view at the last layout of the map. OnLateFrame compares it with the current
    /// size to notice a resized window.
    /// </summary>
    private Vector2 _room;

    private EWorldMapKind Kind => GroupViewID == (int)CUIMap.ETap.CrossWorld ? EWorldMapKind.Islets : EWorldMapKind.Normal;
    private CUIMap Window => Node.GetAbove<CUIMap>()!;

    public override void Open()
    {
        base.Open();
        // OnDraw reads m_Regions.ActiveSelf to choose which half to fill, so this must be set
        // before drawing.
        m_Regions.ActiveSelf = m_Zoom.ActiveSelf = Kind == EWorldMapKind.Normal;
        m_Islets.ActiveSelf = Kind == EWorldMapKind.Islets;
        SetWorldMapZoom(0);
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        // The level is not checked here. SetWorldMapZoom switches the zoom buttons off at the
        // ends, which keeps the level between 0 and 2.
        m_btnZoomIn.Clicked.Add(() => SetWorldMapZoom(m_nZoomLevel + 1));
        m_btnZoomOut.Clicked.Add(OnZoomOut);
        m_btnGoMyPosition.Clicked.Add(GoToMyPosition);
        m_btnIslets.Clicked.Add(() => Window.OpenView((int)CUIMap.ETap.CrossWorld));
        m_btnWorld.Clicked.Add(() => Window.OpenView((int)CUIMap.ETap.WorldMap));
        m_btnOccupyWar.Clicked.Add(static () =>
        {
            if (ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_OCCUPY_WAR, showMsg: true))
            {
                CUIOccupyWindow.Open(CUIOccupyWindow.ETab.SITUATION);
            }
        });
    }

    /// <summary>Adapts the map if the size of the window changes.</summary>
    protected override void OnLateFrame()
    {
        if (m_worldMapScrollView.View.Size != _room)
        {
            // Repeats the current level to fit the new size. It also stores that size in _room, so
            // the work isn't repeated on the next frame.
            SetWorldMapZoom(m_nZoomLevel);
        }
    }

    /// <summary>
    /// Applies a level to the buttons, marks, map and regions. The level must be a valid index of
    /// s_zooms, as it is used without a check.
    /// </summary>
    private void SetWorldMapZoom(int level)
    {
        m_nZoomLevel = level;
        m_btnZoomIn.Interactable = level < s_zooms.Length - 1;
        m_btnZoomOut.Interactable = level > 0;
        for (int mark = 0; mark < m_listZoomMark.Count; mark++)
        {
            m_listZoomMark[mark].Sprite = Sprites.Get(mark == level ? "dot.on" : "dot");
        }
        UIBox world = m_Regions.Get<UIBox>()!;
        world.LayoutNow();
        _room = m_worldMapScrollView.View.Size;
        // The map is sized relative to the view: a view of 1000 by 600 gives 1200 by 720 at level
        // 1, and 2000 by 1200 at level 2.
        Vector2 size = _room * s_zooms[level];
        (world.Wide, world.High) = (Length.Of(size.X), Length.Of(size.Y));
        foreach (CUIWorldMapRegion region in m_Regions.AllBelow<CUIWorldMapRegion>())
        {
            region.SetSize(s_zooms[level]);
        }
        // Comes last, because the scroll position depends on the new size of the map.
        ShowMyPosition();
    }

    /// <summary>Zooms out, and reports the tap to the server as a sign that a person is playing.</summary>
    private void OnZoomOut()
    {
        Vector2 finger = Input.Pointer;
        CNetHandler.s_Instance.cs_player_macro_check_req(CActorMyPlayer.MyUID, 1, (int)finger.X, (int)finger.Y);
        SetWorldMapZoom(m_nZoomLevel - 1);
    }

    private void GoToMyPosition()
    {
        // If the player is on an islet, the other page has to be opened; scrolling this one could
        // not show the place.
        if (m_Islets.AllBelow<CUIWorldMapRegion>().Exists(static region => region.IsMine))
        {
            Window.OpenView((int)CUIMap.ETap.CrossWorld);
        }
        else
        {
            ShowMyPosition();
        }
    }

    private void ShowMyPosition()
    {
        UIBox content = m_worldMapScrollView.Content;
        // The size may have been changed just before by SetWorldMapZoom, so the layout is renewed
        // before it is measured.
        content.LayoutNow();
        // The part of the content that does not fit into the view, and thus the distance that can
        // be scrolled.
        Vector2 hidden = content.Size - m_worldMapScrollView.View.Size;
        // At level 0 the map is as large as the view, so there is nothing to scroll. The position
        // also stays if no region on this map is the player's.
        if (m_nZoomLevel > 0
            && m_Regions.AllBelow<CUIWorldMapRegion>().Find(static region => region.IsMine) is { } mine
            && content.ToLocal(mine.Node.Get<UIBox>()!.ScreenMiddle, out Vector2 middle))
        {
            // The corner of the view that would put the region in its middle, with Y turned to
            // count downwards. In a view 1000 wide, a region at 1200 gives a corner at 700.
            Vector2 corner = new Vector2(middle.X, -middle.Y) - m_worldMapScrollView.View.Size / 2;
            // Turns the corner into shares from 0 to 1, where a vertical 1 is the top. With 1000
            // hidden, a corner at 700 gives 0.7; a corner at -200 is clamped to 0, so a region
            // near the edge is not centred.
            m_worldMapScrollView.Place = new Vector2(Math.Clamp(corner.X / hidden.X, 0, 1), 1 - Math.Clamp(corner.Y / hidden.Y, 0, 1));
        }
    }

    protected override void OnDraw()
    {
        // Types that are not in s_filters give -1 and are shown whatever the toggles say.
        bool Shown(EWorldMapType type) => Array.IndexOf(s_filters, type) is var filter && (filter < 0 || worldMapFilters[filter].On);
        // The unfiltered list gives the journeys their numbers, so filtering leaves gaps instead
        // of renumbering. It is also needed for the shading below: a region turns pale only if it
        // has journeys and the filters hide them all. One without any journeys stays bright.
        List<CGameTable.SWarpData> all = MapWarps.All(Kind);
        List<CGameTable.SWarpData> ways = all.FindAll(way => Shown(way.WorldMapType));
        m_scrollView.ReleaseAllObject();
        m_NoWays.ActiveSelf = ways.Count == 0;
        ways.ForEach(way => m_scrollView.AddObject<CUIWorldMapLocalSlot>().Show(way, Travel));
        (m_Regions.ActiveSelf ? m_Regions : m_Islets).GetBelow<CUICountry>()!.Show(region => Window.ShowRegion(region, 0),
            region => ways.Exists(way => way.MapID == region.MapID) || !all.Exists(way => way.MapID == region.MapID));
    }

    /// <summary>
    /// Opens the region with this journey selected, whereas a tap on a region itself passes 0 for
    /// no selection. Journeys without a known region do nothing.
    /// </summary>
    private void Travel(CGameTable.SWarpData way)
    {
        if (CGameTable.WorldMapData.IsKey(way.WorldMapListIndex))
        {
            Window.ShowRegion(CGameTable.WorldMapData.GetValue(way.WorldMapListIndex), way.Index);
        }
    }
}

/// <summary>A part of the world seen from above, with its regions.</summary>
internal sealed class CUICountry : CUIBase
{
    [Authored] private string m_strPicture = "";
    [Widget] private TexturePicture m_imgWorld = null!;

    /// <param name="shown">Decides which regions are highlighted; the others are pale.</param>
    public void Show(Action<CGameTable.SWorldMapData> enter, Predicate<CGameTable.SWorldMapData> shown)
    {
        m_imgWorld.Texture = Scenes.Assets?.Get<Texture>($"UITexture/{m_strPicture}");
        Node.AllBelow<CUIWorldMapRegion>().ForEach(region => region.Show(enter, shown(region.Region)));
    }
}

/// <summary>A region on the map of the world.</summary>
internal sealed class CUIWorldMapRegion : CUIBase
{
    private const float Pale = .35f;

    /// <summary>
    /// Key of the region in WorldMapData. Region looks the row up on each read, so the key must
    /// exist there.
    /// </summary>
    [Authored] private uint m_nIndex = 0;
    [Widget] private UIButton m_btnEnter = null!;
    [Widget] private Label m_txtName = null!;
    [Widget] private Label m_txtLevel = null!;
    [Widget] private Node m_goMyplayer = null!;
    [Widget] private Node m_goPicture = null!;

    /// <summary>Effect on an islet while there is a war for it.</summary>
    [Widget] private Node occupyWarEffects = null!;
    private Action<CGameTable.SWorldMapData>? _enter;
    /// <summary>
    /// Width of the picture at scale 1; 0 until SetSize has run once.
    /// </summary>
    private float _size;

    public bool IsMine => Region.MapID == CNetHandler.s_Instance.MapID;
    public CGameTable.SWorldMapData Region => CGameTable.WorldMapData.GetValue(m_nIndex);

    public void Show(Action<CGameTable.SWorldMapData> enter, bool shown)
    {
        _enter = enter;
        NAME = $"Region{m_nIndex}";
        m_txtName.Text = Region.Name;
        int opens = (int)CGameTable.MapData.GetValue(Region.MapID).Level_Min; // some maps can be entered long before they are recommended
        // The opening level is named only if it is above 1 and below the recommended one. Levels
        // 20 and 35 show both; 1 and 35, or 40 and 35, show just the recommended 35.
        m_txtLevel.Text = opens > 1 && opens < Region.RecommendLevel
            ? CLocalization.Format("Text_WorldMap_Opens", opens, Region.RecommendLevel)
            : CLocalization.Format("Text_WorldMap_Level", Region.RecommendLevel);
        m_goMyplayer.ActiveSelf = IsMine;
        // The effect covers all states but the end of the war, so it already shows while the war
        // is requested or being prepared.
        occupyWarEffects.ActiveSelf = CGameTable.MapData.GetValue(Region.MapID).MapType == EMapType.MT_OCCUPY_FIELD
            && CNetData.s_Instance.OccupyWar.m_eState.Value != EOccupyWarState.STATE_WAR_END;
        Node.Get<UIGroup>()!.Alpha = shown ? 1 : Pale;
    }

    public void SetSize(float scale)
    {
        UIBox picture = m_goPicture.Get<UIBox>()!;
        // The first width is kept, because scaling the current one would add up: 80 at scale 1.2
        // and then 2 would give 192 instead of 160.
        _size = _size == 0 ? picture.Wide.Value : _size;
        picture.Wide = picture.High = Length.Of(_size * scale);
    }

    /// <summary>
    /// Subscribed once; the handler is read at the tap, so a later Show replaces it without adding
    /// a second call.
    /// </summary>
    protected override void OnCreate() => m_btnEnter.Clicked.Add(() => _enter?.Invoke(Region));
}
