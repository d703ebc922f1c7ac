namespace Tiv;

/// <summary>
/// A field of a record that messages hold. They travel in the order in which they are declared, those of a base class first;
/// the compiler makes the class, which has to be <c>partial</c>, an <see cref="IWireRecord"/>. At a parameter of an <see cref="AnswerAttribute">answer</see>
/// it only stands for its width.
/// </summary>
/// <param name="width">
/// The places of a text; for a number, an enumeration or the count of a list, its bytes where it travels narrower than it is kept.
/// </param>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Parameter)]
internal sealed class SentAttribute(uint width = 0) : Attribute
{
    /// <summary>In place of a width: the list has no count, its entries fill the message up to its end.</summary>
    public const uint Rest = uint.MaxValue;

    public uint Width { get; } = width;
}
