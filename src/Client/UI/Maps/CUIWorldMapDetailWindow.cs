/*
 * Fills two fixed sets of slots with the creatures and the dropped items of a region, and shows
 * one set at a time. SetMapInfo must run before ShowWay, since ShowWay compares the journey with
 * the stored region and fades the slots that SetMapInfo has filled. The toggle merely switches
 * between the sets through ShowTab.
 */
namespace Tiv;

/// <summary>Lists the creatures of a region and the items that they carry.</summary>
internal sealed class CUIWorldMapDetailWindow : CUIBase
{
    private const float Elsewhere = 0.45f;

    [Widget] private UIToggle m_btnItem = null!;
    [Widget] private List<CUISlotBase> m_trMonsters = [];
    [Widget] private List<CUIItemSlot> m_trDropItems = [];
    [Widget] private Node m_goMonsters = null!;
    [Widget] private Node m_goDropItems = null!;
    [Widget] private Label m_txtEmpty = null!;
    private CGameTable.SWorldMapData m_curWorldMapData;
    private List<uint> _creatures = [];

    /// <summary>Shows a region's creatures. The table only lists nine, so the others who live on the map are added.</summary>
    public void SetMapInfo(CGameTable.SWorldMapData region)
    {
        m_curWorldMapData = region;
        // A map without a chart adds no creatures, so just those of the table remain.
        List<MapFile.Monster> placed = MapChart.Of(region.MapID)?.Creatures ?? [];
        // Union drops duplicates: 7 and 9 from the table with 9, 9 and 12 from the chart give 7, 9
        // and 12. They are then sorted by level, and those of equal level keep this order.
        _creatures =
        [
            .. region.MonsterIndexList
                .Union(placed.Select(static creature => creature.Kind.m_nDBIndex))
                .OrderBy(static creature => CGameTable.MonsterData.GetValue(creature).Level),
        ];
        // The number of slots is the limit: creatures beyond it are left out, and spare slots are
        // hidden.
        for (int at = 0; at < m_trMonsters.Count; at++)
        {
            m_trMonsters[at].ACTIVE = at < _creatures.Count;
            if (at < _creatures.Count)
            {
                uint creature = _creatures[at];
                // The level comes from the first creature of this kind on the chart. It is 0 if
                // only the table names the kind.
                m_trMonsters[at].SetMonsterIcon(creature, placed.Find(there => there.Kind.m_nDBIndex == creature)?.Kind.m_nLevel ?? 0);
                m_trMonsters[at].SetSlotEvent(Node.GetAbove<CUIMap>()!, CUISlotBase.EventType.EvT_None);
            }
        }
        for (int at = 0; at < m_trDropItems.Count; at++)
        {
            m_trDropItems[at].ACTIVE = at < region.DropItemList.Count;
            if (at < region.DropItemList.Count)
            {
                m_trDropItems[at].SetIcon(region.DropItemList[at], EEquipType.ET_None, 1, 0, false, false);
                m_trDropItems[at].SetSlotEvent(Node.GetAbove<CUIMap>()!, CUISlotBase.EventType.Evt_Parcel_Map_Item);
            }
        }
        ShowTab();
    }

    /// <summary>Highlights the creatures near the destination of the selected journey.</summary>
    public void ShowWay(CGameTable.SWarpData? way)
    {
        // With 0 nothing is singled out, and all slots get full opacity.
        uint near = Near(way);
        foreach (CUISlotBase slot in m_trMonsters)
        {
            (slot.Node.Get<UIGroup>() ?? slot.Node.Add<UIGroup>()).Alpha = near == 0 || slot.MonsterIndex == near ? 1 : Elsewhere;
        }
    }

    /// <summary>
    /// Gives 0 unless the journey leads to the region shown, its chart is known, the arrival point
    /// is found and a creature is near it. Without a journey the first comparison already fails.
    /// </summary>
    private uint Near(CGameTable.SWarpData? way) =>
        way?.MapID == m_curWorldMapData.MapID
        && MapChart.Of(way.MapID) is { } chart
        && chart.Arrival(way.PortalIndex) is { } arrival
            ? chart.Neighbour(arrival)?.Kind.m_nDBIndex ?? 0
            : 0;

    protected override void OnCreate() => m_btnItem.Changed.Add(_ => ShowTab());

    private void ShowTab()
    {
        bool items = m_btnItem.On;
        (m_goMonsters.ActiveSelf, m_goDropItems.ActiveSelf) = (!items, items);
        // Tests the list of the chosen tab, not the slots; a null list counts as empty too.
        m_txtEmpty.Text = (items ? m_curWorldMapData.DropItemList : _creatures) is { Count: > 0 } ? ""
            : CLocalization.GetValue(items ? "Text_LocalMap_NoItemInfor" : "Text_LocalMap_NoMonsterInfor");
    }
}
