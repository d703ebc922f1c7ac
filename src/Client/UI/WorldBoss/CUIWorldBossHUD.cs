namespace Tiv;

/// <summary>How the fight has ended, across the whole screen: one banner after another.</summary>
[Window(UI_UID.WorldBossHUD, "UI/WorldBossPopup", Layer.Popup)]
internal sealed class CUIWorldBossHUD : CUIPopup
{
    private const float BannerTime = 3;

    [Widget] private Node m_bossClear = null!;
    [Widget] private Node m_bossFail = null!;
    [Widget] private Node m_Trial = null!;

    public CUIWorldBossHUD() => m_blUseEscape = false;

    public override bool CoversNotices => true;

    public enum EWorldBossHUDType
    {
        WHT_BossClear, WHT_BossFail,
    }

    /// <param name="hudType">What to tell.</param>
    /// <param name="beginTrial">Called when a victory has been shown to its end.</param>
    public void Open(EWorldBossHUDType hudType, Action beginTrial)
    {
        Open();
        StopRoutines();
        StartRoutine(Show(hudType, beginTrial));
    }

    private System.Collections.IEnumerator Show(EWorldBossHUDType hudType, Action beginTrial)
    {
        bool won = hudType == EWorldBossHUDType.WHT_BossClear;
        foreach (Node banner in (Node[])(won ? [m_bossClear, m_Trial] : [m_bossFail]))
        {
            m_bossClear.ActiveSelf = m_bossFail.ActiveSelf = m_Trial.ActiveSelf = false;
            banner.ActiveSelf = true;
            yield return Wait.Seconds(BannerTime);
        }
        if (won)
        {
            beginTrial();
        }
        OnCloseButton();
    }
}
