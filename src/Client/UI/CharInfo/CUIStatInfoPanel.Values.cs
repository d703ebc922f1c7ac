/*
 * Turns a type of stat into a number and a text. GetCharOptionValue looks up the stat's row in the
 * battle power table, takes the raw number from Plain for display or from Weighted for battle
 * power, then scales and formats it by the row's Variant_Type. Plain and Weighted handle a few
 * stats themselves and leave the rest to Source, which finds the field of the ability record by
 * name through reflection. The three totals run GetCharOptionValue in battle power mode over the
 * types of one part and add up the results.
 */
using System.Globalization;
using System.Reflection;
using static Tiv.EEffectOptionType;

namespace Tiv;

/// <summary>The value of each stat, as text and as battle power. Other windows use it, too.</summary>
internal sealed partial class CUIStatInfoPanel
{
    /// <summary>
    /// The last type number that GetTotal looks at; types numbered above it add nothing to a total.
    /// </summary>
    private const int LastCounted = 999;
    /// <summary>
    /// Upper bound for EOT_Min_Magic_Atk_Rate in Plain. Weighted reads the same field without it.
    /// </summary>
    private const int MagicLimit = 100000;

    /// <summary>Stats whose field in the ability record has another name.</summary>
    private static readonly Dictionary<EEffectOptionType, string> s_fields = new()
    {
        [EOT_STR] = nameof(CNetData.CAbilityValueData.m_nTotalSTR), [EOT_CON] = nameof(CNetData.CAbilityValueData.m_nTotalCON),
        [EOT_DEX] = nameof(CNetData.CAbilityValueData.m_nTotalDEX), [EOT_INT] = nameof(CNetData.CAbilityValueData.m_nTotalINT),
        [EOT_WIZ] = nameof(CNetData.CAbilityValueData.m_nTotalWIZ),
        [EOT_Recovery_HP] = nameof(CNetData.CAbilityValueData.m_nRecovery_HP_Rate),
        [EOT_Recovery_MP] = nameof(CNetData.CAbilityValueData.m_nRecovery_MP_Rate),
        [EOT_Attack] = nameof(CNetData.CAbilityValueData.m_nAttack_Power),
        [EOT_Defence] = nameof(CNetData.CAbilityValueData.m_nDefence_Power),
        [EOT_CrHit_Damage_Rate] = nameof(CNetData.CAbilityValueData.m_nCri_Hit_Damage_Rate),
        [EOT_CrReduce_Damage_Rate] = nameof(CNetData.CAbilityValueData.m_nCril_Reduce_Damage_Rate),
        [EOT_Armor_Knockback_Prob] = nameof(CNetData.CAbilityValueData.m_nReact_Probit),
        [EOT_Melee_Attack] = nameof(CNetData.CAbilityValueData.m_nShort_Attack_Power),
        [EOT_Range_Attack] = nameof(CNetData.CAbilityValueData.m_nLong_Attack_Power),
        [EOT_Magic_Critical_DMG_Rate] = nameof(CNetData.CAbilityValueData.m_nSpell_Critical_Hit_Damage_Rate),
        [EOT_Magic_Critical_Reduce_DMG] = nameof(CNetData.CAbilityValueData.m_nSpell_Critical_Reduce_Damage_Rate),
        [EOT_Close_Range_Accuracy] = nameof(CNetData.CAbilityValueData.m_nShort_Accuracy),
        [EOT_Distant_Accuracy] = nameof(CNetData.CAbilityValueData.m_nLong_Accuracy),
        [EOT_SkillEffect_Hit_Rate_Final] = nameof(CNetData.CAbilityValueData.m_nSkillEffect_Accuracy),
        [EOT_PVP_Final_DMG_Rate] = nameof(CNetData.CAbilityValueData.m_nPVP_Attack_Damage_Rate),
        [EOT_PVP_Final_Reduce_DMG] = nameof(CNetData.CAbilityValueData.m_nPVP_Defence_Damage_Rate),
        [EOT_Warrior_Damage] = nameof(CNetData.CAbilityValueData.m_nVs_Warrior_Damage),
        [EOT_Archer_Damage] = nameof(CNetData.CAbilityValueData.m_nVs_Archer_Damage),
        [EOT_Sorceress_Damage] = nameof(CNetData.CAbilityValueData.m_nVs_Sorceress_Damage),
        [EOT_Rogue_Damage] = nameof(CNetData.CAbilityValueData.m_nVs_Rogue_Damage),
        [EOT_Paladin_Damage] = nameof(CNetData.CAbilityValueData.m_nVs_Paladin_Damage),
        [EOT_Warlock_Damage] = nameof(CNetData.CAbilityValueData.m_nVs_Warlock_Damage),
        [EOT_Warrior_Reduce_DMG] = nameof(CNetData.CAbilityValueData.m_nVs_Warrior_Reduce_DMG),
        [EOT_Archer_Reduce_DMG] = nameof(CNetData.CAbilityValueData.m_nVs_Archer_Reduce_DMG),
        [EOT_Sorceress_Reduce_DMG] = nameof(CNetData.CAbilityValueData.m_nVs_Sorceress_Reduce_DMG),
        [EOT_Rogue_Reduce_DMG] = nameof(CNetData.CAbilityValueData.m_nVs_Rogue_Reduce_DMG),
        [EOT_Paladin_Reduce_DMG] = nameof(CNetData.CAbilityValueData.m_nVs_Paladin_Reduce_DMG),
        [EOT_Warlock_Reduce_DMG] = nameof(CNetData.CAbilityValueData.m_nVs_Warlock_Reduce_DMG),
        [EOT_Lancer_Damage] = nameof(CNetData.CAbilityValueData.m_nVs_Lancer_Danmage),
        [EOT_Lancer_Reduce_DMG] = nameof(CNetData.CAbilityValueData.m_nVs_Lancer_Reduce_DMG),
        [EOT_Weapon_Proficiency] = nameof(CNetData.CAbilityValueData.m_nWeaponProficiency),
    };

    /// <summary>
    /// A type's position here is its index in m_aResistBuffKind, so the order must not change.
    /// EOT_NONE only fills position 0: EOT_Posion_Ignore reads element 1 and EOT_Silence_Resist
    /// element 8.
    /// </summary>
    private static readonly EEffectOptionType[] s_resistances =
    [
        EOT_NONE, EOT_Posion_Ignore, EOT_Bleed_Ignore, EOT_Burn_Ignore,
        EOT_Stun_Resist, EOT_Sleep_Resist, EOT_Hold_Resist, EOT_Petrification_Resist, EOT_Silence_Resist,
    ];

    /// <param name="_data">The character; null for the player's own.</param>
    /// <param name="_fReturn">The number that the text shows.</param>
    public static string GetCharOptionValue(EEffectOptionType _eType, CNetData.CPlayerGameData? _data,
        out float _fReturn, bool _blUseBattlePower)
    {
        // A type without a row gets Variant_Type None below: its plain number is shown unscaled
        // with a percent sign, even if battle power was asked for.
        bool known = CGameTable.BattlePowerData.IsKey((int)_eType);
        CGameTable.SBattlePowerData row = known
            ? CGameTable.BattlePowerData.GetValue((int)_eType)
            : new() { Variant_Type = CGameTable.EVariantType.None };
        CNetData.CPlayerGameData data = _data ?? CNetData.s_Instance.m_MyPlayer;
        // Battle power is the weighted number times the row's Power_Exchange: 200 at an exchange
        // of 2 makes 400, before the switch below scales it.
        _fReturn = known && _blUseBattlePower ? Weighted(_eType, data.m_Ability) * row.Power_Exchange : Plain(_eType, data);
        switch (row.Variant_Type)
        {
            case CGameTable.EVariantType.Value:
                // Only the text loses the fraction; _fReturn keeps it for the caller.
                return StringHelper.GroupSeparator((long)_fReturn);
            case CGameTable.EVariantType.Prob:
                // This applies to battle power as well, unlike the factor for Rate. A Prob of
                // 12500 gives 12.5, shown with a percent sign.
                _fReturn /= 1000;
                break;
            case CGameTable.EVariantType.Rate when !_blUseBattlePower:
                // A Rate is held as a fraction, so 0.25 is shown as 25 percent. Battle power skips
                // this step, or such a stat would count a hundredfold.
                _fReturn *= 100;
                break;
        }
        return string.Create(CultureInfo.CurrentCulture, $"{_fReturn:0.0}%");
    }

    public static int GetTotalAttack(CNetData.CPlayerGameData? _data) => GetTotal(EBattlePowerType.BPT_ATTACK, _data);
    public static int GetTotalDefense(CNetData.CPlayerGameData? _data) => GetTotal(EBattlePowerType.BPT_DEFENSE, _data);
    public static int GetTotalPotential(CNetData.CPlayerGameData? _data) => GetTotal(EBattlePowerType.BPT_POTENTIAL, _data);

    /// <summary>
    /// Tries each number from 0 to LastCounted, passing over those that have no row or belong to
    /// another part.
    /// </summary>
    private static int GetTotal(EBattlePowerType part, CNetData.CPlayerGameData? data)
    {
        int sum = 0;
        for (int type = 0; type <= LastCounted; type++)
        {
            if (CGameTable.BattlePowerData.TryGet(type, out var row) && row.BP_Type == part)
            {
                GetCharOptionValue((EEffectOptionType)type, data, out float power, _blUseBattlePower: true);
                // Each stat is cut to a whole number before it is added, just as the battle power
                // popup cuts its rows: 10.9 and 10.9 make 20, not 21.
                sum += (int)power;
            }
        }
        return sum;
    }

    /// <summary>
    /// The number for display. Experience and gold include the soul effects, which are added here
    /// to the ability record's own value. Running speed is relative to that of the class: 6 at a
    /// class speed of 5 gives 1.2, and a class speed that isn't positive gives 0 instead of a
    /// division by zero.
    /// </summary>
    private static float Plain(EEffectOptionType type, CNetData.CPlayerGameData data) => type switch
    {
        EOT_BagicAvoidance => data.m_Ability.m_nShort_Avoidance,
        EOT_Long_Avoidance => data.m_Ability.m_nLong_Avoidance,
        EOT_Attack_Speed_Rate => data.m_Ability.m_fAttack_Speed_Rate,
        EOT_Run_Speed_Rate => ClassSpeed is > 0 and var speed ? data.m_Ability.m_fRun_Speed_Rate / speed : 0,
        EOT_Reward_Exp => data.m_Ability.m_nReward_Exp + SoulEffect(CGameTable.GameConfig.SoulEffectID01),
        EOT_Reward_Gold => data.m_Ability.m_nReward_Gold + SoulEffect(CGameTable.GameConfig.SoulEffectID02),
        EOT_Min_Magic_Atk_Rate => Math.Min(data.m_Ability.m_nMin_Magic_Atk_Rate, MagicLimit),
        _ => Source(type, data.m_Ability),
    };

    /// <summary>
    /// The number from which battle power is reckoned. Attack speed counts only by its distance
    /// from 1, so a rate of 1.25 gives 0.25 and a rate of 1 gives nothing. Running speed is not
    /// divided by that of the class, and soul effects are left out.
    /// </summary>
    private static float Weighted(EEffectOptionType type, CNetData.CAbilityValueData ability) => type switch
    {
        EOT_BagicAvoidance => ability.m_fAvoidanceShortFinal,
        EOT_Long_Avoidance => ability.m_fAvoidanceLongFinal,
        EOT_Attack_Speed_Rate => ability.m_fAttack_Speed_Rate - 1,
        EOT_Run_Speed_Rate => ability.m_fRun_Speed_Rate,
        _ => Source(type, ability),
    };

    /// <summary>Reads a stat from the field of the ability record, which usually has the same name.</summary>
    private static float Source(EEffectOptionType type, CNetData.CAbilityValueData ability)
    {
        if (type != EOT_NONE && Array.IndexOf(s_resistances, type) is > 0 and var place)
        {
            return ability.m_aResistBuffKind[place];
        }
        // Without an entry in s_fields the name is derived from the type: EOT_Reward_Exp becomes
        // m_nReward_Exp. The compiler doesn't check names made this way, so a new stat needs
        // either a field that fits or an entry.
        string name = s_fields.GetValueOrDefault(type) ?? type.ToString().Replace("EOT_", "m_n", StringComparison.Ordinal);
        // GetField finds only public fields and heeds upper and lower case. If there is no match,
        // the stat reads 0 and no error is raised.
        FieldInfo? field = typeof(CNetData.CAbilityValueData).GetField(name);
        return field?.GetValue(ability) is { } value ? Convert.ToSingle(value, CultureInfo.InvariantCulture) : 0;
    }

    /// <summary>
    /// Gives 0 if the table has no row for the player's class, which Plain then turns into a
    /// running speed of 0.
    /// </summary>
    private static float ClassSpeed =>
        CGameTable.PlayerData.GetValue((int)CNetData.s_Instance.GetMyPlayerClass()) is { } row ? row.PlayerStat.Run_Speed : 0;

    /// <summary>
    /// An effect that the table doesn't hold adds 0.
    /// </summary>
    private static int SoulEffect(uint effect) => CGameTable.EffectData.TryGet(effect, out var row) ? row.Option_Value : 0;
}
