namespace Tiv;

/// <summary>How long a value is kept before it is reset. Each life lies within the next.</summary>
internal enum Life
{
    Map,

    /// <summary>Applies to everything without a <see cref="LastsAttribute"/>.</summary>
    Character,

    /// <summary>From login to logout.</summary>
    Session,
    Program,
}

/// <summary>Sets how long a value is kept, if not as long as the character. On a class it applies to all members, on a member to that one.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Field | AttributeTargets.Property)]
internal sealed class LastsAttribute(Life life) : Attribute
{
    public Life Life => life;
}
