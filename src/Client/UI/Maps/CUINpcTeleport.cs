/*
 * Lets the player choose one of a character's journeys and pay for it. SetWarpList must run first:
 * it fills the list and keeps the placement that the usual request carries. A tap on a row only
 * stores the journey's number, from which OnDraw derives the marked row, the price and the state
 * of the button. OnOk looks the journey up again, checks the funds and picks the request that
 * suits the present map.
 */
namespace Tiv;

/// <summary>Journeys that a character of the world sells, for example by boat.</summary>
[Window(UI_UID.NpcTeleport, "UI/NpcTeleport", Layer.Popup)]
internal sealed class CUINpcTeleport : CUIPopup
{
    [Widget] private CUIListView m_ListView = null!;
    [Widget] private UIPropertyView m_PropertyView = null!;
    [Widget] private UIButton m_OKButton = null!;
    [Widget] private Label m_txtTitle = null!;
    [Widget] private Label m_txtTip = null!;
    [Widget] private Label m_txtButton = null!;
    private uint m_nSelectWarpIndex;
    private uint m_nSelectBatchIndex;

    /// <summary>Shows the journeys of a character. If there is only one, it is selected.</summary>
    public void SetWarpList(CNpcProperties offer, uint placement)
    {
        m_nSelectBatchIndex = placement;
        bool ferry = offer.m_nIconType == UI_MINIMAP_ICON.Npc_Shop_Port;
        m_txtTitle.Text = CLocalization.GetValue(ferry ? "Text_NpcShipMove_Title" : "Text_NpcTeleport_Title");
        m_txtTip.Text = ferry ? CLocalization.GetValue("Text_NpcShipMove_Info") : "";
        m_txtButton.Text = CLocalization.GetValue(ferry ? "Text_Board_a_ship" : "Text_Map_Travel");
        m_ListView.ReleaseAllObject();
        // Drops repeated numbers, unknown journeys and unknown maps. A journey with Quest 0 is
        // open to everyone; another needs its main quest completed, and stays hidden if there is
        // no list of completed quests.
        CGameTable.SWarpData[] ways = [.. offer.m_listTeleport_ID.Distinct().Select(CGameTable.WarpData.GetValue)
            .OfType<CGameTable.SWarpData>().Where(static way => CGameTable.MapData.IsKey(way.MapID)
                && (way.Quest == 0 || CNetData.s_Instance.GetCompleteQuestList((int)EQuestType.QT_MAIN)?.Contains(way.Quest) == true))];
        for (int at = 0; at < ways.Length; at++)
        {
            ways[at].m_nNumber = at + 1;
            m_ListView.AddObject<CUIWorldMapLocalSlot>().Show(ways[at], chosen => m_nSelectWarpIndex = chosen.Index);
        }
        // Both counts must be 1: if three journeys are offered and quests hide two, the remaining
        // one still has to be tapped. The 0 also clears the choice made at an earlier character.
        m_nSelectWarpIndex = offer.m_listTeleport_ID.Count == 1 && ways.Length == 1 ? ways[0].Index : 0;
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_OKButton.Clicked.Add(OnOk);
        this.Hear(CNetHandler.s_Instance.WarpedHere, Close);
        this.Hear(CNetHandler.s_Instance.WarpRefused, _ =>
        {
            if (CMapManager.On(EMapType.MT_CASTLE_BATTLE))
            {
                Close(); // the player has to ask the character again
            }
        });
    }

    /// <summary>Shows the departure of boats, and the honour that some places require.</summary>
    protected override void OnDraw()
    {
        foreach (CUIWorldMapLocalSlot slot in m_ListView.List.Select(static row => row.Get<CUIWorldMapLocalSlot>()!))
        {
            slot.Select = slot.WarpData.Index == m_nSelectWarpIndex;
            CGameTable.SMapData map = CGameTable.MapData.GetValue(slot.WarpData.MapID);
            // Departure comes before honour: a map with both shows only the time left, which is
            // worked out anew at each draw.
            if (CGameTable.MapDataShip.IsKey(map.Index))
            {
                string left = CGameUtility.GetLeftShipTimeToString(CGameTable.MapDataShip.GetValue(map.Index).Set_ScheduleTime);
                slot.Text = $"{map.Name}, {slot.WarpData.Name} {left}";
            }
            else if (map.HonorMin > 0)
            {
                slot.Text = $"{map.Name}, {CLocalization.Format("Warp_HonorCoin_Need", StringHelper.GroupSeparator(map.HonorMin))}";
            }
        }
        CGameTable.SWarpData? way = CGameTable.WarpData.GetValue(m_nSelectWarpIndex);
        m_PropertyView.SetProperty(way?.CostType ?? EPropertType.NONE, way?.CostValue ?? 0, check: true);
        CGameUtility.SetButtonActive(m_OKButton,
            way == null ? CLocalization.GetValue("Need_Place") : Needs.Money(way.CostType, CanPay(way)));
    }

    private static bool CanPay(CGameTable.SWarpData way) => CNetData.s_Instance.m_PropertyData.PropertyCheck(way.CostType, way.CostValue);

    private void OnOk()
    {
        if (CGameTable.WarpData.GetValue(m_nSelectWarpIndex) is not { } way)
        {
            return;
        }
        if (!CanPay(way))
        {
            CNotice.Refuse(CLocalization.GetValue("Text_Buy_NotEnoughMaterial"));
        }
        else if (!CMapManager.On(EMapType.MT_CASTLE_BATTLE))
        {
            // The local copy ties the request to this character, even if SetWarpList stores
            // another placement before the question is answered.
            uint placement = m_nSelectBatchIndex;
            Leaving.Ask(way.MapID, () => CNetHandler.s_Instance.cs_zone_free_warp_cost_req(way.Index, placement));
        }
        else if (CNetData.s_Instance.m_DicSiegeWarDestroyState.GetValueOrDefault((uint)way.ObjectIndex) is { m_nCurHp: > 0 })
        {
            CNetHandler.s_Instance.cs_zone_siegewarfare_warp_cost_req(way.Index);
        }
        else
        {
            CNotice.Refuse(CLocalization.GetValue("ERR_DEAD_POTAL"));
        }
    }
}
