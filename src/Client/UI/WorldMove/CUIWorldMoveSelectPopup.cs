/*
 * Lets the player pick a world and go on once all conditions for the move are met. The selection
 * is kept in WorldMoveManager, not in the toggles: a slot reports a tap to Choose, which stores
 * the world, drops the old check and requests a new one. OnDraw rebuilds both lists from the world
 * states and the check in CNetData, so the widgets can be thrown away at each draw.
 */
namespace Tiv;

/// <summary>Lists the worlds, and the conditions for a move to the selected one.</summary>
[Window(UI_UID.WorldMoveSelectPopup, "UI/SeverMovePopup_02", Layer.Popup)]
internal sealed class CUIWorldMoveSelectPopup : CUIPopup
{
    [Widget] private CUIListView _worlds = null!;
    [Widget] private CUIListView _conditions = null!;
    [Widget] private Node txtFinalResTrue = null!;
    [Widget] private Node txtFinalResFalse = null!;
    [Widget] private Node _chooseFirst = null!;
    [Widget] private Button m_btnRefresh = null!;
    [Widget] private Button m_btnNext = null!;
    [Authored] private float m_fCooltimeRefreshBtn = 3;

    /// <summary>The world whose conditions are shown.</summary>
    private int _checked;

    private static CNetHandler Net => CNetHandler.s_Instance;
    private static CNetData Data => CNetData.s_Instance;
    private static WorldMoveManager Move => WorldMoveManager.s_Instance;

    protected override void UIInitial()
    {
        base.UIInitial();
        // No world is selected at first, and a tap on the selected one may clear it, so the group
        // has to accept that all toggles are off.
        _worlds.Node.Get<ToggleGroup>()!.AllowNone = true;
        m_btnRefresh.Clicked.Add(() =>
        {
            CGameUtility.Rest(m_btnRefresh, m_fCooltimeRefreshBtn);
            Net.cs_world_move_state_list_req();
            // Choosing the same world again drops its old check and requests a new one. With no
            // world selected, only the list is requested.
            Choose(Move.m_nCurTargetWorldID);
        });
        m_btnNext.Clicked.Add(static () => Move.OpenPopupBuyInfo());
    }

    protected override void OnVisible(bool visible)
    {
        // Runs on showing and on hiding, so each visit begins without a selection or an old check.
        Choose(0);
        if (visible)
        {
            Net.cs_world_move_state_list_req();
        }
    }

    protected override void OnDraw()
    {
        // A selected world that is gone from the list or can't be moved to any more counts as none
        // here.
        int chosen = Data.WorldMoveStates.Exists(static world => world.m_nID == Move.m_nCurTargetWorldID && world.IsTransferable())
            ? Move.m_nCurTargetWorldID
            : 0;
        _worlds.ReleaseAllObject();
        Data.WorldMoveStates.ForEach(world => _worlds.AddObject<CUIWorldMoveSelectSlot>().SetWorldSlot(world, chosen, Choose));
        _chooseFirst.ActiveSelf = chosen == 0;
        // A check for another world, such as a late answer after a quick change of selection, is
        // replaced by the default, whose World is 0.
        ShowConditions(chosen != 0 && Data.WorldMoveCheck.World == chosen ? Data.WorldMoveCheck : default);
    }

    /// <summary>Selects a world and requests its conditions; 0 selects none.</summary>
    private static void Choose(int world)
    {
        Move.m_nCurTargetWorldID = world;
        // Cleared before the request, so that the next button can't rely on the last check while
        // the answer is on its way.
        Data.WorldMoveCheck = default;
        if (world != 0)
        {
            Net.cs_world_move_condition_check_req(world);
        }
    }

    /// <summary>Shows the conditions. The player can only go on if all of them are known and met.</summary>
    private void ShowConditions((int World, CNetData.StWorldMoveCheckData Check) told)
    {
        // One entry for each row of _conditions, in the same order, so an index here is also a row
        // number there.
        List<bool> met = [];
        _conditions.ReleaseAllObject();
        if (told.World != 0)
        {
            // Only item conditions with a row in the table apply. The value of the type is also
            // its index in m_byMoveRet.
            foreach (EWorldMoveItemCheckType type in Enum.GetValues<EWorldMoveItemCheckType>()
                .Where(static type => type > 0 && CGameTable.ServerTransCheckItem.IsKey((uint)type)))
            {
                Add(type, told.Check.m_byMoveRet[(int)type]);
            }
            // These have no table to filter them, and their results are in an array of their own.
            foreach (EWorldMoveContentCheckType type in Enum.GetValues<EWorldMoveContentCheckType>().Where(static type => type > 0))
            {
                Add(type, told.Check.m_byMoveRetEx[(int)type]);
            }
        }
        // TrueForAll is also true for an empty list, so the count has to match too: with 0 of 5
        // results known, the player can't go on.
        bool free = met.TrueForAll(static passed => passed) && met.Count == WorldMoveManager.GetTotalConditionCount();
        txtFinalResTrue.ActiveSelf = free;
        txtFinalResFalse.ActiveSelf = !free && told.World != 0;
        CGameUtility.SetButtonActive(m_btnNext,
            Needs.That(told.World != 0, "Text_WorldMoveChoose")
            ?? Needs.That(free, "ERR_NOT_ENOUGH_CONDITION"));
        // Scrolls only when another world is shown; otherwise each redraw would pull the list away
        // from where the player has scrolled. For true, true, false it goes to row 2.
        if (_checked != told.World)
        {
            _checked = told.World;
            _conditions.ScrollToRow(met.IndexOf(false)); // scrolls to the first condition that isn't met
        }

        void Add(Enum type, bool passed)
        {
            met.Add(passed);
            _conditions.AddObject<CUIWorldMoveConditionSlot>().SetConditionSlot(type, passed);
        }
    }
}

internal sealed class CUIWorldMoveSelectSlot : CUIBase
{
    [Widget] private Toggle m_toggle = null!;
    [Widget] private Label m_txtWorldName = null!;
    [Widget] private Node m_txtWorldStateOn = null!;
    [Widget] private Node m_txtWorldStateOff = null!;
    private Action<int>? _choose;
    private int _world;

    public void SetWorldSlot(CNetData.StWorldMoveState world, int chosen, Action<int> choose)
    {
        (_world, _choose) = (world.m_nID, choose);
        // Set without raising Changed, as a redraw would otherwise call Choose and send another
        // request.
        m_toggle.SetQuietly(world.m_nID == chosen);
        m_txtWorldName.Text = CGameTable.LocalWorldName.NameOf(world.m_nID, world.m_strWorldName);
        m_toggle.WhyOff = Needs.That(world.IsTransferable(), "ERR_WORLD_MOVE_TARGET_LIMIT_COUNT");
        m_txtWorldStateOn.ActiveSelf = world.IsTransferable();
        m_txtWorldStateOff.ActiveSelf = !world.IsTransferable();
    }

    protected override void OnCreate() => m_toggle.Changed.Add(on =>
    {
        // When the player changes worlds, the old toggle goes off too. If the new world is already
        // stored by then, that event is ignored, as passing on 0 would undo the new selection.
        if (on || WorldMoveManager.s_Instance.m_nCurTargetWorldID == _world)
        {
            _choose?.Invoke(on ? _world : 0);
        }
    });
}
