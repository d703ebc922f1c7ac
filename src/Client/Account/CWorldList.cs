using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Tiv;

/// <summary>How to read what the service of the worlds has written. Some services write null for an empty list or text; the field then keeps its first value.</summary>
internal static class ServiceJson
{
    public static JsonSerializerOptions Options { get; } =
        new() { TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { PassOverNull } } };

    private static void PassOverNull(JsonTypeInfo type)
    {
        foreach (JsonPropertyInfo property in type.Properties)
        {
            if (property.Set is { } set)
            {
                property.Set = (owner, value) =>
                {
                    if (value != null)
                    {
                        set(owner, value);
                    }
                };
            }
        }
    }
}

/// <summary>The answer of the world-list service: all worlds, in groups.</summary>
internal sealed class CWorldList
{
    public CWorldListData worldListData { get; set; } = new();

    [JsonIgnore]
    public IEnumerable<CServerObject> Worlds => worldListData.WORLDLIST.SelectMany(static group => group.groupServer);

    internal sealed class CWorldListData
    {
        public List<CWorldObject> WORLDLIST { get; set; } = [];
    }

    internal sealed class CWorldObject
    {
        public string groupName { get; set; } = "";
        public List<CServerObject> groupServer { get; set; } = [];
    }
}

internal class CServerObject
{
    public uint serverId { get; set; }
    public string serverName { get; set; } = "";
    public string Name => CGameTable.LocalWorldName.NameOf((int)serverId, serverName);

    /// <summary>1 means new, 5 recommended, 10 event.</summary>
    public uint serverLabel { get; set; }
    public uint serverStatus { get; set; }
    public uint newCreateUser { get; set; }
    public List<CServerHost> serverHost { get; set; } = [];
}

internal sealed class CServerHost
{
    public uint server_regno { get; set; }
    public string server_addr { get; set; } = "";
    public string server_port { get; set; } = "";
}

/// <summary>The addresses of the world that was chosen last, as saved between starts.</summary>
internal sealed class CLastServerHosts
{
    public List<CServerHost> m_listHosts { get; set; } = [];
}

/// <summary>The player's characters in all worlds.</summary>
internal sealed class CCharServer
{
    public List<CCharList> ServerList { get; set; } = [];
}

internal sealed class CCharList : CServerObject
{
    public uint charId { get; set; }
    public string charName { get; set; } = "";
    public uint charLevel { get; set; }
    public uint charClass { get; set; }
}
