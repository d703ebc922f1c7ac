/*
 * Turns objects into sorted lines of path and value by reflection, so that two moments can be
 * compared. Of starts at each holder, and its inner Write descends through collections, reactive
 * properties and the program's own types until it reaches plain values. Fields decides which
 * fields are followed, by their life and type. Holders supplies the objects registered in
 * Lifetimes as starting points.
 */
using System.Collections;
using System.Reflection;
using R3;

namespace Tiv;

/// <summary>Writes the content of <see cref="CNetData"/> and the singletons as lines that can be compared.</summary>
internal static class StateText
{
    /// <summary>
    /// DeclaredOnly goes with the climb in Fields: private fields of a base class are only found on
    /// that class itself, and inherited ones would otherwise come up twice.
    /// </summary>
    private const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>All objects whose values are reset at the end of a life.</summary>
    public static object[] Holders
    {
        get
        {
            // The field is found by its name as text. Renaming it in Lifetimes still compiles, but
            // fails here at run time.
            FieldInfo holders = typeof(Lifetimes).GetField("s_holders", BindingFlags.Static | BindingFlags.NonPublic)!;
            return [.. ((IDictionary)holders.GetValue(null)!).Keys.Cast<object>()];
        }
    }

    /// <summary>The values, sorted by their path. Values that last longer than the given life are left out.</summary>
    public static SortedDictionary<string, string> Of(Life life, params IEnumerable<object> holders)
    {
        SortedDictionary<string, string> lines = new(StringComparer.Ordinal);
        foreach (object holder in holders)
        {
            // Each holder gets its own set, so an object shared by two holders is written under
            // both.
            Write(holder.GetType().Name, holder, new HashSet<object>(ReferenceEqualityComparer.Instance));
        }
        return lines;

        void Write(string place, object? value, HashSet<object> known)
        {
            // Collections come first, so a list type of the program is written by its entries, not
            // its fields. Strings are excluded, or they would fall apart into characters.
            // Observable collections that can't be enumerated are read through their _items field.
            if (value is IEnumerable and not string
                || (value != null && !IsOurs(value.GetType()) && value.GetType().Name.StartsWith("Observable", StringComparison.Ordinal)))
            {
                int at = 0;
                foreach (object? entry in value as IEnumerable ?? (IEnumerable)value.GetType().GetField("_items", Own)!.GetValue(value)!)
                {
                    if (entry?.GetType() is { IsGenericType: true } pair && pair.GetGenericTypeDefinition() == typeof(KeyValuePair<,>))
                    {
                        // Uses the key instead of the position, so a dictionary's order doesn't
                        // matter: the entry with key 7 is "[7]" wherever it stands.
                        Write($"{place}[{pair.GetProperty("Key")!.GetValue(entry)}]", pair.GetProperty("Value")!.GetValue(entry), known);
                    }
                    else
                    {
                        Write($"{place}[{at}]", entry, known);
                    }
                    at++;
                }
                // Written for empty collections too, so that "empty" leaves a line to compare.
                lines[$"{place}.Count"] = $"{at}";
            }
            else if (value is { } present && present.GetType() is { IsGenericType: true } type
                && type.GetGenericTypeDefinition() == typeof(ReactiveProperty<>))
            {
                // The wrapper adds nothing to the path: the value stands under the property's own
                // place.
                Write(place, type.GetProperty("Value")!.GetValue(present), known);
            }
            else if (value is { } record && IsOurs(record.GetType()) && !record.GetType().IsEnum)
            {
                /// <summary>
                /// An object already seen under this holder is not entered again, which ends
                /// circles of references. Structs are boxed anew at each read, so comparing
                /// references would tell nothing.
                /// </summary>
                if (record.GetType().IsValueType || known.Add(record))
                {
                    foreach (FieldInfo field in Fields(record, life))
                    {
                        Write($"{place}.{field.Name}", field.GetValue(record), known);
                    }
                }
            }
            else
            {
                // Null becomes an empty text; enums and types from elsewhere are written by their
                // ToString.
                lines[place] = $"{value}";
            }
        }
    }

    public static IEnumerable<FieldInfo> Fields(object owner, Life life)
    {
        // Climbs through the base classes and stops at the first one outside the namespace.
        for (Type type = owner.GetType(); IsOurs(type); type = type.BaseType!)
        {
            foreach (FieldInfo field in type.GetFields(Own))
            {
                // The field's own life counts first, then the one on the declaring class, then
                // Map.
                if ((Lifetimes.Of(field) ?? type.GetCustomAttribute<LastsAttribute>()?.Life ?? Life.Map) <= life
                    && !IsLeftAlone(field.FieldType))
                {
                    yield return field;
                }
            }
        }
    }

    /// <summary>
    /// Only exactly this namespace counts, not one nested in it.
    /// </summary>
    public static bool IsOurs(Type type) => type.Namespace == nameof(Tiv);

    /// <summary>
    /// Skips delegates, engine objects and classes from Node's namespace, but lets that namespace's
    /// structs and Observable collections through, as they can hold state.
    /// </summary>
    private static bool IsLeftAlone(Type type) => typeof(Delegate).IsAssignableFrom(type) || typeof(EngineObject).IsAssignableFrom(type)
        || (type.IsClass && type.Namespace == typeof(Node).Namespace && !type.Name.StartsWith("Observable", StringComparison.Ordinal))
        || type.Name.StartsWith("Composite", StringComparison.Ordinal);
}
