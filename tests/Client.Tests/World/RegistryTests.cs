/*
 * Checks how CResManager lets monsters in, finds and reuses them, and how they get their models,
 * die and walk. Each test first calls Begin, which prepares the monster table, the models and the
 * map and creates the CResManager that s_Instance then returns. Tests enter monsters by their
 * server data, look them up by ID and let time pass with WorldFixture.Run before they look at the
 * result. State is held in static instances, so nothing may be entered before Begin.
 */
using static Tiv.EObjectBaseType;

namespace Tiv;

public class RegistryTests
{
    [Fact]
    public void AShellFromThePoolKnowsNothingOfWhoWoreItBefore()
    {
        Begin();
        Assert.True(CResManager.s_Instance.EnterObject(WorldFixture.Monster(7, new Vector3(10, 0, 10))));
        CActorMonster wolf = CResManager.s_Instance.FindMonster(7)!;
        // The data had a height of 0, but the wolf has to stand at 1, so the height that was sent
        // isn't the one used.
        Assert.Equal((new Vector3(10, 1, 10), "Wolf", true), (wolf.Node.Position, wolf.GetName(), wolf.IsAlive));
        // From here to the hit, the wolf gets whatever the next wearer mustn't inherit: a mark, an
        // effect below its node and death.
        wolf.SetQustObject(5);
        wolf.InViewport = true;
        CResManager.s_Instance.AddFX("Effects/Hit/Fx_Flame", 2, wolf.Node);
        wolf.OnReactBegin(Hit(curHP: 0));
        Assert.False(wolf.IsAlive);

        CResManager.s_Instance.DeleteMonster(7);
        Assert.Null(CResManager.s_Instance.FindMonster(7));
        CResManager.s_Instance.EnterObject(WorldFixture.Monster(8, new Vector3(20, 0, 20)));
        CActorMonster next = CResManager.s_Instance.FindMonster(8)!;
        // Without this check, a newly created monster would pass the next one and prove nothing
        // about reuse.
        Assert.Same(wolf, next);
        Assert.Equal((true, false, 8u, false), (next.IsAlive, next.IsQustObject, next.m_nID, next.Node.GetBelow<CInstFx>() != null));
        // The static list must have lost the entry of 7, or the same object would be in it twice.
        Assert.Same(next, Assert.Single(CObjectBase.GetDicObjects(OT_ACTOR_MONSTER)!).Value);
    }

    /// <summary>Some maps have smaller or larger creatures than usual.</summary>
    [Theory]
    [InlineData(0, 1, 1)] // the server sends no size, so the usual one applies
    [InlineData(14, 1, 0.498f)]
    [InlineData(17, 1, 0)]
    public void NamesWarnOfWhoIsStrongerHere(byte level, float red, float green)
    {
        Begin();
        // Colours depend on the difference to this level: 14 is 4 above it and halves the green,
        // 17 is 7 above it and leaves pure red.
        CNetData.s_Instance.m_MyPlayer.m_bLevel = 10;
        CNetData.CMonsterData wolf = WorldFixture.Monster(7, new Vector3(10, 0, 10));
        wolf.m_bLevel = level;
        CResManager.s_Instance.EnterObject(wolf);
        Color name = CResManager.s_Instance.FindMonster(7)!.GetDefaultColor();
        Assert.Equal((red, green), (name.R, name.G),
            (one, other) => Math.Abs(one.Item1 - other.Item1) + Math.Abs(one.Item2 - other.Item2) < 0.01f);
    }

    [Fact]
    public void WhatCannotBeShownIsNotLetIn()
    {
        Begin();
        CNetData.CMonsterData unknown = WorldFixture.Monster(7, new Vector3(10, 0, 10));
        // Begin adds a row for 1001 but none for 5, so EnterObject has to refuse and leave nothing
        // behind under this ID.
        unknown.m_nIndex = 5;
        Assert.False(CResManager.s_Instance.EnterObject(unknown));
        Assert.Null(CResManager.s_Instance.FindMonster(7));
    }

    [Fact]
    public void ModelsComeOneAfterTheOtherWithTheNearestFirst()
    {
        Begin();
        CMainCamera camera = new Node("Camera").Add<CMainCamera>();
        camera.SetTarget(new Node("Middle") { LocalPosition = new Vector3(20, 1, 20) });
        // From the middle at x = 20, the distances are 6, 1 and 3. The expected order 2, 3, 1 is
        // therefore neither that of the IDs nor that of entering.
        foreach ((uint id, float x) in ((uint, float)[])[(1, 26), (2, 21), (3, 23)])
        {
            CResManager.s_Instance.EnterObject(WorldFixture.Monster(id, new Vector3(x, 0, 20)));
        }
        List<uint> order = [];
        for (int i = 0; i < 20; i++)
        {
            WorldFixture.Run(0.1f);
            // Looks after each step of 0.1 seconds and appends only IDs that are new, so the list
            // keeps the order in which models arrived.
            order.AddRange(CResManager.s_Instance.EnterMonsters
                .Where(entry => entry.Value.ActorObj!.m_Resource != null && !order.Contains(entry.Key))
                .Select(entry => entry.Key));
        }
        Assert.Equal([2u, 3, 1], order);
    }

    /// <summary>Characters of a town appeared one after the other after the loading screen, and again after each conversation.</summary>
    [Fact]
    public void AMapIsShownWithEverybodyAndWhoeverStoodAsideIsBackAtOnce()
    {
        Begin();
        var middle = new Node("Middle") { LocalPosition = new Vector3(20, 1, 20) };
        new Node("Camera").Add<CMainCamera>().SetTarget(middle);
        for (uint id = 1; id <= 3; id++)
        {
            CResManager.s_Instance.EnterObject(WorldFixture.Monster(id, new Vector3(20 + id, 0, 20)));
        }
        // While this is set, a single step has to bring all three models, not one after the other.
        CLoading.Background = true;
        Assert.Equal(3, Shown());
        CLoading.Background = false;
        // About 98 away from everybody, the models are given up, but the monsters stay registered.
        // That's why they can all be back one step after the return, even without the loading
        // screen.
        middle.LocalPosition = new Vector3(90, 1, 90);
        Assert.Equal(0, Shown());
        middle.LocalPosition = new Vector3(20, 1, 20);
        Assert.Equal(3, Shown());

        // Each call also moves the world on by one step, so a count shows what that single step
        // achieved.
        static int Shown()
        {
            WorldFixture.Run(0.1f);
            return CResManager.s_Instance.EnterMonsters.Values.Count(static entry => entry.ActorObj!.m_Resource != null);
        }
    }

    [Fact]
    public void TheDeadLieThereAndThenDissolve()
    {
        Begin();
        CResManager.s_Instance.EnterObject(WorldFixture.Monster(7, new Vector3(10, 0, 10)));
        CActorMonster wolf = CResManager.s_Instance.FindMonster(7)!;
        wolf.UpdateResource(CResManager.s_Instance.GetResource("Monster/Wolf"), "Monster/Wolf");
        Assert.Equal("Stand", wolf.CurAniName);
        wolf.OnReactBegin(Hit(curHP: 0));
        Assert.Equal("Death", wolf.CurAniName);
        // A dead monster must ignore this: half a second later, neither its place nor its
        // animation may have changed.
        wolf.OnActorMove(Vector3.UnitX);
        WorldFixture.Run(0.5f);
        Assert.Equal(("Death", new Vector3(10, 1, 10)), (wolf.CurAniName, wolf.Node.Position));
    }

    [Fact]
    public void ABodyThatWasHiddenIsSeenOnWhoeverWearsItNext()
    {
        Begin();
        WorldFixture.Figures("Body");
        CResManager.s_Instance.EnterObject(WorldFixture.Monster(7, new Vector3(10, 0, 10)));
        CActorMonster wolf = CResManager.s_Instance.FindMonster(7)!;
        Node model = CResManager.s_Instance.GetResource("Monster/Wolf")!;
        Renderer body = model.GetBelow<Renderer>()!;
        body.SharedMaterials = [new Material()];
        // Both are set before there is a model, so UpdateResource has to apply them to the
        // renderer it receives.
        wolf.HideRender(true);
        wolf.StealthRender(true);
        wolf.UpdateResource(model, "Monster/Wolf");
        Assert.Equal((false, 0.5f), (body.Enabled, body.Fade));
        CResManager.s_Instance.DeleteMonster(7);
        // The renderer outlives the monster, so deleting has to undo the hiding and the fading on
        // it.
        Assert.Equal((true, 0), (body.Enabled, body.Fade));
    }

    [Fact]
    public void ActorsWalkRoundWallsToWhereTheServerSendsThem()
    {
        // The wall at x = 15 reaches from z = 5 to 24 and crosses the straight way at z = 15.
        Begin([.. Enumerable.Range(5, 20).Select(z => (15, z))]);
        CResManager.s_Instance.EnterObject(WorldFixture.Monster(7, new Vector3(10, 0, 15)));
        CActorMonster wolf = CResManager.s_Instance.FindMonster(7)!;
        wolf.MoveSpeed = 5;
        // Even with findPath false, a blocked straight way has to result in a path.
        Assert.Equal(CActorBase.ETargetMoving.TM_PATH, wolf.MoveTargetPosition(new Vector3(20, 1, 15), stopping: 0, findPath: false));
        WorldFixture.Run(1);
        Assert.True(wolf.IsMoved);
        // One second at speed 5 is still on the first straight stretch, so the distance from the
        // start is about 5.
        Assert.Equal(5, Vector3.Distance(new Vector3(10, 1, 15), wolf.Node.Position), 0.6f);
        WorldFixture.Run(9);
        Assert.False(wolf.IsTargetMoving);
        Assert.InRange(Vector3.Distance(new Vector3(20, 1, 15), wolf.Node.Position), 0, 0.6f);
    }

    /// <summary>A creature walked on the spot behind another one, and then slid to its target with the first attack.</summary>
    [Fact]
    public void NobodyWhoStandsBesideTheWayHoldsACreatureUp()
    {
        Begin();
        new Node("Camera").Add<CMainCamera>().SetTarget(new Node("Middle") { LocalPosition = new Vector3(14, 1, 15) });
        CResManager.s_Instance.EnterObject(WorldFixture.Monster(7, new Vector3(10, 0, 15)));
        // Only 0.2 beside the line on which the other one walks, so the radius of 1 set below
        // covers that line.
        CResManager.s_Instance.EnterObject(WorldFixture.Monster(8, new Vector3(14, 0, 15.2f)));
        WorldFixture.Run(1);
        CResManager.s_Instance.FindMonster(8)!.m_fBBoxRadius = 1;
        CActorMonster wolf = CResManager.s_Instance.FindMonster(7)!;
        wolf.MoveSpeed = 5;
        wolf.MoveTargetTrustPath([new Vector3(18, 1, 15)]);
        // The 8 units take 1.6 seconds at speed 5, so a creature held up for long can't arrive in
        // time.
        WorldFixture.Run(1.7f);
        Assert.InRange(Vector3.Distance(new Vector3(18, 1, 15), wolf.Node.Position), 0, 0.6f);
    }

    [Fact]
    public void WhoeverIsCorrectedAndThenSetThereDoesNotSlideOn()
    {
        Begin();
        CResManager.s_Instance.EnterObject(WorldFixture.Monster(7, new Vector3(10, 0, 15)));
        CActorMonster wolf = CResManager.s_Instance.FindMonster(7)!;
        wolf.MoveSpeed = 5;
        var there = new Vector3(14, 1, 15);
        // The wolf is 4 away, more than the tolerance, so it starts to slide. SetPosition has to
        // end that slide, or the next second would carry it past the exact place.
        wolf.CorrectSvrPos(there, findHeight: true, tolerance: 1);
        WorldFixture.Run(0.1f);
        wolf.SetPosition(there);
        WorldFixture.Run(1);
        Assert.Equal(there, wolf.Node.Position);
    }

    [Fact]
    public void APictureInWhichNothingChangesTakesNoMemory()
    {
        Begin();
        new Node("Camera").Add<CMainCamera>().SetTarget(new Node("Middle") { LocalPosition = new Vector3(20, 1, 20) });
        for (uint id = 1; id <= 12; id++)
        {
            CResManager.s_Instance.EnterObject(WorldFixture.Monster(id, new Vector3(10 + id, 0, 20)));
        }
        // Lets models load and everything settle first, because only the steps after that are
        // measured.
        WorldFixture.Run(5);
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 100; i++)
        {
            FreshStateAttribute.Loop.Step(0.001f);
        }
        // For 100 steps, this allows 10 bytes each, less than the smallest object, so even one
        // allocation per step fails.
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 1000);
    }

    /// <summary>
    /// Walls are blocked places as (x, z); without any, the map is open.
    /// </summary>
    private static void Begin(params (int, int)[] walls)
    {
        CGameTable.MonsterData.With("1001|2|Wolf|Monster/Wolf|1|1");
        WorldFixture.Models("Stand", "Run", "Death");
        WorldFixture.OpenMap(walls);
        CResManager.CreateInstance();
        WorldFixture.Stand();
    }

    /// <summary>
    /// curHP is the health left after the hit, not the damage, so 0 kills.
    /// </summary>
    private static SHit Hit(int curHP) =>
        new(OT_NONE, 0, ESkillTableType.ST_NONE, 0, 1, curHP, 30, EReactType.RT_NONE, EDamageType.DT_NONE, Effected: false);
}
