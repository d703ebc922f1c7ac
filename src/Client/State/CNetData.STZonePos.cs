namespace Tiv;

internal sealed partial class CNetData
{
    /// <summary>A place in a zone and the direction faced there: 16 bytes on the wire.</summary>
    public struct STZonePos(float direction, Vector3 position)
    {
        public const int Size = 16;

        public float m_fDir = direction;
        public Vector3 m_vPos = position;

        public void Read(CNetMsg msg)
        {
            m_fDir = msg.GetFloat();
            m_vPos = new Vector3(msg.GetFloat(), msg.GetFloat(), msg.GetFloat());
        }

        public readonly void Add(CNetMsg msg)
        {
            msg.Add(m_fDir);
            msg.Add(m_vPos.X);
            msg.Add(m_vPos.Y);
            msg.Add(m_vPos.Z);
        }
    }
}
