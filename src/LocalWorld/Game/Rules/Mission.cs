using static Tiv.EQuestMissionType;

namespace Tiv.LocalWorld.Game;

/// <summary>
/// What each kind of mission requires. Deeds, such as beating creatures, are counted when they happen. Everything else can be
/// checked at any time, so it also counts if it was done before the quest. A new kind needs one more row.
/// </summary>
internal sealed record Mission
{
    private static readonly Mission s_deeds = new();
    private static readonly Mission s_things = new() { HowFar = static (hero, row) => hero.Bag.CountFree(row.Wanted), FollowsBag = true };
    private static readonly Dictionary<EQuestMissionType, Mission> s_rows = new()
    {
        [QMT_QUEST_ITEM_GET] = s_things,
        [QMT_ACTION_ITEM_GET] = s_things,
        // also counts what was bought before, or is a gift
        [QMT_ITEM_BUY] = new() { HowFar = static (hero, row) => hero.Bag.CountFree(row.Mission_Clear_Id) },
        [QMT_ITEM_USE] = new() { Lacks = static (_, _) => true },
        [QMT_ITEM_EQUIP] = new()
        {
            HowFar = static (hero, row) =>
                Once(hero.Character.WornIn(EItemEquipSlot.IES_WEAPON) is { } weapon && IsMeant(row, weapon.Index)),
            Lacks = static (_, _) => true, // the mission is still open, so the character doesn't wear the item
        },
        [QMT_SKILL] = new()
        {
            // the effect may still be running, and the skill can't be used again soon
            HowFar = static (hero, row) =>
                Once(hero.Zone.Data.Skills.TryGetValue(row.Mission_Clear_Id, out CGameTable.SSkillData? skill)
                    && hero.Effects.Buffs.Contains(skill.m_Buff_ID)),
            Lacks = static (hero, row) => !hero.Character.Skills.ContainsKey(row.Mission_Clear_Id),
        },
        [QMT_PET_SUMMON_CNT] = new()
        {
            HowFar = static (hero, row) => Once(hero.Character.LastPet != 0 && IsMeant(row, hero.Character.LastPet)),
            Lacks = static (hero, _) => hero.Character.Companions.Count == 0,
        },
        [QMT_ITEM_COLLECTION_CNT] = new() { Lacks = static (_, row) => row.Mission_Clear_Id != 0 },
        [QMT_ENCHANT_ITEM] = new() { HowFar = static (hero, _) => Once(hero.Character.HasEnchanted) },
        [QMT_MAKE_ITEM] = new()
        {
            HowFar = static (hero, row) =>
                Once(row.Mission_Clear_Id == 0 ? hero.Character.HasCrafted : HasMade(hero, row, static item => item.Index)),
        },
        [QMT_MAKE_ITEM_GRADE] = new() { HowFar = static (hero, row) => Once(HasMade(hero, row, static item => (uint)item.Grade)) },
        // the only such guide shows where to place skills
        [QMT_GUIDE_SUB] = new() { HowFar = static (hero, _) => Once(hero.Character.Skills.Keys.All(skill => IsPlaced(hero, skill))) },
    };

    /// <summary>The progress that the character has already made, even before the quest began.</summary>
    public Func<Hero, CGameTable.SQuestData, int> HowFar { get; private init; } = static (_, _) => 0;

    /// <summary>The number of items in the bag decides, wherever they came from. It also falls when they are sold.</summary>
    public bool FollowsBag { get; private init; }

    /// <summary>The character lacks an item or a pet for the mission, and no other mark on the map leads to one.</summary>
    public Func<Hero, CGameTable.SQuestData, bool> Lacks { get; private init; } = static (_, _) => false;

    public static Mission Of(in CGameTable.SQuestData row) => s_rows.GetValueOrDefault(row.Mission_Type, s_deeds);

    /// <summary>Whether an item or creature counts for the mission. If the table names none, all do.</summary>
    public static bool IsMeant(in CGameTable.SQuestData row, uint which) => row.Mission_Clear_Id == 0 || which == row.Mission_Clear_Id;

    private static int Once(bool done) => done ? 1 : 0;

    private static bool HasMade(Hero hero, CGameTable.SQuestData row, Func<CGameTable.SItemData, uint> which) =>
        hero.Character.Bag.Exists(thing =>
            hero.Zone.Data.Recipes.ContainsKey((thing.Index, 0)) && IsMeant(row, which(hero.Zone.Data.Items[thing.Index])));

    /// <summary>The skill is on a quick slot, or doesn't need one because it isn't a class skill in the list.</summary>
    private static bool IsPlaced(Hero hero, uint skill) =>
        !hero.Zone.Data.Skills.TryGetValue(skill, out var row)
            || !SkillRules.Lists(row)
            || row.m_RootCategory != ESkillRootCategory.SRC_PRIVATE
            || hero.Character.QuickSlots.Values.Any(slot => slot.Type == (int)QuickSlotButton.ESlotType.ST_SKILL && slot.Index == skill);
}
