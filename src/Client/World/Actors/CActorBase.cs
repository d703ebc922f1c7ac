using static Tiv.EObjectBaseType;

namespace Tiv;

/// <summary>
/// Whoever lives in the world: monsters, people, pets and players. Moves, fights and dies as the server announces, or as the
/// player's control asks.
/// </summary>
internal abstract partial class CActorBase : CObjectBase
{
    public const float c_fBattleTime = 10;
    private const float LabelMargin = 0.3f;

    private CapsuleCollider? _body;
    private float m_fBattleTime;
    private double _blow;
    private double m_fLastSyncTime;

    /// <summary>What the registry knows of it.</summary>
    public CEnterActor? EnterActor { get; set; }

    /// <summary>A building or the like: it never moves, and nobody chooses its movements.</summary>
    public bool NotActor { get; protected set; }
    public bool m_blBattleMode { get; private set; }

    /// <summary>Whoever only helps themselves is ready for battle, but fights nobody.</summary>
    public bool IsFighting => m_blBattleMode && Clock.Now - _blow < c_fBattleTime;

    public override bool IsAlive => EnterActor == null || EnterActor.CurHP > 0;

    public override bool InViewport
    {
        get => base.InViewport;
        set
        {
            Load(value);
            bool changes = base.InViewport != value;
            base.InViewport = value;
            if (changes)
            {
                ShowEffects();
            }
        }
    }

    public override ESelect SelectObject
    {
        get => base.SelectObject;
        set
        {
            base.SelectObject = value;
            NavAgent = NavAgent; // nobody whom the player goes for stands in the way
        }
    }

    /// <summary>The line over the name.</summary>
    public virtual string GetJobName() => "";

    /// <summary>Seconds since the server last said where it is.</summary>
    public float GetSyncTime() => (float)(Clock.RealNow - m_fLastSyncTime);

    public void UpdateSyncTime() => m_fLastSyncTime = Clock.RealNow;

    public override void SetQustObject(uint quest)
    {
        base.SetQustObject(quest);
        NavAgent = NavAgent;
    }

    public override Color GetDefaultColor() => !IsAlive ? new Color(0.5f, 0.5f, 0.5f) : m_eObjectType switch
    {
        OT_ACTOR_NPC_NORMAL => new Color(0, 1, 0),
        OT_ACTOR_NPC_ACTION => CGameUtility.RGBToColor(255, 195, 0),
        _ => Color.White,
    };

    public override void CreateHud()
    {
        base.CreateHud();
        m_UILabelTop?.Init(this, m_fBBoxHeight + LabelMargin, GetName(), GetJobName(), checkViewport: true, IsMine ? OT_MY_EXCEPTION : m_eObjectType);
        SetLabelColor();
        ShowMarks();
        m_UILabelTop?.SetStealth(IsHide && !IsMyPlayer);
    }

    public override void UpdateResource(Node? model, string path)
    {
        bool goesOn = GoesOn(out CActorAnimation.SSample sample);
        base.UpdateResource(model, path);
        TakeAnimation(model, goesOn, sample);
        SizeBody();
        m_UILabelTop?.SetHeightOffset(m_fBBoxHeight + LabelMargin);
        HideNewBody();
    }

    public override void RestoreResourceParts()
    {
        StopMaterialFx();
        ShowBody(); // somebody else will wear it
        base.RestoreResourceParts();
    }

    public override void RestoreResource()
    {
        if (m_Resource != null)
        {
            if (CActorMyPlayer.HasInstance && this is not CActorPlayer)
            {
                CActorMyPlayer.s_Instance.DeselectedObject(this);
            }
            base.RestoreResource();
            m_ActorAnimation?.Clear();
        }
    }

    public override void ClearObject()
    {
        StopTargetMoving();
        m_ActorAnimation?.Clear();
        ClearBuffs();
        ResetStates();
        if (_body != null)
        {
            _body.Enabled = false;
        }
        (NotActor, m_blBattleMode, m_fBattleTime) = (false, false, 0);
        _lag = 0;
        (Dash, LINKED_TARGETOID) = (null, 0); // nobody is told how the dash of somebody out of sight ends
        (m_nPartyTargetNum, m_nTeamBattleGuildTargetMark) = (-1, -1);
        base.ClearObject();
        EnterActor = null;
    }

    /// <summary>What a hit has left; whoever has nothing left falls.</summary>
    protected void TakeHealth(int left)
    {
        if (EnterActor != null)
        {
            EnterActor.CurHP = left;
        }
        if (left < 1)
        {
            SetDead();
        }
    }

    /// <summary>Every kind ends its own initialisation here.</summary>
    protected void InitActor(string id, string name, EObjectBaseType type, bool isLocal)
    {
        InitBase(id, name, EObjectKind.OK_ACTOR, type, isLocal);
        _agent ??= Node.Add<NavAgent>();
        _body ??= Node.Add<CapsuleCollider>();
        _body.Enabled = true;
        SizeBody();
        m_blEnableNavObstacle |= type != OT_ACTOR_PET && !IsMyPlayer;
        InitNavObstacle();
        NavAgent = false;
        m_vKeepDir = Vector3.Transform(Vector3.UnitZ, Node.Rotation);
        TakeFirstBuffs();
        CreateHud(); // those who hide have no name
        PartyTargetNum = CNetData.s_Instance.Party.GetPartyTargetNum(m_nID);
    }

    /// <summary>Ten seconds from now on, ready to fight.</summary>
    /// <param name="blows">Given or taken.</param>
    protected void BeginBattle(bool blows = true) => (m_blBattleMode, m_fBattleTime, _blow) = (true, c_fBattleTime, blows ? Clock.Now : _blow);

    protected void EndBattle() => (m_blBattleMode, m_fBattleTime) = (false, 0);

    protected override void OnFrame()
    {
        if (!m_sAttackInfo.m_blOn && !IsReacting)
        {
            m_ActorAnimation?.CallBackEndAni();
        }
        UpdateStates(Clock.Delta);
        if (CanMove)
        {
            m_fBattleTime -= Clock.Delta;
            m_blBattleMode &= m_fBattleTime > 0;
            ChooseAnimation();
        }
        if (IsAlive)
        {
            UpdateMove(Clock.Delta);
        }
        base.OnFrame();
    }

    /// <summary>Asks for its model when it comes into view and gives it back when it leaves.</summary>
    protected virtual void Load(bool shown)
    {
        if (!shown)
        {
            RestoreResource();
        }
        else if (m_Resource == null && !m_blInLoading && EnterActor is CEnterModelled entry)
        {
            CResManager.s_Instance.AddObjectLoading(this, entry.ResPath, entry.IsBatchRes);
        }
    }

    private bool IsMine => IsMyPlayer || this is CActorPet { IsMyPet: true };

    private void SizeBody()
    {
        if (_body != null)
        {
            (_body.Radius, _body.Height, _body.Center) = (m_fBBoxRadius, m_fBBoxHeight, new Vector3(0, m_fBBoxHeight / 2, 0));
        }
    }
}
