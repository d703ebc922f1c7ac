using System.Globalization;
using System.Reflection;

namespace Tiv;

/// <summary>Finds the option that a row edits. It has the same name as the row's use type, unless that has an <see cref="EditsAttribute"/>.</summary>
internal sealed class OptionLink
{
    private const string Prefix = "EOption";

    private readonly PropertyInfo _option;

    public OptionLink(Enum useType)
    {
        string name = useType.ToString();
        string? edited = useType.GetType().GetField(name)?.GetCustomAttribute<EditsAttribute>()?.Option;
        string option = edited ?? name[Math.Min(Prefix.Length, name.Length)..];
        _option = typeof(COption).GetProperty(option) ?? throw new ArgumentException($"{name} edits no option.");
    }

    public string Name => _option.Name;

    /// <summary>The option's value as a number: 0 or 1 for switches, the position for choices.</summary>
    public int Value
    {
        get => Convert.ToInt32(_option.GetValue(null), CultureInfo.InvariantCulture);
        set
        {
            object written = _option.PropertyType.IsEnum ? Enum.ToObject(_option.PropertyType, value)
                : _option.PropertyType == typeof(bool) ? value != 0
                : value;
            _option.SetValue(null, written);
        }
    }
}

/// <summary>Names the option of a use type if the two have different names.</summary>
[AttributeUsage(AttributeTargets.Field)]
internal sealed class EditsAttribute(string option) : Attribute
{
    public string Option => option;
}
