/*
 * Turns pointer events on a slot into taps and long presses. OnPointerDown clears the long-press
 * flag and, where ShowsAllWhenHeld allows it, starts a routine that waits one second; OnPointerUp
 * stops it. If the routine gets through first, it sets the flag and opens the details, and OnClick
 * then ignores the click. Otherwise OnClick shows the name and reports the tap through Tell to the
 * window given to SetSlotEvent.
 */
using System.Collections;
using static Tiv.CUISlotBase.EventType;

namespace Tiv;

/// <summary>Touches on a slot. A tap shows the item's name and is reported to the window. In a few windows, a long press shows the item's details.</summary>
internal partial class CUISlotBase : IPointer, IHinted
{
    private const float PROGRESS_TIME = 1;

    private CUIWindow? m_eventReceiver;
    private EventType m_eEventType;
    private Routine? m_hLongClick;
    private bool m_isLongClick;
    private bool _tappable = true;

    public CUIWindow? EventReceiver => m_eventReceiver.Alive();
    public EventType SlotEventType => m_eEventType;
    public bool ShowTooltip { get; set; } = true;

    /// <summary>Tells the player about the long press, which they would hardly discover by themselves. Null where there is none.</summary>
    public virtual string? Hint => ShowsAllWhenHeld()
        ? CLocalization.Format("Hint_Hold", NameOfContent(), CLocalization.GetValue("Text_Slot_Held"))
        : null;

    public void SetSlotEvent(CUIWindow? _receiver, EventType _type) => (m_eventReceiver, m_eEventType) = (_receiver, _type);

    public virtual bool Quick => false;
    /// <summary>
    /// Changes with the content of the slot, but not with the amount. HashCode is seeded anew in
    /// each process, so compare these values only within one run and don't store them.
    /// </summary>
    public long StandsFor => HashCode.Combine(ItemData?.m_item_uid, m_nItemIndex, ItemPower, PropertType, MonsterIndex);

    public void OnPointer(PointerKind kind, PointerEvent pointer)
    {
        switch (kind)
        {
            case PointerKind.Down: OnPointerDown(pointer); break;
            case PointerKind.Up: OnPointerUp(pointer); break;
            // While _tappable is false, a click falls through to the next case and is swallowed
            // without sound or effect.
            case PointerKind.Click when _tappable:
                CUISoundManager.Play(CUISoundManager.ESoundType.BTTN_CLK, alarm: false);
                OnClick();
                break;
            case PointerKind.Enter or PointerKind.Exit or PointerKind.Click: break;
            default: pointer.Passed = true; break;
        }
    }

    public void OnPointerDown(PointerEvent eventData)
    {
        // Cleared at the next press and not on lifting the finger, so that OnClick can still see
        // that a long press took place.
        m_isLongClick = false;
        m_hLongClick = ShowsAllWhenHeld() ? StartRoutine(DoLongClickStart()) : null;
        m_slotEvent?.OnPointerDown();
    }

    public void OnPointerUp(PointerEvent eventData)
    {
        StopRoutine(m_hLongClick);
        m_slotEvent?.OnPointerUp();
    }

    public void OnClick()
    {
        if (m_isLongClick)
        {
            return;
        }
        // Here neither the name nor the window is involved. If the item isn't in the table, the
        // tap goes on as an ordinary one.
        if (m_eEventType == EvT_None && IsReward && CGameTable.ItemData.GetValue(m_nItemIndex) is { } found)
        {
            CUIItemInfoWindow.GetWindow()?.OpenItemInfoPopup_DetailCenter(found, ItemPower, 0, ItemCount);
            return;
        }
        // An empty name, as for a rune whose effect has no row, shows no tooltip, but the tap is
        // still reported.
        if (ShowTooltip && CUIManager.HasInstance && NameOfContent() is { Length: > 0 } name)
        {
            CUIManager.s_Instance.ItemNameToolTip(name, m_imgItem.Box);
        }
        Tell(longClick: false);
    }

    /// <summary>The slot belongs to a reward, whose name is already written beside it. A tap shows the details instead.</summary>
    private bool IsReward => Node.GetAbove<RewardSlot>() != null;

    public void OnLongClick() => Tell(longClick: true);

    protected void Tell(bool longClick) => EventReceiver?.OnEventBaseSlotClick(this, longClick, m_eEventType);

    /// <summary>
    /// Hint uses the same test, so the player is told about the long press only where it works: the
    /// role must fit, the item must be known, and the storage or event window must be open.
    /// </summary>
    private bool ShowsAllWhenHeld() => m_eEventType is EvT_Inventory or Evt_Storage_Item or Evt_SeasonPass_ScrollView or Evt_Dice_Item
        && CUIManager.HasInstance && CGameTable.ItemData.IsKey(m_nItemIndex)
        && (CUIManager.s_Instance.IsVisible(UI_UID.Storage) || CUIManager.s_Instance.IsVisible(UI_UID.EventWindow));

    private IEnumerator DoLongClickStart()
    {
        yield return Wait.Seconds(PROGRESS_TIME);
        m_isLongClick = true; // lifting the finger then doesn't count as a tap
        ShowItemInfo(right: m_eEventType == Evt_Dice_Item);
    }

    private void ShowItemInfo(bool right)
    {
        if (CUIItemInfoWindow.GetWindow() is not { } window || CGameTable.ItemData.GetValue(m_nItemIndex) is not { } row)
        {
            return;
        }
        if (window.IsVisible)
        {
            window.CloseItemInfoAll(false, false);
        }
        // A slot filled by index alone has no ItemData; it counts as not soul-enchanted, and level
        // and amount come from the slot's own fields.
        byte soul = ItemData?.m_bSoulEnchant ?? 0;
        if (right)
        {
            window.OpenItemInfoPopup_SimpleRight(ItemData, row, ItemPower, soul, ItemCount);
        }
        else
        {
            window.OpenItemInfoPopup_SimpleCenter(ItemData, row, ItemPower, soul, ItemCount);
        }
    }

    private string NameOfContent()
    {
        if (MonsterIndex != 0 && CGameTable.MonsterData.TryGet(MonsterIndex, out var monster))
        {
            return $"<color=#{CGameUtility.GetMonsterGradeNameColor(monster.Grade)}>{monster.Name}</color>";
        }
        // Runes are looked up before items, because a rune can have a row in ItemData too and
        // would then be called by its item name instead of its effect. The property's name is the
        // last resort.
        return CGameTable.RuneTableData.TryGet(m_nItemIndex, out var known) ? RuneEffect(known.EffectID)
            : CGameTable.ItemData.GetValue(m_nItemIndex) is { } row ? row.Name
            : Propert.Name(PropertType);
    }

    /// <summary>Describes the effect of a rune, which is used as its name.</summary>
    private static string RuneEffect(int index) =>
        CGameTable.EffectData.TryGet((uint)index, out var row) ? CGameUtility.OptionLine(row) : "";
}
