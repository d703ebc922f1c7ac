using System.Globalization;

namespace Tiv;

/// <summary>Whether the account has to show again that a person plays it.</summary>
internal static partial class COption
{
    private const int AllDraws = 100_000;

    private static string CaptchaFailKey => string.Create(CultureInfo.InvariantCulture, $"Captcha_Fail_{CNetData.s_Instance.MyAccountID}");

    /// <summary>One while a question is open or was failed: leaving the game doesn't get around it.</summary>
    public static void SetCaptchaFail(int _state)
    {
        Preferences.Current.Set(CaptchaFailKey, _state);
    }

    public static bool GetCaptchaFail() => Preferences.Current.Get(CaptchaFailKey, 0) == 1;

    /// <summary>A passed one gives some rest; after that luck decides.</summary>
    public static bool GetCaptchaOpen_ServerTime()
    {
        DateTime passed = CNetData.s_Instance.m_DTCaptchaSuccessTime;
        bool rests = passed > GameTimer.ServerTimeToDateTime(0) && passed.AddMinutes(CGameTable.GameConfig.Captcha_Cooltime) > GameTimer.GetServerTimeToDateTime();
        return GetCaptchaFail() || (!rests && CGameTable.GameConfig.Captcha_Apply_Rate >= Luck.Any.Next(AllDraws));
    }
}
