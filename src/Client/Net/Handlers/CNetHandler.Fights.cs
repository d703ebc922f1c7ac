/*
 * Handles the server's messages about fighting: attacks and their refusal, hits, buffs, used
 * items, effects and deaths. The handlers look up the object by type and id in CResManager and
 * pass the event on to it, while the player's own values go to NetData as well. For attacks, hits
 * and effects an unknown object is handed to AskWho and the event is dropped; for buffs and items
 * it is just ignored. The server decides the outcome, so these methods only show it and keep the
 * local state in step: positions, targets, hiding and health.
 */
using static Tiv.EObjectBaseType;

namespace Tiv;

/// <summary>Attacks, hits, buffs and deaths, as the server announces them.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>In seconds. A target not mentioned by the server for so long may no longer exist.</summary>
    private const float StaleTime = 10;
    /// <summary>
    /// A state other than this one ends the buff. BuffBroken therefore ends it too, and only adds
    /// the barrier effect first.
    /// </summary>
    private const byte BuffAdded = 0;
    private const byte BuffBroken = 3;

    /// <summary>
    /// Starts the attack animation of an object. An actor is first brought to the server's position
    /// and turned to its target, so that the attack starts from the right place and in the right
    /// direction; objects that aren't actors go straight to OnAttackBegin.
    /// </summary>
    [Answer(Protocol.SC_ZONE_ACTOR_ATTACK_ACK, InWorld = true)]
    private void sc_zone_actor_attack_ack([Sent(1)] EObjectBaseType type, uint id, uint skill,
        [Sent(1)] EObjectBaseType targetType, uint target, Vector3 at, float facing, float speed)
    {
        if (CResManager.s_Instance.FindObject(type, id) is not { } attacker)
        {
            AskWho(type, id);
            return;
        }
        if (attacker is CActorBase actor)
        {
            actor.UpdateSyncTime();
            if (!actor.IsMyPlayer)
            {
                // The player's own character isn't corrected here. The height is searched for
                // monsters, and for other actors only while they still have the invalid position,
                // that is, before they have been placed.
                actor.CorrectSvrPos(at, findHeight: actor is CActorMonster || actor.Node.Position == CGameUtility.s_vInvalidPos, Tolerance);
            }
            // An actor that attacks itself keeps its direction, as there is nothing to turn to.
            // The same goes for a target that isn't known here.
            if (actor.IsRotation && CResManager.s_Instance.FindObject(targetType, target) is { } hit && hit != actor)
            {
                actor.LookAtTarget(hit.Node.Position);
            }
        }
        // A speed of zero or nearly zero would stop the animation, so it counts as normal speed: 0
        // becomes 1, while 1.5 stays 1.5. The target is passed by its id and needn't exist here.
        attacker.OnAttackBegin(skill, speed > CGameUtility.s_fEpsilon ? speed : 1, targetType, target);
    }

    /// <summary>The result of the player's own attack request.</summary>
    [Answer(Protocol.SC_ZONE_ACTOR_ATTACK_MY_ACK, InWorld = true)]
    private void sc_zone_actor_attack_my_ack(Protocol.ErrorCode result)
    {
        // Zero means that the attack was accepted, and its animation comes with
        // sc_zone_actor_attack_ack. Only refusals are handled below.
        if (result <= 0 || !CActorMyPlayer.HasInstance)
        {
            return;
        }
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        // A skill that is still cooling down gives no message. The delay is reset and the skill
        // fails below.
        if (result == Protocol.ErrorCode.ERR_SKILL_COOL)
        {
            player.ResetSendAttackReqDelay();
        }
        else if (result == Protocol.ErrorCode.ERR_OVER_DISTANCE && player.GetAttackTarget() is CActorBase { IsAlive: true } target
            && target is CActorPlayer or CActorMonster && target.GetSyncTime() > StaleTime
            && CMainCamera.HasInstance && CMainCamera.s_Instance.GetCameraTargetDist(target.Node.Position) > SightDistance)
        {
            // The target is out of sight and the server hasn't mentioned it for longer than
            // StaleTime, so it is taken for a leftover and removed instead of reporting the
            // distance. With a last sync 12 seconds ago it goes; with 8 seconds the player gets
            // the usual message.
            CResManager.s_Instance.DeleteObject(target.m_nID, teleport: true);
            return;
        }
        else if (result switch
        {
            Protocol.ErrorCode.ERR_NO_MP => player.AsksByHand,
            // the target has fallen meanwhile, which everybody has seen
            Protocol.ErrorCode.ERR_NO_TARGET => player.GetAttackTarget() is { IsAlive: true },
            _ => true,
        })
        {
            // Reached for refusals the player should read. Missing mana is told only if the player
            // asked by hand, so automatic attacks don't repeat it. A missing target is told only
            // if it still looks alive here, which is why the target may be reset only after this
            // check.
            ServerErrorCode(result);
        }
        player.SkillFail();
        if (result == Protocol.ErrorCode.ERR_NO_TARGET)
        {
            player.ResetAttackTarget(); // the target can't be attacked, so the next attack would be refused, too
        }
    }

    [Answer(Protocol.SC_ZONE_ACTOR_REACT_ACK, InWorld = true)]
    private void sc_zone_actor_react_ack([Sent(1)] EObjectBaseType type, uint id, [Sent(1)] EObjectBaseType attackerType,
        uint attacker, uint skill, EReactType reaction, int hp, int damage, [Sent(1)] ESkillTableType table,
        [Sent(1)] EDamageType damageType, bool effected, float speed, bool holy, int unused)
    {
        // Stored before the lookup, so the health in NetData is right even if the object isn't
        // found and the method returns early.
        if (id == NetData.MyPlayerID)
        {
            NetData.m_MyPlayer.m_nHP = hp;
        }
        if (CResManager.s_Instance.FindObject(type, id) is not { } target)
        {
            AskWho(type, id);
            return;
        }
        (target as CActorBase)?.UpdateSyncTime();
        // The target receives the whole hit as one value, including the health that is left after
        // it, and shows the reaction itself.
        target.OnReactBegin(new SHit(attackerType, attacker, table, skill, speed, hp, damage, reaction, damageType, effected));
        // The extra effect appears at the striker, not at the target. It needs a striker that is
        // known here and whose kind of effect is currently shown.
        if (holy && CResManager.s_Instance.FindObject(attackerType, attacker) is { } striker
            && SkillEffects.IsShown(striker.LastEffectType))
        {
            CResManager.s_Instance.AddFX("Effects/PC/Paladin/HolyWeapon_Critical", 1, striker.Node.Position, striker.Node.Rotation);
        }
    }

    [Answer(Protocol.SC_ZONE_PLAYER_SET_TARGET_OBJ_ACK, InWorld = true)]
    private void sc_zone_player_set_target_obj_ack(Protocol.ErrorCode result, uint unused, uint unused2) => Told(result);

    /// <summary>A buff of a character or tower. The player's own buffs also come in separate messages with their duration.</summary>
    [Answer(Protocol.SC_ZONE_BUFF_EFFECT_NOTI, InWorld = true)]
    private void sc_zone_buff_effect_noti([Sent(1)] EObjectBaseType type, uint id, uint buff, byte state, float speed)
    {
        // Towers have their own buff list and only in the world siege war. On other maps the
        // message goes on to the search for an actor.
        if (type == OT_OBJECT_DESTROY && CMapManager.IsWorldSiegeWarMap
            && CResManager.s_Instance.FindObject(type, id) is CObjectDestroy tower)
        {
            if (state == BuffAdded)
            {
                tower.AddWorldSiegeWarObjectBuff(buff);
            }
            else
            {
                tower.RemoveWorldSiegeWarObjectBuff(buff);
            }
            return;
        }
        // Unlike attacks and hits, a buff of an unknown actor is dropped without asking the server
        // who it is.
        if (CResManager.s_Instance.FindActor(type, id) is not { } actor)
        {
            return;
        }
        bool hides = CActorBase.IsHideBuff(buff);
        if (state == BuffBroken && CGameTable.BuffData.GetValue(buff).IsInEffectType(EEffectOptionType.EOT_Barrier))
        {
            CResManager.s_Instance.AddFX("Effects/Buff/BarrierEnd", 2, actor.Node);
        }
        if (actor is CActorMyPlayer mine)
        {
            // Only the end of an own buff is handled here, because its start comes in a separate
            // message with the duration. It has to end in both places: in the timed contents and
            // on the character.
            if (state != BuffAdded)
            {
                CTimeContentManager.s_Instance.EndBuff(buff);
                mine.EndBuff(buff);
            }
            else if (hides)
            {
                // A player who hides gives up the current target.
                mine.ResetAttackTarget();
            }
        }
        else
        {
            // The speed sent with the buff is applied only to others who are running and on the
            // move. In other cases their present speed is kept.
            if (actor.MoveMode == CActorBase.EMoveMode.Run && (actor.IsMoving || actor.IsTargetMoving))
            {
                actor.MoveSpeed = speed;
            }
            if (state == BuffAdded)
            {
                actor.AddBuff(buff);
            }
            else
            {
                actor.EndBuff(buff);
            }
        }
        if (hides)
        {
            (actor as CActorPlayer)?.SetHide(state == BuffAdded);
            // Concerns others who have just hidden. The player's own character has already dropped
            // its target above.
            if (state == BuffAdded && !actor.IsMyPlayer && CActorMyPlayer.HasInstance)
            {
                CActorMyPlayer.s_Instance.DeleteTarget(id); // a hidden opponent can't be attacked
            }
        }
    }

    [Answer(Protocol.SC_ZONE_ITEM_USED_NOTI, InWorld = true)]
    private void sc_zone_item_used_noti([Sent(1)] EObjectBaseType type, uint id, uint itemId)
    {
        // Items without an effect path show nothing. Nor do items used by hidden characters, whose
        // position the effect would give away; the player's own are shown even then.
        if (CGameTable.ItemData.GetValueConsumptionBuff(itemId) is { m_Effect_Path.Length: > 0 } item
            && CResManager.s_Instance.FindActor(type, id) is { } actor && (actor.IsMyPlayer || !actor.IsHide))
        {
            CResManager.s_Instance.AddFX(item.m_Effect_Path, 2, actor.Node);
        }
    }

    /// <summary>
    /// Shows only the effect of a skill on its target. No health or damage comes with it, in
    /// contrast to sc_zone_actor_react_ack.
    /// </summary>
    [Answer(Protocol.SC_ZONE_ACTOR_EFFECT__NOTI, InWorld = true)]
    private void sc_zone_actor_effect_noti([Sent(1)] EObjectBaseType type, uint id,
        [Sent(1)] EObjectBaseType attackerType, uint attacker, [Sent(1)] ESkillTableType table, uint skill)
    {
        if (CResManager.s_Instance.FindObject(type, id) is { } target)
        {
            target.OnReactEffectBegin(attackerType, attacker, table, skill);
        }
        else
        {
            AskWho(type, id);
        }
    }

    /// <summary>A character or object has died. Players' deaths come in a separate message with more details.</summary>
    [Answer(Protocol.SC_ZONE_ACTOR_DEAD__NOTI)]
    private void sc_zone_actor_dead_noti([Sent(1)] EObjectBaseType type, uint id, float unused, float unused2, int unused3)
    {
        if (type == OT_ACTOR_PLAYER)
        {
            return;
        }
        // SetDead is called only for objects that still count as alive, so a repeated message
        // doesn't start the death again.
        if (CResManager.s_Instance.FindObject(type, id) is { IsAlive: true } target)
        {
            target.SetDead();
        }
        // Runs even if the object isn't known here, since a monster may die out of sight and still
        // matter to the Death Tower.
        NetData.DeathTower_RareMonsterDead(id);
    }
}
