namespace Tiv;

/// <summary>A window with two panels: the state of the castle, and the repairs by its keepers.</summary>
[Window(UI_UID.SiegeWarSituationManager, "UI/SiegeWar_Popup", Layer.Display, BackKey = BackKey.Closes)]
internal sealed class CUISiegeWarSituationManage : CUIWindow
{
    [Widget] private CUISiegeWarBoard m_Board = null!;
    [Widget] private CUISiegeWarManagement m_Management = null!;

    /// <summary>True if the quests were hidden to make room for the board. They are shown again when it closes.</summary>
    private bool _madeRoom;

    public CUISiegeWarSituationManage() => m_blUseEscape = false;

    public override void Close()
    {
        if (_madeRoom)
        {
            _madeRoom = false;
            CUIManager.s_Instance.m_UIMainHUD?.SetToggleQuestShow(true);
        }
        base.Close();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        this.Hear(CNetHandler.s_Instance.ZoneChanged, Close);
        this.Hear(CNetHandler.s_Instance.TeamBattleEnded, _ => Close());
        this.Hear(CNetHandler.s_Instance.SidesChanged, _ => Close());
    }

    /// <summary>Closes the window when the player falls, as they get up elsewhere.</summary>
    protected override void OnFrame()
    {
        if (CActorMyPlayer.HasInstance && !CActorMyPlayer.s_Instance.IsAlive)
        {
            Close();
        }
    }

    /// <summary>Shows the state of the castle. The panel for repairs opens with the server's answer.</summary>
    public void ShowBoard()
    {
        m_Management.ACTIVE = false;
        m_Board.ACTIVE = true;
        _madeRoom |= CUIManager.s_Instance.m_UIMainHUD?.SetToggleQuestShow(false) == true;
    }

    public void ShowRepairs((List<SiegeWarEquipInfo> Objects, long Last, long Now) news)
    {
        m_Board.ACTIVE = false;
        m_Management.Open(news.Objects, news.Last);
    }
}
