namespace Tiv.LocalWorld.Game;

/// <summary>
/// The Raft, a fight against waves of creatures. It is open for the first minutes of each hour. Damage gives points until the
/// time is over, and each character's best score counts.
/// </summary>
internal sealed partial class RaftRequests(World world) : Requests(world)
{
    /// <summary>Seconds of each hour for which it is open.</summary>
    public const int OpenFor = 900;

    private const int Hour = 3600;

    /// <summary>Points per level of neighbours. A player who lets the character fight automatically, and falls, is about in the middle of the ranking.</summary>
    private const int PointsOfLevel = 120;

    /// <summary>Factor for the points of players who don't fall in the last wave.</summary>
    private const double Dry = 1.5;

    /// <summary>Distance at which a wave appears around the player.</summary>
    private const float ComesFrom = 6;
    private const int SecondsToLeave = 180;
    private const int Mates = 2;

    /// <summary>Seconds between two attacks of a neighbour, who leaves most points to the player.</summary>
    private const double MatesStrikeEvery = 4;

    /// <summary>Seconds before the first wave.</summary>
    private const int FirstWave = 5;
    private readonly Dictionary<uint, Run> _runs = [];
    private long _opened;
    private bool _told;

    private sealed class Run
    {
        public int Score;
        public bool IsOver, HasFallen;

        /// <summary>Server time at which the fight ends. Players see the same clock, which goes on even if the world was held up.</summary>
        public long Ends;

        /// <summary>Creatures of this player's waves. They disappear when the player leaves.</summary>
        public List<Monster> Creatures { get; } = [];

        /// <summary>Neighbours who fight beside the player.</summary>
        public List<Rival> Mates { get; } = [];
    }

    public bool IsOpen => ServerClock.Now < Start + OpenFor;
    private long Start => Math.Max(_opened, ServerClock.Now / Hour * Hour);

    public override void Tick(double seconds)
    {
        if (_told != IsOpen)
        {
            _told = IsOpen;
            foreach (Hero hero in World.Get<Field>().Listeners)
            {
                Tell(hero);
            }
        }
        foreach (Hero hero in World.Get<Field>().Present)
        {
            if (!IsRaft(hero.Zone))
            {
                if (_runs.Remove(hero.Id, out Run? left))
                {
                    Ebb(left);
                    Tell(hero);
                }
            }
            else if (_runs.TryAdd(hero.Id, new Run()))
            {
                Begin(hero, _runs[hero.Id]);
            }
            else if (ServerClock.Now >= _runs[hero.Id].Ends)
            {
                End(hero, _runs[hero.Id]);
            }
            else if (hero is { IsAlive: true, IsAtPeace: false })
            {
                // so that creatures also attack if they have lost sight of the player
                _runs[hero.Id].Creatures.ForEach(creature => creature.Struck(hero, 0));
            }
        }
    }

    private void Begin(Hero hero, Run run)
    {
        Tell(hero);
        Accompany(hero, run);
        CGameTable.SMapDataDungeon row = hero.Zone.Data.Dungeons[hero.Zone.Map.Id];
        run.Ends = ServerClock.Now + row.Dungeon_PlayTime;
        CGameTable.SSummonGroupData[] waves = [.. hero.Zone.Data.SummonGroups.Values
            .Where(group => group.WaveID == row.Wave_Id)
            .OrderBy(static group => group.Index)];
        for (int wave = 0; wave < waves.Length; wave++)
        {
            (uint group, int number) = (waves[wave].Index, wave + 1);
            hero.Zone.After(FirstWave + wave * row.Wave_CoolTime, () => Surge(Present(hero), run, group, number, waves.Length));
        }
    }

    /// <summary>Lets neighbours of about the player's level fight beside them, others than those who came with a friend.</summary>
    private static void Accompany(Hero hero, Run run)
    {
        Zone zone = hero.Zone;
        Rival[] aboard = [.. zone.Entities.OfType<Rival>()];
        int number = aboard.Select(static rival => rival.Number).DefaultIfEmpty().Max();
        foreach (NeighbourRow row in zone.Data.Neighbours
            .Where(row => row.Map == 0 && !Array.Exists(aboard, rival => rival.Name == row.Name))
            .OrderBy(row => Math.Abs(row.Level - hero.Level))
            .Take(Mates))
        {
            Rival? mate = null;
            Vector3 side = hero.Position + (run.Mates.Count == 0 ? -Elbows.Arrival : Elbows.Arrival) * Vector3.UnitX;
            mate = new Rival(++number, zone.Data, row.Level, team: 0, zone.Map.Ground.IsOpen(side) ? side : hero.Position, row)
            {
                StrikesEvery = MatesStrikeEvery,
                Aim = () => run.Creatures.Where(static creature => creature.IsAlive).MinBy(mate!.DistanceTo),
            };
            run.Mates.Add(mate);
            zone.Add(mate);
        }
    }

    /// <summary>Lets the next wave appear around a player.</summary>
    private void Surge(Hero hero, Run run, uint group, int number, int of)
    {
        if (run.IsOver || _runs.GetValueOrDefault(hero.Id) != run || !IsRaft(hero.Zone))
        {
            return;
        }
        hero.Send(Answers.SC_WAVE_START_NOTI(group, of, number));
        run.HasFallen = !hero.IsAlive;
        Vector3 ahead = hero.Position + ComesFrom * Vector3.UnitZ;
        Vector3[] places = [.. Standing.Places(hero.Zone.Map.Ground, hero.Position, ahead, static _ => false)
            .DefaultIfEmpty(hero.Position)];
        foreach (Wave wave in hero.Zone.Data.Waves.Where(wave => wave.Group == group))
        {
            var herd = new Herd(0, wave.Creature, 0, [], hero.Level + wave.Above);
            run.Creatures.AddRange(Enumerable.Range(0, wave.Count)
                .Select(each => hero.Zone.Spawn(herd, places[each * places.Length / wave.Count])));
        }
    }

    private static void Ebb(Run run)
    {
        run.Creatures.ForEach(static creature => creature.Zone.Remove(creature, EDisappearType.ED_Normal));
        run.Creatures.Clear();
        run.Mates.ForEach(static mate => mate.Leave());
        run.Mates.Clear();
    }

    public override void Fell(Fighter by, Fighter target)
    {
        if (target is Hero && _runs.TryGetValue(target.Id, out Run? run))
        {
            run.HasFallen = true;
        }
    }

    public override void Struck(Fighter by, Fighter target, int damage)
    {
        if (by is Hero hero && target is Monster && _runs.TryGetValue(hero.Id, out Run? run) && !run.IsOver)
        {
            run.Score += damage / Math.Max(1, World.Data!.Config.ColosseoScore);
        }
    }

    /// <summary>Whether the player may use the shop, which needs a number of points. It is open until the end of the visit.</summary>
    public bool MayShop(Hero hero) => _runs.GetValueOrDefault(hero.Id)?.Score >= World.Data!.Config.ClearShop_Colo_Point;

    public override void Greet(Hero hero) => Tell(hero);

    /// <summary>Tells the player whether the Raft is open. It is shown as closed to players who are inside, or whose level is too low.</summary>
    private void Tell(Hero hero)
    {
        CGameTable.SMapData raft = hero.Zone.Data.Maps.Values.First(static map => map.MapType == EMapType.MT_COLOSSEUM_DUNGEON);
        bool waits = IsOpen && hero.Level >= raft.Level_Min && !_runs.ContainsKey(hero.Id);
        var info = new CNetData.CColosseumUseInfo { m_nScheduleID = 1, m_tStartTime = Start, m_nEnterableTime = OpenFor };
        info.m_nMapIndex[0] = raft.Index;
        hero.Send(waits ? Answers.SC_COLOSSEUM_OPEN_NOTI(info) : Answers.SC_COLOSSEUM_CLOSE_NOTI());
    }

    /// <summary>Begins a new visit, unless the player is back after a lost connection.</summary>
    public override void Receive(Hero hero, Zone zone)
    {
        if (IsRaft(zone) && !hero.IsBack && _runs.Remove(hero.Id, out Run? left))
        {
            Ebb(left);
        }
    }

    /// <summary>Repeats the result for players who have missed it by a lost connection.</summary>
    public override void Done(Hero hero, EQuestMissionType deed, uint which, int count)
    {
        if (deed == EQuestMissionType.QMT_ENTER_SCENE && IsRaft(hero.Zone) && _runs.GetValueOrDefault(hero.Id) is { IsOver: true } run)
        {
            TellResult(hero, run);
        }
        else if (deed == EQuestMissionType.QMT_LEVEL_UP && !IsRaft(hero.Zone))
        {
            Tell(hero);
        }
    }

    public override string Word => "raft";

    /// <summary>For tests: "open", "end", or "wide" with a state of the open fight.</summary>
    public override void Happen(Hero hero, string[] words)
    {
        switch (words.FirstOrDefault())
        {
            case "open":
                _opened = ServerClock.Now;
                Tell(hero);
                break;
            case "end":
                End(hero, _runs.GetValueOrDefault(hero.Id));
                break;
            case "wide":
                World.Get<WideRaftRequests>().Turn(hero, (ESColosseumState)WorldText.Number(words.ElementAtOrDefault(1) ?? ""));
                break;
        }
    }

    [Request(Protocol.CS_COLOSSEUM_RANK_GET_REQ)]
    private void Ranking(Hero hero)
    {
        List<CNetData.CColosseumRank> ranks = Ranks();
        CNetData.CColosseumRank mine = ranks.Find(rank => rank.m_nPlayerUID == hero.Id) ?? new CNetData.CColosseumRank();
        hero.Send(Answers.SC_COLOSSEUM_RANK_GET_ACK(mine, ranks));
    }

    /// <summary>Answers that the fights between worlds are closed.</summary>
    [Request(Protocol.CS_CROSSWORLD_DUNGEON_INFO_REQ)]
    private void OtherWorlds(Hero hero)
    {
        hero.Send(Answers.SC_CROSSWORLD_DUNGEON_INFO_ACK([]));
    }

    private static bool IsRaft(Zone zone) => zone.Data.Maps[zone.Map.Id].MapType == EMapType.MT_COLOSSEUM_DUNGEON;

    private void End(Hero visitor, Run? run)
    {
        Hero hero = Present(visitor);
        if (run is not { IsOver: false } || _runs.GetValueOrDefault(hero.Id) != run || !IsRaft(hero.Zone))
        {
            return;
        }
        run.IsOver = true;
        Ebb(run);
        int score = run.Score = run.HasFallen ? run.Score : (int)(run.Score * Dry);
        hero.Character.RaftScore = Math.Max(hero.Character.RaftScore, score);
        CGameTable.SMapDataDungeon row = hero.Zone.Data.Dungeons[hero.Zone.Map.Id];
        CGameTable.CGameConfig rules = hero.Zone.Data.Config;
        if (score >= rules.ColosseoMinimumScore)
        {
            DungeonRewards.Give(hero, (uint)row.Clear_reward_ID);
            DungeonRewards.Give(hero, (uint)row.Join_reward_ID);
            DungeonRewards.Give(hero, row.Score_reward_ID, Math.Min(score, rules.ColosseoScoreMax) / Math.Max(1, rules.ColosseoScoreBasic));
        }
        TellResult(hero, run);
    }

    /// <summary>The character as it is in the world now. It is a new object if the player has signed in again.</summary>
    private Hero Present(Hero visitor) => World.Guilds.Hero(visitor.Id) ?? visitor;

    /// <summary>Sends the result, and the player home after a while.</summary>
    private void TellResult(Hero hero, Run run)
    {
        uint map = hero.Zone.Map.Id;
        hero.Zone.After(SecondsToLeave, () =>
        {
            if (_runs.GetValueOrDefault(hero.Id) == run) // otherwise the player has already begun another visit
            {
                DungeonRewards.SendHome(Present(hero), map);
            }
        });
        hero.Send(Answers.SC_COLOSSEUM_RESULT_NOTI(map, run.Score, PlaceOf(hero), true));
        FightRequests.Raise(hero);
        if (MayShop(hero))
        {
            hero.Send(Answers.SC_DUNGEON_CLEAR_SHOP_OPEN_NOTI());
        }
    }

    /// <summary>Place in the ranking; 0 before the first visit.</summary>
    public int PlaceOf(Hero hero) => Ranks().Find(rank => rank.m_nPlayerUID == hero.Id)?.m_nRank ?? 0;

    /// <summary>The ranking of players and neighbours. The score of neighbours depends on their level.</summary>
    private List<CNetData.CColosseumRank> Ranks()
    {
        IEnumerable<CNetData.CColosseumRank> all = World.Data!.Neighbours
            .Select(static row => new CNetData.CColosseumRank
            {
                m_nPlayerUID = row.Uid,
                m_strPlayerName = row.Name,
                m_nLevel = row.Level,
                m_nClass = row.Class,
                m_nScore = row.Level * PointsOfLevel,
            })
            .Concat(World.Accounts.Accounts
                .SelectMany(static account => account.Characters)
                .Where(static character => character.RaftScore > 0)
                .Select(static character => new CNetData.CColosseumRank
                {
                    m_nPlayerUID = character.Uid, m_strPlayerName = character.Name, m_nLevel = character.Level,
                    m_nClass = character.Class, m_nScore = character.RaftScore,
                }));
        List<CNetData.CColosseumRank> ranks = [.. all.OrderByDescending(static rank => rank.m_nScore)];
        for (int place = 0; place < ranks.Count; place++)
        {
            ranks[place].m_nRank = place + 1;
            if (World.Guilds.All.Find(guild => guild.Members.Exists(member => member.Uid == ranks[place].m_nPlayerUID)) is { } guild)
            {
                ranks[place].m_nGuildUID = guild.Uid;
                ranks[place].m_strGuildName = guild.Name;
                ranks[place].m_shGuildMark = guild.Mark;
            }
        }
        return ranks;
    }
}
