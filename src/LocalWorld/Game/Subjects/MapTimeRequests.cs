namespace Tiv.LocalWorld.Game;

/// <summary>Maps that can only be visited for a limited time, or a limited number of times, each day. Players are sent home when their time is up.</summary>
internal sealed partial class MapTimeRequests(World world) : Requests(world)
{
    private const uint Town = 4;
    private const int RemindsEvery = 10;

    /// <summary>The map on which each player was a second ago.</summary>
    private readonly Dictionary<uint, uint> _maps = [];
    private double _second;

    public static bool IsUsedUp(Hero hero, uint map)
    {
        uint index = hero.Zone.Data.Maps.GetValueOrDefault(map).Map_Group_Index;
        return hero.Zone.Data.MapGroups.GetValueOrDefault(index) is { Index: > 0 } group
            && Left(hero, group) is { nUsableSecond: 0, nPlayCount: 0 };
    }

    public override void Tick(double seconds)
    {
        _second += seconds;
        if (_second < 1)
        {
            return;
        }
        _second--;
        foreach (Hero hero in World.Get<Field>().Present)
        {
            uint map = hero.Zone.Map.Id;
            bool came = _maps.TryGetValue(hero.Id, out uint before) && before != map;
            _maps[hero.Id] = map;
            if (hero.Zone.Data.MapGroups.GetValueOrDefault((uint)hero.Zone.Data.Maps[map].Map_Group_Index) is { Index: > 0 } group)
            {
                Spend(hero, group, came);
            }
        }
    }

    public override string Word => "night";

    /// <summary>For tests: resets the used time of all maps.</summary>
    public override void Happen(Hero hero, string[] words)
    {
        hero.Character.MapTimes = [];
        foreach (CGameTable.SMapGroup group in hero.Zone.Data.MapGroups.Values)
        {
            hero.Send(Answers.SC_PLAYER_MAP_LIMIT_NOTI(Left(hero, group)));
        }
    }

    private static void Spend(Hero hero, CGameTable.SMapGroup group, bool came)
    {
        bool timed = group.CheckType == MapGroupCheckType.E_MAP_CHECK_TIME;
        if (timed || came)
        {
            Used(hero, group).Add(1, (int)group.Play_Time_Reset_Period);
        }
        int late = Used(hero, group).Now - group.Play_Time;
        // repeated, because the first message may have been lost with the connection
        bool over = timed && late >= 0 && late % RemindsEvery == 0;
        if (came || over)
        {
            hero.Send(Answers.SC_PLAYER_MAP_LIMIT_NOTI(Left(hero, group)));
        }
        if (over)
        {
            UseRequests.SendTo(hero, (int)Protocol.ErrorCode.ERR_NO_ZONE_TIME, Town, 0);
        }
    }

    [Request(Protocol.CS_PLAYER_MAP_LIMIT_LIST_REQ)]
    private void List(Hero hero)
    {
        List<CNetData.CMapGroupData> groups = [];
        foreach (CGameTable.SMapGroup group in hero.Zone.Data.MapGroups.Values)
        {
            groups.Add(Left(hero, group));
        }
        hero.Send(Answers.SC_PLAYER_MAP_LIMIT_LIST_ACK(groups));
    }

    private static Purchases Used(Hero hero, CGameTable.SMapGroup group) =>
        (hero.Character.MapTimes ??= Written(hero)).GetOrCreateValue(group.Index);

    /// <summary>Used time of a ready-made character, from its description: the group of maps, and the seconds that are left.</summary>
    private static Dictionary<uint, Purchases> Written(Hero hero)
    {
        Dictionary<uint, Purchases> used = [];
        foreach (string[] words in WorldText.List(hero.Written("MapTime")).Select(static entry => entry.Split(' ')))
        {
            CGameTable.SMapGroup group = hero.Zone.Data.MapGroups[(uint)WorldText.Number(words[0])];
            used.GetOrCreateValue(group.Index).Add(group.Play_Time - (int)WorldText.Number(words[1]), (int)group.Play_Time_Reset_Period);
        }
        return used;
    }

    private static CNetData.CMapGroupData Left(Hero hero, CGameTable.SMapGroup group)
    {
        int used = Used(hero, group).Now;
        return new CNetData.CMapGroupData
        {
            nIndex = group.Index,
            nCheckType = (int)group.CheckType,
            nUsableSecond = Math.Max(0, group.Play_Time - used),
            nPlayCount = Math.Max(0, group.Play_Count - used),
        };
    }
}
