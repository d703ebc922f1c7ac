/*
 * Lists a castle's domains with their areas, tax rate and last week's payments. SetData remembers
 * the castle and requests the domains and the payments separately; OnDraw joins the two by the
 * domain's index and rebuilds the rows.
 */
namespace Tiv;

/// <summary>The domains that pay tax to a castle.</summary>
internal sealed class CUISiegeWarBelongDomainInfoPopup : InnerPopup
{
    [Widget] private Label m_txtTitle = null!;
    [Widget] private CUIListView m_scrollView = null!;
    [Widget] private Label m_txtNone = null!;
    private int _castle;

    public void SetData(int castle)
    {
        _castle = castle;
        Open();
        Net.cs_domain_list_req((uint)castle);
        Net.cs_guild_siegewarfare_tax_info_req(castle);
    }

    protected override void OnDraw()
    {
        m_txtTitle.Text = CGameTable.MapData.TryGet((uint)_castle, out var row) ? row.Name : "";
        m_scrollView.ReleaseAllObject();
        // A castle that has no entry in the dictionary gives an empty list, so the label for no
        // domains is shown instead of an error.
        foreach (CNetData.CDomainInfo domain in Data.dicDomainInfo.GetValueOrDefault((uint)_castle) ?? [])
        {
            // The payments come from a request of their own, so a domain may have no match yet.
            // Find then returns null, which the row accepts.
            m_scrollView.AddObject<CUISiegeWarBelongDomainInfoSlot>().SetData(domain.m_nDomainIndex,
                Data.m_listDomainPayMentInfo.Find(pay => pay.m_nDomainMapIndex == domain.m_nDomainIndex));
        }
        m_txtNone.Node.ActiveSelf = m_scrollView.ListCount == 0;
    }
}

internal sealed class CUISiegeWarBelongDomainInfoSlot : CUIBase
{
    [Widget] private Label m_txtMapName = null!;
    [Widget] private Label m_txtTax = null!;
    [Widget] private Label m_txtBelongArea = null!;
    [Widget] private Label m_txtDia = null!;
    [Widget] private Label m_TxtGold = null!;

    /// <summary>The names, two on each line.</summary>
    public static string Areas(IEnumerable<string> names) =>
        string.Join('\n', names.Chunk(2).Select(static pair => string.Join(", ", pair)));

    /// <param name="pay">What the domain pays; null if it isn't known yet.</param>
    public void SetData(int domain, CNetData.DomainPayMentInfo? pay)
    {
        m_txtMapName.Text = CGameTable.MapData.TryGet((uint)domain, out var row) ? row.Name : "";
        // Areas puts the names in pairs: A, B and C become "A, B" on the first line and "C" on the
        // second.
        m_txtBelongArea.Text = Areas((CGameTable.MapData.m_dicDomainMapIdIncludeMap.GetValueOrDefault(domain) ?? [])
            .Select(static map => CGameTable.MapData.GetValue(map).Name));
        // An unknown rate stays blank, so that it can't be mistaken for a rate of 0%. The two sums
        // below do fall back to 0.
        m_txtTax.Text = pay == null ? "" : CLocalization.Pair("Text_Tax", CLocalization.Format("Text_Percent", pay.m_nTaxRate));
        m_txtDia.Text = StringHelper.GroupSeparator(pay?.m_lLastweekDomainTaxCashincomePerDomain ?? 0);
        m_TxtGold.Text = StringHelper.GroupSeparator(pay?.m_lLastweekDomainTaxGoldincomePerDomain ?? 0);
    }
}
