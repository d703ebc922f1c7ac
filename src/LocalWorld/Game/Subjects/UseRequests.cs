/*
 * Uses items from the bag. Both requests lead to one shared path that finds the item, checks the
 * general rules (amount, lock, life, level, class, rest time) and then lets Drink or Open do the
 * work by the type of the item's row. The item is taken and its rest time starts only after that
 * work has succeeded, so a refused use costs nothing. Open can lower the count through its ref
 * parameter, which decides how many are taken. Teleport, SendTo and Learn are public helpers for
 * moving a character and teaching a skill.
 */
namespace Tiv.LocalWorld.Game;

/// <summary>Using items from the bag.</summary>
internal sealed partial class UseRequests(World world) : Requests(world)
{
    /// <summary>
    /// Upper limit for one request, even if the stack is larger.
    /// </summary>
    private const int MostAtOnce = 100;

    /// <summary>Reason for a journey that needs no message, because the player has chosen it.</summary>
    public const int WithoutWords = 356;

    [Request(Protocol.CS_ITEM_USE_REQ)]
    private void Use(Hero hero, ulong uid, int count) =>
        Use(hero, uid, count, static (result, uid, index) => Answers.SC_ITEM_USE_ACK(result, uid, index, 0));

    [Request(Protocol.CS_USE_MULTI_GOLDBOX_REQ)]
    private void OpenMany(Hero hero, ulong uid, int count) =>
        Use(hero, uid, count, static (result, uid, index) => Answers.SC_USE_MULTI_GOLDBOX_ACK(result, uid, index, 0, 0));

    /// <summary>
    /// Common path of both requests, which differ only in the answer that say builds. The answer is
    /// returned from the callback, not sent here.
    /// </summary>
    private void Use(Hero hero, ulong uid, int count, Func<Protocol.ErrorCode, ulong, uint, CNetMsg> say) => hero.Session.AnswerFirst(() =>
    {
        Belonging? thing = hero.Character.Find(uid);
        // Stays 0 in the answer if the bag has no such item; the check for null follows in the
        // next method.
        uint index = thing?.Index ?? 0;
        Protocol.ErrorCode result = Use(hero, thing, count);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            World.Get<Field>().Tell(hero, EQuestMissionType.QMT_ITEM_USE, index);
        }
        return say(result, uid, index);
    });

    private Protocol.ErrorCode Use(Hero hero, Belonging? thing, int count)
    {
        // The count must be from 1 to the smaller of stack and limit. A stack of 250 allows 100 at
        // once, a stack of 30 allows 30.
        if (thing == null || count < 1 || count > Math.Min(thing.Count, MostAtOnce))
        {
            return Protocol.ErrorCode.ERR_INVALID_ITEM;
        }
        if (thing.Locked)
        {
            return Protocol.ErrorCode.ERR_IS_SAFELOCK_ITEM;
        }
        if (!hero.IsAlive)
        {
            return Protocol.ErrorCode.ERR_NO_HP;
        }
        // The type test covers two cases: an index without a row, and a row that isn't a
        // consumable.
        if (hero.Zone.Data.Items.GetValueOrDefault(thing.Index) is not CGameTable.SItemDataConsumption row)
        {
            return Protocol.ErrorCode.ERR_NO_USE_ITEM;
        }
        if (hero.Character.Level < row.Use_Level)
        {
            return Protocol.ErrorCode.ERR_NO_LEVEL;
        }
        if (!CGameUtility.IsUseClass((EPlayerClass)hero.Character.Class, row.UseClass))
        {
            return Protocol.ErrorCode.ERR_NO_CLASS;
        }
        // Items of one group share their rest time. Without a group, the item's own index is the
        // key, so it rests alone.
        uint group = row.Cool_Time_Group != 0 ? row.Cool_Time_Group : thing.Index;
        // The stored value is the time when the rest ends. At exactly that time the item can be
        // used again.
        if (hero.ThingRests.GetValueOrDefault(group) > hero.Zone.Time)
        {
            return Protocol.ErrorCode.ERR_SKILL_COOL;
        }
        Protocol.ErrorCode result = row switch
        {
            CGameTable.SItemDataConsumptionBuff food => Drink(hero, food),
            CGameTable.SItemDataConsumptionSpecial special => Open(hero, thing, special, ref count),
            _ => Protocol.ErrorCode.ERR_NO_USE_ITEM,
        };
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            hero.ThingRests[group] = hero.Zone.Time + row.Cool_Time_Value;
            // Food and potions are used up one at a time, whatever count was requested. For other
            // items the count is the one that Open has left, which may be 0.
            hero.Bag.Take(thing, row is CGameTable.SItemDataConsumptionBuff ? 1 : count);
        }
        return result;
    }

    private static Protocol.ErrorCode Drink(Hero hero, CGameTable.SItemDataConsumptionBuff food)
    {
        // Adds up the values of the item's effects of one type. A missing effect list counts as
        // empty and gives 0.
        int Restores(EEffectOptionType type) => (food.Efffect_Id ?? []).Select(hero.Zone.Data.Effects.GetValueOrDefault)
            .Where(effect => effect.Option_Type == type).Sum(static effect => effect.Option_Value);
        if (food is { Buff_Id: 0 } && (food.Efffect_Id ?? []).All(static effect => effect == 0))
        {
            return Protocol.ErrorCode.ERR_NO_USE_ITEM; // the item is used somewhere else
        }
        int health = Restores(EEffectOptionType.EOT_Recovery_HP_Potion);
        int mana = Restores(EEffectOptionType.EOT_Recovery_MP_Potion);
        // The checks for full health and mana apply only to items without a buff. One with a buff
        // is still useful then, because the buff works anyway.
        if (food.Buff_Id == 0 && health > 0 && hero.Health == hero.MaxHealth)
        {
            return Protocol.ErrorCode.ERR_FULL_HP;
        }
        if (food.Buff_Id == 0 && mana > 0 && hero.Mana == hero.Ability.m_nMax_MP)
        {
            return Protocol.ErrorCode.ERR_FULL_MP;
        }
        hero.Restore(health, mana);
        hero.Effects.Prolong(food.Buff_Id);
        hero.Zone.Tell(hero, Answers.SC_ZONE_ITEM_USED_NOTI(EObjectBaseType.OT_ACTOR_PLAYER, hero.Id, food.Index));
        return Protocol.ErrorCode.ERR_SUCCESS;
    }

    /// <summary>
    /// Chooses the action by subtype. Cases that work once set count to 1, so that a request for
    /// several doesn't take several; the others multiply their effect by count.
    /// </summary>
    private Protocol.ErrorCode Open(Hero hero, Belonging thing, CGameTable.SItemDataConsumptionSpecial special, ref int count)
    {
        switch (special.ItemSubType)
        {
            case EItemSubType.ICT_SKILLBOOK:
                count = 1;
                return Learn(hero, special.Get_Skill_ID);
            case EItemSubType.ICT_BOX_TYPE:
                // The boxes are taken only after their content was given. If the whole stack is
                // opened, its place is reported as becoming free: opening 5 of 5 gives 1, opening
                // 3 of 5 gives 0.
                return Unpack(hero, special.Index, count, freed: count == thing.Count ? 1 : 0);
            case EItemSubType.ICT_PET_CARD:
                count = 1;
                return World.Get<PetRequests>().Adopt(hero, special.Index);
            case EItemSubType.ICT_EMBLEM_PACKAGE:
                EmblemRequests.Unpack(hero, count);
                return Protocol.ErrorCode.ERR_SUCCESS;
            case EItemSubType.ICT_SOUL:
                Souls.Give(hero, special.Add_Soul * count);
                return Protocol.ErrorCode.ERR_SUCCESS;
            case EItemSubType.ICT_DISSOLVE_CHARGE:
                // Widened before multiplying, so that the product is calculated in 64 bits.
                return AutoDissolveRequests.Charge(hero, (long)special.Add_Soul * count);
            case EItemSubType.ICT_TELEPORT:
                count = 1;
                return Sidestep(hero);
            case EItemSubType.ICT_TELEPORT_TOWN:
                count = 1;
                return GoHome(hero);
            case EItemSubType.ICT_TELEEPORT_POINT:
                // A permanent pass stays in the bag: with count 0 nothing is taken, but its rest
                // time still starts.
                count = special.IsPermanentItem ? 0 : 1;
                return Pass(hero, special.Index);
            case EItemSubType.ICT_Talent:
                return TalentRequests.Use(hero, special.Index, count);
            default:
                return ImprintRequests.Follow(hero, (int)special.ItemSubType, count);
        }
    }

    public static Protocol.ErrorCode Learn(Hero hero, uint skill)
    {
        // TryAdd both checks and learns. For a known skill it changes nothing, and the error keeps
        // the book in the bag.
        if (!hero.Character.Skills.TryAdd(skill, 0))
        {
            return Protocol.ErrorCode.ERR_HAVE_SKILL;
        }
        hero.Send(Answers.SC_SKILL_NEW_ACK(hero.Id, skill));
        QuickSlotRequests.Place(hero, skill);
        hero.Refresh(); // passive skills work at once
        return Protocol.ErrorCode.ERR_SUCCESS;
    }

    private static Protocol.ErrorCode Unpack(Hero hero, uint box, int count, int freed) =>
        hero.Zone.Data.Boxes.GetValueOrDefault(box) is { } held
            ? hero.Bag.GiveOrSend(held.Open(count, hero.Character.Bag.Select(static thing => thing.Index), hero.Zone.Luck), freed)
            : Protocol.ErrorCode.ERR_NO_USE_ITEM;

    /// <summary>Moves the character to a random place nearby on the same map.</summary>
    private static Protocol.ErrorCode Sidestep(Hero hero)
    {
        const int Far = 15, Tries = 50;
        for (int i = 0; i < Tries; i++)
        {
            // The upper bound of Next is exclusive, hence the + 1: each offset is a whole number
            // from -15 to 15.
            Vector3 goal = hero.Position + new Vector3(hero.Zone.Luck.Next(-Far, Far + 1), 0, hero.Zone.Luck.Next(-Far, Far + 1));
            // A goal counts only if the path ends exactly there; a path that stops earlier means
            // it can't be reached. Ways out are skipped, so that the jump doesn't end on an exit.
            if (!hero.Zone.Map.IsWayOut(goal)
                && hero.Zone.Path(hero.Position, goal) is { } path
                && path[^1].X == goal.X
                && path[^1].Z == goal.Z)
            {
                Teleport(hero, hero.Zone.Map.Ground.OnGround(goal));
                return Protocol.ErrorCode.ERR_SUCCESS;
            }
        }
        // After 50 failed tries the item is kept, because the caller takes it only on success.
        return Protocol.ErrorCode.ERR_NO_MOVE;
    }

    /// <summary>Moves a character on its map at once. Creatures stop chasing it; otherwise automatic fighting would go back to them.</summary>
    public static void Teleport(Hero hero, Vector3 goal)
    {
        hero.Stand(goal);
        hero.Jumps++;
        // ToList makes a copy first, so the loop doesn't depend on the zone's collection staying
        // unchanged while monsters lose their target.
        hero.Zone.Entities.OfType<Monster>().ToList().ForEach(monster => monster.Lose(hero));
        hero.Send(Answers.SC_ZONE_PLAYER_TELEPORT_ACK(goal.X, goal.Z));
        hero.Zone.TellAgain(hero);
    }

    private static Protocol.ErrorCode GoHome(Hero hero)
    {
        const uint Home = 4;
        // On the home map a jump to the spawn point is enough; from elsewhere the player has to
        // change maps.
        if (hero.Zone.Map.Id == Home)
        {
            Teleport(hero, hero.Zone.Map.Spawn);
        }
        else
        {
            SendTo(hero, WithoutWords, Home, 0);
        }
        return Protocol.ErrorCode.ERR_SUCCESS;
    }

    /// <summary>Uses a pass that opens a hunting ground.</summary>
    private static Protocol.ErrorCode Pass(Hero hero, uint pass)
    {
        GameData data = hero.Zone.Data;
        CGameTable.SHuntSchedule? ground = data.Hunts.Find(ground =>
            pass == ground.Warp_Cost_Item01 || pass == ground.Warp_Cost_Item02 || pass == ground.Warp_Permanent_Item);
        // A pass for the map on which the player already is gets refused, so it isn't wasted.
        // MayGo then applies the same entry rules as for paid journeys.
        Protocol.ErrorCode result = ground == null || hero.Zone.Map.Id == ground.Map_Idex ? Protocol.ErrorCode.ERR_NO_USE_ITEM
            : WarpRequests.MayGo(hero, ground.Map_Idex);
        if (result != Protocol.ErrorCode.ERR_SUCCESS)
        {
            return result;
        }
        // Ground can't be null here, because that case has returned an error above. Its Warp_Id
        // must exist in Warps, otherwise the indexer throws.
        SendTo(hero, WithoutWords, ground!.Map_Idex, (int)data.Warps[ground.Warp_Id].PortalIndex);
        return Protocol.ErrorCode.ERR_SUCCESS;
    }

    /// <summary>Sends a player to another map.</summary>
    public static void SendTo(Hero hero, int reason, uint map, int portal)
    {
        // The way is opened before the client is told to move, so it is already there when the
        // client reacts.
        hero.OpenWay(map, (reason, portal));
        hero.Send(Answers.SC_ZONE_PLAYER_MOVE_FORCE_ACK((Protocol.ErrorCode)reason, map, portal));
    }
}
