using Tiv.Content;
using Tiv.Content.Maps;
using Tiv.LocalWorld.Game;

namespace Tiv;

public class MapTests
{
    /// <summary>Whatever stands in the way of everybody is found here, not by a player.</summary>
    [Fact]
    public void EverybodyOnAMapCanBeReached()
    {
        string content = ContentFolder.Find();
        Labels labels = TableBuilder.ReadLabels(content);
        Dictionary<uint, MapFile> maps = MapBuilder.BuildAll(content, labels);
        List<string> lost = [];
        foreach (string file in Directory.GetFiles(Path.Combine(content, "maps"), "*.txt").Select(Path.GetFileNameWithoutExtension)!)
        {
            MapText text = MapText.Read(Path.Combine(content, "maps"), file, labels);
            foreach (uint number in text.Maps)
            {
                var field = new FieldMap(text, number);
                HashSet<Vector2> reached = Reached(field.Ground, field.Spawn);
                var walkedTo = field.Portals.Select(static portal => portal.Arrival).Concat(field.Herds.SelectMany(static herd => herd.Cells))
                    .Concat(maps[number].MonsterZones.SelectMany(static zone => zone.Base.m_listSubPositions).Select(static point => new Vector2(point.X, point.Z)));
                var spokenTo = field.People.Concat(field.Objects).Concat(field.Targets).Concat(field.Guards).Select(static placed => placed.Cell);
                lost.AddRange(walkedTo.Where(cell => !reached.Contains(cell)).Concat(spokenTo.Where(cell => !reached.Any(free => Vector2.Distance(free, cell) < 2))).Select(cell => $"{file} ({number}): {cell.X},{cell.Y}"));
                Assert.Equal(field.Herds.Select(static herd => herd.Level), maps[number].Monsters.Select(static creature => creature.Kind.m_nLevel)); // what the map's window says of them
                Assert.Equal(maps[number].Movable, Enumerable.Range(0, maps[number].Movable.Length).Select(cell => field.Ground.IsOpen(cell % field.Ground.Width, cell / field.Ground.Width)));
            }
        }
        Assert.Empty(lost);
    }

    /// <summary>What the maps, the dungeon window and the search for a thing name is found there, whoever looks for it.</summary>
    [Fact]
    public void WhatIsPromisedIsFound()
    {
        using var world = new TestWorld();
        TestWorld.LoadTables();
        GameData data = world.World.Data!;
        List<string> broken = [];
        foreach (CGameTable.SWorldMapData region in CGameTable.WorldMapData.GetKeyList().Select(CGameTable.WorldMapData.GetValue))
        {
            uint[] here = Living(region.MapID);
            broken.AddRange(region.MonsterIndexList.Except(here).Select(creature => $"region {region.Index}: creature {creature}"));
            Promise($"region {region.Index}", region.DropItemList, region.MonsterIndexList);
        }
        foreach (CGameTable.SMapDataDungeonUI row in CGameTable.MapDataDungeonUI.DicContainer.Values.Where(row => !data.Dungeons.ContainsKey(row.Index))) // the others pay at the end
        {
            Promise($"dungeon {row.Index}", row.Drop_Item_List ?? [], Living(row.Index));
        }
        foreach (CGameTable.SItemGetLink link in CGameTable.ItemGetLink.GetKeyList().SelectMany(static item => CGameTable.ItemGetLink.GetValue(item)!))
        {
            bool creature = link.Level_Check > 0;
            Promise("search", creature ? [link.Item_Id] : [], [.. Living(link.Batch_Map_ID).Where(row => row == link.Drop_Monster && data.Monsters[row].Level == link.Level_Check)]);
            bool sold = !link.Shop_Check || data.StoreGoods[(uint)link.Shop_NPC_Store_ID].Exists(goods => goods.Item_Id == link.Item_Id);
            bool boxed = !link.Box_Check || data.Boxes[(uint)link.Box_ItemID].Exists(goods => goods.Index == link.Item_Id);
            broken.AddRange(sold && boxed ? [] : [$"search: {link.Item_Id} is neither sold nor in its box"]);
        }
        Assert.Empty(broken);

        uint[] Living(uint map) => [.. data.Field(map)?.Herds.Where(static herd => herd.Cells.Count > 0).Select(static herd => herd.Row).Distinct() ?? []];
        void Promise(string who, IEnumerable<uint> things, IReadOnlyCollection<uint> creatures) => broken.AddRange(things.Where(thing => !creatures.Any(creature => Leaves(creature, thing))).Select(thing => $"{who}: thing {thing}"));
        bool Leaves(uint creature, uint thing) => (!data.Items.TryGetValue(thing, out CGameTable.SItemData? row) || row.UseClass == EUseClass.UC_COMMON)
            && data.Drops[creature].Draw(new Lucky(), goods => goods.Index == thing).Any(goods => goods.Index == thing);
    }

    /// <summary>Draws everything that can be drawn.</summary>
    private sealed class Lucky : Random
    {
        public override int Next(int maxValue) => 0;
    }

    private static HashSet<Vector2> Reached(NavGrid ground, Vector3 spawn)
    {
        HashSet<Vector2> reached = [];
        var open = new Stack<(int X, int Z)>([(NavGrid.Cell(spawn.X), NavGrid.Cell(spawn.Z))]);
        while (open.TryPop(out (int X, int Z) cell))
        {
            if (ground.IsOpen(cell.X, cell.Z) && reached.Add(new Vector2(cell.X, cell.Z)))
            {
                Array.ForEach([(1, 0), (-1, 0), (0, 1), (0, -1)], ((int X, int Z) way) => open.Push((cell.X + way.X, cell.Z + way.Z)));
            }
        }
        return reached;
    }
}
