/*
 * Holds the player's choices for alarms and push messages and passes some of them on. The sound
 * alarms are settings that the PlayAlram methods of this class read each time they check for a
 * cause. SetPushAlarm is the call to make after a push choice has changed: it informs the game
 * server through TellServer when the player is on a map, and the push service in every case.
 */
namespace Tiv;

internal static partial class COption
{
    public enum EAlramPartyUserGetItem { All, Magic, Rare }
    public enum EAlramAutoAttackTimeOtherToMeHitSelectSound { AlramPk, AlramPk_2, AlramPk_3, AlramPk_4 }

    [Option] public static bool AlramHealthRecoverySound { get; set; } = true;
    /// <summary>
    /// A number of potions, not a percentage: the alarm is due when this many or fewer are left.
    /// </summary>
    [Option] public static int AlramHealthRecoveryNum { get; set; } = 50;
    [Option] public static bool AlramHealthSettingSound { get; set; } = true;
    /// <summary>
    /// A percentage of health. The alarm is due at or below it.
    /// </summary>
    [Option] public static int AlramHealthSettingNum { get; set; } = 50;
    [Option] public static bool AlramInventorySound { get; set; } = true;
    /// <summary>
    /// The percentage of the bag that is filled. With 50 and room for 200 items, the alarm is due
    /// from 100 items on.
    /// </summary>
    [Option] public static int AlramInventoryNum { get; set; } = 50;
    [Option] public static bool AlramAutoAttackTimeOtherToMeHitSound { get; set; } = true;
    [Option] public static EAlramAutoAttackTimeOtherToMeHitSelectSound AlramAutoAttackTimeOtherToMeHitSelectSound { get; set; } =
        EAlramAutoAttackTimeOtherToMeHitSelectSound.AlramPk;
    [Option] public static bool AlramPush { get; set; } = true;
    [Option] public static bool AlramNotice { get; set; } = true;
    [Option] public static bool AlramGameInfo { get; set; } = true;
    [Option] public static bool AlramAdvertisement { get; set; } = true;
    [Option] public static bool AlramPushNight { get; set; } = true;
    [Option] public static bool AlramFriendConnect { get; set; } = true;
    [Option] public static bool AlramGuildUserConnect { get; set; } = true;
    [Option] public static EAlramPartyUserGetItem AlramPartyUserGetItem { get; set; } = EAlramPartyUserGetItem.All;
    [Option("WeaponSoulEffectShow")] public static bool AlramWeaponSoulEffectOn { get; set; }
    [Option("AlramItemGlobalMessageCharacterShow")] public static bool AlramItemGlobalMessageCharacterHide { get; set; }
    [Option] public static bool AlramHideCollectionPopup { get; set; }

    /// <summary>Sends the player's choices for push messages to the game server and the push service.</summary>
    public static void SetPushAlarm()
    {
        // HasInstance is tested before each use of the object it guards, so this can also be
        // called before login or between maps. The choice then only reaches the push service.
        if (CNetHandler.HasInstance && CNetHandler.s_Instance.IsLogin && CMapManager.HasInstance && CMapManager.IsMapStart)
        {
            TellServer();
        }
        FBMessaging.SetAlram();
    }

    /// <summary>
    /// Doesn't test for a connection itself, so CNetHandler must have an instance. The request
    /// carries all four values together, and their order has to match its parameters.
    /// </summary>
    public static void TellServer() =>
        CNetHandler.s_Instance.cs_user_set_game_option_req(AlramPush, AlramPushNight,
            AlramItemGlobalMessageCharacterHide, AlramWeaponSoulEffectOn);
}
