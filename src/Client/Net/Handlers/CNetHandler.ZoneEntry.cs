using System.Collections;
using static Tiv.Protocol.ErrorCode;

namespace Tiv;

/// <summary>
/// From map to map: a map is chosen, its server lets the player in, the scene loads, and only then the player stands there.
/// Whoever is refused stays where they are, or comes back to the home town.
/// </summary>
internal sealed partial class CNetHandler
{
    public const uint BASE_MAP = 4;
    internal const uint START_BASE_MAP = 10101;
    private const uint BASE_OCCUPY_WAR_MAP = 30003;
    private const uint LastResort = 1;

    /// <summary>Seconds after which a request counts as lost.</summary>
    private const float AnswerTime = 10;

    /// <summary>Ways that the client tries by itself before it gives up.</summary>
    private const int MostDetours = 3;

    private int _detours;
    private int _selection;

    /// <summary>-1 while the server hasn't answered.</summary>
    public int ZoneEnterCompleteAckRet { get; private set; }

    /// <summary>The player stands in the world now.</summary>
    public Signal ZoneEntered { get; } = new();

    /// <summary>The way to another place is open.</summary>
    public Signal PlaceLeft { get; } = new();

    /// <summary>The way to another map begins.</summary>
    public Signal<uint> ZoneSelected { get; } = new();

    public bool ZoneSelecting => m_bZoneSelect || CSceneLoadManager.s_blLoading;

    /// <param name="map">Where to.</param>
    /// <param name="exitPortal">The portal to arrive at; 0 for the map's own place.</param>
    /// <param name="from">Where the player stands.</param>
    /// <param name="zone">One of several copies of the map; 0 for any.</param>
    public void EnterZone(uint map, int exitPortal, Vector3 from, long zone = 0)
    {
        if (map == m_CurEnterZoneInfo.m_nMapID || map == m_NextEnterZoneInfo.m_nMapID)
        {
            return;
        }
        if (CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance is { StateWalkBlock: true, IsAlive: true })
        {
            CNotice.Refuse(CLocalization.GetValue("msg_state_walk_block"));
            return;
        }
        Select(new SEnterZoneInfoNext { m_nMapID = map, m_lZoneUID = zone, m_nExitPotalID = exitPortal, m_sCurPos = new CNetData.STZonePos(0, from) });
    }

    /// <summary>To a point of a map instead of one of its portals.</summary>
    public void EnterZonePos(uint map, Vector3 from, Vector3 wanted, long zone = 0)
    {
        if (map != m_NextEnterZoneInfo.m_nMapID)
        {
            Select(new SEnterZoneInfoNext
            {
                m_nMapID = map, m_lZoneUID = zone, m_nExitPotalID = -1,
                m_sCurPos = new CNetData.STZonePos(0, from), m_sIwantPos = new CNetData.STZonePos(0, wanted),
            });
        }
    }

    /// <summary>After a refusal, where the client has to leave but can't stay between the maps.</summary>
    public void EnterZoneForce(uint map)
    {
        if (++_detours > MostDetours)
        {
            Troubled.Raise(new NetTrouble(ENetTrouble.Disconnected));
            return;
        }
        Select(new SEnterZoneInfoNext { m_nMapID = map });
    }

    /// <summary>Home; out of a battle to where its losers and winners gather.</summary>
    public void GoTown(uint map = 0, int portal = 0)
    {
        if (map == 0 && CGameTable.MapDataBattle.TryGet(MapID, out var battle))
        {
            (map, portal) = (battle.End_Teleport_Map_Id, (int)(CActorMyPlayer.HasInstance ? CActorMyPlayer.s_Instance.m_nTeam : 0) switch
            {
                1 => (int)battle.End_Teleport_Potal_ID_Team1,
                2 => (int)battle.End_Teleport_Potal_ID_Team2,
                3 => (int)battle.End_Teleport_Potal_ID_Team3,
                4 => (int)battle.End_Teleport_Potal_ID_Team4,
                _ => 0,
            });
        }
        EnterZone(map == 0 ? LastResort : map, portal, MyPosition);
    }

    public void OutDungeon()
    {
        (uint map, int portal) = (BASE_MAP, 0);
        if (CGameTable.MapDataDungeon.IsKey(MapID))
        {
            (map, portal) = (CGameTable.MapDataDungeon.GetValue(MapID).End_Teleport_Map_Id, (int)CGameTable.MapDataDungeon.GetValue(MapID).End_Teleport_Potal_ID);
        }
        else if (CGameTable.GuildRaidDungeon.IsKey(MapID))
        {
            (map, portal) = (CGameTable.GuildRaidDungeon.GetValue(MapID).End_Teleport_Map_ID, CGameTable.GuildRaidDungeon.GetValue(MapID).End_Teleport_Potal_ID);
        }
        else if (CMapManager.IsLeagueMap)
        {
            portal = CMapManager.IsMonarchWarMap ? CGameTable.MonarchWar.MonarchEndPortal_ID : NetData.WorldSiegeWar.m_sOpenWorldSiegeData.WorldSiege_ExitMapIndex;
        }
        EnterZone(map, portal, MyPosition);
    }

    public void cs_zone_enter_complete_req(uint map)
    {
        if (map == MapID)
        {
            ZoneEnterCompleteAckRet = -1;
            CNetMsg msg = FreeSendMsg(Protocol.CS_ZONE_ENTER_COMPLETE_REQ);
            msg.Add(map);
            msg.Add(ZoneUID);
            Send(msg);
        }
    }

    public void cs_zone_channel_change_req(int channel)
    {
        CNetMsg msg = FreeSendMsg(Protocol.CS_ZONE_CHANNEL_CHANGE_REQ);
        msg.Add(channel);
        Send(msg);
    }

    private static Vector3 MyPosition => CActorMyPlayer.HasInstance ? CActorMyPlayer.s_Instance.Node.Position : Vector3.Zero;

    private void Select(SEnterZoneInfoNext next)
    {
        if (CActorMyPlayer.HasInstance)
        {
            CActorMyPlayer.s_Instance.ResetControl(endGame: true, resetAttackTarget: true);
        }
        m_NextEnterZoneInfo = next;
        cs_zone_select_req(next.m_nMapID, next.m_lZoneUID);
    }

    private void cs_zone_select_req(uint map, long zone)
    {
        m_bZoneSelect = true;
        ZoneSelected.Raise(map);
        StartRoutine(CGameManager.s_Instance.FadeScreen(blFadeIn: false));
        CNetMsg msg = FreeSendMsg(Protocol.CS_ZONE_SELECT_REQ);
        msg.Add(map);
        msg.Add(zone);
        if (CurrConnector is { } current)
        {
            current.NextMsg = msg; // a reconnection asks again
        }
        Send(msg);
        StartRoutine(Watch(++_selection));
    }

    /// <summary>Nobody is left in the dark.</summary>
    private IEnumerator Watch(int selection)
    {
        yield return Wait.RealSeconds(AnswerTime);
        if (m_bZoneSelect && selection == _selection && IsConnected)
        {
            Stay();
            Troubled.Raise(new NetTrouble(ENetTrouble.Disconnected));
        }
    }

    /// <summary>The way is off; the player goes on where they are.</summary>
    private void Stay()
    {
        m_bZoneSelect = false;
        m_NextEnterZoneInfo.Reset();
        CGameManager.s_Instance.FadeNone();
        CGameManager.s_blInGameStart = CMapManager.IsMapStart;
    }

    [Answer(Protocol.SC_ZONE_SELECT_ACK)]
    private void sc_zone_select_ack(CNetMsg msg)
    {
        int result = msg.GetInt();
        if (result != 0)
        {
            Stay();
            Tell(result);
            if (_missed)
            {
                cs_zone_recover_req(); // the way was asked for before the connection broke
            }
            return;
        }
        m_NextEnterZoneInfo.m_nMapID = msg.GetUint();
        m_NextEnterZoneInfo.m_lZoneUID = msg.GetLong();
        var server = new CNetData.SvrInfoData();
        server.Get(msg);
        ChannelID = msg.GetInt();
        ChannelList.Clear();
        int count = msg.GetCount(entrySize: 4);
        for (int i = 0; i < count; i++)
        {
            ChannelList.Add(msg.GetInt());
        }
        if (CurrConnector is { } current && current.ServerUID != server.m_nSvrUID)
        {
            SetServerChanging(server.m_strAddr, server.m_nPort);
        }
        else
        {
            Send(GetNextZoneEnter());
        }
    }

    [Answer(Protocol.SC_ZONE_ENTER_ACK)]
    [Answer(Protocol.SC_ZONE_RECOVER_ACK)]
    private void sc_zone_enter_ack(CNetMsg msg)
    {
        int result = msg.GetInt();
        if (result != 0)
        {
            Refused(result);
            return;
        }
        var zone = new SEnterZoneInfo
        {
            m_nMapID = msg.GetUint(), m_lZoneUID = msg.GetLong(), m_nExitPotalID = msg.GetInt(), m_sCurPos = msg.Get<CNetData.STZonePos>(),
            m_nPrevMapID = msg.GetUint(), m_sPrevPos = msg.Get<CNetData.STZonePos>(),
        };
        if (m_CurEnterZoneInfo.m_nMapID == START_BASE_MAP && zone.m_nMapID != START_BASE_MAP)
        {
            FBAnalytics.EventTutorialComplete();
        }
        m_CurEnterZoneInfo = zone;
        m_NextEnterZoneInfo.Reset();
        var arrival = new Arrival(zone.m_sCurPos, msg.GetByte(), msg.GetInt(), Moves: msg.GetInt() != 0, msg.GetInt(), msg.GetInt(), ElsewhereMap: msg.GetUint(), msg.GetInt());
        if (CurrConnector is { } current)
        {
            current.NextMsg = null;
        }
        (m_bZoneSelect, _detours) = (false, arrival.Moves ? _detours : 0);
        PlaceLeft.Raise();
        if (arrival.Moves && arrival.ElsewhereMap != 0 && arrival.ElsewhereMap != zone.m_nMapID)
        {
            EnterZoneForce(arrival.ElsewhereMap);
            return;
        }
        Arrive(arrival);
        if (CGameManager.s_Instance.m_eCurrGameStep != CGameManager.EGameStep.GS_INGAME)
        {
            CGameManager.s_Instance.MoveGameStep(CGameManager.EGameStep.GS_INGAME);
        }
        if (CMapManager.HasInstance && CMapManager.s_Instance.MapID == zone.m_nMapID)
        {
            CResManager.s_Instance.ClearAllObjects(isExceptMine: true);
            if (CMapManager.IsMapStart) // else the map is still on its way there by itself
            {
                cs_zone_enter_complete_req(zone.m_nMapID);
                CSceneLoadManager.s_Instance.EndSceneLoad(blUseFade: true, bLoadingBackground: false);
            }
        }
        else if (!CSceneLoadManager.LoadScene(zone.m_nMapID))
        {
            Logger.Error($"Map {zone.m_nMapID} can't be loaded.");
            EnterZoneForce(BASE_MAP);
        }
    }

    [Answer(Protocol.SC_ZONE_ENTER_COMPLETE_ACK)]
    private void sc_zone_enter_complete_ack(CNetMsg msg)
    {
        int result = ZoneEnterCompleteAckRet = msg.GetInt();
        uint map = msg.GetUint();
        if (result != 0)
        {
            EnterZoneForce(result == (int)ERR_OVER_OCCUPY_MEMBER_COUNT ? BASE_OCCUPY_WAR_MAP : map == BASE_MAP ? LastResort : BASE_MAP);
            Tell(result);
            return;
        }
        if (!CMapManager.HasInstance)
        {
            return;
        }
        msg.GetLong();
        msg.GetUint();
        long ends = msg.GetLong();
        NetData.StyleDungeonData.m_lMyStyleDungeonStopTime = CMapManager.On(EMapType.MT_STYLE_DUNGEON) ? ends : 0;
        CMapManager.s_Instance.ZoneEnterComplete();
        BeginWars();
        TellResults();
        if (CMapManager.IsCrossWorld(PrevMapIndex) && !CMapManager.IsCrossWorld(MapID))
        {
            cs_cross_world_boss_state_req();
        }
        PrevMapIndex = map;
        AskForMissed();
        Send(Protocol.CS_ZONE_PLAYER_WANTED_GRADE_CHANGE_REQ);
        cs_auto_dissolve_option_req();
        if (CActorMyPlayer.HasInstance)
        {
            CActorMyPlayer.s_Instance.SetHide(false);
        }
        ZoneEntered.Raise();
    }

    [Answer(Protocol.SC_ZONE_CHANNEL_CHANGE_ACK)]
    private void sc_zone_channel_change_ack(CNetMsg msg)
    {
        uint player = msg.GetUint();
        uint map = msg.GetUint();
        msg.GetInt();
        long zone = msg.GetLong();
        if (player == NetData.MyPlayerID)
        {
            cs_zone_select_req(map, zone);
        }
    }

    /// <summary>Everything of the arrival that isn't the zone itself.</summary>
    private readonly record struct Arrival(CNetData.STZonePos Place, byte Team, int Number, bool Moves, int HP, int MP, uint ElsewhereMap, int World);

    private void Arrive(Arrival arrival)
    {
        if (NetData.HasMyPlayer)
        {
            (NetData.m_MyPlayer.m_ZonePos, NetData.m_MyPlayer.m_nHP, NetData.m_MyPlayer.m_nMP) = (arrival.Place, arrival.HP, arrival.MP);
        }
        if (!CActorMyPlayer.HasInstance || CActorMyPlayer.s_Instance.EnterPlayer?.PlayerData is not { } data)
        {
            return;
        }
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        (data.m_bTeamID, data.m_nNonameNum, data.m_nOriginWorld) = (arrival.Team, arrival.Number, arrival.World);
        player.SetRevival(arrival.HP, arrival.MP, moveZone: false);
        (player.m_nTeam, player.m_nOriginWorld) = (arrival.Team, arrival.World);
        CGameUtility.SamplePosition(arrival.Place.m_vPos, out Vector3 ground, sampleAllowed: true);
        player.SetPosition(ground);
        player.SetRotation(arrival.Place.m_fDir);
    }

    private void Refused(int result)
    {
        m_bZoneSelect = false;
        CGameManager.s_Instance.FadeNone();
        m_NextEnterZoneInfo.Reset();
        Tell(result);
        if ((Protocol.ErrorCode)result is ERR_NO_LEVEL or ERR_NO_ITEM_COUNT or ERR_WORLD_SIEGE_WAR_WALK_OVER)
        {
            CGameManager.s_blInGameStart = CMapManager.IsMapStart;
        }
        else if (result == (int)ERR_OVER_OCCUPY_MEMBER_COUNT)
        {
            EnterZoneForce(BASE_OCCUPY_WAR_MAP);
        }
        else if (MapID != 0 && CMapManager.HasInstance && CMapManager.s_Instance.MapID == MapID && ++_detours <= MostDetours)
        {
            cs_zone_select_req(MapID, 0);
        }
        else
        {
            EnterZoneForce(BASE_MAP);
        }
    }

    /// <summary>Some refusals have words of their own.</summary>
    private void Tell(int result)
    {
        string? text = (Protocol.ErrorCode)result switch
        {
            ERR_NO_LEVEL => "msg_not_join_level",
            ERR_NO_ITEM_COUNT => "msg_not_enough_item",
            ERR_DOMAIN_WAR_NO_OPEN_TIME => "Text_DomainBattleNotBattleTime",
            ERR_DOMAIN_WAR_NO_JOIN_GUILD => "Text_DomainNotParticipationGuild",
            ERR_DOMAIN_WAR_OVER_GUILD_MEMBER_COUNT => "Text_DomainBattle_People_Excess",
            ERR_DEATHTOWER_PLAYER_FULL => "msg_not_join_maxentrycount",
            ERR_GUILD_RACE_NOT_JOIN => "GuildRace_Dungeon_NoJoin",
            ERR_WORLD_SIEGE_WAR_WALK_OVER => "WorldSiege_Popup_Walkover",
            ERR_MONARCH_WAR_ENTER_TIMEOVER or ERR_MONARCH_WAR_NOT_STARTED_LEAGUE or ERR_MONARCH_WAR_NOT_STARTED_ROUND
                or ERR_WORLD_SIEGE_WAR_NOT_STARTED_LEAGUE or ERR_WORLD_SIEGE_WAR_NOT_STARTED_ROUND => "Monarch_UI_AlreadyOver_2",
            ERR_WORLD_SIEGE_WAR_GUILD_NOT_EDITED2 => "ERR_MONARCH_WAR_GUILD_NOT_EDITED2",
            _ => null,
        };
        if (text != null)
        {
            CNotice.Show(CLocalization.GetValue(text), now: true);
        }
        else
        {
            ServerErrorCode(result, Protocol.SC_ZONE_ENTER_ACK, bSystem: true);
        }
    }
}
