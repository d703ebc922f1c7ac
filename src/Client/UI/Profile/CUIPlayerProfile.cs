namespace Tiv;

/// <summary>Chooses the portrait beside the player's name, and its frame. Locked ones can be previewed, but not saved.</summary>
[Window(UI_UID.PlayerProfile, "UI/ProfileWindow", Layer.Full, Button = "Btn_Profile")]
internal sealed class CUIPlayerProfile : CUIWindow
{
    [Widget] private CUIPreviewSlot previewSlot = null!;
    [Widget] private UIButton saveProfileButton = null!;
    [Widget] private CUIProfileScrollView profileFrameScrollView = null!;
    [Widget] private CUIProfileScrollView profileIconScrollView = null!;

    private static CNetData Data => CNetData.s_Instance;

    private bool IsWorn =>
        (previewSlot.iconIndex, previewSlot.frameIndex) == (Data.m_MyPlayer.m_nProfileImgIdx, Data.m_MyPlayer.m_nProfileFrameIdx);

    public override void Open()
    {
        base.Open();
        previewSlot.Set(Data.m_MyPlayer.m_nProfileImgIdx, Data.m_MyPlayer.m_nProfileFrameIdx);
        CNetHandler.s_Instance.cs_profile_list_req();
    }

    public override void Close()
    {
        Data.NewProfiles.Clear();
        base.Close();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        profileIconScrollView.Initialize(CGameTable.PlayerProfile.GetDefaultProfileIndexListByIcon(),
            CGameTable.PlayerProfile.GetUnDefaultProfileIndexListByIcon(),
            icon => previewSlot.Set(icon, previewSlot.frameIndex));
        profileFrameScrollView.Initialize(CGameTable.PlayerProfile.GetDefaultProfileIndexListByFrame(),
            CGameTable.PlayerProfile.GetUnDefaultProfileIndexListByFrame(),
            frame => previewSlot.Set(previewSlot.iconIndex, frame));
        saveProfileButton.Clicked.Add(() => CNetHandler.s_Instance.cs_profile_change_req(previewSlot.iconIndex, previewSlot.frameIndex));
    }

    /// <summary>The present portrait and frame can always be saved, even if they belong to another class.</summary>
    protected override void OnDraw()
    {
        profileIconScrollView.Show(previewSlot.iconIndex);
        profileFrameScrollView.Show(previewSlot.frameIndex);
        CNetData.CPlayerGameData player = Data.m_MyPlayer;
        int icon = previewSlot.iconIndex;
        int frame = previewSlot.frameIndex;
        bool hasIcon = icon == player.m_nProfileImgIdx || profileIconScrollView.IsUnlocked(icon);
        bool hasFrame = frame == player.m_nProfileFrameIdx || profileFrameScrollView.IsUnlocked(frame);
        CGameUtility.SetButtonActive(saveProfileButton,
            Needs.That(!IsWorn, "ERR_NOT_CHANGE_PROFILE")
                ?? Needs.That(hasIcon, "Opt_Profile_Locked")
                ?? Needs.That(hasFrame, "Opt_Profile_Locked"));
    }
}

/// <summary>A preview of the portrait with its frame.</summary>
internal sealed class CUIPreviewSlot : CUIBase
{
    [Widget] private Picture iconImage = null!;
    [Widget] private Picture frameImage = null!;

    public int iconIndex { get; private set; }
    public int frameIndex { get; private set; }

    public void Set(int icon, int frame)
    {
        (iconIndex, frameIndex) = (icon, frame);
        iconImage.Sprite = CGameUtility.GetCharacterProfileSprite(icon);
        frameImage.Sprite = CGameUtility.GetCharacterProfileSprite(frame);
    }
}
