/*
 * Uses skills on creatures in an emptied zone and compares the outcome with the skill tables. The
 * constructor prepares a hero who doesn't miss, Call places a creature at a given direction and
 * distance, and Use sends the attack and returns its error code. Damage and effects come only with
 * time, so tests let the world pass before they look at health. Faults checks a single skill and
 * then clears up, because one hero goes through all the skills in turn.
 */
using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>Skills have to do what the tables and the skill window say.</summary>
public sealed class SkillTests : HeroTests
{
    public SkillTests()
    {
        _hero.Character.Level = 30;
        _hero.Character.Points[2] = 65; // enough accuracy never to miss
        // Comes after level and points, since the hero's abilities have to be worked out from
        // them, and before GetUp.
        _hero.Refresh();
        _hero.GetUp();
        _hero.Zone.Clear();
        _hero.Stand(new Vector3(50, 1, 16));
    }

    [Fact]
    public void EverySkillDoesWhatItSays()
    {
        CGameTable.SSkillData[] skills = [.. _hero.Zone.Data.Skills.Values.Where(static row =>
            row.Skill_Type != ESkillType.ST_Passive && !FightRequests.IsPlain(row))];
        // Compares with an empty list instead of stopping at the first fault, so one run names
        // every skill that is wrong.
        Assert.Equal([], skills.SelectMany(Faults));
    }

    /// <summary>Creatures healed after each attack by a hidden player, because they had nobody to fight.</summary>
    [Fact]
    public void WhoeverStrikesFromHidingIsSeen()
    {
        Monster dumpling = Call(0, 2);
        _hero.Effects.Add(Known.InTheFog);
        Assert.Equal(0, Use(1, dumpling));
        _world.World.Pass(2);
        Assert.False(_hero.IsHidden);
        // A creature that healed after the blow would be back at full health.
        Assert.NotEqual(dumpling.MaxHealth, dumpling.Health);
    }

    /// <summary>An arrow hit creatures far behind the target, and automatic fighting stayed with them.</summary>
    [Theory]
    [InlineData(2, false)]
    [InlineData(7, true)]
    public void AnArrowGoesOnForAFewSteps(float target, bool reachesNext)
    {
        // Both stand in the same direction. The second is seven steps behind a target at 2, but
        // only two behind one at 7.
        Monster first = Call(0, target), next = Call(0, 9);
        _hero.Character.Skills[Known.ReedFlight] = 0;
        Assert.Equal(0, Use(Known.ReedFlight, first));
        _world.World.Pass(1.5);
        Assert.Equal((true, reachesNext), (first.Health < first.MaxHealth, next.Health < next.MaxHealth));
    }

    /// <summary>Burning did six per cent of damage in four seconds, instead of eight.</summary>
    [Fact]
    public void AFireIsFeltInEachOfItsSeconds()
    {
        _hero.Effects.Add(Known.HotCollar);
        // Fifty ticks of a tenth make five seconds, one more than the fire lasts, so this also
        // shows that it stops. Only the effects are ticked, and the world stands still meanwhile.
        for (int tenth = 0; tenth < 50; tenth++)
        {
            _hero.Effects.Tick(0.1);
        }
        Assert.Equal(8, (int)MathF.Round(100f * (_hero.MaxHealth - _hero.Health) / _hero.MaxHealth));
    }

    [Fact]
    public void SmallPrintWeakensPeopleToo()
    {
        var rival = new Rival(1, _hero.Zone.Data, 30, 2, _hero.Position);
        _hero.Zone.Add(rival);
        rival.Effects.Add(Known.BuffSmallPrint);
        _hero.Zone.Strike(rival, 1, ESkillTableType.ST_PLAYER_SKILL, _hero, [_hero], 100, 0);
        _world.World.Pass(1);
        // The blow has a strength of 100 but must hurt like one of 85, because the attacker is
        // weakened. Whether it is critical is left to chance, so either damage is accepted.
        Assert.Contains(_hero.MaxHealth - _hero.Health,
            new[] { EDamageType.DT_GOOD, EDamageType.DT_CRITICAL }.Select(type => Blows.Damage(85, _hero.Defence, _hero.Reduction, type)));
    }

    /// <summary>Tests a skill with creatures as in a fight: four around the player, and one behind them.</summary>
    private IEnumerable<string> Faults(CGameTable.SSkillData skill)
    {
        Monster[] all = [Call(0, 2), Call(51, 2), Call(-51, 2), Call(102, 2), Call(0, 4)];
        _hero.Character.Skills[skill.Index] = 0;
        (_hero.Health, _hero.Mana) = (_hero.MaxHealth / 2, _hero.Ability.m_nMax_MP);
        // Taken before the use, so that an effect which the skill gives the hero can't change the
        // expected damage.
        int strength = FightRequests.Strength(_hero, skill);
        int result = Use(skill.Index, all[0]);
        (int mana, int health) = (_hero.Ability.m_nMax_MP - _hero.Mana, _hero.Health);
        // Sent before any time has passed, so it must be refused because the skill still rests.
        // Mana and health were read before it and show the first use alone.
        int again = Use(skill.Index, all[0]);
        _world.World.Pass(0.9);
        bool self = skill.Target_Type == ESkillTargetType.STT_SELF;
        Monster[] hit = [.. all.Where(static one => one.Health < one.MaxHealth)];
        // With a strength of 200 and a Damage_Value of 150 this is 300. The check below takes
        // losses between 297 and 453, which leaves room for blows up to half again as strong.
        float damage = Math.Max(1, strength * skill.Damage_Value / 100f);
        Fighter[] touched = self ? [_hero] : hit;
        (string What, object Said, object Done)[] deeds =
        [
            ("result", 0, result),
            ("mana", skill.Use_MP, mana),
            ("rest", (int)Protocol.ErrorCode.ERR_SKILL_COOL, again),
            ("targets", self ? 0 : skill.Target_Limit, hit.Length),
            ("damage", true, hit.All(one => (one.MaxHealth - one.Health) / damage is > 0.99f and < 1.51f)),
            ("effect", true, skill.Buff_ID == 0 || touched.All(one => one.Effects.Buffs.Contains(skill.Buff_ID))),
            ("healing", skill.Effect_ID.Sum(effect => _hero.Zone.Data.Effects.GetValueOrDefault(effect).Option_Value) / 1000,
                (int)MathF.Round(100f * (health - _hero.MaxHealth / 2) / _hero.MaxHealth)),
        ];
        // Skills may leave creatures, effects or another position behind, and the next skill must
        // find none of this. The second that passes comes after the removal, so late projectiles
        // meet nobody.
        Array.ForEach(all, one => _hero.Zone.Remove(one, EDisappearType.ED_Normal));
        _hero.Effects.EndAtDeath();
        _world.World.Pass(1); // for effects and projectiles that are still active
        _hero.Stand(new Vector3(50, 1, 16));
        // The values are boxed, and Equals is true only for the same type, so both sides of a deed
        // must have matching types.
        return deeds.Where(static deed => !deed.Said.Equals(deed.Done))
            .Select(deed => $"{skill.Index} {deed.What}: {deed.Done} instead of {deed.Said}");
    }

    /// <param name="turn">Direction in degrees.</param>
    private Monster Call(float turn, float away)
    {
        (float sin, float cos) = MathF.SinCos(turn * MathF.PI / 180);
        // Spawn doesn't hand over the creature, so it is found as the one entity that wasn't there
        // before; Single fails if there are more. Direction 0 points along X and 90 along Z: from
        // (50, 1, 16), turn 0 and distance 4 give (54, 1, 16).
        HashSet<Entity> before = [.. _hero.Zone.Entities];
        _hero.Zone.Spawn(new Herd(0, Known.MudDumpling, 0, [], 30, 500), _hero.Position + new Vector3(cos, 0, sin) * away);
        return _hero.Zone.Entities.Except(before).OfType<Monster>().Single();
    }

    /// <summary>
    /// Attacks the target from where the hero stands and returns the code of the answer, 0 for
    /// success. The answer comes before the damage, so callers let time pass afterwards.
    /// </summary>
    private int Use(uint skill, Monster target)
    {
        _player.Send(Protocol.CS_ZONE_ACTOR_ATTACK_REQ, msg =>
        {
            msg.Add(skill);
            msg.Add((byte)EObjectBaseType.OT_ACTOR_MONSTER);
            msg.Add(target.Id);
            msg.Put(_hero.Position);
            msg.Add(0f);
            msg.Add(false);
        });
        return _player.Expect(Protocol.SC_ZONE_ACTOR_ATTACK_MY_ACK).GetInt();
    }
}
