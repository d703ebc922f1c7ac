/*
 * Lets the player pick a skill book from the inventory and asks the server to teach it to one pet.
 * SetSkillInven must supply the pet first; OnDraw then rebuilds the rows of books and applies the
 * selection to them again. A tap on a row goes through SetSelectSkillBook, which alone decides
 * whether the book is accepted and updates the marks, the description and the button to match. The
 * result comes back as the BookRead signal, which plays the effect.
 */
namespace Tiv;

/// <summary>Teaches a pet a skill from a book. Which skill it learns is random.</summary>
internal sealed class CUIPetSkillPopup : PetLayer
{
    [Widget] private PetFace m_Face = null!;
    [Widget] private Label m_PetTitle = null!;
    [Widget] private Label m_CurrentSkillNameText = null!;
    [Widget] private Label m_SkillInfoText = null!;
    [Widget] private UIButton m_GetSkillButton = null!;
    [Widget] private CUIListView m_scrollViewGrid = null!;
    [Widget] private Node m_SkillBookInfoText = null!;
    [Widget] private Node m_LearnSkillFX = null!;
    private CUIPetListView.PetData? m_PetData;
    /// <summary>
    /// Is 0 while no book is chosen, which also keeps the learn button inactive.
    /// </summary>
    private ulong m_SelectItemUid;

    private static CNetData Data => CNetData.s_Instance;

    public void SetSkillInven(CUIPetListView.PetData pet)
    {
        m_PetData = pet;
        // A book chosen for the previous pet must not carry over, as its grade was checked against
        // that pet.
        m_SelectItemUid = 0;
        ACTIVE = true;
        m_LearnSkillFX.ActiveSelf = false;
    }

    /// <summary>Chooses a book. Some books need a pet of a higher grade.</summary>
    public void SetSelectSkillBook(ulong book)
    {
        // Is null if the item, its row or its skill group can't be found, and the book then counts
        // as not chosen.
        CGameTable.SPetSkillGroup? group = GroupOf(book);
        if (group is { } skills && m_PetData!.m_PetTable.Grade < skills.Grade)
        {
            string text = CLocalization.GetValue("Text_PetSkill_NotLearn");
            ChattingHelper.Announce(text);
            // From here on, a refused book is handled like no book: the marks go, the text asks
            // for a book and the button is inactive.
            group = null;
        }
        m_SelectItemUid = group == null ? 0 : book;
        foreach (Node row in m_scrollViewGrid.List)
        {
            // Each row is told, not just the new one, so that the row chosen before loses its
            // mark.
            row.Get<CUIPetSkillSlot>()!.Select(m_SelectItemUid);
        }
        m_SkillInfoText.Text = group == null ? CLocalization.GetValue("Text_Pet_SkillBook_Register") : Teaches(group.Value);
        CGameUtility.SetButtonActive(m_GetSkillButton, Needs.That(m_SelectItemUid != 0, "Text_Pet_NotSelectSkillBook"));
    }

    private static string Teaches(CGameTable.SPetSkillGroup group)
    {
        // Skills that have no row in the PetSkill table are left out instead of being looked up.
        string[] skills = [.. group.SkillData
            .Where(static skill => CGameTable.PetSkill.IsKey(skill.PetSkillID))
            .Select(static skill => CGameTable.PetSkill.GetValue(skill.PetSkillID))
            .Select(static skill => CLocalization.Format("Text_Pair", skill.GetPetSkillName(), skill.strSkillDesc))];
        // The heading appears only from two skills on; one skill stands alone, and none gives an
        // empty text.
        return string.Join('\n', skills.Length > 1 ? skills.Prepend(CLocalization.GetValue("Text_Pet_SkillBook_OneOf")) : skills);
    }

    protected override void OnCreate()
    {
        m_GetSkillButton.Clicked.Add(GetSkillButton);
        this.Hear(CNetHandler.s_Instance.BookRead, () =>
        {
            // Switching the effect off first makes it start again if it is still on from the last
            // book.
            m_LearnSkillFX.ActiveSelf = false;
            m_LearnSkillFX.ActiveSelf = true;
        });
    }

    /// <summary>
    /// Follows the book's uid to its item, the item's row and the row's skill group; the first step
    /// that finds nothing makes the result null.
    /// </summary>
    private static CGameTable.SPetSkillGroup? GroupOf(ulong book) =>
        Data.GetInvenItemFromUID(book) is { } item
        && CGameTable.ItemData.GetValueMaterial(item.m_item_index) is { } row
        && CGameTable.PetSkillGroup.TryGet(row.PetSkillGroup_Id, out var known) ? known : null;

    protected override void OnDraw()
    {
        if (m_PetData is not { } pet)
        {
            return;
        }
        m_Face.Show(pet.m_nIndex);
        m_PetTitle.Text = pet.m_PetTable.Name;
        // Without data from the server the id is 0. An id that isn't in the table shows the text
        // for no skill.
        uint skill = (uint)(pet.m_NetPetData?.m_nSkillID ?? 0);
        m_CurrentSkillNameText.Text = CGameTable.PetSkill.IsKey(skill)
            ? CLocalization.Pair("Text_PetSkill", CGameTable.PetSkill.GetValue(skill).GetPetSkillName())
            : CLocalization.GetValue("Text_Pet_Skill_Not");
        m_scrollViewGrid.ReleaseAllObject();
        foreach (CNetData.CItemData book in Data.m_dicInvenItem.Values
            .Where(static item => CGameTable.ItemData.GetValue(item.m_item_index)?.ItemSubType == EItemSubType.ICT_PET_SKILLBOOK))
        {
            m_scrollViewGrid.AddObject<CUIPetSkillSlot>().Show(book);
        }
        m_SkillBookInfoText.ActiveSelf = m_scrollViewGrid.ListCount == 0;
        // The new rows don't know the selection yet. This also drops a book that GroupOf can no
        // longer find, for example after the last copy was used.
        SetSelectSkillBook(m_SelectItemUid);
    }

    /// <summary>Asks first if the pet would forget a skill that it has.</summary>
    private void GetSkillButton()
    {
        (uint pet, ulong book) = (m_PetData!.m_nIndex, m_SelectItemUid);
        // True for a missing value as well as for 0, so a pet without a skill learns at once and
        // no question is asked.
        if (m_PetData.m_NetPetData?.m_nSkillID is not > 0)
        {
            CNetHandler.s_Instance.cs_pet_learn_skill_req(pet, book);
            return;
        }
        // The callback uses the pet and book copied above, so a new selection while the box is
        // open doesn't change the request.
        CMessageBox.Show(CLocalization.GetValue("Text_Pet_Popup_Skill_Learn"), CMessageBox.EButtonType.OkCancel, result =>
        {
            if (result == CMessageBox.EButtonResult.Ok)
            {
                CNetHandler.s_Instance.cs_pet_learn_skill_req(pet, book);
            }
        });
    }
}

/// <summary>A stack of one kind of skill book.</summary>
internal sealed class CUIPetSkillSlot : CUIBase
{
    [Widget] private Picture m_SkillBookImage = null!;
    [Widget] private Label m_SkillBookText = null!;
    [Widget] private Label m_SkillBookName = null!;
    [Widget] private Node m_SelectObject = null!;
    [Widget] private UIButton m_Toggle = null!;
    /// <summary>
    /// The uid of the stack, which Select compares with the chosen one and a tap hands to the
    /// popup.
    /// </summary>
    private ulong _book;

    public void Show(CNetData.CItemData book)
    {
        CGameTable.SItemData row = CGameTable.ItemData.GetValue(book.m_item_index)!;
        (_book, NAME) = (book.m_item_uid, $"Book {book.m_item_index}");
        m_SkillBookImage.Sprite = CSpriteAtlas.GetItemSprite(row.m_Icon_Img);
        m_SkillBookName.Text = row.Name;
        m_SkillBookText.Text = StringHelper.GroupSeparator(book.m_cCnt);
    }

    public void Select(ulong book) => m_SelectObject.ActiveSelf = book == _book;

    protected override void OnCreate() => m_Toggle.Clicked.Add(() => Node.GetAbove<CUIPetSkillPopup>()!.SetSelectSkillBook(_book));
}
