/*
 * Edits the hunting plan, starts and stops it, and shows what it will cost. The plan is a list
 * shared through CNetData, so this window, its slots and the driver work on the same entries, and
 * their order is the order of the visits. UIInitial fills in missing prices, restores a saved plan
 * if none is in memory and builds the list of grounds. Slots call back into the window, changes to
 * the plan end in Save, and OnDraw derives everything on screen from the current state.
 */
using static Tiv.CNetData;
using static Tiv.COption;

namespace Tiv;

/// <summary>Plans up to five hunting grounds, which the character visits one after another. Each is open for a limited time a day.</summary>
[Window(UI_UID.HuntScheduleWindow, "UI/ScheduleWindow", Layer.Full, Button = "Btn_Schedule", NotIn = Places.Away)]
internal sealed class CUIHuntScheduleWindow : CUIWindow
{
    /// <summary>These hunting grounds can only be reached from maps with a warp group.</summary>
    private static readonly uint[] s_grouped = [10605, 10606];

    /// <summary>The hour at which the time on the hunting grounds is renewed.</summary>
    private const int DayBegins = 6;

    [Widget] private CUIListView m_MapSlots = null!;
    [Widget] private List<CUIHuntScheduleSelectMapSlot> m_List_SelectMapSlot = [];
    [Widget] private CUIMakeMaterialOption m_goMaterialOptionPopup = null!;
    [Widget] private CUIUseMaterialChangePopup m_materialChangePopup = null!;
    [Widget] private Label m_Text_NeedDia = null!;
    [Widget] private Label m_Text_NeedGold = null!;
    [Widget] private Label m_Text_NeedTime = null!;
    [Widget] private UIButton m_Btn_Help = null!;
    [Widget] private UIButton m_Btn_Reset = null!;
    [Widget] private UIButton m_Btn_Stop = null!;
    [Widget] private UIButton m_Btn_Start = null!;
    [Widget] private UIToggle m_Btn_Potion = null!;
    [Widget] private UIToggle m_Btn_Teleport = null!;

    /// <summary>The slot that will be swapped with the next one touched; -1 for none.</summary>
    private int m_nChangeSelectSlotIndex = -1;

    private static CNetData Data => s_Instance;
    private static List<CHuntSchedule_SelectMap> Plan => Data.m_HuntSchedule_SelectMapList;
    private static CHuntSchedule Driver => CUIResources.s_Instance.m_HuntSchedule;
    /// <summary>
    /// A step below 0 means that no plan is running.
    /// </summary>
    public static bool Runs => m_nHuntScheduleStep >= 0;

    /// <summary>
    /// The answer depends on where the player stands: a grouped map needs a warp group on the
    /// current map, so moving can lock or unlock it.
    /// </summary>
    public static bool CanHunt(CGameTable.SHuntSchedule row) =>
        CHuntSchedule.RemainTime(row.Map_Idex) > 0
        && Data.GetMyPlayerLevel() >= CGameTable.MapData.GetValue(row.Map_Idex).Level_Min
        && (!s_grouped.Contains(row.Map_Idex) || CGameTable.MapData.GetValue(CNetHandler.s_Instance.MapID).WarpGroup != 0);

    /// <summary>While the plan runs, it can't be changed.</summary>
    public static bool CanChoose(CGameTable.SHuntSchedule row) => !Runs && CanHunt(row);

    public void AddHuntSchedule(CGameTable.SHuntSchedule row, uint costItem)
    {
        if (!CanChoose(row))
        {
            return;
        }
        // Compares map groups, not maps, so a second map of a planned group is refused just like
        // the same map twice.
        if (Plan.Exists(ground => GroupOf(ground.Map_Idex) == GroupOf(row.Map_Idex)))
        {
            CMessageBox.Show(CLocalization.GetValue("msg_schedule_already_add"));
        }
        else if (Plan.Count >= m_Limit_HuntScheduleCount)
        {
            CMessageBox.Show(CLocalization.GetValue("msg_schedule_list_full"));
        }
        else
        {
            // New grounds go to the end and are therefore visited last.
            Plan.Add(new CHuntSchedule_SelectMap(row, costItem));
            Save();
        }
    }

    /// <summary>A hunting ground whose time was used up today can't be removed before tomorrow.</summary>
    public static bool CanRemove(CHuntSchedule_SelectMap ground) =>
        !Runs && (CHuntSchedule.RemainTime(ground.Map_Idex) > 0 || !CheckMapClearTime(ground.MapClearTimeTick));

    public void RemoveHuntScedule(int place)
    {
        // The index check covers taps on an empty place beyond the end of the plan.
        if (place < Plan.Count && CanRemove(Plan[place]))
        {
            Plan.RemoveAt(place);
            Save();
        }
    }

    /// <summary>Swaps two slots that are touched one after another.</summary>
    public void SetSelectMapSlotChange(int place)
    {
        if (Runs || place >= Plan.Count || CHuntSchedule.RemainTime(Plan[place].Map_Idex) < 1)
        {
            return;
        }
        // A tap on place 0 only marks it, and a following tap on place 2 swaps entries 0 and 2.
        // Tapping the marked place again swaps it with itself, which in effect just clears the
        // mark. The mark can't point past the end, because removing a ground goes through Save,
        // which resets it.
        if (m_nChangeSelectSlotIndex < 0)
        {
            m_nChangeSelectSlotIndex = place;
            return;
        }
        (Plan[place], Plan[m_nChangeSelectSlotIndex]) = (Plan[m_nChangeSelectSlotIndex], Plan[place]);
        Save();
    }

    /// <summary>Shows where the item for the price can be found, and whether another one can replace it.</summary>
    public void OpenMaterialOption(CGameTable.SHuntSchedule row, uint chosen) =>
        m_goMaterialOptionPopup.SetEvent(chosen, 0,
            CUIHuntScheduleMapSlot.Passes(row).Length > 1 ? () => m_materialChangePopup.SetMaterialChangeData(row, chosen) : null);

    /// <summary>
    /// The choice goes to two places: the slot in the list, for when the ground is planned later,
    /// and the plan entry, if this map is planned already. Only the second needs saving.
    /// </summary>
    public void SetMaterial(CGameTable.SHuntSchedule row, uint item)
    {
        m_materialChangePopup.ACTIVE = false;
        // First throws if no slot has this row, so the row must be one that UIInitial put in the
        // list.
        m_MapSlots.List.Select(static slot => slot.Get<CUIHuntScheduleMapSlot>()!).First(slot => slot.Row == row).UseItemID = item;
        if (Plan.Find(ground => ground.Map_Idex == row.Map_Idex) is { } planned)
        {
            planned.Warp_Cost_Item = item;
            Save();
        }
    }

    /// <summary>
    /// Closes open popups before the window itself; the base class only gets the call when neither
    /// popup is open.
    /// </summary>
    public override bool Escape()
    {
        if (!m_materialChangePopup.ACTIVE && !m_goMaterialOptionPopup.ACTIVE)
        {
            return base.Escape();
        }
        m_materialChangePopup.ACTIVE = m_goMaterialOptionPopup.ACTIVE = false;
        return true;
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_materialChangePopup.ACTIVE = m_goMaterialOptionPopup.ACTIVE = false;
        m_Btn_Help.Clicked.Add(static () =>
            CMessageBox.Show(CLocalization.GetValue("Text_HuntSchedule_Help"), CLocalization.GetValue("Text_Help")));
        m_Btn_Reset.Clicked.Add(ResetPlan);
        m_Btn_Start.Clicked.Add(StartPlan);
        m_Btn_Stop.Clicked.Add(static () => CActorMyPlayer.s_Instance.Rest());
        // The data stores locks, the toggles show permissions, so the value is inverted here and
        // again in OnDraw.
        m_Btn_Potion.Changed.Add(static on => Data.m_blHuntScheduleBuyPotionLock = !on);
        m_Btn_Teleport.Changed.Add(static on => Data.m_blHuntScheduleStartTeleportLock = !on);
        // Rows without a price of their own take it from their warp. This comes before RestorePlan
        // and the slots, so both work with rows whose price is filled in.
        foreach (CGameTable.SHuntSchedule row in Rows.Where(static row => row.Warp_Cost_Type == EPropertType.NONE))
        {
            if (CGameTable.WarpData.GetValue(row.Warp_Id) is { } warp)
            {
                (row.Warp_Cost_Type, row.Warp_Cost_Value) = (warp.CostType, warp.CostValue);
            }
        }
        // A plan in memory is kept, since RestorePlan clears the list and brings back only the
        // item and the clear time of each ground, not its state.
        if (Plan.Count == 0)
        {
            RestorePlan();
        }
        foreach (CGameTable.SHuntSchedule row in Rows)
        {
            uint planned = Plan.Find(ground => ground.Map_Idex == row.Map_Idex)?.Warp_Cost_Item ?? 0;
            m_MapSlots.AddObject<CUIHuntScheduleMapSlot>().InitHuntScheduleMapSlot(this, row, planned);
        }
        CNetHandler.s_Instance.cs_player_map_limit_list_req();
    }

    /// <summary>
    /// Leaves out rows whose map is missing from MapData. The lookups by Map_Idex elsewhere rely on
    /// this and don't check for null.
    /// </summary>
    private static IEnumerable<CGameTable.SHuntSchedule> Rows => CGameTable.HuntSchedule.GetKeyList()
        .Select(CGameTable.HuntSchedule.GetValue)
        .OfType<CGameTable.SHuntSchedule>().Where(static row => CGameTable.MapData.IsKey(row.Map_Idex));

    private static uint GroupOf(uint map) => CGameTable.MapData.GetValue(map).Map_Group_Index;

    /// <summary>
    /// True if the tick lies on today's date by server time and both it and the present are at or
    /// after DayBegins. Cleared at 07:00 and asked at 21:00 gives true; cleared at 05:30 and asked
    /// at 08:00 gives false, as the time was renewed in between. The range test comes first because
    /// the DateTime constructor throws on ticks out of range.
    /// </summary>
    private static bool CheckMapClearTime(long tick)
    {
        DateTime now = GameTimer.GetServerTimeToDateTime();
        return tick > 0 && tick <= DateTime.MaxValue.Ticks
            && new DateTime(tick) is var then
            && then.Date == now.Date
            && then.Hour >= DayBegins && now.Hour >= DayBegins;
    }

    /// <summary>
    /// Rebuilds the plan in its saved order. An entry is dropped if its row no longer exists or its
    /// map group is already in the plan. One that carries a clear time must also pass GetMapTime or
    /// have been cleared today.
    /// </summary>
    private static void RestorePlan()
    {
        Plan.Clear();
        foreach (SHuntSchedule kept in GetHuntSchedule())
        {
            if (Rows.FirstOrDefault(row => row.Map_Idex == kept.Map_Idex) is { } row
                && Plan.TrueForAll(ground => GroupOf(ground.Map_Idex) != GroupOf(row.Map_Idex))
                && (kept.MapClearTimeTick < 1 || kept.GetMapTime() || CheckMapClearTime(kept.MapClearTimeTick)))
            {
                Plan.Add(new CHuntSchedule_SelectMap(row, kept.Warp_Cost_Item) { MapClearTimeTick = kept.MapClearTimeTick });
            }
        }
    }

    /// <summary>
    /// Entries may have moved, so a marked index could now mean another ground and is cleared along
    /// with every save.
    /// </summary>
    private void Save()
    {
        m_nChangeSelectSlotIndex = -1;
        CHuntSchedule.SaveHuntSchedule();
    }

    private void ResetPlan()
    {
        Data.m_blHuntScheduleBuyPotionLock = Data.m_blHuntScheduleStartTeleportLock = false;
        // Grounds that are being hunted, are over or have no time left stay; the others go.
        Plan.RemoveAll(static ground => ground.MapClearState is not (EMapClearState.Hunting or EMapClearState.Over)
            && CHuntSchedule.RemainTime(ground.Map_Idex) > 0);
        Save();
    }

    private void StartPlan()
    {
        // The first refusal that applies is shown. The empty plan has to be tested first, because
        // TrueForAll is true for an empty list and would report it as finished.
        string refusal = Plan.Count == 0 ? "msg_schedule_cant_start"
            : !CGameUtility.IsPosibleWarp(forced: false) || CMapManager.s_Instance.MapType == EMapType.MT_STYLE_DUNGEON ? "server_error_487"
            : CMapManager.s_Instance.MapType == EMapType.MT_OCCUPY_FIELD
                && Data.OccupyWar.m_eState.Value == EOccupyWarState.STATE_WAR_STARTED ? "Msg_OccupyWar_MoveFail"
            : Plan.TrueForAll(static ground => CHuntSchedule.RemainTime(ground.Map_Idex) < 1) ? "Text_HuntSchedule_AlreadyFinish"
            : "";
        if (refusal.Length > 0)
        {
            CMessageBox.Show(CLocalization.GetValue(refusal));
            return;
        }
        // The last refusal above guarantees a ground with time left, so Find can't return null
        // here. The start itself waits in the callback.
        Leaving.Ask(Plan.Find(static ground => CHuntSchedule.RemainTime(ground.Map_Idex) > 0)!.Map_Idex, () =>
        {
            CHuntSchedule.SaveHuntSchedule();
            m_nChangeSelectSlotIndex = -1;
            StyleDungeonHelper.ExitRoom(); // otherwise the party would wait for the player in vain
            Driver.SetHuntScheduleStart();
        });
    }

    protected override void OnDraw()
    {
        foreach (Node slot in m_MapSlots.List)
        {
            CUIHuntScheduleMapSlot ground = slot.Get<CUIHuntScheduleMapSlot>()!;
            // Looks for the planned ground of the same map group. If it is this very map, the slot
            // is chosen; if it is a sister map, the slot is locked as already taken; without one,
            // neither holds.
            CHuntSchedule_SelectMap? planned = Plan.Find(other => GroupOf(other.Map_Idex) == GroupOf(ground.Row.Map_Idex));
            ground.Refresh(chosen: planned?.Map_Idex == ground.Row.Map_Idex,
                already: planned != null && planned.Map_Idex != ground.Row.Map_Idex);
        }
        // Places past the end of the plan get null and are drawn as free.
        for (int place = 0; place < m_List_SelectMapSlot.Count; place++)
        {
            m_List_SelectMapSlot[place].Show(this, place, Plan.ElementAtOrDefault(place), place == m_nChangeSelectSlotIndex);
        }
        // Only grounds that can still be visited count towards the totals below.
        CHuntSchedule_SelectMap[] open = [.. Plan.Where(static ground => ground.MapClearState != EMapClearState.Unpaid
            && Data.GetMyPlayerLevel() >= CGameTable.MapData.GetValue(ground.Map_Idex).Level_Min
            && CHuntSchedule.RemainTime(ground.Map_Idex) > 0)];
        // the player is on the first hunting ground already
        int paid = open is [var first, ..] && first.Map_Idex == CNetHandler.s_Instance.MapID ? 1 : 0;
        // Added up as long, so the total isn't held to the range of an int. With grounds for 100
        // and 200 gold and the player already on the first, the result is 200.
        long Sum(EPropertType type) => open.Skip(paid)
            .Where(ground => ground.Warp_Cost_Type == type)
            .Sum(static ground => (long)ground.Warp_Cost_Value);
        CGameUtility.ShowPrice(m_Text_NeedDia, Sum(EPropertType.DIA), Data.m_PropertyData.Dia);
        CGameUtility.ShowPrice(m_Text_NeedGold, Sum(EPropertType.GOLD), Data.m_PropertyData.Gold);
        // The time includes the ground the player stands on, although its price is skipped.
        int seconds = open.Sum(static ground => CHuntSchedule.RemainTime(ground.Map_Idex));
        m_Text_NeedTime.Text = CLocalization.Pair("Text_HuntSchedule_TotalRestTime", StringHelper.TimeFormatString_NoDay(seconds));
        m_Btn_Stop.Node.ActiveSelf = Runs;
        m_Btn_Start.Node.ActiveSelf = m_Btn_Reset.Node.ActiveSelf = !Runs;
        m_Btn_Potion.SetQuietly(!Data.m_blHuntScheduleBuyPotionLock);
        m_Btn_Teleport.SetQuietly(!Data.m_blHuntScheduleStartTeleportLock);
        m_Btn_Potion.WhyOff = m_Btn_Teleport.WhyOff = Needs.That(!Runs, "Need_PlanStopped");
    }
}
