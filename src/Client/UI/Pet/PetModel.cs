namespace Tiv;

/// <summary>A living pet behind glass; a shadow of it while it isn't owned.</summary>
internal sealed class PetModel : CUIBase
{
    private static readonly Color s_shadow = new(0.02f, 0.02f, 0.03f);

    [Widget] private TexturePicture m_rawPet = null!;
    private uint _shown;

    public void Show(CUIPetListView.PetData? pet)
    {
        if (pet == null || !CResManager.HasInstance)
        {
            Hide();
            return;
        }
        ACTIVE = true;
        CUIPetCtrl rig = CUIManager.s_Instance.UIPetCtrl;
        rig.ACTIVE = true;
        (m_rawPet.Texture, m_rawPet.Color) = (rig.Picture, pet.m_NetPetData == null ? s_shadow : Color.White);
        if (_shown != pet.m_nIndex)
        {
            _shown = pet.m_nIndex;
            CResManager.s_Instance.UpdatePetUI(rig.ActorPet, pet.m_PetTable);
            rig.SetCameraForClass();
            rig.ActorPet.SelectAnimation("Stand", immediately: true);
        }
    }

    public void Hide()
    {
        ACTIVE = false;
        if (_shown != 0 && CUIManager.HasInstance)
        {
            CUIManager.s_Instance.UIPetCtrl.ACTIVE = false;
            _shown = 0;
        }
    }
}
