using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>
/// The Uncle Below, a boss that appears once an hour. His pools, each for a range of levels, are open for three minutes or until
/// everybody is there. After that each pool runs by itself until its players are sent home.
/// </summary>
internal sealed partial class WorldBoss(World world) : Requests(world), IEvent
{
    private const int Group = 1, LastCall = 15;
    private readonly WarClock _clock = new();
    private List<UnclesPool> _pools = [];
    private CNetData.SWorldBossTime _doors;

    public Appointment When =>
        field ??= new Appointment(TimeSpan.FromMinutes(World.Data!.Wars.Pools[0].WorldBoss_Alarm_Minute),
            TimeSpan.FromHours(1), OpenFor - LastCall);
    public bool IsOn => _pools.Count > 0;
    public bool IsOpen => _clock.IsRunning;
    private int OpenFor => World.Data!.Wars.Bosses.WorldBoss_Standby_Spawn;
    public override string Word => "boss";
    public override bool HappensOnce => true;

    public static CNetData.SWorldBossTime FromNow(int seconds) => new() { Start = ServerClock.Now, End = ServerClock.Now + seconds };

    /// <summary>For tests: "start" opens the pools; "next" ends the present phase at once, the fight with a victory.</summary>
    public override void Happen(Hero hero, string[] words)
    {
        switch (words.FirstOrDefault())
        {
            case "start" when !IsOn:
                Open(OpenFor);
                break;
            case "next" when IsOpen:
                _clock.Hurry();
                break;
            case "next":
                _pools.ToList().ForEach(static pool => pool.Hurry());
                break;
        }
    }

    public override void Tick(double seconds)
    {
        _clock.Tick(seconds);
        if (IsOpen || !IsOn)
        {
            return;
        }
        _pools.ForEach(pool => pool.Tick(seconds));
        if (_pools.TrueForAll(static pool => pool.IsOver))
        {
            _pools = [];
            World.Get<Field>().Heroes.ToList().ForEach(TellClosed);
        }
    }

    public override void Greet(Hero hero)
    {
        if (IsOpen)
        {
            TellOpen(hero);
        }
        else if (!IsOn)
        {
            TellClosed(hero); // a player with a lost connection may have missed the end
        }
    }

    public override Protocol.ErrorCode MayEnter(Character character, Hero? hero, CGameTable.SMapData map) =>
        hero == null || map.MapType != EMapType.MT_WORLDBOSS || hero.Zone.Map.Id == map.Index || IsOpen
            ? ERR_SUCCESS
            : ERR_WORLDBOSS_NO_OPEN_TIME;

    /// <summary>Sends home players who come back to a pool after its end.</summary>
    public override void Done(Hero hero, EQuestMissionType deed, uint which, int count)
    {
        if (deed != EQuestMissionType.QMT_ENTER_SCENE || hero.Zone.Data.Maps[which].MapType != EMapType.MT_WORLDBOSS)
        {
            return;
        }
        if (IsOpen
            && _doors.End - ServerClock.Now > LastCall
            && World.Get<Field>().Heroes.All(static other => other.Zone.Data.Maps[other.Zone.Map.Id].MapType == EMapType.MT_WORLDBOSS))
        {
            CloseIn(LastCall); // everybody who may take part is there
        }
        else if (IsOpen)
        {
            TellOpen(hero);
        }
        else if (_pools.Find(pool => pool.Map == which && !pool.IsOver) is { } pool)
        {
            pool.Welcome(hero);
        }
        else
        {
            DungeonRewards.SendHome(hero, which, hero is { IsBack: true, Result: not null } ? ERR_WORLD_BOSS_TRIAL_END : ERR_SUCCESS);
        }
    }

    /// <summary>The fighter is in a trial, in which everybody fights alone. Those who have fallen only watch.</summary>
    public bool IsTried(Fighter fighter) => _pools.Exists(pool => pool.IsTried(fighter));

    public override void Struck(Fighter by, Fighter target, int damage) => _pools.ForEach(pool => pool.Struck(by, target, damage));
    public override void Fell(Fighter by, Fighter target) => _pools.ForEach(pool => pool.Fell(target));

    public void TellResult(uint player, int points, int place)
    {
        World.Guilds.Hero(player)?.TellResult(Answers.SC_WORLD_BOSS_RESULT_NOTI(points, place));
    }

    [Request(Protocol.CS_WORLD_BOSS_ENTER_INFO_REQ)]
    private void MayEnter(Hero hero, int map)
    {
        hero.Send(Answers.SC_WORLD_BOSS_ENTER_INFO_ACK(map, IsOpen && World.Data!.Maps.TryGetValue((uint)map, out CGameTable.SMapData row)
            && row.MapType == EMapType.MT_WORLDBOSS && hero.Level >= row.Level_Min && hero.Level <= row.Level_Max));
    }

    public void Begin() => Open(OpenFor - (int)(ServerClock.Now - When.Last));

    private void Open(int seconds)
    {
        _pools = [.. World.Data!.Wars.Pools
            .Where(static row => row.WorldBoss_Group == Group)
            .Select(row => new UnclesPool(World.Get<Field>().Zone((uint)row.Dungeon_Instance)!, row.Dun_Grade))];
        _pools.ForEach(static pool => pool.Open());
        CloseIn(seconds);
    }

    private void CloseIn(int seconds)
    {
        _doors = FromNow(seconds);
        _clock.Run(seconds, () => _pools.ForEach(static pool => pool.Fight()));
        World.Get<Field>().Listeners.ForEach(TellOpen);
    }

    private void TellOpen(Hero hero)
    {
        hero.Send(Answers.SC_WORLD_BOSS_OPEN_NOTI(Group, _doors));
    }

    private void TellClosed(Hero hero) =>
        hero.Send(Answers.SC_WORLD_BOSS_CLOSE_NOTI(World.Data!.Wars.Pools
            .First(static row => row.WorldBoss_Group == Group).Dungeon_Instance));
}
