namespace Tiv;

/// <summary>The three steps of a pet: which it can take, which it has taken, and its transcendence.</summary>
internal sealed class PetSteps : CUIBase
{
    private const float ShineTime = 1.2f;

    [Widget] private Node[] m_awakeningBackGrounds = [];
    [Widget] private Node[] m_awakeningGrades = [];
    [Widget] private Node[] m_Transcend = [];
    [Widget] private Node[] m_SuperTranscend = [];
    [Widget] private Node[] m_awakeningGradeAnimations = [];
    private (uint Pet, int Awakened) _shown;

    public void Show(CNetData.CPetDataNet? pet, uint index)
    {
        int awakened = pet?.m_nAwakenStep ?? 0;
        Show(CGameUtility.IsExistPetUniqueAbilityData(index) ? All : 0, awakened, pet?.m_ListTranscend ?? []);
        if (_shown.Pet == index && awakened > _shown.Awakened && awakened <= m_awakeningGradeAnimations.Length)
        {
            Node star = m_awakeningGradeAnimations[awakened - 1];
            star.ActiveSelf = true;
            CallAfter(ShineTime, () => star.ActiveSelf = false);
        }
        _shown = (index, awakened);
    }

    /// <summary>The number of steps of a pet that can be awakened.</summary>
    public const int All = 3;

    /// <param name="steps">How many stars there are.</param>
    /// <param name="awakened">How many of them shine.</param>
    public void Show(int steps, int awakened, IReadOnlyList<uint> beyond)
    {
        for (int step = 0; step < m_awakeningBackGrounds.Length; step++)
        {
            var state = (EPetTranscendState)(step < beyond.Count ? beyond[step] : 0);
            m_awakeningBackGrounds[step].ActiveSelf = step < steps && state == EPetTranscendState.EPTS_NONE;
            m_awakeningGrades[step].ActiveSelf = step < awakened && state == EPetTranscendState.EPTS_NONE;
            m_Transcend[step].ActiveSelf = state == EPetTranscendState.EPTS_TRANSCEND;
            m_SuperTranscend[step].ActiveSelf = state == EPetTranscendState.EPTS_SUPER_TRANSCEND;
        }
    }

    public void Hide() => Show(steps: 0, 0, []);
}
