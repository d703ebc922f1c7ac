namespace Tiv;

/// <summary>The picture of a pet in the colour of its grade. Pets that the player doesn't own are black.</summary>
internal sealed class PetFace : CUIBase
{
    private const string Nobody = "UI_Pet_Icon_00";

    [Widget] private Picture m_PetImage = null!;
    [Widget] private Picture[] m_PetGradeImage = [];

    public uint PetIndex { get; private set; }

    /// <summary>0 shows an empty slot.</summary>
    public void Show(uint pet, bool owned = true)
    {
        PetIndex = CGameTable.PetData.IsKey(pet) ? pet : 0;
        CGameTable.SPetData row = PetIndex == 0 ? default : CGameTable.PetData.GetValue(pet);
        m_PetImage.Sprite = PetIndex == 0 ? CSpriteAtlas.GetIconSprite(Nobody) : CSpriteAtlas.GetPetMarkSprite(row.Pet_Image);
        m_PetImage.Color = PetIndex == 0 ? Theme.Current.Color("text.off") : owned ? Color.White : Color.Black;
        foreach (Picture part in m_PetGradeImage)
        {
            part.Node.ActiveSelf = PetIndex != 0;
            part.Color = CGameUtility.GetPetGradeColor(row.Grade);
        }
    }

    public void Clear() => Show(0);
}
