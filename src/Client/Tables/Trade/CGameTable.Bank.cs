/*
 * Loads the steps of the bank and the settings for parcels. While the steps are read, CBankData
 * keeps the highest limit among the active ones. Its two queries walk the rows in stored order and
 * stop at the first one out of reach, so they depend on levels and limits that rise from row to
 * row.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CBankData BankData { get; } = new();
    public static CParcelData ParcelData { get; } = new();

    internal sealed class CBankData : TableLoadDictionary<int, SBankData>
    {
        /// <summary>The highest amount that any available step allows.</summary>
        public long m_BankMaxGold;

        protected override int LoadData(CTableReader reader, out SBankData data)
        {
            int key = base.LoadData(reader, out data);
            if (data.BankActivate) { m_BankMaxGold = Math.Max(m_BankMaxGold, data.BankMaxGold); }
            return key;
        }

        /// <summary>
        /// Cuts the rows off at the first level above the player's, then takes the last active one.
        /// With steps at levels 1, 10 and 20, level 15 gives the step of 10, or that of 1 if 10 is
        /// inactive. Without a match the default struct yields 0.
        /// </summary>
        public long GetBankMaxLevelGold(int _Level) =>
            m_dicValue.Values.TakeWhile(row => row.BankCharLevel <= _Level).LastOrDefault(row => row.BankActivate).BankMaxGold;

        /// <summary>The last step reached by this deposit; 0 if none.</summary>
        public int GetReachedStep(long deposit, int level = int.MaxValue) => deposit < 1 ? 0
            : m_dicValue.Values.Where(row => row.BankActivate && row.BankCharLevel <= level)
                .TakeWhile(row => row.BankMaxGold <= deposit)
                .LastOrDefault().BankIndex;
    }

    internal struct SBankData
    {
        [Cell] public int BankIndex;
        [Cell] public bool BankActivate;
        [Cell] public int BankCharLevel;
        /// <summary>
        /// GetReachedStep counts a step as reached when the deposit is at least this amount. With
        /// active limits of 100, 500 and 1000, a deposit of 500 gives the second step, 499 the
        /// first and 99 gives 0.
        /// </summary>
        [Cell] public long BankMaxGold;
        [Cell] public uint BankBuffGroup;
        /// <summary>
        /// Holds only the filled rewards, from none to three. It is null in a default row, such as
        /// LastOrDefault returns when nothing matches.
        /// </summary>
        public List<SBankRewardItem> RewardItem;
        [Cell(Count = 3)]
        private List<SBankRewardItem> RewardItem_Cells
        {
            set => RewardItem = value.FindAll(reward => reward.ItemIndex != 0 && reward.ItemCount > 0);
        }
    }

    internal struct SBankRewardItem
    {
        [Cell] public uint ItemIndex;
        [Cell] public int ItemCount;
    }

    internal sealed class CParcelData
    {
        [Cell] public int OpenLevel;
        [Cell] public int SellerMinLevel;
        [Cell] public int SellerAttestCheck;
        [Cell] public int SellSlot;
        [Cell] public int SellPeriod;
        [Cell] public int SendDealy;
        [Cell] public int CommissionRate;
        [Cell] public int ParcelMinCash;
        [Cell] public int ParcelMaxCash;
        [Cell] public int NeedItemCount;
        [Cell(Count = 8)] public int[] BasicItemType = [];
        [Cell(Count = 5)] public int[] Basic_Grade = [];
    }
}
