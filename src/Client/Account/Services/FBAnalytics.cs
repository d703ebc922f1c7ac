/*
 * Builds named analytics events with text values and hands them to PlatformServices.Current
 * through Send, which drops them unless the server is live. The values form layers: Push holds the
 * two consent flags, Account adds the user and sign-in provider, and Character adds the world, the
 * character's number and its class. An event picks the layer that is known at its stage, so
 * account events belong after sign-in and character events after a world has been chosen. Nothing
 * is stored here between events.
 */
using System.Globalization;

namespace Tiv;

/// <summary>Reports the players' progress to the analytics service. Only live servers report.</summary>
internal static class FBAnalytics
{
    private const string ServerId = "serverId";
    private const string CharacterId = "characterId";
    private const string CharacterClass = "characterClass";
    private const string CharacterLevel = "characterLevel";
    private const string QuestName = "questName";

    public static bool IsSend => ProjectSetting.IsLiveServer();

    /// <summary>
    /// Computed on each read, so an event carries the options as they are when it is sent, not as
    /// they were at sign-in.
    /// </summary>
    private static (string, string)[] Push =>
        [("agreePushDay", YesNo(COption.AlramPush)), ("agreePushNight", YesNo(COption.AlramPushNight))];
    private static (string, string)[] Account =>
        [.. Push, ("userId", AuthManager.UserID), ("loginPlatform", AuthManager.ProviderTypeLoggedIn.ToString())];

    public static void Initialize() => PlatformServices.Current.CollectAnalytics();
    public static void SetCustomerUserID(string id, Provider.Type provider) =>
        PlatformServices.Current.SetAnalyticsUser(id, provider.ToString());

    public static void EventAppOpen() => Send("app_open");
    public static void EventLogin() => Send("login");
    public static void EventAgreeService() => Send("agreeService", Push);
    public static void EventSignup() => Send("signUp", Account);
    public static void EventUserLogin() => Send("userLogin", Account);
    /// <summary>
    /// The world's name comes from the net handler, so it must be set there before this is called;
    /// the same holds for the events that use Character.
    /// </summary>
    public static void EventSelectServer() => Send("selectServer", [.. Account, (ServerId, CNetHandler.s_Instance.m_strWorldName)]);
    public static void EventCreateCharacter(uint playerUID, byte charClass) => Send("createCharacter", Character(playerUID, charClass));
    public static void EventStartGame(uint playerUID, byte charClass, byte level) =>
        Send("startGame", [.. Character(playerUID, charClass), (CharacterLevel, Text(level))]);
    public static void EventTutorialStart(string mapName) => Send("tutorialStart", ("map", mapName));
    public static void EventTutorialComplete() => Send("tutorialComplete");

    public static void EventLevelUp(int level)
    {
        Send("levelUp", (CharacterLevel, Text(level)));
        // Each tenth level gets an event of its own besides the general one: level 30 sends
        // levelUp with "30" and then levelUp_30, level 31 sends only levelUp.
        if (level % 10 == 0)
        {
            Send($"levelUp_{Text(level)}");
        }
    }

    public static void EventMainQuest(int category) => Send($"NUX_MainQuest_{Text(category)}");
    public static void EventQuestAccept(int mainCategory, int subCategory, string name) =>
        Send("questAccept", (QuestName, $"{mainCategory}_{subCategory}_{name}"));
    public static void EventQuestComplete(int mainCategory, int subCategory, string name) =>
        Send("questComplete", (QuestName, $"{mainCategory}_{subCategory}_{name}"));

    /// <summary>
    /// The invariant culture keeps the decimal point, as in "(12.50, 0.00, -3.25)". With a decimal
    /// comma, the numbers would run into the commas that separate them.
    /// </summary>
    public static void EventPlayerDead(string attacker, float x, float y, float z) =>
        Send("playerDead", ("attacker", attacker), ("location", string.Create(CultureInfo.InvariantCulture, $"({x:F2}, {y:F2}, {z:F2})")));

    public static void EventPurchase(string transactionId, decimal revenue, string productId, string productName, string productQuantity) =>
        Send("purchase", ("transaction_id", transactionId), ("transactionRevenue", revenue.ToString(CultureInfo.InvariantCulture)),
            ("productId", productId), ("productName", productName), ("productQuantity", productQuantity));

    /// <summary>
    /// The class is sent by the name of its EPlayerClass member; a byte without a member would be
    /// sent as its number.
    /// </summary>
    private static (string, string)[] Character(uint playerUID, byte charClass) =>
    [
        .. Account,
        (ServerId, CNetHandler.s_Instance.m_strWorldName),
        (CharacterId, Text(playerUID)),
        (CharacterClass, ((EPlayerClass)charClass).ToString()),
    ];

    private static string YesNo(bool yes) => yes ? "Y" : "N";
    private static string Text(long number) => number.ToString(CultureInfo.InvariantCulture);

    private static void Send(string name, params ReadOnlySpan<(string, string)> values)
    {
        if (IsSend)
        {
            PlatformServices.Current.LogAnalytics(name, values);
        }
    }
}
