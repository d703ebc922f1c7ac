/*
 * Lists the rows of the form table as slots and marks in each one whether the player's pets meet
 * its recipe. The view fills the list when it opens and again when PetFormChanged is raised while
 * it is visible. Taps on the on and off buttons only send a request, so a slot keeps its look
 * until the list is built again. The info button opens a popup that borrows the actor of the
 * shared model rig, and gives it back when it is hidden.
 */
namespace Tiv;

/// <summary>The forms that the player can take. They need pets of a certain level.</summary>
internal sealed class CUIPetTransFormView : CUIGroupView
{
    [Widget] private CUIListView m_scrollViewGrid = null!;

    public override void Open()
    {
        base.Open();
        InitList();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        this.Hear(CNetHandler.s_Instance.PetFormChanged, OnChanged);
    }

    /// <summary>
    /// A hidden view skips both the list and the notice, as Open builds the list anyway. A skill
    /// without a row in the table gives no notice, but the list is still renewed.
    /// </summary>
    private void OnChanged(uint skill)
    {
        if (!IsVisible)
        {
            return;
        }
        InitList();
        if (CGameTable.PlayerSkill.GetValue(skill) is { } learned)
        {
            CNotice.Log(CLocalization.Format("Pet_Form_Learned", learned.Name));
        }
    }

    private void InitList()
    {
        // AddObject appends, so the old slots must go first or a second call would show the forms
        // twice.
        m_scrollViewGrid.ReleaseAllObject();
        foreach (uint form in CGameTable.PetTransForm.GetKeyList())
        {
            m_scrollViewGrid.AddObject<CUIPetTransFormSlot>().Show(CGameTable.PetTransForm.GetValue(form));
        }
    }
}

/// <summary>A form, and the pets that it needs.</summary>
internal sealed class CUIPetTransFormSlot : CUIBase
{
    [Widget] private Label m_Text_Title = null!;
    [Widget] private UIButton m_Btn_Info = null!;
    [Widget] private UIButton m_Btn_Off = null!;
    [Widget] private UIButton m_Btn_On = null!;
    [Widget] private Node m_Obj_Unacquired = null!;
    [Widget] private Node m_Obj_Select = null!;
    [Widget] private CUIListView m_Content = null!;
    [Widget(Optional = true)] private CUIPetTransFormSkillPopup? m_SkillInfoPopup = null;
    /// <summary>
    /// The click handlers are added once and read this field at the moment of the tap, so they
    /// follow the form that was shown last.
    /// </summary>
    private CGameTable.SPetTransForm m_PetData;

    public void Show(CGameTable.SPetTransForm form)
    {
        m_PetData = form;
        m_Text_Title.Text = form.strLocalName;
        m_Content.ReleaseAllObject();
        // Starts as true, so a recipe whose entries are all zero counts as complete.
        bool complete = true;
        for (int i = 0; i < form.listRecipeIndex.Count; i++)
        {
            // Zero is an empty place in the recipe. The level and awakening lists are read at the
            // same index, so they must be at least as long as this one.
            if (form.listRecipeIndex[i] != 0)
            {
                // The &= operator evaluates its right side even when complete is already false.
                // With a short circuit, the pets after the first missing one would get no slot.
                complete &= m_Content.AddObject<CUIPetTransFormSlotPetSlot>()
                    .SetData(form.listRecipeIndex[i], form.listRecipeLevel[i], form.listRecipeAwaken[i]);
            }
        }
        bool active = CNetData.s_Instance.GetPetTransformActiveState(form.nIndex);
        // Exactly one of three states results: pets missing, complete and active, or complete and
        // not active.
        m_Obj_Unacquired.ActiveSelf = !complete;
        m_Btn_Off.Node.ActiveSelf = m_Obj_Select.ActiveSelf = complete && active;
        m_Btn_On.Node.ActiveSelf = complete && !active;
    }

    protected override void OnCreate()
    {
        m_Btn_On.Clicked.Add(() => CNetHandler.s_Instance.cs_pet_transform_active_req(m_PetData.nIndex, true));
        m_Btn_Off.Clicked.Add(() => CNetHandler.s_Instance.cs_pet_transform_active_req(m_PetData.nIndex, false));
        m_Btn_Info.Clicked.Add(() => m_SkillInfoPopup!.Open(m_PetData));
    }
}

/// <summary>A pet that a form needs, with its level and its awakening.</summary>
internal sealed class CUIPetTransFormSlotPetSlot : CUIBase
{
    [Widget] private PetFace m_Face = null!;
    [Widget] private UIButton _name = null!;
    [Widget] private Label m_Text_Level = null!;
    [Widget] private PetSteps m_Steps = null!;
    [Widget] private Node m_Obj_Complete = null!;

    protected override void OnCreate() => _name.Clicked.Add(() =>
        CUIManager.s_Instance.PetCollectToolTip(CGameTable.PetData.GetValue(m_Face.PetIndex).Name, m_Face.Node.Get<UIBox>()!));

    /// <summary>Returns true if the player has such a pet.</summary>
    public bool SetData(uint pet, uint level, uint awake)
    {
        CNetData.CPetDataNet? mine = CNetData.s_Instance.FindMyPet(pet);
        // Level and awakening must both suffice. If level 30 and awakening 2 are needed, a pet
        // with level 40 and awakening 1 gives false, although its level is shown in gold below.
        bool complete = mine != null && mine.m_nLevel >= level && mine.m_nAwakenStep >= awake;
        m_Face.Show(pet, mine != null);
        m_Text_Level.Text = StringHelper.Level(level);
        m_Text_Level.Color = Theme.Current.Color(mine?.m_nLevel >= level ? "gold" : "text.soft");
        // The player's steps are capped at the needed ones: with 2 needed, 5 are shown as 2, and a
        // missing pet as 0.
        m_Steps.Show((int)awake, Math.Min((int)awake, mine?.m_nAwakenStep ?? 0), []);
        m_Obj_Complete.ActiveSelf = complete;
        return complete;
    }
}

/// <summary>Shows the skill of a form, and the player's character in this form. A finger turns it.</summary>
internal sealed class CUIPetTransFormSkillPopup : PetLayer
{
    private const float DegreesPerUnit = -0.3f;

    [Widget] private TexturePicture m_rawPlayer = null!;
    [Widget] private Picture m_Icon = null!;
    [Widget] private Label m_NameText = null!;
    [Widget] private Label m_InfoText = null!;
    private readonly PanGesture _turn = new();
    /// <summary>
    /// Set only while the popup uses the shared rig. Turn and OnHidden do nothing when it is null.
    /// </summary>
    private CActorPlayer? Player;

    public void Open(CGameTable.SPetTransForm form)
    {
        // Returns before ACTIVE is set, so a form whose skill is unknown doesn't open the popup.
        if (CGameTable.PlayerSkill.GetValue(form.nRewardSkillIndex) is not { } skill)
        {
            return;
        }
        ACTIVE = true;
        m_Icon.Sprite = CSpriteAtlas.GetSkillSprite(skill.Icon);
        m_NameText.Text = skill.Name;
        m_InfoText.Text = CUISkillInfo.Describe(skill);
        ShowPlayer(form);
    }

    protected override void OnCreate()
    {
        _turn.Area = m_rawPlayer.Node;
        _turn.Updated.Add(Turn);
    }

    protected override void OnHidden()
    {
        if (Player != null)
        {
            Gesture.Remove(_turn);
            Player.RestoreResource();
            // The actor belongs to the rig and not to this popup, so the turn made by the finger
            // must not stay on it for the next user.
            Player.Node.LocalRotation = Quaternion.Identity;
            CUIManager.s_Instance.UIModelCtrl.ACTIVE = false;
            Player = null;
        }
    }

    private void ShowPlayer(CGameTable.SPetTransForm form)
    {
        CNetData.CPlayerGameData me = CNetData.s_Instance.m_MyPlayer;
        CUIModelCtrl rig = CUIManager.s_Instance.UIModelCtrl;
        rig.ACTIVE = true;
        Player = rig.ActorPlayer;
        m_rawPlayer.Texture = rig.Picture;
        m_rawPlayer.Color = Color.White;
        // Worn item uids become item numbers, with 0 for a uid that isn't found. The call below
        // reads the first three, so the list must hold at least three entries.
        uint[] worn = [.. me.EquipItemList
            .Take(CNetData.MAX_PLAYER_PART)
            .Select(uid => me.EquipItem.GetValueOrDefault(uid)?.m_item_index ?? 0)];
        Player.InitPlayerUI((EPlayerClass)me.m_bClass, me.m_bHair, worn[0], worn[1], worn[2], (int)form.nRewardSkillIndex);
        Player.SelectAnimation("Stand", immediately: true);
        if (Player.m_Resource != null)
        {
            Player.m_Resource.LocalScale = new Vector3(form.fInvenScale);
        }
        rig.SetCameraForClass();
        Gesture.Add(_turn);
    }

    private void Turn(Gesture swipe)
    {
        if (swipe.State == GestureState.Executing && Player != null)
        {
            // CreateFromAxisAngle takes radians. A move of 100 units gives -30 degrees, about
            // -0.52 radians, which is added to the turn so far.
            Player.Node.LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitY, swipe.Moved.X * DegreesPerUnit * MathF.PI / 180);
        }
    }
}
