using R3;

namespace Tiv;

/// <summary>All regions, and all ways by number. The islets that are quarrelled over have a page of their own.</summary>
internal sealed class CUIWorldMap : CUIGroupView
{
    /// <summary>Towns, fields and dungeons.</summary>
    private static readonly EWorldMapType[] s_filters = [EWorldMapType.WT_TOWN, EWorldMapType.WT_FIELD, EWorldMapType.WT_DUNGEON];

    [Widget] private CUIListView m_scrollView = null!;
    [Widget] private Node m_Regions = null!;
    [Widget] private List<UIToggle> worldMapFilters = [];

    private EWorldMapKind Kind => GroupViewID == (int)CUIMap.ETap.CrossWorld ? EWorldMapKind.Islets : EWorldMapKind.Normal;
    private CUIMap Window => Node.GetAbove<CUIMap>()!;

    public override void Open()
    {
        base.Open();
        ShowWays();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        worldMapFilters.ForEach(filter => filter.Changed.Add(_ => ShowWays()));
        CNetData.s_Instance.OccupyWar.m_eState.Skip(1).Subscribe(_ => ShowWays()).EndWith(this);
    }

    private void ShowWays()
    {
        bool Shown(EWorldMapType type) => Array.IndexOf(s_filters, type) is var filter && (filter < 0 || worldMapFilters[filter].On);
        List<CGameTable.SWarpData> ways = MapWarps.All(Kind).FindAll(way => Shown(way.WorldMapType));
        m_scrollView.ReleaseAllObject();
        ways.ForEach(way => m_scrollView.AddObject<CUIWorldMapLocalSlot>().Show(way, Travel));
        m_Regions.ActiveSelf = Kind == EWorldMapKind.Normal;
        foreach (CUIWorldMapRegion region in m_Regions.AllBelow<CUIWorldMapRegion>(inactiveToo: true))
        {
            region.Show(Window, ways.Exists(way => way.MapID == region.Region.MapID));
        }
    }

    private void Travel(CGameTable.SWarpData way)
    {
        if (CGameTable.WorldMapData.IsKey(way.WorldMapListIndex))
        {
            Window.ShowRegion(CGameTable.WorldMapData.GetValue(way.WorldMapListIndex), way.Index);
        }
    }
}

/// <summary>A region on the map of the world.</summary>
internal sealed class CUIWorldMapRegion : CUIBase
{
    [Authored] private uint m_nIndex = 0;
    [Widget] private UIButton m_btnEnter = null!;
    [Widget] private TexturePicture m_imgMap = null!;
    [Widget] private Label m_txtName = null!;
    [Widget] private Label m_txtLevel = null!;
    [Widget] private Node m_goMyplayer = null!;
    [Widget] private Node m_goFiltered = null!;
    private CUIMap _window = null!;

    public CGameTable.SWorldMapData Region => CGameTable.WorldMapData.GetValue(m_nIndex);

    public void Show(CUIMap window, bool shown)
    {
        _window = window;
        NAME = $"Region{m_nIndex}";
        m_imgMap.Texture = Scenes.Assets?.Get<Texture>($"UITexture/Map/MiniMap/{Region.PrefabName}");
        m_txtName.Text = Region.Name;
        m_txtLevel.Text = $"{CLocalization.GetValue("sys_level")} {Region.RecommendLevel}";
        m_goMyplayer.ActiveSelf = Region.MapID == CNetHandler.s_Instance.MapID;
        m_goFiltered.ActiveSelf = !shown;
    }

    protected override void OnCreate() => m_btnEnter.Clicked.Add(() => _window.ShowRegion(Region, 0));
}
