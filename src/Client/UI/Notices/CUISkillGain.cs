/*
 * Fills the notice with a skill's name and icon from the table, then opens it with m_fCloseTime as
 * its Life.
 */
namespace Tiv;

/// <summary>Announces a new skill.</summary>
[Window(UI_UID.SkillGain, "UI/UI_FX_SkillGain", Layer.GreatNotice)]
internal sealed class CUISkillGain : CUIPassingNotice
{
    [Widget] private Label m_Text = null!;
    [Widget] private Picture m_imgSkill = null!;
    [Authored] private float m_fCloseTime = 3;

    protected override float Life => m_fCloseTime;

    public void Show(uint skill)
    {
        if (CGameTable.PlayerSkill.GetValue(skill) is not { } row)
        {
            // An ID without a row closes the notice, so that an earlier skill doesn't stay on
            // show.
            Close();
            return;
        }
        m_Text.Text = CLocalization.Format("msg_skill_gain", row.m_Name);
        m_imgSkill.Sprite = CSpriteAtlas.GetSkillSprite(row.m_Icon);
        Open();
    }
}
