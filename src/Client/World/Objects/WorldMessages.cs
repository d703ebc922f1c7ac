namespace Tiv;

/// <summary>What happens to objects of the world, for maps, lists and whoever else shows them.</summary>
internal static class WorldMessages
{
    /// <summary>It stands in the world now, or no longer.</summary>
    public readonly record struct Placed(CObjectBase Object, bool On);

    /// <summary>Its side, its health or its task has changed.</summary>
    public readonly record struct Changed(CObjectBase Object);

    /// <summary>It can't be fought from here any more: dead, or out of sight.</summary>
    public readonly record struct OutOfReach(CObjectBase Object);

    /// <summary>My character walked into another part of the map. Not every part has a name.</summary>
    public readonly record struct ZoneEntered(EZoneType Type, string Name);

    /// <summary>Somebody hit a monster; some maps count the points.</summary>
    public readonly record struct MonsterHit(CActorMonster Monster, CObjectBase? Attacker, uint AttackerID, int Damage);

    /// <summary>Somebody who offers something was asked for it.</summary>
    public readonly record struct Service(CActorNpcNormal Npc, ENpcShopType Type);

    /// <summary>Somebody who takes people elsewhere was asked for it.</summary>
    public readonly record struct Travel(CActorNpcNormal Npc, CEditorNpc Placement);

    /// <summary>A quest was asked for at the person or monster that gives it.</summary>
    public readonly record struct Quest(CObjectBase Object, uint QuestIndex);

    /// <summary>A defender of a castle asked where to come back.</summary>
    public readonly record struct SiegeRespawn(CActorNpcAction Npc);

    /// <summary>The player has bent down for it; the server decides who gets it.</summary>
    public readonly record struct PickUp(CDropitemBase Item);

    /// <summary>The player has worked at it for its time. Refused when it can't be used yet or an item is lacking.</summary>
    public readonly record struct Operated(CObjectInteraction Object, bool Refused);
}
