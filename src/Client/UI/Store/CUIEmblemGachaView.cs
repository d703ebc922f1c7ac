/*
 * Sorts the emblem goods on sale and deals them out to a fixed set of slots on each draw, hiding
 * the slots that have nothing open to show.
 */
namespace Tiv;

/// <summary>The page of the store for drawing emblems.</summary>
internal sealed class CUIEmblemGachaView : CUIBase
{
    [Widget] private Label textTitle = null!;
    [Widget] private Label textTime = null!;
    [Widget] private CUIEmblemGachaSlot[] slots = [];

    protected override void OnDraw()
    {
        // A missing category counts as an empty list. Index breaks ties between equal Show_Number
        // values.
        CGameTable.SStoreBase[] shown = [.. (CGameTable.StoreData.m_dicStoreList.GetValueOrDefault(EStoreCategory.EmblemGacha) ?? [])
            .Where(static row => row.On_Sale == 1).OrderBy(static row => row.Show_Number).ThenBy(static row => row.Index)];
        DateTime now = GameTimer.GetServerTimeToDateTime();
        for (int i = 0; i < slots.Length; i++)
        {
            CGameTable.SStoreBase? goods = shown.ElementAtOrDefault(i);
            // A closing time of zero ticks means no end. Goods that close exactly now are already
            // closed.
            bool isOpen = goods != null && (goods.Closing_Time.Ticks == 0 || goods.Closing_Time > now);
            slots[i].SetData(isOpen ? goods : null);
        }
        if (shown is [var first, ..])
        {
            textTitle.Text = first.Item_Name;
            textTime.Text = CUIStoreWindow.SaleEnd(first);
        }
    }
}
