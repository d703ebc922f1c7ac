using System.Globalization;
using static Tiv.EObjectBaseType;

namespace Tiv;

/// <summary>
/// Base of everything the server places in the world: players, monsters, NPCs, pets and things. The registry takes it from a pool;
/// its visible model is loaded only while it is in view.
/// </summary>
internal abstract partial class CObjectBase : Component
{
    private const float c_fMaterialFxRunTime = 2;
    private const float MaterialFxRest = float.PositiveInfinity; // until the character gets up or its model is returned

    private static readonly string[] s_strTags = ["Untagged", "tagActor", "tagArea", "tagInteraction", "tagDestroy"];
    private static readonly Dictionary<EObjectBaseType, Dictionary<string, CObjectBase>> s_dicObjects = [];

    /// <summary>Seconds until the body dissolves, and until a local object is removed; 0 means never.</summary>
    protected float m_fMaterialFxRunTick;
    protected float m_fSelfRemoveObjectTick;

    private bool m_blInited;
    private int _said;

    public enum EObjectKind
    {
        OK_NONE, OK_ACTOR, OK_AREA, OK_INTERACTION, OK_DESTROY, OK_MAX,
    }

    public enum EShowType
    {
        ST_NO, ST_ON, ST_QUEST,
    }

    public uint m_nID { get; private set; }
    public string m_strID { get; private set; } = "";
    public string m_strName { get; protected set; } = "";
    public EObjectKind m_eObjectKind { get; private set; }
    public EObjectBaseType m_eObjectType { get; protected set; }

    /// <summary>True if only this client knows the object, not the server.</summary>
    public bool m_blIsLocalObject { get; private set; }
    public uint m_nTableIndex { get; private set; }
    public int m_nTeam { get; set; }

    /// <summary>The world that a player comes from.</summary>
    public int m_nOriginWorld { get; set; }

    /// <summary>The quest that needs this object; 0 if none.</summary>
    public uint m_nQuestIndex { get; protected set; }

    public string Tag => s_strTags[(int)m_eObjectKind];
    public bool IsMyPlayer => this is CActorPlayer { GetPlayerType: CActorPlayer.EPlayerType.PT_MYPLAYER };
    public bool InSafeZone => CMapManager.HasInstance && CMapManager.s_Instance.IsSaftyZone(Node.Position);
    public bool IsQustObject => m_nQuestIndex != 0;

    public virtual bool IsAlive => true;

    /// <summary>True if the player can select it.</summary>
    public virtual bool IsTargeting => true;

    /// <summary>True if it turns towards the player.</summary>
    public virtual bool IsRotation => true;

    /// <summary>The number of its placement on the map.</summary>
    public virtual uint BatchIndex => 0;
    public EShowType ShowType { get; set; }

    /// <summary>True when the object is ready and has a position. Maps are told when this changes.</summary>
    public bool Inited
    {
        get => m_blInited && Vector3.DistanceSquared(Node.Position, CGameUtility.s_vInvalidPos) >= 1e-10f;
        set
        {
            if (m_blInited != value)
            {
                m_blInited = value;
                Broker.Publish(new WorldMessages.Placed(this, value));
            }
        }
    }

    /// <summary>All objects of a type that are ready, except the player's own character; null if there has never been one.</summary>
    public static IReadOnlyDictionary<string, CObjectBase>? GetDicObjects(EObjectBaseType type) => s_dicObjects.GetValueOrDefault(type);

    public void SetTableIndex(uint index) => m_nTableIndex = index;
    public virtual void SetQustObject(uint quest) => m_nQuestIndex = quest;
    public virtual string GetName() => m_strName;

    /// <summary>The player has clicked the object.</summary>
    public virtual void OnPicking() { }

    public void ShowTalk(uint talk) => CGameUtility.ShowTalk(talk, this);

    /// <summary>The next of several lines that an object says in turn.</summary>
    public string InTurn(string lines)
    {
        string[] all = lines.Split("<@>");
        return all[_said++ % all.Length];
    }

    public virtual void SetPosition(Vector3 position) => Node.Position = position;
    public virtual void SetRotation(float degrees) => Node.Rotation = Yaw(degrees);

    /// <summary>The direction of a node in degrees; 0 looks along z.</summary>
    public static float YawOf(Node node)
    {
        Vector3 forward = Vector3.Transform(Vector3.UnitZ, node.Rotation);
        return MathF.Atan2(forward.X, forward.Z) * 180 / MathF.PI;
    }

    internal static Quaternion Yaw(float degrees) => Quaternion.CreateFromAxisAngle(Vector3.UnitY, degrees * MathF.PI / 180);

    /// <summary>Called at the end of each derived class's initialisation.</summary>
    protected void InitBase(string id, string name, EObjectKind kind, EObjectBaseType type, bool isLocal)
    {
        m_nID = uint.TryParse(id, CultureInfo.InvariantCulture, out uint number) ? number : 0;
        m_strID = id;
        m_strName = name;
        m_eObjectKind = kind;
        m_eObjectType = type;
        m_blIsLocalObject = isLocal;
        Node.Tag = Tag;
        WorldLayer.Set(Node, kind == EObjectKind.OK_ACTOR ? WorldLayer.InGameActor : WorldLayer.InGameObject);
        if (type != OT_NONE && !IsMyPlayer)
        {
            s_dicObjects.GetOrCreateValue(type)[id] = this;
        }
        if (m_strBaseResPath.Length > 0)
        {
            CResManager.s_Instance.AddObjectLoading(this, m_strBaseResPath, isBatchRes: false);
            m_strBaseResPath = "";
        }
        LeaveLabel();
        m_fMaterialFxRunTick = m_fSelfRemoveObjectTick = 0;
        if (kind != EObjectKind.OK_ACTOR)
        {
            InitNavObstacle();
            Inited = true;
        }
    }

    /// <summary>Resets the object for its pool.</summary>
    public virtual void ClearObject()
    {
        UpdateObstacleCell(enable: false);
        if (s_dicObjects.TryGetValue(m_eObjectType, out Dictionary<string, CObjectBase>? known)
            && ReferenceEquals(known.GetValueOrDefault(m_strID), this))
        {
            known.Remove(m_strID);
        }
        LeaveLabel();
        RestoreResource();
        m_nTableIndex = m_nQuestIndex = 0;
        _said = 0;
        ResetBody();
        InViewport = false;
        m_blInLoading = false;
        Inited = false;
        m_eAttackTargetObjectType = OT_NONE;
        m_nAttackTargetObjectID = 0;
        m_nAttackSkillIndex = 0;
        if (CActorMyPlayer.HasInstance && !IsMyPlayer)
        {
            if (CActorMyPlayer.s_Instance.IsAttackTarget(this))
            {
                CActorMyPlayer.s_Instance.ResetAttackTarget();
            }
            CActorMyPlayer.s_Instance.DeselectedObject(this);
        }
    }

    protected override void OnFrame()
    {
        if (!IsMyPlayer && !m_blInited)
        {
            Inited = true;
        }
        if (m_UILabelTop == null && m_nID != 0 && CMapManager.HasInstance && Inited)
        {
            CreateHud();
        }
        if (RunsOut(ref m_fMaterialFxRunTick))
        {
            Fade();
        }
        if (RunsOut(ref m_fSelfRemoveObjectTick))
        {
            CResManager.s_Instance.DeleteObject(m_eObjectType, m_nID);
        }
        UpdateRim();
        UpdateShade();
    }

    /// <summary>Dissolves the body of a defeated character, until it revives.</summary>
    protected virtual void Fade() => RunMaterialFx(c_fMaterialFxRunTime, blReverse: true, MaterialFxRest);

    protected override void OnDestroyed() => ClearObject();

    private static bool RunsOut(ref float left)
    {
        if (left <= 0)
        {
            return false;
        }
        left = Math.Max(0, left - Clock.Delta);
        return left == 0;
    }
}
