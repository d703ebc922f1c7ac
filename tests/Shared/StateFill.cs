/*
 * Changes an object's state by reflection, so that a later reset has something to undo. Fill goes
 * through the fields that StateText names and descends into the game's own objects. Other finds a
 * different value for a simple one, and Some makes a value where there was none or where a
 * collection needs an element.
 */
using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;
using R3;

namespace Tiv;

/// <summary>Fills the game's state with values, to test whether it is reset.</summary>
internal static class StateFill
{
    /// <summary>Changes every value, and adds an element to each collection.</summary>
    public static void Fill(object owner, Life life, HashSet<object>? known = null)
    {
        // Compares by reference, so that objects that refer to each other end the recursion, while
        // equal but separate ones are both filled.
        known ??= new HashSet<object>(ReferenceEqualityComparer.Instance);
        if (!known.Add(owner))
        {
            return;
        }
        foreach (FieldInfo field in StateText.Fields(owner, life))
        {
            object? value = field.GetValue(owner);
            // Readonly fields keep their object, and only its content is changed below. The same
            // happens when Other has no replacement.
            if (!field.IsInitOnly && Other(field.FieldType, value) is { } other)
            {
                field.SetValue(owner, other);
            }
            else if (value is Array array)
            {
                for (int i = 0; i < array.Length; i++)
                {
                    array.SetValue(Other(array.GetType().GetElementType()!, array.GetValue(i)) ?? array.GetValue(i), i);
                }
            }
            else if (value != null && StateText.IsOurs(value.GetType()) && value is not IEnumerable)
            {
                Fill(value, life, known);
            }
            else if (value?.GetType() is { IsGenericType: true } reactive
                && reactive.GetGenericTypeDefinition() == typeof(ReactiveProperty<>))
            {
                PropertyInfo content = reactive.GetProperty("Value")!;
                // Content without another value, such as an object, is set to null, which is a
                // change too.
                content.SetValue(value, Other(content.PropertyType, content.GetValue(value)));
            }
            else if (value?.GetType() is { IsGenericType: true } type && Array.Find(type.GetMethods(), Adds) is { } add)
            {
                add.Invoke(value, [.. add.GetParameters().Select(static parameter => Some(parameter.ParameterType))]);
            }
        }
    }

    private static bool Adds(MethodInfo method) =>
        method.Name is "Add" or "Enqueue" or "Push" or "Set" && method.GetParameters().Length > 0;

    /// <summary>
    /// Null as a result means that there is no replacement. Bool, string, DateTime and enums are
    /// IConvertible too, so they must stand before the numbers. A number becomes 1, or 2 if it was
    /// 1: 0 and 7 give 1.
    /// </summary>
    private static object? Other(Type type, object? value) => value switch
    {
        null => type.IsInterface || type.IsAbstract ? null : Some(type),
        bool on => !on,
        string text => text + "x",
        DateTime time => time.AddDays(1),
        Enum choice => Enum.ToObject(type, Convert.ToInt32(choice, null) == 1 ? 2 : 1),
        IConvertible number => Convert.ChangeType(Convert.ToDouble(number, null) == 1 ? 2 : 1, Nullable.GetUnderlyingType(type) ?? type, null),
        _ => null,
    };

    /// <summary>
    /// Runs no constructor, so it works for types that need arguments, but the object's fields are
    /// all zero or null. An empty int? gets 0, which still differs from null.
    /// </summary>
    private static object Some(Type type) => type == typeof(string) ? "x" : type.IsArray ? Array.CreateInstance(type.GetElementType()!, 1)
        : Nullable.GetUnderlyingType(type) is { } inner ? Some(inner) : RuntimeHelpers.GetUninitializedObject(type);
}
