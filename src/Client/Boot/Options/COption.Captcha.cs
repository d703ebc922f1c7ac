using System.Globalization;

namespace Tiv;

/// <summary>When the player has to solve a captcha.</summary>
internal static partial class COption
{
    private const int AllDraws = 100_000;

    private static string CaptchaFailKey => string.Create(CultureInfo.InvariantCulture, $"Captcha_Fail_{CNetData.s_Instance.MyAccountID}");

    /// <summary>1 while a captcha is open or was failed. It is saved, so that leaving the game doesn't avoid it.</summary>
    public static void SetCaptchaFail(int _state)
    {
        Preferences.Current.Set(CaptchaFailKey, _state);
    }

    public static bool GetCaptchaFail() => Preferences.Current.Get(CaptchaFailKey, 0) == 1;

    /// <summary>Whether to show a captcha now. After a solved one there is a pause; then it is decided at random.</summary>
    public static bool GetCaptchaOpen_ServerTime()
    {
        DateTime passed = CNetData.s_Instance.m_DTCaptchaSuccessTime;
        bool rests = passed > GameTimer.ServerTimeToDateTime(0)
            && passed.AddMinutes(CGameTable.GameConfig.Captcha_Cooltime) > GameTimer.GetServerTimeToDateTime();
        return GetCaptchaFail() || (!rests && CGameTable.GameConfig.Captcha_Apply_Rate >= Luck.Any.Next(AllDraws));
    }
}
