namespace Tiv;

/// <summary>The credits. Players who watch them to the end earn achievements.</summary>
[Window(UI_UID.StaffPopup, "UI/StaffRoll", Layer.Screen)]
internal sealed class CUICreateStaff : CUIPopup
{
    private const int CREDIT_VIEW_LEVEL = 60;

    /// <summary>
    /// The film behind the names. On the pier where they are carved, the player looks under the bench. Elsewhere it tells how they
    /// came to be there.
    /// </summary>
    private static string Movie => Scenes.Assets?.Get<Film>("Films/Names") is { Map: var pier } && pier == CNetHandler.s_Instance.MapID
        ? "Names" : "Staff";

    private UIButton m_btnSkip = null!;
    private ScrollStaff m_Roll = null!;

    /// <summary>The player's name, which ends the list of those who carried the lamp.</summary>
    private Label m_txtCarrier = null!;
    private Node m_goBlack = null!;

    /// <summary>Darkens the film behind the names, so that they can be read.</summary>
    private Node m_goShade = null!;

    private static CMovieManager Films => CUIResources.s_Instance.MovieManager;

    /// <summary>The level from which the credits can be watched, or the highest level if there are fewer.</summary>
    public static int LevelToWatch => Math.Min(CREDIT_VIEW_LEVEL, CGameTable.PlayerLevel.Highest);

    public static bool MayWatch => CNetData.s_Instance.GetMyPlayerLevel() >= LevelToWatch;

    /// <summary>No news lie across the names.</summary>
    public override Busy Holds => Busy.Scene;

    public override void Open()
    {
        base.Open();
        m_goBlack.ActiveSelf = false;
        m_txtCarrier.Text = CNetData.s_Instance.m_MyPlayer.m_strPlayerName;
        CSoundManager.s_Instance.SetBGMPlay(false);
        Films.SetLoop(true);
        Films.onEnd = OnEndMovie;
        Films.OnLoadCacheFilePlay(Movie);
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

    protected override void OnFrame()
    {
        base.OnFrame();
        m_goShade.ActiveSelf = m_Roll.HasCome;
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnSkip.Clicked.Add(Close);
        m_Roll.Ended.Add(OnComplete);
    }

    /// <summary>Shows the names on black if the film can't be played.</summary>
    private void OnEndMovie()
    {
        CSoundManager.s_Instance.SetBGMPlay(true);
        Films.ACTIVE = false;
        Films.onEnd = null;
        m_goBlack.ActiveSelf = true;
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
