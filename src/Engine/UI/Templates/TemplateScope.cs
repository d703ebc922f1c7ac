/*
 * Puts widgets, plain values and nested objects into the fields and properties of a target object,
 * which it finds by name through reflection. The target is the record if one was given, otherwise
 * the owner component. Fill and Inside store through Put, which also extends lists and arrays, and
 * note the name in _filled. CheckFilled reads that set, so it has to run after the elements have
 * been handled. A scope made by Inside has its own set, and its missing fields are reported only
 * if it is checked itself.
 */
using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using System.Xml.Linq;

namespace Tiv.Engine;

/// <summary>A component whose fields are filled by the elements below it.</summary>
internal sealed class TemplateScope(Component owner, TemplateScope? outer, string path, object? record = null)
{
    /// <summary>
    /// DeclaredOnly goes with the walks up the base types below. Reflection doesn't return the
    /// private fields of a base class when the derived class is asked, so each level is asked
    /// separately.
    /// </summary>
    private const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
    /// <summary>
    /// Shared by all scopes, so the key includes the target's type. A failed search is kept too, as
    /// null.
    /// </summary>
    private static readonly ConcurrentDictionary<(Type, string), MemberInfo?> s_members = new();
    private static readonly ConcurrentDictionary<Type, MemberInfo[]> s_wanted = new();
    private readonly HashSet<string> _filled = [];
    private readonly object _target = record ?? owner;

    public Component Owner { get; } = owner;
    public TemplateScope? Outer { get; } = outer;

    /// <summary>The type of the field with that name; for a list, the type of its entries.</summary>
    public Type? Expected(string name) => Find(name) is { } member ? Item(TypeOf(member)) ?? TypeOf(member) : null;

    public void Fill(string name, Node node, XObject place, Component? exact = null)
    {
        if (Find(name) is not { } member)
        {
            throw TemplateFault.At(path, place, $"{_target.GetType().Name} has no field {name}.");
        }
        Type type = TypeOf(member);
        Type? item = Item(type);
        // The exact component wins if its type fits. Otherwise, also when it is null, the node is
        // searched for a fitting one. For a List<Button> the type asked for is Button, not the
        // list.
        object value = ((item ?? type).IsInstanceOfType(exact) ? exact : Widget(node, item ?? type))
            ?? throw TemplateFault.At(path, place, $"{_target.GetType().Name}.{name} needs a {(item ?? type).Name}.");
        Put(member, type, item, value);
        _filled.Add(name);
    }

    /// <summary>Opens a small class inside the owner, for example one that holds the texts of a price. The elements below fill its fields.</summary>
    public TemplateScope Inside(string name, XObject place)
    {
        MemberInfo member = Find(name) ?? throw TemplateFault.At(path, place, $"{_target.GetType().Name} has no field {name}.");
        Type type = TypeOf(member);
        Type? item = Item(type);
        if (!(item ?? type).IsDefined(typeof(AuthoredAttribute)))
        {
            throw TemplateFault.At(path, place,
                $"{(item ?? type).Name} isn't marked as [Authored], so copies of the window would lose {name}.");
        }
        // A single field keeps the object it already has, so a second element of the same name
        // continues to fill it. A list or array gets a new entry each time. The type needs a
        // constructor without parameters.
        object value = (item == null ? Get(member) : null) ?? Activator.CreateInstance(item ?? type)!;
        Put(member, type, item, value);
        _filled.Add(name);
        return new TemplateScope(Owner, this, path, value);
    }

    public void Set(string name, string value, XObject place)
    {
        MemberInfo member = Find(name) ?? throw TemplateFault.At(path, place, $"{_target.GetType().Name} has no field {name}.");
        object? converted;
        try
        {
            // Converts to the member's own type, not to the type of a list's entries. Only this
            // step is inside the try, so an exception from a property's setter isn't reported as a
            // wrong word.
            converted = TemplateValues.Convert(value, TypeOf(member));
        }
        catch (Exception error) when (error is ArgumentException or FormatException or OverflowException or KeyNotFoundException)
        {
            throw TemplateFault.At(path, place, $"\"{value}\" is no {TypeOf(member).Name} for {_target.GetType().Name}.{name}.");
        }
        Set(member, converted);
    }

    /// <summary>
    /// The caller must know that the member exists, because no fault with a place is raised here.
    /// </summary>
    public void Set(string name, object value) => Set(Find(name)!, value);

    /// <summary>
    /// Null can mean that there is no such member, that it can't be read, or that its value is
    /// null.
    /// </summary>
    public object? Value(string name) => Find(name) is { } member ? Get(member) : null;

    /// <summary>Sets the text of a label. The game's own labels take the key of a text instead of the text itself.</summary>
    public void SetText(string text)
    {
        // The member is searched on the target, so any class that declares or inherits LocalKey
        // gets the key. Without it, the owner has to be a Label.
        if (Find("LocalKey") is { } key)
        {
            Set(key, text);
        }
        else
        {
            ((Label)Owner).Text = text;
        }
    }

    /// <summary>Reports the fields that no element has filled.</summary>
    public void CheckFilled(List<string> faults)
    {
        foreach (MemberInfo member in s_wanted.GetOrAdd(_target.GetType(), FindWanted))
        {
            // A value set by an initialiser or by Set counts as well, though neither adds to
            // _filled. Fields of a plain value type are never null and so are never reported.
            if (!_filled.Contains(member.Name) && Get(member) is null)
            {
                faults.Add($"{path}: {_target.GetType().Name}.{member.Name} ({TypeOf(member).Name}) has no element.");
            }
        }
    }

    private static MemberInfo[] FindWanted(Type target)
    {
        List<MemberInfo> wanted = [];
        // Stops at Component, whose own members no template has to fill. A record doesn't derive
        // from it, so there the walk ends after object.
        for (Type? type = target; type != null && type != typeof(Component); type = type.BaseType)
        {
            // without methods, because the runtime keeps everything that was asked for in memory
            MemberInfo[] own = [.. type.GetFields(Own), .. type.GetProperties(Own)];
            wanted.AddRange(own.Where(static member => member.GetCustomAttribute<WidgetAttribute>() is { Optional: false }));
        }
        return [.. wanted];
    }

    public static object? Widget(Node node, Type type)
    {
        if (type == typeof(Node))
        {
            return node;
        }
        // The first fitting component in the node's order wins. Derived classes and
        // implementations of an interface fit too.
        foreach (Component component in node.Components)
        {
            if (type.IsInstanceOfType(component))
            {
                return component;
            }
        }
        return null;
    }

    /// <summary>Sets a field. If it is a list or an array, the element is added to it.</summary>
    private void Put(MemberInfo member, Type type, Type? item, object value)
    {
        if (item == null)
        {
            Set(member, value);
        }
        else if (type.IsArray)
        {
            var old = (Array?)Get(member);
            // Arrays can't grow, so each element makes a copy that is one longer: null becomes
            // length 1, and length 2 becomes 3 with the new value at index 2.
            Array longer = Array.CreateInstance(item, (old?.Length ?? 0) + 1);
            old?.CopyTo(longer, 0);
            longer.SetValue(value, longer.Length - 1);
            Set(member, longer);
        }
        else
        {
            var list = (IList?)Get(member) ?? (IList)Activator.CreateInstance(type)!;
            list.Add(value);
            Set(member, list);
        }
    }

    /// <summary>
    /// Only arrays and List&lt;&gt; itself count as collections. Any other type, such as
    /// IList&lt;&gt;, gives null and is treated as a single value.
    /// </summary>
    private static Type? Item(Type type) =>
        type.IsArray ? type.GetElementType()
        : type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? type.GetGenericArguments()[0]
        : null;

    private static Type TypeOf(MemberInfo member) => member is FieldInfo field ? field.FieldType : ((PropertyInfo)member).PropertyType;

    private MemberInfo? Find(string name) => s_members.GetOrAdd((_target.GetType(), name), static key =>
    {
        // Starts at the most derived class, so a member that hides one of a base class is found
        // first.
        for (Type? type = key.Item1; type != null; type = type.BaseType)
        {
            if (((MemberInfo?)type.GetField(key.Item2, Own) ?? type.GetProperty(key.Item2, Own)) is { } found)
            {
                return found;
            }
        }
        return null;
    });

    private object? Get(MemberInfo member) =>
        member is FieldInfo field ? field.GetValue(_target)
        : member is PropertyInfo { CanRead: true } property ? property.GetValue(_target)
        : null;

    private void Set(MemberInfo member, object? value)
    {
        if (member is FieldInfo field)
        {
            field.SetValue(_target, value);
        }
        else
        {
            ((PropertyInfo)member).SetValue(_target, value);
        }
    }
}
