using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Tiv.Generator;

/// <summary>Reads the marks <c>[Sent]</c>, <c>[Answer]</c> and <c>[Request]</c>.</summary>
internal static class Mark
{
    public static AttributeData? Of(ISymbol field) =>
        field.GetAttributes().FirstOrDefault(static mark => mark.AttributeClass?.Name == "SentAttribute");

    public static uint Width(ISymbol field) => Of(field)?.ConstructorArguments.FirstOrDefault().Value is uint width ? width : 0;

    /// <summary>The field with the number of a list's entries, if it doesn't stand right before them.</summary>
    public static string? Count(ISymbol field) =>
        Of(field)?.NamedArguments.FirstOrDefault(static part => part.Key == "Count").Value.Value as string;

    /// <summary>The name of the message that a method is marked with. Null while somebody is still writing it.</summary>
    public static string? Message(AttributeData mark) =>
        Arguments(mark).FirstOrDefault()?.Expression is MemberAccessExpressionSyntax number ? number.Name.Identifier.Text : null;

    /// <summary>The mark once more, as code.</summary>
    public static string Copy(AttributeData mark) => $"new {mark.AttributeClass!.Name}(Protocol.{Message(mark)}) {{ {string.Join(", ",
        Arguments(mark).Where(static part => part.NameEquals != null))} }}";

    public static bool Names(AttributeData mark, string setting) =>
        Arguments(mark).Any(part => part.NameEquals?.Name.Identifier.Text == setting);

    /// <summary>Taken from the text, because numbers of messages are unknown to the compiler until this program has written them.</summary>
    private static IEnumerable<AttributeArgumentSyntax> Arguments(AttributeData mark) =>
        (mark.ApplicationSyntaxReference?.GetSyntax() as AttributeSyntax)?.ArgumentList?.Arguments ?? default(SeparatedSyntaxList<AttributeArgumentSyntax>);

    /// <summary>Whether the method reads the message itself.</summary>
    public static bool IsByHand(IReadOnlyList<IParameterSymbol> fields) => fields.Count == 1 && fields[0].Type.Name == "CNetMsg";
}
