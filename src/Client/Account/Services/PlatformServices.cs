namespace Tiv;

/// <summary>
/// What a phone brings along beside the game: accounts, reports, attribution and push messages. A desktop has none of
/// it: here a guest plays, everything is ready at once and nothing leaves the computer.
/// </summary>
[Lasts(Life.Program)]
internal class PlatformServices
{
    private const string LocalToken = "local";

    public static PlatformServices Current { get; set; } = new();

    /// <summary>May arrive on any thread.</summary>
    public Action<string>? TokenReceived { get; set; }

    /// <summary>Whether the services can work on this device.</summary>
    public virtual Task<bool> Check() => Task.FromResult(true);

    /// <summary>The ways to sign in that this device has.</summary>
    public virtual IReadOnlyList<Provider.Type> Providers => [GuestAccount.Tied is var tied and not Provider.Type.NONE ? tied : Provider.Type.GUEST];

    /// <summary>What a guest can tie his account to.</summary>
    public virtual IReadOnlyList<Provider.Type> Linkable => ProjectSetting.IsDevServer() ? [Provider.Type.GOOGLE, Provider.Type.FACEBOOK] : [];

    /// <summary>Reuses a valid sign-in, else lets the provider ask the player. Always ends, with a code that says how.</summary>
    public virtual Task<Identity> SignIn(Provider.Type provider) =>
        Task.FromResult(provider == Provider.Type.GUEST || (provider != Provider.Type.NONE && provider == GuestAccount.Tied) ? GuestAccount.Read() : new Identity(AuthErrorCode.InvalidProviderId));

    /// <summary>The guest who is signed in gets an account of the provider.</summary>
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

    /// <summary>Fetches a token by itself, now and whenever it changes.</summary>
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
