/*
 * Lets the player switch automatic salvage on or off and pick the grades of equipment and soul
 * stones it takes. The popup keeps no choice of its own: Open copies the last told state from the
 * main HUD's info object into the toggles, and Close sends the toggles back through the same
 * object. The main switch is sent at once by OnSwitch, which then locks itself for a short delay.
 * News from the server only moves the main switch.
 */
namespace Tiv;

/// <summary>Chooses which items are salvaged as soon as they are found. The switch is sent to the server at once, the grades when the popup closes.</summary>
[Window(UI_UID.AutoDissolvePopup, "UI/Dismantle_Popup", Layer.Popup)]
internal sealed class CUIAutoDissolvePopup : CUIPopup
{
    /// <summary>Seconds after each change in which the switch does nothing.</summary>
    private const float TurnOnDelay = 1;

    [Widget] private UIToggle m_toggleOn = null!;
    [Widget] private Label m_textSpareTime = null!;
    [Widget] private UIToggle m_toggleEquipNormal = null!;
    [Widget] private UIToggle m_toggleEquipGood = null!;
    [Widget] private UIToggle m_toggleEquipRare = null!;
    [Widget] private UIToggle m_toggleSoulStoneNormal = null!;
    [Widget] private UIToggle m_toggleSoulStoneGood = null!;
    [Widget] private UIToggle m_toggleSoulStoneRare = null!;
    private bool m_blTurnOnDelay;

    public CUIAutoDissolvePopup() => m_blCloseDestroy = false;

    private static CUIAutoDissolveInfo Info => CUIManager.s_Instance.m_UIMainHUD!.UIAutoDissolveInfo;

    private AutoDissolveChoice Chosen => new(m_toggleOn.On, m_toggleEquipNormal.On, m_toggleEquipGood.On, m_toggleEquipRare.On,
        m_toggleSoulStoneNormal.On, m_toggleSoulStoneGood.On, m_toggleSoulStoneRare.On);

    public override void Open()
    {
        base.Open();
        // A delay left from an earlier opening must not lock the switch now.
        EndDelay();
        AutoDissolveChoice told = Info.Told;
        m_toggleOn.SetQuietly(told.On);
        m_toggleEquipNormal.SetQuietly(told.EquipNormal);
        m_toggleEquipGood.SetQuietly(told.EquipGood);
        m_toggleEquipRare.SetQuietly(told.EquipRare);
        m_toggleSoulStoneNormal.SetQuietly(told.SoulStoneNormal);
        m_toggleSoulStoneGood.SetQuietly(told.SoulStoneGood);
        m_toggleSoulStoneRare.SetQuietly(told.SoulStoneRare);
    }

    public override void Close()
    {
        // Without this test, closing a popup that isn't shown would send whatever the toggles last
        // held.
        if (IsVisible)
        {
            Info.SendAutoDissolveOptionChange(Chosen);
        }
        base.Close();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_toggleOn.Changed.Add(OnSwitch);
        // Only the main switch follows the news, so grades the player is still changing are kept.
        this.Hear(CNetHandler.s_Instance.AutoDissolveChanged, OnTold);
    }

    /// <summary>Also called when the automatic salvage has stopped by itself.</summary>
    private void OnTold() => m_toggleOn.SetQuietly(Info.Told.On);

    protected override void OnDraw() => m_textSpareTime.Text = Info.GetAutoDissolveRemainFullTimeString;

    private void OnSwitch(bool on)
    {
        // Switching off is refused only during the delay. Switching on must also pass both checks,
        // and the second is skipped if the first fails.
        if (m_blTurnOnDelay || (on && !(CUIAutoDissolveInfo.CheckAutoDissolveTurnOff() && Info.CheckAutoDissolveTimeTurnOff())))
        {
            // Puts the toggle back where it was before the press.
            m_toggleOn.SetQuietly(!on);
            return;
        }
        Info.SendAutoDissolveOptionChange(Chosen);
        m_blTurnOnDelay = true;
        CallAfter(TurnOnDelay, EndDelay);
    }

    private void EndDelay()
    {
        // Drops the pending call too, so an old timer can't cut a later delay short.
        CancelCalls(EndDelay);
        m_blTurnOnDelay = false;
    }
}
