using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>What the player wants last is what the character does.</summary>
public sealed class WishTests
{
    private const uint MudDumpling = 1001, Silvergrass = 151, Shallows = 1;

    private static CNetHandler Net => CNetHandler.s_Instance;
    private static CActorMyPlayer Me => CActorMyPlayer.s_Instance;

    /// <summary>Where pictures come slowly no mark is shown on the ground, and whoever touched it stayed in the fight.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ATouchedPlaceLeadsOutOfAFightHoweverSlowThePictureIs(bool automatic)
    {
        const float Slow = 0.15f;
        using TestWorld world = FightTests.Begin();
        CActorMonster dumpling = FightTests.Call(world, MudDumpling, new Vector3(0, 0, 2));
        Pass(world, 6, Slow); // so long it takes until that is known
        if (automatic)
        {
            Me.Hunt();
        }
        Me.SetAttackTarget(dumpling, forced: true);
        while (Me.CanMove)
        {
            Visit.Frame(world, Slow); // up to a blow: the walk waits for its end
        }
        Vector3 place = Me.Node.Position - new Vector3(6, 0, 0);
        Me.Visit(place);
        for (double until = Clock.RealNow + 6; Vector3.Distance(Me.Node.Position, place) > 1;)
        {
            Assert.True(Clock.RealNow < until);
            Visit.Frame(world, Slow);
        }
        Net.Clear();
    }

    public enum Then { Look, Attack, Walk }

    /// <summary>A mere look at somebody ended the harvest, and the attack button waited for its end.</summary>
    [Theory]
    [InlineData(Then.Look, true)]
    [InlineData(Then.Attack, false)]
    [InlineData(Then.Walk, false)]
    public void WhoeverGathersGoesOnUntilTheyWantSomethingElse(Then then, bool goesOn)
    {
        using TestWorld world = FightTests.Begin();
        Assert.True(Net.EnterZone(Travel.Wish, Shallows, 0));
        Visit.Until(world, static () => CMapManager.IsMapStart && CMapManager.s_Instance.MapID == Shallows && Me.CanMove, "the shallows");
        Hero hero = world.World.Get<Field>().Heroes.Single();
        hero.Zone.Clear();
        UseRequests.Teleport(hero, new Vector3(42.5f, 1, 26.5f));
        Visit.Until(world, static () => CResManager.s_Instance.FindInteractionObjectBatchIndex(Silvergrass) is { m_Resource: not null } grass && Me.CalcTargetDist(grass) < 5, "the grass");
        CActorMonster dumpling = FightTests.Call(world, MudDumpling, new Vector3(-4, 0, 0));
        CResManager.s_Instance.FindInteractionObjectBatchIndex(Silvergrass)!.OnPicking();
        Visit.Until(world, static () => Me.Operation != null, "the harvest");
        switch (then)
        {
            case Then.Look:
                Me.SelectedObject(dumpling);
                break;
            case Then.Attack:
                Assert.True(Me.SearchAttackButton());
                break;
            default:
                Me.Visit(Me.Node.Position + new Vector3(3, 0, 0));
                break;
        }
        Pass(world, 0.2f, 0.05f);
        Assert.Equal(goesOn, Me.Operation != null);
        Net.Clear();
    }

    private static void Pass(TestWorld world, float seconds, float frame)
    {
        for (double until = Clock.RealNow + seconds; Clock.RealNow < until;)
        {
            Visit.Frame(world, frame);
        }
    }
}
