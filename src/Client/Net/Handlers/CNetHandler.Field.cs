/*
 * Turns the server's messages about objects around the player into records and brings them into
 * the world through CResManager. ReadObject picks the record type by the kind in the message, and
 * Enter decides what happens to the record: it appears, switches a portal, is put aside or is
 * dropped. Later messages find an object by its id and move, dress, switch or remove it. The last
 * handlers only show lines about monsters and war machines.
 */
using static Tiv.EObjectBaseType;

namespace Tiv;

/// <summary>Objects that come into the player's view or leave it.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>
    /// Measured from the camera's target when the answer about a single object arrives; the lists
    /// don't use it. An object at exactly 45 is already out of sight.
    /// </summary>
    private const float SightDistance = 45;

    /// <summary>The line that is shown when a great creature disappears, and whether it is shown before other lines.</summary>
    public Signal<(string Line, bool Now)> GreatOneGone { get; } = new();

    public void cs_zone_actor_info_req(uint id) => Send(CS_ZONE_ACTOR_INFO_REQ(id));

    /// <summary>Asks about an object that the server has mentioned but that isn't known here.</summary>
    private void AskWho(EObjectBaseType type, uint id)
    {
        // Objects that are already here aren't asked about again, however often they are
        // mentioned.
        if (CResManager.HasInstance && !CResManager.s_Instance.IsEnterObject(type, id))
        {
            cs_zone_actor_info_req(id);
        }
    }

    /// <summary>
    /// The record type decides how many bytes are read for an object. A kind that is missing here
    /// gives null, and ReadObject can't get past such an object.
    /// </summary>
    private static CNetData.CWorldObjData? NewRecord(EObjectBaseType type) => type switch
    {
        OT_ACTOR_PLAYER => new CNetData.CPlayerData(),
        OT_ACTOR_MONSTER => new CNetData.CMonsterData(),
        OT_ACTOR_NPC_NORMAL => new CNetData.CNpcNormalData(),
        OT_ACTOR_NPC_ACTION => new CNetData.CNpcActionData(),
        OT_DROP_ITEM => new CNetData.CMapItemData(),
        OT_PORTAL => new CNetData.CPortalData(),
        OT_OBJECT_AREA => new CNetData.CObjectAreaData(),
        OT_OBJECT_INTERACTION => new CNetData.CObjectInteractionData(),
        OT_OBJECT_DESTROY => new CNetData.CObjectDestroyData(),
        _ => null,
    };

    /// <summary>Reads one object. Null if its kind is unknown, as its length is then unknown, too.</summary>
    private static CNetData.CWorldObjData? ReadObject(CNetMsg msg)
    {
        // Skips the four bytes in front of the kind, which has to be known before a record can be
        // created.
        msg.GetUint();
        var type = (EObjectBaseType)msg.GetByte();
        if (NewRecord(type) is not { } record)
        {
            Logger.Warning($"An object of the unknown kind {(int)type} ends a list.");
            return null;
        }
        // Goes back over the 4 bytes of the number and the 1 of the kind, because Get reads the
        // object from its beginning.
        msg.Rollback(5);
        record.Get(msg);
        return record;
    }

    /// <summary>
    /// Keeps out objects without an id, the player's own character, other players on the start map,
    /// and monsters with no health left. All other kinds may enter.
    /// </summary>
    private bool IsWorthEntering(CNetData.CWorldObjData record) => record.m_nOID != 0 && record switch
    {
        CNetData.CPlayerData => record.m_nOID != NetData.MyPlayerID && !IsOnStartMap,
        CNetData.CMonsterData monster => monster.m_nCurHP > 0,
        _ => true,
    };

    private void Enter(CNetData.CWorldObjData? record)
    {
        // The order of the cases matters, as the last one takes whatever the earlier ones leave.
        // Null is allowed and does nothing, which sc_zone_object_info_noti makes use of.
        switch (record)
        {
            case null:
                break;
            case CNetData.CPortalData portal:
                // Portals are already part of the map, so the message only switches them on or
                // off. They are found by their index and not by their object id.
                if (CMapManager.HasInstance && CMapManager.s_Instance.FindPortal(portal.m_nIndex) is { } placed)
                {
                    placed.On = portal.m_bAvailable != 0;
                }
                break;
            // An area that isn't active yet is put aside, and sc_zone_area_update brings it in
            // later. Without an id it could never be found again, so it goes on to the last case,
            // which drops it.
            case CNetData.CObjectAreaData { m_bAvailable: false } area when area.m_nOID != 0:
                CResManager.s_Instance.AddNotEnterAreaObject(area);
                break;
            default:
                if (IsWorthEntering(record))
                {
                    CResManager.s_Instance.EnterObject(record);
                }
                break;
        }
    }

    /// <summary>Reads a list of objects. The kind of each determines its fields.</summary>
    [Answer(Protocol.SC_ZONE_OBJECT_LIST_ACK, InWorld = true)]
    private void sc_zone_object_list_ack(CNetMsg msg)
    {
        // Stops at the first object of an unknown kind, since the start of the next one can't be
        // found. The objects before it have already entered and stay.
        for (int left = msg.GetCount(entrySize: 22); left > 0 && ReadObject(msg) is { } record; left--)
        {
            Enter(record);
        }
    }

    /// <summary>
    /// These lists have the same form as the general one, with a kind in each object, so they share
    /// its reader.
    /// </summary>
    [Answer(Protocol.SC_ZONE_PLAYER_LIST_ACK, InWorld = true)]
    [Answer(Protocol.SC_ZONE_MONSTER_LIST_ACK, InWorld = true)]
    [Answer(Protocol.SC_ZONE_NPCNORMAL_LIST_ACK, InWorld = true)]
    [Answer(Protocol.SC_ZONE_NPCACTION_LIST_ACK, InWorld = true)]
    [Answer(Protocol.SC_ZONE_PORTAL_LIST_ACK, InWorld = true)]
    [Answer(Protocol.SC_ZONE_MAPITEM_LIST_ACK, InWorld = true)]
    [Answer(Protocol.SC_ZONE_AREA_LIST_ACK, InWorld = true)]
    [Answer(Protocol.SC_ZONE_DESTROY_LIST_ACK, InWorld = true)]
    [Answer(Protocol.SC_ZONE_INTERACTION_LIST_ACK, InWorld = true)]
    private void sc_zone_list_ack(CNetMsg msg) => sc_zone_object_list_ack(msg);

    /// <summary>Reads the answer about an object. A known one is updated, a new one appears if it is in view.</summary>
    [Answer(Protocol.SC_ZONE_OBJECT_INFO_NOTI, InWorld = true)]
    private void sc_zone_object_info_noti(CNetMsg msg)
    {
        // Without a camera there is nothing to measure the distance from, so the answer is
        // dropped.
        if (ReadObject(msg) is not { } record || !CMainCamera.HasInstance
            || !CActorMyPlayer.HasInstance || record.m_nOID == CActorMyPlayer.MyUID)
        {
            return; // the player's own character has a more complete record
        }
        bool inSight = CMainCamera.s_Instance.GetCameraTargetDist(record.m_zPos.m_vPos) < SightDistance;
        if (CResManager.s_Instance.FindActor(record.m_bType, record.m_nOID) is not { } actor)
        {
            // An object that is neither known nor in sight is ignored.
            Enter(inSight ? record : null);
            return;
        }
        // Only these fields are taken over from the new record. Gear and form stay as they are,
        // because sc_zone_player_modify_noti brings their changes.
        if (record is CNetData.CPlayerData told && actor is CActorPlayer { EnterPlayer.PlayerData: { } known } player)
        {
            // the player may have changed guilds
            known.m_nGuildUID = told.m_nGuildUID;
            known.m_sGuildMark = told.m_sGuildMark;
            known.m_bLevel = told.m_bLevel;
            known.m_nMaxHP = told.m_nMaxHP;
            known.m_nCurHP = told.m_nCurHP;
            player.HudUnitManager?.SetGuild(told.m_nGuildUID);
        }
        // The player's character lets go of this target in any case, whether the actor stays or is
        // removed below.
        if (CActorMyPlayer.s_Instance.IsAttackTarget(actor))
        {
            CActorMyPlayer.s_Instance.ResetAttackTarget();
        }
        actor.CorrectSvrPos(record.m_zPos.m_vPos, findHeight: false, tolerance: 1);
        // An actor at a distance of 44 stays and has its time renewed; one at 45 is removed.
        if (inSight)
        {
            actor.UpdateSyncTime();
        }
        else
        {
            CResManager.s_Instance.DeleteObject(record.m_nOID, teleport: true);
        }
    }

    [Answer(Protocol.SC_ZONE_OBJ_REMOVE_ACK)]
    private void sc_zone_obj_remove_ack(List<(uint Id, byte How)> gone)
    {
        // The byte is cast directly, so the server's numbers have to match EDisappearType.
        gone.ForEach(static entry => CResManager.s_Instance.DeleteObject(entry.Id, (EDisappearType)entry.How));
    }

    [Answer(Protocol.SC_ZONE_MAPITEM_UPDATE_ACK, InWorld = true)]
    private void sc_zone_mapitem_update_ack(CNetData.CMapItemData record)
    {
        // Only changes an item that is already on the map; an unknown one isn't created from this
        // message.
        if (CResManager.s_Instance.FindDropitem(record.m_nOID) is { EnterDropitem: { } entry } item)
        {
            entry.ObjectData = record;
            item.SetOwnerOID(record.m_byRootType, record.m_nOwnerOID, record.m_nDropTime);
        }
    }

    [Answer(Protocol.SC_ZONE_AREA_UPDATE, InWorld = true)]
    private void sc_zone_area_update(uint id, bool active)
    {
        // An area in the world is switched directly. One that isn't there enters only if it
        // becomes active and Enter has put its record aside before; in all other cases nothing
        // happens.
        if (CResManager.s_Instance.FindAreaObject(id) is { } area)
        {
            area.SetState(active);
            area.Node.ActiveSelf = false; // so that its effect starts again
            area.Node.ActiveSelf = active;
        }
        else if (active && CResManager.s_Instance.FindNotEnterAreaObject(id) is { } waiting)
        {
            // The record was put aside as unavailable, so this must be corrected before it enters.
            waiting.m_bAvailable = true;
            CResManager.s_Instance.EnterObject(waiting);
        }
    }

    [Answer(Protocol.SC_ZONE_INTERACTION_UPDATE, InWorld = true)]
    private void sc_zone_interaction_update(uint id, bool available, long time, bool on)
    {
        CResManager.s_Instance.FindInteractionObject(id)?.OnStateChange(available, on, time);
    }

    /// <summary>A player's gear or form has changed. For the own character this may arrive while a map is loading.</summary>
    [Answer(Protocol.SC_ZONE_PLAYER_MODIFY_NOTI)]
    private void sc_zone_player_modify_noti(uint id, [Sent(CNetData.MAX_PLAYER_PART)] uint[] parts, bool glows, int shape)
    {
        // Needs the player's actor as well as its record; if either is missing, the change is
        // dropped.
        if (CResManager.s_Instance.FindPlayer(id) is not { EnterPlayer.PlayerData: { } data } player)
        {
            return;
        }
        // Comes first, because the steps below read the new values from this record.
        data.Wear(parts, glows, shape);
        if (player.IsMyPlayer)
        {
            // The own character has a second record in NetData, which would otherwise keep the old
            // form.
            NetData.m_MyPlayer.m_nPetTransIndex = data.m_nPetTransIndex;
        }
        player.SoulFx = data.m_blWeaponSoulEffect;
        Dress(player);
    }

    [Answer(Protocol.SC_ZONE_MONSTER_DESPAWN_NOTI)]
    private void sc_zone_monster_despawn_noti(byte unused, uint map, uint talk)
    {
        // An unknown talk or an empty line shows nothing.
        if (CGameTable.TalkData.TryGet(talk, out var row) && row.Script is { Length: > 0 } line)
        {
            // Now is true only for the type that appears both in the chat and as a notice. The
            // chat gets the line in either case.
            GreatOneGone.Raise((line, row.UI_Type == (uint)CGameUtility.TalkShown.ChatAndNotice));
            ChattingHelper.SystemChat(CUIChatting.EChatType.CT_SYSTEM_DEFAULT, line);
        }
    }

    [Answer(Protocol.SC_ZONE_MONSTER_GEN_NOTI)]
    private void sc_zone_monster_gen_noti(byte unused, uint map, uint monster, uint talk)
    {
        // On battle maps the line is left out.
        if (!CMapManager.IsBattleMap)
        {
            CGameUtility.ShowTalk(talk, null, monster);
        }
    }

    /// <summary>Somebody uses a war machine.</summary>
    [Answer(Protocol.SC_ZONE_INTERACTION_DOMAIN, InWorld = true)]
    private void sc_zone_interaction_domain(uint player, int team, uint unused, uint placed, int target)
    {
        // Goes from the placed object to its table index and from there to the machine's row. If
        // one of these is missing, there is no name to show, and the message is ignored.
        if (!CMapManager.HasInstance
            || CMapManager.s_Instance.FinObject(placed) is not CEditorObject { m_objectProperties.m_nDBIndex: var index }
            || !CGameTable.ObjectDataInteraction.TryGet(index, out var machine))
        {
            return;
        }
        // Only a catapult's text names the team it is aimed at; for other machines the target
        // isn't used.
        string text = machine.InteractionType == EInteractionEventType.E_CATAPULT
            ? CLocalization.Format("Msg_Catapult_Object_Alert", CGameUtility.GetDomainTeamName(team),
                machine.Name, CGameUtility.GetDomainTeamName(target))
            : CLocalization.Format("Msg_Interaction_Object_Alert", CGameUtility.GetDomainTeamName(team), machine.Name);
        ChattingHelper.Announce(text, showTime: CNotice.NewsTime);
    }
}
