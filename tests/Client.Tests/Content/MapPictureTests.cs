/*
 * Checks the depth test of PixelCanvas with a square drawn as two triangles.
 */
using Tiv.Content.Maps.Pictures;

namespace Tiv;

public class MapPictureTests
{
    /// <summary>A square at a distance of 10 hides points behind its middle, and no others.</summary>
    [Theory]
    [InlineData(0, 0, 20, false)]
    [InlineData(0, 0, 5, true)]
    [InlineData(3, 0, 20, true)]
    public void ThingsThrowShadows(float x, float y, float z, bool seen)
    {
        // The view is 10 units wide on 100 pixels, so the square from -2 to 2 covers the middle 40
        // by 40 pixels. A point at x = 3 falls beside it, and one at z = 5 lies before it.
        var canvas = new PixelCanvas(100, 100, Matrix4x4.CreateOrthographicLeftHanded(10, 10, 1, 100), Vector3.Zero);
        Vector3[] corners = [.. new Vector3[] { new(-2, -2, 10), new(2, -2, 10), new(2, 2, 10), new(-2, 2, 10) }
            .Select(corner => canvas.Place(corner)!.Value)];
        canvas.Triangle(corners[0], corners[1], corners[2], Vector3.One, Vector3.One, Vector3.One);
        canvas.Triangle(corners[0], corners[2], corners[3], Vector3.One, Vector3.One, Vector3.One);
        Assert.Equal(seen ? 1 : 0, canvas.Open(new Vector3(x, y, z), margin: .002f));
    }
}
