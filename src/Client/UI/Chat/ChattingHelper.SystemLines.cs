namespace Tiv;

internal static partial class ChattingHelper
{
    /// <summary>A line of the game itself, unless the player's options leave its kind out.</summary>
    public static void SystemChat(CUIChatting.EChatType type, string text)
    {
        if (text.Length > 0 && IsSystemFilter(type))
        {
            CNetData.s_Instance.AddChatMessage((byte)type, "", 0, 0, "", text, 0, 0, filterSkip: false, "", 0, 0, 0);
            CNetHandler.s_Instance.SystemLine.Raise(text);
        }
    }
}
