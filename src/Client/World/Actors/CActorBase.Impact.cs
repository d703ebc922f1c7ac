using static Tiv.EDamageType;

namespace Tiv;

/// <summary>
/// Makes hits visible: both characters pause for a moment, and the one who is hit is pushed back. Shown only in the player's own
/// fights, without effect on real positions.
/// </summary>
internal abstract partial class CActorBase
{
    private const float Breath = 0.07f;
    private const float DeepBreath = 0.13f;
    private const float ArmsLength = 4;

    private const float GivesWay = 0.2f;

    /// <summary>In radians. Large creatures are hardly pushed, but their heads swing far.</summary>
    private const float Bends = 0.13f;
    private const float StepsAside = 0.4f;
    private const float WayTime = 0.25f;

    /// <summary>In metres. Characters with a larger radius are moved less.</summary>
    private const float Stout = 0.5f;

    private Vector3 _way;
    private float _wayLeft;

    /// <summary>The axis around which the character bends; its length is the angle.</summary>
    private Vector3 _bend;

    /// <summary>True until the weapon of the present attack strikes. The server may announce the hit a moment earlier; the pause then waits for the strike.</summary>
    private bool _lifts;
    private float _breath;

    /// <summary>How many degrees the visible body still has to turn.</summary>
    private float _lag;

    /// <summary>Called at the moment of the animation when the weapon strikes.</summary>
    public override void MsgAttack(string text)
    {
        base.MsgAttack(text);
        _lifts = false;
        HoldBreath(_breath);
        _breath = 0;
    }

    private void HoldBreath(float seconds)
    {
        if (_lifts && ShowsAttack)
        {
            _breath = seconds;
        }
        else
        {
            m_ActorAnimation?.Hold(seconds);
        }
    }

    private void FeelBlow(CObjectBase attacker, SHit hit)
    {
        Vector3 away = CGameUtility.FlatDirection(attacker.Node.Position, Node.Position);
        if (hit.DamageType == DT_MISS)
        {
            Move(new Vector3(away.Z, 0, -away.X) * StepsAside);
            CResManager.s_Instance.AddFX("Effects/Hit/Fx_Miss", 1, Node.Position, attacker.Node.Rotation);
        }
        else if (hit.Damage > 0)
        {
            bool heavy = hit.IsHeavy;
            Move(away * (heavy ? GivesWay * 2 : GivesWay));
            _bend = Vector3.Cross(Vector3.UnitY, away) * (heavy ? Bends * 1.5f : Bends);
            m_ActorAnimation?.Hold(heavy ? DeepBreath : Breath);
            if (attacker is CActorBase striker && Vector3.Distance(Node.Position, attacker.Node.Position) < ArmsLength + m_fBBoxRadius)
            {
                striker.HoldBreath(heavy ? DeepBreath : Breath);
            }
        }
    }

    private void Move(Vector3 way) => (_way, _wayLeft, _bend) = (way * Math.Min(1, Stout / m_fBBoxRadius), WayTime, Vector3.Zero);

    /// <summary>Moves the visible body away quickly and back slowly.</summary>
    private void UpdateWay(float seconds)
    {
        if (_wayLeft <= 0 || m_Resource == null)
        {
            return;
        }
        _wayLeft = Math.Max(0, _wayLeft - seconds);
        float there = MathF.Sin(MathF.PI * MathF.Sqrt(1 - _wayLeft / WayTime));
        Quaternion own = Quaternion.Conjugate(Node.Rotation);
        m_Resource.LocalPosition = Vector3.Transform(_way * there, own);
        if (_bend != Vector3.Zero)
        {
            Quaternion bent = Quaternion.CreateFromAxisAngle(Vector3.Normalize(Vector3.Transform(_bend, own)), _bend.Length() * there);
            m_Resource.LocalRotation = bent * Yaw(_lag);
        }
    }

    private void LagBehind(float degrees) => Lag(MathF.IEEERemainder(_lag + degrees, 360));

    private void Lag(float degrees)
    {
        _lag = degrees;
        m_Resource?.LocalRotation = Yaw(degrees);
    }

    /// <summary>Turns the visible body, as fast as when walking.</summary>
    private void UpdateTurn(float seconds)
    {
        if (_lag != 0)
        {
            Lag(MathF.Abs(_lag) < 1 ? 0 : _lag * (1 - Math.Min(1, seconds * c_fRotDamping)));
        }
    }
}
