/*
 * Shows one item with its rune sockets and sends the requests to insert or remove a rune. The item
 * lives in equipmentSlot, and OnDraw works out the state of each socket from it through StateOf.
 * Inserting and removing only send a request; the sockets follow the item's data at a later
 * drawing. Shine compares each drawing with the one before to decide whether the effect is played.
 */
using static Tiv.CUISlotBase.EventType;

namespace Tiv;

/// <summary>Shows an item and its rune sockets. A tap on an inserted rune removes it.</summary>
internal sealed class CUIRuneManageView : CUIGroupView
{
    [Widget] private ThingPlace equipmentSlot = null!;
    [Widget] private Effect connectedInstantFx = null!;
    [Widget] private Label _name = null!;
    [Widget] private CUIRuneWindowRuneSlot[] runeSlots = [];
    [Widget] private Node equipmentMessageText = null!;
    [Widget] private Node runeMessageText = null!;

    /// <summary>The effect of the rune that was tapped once.</summary>
    [Widget] private Label _preview = null!;
    /// <summary>
    /// 0 if no rune is previewed.
    /// </summary>
    private uint _previewed;

    /// <summary>The item that was shown last, and the number of its runes.</summary>
    private (ulong Uid, int Runes) _shown;

    public CNetData.CItemData? Item => equipmentSlot.Item;

    private static CNetHandler Net => CNetHandler.s_Instance;

    /// <summary>
    /// A uid of 0 empties the place.
    /// </summary>
    public void SetEquipment(ulong uid) => equipmentSlot.Put(uid);

    protected override void OnDraw()
    {
        // Comes first, because Item is read from this place in the steps below.
        equipmentSlot.Refresh();
        _preview.Text = _previewed == 0 ? "" : CUIRuneWindowRuneSlot.EffectOf(_previewed);
        _name.Text = Item is { } item ? ItemMake.NameOf(item) : "";
        ERuneSlotState[] states = [.. Enumerable.Range(0, runeSlots.Length).Select(socket => StateOf(Item, socket))];
        for (int socket = 0; socket < runeSlots.Length; socket++)
        {
            // Relies on the item having a rune entry and a condition for each socket on the page.
            // Without an item, 0 and -1 stand for no rune and no level.
            runeSlots[socket].SetSlot(states[socket], Item?.runeIndexArray[socket] ?? 0, Item == null ? -1 : Conditions(Item)[socket]);
        }
        Shine(states.Count(static state => state == ERuneSlotState.Equipped));
        equipmentMessageText.ActiveSelf = Item == null;
        // The hint about runes appears only while at least one socket is open and free.
        runeMessageText.ActiveSelf = states.Contains(ERuneSlotState.Activation);
    }

    /// <summary>Shows the effect of a rune; 0 shows none.</summary>
    public void Preview(uint rune) => _previewed = rune;

    /// <summary>Inserts a rune into the first socket that is open and free.</summary>
    public void EquipRune(uint rune)
    {
        // -1 covers both a missing item and one without a free socket, so the check of the type
        // below runs only with an item.
        int free = Item == null ? -1 : FreeSocket(Item);
        if (free < 0
            || CGameTable.RuneTableData.GetValue(rune).RuneEquipType != CGameTable.ItemData.GetValue(Item!.m_item_index)!.Equip_Slot)
        {
            CNotice.Refuse(CLocalization.GetValue("Msg_RuneEquip_Fail"));
        }
        else
        {
            // Sends the number of the socket, counted from 0; the item shown isn't changed here.
            Net.cs_rune_equip_req(Item.m_item_uid, (uint)free, rune);
        }
    }

    public override void OnEventBaseSlotClick(CUISlotBase _slot, bool _blLong, CUISlotBase.EventType _type)
    {
        // Both kinds of slot report here, and the event type tells a tap on the item from one on a
        // socket.
        if (_type == Evt_RuneWindow_Equipment)
        {
            ClearEquipment();
        }
        else if (_slot.ItemIndex != 0 && Item is { } item)
        {
            // The position of the tapped slot in runeSlots is the number of the socket.
            Net.cs_rune_unequip_req(item.m_item_uid, Array.FindIndex(runeSlots, socket => socket.IsSameSlot(_slot)));
        }
    }

    public override void Open()
    {
        base.Open();
        SetEquipment(0);
    }

    /// <summary>The first socket that is open and free; -1 if there is none.</summary>
    internal static int FreeSocket(CNetData.CItemData item) =>
        Enumerable.Range(0, item.runeIndexArray.Length).FirstOrDefault(socket => StateOf(item, socket) == ERuneSlotState.Activation, -1);

    protected override void UIInitial()
    {
        base.UIInitial();
        equipmentSlot.Listen(this, Evt_RuneWindow_Equipment);
        Array.ForEach(runeSlots, socket => socket.Initialize(this));
    }

    private static List<int> Conditions(CNetData.CItemData item) => CGameTable.ItemData.GetItemSocketConditions(item.m_item_index)!;

    /// <summary>
    /// The level is checked before the rune, so a closed socket counts as closed whatever it holds.
    /// A socket that opens at 5 is closed at m_cPower 4 and open at 5; a negative condition never
    /// opens.
    /// </summary>
    private static ERuneSlotState StateOf(CNetData.CItemData? item, int socket) => item == null ? ERuneSlotState.None
        : Conditions(item)[socket] is var opensAt && (opensAt < 0 || opensAt > item.m_cPower) ? ERuneSlotState.Deactivation
        : item.runeIndexArray[socket] != 0 ? ERuneSlotState.Equipped : ERuneSlotState.Activation;

    /// <summary>Lights up when another item is shown, and when a rune was inserted.</summary>
    private void Shine(int runes)
    {
        ulong uid = equipmentSlot.Uid;
        if (uid != 0 && (uid != _shown.Uid || runes > _shown.Runes))
        {
            // Switched off and on again, so that an effect that is still active starts anew.
            connectedInstantFx.Node.ActiveSelf = false;
            connectedInstantFx.Node.ActiveSelf = true;
        }
        // Stored even if nothing lit up: after a removal from 3 runes to 2, the next insertion
        // counts as a rise again.
        _shown = (uid, runes);
    }

    private void ClearEquipment()
    {
        // The item goes first, then the window drops its selected rune and the bag's filter.
        SetEquipment(0);
        CUIManager.s_Instance.GetWindow<CUIRuneWindow>()?.ClearSelectedSlot();
    }
}
