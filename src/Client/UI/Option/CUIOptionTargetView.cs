namespace Tiv;

/// <summary>The page that decides which targets the buttons for targets and attacks look for.</summary>
internal sealed class CUIOptionTargetView : CUIGroupView
{
    [Widget] private CUIOptionRadioBtnSlot m_tgTargetViewFirstTabLhsTop = null!;
    [Widget] private CUIOptionRadioBtnSlot m_tgTargetViewFirstTabRhsTop = null!;
    [Widget] private CUIOptionRadioBtnSlot[] m_aryLhs = [];
    [Widget] private CUIOptionRadioBtnSlot[] m_aryRhs = [];

    /// <summary>The list of targets is off if its button is switched off, but it keeps its choices.</summary>
    protected override void OnDraw()
    {
        Array.ForEach(m_aryLhs, row => row.SetInteractable(m_tgTargetViewFirstTabLhsTop.IsOn));
        Array.ForEach(m_aryRhs, row => row.SetInteractable(m_tgTargetViewFirstTabRhsTop.IsOn));
    }
}
