namespace Tiv;

/// <summary>
/// What a phone brings along beside the game: reports, attribution and push messages. A desktop has none of it; here
/// everything is ready at once and nothing leaves the computer.
/// </summary>
internal class PlatformServices
{
    private const string LocalToken = "local";

    public static PlatformServices Current { get; set; } = new();

    /// <summary>May arrive on any thread.</summary>
    public Action<string>? TokenReceived { get; set; }

    /// <summary>Whether the services can work on this device.</summary>
    public virtual Task<bool> Check() => Task.FromResult(true);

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
