using static Tiv.EMapType;

namespace Tiv;

/// <summary>Asks whether to enter the dungeon, and shows the price.</summary>
internal class CUIDungeonEnterPopup : InnerPopup
{
    [Widget] protected Label m_TitleText = null!;
    [Widget] private Label m_WhyLockedText = null!;
    [Widget] private UIPropertyView m_uiPropertyView = null!;
    private uint _map;

    protected uint m_nWarpIndex { get; private set; }

    [Widget] protected UIButton m_OKButton { get; set; } = null!;

    /// <summary>Does nothing if no journey leads to the map. A locked dungeon can be tried as well: the server decides who may enter.</summary>
    /// <param name="whyLocked">What the list says about a locked dungeon; empty if it is open.</param>
    public virtual void Open(uint map, string whyLocked)
    {
        if (!CGameTable.MapDataDungeonUI.IsKey(map) || !CGameTable.MapData.IsKey(map)
            || CGameTable.WarpData.GetValue(CGameTable.MapDataDungeonUI.GetValue(map).Warp_Index) is not { } warp)
        {
            return;
        }
        (_map, m_nWarpIndex) = (map, warp.Index);
        SetTitleText(map);
        m_WhyLockedText.Text = whyLocked;
        m_WhyLockedText.Node.ActiveSelf = whyLocked.Length > 0;
        Open();
    }

    protected virtual void SetTitleText(uint map) => m_TitleText.Text = CGameTable.MapData.GetValue(map).Name;

    protected override void OnDraw()
    {
        if (CGameTable.WarpData.GetValue(m_nWarpIndex) is not { } warp)
        {
            return;
        }
        bool costs = warp is { CostType: not EPropertType.NONE, CostValue: not 0 };
        m_uiPropertyView.SetProperty(costs ? warp.CostType : EPropertType.GOLD, costs ? warp.CostValue : 0, check: true);
        CGameUtility.SetButtonActive(m_OKButton, CGameTable.MapData.GetValue(_map).MapType switch
        {
            MT_COLOSSEUM_DUNGEON => Needs.That(Data.m_colosseumInfo != null, "ERR_NO_TIME"),
            MT_CROSSWORLD_COLOSSEUM => Needs.That(Data.SColosseumData.IsEnableEnterSColosseum(), "ERR_STRUGGLE_COLOSSEO_ENTER_TIME"),
            MT_SEASON_DUNGEON => Needs.Money(warp.CostType, Data.m_PropertyData.PropertyCheck(warp.CostType, warp.CostValue)),
            _ => null,
        });
    }

    protected virtual void Enter()
    {
        Net.cs_zone_warp_cost_req(m_nWarpIndex);
        Close();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_OKButton.Clicked.Add(() => Leaving.Ask(CGameTable.WarpData.GetValue(m_nWarpIndex)!, Enter));
        ACTIVE = false;
    }
}
