/*
 * Checks the life of nodes and components: when they are created, shown and destroyed, how they
 * are copied, called by name and moved to another parent. Recorder writes each callback into Log,
 * and the order of its entries is what most lifecycle tests compare. A node made with active:
 * false holds its callbacks back, so a test can build a whole tree first and then set everything
 * off by switching it on.
 */
namespace Tiv.Engine;

public class ObjectTests : TestWorld
{
    [Fact]
    public void ADestroyedObjectEqualsNullButWasSet()
    {
        var node = new Node("a");
        Recorder part = node.Add<Recorder>();
        EngineObject.Destroy(node);
        Assert.True(node != null); // usable until the end of the frame
        Frames(1);
        // The == operator is overloaded and treats a destroyed object as null, while "is null"
        // looks only at the reference, which is still there. Alive turns such a reference into a
        // real null.
        Assert.True(node == null && part == null);
        Assert.False(node is null);
        Assert.Null(part.Alive());
        Assert.Equal(["a hidden", "a destroyed"], Log[^2..]);
    }

    [Fact]
    public void WhatWasNeverActiveIsNeverCreatedNorDestroyed()
    {
        var parent = new Node("parent", null, active: false);
        var child = new Node("child", parent);
        child.Add<Recorder>();
        EngineObject.DestroyNow(child);
        Assert.Empty(Log);
    }

    /// <summary>
    /// All are created before any is shown, so a component can rely on its parent and children when
    /// it is shown. The node that is itself off gets neither callback; ActiveBelow passes over it,
    /// but GetBelow still finds its component.
    /// </summary>
    [Fact]
    public void SwitchingOnCreatesParentsFirstThenShowsAll()
    {
        var parent = new Node("parent", null, active: false);
        parent.Add<Recorder>();
        new Node("child", parent).Add<Recorder>();
        new Node("off", parent, active: false).Add<Recorder>();
        parent.ActiveSelf = true;
        Assert.Equal(["parent create", "child create", "parent shown", "child shown"], Log);
        Assert.Empty(parent.Find("off")!.ActiveBelow<Recorder>());
        Assert.NotNull(parent.Find("off")!.GetBelow<Recorder>());
    }

    private sealed class Duplicate : Recorder
    {
        protected override void OnCreate()
        {
            base.OnCreate();
            // Destroys the component in the middle of the pass that creates the node's components.
            // The next one must still get its turn, and this one must be neither shown nor hidden.
            DestroyNow(this);
        }
    }

    [Fact]
    public void AComponentMayDestroyItselfWhileItIsCreated()
    {
        var node = new Node("a", null, active: false);
        node.Add<Duplicate>();
        node.Add<Recorder>();
        node.ActiveSelf = true;
        Frames(1);
        Assert.Equal(["a create", "a destroyed", "a create", "a shown", "a start", "a fixed", "a frame", "a late"], Log);
    }

    private sealed class Row : Component
    {
        public int Number;
        public Node Label = null!;
        public Node Outside = null!;
        public List<Row> Friends = [];
        private readonly List<int> _gathered = [];
        public void Gather() => _gathered.Add(1);
        public int Gathered => _gathered.Count;
    }

    /// <summary>
    /// References to something inside the copied tree are redirected to its copy, also within
    /// lists, while those to the outside stay as they are. The private list isn't carried over, so
    /// the copy starts with nothing gathered.
    /// </summary>
    [Fact]
    public void ACopyPointsIntoItselfAndLeavesBehindWhatWasGathered()
    {
        var outside = new Node("outside");
        var row = new Node("row", outside, active: false);
        var label = new Node("label", row);
        Row part = row.Add<Row>();
        part.Number = 7;
        part.Label = label;
        part.Outside = outside;
        part.Friends.Add(part);
        part.Gather();

        Row copy = row.Copy(outside).Get<Row>()!;

        Assert.Equal("row", copy.Node.Name);
        Assert.Equal(7, copy.Number);
        Assert.Same(copy.Node.Child(0), copy.Label);
        Assert.Same(outside, copy.Outside);
        Assert.Same(copy, Assert.Single(copy.Friends));
        Assert.Equal(0, copy.Gathered);
    }

    private sealed class Named : Component
    {
        public string? Heard;
        private void OnHit(int value) => Heard = $"hit {value}";
        private void Fail() => throw new InvalidOperationException("on purpose");
    }

    [Fact]
    public void MethodsAreCalledByNameAndErrorsStayWithTheCalled()
    {
        var node = new Node("a");
        Named part = node.Add<Named>();
        // The method is private and takes an int, so the call has to find it by name and convert
        // the text "12".
        Assert.True(node.Call("OnHit", "12"));
        Assert.Equal("hit 12", part.Heard);
        Assert.False(node.Call("Unknown"));
        // The result tells whether a method was found, not whether it succeeded: the exception
        // goes to the log and the call still returns true.
        Assert.True(node.Call("Fail"));
        Assert.Contains("on purpose", Assert.Single(Errors));
    }

    [Fact]
    public void KeepingTheWorldPlacementSurvivesANewParent()
    {
        var parent = new Node("parent")
        {
            LocalPosition = new(10, 0, 0), LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI / 2), LocalScale = new(2),
        };
        var child = new Node("child") { Position = new(1, 2, 3) };
        // Undoes the parent's offset, quarter turn and scale: the offset (-9, 2, 3) becomes the
        // local position (-1.5, 1, -4.5), which leads back to (1, 2, 3).
        child.SetParent(parent, keepWorld: true);
        Assert.True(Vector3.Distance(new(1, 2, 3), child.Position) < 1e-4f);
        parent.LocalPosition = new(11, 0, 0);
        Assert.True(Vector3.Distance(new(2, 2, 3), child.Position) < 1e-4f);
        // Without keepWorld the local position stays, and with no parent it is now the world
        // position too.
        child.SetParent(null, keepWorld: false);
        Assert.Equal(child.LocalPosition, child.Position);
        // A node can't be placed below its own child, since that would close the tree into a ring.
        Assert.Throws<InvalidOperationException>(() => parent.SetParent(new Node("below", parent), keepWorld: false));
    }
}
