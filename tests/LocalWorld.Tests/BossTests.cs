/*
 * Leads players through the events of two world bosses and checks the notices, places, payments
 * and letters that come of them. The commands "boss start" and "cousin start" open an event, and
 * each "next" moves it on by one phase, so the number of these calls decides where a test stands.
 * The first boss is fought in a pool, and a trial follows in which the fighters are rivals; for
 * the second, a place has to be won by bidding, and the loot is sold afterwards. MeetTheUncle,
 * BeginTheTrial and MeetTheCousin bring a world to a certain phase, and ComeBack signs a player in
 * again after a lost line. Each test has its own world, so phases and scores don't mix.
 */
using Tiv.LocalWorld.Game;
using static Tiv.Protocol.ErrorCode;

namespace Tiv;

/// <summary>The two bosses of whole worlds, from the announcement to their rewards.</summary>
public sealed class BossTests
{
    /// <summary>
    /// Shallow and Deep are pools of the first boss, of which the character in these tests may
    /// enter Deep. Bend is the map of the second boss and also stands at the head of its notices.
    /// </summary>
    private const uint Shallow = 2401, Deep = 2403, Bend = 99504;

    [Theory]
    [InlineData(5000, false)]
    [InlineData(5000, true)] // players who have fallen before the trial still take part
    [InlineData(0, false)] // players without damage also take part in the trial
    public void TheUncleTakesVisitorsForAWhileAndPaysThemOnce(int damage, bool lies)
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        Assert.Equal((int)ERR_WORLDBOSS_NO_OPEN_TIME, Select(player, Deep));
        world.Answers.Run("boss start");
        player.Expect(Protocol.SC_WORLD_BOSS_OPEN_NOTI);
        Assert.Equal((true, false), (MayEnter(Deep), MayEnter(Shallow)));
        player.GoTo(Deep, 0);
        Next(EWorldBossState.WORLD_BOSS_START);
        // Reports the damage directly instead of fighting for it, so that the result has to name
        // exactly this number. Single works because the boss is the one monster in the pool.
        world.World.Get<WorldBoss>().Struck(player.Hero, player.Hero.Zone.Entities.OfType<Monster>().Single(), damage);
        Next(EWorldBossState.WORLD_BOSS_END);
        if (lies)
        {
            // The hero falls between the fight and the trial and must be on their feet when the
            // trial starts.
            player.Hero.Zone.Fell(player.Hero);
        }
        Next(EWorldBossState.WORLD_BOSS_TRIAL_START);
        Assert.True(player.Hero.IsAlive);
        world.Answers.Run("boss next");
        CNetMsg result = player.Expect(Protocol.SC_WORLD_BOSS_RESULT_NOTI);
        // Reads the damage and then the place, which lies between 1 and 12 because twelve fighters
        // take part.
        Assert.Equal((damage, true), (result.GetInt(), result.GetInt() is >= 1 and <= 12));
        world.Answers.Run("boss next");
        Assert.Equal((int)ERR_WORLD_BOSS_TRIAL_END, player.Expect(Protocol.SC_ZONE_PLAYER_MOVE_FORCE_ACK).GetInt());
        player.Expect(Protocol.SC_WORLD_BOSS_CLOSE_NOTI);
        // After this last step the event is over, so the pool is refused for the same reason as at
        // the beginning.
        world.Answers.Run("boss next");
        player.GoTo(4, 0);
        Assert.Equal((int)ERR_WORLDBOSS_NO_OPEN_TIME, Select(player, Deep));
        // one letter for the grade, and another one for a good place
        Assert.InRange(player.Seen.Count(static msg => msg.MsgID == Protocol.SC_POST_BOX_ADD_NOTI), 1, 2);

        bool MayEnter(uint pool)
        {
            player.Send(Protocol.CS_WORLD_BOSS_ENTER_INFO_REQ, msg => msg.Add(pool));
            CNetMsg answer = player.Expect(Protocol.SC_WORLD_BOSS_ENTER_INFO_ACK);
            Assert.Equal(pool, answer.GetUint());
            return answer.GetBool();
        }

        // Moves on one phase and waits for the notice of exactly this state, so the calls have to
        // follow the order of the phases.
        void Next(EWorldBossState state)
        {
            world.Answers.Run("boss next");
            player.Expect(Protocol.SC_WORLD_BOSS_STATE_NOTI, msg => msg.GetInt() == (int)state);
        }
    }

    /// <summary>
    /// At 12:21 the pools are open for another 120 seconds, that is until 12:23, and at 12:23 they
    /// are closed.
    /// </summary>
    [Theory]
    [InlineData(21, 120)]
    [InlineData(23, 0)]
    public void WhoeverComesAfterTheUnclesCallFindsHisPoolsOpenUntilHeRises(int minute, int left)
    {
        using var world = new TestWorld("captain", begins: new DateTimeOffset(2026, 12, 2, 12, minute, 0, TimeSpan.Zero));
        // Lets the world take up the event that is already under way before the player comes.
        world.World.Pass(1);
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        player.Send(Protocol.CS_PLAYER_LOAD_FIRST_CALL_REQ);
        player.Send(Protocol.CS_WORLD_BOSS_ENTER_INFO_REQ, static msg => msg.Add(Deep));
        CNetMsg answer = player.Expect(Protocol.SC_WORLD_BOSS_ENTER_INFO_ACK);
        answer.GetInt();
        Assert.Equal(left > 0, answer.GetBool());
        if (left > 0)
        {
            // The call arrived before the answer that was awaited above, so it is looked for among
            // the messages already seen.
            CNetMsg call = player.Seen.Find(static msg => msg.MsgID == Protocol.SC_WORLD_BOSS_OPEN_NOTI)!;
            call.GetInt();
            call.GetLong();
            // The second long is the moment when the pools close. With 120 seconds left, 110 to
            // 120 are accepted, because some time has passed since the world began.
            Assert.InRange(call.GetLong() - ServerClock.Now, left - 10, left);
        }
    }

    /// <summary>A fight was lost by very little, because the other fighters attacked too rarely, and players got no reward for their grade.</summary>
    [Fact]
    public void WhoeverStruckTheUncleIsPaidWhenHeGoesDownAgain()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        MeetTheUncle(world, player);
        Monster uncle = player.Hero.Zone.Entities.OfType<Monster>().Single();
        world.World.Get<WorldBoss>().Struck(player.Hero, uncle, 5000);
        const double Tick = 0.7;
        // Lets the whole time of the fight run out without a further blow from the player, so what
        // happens to the boss in it is the work of the others.
        for (double passed = 0; passed < world.World.Data!.Wars.Bosses.WorldBoss_Fight_Playtime; passed += Tick)
        {
            world.World.Pass(Tick);
        }
        player.Expect(Protocol.SC_WORLD_BOSS_FAIL_NOTI);
        // The others have to bring the boss down to 45 percent or less by themselves, but must not
        // win without the player.
        Assert.InRange(uncle.Health, 1, uncle.MaxHealth * 45 / 100);
        const int B = 6;
        // The 5000 damage lead to row 6 of the grades, and although the fight was lost, exactly
        // one letter has to bring the reward of that row.
        Assert.Equal(world.World.Data.Wars.Grades.GetValue(B).GradeReward_Count,
            Assert.Single(player.Hero.Character.Letters!, static letter => letter.Memo == "post_boss").Count);
    }

    /// <summary>Another fighter stood inside the player until the end of the fight.</summary>
    [Fact]
    public void WhoeverStrikesTheUncleMakesRoomForPlayersAndStrikesOn()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        MeetTheUncle(world, player);
        Monster uncle = player.Hero.Zone.Entities.OfType<Monster>().Single();
        Rival[] others = [.. player.Hero.Zone.Entities.OfType<Rival>()];
        // Tries four of the others in turn, so at least four have to be in the zone, or the range
        // throws.
        foreach (Rival other in others[..4])
        {
            world.World.Pass(3);
            float away = other.DistanceTo(uncle);
            // Puts the hero exactly onto the other fighter, who then has three seconds to step
            // aside.
            player.Hero.Stand(other.Position);
            world.World.Pass(3);
            Assert.All(others, any => Assert.InRange(any.DistanceTo(player.Hero), 1, float.MaxValue));
            // Whoever made room has to stay in the fight: not inside the boss, and at most 2
            // farther from him than before.
            Assert.InRange(other.DistanceTo(uncle), uncle.Radius, away + 2);
        }
    }

    /// <summary>Players who left the trial couldn't fall any more, and so won the best places.</summary>
    [Fact]
    public void WhoeverWalksOutOfTheTrialHasFallen()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        MeetTheUncle(world, player);
        world.World.Pass(1);
        world.World.Get<WorldBoss>().Struck(player.Hero, player.Hero.Zone.Entities.OfType<Monster>().Single(), 5000);
        // Two steps lead from the fight into the trial, with a second between them for the world
        // to act on the first.
        world.Answers.Run("boss next");
        world.World.Pass(1);
        world.Answers.Run("boss next");
        CNetMsg place = player.Expect(Protocol.SC_WORLD_BOSS_TRIAL_RANK_INFO_NOTI);
        Assert.Equal((12, 7), (place.GetInt(), place.GetInt())); // the place that the player would have if the trial ended now
        // Leaves while all twelve are still standing. The second that follows lets the world
        // notice it, and the absence counts as the first fall, which gives place 12 instead of 7.
        player.GoTo(4, 0);
        world.World.Pass(1);
        world.Answers.Run("boss next");
        CNetMsg result = player.Expect(Protocol.SC_WORLD_BOSS_RESULT_NOTI);
        result.GetInt();
        Assert.Equal(12, result.GetInt()); // the last place
    }

    /// <summary>
    /// Players who fell in the trial lost experience. The other fighters stood in one place, were hit by all waves and didn't
    /// attack, so that running around was enough to win.
    /// </summary>
    [Fact]
    public void TheTrialHasRivalsWhoWantToBeLastAndAFallCostsNothing()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        MeetTheUncle(world, player);
        world.Answers.Run("level"); // the fight would give a new character several levels
        BeginTheTrial(world);
        player.Expect(Protocol.SC_WORLD_BOSS_TRIAL_RANK_INFO_NOTI, static msg => msg.GetInt() == 12);
        Hero hero = player.Hero;
        // Keeps the rivals in a list of its own, so that they can still be counted by IsAlive
        // after some have fallen.
        List<Rival> rivals = [.. hero.Zone.Entities.OfType<Rival>()];
        // Eleven rivals and the player make the twelve fighters of the notice above.
        Assert.Equal((11, hero.Level), (rivals.Count, rivals.Max(static rival => rival.Level)));
        Assert.All(rivals, rival => Assert.InRange(rival.MaxHealth, hero.MaxHealth, hero.MaxHealth * 3)); // also with good equipment
        hero.Zone.Fell(rivals[^1], hero);
        CNetMsg fallen = player.Expect(Protocol.SC_WORLD_BOSS_TRIAL_PLAYER_DEAD);
        // The first to fall leaves eleven fighters and gets the twelfth place.
        Assert.Equal((11, 12), (fallen.GetInt(), fallen.GetInt()));
        // The hero stands still and so is hit sooner or later. The lost health shows that a wave
        // has struck.
        Until(() => hero.Health < hero.MaxHealth);
        Assert.Empty(hero.Zone.Entities.OfType<Sign>()); // the character was hit by one of them
        Until(() => hero.Zone.Entities.OfType<Sign>().Any());
        // Remembers the rings of this wave, because IsInside has to go on asking about them and
        // not about later ones.
        Sign[] rings = [.. hero.Zone.Entities.OfType<Sign>()];
        // Somebody has to stand in a ring at first. Otherwise the next wait would end at once and
        // show nothing.
        Assert.Contains(rivals, IsInside);
        Until(() => !rivals.Exists(IsInside)); // they leave before the wave hits
        // The ring is still there, so the rivals got out before the wave struck and were not
        // merely felled by it.
        Assert.Same(rings[0], hero.Zone.Find(rings[0].Id));
        // Makes sure that there is experience to lose, so that a loss of 0 means something.
        hero.Character.Exp += 1000;
        hero.Zone.Fell(hero, rivals.First(static rival => rival.IsAlive));
        CNetData.CDeathInfo fall = player.Expect(Protocol.SC_PLAYER_DEAD_ACK).Get<CNetData.CDeathInfo>();
        Assert.Equal((0, CNetData.E_ShowPlayerInfo.e_Hide), (fall.lDecExp, fall.eShowPlayerInfo)); // names are hidden in the trial
        // Nobody helps here: the rivals have to thin out by themselves until fewer than eight
        // stand.
        Until(() => rivals.Count(static rival => rival.IsAlive) < 8);
        // Leaves one rival standing. The list is complete before the first of them falls, because
        // each fall changes what the query would find.
        rivals.Where(static rival => rival.IsAlive).Skip(1).ToList().ForEach(rival => hero.Zone.Fell(rival));
        world.World.Pass(1);
        // the trial ends when only one fighter is left
        player.Expect(Protocol.SC_WORLD_BOSS_STATE_NOTI, static msg => msg.GetInt() == (int)EWorldBossState.WORLD_BOSS_TRIAL_END);

        bool IsInside(Rival rival) => rival.IsAlive && Array.Exists(rings, ring => rival.DistanceTo(ring) <= ring.Radius);

        // Asks before time passes, so a condition that already holds costs none. At ten moments a
        // second, the limit equals the time limit of the trial, and a condition that never comes
        // true fails instead of running on.
        void Until(Func<bool> holds)
        {
            for (int moment = 0; !holds(); moment++)
            {
                Assert.InRange(moment, 0, 10 * world.World.Data!.Wars.Bosses.WorldBoss_Trial_Timelimit);
                world.World.Pass(0.1);
            }
        }
    }

    /// <summary>With automatic potions, a player who never moved won the trial.</summary>
    [Fact]
    public void StandingStillWinsNoPrizeInTheTrialHoweverWellOneHeals()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        MeetTheUncle(world, player);
        BeginTheTrial(world);
        for (int moment = 0; player.Hero.IsAlive; moment++)
        {
            Assert.InRange(moment, 0, 10 * world.World.Data!.Wars.Bosses.WorldBoss_Trial_Timelimit);
            // Heals fully before each tenth of a second, so the hero falls only to what takes all
            // their health within one such step.
            player.Hero.Health = player.Hero.MaxHealth;
            world.World.Pass(0.1);
        }
        // With 3 to 9 rivals left, the hero's place is between 4 and 10: no prize for standing
        // still, but not the first to fall either.
        Assert.InRange(player.Hero.Zone.Entities.OfType<Rival>().Count(static rival => rival.IsAlive), 3, 9);
    }

    /// <summary>A player who was alone in the world had to wait for three minutes, although nobody else could come.</summary>
    [Fact]
    public void TheUncleComesSoonOnceNobodyElseCanJoin()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer friend = new LocalWorldPlayer(world, "friend").Enter();
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        world.Answers.Run("boss start");
        player.GoTo(Deep, 0);
        // The friend is in the world but not in the pool, so the boss still waits for them after a
        // minute.
        world.World.Pass(60);
        Assert.Null(Uncle());
        friend.GoTo(Deep, 0);
        // Both are in the pool now. The boss has to be there after 100 seconds in all, well before
        // the three minutes are over.
        world.World.Pass(40);
        Assert.NotNull(Uncle());

        Monster? Uncle() => player.Hero.Zone.Entities.OfType<Monster>().FirstOrDefault();
    }

    /// <summary>Only one of two players who had fought together got experience.</summary>
    [Fact]
    public void WhoeverStruckTheUncleLearnsFromIt()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer friend = new LocalWorldPlayer(world, "friend").Enter();
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        MeetTheUncle(world, player, friend);
        Monster uncle = player.Hero.Zone.Entities.OfType<Monster>().Single();
        (int, long) before = Learnt();
        // These hits are noted by the monster itself, which decides who learns from its fall,
        // unlike those reported to WorldBoss.
        uncle.Struck(friend.Hero, 10);
        uncle.Struck(player.Hero, 20);
        // The last blow is the player's, so the friend's gain has to come from the earlier hit.
        // Level and experience are compared together, because a new level may change either.
        uncle.Zone.Fell(uncle, player.Hero);
        Assert.NotEqual(before, Learnt());

        (int, long) Learnt() => (friend.Hero.Level, friend.Hero.Character.Exp);
    }

    /// <summary>After the end, a player was told that they had fallen, and then that they had come first.</summary>
    [Fact]
    public void NobodyFallsOnceTheTrialIsOver()
    {
        using var world = new TestWorld("captain");
        using var player = new LocalWorldPlayer(world).Enter();
        MeetTheUncle(world, player);
        BeginTheTrial(world);
        // Begins a deadly blow while the trial still runs. Time passes only after the next
        // command, so whatever is still to land finds the trial over.
        player.Hero.Zone.Strike(player.Hero.Zone.Entities.OfType<Rival>().First(), 0,
            ESkillTableType.ST_PLAYER_SKILL, player.Hero, [player.Hero], 1e6f, 0);
        world.Answers.Run("boss next");
        // the result names who came first, however many were left
        Assert.Contains(player.Expect(Protocol.SC_WORLD_BOSS_TRIAL_RANKER_INFO_NOTI).GetList<CNetData.SWorldBossRankInfo>(),
            static best => best.nRank == 1);
        world.World.Pass(1);
        Assert.True(player.Hero.IsAlive);
    }

    /// <summary>Friends couldn't attack each other in the trial, but players could be attacked while they waited for the boss.</summary>
    [Fact]
    public void EverybodyIsARivalInTheTrialOnly()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer friend = new LocalWorldPlayer(world, "friend").Enter();
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        world.Answers.Run("boss start");
        friend.GoTo(Deep, 0);
        player.GoTo(Deep, 0);
        Fighter stranger = player.Hero.Zone.Entities.OfType<Rival>().First();
        // Tries the same targets in each phase. Strangers and friends are refused while everybody
        // waits and during the fight, and the friend can be struck once the trial has begun.
        Assert.Equal(ERR_NO_TARGET, Strike(stranger));
        world.Answers.Run("boss next");
        Assert.Equal((ERR_NO_TARGET, ERR_NO_TARGET), (Strike(stranger), Strike(friend.Hero)));
        world.Answers.Run("boss next");
        world.Answers.Run("boss next");
        Assert.Equal(ERR_SUCCESS, Strike(friend.Hero));
        friend.Hero.Zone.Fell(friend.Hero);
        // The friend is alive again, so the refusal below comes from having fallen in the trial
        // and not from being dead.
        friend.Hero.GetUp();
        world.World.Pass(1);
        Assert.Equal(ERR_NO_TARGET, Strike(friend.Hero)); // fallen players only watch

        Protocol.ErrorCode Strike(Fighter target)
        {
            // Stands right at the target, so that distance can't be the reason for a refusal.
            player.Hero.Stand(target.Position);
            player.Send(Protocol.CS_ZONE_ACTOR_ATTACK_REQ, msg =>
            {
                msg.Add(1u);
                msg.Add((byte)EObjectBaseType.OT_ACTOR_PLAYER);
                msg.Add(target.Id);
                msg.Put(player.Hero.Position);
                msg.Add(0f);
                msg.Add(false);
            });
            return (Protocol.ErrorCode)player.Expect(Protocol.SC_ZONE_ACTOR_ATTACK_MY_ACK).GetInt();
        }
    }

    [Fact]
    public void ALostLineCostsNoPointsAndPaysNobodyTwice()
    {
        using var world = new TestWorld("captain");
        // Declared out here because Strike uses it. It has to be set to the hero of the new
        // connection before the second call.
        Hero hero;
        using (LocalWorldPlayer player = new LocalWorldPlayer(world).Enter())
        {
            world.Answers.Run("boss start");
            player.Expect(Protocol.SC_WORLD_BOSS_OPEN_NOTI);
            player.GoTo(Deep, 0);
            world.Answers.Run("boss next");
            hero = player.Hero;
            // The line is closed at the end of this block, with 3000 points already made.
            Strike(3000);
        }
        for (int second = 0; second < 100; second++)
        {
            world.World.Pass(1); // until the character has left the world, too
        }
        using LocalWorldPlayer again = new LocalWorldPlayer(world).Enter();
        hero = again.Hero;
        // Finds the boss in the hero's zone, so the player has to be back in the fight that is
        // still going on. 3000 and 2000 have to add up to the 5000 of the result.
        Strike(2000);
        for (int phase = 0; phase < 3; phase++)
        {
            world.Answers.Run("boss next");
        }
        Assert.Equal(5000, again.Expect(Protocol.SC_WORLD_BOSS_RESULT_NOTI).GetInt());
        // one letter for the grade, and another one for a good place
        Assert.InRange(hero.Character.Letters!.Count(static letter => letter.Memo == "post_boss"), 1, 2);

        void Strike(int damage) => world.World.Get<WorldBoss>().Struck(hero, hero.Zone.Entities.OfType<Monster>().Single(), damage);
    }

    /// <summary>When a player fell, the boss healed completely, and the fight was lost.</summary>
    [Fact]
    public void TheUncleKeepsHisWoundsWhenAVisitorFalls()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        MeetTheUncle(world, player);
        player.Expect(Protocol.SC_WORLD_BOSS_STATE_NOTI, static msg => msg.GetInt() == (int)EWorldBossState.WORLD_BOSS_START);
        FallBeforeIt(world, player.Hero);
    }

    /// <summary>Only players could make the last hit. When they had fallen, the boss survived until the end, and the fight was lost.</summary>
    [Fact]
    public void TheLastBlowMayBeSomebodyElses()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        MeetTheUncle(world, player);
        DoOurShare();
        player.Expect(Protocol.SC_WORLD_BOSS_STATE_NOTI, static msg => msg.GetInt() == (int)EWorldBossState.WORLD_BOSS_END);

        // Goes on in the same world with the second boss, after the first has been beaten and the
        // player has fallen.
        MeetTheCousin(world, player);
        DoOurShare();
        CNetMsg end = player.Expect(Protocol.SC_CROSS_WORLD_BOSS_END_NOTI);
        // The notice names the map and then whether the fight was won.
        Assert.Equal((Bend, true), (end.GetUint(), end.GetBool()));

        void DoOurShare()
        {
            Zone zone = player.Hero.Zone;
            Monster great = zone.Entities.OfType<Monster>().Single();
            // Takes half of the boss's health and then fells the player, so the rest has to be
            // done by the other fighters.
            zone.Hurt(great, great.MaxHealth / 2);
            zone.Fell(player.Hero);
        }
    }

    /// <summary>After a lost connection, players saw the lowest grade and no place, although their mail contained the first prize.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(10)] // the other fighters are already gone
    public void WhoeverLosesTheLineAsTheTrialEndsHearsHowItEnded(int away)
    {
        const int Damage = 5000;
        using var world = new TestWorld("captain");
        WorldBoss uncle = world.World.Get<WorldBoss>();
        // Kept beyond the connection, because the phases go on for this hero while no line is
        // open.
        Hero hero;
        using (LocalWorldPlayer player = new LocalWorldPlayer(world).Enter())
        {
            MeetTheUncle(world, player);
            hero = player.Hero;
            uncle.Struck(hero, hero.Zone.Entities.OfType<Monster>().Single(), Damage);
        }
        // Three steps lead through the end of the fight and the trial to the result, which the
        // player can't receive at that time and has to get on coming back.
        for (int phase = 0; phase < 3; phase++)
        {
            uncle.Happen(hero, ["next"]);
        }
        for (int second = 0; second < away; second++)
        {
            world.World.Pass(1);
        }
        using LocalWorldPlayer again = ComeBack(world, Deep);
        Assert.Equal(Damage, again.Expect(Protocol.SC_WORLD_BOSS_RESULT_NOTI).GetInt());
        // at home, the client shows the result
        Assert.Equal((int)ERR_WORLD_BOSS_TRIAL_END, again.Expect(Protocol.SC_ZONE_PLAYER_MOVE_FORCE_ACK).GetInt());
    }

    [Fact]
    public void WhoeverLosesTheLineAsTheCousinFallsHearsOfItAndIsPaid()
    {
        using var world = new TestWorld("captain");
        Hero hero;
        using (LocalWorldPlayer player = new LocalWorldPlayer(world).Enter())
        {
            MeetTheCousin(world, player);
            hero = player.Hero;
        }
        // Ends the fight while the player is away. The notices below therefore have to be sent
        // again to the new connection.
        world.World.Get<CrossWorldBoss>().Happen(hero, ["next"]);
        using LocalWorldPlayer again = ComeBack(world, Bend);
        CNetMsg end = again.Expect(Protocol.SC_CROSS_WORLD_BOSS_END_NOTI);
        Assert.Equal((Bend, true), (end.GetUint(), end.GetBool()));
        again.Expect(Protocol.SC_CROSS_WORLD_BOSS_SITUATION_NOTI); // otherwise all scores would be missing
        Assert.Contains(hero.Character.Letters!, static letter => letter.Memo == "post_boss");
        world.World.Get<CrossWorldBoss>().Happen(hero, ["next"]);
        again.Expect(Protocol.SC_CROSS_WORLD_BOSS_AUCTION_START_NOTI); // players who paid for their place can also buy the loot
    }

    /// <summary>After a lost connection, players were sent home from the auction, because the client thought that it was over.</summary>
    [Fact]
    public void WhoeverLosesTheLineInTheCousinsSaleGoesOnBidding()
    {
        using var world = new TestWorld("captain");
        using (LocalWorldPlayer player = new LocalWorldPlayer(world).Enter())
        {
            MeetTheCousin(world, player);
            // The first step leads to the result, the second to the sale.
            world.Answers.Run("cousin next");
            world.Answers.Run("cousin next");
            world.World.Pass(100);
        }
        using LocalWorldPlayer again = ComeBack(world, Bend);
        CNetMsg state = again.Expect(Protocol.SC_CROSS_WORLD_BOSS_STATE_NOTI);
        Assert.Equal((Bend, (int)ECWBossState.CBS_AUCTION), (state.GetUint(), state.GetInt()));
        // The notice tells when the sale began. After 100 seconds, this must still be less than
        // CWBoss_End_Time ago, or the client would take the sale for finished.
        Assert.InRange(ServerClock.Now - state.GetLong(), 0, world.World.Data!.Wars.Bosses.CWBoss_End_Time - 1);
    }

    /// <summary>
    /// A bid of 3 is too low for a place and costs nothing, while 500 wins one and is paid.
    /// </summary>
    [Theory]
    [InlineData(3, false)]
    [InlineData(500, true)]
    public void OnlyAWonPlaceIsPaidAndOpensTheBend(int bid, bool wins)
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        world.Answers.Run("cousin start");
        Await(ECWBossState.CBS_BID_START);
        // The account holds 5000 diamonds, so 5001 are refused and the total stays at 0.
        Assert.Equal(((int)ERR_NO_CASH, 0), Bid(5001));
        Assert.Equal((0, bid - 1), Bid(bid - 1));
        // Bids add up: 2 and 1 make 3, or 499 and 1 make 500.
        Assert.Equal((0, bid), Bid(1));
        // During the bidding the way in is closed to everybody, whatever they have offered.
        Assert.Equal((int)ERR_CROSS_WORLD_BOSS_ENTER_TIME, Select(player, Bend));
        Next(ECWBossState.CBS_ENTER_READY);
        // The bid is taken when the bidding ends, not when it is made: 4500 are left after 500,
        // and a loser keeps all 5000.
        Assert.Equal(wins ? 5000 - bid : 5000, Diamonds());
        Next(ECWBossState.CBS_ENTER);
        if (!wins)
        {
            Assert.Equal((int)ERR_CROSS_WORLD_BOSS_MEMBER, Select(player, Bend));
            player.Send(Protocol.CS_CROSS_WORLD_BOSS_BID_REFRESH_INFO_REQ, static _ => { });
            CNetMsg bids = player.Expect(Protocol.SC_CROSS_WORLD_BOSS_BID_INFO_ACK);
            bids.GetUint();
            bids.GetInt();
            Assert.Equal(0, bids.GetInt()); // otherwise the way in would be offered
            return;
        }
        player.GoTo(Bend, 0);
        Await(ECWBossState.CBS_SPAWN_READY); // nobody else can come, so the fight begins at once
        Next(ECWBossState.CBS_START);
        FallBeforeIt(world, player.Hero);
        Next(ECWBossState.CBS_RESULT);
        Assert.Contains(player.Seen, static msg => msg.MsgID == Protocol.SC_CROSS_WORLD_BOSS_END_NOTI); // sent before the result
        Next(ECWBossState.CBS_AUCTION);
        player.Expect(Protocol.SC_CROSS_WORLD_BOSS_AUCTION_BID_START_NOTI);
        Assert.Equal((int)ERR_GUILD_AUCTION_BID_CASH, BidForLoot(5));
        Assert.Equal(0, BidForLoot(1000));
        world.Answers.Run("cousin next");
        player.Expect(Protocol.SC_CROSS_WORLD_BOSS_AUCTION_BID_END_NOTI);
        // Both payments are gone: 5000 - 500 - 1000 leaves 3500. The refused bid of 5 has cost
        // nothing.
        Assert.Equal(5000 - bid - 1000, Diamonds());
        Assert.Single(player.Hero.Character.Letters!, static letter => letter.Memo == "post_boss_auction");

        void Next(ECWBossState state)
        {
            world.Answers.Run("cousin next");
            Await(state);
        }

        // Passes over the map at the head of the notice to compare the state behind it.
        void Await(ECWBossState state) => player.Expect(Protocol.SC_CROSS_WORLD_BOSS_STATE_NOTI, msg =>
        {
            msg.GetInt();
            return msg.GetInt() == (int)state;
        });

        (int Result, int Total) Bid(int more)
        {
            player.Send(Protocol.CS_CROSS_WORLD_BOSS_BID_REQ, msg => msg.Add(more));
            CNetMsg answer = player.Expect(Protocol.SC_CROSS_WORLD_BOSS_BID_ACK);
            int result = answer.GetInt();
            // The second number is read just to get to the third, the total of the player's bids.
            answer.GetInt();
            return (result, answer.GetInt());
        }

        int BidForLoot(int amount)
        {
            player.Send(Protocol.CS_CROSS_WORLD_BOSS_AUCTION_BID_REQ, msg =>
            {
                msg.Add(0);
                msg.Add(amount);
            });
            return player.Expect(Protocol.SC_CROSS_WORLD_BOSS_AUCTION_BID_ACK).GetInt();
        }

        // Reads the stored account, of which there has to be exactly one in this world.
        int Diamonds() => world.World.Accounts.Accounts.Single().Diamonds;
    }

    [Fact]
    public void APlaceOnWhichNobodyStoodIsPaidBack()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        world.Answers.Run("cousin start");
        player.Send(Protocol.CS_CROSS_WORLD_BOSS_BID_REQ, static msg => msg.Add(500));
        // The player never goes in, so here the step to CBS_SPAWN_READY needs a command, too.
        foreach (ECWBossState state in (ECWBossState[])
        [
            ECWBossState.CBS_ENTER_READY, ECWBossState.CBS_ENTER, ECWBossState.CBS_SPAWN_READY, ECWBossState.CBS_START,
        ])
        {
            world.Answers.Run("cousin next");
            player.Expect(Protocol.SC_CROSS_WORLD_BOSS_STATE_NOTI, msg =>
            {
                msg.GetInt();
                return msg.GetInt() == (int)state;
            });
            // The 500 are taken with the first step, leaving 4500, and come back when the fight
            // starts without the player.
            Assert.Equal(state == ECWBossState.CBS_START ? 5000 : 4500, player.Hero.Account.Diamonds);
        }
    }

    /// <summary>
    /// Expects the fight to be running: the first step ends it, the second starts the trial.
    /// </summary>
    private static void BeginTheTrial(TestWorld world)
    {
        world.Answers.Run("boss next");
        world.Answers.Run("boss next");
    }

    /// <summary>
    /// The players go in between the two commands, because the pool opens with the first and the
    /// fight begins with the second. Whoever needs the notice of the start has to wait for it
    /// afterwards.
    /// </summary>
    private static void MeetTheUncle(TestWorld world, params ReadOnlySpan<LocalWorldPlayer> players)
    {
        world.Answers.Run("boss start");
        foreach (LocalWorldPlayer player in players)
        {
            player.Expect(Protocol.SC_WORLD_BOSS_OPEN_NOTI);
            player.GoTo(Deep, 0);
        }
        world.Answers.Run("boss next");
    }

    private static void MeetTheCousin(TestWorld world, LocalWorldPlayer player)
    {
        world.Answers.Run("cousin start");
        // 500 are enough to win a place, without which GoTo would be refused at the map below.
        player.Send(Protocol.CS_CROSS_WORLD_BOSS_BID_REQ, static msg => msg.Add(500));
        world.Answers.Run("cousin next");
        world.Answers.Run("cousin next");
        player.GoTo(Bend, 0);
        // Starts the fight. The phase before it came by itself when the last player who could come
        // had gone in.
        world.Answers.Run("cousin next");
    }

    /// <summary>Signs in again over a new connection, at the same place.</summary>
    private static LocalWorldPlayer ComeBack(TestWorld world, uint map)
    {
        // Signs in without Enter, because the character is to return to its map and not start
        // anew. The caller owns the player and has to dispose it.
        LocalWorldPlayer player = new LocalWorldPlayer(world).Login();
        player.Send(Protocol.CS_ZONE_RECOVER_REQ, msg => LocalWorldPlayer.Wish(msg, map, -1));
        Assert.Equal(0, player.Expect(Protocol.SC_ZONE_RECOVER_ACK).GetInt());
        // Waits for no answer, so the notices that follow are left for the test to expect.
        player.Send(Protocol.CS_ZONE_ENTER_COMPLETE_REQ, msg => { msg.Add(map); msg.Add(0L); });
        return player;
    }

    private static void FallBeforeIt(TestWorld world, Hero hero)
    {
        const int Wound = 5000;
        Monster boss = hero.Zone.Entities.OfType<Monster>().Single();
        hero.Zone.Throw(hero, hero, boss, Wound);
        hero.Zone.Fell(hero);
        for (int second = 0; second < 5; second++)
        {
            world.World.Pass(1);
        }
        // At least the wound has to remain after five seconds without the hero. It may be larger,
        // since others strike too, but the boss must still live.
        Assert.InRange(boss.Health, 1, boss.MaxHealth - Wound);
    }

    /// <summary>
    /// Gives the error code of the request. The tests use it where entry has to be refused, and
    /// GoTo where it has to succeed.
    /// </summary>
    private static int Select(LocalWorldPlayer player, uint map)
    {
        player.Send(Protocol.CS_ZONE_SELECT_REQ, msg =>
        {
            msg.Add(map);
            msg.Add(0L);
        });
        return player.Expect(Protocol.SC_ZONE_SELECT_ACK).GetInt();
    }
}
