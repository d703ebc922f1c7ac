namespace Tiv;

/// <summary>Hints beside things.</summary>
internal sealed partial class CUIManager
{
    [Widget] private CUIBuffTooltip m_BuffObj = null!;

    public Node BuffHint => m_BuffObj.Node;

    /// <summary>Unless a lesson has something to say there, or beside it: the name would lie over its words.</summary>
    public void ItemNameToolTip(string text, UIBox target)
    {
        if (!m_Lesson.IsAbout(target) && !m_Lesson.TakesTop)
        {
            CUIResources.s_Instance.Hints.Words.SetTarget(text, target);
        }
    }

    /// <summary>Also a lesson that was put off is told again to whoever presses its quest.</summary>
    public void TeachAnew(uint quest) => m_Lesson.BeginAnew(quest);
    public void PutOffLesson(uint quest) => m_Lesson.PutOff(quest);

    public void PetCollectToolTip(string text, UIBox target) => CUIResources.s_Instance.Hints.Words.SetTarget(text, target);
    public void BuffToolTip(uint buff, UIBox target) => m_BuffObj.SetTarget(target, buff);

    /// <summary>Whoever is awaited most chooses first where to stand: what is to be done now, then answers and news, then hints.</summary>
    public void PlaceWords()
    {
        m_Lesson.Place();
        FreeWords.PlaceAll();
        CUIResources.s_Instance.PlaceWords();
        m_BuffObj.Place();
    }
}
