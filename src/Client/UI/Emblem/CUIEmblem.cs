namespace Tiv;

/// <summary>The emblem window: equipping, levelling and fusing emblems, and three pages of collections.</summary>
[Window(UI_UID.EmblemWindow, "UI/EmblemWindow", Layer.Full, Button = "Btn_Emblem", Level = 17)]
internal sealed class CUIEmblem : CUIGroupWindow
{
    [Widget] private Node m_Group_Category = null!;

    /// <summary>The grade filters: first the one for all grades, then from the best grade down.</summary>
    [Widget] private List<UIToggle> m_UICategoryView = [];
    [Widget] private EquipSetSwitch m_Sets = null!;
    [Widget] private Label m_Text_Notice = null!;

    public enum EEmblemWindowTab { None, Main, Enchant, Fusion, Collection_1, Collection_2, Collection_3 }

    /// <summary>The grade that the first three pages show; the last value of the enum stands for all grades.</summary>
    public EEmblemGrade SelectCategory { get; private set; } = EEmblemGrade.EE_MAX;

    private EEmblemWindowTab Tab => (EEmblemWindowTab)SelectViewID;

    public override void OpenView(int viewID)
    {
        base.OpenView(viewID);
        m_Group_Category.ActiveSelf = Tab < EEmblemWindowTab.Collection_1;
        m_Sets.ACTIVE = Tab == EEmblemWindowTab.Main;
        m_Sets.Show();
        ShowNotice();
    }

    public override void Close()
    {
        CNetData.s_Instance.m_ListNewEmblem.Clear();
        base.Close();
    }

    public void ChangeCategory(EEmblemGrade grade) => m_UICategoryView[EEmblemGrade.EE_MAX - grade].On = true;

    protected override void UIInitial()
    {
        base.UIInitial();
        for (int place = 0; place < m_UICategoryView.Count; place++)
        {
            EEmblemGrade grade = EEmblemGrade.EE_MAX - place;
            UIToggle toggle = m_UICategoryView[place];
            toggle.Node.GetBelow<Label>()!.Text = CGameUtility.GetEmblemGradeText(grade);
            toggle.SetQuietly(grade == SelectCategory);
            toggle.Changed.Add(on => CategoryClick(on, grade));
        }
        m_Sets.Chosen.Add(static set => CUIManager.s_Instance.m_UIMainHUD?.UIBattleControl.SetEquipSetting_Check(set));
        this.Hear(CNetHandler.s_Instance.EmblemsChanged, ShowEmblems);
        this.Hear(CNetHandler.s_Instance.EquipmentSetChanged, ResetEquipSetting);
    }

    private void CategoryClick(bool on, EEmblemGrade grade)
    {
        if (on)
        {
            SelectCategory = grade;
            (SelectView as EmblemListPage)?.CategoryClick();
            ShowNotice();
        }
    }

    private void ShowEmblems() => (SelectView as EmblemPage)?.RefreshList();

    private void ResetEquipSetting(int set)
    {
        m_Sets.Show();
        ShowEmblems();
    }

    private void ShowNotice() => m_Text_Notice.Text = Tab switch
    {
        EEmblemWindowTab.Enchant => CLocalization.GetValue("EmblemDuctility_Tip"),
        EEmblemWindowTab.Fusion when SelectCategory != EEmblemGrade.EE_MYTH => CLocalization.GetValue("Text_Fussion_Tip"),
        >= EEmblemWindowTab.Collection_1 => CLocalization.GetValue("EmblemCollection_Desc"),
        _ => "",
    };
}

/// <summary>A page of the emblem window.</summary>
internal abstract class EmblemPage : CUIGroupView
{
    protected static CNetData Data => CNetData.s_Instance;
    protected CUIEmblem Window => Node.GetAbove<CUIEmblem>()!;

    /// <summary>Draws everything again from what the player owns now.</summary>
    public abstract void RefreshList();

    public override void Open()
    {
        base.Open();
        RefreshList();
    }

    /// <summary>The player's emblem; null if the player has no copy of it.</summary>
    protected static CNetData.CEmblemData? Own(uint emblem) =>
        CGameTable.EmblemData.TryGet(emblem, out var row) ? Data.GetEmblemData(row.Grade, emblem) : null;

    /// <summary>How many copies can be spent: one always stays with the player.</summary>
    public static int Spare(uint emblem) => Math.Max(0, (Own(emblem)?.Count ?? 0) - 1);

    /// <summary>What an emblem gives at a level.</summary>
    public static List<uint> Effects(CGameTable.SEmblemData emblem, int level) =>
        Effects(CGameTable.EmblemEffect.GetEmblemLevelBuff(emblem.EffectGroup, level));

    protected static List<uint> Effects(uint buff) => CGameTable.BuffData.TryGet(buff, out var row) ? [.. row.Effect_Id] : [];
}

/// <summary>A page with the cards of one grade, or of all.</summary>
internal abstract class EmblemListPage : EmblemPage
{
    [Widget] protected CUIListView m_UIMainView = null!;
    [Widget] protected Node m_Obj_EmptyInven = null!;

    protected IEnumerable<CUIEmblemSlot> Cards => m_UIMainView.List.Select(static card => card.Get<CUIEmblemSlot>()!);

    protected IEnumerable<CNetData.CEmblemData> OwnEmblems =>
        Data.m_DicEmblemData.Values.SelectMany(static emblems => emblems).Where(emblem => IsShown(emblem.Grade));

    /// <summary>Called when another grade was chosen.</summary>
    public virtual void CategoryClick()
    {
        RefreshList();
        m_UIMainView.SetPosition(1);
    }

    public abstract void EmblemSlotClick(CUIEmblemSlot slot);

    protected CUIEmblemSlot? Card(uint emblem) => Cards.FirstOrDefault(card => card.Emblem == emblem);

    protected bool IsShown(int grade) => Window.SelectCategory == EEmblemGrade.EE_MAX || (int)Window.SelectCategory == grade;

    protected void ShowCards(CUIEmblemSlot.SlotType type, IEnumerable<CNetData.CEmblemData> emblems)
    {
        m_UIMainView.ReleaseAllObject();
        foreach (CNetData.CEmblemData emblem in emblems)
        {
            CUIEmblemSlot card = m_UIMainView.AddObject<CUIEmblemSlot>();
            card.NAME = $"Slot {emblem.EmblemID}";
            card.SetData_Card(type, emblem);
        }
        m_Obj_EmptyInven.ActiveSelf = m_UIMainView.ListCount == 0;
    }

    /// <summary>When all grades are shown, switches to the grade of the touched emblem. Returns the emblem's card there.</summary>
    protected CUIEmblemSlot? FollowGrade(CUIEmblemSlot slot)
    {
        (uint emblem, int grade) = (slot.Emblem, slot.GetSlotData?.Grade ?? 0);
        if (Window.SelectCategory == EEmblemGrade.EE_MAX && grade > 0)
        {
            Window.ChangeCategory((EEmblemGrade)grade);
        }
        return Card(emblem);
    }
}
