/*
 * Plays scenes in a local world and checks what is left of the player's earlier wish once a newer
 * one arrives. The tests begin with FightTests.Begin, call creatures into the zone, give orders
 * through the player's actor and let time pass with Visit.Frame or Pass. Three of them watch what
 * the character then does. The last one writes a complete Wish, triggers one action and compares
 * the five parts of the wish before and after it.
 */
using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>The character does what the player wished last.</summary>
public sealed class WishTests
{
    private const uint Silvergrass = 151, Shallows = 1;

    private static CNetHandler Net => CNetHandler.s_Instance;
    private static CActorMyPlayer Me => CActorMyPlayer.s_Instance;

    /// <summary>With a low frame rate, a tap on the ground during a fight was ignored.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ATouchedPlaceLeadsOutOfAFightHoweverSlowThePictureIs(bool automatic)
    {
        // Three times the step that Visit.Until uses, so less than seven pictures a second.
        const float Slow = 0.15f;
        using TestWorld world = FightTests.Begin();
        CActorMonster dumpling = FightTests.Call(world, Known.MudDumpling, new Vector3(0, 0, 2));
        Pass(world, 6, Slow); // the time until the result is known
        if (automatic)
        {
            Me.Hunt();
        }
        Me.SetAttackTarget(dumpling, forced: true);
        while (Me.CanMove)
        {
            Visit.Frame(world, Slow); // until an attack begins; the character only walks after it
        }
        Vector3 place = Me.Node.Position - new Vector3(6, 0, 0);
        // The order comes while CanMove is false, so it has to outlast the attack that is under
        // way.
        Me.Visit(place);
        // The place is 6 units away and counts as reached within 1. The assertion inside the loop
        // turns a character that stays in the fight into a failure after 6 seconds instead of an
        // endless wait.
        for (double until = Clock.RealNow + 6; Vector3.Distance(Me.Node.Position, place) > 1;)
        {
            Assert.True(Clock.RealNow < until);
            Visit.Frame(world, Slow);
        }
    }

    /// <summary>After a press on the attack button, the character walked on for a second before it turned back.</summary>
    [Fact]
    public void TheAttackButtonTurnsWhoeverWalksAwayAtOnce()
    {
        using TestWorld world = FightTests.Begin();
        CActorMonster dumpling = FightTests.Call(world, Known.MudDumpling, new Vector3(0, 0, 5));
        Me.Visit(Me.Node.Position - new Vector3(6, 0, 0));
        Pass(world, 0.4f, 0.05f);
        Assert.True(Me.SearchAttackButton());
        // Measured before another frame runs. Whoever walked on for a while would be farther away
        // than this 0.8 seconds later, so the upper bound catches a late turn.
        float distance = Me.CalcTargetDist(dumpling);
        Pass(world, 0.8f, 0.05f);
        Assert.InRange(Me.CalcTargetDist(dumpling), 0, distance);
    }

    /// <summary>
    /// What the player does during the harvest. It is public because a public test method takes it
    /// as a parameter.
    /// </summary>
    public enum Then { Look, Attack, Walk }

    /// <summary>Selecting another character ended the gathering, and the attack button only worked after it.</summary>
    [Theory]
    [InlineData(Then.Look, true)]
    [InlineData(Then.Attack, false)]
    [InlineData(Then.Walk, false)]
    public void WhoeverGathersGoesOnUntilTheyWantSomethingElse(Then then, bool goesOn)
    {
        using TestWorld world = FightTests.Begin();
        Assert.True(Net.EnterZone(Travel.Wish, Shallows, 0));
        // The map number is part of the condition, so that a map which had already started doesn't
        // pass for the arrival.
        Visit.Until(world, static () => CMapManager.IsMapStart && CMapManager.s_Instance.MapID == Shallows && Me.CanMove, "the shallows");
        Hero hero = world.World.Get<Field>().Heroes.Single();
        hero.Zone.Clear();
        UseRequests.Teleport(hero, new Vector3(42.5f, 1, 26.5f));
        // The grass can be listed before it has its model, so both the model and a distance below
        // 5 are awaited before it is picked.
        Visit.Until(world,
            static () => CResManager.s_Instance.FindInteractionObjectBatchIndex(Silvergrass) is { m_Resource: not null } grass
                && Me.CalcTargetDist(grass) < 5,
            "the grass");
        CActorMonster dumpling = FightTests.Call(world, Known.MudDumpling, new Vector3(-4, 0, 0));
        CResManager.s_Instance.FindInteractionObjectBatchIndex(Silvergrass)!.OnPicking();
        // The harvest must have begun before the next wish. Otherwise the cases that expect no
        // operation would pass without anything having been ended.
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
    }

    /// <summary>For each part of the earlier wish: what stays (=), what is over (-), and what is wanted instead (+).</summary>
    [Fact]
    public void ALaterWishEndsNoMoreOfTheEarlierOneThanItMeans()
    {
        using TestWorld world = FightTests.Begin();
        Hero hero = world.World.Get<Field>().Heroes.Single();
        Vector3 ahead = hero.Zone.Map.Ground.OnGround(hero.Position + new Vector3(0, 0, 3));
        hero.Zone.Add(new Rival(1, hero.Zone.Data, level: 30, team: 0, ahead) { IsReady = false });
        // Two pieces of clay, because the earlier wish is for the first and the row "a thing"
        // picks the second. With a single piece, new work would look the same as the old.
        hero.Zone.Lay(new Goods(Known.RiverClay), hero.Position + new Vector3(-5, 0, 0), hero.Id);
        hero.Zone.Lay(new Goods(Known.RiverClay), hero.Position + new Vector3(0, 0, -5), hero.Id);
        CActorMonster fought = FightTests.Call(world, Known.MudDumpling, new Vector3(4, 0, 0));
        CActorMonster other = FightTests.Call(world, Known.MudDumpling, new Vector3(0, 0, 4));
        // The rows use Clay()[1] and Somebody(), so the client has to see both pieces and the
        // other player first.
        Visit.Until(world, static () => Clay().Length == 2 && Somebody() != null, "the others");
        (string What, string Leaves, Action Happens)[] table =
        [
            ("the ground", "+----", Walk),
            ("the ground in automatic play", "+=-==", () => { Me.Hunt(); Wants(); Walk(); }),
            ("somebody once", "==-=+", () => Me.SelectedObject(other)),
            ("an enemy twice", "---+-", () => { Me.SelectedObject(other); Me.SelectedObject(other); }),
            ("a thing", "-+---", static () => Clay()[1].OnPicking()),
            ("the attack button", "===-=", static () => Me.SearchAttackButton()),
            ("the attack button with nobody to fight", "--=+=", () => { Wants(fights: false); Me.SearchAttackButton(); }),
            ("the stick", "-====", () => { Visit.Frame(world, 0.05f); Me.UpdateJoystick(GestureState.Executing, Vector2.UnitY); }),
            ("a hit that staggers", "=--==", () => Me.OnReactBegin(new SHit(
                EObjectBaseType.OT_ACTOR_MONSTER, other.m_nID, default, 0, 1, hero.Health, 1, EReactType.RT_KNOCK_BACK, default, true))),
            ("a lost line", "---=-", Me.OnLineLost),
            ("a journey", "-----", static () => Me.ResetControl(resetAttackTarget: true)),
        ];
        // Shared with Wants, which replaces it. A row that calls Wants again is therefore compared
        // with that second wish.
        Wish before = new();
        List<string> found = [];
        foreach ((string what, _, Action happens) in table)
        {
            // The stick, the activity and the target of the previous row are cleared first. Wants
            // comes only after the wait, because the frames of the wait could change a wish that
            // was already set.
            Me.UpdateJoystick(GestureState.Ended, Vector2.Zero);
            Me.Rest();
            Me.ResetControl(resetAttackTarget: true);
            Visit.Until(world, static () => Me.CanMove && !Me.IsReacting, "free feet");
            Wants();
            happens();
            // Read straight after the action, with no frame in between that could carry out or
            // drop a part.
            Wish now = Me.Wish;
            // The order of the signs is place, work, use, against, selected. "+----" for the
            // ground thus means a new place and the end of the other four.
            string left = Sign(before.Place, now.Place) + Sign(before.Work, now.Work) + Sign(before.Use, now.Use)
                + Sign(before.Against, now.Against) + Sign(before.Selected, now.Selected);
            found.Add(what + " " + left);
        }
        // Compared only after the last row, so a failure shows the whole table and not just the
        // first wrong row.
        Assert.Equal(string.Join('\n', table.Select(static row => row.What + " " + row.Leaves)), string.Join('\n', found));

        // 4 units, where Wants takes 6, so that from the same spot the new place differs from the
        // old one and gives "+".
        void Walk() => Me.Visit(Me.Node.Position - new Vector3(4, 0, 0));

        // Without a fight, Against starts as null, so the "+" in the row with nobody to fight can
        // only come from the attack button.
        void Wants(bool fights = true)
        {
            before = new Wish
            {
                Place = Me.Node.Position - new Vector3(6, 0, 0),
                Work = new Wish.Errand(Clay()[0], 0),
                Use = new Wish.Skill(Known.CrescentCut, ByHand: true, fought),
                Against = fights ? new Wish.Fight(fought, byHand: true) : null,
                Selected = Somebody(),
            };
            // Reflection sets all parts at once. Giving the orders one by one would let a later
            // one end an earlier one, which is what the test examines.
            typeof(CActorMyPlayer).GetProperty(nameof(Wish))!.SetValue(Me, before);
        }

        // A missing part gives "-" even if it was missing before. The others are compared by
        // value, so an equal new object still counts as "=".
        static string Sign(object? before, object? now) => now == null ? "-" : now.Equals(before) ? "=" : "+";
        static CDropitemBase[] Clay() =>
            [.. CResManager.s_Instance.EnterDropitems.Values.Select(static drop => drop.MapObj).OfType<CDropitemBase>()];
        static CActorPlayer? Somebody() =>
            CResManager.s_Instance.ActorsInView.OfType<CActorPlayer>().FirstOrDefault(static player => !player.IsMyPlayer);
    }

    /// <summary>
    /// Runs whole frames until the clock has passed the end, so the wait can be up to one frame
    /// longer than asked.
    /// </summary>
    private static void Pass(TestWorld world, float seconds, float frame)
    {
        for (double until = Clock.RealNow + seconds; Clock.RealNow < until;)
        {
            Visit.Frame(world, frame);
        }
    }
}
