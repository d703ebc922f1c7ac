/*
 * Shows the kill count from CNetData on the death tower's map and hides itself elsewhere, checking
 * again on each zone entry and kill.
 */
namespace Tiv;

/// <summary>In the tower of death: how many players one has defeated.</summary>
internal sealed class CUIKillCount : CUIBase
{
    [Widget] private Label m_txtKillCount = null!;

    protected override void OnCreate()
    {
        this.Hear(CNetHandler.s_Instance.ZoneEntered, Show);
        this.Hear(CNetHandler.s_Instance.DeathTowerKilled, Show);
        // Sets the first state without waiting for an event.
        Show();
    }

    private void Show()
    {
        ACTIVE = CMapManager.HasInstance && CMapManager.s_Instance.IsDeathTowerMap;
        m_txtKillCount.Text = StringHelper.GroupSeparator(CNetData.s_Instance.m_nDeathTowerPlayerKillCount);
    }
}
