namespace Tiv;

/// <summary>The cost of crafting a slot: a material, and more diamonds for each effect that is kept.</summary>
internal sealed class SlotCraftCostCalculator(CGameTable.SSlotCraft _tableData)
{
    public static int Price(in CGameTable.SSlotCraft row, int locks) => locks switch
    {
        < 0 => 0,
        0 => row.Craft_Basic_Dia,
        1 => row.Craft_Lock1_Dia,
        _ => row.Craft_Lock2_Dia,
    };

    public int CalculateCraftCost(int lockCount) => Price(_tableData, lockCount);

    /// <summary>The material to use: the second kind only if the player has none of the first.</summary>
    public int GetAvailableMaterialID() =>
        GetOwnedMaterialCount(_tableData.Item_ID) < 1 && GetOwnedMaterialCount(_tableData.Item_ID_2) > 0
            ? _tableData.Item_ID_2
            : _tableData.Item_ID;
    public static int GetOwnedMaterialCount(int item) => CNetData.s_Instance.GetItemTotleCount((uint)item);
}
