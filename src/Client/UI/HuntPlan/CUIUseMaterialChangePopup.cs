/*
 * Lets the player pick which item pays for the way to a hunting ground. SetMaterialChangeData
 * opens the popup and fills it with one slot per item that the row accepts, marking the current
 * one. A tap on a slot goes directly to the window's SetMaterial, which stores the choice and
 * closes the popup.
 */
namespace Tiv;

/// <summary>Chooses the item that pays for the journey.</summary>
internal sealed class CUIUseMaterialChangePopup : CUIBase
{
    [Widget] private UIButton m_btnClose = null!;
    [Widget] private CUIListView m_scMaterialSubList = null!;

    public void SetMaterialChangeData(CGameTable.SHuntSchedule row, uint chosen)
    {
        ACTIVE = true;
        // Slots from the last opening have to go first, or items of another ground would remain in
        // the list.
        m_scMaterialSubList.ReleaseAllObject();
        foreach (uint pass in CUIHuntScheduleMapSlot.Passes(row))
        {
            m_scMaterialSubList.AddObject<CUIItemUsePopupChangeSlot>().SetSlot(row, pass, pass == chosen);
        }
    }

    protected override void OnCreate() => m_btnClose.Clicked.Add(() => ACTIVE = false);
}

/// <summary>An item that can pay for the journey.</summary>
internal sealed class CUIItemUsePopupChangeSlot : CUIBase
{
    [Widget] private UIButton m_btnSelect = null!;
    [Widget] private Picture m_imgItem = null!;
    [Widget] private Label m_txtItemName = null!;
    [Widget] private Label m_txtAmount = null!;
    [Widget] private Node m_goSelected = null!;
    private CGameTable.SHuntSchedule _row = null!;
    private uint m_ItemID;

    public void SetSlot(CGameTable.SHuntSchedule row, uint itemId, bool selected)
    {
        (_row, m_ItemID) = (row, itemId);
        // An unknown item gives an empty name and icon, and its button is turned off below.
        CGameTable.SItemData? item = CGameTable.ItemData.GetValue(itemId);
        m_imgItem.Sprite = CSpriteAtlas.GetItemSprite(item?.m_Icon_Img ?? "");
        m_txtItemName.Text = item?.Name ?? "";
        m_txtAmount.Text = $"{CNetData.s_Instance.GetItemTotleCount(itemId)} / {row.Warp_Cost_Value}";
        m_goSelected.ActiveSelf = selected;
        m_btnSelect.Interactable = item != null;
    }

    /// <summary>
    /// The window is looked up through the node tree at the tap, so the slot must sit somewhere
    /// below it.
    /// </summary>
    protected override void OnCreate() =>
        m_btnSelect.Clicked.Add(() => Node.GetAbove<CUIHuntScheduleWindow>()!.SetMaterial(_row, m_ItemID));
}
