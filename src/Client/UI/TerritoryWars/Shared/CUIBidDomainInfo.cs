namespace Tiv;

/// <summary>A castle or domain that guilds bid for, as a row in a list.</summary>
internal abstract class CUIBidDomainInfo : CUIBase
{
    [Widget] private Label m_txtDomainName = null!;
    [Widget] private Node m_goBidState = null!;
    [Widget] private Label m_txtBidState = null!;
    [Widget] private Node m_goTerms = null!;
    [Widget] private Label m_txtDomainTax = null!;
    [Widget] private Node m_goPrice = null!;
    [Widget] private Label m_txtMinimumBidMoney = null!;
    [Widget] private UIToggle m_tgSelect = null!;

    /// <summary>Covers the row if nobody can bid for the place yet.</summary>
    [Widget] private Node m_goMaskingReady = null!;

    public int CurrentDomainMapID { get; private set; }

    /// <summary>Called when the player selects the row.</summary>
    public Action<int>? Chosen { get; set; }

    public void Mark(bool chosen) => m_tgSelect.SetQuietly(chosen);

    /// <param name="leastBid">0 if there is no bidding.</param>
    /// <param name="state">What connects the player's guild with the place; empty for nothing.</param>
    protected void Show(int map, string state, string tax, long leastBid, bool open = true)
    {
        CurrentDomainMapID = map;
        m_txtDomainName.Text = CGameTable.MapData.TryGet((uint)map, out var row) ? row.Name : "";
        (m_txtBidState.Text, m_goBidState.ActiveSelf) = (state, open && state.Length > 0);
        m_txtDomainTax.Text = tax;
        m_txtMinimumBidMoney.Text = StringHelper.GroupSeparator(leastBid);
        m_goMaskingReady.ActiveSelf = !open;
        m_goTerms.ActiveSelf = open;
        m_goPrice.ActiveSelf = leastBid > 0;
    }

    protected override void OnCreate() => m_tgSelect.Changed.Add(on =>
    {
        if (on)
        {
            Chosen?.Invoke(CurrentDomainMapID);
        }
    });
}
