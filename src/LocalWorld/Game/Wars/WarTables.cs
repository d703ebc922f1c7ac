using static Tiv.CGameTable;

namespace Tiv.LocalWorld.Game;

/// <summary>The tables about wars and the bosses of whole worlds.</summary>
internal sealed class WarTables
{
    public WarTables(WorldText texts)
    {
        new CSettingsFile(Rules).Load("Guild_War");
        new CSettingsFile(LongOar).Load("MonarchData");
        new CSettingsFile(Islets).Load("Occupy_War");
        new CSettingsFile(Bosses).Load("WorldBossConfig");
        var pools = new CWorldBossData();
        pools.Load("WorldBossData");
        Pools = [.. pools.GetKeyList().Select(pools.GetValue)];
        var places = new CWorldBossPlace();
        places.Load("WorldBossPlace");
        Places = [.. places.GetKeyList().Select(places.GetValue)];
        Grades.Load("WorldBossGrade");
        Castles = Rows(new CMapDataBattle(), "MapDataBattle");
        Domains.Load("MapData_Domain");
        Targets = Rows(new CObjectDataDestroy(), "ObjectDataDestroy");
        Guards = Rows(new CNpcActionData(), "NpcActionData_New");
        GuardSkill = Rows(new CNpcActionSkillData(), "NpcActionSkill_New").Keys.Min();
        Crews = [.. texts.Rows("crews.txt").Select(static row => row["Name"])];
    }

    public CGuildWar Rules { get; } = new();
    public CMonarchWar LongOar { get; } = new();
    public COccupyWar Islets { get; } = new();
    public CWorldBossConfig Bosses { get; } = new();
    public List<SWorldBossData> Pools { get; }
    public List<SWorldBossPlace> Places { get; }
    public CWorldBossGrade Grades { get; } = new();
    public Dictionary<uint, SMapDataBattle> Castles { get; }
    public CMapDataDomain Domains { get; } = new();
    public Dictionary<uint, SObjectDataDestroy> Targets { get; }
    public Dictionary<uint, SNpcActionData> Guards { get; }

    /// <summary>The one way in which guards strike.</summary>
    public uint GuardSkill { get; }

    /// <summary>Names of those who fight for others.</summary>
    public List<string> Crews { get; }

    private static Dictionary<uint, TRow> Rows<TRow>(TableNodeDictionary<uint, TRow> table, string file)
    {
        table.Load(file);
        return table.GetKeyList().ToDictionary(static key => key, table.GetValue);
    }
}
