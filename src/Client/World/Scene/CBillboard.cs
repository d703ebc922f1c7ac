/*
 * Turns its node after the camera in each late frame, either by copying the camera's rotation or
 * by looking at its position, and then applies the chosen half turns.
 */
namespace Tiv;

/// <summary>Always faces the camera.</summary>
internal sealed class CBillboard : Component
{
    public TYPE m_Type;
    public bool m_blReverseAxisX;
    public bool m_blReverseAxisY;
    public bool m_blReverseAxisZ;

    public enum TYPE
    {
        /// <summary>Turned as the camera is.</summary>
        FixedCamera,

        /// <summary>Looks at it.</summary>
        LookCamera,

        // Looks at it, but doesn't turn out of one plane.
        FixedX,
        FixedY,
        FixedZ,
    }

    protected override void OnLateFrame()
    {
        if (!CMainCamera.HasInstance)
        {
            return;
        }
        Node camera = CMainCamera.s_Instance.GetCamera().Node;
        Vector3 way = camera.Position - Node.Position;
        // Dropping one component keeps the direction in a plane: with FixedY, (3, 4, 0) becomes
        // (3, 0, 0), so the node doesn't tilt up.
        way = m_Type switch
        {
            TYPE.FixedX => way with { X = 0 },
            TYPE.FixedY => way with { Y = 0 },
            TYPE.FixedZ => way with { Z = 0 },
            _ => way,
        };
        // A zero vector has no direction to look in, for example with FixedY and the camera
        // straight above.
        Quaternion rotation = m_Type == TYPE.FixedCamera || way == Vector3.Zero ? camera.Rotation : CameraAngles.Look(way);
        Node.Rotation = rotation * Reverse(m_blReverseAxisX, Vector3.UnitX) * Reverse(m_blReverseAxisY, Vector3.UnitY) * Reverse(m_blReverseAxisZ, Vector3.UnitZ);
    }

    private static Quaternion Reverse(bool reversed, Vector3 axis) => reversed ? Quaternion.CreateFromAxisAngle(axis, MathF.PI) : Quaternion.Identity;
}
