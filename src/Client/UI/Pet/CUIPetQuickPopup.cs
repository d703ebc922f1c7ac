/*
 * Shows the favourite places and turns taps on them into requests. OnCreate binds each button to
 * its place, and ClickMode acts on two shared fields, the mode and the pet picked up, which
 * ClearClick resets. The favourites aren't changed here: SetPetData must run again to show what
 * CNetData holds after a request.
 */
namespace Tiv;

/// <summary>
/// Two slots for favourite pets. A tap on an empty slot puts the selected pet there. A tap on a filled one picks its pet up: the
/// next tap puts it into the other slot or, on the same slot, removes it.
/// </summary>
internal sealed class CUIPetQuickPopup : CUIBase
{
    /// <summary>
    /// Sent in place of a slot number to take the pet out of the favourites.
    /// </summary>
    private const int Removed = -1;

    [Widget] private PetFace[] m_PetImage = [];
    [Widget] private UIButton[] m_Place = [];
    [Widget] private Node[] m_ChangeImage = [];
    [Widget] private Node[] m_LearnSkillFX = [];
    [Widget] private Node[] m_OrbPetItemFX = [];
    [Widget] private Label[] m_txtPet = [];
    [Widget] private Label m_Text = null!;
    /// <summary>
    /// Is 0 in mode PTB_USE and holds the pet picked up in mode PTB_DEL, so both fields must change
    /// together.
    /// </summary>
    private uint m_selectPetIndex;
    private PetBatchMode _PetBatchMode;

    private static CNetData Data => CNetData.s_Instance;

    public void SetPetData()
    {
        for (int place = 0; place < m_Place.Length; place++)
        {
            // The widget arrays count from 0, the favourite places from 1.
            CNetData.CPetFavorite? favourite = Data.GetSlotPetData(place + 1);
            m_PetImage[place].Show(favourite?.m_nPetIdx ?? 0);
            m_LearnSkillFX[place].ActiveSelf = favourite?.m_nSkillId > 0;
            m_OrbPetItemFX[place].ActiveSelf = favourite != null && Data.GetPetItemBuff(favourite.m_nPetIdx);
            m_txtPet[place].Text = favourite == null
                ? CLocalization.GetValue("Pet_Place_Empty")
                : CGameTable.PetData.GetValue(favourite.m_nPetIdx).Name;
        }
    }

    public void ClearClick()
    {
        Array.ForEach(m_ChangeImage, static mark => mark.ActiveSelf = false);
        (m_selectPetIndex, _PetBatchMode) = (0, PetBatchMode.PTB_USE);
    }

    protected override void OnCreate()
    {
        m_Text.Text = CGameTable.LocalName.GetValue("Pet_BookMarkText");
        for (int i = 0; i < m_Place.Length; i++)
        {
            // Each handler needs its own copy: a captured i would have its final value by the time
            // of a tap.
            int place = i + 1;
            m_Place[i].Clicked.Add(() => ClickMode(place));
        }
        ClearClick();
    }

    private void ClickMode(int slot)
    {
        uint there = Data.GetSlotPetData(slot)?.m_nPetIdx ?? 0;
        uint looked = Node.GetAbove<CUIPetListView>()!.GetSelectSlotPetIndex();
        if (_PetBatchMode == PetBatchMode.PTB_DEL)
        {
            // If pet 7 was picked up from slot 1, a tap on slot 1 finds 7 there and sends -1,
            // while a tap on slot 2 sends 2.
            CNetHandler.s_Instance.cs_pet_favorite_req(m_selectPetIndex, there == m_selectPetIndex ? Removed : slot);
            ClearClick();
        }
        else if (there != 0)
        {
            (m_selectPetIndex, _PetBatchMode) = (there, PetBatchMode.PTB_DEL);
            m_ChangeImage[slot - 1].ActiveSelf = true;
        }
        else if (looked != 0)
        {
            CNetHandler.s_Instance.cs_pet_favorite_req(looked, slot);
        }
        else
        {
            CNotice.Refuse(CLocalization.GetValue("Text_Pet_LeftSelect"));
        }
    }
}
