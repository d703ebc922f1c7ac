/*
 * Adds levels, price, chance and the automatic mode to the bench page. The base class plays the
 * light and calls Ask, which sends the request through Send; ResEnchant takes the answer. It then
 * either returns to NONE or enters AUTO_NOTIFYING and starts GoOn, which calls Ask again after a
 * pause. The toggle tgCheck holds the player's choice and also keeps the run alive: once it is
 * cleared, the next answer ends the run.
 */
using System.Collections;

namespace Tiv;

/// <summary>Enchants a stone with scrolls, one level at a time, which can fail. In automatic mode it goes on until something runs out.</summary>
internal sealed class CUISoulStoneViewEnchant : CUISoulStoneBench
{
    private const float NoticeTime = 1.5f;
    private const float AutomaticPause = 0.4f;
    private const string Finished = "Text_SoulStone_AutoEnchant_End_MAX";

    [Widget] private Button btnAutoCancel = null!;
    [Widget] private Node _automatic = null!;
    [Widget] private Node _unharmed = null!;
    [Widget] private Toggle tgCheck = null!;
    [Widget] private Label txtAutoEnchant = null!;
    [Widget] private Label txtDescMaxEnchantLevel = null!;
    [Widget] private Label txtNowEnchantLevel = null!;
    [Widget] private Label txtNextEnchantLevel = null!;
    [Widget] private Label txtOptionName = null!;
    [Widget] private Label txtNowOptionValue = null!;
    [Widget] private Label txtNextOptionValue = null!;
    [Widget] private Node _extra = null!;
    [Widget] private AbilityList _drawn = null!;

    /// <summary>
    /// The stone is tested first, because without one Missing would ask for a scroll or report that
    /// the stone is finished.
    /// </summary>
    protected override string? WhyNot =>
        Needs.Choice(_target.Item != null) ?? (Missing is { } missing ? CLocalization.GetValue(missing) : null);
    protected override bool CanSkip => !tgCheck.On;
    /// <summary>
    /// Failed_Prob is measured against CSoulStoneHelper.Certain. Without a next step the chance is
    /// 1 - 0 = 1, which also hides _unharmed in OnDraw.
    /// </summary>
    protected override float Chance(CNetData.CItemData stone) => 1 - ((Step(stone)?.Failed_Prob ?? 0) / CSoulStoneHelper.Certain);
    protected override long Price => _target.Item is { } stone ? Step(stone)?.Enchant_Gold ?? 0 : 0;

    public override bool VisibleCheck(CNetData.CItemData item) =>
        IsScroll(item, EItemSubType.ICT_ENCHANTSCROLL_SOULSTONE) || PassesFilters(item);

    public override void Open()
    {
        tgCheck.SetQuietly(false);
        base.Open();
    }

    protected override void OnDraw()
    {
        base.OnDraw();
        if (_target.Item == null)
        {
            tgCheck.SetQuietly(false);
        }
        // The pause between two attempts counts as running too, so the cancel button stays in
        // place of the start button for the whole run.
        bool runs = tgCheck.On && State != EState.NONE;
        (btnAutoCancel.Node.ActiveSelf, _start.Node.ActiveSelf) = (runs, !runs);
        _automatic.ActiveSelf = _target.Item != null;
        // Locked during an attempt, so a single attempt can't be turned into a run halfway.
        tgCheck.Interactable = State == EState.NONE;
        _unharmed.ActiveSelf = _target.Item is { } stone && Chance(stone) < 1;
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        btnAutoCancel.Clicked.Add(StopByHand);
        this.Hear(Net.Enchanted, ResEnchant);
    }

    protected override void Send(ulong stone, ulong material) => Net.cs_item_enchant_req(stone, material);

    protected override void Show(CNetData.CItemData stone, CGameTable.SItemDataSoulStone row)
    {
        txtDescMaxEnchantLevel.Text = CLocalization.Format("Text_SoulStone_Enchant_Max_Desc", row.m_MaxEnchantCount);
        txtAutoEnchant.Text = CLocalization.Format("Text_SoulStone_AutoEnchant_Value", row.m_MaxEnchantCount);
        txtNowEnchantLevel.Text = $"+{stone.m_cPower}";
        bool full = CSoulStoneHelper.IsMaxEnchanted(stone);
        txtNextEnchantLevel.Text = full ? CLocalization.GetValue("Text_Max") : $"+{stone.m_cPower + 1}";
        (txtOptionName.Text, txtNowOptionValue.Text, txtNextOptionValue.Text) =
            StoneGrowth.Texts(stone, full ? null : CSoulStoneHelper.GetNormalOptionEffectIds(stone.m_item_index, stone.m_cPower + 1));
        _extra.ActiveSelf = Array.Exists(stone.m_nEffectIDX, static effect => effect != 0);
        _drawn.Show(stone.m_nEffectIDX);
    }

    /// <summary>
    /// The table row for the next level: a stone at +3 looks up level 4. Null for a stone at its
    /// highest level, which Missing reports as Finished and Price as 0.
    /// </summary>
    private static CGameTable.SItemEnchantSoulStone? Step(CNetData.CItemData stone) =>
        CSoulStoneHelper.Row(stone) is { } row && !CSoulStoneHelper.IsMaxEnchanted(stone)
            ? CGameTable.ItemEnchantSoulStone.GetValue(row.m_SoulStoneEnchantGroupID, stone.m_cPower + 1)
            : null;

    /// <summary>Key of the text that says what is missing; null if nothing is.</summary>
    private string? Missing => _material.Item == null ? "Text_SoulStone_AutoEnchant_End_Scroll"
        : Gold < Price ? "Text_SoulStone_AutoEnchant_End_Gold"
        : _target.Item is not { } stone || Step(stone) == null ? Finished
        : null;

    /// <summary>
    /// Ignores answers about other item types and answers that come while none is awaited. Result
    /// and Success are separate: a Result other than 0 ends the run, while Result 0 without Success
    /// is a failed attempt, after which the run goes on.
    /// </summary>
    private void ResEnchant(CNetHandler.Enchantment answer)
    {
        if (answer.Type != EItemType.IT_SOUL_STONE || State != EState.ACK_WAIT)
        {
            return;
        }
        bool goesOn = tgCheck.On && answer.Result == 0;
        // The state must be set before GoOn starts, since GoOn gives up unless it finds
        // AUTO_NOTIFYING after its pause.
        SetState(goesOn ? EState.AUTO_NOTIFYING : EState.NONE);
        if (answer.Result == 0)
        {
            string told = answer.Success ? "Text_EnchantSuccess" : "Msg_SoulStone_Enchant_Failed";
            Lights.Tell(CLocalization.GetValue(told), answer.Success, goesOn ? AutomaticPause : NoticeTime);
            if (answer.Success)
            {
                Lights.PlayEffectSuccessEnchant();
            }
        }
        if (goesOn)
        {
            StartRoutine(GoOn());
        }
    }

    private IEnumerator GoOn()
    {
        yield return Wait.Seconds(AutomaticPause);
        // The run may have been cancelled or the page closed during the pause; both set NONE, and
        // no further request may go out.
        if (State != EState.AUTO_NOTIFYING)
        {
            yield break;
        }
        // Ask doesn't look at WhyNot as Begin does, so scroll, gold and level are checked again
        // here before each further attempt.
        if (Missing is { } reason)
        {
            SetState(EState.NONE);
            tgCheck.SetQuietly(false); // the next press makes only one attempt
            Lights.StopAllEffects();
            Lights.Tell(CLocalization.GetValue(reason), good: reason == Finished);
        }
        else
        {
            Ask();
        }
    }

    /// <summary>
    /// While the light shines or during the pause, setting NONE makes the waiting routine end
    /// without sending a request. In ACK_WAIT the request is already out, so the state stays and
    /// ResEnchant finds the toggle off.
    /// </summary>
    private void StopByHand()
    {
        tgCheck.SetQuietly(false);
        if (State != EState.ACK_WAIT) // otherwise the run ends with the answer
        {
            Lights.StopAllEffects();
            SetState(EState.NONE);
        }
    }
}
