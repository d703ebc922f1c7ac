/*
 * Finds the items that a choice box can give to the player. GetGroupItems looks up the box's row
 * with Of, takes its BasicGroupID and has the group table filter its rows by that group and the
 * player's class. Both tables must be loaded first.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CItemChoiceTableData ItemChoiceData { get; } = new();
    public static CItemChoiceGroupList ItemChoiceGroupList { get; } = new();

    internal sealed class CItemChoiceTableData : TableLoadDictionary<uint, SItemChoiceData>
    {
        /// <summary>The items that a choice box offers to the player's class; null if the item isn't a choice box.</summary>
        public List<SItemChoiceGroupList>? GetGroupItems(uint itemIndex) =>
            Of(itemIndex) is { } choice ? [.. CGameTable.ItemChoiceGroupList.GetItemsByGroup(choice.BasicGroupID)] : null;

        /// <summary>
        /// Scans by ItemIndex instead of using the key. Rows being a class matters here: with no
        /// match the result is null, which GetGroupItems tests for, where a struct would come back
        /// as zeros and pass as a box.
        /// </summary>
        public SItemChoiceData? Of(uint itemIndex) => m_dicValue.Values.FirstOrDefault(choice => choice.ItemIndex == itemIndex);
    }

    internal sealed class SItemChoiceData
    {
        [Cell] public uint Index;
        [Cell] public uint ItemIndex;
        [Cell] public int ChoiceType;
        [Cell] public int BasicGroupID;
    }

    internal sealed class CItemChoiceGroupList : TableLoadDictionary<uint, SItemChoiceGroupList>
    {
        /// <summary>
        /// Evaluated lazily, so the class is checked when the result is enumerated. GetGroupItems
        /// copies it into a list, which is empty when the box has nothing for this class.
        /// </summary>
        public IEnumerable<SItemChoiceGroupList> GetItemsByGroup(int groupID) =>
            m_dicValue.Values.Where(row => row.GroupID == groupID && CGameUtility.IsUseClass(row.UseClass));
    }

    internal sealed class SItemChoiceGroupList
    {
        [Cell] public uint Index;
        [Cell] public int GroupID;
        [Cell] public uint ItemIndex;
        [Cell] public int ItemCount;
        [Cell(Names = true)] public EUseClass UseClass;
        [Cell] public int EnchantValue;
        public bool IsSpiritEnchant;
        /// <summary>
        /// Turns the number in the cell into the flag: only 1 means true, so 0 and 2 both give
        /// false.
        /// </summary>
        [Cell] private int IsSpiritEnchant_Cell { set => IsSpiritEnchant = value == 1; }
    }
}
