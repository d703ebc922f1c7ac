using System.Text.Json;

namespace Tiv;

/// <summary>What the service of the worlds writes.</summary>
public sealed class WorldListTests
{
    /// <summary>"Start" once did nothing at all if a service wrote null for an empty list.</summary>
    [Theory]
    [InlineData("""{"worldListData":null}""", 0)]
    [InlineData("""{"worldListData":{"WORLDLIST":null}}""", 0)]
    [InlineData("""{"worldListData":{"WORLDLIST":[{"groupServer":null},{"groupServer":[{"serverId":1,"serverHost":null}]}]}}""", 1)]
    public void NullIsAnEmptyList(string text, int worlds)
    {
        CServerObject[] read = [.. JsonSerializer.Deserialize<CWorldList>(text, ServiceJson.Options)!.Worlds];
        Assert.Equal(worlds, read.Length);
        Assert.All(read, static world => Assert.Empty(world.serverHost));
    }
}
