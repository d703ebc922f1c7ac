using R3;
using static Tiv.ENpcActionType;

namespace Tiv;

/// <summary>
/// In some castles, gates, towers and passages can be attacked like creatures. This display lists the towers of all sides and
/// the gates that are attacked now, leads the player to them, and tells which of them have fallen.
/// </summary>
[Window(UI_UID.SiegeHUD, "UI/SiegeHUD", Layer.Display)]
internal sealed class CUISiegeHUD : CUIWindow
{
    /// <summary>The animation with which the panels appear. It plays while the minimap and the quests, which stand in the same places, move out.</summary>
    private const string Comes = "out";

    [Widget] private Node m_trSiegeStatus = null!;
    [Widget] private Node m_trGuildList = null!;
    [Widget] private List<CUISiegeElement> m_siegeGateList = [];
    [Widget] private List<CUISiegeElement> m_siegeGuildList = [];
    private readonly Dictionary<uint, CUISiegeObjectInfo> _objects = [];
    private uint m_nCurrGateGroup;

    public CUISiegeHUD() => m_blUseEscape = false;

    /// <summary>True if the present map has such gates, towers or passages.</summary>
    public static bool IsNeeded => CMapManager.IsSiegeWarMap && Placements.Any();

    private static IEnumerable<CEditorNpcAction> Placements =>
        CMapManager.s_Instance.DetailContainer.m_dicNpcAction.Values.Where(static placed =>
            CGameTable.NpcActionData.GetValue(placed.m_npcProperties.m_nDBIndex).Npc_Action_Type
                is NAT_SIEGEWARFARE_TOWER or NAT_SIEGEWARFARE_DOOR or NAT_SIEGEWARFARE_PORTAL);

    private IEnumerable<CUISiegeObjectInfo> Gates => _objects.Values.Where(static info => info.IsGate);

    public override void Close()
    {
        if (CUIManager.s_Instance.m_UIMainHUD.Alive() is { } display)
        {
            display.RemoveMinimapButtonList(m_trSiegeStatus);
            display.RemoveQuestButtonList(m_trGuildList);
            display.SetToggleMinimapShow(true);
            display.SetToggleQuestShow(true);
        }
        base.Close();
    }

    /// <summary>Called when the health of a gate, tower or passage has changed.</summary>
    public void UpdateUI(uint nBatchIndex, int nCurrHP, int nMaxHP)
    {
        if (!_objects.TryGetValue(nBatchIndex, out CUISiegeObjectInfo? info))
        {
            return;
        }
        bool falls = nCurrHP < 1 && info.Stands;
        (info.m_nCurrHP, info.m_nMaxHP) = (nCurrHP, nMaxHP);
        if (falls)
        {
            string text = CLocalization.Format("Text_siegewarfare_Destroy", info.Row.Name);
            CNotice.Show(text, kind: NewsKind.Warning);
            ChattingHelper.SystemChat(text);
            uint line = info.Row.Group_Id;
            if (info.IsGate && line >= m_nCurrGateGroup)
            {
                ShowGates(Gates.Any(gate => gate.Row.Group_Id == line + 1) ? line + 1 : line);
            }
        }
        m_siegeGateList.Concat(m_siegeGuildList).Where(element => element.Info == info).Each(static element => element.ShowHealth());
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        foreach (CEditorNpcAction placed in Placements)
        {
            _objects[placed.m_baseProperties.m_nIndex] =
                new CUISiegeObjectInfo(placed, CGameTable.NpcActionData.GetValue(placed.m_npcProperties.m_nDBIndex));
        }
        Fill(m_siegeGuildList, _objects.Values.Where(static info => info.IsTower));
        ShowGates(Gates.Select(static gate => gate.Row.Group_Id).DefaultIfEmpty().Min());
        Broker.Receive<WorldMessages.Placed>().Subscribe(placed => Tell(placed.On ? placed.Object : null)).EndWith(this);
        Broker.Receive<WorldMessages.Changed>().Subscribe(changed => Tell(changed.Object)).EndWith(this);
        if (CUIManager.s_Instance.m_UIMainHUD is { } display)
        {
            display.AddMinimapButtonList(m_trSiegeStatus);
            display.AddQuestButtonList(m_trGuildList);
            Swap(display.SetToggleMinimapShow(false), m_trSiegeStatus);
            Swap(display.SetToggleQuestShow(false), m_trGuildList);
        }

        void Tell(CObjectBase? from)
        {
            if (from is CActorNpcAction { IsSiegeObject: true, EnterActor: { } told })
            {
                UpdateUI(from.BatchIndex, told.CurHP, told.MaxHP);
            }
        }

        static void Swap(bool moves, Node panel) // if the player has hidden the minimap or the quests already, the panel appears at once
        {
            if (!moves)
            {
                Tween.Restart(panel, Comes);
            }
        }
    }

    /// <summary>Lists only the gates of the line that is attacked now.</summary>
    private void ShowGates(uint line)
    {
        m_nCurrGateGroup = line;
        Fill(m_siegeGateList, Gates.Where(gate => gate.Row.Group_Id == line));
    }

    private static void Fill(List<CUISiegeElement> places, IEnumerable<CUISiegeObjectInfo> shown)
    {
        places.ForEach(static place => place.ACTIVE = false);
        shown.Each(info => places.ElementAtOrDefault((int)info.Row.Icon_Set - 1)?.SetInfo(info));
    }
}

/// <summary>A gate, tower or passage of the castle.</summary>
internal sealed class CUISiegeObjectInfo(CEditorNpcAction placed, CGameTable.SNpcActionData row)
{
    public readonly CGameTable.SNpcActionData Row = row;
    private readonly Vector3 m_vPosition = placed.GetPosition();
    private readonly Vector3 m_vForward = Vector3.Transform(Vector3.UnitZ, placed.Node.Rotation);
    private readonly NavPath _path = new();

    public int m_nMaxHP = Math.Max(1, row.Max_HP);
    public int m_nCurrHP = Math.Max(1, row.Max_HP);

    public bool Stands => m_nCurrHP > 0;
    public bool IsGate => Row.Npc_Action_Type == NAT_SIEGEWARFARE_DOOR;
    public bool IsTower => Row.Npc_Action_Type == NAT_SIEGEWARFARE_TOWER;

    /// <summary>Sends the character to the nearer side that they can reach. Returns false if there is none, for example behind a closed gate.</summary>
    public bool GoToTarget(CActorMyPlayer player)
    {
        Vector3 from = player.Node.Position;
        Vector3? goal = null;
        foreach (Vector3 side in new[] { m_vPosition + m_vForward * Row.Radius, m_vPosition - m_vForward * Row.Radius })
        {
            if (CheckPath(from, side) is { } found && (goal == null || Vector3.Distance(from, found) < Vector3.Distance(from, goal.Value)))
            {
                goal = found;
            }
        }
        if (goal is { } to)
        {
            player.IsFixPosition = false; // a player who chooses a goal doesn't want to stay in place any more
            player.MoveTargetPosition(to, Row.Radius, findPath: true);
            return true;
        }
        CNotice.Refuse(CLocalization.GetValue("msg_siegewarfare_cannotMoveCauseOfGate"));
        return false;
    }

    private Vector3? CheckPath(Vector3 from, Vector3 side)
    {
        if (Navigation.Nearest(side, Row.Radius, out Vector3 found))
        {
            side = found;
        }
        else if (Navigation.Cast(side, from, out Vector3 edge))
        {
            side = edge;
        }
        return Navigation.FindPath(from, side, _path) && _path.Complete ? side : null;
    }
}

/// <summary>A gate or tower in the list. If the player presses it, their character goes there, and it stays pressed until they arrive or stop.</summary>
internal sealed class CUISiegeElement : CUIBase
{
    [Widget] private UIToggle m_tgl = null!;
    [Widget] private Label m_txtName = null!;
    [Widget] private Node m_imgDestroyMark = null!;

    [Widget] private Label m_txtHpRatio = null!;

    public CUISiegeObjectInfo? Info { get; private set; }

    public void SetInfo(CUISiegeObjectInfo info)
    {
        (Info, ACTIVE) = (info, true);
        m_txtName.Text = info.IsTower ? CLocalization.GetValue($"Text_siegewarfare_Team{info.Row.Icon_Set}") : info.Row.Name;
        ShowHealth();
    }

    public void ShowHealth()
    {
        CUISiegeObjectInfo info = Info!;
        m_imgDestroyMark.ActiveSelf = !info.Stands;
        CGameUtility.SetButtonActive(m_tgl, Needs.That(info.Stands, "ERR_NO_OBJ"));
        bool isMine = info.IsTower && CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.m_nTeam == info.Row.Icon_Set;
        m_txtHpRatio.Text = isMine ? StringHelper.PercentDecimalDigits((double)info.m_nCurrHP / info.m_nMaxHP, 0) : "";
    }

    protected override void OnCreate() => m_tgl.Changed.Add(on =>
    {
        if (!CActorMyPlayer.HasInstance)
        {
            return;
        }
        if (!on)
        {
            CActorMyPlayer.s_Instance.StopTargetMoving();
        }
        else if (!Info!.GoToTarget(CActorMyPlayer.s_Instance))
        {
            m_tgl.SetQuietly(false);
        }
    });

    protected override void OnFrame()
    {
        if (m_tgl.On && !(CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.IsTargetMoving))
        {
            m_tgl.SetQuietly(false);
        }
    }
}
