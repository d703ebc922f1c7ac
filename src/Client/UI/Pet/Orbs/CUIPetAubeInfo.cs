/*
 * Fills a grid with the unlocked orbs from the bag whose required pet grade the given pet reaches,
 * or shows a notice when there are none. SetInit filters the bag through Wearable and hands each
 * grid slot one orb or null. A slot keeps its orb and pet, so that a later click can open the item
 * window for that pair.
 */
namespace Tiv;

/// <summary>The orbs in the bag that the pet can wear.</summary>
internal sealed class CUIPetAubeInfo : CUIBase
{
    private const int DefaultMaxSlot = 20;
    private const int LineMaxSlot = 5;

    [Widget] private CUIListView m_scrollViewGrid = null!;
    [Widget] private Label m_txtNotice = null!;

    public static List<CNetData.CItemData> Wearable(EPatGrade grade) => [.. CNetData.s_Instance.m_dicInvenItem.Values.Where(item =>
        !item.m_blLock && CGameTable.ItemData.GetValueItemPetOrb(item.m_item_index) is { } orb && orb.PetEquipGrade <= grade)];

    public void SetInit(CUIPetListView.PetData pet)
    {
        // An unowned pet gets an empty list whatever is in the bag, so the count alone decides
        // below whether the notice is shown.
        List<CNetData.CItemData> orbs = pet.m_NetPetData == null ? [] : Wearable(pet.m_PetTable.Grade);
        m_txtNotice.Node.ActiveSelf = orbs.Count == 0;
        m_txtNotice.Text = CLocalization.GetValue(pet.m_NetPetData == null ? "Pet_NotOwned" : "Pet_Orb_None");
        m_scrollViewGrid.ReleaseAllObject();
        // Rounds the orbs up to full rows of five, with at least four rows: 3 orbs give 20 places,
        // and 23 give (23 + 4) / 5 * 5 = 25. Without orbs there are no places at all.
        int places = orbs.Count == 0 ? 0 : Math.Max(DefaultMaxSlot, (orbs.Count + LineMaxSlot - 1) / LineMaxSlot * LineMaxSlot);
        for (int i = 0; i < places; i++)
        {
            m_scrollViewGrid.AddObject<CUIPetAubeItemSlot>().Show(i < orbs.Count ? orbs[i] : null, pet);
        }
    }
}

internal sealed class CUIPetAubeItemSlot : CUIBase
{
    [Widget] private Picture m_AubeItemBGImage = null!;
    [Widget] private Picture m_AubeItemImage = null!;
    [Widget] private UIButton _toggle = null!;
    private CNetData.CItemData? _item;
    private CUIPetListView.PetData _pet = null!;

    public void Show(CNetData.CItemData? item, CUIPetListView.PetData pet)
    {
        (_item, _pet) = (item, pet);
        CGameTable.SItemData? row = item == null ? null : CGameTable.ItemData.GetValue(item.m_item_index);
        NAME = $"Orb {item?.m_item_index ?? 0}";
        m_AubeItemImage.Node.ActiveSelf = m_AubeItemBGImage.Node.ActiveSelf = row != null;
        if (row != null)
        {
            m_AubeItemImage.Sprite = CSpriteAtlas.GetItemSprite(row.m_Icon_Img);
            m_AubeItemBGImage.Color = CGameUtility.GetItemGradeColor(row.Grade);
        }
    }

    protected override void OnCreate() => _toggle.Clicked.Add(() =>
    {
        if (_item != null)
        {
            CUIItemInfoWindow.GetWindow()?.OpenPetItemInfo(_item, _pet.m_nIndex, _pet.m_NetPetData?.m_nLevel ?? 0);
        }
    });
}
