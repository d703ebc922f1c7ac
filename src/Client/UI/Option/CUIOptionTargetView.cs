namespace Tiv;

/// <summary>What the buttons for targets and attacks look for.</summary>
internal sealed class CUIOptionTargetView : CUIGroupView
{
    [Widget] private CUIOptionRadioBtnSlot m_tgTargetViewFirstTabLhsTop = null!;
    [Widget] private CUIOptionRadioBtnSlot m_tgTargetViewFirstTabRhsTop = null!;
    [Widget] private CUIOptionRadioBtnSlot[] m_aryLhs = [];
    [Widget] private CUIOptionRadioBtnSlot[] m_aryRhs = [];

    protected override void UIInitial()
    {
        base.UIInitial();
        Lead(m_tgTargetViewFirstTabLhsTop, m_aryLhs);
        Lead(m_tgTargetViewFirstTabRhsTop, m_aryRhs);
    }

    /// <summary>A button that has something to look for is on. Switching it off leaves its list for the next time.</summary>
    private static void Lead(CUIOptionSlot all, CUIOptionSlot[] entries)
    {
        foreach (CUIOptionSlot entry in entries)
        {
            entry.Chosen.Add(() =>
            {
                if (Array.Exists(entries, static other => other.IsOn))
                {
                    all.Change(true);
                }
            });
        }
    }
}
