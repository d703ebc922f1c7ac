/*
 * Checks the two strings an item's stat line yields: the option with its value, and the coloured
 * difference from what is worn. Each case fills the static effect and enchantment tables first,
 * then feeds an ItemStats list by row id, and reads the line last. Effects of the item and of its
 * level add up on one side, those of the worn item on the other.
 */
namespace Tiv;

/// <summary>The text of an item's effect, alone and compared with the worn item.</summary>
public sealed class ItemStatTests
{
    private const string Better = "<color=#32ff32>";
    private const string Worse = "<color=#ff3232>";

    [Theory]
    [InlineData("12|0|100|0|0", "", "12|0|80|0|0", "", "EOT_Attack: +100", Better + "▲20</color>")]
    [InlineData("12|0|100|0|0", "12|0|30|0|0", "12|0|100|0|0", "12|0|1100|0|0",
        "EOT_Attack: +130 (100<color=#ffd700>+30</color>)", Worse + "▼1,070</color>")]
    [InlineData("12|0|100|0|0", "", "12|0|100|0|0", "", "EOT_Attack: +100", "")]
    [InlineData("12|0|100|0|0", "", "13|0|5|0|0", "", "EOT_Attack: +100", Better + "Text_New</color>")]
    [InlineData("12|0|1500|0|1", "12|0|500|0|1", "12|0|800|0|1", "",
        "EOT_Attack: +2% (1.5%<color=#ffd700>+0.5%</color>)", Better + "▲1.2%</color>")]
    [InlineData("12|0|0|3000|0", "", "12|0|0|4500|0", "", "EOT_Attack: 3%", Worse + "▼1.5%</color>")]
    [InlineData("", "", "12|0|100|0|0", "12|0|20|0|0", "<color=#646464>EOT_Attack: +120 (100+20)</color>", Worse + "Text_Delete</color>")]
    [InlineData("12|0|0|0|0", "", "", "", null, null)] // has no effect
    public void AnOptionIsComparedWithWhatIsWorn(string own, string level, string worn, string wornLevel, string? text, string? change)
    {
        // Row ids follow the argument order, 1 to 4, and the calls below rely on that. An empty
        // effect would give a row like "2|", two characters long, so it is dropped and its id has
        // no row.
        CGameTable.EffectData.With([.. new[] { own, level, worn, wornLevel }
            .Select(static (effect, at) => $"{at + 1}|{effect}")
            .Where(static row => row.Length > 2)]);
        // Level 5 of group 9 leads to effect 2, level 6 to effect 4. In the second case 100+30
        // thus stands against 100+1100, which is 1,070 less.
        CGameTable.ItemEnchantData.With("9|5|2", "9|6|4");
        CGameTable.Localization.With("Text_Pair|{0}: {1}");
        ItemStats stats = [];
        stats.Append([1]);
        stats.MergeWorn([3]);
        stats.MergeEnchant(9, 5);
        stats.MergeWornEnchant(9, 6);
        Assert.Equal(text == null ? null : (text, change!), stats.FirstOrDefault()?.Line(comparing: true));
    }

    /// <summary>The comparison left out runes, so players lost more than it had shown.</summary>
    [Fact]
    public void ARuneCountsBesideTheEffectOfWhatIsWorn()
    {
        CGameTable.EffectData.With("1|12|0|100|0|0", "2|12|0|30|0|0", "3|12|0|4|0|0");
        ItemStats stats = [];
        stats.Append([1]);
        stats.MergeWorn([2, 3]);
        // Both worn effects are taken off: 100 - (30 + 4) = 66.
        Assert.Equal(Better + "▲66</color>", Assert.Single(stats).Line(comparing: true)?.Change);
    }
}
