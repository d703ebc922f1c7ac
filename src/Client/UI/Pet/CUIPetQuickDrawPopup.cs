/*
 * Shows the favourite pets in a small popup and asks the server to summon the one tapped, or to
 * call back the pet that is out. Set-up subscribes to the list of favourites and requests it; the
 * answer only fills the orb flags, while the pets themselves are read from CNetData on each draw.
 * A slot finds the popup through the node tree when tapped, and then closes it or leads to the
 * bookmark page.
 */
namespace Tiv;

/// <summary>Calls a favourite pet with one tap, without the window for pets.</summary>
[Window(UI_UID.PetQuickHUD, "UI/Pet_QuickdrawHUD_Popup", Layer.Popup)]
internal sealed class CUIPetQuickDrawPopup : CUIPopup
{
    [Widget] private UIButton m_PetSet = null!;
    [Widget] private UIButton m_PetCancel = null!;
    [Widget] private CUIPetQuickDrawSlot[] petQuickDrawSlots = [];
    [Widget] private Label _guide = null!;

    /// <summary>For each favourite slot, whether the pet's orbs have an effect.</summary>
    private IReadOnlyDictionary<int, bool> _orbs = new Dictionary<int, bool>();

    private static CNetHandler Net => CNetHandler.s_Instance;

    /// <summary>Opens the window for pets on the page where favourites are chosen.</summary>
    public void ChooseFavourites()
    {
        Close();
        CUIManager.s_Instance.OpenWindow<CUIPet>()?.OpenView((int)EPViewList.EP_BOOKMARKVIEW);
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_PetSet.Clicked.Add(ChooseFavourites);
        m_PetCancel.Clicked.Add(() =>
        {
            Net.cs_pet_summon_cancel_req();
            Close();
        });
        // The handler is in place before the request goes out, so the answer can't be missed. Each
        // answer replaces the whole dictionary.
        this.Hear(Net.FavoritePetsListed, orbs => _orbs = orbs);
        Net.cs_pet_favorite_list_req();
    }

    protected override void OnDraw()
    {
        CGameUtility.SetButtonActive(m_PetCancel, Needs.That(CNetData.s_Instance.MyPetIndex != 0, "Need_PetHere"));
        _guide.Text = CLocalization.GetValue(CNetData.s_Instance.m_listMyPetInfo.Count == 0 ? "Pet_Quick_None" : "Pet_Quick_Guide");
        // Places count from 1, and one filled place is enough to hide the guide.
        _guide.Node.ActiveSelf =
            Enumerable.Range(1, petQuickDrawSlots.Length).All(static place => CNetData.s_Instance.GetSlotPetData(place) == null);
        for (int place = 1; place <= petQuickDrawSlots.Length; place++)
        {
            // A place without an entry counts as having no orb effect, which also covers draws
            // before the answer arrives.
            petQuickDrawSlots[place - 1].SetSlotData(CNetData.s_Instance.GetSlotPetData(place), _orbs.GetValueOrDefault(place));
        }
    }
}

/// <summary>A favourite pet. An empty slot leads to the page where it can be filled.</summary>
internal sealed class CUIPetQuickDrawSlot : CUIBase
{
    [Widget] private PetFace m_Face = null!;
    [Widget] private PetExp m_Exp = null!;
    [Widget] private Node learnSkillFx = null!;
    [Widget] private Node orbPetItemFx = null!;
    [Widget] private Node summoningGuideGo = null!;
    [Widget] private UIButton m_Touch = null!;
    private uint _pet;

    public void SetSlotData(CNetData.CPetFavorite? data, bool isOrbPet)
    {
        _pet = data?.m_nPetIdx ?? 0;
        m_Face.Show(_pet);
        m_Exp.ACTIVE = data != null;
        if (data != null)
        {
            m_Exp.Show(data.m_nLevel, data.m_nExp);
        }
        // Comparing null with 0 gives false, so an empty slot hides the effect.
        learnSkillFx.ActiveSelf = data?.m_nSkillId > 0;
        orbPetItemFx.ActiveSelf = isOrbPet;
        // Without the test for 0, an empty slot would be marked while no pet is out, because both
        // indexes are then 0.
        summoningGuideGo.ActiveSelf = _pet != 0 && _pet == CNetData.s_Instance.MyPetIndex;
    }

    protected override void OnCreate() => m_Touch.Clicked.Add(() =>
    {
        CUIPetQuickDrawPopup popup = Node.GetAbove<CUIPetQuickDrawPopup>()!;
        if (_pet == 0)
        {
            popup.ChooseFavourites();
        }
        else if (CNetHandler.s_Instance.cs_pet_summon_req(_pet))
        {
            // The popup stays open if the request returns false.
            popup.Close();
        }
    });
}
