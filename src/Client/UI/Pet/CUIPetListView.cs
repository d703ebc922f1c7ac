/*
 * Lists the pets for four tabs and passes the selected one to the title and to the panel of the
 * tab. Open arranges the parts of the tab and then calls CategoryClick, which resets the page and
 * the selection. CategoryClick, SetPage and OnDraw lead to ShowPage, which builds _listed anew,
 * fills the cards and, except in fusion, calls Select. The selection is kept as a number in
 * _selected, with 0 for none, so it outlives the PetData objects that each redraw replaces.
 */
namespace Tiv;

/// <summary>All pets, six on a page. Four tabs share it: the list, fusion, favourites and transcendence.</summary>
internal sealed partial class CUIPetListView : CUIGroupView
{
    [Widget] private CUIPetListCategorySlot[] m_UICategoryView = [];
    [Widget] private CUIPetListMainSlot[] m_UIMainView = [];
    [Widget] private CUIPetListMainTitle m_UIMainTitle = null!;
    [Widget] private CUIPetListMainInfo m_UIMainInfo = null!;
    [Widget] private PetModel m_UIModel = null!;
    [Widget] private CUIPetPopup m_UIPetPopup = null!;
    [Widget] private Label m_UIPageText = null!;
    [Widget] private UIButton m_UIPrev = null!;
    [Widget] private UIButton m_UINext = null!;
    [Widget] private Label m_UIPetBookMarkNot = null!;
    [Widget] private Label _from = null!;

    private EPatGrade m_eSelectPetCategory = EPatGrade.EP_MAX;
    private int m_nCurPage = 1;
    private List<PetData> _listed = [];
    private uint _selected;

    private EPViewList View => (EPViewList)GroupViewID;
    /// <summary>
    /// Rounds up: with six cards, 13 pets give (13 + 5) / 6 = 3 pages. An empty list gives 0.
    /// </summary>
    private int m_nMaxPage => (_listed.Count + m_UIMainView.Length - 1) / m_UIMainView.Length;

    private static CNetHandler Net => CNetHandler.s_Instance;

    /// <summary>The selected pet; 0 if the player doesn't own it.</summary>
    public uint GetSelectSlotPetIndex() => CNetData.s_Instance.FindMyPet(_selected) != null ? _selected : 0;

    public override void Open()
    {
        base.Open();
        if (View == EPViewList.EP_BOOKMARKVIEW)
        {
            Net.cs_pet_favorite_list_req();
        }
        ShowUi();
        // Must follow ShowUi, which gives the category slots the numbers that this selects by, and
        // hides the achievements that ShowBeyond may show again.
        CategoryClick(View == EPViewList.EP_TRANSCEND ? (int)EPetTranscendCategory.EPTC_PRIMORDIAL : (int)EPatGrade.EP_MAX);
    }

    public override void Close()
    {
        base.Close();
        // Cleared only on closing, so that the marks for new pets stay on the cards while the list
        // is open.
        CNetData.s_Instance.m_ListNewPetSignal.Clear();
    }

    public void CategoryClick(int category)
    {
        CUIPet.CloseItemInfo();
        if (View == EPViewList.EP_TRANSCEND)
        {
            ShowBeyond(category);
        }
        else
        {
            m_eSelectPetCategory = (EPatGrade)category;
        }
        Array.ForEach(m_UICategoryView, slot => slot.Select(category));
        if (View == EPViewList.EP_FUSIONVIEW)
        {
            m_UIPetPopup.ClearFusionData(m_eSelectPetCategory);
        }
        (m_nCurPage, _selected) = (1, 0);
        m_UIPetPopup.SelectFavoriteClear();
        ShowPage();
    }

    /// <summary>Called when a card was tapped.</summary>
    public void PetViewClick(CUIPetListMainSlot slot)
    {
        // A tap in fusion uses up a copy and leaves the selection alone. In transcendence the pet
        // is first offered as material, and it is selected only if it isn't taken.
        if (View == EPViewList.EP_FUSIONVIEW)
        {
            AddToFusion(slot);
        }
        else if (View != EPViewList.EP_TRANSCEND || !OfferMaterial(slot.GetSlotPetData))
        {
            m_UIPetPopup.SelectFavoriteClear();
            Select(slot.GetSlotPetData);
        }
    }

    /// <summary>Draws the cards anew. The page and the selected pet stay the same.</summary>
    public void ShowPage()
    {
        _listed = Listed(m_eSelectPetCategory, View);
        // Without pets the last page is 0, and Math.Min lowers the lower bound to 0 as well,
        // because Math.Clamp throws if the bounds cross. The negative Skip that follows skips
        // nothing, and the next list with pets lifts the page to 1.
        m_nCurPage = Math.Clamp(m_nCurPage, Math.Min(1, m_nMaxPage), m_nMaxPage);
        List<PetData> page = [.. _listed.Skip((m_nCurPage - 1) * m_UIMainView.Length).Take(m_UIMainView.Length)];
        m_UIPageText.Text = $"{m_nCurPage} / {m_nMaxPage}";
        CGameUtility.SetPageButtons(m_UIPrev, m_UINext, m_nCurPage, m_nMaxPage);
        m_UIPetBookMarkNot.Node.ActiveSelf = page.Count == 0;
        m_UIPetBookMarkNot.Text = CLocalization.GetValue(View switch
        {
            EPViewList.EP_FUSIONVIEW => "Text_Pet_Fusion_NotCount",
            EPViewList.EP_BOOKMARKVIEW => "Text_Pet_BookMarkNot",
            _ => "Text_Pet_NoneOfGrade",
        });
        for (int i = 0; i < m_UIMainView.Length; i++)
        {
            m_UIMainView[i].ACTIVE = i < page.Count;
            if (i < page.Count)
            {
                m_UIMainView[i].InitPetData(page[i], View, Counted(page[i]));
            }
        }
        if (View != EPViewList.EP_FUSIONVIEW)
        {
            // A selected pet that is now on another page stays selected, and the first card is
            // taken only if there was no selection. If the pet has left the list, Select gets null
            // and resets _selected to 0.
            Select(page.Find(pet => pet.m_nIndex == _selected)
                ?? (_selected == 0 ? page.FirstOrDefault() : _listed.Find(pet => pet.m_nIndex == _selected)));
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        Net.cs_pet_list_req(true);
        m_UIPrev.Clicked.Add(() => SetPage(m_nCurPage - 1));
        m_UINext.Clicked.Add(() => SetPage(m_nCurPage + 1));
    }

    protected override void OnDraw()
    {
        // While a result is kept secret nothing is redrawn, as the new counts would give it away.
        if (!CUIManager.s_Instance.KeepsResultSecret)
        {
            // Comes before ShowPage, because Counted subtracts the materials when the cards are
            // drawn.
            m_UIPetPopup.Materials.KeepSpare();
            ShowPage();
            m_UIPetPopup.Refresh();
        }
    }

    protected override void OnVisible(bool visible)
    {
        if (!visible)
        {
            m_UIModel.Hide();
        }
    }

    private void Select(PetData? pet)
    {
        _selected = pet?.m_nIndex ?? 0;
        // A hidden slot may still hold a pet from an earlier page, or none at all, so ACTIVE is
        // checked before its number is read.
        Array.ForEach(m_UIMainView, slot => slot.Select(pet != null && slot.ACTIVE && slot.GetSlotPetIndex == _selected));
        m_UIMainTitle.SetMainTitle(pet, View);
        if (View == EPViewList.EP_LISTVIEW)
        {
            m_UIMainInfo.SetInit(pet);
            m_UIModel.Show(pet);
            int owned = CNetData.s_Instance.m_listMyPetInfo.Count;
            // tells where pets come from, which isn't clear from the first one, as every player gets that
            _from.Node.ActiveSelf = owned < 2 || pet?.m_NetPetData == null;
            _from.Text = CLocalization.GetValue(owned == 0 ? "Pet_Quick_None" : "Pet_From");
        }
        else if (View == EPViewList.EP_TRANSCEND)
        {
            m_UITranscendInfo.SetData(pet);
        }
    }

    private void SetPage(int page)
    {
        if (page >= 1 && page <= m_nMaxPage && page != m_nCurPage)
        {
            CUIPet.CloseItemInfo();
            m_nCurPage = page;
            // With 0, ShowPage selects the first card of the new page. In transcendence the pet
            // stays selected, so that the player can look for its material on other pages.
            _selected = View == EPViewList.EP_TRANSCEND ? _selected : 0;
            ShowPage();
        }
    }

    /// <summary>Shows the parts that belong to the present tab.</summary>
    private void ShowUi()
    {
        bool beyond = View == EPViewList.EP_TRANSCEND;
        m_UIMainInfo.ACTIVE = View == EPViewList.EP_LISTVIEW;
        m_UIMainTitle.ACTIVE = View is not (EPViewList.EP_FUSIONVIEW or EPViewList.EP_BOOKMARKVIEW);
        m_UITranscendInfo.ACTIVE = beyond;
        m_UITranscendAchieve.ACTIVE = false;
        if (View != EPViewList.EP_LISTVIEW)
        {
            m_UIModel.Hide();
            _from.Node.ActiveSelf = false;
        }
        m_UIPetPopup.SetPopupSlot(View);
        for (int i = 0; i < m_UICategoryView.Length; i++)
        {
            // Grades count down from EP_MAX, so the third slot is EP_MAX - 2. Transcendence
            // categories count up from EPTC_PRIMORDIAL, and slots that reach EPTS_MAX are hidden.
            int key = beyond ? (int)EPetTranscendCategory.EPTC_PRIMORDIAL + i : (int)EPatGrade.EP_MAX - i;
            m_UICategoryView[i].Init(key, shown: !beyond || key < (int)EPetTranscendCategory.EPTS_MAX,
                news: View == EPViewList.EP_LISTVIEW);
        }
    }
}
