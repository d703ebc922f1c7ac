namespace Tiv;

/// <summary>The streamer whom this account supports.</summary>
internal sealed class BJSupportHelper : MonoSingleton<BJSupportHelper>
{
    /// <summary>Both are empty if the account supports nobody.</summary>
    public readonly record struct SBJInfo(string Name, string Code);

    /// <summary>A world on this computer has nobody whom purchases could support.</summary>
    public static bool IsOffered => CGameTable.GameConfig.Sponsor_Menu && !ProjectSetting.IsHere;

    public SBJInfo BJInfo { get; private set; } = new("", "");

    /// <summary>True while a request to change the streamer waits for its answer.</summary>
    public bool m_isSendRequest { get; set; }

    public Signal m_OnBJInfoChanged { get; } = new();

    public void SetBJInfo(string code, string name)
    {
        BJInfo = new SBJInfo(name, code);
        m_OnBJInfoChanged.Raise();
    }
}
