namespace Tiv;

/// <summary>Characters without a slot: the account has more characters than open slots.</summary>
internal sealed partial class CUILobbySelect
{
    private UIButton m_btnDisableCharacter = null!;
    private Node m_goDisableCharacterWindow = null!;
    private Label m_txtDisableCharacterCount = null!;
    private CUIListView m_disableCharacter = null!;
    private Node m_Text_Empty = null!;

    /// <summary>Hides the buttons for immediate deletion and for this list if the server has switched the feature off.</summary>
    public void ContentBlockCheckCharacterDirectDelete() =>
        m_btnCharDirectDelete.Node.ActiveSelf =
            m_btnDisableCharacter.Node.ActiveSelf = ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_DIRECTDELETE);

    /// <summary>Lists the characters beyond the open slots: those with the lowest levels.</summary>
    private void RefreshMyInactiveCharacterSlot()
    {
        m_disableCharacter.ReleaseAllObject();
        Data.SortMyPlayerDataBySlot();
        int count = Math.Max(Data.GetMyPlayerCount() - Data.m_nOpenSlotCount, 0);
        m_txtDisableCharacterCount.Text = $"{CLocalization.GetValue("DisableCharList")} {count}";
        m_Text_Empty.ActiveSelf = count == 0;
        m_disableCharacter.Node.ActiveSelf = count > 0;
        for (int index = 0; index < count; index++)
        {
            if (Data.FindMyPlayerByIndex(Data.m_nOpenSlotCount + index) is { } character)
            {
                m_disableCharacter.AddObject<CUILobbyDisableCharacterSlot>().SetSlot(character);
            }
        }
        m_goDisableCharacterWindow.ActiveSelf = true;
    }

    /// <summary>Called from the window's template.</summary>
    private void CloseInactive() => m_goDisableCharacterWindow.ActiveSelf = false;
}

/// <summary>A character without a slot, in the list.</summary>
internal sealed class CUILobbyDisableCharacterSlot : CUIBase
{
    private Picture m_imgCharacter = null!;
    private Label m_txtName = null!;
    private Label m_txtLevel = null!;

    public void SetSlot(CNetData.CPlayerLoginData player)
    {
        m_imgCharacter.Sprite = CGameUtility.GetClassFaceSprite((EPlayerClass)player.m_bClass, player.m_bHair);
        m_txtName.Text = player.m_strPlayerName;
        m_txtLevel.Text = LobbyHelper.LevelAndClass(player);
    }
}
