/*
 * Loads the growth tables once, in the constructor, and then answers from memory; the methods here
 * only read what was loaded. Drawing and applying are separate: the draw methods turn a caller's
 * random source into effect ids and store nothing, while Effects reads the ids already held by a
 * character and joins them with those that follow from its progress. Both draws, for soul stones
 * and for forces, go through the weighted Draw. GearEffects covers worn items' own effects, while
 * the runes in their sockets are counted here.
 */
using static Tiv.CGameTable;

namespace Tiv.LocalWorld.Game;

/// <summary>The tables by which characters grow apart from their level, and the draws from them.</summary>
internal sealed class GrowthTables
{
    /// <summary>Group of chances for soul stones, engravings and rerolls.</summary>
    private const uint StoneLuck = 1;
    /// <summary>
    /// Serves both as the number of lines and as the enchant levels between them, so changing it
    /// moves both.
    /// </summary>
    private const int StoneLines = 5;

    private readonly List<SSoulStoneRandomEffect> _stoneLuck;

    public GrowthTables()
    {
        var steps = new CItemEnchantSoulStone();
        steps.Load("ItemEnchantSoulStone");
        for (uint group = 1; group <= CNetData.MAX_EQUIP_SOUL_STONE_SLOT; group++)
        {
            // Levels are read from 1 until the first missing one, so a gap in the table would hide
            // the levels after it.
            for (int level = 1; steps.GetValue(group, level) is { } step; level++)
            {
                StoneSteps[(group, level)] = step;
            }
        }
        var luck = new CSoulStoneRandomEffect();
        luck.Load("SoulStoneRandomEffect");
        _stoneLuck = [.. Enumerable.Range(0, luck.Count).Select(luck.GetValue).Where(static row => row.Random_GroupId == StoneLuck)];
        var places = new CSlotCraft();
        places.Load("SlotCraft");
        Places = places.GetKeyList().ToDictionary(static key => (int)key, places.GetValue);
        var options = new CSlotCraftGroup();
        options.Load("SlotCraft_OptionGroup");
        // Many rows share a group, hence a lookup; asking it for an unknown group gives an empty
        // sequence instead of an exception.
        PlaceOptions = options.GetKeyList().Select(options.GetValue).ToLookup(static row => row.SlotCraft_OptionGroup_ID);
        var runes = new RuneData();
        runes.Load("RuneData");
        Runes = runes.GetKeyList().ToDictionary(static key => key, runes.GetValue);
        var composing = new RuneEnchantData();
        composing.Load("RuneEnchant");
        RuneSteps = composing.GetKeyList().ToDictionary(static key => key, composing.GetValue);
        var imprints = new CSoulImprintData();
        imprints.Load("SoulImprintData");
        Imprints = imprints.GetKeyList().Select(imprints.GetValue).OfType<SSoulImprintData>().ToDictionary(static row => row.Index);
        var points = new CPointConsumptionData();
        points.Load("PointConsumptionData");
        // Keyed by group and step, so that LeastOfImprint can add up steps 1 to count. Two rows
        // with the same pair would make loading throw.
        ImprintSteps = points.GetKeyList()
            .Select(points.GetValue)
            .OfType<SPointConsumptionData>()
            .ToDictionary(static row => (row.Group, row.Count));
        new CSettingsFile(ImprintConfig).Load("SoulImprintConfig");
        ForceLevels.Load("Force_Level");
        ForceSteps.Load("Force_Up");
        ForceFood.Load("Force_Exp");
        ForceGroups.Load("Force_Group");
        ForceValues.Load("Force_Value");
        ForceBonuses.Load("Force_Bonus");
    }

    public Dictionary<(uint Group, int Level), SItemEnchantSoulStone> StoneSteps { get; } = [];
    public Dictionary<int, SSlotCraft> Places { get; }
    public ILookup<int, SSlotCraftGroup> PlaceOptions { get; }
    public Dictionary<uint, SRuneData> Runes { get; }
    public Dictionary<uint, SRuneEnchantData> RuneSteps { get; }
    public Dictionary<int, SSoulImprintData> Imprints { get; }
    public Dictionary<(int Group, int Count), SPointConsumptionData> ImprintSteps { get; }
    public CSoulImprintConfig ImprintConfig { get; } = new();
    public CForceLevelData ForceLevels { get; } = new();
    public CForceUpData ForceSteps { get; } = new();
    public CForceExpData ForceFood { get; } = new();
    public CForceGroupData ForceGroups { get; } = new();
    public CForceValueData ForceValues { get; } = new();
    public CForceBonusData ForceBonuses { get; } = new();

    /// <summary>The least value that an imprint has after a number of steps.</summary>
    public int LeastOfImprint(int index, int count) =>
        Enumerable.Range(1, count).Sum(step => ImprintSteps.GetValueOrDefault((Imprints[index].PointConsumption, step))?.Status_Min ?? 0);

    /// <summary>Draws a row. The chance of each is its weight.</summary>
    public static T Draw<T>(Random luck, IReadOnlyCollection<T> rows, Func<T, int> weight)
    {
        // With weights 3, 5 and 2 the draw is 0 to 9. A draw of 4 leaves 1 after the first row and
        // -4 after the second, which is chosen. A row of weight 0 can't be chosen, and if the
        // weights add up to 0, First finds nothing and throws. Both passes must see the same
        // weights.
        int left = luck.Next(rows.Sum(weight));
        return rows.First(row => (left -= weight(row)) < 0);
    }

    public uint DrawStoneEffect(Random luck) => Draw(luck, _stoneLuck, static row => row.Option_Prob).Option_Id;

    /// <summary>Draws the effects of a soul stone. It gets a new one every five levels.</summary>
    public uint[] DrawStoneEffects(Random luck, int enchant) =>
        [.. Enumerable.Range(1, StoneLines).Select(line => enchant >= line * StoneLines ? DrawStoneEffect(luck) : 0)];

    /// <summary>Draws an option, of a given kind or of any. The present effect isn't drawn again, unless there is no other one.</summary>
    public ForceOption DrawForceOption(Random luck, int force, int level, uint kind = 0, int now = 0)
    {
        List<ForceGroupData> kinds = ForceGroups.GetData(ForceLevels.GetData(force, level)!.OptionGroupID)!;
        // A kind of 0 means any, and is drawn first by its own weight; the effect is then drawn
        // within that kind.
        kind = kind != 0 ? kind : Draw(luck, kinds, static row => row.OptionRate).ForceValueID;
        List<ForceValueData> effects = ForceValues.GetData(kind)!;
        // Leaving out the present effect also takes its weight from the total, so the others keep
        // their relative chances. The fallback below matters because Draw throws on an empty list.
        List<ForceValueData> others = effects.FindAll(row => row.OptionValue != now);
        return new ForceOption
        {
            Value = kind,
            Effect = Draw(luck, others.Count > 0 ? others : effects, static row => row.OptionValueRate).OptionValue,
        };
    }

    /// <summary>Effects of soul stones, runes, engravings, improved places and forces.</summary>
    public IEnumerable<uint> Effects(Character character, GameData data)
    {
        Growth growth = character.Growth;
        // Selects the same set in both the stones, which lie in one flat list with a fixed number
        // of slots per set, and the options of each force. Set 1 therefore skips the first full
        // set of stones.
        int set = character.WornSet;
        IEnumerable<Belonging> stones = character.Stones
            .Skip(set * CNetData.MAX_EQUIP_SOUL_STONE_SLOT)
            .Take(CNetData.MAX_EQUIP_SOUL_STONE_SLOT)
            .Select(character.Find)
            .OfType<Belonging>();
        // Rune ids without a row in the table, such as one for an empty socket, are dropped before
        // the indexer could throw on them.
        IEnumerable<uint> runes = character.WornNow.Select(character.Find).OfType<Belonging>()
            .SelectMany(static thing => thing.Runes).Where(Runes.ContainsKey).Select(rune => (uint)Runes[rune].EffectID);
        // Bonuses depend on the sum over all forces and add up: at a total of 25, rows for 10 and
        // 20 both apply.
        int levels = growth.Forces.Values.Sum(static force => force.Level);
        return
        [
            .. stones.SelectMany(stone => Effects(stone, data)), .. runes,
            .. growth.Lines.Values.SelectMany(static line => new[] { (uint)line.Stone, (uint)line.Engraved }),
            .. growth.Places.Values.SelectMany(static place => place.Effects).Select(static effect => (uint)effect),
            .. growth.Forces.Values.SelectMany(force => force.Options[set]).Select(static option => (uint)option.Effect),
            .. ForceBonuses.DicContainer.Values
                .Where(row => row.LevelCount <= levels)
                .SelectMany(static row => row.EffectIDs)
                .Select(static effect => (uint)effect),
        ];
    }

    private IEnumerable<uint> Effects(Belonging stone, GameData data)
    {
        // A stone whose item is unknown or of another kind gives nothing, not even its drawn
        // effects.
        if (data.Items.GetValueOrDefault(stone.Index) is not SItemDataSoulStone row)
        {
            return [];
        }
        // Steps are loaded from level 1, so an unenchanted stone finds none and adds 0. Zeros,
        // also those of undrawn lines, stay in the result.
        uint step = StoneSteps.GetValueOrDefault((row.m_SoulStoneEnchantGroupID, stone.Enchant))?.Effect_Id ?? 0;
        return stone.Drawn.Append(row.m_EffectID).Append(step);
    }
}
