namespace Tiv;

/// <summary>A grade; at the end of a war it comes with some light.</summary>
internal sealed class CUIOccupyGradeEffect : CUIBase
{
    [Widget] private Picture m_imgGrade = null!;
    [Widget] private Node m_goEffectOnOff = null!;

    /// <summary>Nothing changes without a grade.</summary>
    public void SetGradeEffect(int grade, bool effect)
    {
        if (OccupyWarHelper.GetOccupyGradeSprite(grade) is { } sprite)
        {
            (ACTIVE, m_imgGrade.Sprite, m_goEffectOnOff.ActiveSelf) = (true, sprite, effect);
        }
    }
}
