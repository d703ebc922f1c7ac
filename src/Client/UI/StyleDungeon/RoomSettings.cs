namespace Tiv;

/// <summary>The settings of a waiting room: who may come in, and with how many players the dungeon begins by itself.</summary>
internal sealed class RoomSettings : CUIBase
{
    [Widget] private UIToggle tgPublic = null!;
    [Widget] private UIToggle tgPrivate = null!;

    /// <summary>The party sizes, the smallest first.</summary>
    [Widget] private UIToggle[] m_tgAutoCount = [];
    private int[] _counts = [];

    public Signal<bool> OpenChanged { get; } = new();
    public Signal<int> CountChanged { get; } = new();

    public bool IsOpen => tgPublic.On;
    public int Count => _counts[Math.Max(0, Array.FindIndex(m_tgAutoCount, static toggle => toggle.On))];

    /// <summary>Shows the present settings, without raising the signals.</summary>
    public void Show(uint map, bool open, int count)
    {
        _counts = new SStyleDungeonUIInfo(map).Counts;
        tgPublic.SetQuietly(open);
        tgPrivate.SetQuietly(!open);
        for (int at = 0; at < m_tgAutoCount.Length; at++)
        {
            m_tgAutoCount[at].Node.ActiveSelf = at < _counts.Length;
            m_tgAutoCount[at].SetQuietly(at < _counts.Length && _counts[at] == count);
            m_tgAutoCount[at].Node.GetBelow<Label>()!.Text = at < _counts.Length ? $"{_counts[at]}" : "";
        }
    }

    /// <summary>Says why each setting can't be changed; null if it can.</summary>
    public void Lock(string? access, string? count)
    {
        tgPublic.WhyOff = tgPrivate.WhyOff = access;
        Array.ForEach(m_tgAutoCount, toggle => toggle.WhyOff = count);
    }

    protected override void OnCreate()
    {
        tgPublic.Changed.Add(OpenChanged.Raise);
        for (int at = 0; at < m_tgAutoCount.Length; at++)
        {
            int place = at;
            m_tgAutoCount[at].Changed.Add(on =>
            {
                if (on)
                {
                    CountChanged.Raise(_counts[place]);
                }
            });
        }
    }
}
