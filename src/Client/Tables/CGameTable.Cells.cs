using System.Globalization;

namespace Tiv;

/// <summary>Conversions for the cells of several tables.</summary>
internal static partial class CGameTable
{
    private static EPlayerClass MyPlayerClass => CNetData.HasInstance ? CNetData.s_Instance.GetMyPlayerClass() : EPlayerClass.PC_NONE;

    /// <summary>Reads several numbers from one cell; empty parts are skipped.</summary>
    private static List<T> Numbers<T>(string cell, char separator) where T : IBinaryInteger<T> =>
    [
        .. cell.Split(separator, StringSplitOptions.RemoveEmptyEntries)
            .Select(number => T.Parse(number, NumberStyles.Integer, CultureInfo.InvariantCulture)),
    ];

    /// <summary>Reads an opening time; "0" means always open.</summary>
    private static DateTime OpeningTime(string cell) => cell == "0" ? GameTimer.UNIX_LOCAL_TIME : CTableReader.ParseDateTime(cell);

    /// <summary>Reads a closing time; "0" means never.</summary>
    private static DateTime ClosingTime(string cell) =>
        cell == "0" ? GameTimer.UNIX_LOCAL_TIME.AddYears(200) : CTableReader.ParseDateTime(cell);

    /// <summary>Reads the date of a season. If it can't be read, there is none.</summary>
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
