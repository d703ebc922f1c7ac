namespace Tiv;

/// <summary>Notices that pass by themselves: great news come before all others, small ones stand together, and all wait while something covers the display.</summary>
internal sealed partial class CUIManager
{
    /// <summary>So much higher are great news while two talk, whose faces are where they stand otherwise.</summary>
    private const float AboveHeads = 110;

    private readonly List<(UI_UID Uid, Action Tell, Func<bool>? StillTrue)> _notices = [];

    /// <summary>Great news that were told last.</summary>
    private (UI_UID Uid, Action Tell, Func<bool>? StillTrue) _told;
    private bool _goesOn;
    private float _lift;

    /// <summary>Something lies where news are told, if only a fall, which isn't counted among the open windows.</summary>
    public bool IsCovered => IsAnyWindowOpen || HidesNotices;

    /// <summary>Great news have room above the words, and would come too late if they waited for the end.</summary>
    public bool IsTalking => IsVisible(UI_UID.QuestDialogue);

    /// <summary>A hint is read, which nobody speaks.</summary>
    public bool IsHinting => GetWindow<CUIQuestDialogue>() is { IsVisible: true, HasSpeaker: false };

    /// <summary>Great news are read just now, or come next: everything else that comes by itself waits for them. Before a great creature they wait themselves, and its health is seen.</summary>
    public bool IsTellingGreat => m_NoticeRoot.ActiveSelf && (SeesFall || IsTaken(Layer.GreatNotice, UI_UID.None)
        || _notices.Exists(static notice => IsGreat(notice.Uid) && (!CMainCamera.FightsGreat || notice.Uid == UI_UID.GreatEnd)));

    /// <summary>The end of a great creature is told, or will be in a moment.</summary>
    public bool IsTellingEnd => m_NoticeRoot.ActiveSelf && (IsVisible(UI_UID.GreatEnd) || _notices.Exists(static notice => notice.Uid == UI_UID.GreatEnd));

    /// <summary>Lines of news wait until it is free and a talk has come to its end, and the rolling ones stay in the chat.</summary>
    public bool IsTopTaken => !IsDrawn || IsTalking || IsVisible(UI_UID.QuestAgreePopup) || IsVisible(UI_UID.QuestCompletePopup)
        || SeesFall || m_Lesson.TakesTop || IsVisible(UI_UID.RewardPopup) || IsVisible(UI_UID.WorldBossHUD)
        || IsTaken(Layer.TopNotice, UI_UID.None) || IsTaken(Layer.GreatNotice, UI_UID.None);

    /// <summary>Small news stand at the edge.</summary>
    public bool IsTellingMore => IsTaken(Layer.EdgeNotice, UI_UID.None);

    public bool IsTeaching => m_Lesson.IsTold;

    /// <summary>The player presses on: a talk or a journey waits for no great news then.</summary>
    public void GoOn() => _goesOn = IsTellingGreat;

    /// <summary>Nothing covers its place, and nothing as great stands there, in the world neither. One that is on screen takes what is new at once.</summary>
    public bool CanTell(UI_UID uid) => m_NoticeRoot.ActiveSelf && (uid == UI_UID.GreatEnd ? !IsTaken(Layer.GreatNotice, uid)
        : IsGreat(uid) ? !IsTaken(Layer.GreatNotice, uid) && !CMainCamera.FightsGreat && !SeesFall
        : !IsTalking && !IsTellingGreat && (WindowTable.Find(uid)!.Layer == Layer.EdgeNotice || !(IsTaken(Layer.TopNotice, uid) || CUIResources.s_Instance.Notice.IsShown)));

    /// <summary>Has the notice say something as soon as it is its turn.</summary>
    /// <param name="tell">Opens it.</param>
    /// <param name="stillTrue">For what may be over before that: then it isn't said any more.</param>
    public void Tell<T>(Action<T> tell, Func<bool>? stillTrue = null) where T : CUIPassingNotice => _notices.Add((WindowTable.NumberOf(typeof(T)), () =>
    {
        if (GetCreateWindow<T>() is { } notice)
        {
            notice.StillTrue = stillTrue;
            tell(notice);
        }
    }, stillTrue));

    /// <summary>A great creature falls before the player's eyes. The news of it comes first.</summary>
    private static bool SeesFall => CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.SeesFall;

    private bool HidesNotices
    {
        get
        {
            foreach (CUIWindow window in m_dicWindow.Values)
            {
                if (window.CoversNotices && window.IsVisible)
                {
                    return true;
                }
            }
            return false;
        }
    }

    private static bool IsGreat(UI_UID uid) => WindowTable.Find(uid)!.Layer == Layer.GreatNotice;

    private bool IsTaken(Layer place, UI_UID except)
    {
        foreach ((UI_UID uid, CUIWindow window) in m_dicWindow)
        {
            if (uid != except && window.IsVisible && WindowTable.Find(uid)?.Layer == place)
            {
                return true;
            }
        }
        return false;
    }

    private static void Show(Node notices, bool shown)
    {
        if (notices.ActiveSelf != shown)
        {
            if (!shown)
            {
                notices.ActiveBelow<CUIPassingNotice>().ForEach(static notice => notice.MakeWay());
            }
            notices.ActiveSelf = shown;
        }
    }

    /// <summary>Small news grow downwards, towards the card that offers something to put on.</summary>
    private void KeepEdgeAboveOffer()
    {
        UIBox edge = m_NoticeEdge.Get<UIBox>()!;
        float bottom = edge.Node.Position.Y + edge.Min.Y - _lift;
        Vector2 usual = edge.Offset - new Vector2(0, _lift);
        _lift = m_UIMainHUD?.Offer is { } offer ? Math.Max(0, offer.Node.Position.Y + offer.Max.Y - bottom) : 0;
        edge.Slide(usual + new Vector2(0, _lift));
    }

    private void TellNotices()
    {
        bool covered = HidesNotices || (IsAnyWindowOpen && !IsTalking);
        bool comesBack = !covered && !m_NoticeRoot.ActiveSelf;
        Show(m_NoticeRoot, !covered);
        Show(m_NoticePlaces, !IsTalking);
        m_NoticeRoot.Get<UIBox>()!.Offset = new Vector2(0, IsTalking ? AboveHeads : 0);
        if (comesBack && (IsTaken(Layer.TopNotice, UI_UID.None) || IsTaken(Layer.GreatNotice, UI_UID.None)))
        {
            CUIResources.s_Instance.Notice.MakeWay(); // a line that was said over the window
        }
        m_NoticeEdge.ActiveSelf = !IsTellingGreat && !IsTalking; // what was begun there goes on afterwards
        KeepEdgeAboveOffer();
        _goesOn &= IsTellingGreat;
        if (covered)
        {
            return;
        }
        KeepGreatFightFree();
        _notices.RemoveAll(static waiting => waiting.StillTrue?.Invoke() == false);
        if (_notices.Count == 0)
        {
            return;
        }
        int great = _notices.FindIndex(notice => IsGreat(notice.Uid) && CanTell(notice.Uid));
        if (great >= 0)
        {
            CloseWindow(UI_UID.NoticeZonePopup); // the map goes on saying where one is
            CUIResources.s_Instance.Notice.MakeWay();
        }
        int next = great >= 0 ? great : _notices.FindIndex(notice => CanTell(notice.Uid));
        if (next >= 0)
        {
            (UI_UID Uid, Action Tell, Func<bool>? StillTrue) notice = _notices[next];
            _told = great >= 0 ? notice : _told;
            _notices.RemoveAt(next);
            notice.Tell();
        }
    }

    /// <summary>A great creature comes while great news are read: the hero stands where they lie then. Unless there was time to read them, they come back afterwards.</summary>
    private void KeepGreatFightFree()
    {
        if (!CMainCamera.FightsGreat || _told.Uid is UI_UID.None or UI_UID.GreatEnd || GetWindow(_told.Uid) is not CUIPassingNotice { IsVisible: true } notice)
        {
            return;
        }
        notice.MakeWay();
        if (notice.IsVisible)
        {
            notice.Close();
            _notices.Insert(0, _told);
        }
    }
}
