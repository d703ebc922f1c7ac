namespace Tiv;

/// <summary>
/// The client's copy of what the servers announced, one file a subject. Answers write it, windows observe it and keep
/// no copy of their own.
/// </summary>
internal sealed partial class CNetData : Component
{
    /// <summary>Forgets the session.</summary>
    public void Clear()
    {
        m_nSelectPlayerID = 0;
        m_ServerList.Clear();
    }
}
