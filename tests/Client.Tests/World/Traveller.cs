using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>Leads the player from map to map, for other tests.</summary>
internal static class Traveller
{
    public const uint Home = CNetHandler.BASE_MAP, Shallows = 1;

    public static CNetHandler Net => CNetHandler.s_Instance;

    public static TestWorld Begin(string character = "captain")
    {
        var world = new TestWorld(character);
        Visit.EnterWritten(world);
        Stands(world, Home);
        return world;
    }

    /// <summary>Whether a text is shown as news.</summary>
    public static bool IsTold(string key) => Reads(CLocalization.GetValue(key));

    public static bool Reads(string text) => CUIResources.s_Instance.Notice.Node.ActiveBelow<Label>().Exists(label => label.Text == text);

    /// <summary>Lets a creature appear that doesn't belong to the map.</summary>
    public static Monster CallDumpling(Hero hero, Vector3 to)
    {
        hero.Zone.Spawn(new Herd(0, Known.MudDumpling, 0, [], 0), hero.Zone.Map.Ground.OnGround(to));
        return hero.Zone.Entities.OfType<Monster>().MaxBy(static creature => creature.Id)!;
    }

    public static Hero Figure(TestWorld world) => world.World.Get<Field>().Heroes.Single();

    public static void Go(TestWorld world, uint map)
    {
        Assert.True(Net.EnterZone(Travel.Wish, map, 0));
        Stands(world, map);
    }

    /// <summary>Waits until the player is on a map, without a loading screen.</summary>
    public static void Stands(TestWorld world, uint map) =>
        Visit.Until(world, () => Net.Journey is Journey.Here && Net.MapID == map && !Net.Disconnected.Value && !CLoading.Background,
            $"map {map}");
}
