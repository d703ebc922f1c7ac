namespace Tiv;

/// <summary>Push messages, switched on and off by the options. With the token the game's servers can reach this device.</summary>
[Lasts(Life.Program)]
internal static class FBMessaging
{
    public const string TOPIC_NOTICE = "notice";
    public const string TOPIC_GAMEINFO = "gameinfo";
    public const string TOPIC_ADVERTISEMENT = "advertisement";
    public const string TOPIC_NIGHT_TIME = "nighttime";

    private static volatile string s_token = "";

    public static bool IsEnabled { get; private set; }

    /// <summary>Empty until the push service has sent a token.</summary>
    public static string Token => s_token;

    /// <summary>Registers without fetching a token: whether the player wants push messages is known only after the options are read.</summary>
    public static void Initialize() => PlatformServices.Current.RegisterForPush(automatic: false);

    public static void SetEnable(bool enabled)
    {
        IsEnabled = enabled;
        s_token = "";
        PlatformServices services = PlatformServices.Current;
        services.TokenReceived = enabled ? OnTokenReceived : null;
        if (enabled)
        {
            Try(() =>
            {
                services.RegisterForPush(automatic: true);
                services.AskForNotifications();
            });
        }
    }

    /// <summary>Subscribes to a topic or leaves it. While push messages are off, no topic is subscribed.</summary>
    public static void Subscribe(string topic, bool enabled) => Try(() => PlatformServices.Current.Subscribe(topic, enabled && IsEnabled));

    public static void SetAlram()
    {
        SetEnable(COption.AlramPush);
        Subscribe(TOPIC_NOTICE, COption.AlramNotice);
        Subscribe(TOPIC_GAMEINFO, COption.AlramGameInfo);
        Subscribe(TOPIC_ADVERTISEMENT, COption.AlramAdvertisement);
        Subscribe(TOPIC_NIGHT_TIME, COption.AlramPushNight);
    }

    public static void Shutdown() => PlatformServices.Current.TokenReceived = null;

    private static void OnTokenReceived(string token)
    {
        if (token.Length > 0)
        {
            s_token = token;
        }
    }

    /// <summary>Logs a failure of the push service; the game goes on without it.</summary>
    private static void Try(Action work)
    {
        try
        {
            work();
        }
        catch (Exception error)
        {
            Logger.Warning($"Push messages: {error.Message}", LogTag.Firebase);
        }
    }
}
