namespace Tiv;

/// <summary>Shows a pet as a living model, or only its shadow if the player doesn't own it.</summary>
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

    /// <summary>All windows share one stage for models. While another window uses it, nothing is shown here.</summary>
    public void SetPicture(RenderTexture stage, bool mine) =>
        (m_rawPet.Texture, m_rawPet.Color) = (stage, !mine ? s_nothing : Pet?.m_NetPetData == null ? s_shadow : Color.White);
}
