namespace Tiv;

/// <summary>A place that guilds bid for, as a row to choose.</summary>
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

    /// <summary>Over a place that nobody can bid for yet.</summary>
    [Widget] private Node m_goMaskingReady = null!;

    public int CurrentDomainMapID { get; private set; }

    /// <summary>Set by whoever shows the row; called when the player chooses it.</summary>
    public Action<int>? Chosen { get; set; }

    public void Mark(bool chosen) => m_tgSelect.SetQuietly(chosen);

    /// <param name="leastBid">0 where nobody bids.</param>
    /// <param name="state">What my guild has to do with the place; empty for nothing.</param>
    protected void Show(int map, string state, string tax, long leastBid, bool open = true)
    {
        CurrentDomainMapID = map;
        m_txtDomainName.Text = CGameTable.MapData.TryGet((uint)map, out var row) ? row.Name : "";
        (m_txtBidState.Text, m_goBidState.ActiveSelf) = (state, open && state.Length > 0);
        (m_txtDomainTax.Text, m_txtMinimumBidMoney.Text) = (tax, StringHelper.GroupSeparator(leastBid));
        (m_goMaskingReady.ActiveSelf, m_goTerms.ActiveSelf, m_goPrice.ActiveSelf) = (!open, open, leastBid > 0);
    }

    protected override void OnCreate() => m_tgSelect.Changed.Add(on =>
    {
        if (on)
        {
            Chosen?.Invoke(CurrentDomainMapID);
        }
    });
}
