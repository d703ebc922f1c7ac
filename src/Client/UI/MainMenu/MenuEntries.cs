namespace Tiv;

/// <summary>The buttons of the main menu and the windows they open. Each window names its button in its <see cref="WindowAttribute"/>.</summary>
internal static class MenuEntries
{
    private const string NotHere = "Text_CantNotUseTeleportItem";
    private const int ScheduleLevel = 60;

    /// <summary>Level at which red dots and announcements begin. Before that, the first quests bring enough that is new.</summary>
    private const int FirstCalls = 6;

    /// <summary>Number of coming levels for which the menu lists new features.</summary>
    private const int NextLevels = 6;

    /// <summary>Levels at which the store's tabs appear.</summary>
    private static readonly Dictionary<EStoreCategory, int> s_firstGoods = new()
    {
        [EStoreCategory.StepUp] = 11, [EStoreCategory.LimitedGacha] = 13, [EStoreCategory.SeasonStore] = 14, [EStoreCategory.Mileage] = 15,
        [EStoreCategory.ClassChange] = 20, [EStoreCategory.ExpMove] = 22, [EStoreCategory.WorldMove] = 24,
    };

    private static readonly Dictionary<string, WindowAttribute> s_byButton = WindowTable.All
        .Where(static window => window.Button.Length > 0)
        .ToDictionary(static window => window.Button);

    private static int LevelForPlans => CGameTable.GameConfig.Schedule_Open_Level is >= 1 and var set ? set : ScheduleLevel;

    /// <summary>Whether the player has something for this window before its level. That is possible for emblems, which can also come from an envelope.</summary>
    private static bool CameEarly(UI_UID window) => window == UI_UID.EmblemWindow && CNetData.s_Instance.m_DicEmblemData.Count > 0;

    public static IEnumerable<WindowAttribute> Windows => s_byButton.Values;

    /// <summary>The window that a button opens; null if it opens none.</summary>
    public static WindowAttribute? Find(string button) => s_byButton.GetValueOrDefault(button);

    /// <summary>Whether the server has switched on the window's feature.</summary>
    public static bool IsOn(WindowAttribute window) => window.Content is [] || ProjectSetting.IsOnContentDefine(window.Content[0]);

    /// <summary>Whether the present map forbids the button.</summary>
    public static bool IsForbidden(string button)
    {
        Places here = CMapManager.Rules.Menu;
        return Find(button) is { } window
            ? (window.NotIn & here) != 0
                || (window.Uid == UI_UID.CrossWorldDungeon && here == Places.None && CGameTable.GameConfig.UI_Hide_CrossWorld != 1)
            : button == CUIMainMenu.Restart && here == Places.Tower;
    }

    /// <summary>Whether the button is off: the map forbids it, or it belongs to events and none is running.</summary>
    public static bool IsOff(string button) => IsForbidden(button) || (button == "Btn_Event" && !EventUIUtility.EventIconCheck());

    /// <summary>The player is still at the first levels. There are no red dots, announcements and requests yet, because they would be about unknown things.</summary>
    public static bool IsBeginning => CNetData.s_Instance.GetMyPlayerLevel() is > 0 and < FirstCalls;

    /// <summary>Level at which the window becomes useful to the player; 0 if it already is.</summary>
    public static int LaterLevel(UI_UID window) =>
        FirstLevel(window) is var level && CNetData.s_Instance.GetMyPlayerLevel() < level && !CameEarly(window) ? level : 0;

    public static bool HasCome(UI_UID window) => LaterLevel(window) == 0;

    public static bool IsForLater(EStoreCategory goods) => goods == EStoreCategory.EmblemGacha ? LaterLevel(UI_UID.EmblemWindow) > 0
        : CNetData.s_Instance.GetMyPlayerLevel() < s_firstGoods.GetValueOrDefault(goods);

    /// <summary>Names of all windows that have opened between two levels.</summary>
    public static string[] Opened(int from, int to) =>
        [.. Windows
            .Where(window => IsOn(window) && !CameEarly(window.Uid) && FirstLevel(window.Uid) is var level && from < level && level <= to)
            .Select(static window => CLocalization.GetValue(window.Button))];

    /// <summary>The windows that will open at the next levels, the nearest first.</summary>
    /// <param name="shown">Buttons that are already visible.</param>
    public static IEnumerable<(int Level, string Names)> Ahead(IReadOnlySet<string> shown) =>
        Windows.Where(window => IsOn(window) && !shown.Contains(window.Button) && LaterLevel(window.Uid) is > 0 and < int.MaxValue)
        .GroupBy(static window => FirstLevel(window.Uid), static window => CLocalization.GetValue(window.Button))
        .OrderBy(static group => group.Key).Take(NextLevels).Select(static group => (group.Key, string.Join(", ", group)));

    public static int FirstLevel(UI_UID window) => window switch
    {
        UI_UID.HuntScheduleWindow => LevelForPlans,
        UI_UID.StyleDungeon => Math.Max(Level(window), CGameUtility.FirstLevelFor(EMapType.MT_STYLE_DUNGEON)),
        UI_UID.Auction => CGameTable.AuctionData.OpenLevel,
        UI_UID.BattlefieldWindow => CUIBattlefield.FirstLevel,
        UI_UID.BJMessagePopup when !BJSupportHelper.IsOffered => int.MaxValue,
        UI_UID.ConditionalShopPopup => int.MaxValue, // its button only appears with an offer
        _ => Level(window),
    };

    private static int Level(UI_UID window) => WindowTable.Find(window)?.Level ?? 0;

    /// <summary>The reason why the window can't be opened here and now; null if it can.</summary>
    public static string? Refusal(UI_UID window)
    {
        CMapManager? map = CMapManager.HasInstance ? CMapManager.s_Instance : null;
        return window switch
        {
            UI_UID.StyleDungeon when CNetData.m_nHuntScheduleStep >= 0 => CLocalization.GetValue("server_error_487"),
            UI_UID.StyleDungeon when map?.IsNotBossDungeonWindow == true => CLocalization.GetValue(NotHere),
            UI_UID.Dungeon when map?.IsNotDungeonWindow == true => CLocalization.GetValue(NotHere),
            UI_UID.Map when map?.IsNotWorldMap == true => CLocalization.GetValue(NotHere),
            UI_UID.HuntScheduleWindow when LaterLevel(window) > 0 => CLocalization.Format("msg_err_open_schedule", LevelForPlans),
            _ => null,
        };
    }
}
