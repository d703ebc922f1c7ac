/*
 * Turns the dropdowns, the condition panel and the name search into a StAuctionListOption and
 * lists what matches. A change of filter copies Wanted.Filter, alters its own fields and goes to
 * ReqAuctionOptionChange, which hands favourites to ShowFavourites and sends other lists through
 * Ask. ShowFilters works the other way and sets the widgets from Wanted, so they show a choice
 * before its answer has come. Grade and class are also remembered in _grade and _class, from which
 * Start builds new questions.
 */
using static Tiv.CLocalization;
using static Tiv.CNetData.EAuctionListType;

namespace Tiv;

/// <summary>Filters the list by grade, class, level, soul or name. Favourites are filtered here, everything else by the server.</summary>
internal sealed partial class CUIAuctionViewList
{
    private const int AllGrades = (int)EItemGrade.IG_MAX;
    private const int MostEnchant = 20;

    /// <summary>The first main category whose items have no souls, such as cards and supplies.</summary>
    private const int FirstWithoutSoul = 4;

    [Widget] private Button m_btnSearch = null!;
    [Widget] private Label m_txtSearch = null!;
    [Widget] private Button m_btnClearSearch = null!;
    [Widget] private Node m_goKinds = null!;
    [Widget] private DropdownField m_Grade = null!;
    [Widget] private DropdownField m_Class = null!;
    [Widget] private Button m_btnCondition = null!;
    [Widget] private Label m_txtCondition = null!;
    [Widget] private Node m_goCondition = null!;
    [Widget] private Label m_txtEnchantArea = null!;
    [Widget] private CUIDualSlider m_sliderEnchant = null!;
    [Widget] private Toggle m_tglBless = null!;
    [Widget] private Button m_btnConditionConfirm = null!;

    // The player's last choice. Grade and class stay when the other filters are reset.
    private int _grade = AllGrades;
    /// <summary>
    /// Null until the player picks a class; Start then uses the class of the player's character.
    /// </summary>
    private int? _class;

    /// <summary>All items of the grade and class that were chosen last.</summary>
    private AuctionQuestion Start => new(ALT_CATEGORY, 0, 0, 0, AuctionPage.AnyEnchant,
        Everything((EPlayerClass?)_class ?? Data.GetMyPlayerClass()) with { byGrade = (byte)_grade });

    public void SetSearchAuctionList(uint nItemIndex, string _strName)
    {
        m_Categories.Show(AuctionCategories.Everything, 0);
        ReqAuctionNameSearch(nItemIndex);
        CUIManager.s_Instance.GetWindow<CUIAutoComboBox>()?.CloseBomboBox();
    }

    private void SetFilters()
    {
        IEnumerable<string> grades = Enumerable.Range(0, AllGrades)
            .Select(static grade => CGameUtility.GetItemGradeName((EItemGrade)grade));
        m_Grade.Fill([GetValue("Text_All"), .. grades]);
        // The second argument of Range is a count, not the last value.
        IEnumerable<string> classes = Enumerable.Range((int)EPlayerClass.PC_WARRIOR, (int)EPlayerClass.PC_LANCER - 1)
            .Select(static type => CGameUtility.GetClassName((EPlayerClass)type));
        m_Class.Fill([GetValue("Text_All"), .. classes]);
        m_Grade.Changed.Add(at =>
        {
            // Entry 0 is "all", so grade 0 is entry 1 and entry 3 gives grade 2. ShowFilters adds
            // the 1 again.
            int grade = at == 0 ? AllGrades : at - 1;
            ChangeKind(() => _grade = grade, Wanted.Filter with { byGrade = (byte)grade });
        });
        // Entry 0 gives job type 1, entry 1 gives 2, and ShowFilters subtracts the 1 again. The
        // names match only as long as PC_WARRIOR, the first class listed after "all", has the
        // value 2.
        m_Class.Changed.Add(at => ChangeKind(() => _class = at + 1, Wanted.Filter with { byJobType = (byte)(at + 1) }));
        m_btnCondition.Clicked.Add(OpenCondition);
        m_btnConditionConfirm.Clicked.Add(TakeCondition);
        m_sliderEnchant.onValueChanged.Add(range => m_txtEnchantArea.Text = Range(range));
        m_btnClearSearch.Clicked.Add(() =>
        {
            // The order matters: ClearData builds its page from _grade and _class through Start,
            // and ShowMarket would repeat the old name search if ClearData had not removed it from
            // Wanted.
            _grade = AllGrades;
            _class = null;
            ClearData();
            ShowMarket();
        });
        m_btnSearch.Clicked.Add(() => CUIManager.s_Instance.GetCreateWindow<CUIAutoComboBox>()?.SetDropBox(SetSearchAuctionList,
            static () => (CGameTable.AuctionAutoCompleteData.GetAutoCompleteType(EAutoComplete.AUCTIONTYPE) ?? [])
                .Select(static row => new CUIAutoComboBox.ItemProps(row.ItemIndex, row.ItemName)),
            EAutoComplete.AUCTIONTYPE));
    }

    private void ClearData()
    {
        // Otherwise Wanted would go on naming the page that is on its way instead of the new one.
        _next = null;
        Data.AuctionPage = new AuctionPage(Start);
        m_goCondition.ActiveSelf = false;
    }

    private void ShowFilters()
    {
        CNetData.StAuctionListOption filter = Wanted.Filter;
        m_Grade.Show(filter.byGrade == AllGrades ? 0 : filter.byGrade + 1);
        m_Class.Show(filter.byJobType - 1);
        m_txtSearch.Text = filter.nItemIndex != 0 ? AuctionTexts.PlainName(filter.nItemIndex) : GetValue("Text_Search");
        m_txtCondition.Text = Range(new Vector2(filter.byEnchantMinLevel, filter.byEnchantMaxLevel))
            + (filter.bySoulEnchant != 0 ? $" / {GetValue("Text_AuctionEnchantBless")}" : "");
    }

    /// <summary>True if no filter is set that could be reset.</summary>
    private static bool IsClearState()
    {
        // Each type is compared with the filter it opens with: favourites with that of PC_COMMON,
        // categories with that of the player's own class. Thus a category list for another class
        // counts as filtered.
        AuctionQuestion question = Page.Question;
        return question.Type switch
        {
            ALT_FAVORITE => question.Filter.Equals(Everything(EPlayerClass.PC_COMMON)),
            ALT_CATEGORY => question.Main <= AuctionCategories.Everything && question.Filter.Equals(Everything(Data.GetMyPlayerClass())),
            _ => false,
        };
    }

    private static CNetData.StAuctionListOption Everything(EPlayerClass playerClass) =>
        new() { byGrade = AllGrades, byJobType = (byte)playerClass, byEnchantMaxLevel = MostEnchant };

    private void ChangeKind(Action remember, CNetData.StAuctionListOption filter)
    {
        // A grade or class picked among the favourites applies to them alone; it isn't carried
        // into the next category through Start.
        if (Wanted.Type != ALT_FAVORITE)
        {
            remember();
        }
        ReqAuctionOptionChange(filter);
    }

    private void OpenCondition()
    {
        AuctionQuestion question = Wanted;
        // With a main category, its number decides: 3 has souls, 4 has none. With main category 0,
        // the item of the question decides, and favourites never offer the choice.
        bool souls = question.Main != 0 ? question.Main < FirstWithoutSoul
            : question.Type != ALT_FAVORITE && CGameUtility.IsEquipment(question.Item);
        m_tglBless.Interactable = souls;
        // Switched off for items without souls, so that TakeCondition then writes 0.
        m_tglBless.SetQuietly(souls && question.Filter.bySoulEnchant != 0);
        m_sliderEnchant.SetMinMax(0, MostEnchant, whole: true);
        m_sliderEnchant.SetValue(question.Filter.byEnchantMinLevel, question.Filter.byEnchantMaxLevel);
        m_goCondition.ActiveSelf = true;
    }

    private void TakeCondition()
    {
        m_goCondition.ActiveSelf = false;
        Vector2 range = m_sliderEnchant.GetValue();
        // Nothing is filtered until this point; moving the slider only changes its label. The
        // casts to byte fit, since OpenCondition limits the slider to 0 to 20.
        ReqAuctionOptionChange(Wanted.Filter with
        {
            byEnchantMinLevel = (byte)range.X,
            byEnchantMaxLevel = (byte)range.Y,
            bySoulEnchant = (byte)(m_tglBless.On ? 1 : 0),
        });
    }

    /// <summary>
    /// Equal ends give one level: (5, 5) becomes "+5", while (3, 10) becomes "+3 ~ +10".
    /// </summary>
    private static string Range(Vector2 range) => (int)range.X == (int)range.Y ? $"+{(int)range.X}" : $"+{(int)range.X} ~ +{(int)range.Y}";

    /// <summary>Shows the same page with other filters.</summary>
    private void ReqAuctionOptionChange(CNetData.StAuctionListOption filter)
    {
        if (Wanted.Type == ALT_FAVORITE)
        {
            ShowFavourites(filter);
        }
        else
        {
            // Takes over the page before, from the page on its way if there is one, so that a new
            // filter replaces this step and the back button still leads to the previous one.
            Ask(new AuctionPage(Wanted with { Filter = filter }, (_next ?? Page).Before));
        }
    }

    /// <summary>Lists the levels of one item.</summary>
    private void ReqAuctionNameSearch(uint item)
    {
        m_goCondition.ActiveSelf = false;
        Ask(new AuctionPage(Start with { Filter = Start.Filter with { nItemIndex = item } }));
    }

    private void ShowFavourites(CNetData.StAuctionListOption filter)
    {
        m_Categories.Show(AuctionCategories.Favourites, 0);
        AuctionPage page = new(Start with { Type = ALT_FAVORITE, Filter = filter });
        // These rows carry only the item and its level, with no count or price, because they stand
        // for a favourite and not for an offer.
        page.m_currAuctionList.AddRange(COption.GetAuctionFavorite()
            .Where(favourite => Fits(favourite, filter))
            .Select(static favourite => new CNetData.CAuctionData
            {
                nItemIndex = favourite.nItemIndex,
                wItemPower = favourite.wItemPower,
            }));
        Show(page);
    }

    /// <summary>
    /// Both ends of the level range are included: 5 to 10 keeps levels 5 and 10. A favourite whose
    /// item has no row in the table is left out.
    /// </summary>
    private static bool Fits(CNetData.SAuctionFavorite favourite, CNetData.StAuctionListOption filter) =>
        CGameTable.ItemData.GetValue(favourite.nItemIndex) is { } item
            && favourite.wItemPower >= filter.byEnchantMinLevel && favourite.wItemPower <= filter.byEnchantMaxLevel
            && (filter.byGrade == AllGrades || filter.byGrade == (int)item.m_Grade)
            && (filter.byJobType == (int)EPlayerClass.PC_COMMON
                || CGameUtility.IsUseClass((EPlayerClass)filter.byJobType, item.m_UseClass));
}
