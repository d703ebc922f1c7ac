namespace Tiv;

/// <summary>A material of a recipe: how many the player has, and how many are needed.</summary>
internal sealed class CUISlotMakeChange : CUISlotBase
{
    [Widget] private Node SoulEnchantedFx = null!;
    [Widget] private Node SpiritEnchantedFx = null!;
    [Widget] private Node _othersDo = null!;
    [Widget] private Label _amount = null!;

    [field: NotCopied] public ItemMake.MaterialInfo? Material { get; private set; }

    /// <param name="recipe">The recipe, which may accept other materials as well.</param>
    /// <param name="material">The chosen material.</param>
    /// <param name="amount">How many times the recipe is crafted.</param>
    public void SetMaterial(CGameTable.SItemMake recipe, ItemMake.MaterialInfo material, int amount = 1)
    {
        Material = material;
        ClearItem();
        SetIcon(material.SelItemIndex, EEquipType.ET_None, 0, material.MatItemEnchant, material.IsSoulEnchant, false);
        int need = material.MatItemCount * amount;
        _amount.Text = $"{material.SelItemCount}/{need}";
        _amount.Color = Theme.Current.Color(material.SelItemCount >= need ? "text.strong" : "bad");
        _othersDo.ActiveSelf = recipe.MaterialDatas[material.MatIndex].SubDatas.Count > 1;
        bool spirit = CGameUtility.TakesSpirit(material.SelItemIndex);
        SoulEnchantedFx.ActiveSelf = material.IsSoulEnchant && !spirit;
        SpiritEnchantedFx.ActiveSelf = material.IsSoulEnchant && spirit;
    }
}
