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

    /// <summary>Seconds until whoever touches nothing seems to leave the fight to itself.</summary>
    private const double HandsOff = 2;

    /// <summary>Farther than that out of reach nobody only steps aside.</summary>
    private const float HadEnough = 7;

    /// <summary>Whoever has less room steps out.</summary>
    private const float Squeezed = 0.9f;

    /// <summary>Seconds until it looks again for a place where it is seen: there may be none.</summary>
    private const float LooksAgain = 1;
    private double _looksForPlace;

    /// <summary>Where it has last stepped out to.</summary>
    private Vector3 _refuge;

    /// <summary>Whoever strikes on while nobody touches anything looks as if they fought automatically, and steps aside like it.</summary>
    private bool PlaysByItself => ProcessAuto != EAutoType.AT_NONE || (Wish.First == EIntent.Fight && Clock.RealNow - Input.LastUsed > HandsOff);

    private bool IsThreatened => PlaysByItself && !IsFixPosition && IsThreat(Node.Position);

    private static bool IsThreat(Vector3 place) => IsSignWithin(place, place, SafeDistance);

    /// <summary>As near as that to the straight way, or to its only place.</summary>
    private static bool IsSignWithin(Vector3 from, Vector3 to, float distance)
    {
        foreach ((Vector3 middle, float reach) in CResManager.s_Instance.Signs.Values)
        {
            if (CGameUtility.Passes(from, to, middle) < reach + distance)
            {
                return true;
            }
        }
        return false;
    }

    private bool IsWithinTarget(Vector3 place, float room) => GetAttackTarget() is CActorMonster { IsGreat: true } great
        && CGameUtility.Flat(place - great.Node.Position).Length() < m_fBBoxRadius + great.m_fBBoxRadius + room;

    /// <summary>Water has a ground, too, but nobody gets there.</summary>
    private bool IsWayOut(Vector3 ground) => (!CMapManager.HasInstance || CMapManager.s_Instance.GetCellMovable(ground, onlyMap: false, portal: false))
        && !CGameUtility.HaveBarrierInPos(Node.Position, ground) && !LeadsIntoTarget(ground);

    /// <summary>Into the great body, or farther into it: there is no way through.</summary>
    private bool LeadsIntoTarget(Vector3 place) => GetAttackTarget() is CActorMonster { IsGreat: true } great
        && CGameUtility.Passes(Node.Position, place, great.Node.Position) < Math.Min(m_fBBoxRadius + great.m_fBBoxRadius, CGameUtility.Flat(great.Node.Position - Node.Position).Length());

    /// <summary>The great body that is fought would stand before it in the picture.</summary>
    private bool IsBehindTarget(Vector3 place) => GetAttackTarget() is CActorMonster { IsGreat: true } great && CMainCamera.HasInstance && CMainCamera.s_Instance.IsBehind(great, place);

    /// <summary>Out of the body that is fought, or out from behind it; false when there is no need to, or no way.</summary>
    private bool StepOut()
    {
        if (Wish.First != EIntent.Fight || IsSteered || Wish.Use is { ByHand: true })
        {
            return false;
        }
        if (!CanMove)
        {
            return m_sAttackInfo.m_blOn && IsWithinTarget(Node.Position, Squeezed); // what is under way ends first, and the next blow is struck from outside
        }
        if (IsWithinTarget(Node.Position, Squeezed))
        {
            return (IsTargetMoving && !IsWithinTarget(GetMoveTargetDestination(), Squeezed)) || StepTo(place => IsWithinTarget(place, Elbows.Before) || IsBehindTarget(place)) || StepTo(place => IsWithinTarget(place, Elbows.Before));
        }
        if (!IsBehindTarget(Node.Position) || !CheckValidAttack(GetAttackTarget(), 0))
        {
            return false;
        }
        if (IsTargetMoving && !IsBehindTarget(GetMoveTargetDestination()))
        {
            return true;
        }
        if (Clock.RealNow < _looksForPlace)
        {
            return false;
        }
        _looksForPlace = Clock.RealNow + LooksAgain;
        return StepTo(place => IsWithinTarget(place, Elbows.Before) || IsBehindTarget(place));
    }

    private bool StepTo(Func<Vector3, bool> isBad) =>
        Refuge(place => IsThreat(place) || isBad(place)) is { } better && MoveTargetPosition(better, 0, findPath: false) != ETargetMoving.TM_NONE;

    /// <summary>The player led it away from whom it fights, and it is about to go back by itself.</summary>
    private bool HasSteppedAside => Wish.Against is { IsThere: true, GoesBackUntil: > 0 };

    /// <summary>True while it keeps away: nothing else is begun meanwhile, unless the player does so by hand.</summary>
    private bool Dodge()
    {
        if ((!PlaysByItself && !HasSteppedAside) || IsFixPosition || IsSteered || Wish.Use is { ByHand: true } || !IsSignWithin(Node.Position, Node.Position, Concern))
        {
            return false;
        }
        if (IsThreatened || (HasSteppedAside && IsThreat(Node.Position) && !CheckValidAttack(GetAttackTarget(), 0))) // the player let go a step too early
        {
            if (!CanMove || (IsTargetMoving && GetMoveTargetDestination() == _refuge && !IsThreat(_refuge)))
            {
                return true;
            }
            if ((Refuge(place => IsThreat(place) || IsBehindTarget(place)) ?? Refuge(IsThreat)) is not { } refuge)
            {
                return false; // a step nearer to the enemy there may be a way
            }
            MoveTargetPosition(refuge, 0, findPath: false);
            _refuge = GetMoveTargetDestination();
            return true;
        }
        if (GetMoveTargetPath() is { } path && LeadsThrough(path))
        {
            EndWork(); // it would set out again in the next frame
            StopTargetMoving();
        }
        return IsTargetMoving || (GetAttackTarget() is { } target ? IsSignWithin(Node.Position, target.Node.Position, SafeDistance) && !CheckValidAttack(target, 0) : Wish.Work == null);
    }

    /// <summary>Whoever leads the character so far away from a great creature has had enough: the quest doesn't lead back there by itself.</summary>
    private void LeaveGreat()
    {
        if (Pursuit is Pursuit.Quest && Wish.Against is { Struck: true, Whom: CActorMonster { IsGreat: true } great } && CalcTargetDist(great) > GetAttackableRange() + HadEnough)
        {
            Rest();
            CNotice.Show(CLocalization.GetValue("Text_Quest_FightLeft"));
        }
    }

    /// <summary>Whoever fights on the far side would be met by walking through.</summary>
    private bool LeadsThrough(Vector3[] path)
    {
        Vector3 from = Node.Position;
        foreach (Vector3 corner in path)
        {
            if (IsSignWithin(from, corner, SafeDistance))
            {
                return true;
            }
            from = corner;
        }
        return false;
    }

    /// <summary>
    /// The nearest place without such a fault that can be reached on a straight way. Of several, the one nearest to the enemy:
    /// a fight that wanders off wakes others, and great creatures go home.
    /// </summary>
    private Vector3? Refuge(Func<Vector3, bool> isBad)
    {
        Vector3 enemy = GetAttackTarget()?.Node.Position ?? Node.Position;
        Vector3? best = null;
        for (float away = 1; away < 12 && best == null; away++)
        {
            best = Standing.Places(Navigation.Ground, Node.Position, Node.Position + away * Vector3.UnitZ, isBad, Ways).Where(IsWayOut).Select(static place => (Vector3?)place)
                .MinBy(place => (Navigation.Ground!.IsShunned(place!.Value), Vector3.Distance(place.Value, enemy)));
        }
        return best;
    }
}
