namespace Tiv;

/// <summary>Shows a pet that has come out of a basket, with a button to take it along at once.</summary>
[Window(UI_UID.BasketPet, "UI/BasketPet", Layer.TopPopup)]
internal sealed class CUIBasketPet : CUIPopup
{
    [Widget] private PetModel m_UIModel = null!;
    [Widget] private Label _title = null!;
    [Widget] private Label m_txtName = null!;
    [Widget] private Label _greeting = null!;
    [Widget] private Label m_txtHome = null!;
    [Widget] private Effect m_FxObj = null!;
    [Widget] private UIButton m_btnTake = null!;
    [Widget] private UIButton m_CloseButton = null!;
    private uint _pet;

    public override Busy Holds => Busy.Cover;

    public void Show(uint pet)
    {
        _pet = pet;
        CNetData.s_Instance.m_listPetIndexForRedBullet.Remove(pet); // no other notice is needed for this pet
        var shown = new CUIPetListView.PetData(pet);
        bool first = CNetData.s_Instance.m_listMyPetInfo is [{ m_nCnt: 1 }];
        int alike = CNetData.s_Instance.FindMyPet(pet)?.m_nCnt ?? 1;
        _title.Text = CLocalization.GetValue(first ? "Text_FirstPet" : "Text_BasketPet");
        m_txtName.Text = shown.m_PetTable.Name;
        string said = shown.m_PetTable.GetBallonData(1).Split("<@>")[0];
        // the use of pets is explained with the first one; later ones speak themselves
        _greeting.Text = alike > 1 ? CLocalization.Format("Text_BasketPet_Again", alike)
            : first || said.Length == 0 ? CLocalization.GetValue("Text_BasketPet_Info")
            : $"“{said}”";
        m_UIModel.Show(shown);
        m_FxObj.Play();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_CloseButton.Clicked.Add(OnCloseButton);
        m_btnTake.Clicked.Add(() =>
        {
            if (CNetData.s_Instance.MyPetIndex != _pet)
            {
                CNetHandler.s_Instance.cs_pet_summon_req(_pet);
            }
            CUIManager.s_Instance.CloseAllActivePopup(); // so that the player sees the pet beside their character
        });
    }

    /// <summary>Warns the player that another pet will go home, because only one can come along, and says if that one is stronger.</summary>
    protected override void OnDraw()
    {
        uint beside = CNetData.s_Instance.MyPetIndex;
        m_txtHome.Node.ActiveSelf = beside != 0 && beside != _pet;
        if (m_txtHome.Node.ActiveSelf)
        {
            (CUIPetListView.PetData other, CUIPetListView.PetData shown) = (new(beside), new(_pet));
            bool stronger = Strength(other).CompareTo(Strength(shown)) > 0;
            m_txtHome.Text = CLocalization.Format(stronger ? "Text_BasketPet_Stronger" : "Text_BasketPet_Home", other.m_PetTable.Name);
            m_txtHome.Color = Theme.Current.Color(stronger ? "amber" : "text.soft");
        }
    }

    private static (EPatGrade Grade, int Level) Strength(CUIPetListView.PetData pet) =>
        (pet.m_PetTable.Grade, pet.m_NetPetData?.m_nLevel ?? 1);

    protected override void OnVisible(bool visible)
    {
        if (!visible)
        {
            m_UIModel.Hide();
        }
    }
}
