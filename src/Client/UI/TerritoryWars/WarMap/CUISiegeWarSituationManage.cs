namespace Tiv;

/// <summary>Two panels of one window: how the castle stands, and what its keepers can mend.</summary>
[Window(UI_UID.SiegeWarSituationManager, "UI/SiegeWar_Popup", Layer.Display)]
internal sealed class CUISiegeWarSituationManage : CUIWindow
{
    [Widget] private CUISiegeWarBoard m_Board = null!;
    [Widget] private CUISiegeWarManagement m_Management = null!;

    /// <summary>The quests stood in the place of the board, and come back after it.</summary>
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

    /// <summary>Whoever falls gets up elsewhere.</summary>
    protected override void OnFrame()
    {
        if (CActorMyPlayer.HasInstance && !CActorMyPlayer.s_Instance.IsAlive)
        {
            Close();
        }
    }

    /// <summary>The board; the other panel opens when the world has told what is broken.</summary>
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
