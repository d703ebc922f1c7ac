using R3;

namespace Tiv;

/// <summary>The portrait that stands beside the player's name, and its frame. What is locked can be tried on, but not saved.</summary>
[Window(UI_UID.PlayerProfile, "UI/ProfileWindow", Layer.Full, Button = "Btn_Profile")]
internal sealed class CUIPlayerProfile : CUIWindow
{
    [Widget] private CUIPreviewSlot previewSlot = null!;
    [Widget] private UIButton saveProfileButton = null!;
    [Widget] private CUIProfileScrollView profileFrameScrollView = null!;
    [Widget] private CUIProfileScrollView profileIconScrollView = null!;

    private static CNetData Data => CNetData.s_Instance;

    public override void Open()
    {
        base.Open();
        UISignal.SetSignal(UISignal.ESignalType.Btn_Profile, false);
        UpdateScrollViews();
        Select(Data.m_MyPlayer.m_nProfileImgIdx, Data.m_MyPlayer.m_nProfileFrameIdx);
        CNetHandler.s_Instance.cs_profile_list_req();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        profileIconScrollView.Initialize(CGameTable.PlayerProfile.GetDefaultProfileIndexListByIcon(), CGameTable.PlayerProfile.GetUnDefaultProfileIndexListByIcon(),
            icon => Select(icon, previewSlot.frameIndex));
        profileFrameScrollView.Initialize(CGameTable.PlayerProfile.GetDefaultProfileIndexListByFrame(), CGameTable.PlayerProfile.GetUnDefaultProfileIndexListByFrame(),
            frame => Select(previewSlot.iconIndex, frame));
        saveProfileButton.Clicked.Add(() => CNetHandler.s_Instance.cs_profile_change_req(previewSlot.iconIndex, previewSlot.frameIndex));
        Broker.Receive<UniRxMessage.UpdatePlayerProfiles>().Subscribe(_ => UpdateScrollViews()).EndWith(this);
        Broker.Receive<UniRxMessage.AddNewPlayerProfile>().Subscribe(_ => UpdateScrollViews()).EndWith(this);
        Broker.Receive<UniRxMessage.ChangePlayerProfile>().Subscribe(_ => CheckButton()).EndWith(this);
    }

    private void Select(int icon, int frame)
    {
        previewSlot.Set(icon, frame);
        profileIconScrollView.SelectSlot(icon);
        profileFrameScrollView.SelectSlot(frame);
        CheckButton();
    }

    private void UpdateScrollViews()
    {
        profileIconScrollView.UpdateLocks(Data.Profiles.Where(static owned => owned.ProfileType != CNetData.StProfile.Frame));
        profileFrameScrollView.UpdateLocks(Data.Profiles.Where(static owned => owned.ProfileType == CNetData.StProfile.Frame));
        foreach (CNetData.StProfile fresh in Data.NewProfiles)
        {
            (fresh.ProfileType == CNetData.StProfile.Frame ? profileFrameScrollView : profileIconScrollView).SetNew(fresh.Index);
        }
        Data.NewProfiles.Clear();
        CheckButton();
    }

    /// <summary>What one wears counts as owned, even when it belongs to another class.</summary>
    private void CheckButton()
    {
        CNetData.CPlayerGameData player = Data.m_MyPlayer;
        bool same = (previewSlot.iconIndex, previewSlot.frameIndex) == (player.m_nProfileImgIdx, player.m_nProfileFrameIdx);
        CGameUtility.SetButtonActive(saveProfileButton, !same
            && (previewSlot.iconIndex == player.m_nProfileImgIdx || profileIconScrollView.IsUnlocked(previewSlot.iconIndex))
            && (previewSlot.frameIndex == player.m_nProfileFrameIdx || profileFrameScrollView.IsUnlocked(previewSlot.frameIndex)));
    }
}

/// <summary>How portrait and frame look together.</summary>
internal sealed class CUIPreviewSlot : CUIBase
{
    [Widget] private Picture iconImage = null!;
    [Widget] private Picture frameImage = null!;

    public int iconIndex { get; private set; }
    public int frameIndex { get; private set; }

    public void Set(int icon, int frame)
    {
        (iconIndex, frameIndex) = (icon, frame);
        (iconImage.Sprite, frameImage.Sprite) = (CGameUtility.GetCharacterProfileSprite(icon), CGameUtility.GetCharacterProfileSprite(frame));
    }
}
