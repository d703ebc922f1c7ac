using static Tiv.CLocalization;

namespace Tiv;

/// <summary>A page that lists players. A row is kept as long as its player is listed, so that nobody is interrupted while typing in it.</summary>
internal abstract class PeopleView : CUIGroupView
{
    [Widget] private CUIDictionaryView m_listPeople = null!;
    [Widget] private Label m_txtGuide = null!;

    protected static CNetHandler Net => CNetHandler.s_Instance;
    protected static CNetData.CFriendData Known => CNetData.s_Instance.m_FriendData;

    /// <summary>How long ago a player was last online, in minutes, hours or days.</summary>
    public static string Seen(long left)
    {
        const long Minute = 60, Hour = 60 * Minute, Day = 24 * Hour;
        if (left == 0)
        {
            return GetValue("Text_FriendOnline");
        }
        long ago = GameTimer.GetServerTime() - left;
        (long number, string unit) = ago >= Day ? (ago / Day, "sys_day")
            : ago >= Hour ? (ago / Hour, "sys_time")
            : (Math.Max(1, ago / Minute), "sys_minute");
        return $"{number}{GetValue(unit)} {GetValue("sys_ago")}";
    }

    /// <summary>Clears the red dot for new friends.</summary>
    protected static void HaveBeenSeen() => UISignal.SetSignal(UISignal.ESignalType.Tap_Friend_Friend, false);

    protected abstract void Show();

    protected void Show<TSlot, TPerson>(IReadOnlyCollection<TPerson> people, Func<TPerson, int> uid, Action<TSlot, TPerson> fill)
        where TSlot : Component
    {
        HashSet<uint> shown = [.. people.Select(person => (uint)uid(person))];
        foreach (uint gone in m_listPeople.Dictionary.Keys.Where(key => !shown.Contains(key)).ToArray())
        {
            m_listPeople.ReleaseObject(gone);
        }
        int place = 0;
        foreach (TPerson person in people)
        {
            Node row = m_listPeople.AddObject((uint)uid(person));
            row.Index = place++;
            fill(row.Get<TSlot>()!, person);
        }
        m_txtGuide.Node.ActiveSelf = people.Count == 0;
    }

    protected override void OnDraw() => Show();

    protected override void OnVisible(bool visible)
    {
        if (visible)
        {
            HaveBeenSeen();
        }
    }
}
