/*
 * Loads three map rows and checks that they are found by map type and by battle domain.
 */
namespace Tiv;

public class MapTableTests
{
    [Fact]
    public void MapsAreListedByTypeAndDomain()
    {
        // The 32 bars leave cells 2 to 32 empty, so 500 lands in cell 33, the domain.
        string inDomain = new string('|', 32) + "500";
        CGameTable.CMapData maps = new CGameTable.CMapData().With("101|1" + inDomain, "103|MT_TOWN", "102|1" + inDomain);
        Assert.Equal([101u, 102], maps.GetMapIndexList(EMapType.MT_FIELD));
        Assert.Equal([103u], maps.GetMapIndexList(EMapType.MT_TOWN));
        Assert.Empty(maps.GetMapIndexList(EMapType.MT_DUNGEON));
        Assert.Equal([101u, 102], maps.DomainBattleIncludeMapList(500)!);
        Assert.Null(maps.DomainBattleIncludeMapList(103));
        // Key 101 is already taken; 103 above is as short and loads.
        Assert.Throws<InvalidDataException>(() => maps.With("101|1"));
    }
}
