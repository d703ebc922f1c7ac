/*
 * Answers what players ask during a castle war and sends them its state: times, health of objects,
 * crowns, scores and the result. Methods marked with Request take a player's message, check it
 * against the phase, sides and guilds that the war keeps, and reply even when they refuse. Call,
 * Tick, Fight, Take, Leave and End drive the other senders as the war moves on. Repairs are the
 * main change made here: Repair restores an object and sets _news, and Tick then sends the new
 * health to the fighters. Times are kept in field time and pass through Told before they are sent.
 */
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>Requests and messages during the war for a castle.</summary>
internal sealed partial class Siege
{
    private const int LordOfCastle = 1, LordOfDomain = 2;

    /// <summary>Number of repairs of each object.</summary>
    private readonly Dictionary<uint, int> _repairs = [];
    /// <summary>
    /// Field time of the last repair, shared by all objects of the castle. Negative infinity makes
    /// the first repair pass the cooldown check, because the time elapsed is then infinite.
    /// </summary>
    private double _mended = double.NegativeInfinity;

    [Request(Protocol.CS_GUILD_SIEGEWARFARE_CAN_ENTER_REQ)]
    private void CanEnter(Hero hero)
    {
        Greet(hero);
        hero.Send(Answers.SC_GUILD_SIEGEWARFARE_CAN_ENTER_ACK(0, 0, _castle, MayJoin(hero), Told(_since)));
    }

    /// <summary>Marks a target for the whole guild, at its master's request; 0 removes the mark.</summary>
    [Request(Protocol.SC_ZONE_GUILD_TARGET_REQ)]
    private void Aim(Hero hero, byte type, int target)
    {
        // A player without a guild gives null here, which isn't equal to GUP_MASTER, so hero.Guild
        // is never null where may is true.
        bool may = hero.Team != 0 && hero.Guild?.Members.Find(member => member.Uid == hero.Id)?.Position == EGuildUserPosition.GUP_MASTER;
        hero.Send(Answers.SC_ZONE_GUILD_TARGET_ACK(type, (uint)target, may ? ERR_SUCCESS : ERR_NOT_GUILD_MASTER));
        if (may)
        {
            World.Guilds.Tell(hero.Guild!, Answers.SC_ZONE_GUILD_TARGET_NOTI((EObjectBaseType)type, target));
            // The old mark goes first, so 0 or a number that belongs to no fighter in the player's
            // zone leaves the guild without a mark.
            _marks.Remove(hero.Guild!.Uid);
            if (hero.Zone.Find((uint)target) is Fighter marked)
            {
                _marks[hero.Guild.Uid] = marked;
                World.Get<ChatRequests>().Call(hero.Zone.Entities.OfType<Rival>(), hero.Team, "order");
            }
        }
    }

    [Request(Protocol.CS_GUILD_SIEGEWARFARE_OBJ_REGEN_LIST_REQ)]
    private void Repairs(Hero hero)
    {
        Greet(hero);
        List<SiegeWarEquipInfo> broken = [.. Mendable(hero).Select(thing => new SiegeWarEquipInfo
        {
            nObjectType = (int)thing.Fighter.Kind,
            nObjectUID = (int)thing.Fighter.Id,
            nHp = thing.Fighter.Health,
            nMaxHp = thing.Fighter.MaxHealth,
            nBatchIndex = (int)thing.Place,
            nRegenCount = _repairs.GetValueOrDefault(thing.Place),
        })];
        hero.Send(Answers.SC_GUILD_SIEGEWARFARE_OBJ_REGEN_LIST_ACK(0, LastRepair, ServerClock.Now, broken));
    }

    [Request(Protocol.CS_GUILD_SIEGEWARFARE_OBJ_REGEN_REQ)]
    private void Repair(Hero hero, uint unused, int type, uint place)
    {
        // Without a match, the default tuple has a null Fighter. Price then uses its last case,
        // and the result is ERR_NO_TARGET.
        Fighter? thing = Mendable(hero).FirstOrDefault(thing => thing.Place == place && (int)thing.Fighter.Kind == type).Fighter;
        (int most, EPropertType coin, int price) = Price(thing);
        // Payment comes last, so a repair refused by an earlier check costs nothing. The cooldown
        // error also stands for an object that has used up its repairs. With a cooldown of 30 and
        // a last repair at 100, a request at 129 is refused and one at 130 goes on to the payment.
        Protocol.ErrorCode result = thing == null ? ERR_NO_TARGET
            : thing.Health == thing.MaxHealth ? ERR_SIEGE_OBJ_ALREADY_REGEN
            : Field.Time - _mended < Rules.Siege_Regen_Cooltime || _repairs.GetValueOrDefault(place) >= most ? ERR_SIEGE_OBJ_REGEN_COOLTIME
            : hero.Pay(coin, price);
        if (result == ERR_SUCCESS)
        {
            _mended = Field.Time;
            _repairs[place] = _repairs.GetValueOrDefault(place) + 1;
            (thing as Target)?.Restore(Keepers);
            (thing as Guard)?.Restore(Keepers);
            _news = true;
        }
        // Repairs that remain, whereas the list in Repairs sends those already used. With a limit
        // of 3, the second repair gives 3 - 2 = 1. PutUp clears the counts, so they start again
        // when the sides change.
        int left = most - _repairs.GetValueOrDefault(place);
        hero.Send(Answers.SC_GUILD_SIEGEWARFARE_OBJ_REGEN_ACK(hero.Id, LastRepair, ServerClock.Now, type, (int)place, result, left));
    }

    /// <summary>
    /// Sends 0 until something has been repaired, because negative infinity can't be converted into
    /// server time.
    /// </summary>
    private long LastRepair => double.IsFinite(_mended) ? Told(_mended) : 0;

    /// <summary>Objects and guards that the player can repair. Only the side that holds the castle can do that.</summary>
    private IEnumerable<(Fighter Fighter, uint Place)> Mendable(Hero hero)
    {
        // Both repair requests rely on this check: attackers, and everybody outside a war, get an
        // empty list or ERR_NO_TARGET. The phase is tested before Ground is used, which needs a
        // castle with a zone.
        if (_phase == EPhase.None || hero.Team != Keepers)
        {
            return [];
        }
        IEnumerable<(Fighter, uint)> objects = Objects
            .Where(static target => target.CanBeMended)
            .Select(static target => ((Fighter)target, target.Placement.Index));
        IEnumerable<(Fighter, uint)> guards = Ground.Entities
            .OfType<Guard>()
            .Where(static guard => guard.CanBeMended)
            .Select(static guard => ((Fighter)guard, guard.Placement.Index));
        return objects.Concat(guards);
    }

    /// <summary>
    /// The order of cases matters: gates must come before the general Target case. Guards, and
    /// null, fall to the last one.
    /// </summary>
    private (int Most, EPropertType Coin, int Price) Price(Fighter? thing) => thing switch
    {
        Target { Sort: EDestroyObjectType.E_SIEWAR_CASTLE_GATE } =>
            (Rules.Siege_Door_Regen_Cnt, (EPropertType)Rules.Siege_Door_Regen_Money_Type, Rules.Siege_Door_Regen_Money_Value),
        Target => (Rules.Siege_Portal_Regen_Cnt, (EPropertType)Rules.Siege_Portal_Regen_Money_Type, Rules.Siege_Portal_Regen_Money_Value),
        _ => (Rules.Siege_NPC_Regen_Cnt, (EPropertType)Rules.Siege_NPC_Regen_MoneyType, Rules.Siege_NPC_Regen_Money_Value),
    };

    /// <summary>Converts a time of the field into server time.</summary>
    private long Told(double time) => ServerClock.Now + (long)Math.Round(time - Field.Time);

    private void TellAll() => Field.Listeners.ForEach(Greet);

    /// <summary>
    /// During a war, players for whom WarMaps.Call returns false get zero for both times. Told
    /// turns that into the moment when field time was 0: with server time 1000 and field time 300,
    /// both become 700. Only Take asks for the changed form, after Fight has set _since and _end
    /// anew.
    /// </summary>
    private void TellTimes(Hero hero, bool changed)
    {
        (double start, double end) = _phase == EPhase.None || WarMaps.Call(hero, _castle) ? (_start, _end) : default;
        var plan = new CNetData.CSiegeWarJoinInfo
        {
            Unused = Told(start),
            m_nSiegeWarStartTime = Told(start),
            m_nSiegeWarEndTime = Told(end),
            Told = ServerClock.Now,
        };
        hero.Send(changed
            ? Answers.SC_GUILD_SIEGEWARFARE_CHANGEEND_TIME_ACK(plan, Told(_since), Told(end))
            : Answers.SC_GUILD_SIEGEWARFARE_TIME_ACK(plan));
    }

    /// <summary>Tells the health of all objects on the map for which sides fight.</summary>
    [Request(Protocol.SC_ZONE_SIEGEWARFARE_STATE_REQ)]
    public void TellObjects(Hero hero)
    {
        Target[] objects = [.. hero.Zone.Entities.OfType<Target>()];
        hero.Send(Answers.SC_ZONE_SIEGEWARFARE_STATE_ACK([.. objects.Select(target => new CNetData.CSiegeWarDestroyState
            {
                m_nObjUID = target.Id, m_nCurHp = target.Health, m_nMaxHp = target.MaxHealth,
                m_nBatchIndex = target.Placement.Index, m_byTeam = target.Team,
            })]));
    }

    /// <summary>Updates the crowns, because a guild may have a new master during the war.</summary>
    public void TellLords()
    {
        if (_phase != EPhase.None)
        {
            TellLords(Fighters);
        }
    }

    /// <summary>
    /// Tells players who wears a crown: the master of the castle's guild, and those of guilds that hold a domain. If a master
    /// isn't there, the first fighter of their side wears it.
    /// </summary>
    private void TellLords(IEnumerable<Hero> heroes)
    {
        List<(int Kind, uint Player)> lords = [];
        foreach (uint uid in _guilds.Where(static uid => uid != 0))
        {
            Guild? guild = World.Guilds.Find(uid);
            // Sides that are out or empty were skipped as 0. The castle's guild is listed even
            // without a domain, and as LordOfCastle if it has one.
            if (uid == _guilds[0] || guild is { Domain: not 0 })
            {
                // First throws if the guild has no rival, so _rivals must be filled before this
                // runs. PutUp places rivals for each side with a guild before it calls TellLords,
                // and Leave clears the guild of a side whose rivals it removes.
                uint leader = Field.Heroes.FirstOrDefault(hero => hero.Id == guild?.Master?.Uid)?.Id
                    ?? _rivals.First(rival => rival.Guild == uid).Id;
                lords.Add((uid == _guilds[0] ? LordOfCastle : LordOfDomain, leader));
            }
        }
        CNetMsg msg = Answers.SC_GUILD_SIEGEWARFARE_MASTER_LIST_ACK([.. lords.Select(static lord => (lord.Kind, 0u, lord.Player))]);
        foreach (Hero hero in heroes.Where(static hero => hero.IsInField).ToArray())
        {
            hero.Send(msg);
        }
    }

    private void TellDeeds(Hero hero)
    {
        Scoreboard.Deeds deeds = _scores.Of(hero);
        hero.Send(Answers.SC_SIEGEWARFARE_WAR_KILLDEAD_CNT_ACK(hero.Id, deeds.Kills, deeds.Assists, deeds.Deaths));
    }

    /// <summary>Gives the reward of the war, once to each player with points, also after a lost connection.</summary>
    private void Reward(Hero hero)
    {
        // Leave and End can both reach the same player, and _rewarded stops a second reward.
        // Points are tested first, so a player without any isn't entered in the set. Damage is
        // divided in whole numbers: 19 dealt and nothing else gives 0 points and no reward, 20
        // gives 1.
        if (_scores.Of(hero).Total > 0 && _rewarded.Add(hero.Id))
        {
            DungeonRewards.Give(World.Guilds.Hero(hero.Id) ?? hero, (uint)World.Data!.Wars.Castles[_castle].Siege_Reward_Id);
        }
    }

    /// <summary>Sends the result with the reward, and shows the way home.</summary>
    private void TellResult(Hero hero, byte winner)
    {
        Reward(hero);
        List<CNetData.SiegeWarContributeInfo> rows = [.. _scores.All.Select(deeds => deeds.Fill(new CNetData.SiegeWarContributeInfo
        {
            m_nAccountUID = (int)((deeds.Fighter as Hero)?.Account.Uid ?? 0),
            m_nPlayerUID = (int)deeds.Fighter.Id,
            m_nTeam = deeds.Fighter.Team,
            m_nGuildUID = (int)deeds.Guild,
            m_nDeadCount = deeds.Deaths,
            m_nTotalDeadCount = deeds.Deaths,
            nImediateReviveCount = (uint)_revivals!.Paid(deeds.Fighter.Id),
        }))];
        // Leave passes 0 as the winner, which is no side's number, so its players get the message
        // for a loss. The player's Team must still be set here; Leave resets it only afterwards.
        WarMaps.End(hero, hero.Team == winner ? ERR_RESULT_SIEGEWARFARE : ERR_LOSE_SIEGEWARFARE,
            Answers.SC_ZONE_SIEGEWARFARE_RESULT_ACK(winner, WinnersGold, rows, 0));
    }
}
