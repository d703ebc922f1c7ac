/*
 * Keeps the player's runes, one entry for each kind with the amount held. Amounts are set to the
 * new total and not added up.
 */
namespace Tiv;

internal sealed partial class CNetData
{
    public Dictionary<uint, RuneItem> RuneInventory { get; } = [];
    public Relisted<uint> RelistedRunes { get; } = new();

    /// <summary>The grade of the runes that are being fused.</summary>
    public int CurrentEnchantingGrade { get; set; }

    public void AddRuneInInventory(RuneItem rune)
    {
        // If the kind is already held, only its amount is replaced: 5 held and 8 given makes 8,
        // not 13. The old object stays, and with it its isSelected mark.
        if (!RuneInventory.TryAdd(rune.index, rune))
        {
            RuneInventory[rune.index].amount = rune.amount;
        }
    }

    public int GetRuneCount(uint rune) => RuneInventory.GetValueOrDefault(rune)?.amount ?? 0;
    public void RemoveRuneInInventory(uint rune) => RuneInventory.Remove(rune);

    /// <summary>
    /// Does nothing for a kind that isn't held. An amount of 0 leaves the entry in place;
    /// RemoveRuneInInventory takes it out.
    /// </summary>
    public void ChangeRuneInInventory(uint rune, int amount)
    {
        if (RuneInventory.TryGetValue(rune, out RuneItem? held))
        {
            held.amount = amount;
        }
    }

    /// <summary>Sorting by grade.</summary>
    public enum ERuneSortType
    {
        Ascending,
        Descending,
    }

    public sealed partial class RuneItem : CBaseScrollItem
    {
        [Sent] public uint index;
        [Sent] public int amount;
        /// <summary>
        /// Not marked as sent, so it belongs to the client alone.
        /// </summary>
        public bool isSelected;
    }
}
