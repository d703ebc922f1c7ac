/*
 * Checks what a fall takes in experience and how it is won back, and besides that two other
 * counters: purchase limits that run out and failed pet fusions. Most tests sign a player in, set
 * the hero's state directly and then call the rule itself or send a request as a client would.
 * They compare the state before and after, so the setup has to come before the request. xUnit
 * builds the class anew for each case, so the world isn't carried from one to the next.
 */
using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>What a fall costs, and what it costs to undo it.</summary>
public sealed class RecoveryTests : IDisposable
{
    private readonly TestWorld _world = new("guest");

    public void Dispose() => _world.Dispose();

    [Fact]
    public void AFallTakesWhatItTellsAndNeverALevel()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        Hero hero = player.Hero;
        GameData data = hero.Zone.Data;
        // Range takes a count, so this tries levels 2 to 29. The table must also have level 30,
        // because the start of the next level is read.
        Assert.All(Enumerable.Range(2, 28), level =>
        {
            long start = data.Level(hero.Character.Class, level).Exp;
            // Nothing gained since the level began, a single point, and half the way to the next
            // level. With nothing gained a fall has to cost nothing, or the level would go down.
            foreach (long gained in (long[])[0, 1, (data.Level(hero.Character.Class, level + 1).Exp - start) / 2])
            {
                (hero.Character.Level, hero.Character.Exp) = ((byte)level, start + gained);
                // Earlier rounds left their losses here, and the sum below must cover just this
                // fall.
                hero.Character.Losses.Clear();
                hero.Fall(hero);
                long lost = start + gained - hero.Character.Exp;
                Assert.InRange(lost, 0, gained);
                Assert.Equal(lost, hero.Character.Losses.Sum(static loss => loss.Exp));
                Assert.Equal(level, data.LevelAt(hero.Character.Class, hero.Character.Exp));
            }
        });
    }

    /// <summary>The list names the price and the experience of each way: free, for gold, and for diamonds.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    public void RecoveryCostsAndBringsWhatItSays(int way)
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        Hero hero = player.Hero;
        (hero.Character.Level, hero.Character.Exp) = (20, hero.Zone.Data.Level(hero.Character.Class, 20).Exp);
        // A remembered loss of 1000 gives the list its one entry without a real fall.
        RecoveryRequests.Remember(hero.Character, 1000);
        player.Send(Protocol.CS_PLAYER_RESTORE_EXPITEM_LIST_REQ);
        CNetMsg list = player.Expect(Protocol.SC_PLAYER_RESTORE_EXPITEM_LIST_ACK);
        uint free = list.Get<CNetData.CRecoverInfo>().nFreeRestoreCnt;
        CNetData.CRecoverElement told = Assert.Single(list.GetList<CNetData.CRecoverElement>());
        long[] before = Held();
        player.Send(Protocol.CS_PLAYER_RESTORE_EXPITEM_REQ, msg =>
        {
            msg.Add(0u);
            msg.Add(way);
            msg.Add(told.lRestoreUID);
        });
        Assert.Equal(0, player.Expect(Protocol.SC_PLAYER_RESTORE_EXPITEM_ACK).GetInt());
        // The order is that of Held, followed by the free recoveries used so far, which are a
        // total and not a difference. Way 1, for example, brings the experience offered for gold,
        // takes that gold, and leaves the diamonds and the free count alone.
        Assert.Equal(way switch
        {
            0 => [told.lDecExp, 0, 0, free + 1],
            1 => [told.lRestoreGoldExp, -told.lRestoreGold, 0, free],
            _ => new[] { told.lDecExp, 0, -told.nRestoreCash, free },
        }, Held().Zip(before, static (now, then) => now - then).Append(hero.Character.FreeRecoveries.Now));

        long[] Held() => [hero.Character.Exp, hero.Character.Gold, hero.Account.Diamonds];
    }

    /// <summary>A limit ends when its day, week or month does, at five in the morning.</summary>
    [Theory]
    [InlineData(1, "2026-12-03")]
    [InlineData(2, "2026-12-07")]
    [InlineData(3, "2027-01-01")]
    public void ALimitLastsAsLongAsItSays(int reset, string ends)
    {
        var bought = new Purchases();
        bought.Add(2, reset);
        long end = GameTimer.LocalToServerTime(DateTime.Parse(ends, System.Globalization.CultureInfo.InvariantCulture).AddHours(5));
        // The end itself is already outside the limit: one unit earlier both purchases still
        // count, and at the end none do.
        ServerClock.Set(end - 1);
        Assert.Equal(2, bought.Now);
        ServerClock.Set(end);
        Assert.Equal(0, bought.Now);
    }

    /// <summary>Failed fusions beyond those that a certain one needs count for the next.</summary>
    [Fact]
    public void FailuresThatWereNotNeededStay()
    {
        const int More = 2;
        using var player = new LocalWorldPlayer(_world).Enter();
        Assert.Equal([More, More, More], Enumerable.Range(0, 3).Select(place =>
        {
            EPatGrade grade = EPatGrade.EP_RARE + place;
            int needed = PetRules.FailuresToCertainty(player.Hero.Zone.Data.Pets.Config, grade)!.Value;
            // With two failures more than certainty needs, the fusion must use up the needed ones
            // and leave 2. The place in the array is the distance of the grade from EP_RARE.
            player.Hero.Character.PetFailures[place] = needed + More;
            player.Send(Protocol.CS_PET_COMPOSE_CONFIRM_REQ, msg => msg.Add((int)grade + 1));
            Assert.Equal(0, player.Expect(Protocol.SC_PET_COMPOSE_CONFIRM_ACK).GetInt());
            return player.Hero.Character.PetFailures[place];
        }));
    }
}
