using System.Collections;
using System.Security.Cryptography;

namespace Tiv;

/// <summary>Ways of proving who one is. Only a guest account works without the services of a phone.</summary>
internal static class Provider
{
    public enum Type : uint
    {
        NONE = 0, GOOGLE = 2, FACEBOOK = 3, APPLE = 4, GUEST = 9,
    }
}

/// <summary>Who plays here. The sign-in service turns the identity into a number that a game server accepts.</summary>
internal sealed class AuthManager : MonoSingleton<AuthManager>
{
    private const string RememberedProvider = "LoginProviderId";
    private const string GuestFile = "guest.dat";
    private const string User = "User";
    private const string Token = "Token";

    private bool _signining;

    public static string UserID { get; private set; } = "";
    public static string UserToken { get; private set; } = "";

    /// <summary>0 until the sign-in service has answered.</summary>
    public static int SessionPW { get; set; }

    public static bool IsLoggedIn => UserID.Length > 0;
    public static bool IsAnonymous => ProviderTypeLoggedIn == Provider.Type.GUEST;

    /// <summary>Remembered for the next start.</summary>
    public static Provider.Type ProviderTypeLoggedIn
    {
        get => (Provider.Type)Preferences.Current.Get(RememberedProvider, 0);
        private set
        {
            Preferences.Current.Set(RememberedProvider, (int)value);
            Preferences.Current.Save();
        }
    }

    /// <summary>Signs in and asks for the session number; the answer says whether there is one now.</summary>
    public void Signin(Provider.Type provider, Action<bool> finish)
    {
        if (!_signining)
        {
            _signining = true;
            StartRoutine(Run(provider, finish));
        }
    }

    public void Signout()
    {
        (UserID, UserToken, SessionPW) = ("", "", 0);
        ProviderTypeLoggedIn = Provider.Type.NONE;
    }

    private IEnumerator Run(Provider.Type provider, Action<bool> finish)
    {
        (UserID, UserToken) = ReadGuest();
        ProviderTypeLoggedIn = provider;
        CLoading.Circle = true;
        yield return WebServerLogin.OnLogin();
        CLoading.Circle = false;
        _signining = false;
        finish(SessionPW != 0);
    }

    /// <summary>A guest is known by a number that only this computer has; it is kept like a password.</summary>
    private static (string User, string Token) ReadGuest()
    {
        string path = PathHelper.CachPath(GuestFile);
        var file = new ConfigFile(bEncrypt: true);
        try
        {
            file.LoadFile(path);
        }
        catch (Exception error) when (error is IOException or FormatException or CryptographicException)
        {
            Logger.Warning($"The guest account can't be read, a new one begins: {error.Message}");
        }
        if (!file.IsValue(User))
        {
            file.SetValue(User, Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(14)));
            file.SetValue(Token, Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(32)));
            file.SaveFile(path);
        }
        return (file.GetValue(User), file.GetValue(Token));
    }
}
