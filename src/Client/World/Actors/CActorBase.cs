using static Tiv.EObjectBaseType;

namespace Tiv;

/// <summary>
/// Base of all monsters, NPCs, pets and players. They move, fight and fall as the server announces; the player's own character also
/// as the player steers it.
/// </summary>
internal abstract partial class CActorBase : CObjectBase
{
    public const float c_fBattleTime = 10;
    private const float LabelMargin = 0.3f;

    private CapsuleCollider? _body;
    private float m_fBattleTime;
    private double _blow;
    private double m_fLastSyncTime;

    /// <summary>The registry's data about this character.</summary>
    public CEnterActor? EnterActor { get; set; }

    /// <summary>True for things such as buildings: they never move and have no animations of a character.</summary>
    public bool NotActor { get; protected set; }
    public bool m_blBattleMode { get; private set; }

    /// <summary>True for some seconds after the last blow. Using a skill on oneself also begins the battle stance, but doesn't count as fighting.</summary>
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
            NavAgent = NavAgent; // a character that the player goes to must not count as an obstacle
        }
    }

    /// <summary>The line above the name.</summary>
    public virtual string GetJobName() => "";

    /// <summary>Seconds since the server last told the position.</summary>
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
        m_UILabelTop?.Init(this, m_fBBoxHeight + LabelMargin, GetName(), GetJobName(),
            checkViewport: true, IsMine ? OT_MY_EXCEPTION : m_eObjectType);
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
        ShowBody(); // another character will use this model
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
        NotActor = false;
        m_blBattleMode = false;
        m_fBattleTime = 0;
        _lag = 0;
        // the server doesn't tell the end of dashes out of sight
        Dash = null;
        LINKED_TARGETOID = 0;
        (m_nPartyTargetNum, m_nTeamBattleGuildTargetMark) = (-1, -1);
        base.ClearObject();
        EnterActor = null;
    }

    /// <summary>Sets the health that is left after a hit; at 0 the character falls.</summary>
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

    /// <summary>Called at the end of each derived class's initialisation.</summary>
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
        CreateHud(); // hidden characters have no name label
        PartyTargetNum = CNetData.s_Instance.Party.GetPartyTargetNum(m_nID);
    }

    /// <summary>Puts the character into its battle stance for ten seconds.</summary>
    /// <param name="blows">True if a blow was given or taken.</param>
    protected void BeginBattle(bool blows = true) =>
        (m_blBattleMode, m_fBattleTime, _blow) = (true, c_fBattleTime, blows ? Clock.Now : _blow);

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

    /// <summary>Requests the model when the character comes into view, and returns it to the pool when it leaves.</summary>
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
            _body.Radius = m_fBBoxRadius;
            _body.Height = m_fBBoxHeight;
            _body.Center = new Vector3(0, m_fBBoxHeight / 2, 0);
        }
    }
}
