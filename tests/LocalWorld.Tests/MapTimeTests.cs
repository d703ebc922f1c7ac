/*
 * Checks the daily limits of map groups, one counted in seconds and one in visits. The first test
 * moves a player between maps, lets the world's time pass and compares what the server tells about
 * the groups. The second sets the used visits directly and watches which quest the hero gets.
 */
using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>Maps that are open for a limited time each day.</summary>
public sealed class MapTimeTests
{
    /// <summary>
    /// The first two are maps, the last two the groups whose limits they use: MillPuddles takes
    /// seconds from Timed, SaltBar takes visits from Counted.
    /// </summary>
    private const uint MillPuddles = 201, SaltBar = 203, Timed = 1, Counted = 3;

    [Fact]
    public void TimeAndVisitsRunOut()
    {
        using var world = new TestWorld("porter");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        Assert.Equal(3600, Left(Timed).nUsableSecond);
        player.Send(Protocol.CS_ZONE_SELECT_REQ, static msg =>
        {
            msg.Add(MillPuddles);
            msg.Add(0L);
        });
        Assert.Equal((int)Protocol.ErrorCode.ERR_NO_MOVE, player.Expect(Protocol.SC_ZONE_SELECT_ACK).GetInt());
        Travel(MillPuddles);
        world.World.Pass(60);
        // 60 of 3600 seconds are used, which leaves 3540. One second either way is allowed for the
        // steps of the clock.
        Assert.InRange(Left(Timed).nUsableSecond, 3539, 3541);
        Travel(SaltBar);
        player.Expect(Protocol.SC_PLAYER_MAP_LIMIT_NOTI,
            static msg => msg.Get<CNetData.CMapGroupData>() is { nIndex: Counted, nPlayCount: 1 });
        Assert.Equal(1, Left(Counted).nPlayCount);
        // Leaving and coming back uses the second visit, even though the player was away for only
        // two seconds.
        Travel(MillPuddles);
        world.World.Pass(2);
        Travel(SaltBar);
        player.Expect(Protocol.SC_PLAYER_MAP_LIMIT_NOTI,
            static msg => msg.Get<CNetData.CMapGroupData>() is { nIndex: Counted, nPlayCount: 0 });
        player.Send(Protocol.CS_ZONE_WARP_COST_REQ, static msg => msg.Add(Known.ToSaltBar));
        Assert.Equal(0, player.Expect(Protocol.SC_ZONE_WARP_COST_ACK).GetInt()); // possible as long as the last visit isn't over

        // Moves by a command, because the player's own request is refused above. The forced move
        // has to arrive before the player can follow it.
        void Travel(uint map)
        {
            world.Answers.Run($"move {map}");
            player.Expect(Protocol.SC_ZONE_PLAYER_MOVE_FORCE_ACK);
            player.GoTo(map, 0);
        }

        // Asks anew on each call, so the value is current. Single also fails if a group is listed
        // twice.
        CNetData.CMapGroupData Left(uint group)
        {
            player.Send(Protocol.CS_PLAYER_MAP_LIMIT_LIST_REQ);
            return player.Expect(Protocol.SC_PLAYER_MAP_LIMIT_LIST_ACK).GetList<CNetData.CMapGroupData>()
                .Single(entry => entry.nIndex == group);
        }
    }

    /// <summary>A quest on a map that was closed for the day kept all other quests of its type away.</summary>
    [Fact]
    public void AnErrandAtAClosedPlaceMakesRoom()
    {
        using var world = new TestWorld("porter");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        Hero hero = player.Hero;
        uint errand = hero.Zone.Data.Quests.Values.First(static row =>
            row is { QuestType: EQuestType.QT_SUB, Mission_Map_Id: SaltBar }).Index;
        QuestRequests.Put(hero, errand);
        // As many visits as the group allows are entered as used, which closes the map for today.
        var visits = new Purchases();
        visits.Add(hero.Zone.Data.MapGroups[Counted].Play_Count, Purchases.Daily);
        hero.Character.MapTimes = new() { [Counted] = visits };
        world.World.Pass(30);
        // Exactly one unfinished quest of this type may be left, and it has to be a different one.
        Quest open = Assert.Single(hero.Character.Quests,
            quest => quest.State != EQuestState.QS_DONE && hero.Zone.Data.Quests[quest.Index].QuestType == EQuestType.QT_SUB);
        Assert.NotEqual(errand, open.Index);
    }
}
