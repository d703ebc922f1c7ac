namespace Tiv;

internal sealed partial class CNetData
{
    /// <summary>What lies on the quick slots, by their numbers. The skill bar watches them.</summary>
    public ObservableMap<int, CQuickslotData> QuickSlots { get; } = new();

    /// <summary>What is crafted onto each place of the body; nothing until it was asked for.</summary>
    public Dictionary<int, int[]>? SlotEffects { get; set; }
}
