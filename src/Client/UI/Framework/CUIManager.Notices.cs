namespace Tiv;

/// <summary>Notices that pass by themselves: those that stand at the same place take turns, and all wait while something covers the display.</summary>
internal sealed partial class CUIManager
{
    private static readonly UI_UID[] s_atTop = [UI_UID.NoticeZonePopup, UI_UID.LevelupFX_1, UI_UID.LevelupFX_2];
    private static readonly UI_UID[] s_inMiddle = [UI_UID.CompletePopup, UI_UID.MissionAchievePopup, UI_UID.SkillGain, UI_UID.NoticeBattlePowerPopup];

    /// <summary>These cover the middle, too, though one can walk on below them.</summary>
    private static readonly UI_UID[] s_overNotices = [UI_UID.MainMenu, UI_UID.RewardPopup, UI_UID.ResultPopup, UI_UID.DungeonClearFX, UI_UID.DeathPopup];

    private readonly List<(UI_UID Uid, Action Tell)> _notices = [];
    private Node m_NoticeRoot = null!;

    private bool IsCovered => IsAnyWindowOpen || IsAnyVisible(s_overNotices, UI_UID.None);

    /// <summary>Nothing covers its place, and no other notice stands there. One that is on screen takes what is new at once.</summary>
    public bool CanTell(UI_UID uid) => m_NoticeRoot.ActiveSelf && !IsAnyVisible(s_atTop.Contains(uid) ? s_atTop : s_inMiddle, uid);

    public bool IsTopTaken => IsAnyVisible(s_atTop, UI_UID.None);

    /// <summary>Has the notice say something as soon as it is its turn.</summary>
    public void Tell<T>(UI_UID uid, Action<T> tell) where T : CUIPassingNotice => _notices.Add((uid, () =>
    {
        if (GetCreateWindow<T>(uid) is { } notice)
        {
            tell(notice);
        }
    }));

    private bool IsAnyVisible(UI_UID[] windows, UI_UID except)
    {
        foreach (UI_UID uid in windows)
        {
            if (uid != except && IsVisible(uid))
            {
                return true;
            }
        }
        return false;
    }

    private void TellNotices()
    {
        bool covered = IsCovered;
        if (m_NoticeRoot.ActiveSelf == covered)
        {
            if (covered)
            {
                m_NoticeRoot.ActiveBelow<CUIPassingNotice>().ForEach(static notice => notice.MakeWay());
            }
            m_NoticeRoot.ActiveSelf = !covered;
        }
        if (_notices.Count > 0 && _notices.FindIndex(notice => CanTell(notice.Uid)) is >= 0 and var next)
        {
            Action tell = _notices[next].Tell;
            _notices.RemoveAt(next);
            tell();
        }
    }
}
