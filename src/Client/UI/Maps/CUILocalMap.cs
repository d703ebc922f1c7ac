using R3;

namespace Tiv;

/// <summary>The map of one region, with the journeys that lead there and their prices.</summary>
internal sealed class CUILocalMap : RegionView
{
    [Widget] private CUIQuickSlotInLocalMap teleportQuickSlot = null!;
    [Widget] private Label m_txtMapName = null!;
    [Widget] private UIButton m_btnLocalName = null!;
    [Widget] private UIButton m_btnGoMyPosition = null!;

    /// <summary>Toggles for the kinds of services on the map: shops, storage, healing and others.</summary>
    [Widget] private List<UIToggle> m_trLocalSelectMenu = [];
    private bool _waitsForMembers;

    private static CGameTable.CWorldMapData Regions => CGameTable.WorldMapData;

    public override void Open()
    {
        base.Open();
        if (Region.Index == 0)
        {
            ShowMine();
        }
    }

    public override void Close()
    {
        base.Close();
        (Region, WarpIndex) = (default, 0); // the map then opens at the player's region again
    }

    public void MoveLocalMap(CGameTable.SWorldMapData region, uint warp)
    {
        CGameTable.SWorldMapData wider = Regions.TryGet(region.TownMapList, out var row) ? row : region;
        List<CGameTable.SWarpData> ways = region.Index == 0 ? []
            : [.. MapWarps.All(EWorldMapKind.Normal)
                .Concat(MapWarps.All(EWorldMapKind.Islets))
                .Where(way => way.WorldMapListIndex == region.Index || way.WorldMapListIndex == wider.Index)];
        m_txtMapName.Text = region.Name;
        m_btnLocalName.Node.ActiveSelf = wider.Index != region.Index;
        m_btnLocalName.Node.GetBelow<Label>()!.Text = wider.Name;
        ShowRegion(region, ways);
        ListWays(ways);
        for (int filter = 0; filter < m_trLocalSelectMenu.Count; filter++)
        {
            m_trLocalSelectMenu[filter].Interactable = m_trLocalMap.HasPeople(filter);
            m_trLocalSelectMenu[filter].SetQuietly(m_trLocalMap.HasPeople(filter));
        }
        Select(warp != 0
            ? warp
            : ways.Find(way => way.MapID == region.MapID && way.WorldMapType != EWorldMapType.WT_TOWN && !LeadsNowhere(way))?.Index ?? 0);
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnLocalName.Clicked.Add(() => MoveLocalMap(Regions.GetValue(Region.TownMapList), 0));
        m_btnGoMyPosition.Clicked.Add(ShowMine);
        m_btnWarp.Clicked.Add(OnWarp);
        this.Hear(CNetHandler.s_Instance.OccupyWarTold, OnOccupyWar);
        for (int filter = 0; filter < m_trLocalSelectMenu.Count; filter++)
        {
            int touched = filter;
            m_trLocalSelectMenu[filter].Changed.Add(on => m_trLocalMap.ShowPeople(touched, on));
        }
    }

    private static bool IsTown(CGameTable.SWorldMapData region) =>
        region.WorldMapType is EMapType.MT_NONE or EMapType.MT_TOWN or EMapType.MT_OCCUPY_TOWN;

    /// <summary>Describes a map without a region in the tables, to which no journeys are sold: its picture and its creatures.</summary>
    private static CGameTable.SWorldMapData Secluded(uint map)
    {
        CGameTable.SMapData row = CGameTable.MapData.GetValue(map);
        IEnumerable<uint> creatures = MapChart.Of(map)?.Creatures.Select(static creature => creature.Kind.m_nDBIndex).Distinct() ?? [];
        return new CGameTable.SWorldMapData
        {
            MapID = map,
            Name = row.Name,
            PrefabName = row.MinimapName,
            WorldMapType = row.MapType,
            MonsterIndexList = [.. creatures],
            DropItemList = [],
        };
    }

    /// <summary>Shows the region where the player is. A map with a town has two: the town and the land around it.</summary>
    private void ShowMine()
    {
        CGameTable.SWorldMapData[] here = [.. Regions.GetKeyList()
            .Select(Regions.GetValue)
            .Where(static region => region.MapID == CNetHandler.s_Instance.MapID)
            .OrderByDescending(static region => IsTown(region) == CActorMyPlayer.IsInTown)];
        MoveLocalMap(here.Length > 0 ? here[0] : Secluded(CNetHandler.s_Instance.MapID), 0);
    }

    protected override bool MayTravel(CGameTable.SWarpData way) => way.CostType != EPropertType.NONE;

    /// <summary>Selects a journey. If it leads to another region, that region is shown.</summary>
    protected override void Choose(uint warp)
    {
        if (CGameTable.WarpData.GetValue(warp) is { } way
            && way.MapID != Region.MapID
            && Regions.TryGet(way.WorldMapListIndex, out var there)
            && there.Index != Region.Index)
        {
            MoveLocalMap(there, warp);
        }
        else
        {
            base.Choose(warp);
        }
    }

    protected override void OnDraw()
    {
        base.OnDraw();
        bool quarrel = CNetData.s_Instance.OccupyWar.m_eState.Value != EOccupyWarState.STATE_WAR_END
            && CGameTable.WarpData.GetValue(WarpIndex) is { WorldMapKind: EWorldMapKind.Islets };
        teleportQuickSlot.UpdateItem(Region.MapID == CNetHandler.s_Instance.MapID && !IsTown(Region) && !quarrel);
    }

    /// <summary>Begins the selected journey. During the war for the islets only members may go there, so their list is requested first.</summary>
    private void OnWarp()
    {
        CNetData.COccupyWar war = CNetData.s_Instance.OccupyWar;
        _waitsForMembers = CGameTable.WarpData.GetValue(WarpIndex) is { } warp
            && CGameTable.MapData.GetValue(warp.MapID).MapType == EMapType.MT_OCCUPY_TOWN
            && war.m_eState.Value >= EOccupyWarState.STATE_WAR_READY
            && war.m_listAllJoinedMember.Count == 0;
        if (_waitsForMembers)
        {
            CNetHandler.s_Instance.AskAndWait(CNetHandler.s_Instance.cs_occupy_war_member_list_req);
        }
        else
        {
            DoWarp();
        }
    }

    private void OnOccupyWar(CNetHandler.EOccupyWarNews news)
    {
        if (_waitsForMembers && news == CNetHandler.EOccupyWarNews.Applicants)
        {
            _waitsForMembers = false;
            DoWarp();
        }
    }

    private void DoWarp()
    {
        if (CGameTable.WarpData.GetValue(WarpIndex) is not { } warp)
        {
            return;
        }
        string refusal = MapWarps.WarRefusal(CNetData.s_Instance.OccupyWar.m_eState.Value,
            CMapManager.s_Instance.MapType, CGameTable.MapData.GetValue(warp.MapID).MapType);
        if (refusal.Length > 0)
        {
            CMessageBox.Show(CLocalization.GetValue(refusal), CLocalization.GetValue("Text_SystemAlram"));
            return;
        }
        if (LeadsNowhere(warp))
        {
            CNotice.Refuse(CLocalization.GetValue("msg_not_join_equal_map"));
            return;
        }
        Travel(warp);
    }

    /// <summary>The journey leads to the entrance of the dungeon in which the player already is.</summary>
    private static bool LeadsNowhere(CGameTable.SWarpData way) =>
        way.WorldMapType == EWorldMapType.WT_DUNGEON && way.MapID == CNetHandler.s_Instance.MapID;
}
