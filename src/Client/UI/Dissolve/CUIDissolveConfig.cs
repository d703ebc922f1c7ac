namespace Tiv;

/// <summary>The settings for what the salvage window may choose automatically.</summary>
internal sealed class CUIDissolveConfig : CUIBase
{
    /// <summary>Switches for equipment, soul stones, skill books, orbs and materials.</summary>
    [Widget] private List<Toggle> _kinds = [];

    /// <summary>Switches for normal, good, rare and epic items.</summary>
    [Widget] private List<Toggle> _grades = [];
    [Widget] private Button m_btnClose = null!;
    [Widget] private Button m_btnConfirm = null!;
    private CDissolveConfigInfo? _choices;

    public void Open(CDissolveConfigInfo choices)
    {
        _choices = choices;
        for (int kind = 0; kind < _kinds.Count; kind++)
        {
            _kinds[kind].SetQuietly(choices.GetDissolveItemInfo((EDissolvePriority)kind));
        }
        for (int grade = 0; grade < _grades.Count; grade++)
        {
            _grades[grade].SetQuietly(choices.GetDissolveGradeInfo((EItemGrade)grade));
        }
        ACTIVE = true;
    }

    protected override void OnCreate()
    {
        m_btnClose.Clicked.Add(() => ACTIVE = false);
        m_btnConfirm.Clicked.Add(() =>
        {
            _choices?.SetDissolveConfigInfo(_kinds.Select(static kind => kind.On), _grades.Select(static grade => grade.On));
            ACTIVE = false;
        });
    }
}
