using System.Globalization;

namespace Tiv;

/// <summary>The addresses of the chosen world, and which one is in use.</summary>
internal sealed class CServerAddress
{
    private readonly List<ServerAddr> m_listAddress = [];

    public sealed record ServerAddr(string m_host = "", int m_port = 0)
    {
        public bool IsNullOrEmpty => m_host.Length == 0 || m_port == 0;
    }

    public int GetCount => m_listAddress.Count;

    /// <summary>An address whose port is no port is left out.</summary>
    public void Insert(string host, string port)
    {
        if (ushort.TryParse(port, NumberStyles.None, CultureInfo.InvariantCulture, out ushort number) && number > 0)
        {
            m_listAddress.Add(new ServerAddr(host, number));
        }
        else
        {
            Logger.Warning($"The world list names \"{port}\" as a port.");
        }
    }

    public void Clear() => m_listAddress.Clear();
    public void Shuffle() => m_listAddress.Shuffle();
    public ServerAddr? Get() => m_listAddress.FirstOrDefault();
}
