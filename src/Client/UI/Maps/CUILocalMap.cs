using R3;

namespace Tiv;

/// <summary>One region: what is there, the ways into it, and what they cost.</summary>
internal sealed class CUILocalMap : CUIGroupView
{
    [Widget] private CUIMapPicture m_trLocalMap = null!;
    [Widget] private CUIListView m_scrollView = null!;
    [Widget] private CUIWorldMapDetailWindow m_goDetailInfoWindow = null!;
    [Widget] private CUIQuickSlotInLocalMap teleportQuickSlot = null!;
    [Widget] private Label m_txtMapName = null!;
    [Widget] private UIButton m_btnLocalName = null!;
    [Widget] private UIButton m_btnGoMyPosition = null!;

    /// <summary>Counters, storage, healing and other services.</summary>
    [Widget] private List<UIToggle> m_trLocalSelectMenu = [];
    [Widget] private UIButton m_btnMapBuffIcon = null!;
    [Widget] private Picture m_imgMapBuff = null!;
    [Widget] private Label m_txtLeftTime = null!;
    [Widget] private Picture m_imgCostType = null!;
    [Widget] private Label m_txtCostValue = null!;
    [Widget] private UIButton m_btnWarp = null!;
    private CGameTable.SWorldMapData _region;
    private bool m_blWaitsForMembers;

    /// <summary>The way that is chosen; 0 for none.</summary>
    public uint WarpIndex { get; private set; }

    private static bool IsInTown => CActorMyPlayer.HasInstance && CMapManager.s_Instance.MapType == EMapType.MT_TOWN && CActorMyPlayer.s_Instance.InSafeZone;
    private static CGameTable.CWorldMapData Regions => CGameTable.WorldMapData;

    public override void Open()
    {
        base.Open();
        if (_region.Index == 0)
        {
            ShowMine();
        }
    }

    public override void Close()
    {
        base.Close();
        (_region, WarpIndex) = (default, 0); // the next opening begins where the player is
    }

    public void MoveLocalMap(CGameTable.SWorldMapData region, uint warp)
    {
        _region = region;
        CGameTable.SWorldMapData wider = Regions.IsKey(region.TownMapList) ? Regions.GetValue(region.TownMapList) : region;
        List<CGameTable.SWarpData> ways = MapWarps.All(EWorldMapKind.Normal).FindAll(way => way.WorldMapListIndex == region.Index || way.WorldMapListIndex == wider.Index);
        m_txtMapName.Text = region.Name;
        m_btnLocalName.Node.ActiveSelf = wider.Index != region.Index;
        m_btnLocalName.Node.GetBelow<Label>(inactiveToo: true)!.Text = wider.Name;
        m_trLocalMap.Show(region, ways);
        m_scrollView.ReleaseAllObject();
        ways.ForEach(way => m_scrollView.AddObject<CUIWorldMapLocalSlot>().Show(way, chosen => Choose(chosen.Index)));
        for (int filter = 0; filter < m_trLocalSelectMenu.Count; filter++)
        {
            m_trLocalSelectMenu[filter].Interactable = m_trLocalMap.HasPeople(filter);
            m_trLocalSelectMenu[filter].SetQuietly(m_trLocalMap.HasPeople(filter));
        }
        m_goDetailInfoWindow.SetMapInfo(region);
        ShowTimeLeft();
        uint buff = CGameTable.MapData.IsKey(region.MapID) ? CGameTable.MapData.GetValue(region.MapID).Map_Buff : 0;
        m_btnMapBuffIcon.Node.ActiveSelf = CGameTable.BuffData.IsKey(buff);
        m_imgMapBuff.Sprite = CGameTable.BuffData.IsKey(buff) ? CSpriteAtlas.GetBuffSprite(CGameTable.BuffData.GetValue(buff).Icon) : null;
        Select(warp != 0 ? warp : ways.Find(way => way.MapID == region.MapID && way.WorldMapType != EWorldMapType.WT_TOWN)?.Index ?? 0);
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_trLocalMap.WarpTouched.Add(Choose);
        m_btnLocalName.Clicked.Add(() => MoveLocalMap(Regions.GetValue(_region.TownMapList), 0));
        m_btnGoMyPosition.Clicked.Add(ShowMine);
        m_btnWarp.Clicked.Add(OnWarp);
        CNetHandler.s_Instance.OccupyWarTold.Add(OnOccupyWar);
        m_btnMapBuffIcon.Clicked.Add(() => CUIManager.s_Instance.BuffToolTip(CGameTable.MapData.GetValue(_region.MapID).Map_Buff, m_btnMapBuffIcon.Node.Get<UIBox>()!));
        for (int filter = 0; filter < m_trLocalSelectMenu.Count; filter++)
        {
            int touched = filter;
            m_trLocalSelectMenu[filter].Changed.Add(on => m_trLocalMap.ShowPeople(touched, on));
        }
        CallAfter(1, ShowTimeLeft, every: 1);
        CNetHandler.s_Instance.PartyChanged.Add(m_trLocalMap.ShowParty);
    }

    protected override void OnDestroyed()
    {
        CNetHandler.s_Instance.OccupyWarTold.Remove(OnOccupyWar);
        CNetHandler.s_Instance.PartyChanged.Remove(m_trLocalMap.ShowParty);
        base.OnDestroyed();
    }

    private static bool IsTown(CGameTable.SWorldMapData region) => region.WorldMapType is EMapType.MT_NONE or EMapType.MT_TOWN or EMapType.MT_OCCUPY_TOWN;

    /// <summary>Around a town lies a region of its own.</summary>
    private void ShowMine()
    {
        CGameTable.SWorldMapData[] here = [.. Regions.GetKeyList().Select(Regions.GetValue).Where(static region => region.MapID == CNetHandler.s_Instance.MapID).OrderByDescending(static region => IsTown(region) == IsInTown)];
        if (here.Length > 0)
        {
            MoveLocalMap(here[0], 0);
        }
    }

    /// <summary>Touched again, it is no longer chosen.</summary>
    private void Choose(uint warp) => Select(warp == WarpIndex ? 0 : warp);

    private void Select(uint warp)
    {
        WarpIndex = warp;
        CGameTable.SWarpData? chosen = CGameTable.s_WarpData.GetValue(warp);
        m_trLocalMap.Select(warp);
        foreach (CUIWorldMapLocalSlot slot in m_scrollView.List.Select(static row => row.Get<CUIWorldMapLocalSlot>()!))
        {
            slot.Select = slot.WarpData.Index == warp;
        }
        m_imgCostType.Sprite = Propert.ItemIcon(chosen?.CostType ?? EPropertType.GOLD);
        m_txtCostValue.Text = StringHelper.GroupSeparator(chosen?.CostValue ?? 0);
        CGameUtility.SetButtonActive(m_btnWarp, chosen is { CostType: not EPropertType.NONE });
        teleportQuickSlot.UpdateItem(_region.MapID == CNetHandler.s_Instance.MapID && !IsTown(_region));
    }

    private void ShowTimeLeft()
    {
        uint group = CGameTable.MapData.IsKey(_region.MapID) ? CGameTable.MapData.GetValue(_region.MapID).Map_Group_Index : 0;
        bool timed = CGameTable.MapGroup.IsKey(group) && CGameTable.MapGroup.GetValue(group).Play_Time > 0;
        int left = CHuntSchedule.RemainTime(_region.MapID);
        m_txtLeftTime.Text = timed ? $"{CLocalization.GetValue("Text_RemainTime")} : {StringHelper.TimeFormatString(left)}" : "";
        m_txtLeftTime.Color = Theme.Current.Color(left > 0 ? "amber" : "bad");
    }

    /// <summary>To the islets only those may go who take part in the quarrel, so the list of them comes first.</summary>
    private void OnWarp()
    {
        CNetData.COccupyWar war = CNetData.s_Instance.OccupyWar;
        m_blWaitsForMembers = CGameTable.s_WarpData.GetValue(WarpIndex) is { } warp && CGameTable.MapData.GetValue(warp.MapID).MapType == EMapType.MT_OCCUPY_TOWN
            && war.m_eState.Value >= EOccupyWarState.STATE_WAR_READY && war.m_listAllJoinedMember.Count == 0;
        if (m_blWaitsForMembers)
        {
            CNetHandler.s_Instance.cs_occupy_war_member_list_req();
        }
        else
        {
            DoWarp();
        }
    }

    private void OnOccupyWar(CNetHandler.EOccupyWarNews news)
    {
        if (m_blWaitsForMembers && news == CNetHandler.EOccupyWarNews.Applicants)
        {
            m_blWaitsForMembers = false;
            DoWarp();
        }
    }

    private void DoWarp()
    {
        if (CGameTable.s_WarpData.GetValue(WarpIndex) is not { } warp)
        {
            return;
        }
        string refusal = MapWarps.WarRefusal(CNetData.s_Instance.OccupyWar.m_eState.Value, CMapManager.s_Instance.MapType, CGameTable.MapData.GetValue(warp.MapID).MapType);
        if (refusal.Length > 0)
        {
            CMessageBox.Show(CLocalization.GetValue(refusal), CLocalization.GetValue("Text_SystemAlram"));
            return;
        }
        CQuestManager.Present?.EndQuest(0);
        CNetHandler.s_Instance.cs_zone_warp_cost_req(warp.Index);
    }
}
