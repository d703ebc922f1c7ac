/*
 * Turns marked fields into partial records with a Fields method that makes one wire call per
 * field. Initialize finds the fields, and Field reduces each to two strings: the opening text of
 * its record, built by Head, and its own line. Source groups the lines by that text and closes the
 * braces it opened. The output goes into namespace Tiv, so a marked record and the types that hold
 * it must be partial and belong there.
 */
using System.Collections.Immutable;
using System.Text;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Tiv.Generator;

/// <summary>
/// Writes the <c>Fields</c> of each record whose fields are marked <c>[Sent]</c>, in the order of their declarations. The
/// compiler does it, so that reading a message costs what a list written by hand would, and the first one no more than others.
/// </summary>
[Generator]
public sealed class SentFields : IIncrementalGenerator
{
    private const string Mark = "Tiv.SentAttribute";

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        // Only strings leave the transform, no symbols. They compare by value, so Roslyn needn't
        // write the source again when an edit leaves them equal.
        IncrementalValueProvider<ImmutableArray<(string Record, string Line)>> fields = context.SyntaxProvider
            .ForAttributeWithMetadataName(Mark, static (node, _) => node is VariableDeclaratorSyntax, static (found, _) => Field((IFieldSymbol)found.TargetSymbol, found.Attributes[0]))
            .Collect();
        context.RegisterSourceOutput(fields, static (output, found) => output.AddSource("Fields.g.cs", Source(found)));
    }

    private static string Source(ImmutableArray<(string Record, string Line)> fields)
    {
        StringBuilder code = new("#nullable enable\nnamespace Tiv;\n");
        // GroupBy keeps the order in which the lines arrive, and the calls must follow it.
        foreach (IGrouping<string, string> record in fields.GroupBy(static field => field.Record, static field => field.Line))
        {
            code.Append(record.Key);
            foreach (string line in record)
            {
                code.Append(line);
            }
            // The key opens one brace for each type and one for the method. A record within one
            // other type has three, so three are closed.
            code.Append('}', record.Key.Count(static letter => letter == '{')).Append('\n');
        }
        return code.ToString();
    }

    private static (string Record, string Line) Field(IFieldSymbol field, AttributeData mark)
    {
        // The uint 2 in the mark of an int field Count gives wire.Narrow(ref Count, 2); without it
        // the call is wire.Field(ref Count). Below, arrays and lists are matched before IsRecord,
        // which would accept them too.
        string width = mark.ConstructorArguments.FirstOrDefault().Value is uint and > 0 and var given ? $", {given}" : "";
        (string move, bool isReference) = field.Type switch
        {
            { SpecialType: SpecialType.System_String } => ("Text", false),
            IArrayTypeSymbol list => (IsRecord(list.ElementType) ? "Records" : "Fields", true),
            INamedTypeSymbol { Name: "List" } list => (IsRecord(list.TypeArguments[0]) ? "List" : "Numbers", true),
            var type when IsRecord(type) => ("Record", type.IsReferenceType),
            _ => (width.Length > 0 ? "Narrow" : "Field", false),
        };
        return (Head(field.ContainingType), $"wire.{move}({(isReference ? "" : "ref ")}{field.Name}{width});\n");
    }

    private static bool IsRecord(ITypeSymbol type) => type is { SpecialType: SpecialType.None, TypeKind: not TypeKind.Enum, Name: not "Vector3" };

    /// <summary>The record up to the first line of its method, within the types that hold it.</summary>
    private static string Head(INamedTypeSymbol record)
    {
        StringBuilder code = new();
        // The base may get its interface only from generated code, which a generator doesn't see,
        // so IsSent also looks for marked fields.
        bool follows = IsSent(record.BaseType);
        for (INamedTypeSymbol? type = record; type != null; type = type.ContainingType)
        {
            string kind = (type.IsRecord ? "record " : "") + (type.IsValueType ? "struct" : "class");
            string does = ReferenceEquals(type, record) && !follows ? " : IWireRecord" : "";
            code.Insert(0, $"partial {kind} {type.ToDisplayString(SymbolDisplayFormat.MinimallyQualifiedFormat).Split('.').Last()}{does}\n{{\n");
        }
        // C# allows no new virtual members in structs and sealed classes.
        code.Append(follows ? "public override" : record.IsSealed || record.IsValueType ? "public" : "public virtual");
        code.Append(" void Fields(Wire wire)\n{\n").Append(follows ? "base.Fields(wire);\n" : "");
        return code.ToString();
    }

    /// <summary>Whether the base class has fields of its own, which come first.</summary>
    private static bool IsSent(INamedTypeSymbol? type) => type != null
        && (type.Interfaces.Any(static part => part.Name == "IWireRecord")
            || type.GetMembers().Any(static member => member is IFieldSymbol && member.GetAttributes().Any(static mark => mark.AttributeClass?.Name == "SentAttribute"))
            || IsSent(type.BaseType));
}
