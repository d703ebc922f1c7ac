namespace Tiv;

/// <summary>
/// Great creatures mark the ground that they are about to strike. Beginners, and whoever hunts automatically, are led out of it; all
/// others leave it by hand. In automatic play the character also steps out from inside or behind a great creature.
/// </summary>
internal sealed partial class CActorMyPlayer
{
    private const float SafeDistance = 0.7f;
    private const int Ways = 16;

    /// <summary>In metres, to the edge of a marked area. Areas farther away are ignored: where others fight great creatures, there is always one.</summary>
    private const float Concern = 12;

    /// <summary>In metres beyond the reach of an attack. A player who goes farther away than this is leaving the fight, not only stepping aside.</summary>
    private const float HadEnough = 7;

    /// <summary>In metres. If the character has less room than this beside a great creature, it steps away.</summary>
    private const float Squeezed = 0.9f;

    /// <summary>Seconds until it looks again for a place that the camera can see, as there may be none.</summary>
    private const float LooksAgain = 1;
    private readonly Pause _looksForPlace = new(LooksAgain);

    /// <summary>The last place that the character stepped aside to.</summary>
    private Vector3 _refuge;

    /// <summary>From this level on, only automatic hunting leaves marked ground for the player.</summary>
    private const int OwnSteps = 10;

    /// <summary>
    /// True if the character leaves marked ground by itself: in automatic hunting, and for beginners also on a quest and in a
    /// fight without any input for a while.
    /// </summary>
    private bool LeavesRings => Pursuit is Pursuit.Hunt or Pursuit.Plan
        || (CNetData.s_Instance.m_MyPlayer.m_bLevel < OwnSteps
            && (ProcessAuto != EAutoType.AT_NONE || (Wish.First == EIntent.Fight && Hand.IsOff)));

    private bool IsThreatened => LeavesRings && !IsFixPosition && IsThreat(Node.Position);

    private static bool IsThreat(Vector3 place) => IsSignWithin(place, place, SafeDistance);

    /// <summary>True if a marked area is closer than <paramref name="distance"/> to the straight way between the two points.</summary>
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

    /// <summary>True if the character can walk straight to the place. Water also has ground, but can't be walked on.</summary>
    private bool IsWayOut(Vector3 ground) =>
        (!CMapManager.HasInstance || CMapManager.s_Instance.GetCellMovable(ground, onlyMap: false, portal: false))
        && !CGameUtility.HaveBarrierInPos(Node.Position, ground) && !LeadsIntoTarget(ground);

    /// <summary>True if the way leads into the body of the great creature, or deeper into it.</summary>
    private bool LeadsIntoTarget(Vector3 place) => GetAttackTarget() is CActorMonster { IsGreat: true } great
        && CGameUtility.Passes(Node.Position, place, great.Node.Position)
            < Math.Min(m_fBBoxRadius + great.m_fBBoxRadius, CGameUtility.Flat(great.Node.Position - Node.Position).Length());

    /// <summary>True if the great creature that is being fought would hide this place from the camera.</summary>
    private bool IsBehindTarget(Vector3 place) =>
        GetAttackTarget() is CActorMonster { IsGreat: true } great
        && CMainCamera.HasInstance && CMainCamera.s_Instance.IsBehind(great, place);

    /// <summary>Steps out of the great creature's body or out from behind it. False if that isn't needed or there is no way.</summary>
    private bool StepOut()
    {
        if (Wish.First != EIntent.Fight || IsSteered || Wish.Use is { ByHand: true })
        {
            return false;
        }
        if (!CanMove)
        {
            // waits for the present attack to end, so that the next is made from outside
            return m_sAttackInfo.m_blOn && IsWithinTarget(Node.Position, Squeezed);
        }
        if (IsWithinTarget(Node.Position, Squeezed))
        {
            return (IsTargetMoving && !IsWithinTarget(GetMoveTargetDestination(), Squeezed))
                || StepTo(place => IsWithinTarget(place, Elbows.Before) || IsBehindTarget(place))
                || StepTo(place => IsWithinTarget(place, Elbows.Before));
        }
        if (!IsBehindTarget(Node.Position) || !CheckValidAttack(GetAttackTarget(), 0))
        {
            return false;
        }
        if (IsTargetMoving && !IsBehindTarget(GetMoveTargetDestination()))
        {
            return true;
        }
        if (_looksForPlace.Runs)
        {
            return false;
        }
        _looksForPlace.Begin();
        return StepTo(place => IsWithinTarget(place, Elbows.Before) || IsBehindTarget(place));
    }

    private bool StepTo(Func<Vector3, bool> isBad) =>
        Refuge(place => IsThreat(place) || isBad(place)) is { } better
        && MoveTargetPosition(better, 0, findPath: false) != ETargetMoving.TM_NONE;

    /// <summary>True if the player has steered the character away from its target; after a moment it goes back by itself.</summary>
    private bool HasSteppedAside => Wish.Against is { IsThere: true, GoesBackUntil: > 0 };

    /// <summary>Steps out of marked ground. True while it does so or waits there; nothing else is begun meanwhile, except by hand.</summary>
    private bool Dodge()
    {
        if ((!LeavesRings && !HasSteppedAside) || IsFixPosition || IsSteered
            || Wish.Use is { ByHand: true } || !IsSignWithin(Node.Position, Node.Position, Concern))
        {
            return false;
        }
        // the player has stopped steering just before the edge
        if (IsThreatened || (HasSteppedAside && IsThreat(Node.Position) && !CheckValidAttack(GetAttackTarget(), 0)))
        {
            if (!CanMove || (IsTargetMoving && GetMoveTargetDestination() == _refuge && !IsThreat(_refuge)))
            {
                return true;
            }
            if ((Refuge(place => IsThreat(place) || IsBehindTarget(place)) ?? Refuge(IsThreat)) is not { } refuge)
            {
                return false; // none from here, but perhaps from closer to the enemy
            }
            MoveTargetPosition(refuge, 0, findPath: false);
            _refuge = GetMoveTargetDestination();
            return true;
        }
        if (GetMoveTargetPath() is { } path && LeadsThrough(path))
        {
            EndWork(); // else the character would set out again in the next frame
            StopTargetMoving();
        }
        return IsTargetMoving
            || (GetAttackTarget() is { } target
                ? IsSignWithin(Node.Position, target.Node.Position, SafeDistance) && !CheckValidAttack(target, 0)
                : Wish.Work == null);
    }

    /// <summary>True if a place is still beside the great creature that is being fought. Who goes there steps aside, and the fight goes on.</summary>
    private bool IsBesideGreat(Vector3 place) => Wish.Against is { IsThere: true, Struck: true, Whom: CActorMonster { IsGreat: true } great }
        && CGameUtility.Flat(place - great.Node.Position).Length() - great.m_fBBoxRadius - m_fBBoxRadius <= GetAttackableRange() + HadEnough;

    /// <summary>Ends a quest's automatic play if the player leads the character far away from a great creature, so that the quest doesn't lead back to it.</summary>
    private void LeaveGreat()
    {
        if (Pursuit is Pursuit.Quest && Wish.Against is { Struck: true, Whom: CActorMonster { IsGreat: true } }
            && !IsBesideGreat(Node.Position))
        {
            Rest();
            CNotice.Show(CLocalization.GetValue("Text_Quest_FightLeft"));
        }
    }

    /// <summary>True if the way leads through marked ground.</summary>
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
    /// The nearest place without the given fault that can be reached in a straight line. Of several, the one closest to the enemy,
    /// as a fight that moves away attracts others.
    /// </summary>
    private Vector3? Refuge(Func<Vector3, bool> isBad)
    {
        Vector3 enemy = GetAttackTarget()?.Node.Position ?? Node.Position;
        Vector3? best = null;
        for (float away = 1; away < 12 && best == null; away++)
        {
            best = Standing.Places(Navigation.Ground, Node.Position, Node.Position + away * Vector3.UnitZ, isBad, Ways)
                .Where(IsWayOut)
                .Select(static place => (Vector3?)place)
                .MinBy(place => (Navigation.Ground!.IsShunned(place!.Value), Vector3.Distance(place.Value, enemy)));
        }
        return best;
    }
}
