/*
 * Describes the bingo tables: boards, core rewards, line checks and the rewards of the slots.
 * Three of them only store their rows under an int key. CBingoReward also sorts its rows by board
 * while they load, so the rewards of one board can be found without a search through the table.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CBingoBG BingoBG { get; } = new();
    public static CBingoCoreReward BingoCoreReward { get; } = new();
    public static CBingoLineCheck BingoLineCheck { get; } = new();
    public static CBingoReward BingoReward { get; } = new();

    internal sealed class CBingoBG : TableLoadDictionary<int, SBingoBG>;

    internal sealed class SBingoBG
    {
        [Cell] public int BingoBGIndex;
        [Cell] public int BingoBGProb;
        [Cell] public string BingoBGName = "";
        [Cell] public int BingoBGColor;
        [Cell] public int RewardType;
        [Cell] public uint RewardItemIndex;
        [Cell] public int RewardValue;
        [Cell] public int TicketGachaLimit;
        [Cell] public int CashGachaLimit;
        [Cell] public int TotalGachaLimit;
    }

    internal sealed class CBingoCoreReward : TableLoadDictionary<int, SBingoCoreReward>;

    internal sealed class SBingoCoreReward
    {
        [Cell] public int Index;
        [Cell] public int GetCoreCount;
        [Cell] public int Reward1_Type;
        [Cell] public uint Reward1_ID;
        [Cell] public int Reward1_Count;
        [Cell] public int Reward2_Type;
        [Cell] public uint Reward2_ID;
        [Cell] public int Reward2_Count;
        [Cell] public int Reward3_Type;
        [Cell] public uint Reward3_ID;
        [Cell] public int Reward3_Count;
    }

    internal sealed class CBingoLineCheck : TableLoadDictionary<int, SBingoLineCheck>;

    internal sealed class SBingoLineCheck
    {
        [Cell] public int Index;
        [Cell] public int CheckSlot1;
        [Cell] public int CheckSlot2;
        [Cell] public int CheckSlot3;
        [Cell] public int CheckSlot4;
        [Cell] public int CheckSlot5;
        [Cell] public int OpenLineSlot;
    }

    internal sealed class CBingoReward : TableLoadDictionary<int, SBingoReward>
    {
        /// <summary>The rewards of each board.</summary>
        public readonly Dictionary<int, List<SBingoReward>> m_bingoRewardDataDic = [];

        /// <summary>
        /// Extends the loading of a row. The base call has to come first, because it fills the data
        /// that the grouping reads, and its key is passed on unchanged.
        /// </summary>
        protected override int LoadData(CTableReader reader, out SBingoReward data)
        {
            int key = base.LoadData(reader, out data);
            // The first row of a board creates its list, and later ones are appended in loading
            // order: rows for boards 1, 1, 2 give a list of two and a list of one. A board without
            // rewards has no entry. The lists hold the same objects as the table, not copies.
            m_bingoRewardDataDic.GetOrCreateValue(data.BingoBGIndex).Add(data);
            return key;
        }
    }

    internal sealed class SBingoReward
    {
        [Cell] public int Index;
        [Cell] public int BingoBGIndex;
        [Cell] public int SlotIndex;
        [Cell] public int RewardType;
        [Cell] public uint RewardItemIndex;
        [Cell] public int RewardValue;
    }
}
