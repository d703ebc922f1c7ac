/*
 * Shows a row for each domain under the guild's castle, with its holder, tax rate and income. Open
 * requests the list if the guild has a castle, and OnDraw rebuilds the rows from the shared data.
 * A row knows nothing of the popup for the tax rate: it gets an action from the view and runs it
 * when its button is clicked.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>The domains that belong to the guild's castle: their holders, and what they pay.</summary>
internal sealed class CUISiegeWarBrigeManageView : GuildView
{
    [Widget] private CUIListView m_cScrollView = null!;
    [Widget] private Label m_goHaveNoCastle = null!;
    [Widget] private CUITaxCalculatePopup m_cTaxCalculatePopup = null!;

    protected override IEnumerable<CUIPopup> Popups => [m_cTaxCalculatePopup];

    public override void Open()
    {
        base.Open();
        // The id 0 stands for no castle, and then there is nothing to ask for.
        if (Mine.m_nHaveCastleId != 0)
        {
            Net.cs_siegewarfare_domain_list_req();
        }
    }

    protected override void OnDraw()
    {
        // The label covers two cases, no guild and no castle; the next line picks the text that
        // fits.
        m_goHaveNoCastle.Node.ActiveSelf = !Data.IsGuild() || Mine.m_nHaveCastleId == 0;
        m_goHaveNoCastle.Text = GetValue(Data.IsGuild() ? "Text_NoHaveCastle" : "Text_CantDomainContensNoGuild");
        m_cScrollView.ReleaseAllObject();
        // The test for 0 matters for guilds without a castle: their own id is 0 too, so domains
        // with castle 0 would otherwise match.
        foreach (CNetData.SiegeWarfareDomainPrizeMoneyInfo domain in Data.m_listWarfarePrizeOfInfo
            .Where(static domain => domain.m_nCastleId != 0 && domain.m_nCastleId == Mine.m_nHaveCastleId))
        {
            // The action holds on to this row's domain, so the popup opens for the castle and
            // domain of the row that was clicked.
            m_cScrollView.AddObject<CUISiegeWarBrigeManagerSlot>()
                .Show(domain, () => m_cTaxCalculatePopup.OpenForDomain(domain.m_nCastleId, domain.m_nDomainMapId));
        }
    }
}

internal sealed class CUISiegeWarBrigeManagerSlot : CUIBase
{
    [Widget] private Label m_txtMapName = null!;
    [Widget] private Picture m_imgGuildMark = null!;
    [Widget] private Label m_txtGuildName = null!;
    [Widget] private Label m_txtGuildMaster = null!;
    [Widget] private Label m_txtTaxRate = null!;
    [Widget] private UIButton m_btnTax = null!;
    [Widget] private Label m_txtCurrentDia = null!;
    [Widget] private Label m_txtCurrentGold = null!;
    [Widget] private Label m_txtThisWeekAccumulationDia = null!;
    [Widget] private Label m_txtThisWeekAccumulationGold = null!;
    /// <summary>
    /// Replaced by each Show, while the click handler is added once in OnCreate. Filling a row
    /// again thus changes the action without adding a second handler. The empty default makes a
    /// click before the first Show harmless.
    /// </summary>
    private Action _setTax = static () => { };

    public void Show(CNetData.SiegeWarfareDomainPrizeMoneyInfo domain, Action setTax)
    {
        _setTax = setTax;
        m_txtMapName.Text = CGameTable.MapData.TryGet((uint)domain.m_nDomainMapId, out var row) ? row.Name : "";
        m_imgGuildMark.Sprite = CSpriteAtlas.GetGuildMarkSprite((short)domain.m_nGuildMark);
        m_txtGuildName.Text = domain.m_strOwnerGuildName;
        m_txtGuildMaster.Text = domain.m_strGuildMasterName;
        m_txtTaxRate.Text = $"{domain.m_nTaxRate}%";
        m_txtCurrentGold.Text = StringHelper.GroupSeparator(domain.m_lGoldComeToday);
        m_txtCurrentDia.Text = StringHelper.GroupSeparator(domain.m_lCashInComeToday);
        m_txtThisWeekAccumulationGold.Text = StringHelper.GroupSeparator(domain.m_lThisWeekTaxGold);
        m_txtThisWeekAccumulationDia.Text = StringHelper.GroupSeparator(domain.m_lThisWeekTaxCash);
    }

    protected override void OnCreate() => m_btnTax.Clicked.Add(() => _setTax());
}
