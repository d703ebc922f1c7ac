/*
 * Holds the addresses of a world in a list whose first entry is the one in use. Insert filters and
 * appends, Shuffle changes which entry is first, and Get reads it without removing it, giving null
 * while the list is empty.
 */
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

    /// <summary>Adds an address; invalid ones are ignored.</summary>
    public void Insert(string host, string port)
    {
        // NumberStyles.None admits digits alone, so "+80", " 80" and "70000" fail to parse and
        // become port 0, which IsNullOrEmpty rejects just like "0".
        var address =
            new ServerAddr(host, ushort.TryParse(port, NumberStyles.None, CultureInfo.InvariantCulture, out ushort number) ? number : 0);
        if (!address.IsNullOrEmpty)
        {
            m_listAddress.Add(address);
        }
        else
        {
            Logger.Warning($"The world list names \"{host}:{port}\" as an address.");
        }
    }

    public void Clear() => m_listAddress.Clear();
    public void Shuffle() => m_listAddress.Shuffle();
    public ServerAddr? Get() => m_listAddress.FirstOrDefault();
}
