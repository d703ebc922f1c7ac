namespace Tiv;

/// <summary>The streamer whom the account sponsors.</summary>
internal sealed class BJSupportHelper : MonoSingleton<BJSupportHelper>
{
    /// <summary>Both empty without one.</summary>
    public readonly record struct SBJInfo(string Name, string Code);

    public SBJInfo BJInfo { get; private set; } = new("", "");

    /// <summary>The player has asked for a change and waits for the answer.</summary>
    public bool m_isSendRequest { get; set; }

    public Signal m_OnBJInfoChanged { get; } = new();

    public void SetBJInfo(string code, string name)
    {
        BJInfo = new SBJInfo(name, code);
        m_OnBJInfoChanged.Raise();
    }
}
