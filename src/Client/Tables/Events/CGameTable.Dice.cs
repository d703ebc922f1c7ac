/*
 * Describes the dice event: boards, their cells, rewards for finishing and missions. Two tables
 * change how a row is loaded: CDiceCell also groups its rows by board, and CDiceFinishReward
 * replaces the key. The other two only name their key and row types.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CDiceBG DiceBG { get; } = new();
    public static CDiceCell DiceCell { get; } = new();
    public static CDiceFinishReward DiceFinishReward { get; } = new();
    public static CDiceMission DiceMission { get; } = new();

    internal sealed class CDiceBG : TableLoadDictionary<int, SDiceBG>;

    internal sealed class SDiceBG
    {
        [Cell] public int BGProbIndex;
        [Cell] public uint BGProb;
        [Cell] public string BGNameKey = "";
        [Cell] public int BGColor;
    }

    internal sealed class CDiceCell : TableLoadDictionary<int, SDiceCell>
    {
        /// <summary>The cells of each board.</summary>
        public readonly Dictionary<int, List<SDiceCell>> m_CellData = [];

        protected override int LoadData(CTableReader reader, out SDiceCell data)
        {
            int key = base.LoadData(reader, out data);
            // Groups by DiceBGIndex while the table itself keeps the key from the base call, so a
            // cell can be reached both ways. This needs data to be filled already.
            m_CellData.GetOrCreateValue(data.DiceBGIndex).Add(data);
            return key;
        }
    }

    internal sealed class SDiceCell
    {
        [Cell] public int Index;
        [Cell] public int Number;
        [Cell] public int DiceBGIndex;
        [Cell] public int RewardType;
        [Cell] public uint RewardItemIndex;
        [Cell] public int RewardValue;
    }

    internal sealed class CDiceFinishReward : TableLoadDictionary<int, SDiceFinishReward>
    {
        /// <summary>Uses the position as the key, as several rows can reward the same count.</summary>
        protected override int LoadData(CTableReader reader, out SDiceFinishReward data)
        {
            // Still needed although its key is dropped, because it reads the cells into data.
            base.LoadData(reader, out data);
            // The number of entries held so far, so the keys run 0, 1, 2 as rows are stored. To
            // find the rewards for a count, compare FinishCount in the values; the key says
            // nothing about it.
            return Count;
        }
    }

    internal sealed class SDiceFinishReward
    {
        [Cell] public int FinishCount;
        [Cell] public int RewardType;
        [Cell] public uint RewardIndex;
        [Cell] public int RewardValue;
    }

    internal sealed class CDiceMission : TableLoadDictionary<uint, SDiceMission>;

    internal sealed class SDiceMission
    {
        [Cell] public uint EventMissionID;
        [Cell] public int EventType;
        [Cell] public int EventMissionCategory;
        [Cell(LocalName = true)] public string MissionNameKey = "";
        [Cell(LocalName = true)] public string Description = "";
        [Cell] public int EventMissionType;
        [Cell] public int EventMissionTarget;
        [Cell] public int EventMissionCount;
        [Cell] public ERewardType RewardType;
        [Cell] public uint RewardID;
        [Cell] public int RewardCount;
    }
}
