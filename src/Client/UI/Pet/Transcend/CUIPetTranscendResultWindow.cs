/*
 * Holds back the result of a transcendence until the player asks for it. SetTransResult shows the
 * pet as it was before the attempt, and DoResult then shows the outcome. A tap reaches DoResult
 * after a short pause, EndShow at once. Once the result has been told, the next call of DoResult
 * closes the window.
 */
using System.Globalization;

namespace Tiv;

/// <summary>Shows whether the transcendence has succeeded. The player uncovers the result with a tap.</summary>
[Window(UI_UID.PetTranscendResultWindow, "UI/PetTranscendResultWindow", Layer.Popup)]
internal sealed class CUIPetTranscendResultWindow : CUIPopup, IResultShow
{
    private const float m_fResultFxDuration = 0.5f;
    private const float Hundredth = 0.01f;

    [Widget] private PetFace m_Face = null!;
    [Widget] private PetSteps m_Steps = null!;
    [Widget] private Label m_TextName = null!;
    [Widget] private Label m_txtTitle = null!;
    [Widget] private Label m_txtDesc = null!;
    [Widget] private Node m_goReady = null!;
    [Widget] private Node m_goSuccess = null!;
    [Widget] private Node m_goFail = null!;
    [Widget] private UIButton m_btnShowResult = null!;
    private CNetHandler.PetTranscendence? _result;
    private bool _told;

    public bool KeepsSecret => _result != null && !_told;

    public void EndShow() => DoResult();

    public void SetTransResult(CNetHandler.PetTranscendence result)
    {
        (_result, _told) = (result, false);
        m_Face.Show(result.Pet.m_nPetIdx);
        m_TextName.Text = CGameTable.PetData.GetValue(result.Pet.m_nPetIdx).Name;
        // The pet in the result already carries the outcome, so its slot is set back in a copy: to
        // 1 before a super attempt, to 0 before an ordinary one. Otherwise the steps would give
        // the result away.
        uint[] before = [.. result.Pet.m_ListTranscend];
        before[result.Slot] = result.Super ? 1u : 0;
        m_Steps.Show(PetSteps.All, result.Pet.m_nAwakenStep, before);
        m_txtTitle.Text = CLocalization.GetValue("Pet_Transcend_Wait");
        m_txtDesc.Text = CLocalization.GetValue("Text_EnchantReveal");
        Show(m_goReady);
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnShowResult.Clicked.Add(() =>
        {
            // Blocks the button during the pause. A second tap would start a second DoResult,
            // which would close the window as soon as the result appears.
            m_btnShowResult.WhyOff = Needs.AMoment;
            CallAfter(m_fResultFxDuration, DoResult);
        });
    }

    private void DoResult()
    {
        m_btnShowResult.WhyOff = null;
        if (_told || _result == null)
        {
            Close();
            return;
        }
        _told = true;
        CNetData.CPetDataNet pet = _result.Pet;
        bool far = _result.Super || pet.m_ListTranscend[_result.Slot] > 1; // even a first transcendence can turn out as a super one
        m_txtTitle.Text =
            CLocalization.GetValue($"{(far ? "Pet_SuperTranscend" : "Pet_Transcend")}_{(_result.Success ? "Success" : "Fail")}");
        string gone = CLocalization.GetValue("Pet_Transcend_Gone");
        string bonus = (pet.m_nFailTranscendRevise * Hundredth).ToString("0.##", CultureInfo.CurrentCulture);
        // On success the new effects are listed. A failed super attempt only says that the
        // material is gone, while a failed ordinary one adds the bonus for later attempts, where
        // 250 is written as 2.5.
        m_txtDesc.Text = _result.Success ? string.Join('\n', PetTexts.Beyond(CGameTable.PetData.GetValue(pet.m_nPetIdx), _result.Slot, far))
            : _result.Super ? gone
            : $"{gone}\n{CLocalization.Format("Pet_Transcend_BonusRate", bonus)}";
        m_Steps.Show(PetSteps.All, pet.m_nAwakenStep, pet.m_ListTranscend);
        Show(_result.Success ? m_goSuccess : m_goFail);
    }

    private void Show(Node stage)
    {
        foreach (Node effect in (Node[])[m_goReady, m_goSuccess, m_goFail])
        {
            effect.ActiveSelf = effect == stage;
        }
    }
}
