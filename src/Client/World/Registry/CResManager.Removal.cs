using static Tiv.EObjectBaseType;

namespace Tiv;

/// <summary>Removes objects from the world.</summary>
internal sealed partial class CResManager
{
    private const uint PetIDBelowOwner = 0x10000000;

    /// <summary>The number of a player's pet.</summary>
    public static uint PetOf(uint owner) => unchecked(owner - PetIDBelowOwner);

    /// <summary>Objects of different kinds can have the same number. The first kind in this order is removed.</summary>
    private static readonly EObjectBaseType[] s_order =
    [
        OT_ACTOR_PLAYER, OT_ACTOR_MONSTER, OT_ACTOR_NPC_NORMAL, OT_ACTOR_NPC_ACTION,
        OT_DROP_ITEM, OT_ACTOR_PET, OT_OBJECT_AREA, OT_OBJECT_INTERACTION, OT_OBJECT_DESTROY,
    ];

    /// <summary>Removes an object. Returns its kind; OT_NONE if there was none.</summary>
    public EObjectBaseType DeleteObject(uint id, EDisappearType how)
    {
        if (how != EDisappearType.ED_Despawn)
        {
            return DeleteObject(id, teleport: how == EDisappearType.ED_Teleport);
        }
        if (FindMonster(id) is { InViewport: true } monster)
        {
            monster.SetDespawn();
        }
        return DeleteMonster(id) ? OT_ACTOR_MONSTER : OT_NONE;
    }

    public EObjectBaseType DeleteObject(uint id, bool teleport)
    {
        Signs.Remove(id);
        EObjectBaseType type = Array.Find(s_order, type => IsEnterObject(type, id));
        if (teleport && type is not (OT_DROP_ITEM or OT_ACTOR_PET) && FindActor(type, id) is { InViewport: true } actor)
        {
            actor.SetTeleport();
        }
        return DeleteObject(type, id) ? type : OT_NONE;
    }

    /// <summary>False if there is no such object.</summary>
    public bool DeleteObject(EObjectBaseType type, uint id) => type switch
    {
        OT_ACTOR_PLAYER => DeletePlayer(id, restore: true),
        OT_ACTOR_MONSTER => DeleteMonster(id),
        OT_ACTOR_NPC_NORMAL => DeleteNpcNormal(id),
        OT_ACTOR_NPC_ACTION => DeleteNpcAction(id),
        OT_DROP_ITEM => DeleteDropitem(id),
        OT_ACTOR_PET => DeletePet(id, restore: true),
        OT_OBJECT_AREA => DeleteAreaObject(id),
        OT_OBJECT_INTERACTION => DeleteInteractionObject(id),
        OT_OBJECT_DESTROY => DeleteDestroyObject(id),
        _ => false,
    };

    public bool DeleteMonster(uint id) => Delete(EnterMonsters, id, PATH_RES_MONSTER);
    public bool DeleteNpcNormal(uint id) => Delete(EnterNpcNormals, id, PATH_RES_NPC_NORMAL);
    public bool DeleteNpcAction(uint id) => Delete(EnterNpcActions, id, PATH_RES_NPC_ACTION);
    public bool DeleteDropitem(uint id) => Delete(EnterDropitems, id, PATH_RES_DROP_ITEM);
    public bool DeleteAreaObject(uint id) => Delete(EnterAreas, id, PATH_RES_AREA_OBJECT);
    public bool DeleteInteractionObject(uint id) => Delete(EnterInteractions, id, PATH_RES_INTERACTION_OBJECT);
    public bool DeleteDestroyObject(uint id) => Delete(EnterDestroy, id, PATH_RES_DESTROY_OBJECT);

    /// <summary>Removes a player and their pet; <paramref name="restore"/> returns them to the pool.</summary>
    public bool DeletePlayer(uint id, bool restore)
    {
        if (FindPlayer(id) is { } player)
        {
            _loadingPlayers.Remove(player);
            CActorPet? pet = player.GetPet;
            player.SetPet(null);
            if (pet != null)
            {
                DeletePet(pet.m_nID, restore);
            }
            if (CActorMyPlayer.HasInstance)
            {
                CActorMyPlayer.s_Instance.SetPkPlayer(CActorMyPlayer.EPK_STATE.PS_DELETE, id);
            }
        }
        return Delete(EnterPlayers, id, PATH_RES_PLAYER, restore && FindPlayer(id) is not { IsMyPlayer: true });
    }

    public bool DeletePet(uint id, bool restore)
    {
        if (FindPet(id) is { } pet)
        {
            pet.SetHide(false);
            pet.OwnerPlayer?.SetPet(null);
        }
        return Delete(EnterPets, id, PATH_RES_PET, restore);
    }

    /// <summary>Removes all objects, optionally except the player's own character and pet.</summary>
    public void ClearAllObjects(bool isExceptMine)
    {
        foreach (EObjectBaseType type in s_order)
        {
            DeleteAll(type, isExceptMine);
        }
        _notEnterAreas.Clear();
        Signs.Clear();
        if (CActorMyPlayer.HasInstance)
        {
            CActorMyPlayer.s_Instance.AttendTo(null);
        }
    }

    /// <summary>Destroys all objects of a kind. They are listed first, as the collections change meanwhile.</summary>
    public void DeleteAll(EObjectBaseType type, bool isExceptMine = false)
    {
        List<CObjectBase> objects = [];
        CollectObjects(objects);
        foreach (CObjectBase gone in objects)
        {
            if (gone.m_eObjectType != type || (isExceptMine && gone is { IsMyPlayer: true } or CActorPet { IsMyPet: true }))
            {
                continue;
            }
            switch (type)
            {
                case OT_ACTOR_PLAYER: DeletePlayer(gone.m_nID, restore: false); break;
                case OT_ACTOR_PET: DeletePet(gone.m_nID, restore: false); break;
                default: DeleteObject(type, gone.m_nID); break;
            }
        }
    }

    /// <summary>Removes the objects at the end of this frame, and the pools at the end of the next.</summary>
    public void ClearAllGame(bool exceptMine)
    {
        StartRoutine(Clear());

        System.Collections.IEnumerator Clear()
        {
            yield return Wait.Drawn;
            ClearAllObjects(exceptMine);
            yield return null;
            yield return Wait.Drawn;
            ClearAllResources();
        }
    }

    private bool Delete<T>(Dictionary<uint, T> entries, uint id, string shell, bool restore = true) where T : IEntry
    {
        if (!entries.TryGetValue(id, out T? entry))
        {
            return false;
        }
        if (CActorMyPlayer.HasInstance)
        {
            CActorMyPlayer.s_Instance.DeleteTarget(id);
        }
        if (entry.Object.Alive() is { } gone)
        {
            _loadingObjects.Remove(gone);
            if (restore)
            {
                RestoreResource(gone.Node, shell, ERestoreType.OBJECT_BASE);
            }
            else
            {
                gone.ClearObject(); // it leaves all lists at once; its node is destroyed at the end of the frame
                Destroy(gone.Node);
            }
        }
        entries.Remove(id);
        return true;
    }
}
