/*
 * Lets the player spread free stat points, keeping every change in _more until a request is sent.
 * The slots pass their steps through a callback to Try, which checks the limits, and OnDraw writes
 * texts, previews and buttons afresh from the player's data and _more. Arrays with one entry per
 * stat follow EUI_Stat, whereas the viewer slots follow the stats' importance for the class.
 * Confirm leaves _more alone: OnDraw drops the tried points once it sees that the invested ones
 * have changed. Open has to fill _options before the previews have anything to show.
 */
namespace Tiv;

/// <summary>Free points are tried out on the five stats, and only count once they are confirmed.</summary>
[Window(UI_UID.StatWindowPopup, "UI/StatWindowPopup", Layer.Popup)]
internal sealed class CUIStatsSetting : CUIPopup
{
    /// <summary>
    /// Caps the number of points at which Promise starts its search: with 25 free points it starts
    /// at 10.
    /// </summary>
    private const int Promised = 10;

    [Widget] private Label m_txtBattlePower = null!;
    [Widget] private Label m_txtAttack = null!;
    [Widget] private Label m_txtDefense = null!;
    [Widget] private Label m_txtPotential = null!;
    [Widget] private Label m_txtFreeAp = null!;
    [Widget] private UIButton m_btnReset = null!;
    [Widget] private UIButton m_btnRecommend = null!;
    [Widget] private UIButton m_btnConfirm = null!;
    [Widget] private CUIStatsSettingSlot[] m_listSlot = [];
    [Widget] private CUIStatViewerSlot[] m_viewerSlots = [];
    /// <summary>
    /// Tried points, indexed by EUI_Stat. FreeAp is derived from their sum, so changing an entry is
    /// enough to keep the count of free points right.
    /// </summary>
    private readonly int[] _more = new int[StatPreview.Stats];

    /// <summary>The values that depend on each stat.</summary>
    private List<EEffectOptionType>[] _options = [];

    /// <summary>The points of each stat when the player began to try out more. If these points change, the others are taken back.</summary>
    private int[] _invested = [];

    /// <summary>
    /// Set as soon as the request goes out, without waiting for an answer. Close reads it to tell
    /// spending from merely looking.
    /// </summary>
    private bool _confirmed;

    /// <summary>True if the character sheet has opened this window because of free points. Once the player has spent some, both close together.</summary>
    public bool CameWithSheet { private get; set; }

    /// <summary>Points that are neither spent nor being tried out.</summary>
    public int FreeAp => Player.m_cAP - TotalTempPoint;
    public int TotalTempPoint => _more.Sum();

    /// <summary>True if the player has spent points on any stat.</summary>
    public static bool HasInvested => Invested.Sum() > 0;

    private static CNetData.CPlayerGameData Player => CNetData.s_Instance.m_MyPlayer;
    private static EPlayerClass Class => (EPlayerClass)Player.m_bClass;

    private static CGameTable.SPlayerLevel Level =>
        CGameTable.PlayerLevel.TryGet(Player.m_bClass, Player.m_bLevel, out var row) ? row : default;

    /// <summary>
    /// The order must match EUI_Stat, because the entries are combined by index with _more, Most
    /// and the level's own stats.
    /// </summary>
    private static int[] Present => [Player.m_cStr, Player.m_cCon, Player.m_cDex, Player.m_cInt, Player.m_cWiz];
    private static int[] Most => [(int)Level.Max_STR, (int)Level.Max_CON, (int)Level.Max_DEX, (int)Level.Max_INT, (int)Level.Max_WIZ];

    /// <summary>
    /// What was added to the stats that the level itself gives: a strength of 25, of which the
    /// level gives 15, counts as 10. Most limits this number, not the whole stat.
    /// </summary>
    private static int[] Invested
    {
        get
        {
            CGameTable.SPlayerLevel level = Level;
            int[] own = [level.STR, level.CON, level.DEX, level.INT, level.WIZ];
            return [.. Present.Zip(own, static (now, first) => now - first)];
        }
    }

    public override void Open()
    {
        base.Open();
        _options = StatPreview.OptionsByStat(Class);
        EUI_Stat[] order = StatPreview.OrderOf(Class);
        // Read before the loop, since moving a slot can change the smallest index.
        int top = m_listSlot.Min(static choice => choice.Node.Index);
        // The order gives a stat for each place. For an archer it starts with DEX, so
        // m_listSlot[2] moves to the top and the first viewer slot gets the values of DEX.
        for (int slot = 0; slot < m_viewerSlots.Length; slot++)
        {
            m_listSlot[(int)order[slot]].Node.Index = top + slot; // beside the values that depend on the stat
            m_viewerSlots[slot].SetSlot(order[slot], _options[(int)order[slot]]);
        }
        Array.Clear(_more);
    }

    public override void Close()
    {
        base.Close();
        if (CameWithSheet && _confirmed)
        {
            CUIManager.s_Instance.CloseWindow(UI_UID.StatInfoPanel);
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        for (int stat = 0; stat < m_listSlot.Length; stat++)
        {
            // A copy for the lambda: the loop variable is shared by all rounds and would be past
            // the last stat by the time a button is pressed.
            int place = stat;
            m_listSlot[stat].Initialize((EUI_Stat)stat, step => Try(place, step));
        }
        m_btnReset.Clicked.Add(() =>
        {
            if (TotalTempPoint > 0)
            {
                Array.Clear(_more); // these points aren't spent yet, so taking them back is free
            }
            else
            {
                AskReset();
            }
        });
        m_btnRecommend.Clicked.Add(UpdateRecommendStats);
        m_btnConfirm.Clicked.Add(Confirm);
    }

    private static void AskReset() =>
        CMessageBox.Show(CLocalization.GetValue("msg_ap_reset_notice"), CMessageBox.EButtonType.OkCancel, static answer =>
        {
            if (answer != CMessageBox.EButtonResult.Ok)
            {
                return;
            }
            // Checked after the player has agreed, so that it reflects the items at that moment.
            if (CNetData.s_Instance.CheckLockApResetItem())
            {
                CMessageBox.Show(CLocalization.GetValue("ERR_IS_SAFELOCK_ITEM"));
            }
            else
            {
                CNetHandler.s_Instance.cs_player_ap_reset_req();
            }
        });

    private void Try(int stat, int step)
    {
        // A step up needs a free point and room below the limit. Any other step needs a tried
        // point, so points already spent can't be lowered here. A step of 0 changes nothing.
        if (step > 0 ? FreeAp > 0 && Invested[stat] + _more[stat] < Most[stat] : _more[stat] > 0)
        {
            _more[stat] += step;
        }
    }

    /// <summary>Tries out the points that are recommended for the class, as far as the free points go.</summary>
    private void UpdateRecommendStats()
    {
        CGameTable.SPlayerLevel level = Level;
        int[] wanted = [level.Encourage_STR, level.Encourage_CON, level.Encourage_DEX, level.Encourage_INT, level.Encourage_WIZ];
        int[] invested = Invested;
        int[] most = Most;
        // Earlier tries must go first, so that FreeAp covers all unspent points again.
        Array.Clear(_more);
        for (int stat = 0; stat < _more.Length; stat++)
        {
            // FreeAp shrinks with each entry, so earlier stats are served first. With 22 points,
            // STR wanting 30 and having 10 takes 20, and CON wanting 20 and having 15 gets the
            // remaining 2 instead of 5. A stat already above its recommendation gets 0.
            _more[stat] = Math.Clamp(Math.Min(wanted[stat], most[stat]) - invested[stat], 0, FreeAp);
        }
    }

    private void Confirm()
    {
        _confirmed = true;
        // The request carries the whole new stats, including what the level gives, not the
        // increases.
        short[] wanted = [.. Present.Zip(_more, static (now, more) => (short)(now + more))];
        CNetHandler.s_Instance.cs_player_ap_use_req(wanted[0], wanted[1], wanted[2], wanted[3], wanted[4]);
    }

    /// <summary>Says what the free points would raise in this stat or, if that is nothing, how many more would raise something.</summary>
    private string Promise(int stat, int[] points, int most)
    {
        int room = most - points[stat];
        int[] more = new int[StatPreview.Stats];
        // Without free points the search starts at 1. With 3 free points and a room of 20 it tries
        // 3, 4, 5 and so on until a gain is large enough to be shown. A full stat has no room, so
        // the loop is skipped.
        for (int count = Math.Min(Math.Clamp(FreeAp, 1, Promised), room); count > 0 && count <= room; count++)
        {
            more[stat] = count;
            string gains = string.Join(", ", (_options.ElementAtOrDefault(stat) ?? [])
                .Select(option => CUIStatViewerSlotElement.Gain(option, StatPreview.Gain(Class, option, points, more)))
                .Where(static gain => gain.Length > 0));
            if (gains.Length > 0)
            {
                return CLocalization.Format("text_ci_next", gains, count);
            }
        }
        return "";
    }

    protected override void OnDraw()
    {
        int[] invested = Invested;
        // Compared by content, as Invested builds a new array on each call. The first draw always
        // differs from the empty _invested and takes the snapshot. FreeAp falls below zero if the
        // player's points shrink while some are being tried out.
        if (FreeAp < 0 || !invested.AsSpan().SequenceEqual(_invested))
        {
            _invested = invested;
            Array.Clear(_more);
        }
        int attack = CUIStatInfoPanel.GetTotalAttack(null);
        int defence = CUIStatInfoPanel.GetTotalDefense(null);
        int potential = CUIStatInfoPanel.GetTotalPotential(null);
        m_txtBattlePower.Text = StringHelper.GroupSeparator(attack + defence + potential);
        m_txtAttack.Text = StringHelper.GroupSeparator(attack);
        m_txtDefense.Text = StringHelper.GroupSeparator(defence);
        m_txtPotential.Text = StringHelper.GroupSeparator(potential);
        m_txtFreeAp.Text = StringHelper.GroupSeparator(FreeAp);
        int[] most = Most;
        for (int stat = 0; stat < m_listSlot.Length; stat++)
        {
            m_listSlot[stat].Show(invested[stat] + _more[stat], most[stat], _more[stat], FreeAp > 0);
            // The promise starts from the spent and tried points together, so it tells what comes
            // on top of the current try.
            m_listSlot[stat].Promise(Promise(stat, [.. invested.Zip(_more, static (points, more) => points + more)], most[stat]));
        }
        Array.ForEach(m_viewerSlots, slot => slot.SetStatChangeInfo(Class, invested, _more));
        // Looks at all unspent points rather than FreeAp, as the recommendation replaces the
        // current try and works even when every point is in use.
        CGameUtility.SetButtonActive(m_btnRecommend, Needs.That(Player.m_cAP > 0, "ERR_NO_FREE_AP"));
        CGameUtility.SetButtonActive(m_btnConfirm, Needs.That(TotalTempPoint > 0, Player.m_cAP > 0 ? "Need_Points" : "ERR_NO_FREE_AP"));
        // Taking back tried points needs no item. Otherwise the first need that isn't met is
        // passed on.
        CGameUtility.SetButtonActive(m_btnReset, TotalTempPoint > 0 ? null
            : Needs.That(invested.Sum() > 0, "ERR_CANNOT_RESET_FREE_AP")
            ?? Needs.That(CNetData.s_Instance.CheckApResetItem(), "msg_not_enough_item"));
    }
}

/// <summary>A stat that points can be spent on.</summary>
internal sealed class CUIStatsSettingSlot : CUIBase
{
    [Widget] private Label m_txtStat = null!;
    [Widget] private Label m_txtCurrStat = null!;
    [Widget] private Label m_txtModifyStat = null!;
    [Widget] private Label _promise = null!;
    [Widget] private UIButton m_btnLeft = null!;
    [Widget] private UIButton m_btnRight = null!;
    /// <summary>
    /// Null until Initialize, which must therefore run before the first frame.
    /// </summary>
    private HeldSteps _held = null!;
    private Action<int> _tried = static _ => { };

    public void Initialize(EUI_Stat stat, Action<int> tried)
    {
        m_txtStat.Text = CLocalization.GetValue($"EOT_{stat}");
        (_tried, _held) = (tried, new HeldSteps(m_btnLeft, m_btnRight, every: 0.1f));
        // A click that ends a hold reports 0, since OnFrame has already passed on the held steps
        // and another would be one too many.
        m_btnLeft.Clicked.Add(() => tried(_held.HasStepped ? 0 : -1));
        m_btnRight.Clicked.Add(() => tried(_held.HasStepped ? 0 : 1));
    }

    protected override void OnFrame()
    {
        if (_held.Next() is not 0 and var step)
        {
            _tried(step);
        }
    }

    public void Promise(string gain) => _promise.Text = gain;

    public void Show(int points, int most, int more, bool free)
    {
        m_txtCurrStat.Text = $"{points}/{most}";
        m_txtModifyStat.Text = more > 0 ? $"+{more}" : "";
        CGameUtility.SetButtonActive(m_btnLeft, Needs.Less(more > 0));
        // A lack of free points is reported before a full stat if both apply.
        CGameUtility.SetButtonActive(m_btnRight, Needs.That(free, "ERR_NO_FREE_AP") ?? Needs.More(points < most));
    }
}
