namespace Tiv;

internal static partial class CGameTable
{
    public static CQuestData QuestData { get; } = new();
    public static CQuestTalkData QuestTalkData { get; } = new();
    public static CTalkData TalkData { get; } = new();

    internal sealed class CQuestData : TableLoadDictionary<uint, SQuestData>;

    /// <summary>The dialogue for each state of a quest.</summary>
    internal sealed class CQuestTalkData : TableNodeDualDictionary<uint, uint, SQuestTalkData>;

    internal struct SQuestTalkData
    {
        [Cell] public uint QuestIndex;
        [Cell] public uint State;
        [Cell] public uint UI_Type;
        public string[] Script;
        [Cell] private string Script_Cell { set => Script = [.. value.Split("<@>").Select(line => line.Trim(' ', '\n', '\r'))]; }
        [Cell] public string Voice_Link;
        [Cell] public uint NpcId;
    }

    internal sealed class CTalkData : TableNodeDictionary<uint, STalkData>;

    internal struct STalkData
    {
        [Cell] public uint Index;
        [Cell] public uint UI_Type;
        [Cell] public string Script;
        [Cell] public string Voice_Link;

        /// <summary>How often the voice is played with the line, in percent.</summary>
        [Cell] public int Rate;
    }
}
