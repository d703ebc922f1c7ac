namespace Tiv;

/// <summary>Calculates rotations that face a direction.</summary>
internal static class Turning
{
    /// <summary>Returns <paramref name="otherwise"/> if the direction has no length.</summary>
    public static Quaternion Towards(Vector3 direction, Quaternion otherwise)
    {
        if (direction.LengthSquared() < 1e-10f)
        {
            return otherwise;
        }
        float yaw = MathF.Atan2(direction.X, direction.Z);
        float pitch = -MathF.Atan2(direction.Y, MathF.Sqrt(direction.X * direction.X + direction.Z * direction.Z));
        return Quaternion.CreateFromYawPitchRoll(yaw, pitch, 0);
    }
}
