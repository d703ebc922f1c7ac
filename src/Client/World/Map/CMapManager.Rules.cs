using static Tiv.EMapType;

namespace Tiv;

/// <summary>The kind of the map and what is allowed there.</summary>
internal sealed partial class CMapManager
{
    private uint? m_nMoveTargetBatchIndex;

    public uint MapID => m_nMapID;
    public EMapType MapType => m_sMapData.MapType;
    public uint MapGroupIndex => m_sMapData.Map_Group_Index;

    public bool IsMazeMap => m_sMapData.IsMazeMap;
    public bool IsNotTeleport => m_sMapData.Teleport_Check == 1;
    public bool IsNotWarp => m_sMapData.Warp_Check == 1;

    /// <summary>True if the game can't be ended here.</summary>
    public bool IsNotExit => m_sMapData.Exit_Control;
    public bool IsNotDungeonWindow => m_sMapData.DungoenUI_Control;
    public bool IsNotBossDungeonWindow => m_sMapData.BossDungeonUI_Control;
    public bool IsNotWorldMap => m_sMapData.Minimap_Control;
    public bool IsNotRemoteRecover => m_sMapData.RemoteRecover == 1;

    /// <summary>True if players can't see who the others are.</summary>
    public bool IsNotPlayerInfo => m_sMapData.Player_Info_Check == 1;

    /// <summary>True if the others are "Someone" on this map, so that their guilds and titles stay hidden, too.</summary>
    public bool HidesNames => IsNotPlayerInfo || IsWorldBossMap;
    public bool IsNotPotion => m_sMapData.Potion_Check == 1;
    public bool HasCreatureBoons => m_sMapData.MonBuff_Type > 0;
    public bool IsNotReport => m_sMapData.Report_Check == 1;
    public bool IsNotPet => m_sMapData.Pet_Check == 1;

    /// <summary>True if all players wear their class's default outfit.</summary>
    public bool IsResourceDefult => m_sMapData.Res_Check == 1;
    public bool IsPetTransformSkillActive => m_sMapData.Pet_Transform_Active != 1;
    public bool IsPetTransformModelVisible => m_sMapData.Pet_Transform_Active == 0;

    /// <summary>True on maps where two sides fight for a domain or a castle.</summary>
    public static bool IsBattleMap => IsDomainWarMap || IsSiegeWarMap;
    public static bool IsDomainWarMap => On(MT_FIELD_BATTLE);
    public static bool IsSiegeWarMap => On(MT_CASTLE_BATTLE);
    public static bool IsOccupyWarMap => Rules.WorldsFight;
    public static bool IsMonarchWarMap => On(MT_MONARCH_WAR);
    public static bool IsWorldSiegeWarMap => On(MT_WORLD_SIEGE_WAR);
    public static bool IsCrossWorldBossMap => On(MT_CROSSWORLDBOSS);

    /// <summary>True if the map hides who players are: their names and lasting effects aren't shown.</summary>
    public static bool HidesPlayers =>
        HasInstance && (s_Instance.IsNotPlayerInfo || Rules.IsWar);

    public bool IsPrison => MapType == MT_PRISON;
    public bool IsCrossWorldLobby => MapType == MT_CROSSWORLD_TOWN;
    public static bool IsDeathTowerMap => On(MT_CROSSWORLD_CHAOS);
    public static bool IsWorldBossMap => On(MT_WORLDBOSS);

    /// <summary>The monster that automatic play walks to; 0 if there is none.</summary>
    public uint MoveTargetBatchIndex => m_nMoveTargetBatchIndex ??= MapType switch
    {
        MT_STYLE_DUNGEON => CGameTable.MapDataDungeon.TryGet(m_nMapID, out var row) ? row.Boss_Batch_Index : 0,
        MT_GUILDRAID_DUNGEON => CGameTable.GuildRaidDungeon.TryGet(m_nMapID, out var known) ? known.Boss_Batch_Index : 0,
        _ => 0,
    };

    public bool IsCurMapLordOfCastleAgit() => MapType == MT_CASTLE_AGIT;
    public bool IsCurSkillMapEvent() => CGameTable.SkillMapData.IsKey(m_nMapID);

    /// <summary>True for dungeons, which have their own way to leave.</summary>
    public static bool IsDungeon(uint mapId) => CGameTable.MapDataDungeon.IsKey(mapId) || CGameTable.GuildRaidDungeon.IsKey(mapId);

    /// <summary>True if players of several worlds meet on this map.</summary>
    public static bool IsCrossWorld(uint mapId) => CGameTable.MapData.TryGet(mapId, out var row) && MapRules.Of(row.MapType).IsCrossWorld;

    /// <summary>The rules of the present map.</summary>
    public static MapRules Rules => MapRules.Of(Here);

    public static bool On(EMapType type) => Here.Kind == type;

    /// <summary>No event and no repeated news disturb the player here.</summary>
    public static bool IsQuiet => HasInstance && s_Instance.Chart is { File.IsQuiet: true };

    /// <summary>The present map, or the next one while it is loading, as the server's announcements are then meant for that.</summary>
    private static (uint Map, EMapType Kind) Here =>
        Net.Journey is Journey.Loading && CGameTable.MapData.TryGet(Net.MapID, out var ahead) ? (ahead.Index, ahead.MapType)
        : HasInstance ? (s_Instance.m_nMapID, s_Instance.MapType)
        : default;
}
