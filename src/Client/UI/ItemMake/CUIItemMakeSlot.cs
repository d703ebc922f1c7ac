/*
 * Shows one recipe in a scroll list and keeps the materials picked for it. OnUpdateViews looks up
 * the recipe of the entry, then either renews the player's own choice or matches materials from
 * the bag anew, and Show draws the result. SetMaterial only stores a choice, which is drawn with
 * the next update. The make button hands the recipe and the current materials to the crafting
 * popup.
 */
namespace Tiv;

/// <summary>A recipe in the list: the result, its materials and the price.</summary>
internal sealed class CUIItemMakeSlot : CUIScrollSlotBase
{
    [Widget] private Node m_trItem = null!;
    [Widget] private Label m_txtItemName = null!;
    [Widget] private Picture m_imgCostType = null!;
    [Widget] private Label m_txtCostValue = null!;
    [Widget] private Label _gain = null!;
    [Widget] private Label _chance = null!;
    [Widget] private Label m_txtPeriod = null!;
    [Widget] private List<CUISlotMakeChange> m_trMaterialParent = [];
    [Widget] private Button m_btnMake = null!;
    [Widget] private Label m_txtMakeBtn = null!;
    [Widget] private Node spiritEnchantEffect = null!;

    private List<ItemMake.MaterialInfo> m_MaterialInfos = [];

    /// <summary>Set if the player has chosen other materials than the bag suggests.</summary>
    private bool _chosen;

    /// <summary>
    /// Null until the row has been given an entry with a known recipe.
    /// </summary>
    public CGameTable.SItemMake? Recipe { get; private set; }

    public bool IsReady => m_btnMake.Interactable;
    public UIBox MakeButton => m_btnMake.Node.Get<UIBox>()!;

    public override void OnUpdateViews(CBaseScrollItem? _item)
    {
        if (_item is CGameTable.CItemMakeProperty entry
            && CGameTable.ItemMake.GetValue(entry.ItemIndex, entry.ItemEnchantValue) is { } recipe)
        {
            // The scroll list can give this row another recipe, for which the old choice would be
            // wrong. The choice therefore survives only while the recipe stays the same.
            _chosen &= Recipe == recipe;
            Recipe = recipe;
            if (_chosen)
            {
                // Keeps the chosen kinds of items but counts them again, as the bag may have
                // changed since the last update.
                ItemMake.Renew(recipe, m_MaterialInfos);
            }
            else
            {
                // A material that the window searches for is preferred, even if the player has
                // none of it.
                m_MaterialInfos = ItemMake.Match(recipe, Node.GetAbove<CUIItemMakeWindow>()?.WantedMaterial ?? 0);
            }
            Show(recipe);
        }
    }

    /// <summary>Called when the player has chosen another material.</summary>
    public void SetMaterial(ItemMake.MaterialInfo material)
    {
        _chosen = true;
        // MatIndex is the place in the recipe, and the list has one entry for each place in the
        // same order, so it serves as the index.
        m_MaterialInfos[material.MatIndex] = material;
    }

    protected override void OnCreate()
    {
        CUIWindow? window = Node.GetAbove<CUIItemMakeWindow>();
        CUIUtile.GetSlotPool<CUISlotBase>(m_trItem, "UI/BaseSlot")?.SetSlotEvent(window, CUISlotBase.EventType.Evt_ItemMake_Item);
        foreach (CUISlotMakeChange slot in m_trMaterialParent)
        {
            slot.SetSlotEvent(window, CUISlotBase.EventType.Evt_ItemMake_Material);
            slot.ShowTooltip = false; // the menu shows the name
        }
        m_btnMake.Clicked.Add(() =>
        {
            // The recipe and materials are read at the click, so the handler is added once and
            // still fits after the row has changed its recipe.
            if (Recipe != null)
            {
                CUIItemMakePopup.OpenRecipe(Recipe.Item_Id, Recipe.Result_Enchant_Value, m_MaterialInfos);
            }
        });
    }

    private void Show(CGameTable.SItemMake recipe)
    {
        CUISlotBase result = CUIUtile.GetSlotPool<CUISlotBase>(m_trItem, "UI/BaseSlot")!;
        result.ClearItem();
        result.SetIcon(recipe.Item_Id, EEquipType.ET_None, 0, recipe.Result_Enchant_Value, false, false);
        for (int at = 0; at < m_trMaterialParent.Count; at++)
        {
            // Places beyond the recipe's materials are hidden: with three materials, the fourth
            // place and those after it disappear.
            m_trMaterialParent[at].ACTIVE = at < m_MaterialInfos.Count;
            if (at < m_MaterialInfos.Count)
            {
                m_trMaterialParent[at].SetMaterial(recipe, m_MaterialInfos[at]);
            }
        }
        // One material with a soul is enough, but only if the recipe turns souls into a spirit.
        bool spirit = recipe.MakeSpiritUs == 1 && m_MaterialInfos.Exists(static material => material.IsSoulEnchant);
        m_txtItemName.Text = ItemMake.NameOf(recipe.Item_Id, recipe.Result_Enchant_Value, spirit);
        spiritEnchantEffect.ActiveSelf = spirit;

        // A currency that ItemMake.Owned doesn't count is taken as affordable.
        bool paid = ItemMake.CanPay(recipe, 1);
        m_imgCostType.Sprite = Propert.ItemIcon(recipe.Money_Type);
        m_txtCostValue.Text = StringHelper.GroupSeparator(recipe.Money_Value);
        m_txtCostValue.Color = Theme.Current.Color(paid ? "text.strong" : "bad");
        _gain.Text = ItemMake.Gain(recipe.Item_Id, recipe.Result_Enchant_Value, spirit);
        CGameUtility.ShowChance(_chance, ItemMake.Chance(recipe));

        bool limited = recipe.IsMakeTypeLimitedEdition;
        int made = limited ? ItemMake.Made(recipe.Item_Id) : 0;
        bool open = ItemMake.IsOpen(recipe);
        // A closed recipe says so first. A last day is shown only for a limited edition whose
        // closing time is neither "0" nor endless; in all other cases the label is empty and
        // hidden.
        m_txtPeriod.Text = !open ? CLocalization.GetValue("ERR_NO_ITEM_MAKE_TIME")
            : limited && recipe.Closing_Time != "0" && !StringHelper.IsEndless(recipe.Closing_Time)
                ? CLocalization.Format("Text_SellPeriod", StringHelper.LastDay(recipe.Closing_Time))
            : "";
        m_txtPeriod.Node.ActiveSelf = m_txtPeriod.Text.Length > 0;
        // A limited edition shows its progress, such as (3 / 10) after three of ten.
        m_txtMakeBtn.Text = limited
            ? $"{CLocalization.GetValue("Text_Select")}\n({made} / {recipe.Limit_Amount})"
            : CLocalization.GetValue("Text_Making");
        // The first unmet need decides, in this order: the period, the limit, the materials, the
        // money. With 10 made of 10 the limit is reached, so missing materials aren't mentioned.
        CGameUtility.SetButtonActive(m_btnMake,
            Needs.That(open, "ERR_NO_ITEM_MAKE_TIME")
                ?? Needs.That(!limited || made < recipe.Limit_Amount, "ERR_CANT_MAKE_ANY_MORE")
                ?? Needs.Materials(m_MaterialInfos.TrueForAll(static material => material.IsEnough))
                ?? Needs.Money(recipe.Money_Type, paid));
    }
}
