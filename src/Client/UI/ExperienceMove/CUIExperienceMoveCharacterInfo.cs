/*
 * Fills one panel with a character's class picture, name, level and share of experience, or
 * switches it to its empty state. The three filling methods differ only in the values that they
 * hand to Show, so one panel type serves the giver, the receiver and the receiver's future state.
 */
namespace Tiv;

/// <summary>A character that gives or receives experience, or what the receiver will become.</summary>
internal sealed class CUIExperienceMoveCharacterInfo : CUIBase
{
    [Widget] private Node m_Group_info = null!;
    [Widget] private Node m_Group_None = null!;
    [Widget] private Picture m_Image_Character_Class = null!;
    [Widget] private Label m_Text_Character_Name = null!;
    [Widget] private Label m_Text_Character_Level = null!;
    [Widget] private Label m_Text_Character_Exp = null!;
    [Widget] private Button m_Btn_Select = null!;

    /// <summary>Only the receiving character can be chosen.</summary>
    public void HideSelect() => m_Btn_Select.Node.ActiveSelf = false;

    public Signal SelectClicked => m_Btn_Select.Clicked;

    public void SetData_None() => (m_Group_info.ActiveSelf, m_Group_None.ActiveSelf) = (false, true);

    /// <summary>
    /// Name, class and level come from the argument, but the experience from the shared property
    /// data, so this fits only the player's own character.
    /// </summary>
    public void SetData_Giver(CNetData.CPlayerGameData me) =>
        Show(me.m_strPlayerName, me.m_bClass, me.m_bLevel, CNetData.s_Instance.m_PropertyData.Exp);

    public void SetData_Reciver(CNetData.StProcurerPlayerData receiver) =>
        Show(receiver.m_strChName, receiver.m_nClassType, receiver.m_nCurrentLevel, receiver.m_lCurrentExp);

    /// <summary>
    /// The level and experience after the transfer arrive with the receiver's data; nothing is
    /// calculated here.
    /// </summary>
    public void SetData_Result(CNetData.StProcurerPlayerData receiver) =>
        Show(receiver.m_strChName, receiver.m_nClassType, receiver.m_nToLevel, receiver.m_lToExp);

    private void Show(string name, int playerClass, int level, long exp)
    {
        (m_Group_info.ActiveSelf, m_Group_None.ActiveSelf) = (true, false);
        m_Image_Character_Class.Sprite = CGameUtility.GetClassSprite((EPlayerClass)playerClass);
        m_Text_Character_Name.Text = name;
        m_Text_Character_Level.Text = StringHelper.Level(level);
        // The percentage depends on class and level, so all three values must describe the same
        // state.
        m_Text_Character_Exp.Text = CGameUtility.ExpToPercent(playerClass, level, exp);
    }
}
