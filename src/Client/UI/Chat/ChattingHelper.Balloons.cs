namespace Tiv;

internal static partial class ChattingHelper
{
    private const float BalloonTime = 2;

    /// <summary>When each player last reported a line.</summary>
    [Lasts(Life.Program)] public static Dictionary<uint, long> DIC_PREV_CHAT_REPORT_TIME { get; } = [];
    public const int CHATREPORTCOOLTIME_SECONDS = 600;

    /// <summary>The player has just reported somebody.</summary>
    public static bool IsChatReportTime => ChatReportRests >= 0;

    /// <summary>Seconds until the player can report again; less than 0 when they can.</summary>
    public static long ChatReportRests => DIC_PREV_CHAT_REPORT_TIME.TryGetValue(CNetData.s_Instance.MyPlayerID, out long last) ? last + CHATREPORTCOOLTIME_SECONDS - GameTimer.GetNowUnixTime() : -1;

    /// <summary>Only ordinary words, and only over those whom the player sees.</summary>
    public static void AddSpeechBubble(CUIChatting.EChatType type, uint talker, string name, string text)
    {
        if (type == CUIChatting.EChatType.CT_DEFAULT && talker != 0 && COption.ChatOnSpeechBubble && !CNetData.s_Instance.CheckBanUser(name)
            && EmoticonOf(text) == null && CResManager.s_Instance.FindPlayer(talker) is { } player && (player.IsMyPlayer || !player.IsHide))
        {
            player.HudUnitManager?.SetSpeechBubbleText(text, BalloonTime);
        }
    }
}
