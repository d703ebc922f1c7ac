namespace Tiv;

/// <summary>
/// The client's copy of what the servers announced, one file a subject. Answers write it. Windows observe it, keep no
/// copy of their own, and cross off only what has been seen there.
/// </summary>
internal sealed partial class CNetData : Component
{
    public static CNetData s_Instance => CNetHandler.s_Instance.NetData;
    public static bool HasInstance => CNetHandler.HasInstance;

    /// <summary>Signing out: the session is over, and the character with it.</summary>
    public void Clear() => End(Life.Session);

    /// <summary>Nothing of the character that was played last is left, whoever kept it.</summary>
    public void Clear_SelectPlayer() => End(Life.Character);

    /// <summary>What lasts longer says so where it is declared: <see cref="LastsAttribute"/>.</summary>
    public static void End(Life life) => Lifetimes.End(life);

    protected override void OnCreate() => Lifetimes.Begin(this);
    protected override void OnDestroyed() => Lifetimes.Forget(this);
}
