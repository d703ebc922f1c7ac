/*
 * Forms the common base of pages that show a region and let the player choose a journey. Derived
 * pages fill it with ListWays and ShowRegion. Taps in the list and on the map both go through
 * Choose to Select, which records WarpIndex. OnDraw then derives the marks, price and button from
 * that index. Travel is offered to derived pages, which connect the button themselves.
 */
namespace Tiv;

/// <summary>A page with a region's map, its creatures, the journeys there, and the price of the selected one.</summary>
internal abstract class RegionView : CUIGroupView
{
    [Widget] private CUIListView m_scrollView = null!;
    [Widget] private CUIWorldMapDetailWindow m_goDetailInfoWindow = null!;
    [Widget] private UIButton m_btnMapBuffIcon = null!;
    [Widget] private Picture m_imgMapBuff = null!;
    [Widget] private Label m_txtLeftTime = null!;
    [Widget] private Picture m_imgCostType = null!;
    [Widget] private Label m_txtCostValue = null!;

    /// <summary>Number of the selected journey; 0 for none.</summary>
    public uint WarpIndex { get; protected set; }

    [Widget] protected CUIMapPicture m_trLocalMap { get; set; } = null!;
    [Widget] protected UIButton m_btnWarp { get; set; } = null!;
    protected CGameTable.SWorldMapData Region { get; set; }

    public void Seek(uint creature) => m_trLocalMap.Seek(creature);

    /// <summary>
    /// Replaces the rows of the list. The journeys must already have their numbers, because each
    /// slot puts them into its text here.
    /// </summary>
    protected void ListWays(List<CGameTable.SWarpData> ways)
    {
        m_scrollView.ReleaseAllObject();
        ways.ForEach(way => m_scrollView.AddObject<CUIWorldMapLocalSlot>().Show(way, chosen => Choose(chosen.Index)));
    }

    protected void ShowRegion(CGameTable.SWorldMapData region, List<CGameTable.SWarpData> ways)
    {
        Region = region;
        m_trLocalMap.Show(region, ways);
        m_goDetailInfoWindow.SetMapInfo(region);
        // A missing map row gives buff 0, and the lookup in BuffData then decides whether an icon
        // appears. Without a buff, picture and hint are both reset, so nothing of the last region
        // remains.
        uint buff = CGameTable.MapData.TryGet(region.MapID, out var row) ? row.Map_Buff : 0;
        bool works = CGameTable.BuffData.TryGet(buff, out var known);
        m_btnMapBuffIcon.Node.ActiveSelf = works;
        (m_imgMapBuff.Sprite, m_btnMapBuffIcon.Hint) = works ? (CSpriteAtlas.GetBuffSprite(known.Icon), known.Name) : default;
    }

    /// <summary>Selects a journey. A second tap removes the selection.</summary>
    protected virtual void Choose(uint warp) => Select(warp == WarpIndex ? 0 : warp);

    /// <summary>
    /// Only stores the index; OnDraw does the visible part. Overrides must call this, or the
    /// selection is not recorded.
    /// </summary>
    protected virtual void Select(uint warp) => WarpIndex = warp;

    /// <summary>
    /// Hook for pages with conditions of their own. A false result blocks the travel button with a
    /// reason, but does not prevent the selection.
    /// </summary>
    protected virtual bool MayTravel(CGameTable.SWarpData way) => true;

    protected override void OnDraw()
    {
        ShowTimeLeft();
        CGameTable.SWarpData? chosen = CGameTable.WarpData.GetValue(WarpIndex);
        // Map, creature list and rows are all set from WarpIndex, so the three can't disagree,
        // wherever the tap came from.
        m_trLocalMap.Select(WarpIndex);
        m_goDetailInfoWindow.ShowWay(chosen);
        foreach (CUIWorldMapLocalSlot slot in m_scrollView.List.Select(static row => row.Get<CUIWorldMapLocalSlot>()!))
        {
            slot.Select = slot.WarpData.Index == WarpIndex;
        }
        // Without a selection the price is shown as 0 gold.
        EPropertType money = chosen?.CostType ?? EPropertType.GOLD;
        m_imgCostType.Sprite = Propert.ItemIcon(money);
        CGameUtility.ShowPrice(m_txtCostValue, chosen?.CostValue ?? 0, CNetData.s_Instance.m_PropertyData.GetProperty(money));
        // The missing selection is handled first, because MayTravel needs a journey.
        CGameUtility.SetButtonActive(m_btnWarp,
            chosen == null ? CLocalization.GetValue("Need_Place") : Needs.That(MayTravel(chosen), "ERR_NO_WARP_INDEX"));
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_trLocalMap.WarpTouched.Add(Choose);
        // The buff is looked up at the tap, so the tooltip belongs to the region shown then, not
        // to the one at creation.
        m_btnMapBuffIcon.Clicked.Add(() =>
            CUIManager.s_Instance.BuffToolTip(CGameTable.MapData.GetValue(Region.MapID).Map_Buff, m_btnMapBuffIcon.Node.Get<UIBox>()!));
    }

    /// <summary>Begins a journey. It ends the pursuit of a quest, and a hunt for certain creatures.</summary>
    protected static void Travel(CGameTable.SWarpData way) => Leaving.Ask(way, () =>
    {
        // This block is handed to Leaving.Ask, so the hunt, the quest and the request to the
        // server stay untouched unless Ask runs it.
        if (CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.Pursuit is Pursuit.Hunt { Kind: not 0 })
        {
            CActorMyPlayer.s_Instance.Hunt(); // hunts any creatures at the destination instead of returning to the last ones
        }
        CQuestManager.Present?.EndQuest(0);
        CNetHandler.s_Instance.cs_zone_warp_cost_req(way.Index);
    });

    private void ShowTimeLeft()
    {
        // The limit belongs to the map's group, not to the map. A missing map row gives group 0,
        // and an unknown group or a Play_Time of 0 hides the label.
        uint group = CGameTable.MapData.TryGet(Region.MapID, out var row) ? row.Map_Group_Index : 0;
        bool timed = CGameTable.MapGroup.TryGet(group, out var known) && known.Play_Time > 0;
        int left = CHuntSchedule.RemainTime(Region.MapID);
        m_txtLeftTime.Node.ActiveSelf = timed;
        m_txtLeftTime.Text = CLocalization.Pair("Text_RemainTime", StringHelper.TimeFormatString(left));
        // Turns to the warning colour once no time is left, that is at 0 or below.
        m_txtLeftTime.Color = Theme.Current.Color(left > 0 ? "amber" : "bad");
    }
}
