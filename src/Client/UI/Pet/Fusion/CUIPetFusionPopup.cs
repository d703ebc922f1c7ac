/*
 * Shows the pets chosen for fusion, explains what is still missing and sends the fusion or claim
 * request. All changes go through the one Materials object, after which ShowMaterials must run to
 * bring the slots, advice and button up to date. Fuse either sends the request directly or opens
 * the choice between two kinds of fusion, which ends in the same static Fuse. The chosen pets stay
 * until PetsDrawn reports a fusion or ChoiceLost arrives. The failure counter depends on the
 * selected grade, not on the chosen pets.
 */
namespace Tiv;

/// <summary>Fuses several spare pets into one. After a number of failures, the player can claim a pet of the next grade.</summary>
internal sealed class CUIPetFusionPopup : CUIBase
{
    [Widget] private CUIPetFusionSlot[] m_Fussionslot = [];
    [Widget] private UIButton m_Auto = null!;
    [Widget] private UIButton m_Fusion = null!;
    [Widget] private UIButton m_btnReward = null!;
    [Widget] private Node m_goBtnRewardFX = null!;
    [Widget] private Node m_PickTop = null!;
    [Widget] private Label m_txtFailedCount = null!;
    [Widget] private Label m_NoticeText = null!;
    [Widget] private Label _guide = null!;
    [Widget] private CUIPetNewFusionPopup m_NewFusionPopup = null!;
    /// <summary>
    /// EP_MAX stands for no single grade, as it does in FusionMaterials.Fill.
    /// </summary>
    private EPatGrade m_SelectPetGrade = EPatGrade.EP_MAX;

    /// <summary>
    /// This object is emptied but never replaced, so others may keep a reference to it, as
    /// m_NewFusionPopup does.
    /// </summary>
    public FusionMaterials Materials { get; } = new();

    private CUIPetListView List => Node.GetAbove<CUIPetListView>()!;

    public void SetFusionPopupData(EPatGrade grade)
    {
        // Must come first, because ShowGrade draws from Materials.
        Materials.Clear();
        ShowGrade(grade);
    }

    /// <summary>Shows another grade, but keeps the pets that were chosen.</summary>
    public void ShowGrade(EPatGrade grade)
    {
        m_SelectPetGrade = grade;
        SetComposeConfirm();
        ShowMaterials();
    }

    /// <summary>Shows how often fusion has failed. Failures only count for some grades.</summary>
    public void SetComposeConfirm()
    {
        // Is null for a grade whose failures don't count; the whole counter is then hidden.
        int? counted = PetRules.FailuresToCertainty(CGameTable.PetConfig, m_SelectPetGrade);
        m_PickTop.ActiveSelf = counted != null;
        if (counted is { } needed)
        {
            int failures = Failures(m_SelectPetGrade);
            m_txtFailedCount.Text = CLocalization.Format(CountText(m_SelectPetGrade), failures, needed);
            CGameUtility.SetButtonActive(m_btnReward, Needs.That(failures >= needed, "ERR_NOT_READY"));
            m_goBtnRewardFX.ActiveSelf = failures >= needed;
        }
    }

    public void ShowMaterials()
    {
        List<CNetData.CPetCnt> pets = Materials.Pets;
        for (int i = 0; i < m_Fussionslot.Length; i++)
        {
            // The default value has pet 0 and count 0, which the slot shows as empty.
            m_Fussionslot[i].SetFusionSlot(i < pets.Count ? pets[i] : default);
        }
        m_NoticeText.Text = Advice();
        _guide.Text = SetSize is > 0 and var set ? CLocalization.Format("Pet_Fusion_Guide", set) : "";
        // The advice doubles as the reason why the button is inactive; null makes it active.
        CGameUtility.SetButtonActive(m_Fusion, Materials.IsReady ? null : m_NoticeText.Text);
    }

    protected override void OnCreate()
    {
        m_Auto.Clicked.Add(() => List.SetFusionSlotAuto());
        m_Fusion.Clicked.Add(Fuse);
        m_btnReward.Clicked.Add(Claim);
        m_NewFusionPopup.ACTIVE = false;
        this.Hear(CNetHandler.s_Instance.PetsDrawn, OnDrawn);
        this.Hear(CNetHandler.s_Instance.ChoiceLost, LetGo);
        foreach (CUIPetFusionSlot slot in m_Fussionslot)
        {
            // A tap takes away one copy, not the whole stack. The list is redrawn as well, since
            // its page depends on the same choice.
            slot.Touched.Add(pet =>
            {
                Materials.Remove(pet);
                ShowMaterials();
                List.ShowPage();
            });
        }
    }

    /// <summary>Clears the choice after a fusion. If the server has refused it, the choice stays.</summary>
    private void OnDrawn(CNetHandler.PetDraw draw)
    {
        // Draws of other types, such as Fusion_Confirm after a claim, don't use the chosen pets
        // and leave them in place.
        if (draw.Type is PetPickType.Fusion or PetPickType.Fusion_New)
        {
            LetGo();
        }
    }

    private void LetGo()
    {
        Materials.Clear();
        ShowMaterials();
    }

    private static string CountText(EPatGrade grade) => grade switch
    {
        EPatGrade.EP_RARE => "Pet_GRADE_EPIC_COUNT",
        EPatGrade.EP_HERO => "Pet_GRADE_LEGENDRY_COUNT",
        _ => "Pet_GRADE_MYTHOLOGY_COUNT",
    };

    /// <summary>
    /// The array starts at EP_RARE, so that grade has index 0. A lower grade gives a negative
    /// index, for which ElementAtOrDefault returns 0 instead of throwing.
    /// </summary>
    private static int Failures(EPatGrade grade) =>
        CNetData.s_Instance.m_nArrPetComposeFailPoint.ElementAtOrDefault(grade - EPatGrade.EP_RARE);

    /// <summary>How many pets make a set that is fused into one. The chosen pets decide the grade or, if there are none, the selected category.</summary>
    private int SetSize => FusionMaterials.SetOf(
        Materials.Grade != EPatGrade.EP_NONE ? Materials.Grade
        : m_SelectPetGrade == EPatGrade.EP_MAX ? EPatGrade.EP_NORMAL
        : m_SelectPetGrade);

    private string Advice()
    {
        EPatGrade grade = Materials.Grade;
        int set = SetSize;
        int total = Materials.Total;
        string name = PetTexts.Coloured(grade, CGameUtility.GetPetGradeText(grade));
        // The test for a set of 0 comes first, as the remainder below would divide by it. With
        // sets of 4, 3 pets are 1 short; 5 pets leave 1 over and need 3 more; 8 give an empty
        // text.
        return set == 0 ? CLocalization.GetValue("ERR_INVALID_PETCOMPOSE_CARD")
            : total == 0 ? CLocalization.Format("Pet_Compose_text", set, set * FusionMaterials.MostSets)
            : total < set ? CLocalization.Format("Text_Pet_Fusion_NeedCard", name, set - total)
            : total % set != 0 ? CLocalization.Format("Text_Pet_Fusion_CardComplete", name, set - total % set, total % set) : "";
    }

    /// <summary>For some grades, the player can choose between two kinds of fusion.</summary>
    private void Fuse()
    {
        // Repeats the button's condition, so an incomplete set is never sent from here.
        if (!Materials.IsReady)
        {
            return;
        }
        if (CGameTable.PetPickData.GetPetNewPickData(Materials.Grade))
        {
            m_NewFusionPopup.SetData(Materials);
        }
        else
        {
            Fuse(Materials, PetPickType.Fusion);
        }
    }

    public static void Fuse(FusionMaterials materials, PetPickType type)
    {
        // Stored before the request, so that it is in place when the answer comes.
        CNetData.s_Instance.m_nPickIndexForFusion = CUIPetFusionResultPopup.DrawOf(type, materials.Grade);
        // Pets returns a new list, so clearing the choice later doesn't touch what was passed
        // here.
        CNetHandler.s_Instance.cs_pet_compose_req(type, materials.Pets);
    }

    private void Claim()
    {
        // Failures are counted for the selected grade, but the reward is one grade higher, and
        // that higher grade is what the server is sent.
        EPatGrade next = m_SelectPetGrade + 1;
        CNetData.s_Instance.m_nPickIndexForFusion = CUIPetFusionResultPopup.DrawOf(PetPickType.Fusion_Confirm, next);
        CNetHandler.s_Instance.cs_pet_compose_confirm_req((int)next);
    }
}

/// <summary>The copies of one pet that were chosen for fusion. A tap removes one.</summary>
internal sealed class CUIPetFusionSlot : CUIBase
{
    [Widget] private PetFace m_Face = null!;
    [Widget] private Label m_PetCnt = null!;
    [Widget] private UIButton m_Toggle = null!;

    public Signal<uint> Touched { get; } = new();

    public void SetFusionSlot(CNetData.CPetCnt pets)
    {
        m_Face.Show(pets.m_nPetIdx);
        m_PetCnt.Text = pets.m_nCnt > 0 ? StringHelper.GroupSeparator(pets.m_nCnt) : "";
    }

    protected override void OnCreate() => m_Toggle.Clicked.Add(() =>
    {
        // The face's index is the slot's only record of its pet; 0 means empty.
        if (m_Face.PetIndex == 0)
        {
            CNotice.Refuse(CLocalization.GetValue("Text_Pet_Fusion_SelectPet"));
        }
        else
        {
            Touched.Raise(m_Face.PetIndex);
        }
    });
}

/// <summary>Chooses between the ordinary fusion, and one that needs more pets but never fails.</summary>
internal sealed class CUIPetNewFusionPopup : PetLayer
{
    [Widget] private UIButton m_NewFusion = null!;
    [Widget] private UIButton m_Fusion = null!;
    /// <summary>
    /// After SetData this is the caller's own object, not a copy, so the checks below see its
    /// current content.
    /// </summary>
    private FusionMaterials _materials = new();

    public void SetData(FusionMaterials materials)
    {
        (_materials, ACTIVE) = (materials, true);
        Offer(m_Fusion, PetPickType.Fusion, "Pet_Fusion_Plain");
        Offer(m_NewFusion, PetPickType.Fusion_New, "Pet_Fusion_Certain");
    }

    protected override void OnCreate()
    {
        m_Fusion.Clicked.Add(() => Choose(PetPickType.Fusion));
        m_NewFusion.Clicked.Add(() => Choose(PetPickType.Fusion_New));
    }

    private void Offer(UIButton button, PetPickType type, string words)
    {
        CGameUtility.SetButtonActive(button, Needs.That(MakesWholeSets(type), "ERR_WRONG_COUNT"));
        button.Node.GetBelow<Label>()!.Text = CLocalization.Format(words, SetOf(type));
    }

    /// <summary>
    /// Each kind of fusion has its own set size, while IsReady only checks the ordinary one. If the
    /// sizes were 4 and 6, 8 pets would allow only the ordinary fusion, and 12 both.
    /// </summary>
    private int SetOf(PetPickType type) => CGameTable.PetPickData.GetPetPickCntData(_materials.Grade, type);
    private bool MakesWholeSets(PetPickType type) => SetOf(type) is > 0 and var set && _materials.Total % set == 0;

    private void Choose(PetPickType type)
    {
        // Tested again at the tap, because the chosen pets may have changed since Offer set the
        // button.
        if (MakesWholeSets(type))
        {
            CUIPetFusionPopup.Fuse(_materials, type);
            Close();
        }
    }
}
