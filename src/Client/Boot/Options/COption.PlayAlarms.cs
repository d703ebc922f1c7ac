namespace Tiv;

/// <summary>Sounds that call the player back. Each is heard once, and again only after its cause had gone.</summary>
internal static partial class COption
{
    /// <param name="_nCount">All potions that are drunk automatically.</param>
    public static void PlayAlramHealthRecoveryNum(int _nCount) =>
        Alarm(CUISoundManager.ESoundType.AlramPotionNum, _nCount <= AlramHealthRecoveryNum, AlramHealthRecoverySound);

    public static void PlayAlramBelowOptionHealth(float percent) =>
        Alarm(CUISoundManager.ESoundType.AlramStamina, percent <= AlramHealthSettingNum, AlramHealthSettingSound);

    /// <param name="_nCount">Items in the bag.</param>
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

    private static void Alarm(CUISoundManager.ESoundType sound, bool cause, bool wanted)
    {
        HashSet<CUISoundManager.ESoundType> heard = CNetData.s_Instance.HeardAlarms;
        if (!cause)
        {
            heard.Remove(sound);
        }
        else if (wanted && heard.Add(sound))
        {
            CUISoundManager.Play(sound, alarm: true);
        }
    }
}
