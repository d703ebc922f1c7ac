namespace Tiv;

/// <summary>Great creatures show where they are about to strike. Whoever plays by itself steps out of there and waits until it is over.</summary>
internal sealed partial class CActorMyPlayer
{
    private const float SafeDistance = 0.7f;
    private const int Ways = 16;

    private bool IsThreatened => ProcessAuto != EAutoType.AT_NONE && !IsFixPosition && IsThreat(Node.Position);

    private static bool IsThreat(Vector3 place)
    {
        foreach ((Vector3 middle, float reach) in CResManager.s_Instance.Signs.Values)
        {
            if (CGameUtility.Flat(place - middle).Length() < reach + SafeDistance)
            {
                return true;
            }
        }
        return false;
    }

    /// <summary>True while it keeps away: nothing else is begun meanwhile, unless the player does so by hand.</summary>
    private bool Dodge()
    {
        if (CResManager.s_Instance.Signs.Count == 0 || ProcessAuto == EAutoType.AT_NONE || IsFixPosition || IsSteered || m_sNextSkill.ByHand)
        {
            return false;
        }
        bool leadsAway = IsTargetMoving && !IsThreat(GetMoveTargetDestination());
        if (IsThreatened)
        {
            if (!leadsAway && CanMove && Refuge() is { } refuge)
            {
                MoveTargetPosition(refuge, 0, findPath: false);
            }
            return true;
        }
        if (IsTargetMoving && !leadsAway)
        {
            StopTargetMoving();
        }
        return leadsAway || !CheckValidAttack(GetAttackTarget(), 0);
    }

    /// <summary>The nearest place outside that can be reached on a straight way.</summary>
    private Vector3? Refuge()
    {
        for (float away = 1; away < 12; away++)
        {
            for (int way = 0; way < Ways; way++)
            {
                (float sin, float cos) = MathF.SinCos(way * MathF.Tau / Ways);
                Vector3 place = Node.Position + new Vector3(sin, 0, cos) * away;
                if (!IsThreat(place) && CGameUtility.SamplePosition(place, out Vector3 ground, sampleAllowed: false) && !CGameUtility.HaveBarrierInPos(Node.Position, ground))
                {
                    return ground;
                }
            }
        }
        return null;
    }
}
