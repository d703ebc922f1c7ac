/*
 * Holds on/off switches for the target view, each a static property that starts as true and is
 * marked with the Option attribute. No code here reads or stores them: the static constructor of
 * this class finds them by reflection and remembers their first values, Save writes them, Read
 * restores them and Reset sets them back to true. As the attribute gets no name here, the
 * property's own name is its key in the file, in the section "option". Renaming a property
 * therefore loses the player's saved choice, and the option starts as true again.
 */
namespace Tiv;

internal static partial class COption
{
    [Option] public static bool OptionTargetViewFirstTabLhsTop { get; set; } = true;
    [Option] public static bool OptionTargetViewFirstTabLhsRanking1 { get; set; } = true;
    [Option] public static bool OptionTargetViewFirstTabLhsRanking2 { get; set; } = true;
    [Option] public static bool OptionTargetViewFirstTabLhsRanking3 { get; set; } = true;
    [Option] public static bool OptionTargetViewFirstTabLhsRanking4 { get; set; } = true;
    [Option] public static bool OptionTargetViewFirstTabLhsRanking5 { get; set; } = true;
    [Option] public static bool OptionTargetViewFirstTabLhsRanking6 { get; set; } = true;
    [Option] public static bool OptionTargetViewFirstTabLhsRanking7 { get; set; } = true;
    /// <summary>
    /// The initializers run before the body of the static constructor, so true is what it records
    /// as the first value.
    /// </summary>
    [Option] public static bool OptionTargetViewFirstTabRhsTop { get; set; } = true;
    [Option] public static bool OptionTargetViewFirstTabRhsRanking1 { get; set; } = true;
    [Option] public static bool OptionTargetViewFirstTabRhsRanking2 { get; set; } = true;
    [Option] public static bool OptionTargetViewFirstTabRhsRanking3 { get; set; } = true;
    [Option] public static bool OptionTargetViewFirstTabRhsRanking4 { get; set; } = true;
    [Option] public static bool OptionTargetViewFirstTabRhsRanking5 { get; set; } = true;
    [Option] public static bool OptionTargetViewFirstTabRhsRanking6 { get; set; } = true;
    [Option] public static bool OptionTargetViewFirstTabRhsRanking7 { get; set; } = true;
    /// <summary>
    /// A new switch needs only the attribute and a public static property with a setter; saving,
    /// loading and resetting then include it.
    /// </summary>
    [Option] public static bool OptionTargetViewSecondTabRanking1 { get; set; } = true;
    [Option] public static bool OptionTargetViewSecondTabRanking2 { get; set; } = true;
    [Option] public static bool OptionTargetViewSecondTabRanking3 { get; set; } = true;
    [Option] public static bool OptionTargetViewSecondTabRanking4 { get; set; } = true;
    [Option] public static bool OptionTargetViewSecondTabRanking5 { get; set; } = true;
    [Option] public static bool OptionTargetViewSecondTabRanking6 { get; set; } = true;
    [Option] public static bool OptionTargetViewSecondTabRanking7 { get; set; } = true;
    [Option] public static bool OptionTeamBattleTargetView1 { get; set; } = true;
    [Option] public static bool OptionTeamBattleTargetView2 { get; set; } = true;
    [Option] public static bool OptionTeamBattleTargetView3 { get; set; } = true;
    [Option] public static bool OptionTeamBattleTargetView4 { get; set; } = true;
    [Option] public static bool OptionTeamBattleTargetView5 { get; set; } = true;
    [Option] public static bool OptionTeamBattleTargetView6 { get; set; } = true;
}
