using static Tiv.EObjectBaseType;

namespace Tiv;

/// <summary>
/// The registry of all objects in the world, by kind and number. It creates and finds them, loads their models gradually, and keeps
/// returned ones in pools.
/// </summary>
[Lasts(Life.Program)]
internal sealed partial class CResManager : MonoSingleton<CResManager>
{
    private const uint FirstLocalID = 0xF0000000;
    private const int FpsMin = 13;
    private const float NO_INPUT_TIME = 3600;
    private const float UPDATE_DRAIN_TIME = 10;
    private const float UPDATE_VISIBLE_TIME = 1;

    private readonly FPSCounter _FPS = new();
    private uint _localInstID = FirstLocalID;
    private float _noInputTime;
    private readonly Pause _drains = new(UPDATE_DRAIN_TIME);
    private readonly Pause _showsAndHides = new(UPDATE_VISIBLE_TIME);

    public Dictionary<uint, CEnterPlayer> EnterPlayers { get; } = [];
    public Dictionary<uint, CEnterMonster> EnterMonsters { get; } = [];
    public Dictionary<uint, CEnterNpcNormal> EnterNpcNormals { get; } = [];
    public Dictionary<uint, CEnterNpcAction> EnterNpcActions { get; } = [];
    public Dictionary<uint, CEnterDropitem> EnterDropitems { get; } = [];
    public Dictionary<uint, CEnterPet> EnterPets { get; } = [];
    public Dictionary<uint, CEnterArea> EnterAreas { get; } = [];

    /// <summary>Areas that are about to be struck, with their radius.</summary>
    public Dictionary<uint, (Vector3 Place, float Reach)> Signs { get; } = [];
    public Dictionary<uint, CEnterInteraction> EnterInteractions { get; } = [];
    public Dictionary<uint, CEnterDestroy> EnterDestroy { get; } = [];

    public int AverageFPS => _FPS.Average;
    public float CurrentFPS => _FPS.Current;

    /// <summary>
    /// True if the frame rate is high enough for less important effects. Also before it has been measured, and on computers without
    /// a graphics card, where it is always low.
    /// </summary>
    public bool IsFluent => AverageFPS == 0 || AverageFPS >= FpsMin || Quality.Cheap;

    /// <summary>True if somebody seems to be watching: there was input during the last hour, and no film hides the world.</summary>
    public bool IsWatched => _noInputTime <= NO_INPUT_TIME
        && !(CUIResources.HasInstance && CUIResources.s_Instance.MovieManager is { m_bPlay: true, ShowsScenes: false });

    /// <summary>A number for a local object that no server uses.</summary>
    public uint GetLocalInstID() => ++_localInstID;

    public CActorPlayer? FindPlayer(uint id) => EnterPlayers.GetValueOrDefault(id)?.ActorObj.Alive();
    public CActorMonster? FindMonster(uint id) => EnterMonsters.GetValueOrDefault(id)?.ActorObj.Alive();
    public CActorNpcAction? FindNpcAction(uint id) => EnterNpcActions.GetValueOrDefault(id)?.ActorObj.Alive();
    public CActorPet? FindPet(uint id) => EnterPets.GetValueOrDefault(id)?.ActorObj.Alive();
    public CDropitemBase? FindDropitem(uint id) => EnterDropitems.GetValueOrDefault(id)?.MapObj.Alive();
    public CObjectArea? FindAreaObject(uint id) => EnterAreas.GetValueOrDefault(id)?.MapObj.Alive();
    public CObjectInteraction? FindInteractionObject(uint id) => EnterInteractions.GetValueOrDefault(id)?.MapObj.Alive();
    public CObjectDestroy? FindDestroyObject(uint id) => EnterDestroy.GetValueOrDefault(id)?.MapObj.Alive();

    public CActorBase? FindActor(EObjectBaseType type, uint id) => FindObject(type, id) as CActorBase;
    public CObjectBase? FindObject(EObjectBaseType type, uint id) => Find(type, id)?.Object.Alive();
    public bool IsEnterObject(EObjectBaseType type, uint id) => Find(type, id) != null;

    /// <summary>Adds all objects in the world to the list, kind by kind.</summary>
    public void CollectObjects(List<CObjectBase> objects)
    {
        Collect(EnterPlayers);
        Collect(EnterMonsters);
        Collect(EnterNpcNormals);
        Collect(EnterNpcActions);
        Collect(EnterDropitems);
        Collect(EnterPets);
        Collect(EnterAreas);
        Collect(EnterInteractions);
        Collect(EnterDestroy);

        void Collect<T>(Dictionary<uint, T> entries) where T : IEntry
        {
            foreach (T entry in entries.Values)
            {
                if (entry.Object.Alive() is { } found)
                {
                    objects.Add(found);
                }
            }
        }
    }

    protected override void Init()
    {
        base.Init();
        MakeRoots();
        App.LowMemory.Add(ClearMemory);
    }

    protected override void OnFrame()
    {
        WatchInput();
        _FPS.Advance(Clock.RealDelta);
        RecountVisible();
        LoadObjects();
        LoadPlayers();
        if (!_drains.Runs)
        {
            _drains.Begin();
            DrainPools();
            UpdateDrainSound();
            ClearMemoryNowAndThen();
        }
        if (!_showsAndHides.Runs)
        {
            _showsAndHides.Begin();
            PromoteDummies();
            CAudioSourceFX.UpdateAudioSourceFX();
        }
    }

    protected override void OnDestroyed()
    {
        App.LowMemory.Remove(ClearMemory);
        base.OnDestroyed();
    }

    private IEntry? Find(EObjectBaseType type, uint id) => type switch
    {
        OT_ACTOR_PLAYER => EnterPlayers.GetValueOrDefault(id),
        OT_ACTOR_MONSTER => EnterMonsters.GetValueOrDefault(id),
        OT_ACTOR_NPC_NORMAL => EnterNpcNormals.GetValueOrDefault(id),
        OT_ACTOR_NPC_ACTION => EnterNpcActions.GetValueOrDefault(id),
        OT_DROP_ITEM => EnterDropitems.GetValueOrDefault(id),
        OT_ACTOR_PET => EnterPets.GetValueOrDefault(id),
        OT_OBJECT_AREA => EnterAreas.GetValueOrDefault(id),
        OT_OBJECT_INTERACTION => EnterInteractions.GetValueOrDefault(id),
        OT_OBJECT_DESTROY => EnterDestroy.GetValueOrDefault(id),
        _ => null,
    };

    private void WatchInput()
    {
        bool present = Input.Touches.Count > 0 || Input.Events.Count > 0 || !CGameManager.s_blInGameStart;
        _noInputTime = present ? 0 : _noInputTime + Clock.Delta;
        for (int i = 0; i < Input.Touches.Count; i++)
        {
            if (Input.Touches[i].Phase == TouchPhase.Began)
            {
                ClickEffect(Input.Touches[i].Position);
            }
        }
    }
}
