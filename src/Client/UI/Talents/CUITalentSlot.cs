/*
 * Draws one cell of the talent tree and one row of the skill list. CUITalentView copies a cell
 * from its sample and calls SetSlot once for what stays fixed, then RefreshData whenever levels or
 * points may have changed. Clicks don't touch the tree here: they go up to the CUITalentWindow
 * above, and the next refresh shows the result.
 */
namespace Tiv;

/// <summary>A talent in the tree.</summary>
internal sealed class CUITalentSlot : CUIBase
{
    [Widget] private UIButton m_Btn_Info = null!;
    [Widget] private Picture iconImage = null!;
    [Widget] private Node m_Obj_Dim = null!;
    [Widget] private Node m_Obj_MaxLevelEffect = null!;
    [Widget] private Label _name = null!;
    [Widget] private Label currentLevelText = null!;
    [Widget] private Node _levels = null!;
    [Widget] private Label requiredText = null!;
    [Widget] private UIButton levelUpButton = null!;
    [Widget] private UIButton levelDownButton = null!;

    public int m_SlotIndex { get; private set; }

    private CUITalentWindow Window => Node.GetAbove<CUITalentWindow>()!;

    public void SetSlot(int slot, Vector2 place)
    {
        m_SlotIndex = slot;
        ACTIVE = true;
        NAME = $"Talent{slot}";
        Node.Get<UIBox>()!.Offset = place;
        // Both tables are needed: the name and icon come from one, and Describe reads the other
        // without checking the key.
        bool known = CGameTable.TalentTreeSlot.TryGet(slot, out var row) && CGameTable.TalentTreeSlotDetail.IsKey(slot);
        _name.Text = known ? CLocalization.GetValue(row.NameKey) : "";
        iconImage.Sprite = known ? CSpriteAtlas.GetIconSprite(row.IconPath) : null;
        m_Btn_Info.Hint = known ? $"{_name.Text}\n{TalentTree.Describe(slot)}" : null;
    }

    public void RefreshData(TalentTree tree)
    {
        int level = tree.Level(m_SlotIndex);
        // A cell in no table has level 0 and highest level 0, so this is true for it too. That is
        // why the uses below also test open.
        bool full = level >= TalentTree.Highest(m_SlotIndex);
        bool open = tree.IsOpen(m_SlotIndex);
        int cost = TalentTree.Cost(m_SlotIndex, level + 1);
        _levels.ActiveSelf = open;
        currentLevelText.Text = CLocalization.Format("Text_Talent_Skill_Lv", level);
        requiredText.Text = open && !full ? StringHelper.GroupSeparator(cost) : "";
        requiredText.Color = tree.Free >= cost ? CGameUtility.RGBToColor(16, 167, 255) : CGameUtility.RGBToColor(255, 74, 74);
        // An open cell with points in it stays bright even when no points are left. At level 0 it
        // is dim unless it can be raised now.
        m_Obj_Dim.ActiveSelf = !open || (level == 0 && !tree.CanRaise(m_SlotIndex));
        m_Obj_MaxLevelEffect.ActiveSelf = open && full;
        levelUpButton.Node.ActiveSelf = tree.CanRaise(m_SlotIndex);
        levelDownButton.Node.ActiveSelf = tree.CanLower(m_SlotIndex);
    }

    protected override void OnCreate()
    {
        // The handlers read m_SlotIndex at the click, so they may be added before SetSlot has run.
        m_Btn_Info.Clicked.Add(() => Window.OpenBuffInfoPopup(m_SlotIndex));
        levelUpButton.Clicked.Add(() => Window.Change(m_SlotIndex, up: true));
        levelDownButton.Clicked.Add(() => Window.Change(m_SlotIndex, up: false));
    }
}

/// <summary>A skill that the player gains at a certain talent level.</summary>
internal sealed class CUITalentSkillSlot : CUIBase
{
    [Widget] private Picture m_Image_Icon = null!;
    [Widget] private Label m_Text_Name = null!;
    [Widget] private Label m_Text_NeedLevel = null!;
    [Widget] private Node m_Obj_Dim = null!;
    [Widget] private UIButton m_Btn_Skill = null!;
    private uint m_SkillID;

    public void SetData(int level, int talentLevel, CGameTable.SSkillData skill)
    {
        m_SkillID = skill.m_Index;
        m_Image_Icon.Sprite = CSpriteAtlas.GetSkillSprite(skill.m_Icon);
        m_Text_Name.Text = skill.m_Name;
        // For a skill of level 5, talent level 4 dims it and shows the need; talent level 5 clears
        // both.
        m_Obj_Dim.ActiveSelf = talentLevel < level;
        m_Text_NeedLevel.Text = talentLevel < level
            ? CLocalization.Pair("Text_Skill_Use_Level", CLocalization.Format("Text_Talent_Skill_Lv", level))
            : "";
    }

    protected override void OnCreate() => m_Btn_Skill.Clicked.Add(() => CUISkillInfo.Show(m_SkillID));
}
