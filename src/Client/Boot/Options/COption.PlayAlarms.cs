namespace Tiv;

/// <summary>Alarm sounds that call the player back. Each sounds once, and again only if its cause has ended and come back, with a pause in between.</summary>
internal static partial class COption
{
    /// <summary>Percentage points that health must rise above the alarm's limit before it can sound again: in a fight it goes up and down all the time.</summary>
    private const int Recovered = 10;
    private const double AlarmRest = 30;

    /// <summary>Seconds without alarms after arriving on a map.</summary>
    private const double Arrival = 3;

    /// <param name="_nCount">The number of potions left that are used automatically.</param>
    public static void PlayAlramHealthRecoveryNum(int _nCount) =>
        Alarm(CUISoundManager.ESoundType.AlramPotionNum, _nCount <= AlramHealthRecoveryNum, AlramHealthRecoverySound);

    public static void PlayAlramBelowOptionHealth(float percent) =>
        Alarm(CUISoundManager.ESoundType.AlramStamina, percent <= AlramHealthSettingNum,
            AlramHealthSettingSound, percent <= AlramHealthSettingNum + Recovered);

    /// <param name="_nCount">The number of items in the bag.</param>
    public static void PlayAlramCheckInventoryCount(int _nCount)
    {
        int room = CNetData.s_Instance.InventoryMaxCount;
        Alarm(CUISoundManager.ESoundType.AlramInventoryNum, room > 0 && _nCount * 100 / room >= AlramInventoryNum, AlramInventorySound);
    }

    public static void PlayAlramAutoBattleAttackToMeOtherUser()
    {
        if (AlramAutoAttackTimeOtherToMeHitSound)
        {
            PlayChosenAttackSound();
        }
    }

    public static void PlayChosenAttackSound() => CUISoundManager.Play(AlramAutoAttackTimeOtherToMeHitSelectSound switch
    {
        EAlramAutoAttackTimeOtherToMeHitSelectSound.AlramPk => CUISoundManager.ESoundType.AlramPk,
        EAlramAutoAttackTimeOtherToMeHitSelectSound.AlramPk_2 => CUISoundManager.ESoundType.AlramPk_2,
        EAlramAutoAttackTimeOtherToMeHitSelectSound.AlramPk_3 => CUISoundManager.ESoundType.AlramPk_3,
        _ => CUISoundManager.ESoundType.AlramPk_4,
    }, alarm: true);

    /// <param name="stands">True if the alarm isn't ready to sound again, though its cause has ended.</param>
    private static void Alarm(CUISoundManager.ESoundType sound, bool cause, bool wanted, bool stands = false)
    {
        Dictionary<CUISoundManager.ESoundType, double> heard = CNetData.s_Instance.HeardAlarms;
        if (!cause && !stands && heard.TryGetValue(sound, out double at) && Clock.RealNow - at > AlarmRest)
        {
            heard.Remove(sound);
        }
        else if (cause && wanted && !CLoading.Background
            && !(CSceneLoadManager.HasInstance && Clock.RealNow - CSceneLoadManager.s_Instance.ShownAt < Arrival)
            && heard.TryAdd(sound, Clock.RealNow))
        {
            CUISoundManager.Play(sound, alarm: true);
        }
    }
}
