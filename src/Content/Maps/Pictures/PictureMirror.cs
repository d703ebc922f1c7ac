using System.Runtime.InteropServices;

namespace Tiv.Content.Maps.Pictures;

/// <summary>
/// Adds reflections to the water of a finished picture. From each place on the water, rays are followed through the
/// picture until they hit something or reach the sky.
/// </summary>
/// <param name="depths">The depth of each pixel, as <see cref="PixelCanvas.Print"/> returns it.</param>
/// <param name="water">The depth of the water below a place on its surface; 0 for all other places.</param>
/// <param name="sky">The colour of the sky in a direction.</param>
internal sealed class PictureMirror(int width, int height, Matrix4x4 view, Vector3 eye,
    byte[] picture, float[] depths, Func<Vector3, float> water, Func<Vector3, Vector3> sky)
{
    private readonly Matrix4x4 _back = Matrix4x4.Invert(view, out Matrix4x4 back) ? back : default;

    /// <summary>For each pixel, its distance from the camera and whether it shows the surface of the water.</summary>
    private readonly float[] _away = new float[depths.Length];
    private readonly bool[] _wet = new bool[depths.Length];

    public byte[] Draw()
    {
        byte[] mirrored = [.. picture];
        Parallel.For(0, height, Workshop.Here, Measure);
        Parallel.For(0, height, Workshop.Here, row =>
        {
            for (int column = 0; column < width; column++)
            {
                int pixel = row * width + column;
                if (_wet[pixel])
                {
                    Vector3 color = Mirror(pixel, PlaceOf(column, row).Place);
                    MemoryMarshal.Write(mirrored.AsSpan(pixel * 4), new Color(color.X, color.Y, color.Z).Packed);
                }
            }
        });
        return mirrored;
    }

    private void Measure(int row)
    {
        for (int column = 0; column < width; column++)
        {
            int pixel = row * width + column;
            (Vector3 place, _away[pixel]) = depths[pixel] < float.MaxValue ? PlaceOf(column, row) : (default, float.MaxValue);
            _wet[pixel] = _away[pixel] < float.MaxValue && water(place) > 0;
        }
    }

    private (Vector3 Place, float Away) PlaceOf(int column, int row)
    {
        Vector4 at = Vector4.Transform(new Vector4((column + 0.5f) / width * 2 - 1,
            1 - (row + 0.5f) / height * 2, depths[row * width + column], 1), _back);
        return (new Vector3(at.X, at.Y, at.Z) / at.W, 1 / at.W);
    }

    private Vector3 Mirror(int pixel, Vector3 place)
    {
        const int Rays = 4; // each ray points a little higher, which stretches the reflection
        const float Higher = 0.012f, Tilt = 0.15f;
        Vector3 look = Vector3.Normalize(place - eye);
        float tilt = Tilt * Wave(place) / (1 + _away[pixel] / 40); // distant waves are smaller than pixels
        Vector3 Way(float ray) => Vector3.Normalize(look with { Y = MathF.Max(0.01f, tilt + Higher * ray - look.Y) });
        (Vector3 seen, int free) = (Vector3.Zero, 0);
        for (int ray = 0; ray < Rays; ray++)
        {
            if (Hit(place, Way(ray)) is { } thing)
            {
                seen += ColorOf(thing) / Rays;
            }
            else
            {
                free++;
            }
        }
        seen += free > 0 ? sky(Way(Rays - (free + 1) / 2f)) * free / Rays : Vector3.Zero; // the rays that hit nothing are the highest ones
        float share = (0.10f + 0.80f * MathF.Pow(1 + look.Y, 2.6f)) * Noise.Step(0, 0.15f, water(place)) * Clear(pixel);
        return Vector3.Lerp(ColorOf(pixel), seen, share);
    }

    /// <summary>
    /// The height of the waves at a place. They run across the picture in one direction everywhere; if the direction
    /// depended on the place, they would meet in front of the camera.
    /// </summary>
    private float Wave(Vector3 place)
    {
        var ahead = Vector2.Normalize(new Vector2(view.M14, view.M34));
        float along = place.X * ahead.X + place.Z * ahead.Y, across = place.X * ahead.Y - place.Z * ahead.X;
        return Noise.Value(across * 0.8f, along * 3.4f) * 0.6f + Noise.Value(across * 2.3f, along * 8) * 0.4f - 0.5f;
    }

    /// <summary>How much of a pixel shows water. Reeds and shores cover a part of the pixels at their edges.</summary>
    private float Clear(int pixel)
    {
        int wet = 0;
        foreach (int beside in (ReadOnlySpan<int>)[-1, 1, -width, width])
        {
            wet += _wet[Math.Clamp(pixel + beside, 0, _wet.Length - 1)] ? 1 : 0;
        }
        return wet / 4f;
    }

    /// <summary>The first pixel that a ray hits; null if it reaches the sky.</summary>
    private int? Hit(Vector3 place, Vector3 way)
    {
        const float First = 0.12f, Longer = 1.09f, Farthest = 160, Highest = 12; // above trees and towers there is only sky
        // things that are much nearer to the camera than the ray are in front of it, not in its way
        const float Thick = 0.25f, Thicker = 0.12f;
        Vector4 from = Vector4.Transform(new Vector4(place, 1), view);
        Vector4 step = Vector4.Transform(new Vector4(way, 0), view);
        float end = MathF.Min(Farthest, Highest / way.Y);
        for (float far = First; far < end; far *= Longer)
        {
            Vector4 at = from + step * far;
            float half = 0.5f / at.W;
            (float x, float y) = ((at.X * half + 0.5f) * width, (0.5f - at.Y * half) * height);
            if (at.W <= 0 || x < 0 || y < 0 || x >= width || y >= height)
            {
                break;
            }
            int pixel = (int)y * width + (int)x;
            if (_away[pixel] < at.W && _away[pixel] > at.W - Thick - Thicker * far)
            {
                return pixel;
            }
        }
        return null;
    }

    private Vector3 ColorOf(int pixel) => new Vector3(picture[pixel * 4], picture[pixel * 4 + 1], picture[pixel * 4 + 2]) / 255;
}
