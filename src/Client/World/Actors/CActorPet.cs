using static Tiv.EObjectBaseType;

namespace Tiv;

/// <summary>A pet. It follows its owner, and appears beside them if it is left too far behind.</summary>
internal sealed class CActorPet : CActorBase
{
    private const float c_fPlayerPetRange = 2;
    private const float c_fPlayerPetCheckRange = 3;
    private const float Lost = 15;

    /// <summary>In metres. Closer than this, the pet doesn't need to follow its owner.</summary>
    private const float Beside = 2;

    /// <summary>
    /// In metres: how far in front of its owner a weapon is held, and the room that a large one needs there. During a conversation
    /// it may also be behind the owner.
    /// </summary>
    private const float Held = 0.8f;
    private const float HeldRoom = 0.5f;

    /// <summary>In metres. The pet doesn't move for less.</summary>
    private const float Step = 0.1f;
    private static readonly Vector3[] s_corners = [new(1, 0, 1), new(1, 0, -1), new(-1, 0, 1), new(-1, 0, -1)];
    private const float StepHeight = 0.3f;

    /// <summary>In metres. How deep a pet sinks into the water when it swims.</summary>
    private const float Draught = 0.15f;
    private const string Active = "Active";
    private const string Social = "Social";

    /// <summary>Ratings of a place for the pet, from worst to best.</summary>
    private enum EPlace
    {
        Taken,
        Free,
        Seen,
    }

    private CGameTable.SPetData m_sPetData;
    private CActorPlayer? m_OwnerPlayer;
    private uint m_nOwnerOID;

    /// <summary>True if it runs to its owner, false if it only moves to a better place beside them.</summary>
    private bool _follows;

    /// <summary>The positions of its owner and of the camera when the pet last looked for a better place.</summary>
    private (Vector3 Owner, Vector3 Eye) _looked;

    /// <summary>When the pet looks again, as a moving creature may have come to its place.</summary>
    private double _looksAgain;
    private const float LooksAgain = 1;

    public CEnterPet? EnterPet { get; set; }
    public CActorPlayer? OwnerPlayer => m_OwnerPlayer.Alive();
    public CGameTable.SPetData TablePetIndex => m_sPetData;
    public uint PetIndex => EnterPet?.ActorData.m_nIndex ?? 0;
    public bool IsMyPet => m_nOwnerOID != 0 && m_nOwnerOID == CActorMyPlayer.MyUID;

    public int Level
    {
        get => EnterPet?.ActorData.m_nLevel ?? 0;
        set
        {
            if (EnterPet != null)
            {
                EnterPet.ActorData.m_nLevel = value;
            }
        }
    }

    /// <summary>Prepares the pet. It is removed again if its owner isn't there.</summary>
    public void InitPet(string id, string name, bool isLocal, uint owner)
    {
        m_nOwnerOID = owner;
        m_sPetData = CGameTable.PetData.GetValue(m_nTableIndex);
        m_OwnerPlayer = CResManager.s_Instance.FindPlayer(owner);
        MoveMode = EMoveMode.Run; // the server doesn't send it for pets
        InitActor(id, name, OT_ACTOR_PET, isLocal);
        if (m_OwnerPlayer == null)
        {
            CResManager.s_Instance.DeletePet(m_nID, restore: true);
        }
        else
        {
            m_OwnerPlayer.SetPet(this);
        }
    }

    public override string GetJobName() => OwnerPlayer is { } owner ? $"<{owner.GetName()}>" : "";
    public override Color GetDefaultColor() => OwnerPlayer?.GetDefaultColor() ?? base.GetDefaultColor();

    /// <summary>Puts the pet beside its owner: on a free place that the camera can see, if there is one, and not in the water below a pier.</summary>
    public void ComeBeside(CActorPlayer owner)
    {
        FindPlace(owner, out Vector3 place);
        StopMoving();
        SetPosition(place);
        LookAtTargetDir(owner.Node.Position);
    }

    public void SetHide(bool hide)
    {
        if (OwnerPlayer is { IsMyPlayer: true })
        {
            StealthRender(hide);
        }
        else
        {
            HideRender(hide);
        }
        m_UILabelTop?.SetStealth(hide);
    }

    /// <summary>Removes the pet while a window shows a detailed model of it.</summary>
    public void RemovePetUI() => RestoreResource();

    /// <summary>Shows the pet's special animation when its skill takes effect.</summary>
    public override void OnAttackBegin(uint skill, float attackSpeed, EObjectBaseType targetType, uint target)
    {
        if (OwnerPlayer is { IsAlive: true } && !m_sAttackInfo.m_blOn)
        {
            base.OnAttackBegin(skill, attackSpeed, targetType, target);
            if (ShowAttack(skill, Active, 1))
            {
                Say(m_sAttackInfo.m_fAniLength);
            }
        }
    }

    public override void OnActionBegin(EActionType type, uint index)
    {
        if (type == EActionType.AT_SOCIAL && IsMyPet && OwnerPlayer is { IsAlive: true }
            && ActionType == EActionType.AT_NONE && Pose() is > 0 and var length)
        {
            Say(length);
        }
    }

    /// <summary>Shows the pet's idle animation, also when it is shown in a window. Returns how many seconds it takes; 0 if the model has none.</summary>
    public float Pose()
    {
        float length = PlayOnce(Social, 1);
        m_sActionInfo = length > 0 ? new SActionInfo(EActionType.AT_SOCIAL) : default;
        if (length > 0)
        {
            m_ActorAnimation!.SetCallBackEndAni(nameof(OnActionEnd), Node);
        }
        return length;
    }

    public override void ClearObject()
    {
        base.ClearObject();
        m_OwnerPlayer = null;
        m_nOwnerOID = 0;
        EnterPet = null;
    }

    protected override void OnFrame()
    {
        if (Inited && OwnerPlayer is { } owner)
        {
            Follow(owner);
        }
        base.OnFrame();
    }

    /// <summary>Lets the pet swim where its owner wades; many pets would be under water.</summary>
    protected override float LeastHeight => Ground.Present?.Data?.Water - Draught ?? base.LeastHeight;

    /// <summary>Loads the model only after its owner's. The player's own pet keeps it when the camera looks away.</summary>
    protected override void Load(bool shown)
    {
        if (!shown && (!IsMyPet || (CMainCamera.HasInstance && CMainCamera.s_Instance.IsBehindPortrait(Node.Position))))
        {
            RestoreResource();
        }
        else if (shown && m_Resource == null && !m_blInLoading && EnterPet is { } entry
            && OwnerPlayer is { InViewport: true, PlayerDummy: null })
        {
            CResManager.s_Instance.AddObjectLoading(this, entry.ResPath, isBatchRes: false);
        }
    }

    private static bool IsLevel(Vector3 place, Vector3 other) =>
        MathF.Abs((Ground.FloorAt(place) ?? 0) - (Ground.FloorAt(other) ?? 0)) < StepHeight;

    private static bool IsSeen(Vector3 place) => !CMainCamera.HasInstance || CMainCamera.s_Instance.Shows(place);

    /// <summary>True if a creature, or a person who has stopped there, occupies the place.</summary>
    private bool IsInBody(Vector3 place, CActorPlayer owner)
    {
        foreach (CActorBase other in CResManager.s_Instance.ActorsInView)
        {
            bool stays = other is CActorMonster { IsAlive: true }
                || (other is not (CActorMonster or CActorPet) && other != owner && !other.IsMoved && !other.IsTargetMoving);
            float room = other is CActorMonster ? m_fBBoxRadius + other.m_fBBoxRadius : Room(other);
            if (stays && CGameUtility.Flat(place - other.Node.Position).Length() < room)
            {
                return true;
            }
        }
        return false;
    }

    private bool IsInWeapon(Vector3 place, CActorPlayer owner)
    {
        Vector3 ahead = Vector3.Transform(Vector3.UnitZ, owner.Node.Rotation) * Held;
        bool aslant = owner.IsMyPlayer && CUIManager.HasInstance && CUIManager.s_Instance.IsTalking;
        return Touches(ahead) || (aslant && Touches(-ahead));

        bool Touches(Vector3 end) => CGameUtility.Flat(place - owner.Node.Position - end).Length() < m_fBBoxRadius + HeldRoom;
    }

    /// <summary>True if the place is occupied or too close to an obstacle.</summary>
    private bool IsTaken(Vector3 place, CActorPlayer owner)
    {
        const float Most = 0.45f;
        float reach = MathF.Min(m_fBBoxRadius, Most);
        return IsInBody(place, owner) || IsInWeapon(place, owner)
            || (Navigation.Ground is { } ground
                && (ground.IsShunned(place) || Array.Exists(s_corners, corner => !ground.IsOpen(place + corner * reach))));
    }

    private float Room(CActorBase person) => person.m_fBBoxRadius + m_fBBoxRadius + Elbows.Pet;

    /// <summary>Finds a place beside the owner. A free place out of the camera's view is better than an occupied one.</summary>
    private EPlace FindPlace(CActorPlayer owner, out Vector3 place)
    {
        Vector3 middle = owner.Node.Position;
        (float sin, float cos) = MathF.SinCos(Luck.Any.NextSingle() * MathF.Tau);
        Vector3 first = middle + Room(owner) * new Vector3(sin, 0, cos);
        Vector3? hidden = null;
        foreach (Vector3 near in Standing.Places(Navigation.Ground, middle, first,
            near => !IsLevel(near, middle) || IsTaken(near, owner), rings: 3, apart: Beside / 3))
        {
            if (IsSeen(near))
            {
                place = near;
                return EPlace.Seen;
            }
            hidden ??= near;
        }
        place = hidden ?? Standing.Places(Navigation.Ground, middle, first, static _ => false).FirstOrDefault(middle);
        return hidden == null ? EPlace.Taken : EPlace.Free;
    }

    /// <summary>When both have stopped, the pet moves to a better place if it can't be seen or stands inside somebody.</summary>
    private void StepOut(CActorPlayer owner)
    {
        (Vector3, Vector3) looks = (owner.Node.Position, IsMyPet && CMainCamera.HasInstance ? CMainCamera.s_Instance.RestingEye : default);
        if (owner.IsMoved || owner.IsTargetMoving || IsMoved || IsTargetMoving || ActionType != EActionType.AT_NONE || m_sAttackInfo.m_blOn
            || (_looked == looks && Clock.Now < _looksAgain))
        {
            return;
        }
        (_looked, _looksAgain) = (looks, Clock.Now + LooksAgain);
        bool inside = CGameUtility.Flat(Node.Position - owner.Node.Position).Length() < Room(owner) - Step;
        if (IsMyPet && (inside || IsTaken(Node.Position, owner) || !IsSeen(Node.Position))
            && FindPlace(owner, out Vector3 place) >= (inside ? EPlace.Free : EPlace.Seen))
        {
            MoveTargetPosition(place, 0, findPath: false);
            _follows = false;
        }
    }

    /// <summary>Follows the owner. While the owner walks on, the pet aims at the owner's exact place, as it would otherwise stop at every other step.</summary>
    private void Follow(CActorPlayer owner)
    {
        float distance = Vector3.Distance(Node.Position, owner.Node.Position);
        bool ownerGoes = owner.IsMoved || owner.IsTargetMoving;
        if (_follows && IsTargetMoving && distance <= c_fPlayerPetRange)
        {
            StopTargetMoving();
        }
        float near = ownerGoes && IsTargetMoving ? c_fPlayerPetRange : c_fPlayerPetCheckRange;
        if (distance <= near)
        {
            StepOut(owner);
            return;
        }
        bool lost = distance > Lost;
        if (ActionType != EActionType.AT_NONE && (lost || ownerGoes))
        {
            OnActionEnd();
        }
        if (m_sAttackInfo.m_blOn && lost)
        {
            OnAttackEnd();
        }
        if (ActionType != EActionType.AT_NONE || m_sAttackInfo.m_blOn
            || (IsTargetMoving && !lost && Vector3.Distance(GetMoveTargetDestination(), owner.Node.Position) <= near))
        {
            return;
        }
        _follows = true;
        if (lost || MoveTargetPosition(owner.Node.Position, ownerGoes ? 0 : c_fPlayerPetRange, findPath: false) == ETargetMoving.TM_NONE)
        {
            ComeBeside(owner);
        }
    }

    private void Say(float seconds)
    {
        // an empty line means silence
        if (IsMyPet && COption.OutputPetSpeechBubble && InTurn(m_sPetData.GetBallonData(Level)) is { Length: > 0 } text)
        {
            m_UILabelTop?.SetSpeechBubbleText(text, seconds);
        }
    }
}
