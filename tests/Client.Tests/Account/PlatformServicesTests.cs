/*
 * Checks what the helpers for analytics, attribution and messaging pass on to the platform, and
 * also how log lines are built and purchases are read. The constructor makes a Recorder the
 * current PlatformServices, which turns the helpers' calls into text lines that the tests compare
 * in order. Dispose puts plain services back, because Current is static.
 */
namespace Tiv;

public sealed class PlatformServicesTests : IDisposable
{
    private readonly Recorder _services = new();

    public PlatformServicesTests() => PlatformServices.Current = _services;

    public void Dispose() => PlatformServices.Current = new();

    [Fact]
    public void LogLinesNameTheirPlace()
    {
        // The path is cut after _Scripts. With an empty tag and file, as in the error below, the
        // line number and the method are left out too.
        Assert.Equal("<color=#ffcc00>Low</color> <color=#ffffff>#Net</color>[at Net\\Line.cs:7-Send()]",
            Logger.Message(Logger.Type.Warning, "Low", LogTag.Net, @"C:\Assets\_Scripts\Net\Line.cs", 7, "Send"));
        Assert.Equal("<color=#ff0000><b>Lost</b></color>", Logger.Message(Logger.Type.Error, "Lost", "", "", 7, "Send"));
    }

    [Fact]
    public void OnlyLiveServersCount()
    {
        FBAnalytics.EventLevelUp(30);
        Assert.Empty(_services.Lines);
        Live();
        FBAnalytics.EventLevelUp(29);
        FBAnalytics.EventLevelUp(30);
        FBAnalytics.EventPlayerDead("M_Eel", 1, -2.345f, 1000);
        FBAnalytics.EventQuestAccept(1, 2, "Oars");
        // Level 29 gives one line, but level 30 gives the common event and one of its own. The
        // level sent before Live is missing, so it wasn't kept for later either.
        Assert.Equal(["levelUp characterLevel=29", "levelUp characterLevel=30", "levelUp_30",
            "playerDead attacker=M_Eel location=(1.00, -2.35, 1000.00)", "questAccept questName=1_2_Oars"], _services.Lines);
    }

    [Fact]
    public void AttributionWaitsForACharacter()
    {
        Live();
        AppsFlyerManager.EventSignup();
        Assert.Empty(_services.Lines);
        AppsFlyerManager.Initialize();
        AppsFlyerManager.EventSignup();
        AppsFlyerManager.EventLevelup(20);
        // A single line means that the signup before Initialize isn't sent later and that level 20
        // adds nothing. The account's number is left open.
        Assert.StartsWith("af_complete_registration af_registration_method=NewUser AccountID=", Assert.Single(_services.Lines));
    }

    [Fact]
    public void TopicsFollowTheSwitchForAll()
    {
        FBMessaging.SetEnable(true);
        FBMessaging.Subscribe(FBMessaging.TOPIC_NOTICE, true);
        Assert.Equal("local", FBMessaging.Token);
        FBMessaging.SetEnable(false);
        FBMessaging.Subscribe(FBMessaging.TOPIC_NOTICE, true);
        Assert.Equal("", FBMessaging.Token);
        // The last Subscribe asks for true, yet the topic ends with False, because the switch for
        // all is off.
        Assert.Equal(["notice True", "notice False"], _services.Lines);
    }

    [Fact]
    public void APurchaseIsReadWithWhatItHas()
    {
        JsonData purchase = JsonData.FromJson("""{ "orderId": "A1", "purchaseState": 2 }""");
        // Fields that the JSON lacks become 0 and an empty text, not null.
        Assert.Equal(("A1", 2, 0L, ""), (purchase.orderId, purchase.purchaseState, purchase.purchaseTime, purchase.productId));
    }

    private static void Live()
    {
        // Starts from the current settings and changes just the server, so the other values stay.
        ProjectSettingData data = ProjectSetting.SettingData;
        data.Server = ProjectSetting.EServer.KrLive;
        ProjectSetting.ServerSetting(data);
    }

    private sealed class Recorder : PlatformServices
    {
        public List<string> Lines { get; } = [];

        public override void LogAnalytics(string name, params ReadOnlySpan<(string Name, string Value)> values) => Write(name, values);
        public override void LogAttribution(string name, params ReadOnlySpan<(string Name, string Value)> values) => Write(name, values);
        public override void Subscribe(string topic, bool on) => Lines.Add($"{topic} {on}");

        /// <summary>
        /// Both kinds of events end here in one list, so a line doesn't tell which of the two
        /// methods was called. A span can't be stored in the list, so its values are joined to the
        /// name at once.
        /// </summary>
        private void Write(string name, ReadOnlySpan<(string Name, string Value)> values)
        {
            foreach ((string key, string value) in values)
            {
                name += $" {key}={value}";
            }
            Lines.Add(name);
        }
    }
}
