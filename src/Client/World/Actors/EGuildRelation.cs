namespace Tiv;

/// <summary>What a guild is to mine.</summary>
internal enum EGuildRelation
{
    None, MY, Enemy, Alliance,
}
