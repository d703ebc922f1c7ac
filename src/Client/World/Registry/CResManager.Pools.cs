namespace Tiv;

/// <summary>Pools of objects and models, by path. A pool that hasn't been used for a minute keeps only one.</summary>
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

    /// <summary>Models that came with the map.</summary>
    private readonly Dictionary<string, Node> _batchResource = new(StringComparer.OrdinalIgnoreCase);
    private readonly HashSet<string> _missing = new(StringComparer.OrdinalIgnoreCase);
    private readonly Node[] _roots = new Node[Enum.GetValues<ERestoreType>().Length];

    /// <summary>The pool in which a returned object waits.</summary>
    public enum ERestoreType
    {
        OBJECT_BASE, OBJECT_RESOURCE, PLAYER_PART, INST_FX, RESOURCE, UI,
    }

    private sealed class RestoreQueue
    {
        public readonly Queue<Node> Nodes = [];
        public double Used = Clock.RealNow;
    }

    /// <summary>An object from the pool, or a new one. Null if the path doesn't exist.</summary>
    public Node? GetResource(string path) => FindRestoreQueue(path) ?? MakeResource(path);

    /// <summary>Returns an object to its pool. It keeps its position relative to its parent.</summary>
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
            // the next owner wasn't hit, and effects out of view are hidden
            node.AllBelow<CInstFx>().ForEach(static effect => effect.DeleteFx());
        }
        node.SetParent(_roots[(int)type], keepWorld: false);
        node.ActiveSelf = false;
        node.GetBelow<SAnimationSystem>()?.ResetEnabled();
        RestoreQueue queue = Queue(path);
        queue.Nodes.Enqueue(node);
        queue.Used = Clock.RealNow;
    }

    /// <summary>Notes the model of an object placed on the map; if a name occurs twice, the first counts.</summary>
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

    /// <summary>True if a model with this path is waiting in its pool.</summary>
    private bool IsWaiting(string path) => _restoreQueues.TryGetValue(path, out RestoreQueue? queue) && queue.Nodes.Count > 0;

    private Node? FindRestoreQueue(string path)
    {
        if (string.IsNullOrEmpty(path) || !_restoreQueues.TryGetValue(path, out RestoreQueue? queue))
        {
            return null;
        }
        while (queue.Nodes.TryDequeue(out Node? node))
        {
            if (node != null) // it may have been destroyed with a scene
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

    /// <summary>Creates an object from its file. Missing files are remembered, so that they aren't searched in every frame.</summary>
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

    /// <summary>An empty object of the given class from the pool, or a new one. It needs no file.</summary>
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

    /// <summary>Empties all pools when the player leaves the map.</summary>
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
