namespace Tiv;

/// <summary>The two sides of the display: panels with tabs on the left, the minimap on the right. Both can be moved out of the way.</summary>
internal sealed partial class CUIMainHUD
{
    [Widget] private ShowHideButton m_tglQuestShow = null!;
    [Widget] private ShowHideButton m_tglMinimapShow = null!;
    [Widget] private Node m_goQuestSide = null!;
    [Widget] private Node m_goMinimapSide = null!;
    [Widget] private UIToggle m_toggleQuest = null!;
    [Widget] private UIToggle m_toggleParty = null!;
    [Widget] private UIToggle m_toggleRaider = null!;
    [Widget] private UIToggle m_toggleBoard = null!;

    /// <summary>The tab that the player had chosen before a map switched to another one. It is restored on leaving that map.</summary>
    private UIToggle? m_BeforeSelectTab;

    /// <summary>The panels were moved away because they covered a boss. They come back after the fight.</summary>
    private bool _folded;

    /// <summary>The player has opened the panels in front of a boss, so they stay open.</summary>
    private bool _staysOpen;

    [Widget] public CUIPartyHUD UIPartyHUD { get; set; } = null!;
    [Widget] public CUIRaiderHUD UIRaiderHUD { get; set; } = null!;
    [Widget] public CUIBoardHUD UIBoardHUD { get; set; } = null!;

    /// <summary>Opens or closes the panels. True if that changed anything.</summary>
    public bool SetToggleQuestShow(bool show) => m_tglQuestShow.Show(show);
    public bool SetToggleMinimapShow(bool show) => m_tglMinimapShow.Show(show);

    public void AddQuestButtonList(Node panel) => m_tglQuestShow.AnimationList.Add(panel);
    public void AddMinimapButtonList(Node panel) => m_tglMinimapShow.AnimationList.Add(panel);
    public void RemoveQuestButtonList(Node panel) => m_tglQuestShow.AnimationList.Remove(panel);
    public void RemoveMinimapButtonList(Node panel) => m_tglMinimapShow.AnimationList.Remove(panel);

    private UIToggle[] Tabs => [m_toggleQuest, m_toggleParty, m_toggleRaider, m_toggleBoard];

    /// <summary>Chooses the tabs for a kind of map. The colosseum of all worlds has only the list of opponents; in the war on the bridges a board replaces the quests.</summary>
    public void SwitchToggleMainHUD(EMapType type)
    {
        (UIToggle? Wanted, UIToggle[] Shown) tabs = type switch
        {
            EMapType.MT_CROSSWORLD_COLOSSEUM => (m_toggleRaider, [m_toggleRaider]),
            EMapType.MT_WORLD_SIEGE_WAR => (m_toggleBoard, [m_toggleParty, m_toggleRaider, m_toggleBoard]),
            _ => (null, [m_toggleQuest, m_toggleParty, m_toggleRaider]),
        };
        m_BeforeSelectTab ??= Array.Find(Tabs, static tab => tab.On);
        UIToggle chosen = tabs.Wanted ?? m_BeforeSelectTab ?? m_toggleQuest;
        chosen.Node.ActiveSelf = chosen.On = true;
        foreach (UIToggle tab in Tabs)
        {
            tab.On = tab == chosen; // the group of toggles ignores hidden ones, so they are switched here
            tab.Node.ActiveSelf = tabs.Shown.Contains(tab);
        }
        m_BeforeSelectTab = tabs.Wanted == null ? null : m_BeforeSelectTab;
    }

    private void InitSides()
    {
        AddQuestButtonList(m_goQuestSide);
        AddMinimapButtonList(m_goMinimapSide);
        SetToggleQuestShow(true);
        SetToggleMinimapShow(true);
        m_toggleQuest.Changed.Add(UIQuestHUD.SetVisible);
        m_toggleParty.Changed.Add(UIPartyHUD.SetVisible);
        m_toggleRaider.Changed.Add(UIRaiderHUD.SetVisible);
        m_toggleBoard.Changed.Add(UIBoardHUD.SetVisible);
        m_toggleQuest.On = true;
        // opens the panels, as the page couldn't be seen otherwise
        Array.ForEach(Tabs, tab => tab.Touched.Add(() => SetToggleQuestShow(true)));
        this.Hear(CMainCamera.GreatSeen, MakeRoom);
        this.Hear(CNetHandler.s_Instance.ZoneEntered, UnfoldAfterFight);
    }

    private void MakeRoom(bool seen)
    {
        if (seen)
        {
            _folded = _folded || (!_staysOpen && SetToggleQuestShow(false));
        }
        else
        {
            UnfoldAfterFight();
        }
    }

    /// <summary>Opens the panels again after the fight against a boss. At the world boss they stay closed, because players then fight each other.</summary>
    private void UnfoldAfterFight()
    {
        if (_folded && !CMainCamera.SeesGreat && !WorldBossManager.m_bMapIn)
        {
            _folded = false;
            _staysOpen = !SetToggleQuestShow(true);
        }
    }
}
