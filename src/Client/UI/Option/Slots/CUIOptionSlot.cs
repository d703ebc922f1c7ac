namespace Tiv;

/// <summary>A row of the options. It shows the saved value and saves what the player chooses. If rows depend on each other, their page takes care of that.</summary>
internal abstract class CUIOptionSlot : CUIBase
{
    private OptionLink? _option;

    /// <summary>Raised when the player has chosen another value, which is already saved.</summary>
    public Signal Chosen { get; } = new();

    /// <summary>Called before a choice is accepted. If it returns true, the row keeps its value.</summary>
    public Func<int, bool>? Refuses { get; set; }

    public int Value => Option.Value;
    public bool IsOn => Value != 0;

    public abstract Enum UseType { get; }
    private OptionLink Option => _option ??= new OptionLink(UseType);

    /// <summary>Changes the value as if the player had chosen it.</summary>
    public void Change(int value)
    {
        Choose(value);
        Show(Value);
    }

    public void Change(bool on) => Change(on ? 1 : 0);

    public void SetInteractable(bool on) => Node.AllBelow<Control>().ForEach(control => control.Interactable = on);

    protected override void OnShown() => Show(Value);

    protected abstract void Show(int value);

    protected virtual void Save() => COption.Save();

    protected void Choose(int value)
    {
        if (value == Value)
        {
            return;
        }
        if (Refuses?.Invoke(value) == true)
        {
            Show(Value);
            return;
        }
        Option.Value = value;
        Save();
        Chosen.Raise();
    }
}

/// <summary>A row that is on or off.</summary>
internal abstract class CUIOptionSwitch : CUIOptionSlot
{
    [Widget] private Toggle m_tg = null!;

    protected override void OnCreate() => m_tg.Changed.Add(on => Choose(on ? 1 : 0));
    protected override void Show(int value) => m_tg.SetQuietly(value != 0);
}
