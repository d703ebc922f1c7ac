namespace Tiv;

/// <summary>Starts analytics and push messages as soon as the device is ready for them.</summary>
[Lasts(Life.Program)]
internal static class FirebaseManager
{
    public static bool Initialized { get; private set; }

    /// <param name="callback">Gets whether the services work; may be called on any thread.</param>
    public static async void Initialize(Action<bool> callback)
    {
        bool ready = false;
        try
        {
            ready = await PlatformServices.Current.Check().ConfigureAwait(false);
            if (ready)
            {
                FBMessaging.Initialize();
                FBAnalytics.Initialize();
                FBAnalytics.EventAppOpen();
            }
        }
        catch (Exception error)
        {
            Logger.Warning($"The services beside the game don't work here: {error.Message}", LogTag.Firebase);
            ready = false;
        }
        Initialized = ready;
        callback(ready);
    }
}
