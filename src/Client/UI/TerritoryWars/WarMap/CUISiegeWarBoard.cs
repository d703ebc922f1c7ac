/*
 * Shows the player's kills, assists and deaths, and a list of the gates and towers placed on the
 * map. OnCreate builds the rows once from the map data. OnDraw then reads the figures from
 * CNetData, picks gates or towers by the toggle, and has each row fetch its own last known state
 * by the index of its placed object. The sprite names from SpriteOf also serve the repair list,
 * through MendKind.
 */
using static Tiv.ETDestroySubType;

namespace Tiv;

/// <summary>The player's own figures, and the state of all gates and lanterns. A tap sends the player there.</summary>
internal sealed class CUISiegeWarBoard : CUIBase
{
    [Widget] private Label m_CurKillPointText = null!;
    [Widget] private Label m_CurAssistPointText = null!;
    [Widget] private Label m_CurDeathPointText = null!;
    [Widget] private UIToggle m_CastleGateButton = null!;
    [Widget] private UIButton m_CloseButton = null!;
    [Widget] private CUIListView m_GridItems = null!;
    private readonly List<CUISiegeWarBoardGridItem> _items = [];

    public static bool IsGate(ETDestroySubType part) => part is E_SIEGEWAR_WEIR_COMMON_CASTLE_GATE or E_SIEGEWAR_WEIR_DEFENSE_CASTLE_GATE;
    /// <summary>True once a gate has fallen, so that the way into the castle is open.</summary>
    public static bool IsGateDown => DomainStones.Placed(EObjectBaseType.OT_OBJECT_DESTROY).Any(static placed =>
        CGameTable.ObjectDataDestroy.TryGet(placed.m_objectProperties.m_nDBIndex, out var thing)
            && IsGate(thing.DestroySubType) && !DomainStones.Stands(placed));

    /// <summary>
    /// Shares no value with IsGate. SpriteOf draws whatever belongs to neither group as a portal.
    /// </summary>
    public static bool IsTower(ETDestroySubType part) =>
        part is E_SIEGEWAR_DEFENSE or E_SIEGEWAR_ATTACK_1_TEAM or E_SIEGEWAR_ATTACK_2_TEAM or E_SIEGEWAR_ATTACK_3_TEAM;

    protected override void OnCreate()
    {
        m_CloseButton.Clicked.Add(Node.GetAbove<CUISiegeWarSituationManage>()!.Close);
        // A dictionary promises no order, so sorting by index keeps the rows in the same order
        // each time.
        foreach (CEditorObject placed in CMapManager.s_Instance.DetailContainer.m_dicObject.Values
            .OrderBy(static placed => placed.m_baseProperties.m_nIndex))
        {
            uint row = placed.m_objectProperties.m_nDBIndex;
            // Objects without a row in the table are skipped, and so are portals, which are
            // neither gate nor tower.
            if (CGameTable.ObjectDataDestroy.TryGet(row, out var thing) && (IsGate(thing.DestroySubType) || IsTower(thing.DestroySubType)))
            {
                _items.Add(m_GridItems.AddObject<CUISiegeWarBoardGridItem>());
                _items[^1].SetGridItem(placed, thing);
            }
        }
    }

    protected override void OnDraw()
    {
        CNetData.TeamBattleBoard mine = CNetData.s_Instance.m_cSiegeWarBoardProperty;
        m_CurKillPointText.Text = StringHelper.GroupSeparator(mine.m_nKillCount);
        m_CurAssistPointText.Text = StringHelper.GroupSeparator(mine.m_nAssistCount);
        m_CurDeathPointText.Text = StringHelper.GroupSeparator(mine.m_nDeathCount);
        foreach (CUISiegeWarBoardGridItem item in _items)
        {
            // Each row is either a gate or a tower, so with the toggle off only the towers remain.
            // Hidden rows are refreshed as well.
            item.ACTIVE = item.IsGate == m_CastleGateButton.On;
            item.DestroyState();
        }
    }
}

/// <summary>A gate or a lantern in the list.</summary>
internal sealed class CUISiegeWarBoardGridItem : CUIBoardGoal
{
    [Widget] private Node m_imgBreakIcon = null!;
    [Widget] private Picture m_imgHealth = null!;
    private CGameTable.SObjectDataDestroy _row;
    /// <summary>
    /// The state drawn last. It is null before the first draw, so it differs from either result and
    /// the icon gets set.
    /// </summary>
    private bool? _stands;

    public bool IsGate => CUISiegeWarBoard.IsGate(_row.DestroySubType);

    public void SetGridItem(CEditorObject placed, in CGameTable.SObjectDataDestroy row)
    {
        // Has to come first, because IsGate reads _row on the next line.
        _row = row;
        SetGoal(placed, IsGate ? row.Name : CGameUtility.TowerName(row.TeamAttach));
    }

    /// <summary>Shows the state that the server has sent last. Without one, the gate or lantern is undamaged.</summary>
    public void DestroyState()
    {
        CNetData.CSiegeWarDestroyState? state =
            CNetData.s_Instance.m_DicSiegeWarDestroyState.GetValueOrDefault(Placed.m_baseProperties.m_nIndex);
        // Turns a percentage into a fraction: 40 fills 0.4 of the bar, and no state fills it all.
        m_imgHealth.Fill = (state?.Percent ?? 100) / 100f;
        // The inner pattern needs an existing state with health below 1, so null counts as
        // standing.
        bool stands = state is not { m_nCurHp: < 1 };
        // The sprite is looked up only when the state flips, not on each draw.
        if (stands != _stands)
        {
            _stands = stands;
            m_imgBreakIcon.ActiveSelf = !stands;
            m_imgIcon.Sprite = CSpriteAtlas.GetIconSprite(SpriteOf(_row, stands));
        }
    }

    /// <summary>
    /// The switch binds tighter than the plus, so the prefix precedes each result. The order of the
    /// cases matters: once gates, portals and fallen towers are dealt with, only standing towers
    /// are left. The last case takes the team number from the distance to E_SIEGEWAR_DEFENSE, so it
    /// relies on the order of the enum's values.
    /// </summary>
    public static string SpriteOf(in CGameTable.SObjectDataDestroy row, bool stands) => "UI_SiegeWar_Icon_" + row.DestroySubType switch
    {
        _ when CUISiegeWarBoard.IsGate(row.DestroySubType) => stands ? "Gate_ON" : "Gate_OFF",
        _ when !CUISiegeWarBoard.IsTower(row.DestroySubType) => stands ? "Portal" : "Portal_OFF",
        _ when !stands => "GuardTower_OFF",
        E_SIEGEWAR_DEFENSE => "GuardTower_Defense",
        var crew => $"GuardTower_AttackTeam{crew - E_SIEGEWAR_DEFENSE}",
    };
}
