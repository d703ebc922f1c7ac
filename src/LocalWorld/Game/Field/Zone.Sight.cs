namespace Tiv.LocalWorld.Game;

/// <summary>What each player sees, and is told about.</summary>
internal sealed partial class Zone
{
    private const float SeenFrom = 40, LostFrom = 45;

    /// <summary>Visitors of a quest don't disappear while a player is within this distance.</summary>
    private const float PartsFrom = 4.5f;

    /// <summary>The same distance for visitors who don't appear elsewhere on this map: they stay until they are out of sight.</summary>
    private const float OutOfSight = 20;

    /// <summary>
    /// Seconds for which others still see a character whose connection was lost. Most players are back by then; the others can't
    /// be fought or spoken to.
    /// </summary>
    private const double StandsAlone = 5;
    private const double LooksEvery = 0.3;
    private const int EachMessage = 40;
    private double _untilLook;

    /// <summary>Sends a message to all players who see an object, also to the player whom it is about.</summary>
    public void Tell(Entity about, CNetMsg msg, Hero? except = null)
    {
        foreach (Hero hero in Heroes)
        {
            if (hero.IsInField && hero != except && (hero == about || hero.Seen.Contains(about.Id)))
            {
                hero.Send(msg);
            }
        }
    }

    /// <summary>Announces that a great creature has appeared or left.</summary>
    /// <param name="talk">Number of the announcement; 0 for none.</param>
    public void TellNews(uint talk, Func<uint, CNetMsg> say)
    {
        foreach (Hero hero in Heroes.Where(hero => talk != 0 && hero.IsInField))
        {
            hero.Send(say(talk));
        }
    }

    public void TellMove(Fighter fighter) => Tell(fighter, Moves([fighter]));

    /// <summary>Sends the data of an object again, because it has changed.</summary>
    public void TellAgain(Entity entity)
    {
        var msg = new CNetMsg(Protocol.SC_ZONE_OBJECT_INFO_NOTI);
        entity.Record().Add(msg);
        Tell(entity, msg, except: entity as Hero);
    }

    /// <summary>Shows everything around a player who has just loaded the map.</summary>
    public void ShowAll(Hero hero)
    {
        hero.Seen.Clear();
        hero.Leap = default; // the dash before a lost connection would make the next steps too fast
        Look(hero);
        hero.Send(Moves([hero])); // contains the speed, without which the character can't walk
    }

    public static CNetMsg Moves(IReadOnlyCollection<Fighter> fighters)
    {
        var msg = new CNetMsg(Protocol.SC_ZONE_ACTOR_MOVE_ACK);
        msg.Add(fighters.Count);
        foreach (Fighter fighter in fighters)
        {
            bool isPath = fighter.Way.IsPath || fighter is not Hero;
            msg.Add(isPath ? (byte)1 : (byte)0);
            msg.Add((byte)fighter.Kind);
            msg.Add(fighter.Id);
            msg.Put(fighter.Position);
            msg.Add(fighter.Facing);
            msg.Add(fighter.Speed);
            msg.Add(fighter.Runs ? (byte)1 : (byte)0);
            if (fighter.IsHeld)
            {
                msg.Add(0);
            }
            else if (fighter.Way.IsPath)
            {
                msg.Add(fighter.Way.Corners.Count);
                foreach (Vector3 corner in fighter.Way.Corners)
                {
                    msg.Put(corner);
                }
            }
            else
            {
                msg.Add(fighter.Way.Moves ? 1 : 0);
                if (fighter.Way.Moves)
                {
                    msg.Put(fighter.Way.Direction);
                }
            }
        }
        return msg;
    }

    private void Look(double seconds)
    {
        if ((_untilLook -= seconds) > 0)
        {
            return;
        }
        _untilLook = LooksEvery;
        foreach (Hero hero in Heroes)
        {
            if (hero.IsInField)
            {
                Look(hero);
            }
        }
    }

    private void Look(Hero hero)
    {
        List<Entity> came = [];
        List<(uint, EDisappearType)> gone = [];
        foreach (Entity entity in _entities.Values)
        {
            if (entity == hero)
            {
                continue;
            }
            float distance = hero.DistanceTo(entity);
            bool hasGone = entity is Hero { Lost: > StandsAlone };
            bool isThere = !hasGone
                && (entity is not Person person || (QuestRequests.Meets(hero, person.Placement) && !IsSeenElsewhere(hero, person)));
            if (distance <= SeenFrom && isThere && hero.Seen.Add(entity.Id))
            {
                came.Add(entity);
            }
            else if ((hasGone || distance > (isThere ? LostFrom : PartsAt(hero, entity))) && hero.Seen.Remove(entity.Id))
            {
                gone.Add((entity.Id, EDisappearType.ED_Teleport));
            }
        }
        TellCame(hero, came);
        if (gone.Count > 0)
        {
            TellGone(hero, gone);
        }

        bool IsSeenElsewhere(Hero hero, Person person) => !hero.Seen.Contains(person.Id)
            && _entities.Values.Any(other =>
                other is Person { Placement: var place }
                    && place.Row == person.Placement.Row
                    && place.Visits != person.Placement.Visits
                    && hero.Seen.Contains(other.Id));

        float PartsAt(Hero hero, Entity entity) => entity is not Person { Placement: var place } ? PartsFrom
            : QuestRequests.WaitsElsewhere(hero, place) ? 0
            : Map.People.Exists(other => other.Row == place.Row && other != place) ? PartsFrom : OutOfSight;
    }

    private void Show(Entity entity)
    {
        foreach (Hero hero in Heroes)
        {
            if (hero != entity && hero.IsInField && hero.DistanceTo(entity) <= SeenFrom && hero.Seen.Add(entity.Id))
            {
                TellCame(hero, [entity]);
            }
        }
    }

    private static void TellCame(Hero hero, List<Entity> came)
    {
        foreach (Entity[] part in came.Chunk(EachMessage))
        {
            var msg = new CNetMsg(Protocol.SC_ZONE_OBJECT_LIST_ACK);
            msg.Add(part.Length);
            foreach (Entity entity in part)
            {
                entity.Record().Add(msg);
            }
            hero.Send(msg);
            foreach (Fighter fighter in part.OfType<Fighter>().Where(static fighter => fighter.Way.Moves))
            {
                hero.Send(Moves([fighter]));
            }
        }
    }

    private static void TellGone(Hero hero, List<(uint Id, EDisappearType How)> gone)
    {
        hero.Send(Answers.SC_ZONE_OBJ_REMOVE_ACK(gone.ConvertAll(static entry => (entry.Id, (byte)entry.How))));
    }
}
