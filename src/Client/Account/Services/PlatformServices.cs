namespace Tiv;

/// <summary>
/// The services of a phone: sign-in providers, analytics, attribution and push messages. This desktop version signs in guests, is
/// ready at once and sends nothing.
/// </summary>
[Lasts(Life.Program)]
internal class PlatformServices
{
    private const string LocalToken = "local";

    public static PlatformServices Current { get; set; } = new();

    /// <summary>Called with each new push token, on any thread.</summary>
    public Action<string>? TokenReceived { get; set; }

    /// <summary>Whether the services can work on this device.</summary>
    public virtual Task<bool> Check() => Task.FromResult(true);

    /// <summary>The ways to sign in that this device has.</summary>
    public virtual IReadOnlyList<Provider.Type> Providers =>
        [GuestAccount.Tied is var tied and not Provider.Type.NONE ? tied : Provider.Type.GUEST];

    /// <summary>The providers that a guest account can be linked to. A world on this computer needs none.</summary>
    public virtual IReadOnlyList<Provider.Type> Linkable =>
        ProjectSetting.IsDevServer() && !ProjectSetting.IsHere ? [Provider.Type.GOOGLE, Provider.Type.FACEBOOK] : [];

    /// <summary>Signs in, with the saved sign-in if it is still valid, otherwise by asking the player. Always ends, with a code for the result.</summary>
    public virtual Task<Identity> SignIn(Provider.Type provider) =>
        Task.FromResult(provider == Provider.Type.GUEST || (provider != Provider.Type.NONE && provider == GuestAccount.Tied)
            ? GuestAccount.Read()
            : new Identity(AuthErrorCode.InvalidProviderId));

    /// <summary>Links the signed-in guest account to an account of the provider.</summary>
    public virtual Task<Identity> Link(Provider.Type provider)
    {
        if (!Linkable.Contains(provider))
        {
            return Task.FromResult(new Identity(AuthErrorCode.InvalidProviderId));
        }
        CNotice.Log(CLocalization.Format("Text_LocalTestAccount", CUILoginPlatformObject.Name(provider)));
        return Task.FromResult(GuestAccount.Tie(provider));
    }

    public virtual void SignOut(Provider.Type provider) { }

    public virtual void CollectAnalytics() { }
    public virtual void SetAnalyticsUser(string id, string signUpMethod) { }
    public virtual void LogAnalytics(string name, params ReadOnlySpan<(string Name, string Value)> values) { }

    public virtual void StartAttribution(string developerKey, string package) { }
    public virtual void SetAttributionUser(string id) { }
    public virtual void LogAttribution(string name, params ReadOnlySpan<(string Name, string Value)> values) { }

    /// <summary>True fetches a push token now and whenever it changes.</summary>
    public virtual void RegisterForPush(bool automatic)
    {
        if (automatic)
        {
            TokenReceived?.Invoke(LocalToken);
        }
    }

    public virtual void AskForNotifications() { }
    public virtual void Subscribe(string topic, bool on) { }
}
