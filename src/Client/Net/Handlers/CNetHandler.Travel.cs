namespace Tiv;

/// <summary>
/// All journeys to other maps begin here. Players request them through windows and portals (<see cref="Travel.Wish"/>), the server
/// through messages (<see cref="Travel.Order"/>).
/// </summary>
internal sealed partial class CNetHandler
{
    /// <summary>The journey ordered by the server, and the map that the player is to leave.</summary>
    private (uint From, SEnterZoneInfoNext To)? _order;

    private static Vector3 MyPosition => CActorMyPlayer.HasInstance ? CActorMyPlayer.s_Instance.Node.Position : Vector3.Zero;

    private static bool IsHeldFast => CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance is { StateWalkBlock: true, IsAlive: true };

    /// <param name="will">Who wants the journey.</param>
    /// <param name="map">The map to go to.</param>
    /// <param name="exitPortal">The portal to arrive at; 0 means the map's usual place.</param>
    /// <param name="zone">Which copy of the map; 0 means any.</param>
    /// <param name="from">Where the journey begins, if not at the character's present place.</param>
    /// <returns>False if the player's wish was refused; they have been told why.</returns>
    public bool EnterZone(Travel will, uint map, int exitPortal, long zone = 0, Vector3? from = null) =>
        Go(will,
            new SEnterZoneInfoNext
            {
                m_nMapID = map,
                m_lZoneUID = zone,
                m_nExitPotalID = exitPortal,
                m_sCurPos = new CNetData.STZonePos(0, from ?? MyPosition),
            });

    /// <summary>Goes to a certain point of a map, also in another copy of the present one.</summary>
    public bool EnterZonePos(Travel will, uint map, Vector3 wanted, long zone) => Go(will, new SEnterZoneInfoNext
    {
        m_nMapID = map, m_lZoneUID = zone, m_nExitPotalID = -1,
        m_sCurPos = new CNetData.STZonePos(0, MyPosition), m_sIwantPos = new CNetData.STZonePos(0, wanted),
    });

    /// <summary>Ends automatic fighting before a journey. A hunting plan waits on the next map for its next step, and a quest continues.</summary>
    private static void EndAuto()
    {
        if (CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance is { ProcessAuto: CActorMyPlayer.EAutoType.AT_BATTLE } player)
        {
            player.Pursue(player.Pursuit is Pursuit.Plan plan ? plan with { Does = EPlanned.Waits } : new Pursuit.Nothing());
        }
    }

    /// <summary>
    /// Continues automatic fighting after the journey. Not in towns, where the nearest monsters are far away, and not on fields
    /// whose monsters are much too strong.
    /// </summary>
    private static void HuntOn(uint map, Vector3 arrival)
    {
        if (!CActorMyPlayer.HasInstance || CActorMyPlayer.s_Instance.ProcessAuto != CActorMyPlayer.EAutoType.AT_BATTLE
            || !CGameTable.MapData.TryGet(map, out var row))
        {
            return;
        }
        bool outmatched = row.MapType == EMapType.MT_FIELD
            && MapChart.Of(map)?.LevelAt(arrival) >= s_Instance.NetData.GetMyPlayerLevel() + CActorMonster.MuchStronger;
        if (outmatched)
        {
            CNotice.Log(CLocalization.GetValue("AutoBattleOutmatched"));
        }
        if (outmatched || row.MapType == EMapType.MT_TOWN)
        {
            EndAuto();
        }
    }

    /// <summary>Goes to the home town, or out of a battle to its exit.</summary>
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
        EnterZone(Travel.Order, map == 0 ? LastResort : map, portal);
    }

    public bool OutDungeon(Travel will)
    {
        (uint map, int portal) = (BASE_MAP, 0);
        if (CGameTable.MapDataDungeon.IsKey(MapID))
        {
            map = CGameTable.MapDataDungeon.GetValue(MapID).End_Teleport_Map_Id;
            portal = (int)CGameTable.MapDataDungeon.GetValue(MapID).End_Teleport_Potal_ID;
        }
        else if (CGameTable.GuildRaidDungeon.IsKey(MapID))
        {
            map = CGameTable.GuildRaidDungeon.GetValue(MapID).End_Teleport_Map_ID;
            portal = CGameTable.GuildRaidDungeon.GetValue(MapID).End_Teleport_Potal_ID;
        }
        else if (CMapManager.Rules.IsLeague)
        {
            portal = CMapManager.IsMonarchWarMap
                ? CGameTable.MonarchWar.MonarchEndPortal_ID
                : NetData.WorldSiegeWar.m_sOpenWorldSiegeData.WorldSiege_ExitMapIndex;
        }
        return EnterZone(will, map, portal);
    }

    /// <summary>Forgets the present map and any journey.</summary>
    public void LeaveMaps()
    {
        Journey = new Journey.Nowhere();
        _order = null;
        _side = default;
        m_CurEnterZoneInfo.Reset();
    }

    private bool Go(Travel will, SEnterZoneInfoNext to)
    {
        if (will == Travel.Order)
        {
            _order = (MapID, to);
            CarryOut();
            return true;
        }
        if (m_NextEnterZoneInfo.m_nMapID == to.m_nMapID)
        {
            return true; // on the way there already
        }
        if (WhyNot(to) is { } reason)
        {
            CNotice.Refuse(reason);
            return false;
        }
        SetOut(to);
        return true;
    }

    private string? WhyNot(SEnterZoneInfoNext to) =>
        Disconnected.Value ? CLocalization.GetSysValue(CLocalization.SYS_KEY_TYPE.MsgServerReconnect)
        : IsThere(to) ? CLocalization.GetValue("msg_not_join_equal_map")
        : ZoneSelecting || IsHeldFast ? CLocalization.GetValue("msg_state_walk_block")
        : CGameUtility.LevelRefusal(to.m_nMapID);

    /// <summary>True if the goal is the present map, in the same copy.</summary>
    private bool IsThere(SEnterZoneInfoNext to) => to.m_nMapID == MapID && (to.m_lZoneUID == 0 || to.m_lZoneUID == ZoneUID);

    protected override void OnFrame() => CarryOut();

    /// <summary>
    /// Begins the ordered journey as soon as the player can travel: not while a map is loading or a skill holds the character. If
    /// the player has left the map meanwhile, the order is dropped.
    /// </summary>
    private void CarryOut()
    {
        if (_order is not { } order)
        {
            return;
        }
        if (order.From != MapID || IsThere(order.To))
        {
            _order = null;
        }
        else if (!Disconnected.Value && !ZoneSelecting && !CLoading.Background && !IsHeldFast)
        {
            _order = null;
            SetOut(order.To);
        }
    }

    private void SetOut(SEnterZoneInfoNext to)
    {
        if (CActorMyPlayer.HasInstance)
        {
            CActorMyPlayer.s_Instance.ResetControl(resetAttackTarget: true);
        }
        AskForZone(to, detours: 0);
    }
}
