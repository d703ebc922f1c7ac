namespace Tiv.Engine;

/// <summary>A shape that rays hit.</summary>
public abstract class Collider : Component
{
    /// <summary>Distance along the ray, in world units; null when it misses.</summary>
    internal abstract float? Cast(in Ray ray, float length);

    /// <summary>Sphere round the shape, in the world.</summary>
    internal abstract (Vector3 Center, float Radius) Bounds { get; }

    protected override void OnShown() => Collision.Enter(this);
    protected override void OnHidden() => Collision.Leave(this);

    /// <summary>The ray in the collider's own space; its direction keeps the length of one world unit.</summary>
    private protected bool ToLocal(in Ray ray, out Ray local)
    {
        if (!Matrix4x4.Invert(Node.ToWorld, out Matrix4x4 back))
        {
            local = default;
            return false; // squashed flat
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

/// <summary>Origin and direction of length 1.</summary>
public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public Vector3 At(float distance) => Origin + Direction * distance;
}

public readonly record struct Hit(Collider Collider, Vector3 Point, float Distance);
