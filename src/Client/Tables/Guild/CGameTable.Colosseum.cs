/*
 * Holds the colosseum's opening days and times and the tax rates, each in a table with numbered
 * rows; AUCTION_TAX_KEY is a row number for the tax rates.
 */
namespace Tiv;

internal static partial class CGameTable
{
    /// <summary>The number of the row with the auction's tax.</summary>
    public const int AUCTION_TAX_KEY = 14;

    public static CColosseumData ColosseumData { get; } = new();
    public static CTaxData TaxData { get; } = new();

    internal sealed class CColosseumData : TableLoadDictionary<int, SColosseumData>;

    internal sealed class SColosseumData
    {
        [Cell] public int index;
        [Cell] public int Open_Day;
        public DateTime OpenTime;
        /// <summary>
        /// OpenTime has no Cell of its own. The table gives the time as text, and OpeningTime
        /// converts it here.
        /// </summary>
        [Cell] private string OpenTime_Cell { set => OpenTime = OpeningTime(value); }
    }

    internal sealed class CTaxData : TableNodeDictionary<int, STax>;

    internal struct STax
    {
        [Cell] public int Index;
        [Cell] public int Contents_Type;
        [Cell] public int DefaultRate;
    }
}
