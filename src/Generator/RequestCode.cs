/*
 * Turns the fields of each request into a C# method that creates the message, writes its
 * parameters in the listed order and returns it. Of chooses the messages by name and splits their
 * fields, Type finds the C# type of each parameter, and Move writes the call that puts it on the
 * wire. Type and Move read the same groups of s_field, so a new kind of field has to be handled in
 * both.
 */
using System.Text.RegularExpressions;
using Microsoft.CodeAnalysis;

namespace Tiv.Generator;

/// <summary>
/// Writes a method for each request, whose parameters are the fields in <c>messages.txt</c>:
/// <c>Send(CS_ITEM_USE_REQ(item, count));</c>
/// </summary>
internal static class RequestCode
{
    /// <summary>
    /// A type that is missing here is treated as a record: Type keeps its name and Move calls its
    /// Fields method.
    /// </summary>
    private static readonly Dictionary<string, string> s_numbers = new()
    {
        ["bool"] = "bool", ["i8"] = "sbyte", ["u8"] = "byte", ["i16"] = "short", ["u16"] = "ushort", ["i32"] = "int", ["u32"] = "uint",
        ["i64"] = "long", ["u64"] = "ulong", ["f32"] = "float", ["f64"] = "double", ["vec3"] = "Vector3",
    };

    /// <summary>A number, text or record, which may stand in a list or a row of fixed length.</summary>
    private static readonly Regex s_field = new(@"^(?<list>\d*\*)?(?:text(?<width>\d+)|(?<type>\w+)) (?<name>\w+)$");

    public static string Of(MessageList list, Compilation client) => $$"""
        #nullable enable
        namespace Tiv;
        partial class CNetHandler
        {
        {{string.Concat(list.Messages.Where(static message => message.Key.StartsWith("CS_") || message.Key.EndsWith("_REQ")).Select(message =>
            Of(message.Key, message.Value.Fields, client)))}}}
        """;

    private static string Of(string message, string? fields, Compilation client)
    {
        // Unknown fields become "?", which s_field doesn't match, so no method is written. An
        // empty text gives no parts and thus a method without parameters.
        Match[] parts = [.. (fields ?? "?").Split([", "], StringSplitOptions.RemoveEmptyEntries).Select(static field => s_field.Match(field))];
        return Array.Exists(parts, static part => !part.Success) ? "" // its fields depend on each other, so it is written by hand
            : $"private CNetMsg {message}({string.Join(", ", parts.Select(part => $"{Type(part, client)} @{part.Groups["name"].Value}"))})\n{{\n"
                + $"CNetMsg request = FreeSendMsg(Protocol.{message});\nWire wire = new(request, reads: false);\n"
                + $"{string.Concat(parts.Select(Move))}return request;\n}}\n";
    }

    private static string Type(Match field, Compilation client)
    {
        string type = field.Groups["type"].Value;
        // A text has no type group, only a width. Types nested in CNetData need its name in front,
        // because the generated methods stand in CNetHandler.
        type = type.Length == 0 ? "string"
            : s_numbers.TryGetValue(type, out string? number) ? number
            : client.GetTypeByMetadataName("Tiv.CNetData+" + type) != null ? "CNetData." + type
            : type;
        // *u32 becomes List<uint>, 5*u8 becomes byte[], and u16 alone stays ushort.
        return field.Groups["list"].Value switch { "" => type, "*" => $"List<{type}>", _ => type + "[]" };
    }

    private static string Move(Match field)
    {
        string name = "@" + field.Groups["name"].Value;
        // The width has to be checked as well, because the empty type of a text isn't in s_numbers
        // either and would pass for a record.
        bool isRecord = !field.Groups["width"].Success && !s_numbers.ContainsKey(field.Groups["type"].Value);
        return field.Groups["list"].Value switch
        {
            "*" => $"wire.{(isRecord ? "List" : "Numbers")}({name});\n",
            "" => field.Groups["width"].Success ? $"wire.Text(ref {name}, {field.Groups["width"].Value});\n"
                : isRecord ? $"{name}.Fields(wire);\n"
                : $"wire.Field(ref {name});\n",
            _ => $"wire.{(isRecord ? "Records" : "Fields")}({name});\n",
        };
    }
}
