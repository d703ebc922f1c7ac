/*
 * Turns an even number of equal runes into better ones by request to the server. Put stores the
 * chosen rune and amount, the buttons change the amount through RuneAmounts, and OnDraw derives
 * the texts and button states from these fields. Begin starts the routine Compose, which sends a
 * request, waits, and reads the answer that OnComposed has left in _answer. IsRunning locks the
 * page meanwhile: the selection must not change, because Compose reads it again after each wait.
 * EndRun releases the lock, both when Compose ends and when the page closes early.
 */
using System.Collections;

namespace Tiv;

/// <summary>Combines pairs of a rune: each pair may become the next better rune. In automatic mode this goes on until runes or gold run out.</summary>
internal sealed class CUIRuneEnchantView : CUIGroupView
{
    /// <summary>
    /// Seconds that the result of a single attempt is shown before the routine goes on.
    /// </summary>
    private const float fSampleNormalEnchant = 1.3f;
    /// <summary>
    /// Seconds between an answer and the next attempt in automatic mode.
    /// </summary>
    private const float fSampleAutoEnchant = 0.5f;
    /// <summary>
    /// Seconds that the page stays locked after the last attempt, before the selection may be
    /// cleared.
    /// </summary>
    private const float Closing = 1;
    /// <summary>
    /// EnchantProbability is counted in thousandths: 250 / 1000 gives a chance of 0.25.
    /// </summary>
    private const float Certain = 1000;

    [Widget] private Node slotParent = null!;
    [Widget] private Node resultParent = null!;
    [Widget] private Label amountText = null!;

    /// <summary>The effect of the better rune.</summary>
    [Widget] private Label _outcome = null!;
    [Widget] private Label costText = null!;
    [Widget] private Label _successes = null!;
    [Widget] private Label _chance = null!;
    [Widget] private Button addAllButton = null!;
    [Widget] private Button resetButton = null!;
    [Widget] private Button addButton = null!;
    [Widget] private Button removeButton = null!;
    [Widget] private Button addBundleButton = null!;
    [Widget] private Button removeBundleButton = null!;
    [Widget] private Button reinforceButton = null!;
    [Widget] private Button cancelButton = null!;
    [Widget] private Toggle autoRuneEnchant = null!;
    [Widget] private Effect psSuccessEnchant = null!;
    private CUISlotBase itemSlot = null!;
    private CUISlotBase resultSlot = null!;
    /// <summary>
    /// 0 means that no rune is selected; table lookups for the rune are skipped then.
    /// </summary>
    private uint _rune;
    /// <summary>
    /// Counts single runes, not pairs: 0 without a selection, otherwise at least 2.
    /// </summary>
    private int currentRuneAmount;
    private int m_successCount;
    private int _failures;
    private bool _stopped;
    /// <summary>
    /// Null from the moment a request is prepared until its answer arrives.
    /// </summary>
    private (Protocol.ErrorCode Result, List<uint> Runes)? _answer;
    private Routine? _run;

    public bool IsRunning { get; private set; }

    private static CNetHandler Net => CNetHandler.s_Instance;
    private static long Gold => CNetData.s_Instance.m_PropertyData.Gold;
    /// <summary>
    /// 0 if the bag has no entry for the rune.
    /// </summary>
    private int Held => CNetData.s_Instance.RuneInventory.GetValueOrDefault(_rune)?.amount ?? 0;
    private CGameTable.SRuneEnchantData Step => CGameTable.RuneEnchantTableData.GetValue(_rune);
    /// <summary>
    /// The price is per rune, so 10 runes at 500 cost 5000. The cast comes before the
    /// multiplication, which is therefore done in 64 bits.
    /// </summary>
    private long Cost => (long)currentRuneAmount * Step.CostGold;

    /// <summary>Selects a rune. Returns false if it can't be improved, or if the player has only one.</summary>
    public bool SetRune(uint rune)
    {
        if (Refusal(rune) is { } reason)
        {
            CMessageBox.Show(CLocalization.GetValue(reason));
            // A refused rune also drops the one that was selected before, unless a run is going
            // on.
            ClearRunes();
            return false;
        }
        Put(rune);
        return true;
    }

    /// <summary>Key of the text that says why a rune can't be improved; null if it can.</summary>
    public static string? Refusal(uint rune) =>
        CGameTable.RuneTableData.GetValue(rune).RuneGrade >= CGameTable.GameConfig.Rune_MaxEnchant
        || CGameTable.RuneEnchantTableData.GetValue(rune).EnchantedRuneIndex == 0
            ? "Err_MaxEnchantSelect"
            : CNetData.s_Instance.RuneInventory.GetValueOrDefault(rune) is not { amount: > 1 } ? "Msg_RuneEnchant_Lack" : null;

    /// <summary>Adds two more runes if the player has them.</summary>
    public void AddRune()
    {
        // Without this check, Add would fall back to 2 when fewer than two runes are left: with 7
        // held and 6 chosen, the amount stays 6. At 80 chosen of 100 held, Add does begin again at
        // 2.
        if (Held - currentRuneAmount >= 2)
        {
            currentRuneAmount = RuneAmounts.Add(currentRuneAmount, Held);
        }
    }

    public override void Open()
    {
        base.Open();
        Put(0);
    }

    public override void Close()
    {
        // The routine must not go on and send further requests once the page is closed.
        StopRoutine(_run);
        if (IsRunning && _successes.Text.Length > 0)
        {
            CNotice.Show(_successes.Text); // the page closes before the player could read the results
        }
        // A stopped routine never reaches its own EndRun, so the lock is released here, after
        // IsRunning was read above.
        EndRun();
        base.Close();
    }

    /// <summary>Called when the selected rune is tapped, which unselects it.</summary>
    public override void OnEventBaseSlotClick(CUISlotBase _slot, bool _blLong, CUISlotBase.EventType _type) => ClearRunes();

    protected override void UIInitial()
    {
        base.UIInitial();
        // This page receives the taps on the selected rune; the slot for the result gets no
        // receiver.
        itemSlot = MakeSlot(slotParent, this);
        resultSlot = MakeSlot(resultParent, null);
        // The functions run at the time of the click, so they see the current rune, amount and
        // gold.
        Bind(addAllButton, () => RuneAmounts.All(Held, Gold, Step.CostGold));
        Bind(addButton, () => RuneAmounts.Add(currentRuneAmount, Held));
        Bind(removeButton, () => RuneAmounts.Remove(currentRuneAmount, Held));
        Bind(addBundleButton, () => RuneAmounts.AddBundle(currentRuneAmount, Held));
        Bind(removeBundleButton, () => RuneAmounts.RemoveBundle(currentRuneAmount));
        resetButton.Clicked.Add(ClearRunes);
        reinforceButton.Clicked.Add(Begin);
        // Only sets a flag that Compose reads after an attempt; a request that was already sent is
        // still waited for and shown.
        cancelButton.Clicked.Add(() => _stopped = true);
        this.Hear(Net.RunesComposed, OnComposed);
        EndRun();
    }

    private static CUISlotBase MakeSlot(Node parent, CUIWindow? receiver)
    {
        CUISlotBase slot = CUIUtile.GetSlotPool<CUISlotBase>(parent, "UI/BaseSlot")!;
        slot.Initialize().ShowTooltip = false;
        slot.SetSlotEvent(receiver, CUISlotBase.EventType.EvT_None);
        return slot;
    }

    private void Bind(Button button, Func<int> amount) => button.Clicked.Add(() =>
    {
        // Without a rune there is no price or stock to calculate an amount from.
        if (_rune != 0)
        {
            currentRuneAmount = amount();
        }
    });

    private void Put(uint rune)
    {
        (_rune, currentRuneAmount) = (rune, rune == 0 ? 0 : 2);
        // Automatic mode has to be chosen anew for each selection.
        autoRuneEnchant.SetQuietly(false);
        if (rune != 0)
        {
            ForgetTries(); // until then, the player can read what the last runes have become
        }
    }

    private void ClearRunes()
    {
        // Compose still needs _rune for its checks, the request and the count of results, so a run
        // keeps its selection.
        if (!IsRunning)
        {
            Put(0);
            CUIManager.s_Instance.GetWindow<CUIRuneWindow>()?.ClearSelectedSlot();
        }
    }

    private void ForgetTries()
    {
        m_successCount = _failures = 0;
        _successes.Text = "";
    }

    /// <summary>Counts and shows the results of an attempt. Returns true if any rune was improved.</summary>
    private bool ShowTries(List<uint> made)
    {
        // What isn't the next better rune counts as a failure: 5 runes made, 2 of them better, add
        // 2 and 3 to the totals.
        int better = made.Count(rune => rune == Step.EnchantedRuneIndex);
        m_successCount += better;
        _failures += made.Count - better;
        _successes.Text = CLocalization.Format("Text_RuneMade", m_successCount, _failures);
        return better > 0;
    }

    protected override void OnDraw()
    {
        // During a run the amount stays as it was, and Compose itself stops when too few runes are
        // left. Otherwise, with 10 chosen and 7 held, it falls to 6. With fewer than 2 held it
        // isn't lowered, and the start button is blocked below.
        if (!IsRunning && Held >= 2)
        {
            currentRuneAmount = Math.Min(currentRuneAmount, RuneAmounts.Pairs(Held)); // the player may have fewer runes than before
        }
        itemSlot.ClearItem();
        resultSlot.ClearItem();
        if (_rune != 0)
        {
            CUIRuneWindowRuneSlot.ShowRune(itemSlot, _rune);
            CUIRuneWindowRuneSlot.ShowRune(resultSlot, Step.EnchantedRuneIndex);
        }
        _outcome.Text = _rune == 0 ? "" : CUIRuneWindowRuneSlot.EffectOf(Step.EnchantedRuneIndex);
        // The first reason found wins; null means that the amount may be changed by hand.
        string? free = Needs.That(_rune != 0, "Need_Rune") ?? Needs.Ready(!IsRunning) ?? Needs.That(!autoRuneEnchant.On, "Need_NoAuto");
        // The limit is the smaller of 80 and the even part of the stock: with 25 held, nothing can
        // be added from 24 on.
        string? more = free ?? Needs.More(currentRuneAmount < Math.Min(RuneAmounts.MAX_ENCHANT_AMOUNT, RuneAmounts.Pairs(Held)));
        amountText.Text = $"×{currentRuneAmount}";
        bool affordable = CGameUtility.ShowPrice(costText, _rune == 0 ? 0 : Cost, Gold);
        CGameUtility.ShowChance(_chance, _rune == 0 ? 1 : Step.EnchantProbability / Certain);
        CGameUtility.SetButtonActive(addAllButton, more);
        CGameUtility.SetButtonActive(addBundleButton, more);
        CGameUtility.SetButtonActive(removeBundleButton, free ?? Needs.Less(currentRuneAmount > 2));
        // These need no limit: Add begins again at 2 after the maximum, and Remove jumps from 2 to
        // the maximum.
        foreach (Button button in (ReadOnlySpan<Button>)[resetButton, addButton, removeButton])
        {
            CGameUtility.SetButtonActive(button, free);
        }
        // Has to be checked although the amount was lowered above, because that step is left out
        // when fewer than 2 runes are held.
        bool enough = currentRuneAmount >= 2 && currentRuneAmount <= Held;
        CGameUtility.SetButtonActive(reinforceButton,
            Needs.That(_rune != 0, "Need_Rune")
            ?? Needs.Ready(!IsRunning)
            ?? Needs.That(enough, "Msg_Rune_Error_2")
            ?? Needs.Gold(affordable));
        autoRuneEnchant.WhyOff = Needs.Ready(!IsRunning);
        // Only an automatic run swaps the start button for the cancel button; a single attempt
        // can't be cancelled.
        bool automatic = IsRunning && autoRuneEnchant.On;
        (reinforceButton.Node.ActiveSelf, cancelButton.Node.ActiveSelf) = (!automatic, automatic);
    }

    private void Begin()
    {
        if (_rune != 0 && !IsRunning)
        {
            (IsRunning, _stopped) = (true, false);
            ForgetTries();
            // The mode is handed over once and holds for the whole run.
            _run = StartRoutine(Compose(autoRuneEnchant.On));
        }
    }

    private IEnumerator Compose(bool automatic)
    {
        string? why = null;
        OpenRequest? first = null;
        do
        {
            // Checked before each attempt, since the one before may have used up runes or gold. If
            // both are lacking, the runes are reported.
            why = Held < currentRuneAmount ? "Msg_Rune_Error_2" : Gold < Cost ? "Msg_Rune_Error_1" : null;
            if (why != null)
            {
                break;
            }
            // Must be emptied before the request is sent, or the answer to the previous attempt
            // would be taken for the new one.
            _answer = null;
            OpenRequest? request = Net.WatchNext(ref first, () => Net.cs_rune_compose_req(_rune, (uint)currentRuneAmount));
            // If there is no request, the wait ends at once, and the missing answer ends the loop.
            yield return Wait.Until(() => request is not { IsUnderWay: true });
            if (_answer is not { Result: 0, Runes: { } made })
            {
                break; // the request was refused or not answered
            }
            psSuccessEnchant.Node.ActiveSelf = ShowTries(made);
            yield return Wait.Seconds(automatic ? fSampleAutoEnchant : fSampleNormalEnchant);
            // Switched off between attempts, so that the next success can start the effect again.
            psSuccessEnchant.Node.ActiveSelf = false;
        }
        while (automatic && !_stopped);
        // Set only if runes or gold were lacking; a refused or missing answer leaves it null.
        if (why != null)
        {
            CNotice.Refuse(CLocalization.GetValue(why));
        }
        else if (automatic && _answer is { Result: 0 })
        {
            // Reached when the player has stopped an automatic run after an answered attempt.
            CNotice.Log(CLocalization.GetValue("Msg_Rune_End_1"));
        }
        yield return Wait.Seconds(Closing);
        // Must come before ClearRunes, which does nothing while IsRunning is set.
        EndRun();
        // After a single attempt that was answered, even with a refusal, the rune stays selected
        // for another try if at least 2 are left.
        if (automatic || Held < 2 || (why == null && _answer == null)) // without an answer, the runes may have been used up
        {
            ClearRunes();
        }
    }

    private void EndRun()
    {
        IsRunning = false;
        // The button states depend on IsRunning, so they have to be drawn again.
        Redraw.Ask();
        psSuccessEnchant.Node.ActiveSelf = false;
    }

    /// <summary>
    /// Only stores the answer; Compose evaluates it once its wait is over.
    /// </summary>
    private void OnComposed((Protocol.ErrorCode Result, List<uint> Runes) answer) => _answer = answer;
}
