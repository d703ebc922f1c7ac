using static Tiv.CHudUnitManager.EHUD_TYPE;
using static Tiv.EObjectBaseType;

namespace Tiv;

/// <summary>A monster. It remembers who has hit it, so that others can leave it to them for a moment.</summary>
internal sealed class CActorMonster : CActorBase
{
    private const float Remembered = 2;

    // The movements of creatures are made for these speeds.
    private const float RunStride = 3.5f;
    private const float WalkStride = 1.2f;

    private const float Great = 1.5f;
    private const float HomeTime = 2.5f;

    /// <summary>What flies off it grows with its radius, within these bounds: on a great body the usual size would be lost.</summary>
    private const float LeastChips = 1, MostChips = 2.4f;

    /// <summary>So many levels above a player its name turns orange, then red.</summary>
    public const int Stronger = 4, MuchStronger = 7;

    private readonly Dictionary<uint, double> m_dicAttackerPlayer = [];
    private CGameTable.SMonsterData m_sMonsterData;

    public CEnterMonster? EnterMonster => EnterActor as CEnterMonster;
    public EMonsterType MonsterType => m_sMonsterData.Grade;
    public EMonsterKind MonsterKind => m_sMonsterData.Monster_Kind;

    /// <summary>So large that one has to stand back, and the camera, too.</summary>
    public bool IsGreat => MonsterType == EMonsterType.MT_BOSS && m_fBBoxRadius > Great;

    /// <summary>It begins fights.</summary>
    public bool AttackFirst => m_sMonsterData.Tendency;

    public override bool IsTargeting => m_sMonsterData.Is_Target;
    public override bool IsRotation => m_sMonsterData.Is_Rotation;

    /// <summary>Who is slowed moves the feet slower, too.</summary>
    public override float MoveAinSpeed => MoveSpeed <= 0 ? 1 : Math.Clamp(MoveSpeed / (MoveMode == EMoveMode.Walk && HaveAnimation(Walk) ? WalkStride : RunStride), 0.25f, 3);
    public override uint BatchIndex => EnterMonster?.MonsterData?.m_nBatchIdx ?? 0;

    public override ESelect SelectObject
    {
        get => base.SelectObject;
        set
        {
            if (base.SelectObject == ESelect.ST_NONE && value != ESelect.ST_NONE && IsAlive && IsMuchStronger
                && !CMapManager.IsGreatBossMap) // there a warning would lie over what is said at the start
            {
                CActorMyPlayer.s_Instance.HearOfStrength(m_nTableIndex, GetName(), Level); // a red name alone was understood too late
            }
            base.SelectObject = value;
            if (value is ESelect.ST_SELECT or ESelect.ST_ATTACK_TARGET && m_UILabelTop is { ACTIVE: true })
            {
                m_UILabelTop.SetRandomMonsterIcon();
            }
        }
    }

    public void InitMonster(string id, string name, bool isLocal)
    {
        m_sMonsterData = CGameTable.MonsterData.GetValue(m_nTableIndex);
        m_fLocalScale = m_sMonsterData.Model_Size_Ratio > 0 ? m_sMonsterData.Model_Size_Ratio : 1;
        InitActor(id, name, OT_ACTOR_MONSTER, isLocal);
        if (CMapManager.HasInstance && CMapManager.s_Instance.FindMonster(BatchIndex) is { } placed)
        {
            ShowType = (EShowType)placed.m_monsterProperties.m_nShowType;
        }
    }

    public override void CreateHud()
    {
        base.CreateHud();
        if (m_sMonsterData.Talk_Id != 0)
        {
            m_UILabelTop?.AddButton(HT_NPC_TALK_BUTTON, $"UI_HUD_Minimap_{UI_MINIMAP_ICON.Npc_Quest}", OnOpenTalk);
        }
        if (MonsterType == EMonsterType.MT_BOSS)
        {
            m_UILabelTop?.AddMark(HT_BOSS_MARK, "UI_Main_Icon_QuestMonsterBoss");
        }
        ShowQuest();
    }

    public override void SetQustObject(uint quest)
    {
        base.SetQustObject(quest);
        ShowQuest();
    }

    /// <summary>Warns of those who are stronger than my character.</summary>
    public override Color GetDefaultColor() => IsAlive ? ColorOf(Level - CNetData.s_Instance.GetMyPlayerLevel()) : base.GetDefaultColor();

    /// <summary>In towers and wars the same kind is as strong as the place.</summary>
    public int Level => EnterMonster?.MonsterData is { m_bLevel: > 0 } told ? told.m_bLevel : m_sMonsterData.Level;

    /// <summary>Its name is red.</summary>
    public bool IsMuchStronger => Level - CNetData.s_Instance.GetMyPlayerLevel() >= MuchStronger;

    public static Color ColorOf(int levelsAbove) => levelsAbove switch
    {
        >= MuchStronger => new Color(1, 0, 0),
        >= Stronger => CGameUtility.RGBToColor(255, 127, 0),
        _ => Color.White,
    };

    /// <summary>What shines round a creature as long as it lives is an effect of its name; most have none.</summary>
    public override void UpdateResource(Node? model, string path)
    {
        base.UpdateResource(model, path);
        if (model != null && IsAlive)
        {
            CResManager.s_Instance.AddFX(path.Replace("Actor/", "Effects/", StringComparison.Ordinal), 0, model, isImmediately: true);
        }
    }

    public override void SetDead()
    {
        base.SetDead();
        m_Resource?.ActiveBelow<CInstFx>().ForEach(static light => light.DeleteFx());
        m_UILabelTop?.RemoveMark(HT_BOSS_MARK);
        ShowQuest();
        if (MonsterType != EMonsterType.MT_NONE && CActorMyPlayer.HasInstance)
        {
            CActorMyPlayer.s_Instance.Watch(this, AniLength(Death));
        }
    }

    /// <summary>Nobody dies here: it is on its way home.</summary>
    protected override void Fade()
    {
        base.Fade();
        if (InViewport)
        {
            CResManager.s_Instance.AddFX("Effects/Monster/Home", HomeTime, Node.Position, Quaternion.Identity, scale: Math.Clamp(m_fBBoxRadius, LeastChips, MostChips));
        }
    }

    public override void OnAttackBegin(uint skill, float attackSpeed, EObjectBaseType targetType, uint target)
    {
        base.OnAttackBegin(skill, attackSpeed, targetType, target);
        if (target == CActorMyPlayer.MyUID)
        {
            CPerformanceChecker.Present?.UpdateMonsterAttack(this);
        }
        if (CGameTable.MonsterSkill.TryGet(skill, out var row))
        {
            ShowAttack(skill, row.Ani_Name, row.Ani_Speed * attackSpeed);
            ShowTalk(row.Talk_Id);
        }
    }

    public override CObjectBase? OnReactBegin(SHit hit)
    {
        CObjectBase? attacker = base.OnReactBegin(hit);
        if (EnterActor != null)
        {
            EnterActor.CurHP = hit.CurHP;
        }
        if (hit.AttackerType == OT_ACTOR_PLAYER && hit.AttackerID != 0)
        {
            if (hit.AttackerID == CActorMyPlayer.MyUID)
            {
                CPerformanceChecker.Present?.UpdateMonsterReact(this, hit.Damage);
                ShowChips(attacker, hit.Damage);
            }
            CNetData.s_Instance.AddBossDamage(hit.AttackerID, hit.Damage);
            Broker.Publish(new WorldMessages.MonsterHit(this, attacker, hit.AttackerID, hit.Damage));
            m_dicAttackerPlayer[hit.AttackerID] = Clock.RealNow;
        }
        if (hit.CurHP < 1)
        {
            CPerformanceChecker.Present?.UpdateMonsterDead(this);
            SetDead();
            m_dicAttackerPlayer.Clear();
        }
        return attacker;
    }

    /// <summary>What it is made of flies off under my character's blows: an effect of its name.</summary>
    private void ShowChips(CObjectBase? attacker, int damage)
    {
        if (attacker != null && damage > 0 && InViewport)
        {
            CResManager.s_Instance.AddFX(m_sMonsterData.ResPatch.Replace("Actor/Monster", "Effects/Chips", StringComparison.Ordinal), 1, StruckAt(attacker), Node.Rotation,
                scale: Math.Clamp(m_fBBoxRadius, LeastChips, MostChips));
        }
    }

    public override void ClearObject()
    {
        m_dicAttackerPlayer.Clear();
        base.ClearObject();
        m_sMonsterData = default;
    }

    /// <summary>Somebody is about to hit it.</summary>
    public void SetAttackPublicTarget(CObjectBase attacker) => m_dicAttackerPlayer[attacker.m_nID] = Clock.RealNow;

    /// <summary>My character may take it: nobody else has, or those who did belong to its party.</summary>
    public bool IsAttackPublicTarget()
    {
        CNetData.CPartyData party = CNetData.s_Instance.Party;
        bool free = true;
        foreach ((uint attacker, double hit) in m_dicAttackerPlayer)
        {
            if (Clock.RealNow - hit >= Remembered)
            {
                continue;
            }
            if (attacker == CActorMyPlayer.MyUID || party.IsPartyMember(attacker))
            {
                return true;
            }
            free = false;
        }
        return free || party.IsPartyTarget(m_nID);
    }

    private void OnOpenTalk() => ShowTalk(m_sMonsterData.Talk_Id);
    private void ShowQuest() => ShowMark(HT_QUEST_MARK, IsQustObject && IsAlive ? "UI_Main_Icon_QuestMonster" : "");
}
