namespace Tiv;

/// <summary>Moves panels of the display out of the way and back. If it has no animation for the way back, it works once and then hides itself.</summary>
internal sealed class ShowHideButton : CUIBase
{
    [Widget(Optional = true)] private Toggle? ToggleButton;

    /// <summary>The panels that move. Others may be added for a while.</summary>
    [Widget(Optional = true)] public List<Node> AnimationList { get; private set; } = [];
    [Widget(Optional = true)] private Node? AnimationMapSkill = null;
    [Widget(Optional = true)] private List<Node> ActiveOnList = [];
    [Widget(Optional = true)] private List<Node> ActiveOffList = [];

    /// <summary>True if the two lists are applied when the button is switched on, false if when it is switched off.</summary>
    [Authored] private bool ActiveByOn = false;
    [Authored] private string ShowID = "";
    [Authored] private string HideID = "";

    /// <summary>Switches the button. True if its state has changed.</summary>
    public bool Show(bool on)
    {
        bool changes = ToggleButton != null && ToggleButton.On != on;
        if (changes)
        {
            ToggleButton!.On = on;
        }
        return changes;
    }

    protected override void OnCreate()
    {
        ToggleButton ??= Node.GetBelow<Toggle>();
        ToggleButton?.Changed.Add(OnChanged);
    }

    private void OnChanged(bool on)
    {
        AnimationList.ForEach(panel => Tween.Restart(panel, on ? ShowID : HideID));
        if (AnimationMapSkill != null)
        {
            Tween.Restart(AnimationMapSkill, on ? "mapskill_in" : "mapskill_out");
        }
        if (on != ActiveByOn)
        {
            return;
        }
        ActiveOnList.ForEach(static node => node.ActiveSelf = true);
        ActiveOffList.ForEach(static node => node.ActiveSelf = false);
        if (!on && ShowID.Length == 0)
        {
            ToggleButton!.On = true;
            ACTIVE = false;
        }
    }
}
