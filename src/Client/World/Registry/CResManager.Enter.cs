/*
 * Creates the client's objects from the records of the world. EnterObject chooses a method by the
 * type of the record and, for monsters and NPCs, reads name and model from their tables. A typical
 * Enter method deletes the old object with the same id, checks record and row, gets a shell from
 * Place, stores an entry in the dictionary of its kind and then calls the object's Init method.
 * Portals and warning signs differ: a portal is only switched, and a sign is just an effect with
 * an entry in Signs.
 */
using System.Globalization;

namespace Tiv;

/// <summary>Objects that enter the world. They replace an existing object with the same number. False if the record or its row in the table is missing.</summary>
internal sealed partial class CResManager
{
    private const string PATH_RES_DROP_ITEM_DUMMY = "Object/Item/DummyItem";

    /// <summary>Areas that are announced but not active yet.</summary>
    private readonly Dictionary<uint, CNetData.CObjectAreaData> _notEnterAreas = [];

    /// <summary>Creates the object for any kind of record.</summary>
    public bool EnterObject(CNetData.CWorldObjData data)
    {
        uint id = data.m_nOID;
        Vector3 at = data.m_zPos.m_vPos;
        float yaw = data.m_zPos.m_fDir;
        // Monsters and NPCs without a row in their table match no case of their own and end in
        // default, so nothing is deleted for them. The other kinds are passed on without a check
        // here.
        switch (data)
        {
            case CNetData.CPlayerData player:
                return EnterPlayer(id, player.m_strPlayerName, (EPlayerClass)player.m_bClass, at, yaw, player);
            case CNetData.CMonsterData monster when CGameTable.MonsterData.IsKey(monster.m_nIndex):
                CGameTable.SMonsterData kind = CGameTable.MonsterData.GetValue(monster.m_nIndex);
                return EnterMonster(id, kind.Name, at, yaw, monster.m_nIndex, kind.ResPatch, isBatchRes: true, monster);
            case CNetData.CNpcActionData npc when CGameTable.NpcActionData.IsKey(npc.m_nIndex):
                CGameTable.SNpcActionData fighter = CGameTable.NpcActionData.GetValue(npc.m_nIndex);
                return EnterNpcAction(id, fighter.Name, at, yaw, npc.m_nIndex, fighter.ResPatch, isBatchRes: true, npc);
            case CNetData.CNpcNormalData npc when CGameTable.NpcData.IsKey(npc.m_nIndex):
                CGameTable.SNpcData person = CGameTable.NpcData.GetValue(npc.m_nIndex);
                return EnterNpcNormal(id, person.Name, at, yaw, npc.m_nIndex, person.ResPatch, isBatchRes: true, npc);
            case CNetData.CMapItemData item:
                return EnterDropitem(id, at, yaw, item);
            case CNetData.CObjectAreaData area:
                return EnterAreaObject(id, at, yaw, area);
            case CNetData.CObjectInteractionData interaction:
                return EnterInteractionObject(id, at, yaw, interaction);
            case CNetData.CObjectDestroyData destroy:
                return EnterDestroyObject(id, at, yaw, destroy);
            // A portal already stands on the map, so only its state changes, and 0 closes it.
            // Without a loaded map or a portal with this index the result is false.
            case CNetData.CPortalData portal when CMapManager.HasInstance
                && CMapManager.s_Instance.FindPortal(portal.m_nIndex) is { } placed:
                placed.On = portal.m_bAvailable != 0;
                return true;
            default:
                return false;
        }
    }

    public bool EnterMonster(uint id, string name, Vector3 vPos, float fRot,
        uint tableIndex, string resPath, bool isBatchRes, CNetData.CMonsterData? monsterData)
    {
        // Checked before the deletion, so a call without a record leaves an existing monster with
        // this id in place.
        if (monsterData == null)
        {
            return false;
        }
        DeleteMonster(id);
        CActorMonster monster = Place<CActorMonster>(PATH_RES_MONSTER, vPos, fRot, tableIndex, monsterData.m_bTeamID);
        // The registry and the monster share one entry, so a change to it is seen from both sides.
        // It is set before InitMonster runs, and the other kinds keep the same order.
        monster.EnterActor = EnterMonsters[id] = new CEnterMonster
        {
            ActorObj = monster,
            ResPath = resPath,
            IsBatchRes = isBatchRes,
            ActorData = monsterData,
        };
        monster.InitMonster(Text(id), name, isLocal: false);
        return true;
    }

    /// <summary>NPCs with a shop are only there during its opening hours.</summary>
    public bool EnterNpcNormal(uint id, string name, Vector3 vPos, float fRot,
        uint tableIndex, string resPath, bool isBatchRes, CNetData.CNpcNormalData? npcData)
    {
        // Deletes before the checks, so a new record that arrives after closing time also removes
        // the NPC who stood there.
        DeleteNpcNormal(id);
        if (npcData == null || !IsOpen(npcData.m_nBatchIdx))
        {
            return false;
        }
        CActorNpcNormal npc = Place<CActorNpcNormal>(PATH_RES_NPC_NORMAL, vPos, fRot, tableIndex, npcData.m_bTeamID);
        npc.EnterActor = EnterNpcNormals[id] = new CEnterNpcNormal
        {
            ActorObj = npc,
            ResPath = resPath,
            IsBatchRes = isBatchRes,
            ActorData = npcData,
        };
        npc.InitNpc(Text(id), name, isLocal: false);
        return true;
    }

    /// <summary>NPCs that never turn keep the direction set on the map.</summary>
    public bool EnterNpcAction(uint id, string name, Vector3 vPos, float fRot,
        uint tableIndex, string resPath, bool isBatchRes, CNetData.CNpcActionData? npcData)
    {
        // As with monsters, a missing record leaves the existing NPC untouched.
        if (npcData == null)
        {
            return false;
        }
        DeleteNpcAction(id);
        CActorNpcAction npc = Place<CActorNpcAction>(PATH_RES_NPC_ACTION, vPos, fRot, tableIndex, npcData.m_bTeamID);
        npc.EnterActor = EnterNpcActions[id] = new CEnterNpcAction
        {
            ActorObj = npc,
            ResPath = resPath,
            IsBatchRes = isBatchRes,
            ActorData = npcData,
        };
        npc.InitNpc(Text(id), name, isLocal: false);
        // The placement is found by the batch index of the record, not by the object id. If there
        // is no map or no such placement, the NPC keeps the direction fRot that Place has given
        // it.
        if (!npc.IsRotation && CMapManager.HasInstance && CMapManager.s_Instance.FindNpcAction(npcData.m_nBatchIdx) is { } placed)
        {
            npc.SetRotation(CObjectBase.YawOf(placed.Node));
        }
        return true;
    }

    public bool EnterDropitem(uint id, Vector3 vPos, float fRot, CNetData.CMapItemData? dropItemData)
    {
        // Without a record or a row for the item, the call still removes what had this id and then
        // returns false.
        DeleteDropitem(id);
        if (dropItemData == null || CGameTable.ItemData.GetValue(dropItemData.m_nItemIndex) is not { } row)
        {
            return false;
        }
        CDropitemBase item = Place<CDropitemBase>(PATH_RES_DROP_ITEM, vPos, fRot, dropItemData.m_nItemIndex);
        // Rows without a mesh for dropped items use the common dummy model.
        string model = row.m_Drop_Mesh_Name.Length > 0 ? row.m_Drop_Mesh_Name : PATH_RES_DROP_ITEM_DUMMY;
        item.EnterDropitem = EnterDropitems[id] = new CEnterDropitem { MapObj = item, ResPath = model, ObjectData = dropItemData };
        item.InitDropitem(Text(id), row.Name, model, row);
        item.SetOwnerOID(dropItemData.m_byRootType, dropItemData.m_nOwnerOID, dropItemData.m_nDropTime);
        return true;
    }

    public bool EnterAreaObject(uint id, Vector3 vPos, float fRot, CNetData.CObjectAreaData? areaData)
    {
        // The old area goes first, even if the new record turns out to have no row.
        DeleteAreaObject(id);
        if (areaData == null || !CGameTable.ObjectDataArea.TryGet(areaData.m_nIndex, out var row))
        {
            return false;
        }
        // A sign gets no shell and no entry in EnterAreas. Its effect plays for the row's CoolTime
        // at exactly vPos, without being moved to the ground.
        if (row.IsSign)
        {
            // shown in any case, as it warns of a blow
            CInstFx? shown = AddFX(row.ResPatch, row.CoolTime, vPos, Quaternion.Identity, isImmediately: true);
            // Takes the largest final size among the parts with the Danger shape. If no effect
            // could be shown, size is null and the sign is stored with 0, so its position is known
            // all the same.
            float? size = shown.Alive()?.Node.GetBelow<Effect>()?.Parts
                .Where(static part => part.Shape == EffectShape.Danger)
                .Max(static part => part.SizeTo);
            Signs[id] = (vPos, size ?? 0);
            return true;
        }
        CObjectArea area = Place<CObjectArea>(PATH_RES_AREA_OBJECT, vPos, fRot, areaData.m_nIndex);
        area.SetPosition(vPos); // an area may float above the ground
        area.EnterObject = EnterAreas[id] = new CEnterArea { MapObj = area, ResPath = row.ResPatch, ObjectData = areaData };
        area.InitArea(Text(id), row.Name, isLocal: false);
        return true;
    }

    public bool EnterInteractionObject(uint id, Vector3 vPos, float fRot, CNetData.CObjectInteractionData? interData)
    {
        // An unknown index leaves nothing behind: the old object is deleted and no new one takes
        // its place.
        DeleteInteractionObject(id);
        if (interData == null || !CGameTable.ObjectDataInteraction.TryGet(interData.m_nIndex, out var row))
        {
            return false;
        }
        CObjectInteraction thing = Place<CObjectInteraction>(PATH_RES_INTERACTION_OBJECT, vPos, fRot, interData.m_nIndex);
        thing.EnterObject = EnterInteractions[id] = new CEnterInteraction
        {
            MapObj = thing,
            ResPath = row.ResPatch,
            ObjectData = interData,
        };
        thing.InitInteraction(Text(id), row.Name, isLocal: false, row.InteractionType);
        return true;
    }

    /// <summary>Castle gates stand exactly at the server's position, even above the ground.</summary>
    public bool EnterDestroyObject(uint id, Vector3 vPos, float fRot, CNetData.CObjectDestroyData? destroyData)
    {
        // Deletes first here too, so false means that no object with this id remains in this
        // registry.
        DeleteDestroyObject(id);
        if (destroyData == null || !CGameTable.ObjectDataDestroy.TryGet(destroyData.m_nIndex, out var row))
        {
            return false;
        }
        CObjectDestroy thing = Place<CObjectDestroy>(PATH_RES_DESTROY_OBJECT, vPos, fRot, destroyData.m_nIndex, destroyData.m_bTeamID);
        if (row.DestroyType == EDestroyObjectType.E_SIEWAR_CASTLE_GATE)
        {
            // Place has put the gate on the ground, so the height has to be set again. The
            // direction stays as Place set it.
            thing.SetPosition(vPos);
        }
        thing.EnterObject = EnterDestroy[id] = new CEnterDestroy { MapObj = thing, ResPath = row.ResPatch, ObjectData = destroyData };
        thing.InitDestroy(Text(id), row.Name, isLocal: false);
        return true;
    }

    /// <summary>
    /// If the same id is announced twice, TryAdd keeps the first record and drops the later one.
    /// </summary>
    public void AddNotEnterAreaObject(CNetData.CObjectAreaData data) => _notEnterAreas.TryAdd(data.m_nOID, data);
    /// <summary>
    /// Null if no area with this id was announced.
    /// </summary>
    public CNetData.CObjectAreaData? FindNotEnterAreaObject(uint id) => _notEnterAreas.GetValueOrDefault(id);

    private static string Text(uint id) => id.ToString(CultureInfo.InvariantCulture);

    /// <summary>
    /// Does what all kinds have in common: it takes a shell and sets position, direction, table row
    /// and team. Kinds without a team get 0, and only actors have their sync time updated. The
    /// caller still has to store the entry and call Init, as the object has neither id nor name
    /// yet.
    /// </summary>
    private T Place<T>(string shell, Vector3 position, float yaw, uint tableIndex, int team = 0) where T : CObjectBase, new()
    {
        T thing = TakeShell<T>(shell);
        Stand(thing, position, yaw);
        thing.SetTableIndex(tableIndex);
        thing.m_nTeam = team;
        (thing as CActorBase)?.UpdateSyncTime();
        return thing;
    }

    /// <summary>Places an object on the visible ground, which may have another height than its map cell. On water it floats.</summary>
    private static void Stand(CObjectBase thing, Vector3 position, float yaw)
    {
        // How far below the surface of the water an object floats.
        const float Sunk = 0.1f;
        CGameUtility.SamplePosition(position, out Vector3 ground, sampleAllowed: true);
        if (Ground.Present?.Data is { } land)
        {
            // Takes the higher of the floor and the water level less Sunk. With the floor at 2 and
            // water at 5 the object floats at 4.9; with the floor at 3 and water at 1 it stands at
            // 3. Without land data the sampled height stays.
            ground.Y = MathF.Max(land.FloorAt(ground.X, ground.Z), land.WaterAt(ground.X, ground.Z) - Sunk);
        }
        thing.SetPosition(ground);
        thing.SetRotation(yaw);
    }

    /// <summary>
    /// Decides by the store of the placed NPC. Without a map, a placement or a store row there are
    /// no hours to check, so the answer is true and the NPC appears.
    /// </summary>
    private static bool IsOpen(uint placement)
    {
        if (!CMapManager.HasInstance || CMapManager.s_Instance.FindNpc(placement) is not { } placed
            || !CGameTable.NpcStore.TryGet(placed.m_npcProperties.m_nStoreID, out var store))
        {
            return true;
        }
        // Uses the time of the server, so that the clock of the device doesn't decide who is
        // there.
        DateTime now = GameTimer.GetServerTimeToDateTime();
        // Both limits are excluded: at exactly Open_Time or Closing_Time the shop counts as
        // closed.
        return store.Open_Time < now && now < store.Closing_Time;
    }
}
