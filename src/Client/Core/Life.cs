namespace Tiv;

/// <summary>How long a value lasts. Each life lies within the next.</summary>
internal enum Life
{
    Map,

    /// <summary>What has no mark.</summary>
    Character,

    /// <summary>From signing in to signing out.</summary>
    Session,
    Program,
}

/// <summary>
/// Lasts longer or shorter than the character. On a class it stands for all that the class holds, on a member for that member.
/// </summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Field | AttributeTargets.Property)]
internal sealed class LastsAttribute(Life life) : Attribute
{
    public Life Life => life;
}
