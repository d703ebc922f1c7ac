/*
 * Shows the player's kills, assists and deaths beside two lists of places on the present map, of
 * which the toggle leaves one visible. Open builds both lists from DomainStones, while the figures
 * are also redrawn when the TeamBattleFigures signal comes. The rows then keep themselves current,
 * as each reads the state of its object from DomainStones when it is drawn. The board closes
 * itself when the zone changes or the battle ends.
 */
namespace Tiv;

/// <summary>The board in a fight for a domain: the player's own figures, and buttons that lead to guard stones and machines.</summary>
[Window(UI_UID.DomainBoardPopup, "UI/DomainWar_Popup", Layer.Display, BackKey = BackKey.Closes)]
internal sealed class CUIDomainBoard : CUIWindow
{
    /// <summary>
    /// Parts of sprite names, indexed by the team minus DomainStones.FirstTeam, so their order
    /// matters: team 7 gives index 2, "Green". DomainStones.Here yields just the teams 5 to 10,
    /// which keeps the index within these six.
    /// </summary>
    private static readonly string[] s_stones = ["Blue", "Orange", "Green", "Purple", "Red", "Yellow"];

    [Widget] private Label m_CurKillPointText = null!;
    [Widget] private Label m_CurAssistPointText = null!;
    [Widget] private Label m_CurDeathPointText = null!;
    [Widget] private UIToggle m_ProtectionStoneButton = null!;
    [Widget] private CUIListView m_listGridProtectStone = null!;
    [Widget] private CUIListView m_listGridInteraction = null!;
    [Widget] private UIButton m_CloseButton = null!;

    public CUIDomainBoard() => m_blUseEscape = false;

    public override void Open()
    {
        base.Open();
        DomainBoardKDA();
        Fill();
    }

    public override void Close()
    {
        base.Close();
        CUIManager.s_Instance.m_UIMainHUD?.UIBattleControl.DomainBoardOpenButtonVisible(CMapManager.IsDomainWarMap);
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_CloseButton.Clicked.Add(Close);
        m_ProtectionStoneButton.Changed.Add(_ => ShowTab());
        // Sets the lists from the toggle's initial state, before any change of it is reported.
        ShowTab();
        this.Hear(CNetHandler.s_Instance.TeamBattleFigures, DomainBoardKDA);
        this.Hear(CNetHandler.s_Instance.ZoneChanged, Close);
        this.Hear(CNetHandler.s_Instance.TeamBattleEnded, _ => Close());
    }

    private void ShowTab()
    {
        m_listGridProtectStone.ACTIVE = m_ProtectionStoneButton.On;
        m_listGridInteraction.ACTIVE = !m_ProtectionStoneButton.On;
    }

    private void DomainBoardKDA()
    {
        CNetData.TeamBattleBoard mine = CNetData.s_Instance.m_cDomainBoardProperty;
        m_CurKillPointText.Text = $"{mine.m_nKillCount}";
        m_CurAssistPointText.Text = $"{mine.m_nAssistCount}";
        m_CurDeathPointText.Text = $"{mine.m_nDeathCount}";
    }

    /// <summary>Lists the guard stones and machines of this map.</summary>
    private void Fill()
    {
        // Fill runs at each Open, so without this the rows of the last visit would stay beside the
        // new ones.
        m_listGridProtectStone.ReleaseAllObject();
        m_listGridInteraction.ReleaseAllObject();
        foreach ((CEditorObject stone, int team) in DomainStones.Here)
        {
            string boat = CGameUtility.GetDomainTeamName(team);
            m_listGridProtectStone.AddObject<CUIDomainBoardGridItem>()
                .SetGridItem(stone, $"UI_DomainWar_Icon_GuardStone_{s_stones[team - DomainStones.FirstTeam]}",
                    CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.m_nTeam == team
                        ? CLocalization.Format("Text_OurBoat", boat)
                        : boat);
        }
        // Machines without a row in the table are dropped here, before GetValue looks them up.
        foreach (CEditorObject machine in DomainStones.Placed(EObjectBaseType.OT_OBJECT_INTERACTION)
            .Where(static machine => CGameTable.ObjectDataInteraction.IsKey(machine.m_objectProperties.m_nDBIndex)))
        {
            CGameTable.SObjectDataInteraction row = CGameTable.ObjectDataInteraction.GetValue(machine.m_objectProperties.m_nDBIndex);
            if (row.InteractionType != EInteractionEventType.E_NONE)
            {
                // Any type other than a catapult gets the magic icon.
                m_listGridInteraction.AddObject<CUIDomainBoardGridItem>()
                    .SetGridItem(machine,
                        row.InteractionType == EInteractionEventType.E_CATAPULT ? "UI_DomainWar_Icon_Catapult" : "UI_DomainWar_Icon_Magic",
                        row.Name);
            }
        }
    }
}

internal sealed class CUIDomainBoardGridItem : CUIBoardGoal
{
    private const float Fallen = 0.25f;

    [Widget] private Node _health = null!;
    [Widget] private Picture m_imgHealth = null!;

    public void SetGridItem(CEditorObject placed, string sprite, string text)
    {
        SetGoal(placed, text);
        m_imgIcon.Sprite = CSpriteAtlas.GetIconSprite(sprite);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // Checked in each frame, as a stone can fall while the board is open. An object for which
        // no destroy object is found counts as standing, so its icon stays opaque.
        m_imgIcon.Color = new Color(1, 1, 1, DomainStones.Stands(Placed) ? 1 : Fallen);
    }

    protected override void OnDraw()
    {
        _health.ActiveSelf = Placed.m_objectProperties.m_objectType == EObjectBaseType.OT_OBJECT_DESTROY;
        // Health that isn't known is drawn as full: null gives 100 / 100f = 1, while 40 percent
        // gives 0.4.
        m_imgHealth.Fill = (DomainStones.Left(Placed) ?? 100) / 100f;
    }
}
