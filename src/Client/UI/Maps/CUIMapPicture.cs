using System.Globalization;

namespace Tiv;

/// <summary>The picture of a region from above, turned as the game's camera. It shows journeys, characters, the player and the party at their places.</summary>
internal sealed class CUIMapPicture : CUIBase
{
    private const float InSight = 8;

    /// <summary>The map is turned by 45 degrees. It is scaled so that only its corners are cut off, and icons there are moved to the edge.</summary>
    private const float Fits = 0.86f, Edge = 18;
    private static readonly Quaternion s_turned = CUIMinimap.Turned(CMainCamera.c_fBaseCamRotY);

    private readonly List<CUIWorldMapWarpIcon> m_icons = [];
    private readonly List<CUIWorldMapNpcIcon> _people = [];
    private readonly List<CUIWorldMapNpcIcon> _sides = [];
    private readonly Dictionary<Node, Vector3> _lairs = [];
    private readonly List<Node> m_PlayerIconListView = [];

    [Widget] private Node m_trMask = null!;
    [Widget] private Node _paper = null!;
    [Widget] private Node m_trSigns = null!;
    [Widget] private TexturePicture m_imgMap = null!;
    [Widget] private TexturePicture m_imgBeyond = null!;
    [Widget] private CUIWorldMapWarpIcon m_WarpIcon = null!;
    [Widget] private CUIWorldMapNpcIcon m_NpcIcon = null!;
    [Widget] private CUISlotBase m_Sought = null!;
    [Widget] private Node m_goMyplayer = null!;
    [Widget] private Node m_PartyPlayer = null!;
    private MapChart? _chart;
    private uint _map;
    private string _picture = "";

    private bool IsHere => _map == CNetHandler.s_Instance.MapID;

    /// <summary>Raised with the number of the journey that the player has tapped.</summary>
    public Signal<uint> WarpTouched { get; } = new();

    public void Show(CGameTable.SWorldMapData region, IEnumerable<CGameTable.SWarpData> warps)
    {
        m_icons.ForEach(static icon => Destroy(icon.Node));
        _people.ForEach(static icon => Destroy(icon.Node));
        m_icons.Clear();
        _people.Clear();
        (_map, _chart) = (region.MapID, MapChart.Of(region.MapID));
        Seek(0);
        _picture = region.PrefabName;
        ShowPicture();
        m_trSigns.Get<UIBox>()!.LayoutNow(); // its size is needed to place the icons
        Size(m_imgMap.Box, Vector2.One);
        Size(m_imgBeyond.Box, _chart?.WithSurroundings ?? Vector2.One);
        if (_chart == null)
        {
            return;
        }
        foreach (MapFile.Person person in _chart.People.Where(IsShown).Select(WhereMet))
        {
            AddSign(person.Base.m_vPosition).Show(person, IsHere);
        }
        foreach (MapFile.Monster creature in _chart.Creatures.Where(IsHunted))
        {
            AddSign(_chart.Home(creature)).ShowHunted(creature);
        }
        foreach (CGameTable.SWarpData warp in warps.Where(warp => warp.MapID == _map))
        {
            if (_chart.Arrival(warp.PortalIndex) is { } arrival)
            {
                CUIWorldMapWarpIcon icon = m_WarpIcon.Node.Copy(m_trSigns).Get<CUIWorldMapWarpIcon>()!;
                icon.Show(warp, WarpTouched);
                Place(icon.Node, arrival);
                m_icons.Add(icon);
            }
        }
        m_goMyplayer.ActiveSelf = IsHere;
    }

    private void ShowPicture()
    {
        m_imgMap.Texture = MapChart.Picture(_picture);
        m_imgBeyond.Texture = MapChart.Picture(_picture, MapScene.Surroundings);
        _paper.ActiveSelf = m_imgMap.Texture == null;
    }

    private Vector2 Side => m_trSigns.Get<UIBox>()!.Size * Fits;

    private void Size(UIBox picture, Vector2 share)
    {
        picture.Wide = Length.Of(Side.X * share.X);
        picture.High = Length.Of(Side.Y * share.Y);
    }

    private Vector2 OnPicture(Vector3 place)
    {
        Vector2 most = m_trSigns.Get<UIBox>()!.Size / 2 - new Vector2(Edge);
        return Vector2.Clamp(Vector2.Transform(_chart!.Share(place) * Side, s_turned), -most, most);
    }

    protected override void OnCreate()
    {
        m_trMask.Add<Mask>();
        m_imgBeyond.Node.LocalRotation = s_turned;
    }

    /// <summary>Whether a character is shown. Those who only matter for a quest are shown while the player has it.</summary>
    private static bool IsShown(MapFile.Person person) => person.Npc.m_nIconType switch
    {
        UI_MINIMAP_ICON.None => false,
        UI_MINIMAP_ICON.Npc_Quest => CQuestManager.s_Instance.IsInQuest(person.Base.m_nIndex),
        _ => CUIMinimap.IsStoreOpen(person.Npc.m_nStoreID),
    };

    /// <summary>The character at the place where the player sees them now. Those who travel with others aren't at home meanwhile.</summary>
    private MapFile.Person WhereMet(MapFile.Person person)
    {
        CObjectBase? met = IsHere
            ? CObjectBase.GetDicObjects(EObjectBaseType.OT_ACTOR_NPC_NORMAL)?.Values
                .FirstOrDefault(other => other.m_nTableIndex == person.Npc.m_nDBIndex)
            : null;
        return _chart!.People.Find(other => other.Base.m_nIndex == met?.BatchIndex) is { } place
            ? person with { Base = place.Base }
            : person;
    }

    /// <summary>Shows where a kind of creature lives; 0 removes the icons.</summary>
    public void Seek(uint kind)
    {
        foreach (Node lair in _lairs.Keys)
        {
            Destroy(lair);
        }
        _lairs.Clear();
        foreach (MapFile.Monster creature in _chart?.Creatures.Where(creature => creature.Kind.m_nDBIndex == kind) ?? [])
        {
            Node lair = m_Sought.Node.Copy(m_trSigns);
            CUISlotBase slot = lair.Get<CUISlotBase>()!;
            slot.SetMonsterIcon(kind, creature.Kind.m_nLevel);
            slot.SetSlotEvent(Node.GetAbove<CUIMap>(), CUISlotBase.EventType.EvT_None);
            _lairs[lair] = _chart!.Home(creature);
            Place(lair, _lairs[lair]);
        }
    }

    /// <summary>Lets the character walk to the creatures that the player has tapped, if they live on the present map.</summary>
    public void Visit(CUISlotBase lair)
    {
        if (IsHere && _lairs.TryGetValue(lair.Node, out Vector3 home))
        {
            Vector3 aside = CGameUtility.FlatDirection(home, CActorMyPlayer.s_Instance.Node.Position);
            WalkTo(home + aside * InSight); // stops before their place
        }
    }

    /// <summary>Closes the map and lets the character walk to a place.</summary>
    public static void WalkTo(Vector3 place)
    {
        CUIManager.s_Instance.CloseWindow(UI_UID.Map);
        CActorMyPlayer.s_Instance.Visit(place);
    }

    private static bool IsHunted(MapFile.Monster creature) =>
        CQuestManager.s_Instance.IsInQuest(creature.Base.m_nIndex)
        || CQuestManager.s_Instance.GetQustMonsterIndexOfObject(creature.Kind.m_nDBIndex) != 0;

    /// <summary>Shows which side holds each tower at the moment.</summary>
    private void ShowSides()
    {
        List<CObjectBase> present = [];
        if (_chart != null && m_goMyplayer.ActiveSelf)
        {
            CResManager.s_Instance.CollectObjects(present);
        }
        int shown = 0;
        foreach (CObjectBase thing in present)
        {
            if (CUIMinimap.WarSign(thing) is { } sign)
            {
                if (shown == _sides.Count)
                {
                    _sides.Add(NewSign());
                }
                Place(_sides[shown].Node, thing.Node.Position);
                _sides[shown++].Show(sign, thing.GetName());
            }
        }
        _sides.Skip(shown).ToList().ForEach(static icon => icon.ACTIVE = false);
    }

    private CUIWorldMapNpcIcon NewSign() => m_NpcIcon.Node.Copy(m_trSigns).Get<CUIWorldMapNpcIcon>()!;

    private CUIWorldMapNpcIcon AddSign(Vector3 place)
    {
        CUIWorldMapNpcIcon icon = NewSign();
        Place(icon.Node, place);
        _people.Add(icon);
        return icon;
    }

    public void Select(uint warp) => m_icons.ForEach(icon => icon.Select = icon.Index == warp);

    public bool HasPeople(int filter) => _people.Exists(icon => icon.Filter == filter);

    public void ShowPeople(int filter, bool shown) => _people.FindAll(icon => icon.Filter == filter).ForEach(icon => icon.ACTIVE = shown);

    /// <summary>Shows the party's members on this map, unless the map hides who is there.</summary>
    private void ShowParty()
    {
        m_PlayerIconListView.ForEach(static icon => icon.ActiveSelf = false);
        if (_chart == null || !CMapManager.HasInstance || CMapManager.s_Instance.IsNotPlayerInfo)
        {
            return;
        }
        int shown = 0;
        foreach ((uint player, CNetData.CPartyMember member) in CNetData.s_Instance.Party.Members)
        {
            if (player == CActorMyPlayer.MyUID || member.m_MapIndex != _map)
            {
                continue;
            }
            if (shown == m_PlayerIconListView.Count)
            {
                m_PlayerIconListView.Add(m_PartyPlayer.Copy(m_trSigns));
            }
            Node icon = m_PlayerIconListView[shown++];
            icon.Get<CUIMapMember>()!.Show(member);
            Place(icon, CUIPartyHUDSlot.GetPos(member));
        }
    }

    protected override void OnDraw()
    {
        if (_paper.ActiveSelf) // at a first start the picture may still have to be made
        {
            ShowPicture();
        }
        ShowSides();
        ShowParty();
    }

    protected override void OnFrame()
    {
        if (_chart != null && m_goMyplayer.ActiveSelf && CActorMyPlayer.HasInstance)
        {
            Node player = CActorMyPlayer.s_Instance.Node;
            UIBox own = m_goMyplayer.Get<UIBox>()!;
            own.Slide(OnPicture(player.Position));
            m_icons.ForEach(icon => icon.KeepNameFrom(own));
            m_goMyplayer.LocalRotation = CUIMinimap.Turned(CMainCamera.c_fBaseCamRotY - CObjectBase.YawOf(player));
        }
    }

    /// <summary>Places an icon above all earlier ones, but below that of the player.</summary>
    private void Place(Node icon, Vector3 place)
    {
        icon.ActiveSelf = true;
        icon.Get<UIBox>()!.Offset = OnPicture(place);
        icon.Index = m_trSigns.ChildCount - 1;
        m_goMyplayer.Index = m_trSigns.ChildCount - 1;
    }
}

/// <summary>The icon at the destination of a journey.</summary>
internal sealed class CUIWorldMapWarpIcon : CUIBase
{
    [Widget] private UIButton m_btnEnter = null!;
    [Widget] private Picture m_imgIcon = null!;
    [Widget] private Node m_imgSelect = null!;
    [Widget] private Label m_txtName = null!;
    [Widget] private UIBox _plate = null!;
    private Signal<uint>? _touched;

    public uint Index { get; private set; }

    public bool Select
    {
        set => m_imgSelect.ActiveSelf = value;
    }

    public static Sprite? Sign(EWorldMapType type) => CSpriteAtlas.GetIconSprite(type switch
    {
        EWorldMapType.WT_CASTLE => "UI_HUD_Worldmap_MenuIcon_CastleON",
        EWorldMapType.WT_TOWN => "UI_HUD_Worldmap_MenuIcon_TownON",
        EWorldMapType.WT_FIELD => "UI_HUD_Worldmap_MenuIcon_HuntAreaON",
        EWorldMapType.WT_DUNGEON => "UI_HUD_Worldmap_MenuIcon_DungeonON",
        _ => "UI_HUD_Worldmap_MapIcon_Portal",
    });

    public void Show(CGameTable.SWarpData warp, Signal<uint> touched)
    {
        Index = warp.Index;
        _touched = touched;
        Select = false;
        NAME = $"Warp{warp.Index}";
        m_imgIcon.Sprite = Sign(warp.WorldMapType);
        m_txtName.Text = warp.Name;
    }

    /// <summary>Moves the name below the player's icon if the player stands here. Above, it could cover the name of the next place.</summary>
    public void KeepNameFrom(UIBox own)
    {
        (UIBox box, UIBox name) = (Node.Get<UIBox>()!, _plate);
        Vector2 room = (name.Size + own.Size) / 2;
        Vector2 apart = own.Offset - box.Offset - new Vector2(0, box.Min.Y + name.Size.Y / 2);
        name.Slide(Math.Abs(apart.X) < room.X && Math.Abs(apart.Y) < room.Y ? new Vector2(0, apart.Y - room.Y) : Vector2.Zero);
    }

    protected override void OnCreate() => m_btnEnter.Clicked.Add(() => _touched?.Raise(Index));
}

/// <summary>The icon of a party member, with the same number as in the party's list.</summary>
internal sealed class CUIMapMember : CUIBase
{
    [Widget] private Label m_txtNumber = null!;

    public void Show(CNetData.CPartyMember member) => m_txtNumber.Text = member.m_SlotIndex.ToString(CultureInfo.CurrentCulture);
}

/// <summary>The icon of a character who offers a service, or of something that a quest needs.</summary>
internal sealed class CUIWorldMapNpcIcon : CUIBase
{
    private static readonly Vector3 s_acrossACounter = new(0, 0, 3);

    [Widget] private UIButton m_btnName = null!;
    [Widget] private Picture m_imgIcon = null!;
    private Vector3? _place;

    /// <summary>Kind of service: shops, storage, healing or others; -1 for icons that are always shown.</summary>
    public int Filter { get; private set; }

    public static int FilterOf(UI_MINIMAP_ICON type) => (int)type switch
    {
        (>= 2 and <= 5) or (>= 38 and <= 40) or 43 => 0,
        9 => 1,
        6 => 2,
        1 or 7 or 8 or 23 or 25 or 26 or 32 or (>= 34 and <= 36) => 3,
        _ => -1,
    };

    /// <summary>Shows a character, with the same occupation and name as above their head.</summary>
    /// <param name="here">Whether the player is on this map and can walk there.</param>
    public void Show(MapFile.Person person, bool here)
    {
        _place = here ? person.Base.m_vPosition + Vector3.Transform(s_acrossACounter, CObjectBase.Yaw(person.Base.m_vRotation.Y)) : null;
        CGameTable.SNpcData row = CGameTable.NpcData.GetValue(person.Npc.m_nDBIndex);
        Show($"UI_HUD_Minimap_{person.Npc.m_nIconType}", string.IsNullOrEmpty(row.JobName) ? row.Name : $"{row.JobName}\n{row.Name}");
        Filter = FilterOf(person.Npc.m_nIconType);
    }

    /// <summary>Shows an icon that is always visible, whatever the player has filtered.</summary>
    public void Show(string sign, string name) => (Filter, m_imgIcon.Sprite, m_btnName.Hint) = (-1, CSpriteAtlas.GetIconSprite(sign), name);

    public void ShowHunted(MapFile.Monster creature)
    {
        Show("UI_Main_Icon_QuestMonster", CGameTable.MonsterData.GetValue(creature.Kind.m_nDBIndex).Name);
        m_imgIcon.Color = Theme.Current.Color("badge");
    }

    protected override void OnCreate() => m_btnName.Clicked.Add(() =>
    {
        if (_place is { } place && CActorMyPlayer.HasInstance)
        {
            CUIMapPicture.WalkTo(place);
        }
        else
        {
            // shown at a tap, because a finger can't hover as the mouse can
            CUIResources.s_Instance.Hints.Words.SetTarget(m_btnName.Hint!, m_btnName.Node.Get<UIBox>()!);
        }
    });
}
