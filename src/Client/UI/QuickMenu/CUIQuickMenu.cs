using static Tiv.UISignal.ESignalType;

namespace Tiv;

/// <summary>Buttons that are only there when there is something to do with them.</summary>
internal sealed class CUIQuickMenu : CUIBase
{
    [Widget] private UIButton m_Btn_Exit = null!;
    [Widget] private UIButton m_Btn_PetRepick = null!;
    [Widget] private CUIRecoverAlarm m_Recover = null!;

    /// <summary>What the guild waits for.</summary>
    [Widget] private Node _reminders = null!;
    private bool m_blPetRepick;

    public CUIRecoverAlarm UIRecoverAlarm => m_Recover;

    public bool IsExitButton() => m_Btn_Exit.Node.ActiveSelf;
    public void SetExitButton(bool bExitButton) => m_Btn_Exit.Node.ActiveSelf = bExitButton;

    public void ShowPetRepickAlram(bool _blShow)
    {
        m_blPetRepick = _blShow;
        ShowPetRepick(_blShow);
    }

    /// <summary>Hides it for a while; it only comes back when there is still something to draw again.</summary>
    public void ShowPetRepickIcon(bool _blShow)
    {
        if (m_blPetRepick)
        {
            ShowPetRepick(_blShow);
        }
    }

    protected override void OnCreate()
    {
        m_Btn_Exit.Clicked.Add(static () => GameState.s_Instance.GameQuit());
        m_Btn_PetRepick.Clicked.Add(() => CUIManager.s_Instance.m_UIMainHUD!.UIMainMenu.OnMenuButtonClick(m_Btn_PetRepick.Node.Name));
        m_Btn_PetRepick.Node.ActiveSelf = m_Recover.ACTIVE = false;
        this.Hear(CNetHandler.s_Instance.LossesListed, m_Recover.SetInfo);
        this.Hear(CNetHandler.s_Instance.PetRepickWaits, ShowPetRepickAlram);
        this.Hear(CNetHandler.s_Instance.ZoneEntered, OnZoneEntered);
        OnZoneEntered();
    }

    protected override void OnFrame() => _reminders.ActiveSelf = Turns.MaySay(Kind.Reminder);

    private void OnZoneEntered()
    {
        SetExitButton((CMapManager.IsDungeon(CNetHandler.s_Instance.MapID) && !CMapManager.On(EMapType.MT_STYLE_DUNGEON)) || CMapManager.Rules.IsLeague);
        ShowPetRepickIcon(true);
    }

    private void ShowPetRepick(bool show)
    {
        show &= !CMapManager.IsMonarchWarMap;
        m_Btn_PetRepick.Node.ActiveSelf = show;
        UISignal.SetSignal(Btn_PetRepick, show);
    }
}
