using System.Reflection;

namespace Tiv;

/// <summary>An empty map of 40 by 40 cells at height 1, with simple models that have the given animations.</summary>
internal static class WorldFixture
{
    private const int Size = 40;
    private const float ClipLength = 1;

    public static CMapManager OpenMap(params (int X, int Z)[] walls)
    {
        var node = new Node("Map", null, active: false);
        CMapManager map = node.Add<CMapManager>();
        map.m_vMapSize = new MapSize(Size, Size);
        map.m_listMovable = [.. Enumerable.Range(0, Size * Size).Select(cell => !walls.Contains((cell % Size, cell / Size)))];
        map.m_listHeightMap = [.. Enumerable.Repeat(1f, Size * Size)];
        map.HasPlayer = true;
        node.ActiveSelf = true;
        return map;
    }

    /// <summary>Puts the player on the map, as if the server had let them in, or as if a war there had ended.</summary>
    public static void Stand(bool over = false) =>
        typeof(CNetHandler).GetProperty(nameof(CNetHandler.Journey))!.SetValue(CNetHandler.s_Instance, new Journey.Here(Over: over));

    /// <summary>Lets the map count as another one of the tables.</summary>
    public static void Rename(uint map, EZoneType? zone = null)
    {
        CGameTable.SMapData row = CGameTable.MapData.GetValue(map);
        row.Zone_Type = zone ?? row.Zone_Type;
        typeof(CMapManager).GetField("m_sMapData", BindingFlags.Instance | BindingFlags.NonPublic)!.SetValue(CMapManager.s_Instance, row);
    }

    /// <summary>Sets the models. Call it after the tables are loaded, because they need the real assets.</summary>
    public static void Models(params string[] movements) => Scenes.Assets = new AnyModel(movements, []);

    /// <summary>Sets models whose parts have these names.</summary>
    public static void Figures(params string[] parts) => Scenes.Assets = new AnyModel(["Stand", "Death"], parts);

    /// <summary>Draws everything that is visible.</summary>
    public static void Draw()
    {
        Redraw.Ask();
        Redraw.Draw(Loop.Hooks);
    }

    public static void Run(float seconds)
    {
        for (float left = seconds; left > 1e-4f; left -= 0.05f)
        {
            Redraw.Ask(); // no clock runs here that would announce each second
            FreshStateAttribute.Loop.Step(Math.Min(left, 0.05f));
        }
    }

    public static CNetData.CMonsterData Monster(uint id, Vector3 at) => new()
    {
        m_nOID = id,
        m_nIndex = 1001,
        m_zPos = new CNetData.STZonePos(0, at),
        m_bAlive = 1,
        m_nCurHP = 100,
        m_nMaxHP = 100,
    };

    private sealed class AnyModel(string[] movements, string[] parts) : IAssets
    {
        public T? Get<T>(string path) where T : EngineObject => new Template(parent => Make(path, parent)) as T;
        public Pending<T> Begin<T>(string path) where T : EngineObject => throw new NotSupportedException();
        public void Mount(string package, Stream content) => throw new NotSupportedException();
        public void Unmount(string package, bool destroyLoaded) => throw new NotSupportedException();
        public void ReleaseUnused() { }

        private Node Make(string path, Node? parent)
        {
            var node = new Node(path, parent);
            Animator animator = node.Add<Animator>();
            foreach (string movement in movements)
            {
                animator.AddClip(new Clip(new ClipData(movement, ClipLength, false, [], [])), movement);
            }
            foreach (string part in parts)
            {
                new Node(part, node).Add<Renderer>().Mesh = new Mesh(new MeshData(part, [], []));
            }
            return node;
        }
    }
}
