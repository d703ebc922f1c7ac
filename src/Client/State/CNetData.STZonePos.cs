namespace Tiv;

internal sealed partial class CNetData
{
    /// <summary>A position on a map and the direction faced: 16 bytes in messages.</summary>
    public partial struct STZonePos(float direction, Vector3 position)
    {
        private const float Tiny = 1e-10f;

        /// <summary>The direction in degrees.</summary>
        [Sent] public float m_fDir = direction;
        [Sent] public Vector3 m_vPos = position;

        public readonly bool IsZero => m_vPos.LengthSquared() < Tiny;
    }
}
