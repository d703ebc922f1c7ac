using System.Globalization;

namespace Tiv.Content.Maps.Pictures;

/// <summary>A picture to be taken in a map: from where, of what, and who stands there.</summary>
/// <param name="Picture">Its path below the textures.</param>
internal sealed record MapView(string Picture, Vector3 Eye, Vector3 Middle, List<(string Model, MapFile.Standing Place)> Figures)
{
    /// <summary>Points are written x,height,z; figures as model, cell and turn, parted by semicolons.</summary>
    public static MapView Read(SourceRow row) => new(row["Picture"], row.Read("Eye", Point), row.Read("Middle", Point),
        row.Read("Figures", static figures => figures.Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries).Select(static text =>
        {
            string[] words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            Vector2 cell = MapShape.Point(words[1]);
            return (words[0], new MapFile.Standing(cell.X, cell.Y, MapShape.Number(words[2]), 1));
        }).ToList()));

    private static Vector3 Point(string text) => text.Split(',') is [var x, var height, var z]
        ? new Vector3(MapShape.Number(x), MapShape.Number(height), MapShape.Number(z))
        : throw new FormatException(string.Create(CultureInfo.InvariantCulture, $"\"{text}\" is no point"));
}
