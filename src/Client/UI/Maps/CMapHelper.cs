using System.Globalization;

namespace Tiv;

/// <summary>Dungeons of a season come in grades, each on a map of its own.</summary>
internal static class CMapHelper
{
    public static bool IsSeasonDungeon(uint mapIndex) => CGameTable.MapData.IsKey(mapIndex) && CGameTable.MapData.GetValue(mapIndex).MapType == EMapType.MT_SEASON_DUNGEON;

    /// <summary>The first number in the name of its scenes.</summary>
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
