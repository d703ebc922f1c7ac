/*
 * Writes the levels and experience of a finished transfer into four labels. The result supplies
 * the numbers, while the class needed for the percentages is that of the player's own character.
 */
namespace Tiv;

/// <summary>The character's level and experience before and after the transfer.</summary>
[Window(UI_UID.ExperienceMoveResultPopup, "UI/ExperienceMovePopup2", Layer.Popup)]
internal sealed class CUIExperienceMoveResultPopup : CUIPopup
{
    [Widget] private Label m_Text_PrevLevel = null!;
    [Widget] private Label m_Text_PrevExp = null!;
    [Widget] private Label m_Text_CurrentLevel = null!;
    [Widget] private Label m_Text_CurrentExp = null!;

    public void SetData(CNetData.CExperienceMoveResult result)
    {
        int playerClass = CNetData.s_Instance.m_MyPlayer.m_bClass;
        m_Text_PrevLevel.Text = StringHelper.Level(result.nPrevLevel);
        // The old amount is measured against the old level and the new amount against the new one,
        // since the percentage depends on the level.
        m_Text_PrevExp.Text = CGameUtility.ExpToPercent(playerClass, result.nPrevLevel, result.lPrevExp);
        m_Text_CurrentLevel.Text = StringHelper.Level(result.nCurrentLevel);
        m_Text_CurrentExp.Text = CGameUtility.ExpToPercent(playerClass, result.nCurrentLevel, result.lCurrentExp);
    }
}
