namespace Tiv;

/// <summary>The relation of a guild to the player's own.</summary>
internal enum EGuildRelation
{
    None, MY, Enemy, Alliance,
}
