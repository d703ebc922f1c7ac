using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;

namespace Tiv.Engine;

/// <summary>
/// Marks a private field with plain data that templates set, so that copies take it over. On a class it applies to all
/// of its fields.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Class | AttributeTargets.Struct)]
public sealed class AuthoredAttribute : Attribute;

/// <summary>Marks a field that copies don't take over.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class NotCopiedAttribute : Attribute;

/// <summary>A value that decides itself how a copy takes it over; for example the listeners that a template has connected.</summary>
public interface ICopied
{
    object CopyFor(Func<EngineObject, EngineObject> inCopy);
}

/// <summary>
/// Decides which fields a copy of a component takes over: public plain data, marked private data, and all references to
/// engine objects. Subscriptions, caches and listeners aren't copied.
/// </summary>
internal static class AuthoredFields
{
    private static readonly ConcurrentDictionary<Type, (FieldInfo Field, bool Plain)[]> s_known = new();

    public static void Copy(Component from, Component to, Dictionary<EngineObject, EngineObject> made)
    {
        foreach ((FieldInfo field, bool plain) in s_known.GetOrAdd(from.GetType(), Find))
        {
            object? value = field.GetValue(from);
            field.SetValue(to, plain ? value : Map(value, made));
        }
    }

    private static (FieldInfo, bool)[] Find(Type type)
    {
        List<FieldInfo> fields = [];
        for (Type? at = type; at != null && at != typeof(Component); at = at.BaseType)
        {
            const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
            fields.AddRange(at.GetFields(Own).Where(IsAuthored));
        }
        return [.. fields.Select(static field => (field, HoldsNoReference(field.FieldType)))];
    }

    private static bool IsAuthored(FieldInfo field)
    {
        if (field.IsDefined(typeof(NotCopiedAttribute)))
        {
            return false;
        }
        Type type = field.FieldType;
        Type item = ItemType(type) ?? type;
        if (typeof(EngineObject).IsAssignableFrom(item)
            || typeof(ICopied).IsAssignableFrom(type)
            || field.IsDefined(typeof(AuthoredAttribute)))
        {
            return true;
        }
        bool isOpen = field.IsPublic
            || BehindPublicProperty(field)
            || field.DeclaringType!.IsDefined(typeof(AuthoredAttribute), inherit: false);
        return isOpen && IsPlain(item);
    }

    private static bool HoldsNoReference(Type type) =>
        type == typeof(string) || type.IsPrimitive || type.IsEnum ||
        (type.IsValueType && !type.IsGenericType && !type.IsDefined(typeof(AuthoredAttribute)) && !typeof(ICopied).IsAssignableFrom(type));

    private static bool BehindPublicProperty(FieldInfo field) =>
        field.Name.StartsWith('<') &&
        field.DeclaringType!.GetProperty(field.Name[1..field.Name.IndexOf('>')])?.SetMethod?.IsPublic == true;

    private static bool IsPlain(Type type) =>
        type == typeof(string) || type.IsPrimitive || type.IsEnum || type.IsDefined(typeof(AuthoredAttribute)) ||
        (type.IsValueType && !type.IsGenericType);

    private static Type? ItemType(Type type) =>
        type.IsArray ? type.GetElementType()
        : type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? type.GetGenericArguments()[0]
        : null;

    private static object? Map(object? value, Dictionary<EngineObject, EngineObject> made)
    {
        switch (value)
        {
            case null or string:
                return value;
            case EngineObject reference:
                return made.GetValueOrDefault(reference, reference);
            case ICopied own:
                return own.CopyFor(reference => made.GetValueOrDefault(reference, reference));
            case Array { Rank: 1 } array:
                Array twin = Array.CreateInstance(array.GetType().GetElementType()!, array.Length);
                for (int i = 0; i < array.Length; i++)
                {
                    twin.SetValue(Map(array.GetValue(i), made), i);
                }
                return twin;
            case IList list:
                var copy = (IList)Activator.CreateInstance(value.GetType())!;
                foreach (object? item in list)
                {
                    copy.Add(Map(item, made));
                }
                return copy;
            default:
                return value.GetType().IsDefined(typeof(AuthoredAttribute)) ? MapOwn(value, made) : value;
        }
    }

    /// <summary>Copies a small record that holds references, such as the parts of a tab.</summary>
    private static object MapOwn(object value, Dictionary<EngineObject, EngineObject> made)
    {
        object twin = Activator.CreateInstance(value.GetType())!;
        foreach (FieldInfo field in value.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic))
        {
            field.SetValue(twin, Map(field.GetValue(value), made));
        }
        return twin;
    }
}
