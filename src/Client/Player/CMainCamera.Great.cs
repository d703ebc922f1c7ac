namespace Tiv;

/// <summary>Great creatures don't fit into the usual picture: while the player fights or meets one, the camera moves back and aside.</summary>
internal sealed partial class CMainCamera
{
    /// <summary>The camera shows a great creature as a whole from the first distance on until the second. On fields it does so only from the first blow.</summary>
    private const float GreatMet = 16, GreatDistance = 20;

    private const float LetsGoAfter = 3;

    /// <summary>
    /// How far the player may move from the picture's middle towards its sides to make room for a great creature, as a share of
    /// half the width. Farther out are the controls.
    /// </summary>
    private const float MostAside = 0.4f;

    /// <summary>The same towards the lower edge, down to the quick slots, so that the creature's back can be seen below its name.</summary>
    private const float MostBelow = 0.48f;

    /// <summary>The same towards the upper edge, where the creature's name and health are.</summary>
    private const float MostAbove = 0.1f;

    /// <summary>How far the middle of the free space below the creature's name and health lies below the picture's middle.</summary>
    private const float UnderName = 0.18f;
    private const float AsideRate = 4;

    /// <summary>The part of the picture without controls, as shares from its lower left. The target of a ranged attack has to be inside it.</summary>
    private static readonly (Vector2 From, Vector2 To) s_free = (new Vector2(0.28f, 0.17f), new Vector2(0.85f, 0.95f));

    /// <summary>If the target is this close to the edge of that part, the camera stays where it is instead of swinging back and forth.</summary>
    private const float AtEdge = 0.04f;

    /// <summary>The great creature in the picture. It is remembered during a conversation, too.</summary>
    private Great? _great;

    /// <summary>The great creature that the player has turned away from.</summary>
    private CActorMonster? _passed;

    /// <summary>How far the camera is moved from the player towards the creature, so that both are in the picture.</summary>
    private Glide _aside;

    /// <summary>True when a great creature comes into view, false when it has gone. Other displays make room for it.</summary>
    public static Signal<bool> GreatSeen { get; } = new();
    public static bool SeesGreat => s_Inst?._great is not null;

    /// <summary>True while the player fights the great creature, and shortly after it has fallen.</summary>
    public static bool FightsGreat => s_Inst is { _great.Fights: true };

    private void FollowFight(float seconds)
    {
        CObjectBase? target = CActorMyPlayer.HasInstance ? CActorMyPlayer.s_Instance.GetAttackTarget() : null;
        CObjectBase? attacker = CActorMyPlayer.HasInstance ? CActorMyPlayer.s_Instance.Attacker : null;
        // a great creature may attack while the player fights its companions
        if ((target is CActorMonster { IsGreat: true } ? target : attacker) is CActorMonster { IsGreat: true } fought)
        {
            Look(new Great(fought, Fights: true));
        }
        else if (!IsWithin(_great?.Whom, GreatDistance) || HasTurnedAway(seconds))
        {
            _passed = IsWithin(_passed, GreatDistance) ? _passed : null;
            Look(target is null && CMapManager.IsMapStart && Met() is { } met ? new Great(met) : null);
        }
        else if (target is not null && _great is { Fights: false } seen)
        {
            _passed = seen.Whom;
            Look(null);
        }
        Vector3 aside = Speaker != null ? BesidePortrait(TalkYaw)
            : View is not View.Usual ? Vector3.Zero
            : _great is { } great ? KeepingPlayer(HalfWayUp(great.Whom))
            : TowardsFar();
        _aside.Towards(aside, Speaker != null ? ViewRate : AsideRate, seconds);
    }

    /// <summary>On fields, the camera ignores great creatures until the player fights them: people only pass them there and want to see themselves.</summary>
    private static bool IsField => CMapManager.On(EMapType.MT_FIELD);

    /// <summary>True if the player has given up the fight although the great creature still stands there.</summary>
    private bool HasTurnedAway(float seconds)
    {
        if (_great is not { } great)
        {
            return false;
        }
        bool left = (great.Fights || IsField) && great.Whom.IsAlive && !IsChosen(great.Whom);
        _great = great with { TurnedAwayFor = left ? great.TurnedAwayFor + seconds : 0 };
        return _great.Value.TurnedAwayFor > LetsGoAfter;
    }

    /// <summary>True if the great creature is selected; its name and health are then shown.</summary>
    private static bool IsChosen(CActorMonster great) => CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.IsSelectedObject(great);

    /// <summary>
    /// How far behind a great creature a place may be, as seen by the camera; 1 is straight behind it. Farther behind, its body
    /// hides a character there.
    /// </summary>
    private const float Beyond = 0.35f;

    /// <summary>True if the great creature's body hides this place.</summary>
    public bool IsBehind(CActorMonster great, Vector3 place) =>
        Vector3.Dot(CGameUtility.FlatDirection(great.Node.Position, place),
            CameraAngles.Forward(c_fBaseCamRotY + m_fCamRotYOffset, 0)) > Beyond;

    private CActorMonster? Met()
    {
        foreach (CActorBase other in CResManager.s_Instance.ActorsInView)
        {
            if (other is CActorMonster { IsGreat: true, IsAlive: true } great && great != _passed && IsWithin(great, GreatMet) && !IsField)
            {
                return great;
            }
        }
        return null;
    }

    private bool IsWithin(CActorBase? other, float distance) =>
        other != null && other.Node.Active && Vector3.Distance(other.Node.Position, m_Target!.Position) <= distance;

    private Vector3 HalfWay(CObjectBase fought) => CGameUtility.Flat(fought.Node.Position - m_Target!.Position) / 2;

    /// <summary>The middle between the player and the whole great creature, with its height, so that the controls don't cover its back.</summary>
    private Vector3 HalfWayUp(CActorMonster great)
    {
        (float sin, float cos) = MathF.SinCos(_lens.At.Y * MathF.PI / 180);
        Vector3 way = CGameUtility.Flat(great.Node.Position - m_Target!.Position);
        float far = Vector3.Dot(way, CameraAngles.Forward(c_fBaseCamRotY + m_fCamRotYOffset, 0)) * sin;
        float low = Math.Min(0, far - great.m_fBBoxRadius * sin), high = Math.Max(c_fBaseCamHeight * cos, far + great.m_fBBoxHeight * cos);
        float lower = UnderName * _lens.At.X * MathF.Tan(_camera.FieldOfView * MathF.PI / 360);
        return way / 2 + (((low + high - far) / 2 + lower) / cos - c_fBaseCamHeight) * Vector3.UnitY;
    }

    /// <summary>Shortens the camera's movement so that the player stays away from the picture's edge.</summary>
    private Vector3 KeepingPlayer(Vector3 aside)
    {
        float yaw = c_fBaseCamRotY + m_fCamRotYOffset;
        Vector3 forward = CameraAngles.Forward(yaw, _lens.At.Y);
        Vector3 right = CameraAngles.Forward(yaw + 90, 0);
        Vector3 up = Vector3.Cross(forward, right);
        float half = MathF.Tan(_camera.FieldOfView * MathF.PI / 360);
        float sideways = Share(right, MostAside * half * _camera.Aspect);
        float upright = Share(up, (Vector3.Dot(aside, up) < 0 ? MostAbove : MostBelow) * half);
        return aside * Math.Min(1, Math.Min(sideways, upright));

        float Share(Vector3 axis, float most)
        {
            // a point closer to the camera reaches the edge sooner
            float way = MathF.Abs(Vector3.Dot(aside, axis)) + most * Vector3.Dot(aside, forward);
            return way > 0 ? most * _lens.At.X / way : 1;
        }
    }

    /// <summary>How far the camera moves towards a distant target so that the controls don't cover it. Only while the player stands and attacks.</summary>
    private Vector3 TowardsFar()
    {
        if (!CActorMyPlayer.HasInstance || CActorMyPlayer.s_Instance is not { IsMoved: false } player
            || player.GetAttackTarget() is not { } fought || fought == null
            || player.CalcTargetDist(fought) > player.GetAttackableRange())
        {
            return Vector3.Zero;
        }
        Vector3 at = ToViewport(fought.Node.Position);
        Vector3 radius = fought.m_fBBoxRadius * CameraAngles.Forward(c_fBaseCamRotY + m_fCamRotYOffset + 90, 0);
        float half = ToViewport(fought.Node.Position + radius).X - at.X;
        float hidden =
            Math.Max(Math.Max(s_free.From.X - at.X, at.X - s_free.To.X) + half, Math.Max(s_free.From.Y - at.Y, at.Y - s_free.To.Y));
        return hidden > 0 ? HalfWay(fought) : hidden > -AtEdge ? _aside.At : Vector3.Zero;
    }

    private void Look(Great? great)
    {
        bool changes = _great is null != great is null;
        _great = great;
        if (changes)
        {
            GreatSeen.Raise(great is not null);
        }
    }

    /// <param name="Whom">The creature.</param>
    /// <param name="Fights">True while the player fights it, and shortly after it has fallen.</param>
    /// <param name="TurnedAwayFor">Seconds since the player has given up the fight.</param>
    private readonly record struct Great(CActorMonster Whom, bool Fights = false, float TurnedAwayFor = 0);
}
