namespace Tiv.Engine;

/// <summary>Connects a control to an operation of its window, as a template says.</summary>
public sealed class TemplateCall : Component
{
    public Component? Receiver { get; set; }
    public string Method { get; set; } = "";

    /// <summary>Given to the operation, if it takes one. "self" is the component that the wire lies on.</summary>
    public string? Argument { get; set; }

    protected override void OnCreate()
    {
        switch (Node.Get<Control>())
        {
            case Button button: button.Clicked.Add(() => Send(null)); break;
            case Toggle toggle: toggle.Changed.Add(on => Send(on)); break;
            case Slider slider: slider.Changed.Add(value => Send(value)); break;
            case TextInput input: input.Ended.Add(text => Send(text)); break;
        }
    }

    private void Send(object? value)
    {
        if (Receiver != null)
        {
            Receiver.Node.Call(Method, Argument ?? value);
        }
    }
}
