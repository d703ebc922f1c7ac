using System.Collections;

namespace Tiv;

/// <summary>
/// Runs one enchantment: sends the request, lights up the item until the answer has come and the light has faded, then shows the
/// result. If the item can't break, the result appears in this window; otherwise the player uncovers it.
/// </summary>
internal sealed partial class CUIEnchant
{
    private const float NoticeTime = 2;

    [Widget] private Effect m_goEnchantFx = null!;
    [Widget] private Effect m_goEnchantSuccessFx = null!;
    [Widget] private Effect m_goEnchantSuccessFx2 = null!;
    [Widget] private Effect m_goEnchantSuccessFx3 = null!;
    [Widget] private Effect m_goEnchantFail = null!;
    [Widget] private Node _reading = null!;
    [Widget] private Node m_goSafeEnchantNoticeSuccess = null!;
    [Widget] private Node m_goSafeEnchantNoticeFail = null!;
    [Widget] private Label m_txtEnchantNoticeFail = null!;

    /// <summary>Added to the length of the light. A negative value shows the result before the light has gone.</summary>
    [Authored] private float m_fResultDelay = 0;

    private EStep _step;
    private bool _refused;
    private bool m_blEnchantSuccess;
    private int m_nEnchantLevel;
    private float _lightLeft;

    /// <summary>The item, if the last enchantment couldn't break it.</summary>
    private CNetData.CItemData? _raisedSafely;

    /// <summary>The item and its level for which the player has agreed to the risk of breaking it.</summary>
    private (CNetData.CItemData Item, short Power)? _risked;

    /// <summary>The stage of an enchantment. Until it is over, nothing else in the window can be touched.</summary>
    private enum EStep
    {
        Choosing,

        /// <summary>The request was sent, and the item is lit up.</summary>
        Asked,

        /// <summary>The answer has come, but the light still hides the result.</summary>
        Glowing,

        /// <summary>The result lies in a window of its own until the player uncovers it.</summary>
        Covered,

        /// <summary>The player has just seen the result. For a moment, a tap doesn't start the next enchantment.</summary>
        Told,
    }

    /// <summary>True while the item is lit up.</summary>
    public bool BooleanReqEnchantFX => _step is EStep.Asked or EStep.Glowing;

    /// <summary>True if the player knows the last result.</summary>
    public bool IsEndEnchantEvent => _step is EStep.Choosing or EStep.Told;

    /// <summary>Called when the player uncovers the result.</summary>
    public void Uncover() => To(EStep.Told);

    /// <summary>Called when the window with the result closes. Removes an item or a scroll that can't be used any further.</summary>
    public void RefreshEnchantSlot()
    {
        if (_step == EStep.Covered)
        {
            TellInNotice();
        }
        To(EStep.Told);
        ClearWhatIsDone();
    }

    /// <summary>Removes the item or the scroll if the scroll has no more effect on the item.</summary>
    private void ClearWhatIsDone()
    {
        if (m_selectedItem is not { } item || (m_selectedMaterial != null && Suits(item, CurrScrollType)))
        {
            return;
        }
        if (EnchantType == EEnchantType.ET_Equipment
            && CGameUtility.GetEnchantItemScrollType(item.m_item_index, item.m_cPower) == EItemSubType.ICT_ENCHANT_EXPANSION)
        {
            SetMaterial(null);
        }
        else if (m_selectedMaterial != null)
        {
            SetItem(null);
        }
    }

    private void To(EStep step)
    {
        _step = step;
        _raisedSafely = step == EStep.Asked ? null : _raisedSafely; // a new enchantment begins
        Redraw.Ask(); // the stage can also change by a timer, which doesn't draw the window anew
        CancelCalls(Rested);
        if (step == EStep.Told)
        {
            CallAfter(RestTime, Rested);
        }
    }

    private void Rested() => To(EStep.Choosing);

    public void EndShow() => _lightLeft = 0;

    private void ProgressEnchant()
    {
        if (_step == EStep.Glowing)
        {
            EndShow(); // the player skips the light
        }
        if (_step != EStep.Choosing || m_selectedItem is not { } item || m_selectedMaterial is not { } scroll)
        {
            return;
        }
        if (CGameUtility.HasRuneInEquipment(item))
        {
            RuneUIUtility.ShowExportingMessage(() => Net.cs_rune_unequip_all_req(item.m_item_uid));
            return;
        }
        if (Gold < m_lEnchantCost)
        {
            CUIStoreWindow.Offer(CLocalization.GetValue("msg_no_gold"));
            return;
        }
        if (scroll.m_cCnt < Goal(item) - item.m_cPower)
        {
            CMessageBox.Show(CLocalization.GetValue("msg_not_enough_material"));
            return;
        }
        if (EnchantType == EEnchantType.ET_Soul && IsEnableAutoEnchant)
        {
            AutoSoulEnchant(item, scroll);
            return;
        }
        if (_risked != (item, item.m_cPower) && IsRisky(item))
        {
            CMessageBox.Show(CLocalization.GetValue("Text_EnchantRiskyAsk"), CMessageBox.EButtonType.OkCancel, answer =>
            {
                if (answer == CMessageBox.EButtonResult.Ok && IsVisible && item == m_selectedItem && scroll == m_selectedMaterial)
                {
                    _risked = (item, item.m_cPower);
                    ProgressEnchant();
                }
            });
            return;
        }
        Begin(item, EnchantType == EEnchantType.ET_Equipment ? m_goEnchantFx : m_goSoulEnchantFx);
        _wait.For(() =>
        {
            switch (EnchantType)
            {
                case EEnchantType.ET_Soul: Net.cs_item_soul_enchant_req(item.m_item_uid, scroll.m_item_uid); break;
                case EEnchantType.ET_Spirit: Net.cs_item_spirit_enchant_req(item.m_item_uid, scroll.m_item_uid); break;
                case var _ when _mDirectEnchantType != DirectEnchantType.None:
                    Net.cs_item_enchant_safe_req(item.m_item_uid, scroll.m_item_uid, Goal(item));
                    break;
                default: Net.cs_item_enchant_req(item.m_item_uid, scroll.m_item_uid); break;
            }
        });
    }

    /// <summary>Called if the line was lost before the answer came. The player is told the result once it is known.</summary>
    private void GiveUp()
    {
        _mDirectEnchantType = DirectEnchantType.None; // the item may have that level already
        ClearEnchantNoticeFx();
        To(EStep.Choosing);
    }

    private void Begin(CNetData.CItemData item, Effect light)
    {
        ClearEnchantNoticeFx();
        To(EStep.Asked);
        _raisedSafely = EnchantType == EEnchantType.ET_Equipment && IsSafe(item) && CurrScrollType != EItemSubType.ICT_ENCHANT_EXPANSION
            ? item
            : null;
        light.Node.ActiveSelf = true;
        _reading.ActiveSelf = EnchantType == EEnchantType.ET_Equipment;
        _lightLeft = light.Duration + m_fResultDelay;
        StartRoutine(EndEnchantFx(item, item.m_cPower));
    }

    private void ResEnchant(CNetHandler.Enchantment answer)
    {
        if (answer.Type != EItemType.IT_SOUL_STONE)
        {
            Answered(answer.Result, answer.Success, answer.Level);
        }
    }

    private void ResEnchantSafe(Protocol.ErrorCode result) => Answered(result, success: true, change: 1);

    private void Answered(Protocol.ErrorCode result, bool success, int change)
    {
        if (_step == EStep.Asked && !IsMultiEnchantView())
        {
            _refused = result != 0;
            m_blEnchantSuccess = success;
            m_nEnchantLevel = change;
            To(EStep.Glowing);
        }
    }

    private IEnumerator EndEnchantFx(CNetData.CItemData item, int before)
    {
        while (_step == EStep.Asked || _lightLeft > 0)
        {
            _lightLeft -= Clock.Delta;
            yield return null;
        }
        ShowOutcome(item, before);
    }

    /// <param name="run">What an automatic run has brought and cost.</param>
    private void ShowOutcome(CNetData.CItemData item, int before, string run = "")
    {
        ClearEnchantNoticeFx();
        To(_refused || item == _raisedSafely ? EStep.Told : EStep.Covered);
        if (_refused)
        {
            return;
        }
        if (EnchantType != EEnchantType.ET_Equipment)
        {
            CUIManager.s_Instance.OpenWindow<CUIEnchantResult>()?.SetSpecialResult(EnchantType, item, m_blEnchantSuccess, run);
        }
        else if (item == _raisedSafely)
        {
            TellInWindow();
            SetEnchantItemSlotByResult();
            ClearWhatIsDone();
        }
        else
        {
            CUIManager.s_Instance.OpenWindow<CUIEnchantResult>()
                ?.SetResult(item, m_blEnchantSuccess, before, item.m_cPower, EnchantRules.Spares(CurrScrollType));
        }
    }

    private void TellInWindow()
    {
        bool better = m_blEnchantSuccess && m_nEnchantLevel > 0;
        Effect effect = !better ? m_goEnchantFail : m_nEnchantLevel switch
        {
            1 => m_goEnchantSuccessFx,
            2 => m_goEnchantSuccessFx2,
            _ => m_goEnchantSuccessFx3,
        };
        effect.Node.ActiveSelf = true;
        m_goSafeEnchantNoticeSuccess.ActiveSelf = better;
        m_goSafeEnchantNoticeFail.ActiveSelf = !m_blEnchantSuccess;
        if (better)
        {
            m_txtItemName.Node.Get<Tween>()!.Restart(); // draws attention to the new level
        }
        m_txtEnchantNoticeFail.Text =
            CLocalization.GetValue(EnchantRules.IsSafe(CurrScrollType) ? "msg_fail_enchant_safe_enchant" : "Text_EnchantFail");
        CallAfter(NoticeTime, ClearEnchantNoticeFx);
    }

    /// <summary>
    /// Keeps the item in the window if it can be enchanted again. Broken items are removed, and so are items that were under a
    /// safe scroll or have a spirit: neither takes a second one.
    /// </summary>
    public void SetEnchantItemSlotByResult()
    {
        bool goesOn = EnchantType switch
        {
            EEnchantType.ET_Soul => true,
            EEnchantType.ET_Spirit => !m_blEnchantSuccess,
            _ => CurrScrollType == EItemSubType.ICT_ENCHANT_EXPANSION || (m_blEnchantSuccess && !EnchantRules.IsSafe(CurrScrollType)),
        };
        CNetData.CItemData? item = goesOn && m_selectedItem is { } held && Data.m_dicInvenItem.ContainsKey(held.m_item_uid) ? held : null;
        if (m_selectedMaterial is { } scroll && !Data.m_dicInvenItem.ContainsKey(scroll.m_item_uid))
        {
            SetMaterial(null);
        }
        SetItem(item);
    }

    private void ClearEnchantNoticeFx()
    {
        CancelCalls(ClearEnchantNoticeFx);
        foreach (Node part in (ReadOnlySpan<Node>)[m_goEnchantFx.Node, m_goSoulEnchantFx.Node,
            m_goEnchantSuccessFx.Node, m_goEnchantSuccessFx2.Node, m_goEnchantSuccessFx3.Node,
            m_goEnchantFail.Node, _reading, m_goSafeEnchantNoticeSuccess, m_goSafeEnchantNoticeFail])
        {
            part.ActiveSelf = false;
        }
    }

    /// <summary>Ends a running enchantment when the player leaves the page. The result is still told.</summary>
    private void EndRun()
    {
        StopRoutines();
        ClearEnchantNoticeFx();
        HideLights();
        autoEnchantPopup.ACTIVE = false;
        if (_step is EStep.Glowing or EStep.Covered)
        {
            TellInNotice();
        }
        To(EStep.Choosing);
    }

    /// <summary>Tells the results in notices. A refusal by the server has been told already.</summary>
    private void TellInNotice()
    {
        if (_refused)
        {
            return;
        }
        IEnumerable<(bool Success, CNetData.CItemData Item)> outcomes = IsMultiEnchantView()
            ? m_listMultiEnchantResult.Select(static result => (result.m_blSuccess, result.m_pEnchantItem))
            : [(m_blEnchantSuccess, m_selectedItem!)];
        bool breaks = EnchantType == EEnchantType.ET_Equipment && !EnchantRules.Spares(CurrScrollType);
        ILookup<string, string> fates = outcomes.ToLookup(
            outcome => EnchantRules.Outcome(EnchantType, outcome.Item, outcome.Success, breaks),
            outcome => NameOf(outcome.Item));
        foreach (IGrouping<string, string> fate in fates)
        {
            CNotice.Show($"{string.Join(", ", CGameUtility.Counted(fate))}: {fate.Key}");
        }
    }
}
