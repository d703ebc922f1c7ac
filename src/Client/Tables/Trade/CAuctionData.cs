/*
 * Holds the auction settings as two parallel sets, one for the ordinary auction and one, ending in
 * _Inter, for the auction of all worlds. Rules picks a set and packs eight of its values into an
 * AuctionRules, so later code needn't know which auction it deals with. AuctionRules then computes
 * the fee for an offer and the fee on a sale from a price. The two rates use different units,
 * percent and thousandths, and mustn't be swapped.
 */
namespace Tiv;

internal static partial class CGameTable
{
    internal sealed class CAuctionData
    {
        [Cell] public int OpenLevel;
        [Cell] public int SellerMinLevel;
        [Cell] public int SellSlot;
        [Cell] public int SellPeriod;
        [Cell] public int SellDelayBasic;
        [Cell] public int SellDelayRandomMax;
        [Cell] public int SellDelayCash;
        /// <summary>
        /// Becomes FeeRate, a percentage of the price. Fee cuts the result to a whole number and
        /// raises it to at least 1: at a rate of 3, a price of 50 gives 1.5 and costs 1, and a
        /// price of 10 gives 0.3 and also costs 1.
        /// </summary>
        [Cell] public int CommissionGoldConstant;
        /// <summary>
        /// Becomes SaleRate, in thousandths: 50 means 5 percent, which is what SalePercent shows.
        /// </summary>
        [Cell] public int SellCommission_rate;
        [Cell] public int AuctionMinCash;
        [Cell] public int AuctionMaxCash;
        [Cell] public int SellDelayMax;
        [Cell] public int SellDelayTime;
        [Cell] public int Basic_ItemType1;
        [Cell] public int Basic_ItemType2;
        [Cell] public int Basic_ItemType3;
        [Cell] public int Basic_ItemType4;
        [Cell] public int Basic_ItemType5;
        [Cell] public int Basic_ItemType6;
        [Cell] public int Basic_ItemType7;
        [Cell] public int Basic_ItemType8;
        [Cell] public int Basic_ItemType9;
        [Cell] public int Basic_Grade0;
        [Cell] public int Basic_Grade1;
        [Cell] public int Basic_Grade2;
        [Cell] public int Basic_Grade3;
        [Cell] public int Basic_Grade4;
        [Cell] public int Basic_Grade5;
        [Cell] public int ExptoPoint;
        [Cell] public int CashtoPoint;
        [Cell] public int Averagevalue;
        [Cell] public int Gradevalue;
        /// <summary>
        /// From here on the fields belong to the auction of all worlds. A setting added to one set
        /// usually needs its partner in the other, and both branches of Rules must pass it.
        /// </summary>
        [Cell] public int Open_Level_Inter;
        [Cell] public int SellerMinLevel_Inter;
        [Cell] public int SellSlot_Inter;
        [Cell] public int SellPeriod_Inter;
        [Cell] public int SellDelayBasic_Inter;
        [Cell] public int SellDelayRandomMax_Inter;
        [Cell] public int SellDelayCash_Inter;
        [Cell] public int CommissionGoldConstant_Inter;
        [Cell] public int SellCommission_rate_Inter;
        [Cell] public int AuctionMinCash_Inter;
        [Cell] public int AuctionMaxCash_Inter;
        [Cell] public int SellDelayMax_Inter;
        [Cell] public int SellDelayTime_Inter;
        [Cell] public int AddCommission_Basic_Inter;
        [Cell] public int AddCommission_Constant_Inter;
        [Cell] public int AddCommission_Rate_Inter;

        /// <summary>
        /// All eight arguments are ints given by position, so two in the wrong order still compile.
        /// Keep both branches in the order of the AuctionRules parameters.
        /// </summary>
        public AuctionRules Rules(bool ofAllWorlds) => ofAllWorlds
            ? new(Open_Level_Inter, SellerMinLevel_Inter, SellSlot_Inter, SellPeriod_Inter,
                CommissionGoldConstant_Inter, SellCommission_rate_Inter, AuctionMinCash_Inter, AuctionMaxCash_Inter)
            : new(OpenLevel, SellerMinLevel, SellSlot, SellPeriod, CommissionGoldConstant,
                SellCommission_rate, AuctionMinCash, AuctionMaxCash);
    }

    /// <summary>The rules of one auction.</summary>
    /// <param name="Period">How long an offer lasts, in seconds.</param>
    /// <param name="FeeRate">The fee for making an offer, in percent of the price.</param>
    /// <param name="SaleRate">The fee after a sale, in thousandths of the price.</param>
    internal readonly record struct AuctionRules(int OpenLevel, int SellerLevel,
        int Places, int Period, int FeeRate, int SaleRate, int LeastPrice, int MostPrice)
    {
        /// <summary>The fee after a sale, in percent.</summary>
        public float SalePercent => SaleRate * 0.1f;

        /// <summary>The fee for making an offer; at least 1.</summary>
        public int Fee(int price) => Math.Max(1, (int)(Math.Ceiling(FeeRate * 0.01f * price * 100) / 100));

        /// <summary>
        /// The part of the price taken as the fee after a sale, rounded down: 999 at a rate of 50
        /// gives 49950 / 1000 = 49. The product is made as a long because a high price times the
        /// rate can exceed an int. Unlike Fee it has no minimum, so a small price can give 0.
        /// </summary>
        public int Kept(int price) => (int)((long)price * SaleRate / 1000);
    }
}
