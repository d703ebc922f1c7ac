using System.Text.Json;

namespace Tiv;

/// <summary>The favourite titles of each character. They are saved on this device.</summary>
internal sealed class TitleFavoriteManager(string key)
{
    private const string TITLE_FAVORITE_SAVE_KEY = "TITLE_FAVORITE_LIST";
    private const string SEASON_TITLE_FAVORITE_SAVE_KEY = "SEASON_TITLE_FAVORITE_LIST";
    private const int MAX_FAVORITE_COUNT = 10;

    private CFavoriteJson _known = new([]);

    public static TitleFavoriteManager Titles { get; } = new(TITLE_FAVORITE_SAVE_KEY);
    public static TitleFavoriteManager SeasonTitles { get; } = new(SEASON_TITLE_FAVORITE_SAVE_KEY);

    private sealed record CFavoriteJson(List<CFavoriteJsonUser> arrUser);
    private sealed record CFavoriteJsonUser(uint userUid, List<CFavoriteJsonChar> arrChar);
    private sealed record CFavoriteJsonChar(uint charUid, List<uint> arrTitleIdx);

    public bool IsMax => Mine is { Count: >= MAX_FAVORITE_COUNT };

    private List<uint>? Mine => _known.arrUser.Find(static user => user.userUid == CNetData.s_Instance.MyAccountID)
        ?.arrChar.Find(static character => character.charUid == CNetData.s_Instance.MyPlayerID)?.arrTitleIdx;

    /// <summary>True if the title is in either list of favourites.</summary>
    public static bool IsAnyFavorite(uint title) => Titles.IsFavorite(title) || SeasonTitles.IsFavorite(title);

    public bool IsFavorite(uint title) => Mine?.Contains(title) == true;

    /// <summary>Loads the favourites. If the saved text is damaged, there are none.</summary>
    public void Load()
    {
        _known = new CFavoriteJson([]);
        if (Preferences.Current.Get(key, "") is not { Length: > 0 } text)
        {
            return;
        }
        try
        {
            if (JsonSerializer.Deserialize<CFavoriteJson>(text) is { arrUser: not null } read && read.arrUser.TrueForAll(IsWhole))
            {
                _known = read;
            }
        }
        catch (JsonException)
        {
            // the next save replaces the damaged text
        }
    }

    private static bool IsWhole(CFavoriteJsonUser user) =>
        user is { arrChar: not null } && user.arrChar.TrueForAll(static character => character is { arrTitleIdx: not null });

    public void Save()
    {
        Preferences.Current.Set(key, JsonSerializer.Serialize(_known));
    }

    public void AddTitle(uint title)
    {
        if (IsMax)
        {
            return;
        }
        if (Mine == null)
        {
            CFavoriteJsonUser? user = _known.arrUser.Find(static user => user.userUid == CNetData.s_Instance.MyAccountID);
            if (user == null)
            {
                _known.arrUser.Add(user = new CFavoriteJsonUser(CNetData.s_Instance.MyAccountID, []));
            }
            user.arrChar.Add(new CFavoriteJsonChar(CNetData.s_Instance.MyPlayerID, []));
        }
        Mine!.Add(title);
    }

    public void RemoveTitle(uint title) => Mine?.RemoveAll(known => known == title);

    /// <summary>Removes the favourites of a deleted character. All accounts are searched, as the number of a character is unique.</summary>
    public void RemoveCharData(uint character)
    {
        Load();
        _known.arrUser.ForEach(user => user.arrChar.RemoveAll(known => known.charUid == character));
        Save();
    }
}

/// <summary>Sorts titles: the one that is worn, then favourites, then the others. Within these groups, titles that the player owns come first.</summary>
internal sealed class TitleComparer : IComparer<uint>
{
    public int Compare(uint x, uint y) => Key(x).CompareTo(Key(y));

    private static (bool, bool, TitleHelper.ETitleState, uint) Key(uint title) =>
        (!TitleHelper.HasTitle(title) || !TitleHelper.IsEquiped(title), !TitleFavoriteManager.IsAnyFavorite(title),
            TitleHelper.GetTitleState(title), title);
}
