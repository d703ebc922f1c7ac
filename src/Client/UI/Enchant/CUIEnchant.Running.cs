using System.Collections;

namespace Tiv;

/// <summary>
/// One enchantment: asked for, lit up until both the answer is there and the light has faded, then shown. While nothing can
/// break the outcome stands in the window, otherwise the player uncovers it.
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

    /// <summary>The outcome comes before the light has quite gone.</summary>
    [Authored] private float m_fResultDelay = 0;

    private EStep _step;
    private bool _refused;
    private bool m_blEnchantSuccess;
    private int m_nEnchantLevel;
    private float _lightLeft;

    /// <summary>The last step couldn't break it.</summary>
    private CNetData.CItemData? _raisedSafely;

    /// <summary>The step that the player knows may break it.</summary>
    private (CNetData.CItemData Item, short Power)? _risked;

    /// <summary>How far an enchantment has come. While one is under way nothing else in the window can be touched.</summary>
    private enum EStep
    {
        Choosing,

        /// <summary>The request is out; the thing is lit up.</summary>
        Asked,

        /// <summary>The answer is here, but the light still hides it.</summary>
        Glowing,

        /// <summary>The outcome lies in a window of its own, until the player uncovers it.</summary>
        Covered,

        /// <summary>Just seen: a tap that was meant for it doesn't begin the next one.</summary>
        Told,
    }

    /// <summary>The thing is still lit up; offers wait for that.</summary>
    public bool BooleanReqEnchantFX => _step is EStep.Asked or EStep.Glowing;

    /// <summary>The player knows how the last one went.</summary>
    public bool IsEndEnchantEvent => _step is EStep.Choosing or EStep.Told;

    /// <summary>The player uncovers the outcome.</summary>
    public void Uncover() => To(EStep.Told);

    /// <summary>After the player has seen the result, what can't go on makes room.</summary>
    public void RefreshEnchantSlot()
    {
        if (_step == EStep.Covered)
        {
            TellInNotice();
        }
        To(EStep.Told);
        ClearWhatIsDone();
    }

    /// <summary>When the scroll can do no more for the thing, one of them makes room.</summary>
    private void ClearWhatIsDone()
    {
        if (m_selectedItem is not { } item || (m_selectedMaterial != null && Suits(item, CurrScrollType)))
        {
            return;
        }
        if (EnchantType == EEnchantType.ET_Equipment && CGameUtility.GetEnchantItemScrollType(item.m_item_index, item.m_cPower) == EItemSubType.ICT_ENCHANT_EXPANSION)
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
        _raisedSafely = step == EStep.Asked ? null : _raisedSafely; // a new run
        News.Tell(); // time alone may have brought it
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
            EndShow(); // seen often enough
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
                case var _ when _mDirectEnchantType != DirectEnchantType.None: Net.cs_item_enchant_safe_req(item.m_item_uid, scroll.m_item_uid, Goal(item)); break;
                default: Net.cs_item_enchant_req(item.m_item_uid, scroll.m_item_uid); break;
            }
        });
    }

    /// <summary>The line took the answer along; what became of the thing is told once it is known.</summary>
    private void GiveUp()
    {
        ClearEnchantNoticeFx();
        To(EStep.Choosing);
    }

    private void Begin(CNetData.CItemData item, Effect light)
    {
        ClearEnchantNoticeFx();
        To(EStep.Asked);
        _raisedSafely = EnchantType == EEnchantType.ET_Equipment && IsSafe(item) && CurrScrollType != EItemSubType.ICT_ENCHANT_EXPANSION ? item : null;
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
            (_refused, m_blEnchantSuccess, m_nEnchantLevel) = (result != 0, success, change);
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

    private void ShowOutcome(CNetData.CItemData item, int before)
    {
        ClearEnchantNoticeFx();
        To(_refused || item == _raisedSafely ? EStep.Told : EStep.Covered);
        if (_refused)
        {
            return;
        }
        if (EnchantType != EEnchantType.ET_Equipment)
        {
            CUIManager.s_Instance.OpenWindow<CUIEnchantResult>()?.SetSpecialResult(EnchantType, item, m_blEnchantSuccess);
        }
        else if (item == _raisedSafely)
        {
            TellInWindow();
            SetEnchantItemSlotByResult();
            ClearWhatIsDone();
        }
        else
        {
            CUIManager.s_Instance.OpenWindow<CUIEnchantResult>()?.SetResult(item, m_blEnchantSuccess, before, item.m_cPower, EnchantRules.Spares(CurrScrollType));
        }
    }

    private void TellInWindow()
    {
        bool better = m_blEnchantSuccess && m_nEnchantLevel > 0;
        (!better ? m_goEnchantFail : m_nEnchantLevel switch { 1 => m_goEnchantSuccessFx, 2 => m_goEnchantSuccessFx2, _ => m_goEnchantSuccessFx3 }).Node.ActiveSelf = true;
        m_goSafeEnchantNoticeSuccess.ActiveSelf = better;
        m_goSafeEnchantNoticeFail.ActiveSelf = !m_blEnchantSuccess;
        if (better)
        {
            m_txtItemName.Node.Get<Tween>()!.Restart(); // the new level catches the eye
        }
        m_txtEnchantNoticeFail.Text = CLocalization.GetValue(EnchantRules.IsSafe(CurrScrollType) ? "msg_fail_enchant_safe_enchant" : "Text_EnchantFail");
        CallAfter(NoticeTime, ClearEnchantNoticeFx);
    }

    /// <summary>What can go on stays in the window. What broke leaves it, and so does what was under a safe scroll or has its spirit, as neither takes a second one.</summary>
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
        foreach (Node part in (ReadOnlySpan<Node>)[m_goEnchantFx.Node, m_goSoulEnchantFx.Node, m_goEnchantSuccessFx.Node,
            m_goEnchantSuccessFx2.Node, m_goEnchantSuccessFx3.Node, m_goEnchantFail.Node, _reading, m_goSafeEnchantNoticeSuccess, m_goSafeEnchantNoticeFail])
        {
            part.ActiveSelf = false;
        }
    }

    /// <summary>Nothing of a run outlives the window, but what became of the things is told.</summary>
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

    /// <summary>A refusal has been told already.</summary>
    private void TellInNotice()
    {
        if (_refused)
        {
            return;
        }
        IEnumerable<(bool Success, CNetData.CItemData Item)> outcomes = IsMultiEnchantView()
            ? m_listMultiEnchantResult.Select(static result => (result.m_blSuccess, result.m_pEnchantItem)) : [(m_blEnchantSuccess, m_selectedItem!)];
        bool breaks = EnchantType == EEnchantType.ET_Equipment && !EnchantRules.Spares(CurrScrollType);
        foreach (IGrouping<string, string> fate in outcomes.ToLookup(outcome => EnchantRules.Outcome(EnchantType, outcome.Item, outcome.Success, breaks), outcome => NameOf(outcome.Item)))
        {
            CNotice.Show($"{string.Join(", ", CGameUtility.Counted(fate))}: {fate.Key}");
        }
    }
}
