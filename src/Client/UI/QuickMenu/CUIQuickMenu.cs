/*
 * Decides which of the quick buttons are visible. OnCreate collects the event buttons and connects
 * the handlers; after that OnDraw refreshes the event, pet and room buttons, OnFrame the
 * reminders, and each zone entry the exit button.
 */
namespace Tiv;

/// <summary>The buttons of the display that are only shown while there is something to do.</summary>
internal sealed class CUIQuickMenu : CUIBase
{
    [Widget] private UIButton m_Btn_Exit = null!;
    [Widget] private UIButton m_Btn_PetRepick = null!;
    [Widget] private CUIRecoverAlarm m_Recover = null!;

    /// <summary>Buttons for something that the guild is waiting for.</summary>
    [Widget] private Node _reminders = null!;

    private ContentButton[] _events = [];
    private CUIStyleRoomShortCut _room = null!;

    public CUIRecoverAlarm UIRecoverAlarm => m_Recover;

    public bool IsExitButton() => m_Btn_Exit.Node.ActiveSelf;
    public void SetExitButton(bool bExitButton) => m_Btn_Exit.Node.ActiveSelf = bExitButton;

    protected override void OnCreate()
    {
        m_Btn_Exit.Clicked.Add(static () => GameState.s_Instance.GameQuit());
        m_Btn_PetRepick.Clicked.Add(() => CUIManager.s_Instance.m_UIMainHUD!.UIMainMenu.OnMenuButtonClick(m_Btn_PetRepick.Node.Name));
        m_Recover.ACTIVE = false;
        // Gathered only here, so a button added below this node later would not be shown by
        // OnDraw.
        _events = [.. Node.AllBelow<ContentButton>()];
        _room = Node.GetBelow<CUIStyleRoomShortCut>()!;
        this.Hear(CNetHandler.s_Instance.LossesListed, m_Recover.SetInfo);
        this.Hear(CNetHandler.s_Instance.ZoneEntered, OnZoneEntered);
        // Sets the exit button for the present zone, without waiting for the next entry.
        OnZoneEntered();
    }

    /// <summary>
    /// Checked in each frame and not in OnDraw, so the reminders follow Turns without a redraw.
    /// </summary>
    protected override void OnFrame() => _reminders.ActiveSelf = Turns.MaySay(NewsKind.Reminder);

    protected override void OnDraw()
    {
        m_Btn_PetRepick.Node.ActiveSelf = UISignal.IsSignal(UISignal.ESignalType.Btn_PetRepick);
        _room.ACTIVE = StyleDungeonHelper.InWaitingRoom();
        Array.ForEach(_events, static button => button.Show());
    }

    /// <summary>
    /// Overwrites what SetExitButton was last given. A style dungeon shows no exit here unless its
    /// rules are those of a league.
    /// </summary>
    private void OnZoneEntered() =>
        SetExitButton((CMapManager.IsDungeon(CNetHandler.s_Instance.MapID) && !CMapManager.On(EMapType.MT_STYLE_DUNGEON))
            || CMapManager.Rules.IsLeague);
}
