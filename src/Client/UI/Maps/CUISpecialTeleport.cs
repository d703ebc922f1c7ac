/*
 * Lists the special journeys on a region page that has no fixed region: the map follows the
 * selected journey. Open numbers and lists the journeys and selects the first one. Select then
 * looks up the region of the journey, shows it, and lets the base class record the index that the
 * travel button reads.
 */
namespace Tiv;

/// <summary>Journeys to festivals and other places that belong to no region.</summary>
internal sealed class CUISpecialTeleport : RegionView
{
    [Widget] private Label m_EventText = null!;

    /// <summary>All such journeys, sorted by their number. Those with the same number keep the order of the table.</summary>
    public static List<CGameTable.SWarpData> Ways =>
        [.. CGameTable.WarpData.GetKeyList().Select(CGameTable.WarpData.GetValue).OfType<CGameTable.SWarpData>()
            .Where(static way => way.ShowList == EMapShowListType.ST_SPECIAL_TELEPORT).OrderBy(static way => way.TeleportShowNumber)];

    public override void Open()
    {
        base.Open();
        List<CGameTable.SWarpData> ways = Ways;
        for (int at = 0; at < ways.Count; at++)
        {
            // Must happen before ListWays, because each slot writes the number into its text when
            // it is shown, such as "01." for the first journey.
            ways[at].m_nNumber = at + 1;
        }
        ListWays(ways);
        // With no journeys the index is 0, which stands for no selection.
        Select(ways.FirstOrDefault()?.Index ?? 0);
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnWarp.Clicked.Add(() =>
        {
            // The index is read at the time of the tap; if it has no row, nothing happens.
            if (CGameTable.WarpData.GetValue(WarpIndex) is { } way)
            {
                Travel(way);
            }
        });
    }

    protected override void Select(uint warp)
    {
        // If the selection is removed, or the journey names an unknown region, the map shown
        // before stays. Only the event text below is cleared or replaced.
        if (CGameTable.WarpData.GetValue(warp) is { } way && CGameTable.WorldMapData.IsKey(way.WorldMapListIndex))
        {
            ShowRegion(CGameTable.WorldMapData.GetValue(way.WorldMapListIndex), [way]);
        }
        base.Select(warp);
        // A missing row also ends in the last case, so the text is emptied along with the
        // selection.
        m_EventText.Text = CGameTable.WarpData.GetValue(warp) switch
        {
            { Event_Mark: 1 } => CLocalization.GetValue("Btn_Event"),
            { Event_Mark: 2 } marked => CLocalization.Format("Text_SpecialTeleport_DataEvent", marked.Event_Data),
            _ => "",
        };
    }
}
