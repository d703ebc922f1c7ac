namespace Tiv;

/// <summary>What can be done about a material: make it, take another, buy it, or learn where it comes from.</summary>
internal sealed class CUIMakeMaterialOption : CUIBase
{
    [Widget] private Label _name = null!;
    [Widget] private Button m_btnMake = null!;
    [Widget] private Button m_btnChange = null!;
    [Widget] private Button m_btnAuction = null!;
    [Widget] private Button m_btnSource = null!;
    [Widget] private Button m_btnClose = null!;
    private ItemMake.MaterialInfo? _material;

    /// <summary>The player wants another material there.</summary>
    public Signal<ItemMake.MaterialInfo> ChangeAsked { get; } = new();

    public void SetEvent(ItemMake.MaterialInfo material)
    {
        _material = material;
        uint item = material.SelItemIndex;
        _name.Text = CGameTable.ItemData.GetValue(item)?.Name ?? "";
        m_btnMake.Node.ActiveSelf = CGameTable.s_ItemMake.IsKey(item, material.MatItemEnchant);
        m_btnAuction.Node.ActiveSelf = CGameTable.ItemData.GetValue(item) is { Auction_Check: true } && CUIManager.s_Instance.HasTemplate(UI_UID.Auction);
        m_btnSource.Node.ActiveSelf = CGameTable.ItemGetLink.IsKey(item);
        ACTIVE = true;
    }

    protected override void OnCreate()
    {
        On(m_btnMake, static material => CUIItemMakePopup.OpenRecipe(material.SelItemIndex, material.MatItemEnchant, null));
        On(m_btnChange, ChangeAsked.Raise);
        On(m_btnAuction, static _ => CUIManager.s_Instance.OpenWindow(UI_UID.Auction));
        On(m_btnSource, static material => CUIItemMakeLocationPopup.Show(material.SelItemIndex));
        On(m_btnClose, static _ => { });
    }

    private void On(Button button, Action<ItemMake.MaterialInfo> act) => button.Clicked.Add(() =>
    {
        ACTIVE = false;
        if (_material is { } material)
        {
            act(material);
        }
    });
}
