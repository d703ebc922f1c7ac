/*
 * Shows whether the castle's gate is open, closed or broken, and which of its parts can be
 * repaired. SendTabPacket requests the gate's state and the list of parts, and the answers arrive
 * in CastleGateManagerment and AddSiegeWarEquipInfo, which store and draw them. Pressing a button
 * changes nothing here by itself: the state follows when the server tells it. In between, OnFrame
 * renews the countdowns and the buttons each second from the stored fields.
 */
using R3;

namespace Tiv;

/// <summary>The gate of a castle in times of peace. Its keepers can open, close and repair it.</summary>
[Window(UI_UID.SiegeWarNonBattleMapPopup, "UI/SiegeWar_NonBattleMapPopup", Layer.Popup)]
internal sealed class CUISiegeWarNonBattleMapPopup : CUIPopup
{
    [Widget] private Label m_txtTitle = null!;
    [Widget] private Label m_txtHingedDoorStandbyTime = null!;
    [Widget] private Label m_txtHingedDoorState = null!;
    [Widget] private UIButton m_BtnGateClose = null!;
    [Widget] private UIButton m_BtnGateOpen = null!;
    [Widget] private UIToggle m_ToggleGateOpen = null!;
    [Widget] private Node m_GateOpenTap = null!;
    [Widget] private Node m_GateRegenTap = null!;
    [Widget] private CUIListView m_scrollView = null!;
    /// <summary>
    /// Ready is the server time at which the part's wait ends, not the seconds left.
    /// </summary>
    private readonly List<(CSiegeNormalEquipInfo Thing, long Ready, CastleObjectRow Row)> _rows = [];
    private bool m_bCastleGateTapOpen;
    /// <summary>
    /// The time at which the gate can be moved again, not a duration. ShowTime works out the
    /// seconds left.
    /// </summary>
    private long m_lOperationRemainTime;

    private static CNetHandler Net => CNetHandler.s_Instance;
    private static int Position => CNetData.s_Instance.m_GuildMyData.m_byGuildUserPosition;
    /// <summary>
    /// Position 0 has no rights, and otherwise a lower number ranks higher: with a limit of 2,
    /// positions 1 and 2 may open the gate.
    /// </summary>
    private static bool MayOpen => Position != 0 && Position <= CGameTable.GuildWar.Siege_Normal_Door_Open_NPC;

    /// <summary>True if the gate is destroyed and can't be opened.</summary>
    private bool IsBroken => _rows.Exists(static entry => entry.Thing.nPreHp < 1);
    /// <summary>
    /// The same test with a limit of its own, so a member can hold one right without the other.
    /// </summary>
    private static bool MayMend => Position != 0 && Position <= CGameTable.GuildWar.Siege_Normal_Door_Regen_NPC;

    protected override void UIInitial()
    {
        base.UIInitial();
        m_txtTitle.Text = CLocalization.Format("Text_SiegeNormal_Management", CMapManager.s_Instance.MapData.Name);
        m_BtnGateClose.Clicked.Add(() => Move(open: false));
        m_BtnGateOpen.Clicked.Add(() => Move(open: true));
        m_ToggleGateOpen.Changed.Add(_ => SendTabPacket());
        this.Hear(Net.CastleGateTold, CastleGateManagerment);
        this.Hear(Net.CastleObjectsTold, AddSiegeWarEquipInfo);
        this.Hear(Net.GuildTold, _ =>
        {
            // The kind of news doesn't matter, only whether the guild data still names a castle.
            if (IsVisible && CNetData.s_Instance.m_GuildMyData.m_byHaveCastle == 0)
            {
                Close(); // the castle belongs to another guild now, or the player has left the guild
            }
        });
        // A destructible object on the map has changed, so the health in the list may be out of
        // date.
        Broker.Receive<WorldMessages.Changed>().Where(static changed => changed.Object is CObjectDestroy)
            .Subscribe(_ => SendTabPacket()).EndWith(this);
        // Comes last, so that the handlers above are in place before an answer arrives.
        SendTabPacket();
    }

    protected override void OnFrame()
    {
        // The countdowns show whole seconds, so one refresh per second is enough. It also switches
        // buttons on when a wait ends, without news from the server.
        if (GameTimer.NextSecond())
        {
            ShowTime();
            _rows.ForEach(ShowButton);
        }
    }

    private void SendTabPacket()
    {
        m_GateOpenTap.ActiveSelf = m_ToggleGateOpen.On;
        m_GateRegenTap.ActiveSelf = !m_ToggleGateOpen.On;
        // Both requests go out whichever tab is shown, as each tab needs the other's data: the
        // open button depends on the health of the parts, the repair buttons on whether the gate
        // is open.
        Net.cs_zone_castle_normal_info_req();
        Net.cs_zone_castle_normal_obj_regen_list_req();
    }

    private void Move(bool open)
    {
        // The rank isn't among the reasons that switch these buttons off in ShowTime, so it is
        // checked and explained here.
        if (!MayOpen)
        {
            CMessageBox.Show(CLocalization.GetValue("Msg_SiegeWar_Gate_Permission"), CMessageBox.EButtonType.OK);
        }
        else if (open != m_bCastleGateTapOpen)
        {
            Net.cs_zone_castle_normal_wall_open_req(open);
        }
    }

    private void CastleGateManagerment((bool Open, long Until) gate)
    {
        (m_bCastleGateTapOpen, m_lOperationRemainTime) = gate;
        // The repair buttons also depend on the new state. They follow at the next second, through
        // OnFrame.
        ShowTime();
    }

    private void ShowTime()
    {
        // Open is tested first, so a gate that the server reports as open is called open even if a
        // part has no health left.
        string state = m_bCastleGateTapOpen ? "Text_SiegeNormal_CastleGate_Open"
            : IsBroken ? "Text_SiegeNormal_CastleGate_Broken"
            : "Text_SiegeNormal_CastleGate_Close";
        m_txtHingedDoorState.Text = CLocalization.Format("Text_SiegeNormal_CastleGate_State", CLocalization.GetValue(state));
        long left = Math.Max(0, GameTimer.GetEndRemainTime(m_lOperationRemainTime));
        m_txtHingedDoorStandbyTime.Node.ActiveSelf = left > 0;
        m_txtHingedDoorStandbyTime.Text = CLocalization.Format("Text_SiegeNormal_Standby_Operate", Minutes(left));
        // Needs.That gives null when its condition holds, so the chain yields the first need that
        // isn't met. A broken gate is therefore named before a wait.
        CGameUtility.SetButtonActive(m_BtnGateOpen,
            Needs.That(!IsBroken, "Need_WholeGate")
                ?? Needs.That(!m_bCastleGateTapOpen, "ERR_CASTLE_NORMAL_ALAEDY_OPEN")
                ?? Needs.That(left == 0, "ERR_CASTLE_NORMAL_OPEN_COOLTIME"));
        CGameUtility.SetButtonActive(m_BtnGateClose,
            Needs.That(m_bCastleGateTapOpen, "Need_OpenGate") ?? Needs.That(left == 0, "ERR_CASTLE_NORMAL_OPEN_COOLTIME"));
    }

    private void AddSiegeWarEquipInfo(List<CSiegeNormalEquipInfo> things)
    {
        m_scrollView.ReleaseAllObject();
        _rows.Clear();
        foreach (CSiegeNormalEquipInfo thing in things)
        {
            // An object missing from the map gives index 0, and a part without a row in the table
            // is left out of the list.
            uint index = CMapManager.s_Instance.FinObject((uint)thing.nBatchIndex)?.m_objectProperties.m_nDBIndex ?? 0;
            if (CGameTable.ObjectDataDestroy.IsKey(index))
            {
                CastleObjectRow row = m_scrollView.AddObject<CastleObjectRow>();
                // While the gate is open, the row shows nPreHp instead of nHp. IsBroken also goes
                // by nPreHp, but the repair button goes by nHp.
                row.Show(CGameTable.ObjectDataDestroy.GetValue(index).Name, thing, m_bCastleGateTapOpen ? thing.nPreHp : thing.nHp);
                // Turns the seconds left into a fixed end, so the countdown needs no further
                // messages: 90 seconds left at time 1000 give 1090, and 30 seconds later
                // ShowButton finds 60.
                _rows.Add((thing, GameTimer.GetServerTime() + thing.nRemainCoolTimeSec, row));
                ShowButton(_rows[^1]);
            }
        }
        // Has to follow the loop, because IsBroken looks through the rows just added.
        ShowTime();
    }

    /// <summary>Switches the button on if the part can be repaired: only destroyed parts can, and only while the gate is closed.</summary>
    private void ShowButton((CSiegeNormalEquipInfo Thing, long Ready, CastleObjectRow Row) entry)
    {
        long left = GameTimer.GetEndRemainTime(entry.Ready);
        // The caption counts down during a wait whatever the reason for being off. The reasons run
        // from rank through gate and damage to the wait, so a member without the right learns that
        // first.
        entry.Row.ShowButton(left > 0 ? Minutes(left) : CLocalization.GetValue("MSG_Castle_Mend"),
            Needs.That(MayMend, "ERR_CASTLE_NORMAL_NO_PERMITION")
                ?? Needs.That(!m_bCastleGateTapOpen, "ERR_CASTLE_NORMAL_OPENSTATE_NO_REGEN")
                ?? Needs.That(entry.Thing.nHp < 1, "ERR_SIEGE_OBJ_ALREADY_REGEN")
                ?? Needs.That(left <= 0, "ERR_SIEGE_OBJ_REGEN_COOLTIME"));
    }

    /// <summary>
    /// Minutes and seconds with two digits each: 75 becomes 01:15.
    /// </summary>
    private static string Minutes(long seconds) => $"{seconds / 60 % 60:d2}:{seconds % 60:d2}";
}
