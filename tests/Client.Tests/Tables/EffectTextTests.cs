/*
 * Checks how one effect row is worded: name, sign, number or percentage, and templates that take
 * the value in the middle. The constructor fills the shared localization table and Dispose empties
 * it; xUnit makes a new instance for each case, so both run around each one. The rows are built
 * directly as records, without the effect table.
 */
namespace Tiv;

public sealed class EffectTextTests : IDisposable
{
    /// <summary>
    /// Several options are missing here on purpose of the cases below: a key without a text is
    /// shown as the key itself, as with EOT_Dot_Damage.
    /// </summary>
    public EffectTextTests() => CGameTable.Localization.With(
        "EOT_Attack|Attack",
        "EOT_Guard_All|{0} damage is blocked",
        "EOT_Physics|Physical",
        "EOT_Revind|Back with {0}<으로>",
        "EOT_GroupHill|Heals {0}, friends {1}",
        "EOT_SoulBreaker|Soul {0}",
        "EOT_Buff_Series_All_Delete_Sleep|Wakes up",
        "Text_Buff_Number|{0} times");

    public void Dispose() => CGameTable.Localization.Clear(true);

    /// <summary>
    /// Percentages count in thousandths when they come from the value: 2040 is 2.04 and is shown as
    /// 2%. If the value is 0, the rate is used, and if both are 0, the name stands alone. An
    /// announced number other than 0 replaces the row's own, 3 instead of 7. The ending in angle
    /// brackets follows the sound before it: 으로 after 20, which ends in a consonant, but 로 after a
    /// percent sign.
    /// </summary>
    [Theory]
    [InlineData(EEffectOptionType.EOT_NONE, 5, 0f, 0, 0, "")]
    [InlineData(EEffectOptionType.EOT_Attack, 35, 0f, 0, 0, "Attack +35")]
    [InlineData(EEffectOptionType.EOT_Attack, -35, 0f, 0, 0, "Attack -35")]
    [InlineData(EEffectOptionType.EOT_Attack, 2040, 0f, 1, 0, "Attack +2%")] // less than half a tenth is rounded to none
    [InlineData(EEffectOptionType.EOT_Attack, 0, 0f, 0, 0, "Attack")]
    [InlineData(EEffectOptionType.EOT_Attack, 0, 3f, 0, 0, "Attack +3%")]
    // this effect is always a percentage
    [InlineData(EEffectOptionType.EOT_Attack_Speed_Rate, 1500, 0f, 0, 0, "EOT_Attack_Speed_Rate +1.5%")]
    [InlineData(EEffectOptionType.EOT_Attack_Speed_Rate, 2000, 0f, 0, 0, "EOT_Attack_Speed_Rate +2%")]
    [InlineData(EEffectOptionType.EOT_HealSkill_Recover_Reduced_Rate, -1500, 0f, 0, 0, "EOT_HealSkill_Recover_Reduced_Rate 1.5%")]
    [InlineData(EEffectOptionType.EOT_Buff_Series_All_Delete, 5, 0f, 0, 0, "Wakes up")]
    [InlineData(EEffectOptionType.EOT_Buff_Series_All_Delete, 9, 0f, 0, 0, "EOT_Buff_Series_All_Delete +9")]
    [InlineData(EEffectOptionType.EOT_Dot_Damage, 7, 0f, 0, 3, "EOT_Dot_Damage +3")] // the value that the server sends
    [InlineData(EEffectOptionType.EOT_Dot_Damage, 7, 0f, 0, 0, "EOT_Dot_Damage +7")]
    [InlineData(EEffectOptionType.EOT_Guard_All, 1, 0f, 0, 0, "Physical damage is blocked")]
    [InlineData(EEffectOptionType.EOT_Invincible_Number, 4, 0f, 0, 0, "EOT_Invincible_Number 4 times")]
    [InlineData(EEffectOptionType.EOT_Revind, 1, 30000f, 1, 0, "Back with +30%로")]
    [InlineData(EEffectOptionType.EOT_Revind, -20, 0f, 0, 0, "Back with -20으로")]
    [InlineData(EEffectOptionType.EOT_GroupHill, 40, 0.02f, 0, 0, "Heals +40, friends +20")]
    [InlineData(EEffectOptionType.EOT_SoulBreaker, 0, 12f, 1, 0, "Soul -12%")]
    public void AnOptionIsWorded(object type, int value, float rate, int showPercent, int announced, string line) =>
        Assert.Equal(line, new CGameTable.SEffectData
        {
            Option_Type = (EEffectOptionType)type,
            Option_Param = 1,
            Option_Value = value,
            Option_Rate = rate,
            ShowPercent = showPercent,
        }.GetEffectDisc(announced));

    /// <summary>
    /// Both rows have the same value 5 and rate 35. The index alone decides: 199001 shows the rate,
    /// its neighbour the value.
    /// </summary>
    [Theory]
    [InlineData(199001, "EOT_Buff_Kind_ONE_Immune: 35%")]
    [InlineData(199002, "EOT_Buff_Kind_ONE_Immune +5")]
    public void OneRowShowsItsRate(uint index, string line)
    {
        CGameTable.Localization.With("Text_Pair|{0}: {1}", "Text_Percent|{0}%");
        Assert.Equal(line, new CGameTable.SEffectData
        {
            Index = index, Option_Type = EEffectOptionType.EOT_Buff_Kind_ONE_Immune, Option_Value = 5, Option_Rate = 35,
        }.GetEffectDisc());
    }

    /// <summary>
    /// The argument is how many of the effect are held, and it multiplies before formatting: 2 ×
    /// 1500 gives 3%, and a rate of 1.25 gives 2.5%. An option that is worded without a number
    /// stays as it is.
    /// </summary>
    [Theory]
    [InlineData(EEffectOptionType.EOT_Attack_Speed_Rate, 1500, 0f, "EOT_Attack_Speed_Rate +3%")]
    [InlineData(EEffectOptionType.EOT_Recall_Normal, 1, 0f, "EOT_Recall_Normal")]
    [InlineData(EEffectOptionType.EOT_Attack, 0, 1.25f, "Attack +2.5%")]
    public void SeveralOfOneAddUp(object type, int value, float rate, string line) =>
        Assert.Equal(line,
            new CGameTable.SEffectData { Option_Type = (EEffectOptionType)type, Option_Value = value, Option_Rate = rate }
                .GetEffectTextValue(2));
}
