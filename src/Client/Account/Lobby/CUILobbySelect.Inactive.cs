namespace Tiv;

/// <summary>Characters that have no place: the account has more of them than open places.</summary>
internal sealed partial class CUILobbySelect
{
    private UIButton m_btnDisableCharacter = null!;
    private Node m_goDisableCharacterWindow = null!;
    private Label m_txtDisableCharacterCount = null!;
    private CUIListView m_disableCharacter = null!;
    private Node m_Text_Empty = null!;

    /// <summary>Deleting at once and this list belong together; the server may switch both off.</summary>
    public void ContentBlockCheckCharacterDirectDelete() =>
        m_btnCharDirectDelete.Node.ActiveSelf = m_btnDisableCharacter.Node.ActiveSelf = ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_DIRECTDELETE);

    /// <summary>The lowest levels go without.</summary>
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

    /// <summary>Bound in the template.</summary>
    private void CloseInactive() => m_goDisableCharacterWindow.ActiveSelf = false;
}

/// <summary>A character without a place.</summary>
internal sealed class CUILobbyDisableCharacterSlot : CUIBase
{
    private Picture m_imgCharacter = null!;
    private Label m_txtName = null!;
    private Label m_txtLevel = null!;

    public void SetSlot(CNetData.CPlayerLoginData player)
    {
        m_imgCharacter.Sprite = CGameUtility.GetClassFaceSprite((EPlayerClass)player.m_bClass, player.m_bHair);
        (m_txtName.Text, m_txtLevel.Text) = (player.m_strPlayerName, LobbyHelper.LevelAndClass(player));
    }
}
