namespace Tiv;

/// <summary>The card of a pet in the list.</summary>
internal sealed class CUIPetListMainSlot : CUIBase
{
    private const float FlashTime = 0.1f;

    [Widget] private PetFace m_Face = null!;
    [Widget] private PetSteps m_Steps = null!;
    [Widget] private PetExp m_Exp = null!;
    [Widget] private Label m_Name = null!;
    [Widget] private Label m_PetCnt = null!;
    [Widget] private UIButton m_SlotToggle = null!;
    [Widget] private UIButton m_SummonsButton = null!;
    [Widget] private Label m_SummonsText = null!;
    [Widget] private Node m_SelectFX = null!;
    [Widget] private Node m_NewAlarmImage = null!;
    [Widget] private Node m_LearnSkillFX = null!;
    [Widget] private Node m_EquipItemFX = null!;
    [Widget] private Node m_SummonText = null!;
    [Widget] private Node m_LockImage = null!;

    /// <summary>Keeps room for the button, so that the picture doesn't move when the card is selected.</summary>
    [Widget] private Node _callRoom = null!;
    private bool _calls;
    private readonly Pause _flashes = new(FlashTime);

    /// <summary>What the button does now. It is remembered, so that a second tap does nothing new.</summary>
    private bool _sendsHome;

    public CUIPetListView.PetData GetSlotPetData { get; private set; } = null!;
    public uint GetSlotPetIndex => GetSlotPetData.m_nIndex;

    private static CNetData Data => CNetData.s_Instance;

    /// <param name="count">How many spare copies aren't in use.</param>
    public void InitPetData(CUIPetListView.PetData pet, EPViewList view, int count)
    {
        GetSlotPetData = pet;
        NAME = $"Pet {pet.m_nIndex}";
        CNetData.CPetDataNet? mine = pet.m_NetPetData;
        bool looks = view != EPViewList.EP_FUSIONVIEW && mine != null;
        m_Face.Show(pet.m_nIndex, mine != null);
        m_Name.Text = pet.m_PetTable.Name;
        m_PetCnt.Text = count > 0 ? StringHelper.GroupSeparator(count) : "";
        m_Exp.ACTIVE = looks;
        if (looks)
        {
            m_Exp.Show(mine!.m_nLevel, mine.m_nExp);
        }
        m_LearnSkillFX.ActiveSelf = looks && mine!.m_nSkillID > 0;
        m_EquipItemFX.ActiveSelf = looks && Data.GetPetItemBuff(pet.m_nIndex);
        m_LockImage.ActiveSelf = mine is { m_nLock: CNetData.CPetDataNet.Locked };
        m_NewAlarmImage.ActiveSelf = Data.GetNewPetSignal(pet.m_nIndex);
        m_SummonText.ActiveSelf = Data.MyPetIndex == pet.m_nIndex;
        if (view == EPViewList.EP_FUSIONVIEW)
        {
            m_Steps.Hide();
        }
        else
        {
            m_Steps.Show(mine, pet.m_nIndex);
        }
        _calls = view == EPViewList.EP_LISTVIEW && mine is { m_nCnt: > 0 };
        _callRoom.ActiveSelf = _calls;
        Select(false);
    }

    public void Select(bool selected)
    {
        m_SelectFX.ActiveSelf = selected || _flashes.Runs;
        m_SummonsButton.Node.ActiveSelf = selected && _calls;
        _sendsHome = Data.MyPetIndex == GetSlotPetIndex;
        m_SummonsText.Text = CGameTable.LocalName.GetValue(_sendsHome ? "Pet_SummonCancelBtn" : "Pet_SummonBtn");
        // a pet that was just sent home can't be called for a moment
        CGameUtility.SetButtonActive(m_SummonsButton,
            Needs.That(Data.m_RePetSummonTime <= GameTimer.GetServerTime(), "Text_PetColltime_Quick"));
    }

    /// <summary>Highlights the card for a moment after the pet was added to a fusion.</summary>
    public void Flash()
    {
        _flashes.Begin();
        m_SelectFX.ActiveSelf = true;
        CallAfter(FlashTime, () => m_SelectFX.ActiveSelf = false);
    }

    protected override void OnCreate()
    {
        m_SlotToggle.Clicked.Add(() => Node.GetAbove<CUIPetListView>()!.PetViewClick(this));
        m_SummonsButton.Clicked.Add(SetSummonsClick);
    }

    private void SetSummonsClick()
    {
        if (_sendsHome)
        {
            CNetHandler.s_Instance.cs_pet_summon_cancel_req();
        }
        else
        {
            CNetHandler.s_Instance.cs_pet_summon_req(GetSlotPetIndex);
        }
    }
}
