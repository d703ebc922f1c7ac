namespace Tiv;

internal static partial class CGameTable
{
    public static readonly CBingoBG s_BingoBG = new();
    public static readonly CBingoCoreReward s_BingoCoreReward = new();
    public static readonly CBingoLineCheck s_BingoLineCheck = new();
    public static readonly CBingoReward s_BingoReward = new();

    public static CBingoBG BingoBG => s_BingoBG;
    public static CBingoCoreReward BingoCoreReward => s_BingoCoreReward;
    public static CBingoLineCheck BingoLineCheck => s_BingoLineCheck;
    public static CBingoReward BingoReward => s_BingoReward;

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

        protected override int LoadData(CTableReader reader, out SBingoReward data)
        {
            int key = base.LoadData(reader, out data);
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
