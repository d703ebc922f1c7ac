/*
 * Lists pet collections with their progress and effects, for the full page and for a preview about
 * one pet. Both build their list with Sorted, which wraps each table row in a
 * PetCollectionViewData, and both hand the scroll view a count and a callback that fetches an
 * entry by position. The scroll slots then draw themselves from that entry. Ownership and
 * completion aren't stored in the entries but read from CNetData at each access, so an entry
 * reflects the current state whenever it is drawn.
 */
namespace Tiv;

/// <summary>Collections of pets. The player gets the effects of a collection by owning all its pets.</summary>
internal sealed class CUIPetCollectView : CUIGroupView
{
    private const int Whole = 100;

    [Widget] private CUIScrollViewBaseUint _scrollViewUnit = null!;
    [Widget] private UIToggle[] _sortButtons = [];
    [Widget] private Picture _progressBar = null!;
    [Widget] private Label _progressText = null!;
    [Widget] private Label _emptyText = null!;
    [Widget] private Label _collectionEffectsInfo = null!;
    /// <summary>
    /// Doubles as the index of the active sort button.
    /// </summary>
    private EPatCollectSortType _selectedCollectSortType;
    private List<PetCollectionViewData> _shown = [];

    /// <summary>
    /// Puts started collections first, untouched ones next and complete ones last, each group by
    /// index. For example, a complete collection 1, an untouched 2 and a started 3 come out as 3,
    /// 2, 1. With a pet other than 0, only collections that contain it remain, and each entry
    /// remembers it.
    /// </summary>
    public static List<PetCollectionViewData> Sorted(EPatCollectSortType filter, uint pet = 0) =>
    [
        .. from index in CGameTable.PetCollection.GetKeyList()
           let entry = new PetCollectionViewData((uint)index, CGameTable.PetCollection.GetValue(index), pet)
           where (pet == 0 || entry.Row.ListPetIdx.Contains(pet)) && filter switch
           {
               EPatCollectSortType.EPCS_ONGONING => !entry.IsComplete && entry.Share > 0,
               EPatCollectSortType.EPCS_COMPLETE => entry.IsComplete,
               _ => true,
           }
           orderby entry.IsComplete ? 2 : entry.Share == 0 ? 1 : 0, index
           select entry,
    ];

    public override void Open()
    {
        base.Open();
        _sortButtons[0].On = true;
    }

    public override void Close()
    {
        // The signals are emptied on leaving rather than on opening, so they remain available
        // while the page is shown.
        CNetData.s_Instance.m_ListNetPetCollectSignal.Clear();
        base.Close();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        // Reads the field at each call, so it follows when OnDraw assigns a new list. A position
        // past the end gives null, which the slot ignores.
        _scrollViewUnit.OnGetItem = at => _shown.ElementAtOrDefault(at);
        for (int i = 0; i < _sortButtons.Length; i++)
        {
            // The index is cast to the filter, so the buttons must stand in the order of the
            // values of EPatCollectSortType.
            var filter = (EPatCollectSortType)i;
            _sortButtons[i].Changed.Add(on =>
            {
                // A toggle also reports being switched off, and choosing the current filter again
                // should not scroll the list back.
                if (on && filter != _selectedCollectSortType)
                {
                    _selectedCollectSortType = filter;
                    _scrollViewUnit.SetListItems(0); // another list begins at the top
                }
            });
        }
    }

    protected override void OnDraw()
    {
        EPatCollectSortType filter = _selectedCollectSortType;
        _shown = Sorted(filter);
        _scrollViewUnit.SetListItems(_shown.Count);
        // The unfiltered list never shows a text here, even if it is empty.
        _emptyText.Text = _shown.Count > 0 || filter == EPatCollectSortType.EPCS_ALL ? ""
            : filter == EPatCollectSortType.EPCS_COMPLETE ? CLocalization.GetValue("Text_Empty_PetCollection")
            : CLocalization.GetValue("Text_Empty_PetCollection_Ongoing");
        int all = CGameTable.PetCollection.GetKeyList().Count;
        int complete = CNetData.s_Instance.m_ListPetCollectIdx.Count;
        // The bar gets the exact share, while the text below uses integer division and rounds
        // down: 3 of 8 gives 0.375 and 37%. The test for 0 keeps an empty table from causing a
        // division by zero.
        _progressBar.Fill = all == 0 ? 0 : (float)complete / all;
        _progressText.Text = $"{(all == 0 ? 0 : complete * Whole / all)}%";
        List<uint> effects = CNetData.s_Instance.GetPetCollect_EffectList();
        _collectionEffectsInfo.Text = effects.Count == 0
            ? CLocalization.GetValue("Text_Empty_PetCollection")
            : CGameUtility.AddEffectOptionListtoString(effects, "\n", floatConvert: false);
    }
}

/// <param name="pet">The pet that the player asks about; 0 for none.</param>
internal sealed class PetCollectionViewData(uint index, CGameTable.SPetCollection row, uint pet) : CBaseScrollItem
{
    public enum PetCollectionProgress { None, InProgress, Completable, Completed }

    public CGameTable.SPetCollection Row { get; } = row;
    public uint Pet { get; } = pet;
    public bool IsComplete => CNetData.s_Instance.m_ListPetCollectIdx.Contains(index);
    public int Share => CNetData.s_Instance.GetCollectionProgress(index);

    /// <summary>Completable means that only the pet asked about is missing.</summary>
    public PetCollectionProgress Progress
    {
        get
        {
            // Counts the collection's pets that the player has; the lambda's pet hides the
            // constructor parameter of the same name.
            int owned = Row.ListPetIdx.Count(static pet => CNetData.s_Instance.FindMyPet(pet) != null);
            // The order of the cases matters. Of three pets the player owns two: if the third is
            // the pet asked about, the result is Completable, but in the full page, where Pet is
            // 0, it is InProgress.
            return IsComplete ? PetCollectionProgress.Completed
                : Pet != 0 && CNetData.s_Instance.FindMyPet(Pet) == null && owned == Row.ListPetIdx.Count - 1
                    ? PetCollectionProgress.Completable
                : owned > 0 && owned < Row.ListPetIdx.Count ? PetCollectionProgress.InProgress
                : PetCollectionProgress.None;
        }
    }
}

/// <summary>A collection of pets: its effects and its progress.</summary>
internal sealed class CUIPetCollectSlot : CUIScrollSlotBase
{
    [Widget] private Label _collectionTitle = null!;
    [Widget] private Label _collectionEffectDesc = null!;
    [Widget] private PetFace[] _arrPetSlots = [];
    [Widget] private UIButton[] _btnSlot = [];
    [Widget] private Node[] _selectedGo = [];
    [Widget] private Label _progressText = null!;
    [Widget] private Node _allCompleteGo = null!;

    public override void OnUpdateViews(CBaseScrollItem? _item)
    {
        // With null or another kind of item, the slot keeps what it showed before.
        if (_item is not PetCollectionViewData data)
        {
            return;
        }
        _collectionTitle.Text = data.Row.strCollectionName;
        _collectionEffectDesc.Text = CGameUtility.AddEffectOptionListtoString(data.Row.ListPetEffect, "\n", floatConvert: false);
        for (int i = 0; i < _arrPetSlots.Length; i++)
        {
            // A collection with fewer pets than the slot has faces yields 0 for the rest, which
            // hides them.
            uint pet = data.Row.ListPetIdx.ElementAtOrDefault(i);
            _arrPetSlots[i].ACTIVE = pet != 0;
            // The flag is true for owned pets and also for the pet asked about, whether the player
            // has it or not.
            _arrPetSlots[i].Show(pet, pet == data.Pet || CNetData.s_Instance.FindMyPet(pet) != null);
            // Without the test for 0, unused faces would be marked in the full page, where
            // data.Pet is 0 too.
            _selectedGo[i].ActiveSelf = pet != 0 && pet == data.Pet;
        }
        PetCollectionViewData.PetCollectionProgress progress = data.Progress;
        _allCompleteGo.ActiveSelf = progress == PetCollectionViewData.PetCollectionProgress.Completed;
        _progressText.Node.ActiveSelf = progress != PetCollectionViewData.PetCollectionProgress.Completed;
        _progressText.Text = progress switch
        {
            PetCollectionViewData.PetCollectionProgress.None => CLocalization.GetValue("Text_ItemCollect_NotComplete"),
            PetCollectionViewData.PetCollectionProgress.InProgress => CLocalization.GetValue("Text_PetSort_Ing"),
            PetCollectionViewData.PetCollectionProgress.Completable => CLocalization.GetValue("Pet_Collection_Completable"),
            _ => "",
        };
        _progressText.Color = Theme.Current.Color(progress == PetCollectionViewData.PetCollectionProgress.None ? "text.soft" : "text.link");
    }

    protected override void OnCreate()
    {
        for (int i = 0; i < _btnSlot.Length; i++)
        {
            // The face is fixed for each button, but its PetIndex is read at the tap, so the
            // tooltip matches the collection that the slot shows by then.
            PetFace face = _arrPetSlots[i];
            _btnSlot[i].Clicked.Add(() =>
                CUIManager.s_Instance.PetCollectToolTip(CGameTable.PetData.GetValue(face.PetIndex).Name, face.Node.Get<UIBox>()!));
        }
    }
}

/// <summary>The collections to which one pet belongs.</summary>
[Window(UI_UID.PetCollectionPreviewPopup, "UI/Pet_CollectionPreview_Popup", Layer.Popup)]
internal sealed class CUIPetCollectionPreviewPopup : CUIPopup
{
    [Widget] private Label _txtTitle = null!;
    [Widget] private Node m_txtEmpty = null!;
    [Widget] private CUIScrollViewBaseUint _scrollViewUnit = null!;
    private List<PetCollectionViewData> _shown = [];

    public void InitPopup(uint pet)
    {
        // An unknown pet leaves the title and list as they were.
        if (CGameTable.PetData.IsKey(pet))
        {
            _txtTitle.Text = $"{CGameTable.PetData.GetValue(pet).Name} {CGameTable.LocalName.GetValue("Pet_Preview_Title")}";
            // Passing the pet both limits the list to its collections and lets the slots highlight
            // it.
            _shown = CUIPetCollectView.Sorted(EPatCollectSortType.EPCS_ALL, pet);
            _scrollViewUnit.SetListItems(_shown.Count);
            m_txtEmpty.ActiveSelf = _shown.Count == 0;
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        _scrollViewUnit.OnGetItem = at => _shown.ElementAtOrDefault(at);
    }
}
