namespace Tiv;

/// <summary>
/// Marks a field that is part of messages, in the order of the declarations. The compiler turns the class, which has to be
/// <c>partial</c>, into an <see cref="IWireRecord"/>.
/// </summary>
/// <param name="width">The length of a text. For a number, an enumeration or a list's count: its bytes in the message, if fewer than its type has.</param>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Parameter)]
internal sealed class SentAttribute(uint width = 0) : Attribute
{
    /// <summary>Used instead of a width: the list has no count, and its entries continue to the end of the message.</summary>
    public const uint Rest = uint.MaxValue;

    public uint Width { get; } = width;
}
