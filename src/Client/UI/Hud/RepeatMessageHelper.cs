namespace Tiv;

/// <summary>Which notice comes next: one group after the other, each from its first line to its last, and then anew.</summary>
internal sealed class RepeatMessageHelper(IReadOnlyList<CGameTable.SGameNoticeSet> sets, IReadOnlyDictionary<uint, List<string>> messages)
{
    private uint _group;
    private int _next;

    /// <summary>Goes on where the display was left.</summary>
    public static RepeatMessageHelper s_Instance { get; } = new(CGameTable.GameNoticeSetData.ListContainer, CGameTable.GameNoticeData.DicGroupMessageList);

    /// <summary>Nothing while no group has anything to say.</summary>
    public (string Color, string Message)? Next(DateTime now)
    {
        CGameTable.SGameNoticeSet[] active = [.. sets.Where(set => set.Start_Time <= now && now <= set.End_Time && messages.ContainsKey(set.GroupID))];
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
