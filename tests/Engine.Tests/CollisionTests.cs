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
        Shape<BoxCollider>("near", new(0, 0, 4)).Node.LocalScale = new(2);
        Shape<MeshCollider>("wall", new(0, 0, 7)).Mesh = new MeshData("wall",
            [new() { Position = new(-1, -1, 0) }, new() { Position = new(-1, 1, 0) }, new() { Position = new(1, -1, 0) }], [0, 1, 2]);
        Shape<BoxCollider>("aside", new(3, 0, 4));
        Shape<BoxCollider>("other layer", new(0, 0, 2), layer: 3);
        List<Hit> hits = [];
        Assert.Equal(3, Collision.Cast(new(new(-0.2f, -0.2f, 0), Vector3.UnitZ), 100, 1, hits));
        Assert.Equal(["near", "wall", "far"], hits.Select(hit => hit.Collider.Node.Name));
        Assert.Equal([3f, 7f], hits[..2].Select(hit => MathF.Round(hit.Distance, 3)));
        Assert.Equal(2, Collision.Cast(new(new(-0.2f, -0.2f, 0), Vector3.UnitZ), 8, 1, hits));
    }

    private sealed class Feeler : Component
    {
        public List<string> Felt = [];
        protected override void OnContact(Collider other, bool first) => Felt.Add($"{other.Node.Name} {first}");
    }

    [Fact]
    public void ContactsBeginAndStayUnlessThePairIsIgnored()
    {
        CapsuleCollider hero = Shape<CapsuleCollider>("hero", default);
        CapsuleCollider wolf = Shape<CapsuleCollider>("wolf", new(0.8f, 0, 0));
        CapsuleCollider ghost = Shape<CapsuleCollider>("ghost", new(0, 0, 0.5f));
        wolf.Trigger = ghost.Trigger = true;
        Feeler feeler = hero.Node.Add<Feeler>();
        Collision.Ignore(ghost, hero, ignore: true);
        Collision.Step(0.1f);
        Collision.Step(0.1f);
        wolf.Node.Position = new(5, 0, 0);
        Collision.Step(0.1f);
        Assert.Equal(["wolf True", "wolf False"], feeler.Felt);
    }
}
