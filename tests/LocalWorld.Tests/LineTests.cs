/*
 * Breaks, delays or cuts the connection between a player and a world run inside the test, then
 * checks what the world kept and what the player is told after coming back. Orders such as
 * "loseat" and "late" go to Answers.Run before the request they act on. The world's own state is
 * compared with the messages received, as the two differ once a line is lost.
 */
using Tiv.LocalWorld.Game;
using static Tiv.Protocol.ErrorCode;

namespace Tiv;

/// <summary>Connections that are broken on purpose.</summary>
public sealed class LineTests : IDisposable
{
    private const uint Castle = 10199, Bend = 10111, Landing = 30003, Ladle = 30004;
    /// <summary>
    /// xUnit builds a new instance of the class for each test case, so no broken line or changed
    /// clock reaches the next one.
    /// </summary>
    private readonly TestWorld _world = new();

    public void Dispose() => _world.Dispose();

    [Theory]
    [InlineData("loseat", 0)]
    [InlineData("loseafter", 1)]
    public void ALineBreaksOnceBeforeOrAfterARequestIsCarriedOut(string word, int made)
    {
        Assert.True(_world.Answers.Run($"{word} {Protocol.CS_USER_PLAYER_CREATE_REQ}"));
        using LocalWorldPlayer first = new LocalWorldPlayer(_world).Login();
        Create(first, "Tansy");
        Create(first, "Millet"); // requests after the break don't arrive
        Assert.True(first.IsCutOff);
        // With "loseat" the first request is lost with the line, so no character exists; with
        // "loseafter" Tansy was made before the break. Millet must not count in either case, or
        // the numbers would be 1 and 2.
        Assert.Equal(made, _world.World.Accounts.Accounts.Single().Characters.Count);

        using LocalWorldPlayer second = new LocalWorldPlayer(_world).Login();
        // The order to break is used up by now: the same kind of request gets through on a new
        // line and is answered with 0.
        Create(second, "Quince");
        Assert.Equal(0, second.Expect(Protocol.SC_USER_PLAYER_CREATE_ACK).GetInt());
    }

    [Fact]
    public void LateAnswersComeInOrderAndACutReachesEverybody()
    {
        using LocalWorldPlayer player = new LocalWorldPlayer(_world).Login();
        Assert.True(_world.Answers.Run("late 1.5"));
        long asked = _world.World.Age;
        player.Send(Protocol.CS_USER_PLAYER_LIST_REQ, static msg => msg.Add(82));
        // Only the first request is delayed. The second has no delay of its own, but its answer
        // must still wait behind the first one.
        Assert.True(_world.Answers.Run("late 0"));
        player.Send(Protocol.CS_CONTENT_BLOCK_LIST_REQ);
        player.Expect(Protocol.SC_CONTENT_BLOCK_LIST_ACK);
        // Age grows by 15 for a delay of 1.5, so it counts in tenths. A smaller difference would
        // mean that the second answer had overtaken the first.
        Assert.Equal(15, _world.World.Age - asked);
        Assert.Contains(player.Seen, static msg => msg.MsgID == Protocol.SC_USER_PLAYER_LIST_ACK);
        Assert.True(_world.Answers.Run("cut"));
        _world.World.Pass(0);
        Assert.True(player.IsCutOff);
    }

    [Fact]
    public void WhoeverLosesTheLineOverANewTradeChoosesTheirCharacterAnewOnceTheyAreBack()
    {
        const byte Archer = 3;
        using LocalWorldPlayer player = new LocalWorldPlayer(_world).Enter();
        player.Send(Protocol.CS_CLASS_CHANGE_EXECUTE_REQ, static msg =>
        {
            msg.Add(Known.NewTrade);
            msg.Add(31);
            msg.Add(Archer);
        });
        Assert.Equal(Archer, player.Hero.Character.Class);
        // The line is dropped after the class has changed but before the player chooses anew. The
        // using declaration disposes the player again at the end, so Dispose has to bear a second
        // call.
        player.Dispose();
        _world.World.Pass(5);
        using LocalWorldPlayer again = ComeBack();
        again.Expect(Protocol.SC_USER_GOTO_LOGINSVR_ACK);
    }

    [Fact]
    public void WhoeverLosesTheLineAsAPassIsTakenIsLedThereOnceTheyAreBack()
    {
        const uint Pass = Known.WeirPass, WhereItLeads = 202;
        using LocalWorldPlayer player = new LocalWorldPlayer(_world).Enter();
        Hero hero = player.Hero;
        hero.Character.Level = 18;
        hero.Refresh();
        hero.Bag.Give(new Goods(Pass, 1));
        // The request is carried out but the line is gone afterwards, so the pass is used up while
        // the player hasn't been moved. The world has to make up for that at the next login.
        Assert.True(_world.Answers.Run($"loseafter {Protocol.CS_ITEM_USE_REQ}"));
        player.Send(Protocol.CS_ITEM_USE_REQ, msg =>
        {
            msg.Add(hero.Character.Bag.Find(static thing => thing.Index == Pass)!.Uid);
            msg.Add(1);
        });
        Assert.True(player.IsCutOff);
        using LocalWorldPlayer again = ComeBack();
        CNetMsg order = again.Expect(Protocol.SC_ZONE_PLAYER_MOVE_FORCE_ACK);
        order.GetInt();
        Assert.Equal(WhereItLeads, order.GetUint());
        Assert.DoesNotContain(hero.Character.Bag, static thing => thing.Index == Pass);
    }

    /// <summary>If the connection was lost at the end of a war, players were back at home without a result.</summary>
    [Theory]
    [InlineData("siege", Castle, Castle, Protocol.SC_ZONE_SIEGEWARFARE_RESULT_ACK, (int)ERR_LOSE_SIEGEWARFARE)]
    [InlineData("domain", Bend, Bend, Protocol.SC_DOMAIN_SCORE_NOTI, (int)ERR_END_DOMAIN_WAR)]
    [InlineData("islets", Landing, Ladle, null, (int)ERR_OCCUPY_WAR_TIME_END)] // the client asks for the result at home
    public void WhoeverLosesTheLineAsAWarEndsComesBackToItsResult(string war, uint gate, uint ground, int? result, int reason)
    {
        using var world = new TestWorld("captain");
        Requests subject = world.World.Subjects.Find(subject => subject.Word == war)!;
        Hero hero;
        using (LocalWorldPlayer player = new LocalWorldPlayer(world).Enter())
        {
            hero = player.Hero;
            subject.Happen(hero, ["start"]);
            player.Send(Protocol.CS_OCCUPY_WAR_REQ_REQ);
            player.Send(Protocol.CS_DOMAIN_WAR_BID_REQ, static msg =>
            {
                msg.Add((int)Bend);
                msg.Add(700L);
            });
            // Each war needs its own number of steps before the gate is entered. With the step
            // after it and the last one below, "siege" takes 0 + 1 + 1, "domain" 2 + 0 + 1 and
            // "islets" 1 + 1 + 1.
            for (int phases = war == "domain" ? 2 : war == "islets" ? 1 : 0; phases > 0; phases--)
            {
                subject.Happen(hero, ["next"]);
            }
            player.GoTo(gate, 0);
            if (war != "domain")
            {
                subject.Happen(hero, ["next"]);
            }
            if (ground != gate)
            {
                player.GoTo(ground, 0);
            }
        }
        // The war ends only here, after the block above has disposed the player, so the result
        // can't have been sent over the old line.
        subject.Happen(hero, ["next"]);
        using LocalWorldPlayer again = new LocalWorldPlayer(world).Login();
        again.Send(Protocol.CS_ZONE_RECOVER_REQ, msg => LocalWorldPlayer.Wish(msg, ground, -1));
        again.Send(Protocol.CS_ZONE_ENTER_COMPLETE_REQ, msg => { msg.Add(ground); msg.Add(0L); });
        CNetMsg back = again.Expect(Protocol.SC_ZONE_RECOVER_ACK);
        Assert.Equal((0, ground), (back.GetInt(), back.GetUint()));
        if (result is { } told)
        {
            again.Expect(told);
        }
        Assert.Equal(reason, again.Expect(Protocol.SC_ZONE_PLAYER_MOVE_FORCE_ACK).GetInt());
    }

    /// <summary>
    /// Logs in and asks to recover in the town, but leaves the answers unread for the caller to
    /// expect.
    /// </summary>
    private LocalWorldPlayer ComeBack()
    {
        const uint Town = 4;
        LocalWorldPlayer again = new LocalWorldPlayer(_world).Login();
        again.Send(Protocol.CS_ZONE_RECOVER_REQ, static msg => LocalWorldPlayer.Wish(msg, Town, -1));
        again.Send(Protocol.CS_ZONE_ENTER_COMPLETE_REQ, static msg => { msg.Add(Town); msg.Add(0L); });
        return again;
    }

    /// <summary>
    /// Only sends and doesn't wait for an answer, so it can also be called on a line that is
    /// already broken.
    /// </summary>
    private static void Create(LocalWorldPlayer player, string name) => player.Send(Protocol.CS_USER_PLAYER_CREATE_REQ, msg =>
    {
        msg.Add(name, CNetData.MAX_PLAYER_NAME_SIZE);
        msg.Add(2);
        msg.Add(21);
        msg.Add(1);
    });
}
