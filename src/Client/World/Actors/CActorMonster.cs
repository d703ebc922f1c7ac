using static Tiv.CHudUnitManager.EHUD_TYPE;
using static Tiv.EObjectBaseType;

namespace Tiv;

/// <summary>A monster. It remembers who attacked it, so that other players can leave it to them.</summary>
internal sealed class CActorMonster : CActorBase
{
    private const float Remembered = 2;

    // The speeds for which the animations of creatures were made, in metres per second.
    private const float RunStride = 3.5f;
    private const float WalkStride = 1.2f;

    private const float Great = 1.5f;
    private const float HomeTime = 2.5f;

    /// <summary>Limits for the size of the effect when a creature is hit. It grows with the radius, as it would be too small on large bodies.</summary>
    private const float LeastChips = 1, MostChips = 2.4f;

    /// <summary>How many levels a monster has to be above the player for its name to be orange, or red.</summary>
    public const int Stronger = 4, MuchStronger = 7;

    private readonly Dictionary<uint, double> m_dicAttackerPlayer = [];
    private CGameTable.SMonsterData m_sMonsterData;

    public CEnterMonster? EnterMonster => EnterActor as CEnterMonster;
    public EMonsterType MonsterType => m_sMonsterData.Grade;
    public EMonsterKind MonsterKind => m_sMonsterData.Monster_Kind;

    /// <summary>True for bosses so large that the player and the camera have to stand back.</summary>
    public bool IsGreat => MonsterType == EMonsterType.MT_BOSS && m_fBBoxRadius > Great;

    /// <summary>True if it attacks by itself.</summary>
    public bool AttackFirst => m_sMonsterData.Tendency;

    public override bool IsTargeting => m_sMonsterData.Is_Target;
    public override bool IsRotation => m_sMonsterData.Is_Rotation;

    /// <summary>The animation follows the speed, so a slowed monster also moves its feet more slowly.</summary>
    public override float MoveAinSpeed
    {
        get
        {
            if (MoveSpeed <= 0)
            {
                return 1;
            }
            float stride = MoveMode == EMoveMode.Walk && HaveAnimation(Walk) ? WalkStride : RunStride;
            return Math.Clamp(MoveSpeed / stride, 0.25f, 3);
        }
    }
    public override uint BatchIndex => EnterMonster?.MonsterData?.m_nBatchIdx ?? 0;

    public override ESelect SelectObject
    {
        get => base.SelectObject;
        set
        {
            if (base.SelectObject == ESelect.ST_NONE && value != ESelect.ST_NONE && IsAlive && IsMuchStronger
                && !CMapManager.Rules.IsGreatBoss) // at a great boss the warning would cover the first announcements
            {
                CActorMyPlayer.s_Instance.HearOfStrength(m_nTableIndex, GetName(), Level); // players noticed a red name too late
            }
            if (base.SelectObject != ESelect.ST_ATTACK_TARGET && value == ESelect.ST_ATTACK_TARGET && MonsterType == EMonsterType.MT_BOSS)
            {
                CUIManager.s_Instance.m_UIMainHUD?.UIPlayerInfo.WarnOfLack();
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

    /// <summary>The colour of its name, which warns of monsters stronger than the player.</summary>
    public override Color GetDefaultColor() => IsAlive ? ColorOf(Level - CNetData.s_Instance.GetMyPlayerLevel()) : base.GetDefaultColor();

    /// <summary>The monster's level. In towers and wars the server sets it, otherwise the table.</summary>
    public int Level => EnterMonster?.MonsterData is { m_bLevel: > 0 } told ? told.m_bLevel : m_sMonsterData.Level;

    /// <summary>True if the monster is so much stronger that its name is red.</summary>
    public bool IsMuchStronger => Level - CNetData.s_Instance.GetMyPlayerLevel() >= MuchStronger;

    public static Color ColorOf(int levelsAbove) => levelsAbove switch
    {
        >= MuchStronger => new Color(1, 0, 0),
        >= Stronger => CGameUtility.RGBToColor(255, 127, 0),
        _ => Color.White,
    };

    /// <summary>Also shows the creature's own lasting effect, which has the same name as its model. Most creatures have none.</summary>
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

    /// <summary>Shows the effect of a creature that goes home after its defeat.</summary>
    protected override void Fade()
    {
        base.Fade();
        if (InViewport)
        {
            CResManager.s_Instance.AddFX("Effects/Monster/Home", HomeTime, Node.Position,
                Quaternion.Identity, scale: Math.Clamp(m_fBBoxRadius, LeastChips, MostChips));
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

    /// <summary>Shows small pieces flying off when the player hits the creature. The effect has the same name as its model.</summary>
    private void ShowChips(CObjectBase? attacker, int damage)
    {
        if (attacker != null && damage > 0 && InViewport)
        {
            CResManager.s_Instance.AddFX(m_sMonsterData.ResPatch.Replace("Actor/Monster", "Effects/Chips", StringComparison.Ordinal),
                1, StruckAt(attacker), Node.Rotation, scale: Math.Clamp(m_fBBoxRadius, LeastChips, MostChips));
        }
    }

    public override void ClearObject()
    {
        m_dicAttackerPlayer.Clear();
        base.ClearObject();
        m_sMonsterData = default;
    }

    /// <summary>Notes that a player attacks this monster.</summary>
    public void SetAttackPublicTarget(CObjectBase attacker) => m_dicAttackerPlayer[attacker.m_nID] = Clock.RealNow;

    /// <summary>True if only the player or members of the party have attacked this monster lately, or nobody has.</summary>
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
