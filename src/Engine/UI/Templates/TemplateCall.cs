namespace Tiv.Engine;

/// <summary>Calls a method of the window when a control is used, as its template says.</summary>
public sealed class TemplateCall : Component
{
    public Component? Receiver { get; set; }
    public string Method { get; set; } = "";

    /// <summary>Passed to the method in place of the control's value. "self" stands for the component to which the call belongs.</summary>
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
