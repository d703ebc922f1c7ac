/*
 * Fills three pages that toggles switch between: a selectable list of one force's options, the
 * combined effects of the current options, and the bonus lines for the total level. The window
 * calls Begin to set the force, and OnDraw then rebuilds the list from the force data. The
 * selected slot is kept between draws, and both the highlighted row and the change button follow
 * it.
 */
namespace Tiv;

/// <summary>Three lists: the options of a force, the sum of all options, and the effects for the levels of all forces together.</summary>
internal sealed class ForceEffectLists : CUIBase
{
    private const string TITLE_COLOR = "FFFABEFF", CONTENT_ACTIVED = "FFFFFFFF", CONTENT_DEACTIVED = "808080FF";

    [Widget] private Toggle[] effectTabs = [];
    [Widget] private Node[] _pages = [];
    [Widget] private CUIListView forceScrollView = null!;
    [Widget] private Label totalText = null!;
    [Widget] private Label levelBonusText = null!;
    [Widget] private Button changeOptionButton = null!;
    [Widget] private Node _chooseFirst = null!;
    [Widget] private CUIForceChangeOptionPopup changeOptionPopup = null!;
    private EForceType _kind;
    /// <summary>
    /// Slots are numbered like levels, from 1; 0 means that nothing is selected.
    /// </summary>
    private int selectedForceOptionSlot;

    private static CNetData.ForceContainer Forces => CNetData.s_Instance.Forces;

    /// <summary>
    /// The assignment yields false, so the result is true just when the popup was open, and the
    /// popup is closed in the same step.
    /// </summary>
    public bool ClosePopup() => changeOptionPopup.ACTIVE && !(changeOptionPopup.ACTIVE = false);

    /// <summary>Shows another force, with no option selected.</summary>
    public void Begin(EForceType kind)
    {
        (_kind, selectedForceOptionSlot) = (kind, 0);
        // The popup was opened for an option of the previous selection, so it can't stay.
        ClosePopup();
    }

    protected override void OnDraw()
    {
        ShowOptions();
        IEnumerable<uint> effects = Forces.CurrentEffects.Values
            .SelectMany(static options => options)
            .Select(static option => (uint)option.EffectIndex);
        totalText.Text = string.Join('\n', CGameUtility.GetEffectDescriptionsFromEffectIds([.. effects], false));
        levelBonusText.Text = BonusText(Forces.GetTotalForceLevel());
    }

    internal static string BonusText(int levels)
    {
        IEnumerable<string> lines = CGameTable.ForceBonusTable.DicContainer.Values.Select(row =>
        {
            IEnumerable<uint> ids = row.EffectIDs.Where(static effect => effect != 0).Select(static effect => (uint)effect);
            IEnumerable<string> effects = CGameUtility.EffectRows(ids).Select(static effect => effect.GetEffectDisc());
            // A row counts once the total reaches its LevelCount: with 12 levels, a row for 10
            // gets the active colour and a row for 20 the inactive one.
            string color = levels >= row.LevelCount ? CONTENT_ACTIVED : CONTENT_DEACTIVED;
            string title = CLocalization.Format("Force_Overall_Lv", row.LevelCount);
            string line = CLocalization.Format("Text_Pair", title, string.Join(", ", effects));
            return $"<color=#{color}>{line}</color>";
        });
        return string.Join('\n', lines.Prepend($"<color=#{TITLE_COLOR}>{CLocalization.GetValue("Force_Overall_Lv_Bonus")}</color>"));
    }

    protected override void OnCreate()
    {
        for (int tab = 0; tab < effectTabs.Length; tab++)
        {
            // A local inside the loop gives each handler its own page. The loop variable is shared
            // by the handlers and would already equal effectTabs.Length when one of them runs.
            Node page = _pages[tab];
            page.ActiveSelf = tab == 0;
            effectTabs[tab].Changed.Add(on => page.ActiveSelf = on);
        }
        changeOptionPopup.ACTIVE = false;
        changeOptionButton.Clicked.Add(() => changeOptionPopup.Open(Forces.GetForceOption(_kind, selectedForceOptionSlot)!));
    }

    private void ShowOptions()
    {
        // The pattern also matches null, so a slot without an option is dropped like a locked one.
        if (Forces.GetForceOption(_kind, selectedForceOptionSlot) is not { IsLock: false })
        {
            selectedForceOptionSlot = 0; // the option has been locked meanwhile
        }
        forceScrollView.ReleaseAllObject();
        for (int level = 1; level <= CGameTable.ForceLevelTable.GetMaxLevel((int)_kind); level++)
        {
            ForceEffectScrollItem row = forceScrollView.AddObject<ForceEffectScrollItem>();
            // Removing first keeps a single subscription even if the list hands out a row that was
            // used before. With two, one click on slot 3 would select it and at once deselect it.
            row.Touched.Remove(OnTouched);
            row.Touched.Add(OnTouched);
            row.Show(level, Forces.GetForceOption(_kind, level), level == selectedForceOptionSlot);
        }
        bool chosen = selectedForceOptionSlot != 0;
        CGameUtility.SetButtonActive(changeOptionButton, Needs.Choice(chosen));
        _chooseFirst.ActiveSelf = !chosen && Forces.GetForceOption(_kind, 1) != null;
    }

    /// <summary>Selects an option, or deselects it if it was selected. Locked options can't be selected.</summary>
    private void OnTouched(ForceEffectScrollItem row)
    {
        if (row.Option is { IsLock: false } option)
        {
            selectedForceOptionSlot = option.Slot == selectedForceOptionSlot ? 0 : option.Slot;
        }
        else if (row.Option != null)
        {
            CNotice.Refuse(CLocalization.GetValue("ERR_LOCK_FORCE_OPTION"));
        }
    }
}
