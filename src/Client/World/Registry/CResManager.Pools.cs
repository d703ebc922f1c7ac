namespace Tiv;

/// <summary>
/// What was made once waits here, switched off, until somebody asks for the same path again. Pools that nobody has asked for
/// in a minute keep one of their kind.
/// </summary>
internal sealed partial class CResManager
{
    private const string PATH_RES_PLAYER = "Actor/Actor_Player";
    private const string PATH_RES_MONSTER = "Actor/Actor_Monster";
    private const string PATH_RES_NPC_NORMAL = "Actor/Actor_Npc_Normal";
    private const string PATH_RES_NPC_ACTION = "Actor/Actor_Npc_Action";
    private const string PATH_RES_PET = "Actor/Actor_Pet";
    private const string PATH_RES_DROP_ITEM = "Object/Dropitem";
    private const string PATH_RES_AREA_OBJECT = "Object/AreaObject";
    private const string PATH_RES_INTERACTION_OBJECT = "Object/InteractionObject";
    private const string PATH_RES_DESTROY_OBJECT = "Object/DestroyObject";
    private const float UPDATE_DRAIN_DESTROY_TIME = 60;

    private readonly Dictionary<string, RestoreQueue> _restoreQueues = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Models that the map brought.</summary>
    private readonly Dictionary<string, Node> _batchResource = new(StringComparer.OrdinalIgnoreCase);
    private readonly HashSet<string> _missing = new(StringComparer.OrdinalIgnoreCase);
    private readonly Node[] _roots = new Node[Enum.GetValues<ERestoreType>().Length];

    /// <summary>Where the returned wait.</summary>
    public enum ERestoreType
    {
        OBJECT_BASE, OBJECT_RESOURCE, PLAYER_PART, INST_FX, RESOURCE, UI,
    }

    private sealed class RestoreQueue
    {
        public readonly Queue<Node> Nodes = [];
        public double Used = Clock.RealNow;
    }

    /// <summary>One that waits, or a new one; null when nothing of that path exists.</summary>
    public Node? GetResource(string path) => FindRestoreQueue(path) ?? MakeResource(path);

    /// <summary>It keeps its placement against whatever it hangs on next.</summary>
    public void RestoreResource(Node? node, string path, ERestoreType type, CObjectBase? owner = null)
    {
        if (node == null || string.IsNullOrEmpty(path))
        {
            return;
        }
        switch (type)
        {
            case ERestoreType.OBJECT_BASE:
                node.Get<CObjectBase>()?.ClearObject();
                break;
            case ERestoreType.OBJECT_RESOURCE when owner is CActorPlayer player:
                _loadingPlayers.Remove(player);
                break;
            case ERestoreType.OBJECT_RESOURCE when owner != null:
                _loadingObjects.Remove(owner);
                break;
            case ERestoreType.INST_FX:
                node.Get<CMoveFx>()?.MoveFxReset();
                break;
        }
        if (type is ERestoreType.OBJECT_BASE or ERestoreType.OBJECT_RESOURCE)
        {
            node.AllBelow<CInstFx>().ForEach(static effect => effect.DeleteFx()); // whoever wears it next wasn't hit, and what is out of view hides them
        }
        node.SetParent(_roots[(int)type], keepWorld: false);
        node.ActiveSelf = false;
        node.GetBelow<SAnimationSystem>()?.ResetEnabled();
        RestoreQueue queue = Queue(path);
        queue.Nodes.Enqueue(node);
        queue.Used = Clock.RealNow;
    }

    /// <summary>The model of something that the map placed; the first of a name stays.</summary>
    public void AddBatchResource(CEditorObjectBase placed)
    {
        if (placed.m_objPrefab != null && placed.m_baseProperties.m_strResourceName is { Length: > 0 } name)
        {
            _batchResource.TryAdd(name, placed.m_objPrefab);
        }
    }

    private void MakeRoots()
    {
        foreach (ERestoreType type in Enum.GetValues<ERestoreType>())
        {
            _roots[(int)type] = new Node($"RootRestore {type}", Node);
        }
    }

    /// <summary>Its model was made before, and nobody wears it.</summary>
    private bool IsWaiting(string path) => _restoreQueues.TryGetValue(path, out RestoreQueue? queue) && queue.Nodes.Count > 0;

    private Node? FindRestoreQueue(string path)
    {
        if (string.IsNullOrEmpty(path) || !_restoreQueues.TryGetValue(path, out RestoreQueue? queue))
        {
            return null;
        }
        while (queue.Nodes.TryDequeue(out Node? node))
        {
            if (node != null) // scenes may have taken it with them
            {
                queue.Used = Clock.RealNow;
                node.ActiveSelf = true;
                return node;
            }
        }
        return null;
    }

    private RestoreQueue Queue(string path)
    {
        if (!_restoreQueues.TryGetValue(path, out RestoreQueue? queue))
        {
            _restoreQueues.Add(path, queue = new RestoreQueue());
        }
        return queue;
    }

    /// <summary>What isn't there is looked for once, not in every frame in which somebody would show it.</summary>
    private Node? MakeResource(string path)
    {
        if (_missing.Contains(path))
        {
            return null;
        }
        Node? made = Scenes.Assets?.Get<Template>(path).Alive()?.Create(null);
        if (made == null)
        {
            _missing.Add(path);
            EngineLog.Error($"There is no {path}.");
        }
        return made;
    }

    /// <summary>The empty shell of an object. It needs no asset: its component is all it has.</summary>
    private T TakeShell<T>(string path) where T : CObjectBase, new()
    {
        Node node = FindRestoreQueue(path) ?? new Node(typeof(T).Name, _roots[(int)ERestoreType.OBJECT_BASE]);
        return node.Get<T>() ?? node.Add<T>();
    }

    private void DrainPools()
    {
        foreach (RestoreQueue queue in _restoreQueues.Values)
        {
            if (Clock.RealNow - queue.Used < UPDATE_DRAIN_DESTROY_TIME)
            {
                continue;
            }
            while (queue.Nodes.Count > 1)
            {
                DestroyNow(queue.Nodes.Dequeue());
            }
        }
    }

    /// <summary>The map is left: what waited for it is of no use to the next.</summary>
    private void ClearAllResources()
    {
        foreach (RestoreQueue queue in _restoreQueues.Values)
        {
            foreach (Node node in queue.Nodes)
            {
                DestroyNow(node);
            }
        }
        _restoreQueues.Clear();
        _batchResource.Clear();
        _loadingObjects.Clear();
        _loadingPlayers.Clear();
        _fxPrefabs.Clear();
        ClearSoundFX();
    }
}
