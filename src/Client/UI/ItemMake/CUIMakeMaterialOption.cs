namespace Tiv;

/// <summary>What the player can do about a missing material: craft it, choose another one, buy it, or look up where it comes from.</summary>
internal sealed class CUIMakeMaterialOption : CUIBase
{
    [Widget] private Label _name = null!;
    [Widget] private Button m_btnMake = null!;
    [Widget] private Button m_btnChange = null!;
    [Widget] private Button m_btnAuction = null!;
    [Widget] private Button m_btnSource = null!;
    [Widget] private Button m_btnClose = null!;
    private uint _item;
    private int _enchant;
    private Action? _change;

    /// <summary>Stays closed if there is nothing that the player can do.</summary>
    /// <param name="change">Lets the player choose another material; null if there is no other.</param>
    public void SetEvent(uint item, int enchant, Action? change)
    {
        _item = item;
        _enchant = enchant;
        _change = change;
        _name.Text = CGameTable.ItemData.GetValue(item)?.Name ?? "";
        m_btnMake.Node.ActiveSelf = CGameTable.ItemMake.IsKey(item, enchant);
        m_btnChange.Node.ActiveSelf = change != null;
        m_btnAuction.Node.ActiveSelf = CGameTable.ItemData.GetValue(item) is { Auction_Check: true };
        m_btnSource.Node.ActiveSelf = CGameTable.ItemGetLink.IsKey(item);
        ACTIVE = Array.Exists([m_btnMake, m_btnChange, m_btnAuction, m_btnSource], static way => way.Node.ActiveSelf);
    }

    protected override void OnCreate()
    {
        On(m_btnMake, () => CUIItemMakePopup.OpenRecipe(_item, _enchant, null));
        On(m_btnChange, () => _change?.Invoke());
        On(m_btnAuction, () => CUIAuctionWindow.Search(_item));
        On(m_btnSource, () => CUIItemMakeLocationPopup.Show(_item));
        On(m_btnClose, static () => { });
    }

    private void On(Button button, Action act) => button.Clicked.Add(() =>
    {
        ACTIVE = false;
        act();
    });
}
