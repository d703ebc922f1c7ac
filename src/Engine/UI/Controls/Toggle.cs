namespace Tiv.Engine;

/// <summary>A control that is on or off. In a group, switching one on switches the others off.</summary>
public class Toggle : Control
{
    [Authored] private bool _on;
    private ToggleGroup? _group;

    /// <summary>Whether the toggle is on. Setting it calls all listeners.</summary>
    public bool On
    {
        get => _on;
        set => Set(value, tell: true);
    }

    /// <summary>A graphic that is shown while the toggle is on.</summary>
    public Graphic? Mark { get; set; }

    /// <summary>The pictures while the toggle is on, if it has no mark.</summary>
    public ControlFaces? OnFaces { get; set; }

    /// <summary>A text that is fainter while the toggle is off.</summary>
    public Graphic? Caption { get; set; }

    /// <summary>The factors for the text's colour in each state.</summary>
    public ControlColors? CaptionColors { get; set; }

    protected override ControlFaces? ShownFaces => _on && OnFaces != null ? OnFaces : Faces;

    public ToggleGroup? Group
    {
        get => _group;
        set
        {
            if (Running)
            {
                _group.Alive()?.Members.Remove(this);
                value.Alive()?.Members.Add(this);
            }
            _group = value;
        }
    }

    public Signal<bool> Changed { get; } = new();

    public void SetQuietly(bool on) => Set(on, tell: false);

    protected override void OnClick() => On = !_on;

    protected override void OnShown()
    {
        base.OnShown();
        _group.Alive()?.Members.Add(this);
        ShowMark();
    }

    protected override void OnHidden()
    {
        base.OnHidden();
        _group.Alive()?.Members.Remove(this);
    }

    protected override void ShowState(ControlState state, bool instant)
    {
        base.ShowState(state, instant);
        if (Caption != null && CaptionColors is { } colors)
        {
            Caption.Tint = state == ControlState.Off ? colors.Off
                : _on ? Color.White
                : state == ControlState.Normal ? colors.Normal
                : colors.Hover;
        }
    }

    /// <summary>Shows whether the toggle is on. Also called when nothing but the picture has to change.</summary>
    private void ShowMark()
    {
        if (Mark != null)
        {
            Mark.Node.ActiveSelf = _on;
        }
        Refresh(instant: true);
    }

    private void Set(bool on, bool tell)
    {
        if (_on == on || (!on && _group is { AllowNone: false } group && group != null && group.IsLast(this)))
        {
            return;
        }
        _on = on;
        ShowMark();
        if (on)
        {
            _group.Alive()?.SwitchOthersOff(this, tell);
        }
        if (tell)
        {
            Changed.Raise(on);
        }
    }
}

/// <summary>A group of toggles. At most one of its visible toggles is on.</summary>
public class ToggleGroup : Component
{
    /// <summary>Whether the player may switch off the toggle that is on, so that none is.</summary>
    public bool AllowNone { get; set; }

    internal List<Toggle> Members { get; } = [];

    internal bool IsLast(Toggle toggle) =>
        Members.Contains(toggle) && !Members.Exists(other => other.On && !ReferenceEquals(other, toggle));

    internal void SwitchOthersOff(Toggle chosen, bool tell)
    {
        foreach (Toggle member in Members.ToArray())
        {
            if (!ReferenceEquals(member, chosen) && member.On)
            {
                if (tell)
                {
                    member.On = false;
                }
                else
                {
                    member.SetQuietly(false);
                }
            }
        }
    }
}
