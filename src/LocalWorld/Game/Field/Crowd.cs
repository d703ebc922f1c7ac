namespace Tiv.LocalWorld.Game;

/// <summary>Fills a map with far more players and creatures than usual, to test the client's speed.</summary>
internal static class Crowd
{
    private const int People = 50, Creatures = 300;
    private const uint FirstNumber = 50_001;

    public static void Fill(Zone zone)
    {
        List<Vector3> places = Places(zone);
        int people = zone.Rules.IsBattle ? 0 : People; // wars have fighters of their own, who belong to a side
        List<string> names = zone.Data.Wars.Crews;
        for (int i = 0; i < people; i++)
        {
            int playerClass = 2 + i % 7;
            var row = new NeighbourRow(new()
            {
                ["Player"] = $"{FirstNumber + zone.Map.Id % 1000 * People + i}",
                ["Name"] = $"{names[i % names.Count]}{i / names.Count + 1}",
                ["Class"] = $"{playerClass}",
                ["Hair"] = $"{playerClass * 10 + 1 + i % 2}",
                ["Level"] = $"{1 + i % 30}",
                ["Map"] = $"{zone.Map.Id}",
            });
            zone.Add(new Neighbour(row, zone.Data, places[zone.Luck.Next(places.Count)]));
        }
        // no further bosses, because a dozen of them would hide everything else
        List<Herd> herds = zone.Map.Herds.FindAll(herd => herd.Respawn > 0 && zone.Data.Monsters[herd.Row].Grade != EMonsterType.MT_BOSS);
        for (int i = 0; herds.Count > 0 && i < Creatures; i++)
        {
            zone.Spawn(herds[i % herds.Count], places[zone.Luck.Next(places.Count)]);
        }
    }

    private static List<Vector3> Places(Zone zone)
    {
        NavGrid ground = zone.Map.Ground;
        return [.. Enumerable.Range(0, ground.Width * ground.Depth).Select(cell => (X: cell % ground.Width, Z: cell / ground.Width))
            .Where(cell => ground.IsOpen(cell.X, cell.Z)).Select(cell => ground.Center(cell.X, cell.Z))];
    }
}
