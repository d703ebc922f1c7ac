/*
 * Shows the cost of the current card selection and lets the player fill, empty or register it. The
 * selection belongs to the enclosing CUIMonsterCollectView; Show only displays the one it is
 * given, while the buttons work on View.Selection or call View.RegisterAll. Toggles choose grades
 * for the automatic selection, which needs at least one card grade and one effect grade switched
 * on.
 */
namespace Tiv;

/// <summary>Registers many cards at once, which are selected by hand or by their properties.</summary>
internal sealed class CUIMonsterCollectViewRegisterAll : CUIBase
{
    /// <summary>
    /// Effect grade of a card without an entry in the book. Subtracting it turns grades into toggle
    /// positions: -1 becomes 0, 0 becomes 1.
    /// </summary>
    private const int NotInBook = -1;

    [Widget] private CardPlaces m_UIItemView = null!;
    [Widget] private Label m_txtGold = null!;
    [Widget] private Label m_txtProtectItem = null!;

    /// <summary>The grades of creatures.</summary>
    [Widget] private List<UIToggle> m_cardGradeView = [];

    /// <summary>First the cards that aren't registered, then the grades of effects that may be drawn anew.</summary>
    [Widget] private List<UIToggle> m_eftGradeView = [];
    [Widget] private UIButton m_BtnRegistAllByCondition = null!;
    [Widget] private UIButton m_BtnClearAllSlot = null!;
    [Widget] private UIButton m_BtnRegist = null!;
    [Widget] private UIButton m_BtnRegistProtected = null!;

    private CUIMonsterCollectView View => Node.GetAbove<CUIMonsterCollectView>()!;

    public void Show(CardSelection selection)
    {
        m_UIItemView.Show(selection);
        Show(m_txtGold, selection.Gold, CNetData.s_Instance.m_PropertyData.Gold);
        Show(m_txtProtectItem, selection.Pins, CNetData.s_Instance.GetItemCountFromSubType(EItemSubType.ICT_MONSTERCOLLECT_PROTECT_TOKEN));
        CGameUtility.SetButtonActive(m_BtnRegist, Needs.Choice(selection.Count > 0));
        // The first unmet need wins, so an empty selection is reported before the lack of effects
        // to keep.
        CGameUtility.SetButtonActive(m_BtnRegistProtected,
            Needs.Choice(selection.Count > 0)
            ?? Needs.That(selection.Pins > 0, "Need_EffectToKeep"));
    }

    protected override void OnCreate()
    {
        foreach (UIToggle toggle in m_cardGradeView.Concat(m_eftGradeView))
        {
            toggle.SetQuietly(true);
            toggle.Changed.Add(_ => CalcCategory());
        }
        m_BtnRegistAllByCondition.Clicked.Add(AutoRegistByCondition);
        m_BtnClearAllSlot.Clicked.Add(Clear);
        m_BtnRegist.Clicked.Add(() => View.RegisterAll(keeps: false));
        m_BtnRegistProtected.Clicked.Add(() => View.RegisterAll(keeps: true));
    }

    private static void Show(Label text, long cost, long own)
    {
        text.Text = StringHelper.GroupSeparator(cost);
        // Owning exactly the cost is enough: 500 of 500 stays white, 499 turns bad.
        text.Color = own >= cost ? Color.White : Theme.Current.Color("bad");
    }

    private void CalcCategory()
    {
        bool isChosen = m_cardGradeView.Exists(static toggle => toggle.On) && m_eftGradeView.Exists(static toggle => toggle.On);
        CGameUtility.SetButtonActive(m_BtnRegistAllByCondition, Needs.Choice(isChosen));
    }

    private void AutoRegistByCondition()
    {
        // Replaces the earlier selection, including cards picked by hand. A grade without a toggle
        // yields null and counts as switched off.
        View.Selection.AutoRegistByCondition(
            grade => m_cardGradeView.ElementAtOrDefault(grade)?.On == true,
            effect => m_eftGradeView.ElementAtOrDefault(effect - NotInBook)?.On == true);
        View.TellIfNoneFits();
    }

    private void Clear()
    {
        if (View.Selection.Count == 0)
        {
            CNotice.Refuse(CLocalization.GetValue("Mon_Register_Reset_Error"));
        }
        View.Selection.Clear();
    }
}
