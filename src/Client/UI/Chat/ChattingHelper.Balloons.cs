namespace Tiv;

internal static partial class ChattingHelper
{
    private const float BalloonTime = 2;

    /// <summary>Unix time at which each character on this computer last reported a line.</summary>
    [Lasts(Life.Program)] public static Dictionary<uint, long> DIC_PREV_CHAT_REPORT_TIME { get; } = [];
    public const int CHATREPORTCOOLTIME_SECONDS = 600;

    /// <summary>The player has reported a line a short time ago, and has to wait.</summary>
    public static bool IsChatReportTime => ChatReportRests >= 0;

    /// <summary>Seconds until the player can report again; negative if they can.</summary>
    public static long ChatReportRests => DIC_PREV_CHAT_REPORT_TIME.TryGetValue(CNetData.s_Instance.MyPlayerID, out long last)
        ? last + CHATREPORTCOOLTIME_SECONDS - GameTimer.GetNowUnixTime()
        : -1;

    /// <summary>Shows a speech bubble. Only for ordinary lines, and only above characters whom the player can see.</summary>
    public static void AddSpeechBubble(CUIChatting.EChatType type, uint talker, string name, string text)
    {
        if (type == CUIChatting.EChatType.CT_DEFAULT && talker != 0 && COption.ChatOnSpeechBubble && !CNetData.s_Instance.CheckBanUser(name)
            && EmoticonOf(text) == null && CResManager.s_Instance.FindPlayer(talker) is { } player && (player.IsMyPlayer || !player.IsHide))
        {
            player.HudUnitManager?.SetSpeechBubbleText(text, BalloonTime);
        }
    }
}
