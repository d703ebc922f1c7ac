/*
 * Lists what the player can use for one place of a recipe and reports the choice.
 * SetMaterialChangeData builds the rows anew from the accepted items and the bag; each row carries
 * a finished MaterialInfo. Selecting a row closes the popup and raises Chosen, through which the
 * recipe window updates the row concerned.
 */
namespace Tiv;

/// <summary>All items that can serve as one material of a recipe. Those with a soul come last.</summary>
internal sealed class CUIMakeMaterialChangePopup : CUIBase
{
    [Widget] private CUIListView m_scMaterialSubList = null!;
    [Widget] private Button m_btnClose = null!;

    public Signal<ItemMake.MaterialInfo> Chosen { get; } = new();

    private static CNetData Data => CNetData.s_Instance;

    /// <param name="current">The material that is chosen now.</param>
    public void SetMaterialChangeData(CGameTable.SItemMake recipe, ItemMake.MaterialInfo current)
    {
        m_scMaterialSubList.ReleaseAllObject();
        // Materials are addressed by their place in the recipe, so the current one has to belong
        // to this recipe.
        List<CGameTable.CItemMakeMaterialSubData> ways = recipe.MaterialDatas[current.MatIndex].SubDatas;
        foreach (CGameTable.CItemMakeMaterialSubData way in ways)
        {
            List<CNetData.CItemData> stacks = Data.GetInvenAllItems(way.ItemID, exceptSoulEnchant: true, way.Enchant_Value).Items;
            if (stacks.Count == 0)
            {
                // An accepted item that the player lacks is listed too, with a count of 0.
                Add(way, null, current);
            }
            else
            {
                bool single = CGameTable.ItemData.GetValue(way.ItemID) is { IsSingleSelection: true };
                // Items chosen one by one get a row for each stack. Others get a single row,
                // because Choose counts the whole bag: stacks of 40, 40 and 20 appear once, as
                // 100.
                stacks.GetRange(0, single ? stacks.Count : 1).ForEach(stack => Add(way, stack, current));
            }
        }
        if (CraftRules.AcceptsSouls(recipe))
        {
            // Items with a soul are listed one by one, whatever their kind, so that none is used
            // up without being picked.
            ways.ForEach(way => Data.GetInvenAllSoulItems(way.ItemID, way.Enchant_Value).Items.ForEach(stack => Add(way, stack, current)));
        }
        ACTIVE = true;
    }

    public void ClosePopup() => ACTIVE = false;

    protected override void OnCreate() => m_btnClose.Clicked.Add(ClosePopup);

    private void Add(CGameTable.CItemMakeMaterialSubData way, CNetData.CItemData? stack, ItemMake.MaterialInfo current)
    {
        ItemMake.MaterialInfo material = ItemMake.Choose(current.MatIndex, way, stack);
        // An item that isn't held has the UID 0 on both sides, so a chosen but missing material is
        // marked as well.
        bool isCurrent = material.SelItemIndex == current.SelItemIndex && material.SelItemUID == current.SelItemUID;
        m_scMaterialSubList.AddObject<CUIItemMakePopupChangeSlot>().SetSlot(material, stack, isCurrent, () =>
        {
            ClosePopup();
            Chosen.Raise(material);
        });
    }
}

internal sealed class CUIItemMakePopupChangeSlot : CUIBase
{
    [Widget] private Node m_trItem = null!;
    [Widget] private Label m_txtItemName = null!;
    [Widget] private Label m_txtAmount = null!;
    [Widget] private Button m_btnSelect = null!;
    [Widget] private Node m_goSelected = null!;
    /// <summary>
    /// Replaced whenever the row is filled. The button's handler is added once and calls the
    /// current action, so refilling doesn't add up handlers.
    /// </summary>
    private Action? _select;

    public void SetSlot(ItemMake.MaterialInfo material, CNetData.CItemData? stack, bool chosen, Action select)
    {
        _select = select;
        CUISlotBase slot = CUIUtile.GetSlotPool<CUISlotBase>(m_trItem, "UI/BaseSlot")!;
        slot.ClearItem();
        if (stack != null)
        {
            slot.SetItem(stack);
        }
        else
        {
            // Without a stack there is no item to show, so the icon is drawn from the item's index
            // and enchant level.
            slot.SetIcon(material.SelItemIndex, EEquipType.ET_None, 0, material.MatItemEnchant, false, false);
        }
        m_txtItemName.Text = ItemMake.NameOf(material.SelItemIndex, material.MatItemEnchant, material.IsSoulEnchant);
        // Held and needed for one crafting: 3 of 5 reads "3 / 5" in the colour for a lack.
        m_txtAmount.Text = $"{material.SelItemCount} / {material.MatItemCount}";
        m_txtAmount.Color = Theme.Current.Color(material.IsEnough ? "text.strong" : "bad");
        m_goSelected.ActiveSelf = chosen;
    }

    protected override void OnCreate() => m_btnSelect.Clicked.Add(() => _select?.Invoke());
}
