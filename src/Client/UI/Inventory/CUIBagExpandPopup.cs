/*
 * Shows the price of each way to enlarge the bag and sends the player's choice to the server.
 * OnDraw gets counts, costs and affordability from the inventory window and hands them to
 * ShowPrice, which sets label and button. A tap leads to OnBagExpand, which sends only the way of
 * paying, with no price or count.
 */
namespace Tiv;

/// <summary>Offers five more places in the bag, with three ways to pay for them.</summary>
[Window(UI_UID.BagExpandPopup, "UI/BagExpandPopup", Layer.Popup)]
internal sealed class CUIBagExpandPopup : CUIPopup
{
    private static readonly Color s_tooDear = new(0.9f, 0.03f, 0.03f);

    [Widget] private Button m_btnBagExpand_Dia = null!;
    [Widget] private Button m_btnBagExpand_Item = null!;
    [Widget] private Button m_btnBagExpand_Item_Event = null!;

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnBagExpand_Dia.Clicked.Add(() => OnBagExpand(InvenSlotExpandType.ISET_DIA));
        m_btnBagExpand_Item.Clicked.Add(() => OnBagExpand(InvenSlotExpandType.ISET_ITEM_BELONG));
        m_btnBagExpand_Item_Event.Clicked.Add(() => OnBagExpand(InvenSlotExpandType.ISET_ITEM_EVENT));
    }

    protected override void OnDraw()
    {
        // The numbers come from the inventory window, so without it the buttons keep what they
        // showed before.
        if (CUIManager.s_Instance.GetorCreateUIInven is not { } bag)
        {
            return;
        }
        bag.Count_ExpandItem(out int items, out _);
        bag.Count_ExpandItem_Event(out int eventItems, out _);
        ShowPrice(m_btnBagExpand_Dia, bag.Cost_ExpandDia(), Needs.Diamonds(bag.IsExtendDia()));
        ShowPrice(m_btnBagExpand_Item, items, Needs.Materials(bag.IsExtendItem()));
        ShowPrice(m_btnBagExpand_Item_Event, eventItems, Needs.Materials(bag.IsExtendItemEvent()));
    }

    /// <summary>
    /// A null reason means the price can be paid and gives a white label; any other turns it red.
    /// </summary>
    private static void ShowPrice(Button button, int price, string? why)
    {
        // Relies on a label somewhere below the button's node.
        Label label = button.Node.GetBelow<Label>()!;
        label.Text = StringHelper.GroupSeparator(price);
        CGameUtility.SetButtonActive(button, why, withText: false);
        label.Color = why == null ? Color.White : s_tooDear;
    }

    private static void OnBagExpand(InvenSlotExpandType iset) =>
        CNetHandler.s_Instance.AskAndWait(() => CNetHandler.s_Instance.cs_inven_item_slot_expansion_req2(iset));
}
