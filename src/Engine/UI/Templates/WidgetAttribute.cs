namespace Tiv.Engine;

/// <summary>Marks a field that a template fills with the element of the same name.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class WidgetAttribute : Attribute
{
    /// <summary>Whether a template may leave out the element. The field can then be null.</summary>
    public bool Optional { get; set; }
}
