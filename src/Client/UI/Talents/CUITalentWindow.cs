/*
 * Lets the player spend talent points on TalentLocalData, a working copy of the saved TalentData.
 * The cells call Change, which edits the copy through Tree, and OnDraw shows the copy's state.
 * Saving sends the differences between the two to the server. Leaving the window or switching
 * equipment sets goes through AskUnsaved, so that changes aren't dropped without a question.
 */
namespace Tiv;

/// <summary>
/// Talents: a tree for fights against creatures and one for fights against players, for each equipment set. Changes are made to
/// a copy until the player saves them.
/// </summary>
[Window(UI_UID.Talent, "UI/TalentWindow", Layer.Full, Button = "Btn_Talent", Level = 7)]
internal sealed class CUITalentWindow : CUIGroupWindow
{
    private const int UsualResetCost = 100;

    [Widget] private CUITalentView talentView = null!;
    [Widget] private CUITalentLevelUpPopup m_TalentLevelUpPopup = null!;
    [Widget] private EquipSetSwitch m_Sets = null!;
    [Widget] private UIButton m_btnHelp = null!;
    [Widget] private CUIHelpPopup m_TalentHelpPopup = null!;
    [Widget] private UIButton m_Button_Save = null!;
    [Widget] private UIButton m_Button_Reset = null!;
    [Widget] private UIButton m_Button_LevelUp = null!;
    [Widget] private Label m_Text_TalentLevel = null!;
    [Widget] private Label m_Text_TalentExp = null!;
    [Widget] private Label m_Text_TalentPoint = null!;
    [Widget] private Picture m_Image_ExpProgress = null!;
    [Widget] private CUIListView m_List_SkillSlot = null!;
    [Widget] private Label m_Text_Buff = null!;
    [Widget] private Node m_Obj_NoBuff = null!;

    private static CNetData Data => CNetData.s_Instance;
    private static int Set => Data.m_MyPlayer.m_nSelectPartSet;
    /// <summary>
    /// Built anew at each use, so it follows a new set, view or working copy. View IDs 1 and 2
    /// become trees 0 and 1; ID 0 also gives tree 0.
    /// </summary>
    private TalentTree Tree => new(Data.TalentLocalData, Set, Math.Max(SelectViewID, 1) - 1);
    private static int ResetCost => CGameTable.GameConfig.Talent_Reset_Cost_Dia is > 0 and var set ? set : UsualResetCost;
    private static bool IsChanged => Data.TalentData.GetCheckChange(Data.TalentLocalData);

    public override void OpenView(int viewID)
    {
        base.OpenView(viewID);
        m_TalentLevelUpPopup.OnClose();
        // Only the view and the player's class decide which cells there are, so a change of
        // equipment set needs no rebuild. OnDraw fills in the levels.
        talentView.UpdateView(Tree);
    }

    public override void OnCloseButton() => AskUnsaved(base.OnCloseButton);

    /// <summary>
    /// Closes the level-up popup first if it is open, and only otherwise the window. It returns
    /// true even while the question about unsaved changes waits for its answer.
    /// </summary>
    public override bool Escape()
    {
        if (m_TalentLevelUpPopup.ACTIVE)
        {
            m_TalentLevelUpPopup.OnClose();
        }
        else
        {
            AskUnsaved(() => base.Escape());
        }
        return true;
    }

    public void Change(int cell, bool up)
    {
        // Tests the rules again at the click; if the step isn't allowed, nothing happens. Only
        // levels above the saved one can be lowered.
        if (up ? Tree.CanRaise(cell) : Tree.CanLower(cell))
        {
            // A cell opens others only at its highest level, so just the step down from there can
            // close one. If a cell with points has this one as its sole opener, the step is
            // refused; with a second opener at its highest level it goes through.
            if (!up && Tree.Level(cell) == TalentTree.Highest(cell) && Tree.IsNeeded(cell))
            {
                CMessageBox.Show(CLocalization.GetValue("Text_Talent_popup_01"));
                return;
            }
            if (up)
            {
                Tree.Raise(cell);
            }
            else
            {
                Tree.Lower(cell);
            }
        }
    }

    public void OpenBuffInfoPopup(int cell)
    {
        // Describe and the name lookup below read one table each without checking the key, so both
        // must hold the cell.
        if (!CGameTable.TalentTreeSlotDetail.IsKey(cell) || !CGameTable.TalentTreeSlot.IsKey(cell))
        {
            return;
        }
        CMessageBox.Show(TalentTree.Describe(cell), CLocalization.GetValue(CGameTable.TalentTreeSlot.GetValue(cell).NameKey));
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        // Tree, IsChanged and OnDraw all read this copy, so it has to exist before the first draw
        // or click.
        Data.TalentLocalData = new CNetData.CTalentData(Data.TalentData);
        m_Button_Save.Clicked.Add(SaveTalent);
        m_Button_Reset.Clicked.Add(ResetTalent);
        m_Button_LevelUp.Clicked.Add(m_TalentLevelUpPopup.SetData);
        m_btnHelp.Clicked.Add(m_TalentHelpPopup.Open);
        m_Sets.Chosen.Add(ChageABSet);
        UISignal.SetSignal(UISignal.ESignalType.Btn_Talent, false);
        // After a change of equipment set the copy starts again from the saved data, which drops
        // unsaved changes. ChageABSet has asked the player about them beforehand.
        this.Hear(CNetHandler.s_Instance.EquipmentSetChanged, static _ => Data.TalentLocalData = new CNetData.CTalentData(Data.TalentData));
    }

    /// <summary>
    /// Runs goOn at once if nothing is unsaved, otherwise later and only on Ok. Ok goes on without
    /// saving.
    /// </summary>
    private static void AskUnsaved(Action goOn)
    {
        if (!IsChanged)
        {
            goOn();
            return;
        }
        CMessageBox.Show(CLocalization.GetValue("Text_Talent_Save_popup_02"), CMessageBox.EButtonType.OkCancel, answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                goOn();
            }
        });
    }

    private static void SaveTalent() =>
        CMessageBox.Show(CLocalization.Format("Text_Talent_Save_popup_01", ResetCost), CMessageBox.EButtonType.OkCancel, static answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                // Sends both trees of the selected set, so saving in one view also saves what was
                // changed in the other.
                CNetHandler.s_Instance.cs_talent_slot_change_req(Changes(0), Changes(1));
            }
        });

    /// <summary>
    /// A tree without data gives null, which is passed on as an empty list.
    /// </summary>
    private static List<CNetData.STalentTreeData> Changes(int view) =>
        Data.TalentData.GetData_Change(Set, view, Data.TalentLocalData.GetData_TreeData(Set, view) ?? []);

    private static void ResetTalent()
    {
        string question = CLocalization.GetValue("Text_Talent_Reset_popup_01");
        CMessageBox.CostShow(question, CMessageBox.EButtonType.OkCancel, (uint)EPropertType.DIA, ResetCost, static answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                CNetHandler.s_Instance.cs_talent_clear_req();
            }
        });
    }

    /// <summary>Requests the other equipment set. It is shown once the server has changed it.</summary>
    private static void ChageABSet(int set) =>
        AskUnsaved(() => CUIManager.s_Instance.m_UIMainHUD?.UIBattleControl.SetEquipSetting_Check(set));

    protected override void OnDraw()
    {
        talentView.RefreshSlot(Tree);
        CNetData.CTalentData talents = Data.TalentLocalData;
        m_Sets.Show();
        m_Text_TalentLevel.Text = CLocalization.Format("Text_Talent_Lv", talents.nLevel);
        m_Text_TalentPoint.Text = CLocalization.Format("Text_Talent_point", Tree.Free);
        // Also true if the next level has no row, so the lookup below is made only for a level
        // that exists.
        bool highest = talents.nLevel >= CNetData.CTalentData.GetTalentMaxLevel() || !CGameTable.TalentLevel.IsKey(talents.nLevel + 1);
        int need = highest ? 1 : CGameTable.TalentLevel.GetValue(talents.nLevel + 1).Exp;
        m_Text_TalentExp.Text = highest
            ? CLocalization.GetValue("Text_Max")
            : CLocalization.Format("Text_Talent_Exp", StringHelper.GroupSeparator(talents.nExp), StringHelper.GroupSeparator(need));
        // 250 of 1,000 points fill 0.25. Math.Max guards against a level that needs 0.
        m_Image_ExpProgress.Fill = highest ? 1 : talents.nExp / (float)Math.Max(1, need);
        ShowSkills();
        // Taken from the working copy, so unsaved levels count, but only those of the tree in
        // view.
        List<uint> effects = Tree.Effects();
        m_Text_Buff.Text = CGameUtility.AddEffectOptionListtoString(effects, "\n", floatConvert: false);
        m_Obj_NoBuff.ActiveSelf = effects.Count == 0;
        // Looks at the saved points: points spent only in the working copy don't allow a reset.
        CGameUtility.SetButtonActive(m_Button_Reset, Needs.That(Data.TalentData.GetData_UsePoint(Set) != 0, "ERR_CANNOT_RESET_FREE_AP"));
        CGameUtility.SetButtonActive(m_Button_Save, Needs.That(IsChanged, "ERR_NOT_CHANGE_PROFILE"));
        CGameUtility.SetButtonActive(m_Button_LevelUp, Needs.That(!highest, "ERR_MAX_LEVEL"));
    }

    private void ShowSkills()
    {
        m_List_SkillSlot.ReleaseAllObject();
        foreach (int level in CGameTable.TalentLevel.GetKeyList())
        {
            // A class without a skill at this level gives index 0. An index for which the table
            // returns null adds no row.
            uint index = (uint)CGameTable.TalentLevel.GetValue(level).ActiveSkills.GetValueOrDefault(Data.GetMyPlayerClass());
            if (CGameTable.PlayerSkill.GetValue(index) is { } skill)
            {
                m_List_SkillSlot.AddObject<CUITalentSkillSlot>().SetData(level, Data.TalentData.nLevel, skill);
            }
        }
    }
}
