namespace Tiv;

/// <summary>The place of a worn stone of one kind. Lights show that there is a stone, and that it can evolve or be rerolled.</summary>
internal sealed class SoulStoneSlot : CUIBase
{
    [Widget] private ThingPlace slotParent = null!;
    [Widget] private Node equipEffect = null!;
    [Widget] private Node effectEvolution = null!;
    [Widget] private Node effectRegrant = null!;

    public void Listen(CUIWindow window) => slotParent.Listen(window, CUISlotBase.EventType.Evt_Equipment);

    public void Show(ulong uid)
    {
        slotParent.Put(uid);
        CNetData.CItemData? stone = slotParent.Item;
        equipEffect.ActiveSelf = stone != null;
        effectEvolution.ActiveSelf = stone != null && CSoulStoneHelper.CanEvolutionItemData(stone);
        effectRegrant.ActiveSelf = stone != null && CSoulStoneHelper.CanRegrantItemData(stone);
    }
}
