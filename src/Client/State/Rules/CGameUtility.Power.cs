/*
 * Adds up the worth of equipment from its own effects, a weapon's attack, its enchantment and its
 * soul enchantment. Effect ids go through EffectRows, which finds their table rows, and then
 * through the Power overload for a single effect, which applies Weight and Scale. GetItemPower and
 * GetSetPower share that path, while GetBattlePowerByEffect puts the same rows through its own
 * formula.
 */
namespace Tiv;

/// <summary>Battle power: a single number to compare equipment.</summary>
internal static partial class CGameUtility
{
    public static int GetItemPower(uint index, int level, byte soulGrade)
    {
        if (Row(index) is not { } row)
        {
            return 0;
        }
        int power = 0;
        if (IsEquipment(index))
        {
            power += Power(row.Efffect_Id);
        }
        if (row is CGameTable.SItemDataWeapon weapon)
        {
            // A missing weight counts as 0 here, so the raw attack value isn't added unweighted;
            // effects fall back to 1 instead.
            power += weapon.Weapon_AtkPower * Weight(EEffectOptionType.EOT_Attack, missing: 0);
        }
        uint group = row switch
        {
            CGameTable.SItemDataEquip equip => equip.Enchant_Data_Group_Id,
            CGameTable.SItemDataAccessory accessory => accessory.Enchant_Data_Group_Id,
            _ => 0,
        };
        power += Power(CGameTable.ItemEnchantData.GetValue(group, level)?.EffectID);
        // The key is checked first because the row is used without a null check, unlike the
        // enchantment above.
        if (soulGrade != 0 && CGameTable.SoulEnchantData.IsKey(row.SoulEnchant_GroupID, soulGrade))
        {
            power += Power(CGameTable.SoulEnchantData.GetValue(row.SoulEnchant_GroupID, soulGrade).EffectIDs);
        }
        return power;
    }

    /// <summary>The battle power of soul stones and runes, whose rate increases their own value.</summary>
    public static int GetBattlePowerByEffect(IEnumerable<uint> effects) =>
        EffectRows(effects).Sum(effect =>
            (int)((effect.Option_Rate + 1) * effect.Option_Value * Weight(effect.Option_Type) * Scale(effect)));

    /// <summary>The battle power of the set effects.</summary>
    public static int GetSetPower(HashSet<uint> worn) =>
        Power(CGameTable.SetEffects(CGameTable.ItemSetGroup.Rows, CGameTable.ItemSet.Rows, worn));

    public static MONSTERREGISTER_GRADE GetEffectGrade(uint effect) => CGameTable.MonsterCollectRandom.IsKey(effect)
        ? CGameTable.MonsterCollectRandom.GetValue(effect).GetEffectIdGrade(effect)
        : MONSTERREGISTER_GRADE.MONSTERREGISTER_NONE;

    private static int Power(IEnumerable<uint>? effects) => EffectRows(effects).Sum(Power);

    /// <summary>
    /// A nonzero Option_Value wins, even for attack speed; otherwise Option_Rate counts. An attack
    /// speed rate of 250 with weight 3 gives 250 * 3 * 0.01 = 7.5, cut to 7. Each effect is cut
    /// before the sum.
    /// </summary>
    private static int Power(CGameTable.SEffectData effect)
    {
        int weight = Weight(effect.Option_Type);
        return (int)(effect switch
        {
            { Option_Value: not 0 } => Scale(effect) * (effect.Option_Value * weight),
            { Option_Type: EEffectOptionType.EOT_Attack_Speed_Rate } => effect.Option_Rate * weight * 0.01f,
            _ => Scale(effect) * (effect.Option_Rate * weight),
        });
    }

    private static int Weight(EEffectOptionType type, int missing = 1) =>
        CGameTable.BattlePowerData.TryGet((int)type, out var row) ? row.Power_Exchange : missing;

    /// <summary>Values shown in percent are stored in thousandths.</summary>
    private static float Scale(CGameTable.SEffectData effect) => effect.ShowPercent != 0 ? CGameTable.FLOAT_CONVERT : 1;

    /// <summary>
    /// Null gives no rows, ids without a row are dropped, and a repeated id counts each time.
    /// </summary>
    public static IEnumerable<CGameTable.SEffectData> EffectRows(IEnumerable<uint>? effects) =>
        (effects ?? []).Where(CGameTable.EffectData.IsKey).Select(CGameTable.EffectData.GetValue);
}
