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
    private int? _class;
    private string _search = "";

    public void SetSearchAuctionList(uint nItemIndex, string _strName)
    {
        ClearData();
        m_Categories.Show(AuctionCategories.Everything, 0);
        Search(nItemIndex);
        _search = _strName;
        CUIManager.s_Instance.GetWindow<CUIAutoComboBox>()?.CloseBomboBox();
    }

    private void SetFilters()
    {
        IEnumerable<string> grades = Enumerable.Range(0, AllGrades)
            .Select(static grade => CGameUtility.GetItemGradeName((EItemGrade)grade));
        m_Grade.Fill([GetValue("Text_All"), .. grades]);
        IEnumerable<string> classes = Enumerable.Range((int)EPlayerClass.PC_WARRIOR, (int)EPlayerClass.PC_LANCER - 1)
            .Select(static type => CGameUtility.GetClassName((EPlayerClass)type));
        m_Class.Fill([GetValue("Text_All"), .. classes]);
        m_Grade.Changed.Add(at =>
        {
            int grade = at == 0 ? AllGrades : at - 1;
            ChangeKind(() => _grade = grade, () => Data.m_auctionOption.byGrade = (byte)grade);
        });
        m_Class.Changed.Add(at => ChangeKind(() => _class = at + 1, () => Data.m_auctionOption.byJobType = (byte)(at + 1)));
        m_btnCondition.Clicked.Add(OpenCondition);
        m_btnConditionConfirm.Clicked.Add(TakeCondition);
        m_sliderEnchant.onValueChanged.Add(range => m_txtEnchantArea.Text = Range(range));
        m_btnClearSearch.Clicked.Add(() =>
        {
            _grade = AllGrades;
            _class = null;
            Data.m_auctionOption.nItemIndex = 0;
            ShowMarket();
        });
        m_btnSearch.Clicked.Add(() => CUIManager.s_Instance.GetCreateWindow<CUIAutoComboBox>()?.SetDropBox(SetSearchAuctionList,
            static () => (CGameTable.AuctionAutoCompleteData.GetAutoCompleteType(EAutoComplete.AUCTIONTYPE) ?? [])
                .Select(static row => new CUIAutoComboBox.ItemProps(row.ItemIndex, row.ItemName)),
            EAutoComplete.AUCTIONTYPE));
    }

    /// <summary>Resets the search to all items of the grade and class that were chosen last.</summary>
    private void ClearData()
    {
        Data.m_eAuctionLastListType = ALT_CATEGORY;
        Data.m_nAuctionLastMainCategory = 0;
        Data.m_nAuctionLastSubCategory = 0;
        Data.m_nAuctionLastItemIndex = 0;
        Data.m_nAuctionLastEnchantLevel = CGameTable.SAuctionCategoryData.Whole;
        int playerClass = _class ?? (int)Data.GetMyPlayerClass();
        Data.m_auctionOption = new CNetData.StAuctionListOption
        {
            byGrade = (byte)_grade,
            byJobType = (byte)playerClass,
            byEnchantMaxLevel = MostEnchant,
        };
        m_Grade.Show(_grade == AllGrades ? 0 : _grade + 1);
        m_Class.Show(playerClass - 1);
        m_goCondition.ActiveSelf = false;
        m_blItemSearch = false;
        _search = GetValue("Text_Search");
    }

    /// <summary>True if no filter is set that could be reset.</summary>
    private static bool IsClearState()
    {
        if (Data.m_currListType == ALT_FAVORITE)
        {
            return Data.m_auctionOption.Equals(Everything(EPlayerClass.PC_COMMON));
        }
        return Data.m_currListType == ALT_CATEGORY
            && Data.m_nAuctionLastMainCategory <= AuctionCategories.Everything
            && Data.m_auctionOption.Equals(Everything(Data.GetMyPlayerClass()));
    }

    private static CNetData.StAuctionListOption Everything(EPlayerClass playerClass) =>
        new() { byGrade = AllGrades, byJobType = (byte)playerClass, byEnchantMaxLevel = MostEnchant };

    private void ChangeKind(Action remember, Action filter)
    {
        filter();
        if (Data.m_eAuctionLastListType == ALT_FAVORITE)
        {
            ListFavourites(IsOfKind);
            return;
        }
        remember();
        Ask(static () => Net.ReqAuctionOptionChange(1));
    }

    private void OpenCondition()
    {
        bool souls = Data.m_nAuctionLastMainCategory != 0 ? Data.m_nAuctionLastMainCategory < FirstWithoutSoul
            : Data.m_eAuctionLastListType != ALT_FAVORITE && CGameUtility.IsEquipment(Data.m_nAuctionLastItemIndex);
        m_tglBless.Interactable = souls;
        m_tglBless.SetQuietly(souls && Data.m_auctionOption.bySoulEnchant != 0);
        m_sliderEnchant.SetMinMax(0, MostEnchant, whole: true);
        m_sliderEnchant.SetValue(Data.m_auctionOption.byEnchantMinLevel, Data.m_auctionOption.byEnchantMaxLevel);
        m_goCondition.ActiveSelf = true;
    }

    private void TakeCondition()
    {
        m_goCondition.ActiveSelf = false;
        Vector2 range = m_sliderEnchant.GetValue();
        Data.m_auctionOption.byEnchantMinLevel = (byte)range.X;
        Data.m_auctionOption.byEnchantMaxLevel = (byte)range.Y;
        Data.m_auctionOption.bySoulEnchant = (byte)(m_tglBless.On ? 1 : 0);
        if (Data.m_eAuctionLastListType == ALT_FAVORITE)
        {
            ListFavourites(IsOfKind);
        }
        else
        {
            Ask(static () => Net.ReqAuctionOptionChange(1));
        }
    }

    private static string Range(Vector2 range) => (int)range.X == (int)range.Y ? $"+{(int)range.X}" : $"+{(int)range.X} ~ +{(int)range.Y}";

    private void SearchAgain()
    {
        Data.m_eAuctionLastListType = ALT_CATEGORY;
        Search(Data.m_auctionOption.nItemIndex);
    }

    private void Search(uint item)
    {
        m_blItemSearch = true;
        Ask(() => Net.ReqAuctionNameSearch(item));
    }

    private void ShowFavourites()
    {
        Data.m_auctionOption = Everything(EPlayerClass.PC_COMMON);
        m_Grade.Show(0);
        m_Class.Show(0);
        m_Categories.Show(AuctionCategories.Favourites, 0);
        Data.m_currListType = Data.m_eAuctionLastListType = ALT_FAVORITE;
        Data.ClearAuctionStack();
        ListFavourites(static _ => true);
    }

    private void ListFavourites(Predicate<CNetData.SAuctionFavorite> wanted)
    {
        Rows.Clear();
        Rows.AddRange(COption.GetAuctionFavorite()
            .Where(favourite => favourite.nItemIndex != 0 && wanted(favourite))
            .Select(static favourite => new CNetData.CAuctionData
            {
                nItemIndex = favourite.nItemIndex,
                wItemPower = favourite.wItemPower,
            }));
        ResAuctionItemList(ALT_FAVORITE, 1);
    }

    private static bool IsOfKind(CNetData.SAuctionFavorite favourite) => CGameTable.ItemData.GetValue(favourite.nItemIndex) is { } item
        && favourite.wItemPower >= Data.m_auctionOption.byEnchantMinLevel && favourite.wItemPower <= Data.m_auctionOption.byEnchantMaxLevel
        && Data.m_auctionOption.byGrade is var grade && (grade == AllGrades || grade == (int)item.m_Grade)
        && Data.m_auctionOption.byJobType is var type
        && (type == (int)EPlayerClass.PC_COMMON || CGameUtility.IsUseClass((EPlayerClass)type, item.m_UseClass));
}
