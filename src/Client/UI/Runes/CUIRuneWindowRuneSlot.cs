/*
 * Draws one rune socket in the state that the page has worked out. Initialize must run once before
 * SetSlot, since it fetches the slot that shows the rune. The static methods ShowRune and EffectOf
 * depend on no socket, and other views use them to show runes too.
 */
namespace Tiv;

/// <summary>A socket of the selected item, and the effect of its rune.</summary>
internal sealed class CUIRuneWindowRuneSlot : CUIBase
{
    [Widget] private Node slotParent = null!;
    [Widget] private Node deActivationFrame = null!;
    [Widget] private Node emptyFrame = null!;
    [Widget] private Label informationText = null!;
    [Widget] private Node exportingText = null!;
    /// <summary>
    /// Null until Initialize has run.
    /// </summary>
    private CUISlotBase? itemSlot;

    public void Initialize(CUIWindow receiver)
    {
        itemSlot = CUIUtile.GetSlotPool<CUISlotBase>(slotParent, "UI/BaseSlot");
        itemSlot!.Initialize().ShowTooltip = false;
        itemSlot.SetSlotEvent(receiver, CUISlotBase.EventType.Evt_RuneWindow_Rune);
        // Starts as a closed socket without text, until the first drawing sets its real state.
        SetSlot(ERuneSlotState.None);
    }

    public bool IsSameSlot(CUISlotBase slot) => slot == itemSlot;

    /// <param name="opensAt">The enchant level at which a closed socket opens.</param>
    public void SetSlot(ERuneSlotState state, uint rune = 0, int opensAt = -1)
    {
        // Emptied in each state, because only an equipped socket is filled again below; otherwise
        // a removed rune would stay visible.
        itemSlot!.ClearItem();
        deActivationFrame.ActiveSelf = state is ERuneSlotState.None or ERuneSlotState.Deactivation;
        emptyFrame.ActiveSelf = state == ERuneSlotState.Activation;
        exportingText.ActiveSelf = state == ERuneSlotState.Equipped;
        // A closed socket with a negative level gets no text, as there is no level to name.
        informationText.Text = state switch
        {
            ERuneSlotState.Deactivation when opensAt >= 0 => CLocalization.Format("Text_RuneEnchant_Info", opensAt),
            ERuneSlotState.Activation => CLocalization.GetValue("Text_RuneFree"),
            ERuneSlotState.Equipped => EffectOf(rune),
            _ => "",
        };
        if (state == ERuneSlotState.Equipped)
        {
            ShowRune(itemSlot, rune);
        }
    }

    public static void ShowRune(CUISlotBase? slot, uint rune)
    {
        // Without a slot, nothing is looked up or shown.
        slot?.SetIcon(rune, EEquipType.ET_None, 0, CGameTable.RuneTableData.GetValue(rune).RuneGrade, false, false);
        slot?.SetRuneEnchantText();
    }

    public static string EffectOf(uint rune)
    {
        // One effect may have several rows; their descriptions are joined with commas.
        uint effect = (uint)CGameTable.RuneTableData.GetValue(rune).EffectID;
        return string.Join(", ", CGameUtility.EffectRows([effect]).Select(static row => row.GetEffectDisc()));
    }
}
