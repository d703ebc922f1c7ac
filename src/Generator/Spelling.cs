using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Tiv.Generator;

/// <summary>Writes fields as <c>messages.txt</c> does, so that code and list can be compared.</summary>
internal static class Spelling
{
    private static readonly Dictionary<SpecialType, string> s_numbers = new()
    {
        [SpecialType.System_Boolean] = "bool",
        [SpecialType.System_SByte] = "i8",
        [SpecialType.System_Byte] = "u8",
        [SpecialType.System_Int16] = "i16",
        [SpecialType.System_UInt16] = "u16",
        [SpecialType.System_Int32] = "i32",
        [SpecialType.System_UInt32] = "u32",
        [SpecialType.System_Int64] = "i64",
        [SpecialType.System_UInt64] = "u64",
        [SpecialType.System_Single] = "f32",
        [SpecialType.System_Double] = "f64",
    };

    /// <summary>The parameters of a method that reads a message. Those with a default value may be missing at its end.</summary>
    public static string Of(IEnumerable<IParameterSymbol> parameters)
    {
        ILookup<bool, string> fields = parameters.ToLookup(static field => field.IsOptional, static field =>
            Named(Type(field.Type, Mark.Width(field), Mark.Count(field), Mark.Width(field)), field.Name));
        string always = string.Join(", ", fields[false]);
        return fields.Contains(true) ? $"{always}, [{string.Join(", ", fields[true])}]" : always;
    }

    /// <summary>A field of a record. The length of an array is that of the one it begins with.</summary>
    public static string Of(IFieldSymbol field, VariableDeclaratorSyntax declaration, SemanticModel model)
    {
        uint width = Mark.Width(field);
        return Named(Type(field.Type, width, Mark.Count(field), width > 0 ? width : Length(declaration.Initializer?.Value, model)), field.Name);
    }

    private static string Named(string type, string name) => type == name ? type : $"{type} {name}";

    private static uint Length(ExpressionSyntax? array, SemanticModel model) => array switch
    {
        CollectionExpressionSyntax list => (uint)list.Elements.Count,
        ArrayCreationExpressionSyntax made when model.GetConstantValue(made.Type.RankSpecifiers[0].Sizes[0]).Value is int length => (uint)length,
        _ => 0,
    };

    private static string Type(ITypeSymbol type, uint width = 0, string? count = null, uint length = 0) => type switch
    {
        { SpecialType: SpecialType.System_String } => $"text{width}",
        IArrayTypeSymbol array => $"{length}*{Type(array.ElementType)}",
        INamedTypeSymbol { Name: "List" } list => $"{count ?? Narrow(width)}*{Type(list.TypeArguments[0])}",
        INamedTypeSymbol { IsTupleType: true } entry =>
            $"({string.Join(", ", entry.TupleElements.Select(static part => Named(Type(part.Type), part.Name)))})",
        { Name: "ErrorCode" } => "result",
        { TypeKind: TypeKind.Enum } when width > 0 => Narrow(width),
        INamedTypeSymbol { EnumUnderlyingType: { } number } => Type(number),
        INamedTypeSymbol { TypeArguments.Length: 1 } record => $"{record.Name}<{Type(record.TypeArguments[0])}>",
        _ => s_numbers.TryGetValue(type.SpecialType, out string? number) ? number : type.Name == "Vector3" ? "vec3" : type.Name,
    };

    /// <summary>A number or a list's count that has fewer bytes than usual.</summary>
    private static string Narrow(uint bytes) => bytes == 0 ? "" : $"u{bytes * 8}";
}
