namespace Tiv;

/// <summary>What came of something.</summary>
[Window(UI_UID.ResultPopup, "UI/ResultPopup", Layer.TopPopup)]
internal sealed class CUIResultPopup : RewardPages
{
    [Authored] private float m_fCloseTime = 2;

    protected override void CloseLater() => CallAfter(m_fCloseTime, Close);
}
