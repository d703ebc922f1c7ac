namespace Tiv;

internal enum EComposeCheckResult
{
    AVAILABLE,
    NOT_ENOUGH_GOLD,
    NOT_ENOUGH_MATERIAL,
}

/// <summary>What six items can be fused into, and the price of a second result.</summary>
internal sealed class ItemComposeHelper : Singleton<ItemComposeHelper>
{
    public const int MAX_MATERIAL_COUNT = 6;
    private const EItemGrade MAX_GRADE = EItemGrade.IG_LEGENDRY;

    /// <summary>The items fused last, which decide the price of the second result.</summary>
    public List<uint> m_listMaterialIndex { get; } = [];

    public static EItemGrade GetGrade(uint item) => CGameUtility.GetItemGrade(item);
    public static EItemGrade GetMaxGrade(IEnumerable<uint> items) => items.Select(GetGrade).DefaultIfEmpty().Max();

    /// <summary>One grade above the best item, up to the highest grade that can be fused.</summary>
    public static EItemGrade GetExpectedGrade(IReadOnlyCollection<uint> items) =>
        items.Count == 0 ? EItemGrade.IG_NARMAL : GetMaxGrade(items) is var best && best < MAX_GRADE ? best + 1 : best;

    public static EComposeCheckResult CheckComposeFirst(int materials) =>
        CNetData.s_Instance.m_PropertyData.Gold < CGameTable.GameConfig.Item_Compose_Price ? EComposeCheckResult.NOT_ENOUGH_GOLD
        : materials == MAX_MATERIAL_COUNT ? EComposeCheckResult.AVAILABLE
        : EComposeCheckResult.NOT_ENOUGH_MATERIAL;

    public static int GetCurrentOneMorePrice(IEnumerable<uint> items)
    {
        Dictionary<int, int> prices = Rows().ToDictionary(static row => row.Mt_Item_Grade, static row => row.Item_Compose_Onemore_Price);
        return items.Sum(item => prices.GetValueOrDefault((int)GetGrade(item)));
    }

    /// <summary>Asks whether the player wants to buy a second result of the last fusion.</summary>
    public void OfferOneMore(string question, Action buy)
    {
        int price = GetCurrentOneMorePrice(m_listMaterialIndex);
        CMessageBox.CostShow(CLocalization.GetValue(question), CMessageBox.EButtonType.OkCancel, (uint)EPropertType.DIA, price, result =>
        {
            if (result != CMessageBox.EButtonResult.Ok)
            {
                return;
            }
            if (CNetData.s_Instance.m_PropertyData.Dia < price)
            {
                CMessageBox.Show(CLocalization.GetValue("Text_Buy_NotEnoughCash"));
                return;
            }
            buy();
        });
    }

    public static IEnumerable<CGameTable.SItemCompose> Rows() =>
        CGameTable.ItemCompose.GetKeyList().Select(CGameTable.ItemCompose.GetValue);

    public static bool IsMaterial(CNetData.CItemData item) =>
        item is { m_item_uid: not 0, m_cCnt: >= 1 }
        && CGameTable.ItemData.GetValue(item.m_item_index) is { m_Personal_Trade_Check: true } row
        && row.m_Item_Type is EItemType.IT_WEAPON or EItemType.IT_ARMOR or EItemType.IT_ACCESSORY
        && !CGameUtility.HasRuneInEquipment(item)
        && CUIInven.IsFree(item)
        && Rows().Any(compose => compose.Mt_Item_Grade == (int)row.m_Grade);
}
