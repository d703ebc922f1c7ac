namespace Tiv.Engine;

public class NavigationTests : TestWorld
{
    /// <summary>Sets the ground from rows of text, north first. # can't be walked on.</summary>
    private static void Draw(params string[] rows)
    {
        Array.Reverse(rows);
        string cells = string.Concat(rows);
        Navigation.Ground = new NavGrid(rows[0].Length, rows.Length, [.. cells.Select(c => c != '#')], [.. cells.Select(_ => 1f)]);
    }

    private static Vector3 At(float x, float z) => new(x, 1, z);

    [Fact]
    public void AWayLeadsRoundTheWallWithFewCorners()
    {
        Draw(
            ".......",
            ".####..",
            "....#..",
            "....#..");
        var path = new NavPath();
        Assert.True(Navigation.FindPath(At(1, 0), At(6, 0), path));
        Assert.True(path.Complete);
        Assert.Equal([At(1, 0), At(0, 2), At(0, 3), At(5, 3), At(6, 0)], path.Corners);
        for (int i = 1; i < path.Corners.Count; i++)
        {
            Assert.False(Navigation.Cast(path.Corners[i - 1], path.Corners[i], out _));
        }
    }

    /// <summary>Characters who followed a quest ran through other characters and trees.</summary>
    [Fact]
    public void AWayKeepsOffPeopleWhereThereIsAnother()
    {
        Draw(
            ".......",
            ".......",
            ".......",
            ".......",
            "#######");
        var person = new Node("person") { Position = At(3, 2) };
        person.Add<NavBerth>().Radius = 1.1f;
        var path = new NavPath();
        Assert.True(Navigation.FindPath(At(0, 2), At(6, 2), path, strolls: true) && path.Complete);
        Assert.Contains(path.Corners, static corner => corner.Z > 3.9f);
        Assert.True(Navigation.FindPath(At(0, 2), At(3, 2), path, strolls: true) && path.Complete); // the destination is that person
        person.ActiveSelf = false;
        Assert.True(Navigation.FindPath(At(0, 2), At(6, 2), path, strolls: true));
        Assert.Equal(2, path.Corners.Count);

        Draw(
            "###.###",
            ".......",
            "###.###");
        person.Position = At(3, 1);
        person.ActiveSelf = true;
        // if there is no other way, people may be close
        Assert.True(Navigation.FindPath(At(0, 1), At(6, 1), path, strolls: true) && path.Complete);
    }

    /// <summary>To keep away from people near a door, a character ran around the whole house: 27 steps instead of ten.</summary>
    [Fact]
    public void NobodyRunsRoundTheHouseToKeepOffPeople()
    {
        Draw(
            "..............",
            ".############.",
            ".############.",
            "..............");
        new Node("person") { Position = At(6, 0) }.Add<NavBerth>().Radius = 1.5f;
        var path = new NavPath();
        Assert.True(Navigation.FindPath(At(2, 0), At(11, 0), path, strolls: true) && path.Complete);
        Assert.DoesNotContain(path.Corners, static corner => corner.Z > 0);
    }

    [Fact]
    public void AClosedGoalEndsTheWayNearIt()
    {
        Draw(
            "....#..",
            "....#..",
            "....#..");
        var path = new NavPath();
        Assert.True(Navigation.FindPath(At(0, 1), At(6, 1), path));
        Assert.False(path.Complete);
        Assert.Equal(At(3, 1), path.Corners[^1]);
        Assert.True(Navigation.Cast(At(0, 1), At(6, 1), out Vector3 edge));
        Assert.Equal(3.49f, edge.X, 2);
        Assert.True(Navigation.Nearest(At(4.1f, 1), 2, out Vector3 near));
        Assert.Equal(4.51f, near.X, 2);
        Assert.True(Navigation.FindPath(At(3.9f, 1), At(0, 1), path)); // a character inside a wall can get out
        Assert.True(path.Complete);
        NavGrid elsewhere = Navigation.Ground!;
        Draw(".......", ".......");
        Assert.True(new PathSearch().Run(elsewhere, At(3.9f, 1), At(0, 1), path)); // the path is also found for creatures of other maps
    }

    [Fact]
    public void WhetherAWayLeadsSomewhereChangesWithWhatStandsThere()
    {
        Draw(
            "...#...",
            ".......",
            "...#...");
        Assert.True(Navigation.Leads(At(0, 1), At(6, 1), 0));
        var door = new Node("door") { Position = At(3, 1) };
        door.Add<NavObstacle>();
        Assert.False(Navigation.Leads(At(0, 1), At(6, 1), 9));
        Assert.True(Navigation.Leads(At(0, 1), At(3, 1), 1)); // leads up to the door
        Assert.True(Navigation.Leads(At(3.3f, 1), At(6, 1), 0)); // a character who stands in the doorway can get out
        door.Get<NavObstacle>()!.Passes = true;
        door.Get<NavObstacle>()!.Refresh();
        Assert.True(Navigation.Leads(At(0, 1), At(6, 1), 0)); // a moving character doesn't close the way
    }

    [Fact]
    public void AnAgentSlidesAlongEdgesAndObstaclesClose()
    {
        Draw(
            ".....",
            ".....",
            "#####");
        NavAgent agent = new Node("agent") { Position = At(1, 1) }.Add<NavAgent>();
        Vector3 moved = agent.Move(new(1, 0, -1));
        Assert.True(moved.X > 0.9f && MathF.Abs(moved.Z + 0.49f) < 0.02f);
        var stone = new Node("stone") { Position = At(3, 2) };
        stone.Add<NavObstacle>();
        Assert.False(Navigation.Ground!.IsOpen(3, 2));
        stone.ActiveSelf = false;
        Assert.True(Navigation.Ground!.IsOpen(3, 2));
        (agent.Target, agent.Speed) = (At(4, 2), 5);
        Frames(60);
        Assert.True(Vector3.Distance(At(4, 2), agent.Node.Position) < 0.01f);

        stone.Position = At(4, 2);
        stone.ActiveSelf = true;
        Assert.Equal(-0.4f, agent.Move(new(-0.4f, 0, 0)).X, 2); // a character can get away if an obstacle appears in the same place
        var path = new NavPath();
        Assert.True(Navigation.FindPath(stone.Position, At(0, 1), path) && path.Complete); // and finds a path from there
        agent.Node.Position = stone.Position = At(2, 1);
        Assert.Equal(0.4f, agent.Move(new(0.4f, 0, -0.8f)).X, 2); // the same applies to its edge
        agent.Node.Position = At(2, 0);
        agent.Move(new(0, 0, -0.1f));
        Assert.True(Navigation.Ground!.IsOpen(agent.Node.Position)); // but never walks to where there is no ground
    }

    /// <summary>Characters who ran straight against a small obstacle got stuck.</summary>
    [Theory]
    [InlineData("..#..", true)]
    [InlineData("#####", false)]
    public void WhoeverRunsStraightAgainstSomethingSmallSlipsPastIt(string row, bool passes)
    {
        Draw(".....", row, ".....", ".....");
        NavAgent agent = new Node("agent") { Position = At(2, 0) }.Add<NavAgent>();
        for (int i = 0; i < 40; i++)
        {
            agent.Move((At(2, 3) - At(2, 0)) / 30);
        }
        Assert.Equal(passes ? 3 : 1.5f, agent.Node.Position.Z - At(2, 0).Z, 0.6f);
    }
}
