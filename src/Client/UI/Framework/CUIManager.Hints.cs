namespace Tiv;

/// <summary>Hints that appear beside parts of the display: the name of a thing, what a buff does.</summary>
internal sealed partial class CUIManager
{
    [Widget] private CUIBuffTooltip m_BuffObj = null!;

    public Node BuffHint => m_BuffObj.Node;

    /// <summary>Shows the name of a thing beside it, unless a lesson speaks about the same place or inside a window: the name would cover the lesson's words.</summary>
    public void ItemNameToolTip(string text, UIBox target)
    {
        if (!m_Lesson.IsAbout(target) && !m_Lesson.TakesTop)
        {
            CUIResources.s_Instance.Hints.Words.SetTarget(text, target);
        }
    }

    /// <summary>Begins the quest's lesson again when the player presses the quest, even after it was put off.</summary>
    public void TeachAnew(uint quest) => m_Lesson.BeginAnew(quest);
    public void PutOffLesson(uint quest) => m_Lesson.PutOff(quest);

    public void PetCollectToolTip(string text, UIBox target) => CUIResources.s_Instance.Hints.Words.SetTarget(text, target);
    public void BuffToolTip(uint buff, UIBox target) => m_BuffObj.SetTarget(target, buff);

    /// <summary>Finds places for all texts over the game. The most urgent choose first: the lesson, then notices and answers, then hints.</summary>
    public void PlaceWords()
    {
        m_Lesson.Place();
        FreeWords.PlaceAll();
        CUIResources.s_Instance.PlaceWords();
        m_BuffObj.Place();
    }
}
