/*
 * Reads the settings files and world texts about guilds once, when GuildTables is created, and
 * holds the results for lookup. Simple tables become dictionaries or lists through Rows, prices
 * and rents are computed from Rules by GuildPrices, and each row of guilds.txt becomes a GuildRow.
 * A GuildRow converts its text columns while it is constructed, so a missing required column stops
 * the loading instead of causing trouble during play. The properties can't be reassigned, but
 * readers share the collections behind them.
 */
using static Tiv.CGameTable;

namespace Tiv.LocalWorld.Game;

/// <summary>A guild of neighbours, as written in the world's texts.</summary>
internal sealed class GuildRow(Dictionary<string, string> row)
{
    /// <summary>
    /// Only the first word of the column counts: "12 Foo" gives 12.
    /// </summary>
    public uint Uid { get; } = (uint)WorldText.Number(row["Guild"].Split(' ')[0]);
    public string Name { get; } = row["Name"];
    public short Mark { get; } = (short)WorldText.Number(row["Mark"]);
    public int Level { get; } = (int)WorldText.Number(row["Level"]);
    public EGuildJoinType Joining { get; } = (EGuildJoinType)WorldText.Number(row["Joining"]);

    /// <summary>The guild's world. Guilds of other worlds only take part in wars.</summary>
    public int World { get; } = (int)WorldText.Number(row["World"]);
    public uint Master { get; } = (uint)WorldText.Number(row["Master"]);
    public uint Deputy { get; } = (uint)WorldText.Number(row["Deputy"]);
    /// <summary>
    /// Columns read with a default may be missing from the row; those read by index, such as
    /// Master, must exist or the constructor throws.
    /// </summary>
    public uint[] Members { get; } = [.. WorldText.List(row.GetValueOrDefault("Members", ""))
        .Select(static uid => (uint)WorldText.Number(uid))];

    /// <summary>The castle and the domain that the guild holds at the beginning; 0 for none.</summary>
    public uint Castle { get; } = (uint)WorldText.Number(row.GetValueOrDefault("Castle", ""));
    public uint Domain { get; } = (uint)WorldText.Number(row.GetValueOrDefault("Domain", ""));
    public string Introduction { get; } = row.GetValueOrDefault("Introduction", "");

    /// <summary>The guild's automatic answer to applications of players, and to guilds that want to become allies: accept, refuse, or none.</summary>
    public string Applicants { get; } = row.GetValueOrDefault("Applicants", "");
    public string Alliances { get; } = row.GetValueOrDefault("Alliances", "");
    /// <summary>
    /// Only the exact text "1" means true; a missing column gives null and therefore false.
    /// </summary>
    public bool Promoted { get; } = row.GetValueOrDefault("Promoted") == "1";
}

/// <summary>All tables about guilds.</summary>
internal sealed class GuildTables
{
    public GuildTables(WorldText texts)
    {
        // Rules has to be filled first, because GuildPrices derives the gifts, lamps and rents
        // below from it.
        new CSettingsFile(Rules).Load("GuildData");
        Levels = Rows(new CGuildLevel(), "GuildLevel");
        Marks = Rows(new CGuildMark(), "GuildMark");
        Visits = [.. Rows(new CGuildGroupAttendance(), "Guild_GroupAttendance").Values];
        Slots = Rows(new CGuildShareHead(), "GuildShareHead");
        Raids = Rows(new CGuildRaidDungeon(), "GuildRaidDungeon");
        var missions = new CGuildShareMission();
        missions.Load("GuildShareMission");
        var races = new CGuildRaceSchedule();
        races.Load("GuildRace_Schedule");
        RaceTiers = [.. Rows(new CGuildRaceTier(), "GuildRace_GuildTier").Values];
        RaceRewards.Load("GuildRace_Reward");
        // Depends on both loads before it: the rewards must be read, and the active schedule
        // supplies the index that selects among them.
        RaceRewards.CreateCurGuildRaceMemberRewardList(races.GetActiveSchedule().Index);
        // Keyed by MissionId, whatever key the container uses. Two rows with the same id would
        // throw here.
        Missions = missions.DicContainer.Values.ToDictionary(static row => row.MissionId);
        Gifts = GuildPrices.Gifts(Rules);
        LampTimes = GuildPrices.LampTimes(Rules);
        Lamps = [.. GuildPrices.Lamps(Rules)];
        Rents = GuildPrices.Rents(Rules);
        // Each raid may have only one row in lots.txt, since a repeated key makes ToDictionary
        // throw.
        Loot = texts.Rows("lots.txt").ToDictionary(static row => (uint)WorldText.Number(row["Raid"]),
            static row => (WorldText.Things(row["Things"]), (int)WorldText.Number(row["Price"])));
        Neighbours = [.. texts.Rows("guilds.txt", "Name", "Introduction").Select(static row => new GuildRow(row))];
    }

    public CGuildData Rules { get; } = new();
    public Dictionary<int, SGuildLevel> Levels { get; }
    public Dictionary<int, SGuildMark> Marks { get; }
    public List<SGuildGroupAttendance> Visits { get; }
    public Dictionary<int, SGuildShareHead> Slots { get; }
    public Dictionary<uint, SGuildRaidDungeon> Raids { get; }
    public Dictionary<uint, SGuildShareMission> Missions { get; }
    public CGuildRaceReward RaceRewards { get; } = new();
    public List<SGuildRaceTier> RaceTiers { get; }
    public GuildGift[] Gifts { get; }
    public LampPrice[] LampTimes { get; }
    public List<(uint Buff, int Level)> Lamps { get; }
    public HallRent[] Rents { get; }
    public List<GuildRow> Neighbours { get; }

    /// <summary>Loot of each raid, by map.</summary>
    public Dictionary<uint, (List<Goods> Things, int Price)> Loot { get; }

    /// <summary>
    /// The table must be loaded before its keys are listed; each key is then looked up once to
    /// build a plain dictionary.
    /// </summary>
    private static Dictionary<TKey, TRow> Rows<TKey, TRow>(TableNodeDictionary<TKey, TRow> table, string file) where TKey : notnull
    {
        table.Load(file);
        return table.GetKeyList().ToDictionary(static key => key, table.GetValue);
    }
}
