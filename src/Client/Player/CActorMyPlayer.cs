namespace Tiv;

/// <summary>The player's own character. There is at most one, and it is kept from map to map.</summary>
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

    /// <summary>The number of the player's character; known before the character appears on a map.</summary>
    public static uint MyUID => HasInstance ? s_Instance.m_nID : CNetData.HasInstance ? CNetData.s_Instance.MyPlayerID : 0;

    /// <summary>True in the safe part of a town. Its gardens don't belong to it.</summary>
    public static bool IsInTown => HasInstance && CMapManager.On(EMapType.MT_TOWN) && s_Instance.InSafeZone;

    public override EPlayerType GetPlayerType => EPlayerType.PT_MYPLAYER;

    /// <summary>True if the character holds its position and only fights within its reach.</summary>
    public bool IsFixPosition { get; set; }

    /// <summary>True if helpful skills are used on the player instead of the target.</summary>
    public bool SelfOn { get; set; } = true;

    /// <summary>True while a buff replaces the class's basic attacks by others.</summary>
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
            if (CGameTable.PlayerSkill.GetValue(skill) is
                { m_Skill_Atk_Series: ESkillAttackSeries.SAS_SPELL_SKILL, m_Use_Level: not 0, m_Skill_Type: ESkillType.ST_Change } row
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

    /// <summary>Ends everything the character was doing, for example when it arrives at another place.</summary>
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

    /// <summary>Updates the bar with the player's own health above the character, also without a party.</summary>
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

    /// <summary>Shows a ring around the player's own character on maps where all players have the same name.</summary>
    private void ShowOwnRing()
    {
        _ownRing ??= Node.Add<SelectionRing>();
        (_ownRing.Color, _ownRing.Radius) = (s_OwnColor, OwnRing);
        _ownRing.Enabled = IsAlive
            && (CMapManager.On(EMapType.MT_WORLDBOSS) || (CMapManager.HasInstance && CMapManager.s_Instance.IsNotPlayerInfo));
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
