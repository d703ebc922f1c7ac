/*
 * Draws one hunting ground in the window's list, with its price, remaining time and level limit.
 * The window first calls InitHuntScheduleMapSlot, which binds the row and picks the item that
 * pays, and then Refresh on each of its draws, which reads counts, time and plan state anew. Taps
 * go back to the window: the main button plans the ground with UseItemID, while the price opens
 * the item options. UseItemID belongs to the slot, but the window overwrites it when the player
 * picks another item.
 */
namespace Tiv;

/// <summary>A hunting ground: what the way there costs, and how much time is left on it today.</summary>
internal sealed class CUIHuntScheduleMapSlot : CUIBase
{
    [Widget] private UIButton m_Btn_Select = null!;
    [Widget] private Node m_Group_Select = null!;
    [Widget] private TexturePicture m_Image_MapIcon = null!;
    [Widget] private Label m_Text_MapName = null!;
    [Widget] private Label m_TimeText = null!;
    [Widget] private Picture m_BaseTimeBar = null!;
    [Widget] private Picture m_AddTimeBar = null!;
    [Widget] private Node m_Group_Lock = null!;
    [Widget] private Label m_Text_LevelLimit = null!;

    /// <summary>The price: money, or an item that can be exchanged for another one.</summary>
    [Widget] private UIButton m_SlotUse = null!;
    [Widget] private Picture m_Image_CostIcon = null!;
    [Widget] private Label m_Text_CostValue = null!;
    private CUIHuntScheduleWindow _window = null!;

    public CGameTable.SHuntSchedule Row { get; private set; } = null!;
    /// <summary>
    /// Stays 0 when the row names no item at all.
    /// </summary>
    public uint UseItemID { get; set; }

    /// <summary>
    /// A column holding 0 names no item and is dropped. The order of the rest matters, because
    /// InitHuntScheduleMapSlot falls back to the first one.
    /// </summary>
    public static uint[] Passes(CGameTable.SHuntSchedule row) =>
        [.. new[] { row.Warp_Cost_Item01, row.Warp_Cost_Item02, row.Warp_Permanent_Item }.Where(static item => item != 0)];

    /// <param name="planned">The item for the price that was chosen in the plan; 0 if there is none.</param>
    public void InitHuntScheduleMapSlot(CUIHuntScheduleWindow window, CGameTable.SHuntSchedule row, uint planned)
    {
        (_window, Row) = (window, row);
        NAME = $"Place{row.Map_Idex}";
        m_Text_MapName.Text = CGameTable.MapData.GetValue(row.Map_Idex).Name;
        m_Image_MapIcon.Texture = MapChart.Picture(row.Hunt_Slot_Image);
        uint[] passes = Passes(row);
        // A planned item wins even if none is held. Otherwise the first held item is taken, then
        // simply the first: with items A and B and only B held the result is B, with neither held
        // it is A.
        UseItemID = passes.Contains(planned) ? planned : passes.FirstOrDefault(static pass => Held(pass) > 0, passes.FirstOrDefault());
    }

    public void Refresh(bool chosen, bool already)
    {
        bool byItem = Row.Warp_Cost_Type == EPropertType.ITEM;
        m_Image_CostIcon.Sprite = byItem
            ? CSpriteAtlas.GetItemSprite(CGameTable.ItemData.GetValue(UseItemID)?.m_Icon_Img ?? "")
            : Propert.ItemIcon(Row.Warp_Cost_Type);
        m_Text_CostValue.Text = byItem ? $"{Held(UseItemID)} / {Row.Warp_Cost_Value}" : StringHelper.GroupSeparator(Row.Warp_Cost_Value);
        bool canPay = CHuntSchedule.CanPay(Row.Warp_Cost_Type, UseItemID, Row.Warp_Cost_Value);
        m_Text_CostValue.Color = Theme.Current.Color(canPay ? "text.strong" : "bad");
        m_SlotUse.Node.Get<Picture>()!.CatchesTouches = byItem; // a price in money is no button: a tap there chooses the hunting ground
        CGameTable.SMapData map = CGameTable.MapData.GetValue(Row.Map_Idex);
        int left = CHuntSchedule.RemainTime(Row.Map_Idex);
        // At least 1, so a missing group or a limit of 0 can't cause a division by zero. Being a
        // float, it also keeps the fills fractional: 1800 left of 3600 gives 0.5.
        float full = Math.Max(1, CGameTable.MapGroup.TryGet(map.Map_Group_Index, out var row) ? row.Play_Time_Charge_Limit : 0);
        m_BaseTimeBar.Fill = (CNetData.s_Instance.m_dicMapLimitList.GetValueOrDefault(map.Map_Group_Index)?.FreeTime ?? 0) / full;
        m_AddTimeBar.Fill = left / full;
        m_TimeText.Text = left < 1
            ? CLocalization.GetValue("msg_usage_time_expired")
            : CLocalization.Pair("Text_RemainTime", StringHelper.TimeFormatString(left));
        m_Text_LevelLimit.Text = CNetData.s_Instance.GetMyPlayerLevel() < map.Level_Min
            ? CLocalization.Format("Text_DungeonMinLevel", map.Level_Min)
            : "";
        // The first reason that isn't null is shown. CanHunt also tests time and level, but those
        // were ruled out before it, so only the warp group can still fail there.
        m_Btn_Select.WhyOff = Needs.That(!CUIHuntScheduleWindow.Runs, "Need_PlanStopped") ?? Needs.Level(map.Level_Min)
            ?? Needs.That(left > 0, "ERR_NO_ZONE_TIME") ?? Needs.That(CUIHuntScheduleWindow.CanHunt(Row), "ERR_NO_WARP_GROUP");
        m_Group_Select.ActiveSelf = chosen;
        // Unlike the button's reason, the lock ignores whether the plan runs.
        m_Group_Lock.ActiveSelf = already || !CUIHuntScheduleWindow.CanHunt(Row);
    }

    protected override void OnCreate()
    {
        // The handlers read Row and UseItemID at the moment of the tap, so an item changed later
        // is the one that counts.
        m_Btn_Select.Clicked.Add(() => _window.AddHuntSchedule(Row, UseItemID));
        m_SlotUse.Clicked.Add(() => _window.OpenMaterialOption(Row, UseItemID));
    }

    private static int Held(uint item) => CNetData.s_Instance.GetItemTotleCount(item);
}
