/*
 * Plays the banners for one outcome in a routine and closes the window after the last. Open stops
 * a routine that is still running before it starts the next, so a new outcome replaces the old one
 * and its callback.
 */
namespace Tiv;

/// <summary>Shows across the whole screen how the fight has ended, one banner after another.</summary>
[Window(UI_UID.WorldBossHUD, "UI/WorldBossPopup", Layer.Popup)]
internal sealed class CUIWorldBossHUD : CUIPopup
{
    private const float BannerTime = 3;

    [Widget] private Node m_bossClear = null!;
    [Widget] private Node m_bossFail = null!;
    [Widget] private Node m_Trial = null!;
    [Widget] private Node m_trialWon = null!;

    public CUIWorldBossHUD() => m_blUseEscape = false;

    public override Busy Holds => Busy.Cover | Busy.Great;

    public enum EWorldBossHUDType
    {
        WHT_BossClear, WHT_BossFail, WHT_TrialWon,
    }

    /// <param name="hudType">How the fight has ended.</param>
    /// <param name="beginTrial">Called after the last banner of a victory.</param>
    public void Open(EWorldBossHUDType hudType, Action beginTrial)
    {
        Open();
        StopRoutines();
        StartRoutine(Show(hudType, beginTrial));
    }

    private System.Collections.IEnumerator Show(EWorldBossHUDType hudType, Action beginTrial)
    {
        Node[] banners = hudType switch
        {
            EWorldBossHUDType.WHT_BossClear => [m_bossClear, m_Trial],
            EWorldBossHUDType.WHT_BossFail => [m_bossFail],
            _ => [m_trialWon],
        };
        foreach (Node banner in banners)
        {
            // Hides all banners first, as the one before, or one from an interrupted run, may
            // still be visible.
            m_bossClear.ActiveSelf = m_bossFail.ActiveSelf = m_Trial.ActiveSelf = m_trialWon.ActiveSelf = false;
            banner.ActiveSelf = true;
            yield return Wait.Seconds(BannerTime);
        }
        // Reached only after both banners of a victory, 2 × 3 = 6 seconds after the start. Other
        // outcomes never call beginTrial.
        if (hudType == EWorldBossHUDType.WHT_BossClear)
        {
            beginTrial();
        }
        OnCloseButton();
    }
}
