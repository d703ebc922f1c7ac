/*
 * Saves the plan as one text in Preferences under the player's number, so MyPlayerID must be set
 * first. AddHuntSchedule writes the text, and GetHuntSchedule takes it apart again with ReadHunt.
 */
using System.Globalization;

namespace Tiv;

/// <summary>The hunting plan of each character: up to five places, one after the other.</summary>
internal static partial class COption
{
    public const int m_Limit_HuntScheduleCount = 5;

    private static string HuntScheduleKey =>
        string.Create(CultureInfo.InvariantCulture, $"HuntSchedule_{CNetData.s_Instance.MyPlayerID}_0");

    /// <summary>Always five entries; unused ones are empty.</summary>
    public static List<CNetData.SHuntSchedule> GetHuntSchedule()
    {
        string[] entries = Preferences.Current.Get(HuntScheduleKey, "").Split('_');
        // Places that the text doesn't have are read as empty entries, which keeps the count at
        // five.
        return [.. Enumerable.Range(0, m_Limit_HuntScheduleCount).Select(place => ReadHunt(entries.ElementAtOrDefault(place) ?? ""))];
    }

    /// <summary>
    /// Unused entries have map number 0, so ask only for real map numbers.
    /// </summary>
    public static bool GetHuntSchedule(uint _index) => GetHuntSchedule().Exists(hunt => hunt.Map_Idex == _index);

    /// <summary>
    /// Replaces the whole plan rather than adding to it. Hunts after the fifth are dropped.
    /// </summary>
    public static void AddHuntSchedule(IEnumerable<CNetData.SHuntSchedule> hunts)
    {
        // Entries are joined by "_" and their parts by "/", as in "12/3/500_14/0/0".
        Preferences.Current.Set(HuntScheduleKey, string.Join('_', hunts.Take(m_Limit_HuntScheduleCount)
            .Select(static hunt =>
                string.Create(CultureInfo.InvariantCulture, $"{hunt.Map_Idex}/{hunt.Warp_Cost_Item}/{hunt.MapClearTimeTick}"))));
    }

    /// <summary>
    /// A missing or unreadable part becomes 0: "12/3" is map 12, cost 3 and 0 ticks.
    /// </summary>
    private static CNetData.SHuntSchedule ReadHunt(string entry)
    {
        string[] parts = entry.Split('/');
        _ = uint.TryParse(parts[0], NumberStyles.None, CultureInfo.InvariantCulture, out uint map);
        _ = uint.TryParse(parts.ElementAtOrDefault(1), NumberStyles.None, CultureInfo.InvariantCulture, out uint cost);
        _ = long.TryParse(parts.ElementAtOrDefault(2), NumberStyles.None, CultureInfo.InvariantCulture, out long ticks);
        return new(map, cost, ticks);
    }
}
