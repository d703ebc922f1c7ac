/*
 * Builds the text of C# statements that move fields between a message and variables. The
 * statements call methods on a variable named wire, which the code around them has to declare
 * first. Move gives the same text for reading and writing, because the direction is set where the
 * Wire is created. Read puts a declaration before each move, and Typed and Arguments supply the
 * matching parameter list and call.
 */
using Microsoft.CodeAnalysis;

namespace Tiv.Generator;

/// <summary>Writes the code that reads or writes fields.</summary>
internal static class FieldCode
{
    /// <summary>The line of code for one field.</summary>
    public static string Move(ISymbol field, ITypeSymbol type)
    {
        string width = Mark.Width(field) is > 0 and var bytes ? $", {bytes}" : "";
        // The count is the name of another field and goes into the code as it stands. Type and
        // width play no part then.
        return Mark.Count(field) is { } count ? $"wire.Counted(@{field.Name}, {count});\n" : Move("@" + field.Name, type, width);
    }

    /// <summary>
    /// The order of the cases matters: arrays and lists would also pass IsRecord, so they are
    /// picked out before it. Arrays, lists and classes are passed without ref, so they are filled
    /// in place and have to exist already.
    /// </summary>
    private static string Move(string field, ITypeSymbol type, string width = "") => type switch
    {
        { SpecialType: SpecialType.System_String } => $"wire.Text(ref {field}{width});\n",
        IArrayTypeSymbol list => $"wire.{(IsRecord(list.ElementType) ? "Records" : "Fields")}({field});\n",
        INamedTypeSymbol { Name: "List" } list => List(field, list.TypeArguments[0], width),
        _ when IsRecord(type) => $"wire.Record({(type.IsReferenceType ? "" : "ref ")}{field});\n",
        _ => $"wire.{(width.Length > 0 ? "Narrow" : "Field")}(ref {field}{width});\n",
    };

    /// <summary>If a list's entries are tuples or lists, their fields are moved one by one, because they have no record.</summary>
    private static string List(string field, ITypeSymbol entry, string width)
    {
        if (!entry.IsTupleType && entry.Name != "List")
        {
            return $"wire.{(IsRecord(entry) ? "List" : "Numbers")}({field}{width});\n";
        }
        // An entry (int Id, uint Count) gives the parts entry.Id and entry.Count, while an inner
        // list is a single part, the entry itself.
        IEnumerable<(string Name, ITypeSymbol Type)> parts = entry.IsTupleType
            ? ((INamedTypeSymbol)entry).TupleElements.Select(static part => ("entry." + part.Name, part.Type))
            : [("entry", entry)];
        // A list or class inside a new entry may still be null, and Move's code can't create it.
        string moves = string.Concat(parts.Select(static part =>
            (part.Type.IsReferenceType ? $"{part.Name} ??= new();\n" : "") + Move(part.Name, part.Type)));
        string name = entry.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat);
        return $"wire.List({field}, static (Wire wire, ref {name} entry) =>\n{{\n{moves}}}{width});\n";
    }

    /// <summary>
    /// Enums and Vector3 count as plain values here, as do the types that C# has keywords for.
    /// </summary>
    private static bool IsRecord(ITypeSymbol type) =>
        type is { SpecialType: SpecialType.None, TypeKind: not TypeKind.Enum, Name: not "Vector3" };

    /// <summary>Declares a variable for each parameter and reads it from the message.</summary>
    public static string Read(IEnumerable<IParameterSymbol> fields) => string.Concat(fields.Select(static field =>
    {
        string read = Move(field, field.Type);
        // An optional field that the message lacks keeps the value from Empty, not the default
        // that the parameter declares.
        return $"{Typed(field)} = {Empty(field)};\n{(field.IsOptional ? $"if ({IsThere(field)})\n{{\n{read}}}\n" : read)}";
    }));

    /// <summary>Whether the message still has the field. A newer server may have appended less than that.</summary>
    private static string IsThere(IParameterSymbol field) => field.Type switch
    {
        IArrayTypeSymbol { ElementType: var entry } when !IsRecord(entry) => $"wire.Has<{entry}>({Mark.Width(field)})",
        INamedTypeSymbol { Name: not "List" } number when !IsRecord(number) => $"wire.Has<{number}>()",
        _ => "wire.HasMore",
    };

    public static string Arguments(IEnumerable<IParameterSymbol> fields) => string.Join(", ", fields.Select(static field => "@" + field.Name));

    public static string Typed(IParameterSymbol field) =>
        $"{field.Type.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat)} @{field.Name}";

    /// <summary>
    /// An array gets its final length here, from its mark, because the call that fills it can't
    /// replace it. For numbers new() is zero.
    /// </summary>
    private static string Empty(IParameterSymbol field) => field.Type switch
    {
        { SpecialType: SpecialType.System_String } => "\"\"",
        IArrayTypeSymbol list => $"new {list.ElementType.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat)}[{Mark.Width(field)}]",
        _ => "new()",
    };
}
