namespace Tiv.LocalWorld.Game;

/// <summary>Attacks, falls and loot.</summary>
internal sealed partial class Zone
{
    private const float PlainPace = 1;
    private const int StaggersEvery = 3;
    private const float ArmsLength = 4;
    private const float ShotSpeed = 30;

    /// <summary>Number of heaps in which a great creature drops one kind of item.</summary>
    private const int Burst = 5;
    private readonly Dictionary<uint, int> _hits = [];

    /// <summary>Begins an attack. It hits a moment later, if the target is still there.</summary>
    public void Strike(Fighter by, uint skill, ESkillTableType table, Fighter aim, IReadOnlyList<Fighter> targets, float blow, uint buff)
    {
        Tell(by, Answers.SC_ZONE_ACTOR_ATTACK_ACK(by.Kind, by.Id, skill, aim.Kind, aim.Id, by.Position, by.Facing, PlainPace));
        blow *= by.Force;
        foreach (Fighter target in targets)
        {
            int jumps = by.Jumps + target.Jumps;
            After(Windup(by, skill) + Flight(by, target), () =>
            {
                if (by.IsAlive && target.IsAlive && target.Zone == this && Find(target.Id) == target && by.Jumps + target.Jumps == jumps)
                {
                    Land(by, skill, table, target, blow, buff, Blows.Draw(Luck, by.Accuracy));
                }
            });
        }
    }

    /// <summary>Begins an area attack. The areas are marked on the ground before it hits.</summary>
    /// <param name="hits">Decides, at the moment of the hit, who can be hit.</param>
    public void Strike(Monster by, Slam slam, IReadOnlyList<Vector3> enemies, float blow, Func<Fighter, bool> hits)
    {
        // targets behind posts are in danger, too
        Sign[] signs = [.. slam
            .Places(by.Position, by.Radius, enemies, Luck)
            .Where(place => Map.Ground.IsOpen(place) || enemies.Any(enemy => Vector3.Distance(enemy, place) <= slam.Radius))
            .Select(place => new Sign(_field.Ids.Next(EObjectBaseType.OT_OBJECT_AREA), slam.Sign)
            {
                Position = Map.Ground.OnGround(place),
                Radius = slam.Radius,
            })];
        Array.ForEach(signs, Add);
        blow *= by.Force;
        After(slam.After, () =>
        {
            Array.ForEach(signs, sign => Remove(sign, EDisappearType.ED_Normal));
            by.Caught = Entities.OfType<Fighter>().Where(fighter => fighter.IsAlive && fighter is not Hero { IsInField: false }
                    && hits(fighter) && signs.Any(sign => fighter.DistanceTo(sign) <= slam.Radius))
                .ToDictionary(static fighter => fighter, fighter => by.Caught.GetValueOrDefault(fighter) + 1);
            foreach ((Fighter fighter, int inARow) in by.Caught)
            {
                Land(by, slam.Attack, ESkillTableType.ST_MONSTER_SKILL, fighter, blow * MathF.Pow(slam.Insists, inARow - 1),
                    Data.Afflictions.GetValueOrDefault(slam.Attack), EDamageType.DT_NONE);
            }
        });
    }

    /// <summary>Seconds between the start of an attack and its hit, as in the animations. Creatures give more warning than players, and bosses the most.</summary>
    private double Windup(Fighter by, uint skill) => by switch
    {
        Monster { IsBoss: true } => 0.9,
        Monster => 0.55,
        _ => Data.Skills.TryGetValue(skill, out CGameTable.SSkillData? used) && !FightRequests.IsPlain(used) ? 0.5 : 0.35,
    };

    /// <summary>Seconds that a projectile is on its way, as in its effect.</summary>
    private static double Flight(Fighter by, Fighter target)
    {
        float reach = by switch { Hero hero => hero.Calling.PlayerStat.Attackable_Range, Monster monster => monster.Reach, _ => 0 };
        return reach > ArmsLength ? Math.Max(0, by.DistanceTo(target) - target.Radius) / ShotSpeed : 0;
    }

    /// <summary>An attack that never misses and takes all health.</summary>
    public void Fell(Fighter fighter, Fighter? by = null) =>
        Land(by ?? fighter, 0, ESkillTableType.ST_PLAYER_SKILL, fighter, float.MaxValue / 4, 0, EDamageType.DT_NONE);

    /// <summary>Takes health without an attack. At least 1 is left.</summary>
    public void Hurt(Fighter fighter, int damage)
    {
        damage = Math.Min(damage, fighter.Health - 1);
        if (damage > 0)
        {
            fighter.Health -= damage;
            TellHit(fighter, 0, ESkillTableType.ST_PLAYER_SKILL, fighter, damage, EDamageType.DT_NONE, EReactType.RT_NONE);
        }
    }

    /// <summary>Heals a fighter completely. Other players are told with a hit without damage, which contains the new health.</summary>
    public void Heal(Fighter fighter)
    {
        if (fighter.Health < fighter.MaxHealth)
        {
            fighter.Health = fighter.MaxHealth;
            TellHit(fighter, 0, ESkillTableType.ST_PLAYER_SKILL, fighter, 0, EDamageType.DT_NONE, EReactType.RT_NONE);
        }
    }

    /// <summary>Applies the damage of fighters who can't be seen. It may be the last hit.</summary>
    public void Wear(Monster creature, int damage)
    {
        if (creature.Health > damage)
        {
            Hurt(creature, damage);
        }
        else if (creature.IsAlive)
        {
            Fell(creature);
        }
    }

    /// <summary>Rewards a beaten creature. The player who did most damage gets experience, gold and the loot; party members nearby get half of the experience.</summary>
    public void Defeated(Monster monster, Hero? winner)
    {
        if (winner == null)
        {
            return;
        }
        _hits.Remove(monster.Id);
        bool hadSoul = Souls.Spend(winner);
        long exp = Data.Monsters[monster.Row].Exp;
        long gold = Data.Drops.GetValueOrDefault(monster.Row)?.Gold ?? 0;
        (exp, gold) = hadSoul ? Souls.Raised(Data, exp, gold) : (exp, gold);
        winner.Earn(exp, gold, ExpMoneyAddType.ET_MONSTER_DEAD);
        Souls.Count(winner);
        if (winner.Character.FirstDrop != 0)
        {
            Lay(new Goods(winner.Character.FirstDrop), monster.Position, winner.Id);
            winner.Character.FirstDrop = 0;
        }
        Party? party = World.Get<PartyRequests>().Find(winner);
        if (monster.End is { } end)
        {
            After(end.Down, () =>
            {
                Vector3 between = Vector3.Lerp(monster.Position, winner.Position, .5f); // the loot lies where the player sees it
                LayFinds(monster.Row, between, winner, party, withGear: hadSoul, around: monster.Radius / 2);
                TellNews(end.News, talk => Answers.SC_ZONE_MONSTER_DESPAWN_NOTI(0, Map.Id, talk));
            });
        }
        else
        {
            LayFinds(monster.Row, monster.Position, winner, party, withGear: hadSoul);
        }
        Hero[] there = [.. Heroes.Where(hero => hero == winner || (monster.IsBoss && monster.IsHurtBy(hero))
            // everybody who has hit a great creature is rewarded
            || (party?.Find(hero.Id) != null && hero.DistanceTo(monster) < Data.Config.DistributeDistance))];
        foreach (Hero hero in there.Where(hero => hero != winner && hero is { IsAlive: true, IsInField: true }))
        {
            hero.Earn(exp / 2, 0, ExpMoneyAddType.ET_MONSTER_DEAD);
        }
        _field.Tell(there, EQuestMissionType.QMT_KILL, monster.Row);
    }

    /// <summary>Drops a creature's loot on the ground.</summary>
    /// <param name="around">Distance up to which the items are scattered; larger for great creatures.</param>
    public void LayFinds(uint row, Vector3 at, Hero finder, Party? party = null, bool withGear = true, float around = CreatureSpread)
    {
        foreach (Goods goods in Finds(row, finder).Where(goods => withGear || !IsGear(goods)))
        {
            bool fits = IsGear(goods) || finder.Bag.HasRoom(goods);
            Goods heap = fits ? goods : Heap(goods, finder);
            int parts = fits && around > CreatureSpread ? Math.Min(goods.Count, Burst) : 1;
            for (int part = 0; part < parts; part++)
            {
                int lies = heap.Count * part / parts;
                Goods portion = heap with { Count = heap.Count * (part + 1) / parts - lies };
                Lay(portion, at, finder.Id, party is { SharesDrops: true } ? party : null, around);
            }
        }
    }

    /// <summary>Draws the loot. Items that the player can't use or carry are left out, and so is equipment that a quest will soon give as its reward.</summary>
    public IEnumerable<Goods> Finds(uint row, Hero finder)
    {
        return Data.Drops.GetValueOrDefault(row)?.Draw(Luck, IsOfUse) ?? [];

        bool IsOfUse(Goods goods) => !Data.Items.TryGetValue(goods.Index, out CGameTable.SItemData? found) // everybody can use runes
            || (CGameUtility.IsUseClass((EPlayerClass)finder.Character.Class, found.UseClass) && finder.Bag.MayCarry(found, goods.Count)
                && !(IsGear(goods) && QuestRequests.PaysSoon(finder, goods.Index)));
    }

    private bool IsGear(Goods goods) =>
        Data.Items.GetValueOrDefault(goods.Index) is CGameTable.SItemDataEquip or CGameTable.SItemDataAccessory;

    /// <summary>
    /// Adds items to a heap that the player has left on the ground before, so that a full bag doesn't cover the map with heaps. A
    /// heap never gets larger than a stack.
    /// </summary>
    public Goods Heap(Goods goods, Hero finder)
    {
        CGameTable.SItemData row = Data.Items[goods.Index];
        Drop? heap = _entities.Values.OfType<Drop>().FirstOrDefault(drop => drop.Finder == finder.Id && drop.Goods.Index == goods.Index
            && drop.Goods.Count + goods.Count <= row.Stack_Count && finder.Bag.MayCarry(row, drop.Goods.Count + goods.Count));
        if (heap == null)
        {
            return goods;
        }
        Remove(heap, EDisappearType.ED_Normal);
        return goods with { Count = heap.Goods.Count + goods.Count };
    }

    private void Land(Fighter by, uint skill, ESkillTableType table, Fighter target, float blow, uint buff, EDamageType type)
    {
        if ((by != target && target is Hero { HasJustRisen: true }) || (by is Monster && target is Hero { IsAtPeace: true }))
        {
            return;
        }
        blow *= (by, target) switch
        {
            (Monster { IsBoss: false }, Hero) => Blows.Odds(by.Level - target.Level),
            (Monster, Neighbour { Follows: { } leader }) => Blows.Odds(by.Level - leader.Level), // no help against what the leader can't fight
            (Hero, Monster { IsBoss: false }) => 1 / Blows.Odds(target.Level - by.Level),
            // the boss is adapted to players of all levels
            (Monster { IsBesieged: true }, Hero) => Math.Min(1, (float)Blows.Plain(target.Level) / Blows.Plain(by.Level)),
            _ => 1,
        };
        int damage = Math.Min(Blows.Damage(blow, target.Defence, target.Reduction, type), target.Health);
        target.Health -= damage;
        int hits = _hits[target.Id] = _hits.GetValueOrDefault(target.Id) + 1;
        bool staggers = target is Monster { IsBoss: false } && hits % StaggersEvery == 0;
        TellHit(by, skill, table, target, damage, type, staggers ? EReactType.RT_KNOCK_BACK : EReactType.RT_NONE);
        Feel(by, target, damage);
        if (target.IsAlive && buff != 0 && type != EDamageType.DT_MISS)
        {
            target.Effects.Add(buff);
        }
    }

    /// <summary>Damage by a machine. It never misses, and counts for the player who uses the machine.</summary>
    public void Throw(Fighter by, Entity machine, Fighter target, int damage)
    {
        damage = Math.Min(damage, target.Health);
        target.Health -= damage;
        TellHit(machine, 0, ESkillTableType.ST_PLAYER_SKILL, target, damage, EDamageType.DT_NONE, EReactType.RT_NONE);
        Feel(by, target, damage);
    }

    private void Feel(Fighter by, Fighter target, int damage)
    {
        target.Struck(by, damage);
        World.Subjects.ForEach(subject => subject.Struck(by, target, damage));
        if (!target.IsAlive)
        {
            _hits.Remove(target.Id);
            target.Effects.EndAtDeath();
            TellFall(target);
            target.Fall(by);
            World.Subjects.ForEach(subject => subject.Fell(by, target));
        }
    }

    private void TellHit(Entity by, uint skill, ESkillTableType table, Fighter target, int damage, EDamageType type, EReactType react)
    {
        Tell(target,
            Answers.SC_ZONE_ACTOR_REACT_ACK(target.Kind, target.Id, by.Kind, by.Id, skill,
                react, target.Health, damage, table, type, false, PlainPace, false, 0));
    }

    /// <summary>Tells the fall again, for players who came too late to see the last hit.</summary>
    private void TellFall(Fighter target)
    {
        Tell(target, Answers.SC_ZONE_ACTOR_DEAD__NOTI(target.Kind, target.Id, 0, 0, 0));
    }
}
