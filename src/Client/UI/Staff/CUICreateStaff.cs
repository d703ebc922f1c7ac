namespace Tiv;

/// <summary>Who made all this. Whoever watches to the end has earned something.</summary>
[Window(UI_UID.StaffPopup, "UI/StaffRoll", Layer.Screen)]
internal sealed class CUICreateStaff : CUIPopup
{
    private const int CREDIT_VIEW_LEVEL = 60;

    /// <summary>Plays behind the names.</summary>
    private const string m_strMovie = "Staff";

    private UIButton m_btnSkip = null!;
    private ScrollStaff m_Roll = null!;

    /// <summary>Of all who carried the lamp the player comes last, by name.</summary>
    private Label m_txtCarrier = null!;
    private Node m_goBlack = null!;

    private static CMovieManager Films => CUIResources.s_Instance.MovieManager;

    /// <summary>Where levels end earlier, the last one does.</summary>
    public static int LevelToWatch => Math.Min(CREDIT_VIEW_LEVEL, CGameTable.PlayerLevel.Highest);

    public static bool MayWatch => CNetData.s_Instance.GetMyPlayerLevel() >= LevelToWatch;

    public override void Open()
    {
        base.Open();
        m_goBlack.ActiveSelf = false;
        m_txtCarrier.Text = CNetData.s_Instance.m_MyPlayer.m_strPlayerName;
        CSoundManager.s_Instance.SetBGMPlay(false);
        Films.SetLoop(true);
        Films.onEnd = OnEndMovie;
        Films.OnLoadCacheFilePlay(m_strMovie);
        Films.SetSkip(false);
        if (!MayWatch)
        {
            Close();
        }
    }

    public override void Close()
    {
        if (IsVisible)
        {
            Films.SetLoop(false);
            Films.onEnd = null;
            Films.OnStop();
            CSoundManager.s_Instance.SetBGMPlay(true);
        }
        base.Close();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnSkip.Clicked.Add(Close);
        m_Roll.Ended.Add(OnComplete);
    }

    /// <summary>A film that can't be played leaves the names on black.</summary>
    private void OnEndMovie()
    {
        CSoundManager.s_Instance.SetBGMPlay(true);
        (Films.ACTIVE, Films.onEnd, m_goBlack.ActiveSelf) = (false, null, true);
    }

    private void OnComplete()
    {
        if (MayWatch)
        {
            CNetHandler.s_Instance.cs_achieve_client_complete_req(CreditAchievements.ACHIEVE_CREDIT_VIEW);
            CNetHandler.s_Instance.cs_achieve_client_complete_req(CreditAchievements.ACHIEVE_CREDIT_VIEW_SECOND);
            CNetHandler.s_Instance.cs_achieve_client_complete_req(CreditAchievements.ACHIEVE_CREDIT_VIEW_THIRD);
        }
        CUIManager.s_Instance.CloseAllActivePopup();
        Close();
    }
}
