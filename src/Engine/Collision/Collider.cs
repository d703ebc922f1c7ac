namespace Tiv.Engine;

/// <summary>A shape that rays can hit.</summary>
public abstract class Collider : Component
{
    /// <summary>Where the ray hits the shape: the distance from its start in world units. Null if it misses.</summary>
    internal abstract float? Cast(in Ray ray, float length);

    /// <summary>A sphere around the shape, in world coordinates.</summary>
    internal abstract (Vector3 Center, float Radius) Bounds { get; }

    protected override void OnShown() => Collision.Enter(this);
    protected override void OnHidden() => Collision.Leave(this);

    /// <summary>Converts the ray to the collider's own coordinates. A direction vector still stands for one world unit.</summary>
    private protected bool ToLocal(in Ray ray, out Ray local)
    {
        if (!Matrix4x4.Invert(Node.ToWorld, out Matrix4x4 back))
        {
            local = default;
            return false; // the collider has no thickness, so nothing can hit it
        }
        local = new Ray(Vector3.Transform(ray.Origin, back), Vector3.TransformNormal(ray.Direction, back));
        return true;
    }

    private protected float LargestScale
    {
        get
        {
            Matrix4x4 world = Node.ToWorld;
            float x = new Vector3(world.M11, world.M12, world.M13).LengthSquared();
            float y = new Vector3(world.M21, world.M22, world.M23).LengthSquared();
            float z = new Vector3(world.M31, world.M32, world.M33).LengthSquared();
            return MathF.Sqrt(MathF.Max(x, MathF.Max(y, z)));
        }
    }
}

/// <summary>A line from an origin in a direction, which has length 1.</summary>
public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public Vector3 At(float distance) => Origin + Direction * distance;
}

public readonly record struct Hit(Collider Collider, Vector3 Point, float Distance);
