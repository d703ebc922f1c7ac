/*
 * Checks that saved accounts survive a round trip to disk. Fill uses reflection to give the kept
 * members of an AccountFile values from Some, which builds nested objects in turn. After saving
 * and reading again, Write flattens both object trees into lines of path and value, and the two
 * sets must agree. Fill and Write both choose members through Kept, so whatever it leaves out is
 * neither filled nor compared. A second test makes one write fail and looks at what the later
 * writes leave on disk.
 */
using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;
using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>What players have earned is there again on the next day.</summary>
public sealed class SaveTests
{
    /// <summary>State that belongs to the running world, which works it out anew when it starts.</summary>
    private static readonly string[] s_madeAnew =
    [
        nameof(Castle.Phase), nameof(Castle.BidsFrom), nameof(Castle.BidsUntil), nameof(Castle.WarFrom), nameof(Castle.Fought),
        nameof(Comment.Id), nameof(Comment.FirstLikes), nameof(Comment.FirstDislikes),
    ];

    /// <summary>
    /// Types being built further up in the recursion of Some. Without it, a type that contains
    /// itself would be built forever.
    /// </summary>
    private readonly HashSet<Type> _open = [];
    private int _last;

    [Fact]
    public void EverythingSavedComesBack()
    {
        string path = Path.Combine(PathHelper.DataFolder, "accounts.json");
        AccountFile file = AccountFile.Read(path);
        Fill(file);
        Assert.Single(Assert.Single(file.Accounts).Characters).WornSet = 1; // there are only two
        file.Accounts.ForEach(static account => account.JoinShelves()); // old saves had several storages
        file.Save();
        List<string> saved = [], read = [];
        Write(file, "", saved);
        Write(AccountFile.Read(path), "", read);
        // Two empty lists would agree as well, so this guards the comparison below.
        Assert.True(saved.Count > 500, "Hardly anything was filled.");
        // Except compares sets, so the order of lines doesn't matter. Each line carries its path,
        // so a value that turns up in another place still counts as a difference.
        Assert.Empty(saved.Except(read));
        Assert.Empty(read.Except(saved));
    }

    /// <summary>The disk refuses one save and takes the next. The one that had to wait may not come back over it.</summary>
    [Fact]
    public void TheLastWordStays()
    {
        string path = Path.Combine(PathHelper.DataFolder, "word"), other = Path.Combine(PathHelper.DataFolder, "other");
        string inTheWay = Directory.CreateDirectory(path + ".new").FullName;
        Assert.False(SafeFile.Write(path, "old"u8));
        Assert.Single(FreshStateAttribute.TakeErrors());
        Directory.Delete(inTheWay);
        Assert.True(SafeFile.Write(path, "new"u8));
        Assert.True(SafeFile.Write(other, "other"u8)); // whatever still waits is written now, too
        Assert.Equal("new", File.ReadAllText(path));
    }

    /// <summary>
    /// Takes the backing fields of auto-properties which the type itself declares, not those of its
    /// base types. Names in s_madeAnew are matched without their class, so a property called Id or
    /// Phase is skipped wherever it occurs.
    /// </summary>
    private static IEnumerable<FieldInfo> Kept(Type type)
    {
        const BindingFlags Own = BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        return type.GetFields(Own).Where(static field => field.IsDefined(typeof(CompilerGeneratedAttribute))
            && !Array.Exists(s_madeAnew, name => field.Name == $"<{name}>k__BackingField"));
    }

    private void Fill(object owner)
    {
        foreach (FieldInfo field in Kept(owner.GetType()))
        {
            field.SetValue(owner, Some(field.FieldType));
        }
    }

    /// <summary>A value that differs from all others, as far as its type allows.</summary>
    private object? Some(Type type)
    {
        int next = ++_last;
        if (type == typeof(string))
        {
            return $"text {next}";
        }
        if (type == typeof(bool))
        {
            return true;
        }
        if (Nullable.GetUnderlyingType(type) is { } inner)
        {
            return Some(inner);
        }
        if (type.IsEnum)
        {
            return Enum.ToObject(type, 1);
        }
        if (type.IsPrimitive)
        {
            // Gives 1 to 127, which fits even an sbyte and is never the default zero: 126 becomes
            // 127, and 127 becomes 1. Numbers therefore repeat, unlike texts.
            return Convert.ChangeType(next % sbyte.MaxValue + 1, type, null);
        }
        if (type.IsArray)
        {
            var row = Array.CreateInstance(type.GetElementType()!, 2);
            row.SetValue(Some(type.GetElementType()!), 0);
            row.SetValue(Some(type.GetElementType()!), 1);
            return row;
        }
        if (type.IsAssignableTo(typeof(IEnumerable)))
        {
            object many = Activator.CreateInstance(type)!;
            // The type arguments are also the parameters of Add: one for a list, key and value for
            // a dictionary. A dictionary from string to int that is itself number 4 gets the key
            // "text 5" and the value 7.
            type.GetMethod("Add", type.GenericTypeArguments)!.Invoke(many, [.. type.GenericTypeArguments.Select(Some)]);
            return many;
        }
        if (!_open.Add(type))
        {
            return null; // it holds one of its own kind
        }
        // No constructor runs, so types with constructor parameters work too, and members that
        // Kept leaves out stay at their defaults.
        object one = RuntimeHelpers.GetUninitializedObject(type);
        Fill(one);
        _open.Remove(type);
        return one;
    }

    private static void Write(object? value, string path, List<string> lines)
    {
        if (value is null or string or ValueType and not IEnumerable)
        {
            lines.Add($"{path} = {value}");
        }
        else if (value is IDictionary table)
        {
            // Entries are named by key, not by position, so a table may come back in another
            // order. Other collections are named by position, and there the order counts.
            foreach (DictionaryEntry entry in table)
            {
                Write(entry.Value, $"{path}[{entry.Key}]", lines);
            }
        }
        else if (value is IEnumerable many)
        {
            int at = 0;
            foreach (object? one in many)
            {
                Write(one, $"{path}[{at++}]", lines);
            }
        }
        else
        {
            foreach (FieldInfo field in Kept(value.GetType()))
            {
                // Cuts the property's name out of the field's name: "<Gold>k__BackingField"
                // becomes "Gold".
                Write(field.GetValue(value), $"{path}.{field.Name[1..field.Name.IndexOf('>')]}", lines);
            }
        }
    }
}
