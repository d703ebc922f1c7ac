/*
 * Labels one category toggle and passes its number to the list view above when it is switched on;
 * Init must come first, as the click and Select both use the number stored there.
 */
namespace Tiv;

/// <summary>A category of the list: a grade of pets, or the achievements for a grade.</summary>
internal sealed class CUIPetListCategorySlot : CUIBase
{
    [Widget] private Label m_Text = null!;
    [Widget] private Node m_AlarmImage = null!;
    [Widget] private UIToggle m_SlotToggle = null!;
    private int m_nSetPetCategory;

    public void Init(int category, bool shown, bool news)
    {
        // Numbers up to EP_MAX are grades, and higher ones are transcendence categories with their
        // own texts.
        bool grade = category <= (int)EPatGrade.EP_MAX;
        (m_nSetPetCategory, ACTIVE) = (category, shown);
        NAME = $"Grade {category}";
        m_Text.Text = !grade ? CGameUtility.GetPetTranscendText(category)
            : category == (int)EPatGrade.EP_MAX ? CGameUtility.GetPetGradeText(EPatGrade.EP_MAX)
            : PetTexts.Coloured((EPatGrade)category, CGameUtility.GetPetGradeText((EPatGrade)category));
        m_AlarmImage.ActiveSelf = news && category == (int)EPatGrade.EP_MAX && UISignal.IsSignal(UISignal.ESignalType.Tap_PetNew);
    }

    /// <summary>
    /// Set quietly, because Changed would lead back into CategoryClick, which calls this for each
    /// slot.
    /// </summary>
    public void Select(int category) => m_SlotToggle.SetQuietly(category == m_nSetPetCategory);

    protected override void OnCreate() => m_SlotToggle.Changed.Add(on =>
    {
        if (on)
        {
            Node.GetAbove<CUIPetListView>()!.CategoryClick(m_nSetPetCategory);
        }
    });
}
