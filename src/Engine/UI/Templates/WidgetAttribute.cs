namespace Tiv.Engine;

/// <summary>A field that a template fills with the element of the same name.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class WidgetAttribute : Attribute
{
    /// <summary>Templates may leave it out; the code tests for it.</summary>
    public bool Optional { get; set; }
}
