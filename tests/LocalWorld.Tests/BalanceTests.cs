/*
 * Measures how strong the classes are by letting them fight on the real rules and tables. Hunt is
 * the main tool: it equips a character of a class, clears the map of other creatures, and plays
 * some minutes of game time in small steps, attacking through the same request as a client. The
 * experience gained is then compared between the classes. The other tests need no fight, but
 * compare FightRequests.Strength before and after a change of the character, or rows of weapons
 * with each other.
 */
using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>All seven classes have to be about equally strong.</summary>
public class BalanceTests
{
    /// <summary>
    /// PlainBlow and Skill are the seconds for which an attack keeps the character busy, Minutes
    /// the length of a hunt in game time.
    /// </summary>
    private const double Minutes = 4, PlainBlow = 0.85, Skill = 1.15;
    /// <summary>
    /// A Stride in each Step of 0.1 seconds makes a walking speed of 5 per second.
    /// </summary>
    private const float Step = 0.1f, Stride = 0.5f;

    /// <summary>
    /// Allowed difference between the classes' experience. Over hours it is a fifth at most, but within some minutes a little
    /// more, because classes attract different numbers of creatures.
    /// </summary>
    private const double Apart = 0.25;

    [Theory]
    [InlineData(11, 1004u, 1)]
    [InlineData(25, 1023u, 3)]
    public void NoClassFallsBehindTheOthers(int level, uint prey, int grade)
    {
        double[] gains = [.. Enumerable.Range((int)EPlayerClass.PC_WARRIOR, 7)
            .Select(playerClass => Hunt((byte)playerClass, level, prey, grade))];
        // Each gain is divided by the average of all seven, so with Apart at 0.25 the quotient has
        // to lie between 0.75 and 1.25.
        Assert.All(gains, gain => Assert.InRange(gain / gains.Average(), 1 - Apart, 1 + Apart));
    }

    /// <summary>Players pay for spell power in many ways, so it has to raise the damage.</summary>
    [Theory]
    [InlineData(2, 1u, 0)]
    [InlineData(2, 101u, 12)]
    [InlineData(4, 1u, 12)]
    [InlineData(4, 303u, 12)]
    public void SpellPowerIsFeltInFights(byte playerClass, uint skill, int gain)
    {
        using var world = new TestWorld();
        using var player = new LocalWorldPlayer(world).Enter(playerClass);
        Hero hero = player.Hero;
        int before = FightRequests.Strength(hero, hero.Zone.Data.Skills[skill]);
        // Writes the line straight into the character. It takes effect with Refresh, so Strength
        // has to be read before and after that call.
        hero.Character.Growth.Lines[0] = new EngravedLine { Stone = 14012 };
        hero.Refresh();
        Assert.Equal(before + gain, FightRequests.Strength(hero, hero.Zone.Data.Skills[skill]));
    }

    /// <summary>All runes have to fit into the weapons of every class, so that a change of class loses nothing.</summary>
    [Fact]
    public void WeaponsOfAGradeAreAsGoodForEveryClass()
    {
        using var world = new TestWorld();
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        IEnumerable<CGameTable.SItemDataWeapon> weapons = player.Hero.Zone.Data.Items.Values.OfType<CGameTable.SItemDataWeapon>();
        // The socket conditions are joined into a string, because Distinct would compare arrays by
        // reference and find every weapon different.
        Assert.All(weapons.GroupBy(static weapon => weapon.Grade), static alike =>
            Assert.Single(alike.Select(static weapon =>
                (weapon.Weapon_AtkPower, weapon.SoulEnchant_GroupID, string.Join(' ', weapon.RuneSocketConditions))).Distinct()));
    }

    /// <summary>Using the recommended stat points has to make attacks stronger or more accurate.</summary>
    [Fact]
    public void RecommendedPointsAreFeltInFights() => Assert.All(Enumerable.Range((int)EPlayerClass.PC_WARRIOR, 7), static playerClass =>
    {
        using var world = new TestWorld();
        using var player = new LocalWorldPlayer(world).Enter((byte)playerClass);
        Hero hero = player.Hero;
        int before = Blow();
        CGameTable.SPlayerLevel told = hero.Zone.Data.Level((byte)playerClass, 20);
        // The points go by position, so this order of the five values has to stay.
        hero.Character.Points = [(short)told.Encourage_STR, (short)told.Encourage_CON,
            (short)told.Encourage_DEX, (short)told.Encourage_INT, (short)told.Encourage_WIZ];
        hero.Refresh();
        Assert.True(Blow() > before);

        // Adds accuracy to strength, because the recommended points of a class may raise either of
        // them.
        int Blow() => FightRequests.Strength(hero, hero.Zone.Data.Skills[1]) + hero.Ability.m_nAccuracy;
    });

    /// <summary>Experience that a character of a level gets per time, if each skill is used as soon as possible.</summary>
    private static double Hunt(byte playerClass, int level, uint prey, int grade)
    {
        using var world = new TestWorld();
        using var player = new LocalWorldPlayer(world).Enter(playerClass);
        Character me = player.Hero.Character;
        GameData data = player.Hero.Zone.Data;
        // Counts from the level at the start and relies on the command giving one level each time.
        for (int up = me.Level; up < level; up++)
        {
            world.Answers.Run("level");
        }
        // The hundreds of the index tell the class: 303 / 100 is 3, so it belongs to class 4, and
        // 101 to class 2.
        foreach (CGameTable.SSkillData skill in data.Skills.Values.Where(skill =>
            skill.Index / 100 == playerClass - 1u && skill.m_Use_Level <= level))
        {
            me.Skills[skill.Index] = 0;
        }
        player.GoTo(1, 0);
        // Read after the move, so that the zone is the hunting ground and not the map where the
        // character entered.
        Hero hero = player.Hero;
        Zone zone = hero.Zone;
        // The grade in the table is one above the parameter, so 1 looks for the value 2.
        CGameTable.SItemData weapon = data.Items.Values.First(thing => thing is CGameTable.SItemDataWeapon
            && (int)thing.Grade == grade + 1
            && CGameUtility.IsUseClass((EPlayerClass)playerClass, thing.UseClass));
        hero.Bag.Give(new Goods(weapon.m_Index));
        player.Send(Protocol.CS_ITEM_EQUIP_REQ, msg =>
        {
            msg.Add((int)EItemEquipSlot.IES_WEAPON);
            msg.Add(me.Bag.First(thing => thing.Index == weapon.m_Index).Uid);
        });
        // without other creatures, because they would make the result depend on chance
        Array.ForEach([.. zone.Entities.OfType<Monster>().Where(monster => monster.Row != prey)],
            other => zone.Remove(other, EDisappearType.ED_Normal));
        hero.Stand(zone.Entities.OfType<Monster>().First(monster => monster.Row == prey).Position);
        CGameTable.SSkillData[] skills = [.. me.Skills.Keys.Where(static skill => skill > 100)
            .Select(skill => data.Skills[skill])
            .Where(static skill => skill.m_Skill_Type is not (ESkillType.ST_Hide or ESkillType.ST_Passive))];
        long before = me.Exp, gained = 0;
        double busy = 0;
        for (double time = 0; time < Minutes * 60; time += Step)
        {
            world.World.Pass(Step);
            // the character stays at its level
            gained += me.Exp - before;
            me.Exp = before;
            // Health is refilled so that a fall doesn't end the hunt. Mana is not, so expensive
            // skills still have their price.
            hero.Health = hero.MaxHealth;
            if (time < busy)
            {
                continue;
            }
            Monster? target = zone.Entities.OfType<Monster>()
                .Where(monster => monster.IsAlive && (monster.Row == prey || (monster.Runs && hero.DistanceTo(monster) < 5)))
                .MinBy(hero.DistanceTo);
            if (target == null)
            {
                continue;
            }
            // Takes the first skill that has rested, can be paid and is of use. A skill on oneself
            // is skipped if it has no buff or if the buff still runs. If none is left, null stands
            // for the plain blow, skill 1.
            CGameTable.SSkillData? ready = skills.FirstOrDefault(skill =>
                hero.Rests.GetValueOrDefault(skill.Index) <= zone.Time
                    && hero.Mana >= skill.Use_MP
                    && (skill.m_Target_Type != ESkillTargetType.STT_SELF
                        || (skill.Buff_ID != 0 && hero.Effects.Running.All(running => running.Buff != skill.Buff_ID))));
            bool self = ready?.m_Target_Type == ESkillTargetType.STT_SELF;
            float reach = (ready?.Attack_Range ?? hero.Calling.PlayerStat.Attackable_Range) + hero.Radius + target.Radius;
            if (!self && hero.DistanceTo(target) > reach)
            {
                // The distance is greater than the reach here, so the two positions differ and the
                // vector can be normalized.
                hero.Stand(hero.Position + Vector3.Normalize(target.Position - hero.Position) * Stride);
                continue;
            }
            player.Send(Protocol.CS_ZONE_ACTOR_ATTACK_REQ, msg =>
            {
                msg.Add(ready?.Index ?? 1);
                msg.Add((byte)(self ? EObjectBaseType.OT_ACTOR_PLAYER : EObjectBaseType.OT_ACTOR_MONSTER));
                msg.Add(self ? hero.Id : target.Id);
                msg.Put(hero.Position);
                msg.Add(0f);
                msg.Add(self);
            });
            // A plain blow at 0 keeps the character busy until 0.85, so with steps of 0.1 the next
            // attack comes at about 0.9.
            busy = time + (ready == null ? PlainBlow : Skill);
        }
        return gained;
    }
}
