using System.Reflection;

namespace Tiv;

/// <summary>The option that a row edits: the one its use type is named after, unless that names another.</summary>
internal sealed class OptionLink
{
    private const string Prefix = "EOption";

    private readonly PropertyInfo _option;

    public OptionLink(Enum useType)
    {
        string name = useType.ToString();
        string option = useType.GetType().GetField(name)?.GetCustomAttribute<EditsAttribute>()?.Option ?? name[Math.Min(Prefix.Length, name.Length)..];
        _option = typeof(COption).GetProperty(option) ?? throw new ArgumentException($"{name} edits no option.");
    }

    public string Name => _option.Name;

    /// <summary>Switches count as 0 and 1, choices by their place.</summary>
    public int Value
    {
        get => Convert.ToInt32(_option.GetValue(null), System.Globalization.CultureInfo.InvariantCulture);
        set => _option.SetValue(null, _option.PropertyType.IsEnum ? Enum.ToObject(_option.PropertyType, value) : _option.PropertyType == typeof(bool) ? value != 0 : value);
    }
}

/// <summary>For use types whose option has a name of its own.</summary>
[AttributeUsage(AttributeTargets.Field)]
internal sealed class EditsAttribute(string option) : Attribute
{
    public string Option => option;
}
