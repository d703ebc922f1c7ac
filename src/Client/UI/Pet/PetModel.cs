namespace Tiv;

/// <summary>A living pet behind glass; a shadow of it while it isn't owned.</summary>
internal sealed class PetModel : CUIBase
{
    private static readonly Color s_shadow = new(0.02f, 0.02f, 0.03f);
    private static readonly Color s_nothing = Color.White.WithAlpha(0);

    [Widget] private TexturePicture m_rawPet = null!;

    public CUIPetListView.PetData? Pet { get; private set; }

    public void Show(CUIPetListView.PetData? pet)
    {
        if (pet == null || !CResManager.HasInstance)
        {
            Hide();
            return;
        }
        (ACTIVE, Pet) = (true, pet);
        CUIManager.s_Instance.UIPetCtrl.Serve(this);
    }

    public void Hide()
    {
        ACTIVE = false;
        if (Pet != null && CUIManager.HasInstance)
        {
            CUIManager.s_Instance.UIPetCtrl.Leave(this);
        }
        Pet = null;
    }

    /// <summary>Nothing is seen while another window has the only stage.</summary>
    public void SetPicture(RenderTexture stage, bool mine) =>
        (m_rawPet.Texture, m_rawPet.Color) = (stage, !mine ? s_nothing : Pet?.m_NetPetData == null ? s_shadow : Color.White);
}
