/*
 * Shows how far a pet is awakened, what the next step costs and whether its unique ability is
 * unlocked, and sends the requests for both. SetUI redraws all of it from the pet's data and
 * remembers the pet and the ability state, so that the next call can tell a fresh unlock from a
 * change of pet. Both request buttons go through Ask, which notes the open question so that
 * OnHidden can close it. CUIPetAwakeningIcon shows one material and reports whether the player has
 * enough of it.
 */
namespace Tiv;

/// <summary>Awakens a pet in three steps. A fully awakened pet can unlock an ability of its own.</summary>
internal sealed class CUIPetAwakeningInfo : CUIBase
{
    private const int AbilityFrom = 3;

    [Widget] private PetSteps m_Steps = null!;
    [Widget] private CUIPetAwakeningIcon[] awakeningMaterialIcons = [];
    [Widget] private UIButton awakeningButton = null!;
    [Widget] private Label _next = null!;
    [Widget] private Picture abilityIcon = null!;
    [Widget] private Node activeObject = null!;
    [Widget] private Node activeAnimationObject = null!;
    [Widget] private UIButton m_btnAbility = null!;
    [Widget] private CUIPetAwakeningIcon abilityMaterialIcon = null!;
    [Widget] private UIButton getAbilityButton = null!;
    [Widget] private Label _ability = null!;
    [Widget] private Node _abilityFrom = null!;
    [Widget] private UIButton m_btnHelp = null!;
    [Widget] private PetUniqueAbilityInfoPopup _uniqueAbilityInfoPopup = null!;
    private uint selectedPetIndex;
    private bool _open;
    private uint openedMessageBoxIndex;

    public void SetUI(CUIPetListView.PetData pet)
    {
        CNetData.CPetDataNet? mine = pet.m_NetPetData;
        (int step, bool open) = (mine?.m_nAwakenStep ?? 0, mine?.m_nUniqueAbilityBuff > 0);
        // Compares with the values of the last call, so it must run before they are overwritten
        // below. The same pet with a newly opened ability starts the animation, and a change of
        // pet stops it, even if that pet's ability is open. A repeated call with nothing new
        // leaves it as it is.
        if (selectedPetIndex != pet.m_nIndex || (open && !_open))
        {
            activeAnimationObject.ActiveSelf = open && selectedPetIndex == pet.m_nIndex; // the ability was unlocked just now
        }
        (selectedPetIndex, _open) = (pet.m_nIndex, open);
        m_Steps.Show(mine, pet.m_nIndex);

        List<CGameTable.SPetAwakening> steps = CGameTable.PetAwakening.GetDataByPetGrade((int)pet.m_PetTable.Grade);
        // The number of steps taken is also the index of the next one: a pet at step 1 needs
        // steps[1]. After the last step the list is empty, and enough starts as false.
        List<CGameTable.SPetAwakeningMaterial> materials = step < steps.Count ? steps[step].AwakeningMaterials : [];
        bool enough = step < steps.Count;
        for (int i = 0; i < awakeningMaterialIcons.Length; i++)
        {
            // Icons beyond the end of the list get a default material with item 0, which hides
            // them and counts as enough.
            CGameTable.SPetAwakeningMaterial material = materials.ElementAtOrDefault(i);
            // The &= operator doesn't short-circuit, so each icon is updated even after one
            // material was found lacking.
            enough &= awakeningMaterialIcons[i].SetIcon(material.ItemIndex, material.ItemAmount);
        }
        _next.Text = step < steps.Count ? CLocalization.GetValue($"Pet_Awaken_Next_{step + 1}") : "";
        // Ownership is checked once for both buttons. Each ?? chain stops at the first reason it
        // finds, so an unowned pet is reported as such and not as a lack of materials.
        string? lacks = Needs.That(mine != null, "ERR_NO_PET");
        CGameUtility.SetButtonActive(awakeningButton,
            lacks ?? Needs.That(step < steps.Count, "ERR_MAX_LEVEL") ?? Needs.Materials(enough));

        CGameTable.SPetUniqueAbility ability = CGameTable.PetUniqueAbility.GetValue(pet.m_nIndex);
        abilityIcon.Sprite = CSpriteAtlas.GetBuffSprite(ability.IconPath);
        activeObject.ActiveSelf = open;
        uint gift = (uint)ability.BuffIndex;
        _ability.Text = CGameTable.BuffData.TryGet(gift, out var buff)
            ? CLocalization.Format("Text_Pair", buff.Name, string.Join(", ", PetTexts.Effects(gift)))
            : "";
        CGameTable.SPetUniqueAbilityMaterial price = ability.PetUniqueAbilityMaterials.FirstOrDefault();
        // For an open ability item 0 hides the price and returns true. The button stays blocked
        // all the same, because the check for !open comes before the materials.
        bool pays = abilityMaterialIcon.SetIcon(open ? 0 : price.ItemIndex, price.ItemAmount);
        _abilityFrom.ActiveSelf = !open && step < AbilityFrom;
        CGameUtility.SetButtonActive(getAbilityButton,
            lacks ?? Needs.That(!open, "ERR_ALREADY_GIVED") ?? Needs.That(step >= AbilityFrom, "Need_AwakePet") ?? Needs.Materials(pays));
    }

    protected override void OnCreate()
    {
        awakeningButton.Clicked.Add(() => Ask("PetAwakeningUI_Confirm_Text_001", CNetHandler.s_Instance.cs_pet_awaken_req));
        getAbilityButton.Clicked.Add(() => Ask("PetAwakeningUI_Confirm_Text_002", CNetHandler.s_Instance.cs_pet_unique_ability_open_req));
        m_btnHelp.Clicked.Add(static () => CMessageBox.Show(CLocalization.GetValue("Pet_Awaken_Help")));
        m_btnAbility.Clicked.Add(() =>
            _uniqueAbilityInfoPopup.OpenPopup((uint)CGameTable.PetUniqueAbility.GetValue(selectedPetIndex).BuffIndex));
    }

    protected override void OnHidden()
    {
        // CloseLatestPopup isn't told which box to close, so it is called only while a question
        // from Ask is still unanswered. Otherwise it could close a box that belongs to something
        // else.
        if (openedMessageBoxIndex != 0)
        {
            openedMessageBoxIndex = 0;
            CMessageBox.CloseLatestPopup();
        }
    }

    private void Ask(string question, Action<int> request)
    {
        // Copied so that the answer applies to the pet that was asked about, even if SetUI selects
        // another one while the box is open.
        int pet = (int)selectedPetIndex;
        openedMessageBoxIndex = CMessageBox.ShowTwoButton(CLocalization.GetValue(question),
            CLocalization.GetValue("PetAwakeningUI_Confirm_Btn_002"), CLocalization.GetValue("PetAwakeningUI_Confirm_Btn_001"), result =>
            {
                // Cleared for either answer, so that OnHidden doesn't try to close a box that has
                // already been answered.
                openedMessageBoxIndex = 0;
                if (result == CMessageBox.EButtonResult.Ok)
                {
                    request(pet);
                }
            }, CLocalization.GetValue("Text_GameAlram"));
    }
}

/// <summary>A material: how many pieces the player has, and how many are needed.</summary>
internal sealed class CUIPetAwakeningIcon : CUIBase
{
    [Widget] private Picture m_Ground = null!;
    [Widget] private Picture m_Icon = null!;
    [Widget] private Label amountText = null!;
    [Widget] private UIButton m_Touch = null!;
    private CGameTable.SItemData? _item;

    /// <summary>Returns true if the player has enough. Item 0 means that nothing is needed.</summary>
    public bool SetIcon(int item, int amount)
    {
        _item = item == 0 ? null : CGameTable.ItemData.GetValue((uint)item);
        ACTIVE = _item != null;
        if (_item == null)
        {
            return true;
        }
        int owned = CNetData.s_Instance.GetItemTotleCount((uint)item);
        m_Ground.Color = CGameUtility.GetItemGradeColor(_item.Grade);
        m_Icon.Sprite = CSpriteAtlas.GetItemSprite(_item.m_Icon_Img);
        // With 3 owned of 5 needed this reads 3/5 in the bad colour and the method returns false.
        // Having exactly 5 is enough.
        amountText.Text = $"{owned}/{amount}";
        amountText.Color = Theme.Current.Color(owned >= amount ? "text.strong" : "bad");
        return owned >= amount;
    }

    /// <summary>
    /// SetIcon deactivates the icon whenever _item is null, and the ! relies on that.
    /// </summary>
    protected override void OnCreate() => m_Touch.Clicked.Add(() => CUIItemInfoWindow.GetWindow()?.OpenItemInfoPopup(_item!, 0, 1, 0));
}
