namespace Tiv;

/// <summary>
/// A field of a message or of a part of it. They travel in the order in which they are declared, those of a base class first;
/// the compiler makes the class, which has to be <c>partial</c>, an <see cref="IWireRecord"/>.
/// </summary>
/// <param name="width">
/// The places of a text; for a number, an enumeration or the count of a list, its bytes where it travels narrower than it is kept.
/// </param>
[AttributeUsage(AttributeTargets.Field)]
internal sealed class SentAttribute(uint width = 0) : Attribute
{
    public uint Width { get; } = width;
}
