/*
 * Previews the next transcendence of a pet, takes another pet as material and sends the request.
 * SetData must come first, as it sets the pet that the chance and the request refer to;
 * SetMaterial then fills the material face, which is the only place where the choice is kept.
 * ShowChance follows both and enables the button once there is a material. The two slots show the
 * same pet, one of them with the next step added.
 */
using System.Globalization;

namespace Tiv;

/// <summary>Shows the pet before and after its next transcendence, and the material.</summary>
internal sealed class CUIPetTranscendPopup : PetLayer
{
    private const float Hundredth = 0.01f;

    [Widget] private Label m_TextName = null!;
    [Widget] private CUIPetTranscendSlot m_BeforeSlot = null!;
    [Widget] private CUIPetTranscendSlot m_AfterSlot = null!;
    [Widget] private PetFace m_MaterialSlot = null!;
    [Widget] private UIButton m_btnSelect = null!;
    [Widget] private Label m_txtChance = null!;
    [Widget] private Label m_txtBtnTranscend = null!;
    [Widget] private UIButton m_btnTranscend = null!;
    [Widget] private UIButton m_btnClose = null!;
    private CUIPetListView.PetData? m_PetData;

    public uint Material => m_MaterialSlot.PetIndex;

    /// <summary>Closes if the pet can't transcend any further.</summary>
    public void SetData(CUIPetListView.PetData? pet)
    {
        if (pet == null)
        {
            ClosePopup();
            return;
        }
        // The same pet can be set again to refresh the popup, and then the material stays. A
        // change of pet drops it, as it was chosen for the other one.
        if (m_PetData?.m_nIndex != pet.m_nIndex)
        {
            m_MaterialSlot.Clear();
        }
        (m_PetData, ACTIVE) = (pet, true);
        m_TextName.Text = PetTexts.Named(pet);
        m_txtBtnTranscend.Text = CLocalization.GetValue(pet.GetFullTranscendSlot() ? "Pet_SuperTranscend_Ing" : "Pet_Transcend_Ing");
        m_BeforeSlot.SetData(pet, after: false);
        m_AfterSlot.SetData(pet, after: true);
        ShowChance();
    }

    /// <summary>Only spare pets can be used. Null clears the choice.</summary>
    public void SetMaterial(CUIPetListView.PetData? pet)
    {
        // A pet without a spare clears the choice just as null does.
        m_MaterialSlot.Show(pet is { Spare: > 0 } ? pet.m_nIndex : 0);
        // The pet is null while the popup is closed, and ShowChance needs it to write the rates.
        if (m_PetData != null)
        {
            ShowChance();
        }
    }

    public void ClosePopup()
    {
        m_PetData = null;
        m_MaterialSlot.Clear();
        ACTIVE = false;
    }

    /// <summary>Closes the popup. A tap on a card then selects a pet again, not a material.</summary>
    public override void Close()
    {
        ClosePopup();
        Node.GetAbove<CUIPetListView>()!.ShowPage();
    }

    protected override void OnCreate()
    {
        m_btnTranscend.Clicked.Add(SetTranscend);
        m_btnClose.Clicked.Add(Close);
        m_btnSelect.Clicked.Add(() => SetMaterial(null));
    }

    /// <summary>
    /// Rates are kept in hundredths: 1250 is written as 12.5, with the decimal sign of the player's
    /// culture.
    /// </summary>
    private static string Rate(float hundredths) => (hundredths * Hundredth).ToString("0.##", CultureInfo.CurrentCulture);

    private void ShowChance()
    {
        // The ordinary rate and its bonus from failures are left out when the next step is a super
        // one. The super rate is listed in both cases.
        m_txtChance.Text = Material == 0 ? CLocalization.GetValue("Pet_Transcend_Material") : string.Join('\n',
        [
            CGameTable.PetData.GetValue(Material).Name,
            .. m_PetData!.GetFullTranscendSlot()
                ? (string[])[]
                : [CLocalization.Format("Pet_Transcend_Rate",
                    Rate(CGameTable.GameConfig.Pet_TranscendRate), Rate(m_PetData.m_NetPetData!.m_nFailTranscendRevise))],
            CLocalization.Format("Pet_SuperTranscend_Rate", Rate(CGameTable.GameConfig.Pet_SuperTranscendRate)),
        ]);
        CGameUtility.SetButtonActive(m_btnTranscend, Needs.That(Material != 0, "ERR_EMPTY_PET_SLOT"));
    }

    private void SetTranscend()
    {
        // A negative slot means that no step is left. Then, or without a pet or a material,
        // nothing is sent.
        if (m_PetData?.GetTranscendSlot() is >= 0 and var step && Material != 0)
        {
            CNetHandler.s_Instance.cs_pet_transcend_req(m_PetData.m_nIndex, Material, m_PetData.GetFullTranscendSlot(), step);
        }
    }
}

/// <summary>The pet with its steps before or after the transcendence, and the effects.</summary>
internal sealed class CUIPetTranscendSlot : CUIBase
{
    [Widget] private PetFace m_Face = null!;
    [Widget] private PetSteps m_Steps = null!;
    [Widget] private Label m_scrollViewGrid = null!;

    public void SetData(CUIPetListView.PetData pet, bool after)
    {
        int step = pet.GetTranscendSlot();
        bool super = pet.GetFullTranscendSlot();
        // This is a copy, so the step added below for the preview doesn't change the player's own
        // data.
        uint[] steps = [.. pet.m_NetPetData!.m_ListTranscend];
        // The slot is used as an index, so it must be 0 or more. The value rises from 0 to 1, or
        // from 1 to 2 for a super transcendence.
        steps[step] += after ? 1u : 0;
        m_Face.Show(pet.m_nIndex);
        m_Steps.Show(PetSteps.All, pet.m_NetPetData.m_nAwakenStep, steps);
        // For a super step, the slot before lists the ordinary effects that the pet has now, and
        // the slot after lists the super ones.
        m_scrollViewGrid.Text = string.Join('\n', (after, super) switch
        {
            (false, false) => [],
            // a super transcendence can come at once, so both effects are listed
            (true, false) =>
                [.. PetTexts.Beyond(pet.m_PetTable, step, super: false), .. PetTexts.Beyond(pet.m_PetTable, step, super: true)],
            _ => PetTexts.Beyond(pet.m_PetTable, step, super: after),
        });
    }
}
