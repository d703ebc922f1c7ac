namespace Tiv;

/// <summary>Notices that pass by themselves: those that stand at the same place take turns, and all wait while something covers the display.</summary>
internal sealed partial class CUIManager
{
    private static readonly UI_UID[][] s_noticePlaces =
    [
        [UI_UID.NoticeZonePopup, UI_UID.LevelupFX_1, UI_UID.LevelupFX_2],
        [UI_UID.CompletePopup, UI_UID.MissionAchievePopup, UI_UID.SkillGain, UI_UID.NoticeBattlePowerPopup],
    ];

    /// <summary>These cover the middle, too, though one can walk on below them.</summary>
    private static readonly UI_UID[] s_overNotices = [UI_UID.MainMenu, UI_UID.RewardPopup, UI_UID.ResultPopup, UI_UID.DungeonClearFX, UI_UID.DeathPopup];

    private readonly List<(UI_UID Uid, Action Tell)> _notices = [];
    private Node m_NoticeRoot = null!;

    private bool IsCovered => IsAnyWindowOpen || IsAnyVisible(s_overNotices, UI_UID.None);

    /// <summary>Nothing covers its place, and no other notice stands there. One that is on screen takes what is new at once.</summary>
    public bool CanTell(UI_UID uid)
    {
        bool free = m_NoticeRoot.ActiveSelf;
        foreach (UI_UID[] place in s_noticePlaces)
        {
            free &= !place.Contains(uid) || !IsAnyVisible(place, uid);
        }
        return free;
    }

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
                m_NoticeRoot.ActiveBelow<CUIPassingNotice>().ToList().ForEach(static notice => notice.MakeWay());
            }
            m_NoticeRoot.ActiveSelf = !covered;
        }
        for (int index = 0; index < _notices.Count; index++)
        {
            (UI_UID uid, Action tell) = _notices[index];
            if (CanTell(uid))
            {
                _notices.RemoveAt(index--);
                tell();
            }
        }
    }
}
