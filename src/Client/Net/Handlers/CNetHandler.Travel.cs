namespace Tiv;

/// <summary>The only doors to another map. Windows and portals wish, messages and ends of events order.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>Where the world wants the player next, and the map that it wants them off.</summary>
    private (uint From, SEnterZoneInfoNext To)? _order;

    private static Vector3 MyPosition => CActorMyPlayer.HasInstance ? CActorMyPlayer.s_Instance.Node.Position : Vector3.Zero;

    private static bool IsHeldFast => CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance is { StateWalkBlock: true, IsAlive: true };

    /// <param name="will">Whose will it is.</param>
    /// <param name="map">Where to.</param>
    /// <param name="exitPortal">The portal to arrive at; 0 for the map's own place.</param>
    /// <param name="zone">One of several copies of the map; 0 for any.</param>
    /// <param name="from">Where the player sets out, if that isn't where they stand.</param>
    /// <returns>False when a wish was refused; the player has been told why.</returns>
    public bool EnterZone(Travel will, uint map, int exitPortal, long zone = 0, Vector3? from = null) =>
        Go(will, new SEnterZoneInfoNext { m_nMapID = map, m_lZoneUID = zone, m_nExitPotalID = exitPortal, m_sCurPos = new CNetData.STZonePos(0, from ?? MyPosition) });

    /// <summary>To a point of a map instead of one of its portals; also to another copy of the same map.</summary>
    public bool EnterZonePos(Travel will, uint map, Vector3 wanted, long zone) => Go(will, new SEnterZoneInfoNext
    {
        m_nMapID = map, m_lZoneUID = zone, m_nExitPotalID = -1, m_sCurPos = new CNetData.STZonePos(0, MyPosition), m_sIwantPos = new CNetData.STZonePos(0, wanted),
    });

    /// <summary>Whoever fought by itself doesn't begin to hunt on the next map. A plan waits there for what comes next, and a quest goes on.</summary>
    private static void EndAuto()
    {
        if (CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance is { ProcessAuto: CActorMyPlayer.EAutoType.AT_BATTLE } player)
        {
            player.Pursue(player.Pursuit is Pursuit.Plan plan ? plan with { Does = EPlanned.Waits } : new Pursuit.Nothing());
        }
    }

    /// <summary>
    /// Automatic fighting goes on where the journey ends, but not in town, where creatures live around the corner, nor in a field among those who would
    /// strike the player down at once.
    /// </summary>
    private static void HuntOn(uint map, Vector3 arrival)
    {
        if (!CActorMyPlayer.HasInstance || CActorMyPlayer.s_Instance.ProcessAuto != CActorMyPlayer.EAutoType.AT_BATTLE || !CGameTable.MapData.TryGet(map, out var row))
        {
            return;
        }
        bool outmatched = row.MapType == EMapType.MT_FIELD && MapChart.Of(map)?.LevelAt(arrival) >= s_Instance.NetData.GetMyPlayerLevel() + CActorMonster.MuchStronger;
        if (outmatched)
        {
            CNotice.Log(CLocalization.GetValue("AutoBattleOutmatched"));
        }
        if (outmatched || row.MapType == EMapType.MT_TOWN)
        {
            EndAuto();
        }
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
        EnterZone(Travel.Order, map == 0 ? LastResort : map, portal);
    }

    public bool OutDungeon(Travel will)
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
        else if (CMapManager.Rules.IsLeague)
        {
            portal = CMapManager.IsMonarchWarMap ? CGameTable.MonarchWar.MonarchEndPortal_ID : NetData.WorldSiegeWar.m_sOpenWorldSiegeData.WorldSiege_ExitMapIndex;
        }
        return EnterZone(will, map, portal);
    }

    /// <summary>Nobody is on any map now, or wanted on one.</summary>
    public void LeaveMaps()
    {
        (Journey, _order, _side) = (new Journey.Nowhere(), null, default);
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
            return true; // on the way already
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

    /// <summary>A place on the same map is another place when it lies in another copy.</summary>
    private bool IsThere(SEnterZoneInfoNext to) => to.m_nMapID == MapID && (to.m_lZoneUID == 0 || to.m_lZoneUID == ZoneUID);

    protected override void OnFrame() => CarryOut();

    /// <summary>A map that is still being built can't be left, and whoever is held fast is let go first. Whoever has left by another way isn't led any more.</summary>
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
