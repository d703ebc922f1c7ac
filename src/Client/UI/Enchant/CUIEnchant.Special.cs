/*
 * Shows the effects of soul and spirit enchantments and handles the server's answers to both.
 * ShowSpecial fills the guide text and the stat lines for the chosen item. If the toggle is on,
 * ProgressEnchant hands over to AutoSoulEnchant; the popup then drives the run and moves this
 * window's stage through callbacks. OnSoulEnchanted gets the answers for single attempts and for
 * automatic runs, and tells them apart by whether the popup is active.
 */
namespace Tiv;

/// <summary>Enchants the soul of an item, which rises grade by grade, and adds a spirit, which works only once. Souls can also be enchanted automatically.</summary>
internal sealed partial class CUIEnchant
{
    [Widget] private Effect m_goSoulEnchantFx = null!;
    [Widget] private Node m_trSoulEnchatStatSlotArea = null!;
    [Widget] private List<EnchantStatItem> soulEnchantStats = [];
    [Widget] private Node soulEnchantPanel = null!;
    [Widget] private Node autoEnchantPanel = null!;
    [Widget] private Toggle autoSoulEnchantToggle = null!;
    [Widget] private AutoEnchantPopup autoEnchantPopup = null!;
    [Widget] private SoulEnchantStatScrollView soulEnchantStatScrollView = null!;

    public bool IsEnableAutoEnchant => autoSoulEnchantToggle.On;

    private void ShowSpecial(CNetData.CItemData item)
    {
        uint group = CGameTable.ItemData.GetValue(item.m_item_index)?.SoulEnchant_GroupID ?? 0;
        bool soul = EnchantType == EEnchantType.ET_Soul;
        m_txtEnchantSoul.Node.ActiveSelf = true;
        m_txtEnchantSoul.Text = CLocalization.GetValue(soul ? "Text_SoulEnchantGuide" : "Text_SpiritEnchantGuide");
        // A soul shows the effects of the grade the item has now. At grade 0 the list is empty,
        // which hides the stat area.
        SetSpecialEnchantData(!soul ? CGameTable.SpiritEnchantData.GetValue(item.m_item_index).EffectIDs
            : item.m_bSoulEnchant != 0 ? CGameTable.SoulEnchantData.GetValue(group, item.m_bSoulEnchant).EffectIDs : []);
        if (soul)
        {
            soulEnchantStatScrollView.SetScrollView(CGameTable.SoulEnchantData.GetDataFromGroupId(group), item.m_bSoulEnchant);
        }
    }

    private void SetSpecialEnchantData(List<uint>? ids)
    {
        CGameTable.SEffectData[] effects = [.. EnchantStats.Effects(ids)];
        m_trSoulEnchatStatSlotArea.ActiveSelf = effects.Length > 0;
        for (int line = 0; line < soulEnchantStats.Count; line++)
        {
            soulEnchantStats[line].ACTIVE = line < effects.Length;
            if (line < effects.Length)
            {
                soulEnchantStats[line].SetData(false, CLocalization.GetValue(effects[line].Option_Type),
                    EnchantStats.ValueText(effects[line]));
            }
        }
    }

    private void AutoSoulEnchant(CNetData.CItemData item, CNetData.CItemData scroll) =>
        CMessageBox.ShowTwoButton(CLocalization.GetValue("SoulEnchant_RandomOption_Popup"),
            CLocalization.GetSysValue(CLocalization.SYS_KEY_TYPE.OkButton),
            CLocalization.GetSysValue(CLocalization.SYS_KEY_TYPE.CancelButton), answer =>
        {
            // The choice can change while the question is open, so the run starts only if the same
            // item and scroll are still chosen and no enchantment has begun.
            if (answer == CMessageBox.EButtonResult.Ok
                && IsVisible
                && _step == EStep.Choosing
                && item == m_selectedItem
                && scroll == m_selectedMaterial)
            {
                ClearEnchantNoticeFx();
                autoEnchantPopup.Open(item, scroll, () => To(EStep.Asked), GiveUp, () =>
                {
                    (m_blEnchantSuccess, string told) = autoEnchantPopup.Sum(item);
                    ShowOutcome(item, item.m_cPower, told);
                });
            }
        });

    /// <summary>ERR_SOUL_ENCHANT_FAIL only means that this attempt has failed. Any other error ends the automatic run.</summary>
    private void OnSoulEnchanted((bool Spirit, Protocol.ErrorCode Result) answer)
    {
        bool refused = answer.Result is not (0 or Protocol.ErrorCode.ERR_SOUL_ENCHANT_FAIL);
        if (!autoEnchantPopup.ACTIVE)
        {
            // A failed attempt is passed on as result 0 without success, so it is shown as a
            // failure. Another error keeps its code, and ShowOutcome then shows no result.
            Answered(refused ? answer.Result : 0, answer.Result == 0, change: 0);
            return;
        }
        (m_blEnchantSuccess, _refused) = (answer.Result == 0, refused);
        // The stage is set before the popup acts, because the popup's callbacks can change it
        // again.
        To(EStep.Glowing);
        if (refused)
        {
            autoEnchantPopup.Close();
        }
        else
        {
            autoEnchantPopup.OnSoulEnchantAutoContinue();
        }
    }
}
