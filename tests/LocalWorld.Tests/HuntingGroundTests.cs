using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>Where players hunt, and where quests and guilds send them.</summary>
public sealed class HuntingGroundTests : WorldTests
{
    private const uint Shallows = 1;

    /// <summary>Automatic fighting takes the nearest creature, and so went from weak creatures to strong ones.</summary>
    [Fact]
    public void HuntersStayWithTheirOwnKindInTheShallows()
    {
        const double Falls = 1.5, Lies = 4; // seconds that a strong player needs for a creature, and for which its body remains
        GameData data = World.World.Data!;
        // herds with fewer creatures are rare ones, which automatic fighting leaves alone
        List<Herd> herds = data.Field(Shallows)!.Herds.FindAll(static herd => herd.Cells.Count > 2);
        Assert.Equal(7, herds.Count);
        Assert.All(herds, herd =>
        {
            float toOwn = herd.Cells.Max(one => herd.Cells.Max(other => Vector2.Distance(one, other)));
            IEnumerable<Vector2> stronger = herds
                .Where(other => data.Monsters[other.Row].Level > data.Monsters[herd.Row].Level)
                .SelectMany(static other => other.Cells);
            Assert.All(stronger,
                cell => Assert.True(herd.Cells.TrueForAll(own => Vector2.Distance(own, cell) > toOwn), $"{herd.Row} {cell}"));
            // both creatures may have strolled towards each other
            Assert.All(herd.Cells,
                own => Assert.True(Nearest(own, herd.Cells) + 2 * Monster.StrollsWithin < Nearest(own, stronger), $"{herd.Row} {own}"));
            // there is always one left, but after aggressive ones there is time to leave
            Assert.True(Lies + herd.Respawn < herd.Cells.Count * Falls || data.Monsters[herd.Row].Tendency, $"{herd.Row}");
        });
        IEnumerable<Vector2> toll = data.Field(Shallows)!.Herds.Find(static herd => herd.Row == Known.OldToll)!.Cells;
        Assert.All(data.Field(Shallows)!.Herds.Where(static herd => herd.Row != Known.OldToll), herd => Assert.All(herd.Cells, own =>
        {
            float next = Nearest(own, herds.SelectMany(static other => other.Cells));
            // otherwise he would be the next target when both herons have fallen
            Assert.True(next + 2 * Monster.StrollsWithin < Nearest(own, toll), $"{herd.Row} {own}");
        }));

        static float Nearest(Vector2 from, IEnumerable<Vector2> cells) =>
            cells.Where(cell => cell != from).Select(cell => Vector2.Distance(from, cell)).DefaultIfEmpty(float.MaxValue).Min();
    }

    /// <summary>Automatic fighting prefers the creatures of the guild's mission. Strong players spent hours with weak creatures.</summary>
    [Fact]
    public void AGuildSendsItsMembersWhereTheyWouldHuntAnyway()
    {
        const int Weakest = 4, Highest = 60;
        GameData data = World.World.Data!;
        uint[] grounds = [.. data.Field(Shallows)!.Herds
            .Where(static herd => herd.Cells.Count > 2)
            .Select(static herd => herd.Row)
            .OrderBy(row => data.Monsters[row].Level)];
        for (int level = 1; level <= Highest; level++)
        {
            EventMission sent = Assert.Single(data.EventMissions,
                mission => mission is { Kind: EMIssionType.MI_TYPE_GUILD, Type: EQuestMissionType.QMT_KILL } && mission.Suits(level));
            Assert.Equal(grounds.Last(row => data.Monsters[row].Level <= Math.Max(level, Weakest)), sent.Target);
        }
    }

    /// <summary>
    /// After a level up, automatic fighting stayed with creatures that no longer counted for the guild's mission, because clients
    /// weren't told the new ones.
    /// </summary>
    [Fact]
    public void WhoeverRisesHearsWhatTheGuildAsksForNow()
    {
        const int Guild = (int)EMIssionType.MI_TYPE_GUILD;
        const uint Hares = 2005, Carps = 2006;
        _made = new TestWorld("smith");
        using var player = new LocalWorldPlayer(World).Enter();
        player.Send(Protocol.CS_MISSION_LIST_REQ, static msg => msg.Add(Guild));
        Assert.Contains(Hares, Told());
        Hero hero = player.Hero;
        uint least = hero.Zone.Data.EventMissions.Find(static mission => mission.Index == Carps)!.Levels.Least;
        hero.Earn(hero.Zone.Data.Level(hero.Character.Class, (int)least).Exp - hero.Character.Exp, 0, ExpMoneyAddType.ET_CHEAT_KEY);
        uint[] now = Told();
        Assert.Contains(Carps, now);
        Assert.DoesNotContain(Hares, now);

        uint[] Told()
        {
            CNetMsg list = player.Expect(Protocol.SC_MISSION_LIST_ACK, static msg => msg.GetInt() == Guild);
            list.GetInt();
            return [.. list.GetList<CNetData.CMissionData>().Select(static mission => mission.m_nIdx)];
        }
    }

    /// <summary>Otherwise players who pass the time until the next quest would arrive far from any creatures.</summary>
    [Fact]
    public void TheJourneyToAHuntEndsNearIt()
    {
        const float Near = 30;
        GameData data = World.World.Data!;
        var hunts = data.Quests.Values
            .Where(static row => row is { Mission_Type: EQuestMissionType.QMT_KILL, Mission_Batch_Id: not 0 });
        Assert.All(hunts, row =>
        {
            FieldMap map = data.Field(row.Mission_Map_Id)!;
            Vector2 landing = map.Portals.Find(portal => portal.Index == data.Warps[row.Mission_Warp_Id].PortalIndex)!.Arrival;
            Assert.InRange(Vector2.Distance(landing, map.Herds.Find(herd => herd.Index == row.Mission_Batch_Id)!.Cells[0]), 0, Near);
        });
    }
}
