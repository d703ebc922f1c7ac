/*
 * Checks which colliders a ray meets, in what order and at what distance, with shapes lined up
 * along z and two that it must miss.
 */
namespace Tiv.Engine;

public class CollisionTests : TestWorld
{
    private static T Shape<T>(string name, Vector3 at, int layer = 0) where T : Collider, new()
    {
        T shape = new Node(name) { Position = at, Layer = layer }.Add<T>();
        return shape;
    }

    [Fact]
    public void ARayFindsEverythingOnItsLayersNearestFirst()
    {
        Shape<CapsuleCollider>("far", new(0, 0, 10));
        // Doubled in size, the box reaches 1 to each side of z 4, so the ray meets it at 3.
        Shape<BoxCollider>("near", new(0, 0, 4)).Node.LocalScale = new(2);
        Shape<MeshCollider>("wall", new(0, 0, 7)).Mesh = new MeshData("wall",
            [new() { Position = new(-1, -1, 0) }, new() { Position = new(-1, 1, 0) }, new() { Position = new(1, -1, 0) }], [0, 1, 2]);
        Shape<BoxCollider>("aside", new(3, 0, 4));
        Shape<BoxCollider>("other layer", new(0, 0, 2), layer: 3);
        List<Hit> hits = [];
        // The mask 1 has only the bit of layer 0, which leaves out the box on layer 3. The ray
        // starts at -0.2, -0.2 to pass inside the triangle and not along its slanted edge.
        Assert.Equal(3, Collision.Cast(new(new(-0.2f, -0.2f, 0), Vector3.UnitZ), 100, 1, hits));
        Assert.Equal(["near", "wall", "far"], hits.Select(hit => hit.Collider.Node.Name));
        Assert.Equal([3f, 7f], hits[..2].Select(hit => MathF.Round(hit.Distance, 3)));
        // A length of 8 still reaches the wall at 7 but not the capsule around 10.
        Assert.Equal(2, Collision.Cast(new(new(-0.2f, -0.2f, 0), Vector3.UnitZ), 8, 1, hits));
    }
}
