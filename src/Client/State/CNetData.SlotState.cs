namespace Tiv;

internal sealed partial class CNetData
{
    /// <summary>The content of the quick slots by number. The skill bar watches it.</summary>
    public ObservableMap<int, CQuickslotData> QuickSlots { get; } = new();

    /// <summary>The effects crafted onto each equipment slot; null until they have been requested.</summary>
    public Dictionary<int, int[]>? SlotEffects { get; set; }
}
