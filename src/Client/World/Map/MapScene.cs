namespace Tiv;

/// <summary>Builds the scene of a map: its root with all placements, the camera, light, ground and scenery.</summary>
internal static class MapScene
{
    /// <summary>The lobby's map, where the player's characters are shown. A node marks the place of the shown character.</summary>
    public const uint Landing = 0;
    public const string WaitingPlace = "Waiting place";

    /// <summary>How many cells beyond the map's edge the minimap shows. Its picture has the map's name with this ending.</summary>
    public const int Beyond = 24;
    public const string Surroundings = "_Surroundings";

    /// <summary>Folder of the effects of places: smoke, steam and what fills the air.</summary>
    public const string PlaceEffects = "Effects/Place/";

    /// <summary>In deeper water the reeds are raised, as only their tips would be visible.</summary>
    private const float ReedDepth = 0.25f;

    /// <summary>How deep boats lie in sand. Their floors keep the sand out.</summary>
    private const float Keel = 0.1f;

    /// <summary>In metres. Scenery higher than this can hide a character, so it becomes transparent in front of them.</summary>
    private const float Tall = 2.3f;

    /// <summary>In metres. Scenery lower than this leaves enough of a character visible, so it only becomes transparent in conversations.</summary>
    private const float High = 3.2f;

    /// <summary>A post this far beside the middle of a character still covers it.</summary>
    private const float HalfFigure = 0.35f;

    public static Template Read(MapChart chart)
    {
        MapFile map = chart.File;
        GroundData ground = GroundPainter.Paint(map);
        if (App.DrawsFrames)
        {
            _ = ground.Paint; // it takes a moment, so it is done before the scene appears
        }
        Template scene = null!;
        return scene = new Template(_ =>
        {
            EngineObject.DestroyNow(scene); // the painted ground is now in the graphics card's memory; each visit builds the scene anew
            return Make(chart, ground);
        });
    }

    /// <summary>The height at which scenery stands.</summary>
    public static float HeightOf(GroundData ground, Support on, MapFile.Standing thing) => on switch
    {
        Support.Water => MathF.Max(ground.Water + 0.02f, ground.HeightAt(thing.X, thing.Z) - Keel),
        Support.Shallows => MathF.Max(ground.HeightAt(thing.X, thing.Z) - 0.04f, ground.Water - ReedDepth),
        Support.Level => ground.HeightAt(thing.X, thing.Z),
        _ when ground.BoardsAt(thing.X, thing.Z) is > 0 and var boards => boards,
        _ => ground.HeightAt(thing.X, thing.Z) - 0.04f,
    };

    private static Node Make(MapChart chart, GroundData ground)
    {
        MapFile map = chart.File;
        Sunlight sun = new Node("Directional Light").Add<Sunlight>();
        MapLight.All[map.Light].Shine(sun);
        Ground land = new Node("Ground").Add<Ground>();
        land.Data = ground;
        if (ground.Heights.Any(height => height < ground.Water))
        {
            new Node("Water") { Position = new Vector3(0, ground.Water, 0) }.Add<MirrorReflection>().Surface = land;
        }
        AddScenery(map, ground, land);
        if (map.Map == Landing)
        {
            return new Node(WaitingPlace) { Position = map.Spawn with { Y = ground.HeightAt(map.Spawn.X, map.Spawn.Z) } };
        }
        AddBoard(map);
        Node root = AddRoot(chart, sun);
        AddCamera(map);
        AddAir(map);
        return root;
    }

    private static Node AddRoot(MapChart chart, Sunlight sun)
    {
        MapFile map = chart.File;
        var root = new Node("Map", null, active: false);
        CMapManager manager = root.Add<CMapManager>();
        manager.m_nMapID = map.Map;
        (manager.Chart, manager.Sun) = (chart, sun);
        manager.m_vMapSize = new MapSize(map.Width, map.Depth);
        manager.m_listHeightMap = [.. map.Heights];
        manager.m_listMovable = [.. map.Movable];
        manager.m_listZoneData = [.. map.Zones];
        manager.m_listPortalData = [.. map.Portals];
        manager.m_listCellMaterialMask = [.. map.Steps];
        manager.m_BGM = Scenes.Assets?.Get<Sound>($"Sound/{map.Music}");
        manager.m_ActiveBGM = map.FightMusic.Length == 0 ? [] : [null, Scenes.Assets?.Get<Sound>($"Sound/{map.FightMusic}")];
        map.People.ForEach(person => PlacePerson(root, person));
        map.Monsters.ForEach(monster => Place<CEditorMonster>(root, monster.Base).m_monsterProperties = monster.Kind);
        map.Objects.ForEach(thing => Place<CEditorObject>(root, thing.Base).m_objectProperties = thing.Object);
        map.Areas.ForEach(zone => Place<CEditorZone>(root, zone.Base).m_zoneProperties = zone.Named);
        map.Ways.ForEach(portal => PlaceWay(root, portal));
        map.MonsterZones.ForEach(zone => Place<CEditorMonsterZone>(root, zone.Base).m_vSize = new Vector2(zone.Radius * 2));
        map.Sounds.ForEach(sound => AddSound(root, sound));
        root.ActiveSelf = true;
        return root;
    }

    /// <summary>Adds an area that covers the whole map. Pictures of the map are scaled by it, and it marks the extent of a town.</summary>
    private static void AddBoard(MapFile map)
    {
        bool town = CGameTable.MapData.TryGet(map.Map, out var row) && row.MapType == EMapType.MT_TOWN;
        float across = new Vector2(map.Width, map.Depth).Length();
        _ = new Node("Board")
        {
            Tag = town ? "TownMapBackBoard" : "LocalMapBackBoard",
            Position = new Vector3(map.Width / 2f, 0, map.Depth / 2f),
            LocalScale = new Vector3(across, across, 1),
        };
    }

    private static void AddSound(Node root, MapFile.SoundPlace sound)
    {
        var node = new Node(sound.Path, root) { Position = sound.Place };
        string path = $"Sound/{sound.Path}";
        if (sound.Most > 0)
        {
            CallNowAndThen call = node.Add<CallNowAndThen>();
            call.Sound = path;
            call.Radius = sound.Radius;
            call.Least = sound.Least;
            call.Most = sound.Most;
            return;
        }
        node.Add<SoundSource>().Sound = Scenes.Assets?.Get<Sound>(path);
        node.Add<CAudioSourceFX>().MaxDistance = sound.Radius;
    }

    /// <summary>Places a person; those who take part in fights have a class of their own.</summary>
    private static void PlacePerson(Node root, MapFile.Person person)
    {
        CNpcProperties npc = person.Npc;
        if (person.Base.m_eObjectType == EObjectBaseType.OT_ACTOR_NPC_ACTION)
        {
            Place<CEditorNpcAction>(root, person.Base).m_npcProperties =
                new CNpcActionProperties
                {
                    m_nBatchIndex = npc.m_nBatchIndex,
                    m_nDBIndex = npc.m_nDBIndex,
                    m_nShowType = npc.m_nShowType,
                    m_nIconType = npc.m_nIconType,
                };
        }
        else
        {
            Place<CEditorNpc>(root, person.Base).m_npcProperties = npc;
        }
    }

    /// <summary>Places a portal. The ground shines at those that lead to another map, as a road alone would seem to end there.</summary>
    private static void PlaceWay(Node root, MapFile.Portal portal)
    {
        CEditorPortal placed = Place<CEditorPortal>(root, portal.Base);
        placed.m_portalProperties = portal.Way;
        if (portal.Way.m_nExitMapID != 0)
        {
            Scenes.Assets?.Get<Template>(PlaceEffects + "way")?.Create(placed.Node);
        }
    }

    private static T Place<T>(Node root, CObjectBaseProperties properties) where T : CEditorObjectBase, new()
    {
        T placed = new Node($"{typeof(T).Name} {properties.m_nIndex}", root).Add<T>();
        placed.m_baseProperties = properties;
        placed.Node.Position = properties.m_vPosition;
        placed.Node.Rotation = CObjectBase.Yaw(properties.m_vRotation.Y);
        return placed;
    }

    private static void AddCamera(MapFile map)
    {
        var node = new Node("Camera", null, active: false);
        Camera camera = node.Add<Camera>();
        camera.Sky = true;
        var spawn = new Node("Spawn") { Position = map.Spawn };
        node.Add<CMainCamera>().m_arySpawn = [spawn];
        node.ActiveSelf = true;
    }

    /// <summary>Adds the effect that fills the air, which is shown around the player everywhere on the map.</summary>
    private static void AddAir(MapFile map)
    {
        if (map.Air.Length == 0 || Scenes.Assets?.Get<Template>(PlaceEffects + map.Air) is not { } effect)
        {
            return;
        }
        var all = new Node("Air");
        all.Add<BoxCollider>().Size = new Vector3(map.Width * 2, 1, map.Depth * 2);
        Node air = effect.Create(all);
        air.ActiveSelf = false;
        all.Add<CFallingFX>().m_FXPrefab = air;
        CMainCamera.s_Instance.m_blUpdateFallingFX = true;
    }

    /// <summary>The lamps of scenery at its place in the world.</summary>
    public static IEnumerable<Lamp> LampsOn(SceneryTraits traits, Matrix4x4 world, float size) => traits.Lamps
        .Select(lamp => lamp with { Place = Vector3.Transform(lamp.Place, world), Reach = lamp.Reach * size, Halo = lamp.Halo * size });

    private static void AddScenery(MapFile map, GroundData ground, Ground land)
    {
        var all = new Node("Scenery");
        foreach ((MeshData shape, Vector3 place) in ground.Piers)
        {
            Renderer pier = new Node(shape.Name, all) { Position = place }.Add<Renderer>();
            pier.Mesh = new Mesh(shape);
            pier.SharedMaterials = [new Material()];
            pier.Still = true;
            pier.Outlined = false;
        }
        foreach (MapFile.Scenery things in map.Things)
        {
            if ((Scenes.Assets?.Get<Template>($"Scenery/{things.Model}")
                ?? Scenes.Assets?.Get<Template>(PlaceEffects + things.Model)) is not { } model)
            {
                continue;
            }
            float? height = null;
            foreach (MapFile.Standing copy in things.Copies)
            {
                Node node = model.Create(all);
                node.Position = new Vector3(copy.X, HeightOf(ground, things.Traits.On, copy), copy.Z);
                node.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, copy.Turn * MathF.PI / 180);
                node.LocalScale = new Vector3(copy.Size);
                land.Lamps.AddRange(LampsOn(things.Traits, node.ToWorld, copy.Size));
                node.ActiveBelow<Renderer>().ForEach(static renderer => (renderer.Still, renderer.Outlined) = (true, false));
                if (things.Traits.Turns)
                {
                    node.GetBelow<Renderer>()!.Node.Add<MillWheel>();
                }
                height ??= node.ActiveBelow<Renderer>()
                    .Max(static renderer => renderer.Mesh?.Data.Vertices.Max(static vertex => vertex.Position.Y));
                if (height > Tall)
                {
                    node.Add<CObjectAlpha>().OnlyInTalks = height < High;
                }
                if (things.Traits.Sells)
                {
                    BoxCollider box = new Node("Counter", node) { Layer = WorldLayer.Counter }.Add<BoxCollider>();
                    box.Center = new Vector3(0, height.GetValueOrDefault() / 2, -0.25f);
                    box.Size = new Vector3(2.4f, height.GetValueOrDefault(), 1.2f);
                }
                if (things.Traits.IsPost)
                {
                    BoxCollider box = new Node("Post", node) { Layer = WorldLayer.Post }.Add<BoxCollider>();
                    box.Center = new Vector3(0.2f, height.GetValueOrDefault() / 2, 0);
                    box.Size = new Vector3(0.5f + 2 * HalfFigure, height.GetValueOrDefault(), 2 * HalfFigure);
                }
            }
        }
    }
}
