using static Tiv.CGameTable;

namespace Tiv.LocalWorld.Game;

/// <summary>Effects of worn equipment: of each item, its enchantment, its soul or spirit, and of sets.</summary>
internal static class GearEffects
{
    public static IEnumerable<uint> Of(Character character, GameData data)
    {
        Belonging[] worn = [.. character.WornNow
            .Where(static uid => uid != 0)
            .Select(character.Find)
            .OfType<Belonging>()
            .Where(thing => data.Items.ContainsKey(thing.Index))];
        HashSet<uint> kinds = [.. worn.Select(static thing => thing.Index)];
        return [.. worn.SelectMany(thing => Of(thing, data)), .. SetEffects(data.GearSets, data.GearSetSteps, kinds)];
    }

    /// <summary>The group that decides what an item gains by enchanting; 0 for none.</summary>
    public static uint LevelGroup(SItemData row) => row switch
    {
        SItemDataEquip equip => equip.Enchant_Data_Group_Id,
        SItemDataAccessory jewel => jewel.Enchant_Data_Group_Id,
        _ => 0,
    };

    private static IEnumerable<uint> Of(Belonging thing, GameData data)
    {
        SItemData row = data.Items[thing.Index];
        return
        [
            .. row.Efffect_Id ?? [],
            .. data.EnchantEffects.GetValueOrDefault((LevelGroup(row), thing.Enchant))?.EffectID ?? [],
            .. data.Souls.GetValueOrDefault((row.SoulEnchant_GroupID, thing.Soul)).EffectIDs ?? [],
            .. thing.Soul == 0 ? [] : data.Spirits.GetValueOrDefault(thing.Index).EffectIDs ?? [],
        ];
    }
}
