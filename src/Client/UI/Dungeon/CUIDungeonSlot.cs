/*
 * Fills one entry of the dungeon list and passes its clicks to the DungeonWindow. SetData must
 * come first: it stores the window and the map index, which everything else reads, and sets texts,
 * price, marks and locks. SetInfoChaosCrossDungeon later adds the number of players and decides
 * the lock anew. Two covers work side by side: m_LockOgj for level or closing, and m_goClosed for
 * used-up time or entries. WhyLocked reads the reason back from whichever is shown.
 */
using static Tiv.EMapType;

namespace Tiv;

/// <summary>A dungeon in the list: its price, why it may be locked, and how much time or how many entries are left.</summary>
internal sealed class CUIDungeonSlot : CUIBase
{
    [Widget] private UIButton m_SlotButton = null!;
    [Widget] private UIButton m_DetailInfoButton = null!;
    [Widget] private UIButton m_btnHelp = null!;
    [Widget] private Label m_MapNameText = null!;
    [Widget] private Label m_MapDesc = null!;
    [Widget] private TexturePicture m_BackgroundImage = null!;

    /// <summary>Shown for dungeons that only players with a bad alignment may enter.</summary>
    [Widget] private Node m_AlignmentImages = null!;
    [Widget] private UIPropertyView m_Property = null!;
    [Widget] private Node m_LockOgj = null!;
    [Widget] private Label m_lockText = null!;

    /// <summary>Covers the dungeon when no time or entries are left for now.</summary>
    [Widget] private Node m_goClosed = null!;
    [Widget] private Node m_TimeObj = null!;
    [Widget] private Label m_TimeText = null!;
    [Widget] private Picture m_BaseTimeBar = null!;
    [Widget] private Picture m_AddTimeBar = null!;
    [Widget] private Label m_textTimeResetPeriod = null!;

    [Widget] private Node m_goEvent = null!;
    [Widget] private Node m_goMapSkillEvent = null!;
    [Widget] private Node m_goClass = null!;
    [Widget] private Node m_goLevel = null!;
    [Widget] private Node m_imgOccupyWarTime = null!;
    [Widget] private Node m_imgOccpiedDungeon = null!;
    [Widget] private Node m_LimitPeople = null!;
    [Widget] private Label m_txtLimitPeople = null!;

    private DungeonWindow _window = null!;

    public uint GetMapIndex { get; private set; }
    /// <summary>
    /// The lock goes before used-up time, and an empty text means that neither cover is shown. The
    /// reason is taken from the labels themselves, so what they say is also what the enter popup
    /// receives.
    /// </summary>
    private string WhyLocked => m_LockOgj.ActiveSelf ? m_lockText.Text : m_goClosed.ActiveSelf ? m_TimeText.Text : "";

    private static CNetData Data => CNetData.s_Instance;

    public void SetData(DungeonWindow window, CGameTable.SMapDataDungeonUI row, CGameTable.SMapData map)
    {
        (_window, GetMapIndex) = (window, row.Index);
        NAME = $"Place{row.Index}";
        // Relies on the order of ECategoryTab: CrossWorld_Chaos and all tabs after it count as
        // shared between worlds.
        bool shared = row.UI_Category_Tab >= ECategoryTab.CrossWorld_Chaos;
        // A key of a single character counts as no guide.
        m_btnHelp.Node.ActiveSelf = shared && row.Guide_Key.Length > 1;
        // a shared dungeon without finds has no further details
        m_DetailInfoButton.Node.ActiveSelf = !shared || row.Drop_Item_List is { Count: > 0 };
        // Hidden until SetInfoChaosCrossDungeon brings the number of players.
        m_LimitPeople.ActiveSelf = false;
        m_MapNameText.Text = CMapHelper.DungeonName(map);
        // For these two kinds of map the description is a key whose text takes the level limits;
        // for others it is shown as it stands.
        m_MapDesc.Text = map.MapType is MT_CROSSWORLD_TOWN or MT_CROSSWORLD_CHAOS
            ? CLocalization.Format(row.Dun_Desc, map.Level_Min, map.Level_Max)
            : row.Dun_Desc;
        m_BackgroundImage.Texture = CMapHelper.LoadingPicture(row.Index);
        m_AlignmentImages.ActiveSelf = CMapHelper.ForDim(map) == true;
        ShowCost(row);

        // A level that doesn't fit is named first; whether the dungeon is closed is asked only if
        // the level is fine.
        string reason = Level(map, Data.GetMyPlayerLevel(), shared);
        Lock(reason.Length > 0 ? reason : Closed(map.MapType));

        // The "or" belongs to the pattern, so the condition on the tab holds for both states of
        // the war.
        bool fight = row.UI_Category_Tab == ECategoryTab.Special_5
            && Data.OccupyWar.m_eState.Value is EOccupyWarState.STATE_WAR_READY or EOccupyWarState.STATE_WAR_STARTED;
        m_imgOccupyWarTime.ActiveSelf = fight;
        // The mark of the running war replaces the mark of an occupied dungeon, so the two are
        // never shown together. A map without an entry counts as not occupied.
        m_imgOccpiedDungeon.ActiveSelf = !fight && Data.m_dicOccupyWarCaptureInfo.GetValueOrDefault(row.OccupyWar_MapLink);
        UpdateMapLimitList();
        // An event shows exactly one of two marks: the skill mark if MapSkillMark_Check is 1,
        // otherwise the general one.
        m_goEvent.ActiveSelf = row is { Event: 1, MapSkillMark_Check: not 1 };
        m_goMapSkillEvent.ActiveSelf = row is { Event: 1, MapSkillMark_Check: 1 };
        m_goClass.ActiveSelf = map.Map_Entrance_Class != EUseClass.UC_COMMON;
        m_goLevel.ActiveSelf = row.Level_Icon > 0;
    }

    /// <summary>Why the player's level doesn't fit; empty if it does. Cross-world dungeons can also have an upper limit.</summary>
    public static string Level(in CGameTable.SMapData map, int level, bool shared)
    {
        const int NoLimit = 999;
        // Only the lower limit counts for a dungeon that isn't shared, or for a shared one that
        // starts above level 1 and ends at 999.
        if (!shared || (map.Level_Min > 1 && map.Level_Max == NoLimit))
        {
            return level < map.Level_Min ? CLocalization.Format("Text_DungeonMinLevel", map.Level_Min) : "";
        }
        // At level 60, limits of 1 to 50 give the text with only the maximum, and limits of 30 to
        // 50 the text with both. The limits themselves are still allowed.
        return level >= map.Level_Min && level <= map.Level_Max ? ""
            : map.Level_Min == 1 ? CLocalization.Format("Text_DungeonMaxLevel", map.Level_Max)
            : CLocalization.Format("Text_DungeonMinMaxLevel", map.Level_Min, map.Level_Max);
    }

    /// <summary>Shows how many players are inside, and whether the dungeon is open.</summary>
    public void SetInfoChaosCrossDungeon(CNetData.StCrossWorldDungeonInfoCLI info)
    {
        CGameTable.SMapData map = CGameTable.MapData.GetValue(GetMapIndex);
        m_LimitPeople.ActiveSelf = true;
        m_txtLimitPeople.Text = $"{info.m_nUserCnt} / {map.Player_Max}";
        // Replaces the lock that SetData has set. A closed dungeon is named before a level that
        // doesn't fit, the other way round from SetData.
        Lock(info.m_bIsOpen ? Level(map, Data.GetMyPlayerLevel(), shared: true) : CLocalization.GetValue("Text_CrossWorldDungeonNotOpen"));
    }

    /// <summary>Shows the time or entries left, which a group of maps shares.</summary>
    private void UpdateMapLimitList()
    {
        uint index = CGameTable.MapData.GetValue(GetMapIndex).Map_Group_Index;
        // A map without a group gets an empty row. Its limits are zero, so the time display and
        // the cover stay hidden.
        CGameTable.SMapGroup group = CGameTable.MapGroup.TryGet(index, out var row) ? row : default;
        bool counted = group is { CheckType: MapGroupCheckType.E_MAP_CHECK_COUNT, Play_Count: not 0 };
        m_TimeObj.ActiveSelf = counted || group is { CheckType: MapGroupCheckType.E_MAP_CHECK_TIME, Play_Time: not 0 };
        m_textTimeResetPeriod.Text = group.Index == 0 ? "" : CLocalization.GetValue(group.Play_Time_Reset_Period);
        CNetData.CMapGroupData limit = Data.m_dicMapLimitList.GetValueOrDefault(index) ?? new CNetData.CMapGroupData();
        int left = counted ? limit.nPlayCount : limit.RemainTime();
        // Nothing left closes the dungeon only if its group has a limit at all; without one, the
        // remaining number means nothing.
        m_goClosed.ActiveSelf = m_TimeObj.ActiveSelf && left < 1;
        // At least 1, so that the bars never divide by zero. For time, the full bar is the charge
        // limit and not Play_Time.
        float full = Math.Max(1, counted ? group.Play_Count : group.Play_Time_Charge_Limit);
        // For entries both bars are equal: 2 of 5 gives 0.4. For time this bar holds only the free
        // part: with a limit of 3600, 900 free and 1800 left in all, it stands at 0.25 and the
        // other at 0.5.
        m_BaseTimeBar.Fill = (counted ? left : limit.FreeTime) / full;
        m_AddTimeBar.Fill = left / full;
        m_TimeText.Text = left < 1 ? CLocalization.GetValue(counted ? "msg_usage_count_expired" : "msg_usage_time_expired")
            : counted ? CLocalization.Pair("Text_RemainCount", left)
            : CLocalization.Pair("Text_RemainTime", StringHelper.TimeFormatString(left));
    }

    protected override void OnCreate()
    {
        // Index and reason are read at the click, so the handlers are added once and still follow
        // later changes of the slot.
        m_SlotButton.Clicked.Add(() => _window.OpenDungeonEnter(GetMapIndex, WhyLocked));
        m_DetailInfoButton.Clicked.Add(() => _window.OpenDungeonInfo(GetMapIndex));
        m_btnHelp.Clicked.Add(() => _window.OpenDungeonHelp(GetMapIndex));
    }

    /// <summary>Why the dungeon is closed; empty if it is open.</summary>
    private static string Closed(EMapType kind)
    {
        // The first arm that fits wins, so the struggle colosseum reports maintenance before its
        // opening hours. MT_CROSSWORLD_CHAOS always counts as closed here; only
        // SetInfoChaosCrossDungeon can unlock it.
        string key = kind switch
        {
            MT_COLOSSEUM_DUNGEON when Data.m_colosseumInfo == null => "Text_DungeonNotOpen",
            MT_CROSSWORLD_COLOSSEUM when !ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_STRUGGLE_COLOSSEUM) =>
                "Text_Content_maintainance",
            MT_CROSSWORLD_COLOSSEUM when !Data.SColosseumData.IsEnableEnterSColosseum() => "Text_Fight_Colosseo_NotOpen",
            MT_CROSSWORLD_CHAOS => "Text_CrossWorldDungeonNotOpen",
            MT_WORLDBOSS when Data.WorldBoss.Progress != EWorldBossProgress.WBP_WorldBoss_Open => "Text_WorldBoss_DungeonNotOpen",
            _ => "",
        };
        return key.Length == 0 ? "" : CLocalization.GetValue(key);
    }

    /// <summary>
    /// Sets text and cover together, since WhyLocked trusts the text whenever the cover is shown.
    /// An empty reason unlocks.
    /// </summary>
    private void Lock(string reason) => (m_lockText.Text, m_LockOgj.ActiveSelf) = (reason, reason.Length > 0);

    /// <summary>For a dungeon with several grades, the price of the highest one.</summary>
    private void ShowCost(in CGameTable.SMapDataDungeonUI row)
    {
        // The grades have consecutive indexes starting at this row. With index 100 and three
        // grades, the price comes from 102.
        uint priced = CMapHelper.IsSeasonDungeon(row.Index) ? row.Index + (uint)CMapHelper.SeasonGrades - 1 : row.Index;
        CGameTable.SWarpData? warp = CGameTable.MapDataDungeonUI.TryGet(priced, out var known)
            ? CGameTable.WarpData.GetValue(known.Warp_Index)
            : null;
        // A price of zero is shown as no price, unless it is paid with an item. A missing row also
        // gives NONE and 0.
        m_Property.SetProperty(
            warp is { CostValue: not 0 } or { CostType: EPropertType.ITEM } ? warp.CostType : EPropertType.NONE,
            warp?.CostValue ?? 0);
    }
}
