/*
 * Hosts the map views in one window and passes requests on to them. ShowRegion opens the region
 * tab and then hands it the region and the journey. Taps on creature and item slots arrive in
 * OnEventBaseSlotClick, which climbs from the slot to the picture or view that holds it and lets
 * that one act.
 */
namespace Tiv;

/// <summary>The window with the map of the world and those of single regions, with all journeys that the player can buy.</summary>
[Window(UI_UID.Map, "UI/MapWindow", Layer.Full, Button = "Btn_WorldMap", Content = [ContentDefine.CONTENT_WORLDMAP])]
internal sealed class CUIMap : CUIGroupWindow
{
    [Widget] private CUILocalMap m_LocalMap = null!;
    [Widget] private UIButton m_btnToDungeon = null!;

    public enum ETap
    {
        WorldMap = 1,
        LocalMap,
        Special_Teleport,
        Domain,
        CrossWorld,
    }

    /// <summary>Shows a region, and selects one of its journeys.</summary>
    public void ShowRegion(CGameTable.SWorldMapData region, uint warp)
    {
        // The tab opens first, because the region view's Open falls back to the player's own
        // region while none is set; the wanted region must have the last word.
        OpenView((int)ETap.LocalMap);
        m_LocalMap.MoveLocalMap(region, warp);
    }

    public override void Open()
    {
        base.Open();
        CNetHandler.s_Instance.cs_player_map_limit_list_req();
    }

    public override void OpenView(int viewID)
    {
        CUIItemInfoWindow.GetWindow()?.CloseItemInfoAll(false, true);
        base.OpenView(viewID);
    }

    /// <summary>Handles taps on the creatures and items of a region.</summary>
    public override void OnEventBaseSlotClick(CUISlotBase _slot, bool _blLong, CUISlotBase.EventType _type)
    {
        // Tested before the creature branch: a lair on the picture sends the character walking,
        // whereas a creature slot elsewhere in the view only marks its lairs.
        if (_slot.Node.GetAbove<CUIMapPicture>() is { } picture)
        {
            picture.Visit(_slot);
        }
        else if (_slot.MonsterIndex != 0)
        {
            _slot.Node.GetAbove<RegionView>()?.Seek(_slot.MonsterIndex);
        }
        else if (!_blLong
            && _type == CUISlotBase.EventType.Evt_Parcel_Map_Item
            && CGameTable.ItemData.GetValue(_slot.ItemIndex) is { } item)
        {
            CUIManager.s_Instance.OpenWindow<CUIItemInfoWindow>()?.OpenItemInfoCenter(item, isUseCoverBack: false);
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        // Keeps a view chosen beforehand; 0 means none, as ETap starts at 1.
        SelectViewID = SelectViewID != 0 ? SelectViewID : (int)ETap.LocalMap;
        SetTabButtonVisible((int)ETap.Special_Teleport, CUISpecialTeleport.Ways.Count > 0);
        m_btnToDungeon.Clicked.Add(static () => CUIManager.s_Instance.m_UIMainHUD?.UIMainMenu.OnMenuButtonClick("Btn_Dungeon"));
        this.Hear(CNetHandler.s_Instance.WarpedHere, OnCloseButton);
    }
}
