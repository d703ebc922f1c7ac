namespace Tiv;

internal static partial class COption
{
    [Option] public static bool SleepMode { get; set; } = true;
    [Option] public static int SleepTime { get; set; } = 600;
    [Option(Section = Chatting)] public static int PolicyAgreeVersion { get; set; }
    [Option(Section = GuildContents)] public static int GuildRewardThisWeekContrituion { get; set; }
    [Option(Section = GuildContents)] public static int GuildRewardEnemyPKNonJoinException { get; set; } = -1;
    [Option("GuildRewardContentsJoinUsScore", Section = GuildContents)] public static int nGuildRewardContentsJoinUsScore { get; set; }
}
