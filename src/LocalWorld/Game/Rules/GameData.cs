using System.Globalization;
using Tiv.Content;
using Tiv.Content.Figures;
using Tiv.Content.Maps;
using static Tiv.CGameTable;

namespace Tiv.LocalWorld.Game;

/// <summary>A neighbour as written in the world's texts.</summary>
internal sealed class NeighbourRow(Dictionary<string, string> row)
{
    public uint Uid { get; } = (uint)WorldText.Number(row["Player"].Split(' ')[0]);
    public string Name { get; } = row["Name"];
    public byte Class { get; } = (byte)WorldText.Number(row["Class"]);
    public byte Hair { get; } = (byte)WorldText.Number(row["Hair"]);
    public byte Level { get; } = (byte)WorldText.Number(row["Level"]);
    public uint Title { get; } = (uint)WorldText.Number(row.GetValueOrDefault("Title", ""));

    /// <summary>The world from which the neighbour comes.</summary>
    public int World { get; } = (int)WorldText.Number(row.GetValueOrDefault("World", "1"));

    /// <summary>The map where the neighbour lives; 0 if they are away.</summary>
    public uint Map { get; } = (uint)WorldText.Number(row["Map"]);

    // The neighbour's answer, and after how many seconds it comes, to an invitation to a party, a friend request and a parcel.
    public (string What, int After) Party { get; } = Answer(row.GetValueOrDefault("Party", ""));
    public (string What, int After) Friend { get; } = Answer(row.GetValueOrDefault("Friend", ""));
    public (string What, int After) Parcel { get; } = Answer(row.GetValueOrDefault("Parcel", ""));

    /// <summary>For neighbours who only visit: the seconds for which they are away, and for which they stay.</summary>
    public (int Away, int Stays) Visits { get; } = row.GetValueOrDefault("Visits", "").Split(' ') is [var away, var stays]
        ? ((int)WorldText.Number(away), (int)WorldText.Number(stays))
        : default;

    /// <summary>What the neighbour says in the chat, in English and Korean.</summary>
    public string[] Says { get; } = Sentence(row, "Says");

    /// <summary>What the neighbour says to a player whose party they have joined. It has to be true on every map.</summary>
    public string[] Along { get; } = Sentence(row, "Along");

    /// <summary>Bounty on the neighbour, in diamonds.</summary>
    public int Wanted { get; } = (int)WorldText.Number(row.GetValueOrDefault("Wanted", ""));
    public Vector2 Cell { get; } = row.GetValueOrDefault("Cell") is { Length: > 0 } cell ? MapShape.Point(cell) : default;

    private static string[] Sentence(Dictionary<string, string> row, string column) =>
        [.. row.GetValueOrDefault(column, "").Split('|', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)];

    private static (string, int) Answer(string written) =>
        written.Split(' ') is [var what, var after] ? (what, (int)WorldText.Number(after)) : (written, 2);
}

/// <summary>A comment on an item, with its votes.</summary>
internal sealed record CommentRow(uint Item, string Player, int Likes, int Dislikes, string Text);

/// <summary>An item that a neighbour sells, with its price in diamonds.</summary>
internal sealed record OfferRow(uint Seller, Goods Thing, int Price, bool OfAllWorlds);

/// <summary>A past fight with a neighbour, in the history of a ready-made character.</summary>
internal sealed record FightRow(uint Other, bool Won, int Hours, bool Hidden, List<Goods> Things, int Gold, int Diamonds);

/// <summary>
/// All tables that the rules need. They are read once and separately from the client's tables, which belong to the main thread
/// and may be emptied there.
/// </summary>
internal sealed class GameData
{
    private readonly Dictionary<uint, Lazy<FieldMap>> _fields;
    private readonly Dictionary<(int Class, int Level), SPlayerLevel> _levels = [];
    private readonly Dictionary<string, Dictionary<string, string>> _letters;

    /// <summary>The tables have to be where <see cref="Scenes.Assets"/> finds them.</summary>
    /// <param name="content">Folder with the maps' sources and the world's texts.</param>
    /// <param name="language">Language of the neighbours.</param>
    public static GameData Read(string content, CLocalization.ELanguage language = CLocalization.ELanguage.English)
    {
        NamesStayKeys = true; // only for this thread: the translated names belong to the client
        return new GameData(content, language);
    }

    /// <summary>Reads what depends on other tables or on the world's texts. All other tables are read where they are declared.</summary>
    private GameData(string content, CLocalization.ELanguage language)
    {
        Labels labels = TableBuilder.ReadLabels(content);
        _fields = FieldMap.ReadAll(Path.Combine(content, "maps"), labels);

        var hunts = new CGameTable.CHuntSchedule();
        hunts.Load("Hunt_Schedule");
        Hunts = [.. hunts.Rows];
        Rankings.Load("RankingData");
        Enchants = Pairs(new CItemEnchant(), "ItemEnchant",
            Items.Values.Select(EnchantRules.Groups).SelectMany(static groups => new[] { groups.Normal, groups.Minus }), Levels);
        Souls = Pairs(new CSoulEnchantData(), "SoulEnchant", Items.Values.Select(static item => item.SoulEnchant_GroupID),
            Levels.Select(static level => (byte)level));
        EnchantEffects = Pairs(new CItemEnchantData(), "ItemEnchantData", Items.Values.Select(GearEffects.LevelGroup), Levels);
        Recipes = Pairs(new CItemMake(), "ItemMake", Items.Keys, Levels.Prepend(0));
        new CSettingsFile(Config).Load("GameConfig_Korean"); // the numbers are the same in all languages
        Dictionary<uint, int> given = Rows(new CItemChangeSourceList(), "ItemChange_SourceList")
            .ToDictionary(static row => row.Key, static row => row.Value.ItemChangeGroup);
        Dictionary<uint, int> wanted = Rows(new CItemChangeTargetList(), "ItemChange_TargetList")
            .ToDictionary(static row => row.Key, static row => row.Value.ItemChangeGroup);
        ExchangeGroups = (given, wanted);
        var runes = new RuneData();
        runes.Load("RuneData");
        Runes = [.. runes.GetKeyList()];
        EventMissions =
        [
            .. Rows(new CEventNovice()!, "Event_Novice").Values.Select(static row =>
                new EventMission(row.Index, EMIssionType.MI_TYPE_NOVICE, row.MissionType, (uint)row.MissionTarget, row.MissionCount,
                    Reward(row.RewardType, row.RewardID, row.RewardCount), StandsForAll: row.MissionNum == 0)),
            .. All(new CDiceMission(), "Dice_Mission").Select(static row =>
                new EventMission(row.EventMissionID, EMIssionType.MI_TYPE_DICE,
                    (EQuestMissionType)row.EventMissionType, (uint)row.EventMissionTarget,
                    row.EventMissionCount, Reward(row.RewardType, row.RewardID, row.RewardCount), Weekly: row.EventMissionCategory == 2)),
            .. All(new CSeasonpassMission(), "SeasonpassMission").Select(static row =>
                new EventMission(row.Mission_id, EMIssionType.MI_TYPE_SEASON_PASS,
                    (EQuestMissionType)row.Contents_type, (uint)row.Contents_Target_ID,
                    row.Contents_count, row.RewardItem)),
            .. Rows(new CGuildMissionData(), "GuildMission").Values.Select(static row =>
                new EventMission(row.Index, EMIssionType.MI_TYPE_GUILD, row.GuildMissionType, row.TargetID, row.TargetCount,
                    row.RewardItem[0]) { Levels = (row.MinLevel, row.MaxLevel) }),
        ];
        new CSettingsFile(Events).Load("EventConfig");
        SEventList[] events = [.. All(new CEventList(), "Event_List")];
        BingoRules = events.First(static row => row.Type == (int)EMIssionType.MI_TYPE_BINGO);
        PairRules = events.First(static row => row.Type == (int)EMIssionType.MI_TYPE_MATCH);
        var days = new CAttendance();
        days.Load("Attendance_Korean");
        BoardDays = days.ListContainer.ToLookup(static day => day.Attendance_Group);
        var store = new CStoreData();
        store.BaseLoad("StoreData_Korean");
        store.Load("StoreData_KRW_Korean");
        store.Load("StoreData_InMoney_Korean");
        Store = store.GetKeyList().ToDictionary(static key => key, key => store.GetValue(key)!);

        Bank.Load("BankData");
        Lamps.Load("PremiumBuff");
        new CSettingsFile(Auction).Load("AuctionData");
        var categories = new CAuctionCategoryData();
        categories.Load("AuctionCategory");
        AuctionCategories = categories.ListContainer.ToLookup(static row => (row.MainCategory, row.SubCategory));
        var levels = new CAuctionLevel();
        levels.Load("AuctionLevel");
        AuctionLevels = [.. levels.Rows];

        var playerLevels = new CPlayerLevel();
        playerLevels.Load("PlayerLevel_New");
        foreach (int playerClass in Players.Keys)
        {
            for (int level = 1; playerLevels.IsKey(playerClass, level); level++)
            {
                _levels[(playerClass, level)] = playerLevels.GetValue(playerClass, level);
            }
        }

        LevelSums = Players.Keys.ToDictionary(static playerClass => playerClass, SumsOf);

        var texts = new WorldText(Path.Combine(content, "world"), labels, language);
        Drops = texts.Rows("drops.txt")
            .ToDictionary(static row => (uint)WorldText.Number(row["Creature"]), static row => new DropList(row));
        Afflictions = texts.Rows("attacks.txt")
            .ToDictionary(static row => (uint)WorldText.Number(row["Attack"]), static row => (uint)WorldText.Number(row["Effect"]));
        Slams = texts.Rows("slams.txt").Select(static row => new Slam(row)).ToDictionary(static slam => slam.Creature);
        Waves = [.. texts.Rows("waves.txt").Select(static row => new Wave(row))];
        Ends = texts.Rows("ends.txt").Select(static row => new End(row)).ToDictionary(static end => end.Creature);
        Boxes = texts.Rows("boxes.txt").ToDictionary(static row => (uint)WorldText.Number(row["Thing"]),
            static row => new Box(WorldText.Things(row["Holds"]), WorldText.Things(row["OneOf"])));
        Errands = texts.Rows("errands.txt")
            .ToDictionary(static row => (uint)WorldText.Number(row["Quest"]), static row => WorldText.Things(row["Takes"]));
        Neighbours = [.. texts.Rows("neighbours.txt", "Name").Select(static row => new NeighbourRow(row))];
        Visitors = [.. texts.Rows("visitors.txt", "Name").Select(static row => new NeighbourRow(row))];
        Comments = [.. texts.Rows("comments.txt", "Player", "Says").Select(static row =>
            new CommentRow((uint)WorldText.Number(row["Thing"]), row["Player"],
                (int)WorldText.Number(row["Likes"]), (int)WorldText.Number(row["Dislikes"]), row["Says"]))];
        _letters = texts.Rows("posts.txt").ToDictionary(static row => row["Post"].Split(' ')[1]);
        new CSettingsFile(Parcels).Load("ParcelData");
        Offers = [.. texts.Rows("auction.txt").Select(static row =>
            new OfferRow((uint)WorldText.Number(row["Seller"]),
                new Goods((uint)WorldText.Number(row["Thing"]), (int)WorldText.Number(row["Count"]), (int)WorldText.Number(row["Enchant"])),
                (int)WorldText.Number(row["Price"]), row["AllWorlds"] == "1"))];
        Fights = [.. texts.Rows("fights.txt").Select(static row =>
            new FightRow((uint)WorldText.Number(row["Player"]), row["Won"] == "1",
                (int)WorldText.Number(row["Hours"]), row["Hidden"] == "1",
                WorldText.Things(row["Things"]), (int)WorldText.Number(row["Gold"]), (int)WorldText.Number(row["Diamonds"])))];
        new CSettingsFile(Wanted).Load("WantedData");
        Guilds = new GuildTables(texts);
        Wars = new WarTables(texts);
        Characters = texts.Blocks("characters.txt", CharacterMaker.Words);
    }

    public Dictionary<uint, SMapData> Maps { get; } = Rows(new CMapData(), "MapData_New");
    public Dictionary<uint, SMapGroup> MapGroups { get; } = Rows(new CMapGroup(), "MapGroup");
    public Dictionary<uint, SMonsterData> Monsters { get; } = Rows(new CMonsterData(), "MonsterData_New");
    public Dictionary<uint, SMonsterSkillData> MonsterSkills { get; } = Rows(new CMonsterSkillData(), "MonsterSkill_New");
    public Dictionary<uint, SSkillData> Skills { get; } = Rows(new CSkillData(), "PlayerSkill_New");
    public Dictionary<uint, SBuffData> Buffs { get; } = Rows(new CBuffData(), "Buff_New");
    public Dictionary<uint, SEffectData> Effects { get; } = Rows(new CEffectData(), "EffectData_New");
    public Dictionary<uint, SNpcData> People { get; } = Rows(new CNpcData(), "NpcData");
    public Dictionary<uint, SObjectDataInteraction> Operables { get; } = Rows(new CObjectDataInteraction(), "ObjectDataInteraction");
    public Dictionary<uint, SNpcStore> Stores { get; } = Rows(new CNpcStore(), "NPC_Store");
    public Dictionary<uint, List<SNpcStoreItem>> StoreGoods { get; } = Rows(new CNpcStoreItem(), "NPC_Store_Item");
    public Dictionary<uint, SMissionData> Missions { get; } = Rows(new CMissionData(), "Mission");
    public Dictionary<uint, SAchievementData> Achievements { get; } = Rows(new CAchievementData(), "AchievementData");
    public Dictionary<uint, SWarpData> Warps { get; } = Rows(new CWarpData(), "WarpList");

    /// <summary>Bonuses by class and number of points in a stat.</summary>
    public Dictionary<(EPlayerClass, int), SPlayerAPBonusData> PointBonuses { get; } =
        Pairs(new CPlayerAPBonusData(), "PlayerAPBonus", Enum.GetValues<EPlayerClass>(), Enumerable.Range(1, byte.MaxValue));
    public PetTables Pets { get; } = new();
    public WarTables Wars { get; }
    public CollectionRules Collections { get; } = new();
    public List<SHuntSchedule> Hunts { get; }
    public Dictionary<int, STalentLevelData> TalentLevels { get; } =
        All(new CTalentLevelData(), "Talent_Level").ToDictionary(static row => row.Level);
    public Dictionary<int, STalentTreeSlotDetailData> TalentCells { get; } =
        All(new CTalentTreeSlotDetailData(), "TalentTree_SlotDetail").ToDictionary(static row => row.Index);
    public HashSet<uint> Runes { get; }

    /// <summary>Groups of items that can be exchanged for each other: by the given item, and by the wanted one.</summary>
    public (Dictionary<uint, int> Given, Dictionary<uint, int> Wanted) ExchangeGroups { get; }
    public List<SItemChangeCost> ExchangeCosts { get; } = [.. Rows(new CItemChangeCost(), "ItemChange_Cost").Values];
    public GrowthTables Growth { get; } = new();
    public Dictionary<uint, SStoreBase> Store { get; }
    public CGameConfig Config { get; } = new();
    public Dictionary<uint, CNpcReward> Gifts { get; } = Rows(new NpcRewardTable_NPCReward()!, "NPC_Reward");

    /// <summary>Dates of the season pass.</summary>
    public SSeasonpassGroup Season { get; } = All(new CSeasonpassGroup(), "SeasonpassGroup").First();
    public List<SSeasonpassAchieve> Planks { get; } = [.. All(new CSeasonpassAchieve(), "SeasonpassAchieve")];
    public List<EventMission> EventMissions { get; }

    /// <summary>The board game: its rules, boards, the cells of each board in order, and the rewards for rounds.</summary>
    public CEventConfig Events { get; } = new();
    public List<SDiceBG> Ponds { get; } = [.. All(new CDiceBG(), "Dice_BG")];
    public Dictionary<int, List<SDiceCell>> Stones { get; } = All(new CDiceCell(), "Dice_Cell")
        .GroupBy(static stone => stone.DiceBGIndex)
        .ToDictionary(static pond => pond.Key, static pond => pond.ToList());
    public List<SDiceFinishReward> Rounds { get; } = [.. All(new CDiceFinishReward(), "Dice_FinishReward")];

    /// <summary>Rules of the memory game.</summary>
    public SEventList PairRules { get; }

    /// <summary>Bingo: its rules, boards, the contents of their cells, the lines, and the rewards for finished boards.</summary>
    public SEventList BingoRules { get; }
    public Dictionary<int, SBingoBG> Washes { get; } = All(new CBingoBG(), "Bingo_BG").ToDictionary(static board => board.BingoBGIndex);
    public Dictionary<int, List<SBingoReward>> Pockets { get; } = All(new CBingoReward(), "Bingo_Reward")
        .GroupBy(static cell => cell.BingoBGIndex)
        .ToDictionary(static board => board.Key, static board => board.ToList());
    public List<SBingoLineCheck> BingoLines { get; } = [.. All(new CBingoLineCheck(), "Bingo_LineCheck")];
    public List<SBingoCoreReward> FinishedWashes { get; } = [.. All(new CBingoCoreReward(), "Bingo_GetCoreReward")];

    /// <summary>Attendance boards, and the rewards of their days.</summary>
    public Dictionary<int, SAttendanceGroupSet> Boards { get; } = Rows(new CAttendanceGroupSet(), "Attendance_groupset_Korean");
    public ILookup<int, SAttendance> BoardDays { get; }
    public Dictionary<uint, CSavedMoney> SavedMoney { get; } = Rows(new NpcRewardTable_SavedMoney()!, "Saved_Money");
    public Dictionary<uint, CNpcRewardInfo> GiftRewards { get; } = Rows(new NpcRewardTable_NpcRewardInfo()!, "NPC_Reward_Info");
    public CBankData Bank { get; } = new();
    public CPremiumBuff Lamps { get; } = new();
    public uint[] LampEffects { get; } = [.. All(new CPremiumBuffGroup(), "PremiumBuff_Group").Select(static row => row.Buff_Index)];
    public Dictionary<uint, SRouletteData> Wheels { get; } = Rows(new CRouletteData()!, "Roulette_Data");
    public ILookup<(int Group, int Tier), SRouletteReward> WheelRewards { get; } =
        Rows(new CRouletteReward()!, "Roulette_Reward").Values.ToLookup(static row => (row.Reward_Group, row.Tier));
    public CAuctionData Auction { get; } = new();
    public ILookup<(int Main, int Sub), SAuctionCategoryData> AuctionCategories { get; }
    public List<SAuctionLevel> AuctionLevels { get; }

    /// <summary>What neighbours sell at the markets.</summary>
    public List<OfferRow> Offers { get; }
    public Dictionary<int, SBattlePowerData> Weights { get; } = Rows(new CBattlePowerData(), "BattlePowerData");
    public Dictionary<uint, SItemData> Items { get; } = ReadItems();
    public Dictionary<int, SEmoticon> Emotes { get; } = Rows(new CEmoticon(), "Emoticon");
    public CRankingData Rankings { get; } = new();
    public Dictionary<uint, STitle> Titles { get; } = Rows(new CTitle(), "TitleData");
    public Dictionary<uint, STitleEffect> TitleEffects { get; } = Rows(new CTitleEffect(), "TitleEffect");

    /// <summary>Rewards for a number of titles.</summary>
    public Dictionary<uint, STitleRegister> TitleSteps { get; } = Rows(new CTitleRegister(), "TitleRegister");
    public Dictionary<uint, SMapDataDungeon> Dungeons { get; } = Rows(new CMapDataDungeon(), "MapDataDungeon_New");
    public Dictionary<uint, SDungeonReward> DungeonRewards { get; } = Rows(new CDungeonReward(), "Dungeon_Reward");
    public Dictionary<uint, SSummonGroupData> SummonGroups { get; } = Rows(new CSummonGroupData(), "SummonGroup");
    public List<SItemCompose> Composing { get; } = [.. Rows(new CItemCompose(), "Item_Compose").Values];

    /// <summary>Price of salvaging an item, by grade.</summary>
    public Dictionary<uint, int> DissolvePrices { get; } =
        Rows(new CItemDissolve(), "ItemDissolve").ToDictionary(static row => row.Key, static row => row.Value.Use_Gold);

    /// <summary>Chances and prices of enchanting, by group and the level to be reached.</summary>
    public Dictionary<(uint Group, int Level), SItemEnchant?> Enchants { get; }
    public Dictionary<(uint Group, byte Grade), SSoulEnchantData> Souls { get; }
    public Dictionary<uint, SSpiritEnchantData> Spirits { get; } = Rows(new CSpiritEnchantData(), "SpiritEnchant");

    /// <summary>Effects of an enchantment, by group and level.</summary>
    public Dictionary<(uint Group, int Level), SItemEnchantData?> EnchantEffects { get; }
    public SItemSetGroup[] GearSets { get; } = [.. Rows(new CItemSetGroup(), "ItemSet_Group").Values.OfType<SItemSetGroup>()];
    public SItemSet[] GearSetSteps { get; } = [.. Rows(new CItemSet(), "ItemSet").Values.OfType<SItemSet>()];

    /// <summary>Recipes by the crafted item and its level.</summary>
    public Dictionary<(uint Thing, int Enchant), SItemMake?> Recipes { get; }
    public List<SItemChoiceData> Choices { get; } = [.. All(new CItemChoiceTableData(), "ItemChoiceData")];
    public List<SItemChoiceGroupList> ChoiceGroups { get; } = [.. All(new CItemChoiceGroupList(), "ItemChoiceGroupList")];
    public Dictionary<int, SPlayerProfileData> Profiles { get; } = Rows(new CPlayerProfileData(), "PlayerProfile");
    public Dictionary<uint, SQuestData> Quests { get; } = Rows(new CQuestData(), "QuestData_New");
    public Dictionary<int, SPlayerData> Players { get; } = Rows(new CPlayerData(), "PlayerData_New");

    public Dictionary<uint, DropList> Drops { get; }
    public Dictionary<uint, Box> Boxes { get; }

    /// <summary>Items that the player hands over when a quest ends.</summary>
    public Dictionary<uint, List<Goods>> Errands { get; }

    /// <summary>Harmful effects of creatures' attacks, by attack.</summary>
    public Dictionary<uint, uint> Afflictions { get; }

    /// <summary>Waves of creatures, in their order.</summary>
    public List<Wave> Waves { get; }

    /// <summary>Area attacks, by creature.</summary>
    public Dictionary<uint, Slam> Slams { get; }

    /// <summary>Creatures with a long fall of their own, by creature.</summary>
    public Dictionary<uint, End> Ends { get; }

    public List<NeighbourRow> Neighbours { get; }

    /// <summary>Neighbours from other worlds, who aren't in this world's lists.</summary>
    public List<NeighbourRow> Visitors { get; }
    public IEnumerable<NeighbourRow> OtherPlayers => Neighbours.Concat(Visitors);
    public NeighbourRow? Neighbour(uint player) => OtherPlayers.FirstOrDefault(row => row.Uid == player);
    public List<CommentRow> Comments { get; }
    public CParcelData Parcels { get; } = new();
    public List<FightRow> Fights { get; }
    public CWanted Wanted { get; } = new();
    public GuildTables Guilds { get; }

    /// <summary>The descriptions of the ready-made characters, by name.</summary>
    public Dictionary<string, Dictionary<string, string>> Characters { get; }

    /// <summary>A value of the ready-made character from which this one was created; empty if there is none.</summary>
    public string Written(Character character, string line) =>
        Characters.GetValueOrDefault(character.MadeFrom)?.GetValueOrDefault(line) ?? "";
    public long Written(Character character, string line, long otherwise) =>
        Written(character, line) is { Length: > 0 } text ? WorldText.Number(text) : otherwise;

    public FieldMap? Field(uint map) => Maps.ContainsKey(map) ? _fields.GetValueOrDefault(map)?.Value : null;

    /// <summary>Name of the letter that is sent with an item.</summary>
    public string? LetterWith(uint thing) => _letters.FirstOrDefault(letter => WorldText.Number(letter.Value["With"]) == thing).Key;

    /// <summary>Creates a letter from the world's texts.</summary>
    public Letter Letter(string name, ulong id)
    {
        Dictionary<string, string> row = _letters[name];
        long gold = WorldText.Number(row["Gold"]);
        long diamonds = WorldText.Number(row["Diamonds"]);
        Goods things = WorldText.Things(row["Things"]).FirstOrDefault();
        return new Letter
        {
            Id = id,
            Ends = ServerClock.Now + WorldText.Number(row["Lasts"]),
            Sender = byte.Parse(row["Sender"].AsSpan(^2), CultureInfo.InvariantCulture),
            Memo = row["Memo"],
            Kind =
                gold > 0 ? CNetData.EPostAttachType.PAT_GOLD
                : diamonds > 0 ? CNetData.EPostAttachType.PAT_CASH
                : CNetData.EPostAttachType.PAT_ITEM,
            Value = (uint)(gold + diamonds + things.Index),
            Count = things.Count,
        };
    }

    public SPlayerLevel Level(int playerClass, int level) => _levels.GetValueOrDefault((playerClass, level));

    /// <summary>The level that is reached with an amount of experience.</summary>
    public int LevelAt(int playerClass, long exp)
    {
        int level = 1;
        while (HasLevel(playerClass, level + 1) && exp >= Level(playerClass, level + 1).Exp)
        {
            level++;
        }
        return level;
    }

    /// <summary>Radius of a creature's body, as large as its model. Nobody stands inside, and attacks reach that much farther.</summary>
    public float BodyOf(uint creature)
    {
        SMonsterData row = Monsters[creature];
        Vector3 size = FigureModels.Sizes[row.ResPatch].Value * row.Model_Size_Ratio;
        return Math.Max(size.X, size.Z) / 2;
    }

    /// <summary>Number of stat points that a character has received up to a level.</summary>
    public int PointsUpTo(int playerClass, int level) =>
        Enumerable.Range(2, level - 1).Sum(reached => Level(playerClass, reached).Lv_Up_Free_AP);

    /// <summary>By class, the experience at which each level begins, and at which the last one is full.</summary>
    public Dictionary<int, long[]> LevelSums { get; }

    private long[] SumsOf(int playerClass)
    {
        List<long> sums = [];
        for (int level = 1; HasLevel(playerClass, level); level++)
        {
            sums.Add(Level(playerClass, level).Exp);
        }
        return [.. sums, sums[^1] + Level(playerClass, sums.Count).Lv_Up_Need_Exp];
    }

    public bool HasLevel(int playerClass, int level) => _levels.ContainsKey((playerClass, level));

    public static Dictionary<TKey, TRow> Rows<TKey, TRow>(TableNodeDictionary<TKey, TRow?> table, string file) where TKey : notnull
    {
        table.Load(file);
        return table.GetKeyList().ToDictionary(static key => key, key => table.GetValue(key)!);
    }

    private static IEnumerable<int> Levels => Enumerable.Range(1, EnchantRules.MostLevels);

    private static Dictionary<(TKey, TSubKey), TRow> Pairs<TKey, TSubKey, TRow>(TableNodeDualDictionary<TKey, TSubKey, TRow> table,
        string file, IEnumerable<TKey> keys, IEnumerable<TSubKey> subKeys)
        where TKey : notnull where TSubKey : notnull
    {
        table.Load(file);
        return keys
            .Distinct()
            .SelectMany(_ => subKeys, static (key, subKey) => (key, subKey))
            .Where(table.IsKey)
            .ToDictionary(static key => key, table.GetValue);
    }

    public static Dictionary<TKey, TRow> Rows<TKey, TRow>(TableLoadDictionary<TKey, TRow> table, string file) where TKey : notnull
    {
        table.Load(file);
        return table.DicContainer;
    }

    public static IEnumerable<TRow> All<TKey, TRow>(TableLoadDictionary<TKey, TRow> table, string file) where TKey : notnull =>
        Rows(table, file).Values;

    private static SRewardTypeItem Reward(ERewardType type, uint item, int count) =>
        new() { RewardType = (EPropertType)type, ItemIndex = item, ItemCount = count };

    private static Dictionary<uint, SItemData> ReadItems()
    {
        var items = new CItemData();
        items.BaseLoad("ItemData");
        string[] kinds =
        [
            "ItemDataWeapon", "ItemDataArmor", "ItemDataAccessory", "ItemDataConsumption_New", "ItemDataConsumption_Special",
            "ItemDataConsumption_UICall", "ItemDataMaterial", "ItemSoulStone", "ItemMonsterCard", "ItemPetOrb",
        ];
        foreach (string kind in kinds)
        {
            items.Load(kind);
        }
        return items.GetKeyList().ToDictionary(static key => key, key => items.GetValue(key)!);
    }
}
