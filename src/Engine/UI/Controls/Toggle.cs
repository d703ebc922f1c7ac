namespace Tiv.Engine;

/// <summary>On or off. In a group, switching one on switches the others off.</summary>
public class Toggle : Control
{
    [Authored] private bool _on;
    private ToggleGroup? _group;

    /// <summary>Setting it tells everybody who listens.</summary>
    public bool On
    {
        get => _on;
        set => Set(value, tell: true);
    }

    /// <summary>Shown while it is on.</summary>
    public Graphic? Mark { get; set; }

    /// <summary>Pictures while it is on, in place of a mark.</summary>
    public ControlFaces? OnFaces { get; set; }

    /// <summary>A text that is fainter while it is off.</summary>
    public Graphic? Caption { get; set; }

    /// <summary>Factors on the text's colour: resting, under the pointer, pressed, and switched off.</summary>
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
            Caption.Tint = state == ControlState.Off ? colors.Off : _on ? Color.White : state == ControlState.Normal ? colors.Normal : colors.Hover;
        }
    }

    /// <summary>Also called when only the picture has to follow.</summary>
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

/// <summary>Of the toggles in it that are shown, at most one is on.</summary>
public class ToggleGroup : Component
{
    /// <summary>The one that is on may be switched off.</summary>
    public bool AllowNone { get; set; }

    internal List<Toggle> Members { get; } = [];

    internal bool IsLast(Toggle toggle) => Members.Contains(toggle) && !Members.Exists(other => other.On && !ReferenceEquals(other, toggle));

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
