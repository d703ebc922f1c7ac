namespace Tiv;

/// <summary>A pet out of a basket stands there itself, and can come along at once.</summary>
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

    public override Held Holds => Held.Cover;

    public void Show(uint pet)
    {
        _pet = pet;
        CNetData.s_Instance.m_listPetIndexForRedBullet.Remove(pet); // it needn't be told, too
        var shown = new CUIPetListView.PetData(pet);
        bool first = CNetData.s_Instance.m_listMyPetInfo is [{ m_nCnt: 1 }];
        int alike = CNetData.s_Instance.FindMyPet(pet)?.m_nCnt ?? 1;
        _title.Text = CLocalization.GetValue(first ? "Text_FirstPet" : "Text_BasketPet");
        m_txtName.Text = shown.m_PetTable.Name;
        string said = shown.m_PetTable.GetBallonData(1).Split("<@>")[0];
        _greeting.Text = alike > 1 ? CLocalization.Format("Text_BasketPet_Again", alike)
            : first || said.Length == 0 ? CLocalization.GetValue("Text_BasketPet_Info") : $"“{said}”"; // what pets are for is told once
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
            CUIManager.s_Instance.CloseAllActivePopup(); // it stands beside the player
        });
    }

    /// <summary>Only one walks beside the player. Nobody sends the stronger one home unawares.</summary>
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

    private static (EPatGrade Grade, int Level) Strength(CUIPetListView.PetData pet) => (pet.m_PetTable.Grade, pet.m_NetPetData?.m_nLevel ?? 1);

    protected override void OnVisible(bool visible)
    {
        if (!visible)
        {
            m_UIModel.Hide();
        }
    }
}
