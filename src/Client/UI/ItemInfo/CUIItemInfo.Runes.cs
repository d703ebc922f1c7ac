/*
 * Handles runes in two separate ways. SetItemInfoByRune fills the whole panel from the tables and
 * the rune count, and leaves the table row behind for the button handlers and for OnDraw.
 * ShowRuneSocketInEquipment and RuneEffects instead read the runes stored in the current ItemData,
 * one for the socket icons and the other for the text.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Shows the runes in the sockets of equipment, and single runes.</summary>
internal sealed partial class CUIItemInfo
{
    private const string RuneHead = "00ff00ff";

    [Widget(Optional = true)] private CUIItemInfo_RuneSocket? runeSocket = null;
    [Widget(Optional = true)] private Button? m_btnRuneMounting = null;
    [Widget(Optional = true)] private Button? m_btnRuneEnchant = null;

    /// <summary>
    /// While true, OnDraw refreshes the count in the slot and reads m_itemTableData without a null
    /// check, so a row must be stored with it. Forget resets it, so it is set after that call.
    /// </summary>
    private bool _isRuneOfBag;

    /// <summary>Shows a rune. Runes have no record in the bag: only the number of each kind is known.</summary>
    public void SetItemInfoByRune(uint itemIndex)
    {
        // The index must be in both tables; otherwise the panel keeps what it showed.
        if (CGameTable.ItemData.GetValue(itemIndex) is not { } row || !CGameTable.RuneTableData.TryGet(itemIndex, out var rune))
        {
            return;
        }
        Forget();
        (ACTIVE, _isRuneOfBag) = (true, true);
        m_itemTableData = row;
        m_slotItem = SlotFor(m_trItemSlot);
        m_slotItem?.SetIcon(itemIndex, EEquipType.ET_None, Data.GetRuneCount(itemIndex), rune.RuneGrade, false, false);
        HideButtons();
        Show(m_btnLock, false);
        if (CUIManager.s_Instance.VisibleFullWindow == UI_UID.RuneWindow)
        {
            Show(m_btnRuneMounting, true);
            Show(m_btnRuneEnchant, true, CUIRuneEnchantView.Refusal(itemIndex) is { } reason ? GetValue(reason) : null);
        }
        else
        {
            ShowWhereToUse(row);
            Show(m_btnDissolve, true, Needs.That(row.Dissolve_Check, "ERR_ITEM_CANNOT_DISSOLVE"));
            // The reason is fixed, so the button is visible but off for runes.
            Show(m_btnDelete, true, GetValue("Need_Discardable"));
        }
        ResetItemInfoContents();
        runeSocket?.ShowSockets(false);
        m_btnBottom.ShowBottomButtons(row, null);
        ShowPlainName(row);
        ShowRuneKind(rune);
        ShowPower(CGameUtility.GetBattlePowerByEffect([(uint)rune.EffectID]), null);
        m_goBattlePower.ActiveSelf = true;
        AddHead("Text_SoulstoneInfo_DefaultStats");
        foreach (CGameTable.SEffectData effect in CGameUtility.EffectRows([(uint)rune.EffectID]))
        {
            AddLine(CGameUtility.OptionLine(effect));
        }
        m_txtSoulStoneRegrant.Node.ActiveSelf = false;
        UpdateDescriptionArea("");
    }

    private void SetRuneEvents()
    {
        // The row is read at the click, so one handler serves whichever rune is shown. It must not
        // be null then: SetItemInfoByRune stores it before it shows these buttons.
        m_btnRuneMounting?.Clicked.Add(() => Runes?.SetIn(m_itemTableData!.m_Index));
        m_btnRuneEnchant?.Clicked.Add(() => Runes?.MakeBetter(m_itemTableData!.m_Index));
    }

    private static CUIRuneWindow? Runes => CUIManager.s_Instance.GetWindow<CUIRuneWindow>();

    private void ShowRuneKind(CGameTable.SRuneData rune)
    {
        m_txtItemType.Text = TypeText(rune.RuneItemSubType.ToString());
        m_txtItemClass.Text = Pair("Text_PartType", GetValue(rune.RuneEquipType));
    }

    private void ShowRuneSocketInEquipment()
    {
        if (m_itemTableData is not { } row || runeSocket == null)
        {
            return;
        }
        // Null conditions hide the sockets and also end the loop at once, because comparing with a
        // null count is false.
        List<int>? conditions = CGameUtility.CanAttachRune(row.m_Index) ? CGameTable.ItemData.GetItemSocketConditions(row.m_Index) : null;
        runeSocket.ShowSockets(conditions != null);
        for (int i = 0; i < conditions?.Count && i < runeSocket.SocketSlots.Count; i++)
        {
            runeSocket.SocketSlots[i].ACTIVE = conditions[i] >= 0;
            runeSocket.SocketSlots[i].Item = ItemData;
            uint rune = ItemData?.runeIndexArray.ElementAtOrDefault(i) ?? 0;
            // The level is tested first, so a socket above it is Deactivation even with a rune in
            // it. At level 5, conditions 0, 5 and 7 open the first two sockets and leave the third
            // closed. A negative condition passes this test, but its socket was hidden above.
            runeSocket.SetSocket(i,
                m_nItemPower < conditions[i] ? ERuneSlotState.Deactivation
                    : rune == 0 ? ERuneSlotState.Activation
                    : ERuneSlotState.Equipped,
                rune, conditions[i]);
        }
    }

    /// <summary>Describes the effects of the runes in an item, which replace its description. Null if there are none.</summary>
    private string? RuneEffects()
    {
        if (ItemData is not { } item || !CGameUtility.CanAttachRune(item.m_item_index) || !CGameUtility.HasRuneInEquipment(item))
        {
            return null;
        }
        // The heading is added after the filter, so it stays even if no effect has an option type.
        return string.Join('\n', CGameUtility.EffectRows(CGameUtility.RuneEffects(item)).Where(static effect => effect.Option_Type != 0)
            .Select(CGameUtility.OptionLine).Prepend($"<color=#{RuneHead}>{GetValue("Text_RuneInfo")}</color>"));
    }
}
