using System.Text;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Tiv.Generator;

/// <summary>
/// Writes the code for messages whose fields are marked with <c>[Sent]</c> in a record, or are the parameters of a
/// method marked with <c>[Answer]</c>. As the compiler runs this, reading a message is as fast as with code written by
/// hand.
/// </summary>
[Generator]
public sealed class Messages : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var fields = context.SyntaxProvider
            .ForAttributeWithMetadataName("Tiv.SentAttribute",
                static (node, _) => node is VariableDeclaratorSyntax,
                static (found, _) => Field((IFieldSymbol)found.TargetSymbol))
            .Collect();
        context.RegisterSourceOutput(fields, static (output, found) => output.AddSource("Records.g.cs", Records(found)));

        var answers = context.SyntaxProvider
            .ForAttributeWithMetadataName("Tiv.AnswerAttribute", static (_, _) => true, static (found, _) => found.Attributes
                .Select(answer => Answer((IMethodSymbol)found.TargetSymbol, answer))
                .Aggregate(static (one, other) => (one.Entry + other.Entry, one.Reader + other.Reader, one.Writer + other.Writer)))
            .Collect();
        context.RegisterSourceOutput(answers, static (output, found) => output.AddSource("Answers.g.cs", $$"""
            #nullable enable
            namespace Tiv;
            partial class CNetHandler
            {
            /// <summary>Each operation that reads a message, with the code that takes its parameters out of one.</summary>
            public static void ListAnswers(Action<AnswerAttribute, Action<CNetHandler, CNetMsg>> list)
            {
            {{string.Concat(found.Select(static answer => answer.Entry))}}}
            {{string.Concat(found.Select(static answer => answer.Reader))}}}

            /// <summary>Each message that the client hears, with the parameters of the operation that reads it.</summary>
            internal static class Answers
            {
            {{string.Concat(found.Select(static answer => answer.Writer))}}}
            """));
    }

    private static string Records(IEnumerable<(string Record, string Line)> fields)
    {
        StringBuilder code = new("#nullable enable\nnamespace Tiv;\n");
        foreach (IGrouping<string, string> record in fields.GroupBy(static field => field.Record, static field => field.Line))
        {
            code.Append(record.Key)
                .Append(string.Concat(record))
                .Append('}', record.Key.Count(static letter => letter == '{'))
                .Append('\n');
        }
        return code.ToString();
    }

    private static (string Record, string Line) Field(IFieldSymbol field) => (Head(field.ContainingType), Move(field, field.Type));

    /// <summary>The beginning of a record's code, up to the first line of its method, including the types that contain it.</summary>
    private static string Head(INamedTypeSymbol record)
    {
        StringBuilder code = new();
        bool follows = IsSent(record.BaseType);
        for (INamedTypeSymbol? type = record; type != null; type = type.ContainingType)
        {
            string kind = (type.IsRecord ? "record " : "") + (type.IsValueType ? "struct" : "class");
            string does = ReferenceEquals(type, record) && !follows ? " : IWireRecord" : "";
            string name = type.ToDisplayString(SymbolDisplayFormat.MinimallyQualifiedFormat).Split('.').Last();
            code.Insert(0, $"partial {kind} {name}{does}\n{{\n");
        }
        code.Append(follows ? "public override" : record.IsSealed || record.IsValueType ? "public" : "public virtual");
        return code.Append(" void Fields(Wire wire)\n{\n").Append(follows ? "base.Fields(wire);\n" : "").ToString();
    }

    /// <summary>Whether the base class has fields of its own, which then come first.</summary>
    private static bool IsSent(INamedTypeSymbol? type) => type != null
        && (type.Interfaces.Any(static part => part.Name == "IWireRecord")
            || type.GetMembers().Any(static member => member is IFieldSymbol && Mark(member) != null)
            || IsSent(type.BaseType));

    private static AttributeData? Mark(ISymbol field) =>
        field.GetAttributes().FirstOrDefault(static mark => mark.AttributeClass?.Name == "SentAttribute");

    private static uint Width(ISymbol field) => Mark(field)?.ConstructorArguments.FirstOrDefault().Value is uint width ? width : 0;

    private static string Move(ISymbol field, ITypeSymbol type) =>
        Move("@" + field.Name, type, Width(field) is > 0 and var width ? $", {width}" : "");

    /// <summary>The line of code that reads or writes one field.</summary>
    private static string Move(string field, ITypeSymbol type, string width = "") => type switch
    {
        { SpecialType: SpecialType.System_String } => $"wire.Text(ref {field}{width});\n",
        IArrayTypeSymbol list => $"wire.{(IsRecord(list.ElementType) ? "Records" : "Fields")}({field});\n",
        INamedTypeSymbol { Name: "List" } list => List(field, list.TypeArguments[0], width),
        _ when IsRecord(type) => $"wire.Record({(type.IsReferenceType ? "" : "ref ")}{field});\n",
        _ => $"wire.{(width.Length > 0 ? "Narrow" : "Field")}(ref {field}{width});\n",
    };

    /// <summary>
    /// The code for a list. If its entries are tuples or lists, their fields are read or written one by one, because
    /// they have no record.
    /// </summary>
    private static string List(string field, ITypeSymbol entry, string width)
    {
        if (width == $", {uint.MaxValue}")
        {
            return $"wire.Rest({field});\n";
        }
        if (!entry.IsTupleType && entry.Name != "List")
        {
            return $"wire.{(IsRecord(entry) ? "List" : "Numbers")}({field}{width});\n";
        }
        IEnumerable<(string Name, ITypeSymbol Type)> parts = entry.IsTupleType
            ? ((INamedTypeSymbol)entry).TupleElements.Select(static part => ("entry." + part.Name, part.Type))
            : [("entry", entry)];
        string moves = string.Concat(parts.Select(static part =>
            (part.Type.IsReferenceType ? $"{part.Name} ??= new();\n" : "") + Move(part.Name, part.Type)));
        string name = entry.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat);
        return $"wire.List({field}, static (Wire wire, ref {name} entry) =>\n{{\n{moves}}}{width});\n";
    }

    private static bool IsRecord(ITypeSymbol type) =>
        type is { SpecialType: SpecialType.None, TypeKind: not TypeKind.Enum, Name: not "Vector3" };

    private static (string Entry, string Reader, string Writer) Answer(IMethodSymbol method, AttributeData answer)
    {
        string settings = string.Join(", ", answer.NamedArguments.Select(static part => $"{part.Key} = {part.Value.ToCSharpString()}"));
        string head = $"new AnswerAttribute({answer.ConstructorArguments[0].Value}) {{ {settings} }}";
        string arguments = string.Join(", ", method.Parameters.Select(static field => "@" + field.Name));
        string call = $"{(method.IsStatic ? "CNetHandler" : "handler")}.{method.Name}({arguments})";
        var mark = (AttributeSyntax)answer.ApplicationSyntaxReference!.GetSyntax();
        var number = (MemberAccessExpressionSyntax)mark.ArgumentList!.Arguments[0].Expression;
        string name = number.Name.Identifier.Text;
        bool again = answer.NamedArguments.Any(static part => part.Key == "Next"); // a second method for the same message
        string reader = (again ? "Next_" : "Read_") + name;
        // a named method, because a lambda would have to be looked up first and slow down the start
        string entry = $"list({head}, new({reader}));\n";
        if (method.Parameters.Length == 1 && method.Parameters[0].Type.Name == "CNetMsg")
        {
            return (entry, $"private static void {reader}(CNetHandler handler, CNetMsg @{method.Parameters[0].Name}) => {call};\n", "");
        }
        string[] moves = [.. method.Parameters.Select(static field => Move(field, field.Type))];
        string values = string.Concat(method.Parameters.Select(static field => $"{Typed(field)} = {Empty(field)};\n"));
        string Writer(int count)
        {
            string parameters = string.Join(", ", method.Parameters.Take(count).Select(Typed));
            return $"public static CNetMsg {name}({parameters})\n{{\nCNetMsg msg = new(Protocol.{name});\n"
                + $"Wire wire = new(msg, reads: false);\n{string.Concat(moves.Take(count))}return msg;\n}}\n";
        }
        string reads = string.Concat(method.Parameters.Zip(moves, static (field, move) =>
            field.IsOptional ? $"if (wire.HasMore)\n{{\n{move}}}\n" : move));
        // a message may also end after its result code, or before a field that has a default
        int[] ends = [moves.Length, method.Parameters.TakeWhile(static field => field.Type.Name != "ErrorCode").Count() + 1,
            method.Parameters.TakeWhile(static field => !field.IsOptional).Count()];
        return (entry,
                $"private static void {reader}(CNetHandler handler, CNetMsg msg)\n{{\nWire wire = new(msg, reads: true);\n"
                    + $"{values}{reads}{call};\n}}\n",
            again ? "" : string.Concat(ends.Where(end => end <= moves.Length).Distinct().Select(Writer)));
    }

    private static string Empty(IParameterSymbol field) => field.Type switch
    {
        { SpecialType: SpecialType.System_String } => "\"\"",
        IArrayTypeSymbol list => $"new {list.ElementType.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat)}[{Width(field)}]",
        _ => "new()",
    };

    private static string Typed(IParameterSymbol field) =>
        $"{field.Type.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat)} @{field.Name}";
}
