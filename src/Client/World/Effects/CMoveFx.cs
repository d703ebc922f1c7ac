namespace Tiv;

/// <summary>Moves an effect forward until it has reached its target.</summary>
internal sealed class CMoveFx : Component
{
    private const float Farthest = 15;
    private const float Chest = 0.7f;

    /// <summary>In metres. The least distance it flies, for targets close by; without a distance it would fly past them.</summary>
    private const float Shortest = 0.1f;

    public float m_fMoveSpeed = 1;
    public float m_fMoveDist = Farthest;

    /// <summary>How many seconds the effect stays at its target.</summary>
    public float m_fDeleteTime;

    /// <summary>False if it flies straight ahead, whatever the target is.</summary>
    public bool m_bTarget = true;
    public EProjectileType m_eProjectileType = EProjectileType.e_PT_Direction;

    private float m_fCurrDist;
    private bool m_blInited;

    public enum EProjectileType
    {
        e_PT_None,

        /// <summary>Flies horizontally.</summary>
        e_PT_Direction,

        /// <summary>Flies to the target's chest.</summary>
        e_PT_Guide,
    }

    public void Init(Quaternion rotation, Vector3 position)
    {
        SetMoveDist(m_fMoveDist);
        (Node.Rotation, Node.Position) = (rotation, position);
        m_blInited = true;
    }

    public void SetMoveDist(float distance) => m_fCurrDist = Math.Min(distance, Farthest);

    /// <summary>Aims at an object, up to the edge of its body.</summary>
    public void SetMoveDist(Node start, EObjectBaseType targetType, uint targetID)
    {
        if (!m_bTarget || targetID == 0 || CResManager.s_Instance.FindObject(targetType, targetID) is not { } target)
        {
            return;
        }
        Vector3 aim = target.Node.Position;
        aim.Y = m_eProjectileType == EProjectileType.e_PT_Guide ? aim.Y + target.m_fBBoxHeight * Chest : Node.Position.Y;
        Node.Rotation = Turning.Towards(CGameUtility.Direction(aim - Node.Position), Node.Rotation);
        SetMoveDist(MathF.Max(Vector3.Distance(start.Position, aim) - target.m_fBBoxRadius, Shortest));
    }

    public void MoveFxReset() => m_blInited = false;

    protected override void OnFrame()
    {
        if (!m_blInited || m_fCurrDist <= 0)
        {
            return;
        }
        float step = Math.Min(m_fMoveSpeed * Clock.Delta, m_fCurrDist);
        Node.Position += Vector3.Transform(Vector3.UnitZ, Node.Rotation) * step;
        m_fCurrDist -= step;
        if (m_fCurrDist > 0 || Node.Get<CInstFx>() is not { } effect)
        {
            return;
        }
        if (m_fDeleteTime == 0)
        {
            effect.DeleteFx();
        }
        else
        {
            effect.SetForceTime(m_fDeleteTime);
        }
    }
}
