/*
 * Finds message names by reflection on the first call to Name and keeps them; an unknown number is
 * returned as digits.
 */
using System.Reflection;

namespace Tiv;

internal static partial class Protocol
{
    /// <summary>
    /// A lookup allows several names for one number, where a dictionary would throw.
    /// </summary>
    private static readonly Lazy<ILookup<int, string>> s_names = new(static () =>
        typeof(Protocol).GetFields(BindingFlags.Static | BindingFlags.Public)
            .Where(static field => field.IsLiteral && field.Name.Length > 3 && field.Name[..3] is "CS_" or "SC_")
            .ToLookup(static field => (int)field.GetRawConstantValue()!, static field => field.Name));

    /// <summary>The name of a message, for logs.</summary>
    public static string Name(int id) => s_names.Value[id].FirstOrDefault() ?? $"{id}";
}
