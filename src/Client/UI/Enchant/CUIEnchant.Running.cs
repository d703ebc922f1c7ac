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
    [Widget] private Node m_goSafeEnchantNoticeSuccess = null!;
    [Widget] private Node m_goSafeEnchantNoticeFail = null!;
    [Widget] private Label m_txtEnchantNoticeFail = null!;

    /// <summary>The outcome comes before the light has quite gone.</summary>
    [Authored] private float m_fResultDelay = -0.5f;

    private bool _isRequestEnchant;
    private bool _refused;
    private bool m_blEnchantSuccess;
    private int m_nEnchantLevel;
    private float _lightLeft;

    /// <summary>The thing is still lit up; offers wait for that.</summary>
    public bool BooleanReqEnchantFX { get; private set; }

    /// <summary>The player knows how the last one went.</summary>
    public bool IsEndEnchantEvent { get; set; } = true;

    /// <summary>After the player has seen the result, what can't go on makes room.</summary>
    public void RefreshEnchantSlot()
    {
        if (m_selectedItem is not { } item || (m_selectedMaterial != null && Fits(item)))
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

    private void ProgressEnchant()
    {
        if (m_selectedItem is not { } item || m_selectedMaterial is not { } scroll)
        {
            return;
        }
        if (BooleanReqEnchantFX)
        {
            _lightLeft = 0; // seen often enough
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
        Begin(EnchantType == EEnchantType.ET_Equipment ? m_goEnchantFx : m_goSoulEnchantFx);
        switch (EnchantType)
        {
            case EEnchantType.ET_Soul: Net.cs_item_soul_enchant_req(item.m_item_uid, scroll.m_item_uid); break;
            case EEnchantType.ET_Spirit: Net.cs_item_spirit_enchant_req(item.m_item_uid, scroll.m_item_uid); break;
            case var _ when _mDirectEnchantType != DirectEnchantType.None: Net.cs_item_enchant_safe_req(item.m_item_uid, scroll.m_item_uid, Goal(item)); break;
            default: Net.cs_item_enchant_req(item.m_item_uid, scroll.m_item_uid); break;
        }
    }

    private void Begin(Effect light)
    {
        ClearEnchantNoticeFx();
        SetDoing(true);
        CGameUtility.SetButtonActive(m_btnEnchant, false);
        (_isRequestEnchant, BooleanReqEnchantFX, IsEndEnchantEvent, _refused) = (true, true, false, false);
        light.Node.ActiveSelf = true;
        _lightLeft = light.Duration + m_fResultDelay;
        StartRoutine(EndEnchantFx(m_selectedItem!.m_cPower));
    }

    private void ResEnchant(CNetHandler.Enchantment answer)
    {
        if (answer.Type != EItemType.IT_SOUL_STONE)
        {
            Answered(answer.Result, answer.Success, answer.Level);
        }
    }

    private void ResEnchantSafe(int result) => Answered(result, success: true, change: 1);

    private void Answered(int result, bool success, int change)
    {
        if (_isRequestEnchant && !IsMultiEnchantView())
        {
            (_isRequestEnchant, _refused, m_blEnchantSuccess, m_nEnchantLevel) = (false, result != 0, success, change);
            CGameUtility.SetButtonActive(m_btnEnchant, true);
        }
    }

    private IEnumerator EndEnchantFx(int before)
    {
        while (_isRequestEnchant || _lightLeft > 0)
        {
            _lightLeft -= Clock.Delta;
            yield return null;
        }
        ShowOutcome(before);
    }

    private void ShowOutcome(int before)
    {
        ClearEnchantNoticeFx();
        SetDoing(false);
        BooleanReqEnchantFX = false;
        CNetData.CItemData item = m_selectedItem!;
        if (_refused)
        {
            IsEndEnchantEvent = true;
            ShowSelection();
        }
        else if (EnchantType != EEnchantType.ET_Equipment)
        {
            CUIManager.s_Instance.OpenWindow<CUIEnchantResult>()?.SetSpecialResult(EnchantType, item, m_blEnchantSuccess);
        }
        else if (m_blSafeEnchant)
        {
            TellInWindow();
            IsEndEnchantEvent = true;
            SetEnchantItemSlotByResult();
        }
        else
        {
            CUIManager.s_Instance.OpenWindow<CUIEnchantResult>()?.SetResult(item, m_blEnchantSuccess, before, item.m_cPower, EnchantRules.IsSafe(CurrScrollType));
        }
    }

    private void TellInWindow()
    {
        bool better = m_blEnchantSuccess && m_nEnchantLevel > 0;
        (!better ? m_goEnchantFail : m_nEnchantLevel switch { 1 => m_goEnchantSuccessFx, 2 => m_goEnchantSuccessFx2, _ => m_goEnchantSuccessFx3 }).Node.ActiveSelf = true;
        m_goSafeEnchantNoticeSuccess.ActiveSelf = better;
        m_goSafeEnchantNoticeFail.ActiveSelf = !m_blEnchantSuccess;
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
            m_goEnchantSuccessFx2.Node, m_goEnchantSuccessFx3.Node, m_goEnchantFail.Node, m_goSafeEnchantNoticeSuccess, m_goSafeEnchantNoticeFail])
        {
            part.ActiveSelf = false;
        }
    }

    /// <summary>Nothing of a run outlives the window or the page.</summary>
    private void EndRun()
    {
        StopRoutines();
        ClearEnchantNoticeFx();
        (_isRequestEnchant, BooleanReqEnchantFX, IsEndEnchantEvent) = (false, false, true);
        autoEnchantPopup.ACTIVE = false;
        SetDoing(false);
    }
}
