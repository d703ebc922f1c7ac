namespace Tiv;

/// <summary>The transcendence of a pet and its next step. A fully awakened pet can transcend, which uses up another pet of its grade.</summary>
internal sealed class CUIPetTranscendInfo : CUIBase
{
    private const int AwakeEnough = CNetData.CPetDataNet.Steps;

    [Widget] private Label m_scrollViewGrid = null!;
    [Widget] private Node m_objTranscendNotice = null!;
    [Widget] private Label m_txtBtnTranscend = null!;
    [Widget] private UIButton m_btnTranscend = null!;
    [Widget] private CUIPetTranscendPopup m_TranscendPopup = null!;
    private CUIPetListView.PetData? m_PetData;

    /// <summary>The pet chosen as material; 0 for none.</summary>
    public uint Material => m_TranscendPopup.Material;

    public void SetData(CUIPetListView.PetData? pet)
    {
        m_PetData = pet;
        m_scrollViewGrid.Text = pet == null ? "" : string.Join('\n', PetTexts.Gifts(pet));
        bool awake = pet?.m_NetPetData?.m_nAwakenStep >= AwakeEnough;
        m_objTranscendNotice.ActiveSelf = !awake;
        m_txtBtnTranscend.Text =
            CLocalization.GetValue(pet?.GetFullTranscendSlot() == true ? "Pet_SuperTranscend_Basic" : "Pet_Transcend_Basic");
        CGameUtility.SetButtonActive(m_btnTranscend,
            Needs.That(pet?.m_NetPetData != null, "ERR_NO_PET")
            ?? Needs.That(awake, "Need_AwakePet")
            ?? Needs.That(pet!.GetTranscendSlot() >= 0, "ERR_MAX_LEVEL"));
        if (m_TranscendPopup.ACTIVE)
        {
            m_TranscendPopup.SetData(awake && pet!.GetTranscendSlot() >= 0 ? pet : null);
        }
    }

    /// <summary>Returns false if no material is needed now, or if the pet has another grade.</summary>
    public bool SetMaterial(CUIPetListView.PetData pet)
    {
        bool meant = m_TranscendPopup.ACTIVE && pet.m_PetTable.Grade == m_PetData?.m_PetTable.Grade;
        if (meant)
        {
            m_TranscendPopup.SetMaterial(pet);
        }
        return meant;
    }

    public void ClearMaterial() => m_TranscendPopup.SetMaterial(null);
    public void ClosePopup() => m_TranscendPopup.ClosePopup();

    protected override void OnCreate()
    {
        m_btnTranscend.Clicked.Add(() => m_TranscendPopup.SetData(m_PetData));
        m_TranscendPopup.ACTIVE = false;
    }
}
