/*
 * Keeps the favourites in Preferences, one key for each place, with no copy in memory. Every query
 * reads all the places again, and every change reads the list, alters it and writes all the places
 * back through WriteFavorites. FavoriteKey picks the list by auction type and player, so both must
 * be set in CNetData before any call here.
 */
using System.Globalization;

namespace Tiv;

/// <summary>Favourite items of each character in the auction. The cross-world auction has a list of its own.</summary>
internal static partial class COption
{
    public const int m_Limit_FavoriteCount = 5;

    /// <summary>The favourites, highest grade first.</summary>
    public static List<CNetData.SAuctionFavorite> GetAuctionFavorite() =>
        [.. Enumerable.Range(0, m_Limit_FavoriteCount).Select(FavoriteKey).Where(Preferences.Current.Has).Select(ReadFavorite)
            .OrderByDescending(static favorite => CGameTable.ItemData.GetValue(favorite.nItemIndex)?.m_Grade ?? 0)
            .ThenBy(static favorite => favorite.nItemIndex).ThenBy(static favorite => favorite.wItemPower)];

    /// <summary>
    /// Item and power have to match together: the same item with another power is a separate
    /// favourite.
    /// </summary>
    public static bool GetAuctionFavorite(uint _index, ushort _power) => GetAuctionFavorite().Contains(new(_index, _power));
    public static int GetAuctionFavoriteCount() => GetAuctionFavorite().Count;

    /// <summary>Adds a favourite. True if it is in the list afterwards; there can be five.</summary>
    public static bool AddAuctionFavorite(uint _index, ushort _power)
    {
        List<CNetData.SAuctionFavorite> favorites = GetAuctionFavorite();
        var added = new CNetData.SAuctionFavorite(_index, _power);
        // Item number 0 stands for no item and is refused. A favourite that is already there
        // counts as success, and nothing is written.
        if (_index == 0 || favorites.Contains(added))
        {
            return _index != 0;
        }
        // Saved entries whose item number couldn't be read come back as 0. They are dropped before
        // counting, so that they don't use up one of the places.
        favorites.RemoveAll(static favorite => favorite.nItemIndex == 0);
        if (favorites.Count >= m_Limit_FavoriteCount)
        {
            return false;
        }
        WriteFavorites([.. favorites, added]);
        return true;
    }

    /// <summary>
    /// Writing the whole list again closes the gap that the removed favourite leaves.
    /// </summary>
    public static void RemoveAuctionFavorite(uint _index, ushort _power) =>
        WriteFavorites(GetAuctionFavorite().FindAll(favorite => favorite != new CNetData.SAuctionFavorite(_index, _power)));

    /// <summary>
    /// Fills the places from 0 on and removes the keys of the rest, or old entries would reappear
    /// at the next read. Two favourites are written to places 0 and 1, and 2 to 4 are cleared.
    /// </summary>
    private static void WriteFavorites(List<CNetData.SAuctionFavorite> favorites)
    {
        for (int place = 0; place < m_Limit_FavoriteCount; place++)
        {
            if (place < favorites.Count)
            {
                Preferences.Current.Set(FavoriteKey(place),
                    string.Create(CultureInfo.InvariantCulture, $"{favorites[place].nItemIndex}_{favorites[place].wItemPower}"));
            }
            else
            {
                Preferences.Current.Remove(FavoriteKey(place));
            }
        }
    }

    /// <summary>
    /// Reads the form that WriteFavorites makes: "120_7" is item 120 with power 7. A part that is
    /// missing or isn't a plain number becomes 0.
    /// </summary>
    private static CNetData.SAuctionFavorite ReadFavorite(string key)
    {
        string[] parts = Preferences.Current.Get(key, "").Split('_');
        _ = uint.TryParse(parts[0], NumberStyles.None, CultureInfo.InvariantCulture, out uint index);
        _ = ushort.TryParse(parts.ElementAtOrDefault(1), NumberStyles.None, CultureInfo.InvariantCulture, out ushort power);
        return new(index, power);
    }

    /// <summary>
    /// Player 42 has the key "AcutionFavorite_42_3" for place 3, with "World" in front if
    /// AuctionType isn't 0. Saved lists are found by this exact spelling.
    /// </summary>
    private static string FavoriteKey(int place) => string.Create(CultureInfo.InvariantCulture,
        $"{(CNetData.s_Instance.AuctionType == 0 ? "" : "World")}AcutionFavorite_{CNetData.s_Instance.MyPlayerID}_{place}");
}
