namespace Tiv.LocalWorld.Game;

/// <summary>Requests for attacks, skills and revival.</summary>
internal sealed partial class FightRequests(World world) : Requests(world)
{
    private const double BetweenBlows = 0.5;

    /// <summary>Tolerance for distances, in metres, because moving targets are up to two steps behind on the player's screen.</summary>
    private const float Generosity = 2.5f;
    private const double WholeBlow = 100;
    private const double InOtherForm = 60;
    private const uint Ordinary = 1;

    [Request(Protocol.CS_ZONE_ACTOR_ATTACK_REQ, MayStaySilent = true)]
    private void Attack(Hero hero, uint index, byte unused, uint aim, Vector3 at, float unused2, bool self)
    {
        if (!hero.IsInField)
        {
            return;
        }
        if (hero.IsAlive && MoveRequests.IsSound(at) && MoveRequests.Believes(hero, at))
        {
            // creatures push attacking players aside, and only the attack itself reports the new position
            hero.Believe(hero.Zone.Map.Ground.OnGround(at));
        }
        CGameTable.SSkillData? skill = hero.Character.Skills.ContainsKey(index) ? hero.Zone.Data.Skills.GetValueOrDefault(index) : null;
        Fighter? target = IsForSelf(skill, self) ? hero : hero.Zone.Find(aim) as Fighter;
        Protocol.ErrorCode result = World.Faults.AttackResult != 0
            ? (Protocol.ErrorCode)World.Faults.AttackResult
            : MayAttack(hero, skill, target);
        hero.Send(Answers.SC_ZONE_ACTOR_ATTACK_MY_ACK(result));
        // dashes may be requested from any distance, and the fight continues
        if (result == Protocol.ErrorCode.ERR_OVER_DISTANCE && !skill!.IsDashSkill())
        {
            // the client doesn't know that the target has moved, and would attack the old place again and again
            hero.Zone.TellAgain(target!);
        }
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            Use(hero, skill!);
            if (target == hero)
            {
                Help(hero, skill!);
            }
            else
            {
                if (skill!.IsDashSkill())
                {
                    DashRequests.Begin(hero, skill, target!);
                }
                Strike(hero, skill, target!);
                World.Get<PetRequests>().Help(hero, target!);
            }
            World.Get<Field>().Tell(hero, EQuestMissionType.QMT_SKILL, index);
        }
    }

    [Request(Protocol.CS_ZONE_PLAYER_REVIVAL_REQ)]
    private void Revive(Hero hero, uint kind)
    {
        bool IsUnthreatened(Vector3 place) =>
            !hero.Zone.Entities.OfType<Monster>().Any(monster => monster.Threatens(hero, place));
        (Protocol.ErrorCode result, Vector3 place) =
            World.Faults.RevivalResult != 0 ? ((Protocol.ErrorCode)World.Faults.RevivalResult, default)
            : hero.IsAlive ? (Protocol.ErrorCode.ERR_IS_ALIVE, default)
            : World.Subjects.Select(subject => subject.Rise(hero, atOnce: kind == 0)).FirstOrDefault(static answer => answer != null)
                ?? (Protocol.ErrorCode.ERR_SUCCESS, hero.Zone.Map.ArrivalNear(hero.Position, IsUnthreatened));
        Rise(hero, kind, result, place);
    }

    /// <summary>Revives a player because the fight has ended, so that they can take part in what follows.</summary>
    public static void Raise(Hero hero)
    {
        if (!hero.IsAlive)
        {
            Rise(hero, Ordinary, Protocol.ErrorCode.ERR_SUCCESS, hero.Position);
        }
    }

    private static void Rise(Hero hero, uint kind, Protocol.ErrorCode result, Vector3 place)
    {
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            hero.GetUp(ZoneRequests.Beside(hero, hero.Zone, place));
        }
        CNetMsg answer = Answers.SC_ZONE_PLAYER_REVIVAL_ACK(result, (int)kind, hero.Id, hero.Position.X, hero.Position.Z,
            hero.Character.Gold, hero.Health, hero.Mana, move: 0, map: 0, portal: 0);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            hero.Zone.Tell(hero, answer);
            UseRequests.Teleport(hero, hero.Position); // without this, clients would let the character slide to a place nearby
            hero.Zone.TellMove(hero);
        }
        else
        {
            hero.Send(answer);
        }
    }

    /// <summary>Whether a skill is used on the player. The setting for that only matters for buffs, not for attacks.</summary>
    private static bool IsForSelf(CGameTable.SSkillData? skill, bool self) => skill?.Target_Type == ESkillTargetType.STT_SELF
        || (self && skill is { Skill_Type: ESkillType.ST_Buff } && skill.IsInSkill_ApplayTarget_Type(ESkillApplayTargetType.SATT_SELF));

    public static bool IsPlain(CGameTable.SSkillData skill) => skill.Skill_Atk_Series == ESkillAttackSeries.SAS_BASE_SKILL;

    /// <summary>The cooldown that a skill uses. All ordinary attacks share one.</summary>
    private static uint RestOf(CGameTable.SSkillData skill) => IsPlain(skill) ? 0 : skill.Index;

    private bool MayDuel(Hero hero, Fighter target) => hero.Team == 0 && !hero.Zone.Map.IsSafe(hero.Position) && CanBeFought(hero, target);

    /// <summary>
    /// Whether a player can attack another one: outside safe places, and without a common party or guild. The client offers the
    /// attack by the same rules. In wars, the sides decide.
    /// </summary>
    public bool CanBeFought(Hero hero, Fighter target) =>
        target is Hero { IsInField: true } or Rival && target.Team == 0 && !target.Zone.Map.IsSafe(target.Position)
        && hero.Zone.Data.Maps[target.Zone.Map.Id].MapType switch
        {
            EMapType.MT_WORLDBOSS => World.Get<WorldBoss>() is var boss && boss.IsTried(hero) && boss.IsTried(target),
            // everybody fights alone there, also against friends
            EMapType.MT_CROSSWORLD_COLOSSEUM => World.Get<WideRaftRequests>().IsFought,
            _ => (hero.Guild == null || hero.Guild != (target as Hero)?.Guild)
                && World.Get<PartyRequests>().Find(hero)?.Find(target.Id) == null,
        };

    private Protocol.ErrorCode MayAttack(Hero hero, CGameTable.SSkillData? skill, Fighter? target)
    {
        if (!hero.IsAlive)
        {
            return Protocol.ErrorCode.ERR_NO_HP;
        }
        if (skill is null or { Skill_Type: ESkillType.ST_Passive })
        {
            return Protocol.ErrorCode.ERR_NO_SKILL;
        }
        if (hero.Rests.GetValueOrDefault(RestOf(skill)) > hero.Zone.Time)
        {
            return Protocol.ErrorCode.ERR_SKILL_COOL;
        }
        if (hero.Mana < skill.Use_MP)
        {
            return Protocol.ErrorCode.ERR_NO_MP;
        }
        if (target is not { IsAlive: true }
            || (target != hero && target is not Monster && !hero.IsEnemyOf(target) && !MayDuel(hero, target)))
        {
            return Protocol.ErrorCode.ERR_NO_TARGET;
        }
        float range = IsPlain(skill) ? hero.Calling.PlayerStat.Attackable_Range : skill.Attack_Range;
        return target != hero && hero.DistanceTo(target) > range + hero.Radius + target.Radius + Generosity
            ? Protocol.ErrorCode.ERR_OVER_DISTANCE
            : Protocol.ErrorCode.ERR_SUCCESS;
    }

    private static void Use(Hero hero, CGameTable.SSkillData skill)
    {
        hero.Rests[RestOf(skill)] = hero.Zone.Time + (IsPlain(skill) ? BetweenBlows : skill.Cool_Time);
        if (!IsPlain(skill))
        {
            hero.Character.Skills[skill.Index] = ServerClock.Now;
        }
        if (skill.Use_MP > 0)
        {
            hero.Mana -= skill.Use_MP;
            hero.TellHealth();
        }
    }

    /// <summary>
    /// Strength of an attack: attack power, and spell power for skills. For characters with magic skills, spell power also counts
    /// for ordinary attacks.
    /// </summary>
    internal static int Strength(Hero hero, CGameTable.SSkillData skill)
    {
        bool knowsMagic = hero.Character.Skills.Keys.Any(known =>
            hero.Zone.Data.Skills.GetValueOrDefault(known)?.Skill_Damage_Type == ESkillDamageType.SDT_Attack_Magic);
        return hero.Ability.m_nAttack_Power + (knowsMagic || !IsPlain(skill) ? hero.Ability.m_nSpell_Power : 0);
    }

    private static void Strike(Hero hero, CGameTable.SSkillData skill, Fighter target)
    {
        // attacking ends hiding, because creatures couldn't fight back, and would heal after each hit
        hero.Effects.EndAll(EEffectOptionType.EOT_Shadow_Hiding);
        hero.Strikes();
        hero.LookAt(target.Position);
        float blow = Strength(hero, skill) * (float)(skill.Damage_Value / WholeBlow);
        blow *= target is Monster { IsBoss: true } ? 1 + hero.Ability.m_nBoss_Monster_DMG / Abilities.Percent : 1;
        hero.Zone.Strike(hero, skill.Index, ESkillTableType.ST_PLAYER_SKILL, target, Reached(hero, skill, target), blow, skill.Buff_ID);
    }

    /// <summary>All fighters that a skill hits: the target, and others within its shape.</summary>
    private static List<Fighter> Reached(Hero hero, CGameTable.SSkillData skill, Fighter target)
    {
        if (skill.Target_Limit <= 1 || skill.Target_Range_Type is ESkillTargetRange.STR_NONE or ESkillTargetRange.STR_POINT)
        {
            return [target];
        }
        bool round = skill.Target_Range_Type == ESkillTargetRange.STR_CIRCLE;
        Fighter middle = round ? target : hero;
        return [target, .. hero.Zone.Entities.OfType<Fighter>().Where(IsReached).OrderBy(target.DistanceTo).Take(skill.Target_Limit - 1)];

        bool IsReached(Fighter other) => other != target && other.IsAlive
            && (other is Monster creature ? creature.IsDrawnIn(hero) : other.IsEnemyOf(hero))
            && middle.DistanceTo(other) <= skill.Target_Range_Dist + other.Radius
            && (round || IsBefore(hero, other, target, onPath: skill.Target_Range_Type == ESkillTargetRange.STR_RECTANGLE));
    }

    /// <summary>
    /// Whether a fighter is within the shape of a skill. A sector is the half circle in front of the player. A rectangle leads
    /// through the target and a few steps further; if it were longer, it would draw distant creatures into the fight.
    /// </summary>
    private static bool IsBefore(Hero hero, Fighter other, Fighter target, bool onPath)
    {
        const float HalfPath = 1.5f, StepsOn = 3;
        Vector3 aim = target.Position - hero.Position;
        Vector3 way = other.Position - hero.Position;
        float length = MathF.Sqrt(aim.X * aim.X + aim.Z * aim.Z);
        float ahead = aim.X * way.X + aim.Z * way.Z;
        float aside = MathF.Abs(aim.X * way.Z - aim.Z * way.X);
        return ahead >= 0 && (!onPath || (ahead <= (length + StepsOn) * length && aside <= (HalfPath + other.Radius) * length));
    }

    private static void Change(Hero hero, uint form)
    {
        hero.Form = form;
        ThingRequests.Show(hero);
    }

    /// <summary>All fighters whom a helping skill reaches: the player, and the party nearby if the skill is for it, too.</summary>
    private Fighter[] Helped(Hero hero, CGameTable.SSkillData skill)
    {
        bool IsNear(Fighter who) => who.Zone == hero.Zone && who is { IsAlive: true } and not Hero { IsInField: false }
            && hero.DistanceTo(who) <= skill.Target_Range_Dist;
        return skill.IsInSkill_ApplayTarget_Type(ESkillApplayTargetType.SATT_PARTY) && World.Get<PartyRequests>().Find(hero) is { } party
            ? [.. party.Members.Select(static member => member.Who).Where(IsNear).OrderBy(hero.DistanceTo).Take(skill.Target_Limit)]
            : [hero];
    }

    private void Help(Hero hero, CGameTable.SSkillData skill)
    {
        hero.Zone.Strike(hero, skill.Index, ESkillTableType.ST_PLAYER_SKILL, hero, [], 0, 0);
        Fighter[] helped = Helped(hero, skill);
        if (skill.Buff_ID != 0)
        {
            Array.ForEach(helped, fighter => fighter.Effects.Add(skill.Buff_ID));
        }
        if (skill.Skill_Type == ESkillType.ST_Change)
        {
            Change(hero, skill.Index);
            hero.Zone.After(InOtherForm, () => Change(hero, 0));
        }
        float healed = skill.Effect_ID.Select(hero.Zone.Data.Effects.GetValueOrDefault)
            .Where(static effect => effect.Option_Type == EEffectOptionType.EOT_Recovery_HP_Skill)
            .Sum(static effect => effect.Option_Value / Abilities.Percent);
        if (healed > 0)
        {
            Array.ForEach([.. helped.OfType<Hero>()], other => other.Restore((int)(other.MaxHealth * healed), 0));
        }
    }
}
