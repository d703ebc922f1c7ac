namespace Tiv;

/// <summary>Starts the outside services, once.</summary>
[Lasts(Life.Program)]
internal sealed class SystemManager : MonoSingleton<SystemManager>
{
    public static bool Initialized { get; private set; }

    /// <param name="fbCallback">Gets whether the services work; may be called on any thread.</param>
    public static void Initialize(Action<bool> fbCallback)
    {
        if (Initialized)
        {
            fbCallback(true);
            return;
        }
        FirebaseManager.Initialize(fbCallback);
        AppsFlyerManager.Initialize();
        Initialized = true;
    }

    public static void Shutdown() => FBMessaging.Shutdown();

    protected override void OnDestroyed()
    {
        Shutdown();
        Initialized = false;
        base.OnDestroyed();
    }
}
