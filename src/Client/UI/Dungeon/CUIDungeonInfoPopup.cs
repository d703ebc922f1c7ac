/*
 * Fills the popups that describe a dungeon, all looked up by map index in the game tables.
 * CUIDungeonInfoPopup.Open empties its list, adds one DungeonFact for the zone, one for the
 * alignment if there is one and up to two for rewards, and then shows itself with the inherited
 * Open. The drop item popup fills its own item list first and leaves the rest to that method. The
 * help popup stands apart and sets only a title and a guide text.
 */
using static Tiv.EMapType;

namespace Tiv;

/// <summary>Facts about a dungeon: who may be attacked there, who may enter, and what is found more often.</summary>
internal class CUIDungeonInfoPopup : InnerPopup
{
    [Widget] private Label m_TitleText = null!;
    [Widget] private CUIListView m_UIListView = null!;

    public virtual void Open(uint map)
    {
        CGameTable.SMapDataDungeonUI row = CGameTable.MapDataDungeonUI.GetValue(map);
        CGameTable.SMapData place = CGameTable.MapData.GetValue(map);
        m_TitleText.Text = CMapHelper.DungeonName(place);
        m_UIListView.ReleaseAllObject();
        // A zone type from the cross-world manager goes before the one in the map table; ZT_NONE
        // means that it has none for this map.
        EZoneType zone = CUICrossWorldManager.GetChangeZoneTypeCrossWorldUI(map);
        Add(zone != EZoneType.ZT_NONE ? zone : place.Zone_Type);
        bool chaos = place.MapType == MT_CROSSWORLD_CHAOS;
        // The answer has three states. Null matches neither case, so such a map gets no line about
        // alignment.
        switch (CMapHelper.ForDim(place))
        {
            case false:
                Add("ICON_Dungeon_Alignment_01", "Text_DunAlignmentOrderly", "Text_DunAlignmenOrderlyDesc");
                break;
            case true:
                Add("ICON_Dungeon_Alignment_02", "Text_DunAlignmentChaos",
                    chaos ? "Text_CrossWorldDunAlignmentChaosDesc" : "Text_DunAlignmentChaosDesc");
                break;
        }
        // Only the first reward takes the special text of a chaos map. There, kind 3 keeps its
        // icon 03 and title 3 but gets description 9; the second reward keeps the description of
        // its own kind.
        AddReward(row.Reward_infor_1, chaos);
        AddReward(row.Reward_infor_2, chaos: false);
        Open();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        // Stays hidden after it is set up, until Open is called for a map.
        ACTIVE = false;
    }

    /// <summary>
    /// Picks the icon number and the two text keys for a zone. ZT_COMBAT gives
    /// "ICON_Dungeon_State_03", and a zone not named here is shown as a normal one.
    /// </summary>
    private void Add(EZoneType zone)
    {
        (int icon, string name, string text) = zone switch
        {
            EZoneType.ZT_SAFTY => (1, "Text_SaftyZoneName", "Text_SaftyZone_desc"),
            EZoneType.ZT_COMBAT => (3, "Text_BattlelZoneName", "Text_BattleZone_desc"),
            EZoneType.ZT_EXTRA => (4, "Text_CautionZoneName", "Text_CautionZone_desc"),
            _ => (2, "Text_NormalZoneName", "Text_NormalZone_desc"),
        };
        Add($"ICON_Dungeon_State_0{icon}", name, text);
    }

    private void AddReward(int kind, bool chaos)
    {
        // Zero marks an unused reward column and adds no line.
        if (kind != 0)
        {
            Add($"ICON_Dungeon_Rewardlist_0{kind}", $"Text_DunRewardInfo{kind}", $"Text_DunRewardInfoDesc{(chaos ? 9 : kind)}");
        }
    }

    private void Add(string icon, string title, string text) => m_UIListView.AddObject<DungeonFact>().Show(icon, title, text);
}

/// <summary>One fact about a dungeon.</summary>
internal sealed class DungeonFact : CUIBase
{
    [Widget] private Picture Img_Icon = null!;
    [Widget] private Label Text_Title = null!;
    [Widget] private Label Text_Desc = null!;

    public void Show(string icon, string title, string text)
    {
        Img_Icon.Sprite = CSpriteAtlas.GetIconSprite(icon);
        Text_Title.Text = CLocalization.GetValue(title);
        Text_Desc.Text = CLocalization.GetValue(text);
    }
}

/// <summary>Adds the items that can be found in the dungeon.</summary>
internal sealed class CUIDungeonDropItemPopup : CUIDungeonInfoPopup
{
    [Widget] private CUIListView m_ItemListView = null!;

    public override void Open(uint map)
    {
        m_ItemListView.ReleaseAllObject();
        // A missing list counts as empty, and items without a row in the item table are skipped,
        // so no slot is made for them.
        foreach (uint item in (CGameTable.MapDataDungeonUI.GetValue(map).Drop_Item_List ?? [])
            .Where(static item => CGameTable.ItemData.GetValue(item) != null))
        {
            m_ItemListView.AddObject<RewardSlot>()
                .Show(new CGameTable.SDungeonReward_DataItem { rewardType = ERewardType.ITEM, itemId = item });
        }
        base.Open(map);
    }
}

/// <summary>Explains how a dungeon is played.</summary>
internal sealed class CUIDungeonHelpPopup : InnerPopup
{
    [Widget] private Label m_TitleText = null!;
    [Widget] private Label m_Text_Desc = null!;

    public void Open(uint map)
    {
        m_TitleText.Text = $"{CGameTable.MapData.GetValue(map).Name} {CLocalization.GetValue("Text_Help")}";
        m_Text_Desc.Text = CLocalization.GetValue(CGameTable.MapDataDungeonUI.GetValue(map).Guide_Key);
        Open();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        ACTIVE = false;
    }
}
