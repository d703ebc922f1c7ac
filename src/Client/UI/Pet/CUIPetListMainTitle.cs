/*
 * Shows the title of the selected pet and the buttons beside it. SetMainTitle keeps the pet in
 * _pet for the click handlers and decides by tab and ownership which parts are visible. The lock
 * button only sends a request; its icon changes when SetMainTitle runs again with the new data.
 */
namespace Tiv;

/// <summary>The title of the selected pet: its name, level and steps, and the lock that protects it from fusion.</summary>
internal sealed class CUIPetListMainTitle : CUIBase
{
    private static readonly Color s_waits = new(100 / 255f, 100 / 255f, 100 / 255f);

    [Widget] private Label m_TopNameText = null!;
    [Widget] private PetSteps m_Steps = null!;
    [Widget] private UIButton m_Lock = null!;
    [Widget] private Picture m_LockImage = null!;
    [Widget] private UIButton PetSkillInfoButton = null!;
    [Widget] private UIButton m_collectionPreviewIcon = null!;
    [Widget] private PetSkillInfoPopup petSkillInfoPopup = null!;
    private CUIPetListView.PetData? _pet;

    public void SetMainTitle(CUIPetListView.PetData? pet, EPViewList view)
    {
        _pet = pet;
        CNetData.CPetDataNet? mine = pet?.m_NetPetData;
        bool looks = view == EPViewList.EP_LISTVIEW && pet != null;
        m_TopNameText.Text = pet == null ? "" : PetTexts.Named(pet);
        m_Lock.Node.ActiveSelf = looks && mine is { m_nCnt: > 0 };
        m_LockImage.Sprite =
            CSpriteAtlas.GetIconSprite(mine is { m_nLock: CNetData.CPetDataNet.Locked } ? "UI_Icon_Lock" : "UI_Icon_UnLock");
        // The "or" belongs to the pattern, so the checks for tab and ownership apply to both
        // grades.
        PetSkillInfoButton.Node.ActiveSelf = looks
            && mine != null
            && pet!.m_PetTable.Grade is EPatGrade.EP_ANCIENT or EPatGrade.EP_PRIMORDIAL;
        m_collectionPreviewIcon.Node.ActiveSelf = looks;
        if (pet == null || view == EPViewList.EP_BOOKMARKVIEW)
        {
            m_Steps.Hide();
        }
        else
        {
            m_Steps.Show(mine, pet.m_nIndex);
        }
    }

    protected override void OnCreate()
    {
        m_Lock.Clicked.Add(SetLockClick);
        // This button and the preview are shown only in the list tab with a pet selected, so _pet
        // isn't null when they are tapped.
        PetSkillInfoButton.Clicked.Add(() => petSkillInfoPopup.SetData(_pet!));
        m_collectionPreviewIcon.Clicked.Add(() =>
            CUIManager.s_Instance.OpenWindow<CUIPetCollectionPreviewPopup>()?.InitPopup(_pet!.m_nIndex));
    }

    private void SetLockClick()
    {
        if (_pet?.m_NetPetData is { m_nCnt: > 0 })
        {
            // The request names the pet but not the wanted state. The icon is grey for the length
            // of the cool time and then turns gold, whether or not an answer has come.
            CNetHandler.s_Instance.cs_pet_lock_req(_pet.m_nIndex);
            m_LockImage.Color = s_waits;
            CallAfter(CGameTable.GameConfig.PetSummon_CoolTime, () => m_LockImage.Color = Theme.Current.Color("gold"));
        }
    }
}
