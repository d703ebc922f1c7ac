namespace Tiv;

/// <summary>
/// Great creatures show where they are about to strike. Whoever plays by itself steps out of there and waits until it is over.
/// Nobody fights them from inside: they may have walked over the player, or lie where something was picked up.
/// </summary>
internal sealed partial class CActorMyPlayer
{
    private const float SafeDistance = 0.7f;
    private const int Ways = 16;

    /// <summary>From here to the edge: signs farther away concern nobody, and great creatures that others fight show one after the other.</summary>
    private const float Concern = 12;

    /// <summary>Between the player and the great body out of which they step: its face reaches past its radius, and blows farther still.</summary>
    private const float Elbows = 1.2f;

    /// <summary>Whoever has less room steps out.</summary>
    private const float Squeezed = 0.9f;

    private bool IsThreatened => ProcessAuto != EAutoType.AT_NONE && !IsFixPosition && IsThreat(Node.Position);

    private static bool IsThreat(Vector3 place) => IsSignWithin(place, SafeDistance);

    private static bool IsSignWithin(Vector3 place, float distance)
    {
        foreach ((Vector3 middle, float reach) in CResManager.s_Instance.Signs.Values)
        {
            if (CGameUtility.Flat(place - middle).Length() < reach + distance)
            {
                return true;
            }
        }
        return false;
    }

    private bool IsWithinTarget(Vector3 place, float room) => m_AttackTarget is CActorMonster { IsGreat: true } great
        && CGameUtility.Flat(place - great.Node.Position).Length() < m_fBBoxRadius + great.m_fBBoxRadius + room;

    /// <summary>Out of the body that is fought; false when there is no need to, or no way.</summary>
    private bool StepOut()
    {
        if (Intent != EIntent.Fight || IsSteered || m_sNextSkill.ByHand || !CanMove || !IsWithinTarget(Node.Position, Squeezed))
        {
            return false;
        }
        return (IsTargetMoving && !IsWithinTarget(GetMoveTargetDestination(), Squeezed))
            || (Refuge(place => IsThreat(place) || IsWithinTarget(place, Elbows)) is { } outside && MoveTargetPosition(outside, 0, findPath: false) != ETargetMoving.TM_NONE);
    }

    /// <summary>True while it keeps away: nothing else is begun meanwhile, unless the player does so by hand.</summary>
    private bool Dodge()
    {
        if (ProcessAuto == EAutoType.AT_NONE || IsFixPosition || IsSteered || m_sNextSkill.ByHand || !IsSignWithin(Node.Position, Concern))
        {
            return false;
        }
        bool leadsAway = IsTargetMoving && !IsThreat(GetMoveTargetDestination());
        if (IsThreatened)
        {
            if (!leadsAway && CanMove && Refuge(IsThreat) is { } refuge)
            {
                MoveTargetPosition(refuge, 0, findPath: false);
            }
            return true;
        }
        if (IsTargetMoving && !leadsAway)
        {
            EndWork(); // it would set out again in the next frame
            StopTargetMoving();
        }
        return leadsAway || (GetAttackTarget() is { } target ? IsThreat(target.Node.Position) && !CheckValidAttack(target, 0) : _work.Target is null);
    }

    /// <summary>The nearest place without such a fault that can be reached on a straight way.</summary>
    private Vector3? Refuge(Func<Vector3, bool> isBad)
    {
        for (float away = 1; away < 12; away++)
        {
            for (int way = 0; way < Ways; way++)
            {
                (float sin, float cos) = MathF.SinCos(way * MathF.Tau / Ways);
                Vector3 place = Node.Position + new Vector3(sin, 0, cos) * away;
                if (!isBad(place) && CGameUtility.SamplePosition(place, out Vector3 ground, sampleAllowed: false) && !CGameUtility.HaveBarrierInPos(Node.Position, ground))
                {
                    return ground;
                }
            }
        }
        return null;
    }
}
