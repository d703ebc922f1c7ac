/*
 * Loads the emblem, collection and card tables once, when an instance is created, and works out
 * from them which effects a character's collection earns. The tables hold nothing about a
 * character: what is owned comes in as a Collected, so one instance serves all characters. Effects
 * is the main path. It turns worn emblems and the sum of emblem levels into buffs and those into
 * effect ids, then adds the ids for finished rows, registration counts, cards and finished areas,
 * using IsComplete, Grade and IsAreaComplete as its tests.
 */
using static Tiv.CGameTable;

namespace Tiv.LocalWorld.Game;

/// <summary>The tables of emblems, collections and creature cards, and the effects of a character's collection.</summary>
internal sealed class CollectionRules
{
    /// <summary>
    /// These belong to different columns: ForFusion is compared with Emblem_Pick_Type,
    /// ForLevelsInAll with EffectType.
    /// </summary>
    private const int ForFusion = 1, ForLevelsInAll = 2;

    /// <summary>
    /// The order by key matters, because Buff takes the last row that fits. Within a group, keys
    /// therefore have to rise with the level: with rows for levels 1, 5 and 10, an emblem of level
    /// 7 gets the row for 5.
    /// </summary>
    private readonly List<SEmblemEffect> _emblemEffects = [.. GameData.Rows(new CEmblemEffect(), "EmblemEffect")
        .OrderBy(static row => row.Key)
        .Select(static row => row.Value)];
    private readonly List<SItemRegister> _thingSteps = [.. GameData.Rows(new CItemRegister(), "ItemRegister").Values];
    private readonly List<SMonsterRegister> _cardSteps = [.. GameData.Rows(new CMonsterRegister(), "MonsRegister").Values];

    public Dictionary<uint, SEmblemData> Emblems { get; } = GameData.Rows(new CEmblemData(), "EmblemData");
    public Dictionary<(int Grade, int Level), SEmblemLevel> EmblemPrices { get; } =
        GameData.Rows(new CEmblemLevel(), "EmblemLevel").Values.ToDictionary(static row => (row.Grade, row.Level));

    /// <summary>Chances of emblem fusions, by grade.</summary>
    public Dictionary<int, SEmblemPickData> Fusions { get; } = GameData.Rows(new CEmblemPickData(), "EmblemPickData").Values
        .Where(static row => row.Emblem_Pick_Type == ForFusion).ToDictionary(static row => row.Emblem_Grade);
    public Dictionary<uint, SEmblemCollection> EmblemRows { get; } = GameData.Rows(new CEmblemCollection(), "EmblemCollection");
    public Dictionary<uint, SItemCollection> ThingRows { get; } = GameData.Rows(new CItemCollection(), "ItemCollection");
    public Dictionary<int, SMonsterCollect> Cards { get; } = GameData.Rows(new CMonsterCollection(), "MonsterCollection");
    /// <summary>
    /// The order inside ListEffectData is significant, as Grade returns a position in it: the third
    /// effect means grade 2.
    /// </summary>
    public Dictionary<uint, SMonsterCollectRandom> CardEffects { get; } = GameData.Rows(new CMonsterCollectRandom(), "RandomEffect");
    public Dictionary<int, SMonsterCollectArea> CardAreas { get; } =
        GameData.All(new CMonsterCollectArea(), "AreaGroup").ToDictionary(static row => (int)row.Index);

    /// <summary>Price in gold for the fusion of two cards, by grade.</summary>
    public Dictionary<int, int> CardFusions { get; } = GameData.All(new CMonsterCollectCompose(), "CardComposite")
        .ToDictionary(static row => row.MonsterTier, static row => row.ComposeGold);
    public CProtectionConfig Pins { get; } = ReadPins();

    /// <summary>Place of a card's effect in the list of its possible effects; -1 if the card isn't in the book.</summary>
    public int Grade(Collected own, int card) =>
        own.Cards.TryGetValue(card, out OwnCard? entry) ? CardEffects[Cards[card].EffectGroupId].ListEffectData.IndexOf(entry.Effect) : -1;

    /// <summary>
    /// A row that the character hasn't begun gives null, which equals no count, so it is
    /// incomplete. Only counts are compared, not contents. A row number missing from ThingRows
    /// throws.
    /// </summary>
    public bool IsComplete(Collected own, uint row) => own.ThingRows.GetValueOrDefault(row)?.Count == ThingRows[row].ListCollectData.Count;
    public bool IsAreaComplete(Collected own, int area) =>
        Cards.Values.Where(card => card.AreaGroupId == area).All(card => own.Cards.ContainsKey(card.CardId));

    /// <summary>
    /// The result is a finished list, not a lazy query, and an id occurs once for every source that
    /// grants it.
    /// </summary>
    public IEnumerable<uint> Effects(Character character, GameData data)
    {
        Collected own = character.Collected;
        // Emblems that aren't owned are dropped first, since looking up their level would throw.
        IEnumerable<uint> buffs = own.WornEmblems[character.WornSet]
            .Where(own.Emblems.ContainsKey)
            .Select(emblem => Buff(Emblems[emblem].EffectGroup, own.Emblems[emblem].Level));
        // Counts all owned emblems, worn or not. Levels 3, 4 and 5 make 12, which reaches steps at
        // 5 and 10 but not at 15.
        int levels = own.Emblems.Values.Sum(static emblem => emblem.Level);
        buffs = buffs.Concat(_emblemEffects
            .Where(row => row.EffectType == ForLevelsInAll && row.Level <= levels)
            .Select(static row => row.Buff));
        int things = own.ThingCount;
        // Steps add up, so a higher one doesn't replace those below it. A card step with
        // GroupGrade 2 and nRegisterCnt 10 needs ten cards of grade 2 or better.
        return
        [
            .. buffs.SelectMany(buff => data.Buffs.GetValueOrDefault(buff).Effect_Id ?? []),
            .. EmblemRows.Values
                .Where(row => own.EmblemRows.GetValueOrDefault(row.Index)?.Count == row.ListCollectionEmblem.Count)
                .SelectMany(static row => row.ListCollectionEffect),
            .. own.ThingRows.Keys.Where(row => IsComplete(own, row)).SelectMany(row => ThingRows[row].ListTableEffectData),
            .. _thingSteps.Where(step => things >= step.nRegisterCnt).Select(static step => step.EffectId),
            .. own.Cards.Values.Select(static card => card.Effect),
            .. _cardSteps.Where(step => own.Cards.Keys.Count(card => Grade(own, card) >= step.GroupGrade) >= step.nRegisterCnt)
                .Select(static step => step.EffectId),
            .. CardAreas.Values.Where(area => IsAreaComplete(own, (int)area.Index)).Select(static area => area.RewardEffectId),
        ];
    }

    /// <summary>The effect of the highest row that the level reaches.</summary>
    private uint Buff(int group, int level) =>
        _emblemEffects.LastOrDefault(row => row.EffectType != ForLevelsInAll && row.Group == group && row.Level <= level).Buff;

    private static CProtectionConfig ReadPins()
    {
        var pins = new CProtectionConfig();
        pins.Load("ProtectionConfig");
        return pins;
    }
}
