namespace Tiv;

/// <summary>Messages about objects in the world, for maps, lists and windows.</summary>
internal static class WorldMessages
{
    /// <summary>An object has appeared in the world or left it.</summary>
    public readonly record struct Placed(CObjectBase Object, bool On);

    /// <summary>An object's team or health has changed, or its marks for quests.</summary>
    public readonly record struct Changed(CObjectBase Object);

    /// <summary>An object can't be attacked any more: it is dead or out of view.</summary>
    public readonly record struct OutOfReach(CObjectBase Object);

    /// <summary>The player's character has entered another area of the map, which may have no name.</summary>
    public readonly record struct ZoneEntered(EZoneType Type, string Name);

    /// <summary>A monster was hit. Some maps count points for this.</summary>
    public readonly record struct MonsterHit(CActorMonster Monster, CObjectBase? Attacker, uint AttackerID, int Damage);

    /// <summary>The player has asked an NPC for its service.</summary>
    public readonly record struct Service(CActorNpcNormal Npc, ENpcShopType Type);

    /// <summary>The player has asked an NPC to be brought elsewhere.</summary>
    public readonly record struct Travel(CActorNpcNormal Npc, CEditorNpc Placement);

    /// <summary>The player has asked for the quest of a person or monster.</summary>
    public readonly record struct Quest(CObjectBase Object, uint QuestIndex);

    /// <summary>A castle's defender wants to choose where to revive.</summary>
    public readonly record struct SiegeRespawn(CActorNpcAction Npc);

    /// <summary>The player's character has bent down for an item. The server decides who gets it.</summary>
    public readonly record struct PickUp(CDropitemBase Item);

    /// <summary>The player has finished using an object. Refused if it can't be used yet or an item is missing.</summary>
    public readonly record struct Operated(CObjectInteraction Object, bool Refused);
}
