namespace Tiv;

internal sealed partial class CNetData
{
    /// <summary>A place in a zone and the direction faced there: 16 bytes on the wire.</summary>
    public partial struct STZonePos(float direction, Vector3 position)
    {
        private const float Tiny = 1e-10f;

        /// <summary>Degrees about the vertical.</summary>
        [Sent] public float m_fDir = direction;
        [Sent] public Vector3 m_vPos = position;

        public readonly bool IsZero => m_vPos.LengthSquared() < Tiny;
    }
}
