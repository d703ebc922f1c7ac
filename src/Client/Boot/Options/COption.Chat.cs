/*
 * Holds the filters for chat messages and the player's chat macros. The filters are plain options,
 * but the macros live in a dictionary that the three macro methods share. Callers count macros
 * from 0 while the dictionary counts from 1, so each of these methods adds 1 to the index.
 */
namespace Tiv;

internal static partial class COption
{
    [Option(Section = Chatting)] public static bool ChatFilterWorld { get; set; } = true;
    [Option(Section = Chatting)] public static bool ChatFilterDefault { get; set; } = true;
    [Option(Section = Chatting)] public static bool ChatFilterGuild { get; set; } = true;
    [Option(Section = Chatting)] public static bool ChatFilterParty { get; set; } = true;
    [Option(Section = Chatting)] public static bool ChatFilterWhisper { get; set; } = true;
    [Option(Section = Chatting)] public static bool ChatFilterUnion { get; set; } = true;
    [Option("ChatSystemItemAlram", Section = Chatting)] public static bool ChatSystemItem { get; set; } = true;
    [Option("ChatSystemGoldAlaram", Section = Chatting)] public static bool ChatSystemGold { get; set; }
    [Option("ChatSystemGameTipAlram", Section = Chatting)] public static bool ChatSystemGameTip { get; set; } = true;
    [Option(Section = Chatting)] public static bool ChatSystemAlram { get; set; } = true;
    [Option(Section = Chatting)] public static bool ChatOnSpeechBubble { get; set; } = true;
    [Option(Section = GuildContents)] public static bool ChattingFont { get; set; }
    [Option(Section = GuildContents)] public static bool SmallChatTouch { get; set; } = true;

    /// <summary>Shows chat messages of the player's area.</summary>
    [Option(Section = Chatting)] public static bool ChatFilterMapType { get; set; } = true;

    private static readonly SortedDictionary<int, string> m_dicChatMacro = [];

    /// <summary>
    /// Tells whether a macro was ever set at this index. One set to an empty text still counts,
    /// though GetChatMacroMsg returns the same empty text for a missing one.
    /// </summary>
    public static bool GetChatMacro(int _nIdx) => m_dicChatMacro.ContainsKey(_nIdx + 1);
    public static string GetChatMacroMsg(int _nIdx) => m_dicChatMacro.GetValueOrDefault(_nIdx + 1, "");

    /// <summary>
    /// Replaces the macro at this index, or adds it: index 0 goes to key 1. A negative index is
    /// ignored.
    /// </summary>
    public static void SetChatMacro(int _nIdx, string macro)
    {
        if (_nIdx >= 0)
        {
            m_dicChatMacro[_nIdx + 1] = macro;
            // Saves at once, so the new text doesn't depend on a later change to be kept.
            Save();
        }
    }
}
