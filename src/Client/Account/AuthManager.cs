using System.Collections;

namespace Tiv;

/// <summary>The player's account: signs in with a provider and gets the session number that game servers accept.</summary>
[Lasts(Life.Program)]
internal sealed class AuthManager : MonoSingleton<AuthManager>
{
    private const string RememberedProvider = "LoginProviderId";

    private const float m_fPendingDelayTime = 180;
    private const int LOGIN_TRY_COUNT = 3;

    private bool _signining;
    private int m_nLoginReTryCount = 1;

    public static string UserID { get; private set; } = "";
    public static string UserToken { get; private set; } = "";

    /// <summary>0 until the sign-in service has answered.</summary>
    public static int SessionPW { get; set; }

    public static bool IsLoggedIn => UserID.Length > 0;
    public static bool IsAnonymous => ProviderTypeLoggedIn == Provider.Type.GUEST;

    /// <summary>True for guests of an outside server: only the number saved on this computer leads to their characters.</summary>
    public static bool IsAtRisk => IsAnonymous && !ProjectSetting.IsHere;

    /// <summary>The provider of the last sign-in, saved for the next start; NONE when signed out.</summary>
    public static Provider.Type ProviderTypeLoggedIn
    {
        get => (Provider.Type)Preferences.Current.Get(RememberedProvider, 0);
        private set
        {
            Preferences.Current.Set(RememberedProvider, (int)value);
        }
    }

    /// <summary>Signs in with the provider of the last time.</summary>
    public void AutoSignin(Action<AuthErrorCode> finish)
    {
        if (ProviderTypeLoggedIn == Provider.Type.NONE)
        {
            finish(AuthErrorCode.InvalidProviderId);
            return;
        }
        Signin(ProviderTypeLoggedIn, finish);
    }

    /// <summary>Signs in with a provider and asks for the session number. Does nothing while another sign-in is under way.</summary>
    public void Signin(Provider.Type provider, Action<AuthErrorCode> finish)
    {
        if (!_signining)
        {
            _signining = true;
            StartRoutine(Run(provider, PlatformServices.Current.SignIn(provider), finish));
        }
    }

    /// <summary>Links the guest account to a provider's account, so that it can be used on other devices.</summary>
    public void LinkAuth(Provider.Type provider, Action<AuthErrorCode> finish)
    {
        if (!IsLoggedIn || !IsAnonymous)
        {
            finish(AuthErrorCode.Failure);
        }
        else if (!_signining)
        {
            _signining = true;
            StartRoutine(Link(provider, finish));
        }
    }

    public void Signout()
    {
        PlatformServices.Current.SignOut(ProviderTypeLoggedIn);
        UserID = "";
        UserToken = "";
        SessionPW = 0;
        ProviderTypeLoggedIn = Provider.Type.NONE;
    }

    private IEnumerator Run(Provider.Type provider, Task<Identity> proof, Action<AuthErrorCode> finish)
    {
        IDisposable busy = CLoading.Busy(2 * m_fPendingDelayTime); // time limit in case no answer comes
        double end = Clock.RealNow + m_fPendingDelayTime;
        yield return Wait.Until(() => proof.IsCompleted || Clock.RealNow > end);
        if (!proof.IsCompleted)
        {
            CheckLoginPending();
        }
        Identity identity = Result(proof);
        if (identity.Code == AuthErrorCode.None)
        {
            Take(provider, identity);
            yield return WebServerLogin.OnLogin();
        }
        else
        {
            Signout();
        }
        busy.Dispose();
        _signining = false;
        finish(identity.Code);
    }

    private IEnumerator Link(Provider.Type provider, Action<AuthErrorCode> finish)
    {
        Task<Identity> proof = PlatformServices.Current.Link(provider);
        IDisposable busy = CLoading.Busy(m_fPendingDelayTime);
        yield return Wait.For(proof);
        Identity identity = Result(proof);
        if (identity.Code == AuthErrorCode.None)
        {
            Take(provider, identity);
        }
        busy.Dispose();
        _signining = false;
        finish(identity.Code);
    }

    /// <summary>Called when the provider's own window hasn't answered. After several tries the game offers only to quit.</summary>
    private void CheckLoginPending()
    {
        if (m_nLoginReTryCount++ < LOGIN_TRY_COUNT)
        {
            CMessageBox.Show(CLocalization.GetValue("Text_Login_Auth_Error"), CMessageBox.EButtonType.OK);
        }
        else
        {
            CMessageBox.Show(CLocalization.GetValue("msg_firebase_token_error"),
                CMessageBox.EButtonType.OK, static _ => GameState.ApplicationQuit());
        }
    }

    private static Identity Result(Task<Identity> proof) =>
        !proof.IsCompleted || proof.IsCanceled ? new Identity(AuthErrorCode.Cancelled)
        : proof.IsFaulted ? new Identity(AuthErrorCode.Failure)
        : proof.Result;

    private static void Take(Provider.Type provider, Identity identity)
    {
        UserID = identity.UserID;
        UserToken = identity.Token;
        ProviderTypeLoggedIn = provider;
        if (ProjectSetting.IsLiveServer())
        {
            FBAnalytics.SetCustomerUserID(identity.UserID, provider);
            AppsFlyerManager.SetCustomerUserID(identity.UserID);
        }
        FBAnalytics.EventLogin();
    }
}
