/*
 * Reads clock, network and battery together, once at creation and then every ten seconds, so a
 * change may show that much later.
 */
using System.Globalization;

namespace Tiv;

/// <summary>Shows the time and the battery in a corner, and whether the network is missing.</summary>
internal sealed class CUINetStateInfo : CUIBase
{
    private const float UpdateEvery = 10;
    private const int Low = 20;

    [Widget] private Node m_goBattery = null!;
    [Widget] private Picture m_Bettery = null!;
    [Widget] private Label m_BetteryText = null!;
    [Widget] private Node m_BetteryCharge = null!;
    [Widget] private Label m_InternetReachabilityText = null!;

    /// <summary>Null in templates that have a larger clock.</summary>
    [Widget(Optional = true)] private Label? m_CurTimeText = null;

    protected override void OnCreate()
    {
        StateUpdate();
        CallAfter(UpdateEvery, StateUpdate, every: UpdateEvery);
    }

    private void StateUpdate()
    {
        m_CurTimeText?.Text = GameTimer.GetServerTimeToDateTime().ToString("HH:mm", CultureInfo.InvariantCulture);
        // The warning needs both signs, so a live server connection suppresses it even if no
        // network is reported.
        m_InternetReachabilityText.Text = Network.Present == Reachability.None && !CNetHandler.s_Instance.IsConnected
            ? CLocalization.GetValue("Text_NoNetwork")
            : "";
        Battery battery = Battery.Present;
        // A negative percentage hides the battery.
        m_goBattery.ActiveSelf = battery.Percent >= 0;
        m_BetteryCharge.ActiveSelf = battery.Charging;
        // While charging, the bar is empty and the charging mark shows instead; otherwise 45
        // percent gives 0.45.
        m_Bettery.Fill = battery.Charging ? 0 : battery.Percent / 100f;
        // At 19 percent the badge colour appears, at 20 still white.
        m_Bettery.Color = battery.Percent < Low ? Theme.Current.Color("badge") : Color.White;
        m_BetteryText.Text = $"{battery.Percent}%";
    }
}
