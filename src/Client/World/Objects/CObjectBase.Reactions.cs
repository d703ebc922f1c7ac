/*
 * Remembers the attack an object is making and shows, with effects, numbers, camera shakes and
 * sparks, the attacks and hits it is told of. OnAttackBegin stores the skill and target, and
 * OnAttackEnd clears them. OnReactBegin runs on the struck object: it looks up the attacker and
 * the skill's effects, plays one of them, then leaves the number to ShowDamage and the plain spark
 * to ShowSpark. LastEffectType is set before an effect starts, on the object that will carry it.
 * Damage and health come ready in the SHit; nothing here computes them.
 */
using static Tiv.EDamageType;
using static Tiv.EObjectBaseType;

namespace Tiv;

/// <summary>Shows attacks and hits that the server has decided.</summary>
internal abstract partial class CObjectBase
{
    /// <summary>
    /// A share of body height: for a body 2 high, 1.4 above its node.
    /// </summary>
    private const float Chest = 0.7f;

    // The present attack.
    public uint m_nAttackSkillIndex { get; private set; }
    public EObjectBaseType m_eAttackTargetObjectType { get; private set; }
    public uint m_nAttackTargetObjectID { get; private set; }

    /// <summary>The kind of the last effect shown on this object.</summary>
    public EOptionScreenOutputEffect LastEffectType { get; set; }

    public virtual void OnAttackBegin(uint skill, float attackSpeed, EObjectBaseType targetType, uint target)
    {
        m_nAttackSkillIndex = skill;
        m_eAttackTargetObjectType = targetType;
        m_nAttackTargetObjectID = target;
        // With ST_NONE the item skill case can't match, so a player's skill gives PLAYER_SKILL
        // from 66 upwards and NONE below.
        LastEffectType = SkillEffects.Category(m_eObjectType, skill, ESkillTableType.ST_NONE);
        string path = SkillEffects.Of(m_eObjectType, skill).Use;
        if (!EffectText.IsNone(path) && CResManager.s_Instance.FindObject(targetType, target) is { InViewport: true } hit)
        {
            // The effect hangs on the target, so the target needs the kind too.
            hit.LastEffectType = LastEffectType;
            hit.MsgFx(EffectText.OfSkill(path), this, hit.Node.Rotation);
        }
    }

    public virtual void OnAttackEnd()
    {
        // Unlike LoseTarget, which keeps the skill because the attack itself goes on.
        m_nAttackSkillIndex = 0;
        m_eAttackTargetObjectType = OT_NONE;
        m_nAttackTargetObjectID = 0;
        LastEffectType = EOptionScreenOutputEffect.NONE;
    }

    /// <summary>The target of the present attack has gone.</summary>
    public void LoseTarget() => (m_eAttackTargetObjectType, m_nAttackTargetObjectID) = (OT_NONE, 0);

    /// <summary>Shows a hit. Returns the attacker; null if it isn't known here.</summary>
    public virtual CObjectBase? OnReactBegin(SHit hit)
    {
        CObjectBase? attacker = hit.Attacker;
        LastEffectType = SkillEffects.Category(hit.AttackerType, hit.SkillID, hit.SkillTable);
        SkillEffects effects = SkillEffects.Of(hit.AttackerType, hit.SkillID, hit.SkillTable);
        string rate = RateEffect(hit.AttackerType, hit.SkillID, effects.Rate);
        // A hit that hasn't landed skips effects and spark but still reaches ShowDamage, which can
        // show the miss.
        bool landed = hit.Damage >= 1 && hit.DamageType != DT_MISS;
        if (landed && InViewport)
        {
            // The special effect replaces the hit effect. If RateEffect has returned "", the hit
            // effect is played after all.
            if (hit.Effected && !EffectText.IsNone(rate))
            {
                MsgFx(EffectText.OfSkill(rate), attacker ?? this, (attacker ?? this).Node.Rotation);
                RimFx = true;
            }
            else if (!EffectText.IsNone(effects.Hit))
            {
                // A catapult's effect takes the rotation of the struck object instead of the
                // attacker's.
                bool thrown = attacker is CObjectInteraction { m_eInteractionEventType: EInteractionEventType.E_CATAPULT };
                MsgFx(EffectText.OfSkill(effects.Hit), attacker ?? this, (thrown ? this : attacker ?? this).Node.Rotation);
                RimFx = !CMapManager.IsCrossWorldBossMap || this is not CActorMonster { MonsterType: EMonsterType.MT_BOSS };
            }
        }
        // Damage 0 counts as a miss unless the skill's table row has damage value 0; then the
        // announced type stays. A skill without a row counts as able to harm.
        EDamageType shown = hit.Damage == 0 && !effects.Harmless ? DT_MISS : hit.DamageType;
        ShowDamage(hit, shown);
        // The spark stands in only where both texts are empty. A "0" in the table plays no effect
        // either, but it also keeps the spark away.
        if (landed && attacker != null && string.IsNullOrEmpty(effects.Hit) && string.IsNullOrEmpty(rate))
        {
            ShowSpark(attacker, shown, hit.ReactType);
        }
        return attacker;
    }

    public virtual void OnReactEnd() => LastEffectType = EOptionScreenOutputEffect.NONE;

    /// <summary>Shows an effect that works without a hit.</summary>
    public void OnReactEffectBegin(EObjectBaseType attackerType, uint attackerID, ESkillTableType table, uint skill)
    {
        CObjectBase? attacker = CResManager.s_Instance.FindObject(attackerType, attackerID);
        LastEffectType = SkillEffects.Category(attackerType, skill, table);
        string rate = RateEffect(attackerType, skill, SkillEffects.Of(attackerType, skill).Rate);
        // There is no fallback to the hit effect here, and no number or spark, since nothing was
        // struck.
        if (InViewport && !EffectText.IsNone(rate))
        {
            MsgFx(EffectText.OfSkill(rate), attacker ?? this, (attacker ?? this).Node.Rotation);
        }
    }

    public virtual void SetDead()
    {
        Broker.Publish(new WorldMessages.OutOfReach(this));
        if (m_Resource != null)
        {
            // Only effects below the model are stopped; without a loaded model there are none to
            // look for.
            m_Resource.ActiveBelow<Effect>().ForEach(static effect => effect.Stop());
        }
        if (m_eObjectType == OT_ACTOR_MONSTER)
        {
            LeaveLabel();
        }
    }

    /// <summary>The special effect of a skill. That against the undead is only shown on undead monsters that aren't bosses.</summary>
    private string RateEffect(EObjectBaseType attacker, uint skill, string effect)
    {
        // The length is tested first to spare the table lookup when there is nothing to show.
        bool turnsUndead = effect.Length > 0 && attacker == OT_ACTOR_PLAYER && this is CActorMonster
            && CGameTable.PlayerSkill.GetValue(skill)?.IsInEffectType(EEffectOptionType.EOT_Turn_Undead) == true;
        // An ordinary undead monster keeps the effect; an undead boss or a living monster gets "".
        return !turnsUndead || this is CActorMonster { MonsterKind: EMonsterKind.MK_UNDEAD, MonsterType: not EMonsterType.MT_BOSS }
            ? effect : "";
    }

    /// <summary>Shows the damage that the player does to others, and the attacks that miss the player.</summary>
    private void ShowDamage(SHit hit, EDamageType type)
    {
        bool mine = hit.AttackerID == CActorMyPlayer.MyUID;
        // The player's own character shows only misses. Others show only what the player did to
        // them, without misses.
        bool told = IsMyPlayer ? type == DT_MISS : mine && type is not (DT_NONE or DT_MISS);
        if (told && InViewport && COption.OutputDamageFont)
        {
            m_UILabelTop?.SetDamage(hit.Damage, type, finalAttack: hit.CurHP == 0);
        }
        // The shake depends on neither the damage font option nor the view. A critical hit gives
        // 0.3, even if it kills; an excellent or other final hit gives 0.1.
        if (!IsMyPlayer && mine && CMainCamera.HasInstance && (type is DT_CRITICAL or DT_EXCELLENT || hit.CurHP == 0))
        {
            CMainCamera.s_Instance.SetActionShakeOffset(type == DT_CRITICAL ? 0.3f : 0.1f, 0.1f);
        }
    }

    private void ShowSpark(CObjectBase attacker, EDamageType type, EReactType reaction)
    {
        // An attacker that isn't a player counts as PC_NONE.
        HitSpark spark = HitSpark.Of((attacker as CActorPlayer)?.GetPlayerClass ?? EPlayerClass.PC_NONE, type == DT_CRITICAL);
        Vector3 at = StruckAt(attacker);
        // The random factor runs from -1 to just below 1, so a spread of 0.5 shifts the spark by
        // up to 0.5 either way along the world's X. Boxes and hits with a reaction get no shift.
        at.X += !IsBox && reaction == EReactType.RT_NONE ? (Luck.Any.NextSingle() * 2 - 1) * spark.Spread : 0;
        if (CResManager.s_Instance.AddFX(spark.Path, 1, at, attacker.Node.Rotation) is { } sparks)
        {
            sparks.IsOwn = attacker.IsMyPlayer;
        }
        RimFx = true;
    }

    /// <summary>The point where the attacker hits this object: on the attacker's side, at a height they can reach.</summary>
    protected Vector3 StruckAt(CObjectBase attacker)
    {
        // Boxes keep their node's position; other bodies are struck half a radius out from it.
        Vector3 at = Node.Position
            + (IsBox ? Vector3.Zero : CGameUtility.FlatDirection(Node.Position, attacker.Node.Position) * m_fBBoxRadius / 2);
        float chest = attacker.Node.Position.Y + attacker.m_fBBoxHeight * Chest;
        // An attacker 1 high on level ground reaches 0.7; on a target 3 high that is below its
        // chest at 2.1, so 0.7 is used. If the attacker's chest is as high as the target's or
        // higher, the height is random, between 0.4 and 0.6 of the target's.
        at.Y = chest < Node.Position.Y + m_fBBoxHeight * Chest
            ? chest : Node.Position.Y + m_fBBoxHeight * (0.4f + 0.2f * Luck.Any.NextSingle());
        return at;
    }
}
