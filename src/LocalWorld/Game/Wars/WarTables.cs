/*
 * Loads the tables about wars and bosses once, in the constructor, and offers them as properties.
 * Tables with a key become dictionaries through Rows, others become lists or stay in their own
 * table class. Settings objects are created by their initializers, which run before the
 * constructor's body, and are then filled in place.
 */
using static Tiv.CGameTable;

namespace Tiv.LocalWorld.Game;

/// <summary>The tables about wars and bosses of all worlds.</summary>
internal sealed class WarTables
{
    public WarTables(WorldText texts)
    {
        // CSettingsFile writes into the object it is given, so the four settings properties need
        // no assignment here.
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
        Bridges.Load("WorldSiegeMain");
        OarPrizes = Rows(new CMonarchReward(), "MonarchReward");
        BridgePrizes = Rows(new CWorldSiegeWarReward(), "WorldSiegeReward");
        IsletDoors = Rows(new CMapDataOccupyWar(), "MapData_OccupyWar");
        // Sorted by rising Reward_Grade, so the lowest number counts as the best grade.
        IsletGrades = [.. Rows(new COccupyGrade_Reward(), "OccupyGrade_Reward").Values.OrderBy(static row => row.Reward_Grade)];
        var ranks = new COccupyRankingReward();
        ranks.Load("Occupy_RankingReward");
        // Read by position from 0 to Count - 1, not by key, so the list keeps the order of the
        // table.
        IsletPlaces = [.. Enumerable.Range(0, ranks.Count).Select(ranks.GetValue)];
        // Takes the lowest key of the skill table. Min throws if the table is empty, so the file
        // needs at least one row.
        GuardSkill = Rows(new CNpcActionSkillData(), "NpcActionSkill_New").Keys.Min();
        Crews = [.. texts.Rows("crews.txt", "Name").Select(static row => row["Name"])];
        // Each moment may appear only once in the file, because ToDictionary throws on a duplicate
        // key.
        Calls = texts.Rows("calls.txt", "Says").ToDictionary(static row => row["When"], static row => row["Says"]);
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
    public CWorldSiegeMain Bridges { get; } = new();
    public Dictionary<int, SMonarchReward> OarPrizes { get; }
    public Dictionary<int, SWorldSiegeReward> BridgePrizes { get; }
    public Dictionary<uint, SMapDataOccupyWar> IsletDoors { get; }

    /// <summary>Rewards of the war for the islets by grade, the best first.</summary>
    public List<SOccupyGradeReward> IsletGrades { get; }
    public List<SOccupyRankingReward> IsletPlaces { get; }

    /// <summary>The only attack of guards.</summary>
    public uint GuardSkill { get; }

    /// <summary>Names of fighters who are controlled by the world.</summary>
    public List<string> Crews { get; }

    /// <summary>What these fighters call to the players of their side, by the moment.</summary>
    public Dictionary<string, string> Calls { get; }

    /// <summary>
    /// Loads the table and copies it into a plain dictionary under the same keys. Load must come
    /// first, because the key list is read from the loaded table.
    /// </summary>
    private static Dictionary<TKey, TRow> Rows<TKey, TRow>(TableNodeDictionary<TKey, TRow> table, string file) where TKey : notnull
    {
        table.Load(file);
        return table.GetKeyList().ToDictionary(static key => key, table.GetValue);
    }
}
