using Tiv.Content.Figures;
using Tiv.Content.Maps.Pictures;

namespace Tiv.Gallery;

/// <summary>
/// Draws animations as rows of poses, with 60 ms between them, from the player's view. Loops are drawn as eight poses. The moment
/// of an attack's hit has a red ground.
/// </summary>
internal static class Strips
{
    private const float Apart = 0.06f;
    private const int Columns = 8;
    private const float Cell = 2.4f;
    private const float PixelsAtOne = 720 / 0.536f; // size in the game's picture of a figure that is one unit away from the camera

    /// <param name="content">Folder of the content's sources.</param>
    /// <param name="name">Path of the model, as in the tables.</param>
    /// <param name="movements">Names of the animations; empty for all.</param>
    /// <param name="distance">Distance of the camera.</param>
    /// <param name="facing">Direction in degrees; 0 shows the back and 180 the face.</param>
    public static byte[] Draw(string content, string name, string[] movements, float distance, float facing)
    {
        ModelData model = FigureModels.All(new Movements(content))[name].Make();
        model = name.StartsWith("Player/", StringComparison.Ordinal)
            ? model with { Parts = [.. model.Parts.Where(static part => part.Name.EndsWith("_1", StringComparison.Ordinal))] }
            : model;
        List<(ClipData Clip, float Time)[]> rows = [];
        foreach (ClipData clip in model.Clips.Where(clip => movements.Length == 0 || movements.Contains(clip.Name)))
        {
            Console.WriteLine($"{rows.Count + 1}: {clip.Name}");
            int poses = clip.Loops ? Columns : (int)(clip.Length / Apart) + 1;
            rows.AddRange(Enumerable.Range(0, poses)
                .Select(step => (clip, step * (clip.Loops ? clip.Length / Columns : Apart)))
                .Chunk(Columns));
        }
        float pixels = PixelsAtOne / distance;
        float pitch = (25 + Math.Clamp((distance - 12) / 12, 0, 1) * 10) * MathF.PI / 180;
        var up = new Vector3(0, MathF.Cos(pitch), MathF.Sin(pitch));
        float cell = Cell * MathF.Max(1, model.Size.Length() / 2);
        float width = rows.Max(static row => row.Length) * cell;
        float height = (rows.Count + 0.2f) * cell;
        Vector3 middle = new Vector3(width / 2, 0, 0) - up * (height / 2 - cell * 0.9f);
        Vector3 eye = middle + new Vector3(0, MathF.Sin(pitch), -MathF.Cos(pitch)) * 200;
        Matrix4x4 view = Matrix4x4.CreateLookAtLeftHanded(eye, middle, Vector3.UnitY)
            * Matrix4x4.CreateOrthographicLeftHanded(width, height, 1, 400);
        (int across, int down) = ((int)(width * pixels), (int)(height * pixels));
        using var canvas = new PixelCanvas(across, down, view, new Vector3(.45f, .62f, .36f));
        Parallel.For(0, rows.Count, row =>
        {
            for (int column = 0; column < rows[row].Length; column++)
            {
                (ClipData clip, float time) = rows[row][column];
                Matrix4x4 place = Matrix4x4.CreateRotationY(facing * MathF.PI / 180)
                    * Matrix4x4.CreateTranslation(new Vector3((column + 0.5f) * cell, 0, 0) - up * row * cell);
                bool blow = clip.Events.Any(moment => moment.Method == "HandleAttack" && MathF.Abs(moment.Time - time) <= Apart / 2);
                Ground(canvas, place, blow ? new Vector3(.75f, .3f, .25f) : new Vector3(.36f, .52f, .3f));
                int last = clip.Poses.Length - 1;
                BonePose[] pose = clip.Poses[Math.Min((int)MathF.Round(time / clip.Length * last), last)];
                Faces.Paint(canvas, model, [.. Faces.Posed(model, pose).Select(bone => bone * place)]);
            }
        });
        var picture = new byte[across * down * 4];
        canvas.Print(picture);
        return Texture.WriteJpeg(across, down, picture);
    }

    private static void Ground(PixelCanvas canvas, Matrix4x4 place, Vector3 color)
    {
        Vector3 At(int corner) =>
            canvas.Place(Vector3.Transform(new Vector3(MathF.Sin(corner * MathF.Tau / 16) * 0.6f, 0,
                MathF.Cos(corner * MathF.Tau / 16) * 0.6f), place))!.Value;
        for (int i = 0; i < 16; i++)
        {
            canvas.Triangle(At(0), At(i), At(i + 1), color, color, color);
        }
    }
}
