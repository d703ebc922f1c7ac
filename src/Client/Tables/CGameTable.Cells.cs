using System.Globalization;

namespace Tiv;

/// <summary>Conversions that several tables share.</summary>
internal static partial class CGameTable
{
    private static EPlayerClass MyPlayerClass => CNetData.HasInstance ? CNetData.s_Instance.GetMyPlayerClass() : EPlayerClass.PC_NONE;

    /// <summary>Numbers in one cell; nothing between two separators is no number.</summary>
    private static List<T> Numbers<T>(string cell, char separator) where T : IBinaryInteger<T> =>
        [.. cell.Split(separator, StringSplitOptions.RemoveEmptyEntries).Select(number => T.Parse(number, NumberStyles.Integer, CultureInfo.InvariantCulture))];

    /// <summary>"0" stands for always open.</summary>
    private static DateTime OpeningTime(string cell) => cell == "0" ? GameTimer.UNIX_LOCAL_TIME : CTableReader.ParseDateTime(cell);

    /// <summary>"0" stands for never closed.</summary>
    private static DateTime ClosingTime(string cell) => cell == "0" ? GameTimer.UNIX_LOCAL_TIME.AddYears(200) : CTableReader.ParseDateTime(cell);

    /// <summary>A season without a readable date has none.</summary>
    private static DateTime SeasonTime(string cell)
    {
        try
        {
            return OpeningTime(cell);
        }
        catch (FormatException)
        {
            return GameTimer.UNIX_LOCAL_TIME;
        }
    }
}
