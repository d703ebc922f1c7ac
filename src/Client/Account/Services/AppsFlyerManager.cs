/*
 * Turns moments of play into named attribution events for PlatformServices.Current. Account events
 * go straight to Send; events inside the world first go through SendForCharacter, which adds the
 * account, the character's number and the time. Send drops an event unless the instance exists and
 * the server is live, so Initialize has to run before anything is reported. OnStart starts
 * attribution with the operator's key.
 */
using System.Globalization;

namespace Tiv;

/// <summary>Tells the attribution service how players progress, so that the operator sees which advertisement brought them. Only live servers report.</summary>
internal sealed class AppsFlyerManager : MonoSingleton<AppsFlyerManager>
{
    private const int Milestone = 20;

    public static bool IsSend => HasInstance && ProjectSetting.IsLiveServer();

    private static (string, string) AccountID => ("AccountID", AuthManager.UserID);
    /// <summary>
    /// Read anew for each event. The invariant culture fixes the order month, day, year, whatever
    /// the device's language.
    /// </summary>
    private static (string, string) Time => ("time", GameTimer.Device.GetLocalNow().DateTime.ToString(CultureInfo.InvariantCulture));

    public static void Initialize() => CreateInstance("AppsFlyerManager");
    public static void SetCustomerUserID(string userID) => PlatformServices.Current.SetAttributionUser(userID);

    public static void EventSignup() => Send("af_complete_registration", ("af_registration_method", "NewUser"), AccountID, Time);
    public static void EventLogin() => Send("af_login", ("af_UserLogin", "Login"), AccountID, Time);
    public static void EventCreateCharacter() => Send("af_CreateCharacter", ("af_Create", "new character"), AccountID, Time);

    public static void EventLevelup(int level)
    {
        SendForCharacter("af_level_achieved", ("af_level", Text(level)));
        // Tests for the exact level: a step from 19 to 20 sends af_level_achieved and af_20Level,
        // while a jump from 19 to 21 sends only the first, with 21.
        if (level == Milestone)
        {
            EventLevelup20();
        }
    }

    public static void EventLevelup20() => SendForCharacter("af_20Level");
    public static void EventShopEnter() => SendForCharacter("af_enter_shop");
    /// <summary>
    /// Main 3 and sub 2 are sent as the single value "3_2".
    /// </summary>
    public static void EventQuest(int main, int sub) => SendForCharacter("af_tutorial_completion", ("af_Quest", $"{main}_{sub}"));
    public static void EventPurchase(string contentID, int revenue) =>
        SendForCharacter("af_purchase", ("af_currency", "KRW"), ("af_content_id", contentID), ("af_revenue", Text(revenue)));

    protected override void OnStart() => PlatformServices.Current.StartAttribution(SystemKey.AFDevKey, ProjectSetting.PackageName);

    private static string Text(long number) => number.ToString(CultureInfo.InvariantCulture);

    /// <summary>Sends an event with the character's number; does nothing before a character has entered the world.</summary>
    private static void SendForCharacter(string name, params ReadOnlySpan<(string, string)> values)
    {
        if (CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.EnterPlayer?.PlayerData is { } player)
        {
            Send(name, [.. values, AccountID, ("CharacterID", Text(player.m_nOID)), Time]);
        }
    }

    private static void Send(string name, params ReadOnlySpan<(string, string)> values)
    {
        if (IsSend)
        {
            PlatformServices.Current.LogAttribution(name, values);
        }
    }
}
