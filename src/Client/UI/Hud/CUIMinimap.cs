using R3;

namespace Tiv;

/// <summary>The minimap. It is turned as the camera looks, with the player in the middle.</summary>
internal sealed partial class CUIMinimap : CUIWindow
{
    /// <summary>A map this wide is shown at 1.8 times the size of its picture.</summary>
    private const float m_nMapBaseSize = 300;
    private const float Enlarged = 1.8f;

    /// <summary>Seconds between two updates of the icons while the map itself doesn't move. They move by less than a pixel meanwhile, and each update redraws the whole display.</summary>
    private const float CreepStep = 0.1f;

    [Widget] private Label m_txtZoneName = null!;
    [Widget] private Label m_txtZoneType = null!;
    [Widget] private HintArea m_Zone = null!;
    [Widget] private Node m_trMask = null!;
    [Widget] private Node _paper = null!;
    [Widget] private Node m_trMapBase = null!;
    [Widget] private TexturePicture m_imgMap = null!;
    [Widget] private TexturePicture m_imgBeyond = null!;
    [Widget] private Picture m_iconMyPlayer = null!;
    private uint m_mapID;
    private Vector2 m_vCenterPos;
    private Vector2 m_vRatio = Vector2.One;
    private Vector3 _shownAt = new(float.NaN);
    private float _yaw = float.NaN;
    private readonly Pause _icons = new(CreepStep);

    public CUIMinimap() => m_blUseEscape = m_blCloseDestroy = m_blCloseMoveScene = false;

    protected override void UIInitial()
    {
        base.UIInitial();
        SetVisible(true);
        m_trMask.Add<Mask>();
        Broker.Receive<WorldMessages.ZoneEntered>().Subscribe(zone => ShowZone(zone.Type, zone.Name)).EndWith(this);
        ListenForObjects();
    }

    /// <summary>Shows the map's picture once it has been made: at a first start that may take minutes.</summary>
    protected override void OnDraw()
    {
        if (_paper.ActiveSelf && CMapManager.HasInstance)
        {
            ShowPicture(CGameTable.MapData.GetValue(m_mapID).MinimapName);
        }
    }

    protected override void OnLateFrame()
    {
        if (!CActorMyPlayer.HasInstance || !CMapManager.HasInstance || !CMainCamera.HasInstance)
        {
            return;
        }
        if (m_mapID != CMapManager.s_Instance.m_nMapID)
        {
            m_mapID = CMapManager.s_Instance.m_nMapID;
            ResetAllList(m_mapID);
        }
        Node player = CActorMyPlayer.s_Instance.Node;
        m_iconMyPlayer.Node.LocalRotation = Turned(-CObjectBase.YawOf(player));
        if (SetMapPosition(player.Position, CObjectBase.YawOf(CMainCamera.s_Instance.Node)) || !_icons.Runs)
        {
            _icons.Begin();
            PlaceIcons(player.Position);
            GuideRareMonster(player.Position);
        }
    }

    public static Quaternion Turned(float degrees) => Quaternion.CreateFromAxisAngle(Vector3.UnitZ, degrees * MathF.PI / 180);

    private Vector2 OnMap(Vector3 world, Vector3 player) => new Vector2(world.X - player.X, world.Z - player.Z) * m_vRatio;

    /// <summary>Moves and turns the map. False if nothing has changed.</summary>
    private bool SetMapPosition(Vector3 player, float yaw)
    {
        bool moved = player != _shownAt || yaw != _yaw;
        if (player != _shownAt)
        {
            _shownAt = player;
            m_imgBeyond.Box.Slide(OnMap(new Vector3(m_vCenterPos.X, 0, m_vCenterPos.Y), player));
        }
        if (yaw != _yaw)
        {
            _yaw = yaw;
            m_trMapBase.LocalRotation = Turned(yaw);
        }
        return moved;
    }

    /// <summary>Shows another map, with its name and all objects placed on it.</summary>
    private void ResetAllList(uint map)
    {
        if (!CGameTable.MapData.TryGet(map, out var row))
        {
            m_imgMap.Texture = m_imgBeyond.Texture = null;
            return;
        }
        ShowPicture(row.MinimapName);
        ShowZone(row.Zone_Type, row.Name);
        AddPlacements();
    }

    private void ShowPicture(string name)
    {
        MapSize size = CMapManager.s_Instance.m_vMapSize;
        m_imgMap.Texture = MapChart.Picture(name);
        m_imgBeyond.Texture = MapChart.Picture(name, MapScene.Surroundings);
        _paper.ActiveSelf = m_imgMap.Texture == null;
        Vector2 pixels = m_imgMap.Texture is { } picture ? new Vector2(picture.Width, picture.Height) : new Vector2(1000);
        Vector2 shown = pixels * (size.X / m_nMapBaseSize * Enlarged);
        (m_imgMap.Box.Wide, m_imgMap.Box.High) = (Length.Of(shown.X), Length.Of(shown.Y));
        m_imgBeyond.Box.Wide = Length.Of(shown.X * (1 + 2f * MapScene.Beyond / size.X));
        m_imgBeyond.Box.High = Length.Of(shown.Y * (1 + 2f * MapScene.Beyond / size.Z));
        m_vCenterPos = new Vector2(size.X, size.Z) / 2;
        m_vRatio = shown / new Vector2(size.X, size.Z);
        _shownAt = new Vector3(float.NaN);
    }

    private void ShowZone(EZoneType type, string name)
    {
        m_txtZoneName.Text = name.Length > 0 ? name : CGameTable.MapData.TryGet(m_mapID, out var row) ? row.Name : "";
        m_txtZoneType.Text = CGameUtility.ZoneTypeName(type);
        m_txtZoneType.Color = CGameUtility.ZoneTypeColor(type);
        m_Zone.Hint = CGameUtility.ZoneRule(type);
    }
}
