using static Tiv.EMapType;

namespace Tiv;

/// <summary>What is allowed on the map and what kind of map it is.</summary>
internal sealed partial class CMapManager
{
    private uint? m_nMoveTargetBatchIndex;

    public uint MapID => m_nMapID;
    public EMapType MapType => m_sMapData.MapType;
    public uint MapGroupIndex => m_sMapData.Map_Group_Index;

    public bool IsMazeMap => m_sMapData.IsMazeMap;
    public bool IsNotTeleport => m_sMapData.Teleport_Check == 1;
    public bool IsNotWarp => m_sMapData.Warp_Check == 1;

    /// <summary>The game can't be left from here.</summary>
    public bool IsNotExit => m_sMapData.Exit_Control;
    public bool IsNotDungeonWindow => m_sMapData.DungoenUI_Control;
    public bool IsNotBossDungeonWindow => m_sMapData.BossDungeonUI_Control;
    public bool IsNotWorldMap => m_sMapData.Minimap_Control;
    public bool IsNotRemoteRecover => m_sMapData.RemoteRecover == 1;

    /// <summary>Nobody sees who the others are.</summary>
    public bool IsNotPlayerInfo => m_sMapData.Player_Info_Check == 1;
    public bool IsNotPotion => m_sMapData.Potion_Check == 1;
    public bool HasCreatureBoons => m_sMapData.MonBuff_Type > 0;
    public bool IsNotReport => m_sMapData.Report_Check == 1;
    public bool IsNotPet => m_sMapData.Pet_Check == 1;

    /// <summary>Everybody wears what their class wears by default.</summary>
    public bool IsResourceDefult => m_sMapData.Res_Check == 1;
    public bool IsPetTransformSkillActive => m_sMapData.Pet_Transform_Active != 1;
    public bool IsPetTransformModelVisible => m_sMapData.Pet_Transform_Active == 0;

    /// <summary>Two sides fight here, for a domain or for a castle.</summary>
    public static bool IsBattleMap => IsDomainWarMap || IsSiegeWarMap;
    public static bool IsDomainWarMap => On(MT_FIELD_BATTLE);
    public static bool IsSiegeWarMap => On(MT_CASTLE_BATTLE);
    public static bool IsOccupyWarMap => On(MT_OCCUPY_TOWN) || On(MT_OCCUPY_FIELD);
    public static bool IsMonarchWarMap => On(MT_MONARCH_WAR);
    public static bool IsWorldSiegeWarMap => On(MT_WORLD_SIEGE_WAR);
    public static bool IsCrossWorldBossMap => On(MT_CROSSWORLDBOSS);

    /// <summary>All who are there have come for one great creature.</summary>
    public static bool IsGreatBossMap => On(MT_WORLDBOSS) || IsCrossWorldBossMap;

    /// <summary>A dungeon, a war, a boss that many came for: nobody is here for anything else.</summary>
    public static bool IsForFights => HasInstance
        && s_Instance.MapType is not (MT_NONE or MT_TOWN or MT_FIELD or MT_OPEN_DUNGEON or MT_SHIP or MT_GUILD_AGIT or MT_CASTLE_AGIT);

    /// <summary>Who somebody is doesn't show here: names and lasting effects of players stay away.</summary>
    public static bool HidesPlayers =>
        HasInstance && (s_Instance.IsNotPlayerInfo || Rules.IsWar);

    public bool IsPrison => MapType == MT_PRISON;
    public bool IsOccupyMap => MapType is MT_OCCUPY_TOWN or MT_OCCUPY_FIELD;
    public bool IsCrossWorldLobby => MapType == MT_CROSSWORLD_TOWN;
    public static bool IsCrossWorldMap => Rules.IsCrossWorld;
    public bool IsChaosTowerMap => m_nMapID is 19501 or 19504 or 19509;
    public static bool IsDeathTowerMap => On(MT_CROSSWORLD_CHAOS);
    public static bool IsWorldBossMap => On(MT_WORLDBOSS);

    /// <summary>The monster that automatic movement heads for; 0 where there is none.</summary>
    public uint MoveTargetBatchIndex => m_nMoveTargetBatchIndex ??= MapType switch
    {
        MT_STYLE_DUNGEON => CGameTable.MapDataDungeon.TryGet(m_nMapID, out var row) ? row.Boss_Batch_Index : 0,
        MT_GUILDRAID_DUNGEON => CGameTable.GuildRaidDungeon.TryGet(m_nMapID, out var known) ? known.Boss_Batch_Index : 0,
        _ => 0,
    };

    public bool IsCurMapGuildAgit() => MapType is MT_GUILD_AGIT or MT_CASTLE_AGIT;
    public bool IsCurMapLordOfCastleAgit() => MapType == MT_CASTLE_AGIT;
    public bool IsCurSkillMapEvent() => CGameTable.SkillMapData.IsKey(m_nMapID);
    public bool IsChannelMoveMapType() => MapType is MT_FIELD or MT_TOWN or MT_OPEN_DUNGEON or MT_SHIP;

    /// <summary>One leaves it by its own way out.</summary>
    public static bool IsDungeon(uint mapId) => CGameTable.MapDataDungeon.IsKey(mapId) || CGameTable.GuildRaidDungeon.IsKey(mapId);

    /// <summary>Players of several worlds meet there.</summary>
    public static bool IsCrossWorld(uint mapId) => CGameTable.MapData.TryGet(mapId, out var row) && MapRules.Of(row.MapType).IsCrossWorld;

    /// <summary>What holds here.</summary>
    public static MapRules Rules => MapRules.Of(KindHere);

    public static bool On(EMapType type) => KindHere == type;

    /// <summary>Of the map on which the player is, or is being let in: what a server announces then is meant for there.</summary>
    private static EMapType KindHere => Net.Journey is Journey.Loading && CGameTable.MapData.TryGet(Net.MapID, out var ahead) ? ahead.MapType : HasInstance ? s_Instance.MapType : MT_NONE;
}
