/*
 * Finds by reflection which members of a type are columns, and in which order, and gives access to
 * them. CTableReader asks for a layout through Of or Below and goes through its Columns, setting
 * each value with Set or SetList. Layouts are kept by type and ancestor, so the reflection isn't
 * repeated for each row.
 */
using System.Collections;
using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;

namespace Tiv;

/// <summary>The columns of a record type, found once by their <see cref="CellAttribute"/>s.</summary>
[Lasts(Life.Program)]
internal sealed class RowLayout
{
    /// <summary>
    /// Each type in the line of inheritance is searched separately, so inherited members have to be
    /// left out or they would appear twice.
    /// </summary>
    private const BindingFlags Own = BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
    private const BindingFlags Anywhere = BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;

    /// <summary>
    /// Concurrent, as tables are also read on other threads. The second type is null for a complete
    /// layout.
    /// </summary>
    private static readonly ConcurrentDictionary<(Type, Type?), RowLayout> s_known = new();

    private RowLayout(Type type, Type? above)
    {
        // Ancestors runs from the type upwards, so the result is reversed to put base columns
        // first. If C derives from B and B from A, Below(C, A) gives B, C.
        Type[] line = [.. Ancestors(type).TakeWhile(ancestor => ancestor != above).Reverse()];
        // Sorted by line within each type only, as line numbers of different types can't be
        // compared. Moving a marked member therefore changes which cell it gets, and two on one
        // line would have no defined order.
        Columns = [.. line.SelectMany(static part => part.GetMembers(Own)
            .Select(static member => (Member: member, Cell: member.GetCustomAttribute<CellAttribute>()))
            .Where(static column => column.Cell != null)
            .OrderBy(static column => column.Cell!.Line)
            .Select(static column => new Column(column.Member, column.Cell!)))];
    }

    public Column[] Columns { get; }

    public static RowLayout Of(Type type) => Below(type, null);

    /// <summary>Only the columns that a type adds to those of its ancestor.</summary>
    public static RowLayout Below(Type type, Type? ancestor) =>
        s_known.GetOrAdd((type, ancestor), static key => new RowLayout(key.Item1, key.Item2));

    private static IEnumerable<Type> Ancestors(Type type)
    {
        for (Type? at = type; at != null && at != typeof(object) && at != typeof(ValueType); at = at.BaseType)
        {
            yield return at;
        }
    }

    /// <summary>A column, or a list of equal columns side by side.</summary>
    internal sealed class Column
    {
        private readonly FieldInfo? _field;
        private readonly PropertyInfo? _property;
        private readonly MemberInfo? _count;
        private readonly bool _isArray;

        public Column(MemberInfo member, CellAttribute cell)
        {
            (_field, _property) = (member as FieldInfo, member as PropertyInfo);
            (Name, Cell) = (member.Name, cell);
            Type type = _field?.FieldType ?? _property!.PropertyType;
            _isArray = type.IsArray;
            IsList = type.IsArray || (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>));
            Item = type.IsArray ? type.GetElementType()! : IsList ? type.GetGenericArguments()[0] : type;
            // Numbers, flags, enums, texts and dates take one cell; all other types are read as
            // nested records by their own [Cell] members.
            IsRecord = !Item.IsEnum && !Item.IsPrimitive && Item != typeof(string) && Item != typeof(DateTime);
            // Looked up in the type that declares the list. A wrong name in CountOf fails here,
            // when the layout is built.
            _count = cell.CountOf == null ? null : member.DeclaringType!.GetMember(cell.CountOf, Anywhere)[0];
        }

        public string Name { get; }
        public CellAttribute Cell { get; }
        public Type Item { get; }
        public bool IsList { get; }
        public bool IsRecord { get; }

        /// <summary>
        /// Takes the current value from the row, so the counting member has to be filled first. For
        /// a static member the row is ignored.
        /// </summary>
        public int Count(object row) => _count switch
        {
            null => Cell.Count,
            FieldInfo field => Convert.ToInt32(field.GetValue(row), CultureInfo.InvariantCulture),
            var member => Convert.ToInt32(((PropertyInfo)member).GetValue(row), CultureInfo.InvariantCulture),
        };

        public void Set(object row, object? value)
        {
            if (_field != null)
            {
                _field.SetValue(row, value);
            }
            else
            {
                // Without this flag an exception from a setter would arrive as a
                // TargetInvocationException, which the handlers in CTableReader don't catch.
                _property!.SetValue(row, value, BindingFlags.DoNotWrapExceptions, null, null, null);
            }
        }

        public void SetList(object row, List<object> values)
        {
            if (_isArray)
            {
                // The member needs an array or list of its exact item type, so the boxed values
                // are copied into a new one.
                var array = Array.CreateInstance(Item, values.Count);
                ((ICollection)values).CopyTo(array, 0);
                Set(row, array);
                return;
            }
            var list = (IList)Activator.CreateInstance(typeof(List<>).MakeGenericType(Item))!;
            values.ForEach(value => list.Add(value));
            Set(row, list);
        }
    }
}
