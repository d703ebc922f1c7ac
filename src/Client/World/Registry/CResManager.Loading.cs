namespace Tiv;

/// <summary>Loads models a few at a time, nearest first, so that a crowd doesn't interrupt the picture.</summary>
internal sealed partial class CResManager
{
    private const float UPDATE_OBJECT_LOADING_INTERVAL = 0.25f;

    private readonly Dictionary<CObjectBase, SObjectLoadingInfo> _loadingObjects = [];
    private readonly Pause _loads = new(UPDATE_OBJECT_LOADING_INTERVAL);

    private readonly record struct SObjectLoadingInfo(string ResPath, bool IsBatchRes);

    /// <summary>Requests an object's model. It isn't loaded while enough objects of its kind are shown.</summary>
    public void AddObjectLoading(CObjectBase? thing, string path, bool isBatchRes)
    {
        if (thing != null && !string.IsNullOrEmpty(path) && !_missing.Contains(path)
            && IsEnterObject(thing.m_eObjectType, thing.m_nID) && (HasRoom(thing.m_eObjectType) || IsSurelyView(thing)))
        {
            _loadingObjects[thing] = new SObjectLoadingInfo(path, isBatchRes);
            thing.m_blInLoading = true;
        }
    }

    /// <summary>Sorts by importance: selected objects first, then things before characters and people before monsters, then by distance.</summary>
    public static int SortObjectByDistance(CObjectBase a, CObjectBase b)
    {
        int order = Selected(b).CompareTo(Selected(a));
        if (order == 0 && a.m_eObjectType != b.m_eObjectType)
        {
            order = Rank(b).CompareTo(Rank(a));
        }
        return order != 0 ? order : CGameUtility.SortObjectByDistance(a, b);

        static bool Selected(CObjectBase thing) => thing.SelectObject != CObjectBase.ESelect.ST_NONE;
        static int Rank(CObjectBase thing) => (int)thing.m_eObjectKind * 2 + (thing is CActorNpcNormal ? 1 : 0);
    }

    private void LoadObjects()
    {
        while (!CSceneLoadManager.s_blLoading && NextToLoad() is { } next)
        {
            _loadingObjects.Remove(next, out SObjectLoadingInfo info);
            next.m_blInLoading = false;
            if (next.Inited && next.InViewport && (IsFluent || IsSurelyView(next)) && (HasRoom(next.m_eObjectType) || IsSurelyView(next)))
            {
                LoadModel(next, info);
            }
        }
    }

    /// <summary>The next model to load. There is a pause between two, except during the loading screen and for models that are already in a pool.</summary>
    private CObjectBase? NextToLoad()
    {
        bool paused = !CLoading.Background && _loads.Runs;
        CObjectBase? next = null;
        foreach ((CObjectBase waiting, SObjectLoadingInfo info) in _loadingObjects)
        {
            if (waiting == null)
            {
                _loadingObjects.Remove(waiting!); // destroyed while it was waiting
            }
            else if ((!paused || IsWaiting(info.ResPath)) && (next is null || SortObjectByDistance(waiting, next) < 0))
            {
                next = waiting;
            }
        }
        if (next is not null && !paused)
        {
            _loads.Begin();
        }
        return next;
    }

    private void LoadModel(CObjectBase thing, SObjectLoadingInfo info)
    {
        Node? model = FindRestoreQueue(info.ResPath);
        if (model == null && info.IsBatchRes && _batchResource.TryGetValue(info.ResPath, out Node? placed) && placed != null)
        {
            model = placed.Copy(null);
            DestroyNow(model.Get<CObjectBase>());
            model.ActiveSelf = true;
        }
        model ??= MakeResource(info.ResPath);
        if (model != null)
        {
            thing.UpdateResource(model, info.ResPath);
        }
    }
}
