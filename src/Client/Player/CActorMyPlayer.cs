namespace Tiv;

/// <summary>The character that this client controls. There is one at most, and it stays from map to map.</summary>
internal sealed partial class CActorMyPlayer : CActorPlayer
{
    private const float OwnRing = 1;

    private static readonly Color s_OwnColor = Color.Parse("#5CFF7A");
    private static CActorMyPlayer? s_Inst;

    private SelectionRing? _ownRing;
    private readonly List<uint> m_listBasicSkill = [];
    private readonly Dictionary<uint, byte> m_dicNormalSkillChangeOn = [];

    public static bool HasInstance => s_Inst != null;
    public static CActorMyPlayer s_Instance => s_Inst!;

    /// <summary>Known before the character has appeared.</summary>
    public static uint MyUID => HasInstance ? s_Instance.m_nID : CNetData.HasInstance ? CNetData.s_Instance.MyPlayerID : 0;

    /// <summary>Where nobody fights; a town's gardens lie outside.</summary>
    public static bool IsInTown => HasInstance && CMapManager.On(EMapType.MT_TOWN) && s_Instance.InSafeZone;

    public override EPlayerType GetPlayerType => EPlayerType.PT_MYPLAYER;

    /// <summary>Stays where it is and fights what comes near.</summary>
    public bool IsFixPosition { get; set; }

    /// <summary>Helpful skills are for the player, not for the target.</summary>
    public bool SelfOn { get; set; } = true;

    /// <summary>The class's basic strikes have been exchanged for others.</summary>
    public bool NormalSkillChangeOn { get; private set; }

    public override void InitPlayer(string id, string name, EPlayerClass playerClass, bool isLocal)
    {
        base.InitPlayer(id, name, playerClass, isLocal);
        m_listBasicSkill.Clear();
        m_listBasicSkill.AddRange((GetPlayerData.Normal_Skill ?? []).Where(static skill => skill != 0));
        MoveSpeed = GetPlayerData.PlayerStat.Run_Speed;
        MoveAttackPos.Reset();
        NoteInput(walks: true);
        HangDoings();
        foreach (uint skill in CGameTable.PlayerSkill.GetKeyList())
        {
            if (CGameTable.PlayerSkill.GetValue(skill) is { m_Skill_Atk_Series: ESkillAttackSeries.SAS_SPELL_SKILL, m_Use_Level: not 0, m_Skill_Type: ESkillType.ST_Change } row
                && CGameUtility.IsUseClassPrivate(playerClass, row.m_Use_Class))
            {
                SetNormalSkillChangeValue(skill, 0);
            }
        }
    }

    public void SetNormalSkillChangeValue(uint skill, byte value)
    {
        m_dicNormalSkillChangeOn[skill] = value;
        NormalSkillChangeOn = value != 0;
    }

    public override void SetPet(CActorPet? pet)
    {
        base.SetPet(pet);
        if (pet != null)
        {
            Scenes.Keep(pet.Node);
        }
    }

    /// <summary>Another place, another start: whatever the player was about is over.</summary>
    public void ResetControl(bool resetAttackTarget)
    {
        MoveAttackPos.Reset();
        StopMoving();
        NavAgent = false;
        m_vMoveInput = m_vPrevMoveDir = Vector3.Zero;
        m_nBasicSkillIndex = 0;
        m_fUpdateMoveTick = m_fSendAttackReqDelay = 0;
        GiveUpDash();
        Wish = resetAttackTarget ? new Wish() : new Wish { Against = Wish.Against };
        m_UILabelTop?.RemoveBalloons();
    }

    /// <summary>One's own health is seen where the fight is looked at, with a party and without.</summary>
    public override void UpdateHudBar()
    {
        CNetData.CPlayerGameData me = CNetData.s_Instance.m_MyPlayer;
        int number = CNetData.s_Instance.Party.Members.TryGet(m_nID, out CNetData.CPartyMember? member) ? member.m_SlotIndex : 0;
        m_UILabelTop?.SetHudBar(number, me.m_Ability.m_nMaxHP, me.m_nHP, me.m_Ability.m_nMax_MP, me.m_nMP);
        m_UILabelTop?.OnHudBarShield(HasShield);
    }

    public override void CreateHud()
    {
        base.CreateHud();
        UpdateHudBar();
        ShowOwnRing();
    }

    /// <summary>Where everybody has the same name, a ring tells which one is one's own.</summary>
    private void ShowOwnRing()
    {
        _ownRing ??= Node.Add<SelectionRing>();
        (_ownRing.Color, _ownRing.Radius) = (s_OwnColor, OwnRing);
        _ownRing.Enabled = IsAlive && (CMapManager.On(EMapType.MT_WORLDBOSS) || (CMapManager.HasInstance && CMapManager.s_Instance.IsNotPlayerInfo));
    }

    public override void ClearObject()
    {
        Wish = new Wish();
        LeaveDoings();
        Array.ForEach([m_dicPkAttackPlayer, m_dicPkReactPlayer], static known => known.Clear());
        base.ClearObject();
        if (ReferenceEquals(s_Inst, this))
        {
            s_Inst = null;
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        s_Inst = this;
        Scenes.Keep(Node);
    }
}
