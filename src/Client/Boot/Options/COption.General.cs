/*
 * Holds the settings for sleep mode, the agreed policy version and some values for guild rewards.
 * SleepChoice has no storage of its own but translates between a list position and the pair
 * SleepMode and SleepTime.
 */
namespace Tiv;

internal static partial class COption
{
    [Option] public static bool SleepMode { get; set; } = true;
    /// <summary>
    /// In seconds: 600 is ten minutes.
    /// </summary>
    [Option] public static int SleepTime { get; set; } = 600;

    /// <summary>When sleep mode begins, as the position in its list: 0 is after 30 minutes, 1 after 10, 2 never.</summary>
    public static int SleepChoice
    {
        // Any time other than 600 reads as position 0 while sleep mode is on.
        get => !SleepMode ? 2 : SleepTime == 600 ? 1 : 0;
        set => (SleepMode, SleepTime) = value switch { 0 => (true, 1800), 1 => (true, 600), _ => (false, 0) };
    }

    [Option(Section = Chatting)] public static int PolicyAgreeVersion { get; set; }
    [Option(Section = GuildContents)] public static int GuildRewardThisWeekContrituion { get; set; }
    [Option(Section = GuildContents)] public static int GuildRewardEnemyPKNonJoinException { get; set; } = -1;
    [Option("GuildRewardContentsJoinUsScore", Section = GuildContents)] public static int nGuildRewardContentsJoinUsScore { get; set; }
}
