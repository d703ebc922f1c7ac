namespace Tiv;

/// <summary>
/// The client's copy of everything the servers have announced. The methods that read answers update it; windows watch it and don't
/// keep copies of their own.
/// </summary>
internal sealed partial class CNetData : Component
{
    public static CNetData s_Instance => CNetHandler.s_Instance.NetData;
    public static bool HasInstance => CNetHandler.HasInstance;

    /// <summary>Ends the session, and with it the character.</summary>
    public void Clear() => End(Life.Session);

    /// <summary>Forgets everything about the last character, wherever it was stored.</summary>
    public void Clear_SelectPlayer() => End(Life.Character);

    /// <summary>Ends a life: resets everything that belongs to it. What lasts longer is marked with <see cref="LastsAttribute"/>.</summary>
    public static void End(Life life) => Lifetimes.End(life);

    protected override void OnCreate() => Lifetimes.Begin(this);
    protected override void OnDestroyed() => Lifetimes.Forget(this);
}
