namespace Tiv;

/// <summary>
/// Marks a field that is part of messages, in the order of the declarations. The compiler turns the class, which has to be
/// <c>partial</c>, into an <see cref="IWireRecord"/>.
/// </summary>
/// <param name="width">
/// The length of a text or an array. For an enumeration or a list's count: its bytes in the message, if fewer than its type has.
/// </param>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Parameter)]
internal sealed class SentAttribute(uint width = 0) : Attribute
{
    public uint Width { get; } = width;

    /// <summary>For a list whose count doesn't stand right before it: the field that holds the count.</summary>
    public string? Count { get; init; }
}
