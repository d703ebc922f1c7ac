using System.Globalization;

namespace Tiv;

/// <summary>Helpers for maps. Each difficulty of a season dungeon has a map of its own.</summary>
internal static class CMapHelper
{
    public const int SeasonGrades = 3;

    /// <summary>Name of a dungeon. Some kinds have one name for all their maps.</summary>
    public static string DungeonName(in CGameTable.SMapData map) => map.MapType switch
    {
        EMapType.MT_SEASON_DUNGEON => CLocalization.GetValue("Text_SeasonDungeon_Title"),
        EMapType.MT_WORLDBOSS => CLocalization.GetValue("Text_WorldBoss_Title"),
        EMapType.MT_TOWER_OF_CHALLENGE => CLocalization.GetValue("Text_TowerOfChallenge"),
        _ => map.Name,
    };

    /// <summary>Picture of a dungeon for lists and for its entrance; null for those without one.</summary>
    public static Texture? LoadingPicture(uint map) =>
        CGameTable.MapDataDungeonUI.TryGet(map, out var row)
        && row.Slot_Background_Image is { Length: > 0 } picture
            ? Scenes.Assets?.Get<Texture>($"UITexture/Loading/{picture}")
            : null;

    /// <summary>Whether the map is only for players of low standing (true) or only for the others (false); null if it is for all.</summary>
    public static bool? ForDim(in CGameTable.SMapData map)
    {
        bool isMinDim = map.Alignment_Min > EPlayerAlignment.PA_NORMAL;
        bool isMaxDim = map.Alignment_Max > EPlayerAlignment.PA_NORMAL;
        return isMinDim == isMaxDim ? isMinDim : null;
    }

    public static bool IsSeasonDungeon(uint mapIndex) =>
        CGameTable.MapData.TryGet(mapIndex, out var row) && row.MapType == EMapType.MT_SEASON_DUNGEON;

    /// <summary>Difficulty of a season dungeon. It is the first number in the name of the map's scenes.</summary>
    public static ESeasonDungeonDifficulty GetSeasonDifficulty(CGameTable.SMapData row)
    {
        foreach (string piece in row.BatchSceneBundleName.Split('_'))
        {
            if (int.TryParse(piece, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int grade))
            {
                return (ESeasonDungeonDifficulty)Math.Clamp(grade, 0, (int)ESeasonDungeonDifficulty.SD_MAX);
            }
        }
        return ESeasonDungeonDifficulty.SD_NONE;
    }
}
