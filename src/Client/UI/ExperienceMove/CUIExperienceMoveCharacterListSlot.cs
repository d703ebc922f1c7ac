/*
 * Shows one character as a row and hands that character to the callback when its button is
 * clicked. OnCreate attaches one handler, which reads _select only at the click, so SetSlot can
 * fill the row again without adding a second handler.
 */
namespace Tiv;

/// <summary>Another character of the account that could receive the experience.</summary>
internal sealed class CUIExperienceMoveCharacterListSlot : CUIBase
{
    [Widget] private Picture m_Image_Class = null!;
    [Widget] private Label m_Text_Name = null!;
    [Widget] private Label m_Text_Level = null!;
    [Widget] private Label m_Text_Exp = null!;
    [Widget] private Button m_Btn_Select = null!;
    private Action? _select;

    public void SetSlot(Action<CNetData.StProcurerPlayerData> chosen, CNetData.StProcurerPlayerData character)
    {
        _select = () => chosen(character);
        m_Image_Class.Sprite = CGameUtility.GetClassSprite((EPlayerClass)character.m_nClassType);
        m_Text_Name.Text = character.m_strChName;
        m_Text_Level.Text = StringHelper.Level(character.m_nCurrentLevel);
        m_Text_Exp.Text = CGameUtility.ExpToPercent(character.m_nClassType, character.m_nCurrentLevel, character.m_lCurrentExp);
        // A character that can't receive the transfer still gets its row, but the button carries
        // the reason.
        CGameUtility.SetButtonActive(m_Btn_Select, Needs.That(character.m_bEnableTransfer, "ERR_NOT_ENOUGH_CONDITION"));
    }

    protected override void OnCreate() => m_Btn_Select.Clicked.Add(() => _select?.Invoke());
}
