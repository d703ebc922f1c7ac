using static Tiv.EPlayerClass;
using static Tiv.EUI_Stat;

namespace Tiv;

/// <summary>Calculates what more points in the primary stats would change: values that grow with every point, and bonuses at certain numbers of points.</summary>
internal static class StatPreview
{
    public const int Stats = 5;
    private const float Thousandth = 0.001f;

    /// <summary>The stats, sorted by their importance for the class.</summary>
    public static EUI_Stat[] OrderOf(EPlayerClass playerClass) => playerClass switch
    {
        PC_ARCHER => [DEX, STR, INT, CON, WIZ],
        PC_SORCERESS => [INT, STR, DEX, CON, WIZ],
        PC_WARLOCK => [DEX, INT, STR, CON, WIZ],
        PC_LANCER => [STR, CON, DEX, INT, WIZ],
        _ => [STR, DEX, INT, CON, WIZ],
    };

    /// <summary>The values that depend on each stat. A value that depends on several is listed only under the first.</summary>
    public static List<EEffectOptionType>[] OptionsByStat(EPlayerClass playerClass)
    {
        List<EEffectOptionType>[] options = [[], [], [], [], []];
        foreach (int type in CGameTable.StatConstantData.GetKeyList().Order())
        {
            CGameTable.SStatConstantData row = CGameTable.StatConstantData.GetValue(type);
            if (row is { IsVisible: true, my_Stat: [{ Stat_Type: not EEffectOptionType.EOT_NONE } first, ..] })
            {
                options[(int)first.Stat_Type - 1].Add(CGameUtility.GetEEffectOptionTypeByEStatType((EStatType)type));
            }
        }
        for (int points = 1, last = CGameTable.PlayerAPBonusData.SubCount(playerClass); points <= last; points++)
        {
            for (int stat = 0; stat < Stats; stat++)
            {
                foreach (CGameTable.SEffectData effect in Bonus(playerClass, (EUI_Stat)stat, points))
                {
                    if (!Array.Exists(options, known => known.Contains(effect.Option_Type)))
                    {
                        options[stat].Add(effect.Option_Type);
                    }
                }
            }
        }
        return options;
    }

    /// <summary>By how much the value of an option would rise, in the unit in which it is shown.</summary>
    /// <param name="invested">The points that are already spent on each stat.</param>
    /// <param name="more">The points that are only being tried out.</param>
    public static float Gain(EPlayerClass playerClass, EEffectOptionType option, ReadOnlySpan<int> invested, ReadOnlySpan<int> more)
    {
        (float before, float after) = (0, 0);
        foreach (CGameTable.SStatParam param in Constants(option))
        {
            if ((int)param.Stat_Type - 1 is >= 0 and var stat)
            {
                before += param.Stat_Constant * invested[stat];
                after += param.Stat_Constant * (invested[stat] + more[stat]);
            }
        }
        float gain = IsPercent(option) ? (after - before) * (IsProbability(option) ? Thousandth : 1)
            : PointRules.Whole(after) - PointRules.Whole(before);
        for (int stat = 0; stat < Stats; stat++)
        {
            gain += more[stat] == 0
                ? 0
                : Worth(playerClass, option, (EUI_Stat)stat, invested[stat] + more[stat])
                    - Worth(playerClass, option, (EUI_Stat)stat, invested[stat]);
        }
        return gain;
    }

    /// <summary>What a point of each stat adds to an option.</summary>
    private static List<CGameTable.SStatParam> Constants(EEffectOptionType option)
    {
        int type = (int)CGameUtility.GetEStatTypeByEEffectOptionType(option);
        return type != 0 && CGameTable.StatConstantData.TryGet(type, out var row) ? row.my_Stat ?? [] : [];
    }

    /// <summary>What temporary effects add to an option at present, in the same unit.</summary>
    public static float Passing(EEffectOptionType option) => Sum(option, CTimeContentManager.s_Instance.DicBuff.Values
        .Where(static buff => !buff.Infinity && buff.RemainTime > 0 && CGameTable.BuffData.IsKey(buff.Index))
        .SelectMany(static buff => Rows(CGameTable.BuffData.GetValue(buff.Index).Effect_Id)));

    public static bool IsPercent(EEffectOptionType option) => Kind(option) != CGameTable.EVariantType.Value;

    private static bool IsProbability(EEffectOptionType option) => Kind(option) == CGameTable.EVariantType.Prob;

    private static CGameTable.EVariantType Kind(EEffectOptionType option) =>
        CGameTable.BattlePowerData.TryGet((int)option, out var row) ? row.Variant_Type : CGameTable.EVariantType.Value;

    private static float Worth(EPlayerClass playerClass, EEffectOptionType option, EUI_Stat stat, int points) =>
        Sum(option, Bonus(playerClass, stat, points));

    private static float Sum(EEffectOptionType option, IEnumerable<CGameTable.SEffectData> effects) => effects
        .Where(effect => effect.Option_Type == option)
        .Sum(effect => (effect.Option_Rate > 0 ? effect.Option_Rate : effect.Option_Value) * (IsProbability(option) ? Thousandth : 1));

    private static IEnumerable<CGameTable.SEffectData> Bonus(EPlayerClass playerClass, EUI_Stat stat, int points)
    {
        if (points <= 0 || !CGameTable.PlayerAPBonusData.TryGet(playerClass, points, out var row))
        {
            return [];
        }
        uint[] effects = stat switch
        {
            STR => row.Effect_ID_STR,
            CON => row.Effect_ID_CON,
            DEX => row.Effect_ID_DEX,
            INT => row.Effect_ID_INT,
            _ => row.Effect_ID_WIZ,
        };
        return Rows(effects);
    }

    private static IEnumerable<CGameTable.SEffectData> Rows(uint[] effects) =>
        effects.Where(CGameTable.EffectData.IsKey).Select(CGameTable.EffectData.GetValue);
}
