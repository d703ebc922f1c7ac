/*
 * Runs the two buttons that lie outside the 48 server slots. InitGranted sets both up, fills them
 * from the present map and pet form, and then listens for lost skills, changed pet forms and
 * entered zones. Grant fills or empties a button, while ShowPetForm decides again whether the
 * pet's button may be seen.
 */
using static Tiv.QuickSlotButton.ESlotType;

namespace Tiv;

/// <summary>Two buttons for skills that need no slot: a skill granted by the map, and that of the pet into which the character has changed.</summary>
internal sealed partial class CUIQuickSlotManager
{
    [Widget] private QuickSlotButton m_aMapSkillSlotButton = null!;
    [Widget] private QuickSlotButton m_aPetTransformSkillSlotButton = null!;

    private QuickSlotButton[] AllButtons => [.. m_aQuickSlotButton, m_aMapSkillSlotButton, m_aPetTransformSkillSlotButton];

    public void SetMapSkillSlot(uint skill) => Grant(m_aMapSkillSlotButton, skill);

    public void CloseMapSkillSlot(uint skill)
    {
        // SkillLost can name some other skill, which must not empty this button.
        if (m_aMapSkillSlotButton.DataIndex == skill)
        {
            Grant(m_aMapSkillSlotButton, 0);
        }
    }

    /// <param name="skill">The pet's skill; 0 when the character has its own shape again.</param>
    public void SetPetTransformSkillSlot(uint skill)
    {
        // Grant shows the button by its skill alone, so ShowPetForm has to follow and apply the
        // rules of the map and of the Owner.
        Grant(m_aPetTransformSkillSlotButton, skill);
        ShowPetForm();
    }

    /// <summary>Shows or hides the button of the pet's skill, which some maps don't allow.</summary>
    public void PetTransformSkillActive(bool allowed) =>
        m_aPetTransformSkillSlotButton.ACTIVE = allowed && Owner != UI_UID.Equip && !m_aPetTransformSkillSlotButton.Empty;

    private static void Grant(QuickSlotButton button, uint skill)
    {
        // The old skill's cooldown ends only when another skill or none takes its place. If the
        // same skill is granted again, it goes on, and Refresh shows what is left of it.
        if (button.DataIndex != 0 && button.DataIndex != skill)
        {
            Times.EndSkillCoolTime(button.DataIndex);
        }
        if (skill == 0)
        {
            button.Clear();
        }
        else
        {
            button.SetQuickSlot(new CNetData.CQuickslotData { m_nType = (int)ST_SKILL, m_nIndex = skill });
        }
        button.ACTIVE = skill != 0;
    }

    private void InitGranted()
    {
        foreach (QuickSlotButton button in (ReadOnlySpan<QuickSlotButton>)[m_aMapSkillSlotButton, m_aPetTransformSkillSlotButton])
        {
            // Here 0 is no server slot: granted makes Remove refuse, and lets the long press
            // switch automatic use locally.
            button.Init(0, this, granted: true);
            button.ACTIVE = false;
        }
        if (CMapManager.HasInstance && CMapManager.s_Instance.IsCurSkillMapEvent()
            && (uint)CGameTable.SkillMapData.GetValue(CMapManager.s_Instance.MapID).SkillID is var skill
            && Data.m_dicSkillList.ContainsKey(skill))
        {
            SetMapSkillSlot(skill);
        }
        SetPetTransformSkillSlot(Data.GetPetTransformActiveIndex() is > 0 and var form ? Data.GetPetTransformActiveSkillIndex(form) : 0);
        this.Hear(CNetHandler.s_Instance.SkillLost, CloseMapSkillSlot);
        this.Hear(CNetHandler.s_Instance.PetFormChanged, SetPetTransformSkillSlot);
        this.Hear(CNetHandler.s_Instance.ZoneEntered, ShowPetForm);
    }

    private void ShowPetForm() => PetTransformSkillActive(CMapManager.HasInstance && CMapManager.s_Instance.IsPetTransformSkillActive);
}
