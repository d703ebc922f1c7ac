/*
 * Adds up what level, stat points, equipment, skills, titles and running buffs give a character,
 * and turns it into one ability record. Of lets Sums collect the effects into one total per effect
 * type, then builds the values from the level row, these totals and the stat points. Mana
 * regeneration and battle power come last, because they are computed from finished values. Bare
 * sends the values of a level alone through the same Power, so its result can be compared with
 * that of Of.
 */
namespace Tiv.LocalWorld.Game;

/// <summary>Calculates a character's values from its level, stat points, equipment and effects. Everything else reads them here.</summary>
internal static class Abilities
{
    /// <summary>Value of 100% in the table of effects.</summary>
    public const float Percent = 100_000;
    private const int CarryLimit = 120;

    // how much one stat point raises each value
    private const float PerPoint = 0.2f, AccuracyPerPoint = 0.5f, HealthPerPoint = 4, ManaPerPoint = 2;

    /// <summary>The lowest speed, as a share of the normal one.</summary>
    private const float Slowest = 0.1f;

    /// <summary>Whether an effect changes a value. The types behind this range do something else.</summary>
    public static bool Holds(EEffectOptionType type) => type is > EEffectOptionType.EOT_NONE and < EEffectOptionType.EOT_ACTIVITY_START;

    /// <summary>The value of an effect. Some rows of the table give it in per cent.</summary>
    public static int Amount(in CGameTable.SEffectData effect) =>
        effect.Option_Value != 0 ? effect.Option_Value : (int)MathF.Round(effect.Option_Rate * 1000);

    /// <param name="buffs">Running effects, including that of the map.</param>
    public static CNetData.CAbilityValueData Of(Character character, GameData data, IEnumerable<uint>? buffs = null)
    {
        // Points holds the stat points in the fixed order STR, CON, DEX, INT, WIZ and needs at
        // least these five places. Sums relies on the same order.
        CGameTable.SPlayerLevel level = data.Level(character.Class, character.Level);
        int str = character.Points[0];
        int con = character.Points[1];
        int dex = character.Points[2];
        int wit = character.Points[3];
        int wis = character.Points[4];
        Dictionary<EEffectOptionType, int> sums = Sums(character, data, buffs ?? [], out int weapon);
        var ability = new CNetData.CAbilityValueData
        {
            m_nTotalSTR = level.STR + str,
            m_nTotalCON = level.CON + con,
            m_nTotalDEX = level.DEX + dex,
            m_nTotalINT = level.INT + wit,
            m_nTotalWIZ = level.WIZ + wis,
            m_nAttack_Power = Blows.Plain(character.Level) + weapon
                + Effect(EEffectOptionType.EOT_Attack) + PointRules.Whole(str * PerPoint),
            m_nDefence_Power = Effect(EEffectOptionType.EOT_Defence) + PointRules.Whole(con * PerPoint),
            m_nSpell_Power = Effect(EEffectOptionType.EOT_Spell_Power) + PointRules.Whole(wit * PerPoint),
            m_nAccuracy = Effect(EEffectOptionType.EOT_Accuracy) + PointRules.Whole(dex * AccuracyPerPoint),
            m_nMaxHP = level.Max_HP + Effect(EEffectOptionType.EOT_MaxHP) + PointRules.Whole(con * HealthPerPoint),
            m_nMax_MP = level.Max_MP + Effect(EEffectOptionType.EOT_Max_MP) + PointRules.Whole(wis * ManaPerPoint),
            m_nReduce_DMG = Effect(EEffectOptionType.EOT_Reduce_DMG),
            m_nAttack_Damage_Rate = Effect(EEffectOptionType.EOT_Attack_Damage_Rate),
            m_nRecovery_HP_Rate = Effect(EEffectOptionType.EOT_Recovery_HP),
            m_nReward_Exp = Effect(EEffectOptionType.EOT_Reward_Exp),
            m_nReward_Gold = Effect(EEffectOptionType.EOT_Reward_Gold),
            m_nBoss_Monster_DMG = Effect(EEffectOptionType.EOT_Boss_Monster_DMG),
            m_nMaxItemCountHP = CarryLimit,
            m_fAttack_Speed_Rate = 1,
            m_fRun_Speed_Rate = data.Players.GetValueOrDefault(character.Class).PlayerStat.Run_Speed
                * Math.Max(Slowest, 1 + Effect(EEffectOptionType.EOT_Run_Speed_Rate) / Percent),
        };
        // Needs the finished m_nMax_MP, so it can't stand in the initializer. The cast drops any
        // fraction.
        ability.m_nRegen_MP = (int)(ability.m_nMax_MP * Hero.RestedMana * 10 / Hero.RestsEvery);
        ability.m_nToTalPower = ability.m_nRealPower = Power(ability, data);
        return ability;

        // A type without any effect counts as 0. For EOT_Run_Speed_Rate, a total of 20,000 makes
        // the factor 1.2, while -95,000 would make it 0.05 and is held at Slowest, 0.1.
        int Effect(EEffectOptionType type) => sums.GetValueOrDefault(type);
    }

    private static Dictionary<EEffectOptionType, int> Sums(Character character, GameData data, IEnumerable<uint> buffs, out int weapon)
    {
        Dictionary<EEffectOptionType, int> sums = [];
        // Without a weapon the index is 0. If the index doesn't lead to a weapon row, the weapon
        // adds no power.
        uint held = character.WornIn(EItemEquipSlot.IES_WEAPON)?.Index ?? 0;
        weapon = (data.Items.GetValueOrDefault(held) as CGameTable.SItemDataWeapon)?.Weapon_AtkPower ?? 0;
        Add(buffs.SelectMany(buff => data.Buffs.GetValueOrDefault(buff).Effect_Id ?? []));
        Add(GearEffects.Of(character, data));
        foreach (uint skill in character.Skills.Keys)
        {
            // Only passive skills count here. The value stored with the skill is not read, so it
            // doesn't change the effects.
            if (data.Skills.GetValueOrDefault(skill) is { Skill_Type: ESkillType.ST_Passive } passive)
            {
                Add(passive.Effect_ID);
            }
        }
        for (int stat = 0; stat < character.Points.Length; stat++)
        {
            (EPlayerClass, int) spent = ((EPlayerClass)character.Class, character.Points[stat]);
            // The key is the exact number of points spent, not a threshold: a row for 10 points no
            // longer applies at 11, unless the table has one for 11 too. Each row has a list for
            // every stat, and only that of the present stat is added.
            if (data.PointBonuses.TryGetValue(spent, out CGameTable.SPlayerAPBonusData bonus))
            {
                Add(stat switch
                {
                    0 => bonus.Effect_ID_STR,
                    1 => bonus.Effect_ID_CON,
                    2 => bonus.Effect_ID_DEX,
                    3 => bonus.Effect_ID_INT,
                    _ => bonus.Effect_ID_WIZ,
                });
            }
        }
        Add(PetEffects.Of(character, data));
        foreach ((int cell, int level) in character.Talents[character.WornSet])
        {
            // The cell must exist in the table and the level must be a valid index into its Buffs,
            // otherwise this throws. ChangedTables.LetGo removes cells whose rows are gone.
            Add(data.Buffs.GetValueOrDefault((uint)data.TalentCells[cell].Buffs[level].BuffIndex).Effect_Id ?? []);
        }
        Add(data.Collections.Effects(character, data));
        Add(data.Growth.Effects(character, data));
        foreach (uint title in character.Titles ?? [])
        {
            Add(data.TitleEffects.GetValueOrDefault(title).List_Title_Effect ?? []);
        }
        foreach ((int index, Imprint imprint) in character.Growth.Imprints)
        {
            // An imprint carries its own value, which is added as it stands and doesn't pass
            // through Amount. Its row only tells the type.
            EEffectOptionType type = data.Growth.Imprints[index].Option_Type;
            sums[type] = sums.GetValueOrDefault(type) + imprint.Value;
        }
        return sums;

        void Add(IEnumerable<uint> effects)
        {
            foreach (uint effect in effects)
            {
                // Effects without a row are skipped, and an effect that comes from two sources
                // counts twice. A row with Option_Value 0 and Option_Rate 2.5 adds 2500, which is
                // 2.5% on the scale of Percent.
                if (data.Effects.TryGetValue(effect, out CGameTable.SEffectData found))
                {
                    sums[found.Option_Type] = sums.GetValueOrDefault(found.Option_Type) + Amount(found);
                }
            }
        }
    }

    /// <summary>Battle power without equipment.</summary>
    public static int Bare(byte playerClass, int level, GameData data)
    {
        // Fields that aren't set stay 0 and add nothing to the power, so stat points, skills and
        // buffs are left out as well. At level 10 the attack is 18 + 2 * 10 = 38.
        CGameTable.SPlayerLevel row = data.Level(playerClass, level);
        var ability = new CNetData.CAbilityValueData
        {
            m_nAttack_Power = Blows.Plain(level),
            m_nMaxHP = row.Max_HP,
            m_nMax_MP = row.Max_MP,
        };
        return Power(ability, data);
    }

    /// <summary>
    /// Only the last term is divided. A rate of 5000 is 5%, so with a weight of 30 it adds 5000 *
    /// 30 / 1000 = 150. Multiplying first lets parts of one per cent count too.
    /// </summary>
    private static int Power(CNetData.CAbilityValueData ability, GameData data) =>
        Weigh(EEffectOptionType.EOT_Attack, ability.m_nAttack_Power, data)
            + Weigh(EEffectOptionType.EOT_Spell_Power, ability.m_nSpell_Power, data)
            + Weigh(EEffectOptionType.EOT_Defence, ability.m_nDefence_Power, data)
            + Weigh(EEffectOptionType.EOT_Accuracy, ability.m_nAccuracy, data)
            + Weigh(EEffectOptionType.EOT_MaxHP, ability.m_nMaxHP, data)
            + Weigh(EEffectOptionType.EOT_Max_MP, ability.m_nMax_MP, data)
            // the weight is given for one per cent
            + Weigh(EEffectOptionType.EOT_Attack_Damage_Rate, ability.m_nAttack_Damage_Rate, data) / 1000;

    /// <summary>
    /// A type without a row in the table of weights adds nothing.
    /// </summary>
    private static int Weigh(EEffectOptionType type, int value, GameData data) =>
        value * data.Weights.GetValueOrDefault((int)type).Power_Exchange;
}
