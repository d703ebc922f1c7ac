namespace Tiv;

/// <summary>The icon of a grade. At the end of a war, it is shown with an effect.</summary>
internal sealed class CUIOccupyGradeEffect : CUIBase
{
    [Widget] private Picture m_imgGrade = null!;
    [Widget] private Node m_goEffectOnOff = null!;

    /// <summary>Shows a grade. Without a grade, nothing changes.</summary>
    public void SetGradeEffect(int grade, bool effect)
    {
        if (OccupyWarHelper.GetOccupyGradeSprite(grade) is { } sprite)
        {
            ACTIVE = true;
            m_imgGrade.Sprite = sprite;
            m_goEffectOnOff.ActiveSelf = effect;
        }
    }
}
