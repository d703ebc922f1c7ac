namespace Tiv;

/// <summary>Chooses the next repeated notice: one group after another, each from its first line to its last, and then from the beginning.</summary>
internal sealed class RepeatMessageHelper(IReadOnlyList<CGameTable.SGameNoticeSet> sets, IReadOnlyDictionary<uint, List<string>> messages)
{
    private uint _group;
    private int _next;

    /// <summary>Shared, so that the order goes on when the display is made anew.</summary>
    public static RepeatMessageHelper s_Instance { get; } =
        new(CGameTable.GameNoticeSetData.ListContainer, CGameTable.GameNoticeData.DicGroupMessageList);

    /// <summary>The next notice; null if no group is active.</summary>
    public (string Color, string Message)? Next(DateTime now)
    {
        CGameTable.SGameNoticeSet[] active =
            [.. sets.Where(set => set.Start_Time <= now && now <= set.End_Time && messages.ContainsKey(set.GroupID))];
        if (active.Length == 0)
        {
            return null;
        }
        int place = Array.FindIndex(active, set => set.GroupID == _group);
        if (place < 0)
        {
            place = Math.Max(0, Array.FindIndex(active, set => set.GroupID > _group));
            _next = 0;
        }
        else if (_next >= messages[_group].Count)
        {
            place = (place + 1) % active.Length;
            _next = 0;
        }
        _group = active[place].GroupID;
        return (active[place].Color, messages[_group][_next++]);
    }
}
