using static Tiv.LocalWorld.Game.BossRun.EPhase;
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>
/// Fights of parties against a boss, one party on each map at a time. After the boss has fallen in time, each player chooses a
/// card with a reward. Those who don't choose get a random card, and those who stay are sent home.
/// </summary>
internal sealed partial class BossRunRequests(World world) : Requests(world)
{
    private const double LooksEvery = 1, TakesHomeEvery = 5, Grace = 10;

    private readonly Dictionary<uint, BossRun> _runs = [];
    private double _untilLook;
    private double _untilHome;

    private Field Field => World.Get<Field>();
    private CGameTable.CGameConfig Rules => Field.Data.Config;

    /// <summary>Sends a room's members to their boss. False while another party is there.</summary>
    public bool Begin(WaitingRoom room)
    {
        Zone zone = Field.Zone(room.Map)!;
        if (_runs.TryGetValue(room.Map, out BossRun? other)
            && (zone.Heroes.Count > 0 || Field.Heroes.Any(hero => IsAwaited(other, hero)))
            && other.Phase != Over)
        {
            return false;
        }
        double ends = Field.Time + Rules.STYLE_ENTER_COUNTDOWN_TIME + zone.Data.Dungeons[room.Map].Dungeon_PlayTime;
        BossRun run = _runs[room.Map] = new BossRun(room, ends);
        zone.Renew();
        room.Members.OfType<Rival>().ToList().ForEach(zone.Add);
        room.Heroes.ToList().ForEach(hero => Call(hero, run));
        return true;
    }

    private static void Call(Hero hero, BossRun run)
    {
        hero.OpenWay(run.Map);
        hero.Send(Answers.SC_WAITROOM_WARP_NOTI(run.Map, run.Room));
    }

    /// <summary>Called when a player who was sent to the boss doesn't go there.</summary>
    public void Withdraw(Hero hero)
    {
        foreach (BossRun run in _runs.Values)
        {
            run.Called.Remove(hero.Id);
        }
    }

    /// <summary>Draws a card for a player who can't choose any more.</summary>
    public void Settle(Hero hero)
    {
        foreach (BossRun run in _runs.Values.Where(run => run.Choosing.Contains(hero.Id)))
        {
            Deal(hero, run, 1 + Field.Luck.Next(CardsOf(run).Count), ERR_SUCCESS, mine: false);
        }
    }

    /// <summary>Whether a player was sent to the boss and may still arrive.</summary>
    private static bool IsAwaited(BossRun run, Hero hero) =>
        run.Called.Contains(hero.Id) && hero.Ticket.Map == run.Map && hero.Ticket.Until >= ServerClock.Now;

    /// <summary>End of the fight on a map, on the server's clock; 0 if there is none.</summary>
    public long EndOf(uint map) =>
        _runs.TryGetValue(map, out BossRun? run) && run.Phase == Runs ? ServerClock.Now + (long)(run.Ends - Field.Time) : 0;

    /// <summary>Ends the present phase on a map, for tests.</summary>
    public void Hurry(uint map)
    {
        if (_runs.TryGetValue(map, out BossRun? run))
        {
            run.Ends = Field.Time;
        }
    }

    public override Protocol.ErrorCode MayEnter(Character character, Hero? hero, CGameTable.SMapData map)
    {
        bool may = hero == null
            || map.MapType != EMapType.MT_STYLE_DUNGEON
            || hero.Zone.Map.Id == map.Index
            || (_runs.TryGetValue(map.Index, out BossRun? run) && IsAwaited(run, hero));
        return may ? ERR_SUCCESS : ERR_NO_ROOM;
    }

    public override void Receive(Hero hero, Zone zone)
    {
        if (_runs.TryGetValue(zone.Map.Id, out BossRun? run))
        {
            run.Called.Remove(hero.Id);
            hero.Team = BossRun.Side;
        }
    }

    /// <summary>Begins the choice of cards when the boss has fallen. Everybody there also gets the fixed reward.</summary>
    public override void Fell(Fighter by, Fighter target)
    {
        if (target is not Monster { IsBoss: true } || _runs.GetValueOrDefault(target.Zone.Map.Id) is not { Phase: Runs } run)
        {
            return;
        }
        (run.Phase, run.Ends) = (Cards, Field.Time + Rules.Choice_Reward_Time + 1);
        run.Called.Clear();
        foreach (Hero hero in target.Zone.Heroes.ToArray())
        {
            run.Choosing.Add(hero.Id);
            DungeonRewards.Clear(hero, run.Map);
            DungeonRewards.TellEnd(hero, run.Map, ERR_SUCCESS, Rules.Choice_Reward_Time);
        }
    }

    /// <summary>
    /// Repeats what players have missed by a lost connection: the call to the boss, the choice of cards with its full time, the
    /// card they got, or the reason why they are sent home.
    /// </summary>
    public override void Done(Hero hero, EQuestMissionType deed, uint which, int count)
    {
        if (deed == EQuestMissionType.QMT_ENTER_SCENE
            && hero.IsBack
            && _runs.Values.FirstOrDefault(run => IsAwaited(run, hero)) is { } missed)
        {
            Call(hero, missed);
        }
        if (deed != EQuestMissionType.QMT_ENTER_SCENE || _runs.GetValueOrDefault(which) is not { Phase: not Runs } run)
        {
            return;
        }
        if (run.Choosing.Contains(hero.Id))
        {
            run.Ends = Field.Time + Rules.Choice_Reward_Time + 1;
            DungeonRewards.TellEnd(hero, run.Map, ERR_SUCCESS, Rules.Choice_Reward_Time);
        }
        else if (hero.IsBack && run.Dealt.TryGetValue(hero.Id, out CNetMsg? card))
        {
            hero.Send(card);
            // gives players time to read the result before they are sent home
            _untilHome = Math.Max(_untilHome, Rules.CHOICE_REWARD_AFTER_DELAY_TIME + Grace);
        }
        else if (hero.IsBack && run is { Phase: Over, Dealt.Count: 0 })
        {
            DungeonRewards.TellEnd(hero, run.Map, ERR_GUILDRACE_DUNGEON_OVERTIME, 0);
        }
    }

    public override void Tick(double seconds)
    {
        if ((_untilLook -= seconds) > 0)
        {
            return;
        }
        _untilLook = LooksEvery;
        foreach (BossRun run in _runs.Values.Where(run => run.Ends <= Field.Time && run.Phase != Over))
        {
            End(run);
        }
        if ((_untilHome -= LooksEvery) <= 0)
        {
            _untilHome = TakesHomeEvery;
            TakeHome();
        }
    }

    /// <summary>Chooses a card. Only the first choice counts; later requests get the same answer again.</summary>
    [Request(Protocol.CS_CHOICE_REWARD_PICK_REQ)]
    private void Pick(Hero hero, int row, int card)
    {
        BossRun? run = _runs.GetValueOrDefault(hero.Zone.Map.Id);
        if (run is { Phase: Cards } && run.Choosing.Contains(hero.Id))
        {
            bool right = row == Field.Data.Dungeons[run.Map].Choice_reward_ID && card >= 1 && card <= CardsOf(run).Count;
            Deal(hero, run, card, right ? ERR_SUCCESS : ERR_WRONG_PARAMETER, mine: true);
        }
        else
        {
            hero.Send(run?.Dealt.GetValueOrDefault(hero.Id) ?? Answers.SC_CHOICE_REWARD_PICK_ACK(0, card, ERR_TIME_EXPIRED));
        }
    }

    private void End(BossRun run)
    {
        Hero[] heroes = [.. Field.Zone(run.Map)!.Heroes];
        if (run.Phase == Runs)
        {
            Array.ForEach(heroes, hero => DungeonRewards.TellEnd(hero, run.Map, ERR_GUILDRACE_DUNGEON_OVERTIME, 0));
        }
        else
        {
            Array.ForEach([.. Field.Heroes.Where(hero => run.Choosing.Contains(hero.Id))], Settle);
        }
        _untilHome = run.Phase == Cards ? Rules.CHOICE_REWARD_AFTER_DELAY_TIME + Grace : TakesHomeEvery;
        run.Phase = Over;
    }

    private void Deal(Hero hero, BossRun run, int card, Protocol.ErrorCode result, bool mine)
    {
        CGameTable.SMapDataDungeon row = Field.Data.Dungeons[run.Map];
        if (result == ERR_SUCCESS)
        {
            run.Choosing.Remove(hero.Id);
            DungeonRewards.Give(hero, [CardsOf(run)[card - 1]]);
            // items on the ground are collected automatically, because the cards cover them and everybody is sent home afterwards
            World.Get<ThingRequests>().Gather(hero, Field.Zone(run.Map)!);
        }
        CNetMsg answer = Answers.SC_CHOICE_REWARD_PICK_ACK(0, card, result, run.Map,
            row.End_Teleport_Map_Id, (int)row.End_Teleport_Potal_ID, mine);
        if (result == ERR_SUCCESS)
        {
            run.Dealt[hero.Id] = answer;
        }
        hero.Send(answer);
    }

    private List<CGameTable.SDungeonReward_DataItem> CardsOf(BossRun run) =>
        Field.Data.DungeonRewards[(uint)Field.Data.Dungeons[run.Map].Choice_reward_ID].ListReward;

    /// <summary>Sends home all players who are still on the map after the end, also those who sign in there later.</summary>
    private void TakeHome()
    {
        bool HasEnded(uint map) =>
            Field.Data.Maps[map].MapType == EMapType.MT_STYLE_DUNGEON && _runs.GetValueOrDefault(map) is null or { Phase: Over };
        foreach (Hero hero in Field.Heroes.Where(hero => hero.IsInField && HasEnded(hero.Zone.Map.Id)).ToArray())
        {
            DungeonRewards.SendHome(hero, hero.Zone.Map.Id);
        }
    }
}
