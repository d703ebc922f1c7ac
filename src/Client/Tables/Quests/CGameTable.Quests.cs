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

    internal sealed class CTalkData : TableNodeDictionary<uint, STalkData>
    {
        /// <summary>What is said at a certain time instead of the usual. It is the usual if nothing was written for that time.</summary>
        public uint At(ETalkTime time, uint usual) =>
            GetKeyList().Find(key => time != ETalkTime.Usual && GetValue(key) is var row && row.Time == time && row.Of == usual)
                is not 0 and var other ? other : usual;
    }

    /// <summary>When people say something.</summary>
    internal enum ETalkTime
    {
        Usual,

        /// <summary>While they have come along with the player.</summary>
        Along,

        /// <summary>Since the story is over.</summary>
        Afterwards,
    }

    internal struct STalkData
    {
        [Cell] public uint Index;
        [Cell] public uint UI_Type;
        [Cell] public string Script;
        [Cell] public string Voice_Link;

        /// <summary>How often the voice is played with the line, in percent.</summary>
        [Cell] public int Rate;

        /// <summary>The usual text that this one replaces at its time.</summary>
        [Cell] public uint Of;
        [Cell] public ETalkTime Time;
    }
}
