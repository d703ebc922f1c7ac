/*
 * Shows one card with its price, the effects that it can draw, and whether it can be registered or
 * sold. SetItemData stores the card and the uid of its stack, and OnDraw builds the contents from
 * these two fields and the current data. The buttons read the same fields when tapped and hand
 * them to CUIMonsterCollectView.Register, which asks the player before anything is sent.
 */
namespace Tiv;

/// <summary>The effects that a card can draw, and the button to register it.</summary>
internal sealed class CUIMonsterCollectItemInfo : CUIBase
{
    [Widget] private CUISlotBase m_ItemSlot = null!;
    [Widget] private Label m_ItemName = null!;
    [Widget] private Label m_ItemPrice = null!;
    [Widget] private CUIListView m_scrollViewGrid = null!;
    [Widget] private UIButton m_ItemRegistration = null!;
    [Widget] private UIButton m_ItemProtection = null!;
    [Widget] private Button m_ItemAuction = null!;
    private int m_MonsterCollectIdx;
    private ulong m_MonsterCollectUid;

    private CUIMonsterCollectView View => Node.GetAbove<CUIMonsterCollectView>()!;

    public void SetItemData(int card, ulong uid)
    {
        (m_MonsterCollectIdx, m_MonsterCollectUid) = (card, uid);
        ACTIVE = true;
    }

    public void Close() => ACTIVE = false;

    protected override void OnDraw()
    {
        (int card, ulong uid) = (m_MonsterCollectIdx, m_MonsterCollectUid);
        CGameTable.SMonsterCollect row = CGameTable.MonsterCollection.GetValue(card);
        m_ItemSlot.SetIcon((uint)card, EEquipType.ET_None, 1, 0, false, false);
        m_ItemName.Text = row.MonsterName;
        m_ItemPrice.Text = StringHelper.GroupSeparator(row.CostGold);
        m_scrollViewGrid.ReleaseAllObject();
        // A card whose effect group is unknown gets an empty list instead of an error.
        List<uint> effects = CGameTable.MonsterCollectRandom.TryGet(row.EffectGroupId, out var known) ? known.ListEffectData : [];
        // The position in the list is the grade: effects[0] is coloured as grade 0, effects[1] as
        // grade 1. The order of the table therefore matters.
        for (int grade = 0; grade < effects.Count; grade++)
        {
            Label line = m_scrollViewGrid.AddObject().GetBelow<Label>()!;
            line.Text = CGameUtility.EffectListtoString([effects[grade]], "\n");
            line.Color = CGameUtility.GetEffectGradeTextColor((MONSTERREGISTER_GRADE)grade);
        }
        // Null if the stack is gone, or if the panel was opened from the book with uid 0 because
        // no copy is held.
        CNetData.CItemData? held = CNetData.s_Instance.m_dicInvenItem.GetValueOrDefault(uid);
        // The first check that fails gives the reason, and null means that nothing stands in the
        // way. The count comes first because a missing stack would fail the lock pattern too and
        // be reported as locked.
        string? free = Needs.That(held is { m_cCnt: > 0 }, "ERR_NO_ITEM")
            ?? Needs.Unlocked(held is { m_blLock: false })
            ?? Needs.Unlocked(!CGameUtility.IsMonCardLock(card));
        // every copy needs a tap of its own
        int copy = HashCode.Combine(uid, CNetData.s_Instance.GetMonColData((uint)card)?.m_nEffectID, held?.m_cCnt);
        // HashCode.Combine is seeded anew for each process, so this value can be compared within
        // one run but must not be stored.
        m_ItemRegistration.StandsFor = m_ItemProtection.StandsFor = copy;
        CGameUtility.SetButtonActive(m_ItemRegistration, free);
        // A card without a row in the item table counts as not for sale.
        bool isSold = CGameTable.ItemData.GetValue((uint)card) is { Auction_Check: true };
        CGameUtility.SetButtonActive(m_ItemAuction, Needs.That(isSold, "Text_ItemInfo_Auction_Disable"));
        MONSTERREGISTER_GRADE drawn = CNetData.s_Instance.GetEffectGrade((uint)card);
        // What blocks registering blocks this button too, and is named first. Only then is the
        // drawn effect checked: it must be below the highest grade and of a kind that can be kept.
        CGameUtility.SetButtonActive(m_ItemProtection, free
            ?? Needs.That(drawn != MONSTERREGISTER_GRADE.MONSTERREGISTER_LEGEND, "Text_MonsterCollect_Highest")
            ?? Needs.That(CGameUtility.UseMonsterCollectProtection(drawn), "Need_EffectToKeep"));
    }

    protected override void OnCreate()
    {
        m_ItemRegistration.Clicked.Add(() => View.Register(m_MonsterCollectIdx, m_MonsterCollectUid, keeps: false));
        m_ItemProtection.Clicked.Add(() => View.Register(m_MonsterCollectIdx, m_MonsterCollectUid, keeps: true));
        m_ItemAuction.Clicked.Add(() => CUIAuctionWindow.Search((uint)m_MonsterCollectIdx));
    }
}
