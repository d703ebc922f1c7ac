using System.Collections;
using static Tiv.Protocol.ErrorCode;

namespace Tiv;

/// <summary>
/// The change of maps: a map is requested, its server lets the player in, and the scene is loaded. If the server refuses, the
/// player stays or returns to the home town.
/// </summary>
internal sealed partial class CNetHandler
{
    public const uint BASE_MAP = 4;
    private const uint START_BASE_MAP = 10101;
    private const uint BASE_OCCUPY_WAR_MAP = 30003;
    private const uint LastResort = 1;

    /// <summary>True on the first map, where a story is told. The player can neither walk freely nor open windows there.</summary>
    public bool IsOnStartMap => MapID == START_BASE_MAP;

    /// <summary>How many journeys the client tries by itself before it gives up.</summary>
    private const int MostDetours = 3;

    /// <summary>Raised when the player has arrived, on another map or again on the same one after a lost connection.</summary>
    public Signal ZoneEntered { get; } = new();

    /// <summary>Raised when the player is on a different map. Everything that belongs to the last map ends.</summary>
    public Signal ZoneChanged { get; } = new();

    /// <summary>Raised when a journey was given up or refused, and the player stays.</summary>
    public Signal TurnedBack { get; } = new();

    /// <summary>The last map that the player was on.</summary>
    private uint _stoodOn;

    /// <summary>Raised when the server has let the player into another place.</summary>
    public Signal PlaceLeft { get; } = new();

    /// <summary>Raised with the next map when a journey begins.</summary>
    public Signal<uint> ZoneSelected { get; } = new();

    public void cs_zone_enter_complete_req(uint map)
    {
        if (map == MapID)
        {
            Ask(CS_ZONE_ENTER_COMPLETE_REQ(map, ZoneUID));
        }
    }

    public void cs_zone_channel_change_req(int channel) => Ask(CS_ZONE_CHANNEL_CHANGE_REQ(channel));

    /// <summary>Goes to another map because the client can't stay where it is, for example between two maps.</summary>
    private void EnterZoneForce(uint map, int detours)
    {
        if (detours >= MostDetours)
        {
            Troubled.Raise(new NetTrouble(ENetTrouble.Disconnected));
            return;
        }
        AskForZone(new SEnterZoneInfoNext { m_nMapID = map }, detours + 1);
    }

    private void AskForZone(SEnterZoneInfoNext to, int detours)
    {
        Take(new Journey.Asked(to, Journey is Journey.Asked asked ? asked.From : Journey, detours));
        ZoneSelected.Raise(to.m_nMapID);
        StartRoutine(CGameManager.s_Instance.FadeScreen(blFadeIn: false));
        cs_zone_select_req(to.m_nMapID, to.m_lZoneUID);
    }

    private void cs_zone_select_req(uint map, long zone) => Ask(CS_ZONE_SELECT_REQ(map, zone));

    /// <summary>Continues on a new connection: with the journey, or at the player's last place.</summary>
    private void GoOn()
    {
        if (Journey is Journey.Asked asked)
        {
            Take(asked with { });
            cs_zone_select_req(asked.To.m_nMapID, asked.To.m_lZoneUID);
        }
        else if (MapID != 0)
        {
            if (Journey.OnMap)
            {
                Take(new Journey.Loading(First: false, Detours: 0, Built: true));
            }
            cs_zone_recover_req();
        }
    }

    /// <summary>Sets a state of the journey that ends with an answer of the server.</summary>
    private void Take(Journey step)
    {
        Journey = step;
        StartRoutine(Watch(step));
    }

    /// <summary>Ends a journey that the server doesn't answer, and tells the player.</summary>
    private IEnumerator Watch(Journey step)
    {
        long since = GameTimer.Device.GetTimestamp();
        yield return Wait.Until(() => GameTimer.Device.GetElapsedTime(since) > OpenRequests.Patience);
        if (ReferenceEquals(step, Journey) && IsConnected)
        {
            Stay();
            Troubled.Raise(new NetTrouble(ENetTrouble.Disconnected));
        }
    }

    /// <summary>Gives the journey up; the player stays on the present map.</summary>
    private void Stay()
    {
        Journey = Journey.OnMap ? new Journey.Here() : Journey is Journey.Asked asked ? asked.From : Journey;
        CGameManager.s_Instance.FadeNone();
        TurnedBack.Raise();
    }

    [Answer(Protocol.SC_ZONE_SELECT_ACK)]
    private void sc_zone_select_ack(Protocol.ErrorCode result, uint map,
        long zone, CNetData.SvrInfoData server, int channel, List<int> channels)
    {
        if (Journey is not Journey.Asked asked)
        {
            return; // too late: the journey has been given up
        }
        if (result != 0)
        {
            Stay();
            Tell(result);
            if (_missed)
            {
                GoOn(); // the journey was requested before the connection was lost
            }
            else if (Journey is Journey.Loading)
            {
                EnterZoneForce(BASE_MAP, asked.Detours); // there is no map to stay on
            }
            else if (CMapManager.HasInstance)
            {
                CMapManager.s_Instance.LeavePortal();
            }
            return;
        }
        SEnterZoneInfoNext to = asked.To with { m_nMapID = map, m_lZoneUID = zone };
        Take(asked with { To = to });
        ChannelID = channel;
        ChannelList.Clear();
        ChannelList.AddRange(channels);
        if (CurrConnector is { } current && current.ServerUID != server.m_nSvrUID)
        {
            SetServerChanging(server.m_strAddr, server.m_nPort);
        }
        else
        {
            Ask(ZoneEnter(to));
        }
    }

    private CNetMsg ZoneEnter(SEnterZoneInfoNext to)
    {
        return CS_ZONE_ENTER_REQ(to.m_nMapID, to.m_lZoneUID, to.m_nExitPotalID, to.m_sCurPos, to.m_sIwantPos);
    }

    [Answer(Protocol.SC_ZONE_ENTER_ACK)]
    private void sc_zone_enter_ack(Protocol.ErrorCode result, SEnterZoneInfo zone, Arrival arrival) =>
        Enter(result, zone, arrival, again: false);

    [Answer(Protocol.SC_ZONE_RECOVER_ACK)]
    private void sc_zone_recover_ack(Protocol.ErrorCode result, SEnterZoneInfo zone, Arrival arrival) =>
        Enter(result, zone, arrival, again: true);

    /// <param name="again">True after a lost connection.</param>
    private void Enter(Protocol.ErrorCode result, SEnterZoneInfo zone, Arrival arrival, bool again)
    {
        if (result != 0)
        {
            Refused(result);
            return;
        }
        if (m_CurEnterZoneInfo.m_nMapID == START_BASE_MAP && zone.m_nMapID != START_BASE_MAP)
        {
            FBAnalytics.EventTutorialComplete();
        }
        bool elsewhere = zone.m_nMapID != MapID;
        bool sentAway = elsewhere && again; // for example because a war has continued without the player
        if (sentAway)
        {
            EndAuto();
        }
        if (elsewhere && ChatPlace.Here.IsTeamBattle)
        {
            NetData.m_Chat_Combat.Clear(); // orders from the last battle would be misleading in the next
        }
        m_CurEnterZoneInfo = zone;
        bool wasThere = Journey.OnMap;
        Journey = new Journey.Loading(Journey.First && !wasThere, Journey.Detours, Built: false);
        if (!(again && wasThere && CMapManager.HasInstance && CMapManager.s_Instance.MapID == zone.m_nMapID))
        {
            PlaceLeft.Raise(); // after a mere loss of connection, open windows and their input are kept
        }
        if (arrival.Moves != 0 && arrival.ElsewhereMap != 0 && arrival.ElsewhereMap != zone.m_nMapID)
        {
            EnterZoneForce(arrival.ElsewhereMap, Journey.Detours);
            return;
        }
        Arrive(zone.m_sCurPos, arrival);
        if (CGameManager.s_Instance.m_eCurrGameStep != CGameManager.EGameStep.GS_INGAME)
        {
            CGameManager.s_Instance.MoveGameStep(CGameManager.EGameStep.GS_INGAME);
        }
        if (CMapManager.HasInstance && CMapManager.s_Instance.MapID == zone.m_nMapID && !CSceneLoadManager.s_blLoading)
        {
            CResManager.s_Instance.ClearAllObjects(isExceptMine: true);
            if (wasThere) // otherwise the map is still loading and continues by itself
            {
                Take(new Journey.Loading(First: false, Journey.Detours, Built: true));
                cs_zone_enter_complete_req(zone.m_nMapID);
                CSceneLoadManager.s_Instance.EndSceneLoad(blUseFade: true);
            }
        }
        else if (!CSceneLoadManager.LoadScene(zone.m_nMapID))
        {
            Logger.Error($"Map {zone.m_nMapID} can't be loaded.");
            EnterZoneForce(BASE_MAP, Journey.Detours);
        }
        if (sentAway)
        {
            CNotice.Log(CLocalization.GetValue("Deal_Lost"));
        }
        else if (elsewhere)
        {
            HuntOn(zone.m_nMapID, zone.m_sCurPos.m_vPos);
        }
    }

    [Answer(Protocol.SC_ZONE_ENTER_COMPLETE_ACK)]
    private void sc_zone_enter_complete_ack(Protocol.ErrorCode result, uint map, long unused, uint unused2, long ends)
    {
        if (result != 0)
        {
            uint refuge = result == ERR_OVER_OCCUPY_MEMBER_COUNT ? BASE_OCCUPY_WAR_MAP
                : map == BASE_MAP ? LastResort
                : BASE_MAP;
            EnterZoneForce(refuge, Journey.Detours);
            Tell(result);
            return;
        }
        Journey = new Journey.Here(Journey.First);
        if (!CMapManager.HasInstance)
        {
            return;
        }
        NetData.StyleDungeonData.m_lMyStyleDungeonStopTime = CMapManager.On(EMapType.MT_STYLE_DUNGEON) ? ends : 0;
        TakeSide(); // the character may have been created after the arrival
        CMapManager.s_Instance.ZoneEnterComplete();
        BeginWars();
        StartRoutine(TellResults());
        if (CMapManager.IsCrossWorld(PrevMapIndex) && !CMapManager.IsCrossWorld(MapID))
        {
            cs_content_block_list_req(); // other features are closed for other worlds
            cs_cross_world_boss_state_req();
        }
        PrevMapIndex = map;
        AskForMissed();
        Ask(CS_ZONE_PLAYER_WANTED_GRADE_CHANGE_REQ());
        cs_auto_dissolve_option_req();
        if (CActorMyPlayer.HasInstance)
        {
            CActorMyPlayer.s_Instance.SetHide(false);
        }
        if (_stoodOn != map)
        {
            _stoodOn = map;
            ZoneChanged.Raise();
        }
        ZoneEntered.Raise();
    }

    [Answer(Protocol.SC_ZONE_CHANNEL_CHANGE_ACK)]
    private void sc_zone_channel_change_ack(uint player, uint map, int unused, long zone)
    {
        if (player == NetData.MyPlayerID)
        {
            AskForZone(new SEnterZoneInfoNext { m_nMapID = map, m_lZoneUID = zone }, detours: 0);
        }
    }

    /// <summary>The other fields of an arrival, besides the place.</summary>
    internal partial struct Arrival
    {
        [Sent] public byte Team;
        [Sent] public int Number, Moves, HP, MP;
        [Sent] public uint ElsewhereMap;
        [Sent] public int World;
    }

    private (byte Team, int Number, int World) _side;

    private void Arrive(CNetData.STZonePos place, Arrival arrival)
    {
        _side = (arrival.Team, arrival.Number, arrival.World);
        if (NetData.HasMyPlayer)
        {
            NetData.m_MyPlayer.m_ZonePos = place;
            NetData.m_MyPlayer.m_nHP = arrival.HP;
            NetData.m_MyPlayer.m_nMP = arrival.MP;
        }
        if (!TakeSide())
        {
            return;
        }
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        player.SetRevival(arrival.HP, arrival.MP, moveZone: false);
        // on another map, the character is placed after loading, as the old map is still visible
        if (CMapManager.HasInstance && CMapManager.s_Instance.MapID == MapID)
        {
            CGameUtility.SamplePosition(place.m_vPos, out Vector3 ground, sampleAllowed: true);
            player.SetPosition(ground);
            player.SetRotation(place.m_fDir);
        }
    }

    /// <summary>Sets the character's team and world. False if there is no character yet.</summary>
    private bool TakeSide()
    {
        if (!CActorMyPlayer.HasInstance || CActorMyPlayer.s_Instance.EnterPlayer?.PlayerData is not { } data)
        {
            return false;
        }
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        (data.m_bTeamID, data.m_nNonameNum, data.m_nOriginWorld) = _side;
        data.m_blMercenary = NetData.SiegeWarMercenarySoldierManager.IsMercenary; // not part of the message
        (player.m_nTeam, player.m_nOriginWorld) = (_side.Team, _side.World);
        return true;
    }

    private void Refused(Protocol.ErrorCode result)
    {
        int detours = Journey.Detours;
        Stay();
        Tell(result);
        if (result == ERR_OVER_OCCUPY_MEMBER_COUNT)
        {
            EnterZoneForce(BASE_OCCUPY_WAR_MAP, detours);
        }
        else if (result is not (ERR_NO_LEVEL or ERR_NO_ITEM_COUNT or ERR_WORLD_SIEGE_WAR_WALK_OVER))
        {
            EnterZoneForce(Journey.OnMap && MapID != 0 ? MapID : BASE_MAP, detours);
        }
    }

    /// <summary>Shows a refusal; some have a special text here.</summary>
    private void Tell(Protocol.ErrorCode result)
    {
        string? text = result switch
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
            CNotice.Refuse(CLocalization.GetValue(text));
        }
        else
        {
            ServerErrorCode(result);
        }
    }
}
