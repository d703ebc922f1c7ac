/*
 * Shows an equipment slot in the list and holds the effects crafted onto it. Init binds the table
 * row and adds the click handler, so it is meant to run once; Set then replaces the effects and
 * refreshes the marks.
 */
namespace Tiv;

/// <summary>An equipment slot, and the effects that were crafted onto it.</summary>
internal sealed class CUISlotCraftEquipSlot : CUIBase
{
    public const int Effects = 3;

    [Widget] private Node _goOn = null!;
    [Widget] private Picture _imgItemTypeIcon = null!;
    [Widget] private Node _goLock = null!;
    [Widget] private Node _goSelected = null!;
    [Widget] private Button _button = null!;

    public CGameTable.SSlotCraft Row { get; private set; }

    /// <summary>Null until the slot is crafted for the first time.</summary>
    public CNetHandler.SlotEffects? Crafted { get; private set; }
    public int LockCount => Crafted?.Locks.Count(static locked => locked) ?? 0;
    public bool IsSelected { set => _goSelected.ActiveSelf = value; }

    public void Init(CGameTable.SSlotCraft row, Action<CUISlotCraftEquipSlot> selected)
    {
        Row = row;
        NAME = $"Place {row.ID}";
        _imgItemTypeIcon.Sprite = CSpriteAtlas.GetIconSprite(row.Slot_Icon_ID);
        _button.Clicked.Add(() => selected(this));
        IsSelected = false;
        Set(null);
    }

    public void Set(CNetHandler.SlotEffects? crafted)
    {
        Crafted = crafted;
        _goOn.ActiveSelf = crafted != null;
        // Shown at three locks, not at one or two. The Locks array can be changed in place from
        // outside, so Set has to be called again afterwards to refresh this mark.
        _goLock.ActiveSelf = LockCount == Effects;
    }
}
