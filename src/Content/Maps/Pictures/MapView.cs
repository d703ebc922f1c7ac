using System.Globalization;

namespace Tiv.Content.Maps.Pictures;

/// <summary>A picture to be made of a map: the place of the camera, what it looks at, and the figures in it.</summary>
/// <param name="Picture">The path of the picture below the folder of textures.</param>
internal sealed record MapView(string Picture, Vector3 Eye, Vector3 Middle, List<(string Model, MapFile.Standing Place)> Figures)
{
    /// <summary>Reads a view from a row. Points are written as x,height,z; figures as model, cell and rotation, separated by semicolons.</summary>
    public static MapView Read(SourceRow row) => new(row["Picture"], row.Read("Eye", Point), row.Read("Middle", Point),
        row.Read("Figures", static figures =>
            figures.Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries).Select(static text =>
            {
                string[] words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
                Vector2 cell = MapShape.Point(words[1]);
                return (words[0], new MapFile.Standing(cell.X, cell.Y, MapShape.Number(words[2]), 1));
            }).ToList()));

    private static Vector3 Point(string text) => text.Split(',') is [var x, var height, var z]
        ? new Vector3(MapShape.Number(x), MapShape.Number(height), MapShape.Number(z))
        : throw new FormatException(string.Create(CultureInfo.InvariantCulture, $"\"{text}\" is no point"));
}
