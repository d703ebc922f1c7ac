/*
 * Shows the rune sockets of an item and reacts to taps on them. CUIItemInfo_RuneSocket passes the
 * state of a socket by its index to a CUIItemInfoRuneSocketSlot, which draws it and remembers the
 * state and the required level for a later tap. A tap on a closed socket tells the level, and one
 * on an open, empty socket leads to the rune window. The slot's Item has to be set separately, as
 * SetIcon doesn't touch it.
 */
namespace Tiv;

internal enum ERuneSlotState
{
    /// <summary>
    /// Reads like a free socket, but a tap does nothing.
    /// </summary>
    None,

    /// <summary>The item's enchant level is too low for this socket.</summary>
    Deactivation,
    Activation,
    Equipped,
}

/// <summary>Shows the sockets of an item, side by side.</summary>
internal sealed class CUIItemInfo_RuneSocket : CUIBase
{
    /// <summary>
    /// SetSocket uses its index directly, so it must be below the number of sockets in the layout.
    /// </summary>
    [Widget] private List<CUIItemInfoRuneSocketSlot> sockets = [];

    public List<CUIItemInfoRuneSocketSlot> SocketSlots => sockets;

    public void ShowSockets(bool isVisible) => ACTIVE = isVisible;

    /// <param name="requiredEnchant">Enchant level at which the socket opens.</param>
    public void SetSocket(int index, ERuneSlotState state, uint equippedRuneIndex, int requiredEnchant) =>
        sockets[index].SetIcon(state, equippedRuneIndex, requiredEnchant);
}

/// <summary>One socket: closed, empty, or with its rune.</summary>
internal sealed class CUIItemInfoRuneSocketSlot : CUIBase
{
    [Widget] private Button m_btnSocket = null!;
    [Widget] private Node iconParent = null!;
    [Widget] private Picture lockObject = null!;
    [Widget] private Label m_txtSocket = null!;
    /// <summary>
    /// Made when a rune is first shown here, then reused for later ones.
    /// </summary>
    private CUIItemSlot? itemSlot;
    private int m_nRequiredEnchant;
    private ERuneSlotState _state;

    /// <summary>The item with this socket; null if the player doesn't have it.</summary>
    public CNetData.CItemData? Item { get; set; }

    public void SetIcon(ERuneSlotState state, uint equippedRuneIndex, int requiredEnchant)
    {
        (_state, m_nRequiredEnchant) = (state, requiredEnchant);
        iconParent.ActiveSelf = state == ERuneSlotState.Equipped;
        lockObject.Node.ActiveSelf = state == ERuneSlotState.Deactivation;
        // An equipped rune without a table row gets an empty name. Activation and None share the
        // text for a free socket.
        m_txtSocket.Text = state switch
        {
            ERuneSlotState.Equipped => CGameTable.ItemData.GetValue(equippedRuneIndex)?.Name ?? "",
            ERuneSlotState.Deactivation => CLocalization.Format("Msg_Rune_Ehcnat", requiredEnchant),
            _ => CLocalization.GetValue("Text_RuneFree"),
        };
        m_txtSocket.Color = Theme.Current.Color(state == ERuneSlotState.Deactivation ? "text.soft" : "text.body");
        if (state == ERuneSlotState.Equipped)
        {
            // If no slot could be made, the lines below do nothing, and the next equipped rune
            // tries again.
            itemSlot ??= CreateSlot();
            // The slot is reused, so what it showed of the last rune is cleared before the new
            // icon is set.
            itemSlot?.ClearItem();
            itemSlot?.SetIcon(equippedRuneIndex, EEquipType.ET_None, 0,
                CGameTable.RuneTableData.GetGradeFromRuneIndex(equippedRuneIndex), false, false);
            itemSlot?.SetRuneEnchantText();
        }
    }

    protected override void OnCreate() => m_btnSocket.Clicked.Add(OnTouchedSlot);

    private CUIItemSlot? CreateSlot()
    {
        CUIItemSlot? slot = CUIUtile.GetSlotPool<CUIItemSlot>(iconParent, "UI/ItemSlot");
        if (slot != null)
        {
            slot.Initialize();
            // Taps on the rune's icon go to the item window, whose OnEventBaseSlotClick has no
            // case for this event.
            slot.SetSlotEvent(CUIItemInfoWindow.GetWindow(), CUISlotBase.EventType.Evt_ItemInfo_Rune);
            UIBox box = slot.Node.Get<UIBox>()!;
            box.Wide = box.High = Length.Fill; // fills the socket, which is smaller than an ordinary slot
        }
        return slot;
    }

    /// <summary>
    /// Works from the state that SetIcon stored last. Sockets in the states Equipped and None don't
    /// react.
    /// </summary>
    private void OnTouchedSlot()
    {
        if (_state == ERuneSlotState.Deactivation)
        {
            CUIManager.s_Instance.ItemNameToolTip(CLocalization.Format("Msg_Rune_Ehcnat", m_nRequiredEnchant), lockObject.Box);
        }
        else if (_state == ERuneSlotState.Activation
            && Item is { } item
            && !CUIManager.s_Instance.IsWindow(UI_UID.Auction)
            && !CUIManager.s_Instance.IsWindow(UI_UID.ItemChange))
        {
            // The popups close before the rune window opens, so that this call can't affect the
            // new window. The item was taken into a local variable above and doesn't depend on
            // them.
            CUIManager.s_Instance.CloseAllActivePopup();
            CUIRuneWindow.OpenWith(item);
        }
    }
}
