namespace Tiv;

/// <summary>What came of something.</summary>
internal sealed class CUIResultPopup() : RewardPages(UI_UID.ResultPopup)
{
    [Authored] private float m_fCloseTime = 2;

    protected override void CloseLater() => CallAfter(m_fCloseTime, Close);
}
