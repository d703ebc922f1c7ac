namespace Tiv;

/// <summary>What the buttons for targets and attacks look for.</summary>
internal sealed class CUIOptionTargetView : CUIGroupView
{
    [Widget] private CUIOptionRadioBtnSlot m_tgTargetViewFirstTabLhsTop = null!;
    [Widget] private CUIOptionRadioBtnSlot m_tgTargetViewFirstTabRhsTop = null!;
    [Widget] private CUIOptionRadioBtnSlot[] m_aryLhs = [];
    [Widget] private CUIOptionRadioBtnSlot[] m_aryRhs = [];

    /// <summary>A button that is off looks for nothing. Its list stays for the next time.</summary>
    protected override void OnDraw()
    {
        Array.ForEach(m_aryLhs, row => row.SetInteractable(m_tgTargetViewFirstTabLhsTop.IsOn));
        Array.ForEach(m_aryRhs, row => row.SetInteractable(m_tgTargetViewFirstTabRhsTop.IsOn));
    }
}
