/*
 * Shows what the player gains from collections, on two panels of which the toggles show one.
 * CUIItemCollectEffect sums up the effects gained so far, and CUIItemCollectRegistrationEffect
 * lists the steps still ahead beside those reached. Both have one entry point for items and one
 * for creature cards, which gather the numbers from CNetData and the game tables and pass them to
 * a private Show. Nothing is kept between calls except the toggles, so the panels have to be
 * filled again when the data changes.
 */
namespace Tiv;

/// <summary>The effects of complete collections, and those for the number of registered items.</summary>
internal sealed class CUIItemCollectEffectView : CUIBase
{
    [Widget] private UIToggle m_CollectionToggle = null!;
    [Widget] private UIToggle m_RegistrationToggle = null!;
    [Widget] private CUIItemCollectEffect m_CollectEffect = null!;
    [Widget] private CUIItemCollectRegistrationEffect m_RegistrationEffect = null!;

    public void InitItemCollectData()
    {
        // ShowPanel is called directly below because the toggle may be on already, with no change
        // to report.
        m_CollectionToggle.On = true;
        ShowPanel();
    }

    protected override void OnCreate()
    {
        m_CollectionToggle.Changed.Add(_ => ShowPanel());
        m_RegistrationToggle.Changed.Add(on =>
        {
            // The signal goes off when the player leaves this tab, not on entering it, so it can
            // still be seen while the tab is open.
            if (!on)
            {
                UISignal.SetSignal(UISignal.ESignalType.Tap_ItemCollectEffect, false);
            }
            ShowPanel();
        });
    }

    protected override void OnDraw()
    {
        // The hidden panel is filled as well, so ShowPanel only has to switch between them.
        m_CollectEffect.SetItemData();
        m_RegistrationEffect.SetItemData();
    }

    private void ShowPanel()
    {
        m_CollectEffect.ACTIVE = m_CollectionToggle.On;
        m_RegistrationEffect.ACTIVE = m_RegistrationToggle.On;
    }
}

/// <summary>The sum of all effects, one line for each kind. Also used for creature cards.</summary>
internal sealed class CUIItemCollectEffect : CUIBase
{
    [Widget] private Label m_Text = null!;
    [Widget] private Label m_CollectEffectText = null!;
    [Widget] private Label m_EffectCaption = null!;
    [Widget] private UIBarLong m_EffectSlider = null!;
    [Widget] private Node m_txtEmpty = null!;

    private static CNetData Data => CNetData.s_Instance;

    public void SetItemData() =>
        Show("Text_ItemCollect_Bouns", Data.GetItemCollectEffectList(),
            "Text_ItemCollect_State", Data.m_ClearItemCollectCount, CGameTable.ItemCollection.m_TotalItemCollectionCnt);

    public void SetMonsterData() =>
        Show("Text_MonsterCollect_Monster", Data.GetMonsterCollect_EffectList(),
            "Text_MonsterCollect_SuccesList", Data.m_ListMonsterCollectData.Count, CGameTable.MonsterCollection.Count);

    /// <summary>
    /// The bar takes the total first: 12 complete collections of 40 give Init(40, 12).
    /// </summary>
    private void Show(string heading, List<uint> effects, string caption, int done, int all)
    {
        m_Text.Text = CLocalization.GetValue(heading);
        m_CollectEffectText.Text = CGameUtility.AddEffectOptionListtoString(effects, "\n", floatConvert: false);
        m_txtEmpty.ActiveSelf = effects.Count == 0;
        m_EffectCaption.Text = CLocalization.GetValue(caption);
        m_EffectSlider.Init(all, done);
    }
}

/// <summary>The steps, each of which adds an effect. Creature cards have steps for every grade.</summary>
internal sealed class CUIItemCollectRegistrationEffect : CUIBase
{
    /// <summary>The colour of steps that the player hasn't reached, which can still be read.</summary>
    private static readonly Color s_ahead = new(0.5f, 0.5f, 0.5f);

    /// <summary>
    /// The index is the GroupGrade of the table, 0 to 4, and also the place of the toggle in
    /// arrToggle. The three have to keep the same order, and a sixth grade needs a text here.
    /// </summary>
    private static readonly string[] s_grades =
    [
        "Text_MonsterCollect_NormalRegister_State",
        "Text_MonsterCollect_GoodRegister_State",
        "Text_MonsterCollect_RareRegister_State",
        "Text_MonsterCollect_EpicRegister_State",
        "Text_MonsterCollect_LegendRegister_State",
    ];

    [Widget] private Label m_Text = null!;
    [Widget] private CUIListView m_scrollViewGrid = null!;
    [Widget] private Label m_EffectCaption = null!;
    [Widget] private UIBarLong m_EffectSlider = null!;

    /// <summary>Empty for items.</summary>
    [Widget(Optional = true)] private List<UIToggle> arrToggle = [];

    public void SetItemData()
    {
        // Show needs the steps in rising order of their count. They aren't sorted here, so the
        // order of the keys in the table decides.
        IEnumerable<(int, uint)> steps = CGameTable.ItemRegister.GetKeyList()
            .Select(CGameTable.ItemRegister.GetValue)
            .Select(static row => (row.nRegisterCnt, row.EffectId));
        Show([.. steps], CNetData.s_Instance.m_RegisterItemCount, "Text_ItemCollect_TotalCnt");
    }

    /// <summary>
    /// The public overload gets the grade from the first toggle that is on. If none is, FindIndex
    /// gives -1, which becomes grade 0.
    /// </summary>
    private void SetMonsterData(int grade)
    {
        // Has to run first, as it updates the numbers per grade, one of which is read below.
        CNetData.s_Instance.UpdateMonsterRegisterEffectCountPerGrade();
        IEnumerable<(int, uint)> steps = CGameTable.MonsterRegister.GetKeyList()
            .Select(CGameTable.MonsterRegister.GetValue)
            .Where(row => row.GroupGrade == grade)
            .Select(static row => (row.nRegisterCnt, row.EffectId));
        Show([.. steps], CNetData.s_Instance.MonsterRegisterEffectGradeCount(grade), s_grades[grade]);
    }

    /// <summary>Shows the steps of the selected grade.</summary>
    public void SetMonsterData() => SetMonsterData(Math.Max(0, arrToggle.FindIndex(static grade => grade.On)));

    /// <summary>
    /// Only for creature cards: the list of toggles is empty for items, and index 0 would throw.
    /// </summary>
    public void ResetToggle() => arrToggle[0].On = true;

    /// <summary>
    /// With steps at 10, 20 and 30 and a count of 20, the first two lines are white and the third
    /// is grey, the next bonus is that of 30, and the bar stands at 20 of 30.
    /// </summary>
    private void Show((int Count, uint Effect)[] steps, int count, string caption)
    {
        m_scrollViewGrid.ReleaseAllObject();
        foreach ((int needed, uint effect) in steps)
        {
            Label line = m_scrollViewGrid.AddObject().GetBelow<Label>()!;
            line.Text = CLocalization.Format("Text_ItemCollect_RegistEffect", needed, GetEffectText(effect));
            line.Color = count >= needed ? Color.White : s_ahead;
        }
        // The first step above the count is the next one only because the steps rise. Once the
        // last is reached, the text is empty.
        m_Text.Text = steps
            .Where(step => step.Count > count)
            .Select(static step => CLocalization.Format("Text_ItemCollect_NextBouns", GetEffectText(step.Effect)))
            .FirstOrDefault("");
        m_EffectCaption.Text = CLocalization.GetValue(caption);
        // The last step is the full length of the bar; without steps, for example for a grade that
        // has none, it is 0.
        m_EffectSlider.Init(steps.Length > 0 ? steps[^1].Count : 0, count);
    }

    private static string GetEffectText(uint effect) => CGameUtility.EffectListtoString([effect], "");
}
