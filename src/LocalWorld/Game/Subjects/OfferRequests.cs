/*
 * Opens store offers once a character's level reaches the target of a matching achievement, and
 * tells the client. Open records new offers in the character's OffersSince, which keeps them from
 * being opened twice. List sends all recorded offers and adds the hero to _known; from then on
 * Tick looks about once a second and tells only what is new, until Leave removes the hero.
 */
namespace Tiv.LocalWorld.Game;

/// <summary>Store offers that are opened for a while by achievements. That happens automatically.</summary>
internal sealed partial class OfferRequests(World world) : Requests(world)
{
    /// <summary>Players who have asked for the offers. They are told about new ones.</summary>
    private readonly HashSet<Hero> _known = [];
    private double _untilLook = 1;

    public override void Leave(Session session)
    {
        if (session.Hero is { } hero)
        {
            _known.Remove(hero);
        }
    }

    public override void Tick(double seconds)
    {
        if ((_untilLook -= seconds) > 0)
        {
            return;
        }
        _untilLook = 1;
        foreach (Hero hero in World.Get<Field>().Heroes.Where(hero => hero.IsInField && _known.Contains(hero)).ToArray())
        {
            Open(hero).ForEach(offer => Tell(hero, offer));
        }
    }

    /// <summary>Offers that have just been opened for a character.</summary>
    private static List<uint> Open(Hero hero)
    {
        // TryAdd must stay last, because it records the offer: it may run only if the level
        // suffices, and its false for a known index keeps old offers out of the result.
        bool Opens(CGameTable.SAchievementData row) =>
            row is { CategoryIndex: EAchieveCategory.AT_STOREPOPUP, Type: EAchieveType.ACH_LEVELUP }
                && hero.Character.Level >= row.TargetCount
                && hero.Character.OffersSince.TryAdd(row.Index, ServerClock.Now);
        return [.. hero.Zone.Data.Achievements.Values.Where(Opens).Select(static row => row.Index)];
    }

    [Request(Protocol.CS_ACHIEVE_COMPLETE_TIME_LIST_REQ)]
    private void List(Hero hero)
    {
        // The result isn't needed, because the answer contains everything in OffersSince.
        Open(hero);
        _known.Add(hero);
        hero.Send(Answers.SC_ACHIEVE_COMPLETE_TIME_LIST_ACK([.. hero.Character.OffersSince.Select(static offer =>
            ((short)0, new CNetData.CAchieveCompleteData { index = offer.Key, tCompleteTime = offer.Value }))]));
    }

    private static void Tell(Hero hero, uint achievement)
    {
        hero.Send(Answers.SC_ACHIEVE_REWARD_ACK(0, achievement, 0, 0, ServerClock.Now));
    }
}
