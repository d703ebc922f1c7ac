/*
 * Begin walks through a holder's fields by reflection and records actions that put the present
 * state back; End runs those whose life is over. Singleton calls Begin after construction and
 * MonoSingleton after Init, so whatever these set counts as the first state. Remember handles the
 * fields of this namespace's objects, RememberContent what lies inside arrays, reactive values and
 * collections, and the two call each other. Actions run in the order they were recorded, which
 * lets a collection be cleared before its first entries return.
 */
using System.Collections;
using System.Reflection;
using R3;

namespace Tiv;

/// <summary>When a life ends, resets all values in <see cref="CNetData"/> and the singletons that belong to it. Signals and scene objects aren't changed.</summary>
internal static class Lifetimes
{
    /// <summary>
    /// Reflection doesn't return a base class's private fields, so Remember visits each class in
    /// turn, and DeclaredOnly keeps inherited fields from being recorded twice.
    /// </summary>
    private const BindingFlags OwnFields = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>
    /// Compares holders by reference, so two that count as equal keep separate records. An entry
    /// keeps its holder in memory until Forget.
    /// </summary>
    [Lasts(Life.Program)] private static readonly Dictionary<object, List<Part>> s_holders = new(ReferenceEqualityComparer.Instance);

    /// <summary>A value, its life, and the action that resets it.</summary>
    private readonly record struct Part(Life Life, Action PutBack);

    /// <summary>Takes the holder's present values as those to reset it to.</summary>
    public static void Begin(object holder)
    {
        var parts = new List<Part>();
        Remember(holder, Life.Character, parts, new HashSet<object>(ReferenceEqualityComparer.Instance));
        s_holders[holder] = parts;
    }

    public static void Forget(object holder) => s_holders.Remove(holder);

    public static void End(Life life)
    {
        // Iterates over a copy, because a reset can set off other code that begins or forgets a
        // holder.
        foreach (List<Part> parts in s_holders.Values.ToArray())
        {
            foreach (Part part in parts)
            {
                // Relies on the order of the enum: ending Session also resets Map and Character
                // values.
                if (part.Life <= life)
                {
                    part.PutBack();
                }
            }
        }
    }

    /// <summary>The life marked on a field or on its type; null if neither is marked.</summary>
    public static Life? Of(FieldInfo field)
    {
        // The compiler names the field behind a property Gold "<Gold>k__BackingField", and a mark
        // on the property isn't on that field. The name between the brackets therefore leads back
        // to the property.
        MemberInfo member = field.Name.StartsWith('<')
            && field.DeclaringType!.GetProperty(field.Name[1..field.Name.IndexOf('>')], OwnFields | BindingFlags.Static) is { } property
            ? property : field;
        return (member.GetCustomAttribute<LastsAttribute>() ?? field.FieldType.GetCustomAttribute<LastsAttribute>())?.Life;
    }

    private static void Remember(object owner, Life life, List<Part> parts, HashSet<object> known)
    {
        // Ends circular references. An object reached by two ways keeps the life of the first.
        if (!known.Add(owner))
        {
            return;
        }
        for (Type type = owner.GetType(); IsOurs(type); type = type.BaseType!)
        {
            // A class's mark covers only the fields declared in that class; without one, the life
            // passed down from the owner applies.
            Life usual = type.GetCustomAttribute<LastsAttribute>(inherit: false)?.Life ?? life;
            foreach (FieldInfo field in type.GetFields(OwnFields))
            {
                Life own = Of(field) ?? usual;
                if (own == Life.Program || IsOfScene(field.FieldType))
                {
                    continue;
                }
                object? first = field.GetValue(owner);
                // A readonly field can't be set again, but the object in it can still change, so
                // its content is recorded below either way.
                if (!field.IsInitOnly)
                {
                    parts.Add(new Part(own, () => field.SetValue(owner, first)));
                }
                RememberContent(first, own, parts, known);
            }
        }
    }

    private static void RememberContent(object? value, Life life, List<Part> parts, HashSet<object> known)
    {
        // These need no record of their own: strings and delegates can't change, and a struct is
        // restored whole with its field.
        if (value is null or string or Delegate or ValueType)
        {
            return;
        }
        Type type = value.GetType();
        if (IsOurs(type))
        {
            Remember(value, life, parts, known);
        }
        if (value is Array array)
        {
            // Refills the same array rather than replacing it, so other references to it see the
            // reset too.
            var first = (Array)array.Clone();
            parts.Add(new Part(life, () => first.CopyTo(array, 0)));
            foreach (object? element in first)
            {
                RememberContent(element, life, parts, known);
            }
        }
        else if (Is(type, typeof(ReactiveProperty<>)))
        {
            PropertyInfo present = type.GetProperty(nameof(ReactiveProperty<>.Value))!;
            object? first = present.GetValue(value);
            parts.Add(new Part(life, () => present.SetValue(value, first)));
        }
        else if ((value is IEnumerable || Is(type, typeof(ObservableMap<,>)) || Is(type, typeof(ObservableList<>)))
            && type.GetMethod(nameof(IList.Clear), []) is { } clear)
        {
            // Must be recorded before the entries, or clearing would remove what was just put
            // back. A collection that is neither IDictionary nor IList comes back empty.
            parts.Add(new Part(life, clear.CreateDelegate<Action>(value)));
            RememberEntries(value, life, parts, known);
        }
    }

    /// <summary>Remembers the first entries of the few collections that don't begin empty.</summary>
    private static void RememberEntries(object collection, Life life, List<Part> parts, HashSet<object> known)
    {
        if (collection is IDictionary { Count: > 0 } map)
        {
            foreach (DictionaryEntry entry in map)
            {
                parts.Add(new Part(life, () => map[entry.Key] = entry.Value));
                RememberContent(entry.Value, life, parts, known);
            }
        }
        else if (collection is IList { Count: > 0 } list)
        {
            foreach (object? entry in list)
            {
                parts.Add(new Part(life, () => list.Add(entry)));
                RememberContent(entry, life, parts, known);
            }
        }
    }

    private static bool IsOurs(Type type) => type.Namespace == nameof(Tiv);
    private static bool Is(Type type, Type kind) => type.IsGenericType && type.GetGenericTypeDefinition() == kind;

    /// <summary>True for types that aren't reset: nodes, components, sounds and routines end with their scene, and signals keep their listeners.</summary>
    private static bool IsOfScene(Type type) =>
        typeof(Component).IsAssignableFrom(type)
        || (type is { IsClass: true, IsGenericType: false } && type.Assembly == typeof(Component).Assembly);
}
