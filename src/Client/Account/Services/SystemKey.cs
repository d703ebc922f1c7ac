/*
 * Passes each read on to ProjectSetting.SettingData and keeps no copy, so a key is as current as
 * the settings at that moment; AppsFlyerManager takes AFDevKey from here when it starts
 * attribution.
 */
namespace Tiv;

/// <summary>The operator's keys for outside services, from the installation's settings.</summary>
internal static class SystemKey
{
    public static string FirebaseAppID => ProjectSetting.SettingData.FirebaseAppID;
    public static string FirebaseWebClientID => ProjectSetting.SettingData.FirebaseWebClientID;
    public static string FacebookDisplayName => ProjectSetting.SettingData.FacebookDisplayName;
    public static string FacebookAppID => ProjectSetting.SettingData.FacebookAppID;
    public static string FacebookClientToken => ProjectSetting.SettingData.FacebookClientToken;
    public static string AFDevKey => ProjectSetting.SettingData.AFDevKey;
}
